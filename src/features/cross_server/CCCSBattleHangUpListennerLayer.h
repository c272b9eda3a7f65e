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
    // `buysSkill`, `changesMap`, `recovers` and `triesSkills` return true if the automatic play must do nothing else in
    // this second.
    bool buysSkill();
    bool changesMap();
    bool recovers();
    bool triesSkills();
    void advance();

    std::optional<Tile> firstTarget(CSBattle::Skill skill) const;
    Tile firstCamp() const;
    Tile gateTowardsHome() const;
    std::optional<Tile> gateTowardsEnemy() const;
    void aStarMoveToDestination(Tile to);

    CSBattleFightLayer* const m_fightLayer;
    const CSBattle::Field& m_field;
    AStar m_pathFinder;
    Tile m_self;
};
