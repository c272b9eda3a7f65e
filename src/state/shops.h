#pragma once
#include "net/messages/shops.h"

namespace GlobelValue {

// The goods that the player can buy now in `CCNewMallDialog`, a shop whose goods change.
inline Protocol::Packet_S2C_ShopItemInfo s_shopItemInfo;
// Event `DiscountShop`: the pack of goods that the player has bought last.
inline Protocol::Packet_S2C_DiscountShopGiftBuy s_discountshopgiftbuy;
// Event `DiscountShop`: how often all players together have bought each pack of goods.
inline Protocol::Packet_S2C_DiscountShopGiftBuyNum s_discountshopgiftbuynum;
// Event `DiscountShop`: how often the player himself has bought each pack of goods.
inline Protocol::Packet_S2C_DiscountShopInfo s_discountshopinfo;
// Number of purple jades that the player must pay for an orange one. Jades are a currency.
inline Protocol::Packet_S2C_ExchangeJadeInfo s_jadeInfo;
// Number of orange jades that the player has just got for his purple ones.
inline Protocol::Packet_S2C_ExchangeJadeOrange s_jadeOrange;
inline int32_t mallIndex = 0;  // index of the item that is selected in `CCMallDialog`, which sells for gold
// The item that the player has last bought for points from lucky draws, and the points that he has left.
inline Protocol::Packet_S2C_ShopItemIntergateBuy s_shopItemIntegateBuy;
// The shop in which the player pays with points from lucky draws: its goods, and his points.
inline Protocol::Packet_S2C_ShopItemIntergateInfo s_shopItemIntegateInfo;
inline Protocol::Packet_S2C_DiscountShopGiftBuyTotalNum s_discountshopgiftbuytotalnum;  // never read
inline Protocol::Packet_S2C_ShopItemBuy s_shopItemBuy;  // the item that the player has bought last in `CCNewMallDialog`
inline int32_t shopIndex = 0;  // index of the item that is selected in `CCShopDialog`, which sells for silver

}  // namespace GlobelValue
