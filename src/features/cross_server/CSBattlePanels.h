// The dialogs of the battle between servers.
#pragma once
#include "features/cross_server/CSBattle.h"
#include "ui/Dialog.h"

// Ranks the players by credit and by kills.
class CSBattleKillPanel : public CCLayer, public Widgets {
public:
    CSBattleKillPanel();
    static void openCSBattleKillPanel();
    static void closeCSBattleKillPanel();

private:
    enum Tab { Credit, Beat };
    void OnClick(int tab) override;

    CCSprite* m_background;
    CCMenuItem* m_tabs[2];
};

// Lists the player's last fights. He can tap one to watch it.
class CSBattleFightReportList : public Dialog {
public:
    CSBattleFightReportList();
};

class CSBattleResultLayer : public Dialog {
public:
    CSBattleResultLayer();
};

class CSBattleTaskPanel : public Dialog {
public:
    CSBattleTaskPanel();

private:
    struct Row {
        CCNode *openMark, *statusFrame, *statusCaption, *finishedMark;
        CCMenuItem* rewardItem;
        void showState(bool isFinished, bool isTaken) const;
    };
    void addPercent(int percent, float y);
    void OnClick(int taskNumber) override;
    void updateTaskPanel();

    std::array<Row, 4> m_rows;
};
