#pragma once
#include <map>

#include "net/messages/items.h"

namespace GlobelValue {

inline std::string g_oneKeyCompositeItemMsg;
extern Protocol::Packet_S2C_CompositeItem compositeItem;
extern Protocol::Packet_S2C_CompositePutInItem compositePutInItem;
extern Protocol::Packet_S2C_CompositeTakeOutItem compositeTakeOutItem;
extern Protocol::Packet_S2C_EquipGFItem equipGFItem;
extern Protocol::Packet_S2C_UnEquipGFItem unEquipGFItem;
extern std::map<uint32_t, Protocol::Packet_S2C_EquipBind> itemEquipmentBindInfoMap;
extern std::map<uint32_t, Protocol::Packet_S2C_LoadSingleEquipmentInfo>
    itemEquipmentInfoMap;                           // equipment details by item id
inline std::map<int32_t, int32_t> shipMaterialMap;  // material id to count (sea trade and ship materials)
inline uint8_t saleEqRes = 0;
extern Protocol::Packet_S2C_BuyEquipment buyEquipment;
extern Protocol::Packet_S2C_LoadWarehouseCellInfo s_loadWarehouseCellInfo;
extern Protocol::Packet_S2C_LoadRewardGeneralResourceInfo g_RewardGeneralResourceInfo;
extern Protocol::Packet_S2C_UpdateIntersifyRate intensifyRate;
inline std::map<int32_t, int32_t> mallItemNums;

}  // namespace GlobelValue
