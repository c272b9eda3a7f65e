// Looks up data of the city, like its buildings and patrols, and of the travel board.
#pragma once
#include <string>
#include <vector>

#include "config/CCXMLData.h"

namespace CCDataTools {
std::vector<CCXMLData> getGameBuildings();  // the buildings of the main city
CCXMLData getGameBuilding(int buildingId);  // a building in the main city or at the harbour
CCXMLData getMainCityDialogItem(const std::string& id);
CCXMLData getMainCityDialogInfo(int id);

std::vector<std::string> getPatrolAllLocation();
std::vector<std::string> getPatrolAllPerson();
std::vector<std::string> getPatrolAllArea();
std::string getPatrolLocationName(int locationId);
std::string getPatrolAreaName(int areaId);
CCXMLData getMoveNpcInfo(int manId);  // a person who walks around in the city

// The rewards in the jars of the jar game. `getPlayJarJugs` returns those of the usual jars. For the high jars, pass 1
// as `state`.
std::vector<CCXMLData> getPlayJarJugs();
std::vector<CCXMLData> getPlayJarJugsByType(int state);
// The merchants whom the player can hire. `type` is their group, 1 or 2.
std::vector<CCXMLData> getBusinessman(int type);

CCXMLData getInvestmentTypeXmlNode(int type);
std::vector<CCXMLData> getFindTypeData();
CCXMLData getFindTypeXmlNode(int type);
std::string getTavernCityNameById(int sceneId);
std::vector<CCXMLData> getTavernTeachers();  // the people in the tavern who improve the attributes of generals
CCXMLData getTravelNPCInfoById(int id);
CCXMLData getTravelInfoById(int id);  // a square or a building of the travel board
CCXMLData getEmojiCfg(int faceId);
}  // namespace CCDataTools
