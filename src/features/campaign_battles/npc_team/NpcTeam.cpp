/*
 * Finds teams in the shared `G::teamInfoList` and shows refusals as red toasts.
 */
#include "features/campaign_battles/npc_team/NpcTeam.h"

#include "net/messages/server.h"
#include "state/npc_team.h"

// An id of 0 finds nothing. The result points into the list, so don't keep it across a change of
// the list.
const Protocol::NpcMutiBattleTeamInfo* NpcTeam::find(int32_t teamId) {
    for (const auto& team : G::teamInfoList)
        if (teamId != 0 && int32_t(team.teamId) == teamId) return &team;
    return nullptr;
}
void NpcTeam::refuse(const char* key) { toast(game_str(key), Red, {400, 100}); }
