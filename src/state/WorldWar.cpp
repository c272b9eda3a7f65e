#include "state/WorldWar.h"

#include <map>

#include "config/CCDataTools.h"
#include "config/lookups/battleMaps.h"
#include "config/lookups/entries.h"
#include "net/messages/character.h"
#include "net/messages/generals.h"
#include "net/messages/server.h"
#include "state/GlobelValue.h"
#include "state/isPlayer.h"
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

void G::deletePlotById(int32_t id) {
    for (Protocol::WorldCityPlotInfo& plot : s_worldCityPlotlist.plots)
        if (int32_t(plot.plotId) == id) {
            plot.endTime = plot.targetCityId = 0;
            return;
        }
}

Protocol::WorldCityInfo CCDataTools::getWorldCityInfo(int cityId) {
    for (const Protocol::WorldCityInfo& city : G::s_worldCityList.cities)
        if (city.cityId == cityId) return city;
    return {.cityId = uint16_t(-1)};
}
std::vector<int> CCDataTools::getCanMovetoCities(int cityId) {
    const uint32_t own = G::s_worldCityPlayerInfo.lordId;
    std::vector<int> reached;
    const auto reach = [&](int id) {
        if (std::ranges::find(reached, id) == reached.end()) reached.push_back(id);
    };
    for (const Protocol::WorldCityInfo& city : G::s_worldCityList.cities) {
        const CCXMLData place = getWorldMapCityItem(city.cityId);
        if (!place || city.ownerLord != own) continue;
        for (const int neighbour : splitNumbers(place.text("path"), ',')) reach(neighbour);
        reach(city.cityId);
    }
    std::erase_if(reached, [&](int id) {
        const Protocol::WorldCityInfo city = getWorldCityInfo(id);
        return id == cityId || (city.inBattle != 1 && city.ownerLord != own);
    });
    return reached;
}
std::vector<int> CCDataTools::getWorldBattlePath(int fromCity, int toCity) {
    const uint32_t own = G::s_worldCityPlayerInfo.lordId;
    const auto isOwn = [&](int id) {
        const Protocol::WorldCityInfo city = getWorldCityInfo(id);
        return city.cityId == id && city.ownerLord == own;
    };
    // The search begins at the destination. For each city that it reaches, `next` has the following city on the route
    // to the destination.
    std::map<int, int> next{{toCity, toCity}};
    std::vector<int> reached{toCity};
    for (size_t i = 0; i < reached.size() && !next.contains(fromCity); ++i)
        for (const int neighbour : splitNumbers(getWorldFightCityInfoById(reached[i]).text("path"), ','))
            if ((neighbour == fromCity || isOwn(neighbour)) && next.emplace(neighbour, reached[i]).second)
                reached.push_back(neighbour);
    if (!next.contains(fromCity)) return {};
    std::vector<int> route{fromCity};
    while (route.back() != toCity) route.push_back(next[route.back()]);
    return route;
}
std::vector<CCXMLData> CCDataTools::getWorldMapPlots() {
    return getEntriesUpTo(XML_NAME::Plot, "Plot", "vipRestrict", G::charInfo.vipLevel);
}
