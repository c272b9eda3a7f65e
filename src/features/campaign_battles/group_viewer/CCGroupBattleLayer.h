// Shows up to fifteen teams of one side that have not fought yet.
#pragma once
#include "ui/Widgets.h"

struct GroupReplay;

// Sixteen soldiers that represent a team. They stand upright inside a node that `turnToCorner` has rotated.
CCNode* makeTeamBlock(bool isRight);
inline float uprightInCorner(bool isRight) { return isRight ? 215 : 35; }
// Rotates one side's teams into their corner: the lower left, or the upper right if `isRight`.
void turnToCorner(CCNode* teams, bool isRight);
// The position of a waiting team in its side's corner. The first row has 3 teams, the second 5, the third 7.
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
