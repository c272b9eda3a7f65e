// The team of the ancient battle, which is one of the daily activities.
#pragma once
#include "net/Message.h"

namespace Protocol {

struct CrossInsPlayerInfo {
    uint64_t id{};  // only unique among the players with the same `serverId`
    int32_t figure{}, level{};
    int32_t timeMark{};  // server time in seconds at which this place in the team becomes free; -1 for never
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
