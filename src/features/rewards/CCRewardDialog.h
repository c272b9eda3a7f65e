// The gifts for those who play: once, for the time online and for the time away.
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
