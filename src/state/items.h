#pragma once
#include <map>

#include "net/messages/items.h"

namespace GlobelValue {

// Result when the player combines all his utensils at once: the items that are gone, and the new ones. The server sends
// this text in several messages.
inline std::string g_oneKeyCompositeItemMsg;
// Reply when the player combines two utensils into a better one: 0 in `result` if accepted.
inline Protocol::Packet_S2C_CompositeItem compositeItem;
// Reply when the player chooses a utensil that he wants to combine with another one: 0 in `result` if accepted.
inline Protocol::Packet_S2C_CompositePutInItem compositePutInItem;
// Reply when the player takes back a utensil that he had chosen for combining: 0 in `result` if accepted.
inline Protocol::Packet_S2C_CompositeTakeOutItem compositeTakeOutItem;
// Reply when the player puts a utensil to use, which then helps all his troops: 0 in `result` if accepted.
inline Protocol::Packet_S2C_EquipGFItem equipGFItem;
// Reply when the player takes a utensil out of use: 0 in `result` if accepted.
inline Protocol::Packet_S2C_UnEquipGFItem unEquipGFItem;
inline std::map<uint32_t, Protocol::Packet_S2C_EquipBind> itemEquipmentBindInfoMap;  // never read
// Level, attributes and etchings of the player's items, by the items' unique ids.
inline std::map<uint32_t, Protocol::Packet_S2C_LoadSingleEquipmentInfo> itemEquipmentInfoMap;
inline std::map<int32_t, int32_t> shipMaterialMap;  // how much of each material the player owns, by material id
inline uint8_t saleEqRes = 0;                       // reply when the player sells an item: 1 if accepted
// Reply when the player buys an item: 0 in `result` if he has got it.
inline Protocol::Packet_S2C_BuyEquipment buyEquipment;
// The next place in the player's storage that will open: its countdown, and the price in gold for ending the countdown.
inline Protocol::Packet_S2C_LoadWarehouseCellInfo s_loadWarehouseCellInfo;
// The player's stock of special materials, like buns, pearls and jade.
inline Protocol::Packet_S2C_LoadRewardGeneralResourceInfo g_RewardGeneralResourceInfo;
inline Protocol::Packet_S2C_UpdateIntersifyRate intensifyRate;  // never read
// How many pieces of each limited item the player can still buy in `CCMallDialog`, by item id.
inline std::map<int32_t, int32_t> mallItemNums;

}  // namespace GlobelValue
