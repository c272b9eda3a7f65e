#pragma once
#include <list>

#include "net/messages/production.h"

namespace GlobelValue {

// Goods that the last caravan has brought.
inline Protocol::Packet_S2C_EtchedHouseCaravanDispatch etchedHouseCaravanDispatch;
// Merchants to whom the player can send a caravan now, and how many caravans he has sent today.
inline Protocol::Packet_S2C_EtchedHouseCaravanInfo etchedHouseCaravanInfo;
// Crystals that the player can melt into souls, and the souls that he has gained.
inline Protocol::Packet_S2C_LoadTowerMeltInfo loadTowerMeltInfo;
inline Protocol::Packet_S2C_MeltSoul meltSoul;  // souls from the last melting of crystals
// Reply to smelting: the new stock, and how often the player can still smelt.
inline Protocol::Packet_S2C_DoSmelt s_doSmelt;
inline int64_t s_smeltGain = 0;  // pieces of metal from the last smelt
// The smeltery: the player's metal, and how often he can still smelt today.
inline Protocol::Packet_S2C_LoadSmeltInfo s_loadSmeltInfo;
inline Protocol::Packet_S2C_SellSmelt s_sellSmelt;              // silver that the player has got for his metal
inline Protocol::Packet_S2C_SmeltBuyTimes s_smeltBuyTimes;      // unused
inline Protocol::Packet_S2C_SmeltSelectCrit s_smeltSelectCrit;  // 1 if the player pays to double the iron from smelting
// 1 if the player pays to add a gold ingot to each smelting.
inline Protocol::Packet_S2C_SmeltSelectGold s_smeltSelectGold;
inline int32_t force_item_counts = 0;  // number of goods from the last production that the player has paid with gold
inline int32_t item_counts = 0;        // number of goods from the last ordinary production in the workshop
// Goods that the last caravans have brought, the oldest first.
inline std::list<Protocol::Packet_S2C_EtchedHouseCaravanDispatch> etchedDispatchList;
inline uint8_t workShopSelectCrit = 0;  // the option for a higher yield that the player has chosen in the workshop

}  // namespace GlobelValue
