#pragma once
#include "net/messages/equipment_draw.h"

namespace GlobelValue {

inline Protocol::Packet_S2C_LoadAppointInfo appointInfo;
inline Protocol::Packet_S2C_AppointItem_Result appointItemsInfo;

// The price of a draw without an answer, which the player's stock lacks already. Where the server refuses, or says
// nothing, he gets it back.
struct DrawPayment {
    uint32_t* stock = nullptr;
    uint32_t before = 0, after = 0;

    void giveBack() {
        if (stock && *stock == after) *stock = before;  // else the server has told a newer one
        *this = {};
    }
};
inline DrawPayment drawPayment;

}  // namespace GlobelValue
