#include "state/shops.h"

#include <algorithm>

#include "net/Handlers.h"

using namespace Protocol;

// Changes the gift in the list, or adds it. The dialog can't do this: if several messages arrive at once, it sees only
// the last one.
static void enter(List<DiscountGift, uint32_t>& gifts, const DiscountGift& gift) {
    const auto known = std::ranges::find(gifts, gift.index, &DiscountGift::index);
    if (known == gifts.end())
        gifts.push_back(gift);
    else
        *known = gift;
}
static void discount_shop_gift_buy(const Packet_S2C_DiscountShopGiftBuy& message) {
    enter(G::s_discountshopinfo.gifts, message.gift);
}
static void discount_shop_gift_buy_total_num(const Packet_S2C_DiscountShopGiftBuyTotalNum& message) {
    enter(G::s_discountshopgiftbuynum.gifts, message.gift);
}

static const Handlers NAMELESS{
    keep<&G::s_jadeInfo>(S_2_C_EXCHANGE_JADE_INFO),
    keep<&G::s_jadeOrange>(S_2_C_EXCHANGE_JADE_ORANGE),
    keep<&G::s_shopItemInfo>(S_2_C_SHOP_ITEM_INFO),
    keep<&G::s_shopItemBuy>(S_2_C_SHOP_ITEM_BUY),
    keep<&G::s_shopItemIntegateInfo>(S_2_C_SHOP_ITEM_INTERGATE_INFO),
    keep<&G::s_shopItemIntegateBuy>(S_2_C_SHOP_ITEM_INTERGATE_BUY),
    keep<&G::s_discountshopinfo>(S_2_C_DISCOUNT_SHOP_INFO),
    keep<&G::s_discountshopgiftbuy, discount_shop_gift_buy>(S_2_C_DISCOUNT_SHOP_GIFT_BUY),
    keep<&G::s_discountshopgiftbuynum>(S_2_C_DISCOUNT_SHOP_GIFT_BUY_NUM),
    keep<&G::s_discountshopgiftbuytotalnum, discount_shop_gift_buy_total_num>(S_2_C_DISCOUNT_SHOP_GIFT_BUY_TOTAL_NUM),
};
static const Until NAMELESS(EachLogin, G::shopIndex, G::mallIndex);
