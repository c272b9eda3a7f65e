#include "state/WorldWar.h"

#include "net/messages/character.h"
#include "net/messages/generals.h"
#include "net/messages/server.h"
#include "state/GlobelValue.h"
#include "state/isOwnServer.h"
#include "state/PlayerQueries.h"
#include "state/war_fight.h"

namespace WorldWar {
using namespace Protocol;

PlotGrades gradesOf(int plotId) {
    static constexpr PlotGrades families[] = {{11, {21, 20}, {}}, {20, {21}, {11}},   {21, {}, {11, 20}},
                                              {14, {19}, {}},     {19, {}, {14}},     {15, {26, 25}, {}},
                                              {25, {26}, {15}},   {26, {}, {25, 15}}, {17, {22, 23}, {}},
                                              {22, {23}, {17}},   {23, {}, {17, 22}}};
    const PlotGrades* found = std::ranges::find(families, plotId, &PlotGrades::plotId);
    return found == std::end(families) ? PlotGrades{} : *found;
}

WorldCityInfo* city(uint32_t cityId) { return findIn(G::s_worldCityList.cities, &WorldCityInfo::cityId, cityId); }
WorldCityBaseInfo* base(uint32_t cityId) {
    return findIn(G::s_worldCityBaseInfo.bases, &WorldCityBaseInfo::cityId, cityId);
}
WorldCityArmyInfo* army(uint32_t armyId) {
    return findIn(G::s_worldCityArmyInfo.armies, &WorldCityArmyInfo::armyId, armyId);
}
WorldCityReserveArmyInfo* reserve(uint32_t armyId) {
    return findIn(G::s_worldCityReserveArmyInfo.armies, &WorldCityReserveArmyInfo::armyId, armyId);
}
std::array<int32_t, 3> attributesOf(const SGeneralInfo& one, bool withBonuses) {
    if (!withBonuses) return {one.leader, one.strength, one.intellect};
    return {one.leader + one.addLeader, one.strength + one.addStrength, one.intellect + one.addIntellect};
}
void countArmies() {
    auto& ids = G::s_worldCityPlayerInfo.armies;
    ids.clear();
    for (const WorldCityArmyInfo& one : G::s_worldCityArmyInfo.armies) ids.push_back(one.armyId);
}

std::string serverPrefix(const Text<30>& serverId) {
    if (isOwnServer(serverId.str())) return "";
    return "[" + nameOfServer(serverId.str()) + "]";
}

}  // namespace WorldWar
