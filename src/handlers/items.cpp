/*
 * Keeps the player's list of items in step with the server. A full load runs from begin through
 * any number of parts to end, which sorts the list and sets `isLoadItems`. Later messages add,
 * remove or combine single items, and those that add one mostly check that flag first. An item
 * consists of an `ItemData` and separate `Details`, joined by the unique id. The number of used
 * warehouse places is counted apart from the list, so some handlers must correct it themselves.
 */
#include "state/items.h"

#include "app/DebugLog.h"
#include "config/CCDataTools.h"
#include "config/lookups/entries.h"
#include "net/Handlers.h"
#include "net/messages/character.h"
#include "state/equipment.h"
#include "state/GlobelValue.h"
#include "state/ItemStore.h"

using namespace Protocol;

namespace {

// Both containers are cleared together, so that neither keeps items from before the load.
void equipment_loadall_begin(uint32_t, Rorize::Buffer&) { forget(G::itemList, G::itemMap); }
void equipment_loadall(const Packet_S2C_EquipmentLoadAllResult& message) {
    for (const ItemData& item : message.items) ItemStore::add(item);
}
void equipment_loadall_end(uint32_t, Rorize::Buffer&) {
    // Sorting once after the last part is enough, and the flag is set only when the list is
    // complete and in order.
    ItemStore::sort();
    G::isLoadItems = true;
}

ItemData newItem(uint32_t uniqueId, uint32_t itemId, uint32_t countdown = 0) {
    ItemData item;
    item.uniqueId = uniqueId;
    // `ItemData` holds the item id in 16 bits, while the messages carry it in 32.
    item.itemId = uint16_t(itemId);
    item.countdown.start(countdown);
    return item;
}
// Returns the details of a new item.
ItemStore::Details newDetails(uint32_t uniqueId, uint32_t itemId, const std::array<double, 3>& attrValues = {}) {
    // Starts from the values that belong to the kind of item, then sets what is particular to this
    // one.
    ItemStore::Details details = ItemStore::detailsOf(int(itemId));
    details.uniqueId = uniqueId;
    details.attrValues = attrValues;
    return details;
}
// Counts the place that a new item takes in the warehouse. The server may report an item twice, so an item that the
// list of items already contains isn't counted again.
void countNew(uint32_t uniqueId) {
    if (!ItemStore::find(uniqueId)) ItemStore::countNew();
}
void add_new_equipment(const Packet_S2C_AddNewEquipment& message) {
    // Must come before the item is added. Afterwards `find` would succeed and the place would not
    // be counted.
    countNew(message.uniqueId);
    // Before the list is loaded, only the place is counted. An item added now would be cleared
    // anyway when the full load begins.
    if (!G::isLoadItems) return;
    ItemStore::Details details = newDetails(message.uniqueId, message.itemId, message.attrValues);
    details.strengthenLevel = message.strengthenLevel;
    details.mainValue = message.mainValue;
    details.subValue = message.subValue;
    details.etchIds = message.etchIds;
    ItemStore::add(newItem(message.uniqueId, message.itemId, message.countdown), details);
    ItemStore::sort();
}
void buy_equipment(const Packet_S2C_BuyEquipment& message) {
    // Any result but 0 means that nothing was bought, so neither the count nor the list may
    // change.
    if (message.result != 0) return;
    countNew(message.uniqueId);
    if (!G::isLoadItems) return;
    ItemStore::add(newItem(message.uniqueId, message.itemId),
                   newDetails(message.uniqueId, message.itemId, message.attrValues));
    ItemStore::sort();
}
void receive_store_reward(const Packet_S2C_ReceiveReward& message) {
    if (!G::isLoadItems) return;
    ItemStore::add(newItem(message.uniqueId, message.itemId, message.countdown),
                   newDetails(message.uniqueId, message.itemId, message.attrValues));
}
void equipment_Delete(const Packet_S2C_Equipment_Delete& message) { ItemStore::remove(message.uniqueId); }
void sale_equipment_from_warehouse(const Packet_S2C_SaleEquipmentFromWareHouse_Result& message) {
    // Set for a failed sale too, so the caller can tell the two outcomes apart.
    G::saleEqRes = message.result == 0;
    if (message.result == 0) ItemStore::remove(message.uniqueId);
}

// Combines the utensils in the first two places of `wornItems` into the next better one.
void composite_item(const Packet_S2C_CompositeItem& message) {
    auto& worn = G::charInfo.wornItems;
    const ItemData* source = ItemStore::find(worn[0]);
    // Without the first utensil in the list, the id of the result can't be worked out.
    if (message.result != 0 || !source) return;
    // The next better utensil has the next id, so item 40 becomes item 41. The id is copied here
    // because `source` points to an item that is removed below.
    const int itemId = source->itemId + 1;
    ItemStore::Details details = newDetails(message.uniqueId, uint32_t(itemId));
    // The level comes from the configuration of the new item, not from the two utensils that were
    // used up.
    details.strengthenLevel = uint16_t(CCDataTools::getItemInfo(itemId).number("level"));
    details.subValue = 0;
    ItemStore::removeUncounted(worn[0]);
    ItemStore::removeUncounted(worn[1]);
    ItemStore::add(newItem(message.uniqueId, uint32_t(itemId)), details);
    ItemStore::sort();
    // Written last, because the removals above still need the old ids. The new utensil takes the
    // first place and the second becomes empty.
    worn[0] = message.uniqueId;
    worn[1] = 0;
}
// The server may split this reply into several messages. `piece` is 255 in the last one.
void update_one_key_composite_item(uint32_t id, Rorize::Buffer& in) {
    Packet_S2C_UpdateOneKeyCompositeItem message;
    message << in;
    debugLog("packetNum:%d, itemlen:%d, item:%s", message.piece, int(message.text.size()), message.text.c_str());
    G::g_oneKeyCompositeItemMsg += message.text;
    if (message.piece != 255) return;
    // Takes the joined text and empties the buffer in one step, so the next reply starts from
    // nothing.
    const std::vector<std::string> parts = CCDataTools::mySplitStr(std::exchange(G::g_oneKeyCompositeItemMsg, {}), ";");
    // The text has the form `gone;come`. For example, `11,12;20,305` removes items 11 and 12 and
    // adds item 20 of kind 305.
    if (parts.size() >= 2) {
        for (const int gone : CCDataTools::splitNumbers(parts[0], ',')) ItemStore::remove(uint32_t(gone));
        const std::vector<int> come = CCDataTools::splitNumbers(parts[1], ',');
        // Numbers are read in pairs of unique id and item id. A last number without a partner is
        // ignored.
        for (size_t i = 0; i + 1 < come.size(); i += 2) {
            countNew(uint32_t(come[i]));
            ItemStore::add(newItem(uint32_t(come[i]), uint32_t(come[i + 1])));
        }
        ItemStore::sort();
    }
    // Raised once for the whole series, even if the text had too few parts to change anything.
    G::s2c_msg[id] = true;
}
// Three items were cast into a new one. It keeps the extra attributes, the etchings and the general of the first one.
void etched_House_Casting(const Packet_S2C_EtchedHouseCasting& message) {
    const uint32_t castId = message.usedIds[0];
    ItemData item = newItem(message.uniqueId, message.itemId);
    ItemStore::Details details;
    double formerValue = 0;
    // The general, attributes and etchings are copied now, because the three used items are
    // removed further down and these pointers may not outlive that.
    if (const ItemData* cast = ItemStore::find(castId)) item.generalId = cast->generalId;
    if (const ItemStore::Details* cast = ItemStore::findDetails(castId)) {
        details.attrValues = cast->attrValues;
        details.etchIds = cast->etchIds;
        formerValue = cast->mainValue;
    }
    details.uniqueId = message.uniqueId;
    // Also sets the main value for the new level, which is needed for the comparison below.
    ItemStore::setLevel(details, int(message.itemId), message.strengthenLevel);
    for (const uint32_t used : message.usedIds) ItemStore::removeUncounted(used);
    ItemStore::add(item, details);
    ItemStore::sort();
    // The wearer gains only the difference: from 120 to 150 is 30. If the old value is 0 or
    // unknown, this is skipped, or the whole new value would count as a gain.
    if (formerValue != 0) G::raiseWearerByMainValue(message.uniqueId, details.mainValue - formerValue);
    // Three items went and one came, so two places are freed. `removeUncounted` leaves the count
    // alone, hence this correction. The check keeps the count above 0.
    if (G::charInfo.storageUsed > 2) ItemStore::countStored(-2);
}

void load_limit_equipment_num(const Packet_S2C_LoadEquipmentNum& message) {
    // Updates only the items in the message and leaves other entries as they are.
    for (const auto& item : message.items) G::mallItemNums[int(item.itemId)] = int(item.count);
}
void materials_Count(const Packet_S2C_MaterialsCount& message) {
    // This message carries the complete list, so a material that is absent from it must disappear.
    G::shipMaterialMap.clear();
    for (const auto& material : message.materials) G::shipMaterialMap[material.id] = int(material.count);
}

const Handlers NAMELESS{
    keep<&G::compositePutInItem>(S_2_C_COMPOSITE_PUTIN_ITEM),
    keep<&G::compositeTakeOutItem>(S_2_C_COMPOSITE_TAKEOUT_ITEM),
    keep<&G::equipGFItem>(S_2_C_EQUIP_GF_ITEM),
    keep<&G::unEquipGFItem>(S_2_C_UNEQUIP_GF_ITEM),
    keep<&G::compositeItem, composite_item>(S_2_C_COMPOSITE_ITEM),
    unmarked(takeBytes<update_one_key_composite_item>(S_2_C_UPDATE_ONE_KEY_COMPOSITE_ITEM)),
    unmarked(takeBytes<equipment_loadall_begin>(S_2_C_EQUIPMENT_LOADALL_BEGIN)),
    unmarked(take<equipment_loadall>(S_2_C_EQUIPMENT_LOADALL)),
    unmarked(takeBytes<equipment_loadall_end>(S_2_C_EQUIPMENT_LOADALL_END)),
    unmarked(take<add_new_equipment>(S_2_C_ADD_NEW_EQUIPMENT)),
    unmarked(keep<&G::intensifyRate>(S_2_C_UPDATE_INTERSIFY_RATE)),
    take<ItemStore::keepDetails>(S_2_C_LOAD_SINGLE_EQUIPMENT_INFO),
    take<receive_store_reward>(S_2_C_RECEIVE_STORE_REWARD),
    unmarked(take<equipment_Delete>(S_2_C_EQUIPMENT_DELETE)),
    take<sale_equipment_from_warehouse>(S_2_C_SALE_EQUIPMENT_FROM_WAREHOUSE),
    keep<&G::buyEquipment, buy_equipment>(S_2_C_BUY_EQUIPMENT),
    unmarked(take<load_limit_equipment_num>(S_2_C_LOAD_LIMIT_EQUIPMENT_NUM)),
    unmarked(take<materials_Count>(S_2_C_MATERIALS_COUNT)),
    keep<&G::g_RewardGeneralResourceInfo>(S_2_C_LOAD_REWARD_GENERAL_RESOURCE_INFO),
    take<etched_House_Casting>(S_2_C_ETCHED_HOUSE_CASTING),
    keep<&G::s_loadWarehouseCellInfo>(S_2_C_LOAD_WAREHOUSE_CELL_INFO),
};
const Until NAMELESS(EachLogin, G::isLoadItems, G::itemMap, G::itemList, G::itemEquipmentInfoMap,
                     G::itemEquipmentBindInfoMap, G::shipMaterialMap);
const Until NAMELESS(AnotherRole, G::mallItemNums);

}  // namespace
