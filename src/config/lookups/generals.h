// Looks up data of generals, like their portraits, souls, and links with each other.
#pragma once
#include <map>
#include <string>
#include <vector>

#include "config/CCXMLData.h"

namespace CCDataTools {
// The portraits that the player's child can get. `type` is 6 for sons and 7 for daughters. `getHeadPathIcon` returns
// the id of the general with the portrait at this position in the list.
std::vector<std::string> getChooseIconByType(int type);
int getHeadPathIcon(int type, int index);

CCXMLData getGeneralInfoExt(int generalId);  // the general who can turn into this one
std::string getGeneralIconById(int generalId);
int getGeneralQualityByGeneralId(int generalId);  // -1 if there is no such general
std::vector<CCXMLData> getGeneralDes();           // tags that describe generals
CCXMLData getGeneralDesById(int tagId);
int getGeneralSoulLvl(int exp, int soulId);
std::vector<CCXMLData> getNewGeneralSoulItems();
CCXMLData getSoulInfoByCostTypeAndLevel(int costType, int level);  // the first level is 0
int getSoulAddValue(int costType, int level);                      // the first level is 1
int getAttackStarCost(int index);                                  // price in souls; the first star has the index 0
// `packedLevel` contains a soul's level in its lowest byte, and the collected experience in the two bytes above it.
inline int getSoulPreLevel(int packedLevel) { return packedLevel & 0xff; }
int getSoulValue(int packedLevel);      // the experience that is missing for the next level
float getSoulPreBill(int packedLevel);  // progress towards the next level, from 0 to 1
std::vector<CCXMLData> getGeneralCardItems();

// Soldiers can be reinforced, which turns them into another type. The first function returns the new type for each old
// one. The second returns the materials that are needed.
std::map<int, int> getReinforcedSoldierIds();
std::vector<CCXMLData> getReinforcedMaterials(int soldierId);

// Links between certain generals make them stronger.
CCXMLData getGeneralLinkCfgByIdent(int linkId);
CCXMLData getGeneralLinkCfg(int generalId);
int judegeGenerralIsHaveLinkById(int generalId);  // the general's first link that is in GeneralLinkData.xml, or -1
std::vector<CCXMLData> getGeneralLinkDataByGeneralID(int linkId);
std::string getGeneralLinkTypeForType(int value, bool byQuality);
}  // namespace CCDataTools
