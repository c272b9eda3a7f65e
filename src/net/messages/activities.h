// Events that open for some days.
#pragma once
#include "net/Message.h"

namespace Protocol {

struct Packet_C2S_LoadPlayerActivityInfo {
    static constexpr uint32_t cmdId = 399;
};
struct Packet_C2S_RedPacketsInfo {
    static constexpr uint32_t cmdId = 1569;
};

}  // namespace Protocol
