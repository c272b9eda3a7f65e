// Counts the player's combat power on the screen from what it was when he asked for a change. Where the handler of the
// answer has booked the change, it counts even if the screen has gone by then.
//     request(message, {REPLY}, [before = G::rankPowerAtriInfo.totalForce] { tellForceSince(before); });
#pragma once
#include <cstdint>

void tellForceSince(int32_t before);
