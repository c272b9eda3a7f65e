#pragma once
#include <list>

#include "net/messages/production.h"

namespace GlobelValue {

// The goods that the player's last caravan has brought him.
inline Protocol::Packet_S2C_EtchedHouseCaravanDispatch etchedHouseCaravanDispatch;
// The merchants who will join the player's next caravan, and how many caravans he has sent today.
inline Protocol::Packet_S2C_EtchedHouseCaravanInfo etchedHouseCaravanInfo;
// Crystals that the player can still melt into souls, and the souls that he has gained by melting.
inline Protocol::Packet_S2C_LoadTowerMeltInfo loadTowerMeltInfo;
// Number of souls that the player has got from his last melting of crystals.
inline Protocol::Packet_S2C_MeltSoul meltSoul;
// Reply when the player smelts metal: 0 in `result` if refused. Otherwise his new stock, and how often he can still
// smelt today.
inline Protocol::Packet_S2C_DoSmelt s_doSmelt;
inline int64_t s_smeltGain = 0;  // pieces of metal that the player has got from his last smelting
// The player's stock of metal, and how often he can still smelt today.
inline Protocol::Packet_S2C_LoadSmeltInfo s_loadSmeltInfo;
// Silver that the player has got for the metal that he has sold last.
inline Protocol::Packet_S2C_SellSmelt s_sellSmelt;
inline Protocol::Packet_S2C_SmeltBuyTimes s_smeltBuyTimes;  // never read
// 1 if the player pays gold with each smelting to get twice as much iron.
inline Protocol::Packet_S2C_SmeltSelectCrit s_smeltSelectCrit;
// 1 if the player pays gold with each smelting to get a gold ingot in addition.
inline Protocol::Packet_S2C_SmeltSelectGold s_smeltSelectGold;
// The workshop produces goods for free from time to time, or at once if the player pays gold. This is the number of
// goods from the last production that he has paid for.
inline int32_t force_item_counts = 0;
// The workshop produces goods for free from time to time, or at once if the player pays gold. This is the number of
// goods from the last free production.
inline int32_t item_counts = 0;
// Goods that the player's last 15 caravans have brought him, the oldest first.
inline std::list<Protocol::Packet_S2C_EtchedHouseCaravanDispatch> etchedDispatchList;
// The player can pay gold for extra goods in each production of the workshop. This is his choice: 0 none, 1 some for 1
// gold, 2 more for 3 gold.
inline uint8_t workShopSelectCrit = 0;

}  // namespace GlobelValue
