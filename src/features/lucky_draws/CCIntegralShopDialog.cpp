/*
 * Runs a shop whose goods are paid with points. Once the pictures are ready, the dialog asks for
 * the goods, and the first answer builds the shelf and its buttons. The same kind of answer also
 * follows a refresh or a refused exchange, and showGoods then fills the existing shelf again. The
 * points and goods stay in a global record, which a successful exchange updates in place.
 */
#include "features/lucky_draws/CCIntegralShopDialog.h"

#include <algorithm>

#include "features/lucky_draws/SevenSpinWinDialog.h"
#include "features/shops/ShopShelf.h"
#include "state/event_details.h"
#include "state/presentation.h"
#include "state/shops.h"
#include "ui/CCOKDialog.h"

using namespace Protocol;

static const Opens<CCIntegralShopDialog> NAMELESS;

// Joins an entry from the server with the table row that its ident selects. An ident beyond the
// table, or a row with fewer than four columns, gives no good.
static std::optional<ShopShelf::Good> goodForPoints(const ShopItemInfo& entry) {
    if (size_t(entry.ident) >= G::s_integateExchangeList.size()) return {};
    std::vector<int32_t> row = G::s_integateExchangeList[size_t(entry.ident)];
    if (row.size() < 4) return {};
    // Fills missing columns with 0, so that the reads up to row[7] below stay within the row.
    row.resize(8);
    // For an amount, a positive `value` multiplies the entry's amount by the player's level:
    // amount 50 at level 30 gives 1500, but 50 if `value` is 0. For other types, `value` itself is
    // passed on as the number.
    const int type = row[2], value = row[3];
    const int64_t number =
        Reward::isAmount(type, Reward::PointsShop) ? int64_t(entry.amount) * (value > 0 ? G::mainLevel() : 1) : value;
    const Reward reward = CCDataTools::getRewardIconPathAndNameAndCount(type, int(number));
    return ShopShelf::Good{entry.ident,
                           row[1],
                           reward,
                           type == Reward::FamousPerson ? entry.amount : int(reward.count),
                           {double(row[5]), double(row[6]), double(row[7])}};
}
static bool refusesWithoutPoints(int64_t price) {
    if (G::s_shopItemIntegateInfo.points < price) refuse("dialog.shop.integral.notEnough");
    return G::s_shopItemIntegateInfo.points < price;
}

CCIntegralShopDialog::CCIntegralShopDialog() {
    buildWith({"UI/a/a598.png", "UI/a/a599_{1,2}_{1,2}.png"}, [this] { load(); });
}
void CCIntegralShopDialog::load() {
    request(Packet_C2S_ShopItemIntergateInfo(), {S_2_C_SHOP_ITEM_INTERGATE_INFO}, &CCIntegralShopDialog::showGoods,
            EachTime);
    scheduleOnce(&CCIntegralShopDialog::closeIfEmpty, 10);
}
// Closes the shop if its goods haven't arrived, because the shop has no close button without them.
void CCIntegralShopDialog::closeIfEmpty(float) {
    if (!m_shelf) removeFromParent();
}
void CCIntegralShopDialog::build() {
    m_shelf = add(this, make<ShopShelf>());
    CCMenu* menu = m_shelf->menu();
    addTextBtn(menu, {1, "c235", "dialog.shop.exchange", {310, 30}, Yellow}, {this, &CCIntegralShopDialog::exchange});
    addTextBtn(menu, {2, "c47", "dialog.shop.refresh", {545, 30}}, {this, &CCIntegralShopDialog::renew});
    addTextBtn(menu, {0, "c272", "", {760, m_shelf->back()->getContentSize().height}},
               {this, &CCIntegralShopDialog::menuCloseCallback});
    addSpriteFrame(m_shelf->back(), "d914.png", {85, 30})->setScale(0.5f);
    m_points = addLabel(m_shelf->back(), "0", {105, 30}, Yellow, AlignLeft, 14);
    // Must be registered just once, or an exchange would be handled twice. That holds because
    // showGoods calls build only while there is no shelf.
    await({S_2_C_SHOP_ITEM_INTERGATE_BUY}, &CCIntegralShopDialog::exchanged, EachTime);
}
void CCIntegralShopDialog::showGoods() {
    if (!m_shelf) build();
    m_shelf->fill(G::s_shopItemIntegateInfo.items, goodForPoints);
    m_points->setString(to_str(G::s_shopItemIntegateInfo.points));
}

void CCIntegralShopDialog::exchange() {
    const ShopShelf::Good* good = m_shelf->chosenForSale();
    if (!good || isAsking(S_2_C_SHOP_ITEM_INTERGATE_BUY) || refusesWithoutPoints(good->price)) return;
    const std::string name = good->reward.count > 1 ? good->reward.caption() : good->reward.name;
    // New goods can arrive while the question is open, so the order keeps a copy of the ident and
    // not the pointer to the good.
    const auto order = [this, ident = good->ident] {
        m_shelf->markOrdered(ident);
        // If the server refuses, it answers with the current goods instead.
        request(Packet_C2S_ShopItemIntergateBuy{ident},
                oneOf({S_2_C_SHOP_ITEM_INTERGATE_BUY, S_2_C_SHOP_ITEM_INTERGATE_INFO}));
    };
    ask(order, 2048)->setStr1(game_str("dialog.shop.integral.buyNotice", good->price, name));
}
void CCIntegralShopDialog::exchanged() {
    const auto [ident, points] = G::s_shopItemIntegateBuy;
    m_shelf->markSold(ident);
    // The answer carries only the ident and the remaining points, so the stored goods must be
    // marked here as well.
    for (ShopItemInfo& entry : G::s_shopItemIntegateInfo.items)
        if (entry.ident == ident) entry.state = 1;
    G::s_shopItemIntegateInfo.points = points;
    m_points->setString(to_str(points));
    toast(game_str("pay.text19"));
}
void CCIntegralShopDialog::renew() {
    // An exchange waits for the goods message too, so that message alone doesn't prove that a
    // refresh is running. Only if no exchange is pending does it mean that, and a second refresh
    // is then ignored.
    if (isAsking(S_2_C_SHOP_ITEM_INTERGATE_INFO) && !isAsking(S_2_C_SHOP_ITEM_INTERGATE_BUY)) return;
    // Costs 20, 30, 40 and so on, and stays at 100 from the eighth refresh onwards. It is a
    // function because the number of refreshes can change while the question is open; `pay`
    // computes the price again before it checks the points.
    const auto price = [] { return std::min<int64_t>(100, 20 + 10 * int64_t(G::s_shopItemIntegateInfo.refreshes)); };
    const auto pay = [this, price] {
        if (!refusesWithoutPoints(price()))
            request(Packet_C2S_ShopItemIntergateRefresh(), {S_2_C_SHOP_ITEM_INTERGATE_INFO});
    };
    askOnce(CostNotice::PointsShopRefresh, pay, {100031, "wifeandson.nonoitce222"})
        ->costNotice1("dialog.shop.refreshItems", price(), 3)
        ->whilePriced(price, {this, &CCIntegralShopDialog::renew});
}
