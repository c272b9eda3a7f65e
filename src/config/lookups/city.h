// What there is to do in the city and on the road.
#pragma once
#include <string>
#include <vector>

#include "config/CCXMLData.h"

// Who is met where on a patrol, and what that brings.
struct PatrolCombie {
    int costType;
    std::string area, location, person, reward;
    std::string detail;  // how much it is, or of an item the colour of its quality
};

namespace CCDataTools {
std::vector<CCXMLData> getGameBuildings();  // of the main city
CCXMLData getGameBuilding(int buildingId);  // there or at the harbour
CCXMLData getMainCityDialogItem(const std::string& id);
CCXMLData getMainCityDialogInfo(int id);

std::vector<std::string> getPatrolAllLocation();
std::vector<std::string> getPatrolAllPerson();
std::vector<std::string> getPatrolAllArea();
std::string getPatrolLocationName(int locationId);
std::string getPatrolAreaName(int areaId);
std::vector<PatrolCombie> getPatrolCombInfos();
CCXMLData getMoveNpcInfo(int manId);  // who walks about the city

// What the jars of the jar game hold; state 1 is the high game.
std::vector<CCXMLData> getPlayJarJugs();
std::vector<CCXMLData> getPlayJarJugsByType(int state);
std::vector<CCXMLData> getBusinessman(int type);

CCXMLData getInvestmentTypeXmlNode(int type);
std::vector<CCXMLData> getFindTypeData();
CCXMLData getFindTypeXmlNode(int type);
std::string getTavernCityNameById(int sceneId);
std::vector<CCXMLData> getTavernTeachers();  // who add to the attributes of generals
CCXMLData getTravelNPCInfoById(int id);
CCXMLData getTravelInfoById(int id);  // a place on the board of the journey
CCXMLData getEmojiCfg(int faceId);
}  // namespace CCDataTools
