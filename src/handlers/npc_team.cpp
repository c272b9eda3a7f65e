/*
 * Tracks the teams that gather for battles against NPCs, and the team that the player is in.
 * `teamInfoList` holds the teams on offer, while `battlePlayerInfo` and `createId` describe his
 * own. Leaving a team and its dismissal both end in `leaveNpcTeam`, so the two ways leave the same
 * state behind.
 */
#include "state/npc_team.h"

#include "app/DebugLog.h"
#include "net/Handlers.h"
#include "net/messages/character.h"
#include "net/messages/server.h"
#include "state/isPlayer.h"

using namespace Protocol;

namespace {

void muti_npc_battle_team_info(const Packet_S2C_NpcMutiBattleTeamInfo& message) {
    for (const NpcMutiBattleTeamInfo& team : message.teams)
        debugLog("teamInfo.serverId=%s", team.serverId.str().c_str());
    G::listTeams(G::teamInfoList, message.teams);
    G::teamInfoList.sort(G::battleTeamComp);
}
void muti_npc_battle_player_info(const Packet_S2C_NpcMutiBattlePlayerInfo& own) {
    // Holds the id of the player's team, or 0 if he has none.
    G::createId = int32_t(own.teamId);
    // The first member of a team is its leader.
    const auto player = std::ranges::find_if(
        own.members, [](const NpcMutiBattlePlayerInfo& one) { return isPlayer(one.name, one.serverId); });
    // If the player isn't among the members, as in an empty list, the old value stays.
    if (player != own.members.end()) G::isCreateTeam = player == own.members.begin();
    G::teamInfoList.sort(G::battleTeamComp);
}
void leaveNpcTeam() {
    G::battlePlayerInfo.members.clear();
    G::createId = 0;
}
void muti_npc_battle_leave(uint32_t, Rorize::Buffer&) { leaveNpcTeam(); }
void muti_npc_battle_dismiss(const Packet_S2C_DismissNpcMutiBattle& gone) {
    // Any team may be dismissed, so it always leaves the list, but the player's own data is
    // cleared only if the ids match.
    G::teamInfoList.remove_if([&](const NpcMutiBattleTeamInfo& team) { return team.teamId == gone.teamId; });
    if (gone.teamId == G::battlePlayerInfo.teamId) leaveNpcTeam();
    G::teamInfoList.sort(G::battleTeamComp);
}
void muti_npc_battle_player_count(const Packet_S2C_NpcMutiBattlePlayerCount& count) {
    const auto team = std::ranges::find(G::teamInfoList, count.teamId, &NpcMutiBattleTeamInfo::teamId);
    // Changes the number in place. Teams that aren't listed are skipped.
    if (team != G::teamInfoList.end()) team->memberCount = count.memberCount;
}

const Handlers NAMELESS{
    take<muti_npc_battle_team_info>(S_2_C_MUTI_NPC_BATTLE_TEAM_INFO),
    keep<&G::battlePlayerInfo, muti_npc_battle_player_info>(S_2_C_MUTI_NPC_BATTLE_PLAYER_INFO),
    takeBytes<muti_npc_battle_leave>(S_2_C_MUTI_NPC_BATTLE_LEAVE),
    take<muti_npc_battle_dismiss>(S_2_C_MUTI_NPC_BATTLE_DISMISS),
    take<muti_npc_battle_player_count>(S_2_C_MUTI_NPC_BATTLE_PLAYER_COUNT),
};
const Until NAMELESS(EachLogin, G::teamInfoList, G::createId);
// Unlike the list and the id, this isn't reset when the same role logs in again.
const Until NAMELESS(AnotherRole, G::isCreateTeam);

}  // namespace
