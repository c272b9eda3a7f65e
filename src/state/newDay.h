// A game day begins at the time that the setting `day_begins` names, or at four in the morning, local time. When this
// happens while the player is online, the game runs the `Until` rows for `NewDay` (net/Until.h).
#pragma once
#include <cstdint>

// Returns the number of the game day to which a time belongs. `time` is in seconds since 1970.
int gameDay(int64_t time);
namespace CCDataTools {
bool getStateIsHaveOneDay(int64_t time);  // true if `time` is today
}

// The day to which the daily limits belong. It changes when a new day begins. Requests with `EachTime` are then
// repeated automatically. To repeat others, write:
//
//     eachChange(this, countedDay, [this] { load(Quietly); });
int countedDay();
void countFromNow();  // call it at each login, because the login loads today's limits
