/*
 * Looks up how a reward is shown, and answers questions about the power of generals with fixed or
 * stored values.
 */
#include "config/CCDataTools.h"

#include "app/GlobelValue.h"
#include "config/lookups/entries.h"
#include "config/lookups/fightForce.h"
#include "config/lookups/presentation.h"
#include "net/messages/generals.h"

// Seven zeros for any general, so sums that include them stay unchanged.
std::array<int32_t, 7> CCDataTools::getGeneralLinkAddPower(uint32_t) { return {}; }
// Calculates nothing: returns the total that was stored last.
int32_t CCDataTools::resetFormationPower() { return GlobelValue::rankPowerAtriInfo.totalForce; }

// Returns icon, name, count and an empty fourth text. With a row in "Cost", `value` is the amount:
// 500 gives the count "500". Without one, `value` is an id: type 7 with 500 gives the general 500,
// any other type the item 500, and the count is "1".
std::vector<std::string> CCDataTools::getRewardIconPathAndNameAndCount2(int type, int value) {
    const CCXMLData cost = getType("Cost", type);
    if (cost) return {cost.text("icon1"), cost.text("name"), std::to_string(value), ""};
    const CCXMLData thing = type == 7 ? getGeneralInfo(value) : getItemInfo(value);
    return {"Image/" + thing.text("icon"), thing.text("name"), "1", ""};
}
