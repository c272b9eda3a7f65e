// The hurried player finds faults that only appear if somebody doesn't wait for answers. It runs only with HURRY=1 in
// the environment. Then copies of the process go on right after each tap of a feature's test. One copy taps a second
// time. If the tap has sent a request, another copy continues after a tenth of a second with the test's next tap. If
// they end with other data on the server, or other numbers on the screen, than the normal run, a line with "HURRY" is
// printed.
#pragma once
#include <string>

#include "support/Stage.h"

namespace Hurry {
// Taps, and waits until all answers have arrived.
void tap(Stage& stage, CCPoint at, const std::string& name = "");
// Call this if the button of a tap isn't visible. In a copy that taps too early, it ends the process, because the
// button may only appear later. Otherwise it does nothing, and the test can fail.
void giveUp();
// Call this at the end of a test. It ends the copy that was made for the test's next tap, because none has come.
void end();
}  // namespace Hurry
