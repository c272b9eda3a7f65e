// Trade at sea.
#pragma once
#include "net/Message.h"

namespace Protocol {

struct Packet_S2C_SeaTradeLoadSelfInfo {
    uint64_t ownPlayerId{};
    uint32_t secondsToArrival{};
    uint32_t accelerationsLeft{}, robsLeft{}, voyagesLeft{};
    uint32_t protectionSeconds{};
    Arrived arrived;
};
static_assert(wireSize<Packet_S2C_SeaTradeLoadSelfInfo> == 28);

struct Packet_C2S_SeaTradeEnterPort {
    static constexpr uint32_t cmdId = 769;
    uint16_t port{};
};
// Brings the ships that are under way, too.
struct Packet_C2S_SeaTradeLoadSelfInfo {
    static constexpr uint32_t cmdId = 775;
    uint16_t port{};
};

struct Packet_S2C_SeaAggressionState {
    uint8_t state{};  // 1 while the pirates attack
};

}  // namespace Protocol
