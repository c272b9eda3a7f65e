// Generals: their looks and souls, where they are, and the links between them.
#pragma once
#include <map>
#include <string>
#include <vector>

#include "config/CCXMLData.h"

namespace Protocol {
struct Formation_Info;
struct SwornCondition;
}  // namespace Protocol

namespace CCDataTools {
// The portraits of one type that a child can have: their pictures, and the general behind one of them, from 0.
std::vector<std::string> getChooseIconByType(int type);
int getHeadPathIcon(int type, int index);

CCXMLData getGeneralInfoExt(int generalId);  // who advances into this one
std::string getGeneralIconById(int generalId);
int getGeneralQualityByGeneralId(int generalId);  // -1 where there is none
std::vector<CCXMLData> getGeneralDes();           // the tags that describe generals
CCXMLData getGeneralDesById(int tagId);
int getGeneralSoulLvl(int exp, int soulId);
std::vector<CCXMLData> getNewGeneralSoulItems();
CCXMLData getSoulInfoByCostTypeAndLevel(int costType, int level);  // levels from 0
int getSoulAddValue(int costType, int level);                      // levels from 1
int getAttackStarCost(int index);                                  // in souls, from 0
// A soul's level is packed with the experience it has gathered since.
inline int getSoulPreLevel(int packedLevel) { return packedLevel & 0xff; }
int getSoulValue(int packedLevel);      // what it still needs for the next level
float getSoulPreBill(int packedLevel);  // how far it is on the way there, 0 to 1
std::vector<CCXMLData> getGeneralCardItems();

// What soldiers are reinforced into, by their types, and what that takes.
std::map<int, int> getReinforcedSoldierIds();
std::vector<CCXMLData> getReinforcedMaterials(int soldierId);
double getGeneralEquipAddition(int effectType);  // of the three war items that the player wears

int judegeIsHaveGeneral(const std::string& generalId);  // the number, or -1 where the player does not have him
const Protocol::Formation_Info* getFormationInUse();    // null where there is none
bool isGeneralIdOnFormation(uint32_t generalId);        // the one in use
int getEquipmenNumByGeneralId(int generalId);

// Generals that strengthen each other when they fight together.
CCXMLData getGeneralLinkCfgByIdent(int linkId);
CCXMLData getGeneralLinkCfg(int generalId);
int judegeGenerralIsHaveLinkById(int generalId);  // the number of a link of his that has data, or -1
std::vector<CCXMLData> getGeneralLinkDataByGeneralID(int linkId);
std::string getGeneralLinkTypeForType(int value, bool byQuality);
const Protocol::SwornCondition* getSwornCondition(int rowId);  // null where the server has told nothing of it
}  // namespace CCDataTools
