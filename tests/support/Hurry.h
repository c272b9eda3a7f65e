// The hurried player finds faults that only appear if somebody taps without waiting for the answers. If HURRY=1 is set
// in the environment, copies of the process repeat the taps of a `PlayerTest`, or do the next tap early. Lines with
// "HURRY" name the differences from the normal run, on the server or on the screen.
#pragma once
#include <string>

#include "support/Stage.h"

namespace Hurry {
// Taps, and waits for the answers. With HURRY=1, a copy of the process may return without waiting, to do the next tap
// early.
void tap(Stage& stage, CCPoint at, const std::string& name = "");
// Call this if the button of a tap isn't visible. With HURRY=1, this process may be a copy that taps too early. Then
// this function ends the copy, because the button may only appear later.
void giveUp();
// Call this at the end of a test. With HURRY=1, this process may be a copy that was made to do the next tap early. Then
// this function ends the copy, because the test has no tap left.
void end();
}  // namespace Hurry
