// The player's legion.
#pragma once
#include "net/Message.h"

namespace Protocol {

struct Packet_S2C_LoadAllCropsMemberId {
    uint64_t leaderId{};
    List<uint64_t, uint32_t> memberIds;  // as kept, the leader is the first
};

// The player's place in his legion.
struct Packet_S2C_LoadCropsPersonInfo {
    uint8_t state{}, post{};  // 2 for a member; 0 for the leader
    uint32_t unknown2{};
};

}  // namespace Protocol
