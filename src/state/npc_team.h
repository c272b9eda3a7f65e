#pragma once
#include <algorithm>
#include <list>

#include "net/messages/campaign.h"
#include "net/messages/npc_team.h"

namespace GlobelValue {

// The player's team for attacking an army in a campaign: its members, the leader first.
inline Protocol::Packet_S2C_NpcMutiBattlePlayerInfo battlePlayerInfo;
inline int32_t createId = 0;       // id of the player's team for attacking an army in a campaign; 0 if he has none
inline bool isCreateTeam = false;  // true if the player leads his team for attacking an army in a campaign
// Teams that the player can join to attack an army in a campaign.
inline std::list<Protocol::NpcMutiBattleTeamInfo> teamInfoList;

// Adds teams to a list, or replaces those that are already in it.
void listTeams(auto& listed, const auto& told) {
    for (const Protocol::NpcMutiBattleTeamInfo& team : told) {
        const auto known = std::ranges::find_if(
            listed, [&](const auto& one) { return one.teamId == team.teamId && one.serverId == team.serverId; });
        if (known == listed.end())
            listed.push_back(team);
        else
            *known = team;
    }
}
bool battleTeamComp(const Protocol::NpcMutiBattleTeamInfo& a, const Protocol::NpcMutiBattleTeamInfo& b);
bool KnightTeamComp(const Protocol::NpcMutiBattleTeamInfo& a, const Protocol::NpcMutiBattleTeamInfo& b);

}  // namespace GlobelValue
