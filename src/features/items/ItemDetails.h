#pragma once
#include "ui/Widgets.h"

// Calls back once the server has told what the item can do: at once where that is known. The same screen waits for one
// item at a time. Whoever knows that somebody else has asked the server does not ask again.
void withDetails(Widgets* screen, uint32_t uniqueId, Callback<> then, bool isAsked = false);
// The same for what has been drawn (`appointItemsInfo`): it comes into the store before the answer or after it.
void withDrawnItems(Widgets* screen, Callback<> then);
