// What stands between the player and a battle. Each of these asks him where it costs something, and calls `then` once
// nothing is in the way any more.
#pragma once
#include "ui/Widgets.h"

namespace BeforeBattle {
struct BoxOrders {
    int question, tooPoor;  // their z on the scene
};
// The box that asks whether to pay, for the caller to fill. Who has declined to be asked is told what it has cost.
CCOKDialog* pay(Widgets* screen, int notice, int gold, const char* tooPoorKey, const char* paidKey, Callback<> then,
                BoxOrders orders, CCPoint toldAt = {400, 240});

void endCoolDown(Widgets* screen, Callback<> then, CCPoint toldAt = {400, 240});
// An order to march. Some screens ask whatever the player has declined.
void buyOrder(Widgets* screen, bool alwaysAsks, Callback<> then, CCPoint toldAt = {400, 240});
// Warns who has no soldiers left.
bool lacksSoldiers();
void checkSoldiers(Widgets* screen, bool offersDraft, Callback<> then);
}  // namespace BeforeBattle
