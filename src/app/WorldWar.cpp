/*
 * Looks up cities, armies and reserve armies of the world war by id in the lists of GlobelValue,
 * and tells the player's own server from others. The functions for players and prefixes build on
 * isHome, which compares the server's id and not its name.
 */
#include "app/WorldWar.h"

#include "app/GlobelValue.h"
#include "app/PlayerQueries.h"
#include "net/messages/character.h"
#include "net/messages/server.h"
#include "state/world_war.h"

namespace WorldWar {
using namespace Protocol;

WorldCityInfo* city(uint32_t cityId) {
    return findIn(GlobelValue::s_worldCityList.cities, &WorldCityInfo::cityId, cityId);
}
WorldCityBaseInfo* base(uint32_t cityId) {
    return findIn(GlobelValue::s_worldCityBaseInfo.bases, &WorldCityBaseInfo::cityId, cityId);
}
WorldCityArmyInfo* army(uint32_t armyId) {
    return findIn(GlobelValue::s_worldCityArmyInfo.armies, &WorldCityArmyInfo::armyId, armyId);
}
WorldCityReserveArmyInfo* reserve(uint32_t armyId) {
    return findIn(GlobelValue::s_worldCityReserveArmyInfo.armies, &WorldCityReserveArmyInfo::armyId, armyId);
}
// Rebuilds the ids from the army list; clearing first keeps a repeated call from doubling them.
void countArmies() {
    auto& ids = GlobelValue::s_worldCityPlayerInfo.armies;
    ids.clear();
    for (const WorldCityArmyInfo& one : GlobelValue::s_worldCityArmyInfo.armies) ids.push_back(one.armyId);
}

bool isHome(const Text<30>& serverId) { return serverId.str() == GlobelValue::localServerId.serverId; }
bool isPlayer(const Text<36>& name, const Text<30>& serverId) {
    return name == GlobelValue::accinfo.roleName && isHome(serverId);
}
// A server named Wei gives "[Wei]"; an unknown one gives "[]", since nameOfServer returns an empty
// text.
std::string serverPrefix(const Text<30>& serverId) {
    if (isHome(serverId)) return "";
    return "[" + nameOfServer(serverId.str()) + "]";
}

}  // namespace WorldWar
