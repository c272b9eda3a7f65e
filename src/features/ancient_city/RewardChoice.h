// The rewards for exploring an ancient city. The player may pay gold to multiply them before he takes them.
#pragma once
#include "ui/Dialog.h"

class RewardChoice : public CCNode, public Widgets {
public:
    struct Places {
        CCPoint panel, cheap, dear, take;
    };
    // When the player takes the rewards, calls `taken` after the server's answer, or `unanswered` if no answer comes.
    // If you pass `unanswered`, `taken` must close the dialog. Otherwise both would run after an answer.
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
