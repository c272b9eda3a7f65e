#pragma once
#include <map>

#include "net/messages/items.h"

namespace GlobelValue {

inline std::string g_oneKeyCompositeItemMsg;
inline Protocol::Packet_S2C_CompositeItem compositeItem;
inline Protocol::Packet_S2C_CompositePutInItem compositePutInItem;
inline Protocol::Packet_S2C_CompositeTakeOutItem compositeTakeOutItem;
inline Protocol::Packet_S2C_EquipGFItem equipGFItem;
inline Protocol::Packet_S2C_UnEquipGFItem unEquipGFItem;
inline std::map<uint32_t, Protocol::Packet_S2C_EquipBind> itemEquipmentBindInfoMap;
inline std::map<uint32_t, Protocol::Packet_S2C_LoadSingleEquipmentInfo> itemEquipmentInfoMap;  // by unique id
inline std::map<int32_t, int32_t> shipMaterialMap;                                             // counts by material id
inline uint8_t saleEqRes = 0;
inline Protocol::Packet_S2C_BuyEquipment buyEquipment;
inline Protocol::Packet_S2C_LoadWarehouseCellInfo s_loadWarehouseCellInfo;
inline Protocol::Packet_S2C_LoadRewardGeneralResourceInfo g_RewardGeneralResourceInfo;
inline Protocol::Packet_S2C_UpdateIntersifyRate intensifyRate;
inline std::map<int32_t, int32_t> mallItemNums;

}  // namespace GlobelValue
