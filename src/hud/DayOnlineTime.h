// Counts how long the player has been online today, for each character. If he leaves the game and returns on the same
// day, the time in between counts, too. After midnight, the count includes the whole current run of the game. The
// device stores the result.
#pragma once
#include "engine/CCNode.h"

class DayOnlineTime : public CCNode {
public:
    DayOnlineTime();

private:
    void setDayOnlieTime(float = 0);
};
