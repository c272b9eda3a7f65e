// What the server says of itself.
#pragma once
#include "net/ReportHost.h"

namespace Protocol {

struct Packet_S2C_PeerLocalServerId {
    std::string serverId, serverName;
};
// One of the servers whose players meet those of this one.
struct Packet_S2C_PeerState {
    uint8_t kind{};  // 3 holds the battle of the legions
    Text<30> serverId;
    Text<48> serverName;
    ReportHost reportAddress;
};

}  // namespace Protocol
