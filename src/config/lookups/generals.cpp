/*
 * Answers questions about generals from several tables: portraits, souls, reinforced soldiers and
 * links. Souls can be asked for in two ways, by plain experience and level or by a packed number
 * that `getSoulPreLevel` and `soulExperience` take apart. Links are found through the list of
 * members that each link row contains, and their data is then looked up by the id of the link, not
 * of the general.
 */
#include "config/lookups/generals.h"

#include <algorithm>

#include "config/CCDataTools.h"
#include "config/lookups/entries.h"

namespace CCDataTools {

// `getChooseIconByType` and `getHeadPathIcon` both use this list, so an index into the icons also
// fits the ids. A change to the filter or the order must reach both.
static std::vector<CCXMLData> portraits(int type) {
    auto generals = getXMLRootData(XML_NAME::General).children("General", "type", type);
    std::erase_if(generals, [](const CCXMLData& one) { return one.number("qualityType") != 2; });
    return generals;
}
std::vector<std::string> getChooseIconByType(int type) {
    std::vector<std::string> icons;
    for (const CCXMLData& general : portraits(type)) icons.push_back(general.text("icon"));
    return icons;
}
int getHeadPathIcon(int type, int index) {
    const auto generals = portraits(type);
    // An index outside the list gives 0 instead of an id.
    return index >= 0 && index < int(generals.size()) ? generals[size_t(index)].number("ident") : 0;
}

CCXMLData getGeneralInfoExt(int generalId) { return getEntry(XML_NAME::General, "General", generalId, "nextId"); }
std::string getGeneralIconById(int generalId) { return getGeneralInfo(generalId).text("icon"); }
int getGeneralQualityByGeneralId(int generalId) { return getGeneralInfo(generalId).number("qualityType", -1); }
std::vector<CCXMLData> getGeneralDes() { return getTypes("GeneralTag"); }
CCXMLData getGeneralDesById(int tagId) { return getType("GeneralTag", tagId); }

int getGeneralSoulLvl(int exp, int soulId) {
    const std::vector<CCXMLData> levels = getEntry(XML_NAME::Souls, "Soul", soulId).children("Level");
    // Each "exp" is the total at which its level is reached, so the rows must ascend and their ids
    // must be consecutive. If the levels 1, 2 and 3 need 0, 100 and 300, then 100 stops at level 3
    // and returns 2. Experience beyond the last row gives the last level.
    for (const CCXMLData& next : levels)
        if (next.number("exp") > exp) return next.number("ident") - 1;
    return levels.empty() ? 0 : levels.back().number("ident");
}

std::vector<CCXMLData> getNewGeneralSoulItems() { return getXMLRootData(XML_NAME::Souls).children("Soul"); }
CCXMLData getSoulInfoByCostTypeAndLevel(int costType, int level) {
    constexpr int top = 16;
    if (level > top) return {};
    // `level` is a position among the soul's rows here, not an "ident".
    return getEntry(XML_NAME::Souls, "Soul", costType, "costType").childAt("Level", level);
}
int getSoulAddValue(int costType, int level) {
    // Converts from levels that start at 1 to positions that start at 0.
    return getSoulInfoByCostTypeAndLevel(costType, level - 1).number("value");
}
int getAttackStarCost(int index) { return getXMLRootData(XML_NAME::Stars).childAt("Star", index).number("needSoul"); }

// Returns the next level. This function uses the levels of the table's first soul for all souls.
static CCXMLData nextSoulLevel(int packedLevel) {
    return getXMLRootData(XML_NAME::Souls).child("Soul").child("Level", "ident", getSoulPreLevel(packedLevel) + 1);
}
// The shift happens before the mask. The packed number 0x012C05 holds level 5 and 0x012C = 300
// experience.
static float soulExperience(int packedLevel) { return float(packedLevel >> 8 & 0xffff); }
int getSoulValue(int packedLevel) {
    const CCXMLData next = nextSoulLevel(packedLevel);
    // At the highest level there is no next row, and nothing is missing. With 300 collected and
    // 500 needed, the result is 200.
    return next ? int(float(next.decimal("exp")) - soulExperience(packedLevel)) : 0;
}
float getSoulPreBill(int packedLevel) {
    const float need = float(nextSoulLevel(packedLevel).decimal("exp"));
    // The check avoids a division by zero, also when there is no next level. With 300 of 500, the
    // progress is 0.6.
    return need > 0 ? soulExperience(packedLevel) / need : 0;
}
std::vector<CCXMLData> getGeneralCardItems() {
    return getXMLRootData(XML_NAME::GeneralCardCfg).children("GeneralCard");
}

std::map<int, int> getReinforcedSoldierIds() {
    std::map<int, int> ids;
    // If an "oriId" occurs twice, `emplace` keeps the first row.
    for (const CCXMLData& one : getXMLRootData(XML_NAME::ReinforcedSoldier).children("Reinforced"))
        ids.emplace(one.number("oriId"), one.number("toId"));
    return ids;
}
std::vector<CCXMLData> getReinforcedMaterials(int soldierId) {
    return getXMLRootData(XML_NAME::ReinforcedSoldier).lastChild("Reinforced", "oriId", soldierId).children("Item");
}

// Returns a condition for searches in the link table. It captures the id by value because it
// outlives this call. The member list is split into numbers, since a search in the text would also
// find 12 inside "112|7".
static auto links(int generalId) {
    return [generalId](const CCXMLData& link) {
        const auto members = splitNumbers(link.text("general"), '|');
        return std::ranges::find(members, generalId) != members.end();
    };
}
CCXMLData getGeneralLinkCfgByIdent(int linkId) { return getEntry(XML_NAME::GeneralLinkCfg, "GeneralLink", linkId); }
CCXMLData getGeneralLinkCfg(int generalId) {
    return getXMLRootData(XML_NAME::GeneralLinkCfg).child("GeneralLink", links(generalId));
}
int judegeGenerralIsHaveLinkById(int generalId) {
    const auto linksWithData = [&](const CCXMLData& link) {
        // The membership test comes first, so the second table is searched only for links of this
        // general.
        return links(generalId)(link) && !getGeneralLinkDataByGeneralID(link.number("ident")).empty();
    };
    return getXMLRootData(XML_NAME::GeneralLinkCfg).child("GeneralLink", linksWithData).number("ident", -1);
}
std::vector<CCXMLData> getGeneralLinkDataByGeneralID(int linkId) {
    return getXMLRootData(XML_NAME::GeneralLinkData).children("GeneralLink", "generalId", linkId);
}
std::string getGeneralLinkTypeForType(int value, bool byQuality) {
    const CCXMLData group = getXMLRootData(XML_NAME::Types).child("GeneralLinkType");
    const CCXMLData quality = byQuality ? group.child("qualityType", "ident", value) : CCXMLData();
    // A quality without a row of its own falls back to the "Type" row with the same number.
    return (quality ? quality : group.child("Type", "ident", value)).text("name");
}

}  // namespace CCDataTools
