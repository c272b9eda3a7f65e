// The messages of the rider, which is a slot machine.
#pragma once
#include "net/CoolDown.h"

namespace Protocol {

struct Packet_C2S_ACTIVITY_SHAKE {
    static constexpr uint32_t cmdId = C_2_S_ACTIVITY_SHAKE;
};
struct Packet_S2C_ActivityShake {
    uint16_t type1{};
    int32_t value1{};
    uint16_t type2{};
    int32_t value2{};
    uint16_t multiple{};
};
static_assert(wireSize<Packet_S2C_ActivityShake> == 14);
struct Packet_C2S_LOAD_ACTIVITY_SHAKE_INFO {
    static constexpr uint32_t cmdId = C_2_S_LOAD_ACTIVITY_SHAKE_INFO;
};
struct Packet_S2C_LoadActivityShakeInfo {
    uint16_t freeShakes{};  // how many shakes a day are free
    uint16_t price{}, priceStep{}, highestPrice{};
    uint32_t shakesToday{};
    CoolDown end;
    Packet_S2C_ActivityShake lastReward;
};
static_assert(wireSize<Packet_S2C_LoadActivityShakeInfo> == 30);

}  // namespace Protocol
