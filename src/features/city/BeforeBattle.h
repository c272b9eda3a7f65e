// What stands between the player and a battle. Each of these asks him where it costs something, and calls `then` once
// nothing is in the way any more.
#pragma once
#include "ui/Widgets.h"

namespace BeforeBattle {
struct BoxOrders {
    int question, tooPoor;  // their z on the scene
};
// Where screens differ.
struct Manner {
    CCPoint toldAt{400, 240};
    Waiting buying = Quietly;
    int refusalZ = 60;
    const char* noSoldiersKey = "lk.attack.error4";
    int draftZ = 150;
    bool repricesCoolDown = false;    // the gold must cover what is left of it when the player agrees
    bool hurriesUnasked = false;      // an order that is bought without a question is not waited for
    const char* boughtKey = nullptr;  // what is told once the order is there
};
// The box that asks whether to pay, for the caller to fill. Who has declined to be asked is told what it has cost;
// without a notice he is always asked.
CCOKDialog* pay(Widgets* screen, std::optional<CostNotice> notice, int gold, const char* tooPoorKey,
                const char* paidKey, Callback<> then, BoxOrders orders, CCPoint toldAt = {400, 240});

void endCoolDown(Widgets* screen, Callback<> then, const Manner& manner = {});
// An order to march. Some screens ask whatever the player has declined.
int64_t orderPrice();  // rises with each one
void buyOrder(Widgets* screen, bool alwaysAsks, Callback<> then, const Manner& manner = {});
// Warns who has no soldiers left.
bool lacksSoldiers();
void checkSoldiers(Widgets* screen, bool offersDraft, Callback<> then, const Manner& manner = {});
// Why the server has refused a battle, after its `S_2_C_BATTLE_FAILED`.
void tellRefusal(Widgets* screen);
}  // namespace BeforeBattle
