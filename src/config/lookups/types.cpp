/*
 * Picks rows from the lists in Types.xml by id, by name or by the range that a number falls into.
 * The two colour functions for attributes first find a grade and pass it to `colorOf`, which maps
 * it to a quality and takes that quality's colour. If no grade is found, the colour is an empty
 * string.
 */
#include "config/lookups/types.h"

#include <algorithm>

#include "config/CCDataTools.h"

namespace CCDataTools {

CCXMLData getQualityTypeInfo(int quality) { return getType("ItemQuality", quality); }
std::string getQualityColor(int quality) { return getQualityTypeInfo(quality).text("color"); }

// Grades with the ids 1 to 4 have the colour of quality 1, those with 5 and 6 that of quality 2, and so on.
static std::string colorOf(const CCXMLData& grade) {
    // Without `max`, grades 1 and 2 would give quality 0.
    return grade ? getQualityColor(std::max(1, (grade.number("ident") - 1) / 2)) : "";
}
std::string getIncreaseValueColor(float growth) {
    // Let the lowest grade start at 0, even if the table says 0.05. Otherwise a smaller growth would have no colour.
    const auto begin = [](const CCXMLData& grade) {
        const float minimum = float(grade.decimal("minValue"));
        return minimum < 0.1f ? 0 : minimum;
    };
    return colorOf(getXMLRootData(XML_NAME::Types).child("ThreeGrowUp").child("Type", [&](const CCXMLData& grade) {
        // Both sides are floats so that equal numbers match: as a float, 1.3 is slightly less than
        // the double 1.3 and would miss a grade that starts there.
        return begin(grade) <= growth && growth <= float(grade.decimal("maxValue"));
    }));
}
std::string getBaseValueColor(int value) { return colorOf(getTypeAround("ThreeValue", float(value))); }

static CCXMLData gradeOf(const char* group, float ratio) {
    return getXMLRootData(XML_NAME::Types).child(group).child("Type", [&](const CCXMLData& grade) {
        // Tests the lower bound alone. With minimums of 0.5 and 0.2, a ratio of 0.6 fits both
        // rows, so the order of the rows in the table matters.
        return float(grade.decimal("min")) <= ratio;
    });
}
CCXMLData getSoldierType(int type) { return getType("Soldier", type); }
CCXMLData getRecoveryQuotiety(float ratio) { return gradeOf("RecoveryQuotiety", ratio); }
CCXMLData getAttackQuotiety(float ratio) { return gradeOf("AttackQuotiety", ratio); }
CCXMLData getOccupationInfo(int occupation) { return getType("Occupation", occupation); }
CCXMLData getEffectType(int type) { return getType("Effect", type); }
std::vector<CCXMLData> getCallBuffInfo() { return getTypes("Buff"); }
CCXMLData getBuffInfo(int type) { return getType("Buff", type); }
CCXMLData getTaskType(int type) { return getType("Task", type); }
CCXMLData getTeamType(int type) { return getType("Team", type); }
CCXMLData getPositionTypeXml(int position) { return getType("Position", position); }
int getCropsMemberPositionId(const std::string& name) {
    return getXMLRootData(XML_NAME::Types).child("Position").child("Type", "name", name).number("ident", -1);
}

CCXMLData GetCDGoldInfo(int cdType) { return getType("CDGold", cdType); }
int GetMaxLimitBase(int limitId) { return getType("MaxLimit", limitId).number("value", -1); }

}  // namespace CCDataTools
