// The exchange of the special materials.
#pragma once
#include "net/Message.h"

constexpr uint32_t C_2_S_EPIPHANY_MATERIAL_EXCHANGE = 1305;

namespace Protocol {

struct Packet_C2S_EpiphanyMaterialExchange {
    static constexpr uint32_t cmdId = C_2_S_EPIPHANY_MATERIAL_EXCHANGE;
    int32_t ident{};  // of the offer
    int32_t count{};  // of the material received
};
struct Packet_S2C_EpiphanyMaterialExchange {
    uint32_t first{}, second{};  // nobody needs them: the new amounts come in S_2_C_LOAD_REWARD_GENERAL_RESOURCE_INFO
};

}  // namespace Protocol
