// The battlefield of a plunder war between two countries. The server decides who wins each fight.
#pragma once
#include <map>

#include "features/plunder/Lanes.h"
#include "features/plunder/PlunderWarDialogs.h"
#include "ui/CCDialogUiExtTools.h"

class CCScene;
class FightPanel;

class CCPlunderSence : public CCLayer, public Widgets, public CCDialogUiExtTools {
public:
    // Creates the scene for the war in `G::plunderCurrent`.
    static CCScene* scene();
    static void outexit();

    CCPlunderSence();
    ~CCPlunderSence() override;

private:
    struct Hero {
        CCSprite* sprite;
        int side;
    };

    void resCheck1(bool isThere);
    void resCheck2(bool isThere);
    void giveUp();
    void init();
    void addSides();
    bool OnCmdIdObserverImmediately(int id) override;

    void showClocks(float = 0);
    void showPoints();
    void showChannels(float);
    void place(const std::string& name, int side, int channel, int slot, bool moves);
    void showBattles();
    void showPlunderers();
    std::optional<Hero> takeHero(const std::string& name);
    void showResult();

    void calLBackTouchCsz(CCObject* circle);
    void joined(int returnsBefore);
    int colourOf(int side) const { return side == 1 ? m_sponsor : m_enemy; }

    const uint8_t m_sponsor, m_enemy;
    std::optional<SheetInUse> m_ground;
    std::optional<Lanes::Sheets> m_sheets;
    CCMenu* m_menu = nullptr;
    FightPanel *m_battleLog = nullptr, *m_plunderLog = nullptr;
    CCLabel *m_sponsorPoints = nullptr, *m_enemyPoints = nullptr, *m_killLabel = nullptr, *m_warTimer = nullptr,
            *m_resource = nullptr, *m_joinState = nullptr;

    std::map<std::string, Hero> m_heroes;
    std::set<std::string> m_gone;  // names of the heroes who have left since the last list of positions
    PlunderBattles m_battles;
    uint32_t m_kills = 0;
    int m_returns = 0;  // how often the player's army has returned
    bool m_hasSides = false, m_isInQueue = false;
};
