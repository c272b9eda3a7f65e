// Looks up skills, buffs, portraits of players, and stones that raise attributes.
#pragma once
#include <string>
#include <vector>

#include "config/CCXMLData.h"

namespace CCDataTools {
CCXMLData getSkillCardInfoById(int cardId);
CCXMLData getSkillUpgradeInfoById(int id);
CCXMLData getSkillUpgradeInfoBySkillId(int skillId);
int getSkillUpgradeCostByLvl(int level);
// Replaces the placeholders in a skill's description with its values at this level. {1} and {2} are the values of its
// first effect, {3} and {4} those of the second. {2%} is a percentage.
std::string getSkillTotalDesByIdAndLvl(int skillId, int level, std::string text);
// Return the description of a skill. `getTotalDes` fills in the values at this level. `getTotalDesExt` fills in what
// one more level adds: `which` is 1 for a normal level, and 10 for every tenth.
std::string getTotalDes(const CCXMLData& upgrade, int level);
std::string getTotalDesExt(const CCXMLData& upgrade, int which);
// Multiplies the value by the skill's factor for this buff. Without such a factor, the value stays the same.
double getSkillEffectValExt(int skillId, double value, int buffId);
int getGeneralSkillDamageTypeByGeneralId(int generalId);  // -1 if the type is unknown
std::vector<CCXMLData> getPlunderSkillItems();
int getPlunderSkillCostById(int skillId);  // -1 if there is no such skill
CCXMLData getBuffInfoById(int buffId);
CCXMLData getSkillType();  // the group with all kinds of skills

CCXMLData getMasterHeadById(int headId);
CCXMLData getMasterHeadByType(int type);
// The row with a player's portrait. It may be the portrait of a general.
CCXMLData getMasterHead(int headType, int headId);
CCXMLData getMasterInfoById(int id);  // a branch of the player's own skills
// Returns the id of the player's own skill that has a level whose "gSkillId" is `skillId`; 0 if there is none.
// `typePos` is the branch to search, and the first one is 1.
int getIdentBySkillIdForMajestySkillCfg(int skillId, int typePos);
// The level at which a skill of the fifth branch is unlocked; -1 if there is no such skill. This is the player's own
// level, not that of his main building.
int getLimitLevelByIdentForMajestySkillCfg5(int skillIdent);

CCXMLData getAttStoneInfoById(int stoneId);
std::vector<CCXMLData> getAttStoneInfoByType(int effectType);
// Returns the stone that can raise an attribute of equipment from its current `value`.
CCXMLData getAttStoneInfoByTypeAndNum(int effectType, int value);
}  // namespace CCDataTools
