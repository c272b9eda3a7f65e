// The rewards for exploring an ancient city. The player may pay gold to multiply them before he takes them.
#pragma once
#include "ui/Dialog.h"

class RewardChoice : public CCNode, public Widgets {
public:
    struct Places {
        CCPoint panel, cheap, dear, take;
    };
    // Calls `unanswered` if the server doesn't answer when the player takes the rewards.
    RewardChoice(const Places& places, Callback<> taken, Callback<> unanswered = nullptr);
    void setRewardRateVisiable(bool visible);
    void updateRightPanelInfo(int rate);

private:
    void changeReward(int cost);
    void rateChanged();

    CCNode *m_items, *m_offer;
    CCMenu* m_menu;
    CCMenuItem *m_cheap, *m_dear;
    CCSprite* m_badge;
};

// Shows the rewards when the player has explored an ancient city himself. The button to leave appears only if he takes
// the rewards and the server doesn't answer.
class CCAncientCityRewardDialog : public Dialog {
public:
    CCAncientCityRewardDialog(Callback<> taken, Callback<> leave);
};
