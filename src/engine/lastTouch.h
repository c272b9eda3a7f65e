// The place and the time at which the last touch ended. They tell whether the next touch is the second half of a double
// tap.
#pragma once
#include "engine/geometry.h"

class CCTouch;

constexpr float DoubleTapSeconds = 0.3f;

struct LastTouch {
    CCPoint at;
    double when = -1;  // in seconds of `Clock::steady`

    bool isSameTap(const CCTouch* next) const;
    bool isAt(const CCTouch* next) const;  // within 30 points of the layout, however large the screen is
};
const LastTouch& lastTouch();
// True if the running code was called by a second tap in the same place within `DoubleTapSeconds`. The player may not
// have seen yet what the first tap did.
bool isSecondTap();
// While the game handles a touch, returns when this touch began. Otherwise returns the present time.
double touchedAt();

// Call `endWait` when the player no longer waits for an answer. For a short time `hasJustWaited` is then true: he may
// tap before he has seen what the answer changed.
void endWait();
bool hasJustWaited();
