/*
 * Answers the medal screens' questions by combining the player's records in the global state with
 * the rows of the config. Ownership, level and price all start from `find`, while the slot comes
 * from `G::newMedalPos`. `getMedalEffect` turns a row and the current level into texts that are
 * ready for display.
 */
#include "features/medals/Medals.h"

#include <algorithm>
#include <cstdio>

#include "config/CCDataTools.h"
#include "config/lookups/entries.h"
#include "config/lookups/types.h"
#include "engine/CCSprite.h"
#include "net/messages/items.h"
#include "state/EffectType.h"
#include "state/GlobelValue.h"
#include "state/medals.h"

static constexpr const char* Sheets[] = {"Image/Medal.plist", "Image/Medal2.plist"};

MedalSheets::MedalSheets() {
    // Only the first object loads the sheets and only the last one removes them, so screens may
    // overlap.
    if (s_users++ == 0)
        for (const char* sheet : Sheets) SpriteFrameCache::shared().addSheet(sheet);
}
MedalSheets::~MedalSheets() {
    if (--s_users == 0)
        for (const char* sheet : Sheets) SpriteFrameCache::shared().removeSheet(sheet);
}

namespace Medals {

const Protocol::MedalInfo* find(int medalId) {
    const auto found = G::medalMap.find(int16_t(medalId));
    return found == G::medalMap.end() ? nullptr : found->second;
}
bool isOwned(int medalId) {
    const Protocol::MedalInfo* medal = find(medalId);
    return medal && medal->slot != Protocol::MedalInfo::NotOwned;
}
int slotOf(int medalId) {
    const auto* const worn = std::ranges::find(G::newMedalPos, uint32_t(medalId));
    // Index 0 is slot 1. Id 0 gives 0 even if the array contains a 0.
    return medalId == 0 || worn == std::end(G::newMedalPos) ? 0 : int(worn - G::newMedalPos) + 1;
}
int levelOf(int medalId) {
    const Protocol::MedalInfo* medal = find(medalId);
    return medal ? medal->level : -1;
}
// The sheets name their frames without the folder: "Medal/md_01.png" becomes "md_01.png".
std::string frameOf(const CCXMLData& medal) {
    const std::string icon = medal.text("icon");
    // `substr` throws if it starts past the end, so the start is limited to the length.
    return icon.substr(std::min<size_t>(6, icon.size()), 9);
}
int priceOf(const CCXMLData& medal) {
    const int cost = medal.number("cost"), count = medal.child("Condition").number("count");
    const Protocol::MedalInfo* record = find(medal.number("ident"));
    // A count of 0 must leave here, because it is the divisor below.
    if (medal.number("progress") != 1 || count <= 0 || !record) return cost;
    // With cost 500, count 10 and progress 4, 6 are left and the price is 300. Progress beyond the
    // count gives 0, not a negative price.
    const int64_t left = count - std::min<int64_t>(record->progress, count);
    return int(cost * left / count);
}

Effect effectText(int type, double value) {
    const bool isRate = EffectType::isRateOfMedal(type);
    char text[32];
    // A rate of 0.05 becomes "+5%", and a plain 120 becomes "+120".
    std::snprintf(text, sizeof text, isRate ? "+%1.0f%%" : "+%1.0f", isRate ? value * 100 : value);
    return {CCDataTools::getEffectType(type).text(isRate ? "display" : "name"), text};
}
double valueAt(const std::string& list, int level) {
    const std::vector<std::string> values = CCDataTools::mySplit(list, '|');
    if (values.empty()) return 0;
    // For "10|20|30", level 2 gives 20, level 9 gives 30, and level 0 counts as level 1.
    return std::atof(values[std::min(values.size(), size_t(std::max(level, 1))) - 1].c_str());
}
double sumOfFirst(const std::string& list, int count) {
    double sum = 0;
    // For "1|2|3", a count of 2 gives 3. A count beyond the end adds all entries.
    for (const std::string& value : CCDataTools::mySplit(list, '|'))
        if (count-- > 0) sum += std::atof(value.c_str());
    return sum;
}
std::vector<Effect> getMedalEffect(int medalId) {
    const CCXMLData medal = CCDataTools::getMedalInfo(medalId);
    // A medal without a record has level -1 and is treated like level 0.
    const int level = std::max(0, levelOf(medalId));
    std::vector<Effect> effects;
    int techId = medal.number("techId");
    if (level == 0) {
        const CCXMLData effect = medal.child("Effects").child("Effect");
        effects.push_back(effectText(effect.number("effectType"), effect.decimal("value")));
        techId = effect.number("techId");
    } else {
        for (const auto& [kind, values] : {std::pair("attrType", "effectValue"), {"attrType2", "effectValue2"}}) {
            const int type = medal.number(kind);
            // Every ten levels add one more entry of `actAttr`: at level 25, the first two.
            const double bonus = type == medal.number("actType") ? sumOfFirst(medal.text("actAttr"), level / 10) : 0;
            effects.push_back(effectText(type, valueAt(medal.text(values), level) + bonus));
        }
    }
    // Both branches add at least one effect, so `effects[0]` exists.
    if (techId) effects[0].name = "(" + CCDataTools::getGameTech(techId).text("name") + ")" + effects[0].name;
    return effects;
}

}  // namespace Medals
