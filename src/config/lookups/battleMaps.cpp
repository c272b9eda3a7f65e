/*
 * Reads the maps and rules of the large battles from their tables. Functions that return tiles
 * pick an element of a map and let tiles() split its text, while the others return the elements
 * themselves. The maps of the server battle are separate tables chosen by serverMap(), but the
 * city battle has a single map, in which an attribute tells the two sides apart.
 */
#include "config/lookups/battleMaps.h"

#include "config/CCDataTools.h"

namespace CCDataTools {

// "3,4|5,6" becomes the two tiles "3,4" and "5,6"; the caller still has to split the coordinates.
static std::vector<std::string> tiles(const CCXMLData& element) { return mySplit(element.text("TextValue"), '|'); }

// The eight maps must have consecutive table numbers, because `mapNo` is added to that of map 0.
// Other values of `mapNo` select `End`, which stands for no table, so that they can't reach an
// unrelated one.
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
// This is the table of map 0, the overview, where `mapId` is an attribute of its objects.
CCXMLData getSmallMapInfo(int mapId) { return getEntry(XML_NAME::WarWorldMap, "Object", mapId, "mapId"); }

static CCXMLData cityMap() { return getXMLRootData(XML_NAME::CityFightMap); }
std::vector<std::string> getCityWaterTile() { return tiles(cityMap().child("Water")); }
std::vector<std::string> getCityMoveAbleTile() { return tiles(cityMap().child("Movable")); }
// In the table, the sides are the types 1 and 2: true selects 1, and false selects 2.
// getCityBattleHomes() uses the same rule.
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

CCXMLData getWorldFightCityInfoById(int id) { return getEntry(XML_NAME::WorldFightMap, "Object", id); }
CCXMLData getScourgeTypeInfoById(int type) { return getType("Scourge", type); }
CCXMLData getScourgeEventInfoById(int eventId) { return getEntry(XML_NAME::ScourgeEvent, "Event", eventId); }

std::vector<CCXMLData> getWorldFightMapXml() { return getXMLRootData(XML_NAME::WorldFightMap).children("Object"); }
CCXMLData getWorldMapPlotById(int plotId) { return getEntry(XML_NAME::Plot, "Plot", plotId); }

// The channels of both sides stand in one list, those of side 1 first. Lane 3 of side 2 is
// therefore the channel (2 - 1) * 5 + 3 = 8. `lane` must be from 0 to 4, because lane 5 of side 1
// would be the first lane of side 2.
CCPoint getChannelPosition(int lane, int place, int side) {
    constexpr int lanesOfSide = 5;
    const CCXMLData spot = getXMLRootData(XML_NAME::Plunder)
                               .childAt("channel", (side - 1) * lanesOfSide + lane)
                               .childAt("player_position", place);
    return {float(spot.decimal("position_x")), float(spot.decimal("position_y"))};
}

}  // namespace CCDataTools
