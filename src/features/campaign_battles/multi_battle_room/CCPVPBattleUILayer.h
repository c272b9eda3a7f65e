// The titles, numbers and buttons of the room before a battle for a city.
#pragma once
#include <array>

#include "ui/Widgets.h"

class CCLabelBMFont;
class CCPVPBattleTeamLayer;

class CCPVPBattleUILayer : public CCLayer, public Widgets {
public:
    CCPVPBattleUILayer(const std::array<std::string, 2>& titles, std::array<CCPVPBattleTeamLayer*, 2> sides);

private:
    enum Tag { Draft = 1, FirstInspiration, SecondInspiration, Chat, Leave };
    void OnClick(int tag) override;
    void teamNumListener(float);
    void timeListener(float);
    void showLamps();
    // Runs for a refusal as well as for a success, and G::inspireRes tells them apart.
    void inspired();

    // Used only to flash the player's team. The scene owns these layers.
    const std::array<CCPVPBattleTeamLayer*, 2> m_sides;
    // m_teamCounts goes by side, attackers first, but m_ownCounters goes by kind of inspiration.
    std::array<CCLabelBMFont*, 2> m_teamCounts, m_ownCounters;
    std::array<CCSprite*, 4> m_lamps;
    std::array<CCMenuItem*, 2> m_inspireButtons;
    CCLabelBMFont *m_soldiers, *m_timeLeft, *m_coolDown;
};
