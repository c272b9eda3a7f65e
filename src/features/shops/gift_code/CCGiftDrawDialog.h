// The player enters a gift code, which the game's server checks.
#pragma once
#include "features/shops/gift_code/CodeDialog.h"

class CCGiftDrawDialog : public CodeDialog {
public:
    CCGiftDrawDialog();

private:
    void redeem(const std::string& typed) override;
    void redeemed();
};
