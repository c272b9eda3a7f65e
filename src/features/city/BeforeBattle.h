// The steps before a battle: end the cool-down, buy a military order, and check the soldiers. Each step calls `then` if
// nothing prevents the battle.
#pragma once
#include <functional>

#include "ui/Widgets.h"

namespace BeforeBattle {
struct BoxOrders {
    int question, tooPoor;  // z-orders of the two boxes
};
// Small differences between the screens that start battles.
struct Manner {
    CCPoint toldAt{400, 240};
    Waiting buying = Quietly;
    int refusalZ = 60;
    const char* noSoldiersKey = "lk.attack.error4";
    int draftZ = 150;
    // True if `buyOrder` should call `then` without waiting for the server's answer. This only applies if the player
    // has switched off the question that `buyOrder` asks.
    bool hurriesUnasked = false;
    // A text for the player when he has bought a military order.
    const char* boughtKey = nullptr;
};
// Asks the player to pay, and calls `then` if he agrees and has enough gold. If he has switched this `notice` off, only
// his gold is checked. The caller must fill in the text of the returned box.
CCOKDialog* pay(Widgets* screen, std::optional<CostNotice> notice, std::function<int64_t()> price,
                const char* tooPoorKey, const char* paidKey, Callback<> then, BoxOrders orders,
                CCPoint toldAt = {400, 240});

void endCoolDown(Widgets* screen, Callback<> then, const Manner& manner = {});
int64_t orderPrice();  // rises as the player buys more orders, up to a limit
// Buys a military order. With `alwaysAsks`, the box opens even if the player has switched the question off.
void buyOrder(Widgets* screen, bool alwaysAsks, Callback<> then, const Manner& manner = {});
// True if the player needs soldiers for a battle, but has none.
bool lacksSoldiers();
// Warns the player if he lacks soldiers. Calls `then` if no warning is needed, or if he wants to fight anyway.
void checkSoldiers(Widgets* screen, bool offersDraft, Callback<> then, const Manner& manner = {});
// True if a general in the formation has no equipment, and the player must be asked about it first. Players below level
// 60 need no equipment, and others may have switched the question off.
bool lacksEquipment();
// Explains why the server has refused a battle. Call it after `S_2_C_BATTLE_FAILED` has arrived.
void tellRefusal(Widgets* screen);
}  // namespace BeforeBattle
