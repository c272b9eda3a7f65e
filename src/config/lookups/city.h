// What there is to do in the city and on the road.
#pragma once
#include <string>
#include <vector>

#include "config/CCXMLData.h"

namespace CCDataTools {
CCXMLData getInvestmentTypeXmlNode(int type);
std::vector<CCXMLData> getFindTypeData();
CCXMLData getFindTypeXmlNode(int type);
std::string getTavernCityNameById(int sceneId);
CCXMLData getTravelNPCInfoById(int id);
CCXMLData getTravelInfoById(int id);  // a place on the board of the journey
CCXMLData getEmojiCfg(int faceId);
}  // namespace CCDataTools
