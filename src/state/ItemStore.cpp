/*
 * Keeps the player's items in three global containers that must stay in step. `itemMap` owns the
 * items by their unique id, `itemList` points into it and is what `sort` orders, and
 * `itemEquipmentInfoMap` holds the details, which may be missing. The number of used places is a
 * separate counter, which `add` doesn't change.
 */
#include "state/ItemStore.h"

#include <algorithm>

#include "config/lookups/entries.h"
#include "config/lookups/equipment.h"
#include "net/messages/character.h"
#include "state/GlobelValue.h"
#include "state/items.h"
#include "state/ItemType.h"

namespace ItemStore {

ItemData* find(uint32_t uniqueId) {
    const auto found = G::itemMap.find(uniqueId);
    return found == G::itemMap.end() ? nullptr : &found->second;
}
Details* findDetails(uint32_t uniqueId) {
    const auto found = G::itemEquipmentInfoMap.find(uniqueId);
    return found == G::itemEquipmentInfoMap.end() ? nullptr : &found->second;
}
// A lock that has run out is cleared here, when somebody next asks. The item's own `bindType` must
// be cleared too, because the other `isLocked` falls back on it when there are no details.
bool isLocked(Details& details) {
    if (details.lockSeconds > 0 && details.unlocking().left() == 0) {
        details.lockSeconds = details.bindType = 0;
        if (ItemData* item = find(details.uniqueId)) item->bindType = 0;
    }
    return details.lockSeconds != 0;
}
bool isLocked(const ItemData& item) {
    Details* details = findDetails(item.uniqueId);
    return details ? isLocked(*details) : item.bindType != 0;
}
// `isLocked` must come first: it may reset the stored item's `bindType`, which is read afterwards.
bool isFullyLocked(const ItemData& item) { return isLocked(item) && item.bindType == 2; }

void add(const ItemData& item) {
    if (!CCDataTools::getItemInfo(item.itemId)) return;  // the tables lack its name and picture
    // An item with a known id is overwritten in place, so its pointer in the list stays valid and
    // isn't added twice.
    const auto [kept, isNew] = G::itemMap.insert_or_assign(item.uniqueId, item);
    if (isNew) G::itemList.push_back(&kept->second);
}
void add(const ItemData& item, const Details& details) {
    add(item);
    keepDetails(details);
}
void keepDetails(const Details& details) { G::itemEquipmentInfoMap[details.uniqueId] = details; }
void sort() { std::stable_sort(G::itemList.begin(), G::itemList.end(), G::eqComp); }

void remove(uint32_t uniqueId) {
    const ItemData* item = find(uniqueId);
    // An item whose countdown still runs takes no place, so removing it frees none.
    if (item && item->countdown.left() == 0) countStored(-1);
    removeUncounted(uniqueId);
}
void removeUncounted(uint32_t uniqueId) {
    // The pointer must leave the list before the map destroys the item.
    std::erase(G::itemList, find(uniqueId));
    G::itemMap.erase(uniqueId);
    G::itemEquipmentInfoMap.erase(uniqueId);
}
void countStored(int change) {
    uint32_t& used = G::charInfo.storageUsed;
    // Stops at 0 instead of wrapping round. Smaller decreases rely on unsigned arithmetic: 5 used
    // places and a change of -2 give 3.
    used = change < 0 && used < uint32_t(-change) ? 0 : used + uint32_t(change);
}
void countNew() {
    if (G::charInfo.storageUsed < G::charInfo.storageSize) ++G::charInfo.storageUsed;
}

Details detailsOf(int itemId, int level) {
    const CCXMLData row = CCDataTools::getItemInfo(itemId), subEffect = row.child("SubEffect");
    const int growth = int(CCDataTools::getIntensifyIncreace(row.number("qualityType"), row.number("type")));
    Details details;
    details.strengthenLevel = uint16_t(level);
    // Level 1 has the table's value. With a value of 100 and a growth of 10, level 4 gives 100 +
    // 10 * 3 = 130.
    if (ItemType::isEquipment(row.number("type")))
        details.mainValue = row.number("effectValue") + growth * (level - 1);
    else  // the main value of other items doesn't grow with the level, and may be a fraction
        details.mainValue = float(row.decimal("effectValue"));
    details.subValue = uint32_t(subEffect.number("value") + subEffect.number("increase") * (level - 1));
    return details;
}
// Strengthening gives both effects of a book the same value.
void setLevel(Details& details, int itemId, int level) {
    const Details now = detailsOf(itemId, level);
    const bool isBook = CCDataTools::getItemInfo(itemId).number("type") == ItemType::Book;
    // Copies only the calculated values, so the item's id and lock stay as they are.
    details.strengthenLevel = now.strengthenLevel;
    details.mainValue = now.mainValue;
    details.subValue = isBook ? uint32_t(now.mainValue) : now.subValue;
}

}  // namespace ItemStore
