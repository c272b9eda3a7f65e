#pragma once
#include <list>

#include "net/messages/multi_battle_room.h"

namespace GlobelValue {

// The group battle whose room the player is in: its start, and his bonuses.
inline Protocol::Packet_S2C_MutiBattlerPVPAddRep mutiBattleInfo;
inline std::list<Protocol::MutiBattlerAttackerData> attackTeams;   // players who attack in this group battle
inline std::list<Protocol::MutiBattlerAttackerData> defenseTeams;  // players who defend in this group battle
inline uint8_t inspireRes = 0;  // reply when the player inspires his soldiers: 0 if accepted

}  // namespace GlobelValue
