// Notices when a new day begins while the player is online. The server doesn't always send the new daily limits, like
// the number of harvests, by itself. So each feature declares with `Until` and `NewDay` how it gets its new limits
// (app/Until.h).
#pragma once

// The day to which the daily limits belong. It changes when a new day begins. Requests with `EachTime` are then
// repeated automatically. To repeat others, write:
//
//     eachChange(this, countedDay, [this] { load(Quietly); });
int countedDay();
void countFromNow();  // call it at each login, which loads the limits of today
