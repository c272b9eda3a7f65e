#pragma once
#include "ui/Widgets.h"

// Calls back once the server has told what the item can do: at once where that is known. The same screen waits for one
// item at a time.
void withDetails(Widgets* screen, uint32_t uniqueId, Callback<> then);
