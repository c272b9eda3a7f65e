// The live battle for a city, in which two lines of armies fight on a path.
#pragma once
#include <deque>

#include "features/war_fight/WarFight.h"
#include "scenes/MapLayer.h"
#include "ui/ScreenMedia.h"

class WarFightBattleFieldArmy;
class WarFightBattleFieldUILayer;

class WarFightBattleFieldScene : public CCScene {
public:
    explicit WarFightBattleFieldScene(uint32_t cityId);
    ~WarFightBattleFieldScene() override;
    void onEnter() override;
    void onExit() override;

private:
    const uint32_t m_cityId;
    bool m_wasLeft = false;
};

class WarFightBattleFieldLayer : public MapLayer {
public:
    WarFightBattleFieldLayer(CCScene* scene, WarFightBattleFieldUILayer* overlay, uint32_t cityId);

private:
    using Armies = std::deque<WarFightBattleFieldArmy*>;  // the front army comes first
    struct Side {
        Armies line, audience;
        bool moves = false;  // true if `placeLines` should move this line forward
    };

    void build(const std::vector<const char*>& sheets);
    void showSides();
    void showJoins();
    void showStep();
    void showDuel();
    void showWallStrike();
    void showOutcome();
    void addToAudience(size_t side, const Protocol::WorldCityPlayer& player);
    WarFightBattleFieldArmy* addToLine(size_t side, const Protocol::WorldCityBattlePlayer& player);
    void placeAudience();
    void placeLines();
    void playHeartEffect(const std::string& text, CCPoint at);

    WarFightBattleFieldUILayer* const m_overlay;
    const uint32_t m_cityId;
    const bool m_isNavy;
    std::deque<SheetInUse> m_sheets;
    std::array<Side, 2> m_sides;
    // The cell to which `placeLines` moves the front army of each side. Each side counts the cells from 1, beginning at
    // its own end of the path. 0 if unknown.
    int m_step = 0;
};
