#pragma once
#include "net/messages/shops.h"

namespace GlobelValue {

inline Protocol::Packet_S2C_ShopItemInfo s_shopItemInfo;  // goods of the mall
// The pack that the player has just bought in the event `DiscountShop`.
inline Protocol::Packet_S2C_DiscountShopGiftBuy s_discountshopgiftbuy;
// Event `DiscountShop`: number of each pack that all players have bought together.
inline Protocol::Packet_S2C_DiscountShopGiftBuyNum s_discountshopgiftbuynum;
// Event `DiscountShop`: number of each pack that the player has bought.
inline Protocol::Packet_S2C_DiscountShopInfo s_discountshopinfo;
inline Protocol::Packet_S2C_ExchangeJadeInfo s_jadeInfo;      // price of an orange jade in purple jades
inline Protocol::Packet_S2C_ExchangeJadeOrange s_jadeOrange;  // number of orange jades that the player has just bought
inline int32_t mallIndex = 0;  // the item that is selected in `CCMallDialog`, which sells for gold
// The item that the player has just bought in the points shop, and the points that he has left.
inline Protocol::Packet_S2C_ShopItemIntergateBuy s_shopItemIntegateBuy;
// Goods of the points shop, and the player's points.
inline Protocol::Packet_S2C_ShopItemIntergateInfo s_shopItemIntegateInfo;
inline Protocol::Packet_S2C_DiscountShopGiftBuyTotalNum s_discountshopgiftbuytotalnum;  // unused
inline Protocol::Packet_S2C_ShopItemBuy s_shopItemBuy;  // the item that the player has just bought in the mall
inline int32_t shopIndex = 0;  // the item that is selected in `CCShopDialog`, which sells for silver

}  // namespace GlobelValue
