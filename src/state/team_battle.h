#pragma once
#include <list>

#include "net/messages/team_battle.h"

namespace GlobelValue {

extern Protocol::Packet_S2C_MutiBattlerPVPAddRep mutiBattleInfo;
extern std::list<Protocol::MutiBattlerAttackerData> attackTeams;
extern std::list<Protocol::MutiBattlerAttackerData> defenseTeams;
inline uint8_t inspireRes = 0;

}  // namespace GlobelValue
