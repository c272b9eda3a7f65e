#pragma once
#include <map>

#include "net/messages/patrol.h"

// A person whom the player can meet on a patrol, the place, and the reward.
struct PatrolCombie {
    int costType;
    std::string area, location, person, reward;
    std::string detail;  // the amount of silver, or the quality colour of an item
};

namespace GlobelValue {

// The player's next patrol: the area, the place and the person that chance has picked for it, and its price in gold.
inline Protocol::Packet_S2C_PatrolInfo patrolInfo;
// Names of all areas that chance can pick for a patrol. The first entry is different: it means any area.
inline std::vector<std::string> g_patrolAllAreas;
// Names of all places that chance can pick for a patrol. The first entry is different: it means any place.
inline std::vector<std::string> g_patrolAlllocations;
// Names of all persons that chance can pick for a patrol. The first entry is different: it means any person.
inline std::vector<std::string> g_patrolAllpersons;
inline int32_t g_patrolAutoCount = 0;  // number of patrols that are still to set out automatically
// The area, the place and the person that the player wants for his automatic patrols. The game pays for new picks until
// they match.
inline std::vector<std::string> g_patrolAutoTypes;
// Combinations of area, place and person that bring a special reward to a patrol.
inline std::vector<PatrolCombie> g_patrolCombInfos;
// The player can pay to have one part of his next patrol picked anew. This is the part that was picked anew last: 0 the
// area, 1 the place, 2 the person.
inline int32_t refreshPos = 0;
// The player's saved settings for automatic patrols, by the name of the setting.
inline std::map<std::string, int32_t> s_autoPatrolConfig;

}  // namespace GlobelValue

namespace CCDataTools {
std::vector<PatrolCombie> getPatrolCombInfos();
}
