// The player enters a floor of the trials tower, and clears it.
#pragma once
#include "net/Message.h"

namespace Protocol {

struct Packet_C2S_EnterTrialsTower {
    static constexpr uint32_t cmdId = C_2_S_ENTER_TRIALS_TOWER;
    enum Payment : uint8_t { TowerOrders, Orders };
    uint8_t payment{};
    uint32_t floor{};
};
struct Packet_S2C_EnterTrialsTower {
    uint8_t result{};  // 0 if the player may enter
    uint32_t floor{};
};

// The player fights on after a defeat.
struct Packet_C2S_ContinueRushTower {
    static constexpr uint32_t cmdId = C_2_S_CONTINUE_RUSH_TOWER;
};
struct Packet_S2C_ContinueRushTower {
    uint8_t result{};  // 0 if the player may fight on
};

struct Packet_S2C_PassTrialsTowerLayer {
    struct Reward {
        uint8_t type{};
        uint32_t amount{};
    };
    uint32_t floor{};
    List<Reward, uint16_t, 10> rewards;
};

}  // namespace Protocol
