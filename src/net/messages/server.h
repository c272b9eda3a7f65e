// What the server says of itself.
#pragma once
#include "net/Message.h"

namespace Protocol {

struct Packet_S2C_PeerLocalServerId {
    std::string serverId, serverName;
};

}  // namespace Protocol
