// The fight of several players for a prisoner in the knights' tower.
#pragma once
#include "net/Message.h"

namespace Protocol {

struct KnightMoveInfo {
    Text<36> name;
    Text<30> serverId;
    uint32_t moveSeconds{};
    uint8_t aperture{};  // 1 to 3, where he went through
};
struct KnightPlayer {
    Text<36> name;
    Text<30> serverId;
    bool is(const KnightMoveInfo& other) const { return name == other.name && serverId == other.serverId; }
};

}  // namespace Protocol
