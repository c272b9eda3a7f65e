// Functions that the lobby of a team battle and its three panels share.
#pragma once
#include "net/messages/npc_team.h"
#include "state/campaign.h"
#include "ui/Widgets.h"

namespace NpcTeam {
inline constexpr int TeamsAPage = 4;
inline CCXMLData rules() { return G::army.child("Legion"); }
inline uint32_t armyId() { return uint32_t(G::army.number("ident")); }

const Protocol::NpcMutiBattleTeamInfo* find(int32_t teamId);  // compares only the low 32 bits of the ids
void refuse(const char* key);
}  // namespace NpcTeam
