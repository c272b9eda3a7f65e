// Data of the battle between servers, the city battle, the war for the world, and plunder battles. Each tile in a list
// is a text like "3,4".
#pragma once
#include <string>
#include <vector>

#include "config/CCXMLData.h"
#include "engine/geometry.h"

namespace Protocol {
struct WorldCityInfo;
}

namespace CCDataTools {
// The battle between servers. The maps 1 to 7 are its cities, and map 0 is the overview.
std::vector<std::string> getCSBattleWaterTile(int mapNo);
std::vector<std::string> getCSBattleMoveAbleTile(int mapNo);
std::vector<std::string> getCSBattleCamp(int mapNo);
std::vector<std::string> getCSBattleReborns(int mapNo);
std::vector<std::string> getCSBattleObserve(int mapNo);
std::vector<CCXMLData> getCSBattleGateInfo(int mapNo);
CCXMLData getCSBattleSkill(int skillId);
std::vector<CCXMLData> getCSBattleTask();
CCXMLData getSmallMapInfo(int mapId);

// The city battle, in which two sides fight for a city.
std::vector<std::string> getCityWaterTile();
std::vector<std::string> getCityMoveAbleTile();
std::vector<std::string> getCityBattleReborns(bool typeOne);
std::vector<std::string> getCityBattleHomes(bool typeOne);
std::vector<CCXMLData> getCityBattleGates();
std::vector<CCXMLData> getCityBattleRobbers();
CCXMLData getCityBattleRobbersById(int robberId);
CCXMLData getCityBattleSoldier(int level);
std::vector<CCXMLData> getCityBattleItemsByType(int type);
// Goods that the player can buy with his score: items (type 1), resources (2), etchings (3), gifts for beauties (4).
std::vector<CCXMLData> getCityBattleExItems(int type);

// The war for the world.
CCXMLData getWorldFightCityInfoById(int id);
// If the server hasn't sent this city, the result's `cityId` is uint16_t(-1).
Protocol::WorldCityInfo getWorldCityInfo(int cityId);
CCXMLData getScourgeTypeInfoById(int type);
CCXMLData getScourgeEventInfoById(int eventId);
// The cities that the player can choose as the target of an army in this city. There may be no route to some of them.
std::vector<int> getCanMovetoCities(int cityId);
// Returns the route with the fewest cities, including both ends. The cities between the ends must belong to the lord
// for whom the player fights. Without such a route, the result is empty.
std::vector<int> getWorldBattlePath(int fromCity, int toCity);
std::vector<CCXMLData> getWorldFightMapXml();
// The plots that the player's VIP level allows. Plots are special actions of the war for the world.
std::vector<CCXMLData> getWorldMapPlots();
CCXMLData getWorldMapPlotById(int plotId);

// The position of a troop on a lane of a plunder battle. Sides are 1 and 2. The first lane and the first place are 0.
CCPoint getChannelPosition(int lane, int place, int side);
}  // namespace CCDataTools
