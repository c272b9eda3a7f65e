#pragma once
#include "net/messages/shops.h"

namespace GlobelValue {

inline Protocol::Packet_S2C_ShopItemInfo s_shopItemInfo;
inline Protocol::Packet_S2C_DiscountShopGiftBuy s_discountshopgiftbuy;
inline Protocol::Packet_S2C_DiscountShopGiftBuyNum s_discountshopgiftbuynum;
inline Protocol::Packet_S2C_DiscountShopInfo s_discountshopinfo;
inline Protocol::Packet_S2C_ExchangeJadeInfo s_jadeInfo;
inline Protocol::Packet_S2C_ExchangeJadeOrange s_jadeOrange;
inline int32_t mallIndex = 0;
inline Protocol::Packet_S2C_ShopItemIntergateBuy s_shopItemIntegateBuy;
inline Protocol::Packet_S2C_ShopItemIntergateInfo s_shopItemIntegateInfo;
inline Protocol::Packet_S2C_DiscountShopGiftBuyTotalNum s_discountshopgiftbuytotalnum;
inline Protocol::Packet_S2C_ShopItemBuy s_shopItemBuy;
inline int32_t shopIndex = 0;

}  // namespace GlobelValue
