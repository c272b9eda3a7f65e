#include "config/lookups/battleMaps.h"

#include <algorithm>
#include <map>

#include "config/CCDataTools.h"
#include "config/lookups/entries.h"
#include "net/messages/character.h"
#include "state/GlobelValue.h"
#include "state/war_fight.h"

namespace CCDataTools {

static std::vector<std::string> tiles(const CCXMLData& element) { return mySplit(element.text("TextValue"), '|'); }

static CCXMLData serverMap(int mapNo) {
    return getXMLRootData(mapNo < 0 || mapNo > 7 ? XML_NAME::End : XML_NAME(int(XML_NAME::WarWorldMap) + mapNo));
}
std::vector<std::string> getCSBattleWaterTile(int mapNo) { return tiles(serverMap(mapNo).child("Water")); }
std::vector<std::string> getCSBattleMoveAbleTile(int mapNo) { return tiles(serverMap(mapNo).child("Movable")); }
std::vector<std::string> getCSBattleCamp(int mapNo) { return tiles(serverMap(mapNo).child("Camp")); }
std::vector<std::string> getCSBattleReborns(int mapNo) { return tiles(serverMap(mapNo).child("Reborn")); }
std::vector<std::string> getCSBattleObserve(int mapNo) { return tiles(serverMap(mapNo).child("Observe")); }
std::vector<CCXMLData> getCSBattleGateInfo(int mapNo) { return serverMap(mapNo).children("Gate"); }
CCXMLData getCSBattleSkill(int skillId) { return getEntry(XML_NAME::WarSkill, "WarSkill", skillId); }
std::vector<CCXMLData> getCSBattleTask() { return getXMLRootData(XML_NAME::WarTask).children("Task"); }
CCXMLData getSmallMapInfo(int mapId) { return getEntry(XML_NAME::WarWorldMap, "Object", mapId, "mapId"); }

static CCXMLData cityMap() { return getXMLRootData(XML_NAME::CityFightMap); }
std::vector<std::string> getCityWaterTile() { return tiles(cityMap().child("Water")); }
std::vector<std::string> getCityMoveAbleTile() { return tiles(cityMap().child("Movable")); }
std::vector<std::string> getCityBattleReborns(bool typeOne) {
    return tiles(cityMap().child("Reborn", "type", typeOne ? 1 : 2));
}
std::vector<std::string> getCityBattleHomes(bool typeOne) {
    return tiles(cityMap().child("Camp", "type", typeOne ? 1 : 2));
}
std::vector<CCXMLData> getCityBattleGates() { return cityMap().children("Gate"); }
std::vector<CCXMLData> getCityBattleRobbers() { return cityMap().children("Robber"); }
CCXMLData getCityBattleRobbersById(int robberId) { return getEntry(XML_NAME::CityFightMap, "Robber", robberId); }
CCXMLData getCityBattleSoldier(int level) { return getEntry(XML_NAME::CityFightSoldier, "Soldier", level, "level"); }
std::vector<CCXMLData> getCityBattleItemsByType(int type) {
    return getXMLRootData(XML_NAME::CityFightItem).children("Item", "type", type);
}
std::vector<CCXMLData> getCityBattleExItems(int type) {
    const CCXMLData goods = getXMLRootData(XML_NAME::CityFightExchange);
    if (type == 1) return getCityWarCostItems();
    if (type == 2) return goods.child("Resource").children("Item");
    if (type == 3) return goods.child("Etched").children("Item");
    if (type != 4) return {};
    auto people = getXMLRootData(XML_NAME::Famous).children("Famous");
    std::erase_if(people, [](const CCXMLData& one) { return one.number("needScore") <= 0; });
    return people;
}

CCXMLData getWorldFightCityInfoById(int id) { return getEntry(XML_NAME::WorldFightMap, "Object", id); }
Protocol::WorldCityInfo getWorldCityInfo(int cityId) {
    for (const Protocol::WorldCityInfo& city : G::s_worldCityList.cities)
        if (city.cityId == cityId) return city;
    return {.cityId = uint16_t(-1)};
}
CCXMLData getScourgeTypeInfoById(int type) { return getType("Scourge", type); }
CCXMLData getScourgeEventInfoById(int eventId) { return getEntry(XML_NAME::ScourgeEvent, "Event", eventId); }

std::vector<int> getCanMovetoCities(int cityId) {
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

std::vector<int> getWorldBattlePath(int fromCity, int toCity) {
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
std::vector<CCXMLData> getWorldFightMapXml() { return getXMLRootData(XML_NAME::WorldFightMap).children("Object"); }
std::vector<CCXMLData> getWorldMapPlots() {
    return getEntriesUpTo(XML_NAME::Plot, "Plot", "vipRestrict", G::charInfo.vipLevel);
}
CCXMLData getWorldMapPlotById(int plotId) { return getEntry(XML_NAME::Plot, "Plot", plotId); }

CCPoint getChannelPosition(int lane, int place, int side) {
    constexpr int lanesOfSide = 5;
    const CCXMLData spot = getXMLRootData(XML_NAME::Plunder)
                               .childAt("channel", (side - 1) * lanesOfSide + lane)
                               .childAt("player_position", place);
    return {float(spot.decimal("position_x")), float(spot.decimal("position_y"))};
}

}  // namespace CCDataTools
