// Notices when a new day begins while the player is online, and runs the `Until` rows for `NewDay` (state/Until.h).
#pragma once

// The day to which the daily limits belong. It changes when a new day begins. Requests with `EachTime` are then
// repeated automatically. To repeat others, write:
//
//     eachChange(this, countedDay, [this] { load(Quietly); });
int countedDay();
void countFromNow();  // call it at each login, because the login loads today's limits
