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
    static constexpr uint32_t cmdId = C_2_S_SEA_TRADE_ENTER_PORT;
    uint16_t port{};
};
// Brings the ships that are under way, too.
struct Packet_C2S_SeaTradeLoadSelfInfo {
    static constexpr uint32_t cmdId = C_2_S_SEA_TRADE_LOAD_SELF_INFO;
    uint16_t port{};
};

struct Packet_S2C_SeaAggressionState {
    uint8_t state{};  // 1 while the pirates attack
};

}  // namespace Protocol
