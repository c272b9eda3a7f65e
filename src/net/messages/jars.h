// The jar game.
#pragma once
#include "net/Message.h"

namespace Protocol {

struct Packet_S2C_PlayJarInfo {
    int32_t freeHits{}, paidHits{};
    uint32_t jarBrokenMask{}, jarWonMask{};
    uint32_t highBrokenMask{}, highWonMask{};  // of the high jar game
    uint32_t pricePercent{};
};

struct Packet_C2S_PlayJarInfo {
    static constexpr uint32_t cmdId = C_2_S_PLAY_JAR_INFO;
};

}  // namespace Protocol
