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

// A prisoner, and the teams that fight for him.
struct Packet_C2S_KnightTowerTeamNum {
    static constexpr uint32_t cmdId = C_2_S_KNIGHT_TOWER_TEAM_NUM;
    uint32_t bossId{};
};
struct Packet_S2C_KnightTowerTeamNum {
    uint32_t bossId{};
    uint32_t teams{}, attacks{};  // attacks that the player has paid
    uint8_t isFighting{};         // he belongs to a fight that goes on
};
struct Packet_C2S_KnightTowerTeamPlayerInfo {
    static constexpr uint32_t cmdId = C_2_S_KNIGHT_TOWER_TEAM_PLAYER_INFO;
};
struct Packet_S2C_KnightTowerPlayerAttack {
    uint32_t unknown0{};
    Text<36> name;
    Text<30> serverId, reportServerId;
    int32_t bossDamage{};  // of all attacks so far, -1 while it is not known
    uint64_t reportId{};
};

}  // namespace Protocol
