// The hurried player, for runs by hand: with HURRY=1 in the environment, copies of the process make each tap that a
// test of a feature makes as well. One taps twice, another goes on to the test's next tap after a tenth of a second.
// Where the server's books or the numbers on the screen are not those of the patient player then, a line says so.
#pragma once
#include <string>

#include "support/Stage.h"

namespace Hurry {
// Taps and waits until the answers are in.
void tap(Stage& stage, CCPoint at, const std::string& name = "");
// The button is not there: who was too quick for it ends here.
void giveUp();
// The test is over, and with it whoever was on the way to its next tap.
void end();
}  // namespace Hurry
