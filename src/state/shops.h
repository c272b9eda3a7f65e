#pragma once
#include "net/messages/shops.h"

namespace GlobelValue {

extern Protocol::Packet_S2C_ShopItemInfo s_shopItemInfo;
extern Protocol::Packet_S2C_DiscountShopGiftBuy s_discountshopgiftbuy;
extern Protocol::Packet_S2C_DiscountShopGiftBuyNum s_discountshopgiftbuynum;
extern Protocol::Packet_S2C_DiscountShopInfo s_discountshopinfo;
extern Protocol::Packet_S2C_ExchangeJadeInfo s_jadeInfo;
extern Protocol::Packet_S2C_ExchangeJadeOrange s_jadeOrange;
inline int32_t mallIndex = 0;
extern Protocol::Packet_S2C_ShopItemIntergateBuy s_shopItemIntegateBuy;
extern Protocol::Packet_S2C_ShopItemIntergateInfo s_shopItemIntegateInfo;
extern Protocol::Packet_S2C_DiscountShopGiftBuyTotalNum s_discountshopgiftbuytotalnum;
extern Protocol::Packet_S2C_ShopItemBuy s_shopItemBuy;
inline int32_t shopIndex = 0;

}  // namespace GlobelValue
