/*
 * Flattens the configured patrol bonuses, which are nested by person, into one list with a row for
 * each usable bonus. Names are resolved here, so a row needs no further lookup of its area or
 * place.
 */
#include "state/patrol.h"

#include "config/game_str.h"
#include "config/lookups/city.h"
#include "config/lookups/entries.h"
#include "config/lookups/types.h"
#include "state/Reward.h"

std::vector<PatrolCombie> CCDataTools::getPatrolCombInfos() {
    constexpr int silverOfAPatrol = 18;
    std::vector<PatrolCombie> combinations;
    for (const CCXMLData& person : getXMLRootData(XML_NAME::Patrol).child("Persons").children("Person"))
        for (const CCXMLData& bonus : person.children("Bonus")) {
            const CCXMLData reward = bonus.child("Reward");
            const int area = bonus.number("areaId"), value = reward.number("value");
            // An area of 0 or a missing reward drops the bonus.
            if (!area || !reward) continue;
            PatrolCombie& one = combinations.emplace_back(
                PatrolCombie{reward.number("costType"), getPatrolAreaName(area),
                             getPatrolLocationName(bonus.number("locationId")), person.text("name"), "", ""});
            // Other cost types stay in the list with both texts empty. Silver with a value of 100
            // gives the detail 1800.
            if (one.costType == Reward::Silver) {
                one.reward = getGameString("dialog.gift.text6");
                one.detail = to_str(value * silverOfAPatrol);
            } else if (one.costType == Reward::Item) {
                one.reward = getItemInfo(value).text("name");
                one.detail = getQualityColor(getItemInfo(value).number("qualityType"));
            }
        }
    return combinations;
}
