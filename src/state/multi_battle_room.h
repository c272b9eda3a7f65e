#pragma once
#include <list>

#include "net/messages/multi_battle_room.h"

namespace GlobelValue {

// The battle over a city that the player has joined: the time until it begins, and the bonuses of his soldiers.
inline Protocol::Packet_S2C_MutiBattlerPVPAddRep mutiBattleInfo;
// Players who attack the city in the battle that the player has joined.
inline std::list<Protocol::MutiBattlerAttackerData> attackTeams;
// Players who defend the city in the battle that the player has joined.
inline std::list<Protocol::MutiBattlerAttackerData> defenseTeams;
// Reply when the player inspires his soldiers before a battle over a city: 0 if accepted.
inline uint8_t inspireRes = 0;

}  // namespace GlobelValue
