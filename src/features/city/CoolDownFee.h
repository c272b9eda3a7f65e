// Lets the player pay gold to end a waiting time.
#pragma once
#include <functional>

#include "ui/Widgets.h"

struct CoolDownFee {
    CostNotice notice;
    std::function<int64_t()> price;  // called again when the player agrees, because the price falls over time
    const char* question;            // the key of a line above the price, or ""
    int z;
    const char* paid;  // the key of the toast for a player who has switched the question off
    CCPoint paidAt;
    Callback<> pay, tooPoor;
};
// Runs `goOn` after the payment, but only if the player has switched the question off.
void payCoolDown(Widgets* screen, const CoolDownFee& fee, Callback<> goOn);
