// Messages that only the overlay uses. The overlay is the buttons, icons and news on top of the maps.
#pragma once
#include "net/Message.h"

namespace Protocol {

// The player has seen the news about his new VIP level.
struct Packet_C2S_ViewPrompt {
    static constexpr uint32_t cmdId = C_2_S_VIEW_PROMPT;
};

// A gift to all players after an interruption of the game.
struct Packet_S2C_GlobalCompensationInfo {
    uint32_t until{};  // server time until which the player can claim the gift
};
struct Packet_C2S_GlobalCompensationDraw {
    static constexpr uint32_t cmdId = C_2_S_GLOBAL_COMPENSATION_DRAW;
};
struct Packet_S2C_GlobalCompensationDraw {
    // One amount for each of the texts "golbale.reward.text1" to "golbale.reward.text25", without number 20.
    std::array<int32_t, 24> amounts{};
};
static_assert(wireSize<Packet_S2C_GlobalCompensationDraw> == 96);

struct Packet_C2S_DrawVipReward {
    static constexpr uint32_t cmdId = C_2_S_DRAW_VIP_REWARD;
};
struct Packet_S2C_ActivityBroadCast {
    struct Reward {
        int32_t type{}, value{}, count{};
    };
    List<Reward> rewards;
};

}  // namespace Protocol
