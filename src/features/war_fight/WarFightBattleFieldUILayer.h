// What lies over the battlefield of a city: the two sides, the clock, and a line for each duel, which replays it.
#pragma once
#include "features/war_fight/WarFight.h"

class WarFightBattleFieldUILayer : public CCLayer, public Widgets {
public:
    WarFightBattleFieldUILayer();
    void updateTitleLabel(const Protocol::Packet_S2C_WorldCityBattlePlayer& side, int32_t current);
    void showDuel(const Protocol::Packet_S2C_WorldCityBattleResult& duel);
    void playEffect(const char* prefix);
    void stopClock();
    // Names the server of a player from another; neutral defenders have none.
    std::string prefixOf(size_t side, const Text<30>& serverId) const;

private:
    void clockArrived();
    void updateClock(float = 0);
    void watchWar(float);

    std::array<CCLabel*, 2> m_titles;
    CCLabel *m_clockLabel, *m_cityLabel;
    bool m_isNeutral = false;
};
