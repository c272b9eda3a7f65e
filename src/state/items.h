#pragma once
#include <map>

#include "net/messages/items.h"

namespace GlobelValue {

// The items that an automatic combination has used and made; collected from several messages.
inline std::string g_oneKeyCompositeItemMsg;
inline Protocol::Packet_S2C_CompositeItem compositeItem;  // reply when the player combines two utensils
// Reply when the player chooses a utensil to combine it.
inline Protocol::Packet_S2C_CompositePutInItem compositePutInItem;
// Reply when the player takes back a utensil that he wanted to combine.
inline Protocol::Packet_S2C_CompositeTakeOutItem compositeTakeOutItem;
// Reply when the player puts a utensil to use. Utensils help all his generals.
inline Protocol::Packet_S2C_EquipGFItem equipGFItem;
inline Protocol::Packet_S2C_UnEquipGFItem unEquipGFItem;  // reply when the player takes a utensil out of use
inline std::map<uint32_t, Protocol::Packet_S2C_EquipBind> itemEquipmentBindInfoMap;  // unused
// Level, attributes and etchings of items, by unique id.
inline std::map<uint32_t, Protocol::Packet_S2C_LoadSingleEquipmentInfo> itemEquipmentInfoMap;
inline std::map<int32_t, int32_t> shipMaterialMap;      // amounts of the player's materials, by material id
inline uint8_t saleEqRes = 0;                           // 1 if the last sale of an item was successful
inline Protocol::Packet_S2C_BuyEquipment buyEquipment;  // reply to the purchase of an item
// The next place in the storage: when it opens, and the price for opening it now.
inline Protocol::Packet_S2C_LoadWarehouseCellInfo s_loadWarehouseCellInfo;
// The player's stock of special materials, like buns, pearls and jade.
inline Protocol::Packet_S2C_LoadRewardGeneralResourceInfo g_RewardGeneralResourceInfo;
inline Protocol::Packet_S2C_UpdateIntersifyRate intensifyRate;  // unused
inline std::map<int32_t, int32_t> mallItemNums;                 // stock of the mall's limited items, by item id

}  // namespace GlobelValue
