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
// Asks the player to pay. After the payment, he must start his action again. But if he has switched the question off,
// pays at once and runs `goOn`, which continues the action.
void payCoolDown(Widgets* screen, const CoolDownFee& fee, Callback<> goOn);
