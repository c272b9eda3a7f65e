// Campaigns, elite maps and battles in a team.
#pragma once
#include "net/Message.h"

namespace Protocol {

struct Packet_S2C_EliteInstanceInfo {
    uint32_t eliteId{};
    int32_t attackLeft{};
    uint32_t thirdValue{};
    uint32_t unlocked{};
};
struct Packet_C2S_EliteInstanceInfo {
    static constexpr uint32_t cmdId = 1001;
    uint32_t eliteId{};
};

struct NpcMutiBattleTeamInfo {
    Text<30> serverId;  // of the leader
    Text<36> leaderName;
    uint64_t teamId{};
    uint32_t level{};
    uint32_t country{}, legionId{};  // who may join, 0 for everybody
    uint8_t sameServerOnly{};
    int32_t memberCount{};
    uint32_t unknown9{};
    uint8_t orderFree{};
    Text<30> legionName;
};
static_assert(wireSize<NpcMutiBattleTeamInfo> == 132);
struct NpcMutiBattlePlayerInfo {
    Text<36> name;
    uint32_t level{};
    Text<30> serverId;
};

}  // namespace Protocol
