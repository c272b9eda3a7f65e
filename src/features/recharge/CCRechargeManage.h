// Starts payments with real money. The server sends the gold or the month card after the payment.
//
//     CCRechargeManage::recharge();
//     CCRechargeManage::recharge({}, {this, &Dialog::menuCloseCallback});  // closes the dialog if the player agrees
#pragma once
#include <cstdint>

#include "engine/Callback.h"

struct Purchase {
    static constexpr int OfGold = -1;

    int monthCardType = OfGold;
    int price = 0;  // the price of the month card, or 0 for gold
    // `useOtherPaySDK` needs the account id. True requests the id from the web, false takes it from the device.
    bool asksWebForAccount = false;
};

class CCRechargeManage {
public:
    // If `G::s_isUserOurPay_to_OtherSDKState` is 1, a box asks the player first, and `agreed` runs when he agrees.
    // Otherwise there is no box, and `agreed` never runs.
    static void recharge(const Purchase& purchase = {}, const Callback<CCObject*>& agreed = nullptr);
    static int64_t monthCardLeft(int type);  // in seconds. The player can't buy a card again while it is valid
};
