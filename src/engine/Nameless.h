// For a static object that does all its work as it is made, and that nobody speaks of again:
//
//     static const Opens<CCAthleticsDialog> NAMELESS;
//
// The sources of a folder are compiled together, where two such objects of one name would clash.
#pragma once

#define NAMELESS NAMELESS_NUMBER(__COUNTER__)
#define NAMELESS_NUMBER(number) NAMELESS_JOINED(number)
#define NAMELESS_JOINED(number) nameless##number
