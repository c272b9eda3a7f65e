/*
 * Finds rows in the tables of skills, portraits and stones, and fills numbers into the
 * descriptions of skills. Simple lookups hand a row name and an id to `getEntry` or `getType`;
 * others walk down from a root. The three description functions share `fillEffects`, which finds
 * the placeholders and asks a callback for each amount. The callbacks start from whole thousandths
 * and scale them last, so sums over many levels gather no rounding errors.
 */
#include "config/lookups/skills.h"

#include <cmath>
#include <cstdlib>

#include "config/game_str.h"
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

double getSkillEffectValExt(int skillId, double value, int buffId) {
    const double factor = getSkillInfo(skillId).child("Buff", "ident", buffId).decimal("effectValue");
    // A factor of 0 counts as missing: 50 stays 50, while a factor of 1.5 makes it 75.
    return factor == 0 ? value : value * factor;
}

// The small addition prevents rounding errors. Without it, 2.01 would become 2009.
static int thousandths(double value) { return int(value * 1000 + std::copysign(1e-6, value)); }
// Every tenth level adds the value of the second row, the others that of the first. Level 23
// therefore means 2 times the second row plus 21 times the first. The result is in thousandths.
static double effectAt(const CCXMLData& effect, const char* attribute, int level) {
    const int tens = level / 10;
    return double(thousandths(effect.childAt("Level", 1).decimal(attribute))) * tens +
           double(thousandths(effect.childAt("Level", 0).decimal(attribute))) * (level - tens);
}
// `amountOf` returns the value that replaces a placeholder. Its last argument is true for a percentage like {2%}.
template <class Amount>
static std::string fillEffects(const CCXMLData& skill, std::string text, Amount amountOf) {
    for (const std::string& placeholder : getStrByTwoChar(text, "{", "}")) {
        const std::string digits = trimChar(placeholder, '%');
        // Each effect owns two numbers: 3 and 4 both give effect 2, where 3 reads "value1" and 4
        // reads "value2".
        const int number = std::atoi(digits.c_str()), effectId = (number + 1) / 2;
        const CCXMLData effect = skill.child("Effect", "effectId", effectId);
        // The placeholder of an unknown effect stays in the text.
        if (!effect) continue;
        // The callbacks read rows 0 and 1, so an effect without exactly two rows shows 0.
        const bool isComplete = effect.children("Level").size() == 2;
        const char* attribute = number % 2 ? "value1" : "value2";
        const double value = isComplete ? amountOf(effect, attribute, digits != placeholder) : 0;
        // The sign is dropped, so the wording must say whether the value rises or falls.
        replaceStr(text, "{" + placeholder + "}", to_str(std::abs(value)));
    }
    return text;
}
std::string getSkillTotalDesByIdAndLvl(int skillId, int level, std::string text) {
    const CCXMLData skill = getSkillUpgradeInfoBySkillId(skillId);
    if (!skill || getStrByTwoChar(text, "{", "}").empty()) return text;
    text = fillEffects(skill, std::move(text), [&](const CCXMLData& effect, const char* attribute, bool isShare) {
        const double value = effectAt(effect, attribute, level) / 1000;
        // A percentage also goes through the skill's buff factor, with the effect's id as the
        // buff's id. At level 1, a table value of 0.02 and a factor of 1.5 show 3.
        return isShare ? getSkillEffectValExt(skillId, value * 100, effect.number("effectId")) : value;
    });
    constexpr int toldInFifths = 388;
    return skillId == toldInFifths ? getSpecialDesByIdAndTag(text) : text;
}
std::string getTotalDes(const CCXMLData& upgrade, int level) {
    return fillEffects(upgrade, upgrade.text("toolTip"),
                       [level](const CCXMLData& effect, const char* name, bool share) {
                           // Thousandths divided by 10 are percent: 0.02 is 20 thousandths, or 2%.
                           // No buff factor is applied here.
                           return effectAt(effect, name, level) / (share ? 10 : 1000);
                       });
}
std::string getTotalDesExt(const CCXMLData& upgrade, int which) {
    return fillEffects(
        upgrade, upgrade.text("toolTip"), [which](const CCXMLData& effect, const char* name, bool share) {
            // The divisors are doubles because `thousandths` returns an int: 25 / 10. is 2.5, not
            // 2.
            return thousandths(effect.childAt("Level", which == 1 ? 0 : 1).decimal(name)) / (share ? 10. : 1000.);
        });
}

int getGeneralSkillDamageTypeByGeneralId(int generalId) {
    constexpr int ofItsOwnKind = 387;
    const CCXMLData general = getGeneralInfo(generalId);
    const int skillId = general.number("skillId");
    if (general && skillId == ofItsOwnKind) return 3;
    const CCXMLData effect = getSkillInfo(skillId).child("Effect");
    return effect ? getType("Damage", effect.number("damageType")).number("type", -1) : -1;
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
// Differs from `portraitEntry` and `PlayerCard::showPortrait` on purpose, so don't unify them.
CCXMLData getMasterHead(int headType, int headId) {
    constexpr int first = 27, last = 29;
    if (headId == 0) return getMasterHeadById(first);
    // For type 1 the id decides: 28 is a row of MajestyHead, 30 a general. Type 2 means a general
    // even for 28.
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
    // The chain isn't checked in between, so a row that isn't found has to pass through the later
    // calls until `number` falls back to -1.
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
        // The upper limit is exclusive, so ranges that share a bound don't overlap: at 100, a
        // stone for 0 to 100 no longer fits, but one for 100 to 200 does.
        return stone.number("effectType") == effectType && stone.number("minLimit") <= value &&
               value < stone.number("maxLimit");
    });
}

}  // namespace CCDataTools
