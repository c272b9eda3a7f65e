/*
 * Finds the player's horses in G::s_horseInfo and totals their bonuses. The totals are stored, not
 * computed on demand, so setHorseEffectValue must run again whenever the horses or their
 * experience change.
 */
#include "state/horses.h"

#include <algorithm>

#include "app/wholePercent.h"
#include "config/CCDataTools.h"
#include "config/lookups/horses.h"
#include "state/EffectType.h"
#include "state/GlobelValue.h"

namespace CCDataTools {

// A horse's id differs on each level, so the player's own horses are tried before the table.
int getHorseIdentByBlood(int blood) {
    for (const Protocol::HorseInfo& horse : G::s_horseInfo.horses)
        if (getHorseBloodByIdent(int(horse.horseId)) == blood) return int(horse.horseId);
    return getEntry(XML_NAME::Horses, "Horse", blood, "blood").number("ident");
}
const Protocol::HorseInfo* getHorseInfoByIdent(int horseId) {
    const auto& horses = G::s_horseInfo.horses;
    const auto found = std::ranges::find(horses, uint32_t(horseId), &Protocol::HorseInfo::horseId);
    return found == horses.end() ? nullptr : &*found;
}
bool isHaveHorse(int horseId) { return getHorseInfoByIdent(horseId); }
static void addHorse(const Protocol::HorseInfo& horse) {
    const CCXMLData row = getHorseCfgByIdent(int(horse.horseId));
    const int perStar = row.number("starExp");
    // With starExp 100 and star 5, experience 250 gives 2 stars and 900 gives 5, not 9. A starExp
    // of 0 gives none, which avoids a division by zero.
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
    // addHorse only adds to the totals, so without this reset each call would count the horses
    // again.
    G::s_horseSumEffect.clear();
    std::ranges::fill(G::s_horseSumAttrs, 0);
    for (const Protocol::HorseInfo& horse : G::s_horseInfo.horses) addHorse(horse);
}

}  // namespace CCDataTools
