// The lord's medals: worn, bought, strengthened, made of one another, and shown to others.
#pragma once
#include "net/Message.h"

namespace Protocol {

struct Packet_C2S_HandleMedal {
    static constexpr uint32_t cmdId = 530;
    uint32_t medalId{};
    uint32_t slot{};  // 1 to 7, 0 takes it off
};
struct Packet_C2S_MedalCombine {
    static constexpr uint32_t cmdId = 531;
    uint16_t first{}, second{};
};
struct Packet_C2S_MedalIntensify {
    static constexpr uint32_t cmdId = 532;
    uint16_t medalId{};
    uint8_t forGold{};  // takes fewer feats
};
struct Packet_S2C_MedalIntensify {
    uint16_t medalId{}, level{};
};
struct Packet_C2S_BuyMedal {
    static constexpr uint32_t cmdId = 533;
    uint16_t medalId{};
};
struct Packet_S2C_BuyMedal {
    static constexpr uint8_t Bought = 1;
    uint16_t medalId{};
    uint8_t result{};
};
struct Packet_C2S_BuyMedalPos {
    static constexpr uint32_t cmdId = 534;
};
struct Packet_S2C_BuyMedalPos {
    uint32_t openSlots{};
};
struct Packet_C2S_ShowMedal {
    static constexpr uint32_t cmdId = 92;
    uint8_t channel{};
    uint32_t medalId{};
};

}  // namespace Protocol
