#pragma once
#include "net/messages/economy.h"

namespace GlobelValue {

// Reply when the player uses a cash gift, which counts like a payment: its value in gold, and his new VIP level.
inline Protocol::Packet_S2C_UseCashGift s_useCashGift;
inline bool isLoadWorkShop = false;  // true if the stored data of the player's workshop are up to date
inline int32_t appointEqID = 0;      // unique id of the item that the player has won last in `CCAppointDialog`
// The item that the player has won last in `CCAppointDialog`, as an id in the table of items.
inline int32_t appointEqXmlID = 0;
inline uint8_t appointRet = 0;  // never read
// Contents of the player's warehouse for resources, as JSON.
inline Protocol::Packet_S2C_LoadResourceWarehouse s_loadResourceWarehouseMsg;
inline int32_t techIndex = 0;  // position of the technology that is selected in the list of technologies
// Goods of the player's workshop, and how often it can still produce today.
inline Protocol::Packet_S2C_WorkShopInfo workShopInfo;
inline Protocol::Packet_S2C_ResourcesInfo s_resourcesInfo;  // never read

}  // namespace GlobelValue
