// What a recharge brings today.
#pragma once
#include "ui/Dialog.h"
#include "ui/RewardText.h"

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
    void showClaimed();

    std::vector<RewardText> m_rewards;
    CCMenuItem* m_claim = nullptr;
    CCLabel* m_value = nullptr;
};
