// Three kinds of gifts: those that the player gets only once, those for his time online, and those for the time that he
// was away.
#pragma once
#include "ui/Dialog.h"

class CCRewardDialog : public Dialog {
public:
    enum Kind { Once, Online, Offline };
    explicit CCRewardDialog(Kind kind);

private:
    void loadRewardInfo(float);
    void showReward(CCNode* slot, const CCXMLData& reward);
    void updateTimer(float = 0);
    void OnClick(int) override;

    const Kind m_kind;
    CCMenuItem* m_claimButton;
};
