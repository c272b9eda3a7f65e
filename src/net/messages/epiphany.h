// The player feeds his generals. A general who has eaten enough can turn into a stronger one.
#pragma once
#include "net/messages/generals.h"

namespace Protocol {

struct Packet_C2S_GeneralEpiphanyInfo {
    static constexpr uint32_t cmdId = C_2_S_GENERAL_EPIPHANY_INFO;
    uint32_t generalId{};
};
struct Packet_C2S_GeneralEatFood {
    static constexpr uint32_t cmdId = C_2_S_GENERAL_EAT_FOOD;
    uint32_t generalId{}, food{};
};
struct Packet_C2S_GeneralEpiphany {
    static constexpr uint32_t cmdId = C_2_S_GENERAL_EPIPHANY;
    uint32_t generalId{};
};

// The arrays have one number for each food. The order is bun, meat, wine, pearl, jade, censer, amber, sapphire, and the
// jade of Langya.
struct Packet_S2C_GeneralEpiphanyInfo {
    uint32_t generalId{};
    std::array<int32_t, 9> stock{}, eaten{};
};
struct Packet_S2C_GeneralEatFood {
    uint32_t generalId{}, food{};
    int32_t stock{}, eaten{};
};

}  // namespace Protocol
