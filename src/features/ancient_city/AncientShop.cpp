/*
 * Runs a shop that sells goods for gold or for jades. The strip of goods reports a press to
 * AncientShop::OnClick, which selects the goods and redraws the info panel. A purchase goes from
 * chooseAmount through the amount box to buy, or through buyAll for the whole stock, and ends in
 * bought once the server has answered. m_goods, m_stock and m_ordered run in parallel: goods
 * `ident` is at index ident - 1. The stock is counted here, starting from the configured limit and
 * lowered after an answer.
 */
#include "features/ancient_city/AncientShop.h"

#include "config/lookups/entries.h"
#include "features/ancient_city/AncientCity.h"
#include "net/messages/character.h"
#include "state/ancient_city.h"
#include "state/rewards.h"
#include "state/smithy.h"
#include "ui/AmountBox.h"
#include "ui/CCDialogViewUiExt.h"
#include "ui/CCOKDialog.h"
#include "ui/keepText.h"
#include "ui/Numbers.h"

using namespace Protocol;

static std::string iconOfGoods(const CCXMLData& goods) {
    return CCDataTools::getRewardInfo(goods.number("type")).text("icon1");
}

// The scrolling row of goods. It has its own copy of the list but a plain pointer to the shop, so
// it must not outlive the shop, which adds it to its own board.
class CCMysteryGoods : public CCDialogViewUiExt {
public:
    static constexpr CCPoint Corner{90, 105};
    static constexpr CCSize View{450, 120};
    CCMysteryGoods(AncientShop* shop, std::vector<CCXMLData> goods) : m_shop(shop), m_goods(std::move(goods)) {
        setInitInfo(false, {}, Corner, View, Horizontal);
    }
    CCSize OnInit() override {
        auto* menu = add(m_content, make<MyMenu>(), Corner - CCPoint{20, View.height + 40});
        for (int i = 0; i < int(m_goods.size()); ++i) {
            // Tags start at 1, the numbering that AncientShop::OnClick expects. The buttons are 90
            // apart: the third stands at 195.
            CCMenuItem* button = addTextBtn(menu, {i + 1, {"d751.png", "d752.png"}, "", {15 + 90 * float(i), 50}});
            addPicture(button, iconOfGoods(m_goods[size_t(i)]),
                       {.size = {64, 64}, .at = {{49, 49}}, .z = 1, .placeholder = ""});
        }
        // The content is 90 wide for each item: seven goods need 630, more than the 450 of the
        // view, so the row scrolls.
        return {90 * float(m_goods.size()), View.height};
    }
    void OnClick(int ident) override { m_shop->OnClick(ident); }

private:
    AncientShop* m_shop;
    const std::vector<CCXMLData> m_goods;
};

// Asks how many pieces to buy. If one jade or one gold buys more than one piece, the player enters how much he pays.
class CExchangeByJade : public Dialog {
public:
    CExchangeByJade(const CCXMLData& goods, int64_t means, int stock, const char* noticeKey, Callback<int> confirmed) {
        // The lambda captures copies of the arguments. `goods` is a reference that may be gone if
        // the building happens after the constructor has returned.
        buildWith(
            {"UI/a/a145.png", "UI/a/a318.png"}, [=, this] { build(goods, means, stock, noticeKey, confirmed); },
            [this] { giveUp(100); });
    }

private:
    void build(const CCXMLData& goods, int64_t means, int stock, const char* noticeKey, Callback<int> confirmed);
};

void CExchangeByJade::build(const CCXMLData& goods, int64_t means, int stock, const char* noticeKey,
                            Callback<int> confirmed) {
    // Both values are at least 1, so the divisions below can't divide by zero when the
    // configuration has no number.
    const int64_t cost = std::max(1, goods.number("cost")), batch = std::max(1, goods.number("exchange"));
    // True if a coin buys several pieces, as with cost 1 and batch 10. The field then holds coins,
    // otherwise pieces.
    const bool countsCoins = cost < batch;
    // Counts complete exchanges and then applies the stock: 7 coins at cost 1 and batch 10 would
    // give 70 pieces, but a stock of 50 limits them to 50. With cost 3 and batch 1, 10 coins give
    // 3 pieces.
    const int64_t most = std::min<int64_t>(means / cost * batch, stock);
    CCLabel* notice = addMultiLineLabel(this, "", {505, 200}, {260, 315}, {0, 128, 0}, AlignLeft, 23, TopLeft);
    const auto showPrice = [=](int field) {
        // When counting coins, a field of 3 with batch 10 shows a price of 3 for 30 pieces. When
        // counting pieces, a field of 4 at cost 3 and batch 1 shows a price of 12.
        notice->setString(game_str(noticeKey, countsCoins ? field : field * cost / batch,
                                   CCDataTools::counted(countsCoins ? field * batch : field, goods.text("name"))));
    };
    const auto buy = [=, ident = goods.number("ident")](int field) {
        // For the configured idents 1 and 4, coins are converted into pieces: 5 coins at cost 1
        // and batch 10 become 50. In the other cases the field is passed on as it is. This ident
        // comes from the configuration and isn't the position in the strip.
        confirmed(countsCoins && (ident == 1 || ident == 4) ? int(field * batch / cost) : field);
    };
    AmountInput* amount =
        addAmountBox(*this, {.most = int32_t(countsCoins ? most / batch : most), .check = AmountInput::EachFrame},
                     showPrice, buy)
            ->inOldStyle(160);
    amount->set(amount->most());
}

AncientShop::AncientShop(Kind kind, Callback<> leave) : m_kind(kind) {
    m_goods =
        (kind == Gold ? CCDataTools::getAncientCityGoldItemInfo() : CCDataTools::getAncientCityItemInfo()).children();
    // The limit applies to this shop object: a new shop starts with the full stock again.
    for (const CCXMLData& goods : m_goods) m_stock.push_back(goods.number("qtyLimit"));
    m_ordered.resize(m_stock.size());
    CCSprite* board = addSprite(this, kind == Gold ? "UI/a/a614.png" : "UI/a/a552_14.png", {395, 240});
    CCSprite* plate = addSprite(board, "UI/a/a131.png", {420, 315});
    if (kind == Gold) plate->setScale(0.8f);
    addMultiLineLabel(plate, game_str("dialog.ancientCity.text35"), {300, 93}, middle(plate) - CCPoint{0, 5}, Cream,
                      AlignLeft);
    addLabel(board, game_str("dialog.ancientCity.text31"), {230, 83}, White, 15);
    auto* menu = add(board, make<MyMenuNotPass>());
    for (const auto& [arrow, x] : {std::pair{"d724.png", 30.f}, {"d725.png", 550}}) {
        CCMenuItem* button = addTextBtn(menu, {0, "c51", "", {x, 155}});
        addSpriteFrame(button, arrow, {22, 50});
        // The arrows are disabled and serve as decoration. The strip is scrolled by itself.
        button->setEnabled(false);
    }
    // Must run before the first OnClick and showMeans, because it creates the labels for the price
    // and the means that they write to.
    kind == Gold ? addGold(board, menu) : addJades(board);
    AncientCity::addButton(this, menu, "c48", "dialog.ancientCity.text33", 20, {450, 31},
                           {this, &AncientShop::chooseAmount});
    AncientCity::addButton(this, menu, "c48", "dialog.ancientCity.text34", 20, {600, 31}, [this, leave] {
        // Set before `leave` runs. A chooseAmount that is still waiting for an answer then stops
        // instead of opening a box over a shop that has been left.
        m_isLeft = true;
        leave();
    });
    // A separate node for the details of the chosen goods, so that OnClick can empty it without
    // touching the rest of the board.
    m_panel = add(board, make<CCNode>(), {}, 1);
    auto* strip = make<CCMysteryGoods>(this, m_goods);
    strip->InitUi();
    strip->setContentOffset(strip->minOffset());
    board->addChild(strip, 530);
    // Selects the first goods, so the panel isn't empty at the start. With an empty list the range
    // check in OnClick makes this do nothing.
    OnClick(1);
    showMeans();
}
void AncientShop::addJades(CCSprite* board) {
    constexpr ccColor3B Purple{211, 99, 239};
    CCSprite* plate = addSprite(board, "UI/a/a129.png", {350, 83});
    addSpriteFrame(plate, "d753_1.png", {20, 10});
    addSpriteFrame(plate, "d754_1.png", {100, 10});
    // The purple part of the price is fixed at 0. Goods are paid for with orange jades, which is
    // also what means() returns.
    addNumber(plate, {50, middle(plate).y}, Middle, Purple)->setString("0");
    m_price = addNumber(plate, {135, middle(plate).y}, Middle, {255, 102, 0});
    addSpriteFrame(board, "d753_2.png", {80, 31});
    addLabel(board, game_str("superbusiness.purple"), {130, 31}, Purple, 18);
    m_purple = addNumber(board, {170, 21}, BottomLeft);
    addSpriteFrame(board, "d754_2.png", {240, 31});
    addLabel(board, game_str("superbusiness.orange"), {290, 31}, {255, 102, 11}, 18);
    m_means = addNumber(board, {m_kind == JadeByHand ? 333.f : 320.f, 21}, BottomLeft);
}
void AncientShop::addGold(CCSprite* board, CCMenu* menu) {
    CCSprite* plate = addSprite(board, "UI/a/a129.png", {380, 83});
    addSpriteFrame(plate, "d906.png", {40, 10});
    m_price = addNumber(plate, {130, middle(plate).y}, Middle, AncientCity::Citron);
    addSpriteFrame(board, "d906.png", {120, 31});
    // The label is given a function instead of a text, because showMeans does nothing in the gold
    // shop.
    m_means =
        keepText(addNumber(board, {150, 21}, BottomLeft, AncientCity::Citron), [this] { return to_str(means()); });
    // The button for the whole stock is visible from VIP level 9.
    show(AncientCity::addButton(this, menu, "c48", "dialog.ancientCity.text103", 20, {300, 31},
                                {this, &AncientShop::buyAll}),
         G::charInfo.vipLevel > 8);
}

int64_t AncientShop::means() const { return m_kind == Gold ? int64_t(G::charInfo.gold) : G::clientOrangeNum; }
// Gold is known locally, but the numbers of jades are requested from the server. Until the answer
// arrives the labels and means() keep the old numbers, and for that time chooseAmount waits.
void AncientShop::showMeans() {
    if (m_kind == Gold) return;
    request(
        Packet_C2S_Show_jades_num(), {S_2_C_SHOW_JADES_NUM},
        [this] {
            m_purple->setString(to_str(G::clientPurpleNum));
            m_means->setString(to_str(means()));
        },
        Quietly);
}
void AncientShop::OnClick(int ident) {
    // Protects the index below, which is ident - 1, against an ident outside the list.
    if (ident < 1 || ident > int(m_goods.size())) return;
    m_chosen = ident;
    const CCXMLData& goods = m_goods[size_t(ident - 1)];
    m_panel->removeAllChildren();
    CCSprite* panel = addSprite(m_panel, "UI/a/a109.png", {661, 257});
    addPicture(addSprite(panel, "UI/a/a552_13.png", {80, 270}), iconOfGoods(goods),
               {.size = {74, 74}, .at = {{60, 60}}, .placeholder = ""});
    const auto addInfo = [&](const char* key, const std::string& value, float y) {
        CCSprite* row = addSprite(panel, "UI/a/a129.png", {80, y}, Middle, 1);
        row->setScaleX(0.8f);
        const CCSize box{m_kind == JadeByHand ? 200.f : 70.f, 20};
        addMultiLineLabel(row, game_str(key), box, {35, 10}, White, AlignCentre, 18);
        addMultiLineLabel(row, value, box, {m_kind == JadeByHand ? 125.f : 105.f, 10}, White, AlignCentre, 18);
    };
    addInfo("dialog.ancientCity.text28", goods.text("name"), 170);
    addInfo("dialog.ancientCity.text29",
            game_str("dialog.ancientCity.text51", goods.text("exchange"), goods.text("cost")), 130);
    addInfo("dialog.ancientCity.text30",
            game_str("dialog.ancientCity.text50", m_stock[size_t(ident - 1)], goods.text("qtyLimit")), 90);
    m_price->setString(goods.text("cost"));
}

void AncientShop::chooseAmount() {
    if (m_chosen == 0 || m_isLeft) return;
    const auto isCounting = [this] {
        return isAsking(S_2_C_SHOW_JADES_NUM) || isAsking(S_2_C_ANCIENT_CITY_GOLD_MERCHANT_BUY_ALL);
    };
    // While the jades or a purchase of the whole stock are pending, the limit would be calculated
    // from old numbers. The method therefore calls itself again when the answers are in, and
    // repeats the checks above.
    if (isCounting()) return when(std::not_fn(isCounting), &AncientShop::chooseAmount, Quietly);
    const auto index = size_t(m_chosen - 1);
    if (m_stock[index] <= 0)
        return refuse(m_kind == JadeByHand ? "dialog.ancientCity.text87" : "dialog.ancientCity.text108");
    // One exchange must be affordable. The cost has the same lower bound of 1 as in
    // CExchangeByJade::build.
    if (means() < std::max(1, m_goods[index].number("cost")))
        return refuse(m_kind == Gold ? "train.auto.train.text4" : "etched.zhuzao.text12");
    // The box is added to the scene, not to the shop, so it can outlive the shop: hence the weak
    // pointer. The ident is copied, so the order stays with the goods for which the box was
    // opened.
    addToScene(make<CExchangeByJade>(m_goods[index], means(), m_stock[index],
                                     m_kind == Gold ? "dialog.ancientCity.text104" : "dialog.ancientCity.text52",
                                     Callback<int>([shop = Weak<AncientShop>(this), ident = m_chosen](int amount) {
                                         if (shop) shop->buy(ident, amount);
                                     })),
               4096);
}
void AncientShop::buy(int ident, int amount) {
    if (amount == 0) return;
    // Remembered by goods, because the answer handler looks up the amount under the goods that the
    // server names, not under the current choice.
    m_ordered[size_t(ident - 1)] = amount;
    request(Packet_C2S_AncientCityExchange{uint32_t(ident), uint32_t(amount)}, {S_2_C_ANCIENT_CITY_EXCHANGE}, [this] {
        // The server counts goods from 1. A 0 would become a huge index, which the check below
        // rejects.
        const size_t index = G::s_ancientCityExchange.goods - 1;
        if (index < m_stock.size()) m_stock[index] = std::max(0, m_stock[index] - m_ordered[index]);
        bought();
    });
}
void AncientShop::buyAll() {
    if (std::ranges::none_of(m_stock, [](int left) { return left > 0; })) return refuse("dialog.ancientCity.text108");
    int64_t total = 0;
    // Adds the price of what is left, rounded down for each goods: 25 pieces at cost 1 for 10 add
    // 2. The cast keeps the product from overflowing an int.
    for (size_t i = 0; i < m_goods.size(); ++i)
        total +=
            int64_t(std::max(0, m_stock[i])) * m_goods[i].number("cost") / std::max(1, m_goods[i].number("exchange"));
    // The total is fixed when the box opens, but means() is read on confirming, so gold spent in
    // between is taken into account.
    ask([this, total] {
        // The server doesn't answer if the player can't pay.
        if (total > means()) return refuse("train.auto.train.text4");
        request(
            Packet_C2S_AncientCityGoldMerchantBuyAll(), {S_2_C_ANCIENT_CITY_GOLD_MERCHANT_BUY_ALL},
            [this] {
                // Done after the answer, so an order that isn't answered leaves the stock as it
                // was.
                std::ranges::fill(m_stock, 0);
                bought();
            },
            Quietly);
    })->setStr1(game_str("dialog.ancientCity.text107", total));
}
// Selects the same goods again to redraw the panel with the new stock, then updates the means. The
// stock must be changed before this call.
void AncientShop::bought() {
    OnClick(m_chosen);
    showMeans();
    toast(game_str("dialog.ancientCity.text63"), m_kind == JadeByHand ? Green : Red);
}

CCAncientCityMeetMerchantDialog::CCAncientCityMeetMerchantDialog(Callback<> left, AncientShop::Kind kind) {
    addSprite(this, "UI/a/a555.png", {400, 240});
    // `left` runs while the dialog still exists, and the closing comes last.
    add(this, make<AncientShop>(kind, Callback<>([this, left] {
                                    left();
                                    menuCloseCallback();
                                })));
}
