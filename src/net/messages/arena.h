// The arena.
#pragma once
#include "net/Message.h"

namespace Protocol {

struct Packet_S2C_AthleticsStatus {
    uint8_t kind{};  // 1 for the arena of the own server
    uint8_t flag{};
    Text<60> address;
};

struct AthleticsBattleResult {
    uint64_t reportId{}, secondReportId{};
    uint32_t result{}, value{};
    Text<36> name;
    Text<48> serverId;
    Text<36> secondName;
    Text<48> secondServerId;
};
struct Packet_S2C_AthleticsBattleResult {
    AthleticsBattleResult result;
};

}  // namespace Protocol
