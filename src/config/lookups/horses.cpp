#include "config/lookups/horses.h"

#include <algorithm>

#include "app/wholePercent.h"
#include "config/CCDataTools.h"
#include "config/lookups/entries.h"
#include "state/EffectType.h"
#include "state/GlobelValue.h"
#include "state/horses.h"

namespace CCDataTools {

CCXMLData getHorseCfgByIdent(int horseId) { return getEntry(XML_NAME::Horses, "Horse", horseId); }
int getHorseBloodByIdent(int horseId) { return getHorseCfgByIdent(horseId).number("blood"); }
int getHorseIdentByBlood(int blood) {
    for (const Protocol::HorseInfo& horse : G::s_horseInfo.horses)
        if (getHorseBloodByIdent(int(horse.horseId)) == blood) return int(horse.horseId);
    return getEntry(XML_NAME::Horses, "Horse", blood, "blood").number("ident");
}
int getHorseAllLevelByBlood(int blood) {
    return std::max(1, int(getHorseCfg().children("Horse", "blood", blood).size()) - 1);
}
std::array<int, 6> getHorseAttrs(CCXMLData horse, int stars) {
    static constexpr const char* attributes[] = {"LeaderAtk",    "LeaderDef",   "IntellectAtk",
                                                 "IntellectDef", "StrengthAtk", "StrengthDef"};
    const CCXMLData attrs = horse.child("Attrs");
    std::array<int, 6> values;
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

const Protocol::HorseInfo* getHorseInfoByIdent(int horseId) {
    const auto& horses = G::s_horseInfo.horses;
    const auto found = std::ranges::find(horses, uint32_t(horseId), &Protocol::HorseInfo::horseId);
    return found == horses.end() ? nullptr : &*found;
}
bool isHaveHorse(int horseId) { return getHorseInfoByIdent(horseId); }
int getTrainNumByVIPLevel(int vipLevel) {
    static constexpr int counts[] = {3, 5, 7, 9, 12, 15, 20, 25, 30, 40};
    return vipLevel < int(std::size(counts)) ? counts[std::max(0, vipLevel)] : 99999;
}

static void addHorse(const Protocol::HorseInfo& horse) {
    const CCXMLData row = getHorseCfgByIdent(int(horse.horseId));
    const int perStar = row.number("starExp");
    const int stars =
        perStar > 0 ? int(std::min<uint64_t>(horse.exp / uint32_t(perStar), uint32_t(row.number("star")))) : 0;
    const std::array<int, 6> attrs = getHorseAttrs(row, stars);
    for (size_t i = 0; i < attrs.size(); ++i) G::s_horseSumAttrs[i] += attrs[i];
    for (const CCXMLData& effect : row.child("ExtendAttr").children("Effect")) {
        const int type = effect.number("effectType");
        const bool isRate = EffectType::isRateOfHorse(type);  // the table has a fraction, but the sum is in percent
        G::s_horseSumEffect[type] += effect.number("value") + (isRate ? wholePercent(effect.decimal("value")) : 0);
    }
}
void setHorseEffectValue() {
    G::s_horseSumEffect.clear();
    std::ranges::fill(G::s_horseSumAttrs, 0);
    for (const Protocol::HorseInfo& horse : G::s_horseInfo.horses) addHorse(horse);
}

}  // namespace CCDataTools
