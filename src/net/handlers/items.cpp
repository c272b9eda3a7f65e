/*
 * Stores answers about items and equipment and keeps the counts of mall items and ship materials.
 * A full reload of the equipment starts with a message that empties the item list, so that the
 * items that follow don't join the old ones.
 */
#include "net/messages/items.h"

#include "app/Relogin.h"
#include "net/Handlers.h"

using namespace Protocol;

Packet_S2C_UpdateIntersifyRate GlobelValue::intensifyRate;
Packet_S2C_CompositePutInItem GlobelValue::compositePutInItem;
Packet_S2C_CompositeTakeOutItem GlobelValue::compositeTakeOutItem;
Packet_S2C_EquipGFItem GlobelValue::equipGFItem;
Packet_S2C_UnEquipGFItem GlobelValue::unEquipGFItem;
Packet_S2C_LoadRewardGeneralResourceInfo GlobelValue::g_RewardGeneralResourceInfo;

namespace {

void equipment_loadall_begin(uint32_t, Rorize::Buffer&) {
    // The map is emptied before the list frees the items it owns.
    GlobelValue::itemMap.clear();
    forgetOwned(GlobelValue::itemList);
}
void load_limit_equipment_num(const Packet_S2C_LoadEquipmentNum& message) {
    // Merged into what is known: an item that the message leaves out keeps its number.
    for (const auto& item : message.items) GlobelValue::mallItemNums[int(item.itemId)] = int(item.count);
}
void materials_Count(const Packet_S2C_MaterialsCount& message) {
    // Unlike the mall's numbers, these are replaced as a whole, so a material that is no longer
    // listed disappears.
    GlobelValue::shipMaterialMap.clear();
    for (const auto& material : message.materials) GlobelValue::shipMaterialMap[material.id] = int(material.count);
}

const Handlers items{
    keep<&GlobelValue::compositePutInItem>(2182),
    keep<&GlobelValue::compositeTakeOutItem>(2183),
    keep<&GlobelValue::equipGFItem>(2185),
    keep<&GlobelValue::unEquipGFItem>(2186),
    unmarked({2218, 2218, equipment_loadall_begin}),
    unmarked(keep<&GlobelValue::intensifyRate>(2223)),
    unmarked(take<load_limit_equipment_num>(2231)),
    unmarked(take<materials_Count>(2947)),
    keep<&GlobelValue::g_RewardGeneralResourceInfo>(2336),
};
const Relogin forgetItems{[] {
    using G = GlobelValue;
    forget(G::isLoadItems, G::itemMap, G::g_RewardGeneralResourceInfo);
    forgetOwned(G::itemList, G::itemEquipmentInfoMap, G::itemEquipmentBindInfoMap);
}};

}  // namespace
