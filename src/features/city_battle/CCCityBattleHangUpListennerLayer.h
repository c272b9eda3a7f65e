// The automatic play of the city battle, with the settings from `CCBattleHangUpLayer`.
#pragma once
#include <map>

#include "features/city_battle/CityBattle.h"
#include "features/tile_war/AStar.h"

class CityBattleFightLayer;

class CCCityBattleHangUpListennerLayer : public CCNode, public Widgets {
public:
    explicit CCCityBattleHangUpListennerLayer(CityBattleFightLayer* fightLayer);

private:
    void hangUpListenner(float);
    // `tryToBuy` and `tryToDraft` return true if the army must not move in this second.
    bool tryToBuy(const Protocol::Player& own);
    bool tryToDraft();
    Tile target() const;
    void aStarMoveToDestination(Tile from, Tile to);

    CityBattleFightLayer* const m_fightLayer;
    const bool m_isFirstSide;
    AStar m_pathFinder;
    std::map<int, Tile> m_enemyGates;  // by gate id
    std::vector<Tile> m_enemyCamp;
    bool m_hasDrafted = false;
};
