// The daily gift for logging in. A player with more gold and a higher VIP level can claim a multiple of it.
#pragma once
#include "ui/Dialog.h"

struct loginRewardInfo {
    int type, value, count;
};

class CCLoginRewardDialog : public Dialog {
public:
    CCLoginRewardDialog();

private:
    struct loginLimitInfo {
        int key, gold, vipLevel;  // `key` is the factor that multiplies the gift
    };
    void parseJSON();
    void menuGetCallback(size_t tier);
    void menuLookUpCallback(size_t tier);
    void showLoadRewardInfo();

    std::vector<loginLimitInfo> m_tiers;
    std::vector<loginRewardInfo> m_rewards;
};
