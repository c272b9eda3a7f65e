#pragma once
#include "net/messages/economy.h"

namespace GlobelValue {

// Reply when the player uses a cash gift, which counts like a payment: the amount that was counted, and his new VIP
// level.
inline Protocol::Packet_S2C_UseCashGift s_useCashGift;
inline bool isLoadWorkShop = false;  // true if `workShopInfo` is up to date
inline int32_t appointEqID = 0;      // `CCAppointDialog`: unique id of the item that the player has drawn last
// `CCAppointDialog`: the item that the player has drawn last, as an id in the table of items.
inline int32_t appointEqXmlID = 0;
inline uint8_t appointRet = 0;                                                 // unused
inline Protocol::Packet_S2C_LoadResourceWarehouse s_loadResourceWarehouseMsg;  // the warehouse of resources as JSON
inline int32_t techIndex = 0;  // the technology that is selected in the list
// Products of the workshop, and how often it can still produce today.
inline Protocol::Packet_S2C_WorkShopInfo workShopInfo;
inline Protocol::Packet_S2C_ResourcesInfo s_resourcesInfo;  // unused

}  // namespace GlobelValue
