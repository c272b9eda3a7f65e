// The workshop, the smeltery, the melting of crystals, and the caravans.
#pragma once
#include "net/messages/economy.h"

namespace Protocol {

// The workshop
struct Packet_C2S_WorkShopProduce {
    static constexpr uint32_t cmdId = C_2_S_PRODUCT;
    uint8_t goodsType{};
    uint8_t critChoice{};  // chosen option for a higher yield; 0 for none
};
struct Packet_S2C_WorkShopProduceRes {
    uint8_t unknown0{}, madeCount{};
    uint32_t unitPrice{}, produceCooldown{};
};
struct Packet_C2S_WorkShopForceProduce {
    static constexpr uint32_t cmdId = C_2_S_FORCE_PRODUCT;
    uint8_t goodsType{};
    uint8_t critChoice{};  // chosen option for a higher yield: 0 for the first, 1 for none, 2 for the second
};
struct Packet_S2C_WorkShopForceProduceRes {
    uint8_t unknown0{}, madeCount{};
    uint32_t unitPrice{}, forceCost{};
};
struct Packet_C2S_WorkShopSale {
    static constexpr uint32_t cmdId = C_2_S_SALE;
    uint8_t goodsType{};
};
struct Packet_S2C_WorkShopSaleRes {
    uint8_t unknown0{};
    uint8_t saleResult{};  // 0 if the goods were sold

    static inline bool wasSold = false;  // true if the last sale succeeded
};
struct Packet_C2S_WorkshopSelectCrit {
    static constexpr uint32_t cmdId = C_2_S_WORKSHOP_SELECT_CRIT;
    uint8_t critChoice{};
};
struct Packet_S2C_WorkshopSelectCrit {
    uint8_t critChoice{};
};

// Smelting
struct Packet_C2S_LoadSmeltInfo {
    static constexpr uint32_t cmdId = C_2_S_LOAD_SMELT_INFO;
};
struct Packet_S2C_LoadSmeltInfo {
    enum Metal { Iron, Gold };
    int32_t leftTimes{};
    int16_t buyPrice{};
    int32_t progress{}, quality{};
    uint8_t critOn{}, goldOn{};
    List<int32_t, int16_t> stock;  // pieces of each `Metal`

    int32_t pieces(Metal metal) const { return size_t(metal) < stock.size() ? stock[metal] : 0; }
};
struct Packet_C2S_SmeltSelectCrit {
    static constexpr uint32_t cmdId = C_2_S_SMELT_SELECT_CRIT;
};
struct Packet_S2C_SmeltSelectCrit {
    uint8_t critOn{};
};
struct Packet_C2S_SmeltSelectGold {
    static constexpr uint32_t cmdId = C_2_S_SMELT_SELECT_GOLD;
};
struct Packet_S2C_SmeltSelectGold {
    uint8_t goldOn{};
};
struct Packet_C2S_DoSmelt {
    static constexpr uint32_t cmdId = C_2_S_DO_SMELT;
};
struct Packet_S2C_DoSmelt {
    uint8_t result{};  // 0 if the server refuses
    int32_t leftTimes{}, progress{}, quality{};
    List<int32_t, int16_t> stock;
};
struct Packet_C2S_SmeltBuy_Times {
    static constexpr uint32_t cmdId = C_2_S_SMELT_BUY_TIMES;
};
struct Packet_S2C_SmeltBuyTimes {
    int32_t leftTimes{};
    uint32_t buyPrice{};
};
struct Packet_C2S_SellSmelt {
    static constexpr uint32_t cmdId = C_2_S_SELL_SMELT;
    uint8_t isGold{};
};
struct Packet_S2C_SellSmelt {
    uint8_t isGold{};
    uint32_t money{};
};

// Melting crystals into souls
struct Packet_C2S_LoadTowerMeltInfo {
    static constexpr uint32_t cmdId = C_2_S_LOAD_TOWER_MELT_INFO;
};
struct Packet_S2C_LoadTowerMeltInfo {
    uint32_t meltTotal{}, soulsLeft{};  // `soulsLeft` is the number of crystals that are left, despite the name
};
struct Packet_C2S_MeltSoul {
    static constexpr uint32_t cmdId = C_2_S_MELT_SOUL;
    uint8_t meltMode{};  // 0 normal, 1 high, 2 top
    uint32_t meltCount{};
};
struct Packet_S2C_MeltSoul {
    uint32_t meltGain{};
};

// Caravans
struct Packet_C2S_EtchedHouseCaravanDispatchInfo {
    static constexpr uint32_t cmdId = C_2_S_ETCHED_HOUSE_CARAVAN_DISPATCH_INFO;
};
struct Packet_C2S_EtchedHouseCaravanRefresh {
    static constexpr uint32_t cmdId = C_2_S_ETCHED_HOUSE_CARAVAN_REFRESH;
};
struct Packet_C2S_EtchedHouseCaravanDispatchBuy {
    static constexpr uint32_t cmdId = C_2_S_ETCHED_HOUSE_CARAVAN_DISPATCH_BUY;
};
struct Packet_S2C_EtchedHouseCaravanInfo {
    static constexpr int FreeDispatches = 30;
    int32_t merchantMask{};
    int32_t refreshCount{};  // refreshes so far: 0 if the next one is free, negative if the player can't refresh
    int32_t dispatchCount{}, buyCount{};
};
struct Packet_C2S_EtchedHouseCaravanDispatch {
    static constexpr uint32_t cmdId = C_2_S_ETCHED_HOUSE_CARAVAN_DISPATCH;
};
struct Packet_S2C_EtchedHouseCaravanDispatch {
    static constexpr size_t Remembered = 15;
    int32_t rewardType{}, etchId{}, rewardCount{};
};

}  // namespace Protocol
