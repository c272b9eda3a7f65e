// Skills of generals and lords, and the stones that raise attributes.
#pragma once
#include <string>
#include <vector>

#include "config/CCXMLData.h"

namespace CCDataTools {
CCXMLData getSkillCardInfoById(int cardId);
CCXMLData getSkillUpgradeInfoById(int id);
CCXMLData getSkillUpgradeInfoBySkillId(int skillId);
int getSkillUpgradeCostByLvl(int level);
// Fills the placeholders of a description with what the skill does at a level: {1} and {2} stand for the two values of
// its first effect, {3} and {4} for those of the second; {2%} is a share.
std::string getSkillTotalDesByIdAndLvl(int skillId, int level, std::string text);
// A skill's own description in the table of upgrades, filled with what it does at a level, and with what one level
// adds: an ordinary one (1) or every tenth (10).
std::string getTotalDes(const CCXMLData& upgrade, int level);
std::string getTotalDesExt(const CCXMLData& upgrade, int which);
double getSkillEffectValExt(int skillId, double value, int buffId);  // grown by a buff of the skill
int getGeneralSkillDamageTypeByGeneralId(int generalId);             // -1 where it is unknown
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
