// Requests that the lucky draws and the special battle share.
#pragma once
#include "net/Message.h"

namespace Protocol {

struct Packet_C2S_ActivityRotaryOpenChest {
    static constexpr uint32_t cmdId = C_2_S_ACTIVITY_ROTARY_DRAW_OPEN_CHEST;
    uint32_t type{}, box{}, kind{};
};
struct Packet_C2S_ActivityRotaryDrawTimes {
    static constexpr uint32_t cmdId = C_2_S_ACTIVITY_ROTARY_DRAW_TIMES;
    uint32_t type{}, count{};  // `count` is the number of draws or special battles to buy
};
struct Packet_C2S_ActivityRotaryDrawThirdCfg {
    static constexpr uint32_t cmdId = C_2_S_ACTIVITY_ROTARY_DRAW_THIRD_CFG;
    std::array<uint32_t, 10> rows{};  // the reward that the player has chosen for each slot
};

}  // namespace Protocol
