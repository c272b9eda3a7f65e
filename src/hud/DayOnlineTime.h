// How long the player has been online today, by character. The device keeps it over the end of the game.
#pragma once
#include "engine/CCNode.h"

class DayOnlineTime : public CCNode {
public:
    DayOnlineTime();

private:
    void setDayOnlieTime(float = 0);
};
