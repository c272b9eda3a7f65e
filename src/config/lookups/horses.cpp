/*
 * Computes values for horses, like their attributes, training prices and numbers of trainings.
 * Single rows are found by id, while the whole tables come from entries.h when rows have to be
 * counted or walked through. Where a number lies beyond a table, several functions answer with a
 * limit or a default instead of an empty result.
 */
#include "config/lookups/horses.h"

#include <algorithm>

#include "config/CCDataTools.h"
#include "config/lookups/entries.h"

namespace CCDataTools {

CCXMLData getHorseCfgByIdent(int horseId) { return getEntry(XML_NAME::Horses, "Horse", horseId); }
int getHorseBloodByIdent(int horseId) { return getHorseCfgByIdent(horseId).number("blood"); }
int getHorseAllLevelByBlood(int blood) {
    // Six rows of a blood give 5 levels. The result is at least 1, even if the blood has no rows.
    return std::max(1, int(getHorseCfg().children("Horse", "blood", blood).size()) - 1);
}
std::array<int, 6> getHorseAttrs(CCXMLData horse, int stars) {
    static constexpr const char* attributes[] = {"LeaderAtk",    "LeaderDef",   "IntellectAtk",
                                                 "IntellectDef", "StrengthAtk", "StrengthDef"};
    const CCXMLData attrs = horse.child("Attrs");
    std::array<int, 6> values;
    // The order of the values is that of `attributes`, and the names in the table are built from
    // these words. A base of 100 and a rate of 10 give 130 with 3 stars.
    for (size_t i = 0; i < values.size(); ++i)
        values[i] = attrs.number(std::string("base") + attributes[i]) +
                    stars * attrs.number(std::string("addRate") + attributes[i]);
    return values;
}
CCXMLData getHorseBloodCfgByIdent(int bloodId) { return getEntry(XML_NAME::HorseBlood, "Blood", bloodId); }
int getHorseCountBloodCfg() {
    const auto bloods = getHorseBloodCfg().children("Blood");
    return int(std::ranges::count_if(bloods, [](const CCXMLData& blood) { return blood.number("canShow") != 0; }));
}
int getHorseTrainingPaymentByNum(int count) {
    int cost = 0;
    // If no row has this count, the loop ends with the price of the last row, so counts beyond the
    // table cost as much as its last entry. Without rows, the price is 0.
    for (const CCXMLData& price : getHorseTrainingCfg().child("TrainingPayment").children("Type")) {
        cost = price.number("cost");
        if (price.number("num") == count) break;
    }
    return cost;
}
std::string getHorseQuality(int quality, const std::string& attribute) {
    return getType("HorseQuality", quality).text(attribute, "0xffffff");
}
std::string getHorseGrowth(int growth) { return getType("HorseGrowth", growth).text("name", "E"); }

int getTrainNumByVIPLevel(int vipLevel) {
    static constexpr int counts[] = {3, 5, 7, 9, 12, 15, 20, 25, 30, 40};
    // The levels 0 to 9 use the list, so level 9 gives 40, and higher ones give 99999. Negative
    // levels count as 0. The cast to int matters: compared with an unsigned size, a negative level
    // would look huge.
    return vipLevel < int(std::size(counts)) ? counts[std::max(0, vipLevel)] : 99999;
}

}  // namespace CCDataTools
