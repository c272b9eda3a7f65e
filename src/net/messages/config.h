// The settings of the automatic actions.
#pragma once
#include "net/Message.h"

constexpr uint32_t C_2_S_GAME_CONFIG = 90;

namespace Protocol {

struct Packet_C2S_GameConfig {
    static constexpr uint32_t cmdId = C_2_S_GAME_CONFIG;
    Text<2048> settings;
};
struct Packet_S2C_GameConfig {
    std::string settings;
};

}  // namespace Protocol
