// The exchange of the special materials.
#pragma once
#include "net/Message.h"

namespace Protocol {

struct Packet_C2S_EpiphanyMaterialExchange {
    static constexpr uint32_t cmdId = 1305;
    int32_t ident{};  // of the offer
    int32_t count{};  // of the material received
};
struct Packet_S2C_EpiphanyMaterialExchange {
    uint32_t first{}, second{};  // nobody needs them: the new amounts come in 2336
};

}  // namespace Protocol
