// Campaigns, and battles in a team.
#pragma once
#include "net/Message.h"

namespace Protocol {

struct Packet_C2S_EnterInstance {
    static constexpr uint32_t cmdId = C_2_S_ENTER_INSTANCE;
    uint8_t mode{};  // 1 for the campaigns of the harbour
    uint32_t campaignId{};
};
static_assert(4 + wireSize<Packet_C2S_EnterInstance> == 9);
// The player's progress in a campaign: the stages that he has passed.
struct Packet_S2C_InstanceInfo {
    uint32_t campaignId{};
    List<uint32_t, uint8_t> passed;
};
struct Packet_S2C_AddPassNpcId {
    uint32_t campaignId{}, stageId{};
};
struct Packet_C2S_ActivityInstanceInfo {
    static constexpr uint32_t cmdId = C_2_S_ACTIVITY_INSTANCE_INFO;
    uint32_t eventId{};
};
struct Packet_C2S_EliteInstanceEnter {
    static constexpr uint32_t cmdId = C_2_S_ELITE_INSTANCE_ENTER;
    uint32_t layerId{};
};
struct Packet_S2C_EliteInstanceProcess {
    uint32_t layerId{}, passed{};  // the player has passed the first `passed` stages
};
struct Packet_C2S_EliteInstanceAttack {
    static constexpr uint32_t cmdId = C_2_S_ELITE_INSTANCE_ATTACK;
    uint32_t layerId{};
    uint8_t showsBattle{};
};
struct Packet_S2C_EliteInstanceAttack {
    uint32_t unknown0{}, unknown4{}, passed{};
};

// Some armies can only be attacked a few times a day. The first request asks how many attacks are left, the second one
// buys new attacks. The server answers both with `Packet_S2C_InstanceNpcInfp`.
struct Packet_C2S_LookUpInstanceNpcInfo {
    static constexpr uint32_t cmdId = C_2_S_LOOKUP_INSTANCE_NPC_INFO;
    uint32_t campaignId{}, armyId{};
};
struct Packet_C2S_LookUpInstanceNpcReset {
    static constexpr uint32_t cmdId = C_2_S_LOOKUP_INSTANCE_NPC_RESET;
    uint32_t campaignId{}, armyId{};
};
struct Packet_S2C_InstanceNpcInfp {
    uint32_t unknown0{}, unknown4{};
    uint8_t attacksLeft{};
    uint16_t resetCount{};  // how often the player has already bought new attacks
    // Not 0 if the player has no ordinary attacks left.
    uint8_t limitFlag{};
};
static_assert(4 + wireSize<Packet_S2C_InstanceNpcInfp> == 16);

// Attacks on an army. If `showsBattle` is set, the server replies with the id of the battle's report. Otherwise it only
// sends the outcome and the rewards.
struct Packet_C2S_RequestBattle_PVE {
    static constexpr uint32_t cmdId = C_2_S_REQUEST_BATTLE_PVE;
    uint8_t mode{};
    uint32_t campaignId{}, armyId{};
    uint8_t isOrdinary{};  // 0 for an attack that the player pays with gold
    uint8_t showsBattle{};
};
static_assert(4 + wireSize<Packet_C2S_RequestBattle_PVE> == 15);
struct Packet_C2S_RequestBattleHard_PVE {
    static constexpr uint32_t cmdId = C_2_S_REQUEST_BATTLE_HARD_PVE;
    uint32_t campaignId{}, armyId{};
    uint8_t isSweep{};  // 1 to fight without a replay
};
struct Packet_S2C_BattleFaield {
    uint8_t reason{};
};
struct Packet_S2C_BattleDropedInfo {
    static constexpr int32_t Won = 3;
    int32_t outcome{}, merit{};
    // The game shows only one of these three rewards: `rewardType` if it isn't 0, else `materialId`, else `itemId`.
    int32_t itemId{}, rewardType{}, materialId{};
    int32_t skillCardId{}, skillCardCount{};
};

struct NpcMutiBattleTeamInfo {
    Text<30> serverId;  // the leader's server
    Text<36> leaderName;
    uint64_t teamId{};
    uint32_t level{};
    uint32_t country{}, legionId{};  // only players of this country and this legion may join; 0 means all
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
