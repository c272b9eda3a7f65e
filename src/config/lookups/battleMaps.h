// The maps of the tile battles: between servers, for one's own city and for the cities of the world. Lists of tiles
// are texts like "3,4".
#pragma once
#include <string>
#include <vector>

#include "config/CCXMLData.h"
#include "engine/geometry.h"

namespace Protocol {
struct WorldCityInfo;
}

namespace CCDataTools {
// The cities that servers fight for, 1 to 7. Map 0 shows them all.
std::vector<std::string> getCSBattleWaterTile(int mapNo);
std::vector<std::string> getCSBattleMoveAbleTile(int mapNo);
std::vector<std::string> getCSBattleCamp(int mapNo);
std::vector<std::string> getCSBattleReborns(int mapNo);
std::vector<std::string> getCSBattleObserve(int mapNo);
std::vector<CCXMLData> getCSBattleGateInfo(int mapNo);
CCXMLData getCSBattleSkill(int skillId);
std::vector<CCXMLData> getCSBattleTask();
CCXMLData getSmallMapInfo(int mapId);

// The player's own city.
std::vector<std::string> getCityWaterTile();
std::vector<std::string> getCityMoveAbleTile();
std::vector<std::string> getCityBattleReborns(bool typeOne);
std::vector<std::string> getCityBattleHomes(bool typeOne);
std::vector<CCXMLData> getCityBattleGates();
std::vector<CCXMLData> getCityBattleRobbers();
CCXMLData getCityBattleRobbersById(int robberId);
CCXMLData getCityBattleSoldier(int level);
std::vector<CCXMLData> getCityBattleItemsByType(int type);
// What merit is exchanged for: 1 items, 2 resources, 3 etchings, 4 famous people.
std::vector<CCXMLData> getCityBattleExItems(int type);

// The cities of the world.
CCXMLData getWorldFightCityInfoById(int id);
Protocol::WorldCityInfo getWorldCityInfo(int cityId);  // as the server tells it; number -1 where it does not
CCXMLData getScourgeTypeInfoById(int type);
CCXMLData getScourgeEventInfoById(int eventId);
std::vector<int> getCanMovetoCities(int cityId);  // where an army in that city may march
// The shortest march through cities of the player's own lord, both ends included, whoever holds those. None where there
// is no way.
std::vector<int> getWorldBattlePath(int fromCity, int toCity);
std::vector<CCXMLData> getWorldFightMapXml();
std::vector<CCXMLData> getWorldMapPlots();  // those that the player's VIP level allows
CCXMLData getWorldMapPlotById(int plotId);

// Where troops stand on the lanes of a plunder battle. Sides are 1 and 2, lanes and places count from 0.
CCPoint getChannelPosition(int lane, int place, int side);
}  // namespace CCDataTools
