// The settings of the automatic actions.
#pragma once
#include "net/Message.h"

namespace Protocol {

struct Packet_C2S_GameConfig {
    static constexpr uint32_t cmdId = 90;
    Text<2048> settings;
};
struct Packet_S2C_GameConfig {
    std::string settings;
};

}  // namespace Protocol
