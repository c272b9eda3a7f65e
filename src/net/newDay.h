// What a day limits is told at the login and counted down from then on. When the next day begins while the player is
// in, the rows for `NewDay` (app/Until.h) ask for it again, and what cannot be asked for counts as unused: the server
// decides about the next press.
#pragma once

// The day that the counters are of. A request `EachTime` is made again when it changes; who needs more than one, or shows
// the wait indicator at first, does it himself:
//     eachChange(this, countedDay, [this] { load(Quietly); });
int countedDay();
void countFromNow();  // the login has told all of them
