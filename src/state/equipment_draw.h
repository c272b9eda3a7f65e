#pragma once
#include "net/messages/equipment_draw.h"

namespace GlobelValue {

// The player draws items for silver or gold. Some draws are free: this is how many free silver draws he has used, and
// how long he must wait for a free gold draw.
inline Protocol::Packet_S2C_LoadAppointInfo appointInfo;
// The items and other rewards that the player has won in his last draw.
inline Protocol::Packet_S2C_AppointItem_Result appointItemsInfo;

// The price of a draw that the server hasn't answered yet. The game has already subtracted it from `stock`.
struct DrawPayment {
    uint32_t* stock = nullptr;
    uint32_t before = 0, after = 0;
    bool canBeFree = false;  // true for a single draw for gold: the server may already count it as free

    void giveBack() {
        if (stock && *stock == after) *stock = before;  // don't overwrite a newer value
        *this = {};
    }
};
inline DrawPayment drawPayment;  // what the player has paid for a draw that the server hasn't confirmed yet

}  // namespace GlobelValue
