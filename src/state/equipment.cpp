/*
 * Applies a gain from a piece of equipment to the stored attributes of its wearer, and does
 * nothing if no wearer is found.
 */
#include "state/equipment.h"

#include <algorithm>

#include "config/lookups/entries.h"
#include "state/ItemStore.h"
#include "state/ItemType.h"
#include "state/ownGeneral.h"

void G::raiseWearer(uint32_t itemUid, std::initializer_list<size_t> attributes, double gain) {
    const ItemData* item = ItemStore::find(itemUid);
    Protocol::SGeneralInfo* const wearer = ownGeneral(item ? item->generalId : 0);
    if (!wearer) return;
    // The sum is a double, so a negative gain stops at 0 and a large one at 65535 instead of
    // wrapping around.
    for (const size_t i : attributes)
        wearer->combatAttrs[i] = uint16_t(std::clamp(wearer->combatAttrs[i] + gain, 0., 65535.));
}
void G::raiseWearerByMainValue(uint32_t itemUid, double gain) {
    static constexpr size_t attributes[] = {0, 1, 4,
                                            2, 5, 3};  // positions in `combatAttrs`, from the weapon to the seal
    const ItemData* item = ItemStore::find(itemUid);
    const int type = item ? CCDataTools::getItemInfo(item->itemId).number("type") : 0;
    // The range check keeps other types from indexing outside the table.
    if (type >= ItemType::Weapon && type <= ItemType::Seal)
        raiseWearer(itemUid, {attributes[type - ItemType::Weapon]}, gain);
}
