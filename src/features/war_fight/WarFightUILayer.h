// The overlay of the war map and of the resource maps. It shows the player's status and the buttons, and reacts when a
// lord falls or the war ends.
#pragma once
#include "features/war_fight/WarFight.h"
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
