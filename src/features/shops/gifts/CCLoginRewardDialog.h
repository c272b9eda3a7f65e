// The gift for a day's login. Those who own more gold and have a higher VIP level may take it several times over.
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
        int key, gold, vipLevel;  // the key is its multiplier
    };
    void parseJSON();
    void menuGetCallback(size_t tier);
    void menuLookUpCallback(size_t tier);
    void showLoadRewardInfo();

    std::vector<loginLimitInfo> m_tiers;
    std::vector<loginRewardInfo> m_rewards;
};
