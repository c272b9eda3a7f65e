#pragma once
#include "net/messages/equipment_draw.h"

namespace GlobelValue {

// Draws of items cost silver or gold, but some are free. This is the number of free silver draws that the player has
// used, and the wait for his next free gold draw.
inline Protocol::Packet_S2C_LoadAppointInfo appointInfo;
inline Protocol::Packet_S2C_AppointItem_Result appointItemsInfo;  // the rewards that the player has drawn last

// The price of a draw that the server hasn't answered yet. The game has already subtracted it from `stock`.
struct DrawPayment {
    uint32_t* stock = nullptr;
    uint32_t before = 0, after = 0;

    void giveBack() {
        if (stock && *stock == after) *stock = before;  // don't overwrite a newer value
        *this = {};
    }
};
inline DrawPayment drawPayment;  // price of the draw that the server hasn't answered yet

}  // namespace GlobelValue
