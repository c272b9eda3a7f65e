// Where a button has closed the box or window that it stood on, a second tap may follow before the player sees that it has
// gone. It is for nobody: neither for the next question, whose answer stands in the same place, nor for what lay beneath.
#pragma once
#include "engine/geometry.h"

constexpr float DoubleTapSeconds = 0.3f;
void coverAnswered(const CCRect& onScreen);
