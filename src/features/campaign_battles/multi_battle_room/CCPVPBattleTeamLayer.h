// One side of the room before a battle for a city. It shows a block of soldiers for each of the first fifty teams.
#pragma once
#include <array>

#include "ui/Widgets.h"

class CCLabelBMFont;

class CCPVPBattleTeamLayer : public CCLayer, Widgets {
public:
    static constexpr int Slots = 50;

    explicit CCPVPBattleTeamLayer(bool isRight);
    void runTXAction();  // flashes the player's own team

private:
    struct Slot {
        CCNode *block, *flash;
        CCLabel* name;
        std::array<CCNode*, 2> icons;
        std::array<CCLabelBMFont*, 2> counters;
    };
    void updateBattleTeam(float);

    const bool m_isRight;
    int m_ownSlot = -1;
    std::array<Slot, Slots> m_slots;
};
