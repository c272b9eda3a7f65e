// What the hub of the daily activities asks for, and the answers that its neighbours are entered with.
#pragma once
#include "net/Message.h"

namespace Protocol {

// The ancient battle
struct CrossInsPlayerInfo {
    uint64_t id{};  // on his server
    int32_t figure{}, level{};
    int32_t timeMark{};  // by the server's clock, -1 for none
    int32_t progress{};
    Text<36> name;
    Text<30> serverId;
    Text<48> label;
};
static_assert(wireSize<CrossInsPlayerInfo> == 144);
struct Packet_S2C_CrossInstancePlayerInfo {
    uint32_t unknown1{};
    int32_t endTime{}, count{}, clearedStages{};
    uint32_t boughtTimes{};
    List<CrossInsPlayerInfo, int32_t> players;
};

}  // namespace Protocol
