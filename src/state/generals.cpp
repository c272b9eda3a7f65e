/*
 * Looks up the player's generals, formations and worn items in the stored game data.
 * isGeneralIdOnFormation relies on getFormationInUse, whose pointer leads into G::allFormationInfo
 * and goes stale when reloadFormations clears it.
 */
#include "state/generals.h"

#include <algorithm>

#include "config/lookups/entries.h"
#include "net/messages/character.h"
#include "net/messages/items.h"
#include "state/formations.h"
#include "state/GlobelValue.h"
#include "state/ownGeneral.h"

double CCDataTools::getGeneralEquipAddition(int effectType) {
    int sum = 0;
    // Places 0 and 1 don't count here, and an id without an entry in G::itemMap adds nothing.
    for (size_t place = 2; place < G::charInfo.wornItems.size(); ++place) {
        const auto worn = G::itemMap.find(G::charInfo.wornItems[place]);
        if (worn == G::itemMap.end()) continue;
        const CCXMLData item = getItemInfo(worn->second.itemId);
        if (item && item.number("effectType") == effectType) sum += item.number("effectValue");
    }
    return sum;
}
int CCDataTools::judegeIsHaveGeneral(const std::string& generalId) {
    // atoi turns text that doesn't start with a number into 0, so such text asks for general 0.
    const int id = std::atoi(generalId.c_str());
    return isHired(uint32_t(id)) ? id : -1;
}
const Protocol::Formation_Info* CCDataTools::getFormationInUse() {
    const auto used = G::formations.find(G::allFormationInfo.activeId);
    return used == G::formations.end() ? nullptr : used->second;
}
bool CCDataTools::isGeneralIdOnFormation(uint32_t generalId) {
    const Protocol::Formation_Info* const used = getFormationInUse();
    return used && std::ranges::count(used->places, generalId, &Protocol::Formation_Info::Place::generalId) > 0;
}
int CCDataTools::getEquipmenNumByGeneralId(int generalId) {
    return int(G::getGeneralItems(uint32_t(generalId)).size());
}
// The result points into the stored reply, so don't keep it after the next one arrives.
const Protocol::SwornCondition* CCDataTools::getSwornCondition(int rowId) {
    const auto& conditions = G::s_swornConditionInfo.conditions;
    const auto found = std::ranges::find(conditions, uint32_t(rowId), &Protocol::SwornCondition::rowId);
    return found == conditions.end() ? nullptr : &*found;
}
