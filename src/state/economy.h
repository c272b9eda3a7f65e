#pragma once
#include "net/messages/economy.h"

namespace GlobelValue {

inline Protocol::Packet_S2C_UseCashGift s_useCashGift;
inline bool isLoadWorkShop = false;
inline int32_t appointEqID = 0;
inline int32_t appointEqXmlID = 0;
inline uint8_t appointRet = 0;
inline Protocol::Packet_S2C_LoadResourceWarehouse s_loadResourceWarehouseMsg;
inline int32_t techIndex = 0;
inline Protocol::Packet_S2C_WorkShopInfo workShopInfo;
inline Protocol::Packet_S2C_ResourcesInfo s_resourcesInfo;

}  // namespace GlobelValue
