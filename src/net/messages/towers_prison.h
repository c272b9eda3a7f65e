// The prison, where teams of players fight bosses. The messages call it the knight tower.
#pragma once
#include "net/CoolDown.h"
#include "net/messages/campaign.h"

namespace Protocol {

struct KnightMoveInfo {
    Text<36> name;
    Text<30> serverId;
    uint32_t moveSeconds{};
    uint8_t aperture{};  // the gap through which the player's soldier walks, 1 to 3
};
struct KnightPlayer {
    Text<36> name;
    Text<30> serverId;
    bool is(const KnightMoveInfo& other) const { return name == other.name && serverId == other.serverId; }
};

// A boss, and the teams that fight him.
struct Packet_C2S_KnightTowerTeamNum {
    static constexpr uint32_t cmdId = C_2_S_KNIGHT_TOWER_TEAM_NUM;
    uint32_t bossId{};
};
struct Packet_S2C_KnightTowerTeamNum {
    uint32_t bossId{};
    uint32_t teams{}, attacks{};  // `attacks`: the player's fights today; the next costs `attacks` + 1 military orders
    uint8_t isFighting{};         // 1 if the player's team is fighting now
};
struct Packet_C2S_KnightTowerTeamNumInfo {
    static constexpr uint32_t cmdId = C_2_S_KNIGHT_TOWER_TEAM_NUM_INFO;
    uint32_t bossId{};
};
// In the prison, a team's `orderFree` is 1 if the leader only accepts players of his own server.
struct Packet_S2C_KnightTowerTeamInfo {
    List<NpcMutiBattleTeamInfo, int32_t> teams;  // all teams when the lobby opens, later only new or changed ones
};

// Forming a team
struct Packet_C2S_KnightTowerTeamCreate {
    static constexpr uint32_t cmdId = C_2_S_KNIGHT_TOWER_TEAM_CREATE;
    uint32_t bossId{};
    uint32_t limitType{};  // who may join: 2 means players of the same country, 3 those of the same legion, 4 everybody
    uint8_t serverLimit{};
};
struct Packet_C2S_KnightTowerTeamJion {
    static constexpr uint32_t cmdId = C_2_S_KNIGHT_TOWER_TEAM_JION;
    uint32_t bossId{};
    uint64_t teamId{};
    Text<30> serverId;
};
struct Packet_C2S_KnightTowerTeamLeave {
    static constexpr uint32_t cmdId = C_2_S_KNIGHT_TOWER_TEAM_LEAVE;
};
struct Packet_C2S_KnightTowerTeamKick {
    static constexpr uint32_t cmdId = C_2_S_KNIGHT_TOWER_TEAM_KICK;
    PlayerName name;
    Text<30> serverId;
};
struct Packet_C2S_KnightTowerTeamStart {
    static constexpr uint32_t cmdId = C_2_S_KNIGHT_TOWER_TEAM_START;
};
struct Packet_S2C_KnightTowerPlayerInfo {
    Text<30> serverId;
    uint64_t teamId{};
    List<NpcMutiBattlePlayerInfo, int32_t> members;  // the leader is the first
};
struct Packet_S2C_KnightTowerTeamDismiss {
    Text<30> serverId;
    uint64_t teamId{};
};
struct Packet_S2C_KnightTowerPlayerCount {
    Text<30> serverId;
    uint64_t teamId{};
    int32_t memberCount{};
};

// The fight
struct Packet_S2C_KnightTowerReconnect {
    uint32_t unknown0{};
    CoolDown secondsLeft;
    int32_t bossDamage{};
    uint32_t attacksDone{};  // attacks by the player
};
struct Packet_C2S_KnightTowerTeamPlayerMove {
    static constexpr uint32_t cmdId = C_2_S_KNIGHT_TOWER_TEAM_PLAYER_MOVE;
    uint8_t aperture{};
};
struct Packet_S2C_KnightTowerPlayerMove {
    List<KnightMoveInfo, int32_t> players;  // one player who begins to walk, or all players who wait
};
struct Packet_C2S_KnightTowerTeamAttack {
    static constexpr uint32_t cmdId = C_2_S_KNIGHT_TOWER_TEAM_ATTACK;
};
struct KnightTowerReward {
    uint32_t type{}, value{};
};
struct Packet_S2C_KnightTowerResult {
    uint32_t unknown0{};
    uint8_t result{};
    List<KnightTowerReward, int32_t> rewards;
    bool isWon() const { return result == 2; }
};
struct Packet_C2S_KnightTowerTeamPlayerInfo {
    static constexpr uint32_t cmdId = C_2_S_KNIGHT_TOWER_TEAM_PLAYER_INFO;
};
struct Packet_S2C_KnightTowerPlayerAttack {
    uint32_t unknown0{};
    Text<36> name;
    Text<30> serverId, reportServerId;
    int32_t bossDamage{};  // damage by all attacks so far; -1 if it isn't known
    uint64_t reportId{};
};

}  // namespace Protocol
