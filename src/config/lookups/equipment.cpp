/*
 * Finds etchings and computes what strengthening an item costs. Etchings are stored by type and
 * then by level, and all searches for them go through `findEtching`, either by id or with a
 * condition. Reward types for fine etchings are first mapped to the plain types by `kindOf`. The
 * price of strengthening combines the increase per level, a coefficient of the item type and one
 * of the quality.
 */
#include "config/lookups/equipment.h"

#include "config/CCDataTools.h"
#include "config/lookups/types.h"

namespace CCDataTools {

// The levels of one type can be spread over several elements.
template <class... Wanted>
static CCXMLData findEtching(int type, Wanted... wanted) {
    // The search goes on after an element without a fitting level, because a later element of the
    // same type can still have it.
    for (const CCXMLData& kind : getXMLRootData(XML_NAME::Etcheds).children("Etched", "type", type))
        if (const CCXMLData level = kind.child("Level", wanted...)) return level;
    return {};
}
CCXMLData getEtchXmlInfo(int type, int id) { return id ? findEtching(type, "ident", id) : CCXMLData(); }
std::string getEtchquality(int type, int id) { return getEtchXmlInfo(type, id).text("quality"); }
std::string getEtchIcon(int type, int id) { return getEtchXmlInfo(type, id).text("icon"); }
int getEtchValue(int type, int id) { return getEtchXmlInfo(type, id).number("value"); }

// `getEtchXmlInfoByTypeAndLvl` and `getEtchName` also accept the types 53 to 55, which stand for the fine etchings of
// the types 29 to 31. Don't confuse 53 with `Reward::SkillCard`, which has the same number.
static int kindOf(int rewardType) { return EtchingKind::First + EtchingKind::notchOf(rewardType); }

CCXMLData getEtchXmlInfoByTypeAndLvl(int rewardType, int level) {
    // Types above 31 count as fine and need a row of quality 2. The others need quality 1.
    const bool isFine = rewardType > EtchingKind::First + 2;
    return findEtching(kindOf(rewardType), [&](const CCXMLData& one) {
        return one.number("level") == level && one.number("quality") == (isFine ? 2 : 1);
    });
}
std::string getEtchName(int rewardType, int id) {
    // A row stored under the type itself takes precedence. Only if there is none is the plain type
    // searched, so 54 falls back to 30.
    const CCXMLData own = getEtchXmlInfo(rewardType, id), level = own ? own : getEtchXmlInfo(kindOf(rewardType), id);
    if (!level) return "";
    // A plain type can also have a fine name if its row has the quality 2.
    const bool isFine = rewardType >= EtchingKind::FirstFine || level.text("quality") == "2";
    static constexpr const char* plainKinds[] = {"etched.text6", "etched.text7", "etched.text8"};
    static constexpr const char* fineKinds[] = {"etched.text9", "etched.text10", "etched.text11"};
    // For type 54 and a row of level 3, the notch is 1, and the name is "3" followed by the text
    // of "etched.text10". With a notch outside 0 to 2, the name is only the level.
    const int notch = EtchingKind::notchOf(rewardType);
    return level.text("level") +
           (notch >= 0 && notch < 3 ? getGameString((isFine ? fineKinds : plainKinds)[notch]) : "");
}

float getIntensifyIncreace(int quality, int itemType) {
    const CCXMLData row = getXMLRootData(XML_NAME::Intensify).child("Type", [&](const CCXMLData& one) {
        return one.number("qualityType") == quality && one.number("itemType") == itemType;
    });
    constexpr int lastWithFractions = 6;
    // Qualities up to 6 keep the fraction of their increase, while higher ones are read as whole
    // numbers.
    return quality > lastWithFractions ? float(row.number("increase")) : float(row.decimal("increase"));
}
float getIntensifyCostCoefficient(int itemType) { return float(getType("Item", itemType).decimal("costCoefficient")); }
float getStrengtheningCost(const CCXMLData& item, int level) {
    const int quality = item.number("qualityType"), type = item.number("type");
    // As a float, it keeps the division by 600 below from dropping the fraction. At level 30, the
    // part that depends on the level is 30 * (900 / 600 + 0.22) = 51.6. At level 0, the whole
    // price is 0.
    const float steps = float(level);
    return getIntensifyIncreace(quality, type) * getIntensifyCostCoefficient(type) * steps *
           (steps * steps / 600 + 0.22f) * float(getQualityTypeInfo(quality).decimal("coef"));
}
CCXMLData getRebuildEqInfo(int type) { return getType("Recast", type); }

}  // namespace CCDataTools
