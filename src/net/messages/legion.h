// The player's legion.
#pragma once
#include "net/Message.h"

namespace Protocol {

struct Packet_S2C_LoadAllCropsMemberId {
    uint64_t leaderId{};
    List<uint64_t, uint32_t> memberIds;  // as kept, the leader is the first
};

}  // namespace Protocol
