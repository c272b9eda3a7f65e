// Shows the rewards for the player's first recharge.
#pragma once
#include "ui/CCDialogBase1.h"

class FirstRechargeDialog : public CCDialogBase1 {
public:
    FirstRechargeDialog();

private:
    void addReward(int place, const std::string& picture, const char* key, const std::string& text, ccColor3B color);
    void menuDrawRewardCallBack();
};
