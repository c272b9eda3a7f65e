#include "config/lookups/skills.h"

#include "config/CCDataTools.h"
#include "config/lookups/entries.h"

namespace CCDataTools {

CCXMLData getSkillCardInfoById(int cardId) { return getEntry(XML_NAME::SkillCard, "SkillCard", cardId); }
CCXMLData getSkillUpgradeInfoById(int id) { return getEntry(XML_NAME::SkillUpgrade, "Skill", id); }
CCXMLData getSkillUpgradeInfoBySkillId(int skillId) {
    return getEntry(XML_NAME::SkillUpgrade, "Skill", skillId, "skillId");
}
int getSkillUpgradeCostByLvl(int level) {
    return getEntry(XML_NAME::SkillUpgradeCost, "Cost", level, "level").number("cost");
}
std::vector<CCXMLData> getPlunderSkillItems() {
    return getXMLRootData(XML_NAME::PlunderCross).children("PlunderSkill");
}
int getPlunderSkillCostById(int skillId) {
    return getEntry(XML_NAME::PlunderCross, "PlunderSkill", skillId).number("cost", -1);
}
CCXMLData getBuffInfoById(int buffId) { return getType("Buff", buffId); }
CCXMLData getSkillType() { return getXMLRootData(XML_NAME::Types).child("SkillType"); }

CCXMLData getMasterHeadById(int headId) { return getEntry(XML_NAME::MajestyHead, "Head", headId); }
CCXMLData getMasterHeadByType(int type) { return getEntry(XML_NAME::MajestyHead, "Head", type, "type"); }
CCXMLData getMasterHead(int headType, int headId) {
    constexpr int first = 27, last = 29;
    if (headId == 0) return getMasterHeadById(first);
    const bool isGeneral = headType == 2 || (headType == 1 && (headId < first || headId > last));
    return isGeneral ? getGeneralInfo(headId) : getMasterHeadById(headId);
}

CCXMLData getMasterInfoById(int id) { return getEntry(XML_NAME::MajestySkill, "SkillType", id, "id"); }
int getIdentBySkillIdForMajestySkillCfg(int skillId, int typePos) {
    const auto teaches = [&](const CCXMLData& skill) { return bool(skill.child("LvlSkill", "gSkillId", skillId)); };
    return getXMLRootData(XML_NAME::MajestySkill)
        .childAt("SkillType", typePos - 1)
        .child("Skill", teaches)
        .number("ident");
}
int getLimitLevelByIdentForMajestySkillCfg5(int skillIdent) {
    return getXMLRootData(XML_NAME::MajestySkill)
        .childAt("SkillType", 4)
        .child("Skill", "ident", skillIdent)
        .child("LvlSkill", "ident", 1)
        .number("levelLimit", -1);
}

CCXMLData getAttStoneInfoById(int stoneId) { return getEntry(XML_NAME::AttStone, "AttStone", stoneId); }
std::vector<CCXMLData> getAttStoneInfoByType(int effectType) {
    return getXMLRootData(XML_NAME::AttStone).children("AttStone", "effectType", effectType);
}
CCXMLData getAttStoneInfoByTypeAndNum(int effectType, int value) {
    return getXMLRootData(XML_NAME::AttStone).child("AttStone", [&](const CCXMLData& stone) {
        return stone.number("effectType") == effectType && stone.number("minLimit") <= value &&
               value < stone.number("maxLimit");
    });
}

}  // namespace CCDataTools
