// A name for a static object that only exists for what its constructor does:
//
//     static const Opens<CCAthleticsDialog> NAMELESS;
//
// Each use gives another name. Otherwise two such objects could clash, because several sources are compiled as one.
#pragma once

#define NAMELESS NAMELESS_NUMBER(__COUNTER__)
#define NAMELESS_NUMBER(number) NAMELESS_JOINED(number)
#define NAMELESS_JOINED(number) nameless##number
