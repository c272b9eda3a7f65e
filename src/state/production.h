#pragma once
#include <list>

#include "net/messages/production.h"

namespace GlobelValue {

inline Protocol::Packet_S2C_EtchedHouseCaravanDispatch etchedHouseCaravanDispatch;
inline Protocol::Packet_S2C_EtchedHouseCaravanInfo etchedHouseCaravanInfo;
inline Protocol::Packet_S2C_LoadTowerMeltInfo loadTowerMeltInfo;
inline Protocol::Packet_S2C_MeltSoul meltSoul;
inline Protocol::Packet_S2C_DoSmelt s_doSmelt;
inline int64_t s_smeltGain = 0;  // pieces of metal from the last smelt
inline Protocol::Packet_S2C_LoadSmeltInfo s_loadSmeltInfo;
inline Protocol::Packet_S2C_SellSmelt s_sellSmelt;
inline Protocol::Packet_S2C_SmeltBuyTimes s_smeltBuyTimes;
inline Protocol::Packet_S2C_SmeltSelectCrit s_smeltSelectCrit;
inline Protocol::Packet_S2C_SmeltSelectGold s_smeltSelectGold;
inline int32_t force_item_counts = 0;
inline int32_t item_counts = 0;
inline std::list<Protocol::Packet_S2C_EtchedHouseCaravanDispatch> etchedDispatchList;
inline uint8_t workShopSelectCrit = 0;

}  // namespace GlobelValue
