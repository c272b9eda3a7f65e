// Shops: the exchange of jades, the mall, the points shop and the discount shop.
#pragma once
#include "net/Message.h"

namespace Protocol {

struct Packet_C2S_LoadLimitEquipmentNum {
    static constexpr uint32_t cmdId = C_2_S_LOAD_LIMIT_EQUIPMENT_NUM;
};

// Jades
struct Packet_C2S_ExchangeJadeOrange {
    static constexpr uint32_t cmdId = C_2_S_EXCHANGE_JADE_ORANGE;
    uint32_t count{};  // how many orange jades the player buys
};
struct Packet_S2C_ExchangeJadeInfo {
    uint32_t exchangeScale{};  // price of an orange jade, in purple jades
    uint32_t goldcost{};
};
struct Packet_S2C_ExchangeJadeOrange {
    uint32_t count{};
};

// The mall, whose goods change
struct ShopItemInfo {
    int32_t ident{}, amount{};
    uint32_t state{};  // 1 if the player has bought the item
};
struct Packet_C2S_ShopItemInfo {
    static constexpr uint32_t cmdId = C_2_S_SHOP_ITEM_INFO;
};
struct Packet_C2S_ShopItemRefresh {
    static constexpr uint32_t cmdId = C_2_S_SHOP_ITEM_REFRESH;
};
struct Packet_C2S_ShopItemBuy {
    static constexpr uint32_t cmdId = C_2_S_SHOP_ITEM_BUY;
    int32_t ident{};
};
struct Packet_S2C_ShopItemInfo {
    uint32_t refreshes{};
    List<ShopItemInfo, uint32_t> items;
};
struct Packet_S2C_ShopItemBuy {
    int32_t ident{};
};

// The points shop. Its messages name goods by `ident`, an index in `G::s_integateExchangeList`.
struct Packet_C2S_ShopItemIntergateInfo {
    static constexpr uint32_t cmdId = C_2_S_SHOP_ITEM_INTERGATE_INFO;
};
struct Packet_C2S_ShopItemIntergateRefresh {
    static constexpr uint32_t cmdId = C_2_S_SHOP_ITEM_INTERGATE_REFRESH;
};
struct Packet_C2S_ShopItemIntergateBuy {
    static constexpr uint32_t cmdId = C_2_S_SHOP_ITEM_INTERGATE_BUY;
    int32_t ident{};
};
struct Packet_S2C_ShopItemIntergateInfo {
    uint32_t refreshes{}, points{};
    List<ShopItemInfo, int32_t> items;
};
struct Packet_S2C_ShopItemIntergateBuy {
    int32_t ident{};
    uint32_t points{};  // the player's remaining points
};

// The discount shop
struct DiscountGift {
    uint32_t index{};
    int32_t bought{};
};
struct Packet_C2S_DiscountShopInfo {
    static constexpr uint32_t cmdId = C_2_S_DISCOUNT_SHOP_INFO;
};
struct Packet_C2S_DiscountShopGiftBuy {
    static constexpr uint32_t cmdId = C_2_S_DISCOUNT_SHOP_GIFT_BUY;
    uint32_t index{};
};
// The number of times that the player has bought each gift.
struct Packet_S2C_DiscountShopInfo {
    List<DiscountGift, uint32_t> gifts;
};
struct Packet_S2C_DiscountShopGiftBuy {
    DiscountGift gift;
};
// The number of times that all players together have bought each gift.
struct Packet_S2C_DiscountShopGiftBuyNum {
    List<DiscountGift, uint32_t> gifts;
};
struct Packet_S2C_DiscountShopGiftBuyTotalNum {
    DiscountGift gift;
};

}  // namespace Protocol
