// Roughly counts the player's time online today, and stores it on the device. If he leaves the game and returns on the
// same day, the time in between counts, too.
#pragma once
#include "engine/CCNode.h"

class DayOnlineTime : public CCNode {
public:
    DayOnlineTime();

private:
    void setDayOnlieTime(float = 0);
};
