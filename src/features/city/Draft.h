// The barracks give soldiers free of charge now and then: from their popup and from their own dialog.
#pragma once
#include "ui/Widgets.h"

class CCNoticeLayer;

namespace Draft {
int freeAmount();       // soldiers of one free draft
bool hasRoom();         // for these
int64_t secondsLeft();  // until the next one
bool isFreeReady();
// Tells the player where the defence of his city forbids it.
bool isAllowed(Widgets* screen);
// `drafted` is called when the soldiers are there.
void draftFree(Widgets* screen, CCNoticeLayer* notices, CCPoint refusalAt, Callback<> drafted);
}  // namespace Draft
