// The player's own battles in the arena and those of its best three, side by side.
#pragma once
#include "features/arena/Arena.h"
#include "ui/CCDialogViewUiExt.h"
#include "ui/Dialog.h"

class CCAthleticsDialog;
class CCItemReportArea;

class CCAthleticsHistoryDialog : public Dialog {
public:
    // The arena shows the way here again when this closes.
    explicit CCAthleticsHistoryDialog(CCAthleticsDialog* arena = nullptr);
    void menuCloseCallback(CCObject* sender = nullptr) override;

    // Offers to show a battle to others, or takes the offer back.
    void share(const Protocol::AthleticsBattleInfo& battle);

private:
    CCSprite* addFrame(CCPoint at, const char* titleKey);

    Weak<CCAthleticsDialog> m_arenaDialog;
    CCItemReportArea* m_reportArea;
};

class CCAthleticsHistoryInfoView : public CCDialogViewUiExt {
public:
    explicit CCAthleticsHistoryInfoView(CCAthleticsHistoryDialog* dialog);
    CCSize OnInit() override;
    void OnClick(int tag) override;

private:
    enum Action { Opponent, Duel, Battle, Share, Actions };

    void addBattle(const Protocol::AthleticsBattleInfo& battle, float y, int tag);

    CCAthleticsHistoryDialog* m_dialog;
    const std::vector<Protocol::AthleticsBattleInfo> m_battles;  // the latest first
    CCMenu* m_menu = nullptr;
};

class CCAthleticsTopThreeInfoView : public CCDialogViewUiExt {
public:
    CCAthleticsTopThreeInfoView();
    CCSize OnInit() override;
    void OnClick(int tag) override;

private:
    enum Action { First, Second, Replay, Actions };

    std::vector<Protocol::AthleticsBattleResult> m_battles;  // the latest first
};
