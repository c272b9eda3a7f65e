// The player's medals.
#pragma once
#include "net/Message.h"

namespace Protocol {

struct Packet_C2S_HandleMedal {
    static constexpr uint32_t cmdId = C_2_S_MEDAL_HANDLE;
    uint32_t medalId{};
    uint32_t slot{};  // 1 to 7, or 0 to take the medal off
};
struct Packet_C2S_MedalCombine {
    static constexpr uint32_t cmdId = C_2_S_MEDAL_COMBINE;
    uint16_t first{}, second{};
};
struct Packet_C2S_MedalIntensify {
    static constexpr uint32_t cmdId = C_2_S_MEDAL_INTENSIFY;
    uint16_t medalId{};
    uint8_t forGold{};  // 1 to pay some gold, too. The price in feats, another currency, is then lower.
};
struct Packet_S2C_MedalIntensify {
    uint16_t medalId{}, level{};
};
struct Packet_C2S_BuyMedal {
    static constexpr uint32_t cmdId = C_2_S_BUY_MEDAL;
    uint16_t medalId{};
};
struct Packet_S2C_BuyMedal {
    static constexpr uint8_t Bought = 1;
    uint16_t medalId{};
    uint8_t result{};
};
struct Packet_C2S_BuyMedalPos {
    static constexpr uint32_t cmdId = C_2_S_BUY_MEDAL_POS;
};
struct Packet_S2C_BuyMedalPos {
    uint32_t openSlots{};
};
struct Packet_C2S_ShowMedal {
    static constexpr uint32_t cmdId = C_2_S_SHOW_MEDAL;
    uint8_t channel{};
    uint32_t medalId{};
};

struct Packet_S2C_GetMedal {
    uint32_t medalId{};
};

}  // namespace Protocol
