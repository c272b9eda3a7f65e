#pragma once
#include "ui/Widgets.h"

// Runs `then` when the details of the item are known, and requests them if necessary. If the same line of code calls it
// again for another item, the screen stops waiting for the first one. Pass `isAsked` if something else has already
// requested the details.
void withDetails(Widgets* screen, uint32_t uniqueId, Callback<> then, bool isAsked = false);
// Runs `then` when all drawn items (`appointItemsInfo`) are in the storage, or after two seconds. The items arrive
// before or after the answer to the draw.
void withDrawnItems(Widgets* screen, Callback<> then);
