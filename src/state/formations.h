#pragma once
#include <map>

#include "net/messages/formations.h"
#include "net/messages/generals.h"
#include "net/messages/items.h"

namespace GlobelValue {

inline std::vector<uint32_t> techIdList;                      // ids of the player's technologies, in the server's order
inline uint8_t isloadTech = 0;                                // 1 after the server has sent the player's technologies
inline std::map<uint32_t, Protocol::TechnologyInfo> techMap;  // levels of the player's technologies, by id
inline int32_t formationOpType = 0;                           // never read
// The player's formations, by id; points into `allFormationInfo`.
inline std::map<uint32_t, Protocol::Formation_Info*> formations;
// True if the player has changed a formation since he chose the general who defends his rank in the arena.
inline bool s_isAthleticsNeedSave = false;
inline Protocol::Packet_S2C_TechnologyIntersify techLvlUp;  // the technology that the player has researched last

}  // namespace GlobelValue

// Clears the stored formations, and requests them again.
void reloadFormations();
