// Generals that are fed until they become greater ones.
#pragma once
#include "net/messages/generals.h"

namespace Protocol {

struct Packet_C2S_GeneralEpiphanyInfo {
    static constexpr uint32_t cmdId = 201;
    uint32_t generalId{};
};
struct Packet_C2S_GeneralEatFood {
    static constexpr uint32_t cmdId = 202;
    uint32_t generalId{}, food{};
};
struct Packet_C2S_GeneralEpiphany {
    static constexpr uint32_t cmdId = 203;
    uint32_t generalId{};
};

// Foods go from 0 to 8: bun, meat, wine, pearl, jade, censer, amber, sapphire and the jade of Langya.
struct Packet_S2C_GeneralEpiphanyInfo {
    uint32_t generalId{};
    std::array<int32_t, 9> stock{}, eaten{};
};
struct Packet_S2C_GeneralEatFood {
    uint32_t generalId{}, food{};
    int32_t stock{}, eaten{};
};

}  // namespace Protocol
