// Looks up data for the etching, strengthening and recasting of equipment.
#pragma once
#include <string>

#include "config/CCXMLData.h"

namespace CCDataTools {
CCXMLData getEtchXmlInfo(int type, int id);
inline CCXMLData getEtchXmlInfoExt(int id, int type) { return getEtchXmlInfo(type, id); }
CCXMLData getEtchXmlInfoByTypeAndLvl(int rewardType, int level);
std::string getEtchquality(int type, int id);
std::string getEtchIcon(int type, int id);
int getEtchValue(int type, int id);
std::string getEtchName(int rewardType, int id);

float getIntensifyIncreace(int quality, int itemType);  // what each strengthening adds to an item's main value
float getIntensifyCostCoefficient(int itemType);
// The price in silver of strengthening an item from this level to the next one, before surcharges and discounts.
float getStrengtheningCost(const CCXMLData& item, int level);
CCXMLData getRebuildEqInfo(int type);  // a way to recast equipment, which changes its attributes
}  // namespace CCDataTools
