// Plays the city battle for the player, once a second, as he has chosen in `CCBattleHangUpLayer`. It lives on the map.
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
    // Both answer whether the second is spent.
    bool buys(const Protocol::Player& own);
    bool drafts();
    Tile target() const;
    void aStarMoveToDestination(Tile from, Tile to);

    CityBattleFightLayer* const m_fightLayer;
    const bool m_isFirstSide;
    AStar m_pathFinder;
    std::map<int, Tile> m_enemyGates;  // by their ids
    std::vector<Tile> m_enemyCamp;
    bool m_hasDrafted = false;
};
