// The fight against the world boss, which the players of all servers attack together. They can attack it from 8:00 to
// 23:55.
#pragma once
#include "ui/CCDialogUiExt.h"

class BossField;
class CCScrollView;

class WorldBossBattle : public CCDialogUiExt<WorldBossBattle> {
public:
    // Calls `then` once the pictures of the fight and its dialogs are on the device. Downloads missing ones first.
    static void withPictures(Widgets& opener, Callback<> then);
    void onEnter() override;

private:
    void OnInit() override;
    void addRankPanel();
    void addTopBar();
    void addActions();
    void OnClick(int tag) override;
    bool OnCmdIdObserver(int id) override;

    void updateUI(float);
    void showBoss();
    void showRanks();
    void unfoldRanks(bool isOpen);

    void attack();
    void attacked();
    void playBattleAction(float);
    void resetWanjia(float);
    void reset5SBattleSoldier(float);
    void attackAutomatically();
    void buyAttacks();

    CCSprite *m_bg = nullptr, *m_rankPanel = nullptr;
    BossField* m_field = nullptr;
    CCMenu* m_menu = nullptr;
    CCMenuItem *m_rankOpenBtn = nullptr, *m_rankCloseBtn = nullptr, *m_attackBtn = nullptr, *m_autoBtn = nullptr;
    CCLabel* m_bossLinkLabel = nullptr;
    CCScrollView* m_rankList = nullptr;
    CCNode* m_tipLayer = nullptr;
    CCLabel *m_myRankLabel = nullptr, *m_myDamageLabel = nullptr, *m_attacksLeftLabel = nullptr, *m_tipLabel = nullptr,
            *m_bossNameLabel = nullptr;
};
