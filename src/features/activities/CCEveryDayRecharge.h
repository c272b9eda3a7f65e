// Shows today's reward for a recharge, and lets the player claim it.
#pragma once
#include "state/Reward.h"
#include "ui/Dialog.h"

class CCEveryDayRecharge : public Dialog {
public:
    CCEveryDayRecharge();

private:
    enum State { Unpaid, Claimable, Claimed };
    static int getRewardState();
    static void recharge();

    void init();
    void showRewardInfo();
    void claim();

    std::vector<Reward> m_rewards;
    CCMenuItem* m_claim = nullptr;
    CCLabel* m_value = nullptr;
};
