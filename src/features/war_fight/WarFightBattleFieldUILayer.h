// The overlay of the battle for a city. It shows the two sides, the clock, and the results of the duels.
#pragma once
#include "features/war_fight/WarFight.h"

class WarFightBattleFieldUILayer : public CCLayer, public Widgets {
public:
    WarFightBattleFieldUILayer();
    void updateTitleLabel(const Protocol::Packet_S2C_WorldCityBattlePlayer& side, int32_t current);
    void showDuel(const Protocol::Packet_S2C_WorldCityBattleResult& duel);
    void playEffect(const char* prefix);
    void stopClock();
    // "[name of the server]" for a player of another server. Empty for neutral defenders.
    std::string prefixOf(size_t side, const Text<30>& serverId) const;

private:
    void clockArrived();
    void updateClock(float = 0);
    void watchWar(float);

    std::array<CCLabel*, 2> m_titles;
    CCLabel *m_clockLabel, *m_cityLabel;
    bool m_isNeutral = false;
};
