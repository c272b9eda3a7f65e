// Data of the battle between servers, the city battle, the war for the world, and plunder battles. Each tile in a list
// is a text like "3,4".
#pragma once
#include <string>
#include <vector>

#include "config/CCXMLData.h"
#include "engine/geometry.h"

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

// The war for the world.
CCXMLData getWorldFightCityInfoById(int id);
CCXMLData getScourgeTypeInfoById(int type);
CCXMLData getScourgeEventInfoById(int eventId);
std::vector<CCXMLData> getWorldFightMapXml();
CCXMLData getWorldMapPlotById(int plotId);

// The position of a troop on a lane of a plunder battle. Sides are 1 and 2. The first lane and the first place are 0.
CCPoint getChannelPosition(int lane, int place, int side);
}  // namespace CCDataTools
