#pragma once
#include <map>

#include "config/lookups/city.h"
#include "net/messages/patrol.h"

namespace GlobelValue {

// The next patrol: its area, place and person, and its price in gold.
inline Protocol::Packet_S2C_PatrolInfo patrolInfo;
// Names of all areas for patrols; the first entry stands for any area.
inline std::vector<std::string> g_patrolAllAreas;
// Names of all places for patrols; the first entry stands for any place.
inline std::vector<std::string> g_patrolAlllocations;
// Names of all persons for patrols; the first entry stands for any person.
inline std::vector<std::string> g_patrolAllpersons;
inline int32_t g_patrolAutoCount = 0;               // number of automatic patrols that are left
inline std::vector<std::string> g_patrolAutoTypes;  // area, place and person that the automatic patrols look for
// Combinations of area, place and person that bring a special reward.
inline std::vector<PatrolCombie> g_patrolCombInfos;
// The part of the next patrol that the player has replaced last: 0 the area, 1 the place, 2 the person.
inline int32_t refreshPos = 0;
inline std::map<std::string, int32_t> s_autoPatrolConfig;  // saved settings of the automatic patrols, by name

}  // namespace GlobelValue
