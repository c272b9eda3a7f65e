// Counts how long the player has been online today, for each character. The device stores the time, so it isn't lost
// when the game ends.
#pragma once
#include "engine/CCNode.h"

class DayOnlineTime : public CCNode {
public:
    DayOnlineTime();

private:
    void setDayOnlieTime(float = 0);
};
