// The one way to pay. Which road it takes depends on the channel that the game came through. The game never learns the
// outcome: the server tells of the gold or the card when it has arrived.
//
//     CCRechargeManage::recharge();
//     CCRechargeManage::recharge({}, {this, &Dialog::menuCloseCallback});  // for a dialog that makes way
#pragma once
#include <cstdint>

#include "engine/Callback.h"

struct Purchase {
    static constexpr int OfGold = -1;

    int monthCardType = OfGold;
    int price = 0;  // of a month card; the amount of gold is chosen on the way
    // Another channel's service gets the account that the device knows. The top bar and the profile ask the web for it.
    bool asksWebForAccount = false;
};

class CCRechargeManage {
public:
    // Goes to the channel's own service at once, or asks first where the web services want the game's own roads. Then
    // `agreed` is called before the road is taken.
    static void recharge(const Purchase& purchase = {}, const Callback<CCObject*>& agreed = nullptr);
    static int64_t monthCardLeft(int type);  // in seconds; one that runs is not sold again
};
