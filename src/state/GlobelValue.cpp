/*
 * Holds shared state of the game and answers questions about it: which items fit a use, which
 * record sorts first, what something costs and how high a building is. The item queries filter
 * `itemList` by table row, countdown and wearer, and return pointers or ids. The cost of military
 * orders follows from `charInfo`, while discounts and festival bonuses look up a percentage by
 * key. None of these functions changes the shared state, so their results follow whatever the
 * variables contain at the moment of the call.
 */
#include "state/GlobelValue.h"

#include <algorithm>
#include <tuple>

#include "app/DebugLog.h"
#include "config/CCDataTools.h"
#include "net/messages/character.h"
#include "net/messages/city.h"
#include "net/messages/formations.h"
#include "net/messages/generals.h"
#include "net/messages/items.h"
#include "net/messages/server.h"
#include "state/events.h"
#include "state/hub_events.h"
#include "state/ItemStore.h"
#include "state/ItemType.h"

// Valid numbers run from 0 to 39; `buildingLevel` checks this before it reads an entry.
std::optional<BuildingInfo> G::buildings[40];
Protocol::Packet_S2C_CitysInfo G::citysInfo;
Protocol::Packet_S2C_AccountInfo G::accinfo;
Protocol::Packet_S2C_CharInfo G::charInfo;
Protocol::Packet_S2C_CharTimeInfo G::charTimeInfo;
Protocol::Packet_S2C_GameTimeUpdate G::gameTime;
Protocol::Packet_S2C_PeerLocalServerId G::localServerId;
Protocol::Packet_S2C_AllFormationInfo G::allFormationInfo;
// A `std::map` doesn't move its records when others are added or erased, so the pointers in
// `itemList` survive such changes. Only the pointer to an erased record becomes invalid. The same
// holds for `generalMap` and `generalList`.
std::map<uint32_t, ItemData> G::itemMap;
std::map<uint32_t, Protocol::SGeneralInfo> G::generalMap;
Protocol::Packet_S2C_AllGeneralInfo G::allGeneralInfo;
Protocol::Packet_S2C_RankPowerAttriInfo G::rankPowerAtriInfo;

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

// Keeps the order of `itemList`, so the results are sorted as that list is.
template <class Wanted>
std::vector<ItemData*> itemsThat(Wanted wanted) {
    std::vector<ItemData*> found;
    std::copy_if(G::itemList.begin(), G::itemList.end(), std::back_inserter(found), wanted);
    return found;
}

}  // namespace

// Only a general's equipment is left out here; what the player himself wears passes, because
// `wornItems` isn't consulted.
std::vector<ItemData*> G::getEqItems() {
    return itemsThat([](ItemData* item) { return item->generalId == 0 && isReady(item) && isEquipment(item); });
}
std::vector<ItemData*> G::getEqItemsSameType(int32_t type) {
    return itemsThat([&](ItemData* item) { return item->generalId == 0 && isReady(item) && typeOf(item) == type; });
}
// Worn equipment qualifies too, whoever wears it; only a running countdown excludes it.
std::vector<ItemData*> G::getIntensifyItems() {
    return itemsThat([](ItemData* item) { return isReady(item) && isEquipment(item); });
}
std::vector<ItemData*> G::getIntensifyItemsWithoutRebuild(int32_t without, int32_t orWithout, bool skipEntered) {
    return itemsThat([&](ItemData* item) {
        const int32_t id = int32_t(item->uniqueId);
        if (id == without || id == orWithout || !isReady(item) || !isEquipment(item)) return false;
        // Runs after the other tests, so the log names only equipment that would otherwise be in
        // the list.
        const bool isSkipped = skipEntered && ItemStore::isFullyLocked(*item);
        if (isSkipped) debugLog("Entered epDbId=%d", id);
        return !isSkipped;
    });
}
// Neither the wearer nor the countdown matters here, unlike in most of the other queries.
std::vector<ItemData*> G::getEtchedHouseItems() {
    return itemsThat([](ItemData* item) { return tableRow(item).number("hasNotch") == 1; });
}
std::vector<ItemData*> G::getCanCastItems() {
    return itemsThat([](ItemData* item) {
        // An item qualifies by its type or by a cast row found through `oriItemId`. The
        // parentheses make the countdown apply to both cases.
        return isReady(item) && (typeOf(item) == ItemType::Material ||
                                 CCDataTools::getEntry(XML_NAME::ItemCast, "Cast", item->itemId, "oriItemId"));
    });
}
std::vector<ItemData*> G::getUtensilsItems() {
    return itemsThat([](ItemData* item) { return isFree(item) && isReady(item) && ItemType::isWarItem(typeOf(item)); });
}
// Boxes come first, in the reverse order of `itemList`. All other items follow in the order of `itemList`.
std::vector<ItemData*> G::getStorageItems() {
    // Items without a table row are left out, but those with a running countdown stay.
    std::vector<ItemData*> found = itemsThat([](ItemData* item) { return isFree(item) && tableRow(item); });
    const auto isBox = [](ItemData* item) { return tableRow(item).number("boxType") == 1; };
    // The partition must be stable, or the boxes would have no defined order to reverse and the
    // other items could lose theirs.
    std::reverse(found.begin(), std::stable_partition(found.begin(), found.end(), isBox));
    return found;
}
std::vector<ItemData*> G::getGeneralItems(uint32_t generalId) {
    return itemsThat([&](ItemData* item) { return item->generalId == generalId; });
}
std::vector<int32_t> G::getStorageDBIdById(int32_t itemId) {
    std::vector<int32_t> ids;
    for (const ItemData* item : itemList)
        if (item->itemId == itemId && isFree(item)) ids.push_back(int32_t(item->uniqueId));
    return ids;
}
// Counts the unworn records with this `itemId`, one for each unique id.
int32_t G::getStorageItemsNumById(int32_t itemId) { return int32_t(getStorageDBIdById(itemId).size()); }

// Sort orders. Each must be strict, whatever the server has sent. Otherwise std::sort could crash.

bool G::generalHealthCmp(const Protocol::SGeneralInfo* a, const Protocol::SGeneralInfo* b) {
    return a->warWound < b->warWound;
}
// Sorts by quality, type and required level, in descending order.
bool G::eqComp(const ItemData* a, const ItemData* b) {
    // Tuples compare from left to right, so (4, 2, 30) comes before (4, 2, 10), and both come
    // before (3, 9, 90).
    const auto rank = [](const ItemData* item) {
        const CCXMLData row = CCDataTools::getEntry(XML_NAME::Items, "Item", item->itemId);
        return std::tuple(row.number("qualityType"), row.number("type"), row.number("needLevel"));
    };
    return rank(a) > rank(b);
}
bool G::generalCmp(const Protocol::SGeneralInfo* a, const Protocol::SGeneralInfo* b) {
    const auto rank = [](const Protocol::SGeneralInfo* general) {
        // The id makes the order definite for generals of equal quality, as each has its own id in
        // `generalMap`.
        return std::pair(
            CCDataTools::getEntry(XML_NAME::General, "General", int(general->generalId)).number("qualityType"),
            general->generalId);
    };
    return rank(a) > rank(b);
}
bool G::generalXMLCmp(CCXMLData a, CCXMLData b) {
    const int spelling = a.text("nameSpell").compare(b.text("nameSpell"));
    return spelling ? spelling < 0 : a.number("ident") > b.number("ident");
}

// Prices, bonuses and building levels

// True if the player can buy another military order today. The limit doesn't include the first one, which is free. VIP
// level 10 allows more than the levels 11 to 13.
bool G::isCanBuyOrder() {
    // VIP level 3 gives 8, so the purchase is still possible with 8 bought and refused with 9.
    // Level 11 gives 24, less than the 30 of level 10.
    const int allowed = charInfo.vipLevel == 10 ? 30 : 2 * (charInfo.vipLevel + 1);
    return allowed >= int32_t(charInfo.ordersBought);
}
int32_t G::getBuyOrderCost() {
    const int64_t bought = charInfo.ordersBought;
    // The price rises by 50 after every three paid orders: 50 for a count of 1 to 3, 100 for 4 to
    // 6, and the cap of 500 from 28 on.
    return bought == 0 ? 0 : int32_t(std::min<int64_t>(500, 50 + 50 * ((bought - 1) / 3)));
}
// Each entry holds a switch and a percentage. The amount comes back unchanged if the key is
// missing or switched off. The division drops the fraction, so 80 percent of 99 is 79.
static int64_t percentOf(const std::map<int32_t, std::pair<bool, int32_t>>& percents, int32_t key, int64_t amount) {
    const auto found = percents.find(key);
    if (found == percents.end() || !found->second.first) return amount;
    return amount * found->second.second / 100;
}
int64_t G::s_getDiscountedValue(Discount of, int64_t price) {
    // Two switches must be on for a discount: the general one here and the entry's own in
    // `percentOf`.
    return s_isDiscountActivity ? percentOf(s_activityIdAndDiscount, int32_t(of), price) : price;
}
// Returns the whole scaled amount, not the difference: a percentage of 120 turns 50 into 60.
int32_t G::s_getFestivalAddValue(int32_t kind, int32_t amount) {
    return int32_t(percentOf(s_acitivityFestivalAdd, kind, amount));
}

int32_t G::buildingLevel(uint32_t building) {
    // The range check must come first, since it guards the array access. The test of the entry
    // then guards against reading an empty optional.
    return building < std::size(buildings) && buildings[building] ? buildings[building]->level : 0;
}
int32_t G::mainLevel() { return buildingLevel(Building::Main); }
