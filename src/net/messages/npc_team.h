// Teams in which players attack an army of a campaign.
#pragma once
#include "net/messages/campaign.h"

namespace Protocol {

// After this request, the server reports the teams against this army and their changes, until the game sends
// Packet_C2S_CloseMutiNpcBattle.
struct Packet_C2S_ShowMutiNpcBattle {
    static constexpr uint32_t cmdId = C_2_S_MUTI_NPC_BATTLE_SHOW;
    uint32_t campaignId{}, armyId{};
};
struct Packet_C2S_CloseMutiNpcBattle {
    static constexpr uint32_t cmdId = C_2_S_MUTI_NPC__BATTLE_CLOSE;
    uint32_t armyId{};
};
struct Packet_S2C_NpcMutiBattleTeamInfo {
    List<NpcMutiBattleTeamInfo, uint32_t> teams;  // at first all teams, later only new or changed ones
};
struct Packet_S2C_NpcMutiBattlePlayerCount {
    Text<30> serverId;
    uint64_t teamId{};
    int32_t memberCount{};
};
struct Packet_S2C_DismissNpcMutiBattle {
    Text<30> serverId;
    uint64_t teamId{};
};

// Messages about the player's own team
struct Packet_C2S_CreateNpcMutiBattle {
    static constexpr uint32_t cmdId = C_2_S_MUTI_NPC_BATTLE_CREATE;
    uint32_t armyId{}, campaignId{}, teamType{}, reserved{};
    uint8_t optionFlag{};
};
struct Packet_C2S_JionMutiNpcBattle {
    static constexpr uint32_t cmdId = C_2_S_MUTI_NPC_BATTLE_JION;
    uint32_t armyId{};
    int64_t teamId{};
    uint32_t campaignId{};
    Text<30> serverId;
};
struct Packet_S2C_NpcMutiBattlePlayerInfo {
    Text<30> serverId;
    uint64_t teamId{};
    List<NpcMutiBattlePlayerInfo, uint32_t> members;  // the leader is the first
};
struct Packet_C2S_LeaveMutiNpcBattle {  // if the player is the leader, this dissolves the team
    static constexpr uint32_t cmdId = C_2_S_MUTI_NPC_BATTLE_LEAVE;
};
struct Packet_C2S_ChangeMutiNpcBattle {
    static constexpr uint32_t cmdId = C_2_S_MUTI_NPC_BATTLE_ORER_CHANGE;
    PlayerName name;
    Text<30> serverId;
    uint32_t place{};  // new place in the team, 1 to 7; the leader has place 0
};
struct Packet_C2S_KickMutiNpcBattlePlayer {
    static constexpr uint32_t cmdId = C_2_S_MUTI_NPC_BATTLE_PLAYER_KICK;
    PlayerName name;
    Text<30> serverId;
};
struct Packet_C2S_StartMutiNpcBattle {
    static constexpr uint32_t cmdId = C_2_S_MUTI_NPC_BATTLE_START;
    uint32_t mode{};  // 8 if the lobby was opened with the id of a campaign, otherwise 1
};

}  // namespace Protocol
