// Where on the screen the latest touch has ended, and when. What has come under the finger since takes the next one for
// the second half of a double tap.
#pragma once
#include "engine/geometry.h"

class CCTouch;

constexpr float DoubleTapSeconds = 0.3f;

struct LastTouch {
    CCPoint at;
    double when = -1;  // by `Clock::steady`

    bool isSameTap(const CCTouch* next) const;
    bool isAt(const CCTouch* next) const;  // within 30 points of the design, whatever the screen
};
const LastTouch& lastTouch();
// Whether what runs now comes from a tap that has followed another one in its place within `DoubleTapSeconds`, so that
// the player cannot have seen yet what that one has brought.
bool isSecondTap();
// When the touch began that has led to what runs now; where none has, this moment.
double touchedAt();

// The player has been waiting for an answer until now. A tap just after it comes before he can have seen what it
// brought.
void endWait();
bool hasJustWaited();
