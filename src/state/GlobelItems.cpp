/*
 * Builds lists of the player's items by filtering `itemList` with small tests on an item's own
 * data, its row in the item table and who wears it. Most queries hand a condition to `itemsThat`,
 * which keeps the order of `itemList`; `getStorageDBIdById` walks the list itself because it
 * returns ids. The returned pointers lead to the same records as those in `itemList`, so they are
 * valid only while these records exist. Each call filters afresh, and nothing is cached.
 */
#include <algorithm>

#include "app/DebugLog.h"
#include "config/CCDataTools.h"
#include "net/messages/character.h"
#include "net/messages/items.h"
#include "state/GlobelValue.h"
#include "state/ItemStore.h"
#include "state/ItemType.h"

namespace {

CCXMLData tableRow(const ItemData* item) { return CCDataTools::getEntry(XML_NAME::Items, "Item", item->itemId); }
constexpr int UnknownType = 1000;
int typeOf(const ItemData* item) { return tableRow(item).number("type", UnknownType); }
bool isEquipment(const ItemData* item) { return ItemType::isEquipment(typeOf(item)); }
bool isReady(const ItemData* item) { return item->countdown.left() == 0; }
// True if neither a general nor the player himself wears the item.
bool isFree(const ItemData* item) {
    const auto& worn = G::charInfo.wornItems;
    return item->generalId == 0 && std::find(worn.begin(), worn.end(), item->uniqueId) == worn.end();
}

template <class Wanted>
std::vector<ItemData*> itemsThat(Wanted wanted) {
    std::vector<ItemData*> found;
    std::copy_if(G::itemList.begin(), G::itemList.end(), std::back_inserter(found), wanted);
    return found;
}

// Both conditions must hold: a locked item whose `bindType` isn't 2 doesn't count.
bool isFullyLocked(const ItemData* item) { return ItemStore::isLocked(*item) && item->bindType == 2; }

}  // namespace

// Tests `generalId` instead of calling `isFree`, so equipment that the player himself wears stays
// in the list.
std::vector<ItemData*> G::getEqItems() {
    return itemsThat([](ItemData* item) { return item->generalId == 0 && isReady(item) && isEquipment(item); });
}
std::vector<ItemData*> G::getEqItemsSameType(int32_t type) {
    return itemsThat([&](ItemData* item) { return item->generalId == 0 && isReady(item) && typeOf(item) == type; });
}
std::vector<ItemData*> G::getIntensifyItems() {
    return itemsThat([](ItemData* item) { return isReady(item) && isEquipment(item); });
}
std::vector<ItemData*> G::getIntensifyItemsWithoutRebuild(int32_t without, int32_t orWithout, bool skipEntered) {
    return itemsThat([&](ItemData* item) {
        // The ids to leave out are signed, so the unique id is converted before the comparison.
        const int32_t id = int32_t(item->uniqueId);
        if (id == without || id == orWithout || !isReady(item) || !isEquipment(item)) return false;
        const bool isSkipped = skipEntered && isFullyLocked(item);
        if (isSkipped) debugLog("Entered epDbId=%d", id);
        return !isSkipped;
    });
}
std::vector<ItemData*> G::getEtchedHouseItems() {
    return itemsThat([](ItemData* item) { return tableRow(item).number("hasNotch") == 1; });
}
std::vector<ItemData*> G::getCanCastItems() {
    return itemsThat([](ItemData* item) {
        return isReady(item) && (typeOf(item) == ItemType::Material ||
                                 CCDataTools::getEntry(XML_NAME::ItemCast, "Cast", item->itemId, "oriItemId"));
    });
}
std::vector<ItemData*> G::getUtensilsItems() {
    return itemsThat([](ItemData* item) { return isFree(item) && isReady(item) && ItemType::isWarItem(typeOf(item)); });
}
// Boxes come first, in the reverse order of `itemList`. All other items follow in the order of `itemList`.
std::vector<ItemData*> G::getStorageItems() {
    std::vector<ItemData*> found = itemsThat([](ItemData* item) { return isFree(item) && tableRow(item); });
    const auto isBox = [](ItemData* item) { return tableRow(item).number("boxType") == 1; };
    // `stable_partition` returns the end of the boxes, so only they are reversed: box A, sword,
    // box B becomes A, B, sword and then B, A, sword.
    std::reverse(found.begin(), std::stable_partition(found.begin(), found.end(), isBox));
    return found;
}
// With 0 it returns the items that no general wears, including those on the player himself.
std::vector<ItemData*> G::getGeneralItems(uint32_t generalId) {
    return itemsThat([&](ItemData* item) { return item->generalId == generalId; });
}
std::vector<int32_t> G::getStorageDBIdById(int32_t itemId) {
    std::vector<int32_t> ids;
    // The countdown isn't tested, so an item that still has to wait is found and counted too.
    for (const ItemData* item : itemList)
        if (item->itemId == itemId && isFree(item)) ids.push_back(int32_t(item->uniqueId));
    return ids;
}
int32_t G::getStorageItemsNumById(int32_t itemId) { return int32_t(getStorageDBIdById(itemId).size()); }
