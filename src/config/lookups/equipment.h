// Looks up data for the etching, strengthening and recasting of equipment.
#pragma once
#include <string>

#include "config/CCXMLData.h"

// The kinds of etchings, one for each notch: 29, 30 and 31. Some messages and functions also know 53, 54 and 55 for
// fine etchings.
namespace EtchingKind {
enum { First = 29, FirstFine = 53 };
// Returns 0 to 2, and another number if this isn't a kind of etching.
constexpr int notchOf(int kind) { return kind - (kind >= FirstFine ? FirstFine : First); }
}  // namespace EtchingKind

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
