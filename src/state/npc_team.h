#pragma once
#include <list>

#include "net/messages/campaign.h"
#include "net/messages/npc_team.h"

namespace GlobelValue {

extern Protocol::Packet_S2C_NpcMutiBattlePlayerInfo battlePlayerInfo;
inline int32_t createId = 0;
inline bool isCreateTeam = false;
extern std::list<Protocol::NpcMutiBattleTeamInfo> teamInfoList;

bool battleTeamComp(const Protocol::NpcMutiBattleTeamInfo& a, const Protocol::NpcMutiBattleTeamInfo& b);

}  // namespace GlobelValue
