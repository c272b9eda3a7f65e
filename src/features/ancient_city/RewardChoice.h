// What a run pays at its end: the player may raise the rate for gold before he takes it.
#pragma once
#include "ui/Dialog.h"

class RewardChoice : public CCNode, public Widgets {
public:
    struct Places {
        CCPoint panel, cheap, dear, take;
    };
    RewardChoice(const Places& places, Callback<> taken);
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

// The same after a run by hand.
class CCAncientCityRewardDialog : public Dialog {
public:
    explicit CCAncientCityRewardDialog(Callback<> taken);
};
