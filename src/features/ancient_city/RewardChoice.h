// What a run pays at its end: the player may raise the rate for gold before he takes it.
#pragma once
#include "ui/Dialog.h"

class RewardChoice : public CCNode, public Widgets {
public:
    struct Places {
        CCPoint panel, cheap, dear, take;
    };
    // `unanswered`: the server says nothing to the player who takes it.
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

// The same after a run by hand. The player can only leave it where the server does not answer him.
class CCAncientCityRewardDialog : public Dialog {
public:
    CCAncientCityRewardDialog(Callback<> taken, Callback<> leave);
};
