// Skills of generals and lords, and the stones that raise attributes.
#pragma once
#include <vector>

#include "config/CCXMLData.h"

namespace CCDataTools {
CCXMLData getSkillCardInfoById(int cardId);
CCXMLData getSkillUpgradeInfoById(int id);
CCXMLData getSkillUpgradeInfoBySkillId(int skillId);
int getSkillUpgradeCostByLvl(int level);
std::vector<CCXMLData> getPlunderSkillItems();
int getPlunderSkillCostById(int skillId);  // -1 where there is none
CCXMLData getBuffInfoById(int buffId);
CCXMLData getSkillType();  // the group of the kinds of skills

CCXMLData getMasterHeadById(int headId);
CCXMLData getMasterHeadByType(int type);
// A lord's portrait as players refer to it: one of his own or that of a general.
CCXMLData getMasterHead(int headType, int headId);
CCXMLData getMasterInfoById(int id);  // a kind of lord's skills
// The lord's skill that a general's skill belongs to, in the kind at that place, from 1. 0 where there is none.
int getIdentBySkillIdForMajestySkillCfg(int skillId, int typePos);
// The lord's level from which a skill of the fifth kind is open; -1 where there is none.
int getLimitLevelByIdentForMajestySkillCfg5(int skillIdent);

CCXMLData getAttStoneInfoById(int stoneId);
std::vector<CCXMLData> getAttStoneInfoByType(int effectType);
CCXMLData getAttStoneInfoByTypeAndNum(int effectType, int value);  // the stone for an attribute that is this high
}  // namespace CCDataTools
