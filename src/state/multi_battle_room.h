#pragma once
#include <list>

#include "net/messages/multi_battle_room.h"

namespace GlobelValue {

inline Protocol::Packet_S2C_MutiBattlerPVPAddRep mutiBattleInfo;
inline std::list<Protocol::MutiBattlerAttackerData> attackTeams;
inline std::list<Protocol::MutiBattlerAttackerData> defenseTeams;
inline uint8_t inspireRes = 0;

}  // namespace GlobelValue
