// The teams of one side that have not fought yet, in their corner of the field.
#pragma once
#include "ui/Widgets.h"

struct GroupReplay;

// Sixteen soldiers who stand for a team, upright in a corner that `turnToCorner` has turned.
CCNode* makeTeamBlock(bool isRight);
inline float uprightInCorner(bool isRight) { return isRight ? 215 : 35; }
// The left side waits in the lower left corner, the right one opposite.
void turnToCorner(CCNode* teams, bool isRight);
// In rows of 3, 5, 7 and so on.
CCPoint placeInRows(int slot);

class CCGroupBattleLayer : public CCLayer, Widgets {
public:
    CCGroupBattleLayer(const GroupReplay& battle, int side);
    void updateTeams();

private:
    CCNode* getBattleTeam() const;
    void setTeamEncourage(CCNode* team, const char* frame, int count, CCPoint at);

    const GroupReplay& m_battle;
    const bool m_isRight;
};
