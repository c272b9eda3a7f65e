#pragma once
#include <list>

#include "net/messages/production.h"

namespace GlobelValue {

extern Protocol::Packet_S2C_EtchedHouseCaravanDispatch etchedHouseCaravanDispatch;
extern Protocol::Packet_S2C_EtchedHouseCaravanInfo etchedHouseCaravanInfo;
extern Protocol::Packet_S2C_LoadTowerMeltInfo loadTowerMeltInfo;
extern Protocol::Packet_S2C_MeltSoul meltSoul;
extern Protocol::Packet_S2C_DoSmelt s_doSmelt;
extern Protocol::Packet_S2C_LoadSmeltInfo s_loadSmeltInfo;
extern Protocol::Packet_S2C_SellSmelt s_sellSmelt;
extern Protocol::Packet_S2C_SmeltBuyTimes s_smeltBuyTimes;
extern Protocol::Packet_S2C_SmeltSelectCrit s_smeltSelectCrit;
extern Protocol::Packet_S2C_SmeltSelectGold s_smeltSelectGold;
inline int32_t force_item_counts = 0;
inline int32_t item_counts = 0;
extern std::list<Protocol::Packet_S2C_EtchedHouseCaravanDispatch> etchedDispatchList;
inline uint8_t workShopSelectCrit = 0;

}  // namespace GlobelValue
