// The defence of the city.
#pragma once
#include "net/Message.h"

namespace Protocol {

struct Packet_S2C_CityDefenseBattleChallengeNum {
    uint8_t count{};
};
struct Packet_C2S_CityDefenseBattleLoadChallengeNum {
    static constexpr uint32_t cmdId = 930;
};

struct Packet_S2C_CityDefenseBattleStatus {
    static constexpr uint8_t Unknown = 255;
    uint8_t state{};  // 0 while the player takes part in a battle
    std::array<uint32_t, 3> seconds{};
    Arrived arrived;
};
struct Packet_C2S_CityDefenseBattleLoadStatus {
    static constexpr uint32_t cmdId = 934;
};

}  // namespace Protocol
