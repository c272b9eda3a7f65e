#pragma once
#include "ui/Widgets.h"

// Runs `then` when the details of the item are known. By then, the player may have selected another item. Pass
// `isAsked` if other code has already requested the details.
void withDetails(Widgets* screen, uint32_t uniqueId, Callback<> then, bool isAsked = false);
// Runs `then` when all items that were won in a draw (`appointItemsInfo`) are in the storage, or after two seconds. The
// items may arrive after the server's answer.
void withDrawnItems(Widgets* screen, Callback<> then);
