// Gold ends a wait.
#pragma once
#include <functional>

#include "ui/Widgets.h"

struct CoolDownFee {
    CostNotice notice;
    std::function<int64_t()> price;  // it falls while he thinks about it
    const char* question;            // the key of a line above the price, or empty
    int z;
    const char* paid;  // the key of what a player who is not asked is told
    CCPoint paidAt;
    Callback<> pay, tooPoor;
};
// `goOn` is called for a player who is not asked: he wanted something else than to pay. Whoever is asked decides anew.
void payCoolDown(Widgets* screen, const CoolDownFee& fee, Callback<> goOn);
