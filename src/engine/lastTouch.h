// The place and the time at which the last touch ended, and whether the next one comes before the player can have seen
// what has changed.
#pragma once
#include "engine/geometry.h"

class CCTouch;

constexpr float DoubleTapSeconds = 0.3f;

struct LastTouch {
    CCPoint at;
    double when = -1;  // in seconds of `Clock::steady`

    bool isAt(const CCTouch* next) const;  // within 30 points of the layout, however large the screen is
};
const LastTouch& lastTouch();  // while a touch ends, this is already the new one
// True if the running code was called by a second tap in the same place within `DoubleTapSeconds`. The player may not
// have seen yet what the first tap did.
bool isSecondTap();
// While the game handles a touch, returns when this touch began. Otherwise returns the present time.
double touchedAt();

// Call `notePress` when the player presses a button, and `noteChange` when something else may bring a new button under
// his finger: a box opens, or he no longer waits for an answer.
void notePress();
void noteChange();
// Call it from `ccTouchBegan`. True if the player can't have seen yet what the last press or change has brought.
bool isTooSoon(const CCTouch* touch);
