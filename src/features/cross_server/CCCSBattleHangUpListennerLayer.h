// Plays one map of the battle between servers automatically.
#pragma once
#include "features/cross_server/CSBattle.h"
#include "features/tile_war/AStar.h"

class CSBattleFightLayer;

class CCCSBattleHangUpListennerLayer : public CCLayer, public Widgets {
public:
    explicit CCCSBattleHangUpListennerLayer(CSBattleFightLayer* fightLayer);

private:
    void hangUpListenner(float);
    // These four functions return true if the automatic play must do nothing else in this second.
    bool tryToBuySkill();
    bool tryToChangeMap();
    bool tryToRecover();
    bool tryToUseSkills();

    void advance();

    std::optional<Tile> firstTarget(CSBattle::Skill skill) const;
    Tile firstCamp() const;
    // Also sets `s_isNeedChangeMap`, so that `tryToChangeMap` leaves the map when the army is on a gate. On the way to
    // the enemy, `advance` sets it.
    Tile chooseGateTowardsHome() const;
    std::optional<Tile> gateTowardsEnemy() const;
    void aStarMoveToDestination(Tile to);

    CSBattleFightLayer* const m_fightLayer;
    const CSBattle::Field& m_field;
    AStar m_pathFinder;
    Tile m_self;
};
