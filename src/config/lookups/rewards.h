// What rewards and costs are, by their type and value.
#pragma once
#include <string>

#include "config/CCXMLData.h"

namespace CCDataTools {
CCXMLData getRewardInfo(int type);  // of an amount: its name, picture and colour
CCXMLData getFamousProperty(int id);
CCXMLData getAttStoneInfoById(int id);
CCXMLData getSkillCardInfoById(int id);
std::string getMaterialName(int id);

CCXMLData getEtchXmlInfo(int type, int id);
std::string getEtchquality(int type, int id);
std::string getEtchName(int rewardType, int id);

std::string getQualityColor(int quality);  // of items and generals
}  // namespace CCDataTools
