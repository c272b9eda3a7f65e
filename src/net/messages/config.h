// The settings for automatic actions in the tavern and in the harem, and for automatic patrols. They are a JSON text.
#pragma once
#include "net/Message.h"

namespace Protocol {

struct Packet_C2S_GameConfig {
    static constexpr uint32_t cmdId = C_2_S_GAME_CONFIG;
    Text<2048> settings;
};
struct Packet_S2C_GameConfig {
    std::string settings;
};

}  // namespace Protocol
