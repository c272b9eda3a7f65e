#pragma once
#include <algorithm>
#include <list>

#include "net/messages/campaign.h"
#include "net/messages/npc_team.h"

namespace GlobelValue {

inline Protocol::Packet_S2C_NpcMutiBattlePlayerInfo battlePlayerInfo;
inline int32_t createId = 0;
inline bool isCreateTeam = false;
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

}  // namespace GlobelValue
