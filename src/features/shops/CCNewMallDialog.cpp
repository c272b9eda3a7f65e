// The mall. The server selects its goods.
#include <algorithm>

#include "config/lookups/activities.h"
#include "features/shops/ShopShelf.h"
#include "net/messages/character.h"
#include "state/presentation.h"
#include "state/shops.h"
#include "ui/CCDialogBase1.h"
#include "ui/CCOKDialog.h"

using namespace Protocol;

// The shelf is built when the first goods arrive, and later replies refill it. A purchase goes
// from buy() through a question to the server, and bought() then marks the item. showGoods() and
// bought() work on the same list in G::s_shopItemInfo.
class CCNewMallDialog : public CCDialogBase1 {
public:
    CCNewMallDialog();

private:
    void showGoods();
    void buy();
    void bought();
    void refresh();

    // Null until showGoods() has run once. The buy and refresh buttons sit in the shelf's own
    // menu, so buy() can use the pointer without a check.
    ShopShelf* m_shelf = nullptr;
};
static const DialogTab<CCNewMallDialog> NAMELESS{Tab::Mall};

// Turns a server entry into a good for ShopShelf::fill(). An entry without a config row, or with
// the amount -1, gives nothing.
static std::optional<ShopShelf::Good> mallGood(const ShopItemInfo& entry) {
    const CCXMLData row = CCDataTools::getShopItemInfoById(entry.ident);
    if (!row || entry.amount == -1) return {};
    const int type = row.number("resourceType"), currency = row.number("buyType");
    // For items and famous persons the config row supplies the value. For other types the server's
    // amount takes its place.
    const int value = type == Reward::Item || type == Reward::FamousPerson ? row.number("value") : entry.amount;
    ShopShelf::Good good{entry.ident, row.number("buyCost"), CCDataTools::getRewardIconPathAndNameAndCount(type, value),
                         Reward::isEtching(type) ? 1 : entry.amount};
    // Reads the values of the effect types 8, 9 and 10 into places 0, 1 and 2.
    for (int i = 0; i < 3; ++i) good.attrValues[size_t(i)] = row.child("Attr", "effectType", 8 + i).decimal("value");
    if (currency == Reward::Gold) good.looks = {"UI/a/a599_1_1.png", "UI/a/a599_1_2.png"};
    good.currency = currency == Reward::Silver ? "d906_2.png"
                    : currency == Reward::Food ? "Image/jl004.jpg"
                                               : "d906.png";
    good.currencyScale = currency == Reward::Food ? 0.2f : 1;
    if (currency == Reward::Silver || currency == Reward::Food) good.priceColor = White;
    return good;
}

CCNewMallDialog::CCNewMallDialog() {
    const auto load = [this] {
        // refresh() and buy() pass no callback of their own for new goods, so the shelf depends on
        // this repeated one to show them.
        request(Packet_C2S_ShopItemInfo(), {S_2_C_SHOP_ITEM_INFO}, &CCNewMallDialog::showGoods, EachTime);
        // Register this callback last, so that it also runs last. If new goods arrive in the same frame, the shelf then
        // already shows them.
        await({S_2_C_SHOP_ITEM_BUY}, &CCNewMallDialog::bought, EachTime);
    };
    buildWith({"UI/a/a598.png", "UI/a/a599_{1,2}_{1,2}.png"}, load, [] {});
}
void CCNewMallDialog::showGoods() {
    if (!m_shelf) {
        m_shelf = add(this, make<ShopShelf>(), {}, 1);
        addTextBtn(m_shelf->menu(), {1, "c235", "dialog.shop.buy", {250, 30}, Yellow}, {this, &CCNewMallDialog::buy});
        if (!G::s_isSpecialVersion)
            addTextBtn(m_shelf->menu(), {2, "c47", "dialog.shop.refresh", {410, 30}},
                       {this, &CCNewMallDialog::refresh});
    }
    m_shelf->fill(G::s_shopItemInfo.items, mallGood);
}

void CCNewMallDialog::buy() {
    const ShopShelf::Good* good = m_shelf->chosenForSale();
    // An item can't be ordered again while a purchase reply is pending, but a different item can.
    // Once no reply is pending, an ordered item that didn't get sold can be tried again.
    if (!good || (m_shelf->isOrdered(good->ident) && isAsking(S_2_C_SHOP_ITEM_BUY))) return;
    struct Means {
        uint32_t stock;
        const char *refusal, *cost;
    };
    // The good keeps just the picture of its currency, so the currency itself is read from the
    // config again.
    const int currency = CCDataTools::getShopItemInfoById(good->ident).number("buyType");
    const Means means =
        currency == Reward::Silver ? Means{G::charInfo.silver, "dialog.shop.moneyIsNotEnough", "dialog.shop.costMoney"}
        : currency == Reward::Food ? Means{G::charInfo.food, "seatrade.nofoodleft", "dialog.shop.food.text02"}
                                   : Means{G::charInfo.gold, "rider.label.goldNotEnough", "dialog.shop.costGold"};
    if (means.stock < uint32_t(good->price)) return refuse(means.refusal);
    const Reward& reward = good->reward;
    const std::string goods = currency == Reward::Silver ? game_str("dialog.shop.shopItem", reward.count, reward.name)
                                                         : game_str("dialog.shop.shopItem", reward.name, reward.count);
    // Copies the ident, because fill() may replace the goods while the question is open, and
    // `good` would then point to a removed entry.
    const auto order = [this, ident = good->ident] {
        m_shelf->markOrdered(ident);
        // If the item is no longer for sale, the server sends the current goods instead of the usual reply.
        request(Packet_C2S_ShopItemBuy{ident}, oneOf({S_2_C_SHOP_ITEM_BUY, S_2_C_SHOP_ITEM_INFO}));
    };
    ask(order, 2048)->setStr1(game_str("dialog.shop.buyNotice", game_str(means.cost, good->price), goods));
}
// When the player has bought all goods, the server sends new ones, maybe before the reply to the last purchase. So mark
// only an item that was ordered from the displayed goods. The last item gets no stamp, because new goods replace it.
void CCNewMallDialog::bought() {
    // This callback is registered without waiting for the first goods, so the shelf may not exist
    // yet.
    if (!m_shelf) return;
    const int ident = G::s_shopItemBuy.ident;
    auto& entries = G::s_shopItemInfo.items;
    // Counts before the state changes below, so the item just bought is still among the unsold
    // ones. With six entries of which five have state 1, the count is 1 and this was the last
    // item.
    const bool isLast = std::ranges::count_if(entries, [](const ShopItemInfo& one) { return one.state != 1; }) <= 1;
    if (m_shelf->isOrdered(ident)) {
        m_shelf->markSold(ident, !isLast);
        // Keeps the shared list in step with the shelf: the next count then leaves this item out,
        // and a refill from the same list shows it as sold.
        for (ShopItemInfo& entry : entries)
            if (entry.ident == ident) entry.state = 1;
    }
    toast(game_str("pay.text19"));
}
void CCNewMallDialog::refresh() {
    // A pending purchase also waits for S_2_C_SHOP_ITEM_INFO, as one of its two possible replies.
    // Without the second condition, it would look like a refresh that is still under way.
    if (isAsking(S_2_C_SHOP_ITEM_INFO) && !isAsking(S_2_C_SHOP_ITEM_BUY)) return;
    const auto price = [] {
        // The full price grows by 10 with each refresh: 10 at first, 50 after four. The discount
        // comes before the cap of 100, so at half price a full price of 150 would cost 75, not 50.
        // The 64-bit sum can't wrap.
        const int64_t fullPrice = 10 * (int64_t(G::s_shopItemInfo.refreshes) + 1);
        return std::min<int64_t>(G::s_getDiscountedValue(Discount::MallRefresh, fullPrice), 100);
    };
    // Works out the price again when the player agrees, because the count of refreshes may have
    // changed since the notice opened.
    const auto pay = [this, price] {
        if (G::charInfo.gold < price()) return refuse("rider.label.goldNotEnough");
        request(Packet_C2S_ShopItemRefresh(), {S_2_C_SHOP_ITEM_INFO});
    };
    askOnce(CostNotice::MallRefresh, pay, {99999, "wifeandson.nonoitce222"})
        ->costNotice1("dialog.shop.refreshItems", price(), 1)
        ->whilePriced(price, {this, &CCNewMallDialog::refresh});
}
