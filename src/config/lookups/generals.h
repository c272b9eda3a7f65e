// Generals: their looks and souls, where they are, and the links between them.
#pragma once
#include <string>
#include <vector>

#include "config/CCXMLData.h"

namespace Protocol {
struct SwornCondition;
}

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
inline int getSoulPreLevel(int packedLevel) { return packedLevel & 0xff; }  // the rest is experience
double getGeneralEquipAddition(int effectType);  // of the three war items that the player wears

int judegeIsHaveGeneral(const std::string& generalId);  // the number, or -1 where the player does not have him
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
