// Clears floors of the trials tower automatically.
#pragma once
#include "net/Message.h"

namespace Protocol {

struct Packet_C2S_AutoRushTowerExchange {
    static constexpr uint32_t cmdId = C_2_S_AUTORUSH_TOWER_EXCHANGE;
    uint32_t floor{}, count{};
};
struct Packet_S2C_AutoRushTowerExchange {
    struct Reward {
        uint8_t type{};
        int32_t value{};  // an amount, or the id of an item
    };
    uint32_t unknown0{};
    List<Reward, uint16_t, 103> rewards;
};

}  // namespace Protocol
