// The free draft, in which the player gets soldiers from the barracks without paying food for them.
#pragma once
#include "ui/Widgets.h"

class CCNoticeLayer;

namespace Draft {
int freeAmount();       // number of soldiers in one free draft
bool hasRoom();         // true if one free draft stays within the limit of soldiers
int64_t secondsLeft();  // until the next free draft
bool isFreeReady();
// True if a city battle prevents the draft.
bool refusesInBattle(Widgets* screen);
// Requests a free draft. Calls `drafted` when the server has confirmed it.
void draftFree(Widgets* screen, CCNoticeLayer* notices, CCPoint refusalAt, Callback<> drafted);
}  // namespace Draft
