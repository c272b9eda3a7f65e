// Starts every payment with real money. The way to pay depends on the channel that has delivered the game. The server
// sends the gold or the month card when it has been paid for.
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
    // Some payment services need the account id. True requests it from the web, false takes it from the device.
    bool asksWebForAccount = false;
};

class CCRechargeManage {
public:
    // Opens the payment service of the channel at once. But if the web service has switched on the game's own payment
    // pages, a box asks the player first, and `agreed` runs when he agrees.
    static void recharge(const Purchase& purchase = {}, const Callback<CCObject*>& agreed = nullptr);
    static int64_t monthCardLeft(int type);  // in seconds. The player can't buy a card again while it is valid
};
