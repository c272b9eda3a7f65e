// Free soldiers from the barracks. The dialog of the building and the draft dialog both offer them.
#pragma once
#include "ui/Widgets.h"

class CCNoticeLayer;

namespace Draft {
int freeAmount();       // number of soldiers in one free draft
bool hasRoom();         // true if one free draft stays within the limit of soldiers
int64_t secondsLeft();  // until the next free draft
bool isFreeReady();
// False if the player fights in a city battle and stands where he can't draft. A box then tells him so.
bool isAllowed(Widgets* screen);
// Requests a free draft. Calls `drafted` when the server has confirmed it.
void draftFree(Widgets* screen, CCNoticeLayer* notices, CCPoint refusalAt, Callback<> drafted);
}  // namespace Draft
