#include "state/npc_team.h"

#include <tuple>

#include "net/messages/character.h"
#include "state/GlobelValue.h"
#include "state/isPlayer.h"
#include "state/towers_prison.h"

bool G::battleTeamComp(const Protocol::NpcMutiBattleTeamInfo& a, const Protocol::NpcMutiBattleTeamInfo& b) {
    const auto rank = [](const Protocol::NpcMutiBattleTeamInfo& team) {
        if (createId != 0 && team.teamId == uint64_t(int64_t(createId))) return 0;
        if (team.legionId == charInfo.legionId) return 1;
        return isOwnServer(team.serverId.str()) ? 2 : 3;
    };
    return rank(a) < rank(b);
}
// Among the teams of the player's legion, those of his own server come first. battleTeamComp() ignores the server of
// these teams.
bool G::KnightTeamComp(const Protocol::NpcMutiBattleTeamInfo& a, const Protocol::NpcMutiBattleTeamInfo& b) {
    const auto rank = [](const Protocol::NpcMutiBattleTeamInfo& team) {
        return std::tuple(myCreateKnightId == 0 || team.teamId != uint64_t(myCreateKnightId),
                          team.legionId != charInfo.legionId, !isOwnServer(team.serverId.str()));
    };
    return rank(a) < rank(b);
}
