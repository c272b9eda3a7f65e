// Where on the screen the latest touch has ended, and when by `Clock::steady`. What opens under the finger takes its
// next tap for a second one.
#pragma once
#include "engine/geometry.h"

struct LastTouch {
    CCPoint at;
    double when = -1;
};
const LastTouch& lastTouch();
