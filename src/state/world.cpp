/*
 * Selects cities from the configuration by tier and country.
 */
#include "state/world.h"

#include <algorithm>

#include "config/lookups/entries.h"
#include "net/messages/character.h"
#include "state/GlobelValue.h"

// An unknown tier or the last one, 100, gives an empty list, so `known[1]` stays in range: 20
// selects 40. Cities with country 0 stay for all players.
std::vector<CCXMLData> CCDataTools::getNextCityInfos(int tier) {
    static constexpr int tiers[] = {10, 20, 40, 60, 80, 100};
    const auto known = std::ranges::find(tiers, tier);
    if (known >= std::end(tiers) - 1) return {};
    auto cities = getWorldBack().children("Object", "maxLevel", known[1]);
    std::erase_if(cities, [](const CCXMLData& city) {
        const int country = city.number("initCountryType");
        return city.number("attackable") != 0 || (country && country != G::charInfo.country);
    });
    return cities;
}
