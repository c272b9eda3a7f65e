// What lies over the war map and over the resource maps: the player's standing, the buttons, and an ear for the fall of
// a lord and for the end of the war.
#pragma once
#include "features/war_fight/WarFight.h"
#include "state/income_finder.h"
#include "ui/ScreenMedia.h"

class WarFightUILayer : public CCLayer, public Widgets {
public:
    explicit WarFightUILayer(bool isWarMap);
    void loadNewBieGuide();
    void onEnter() override;
    void onExit() override;

private:
    void addStanding(CCMenu* menu);
    void addPowerMarker();
    void addBottomBar(CCMenu* menu);
    void OnClick(int tag) override;
    void save();
    void listener(float);
    void leaveEndedWar();
    void showStanding();
    void showPowerMessage();
    void updateLeaveMsgInfo();
    void lordHasFallen();

    const SheetInUse m_hintSheet{"Image/Anim/NewMail.plist"};
    const bool m_isWarMap;
    int64_t m_shownGold = WarFight::gold();
    size_t m_shownArmyCount = G::s_worldCityPlayerInfo.armies.size(), m_leaveMsgCount = 0;
    CCLabelBMFont *m_goldLabel, *m_armyLabel;
    CCSprite *m_coin, *m_armyIcon, *m_battleHint;
    CCMenu* m_leaveMsgMenu = nullptr;
};
