// The names of the servers, and the hosts of their battle reports.
#pragma once
#include "net/ReportHost.h"

namespace Protocol {

struct Packet_S2C_PeerLocalServerId {
    std::string serverId, serverName;
};
// A server, and the host of its battle reports.
struct Packet_S2C_PeerState {
    uint8_t kind{};  // 3 for the server that has the reports of the team battles
    Text<30> serverId;
    Text<48> serverName;
    ReportHost reportAddress;
};

}  // namespace Protocol
