// The waiting room of the ancient battle. The server matches the player with two others.
#pragma once
#include "ui/CCDialogUiExt.h"

class CCEnterAncientBattleDialog : public CCDialogUiExt<CCEnterAncientBattleDialog> {
public:
    CCEnterAncientBattleDialog();

private:
    enum Tag { Leave = 1, Match, CancelMatching, SpecialRewards };

    void OnInit() override;
    void OnClick(int tag) override;
    void OnTick() override;
    bool OnCmdIdObserver(int id) override;
    void createRewardItemById(CCNode* parent, int rewardType, CCPoint at);
    void showMatching(bool isMatching);
    void leaveMatching();

    CCLabel *m_matchingLabel = nullptr, *m_countdownLabel = nullptr;
    CCMenuItem *m_matchButton = nullptr, *m_cancelButton = nullptr;
    bool m_enterSent = false;
    int m_dotCount = 0;
};
