// The shop of the city battle, in which the player spends his score.
#include "config/lookups/entries.h"
#include "config/lookups/equipment.h"
#include "features/city_battle/CCExchangeDialog.h"
#include "features/city_battle/CityBattle.h"
#include "features/city_battle/CityEnterScene.h"
#include "features/items/CCEtchInfoPanel.h"
#include "features/items/ItemInfoPanel.h"
#include "net/messages/character.h"
#include "net/messages/events.h"
#include "state/city_battle.h"
#include "state/items.h"
#include "state/PlayerQueries.h"
#include "state/rewards.h"
#include "ui/Captions.h"
#include "ui/CCDialogBase1.h"
#include "ui/CCOKDialog.h"
#include "ui/IconGrid.h"
#include "ui/keepText.h"
#include "web/CCReourceManager.h"

using namespace Protocol;

// Offers goods for the player's score in tabs that share one base class. A tab's constructor calls
// `build` with the type of its goods list. This fills the grid, selects the first goods and shows
// their card and price. The buy button passes the selected goods to the tab's `buy`, which checks
// the score, asks for a number or for consent, and sends a request. The reply arrives in the
// shared state, and the player sees a message if the exchange has succeeded.
constexpr CCPoint GoodsCardAt{632, 56};
constexpr float LargeGoodsIcon = 96, SmallGoodsIcon = 80;  // the grid reduces pictures of these widths to 72

// Describes the selected resource or famous person.
class CCEXInfoPanel : public CCNode, Widgets {
public:
    explicit CCEXInfoPanel(const char* detailKey) {
        // The texts and the icon are placed relative to the size of the background picture.
        const auto [width, height] = addSprite(this, "UI/a/a409.png", {}, BottomLeft)->getContentSize();
        m_iconFrame = addSprite(this, "UI/a/a113.png", {width / 2, height - 67});
        showIcon("Image/jl001.jpg");
        m_nameLabel = addLine("cities.battle.text79", {width / 2, height - 138});
        m_detailLabel = addLine(detailKey, {width / 2, height - 165});
    }
    void showRes(int rewardType, const std::string& detail) {
        const CCXMLData type = CCDataTools::getRewardInfo(rewardType);
        CCSprite* icon = showIcon(type.text("icon1"));
        // Pictures of the large width keep the scale 0.8 from `showIcon`. Others are shown in
        // their own size.
        if (icon->getContentSize().width != LargeGoodsIcon) icon->setScale(1);
        m_nameLabel->setString(type.text("name"));
        m_detailLabel->setString(detail);
    }
    void showMingPin(const CCXMLData& famous) {
        showIcon("Image/" + famous.text("icon"));
        m_nameLabel->setString(famous.text("name"));
        m_detailLabel->setString(famous.text("effect"));
    }

private:
    CCSprite* showIcon(const std::string& picture) {
        // The frame holds one icon at a time, so the old one must go first.
        m_iconFrame->removeAllChildren();
        return addPicture(m_iconFrame, picture, {.scale = 0.8f});
    }
    // Adds a fixed caption and returns the empty label beside it, which gets its text when goods
    // are selected.
    CCLabel* addLine(const char* key, CCPoint at) {
        addSprite(this, "UI/a/a111.png", at);
        addLabel(this, game_str(key), at - CCPoint{45, 0}, colorOfText(key), 14);
        return addLabel(this, "", at + CCPoint{15, 0}, Straw, 14);
    }

    CCSprite* m_iconFrame;
    CCLabel *m_nameLabel, *m_detailLabel;
};

class CityBattleExchangeTab : public CCDialogBase1 {
public:
    void onEnter() override {
        CCDialogBase1::onEnter();
        // When the player changes tabs, the new tab can enter before the old one exits. The old
        // tab then finds another address here and leaves the buttons hidden. The pointer is only
        // compared, so it does no harm that it stays set after a tab is gone.
        s_shown = this;
        CityEnterScene::showBattleMenu(false);
    }
    // Show the lobby's buttons, unless the next tab has already opened.
    void onExit() override {
        CCDialogBase1::onExit();
        if (s_shown == this) CityEnterScene::showBattleMenu(true);
    }

protected:
    static int64_t score() { return G::s_cityBattleShowCredit.score; }
    // An empty icon gives an empty path and not just the folder, because `build` tests for this to
    // hide the cell.
    static std::string inImages(const std::string& icon, const char* folder = "Image/") {
        return icon.empty() ? "" : folder + icon;
    }

    // The default is for lists that name their own icon. Tabs whose goods refer to another table
    // override it.
    virtual std::string pictureOf(const CCXMLData& goods) const { return inImages(goods.text("icon")); }
    virtual void showGoods(const CCXMLData& goods) = 0;
    virtual std::string priceOf(const CCXMLData& goods) const = 0;
    virtual void buy(const CCXMLData& goods) = 0;

    // Must be called from the constructor of the concrete tab. In the constructor of this base
    // class, the virtual calls would not reach the tab's own methods. The tab's card already
    // exists by then, because members are initialized before the constructor's body runs, and
    // selecting the first goods needs it.
    void build(int listType, const char* priceKey = "cities.battle.text84") {
        // If the score is 0, it may not have arrived yet. The server sends it together with this ranking.
        if (score() == 0) send(Packet_C2S_CityDefenseBattleLoadWeekCreditRank());
        keepText(addAmount("cities.battle.text83", 200, Yellow), [] { return to_str(score()); });
        addTextBtn(add(this, make<MyMenuNotPass>()), {0, "c48", "cities.battle.text85", {700, 30}, Straw, 16}, [this] {
            // Until goods are selected, the button does nothing.
            if (m_chosen) buy(m_chosen);
        });
        addSprite(this, "UI/a/a200.png", {12, 56}, BottomLeft);
        const auto goods = CCDataTools::getCityBattleExItems(listType);
        const auto fill = [&](IconGrid& grid) {
            // Goods without a picture get a cell too, though a hidden one. The cell's index must
            // stay equal to the index in `goods`, which the selection below relies on.
            for (const CCXMLData& one : goods) {
                const std::string picture = pictureOf(one);
                const auto icon = [&] {
                    return picture.empty() ? make<CCSprite>() : CCReourceManager::spriteWithFile(picture, "d756.png");
                };
                CCMenuItem* cell = grid.addCell(icon(), icon());
                const float width = cell->getContentSize().width;
                // Both kinds of pictures end up 72 wide: 96 * 0.75 and 80 * 0.9.
                cell->setScale(width == LargeGoodsIcon ? 0.75f : width == SmallGoodsIcon ? 0.9f : 1);
                show(cell, !picture.empty());
            }
        };
        const IconGrid::Place place{
            .view = {24, 66, 590, 340}, .columns = 7, .cell = {85, 85}, .anchor = TopLeft, .first = CCPoint{9, 25}};
        // The callback holds its own copy of the goods, because the local list ends with this
        // method.
        m_grid = IconGrid::replace(nullptr, this, place, fill, [this, goods](int index) {
            const CCNode* cell = m_grid->cellAt(index);
            CCNode* frame = cell->getChildren().back();
            // The frame shrinks with its cell. For a large picture it appears at 1.2 * 0.75 = 0.9,
            // the same as 1 * 0.9 for a small one.
            frame->setScale(cell->getContentSize().width == LargeGoodsIcon ? 1.2f : 1);
            showGoods(m_chosen = goods[size_t(index)]);
        });
        // This must follow the assignment of `m_grid`, which the callback uses. If the first cell
        // is hidden, nothing is selected and the price stays "00".
        if (m_grid->size() > 0 && m_grid->cellAt(0)->isVisible()) m_grid->choose(0);
        // The text is worked out again from the current selection and score, so the callback for a
        // selection doesn't have to update it.
        keepText(addAmount(priceKey, 450, {0, 255, 204}), [this] { return m_chosen ? priceOf(m_chosen) : "00"; });
    }

    bool refusesPrice(int price) const {
        // A score equal to the price is enough. The message appears here, so callers just return.
        if (score() < price) refuse("cities.battle.text87");
        return score() < price;
    }
    void askHowMany(const ExchangeOffer& offer, std::function<void(int lots)> chosen) {
        // The dialog belongs to the scene and can outlive this tab. The weak pointer stops
        // `chosen`, which uses the tab, from running after that.
        addToScene(make<CCExchangeDialog>(offer,
                                          [tab = Weak<CCNode>(this), chosen](int lots) {
                                              if (tab) chosen(lots);
                                          }),
                   61);
    }
    // `gain` returns the text that the player sees, or an empty text if the server has refused.
    void exchange(const auto& message, uint32_t reply, std::function<std::string()> gain) {
        // `gain` runs when the reply has come, so it must read the result from the shared state at
        // that time and hold copies of everything else it needs.
        request(message, {reply}, [gain] {
            if (const std::string text = gain(); !text.empty()) toast(text);
        });
    }
    static std::string received(bool isDone, const std::string& name) {
        return isDone ? game_str("cities.battle.text88", name) : "";
    }

private:
    // Returns the label for the amount. The caption on the left doesn't change.
    CCLabel* addAmount(const char* key, float x, ccColor3B color) {
        CCSprite* plate = addSprite(this, "UI/a/a154.png", {x, 30});
        addLabel(plate, game_str(key), {40, middle(plate).y}, Straw);
        return addLabel(plate, "", {128, middle(plate).y}, color);
    }

    static inline const CityBattleExchangeTab* s_shown = nullptr;
    IconGrid* m_grid = nullptr;
    CCXMLData m_chosen;
};

class CCityBattleEqDialog : public CityBattleExchangeTab {
public:
    CCityBattleEqDialog() {
        // The card is set up before `build`, which already shows the first item on it.
        m_card->setIsShopUse(true);
        build(1);
    }

private:
    void showGoods(const CCXMLData& item) override { m_card->showItem({.itemId = item.number("ident"), .level = 0}); }
    std::string priceOf(const CCXMLData& item) const override { return item.text("cost"); }
    void buy(const CCXMLData& item) override {
        // Both checks come before the question, so the player isn't asked about a purchase that
        // would be refused at once.
        if (refusesPrice(item.number("cost"))) return;
        if (isStoreFull()) return refuse("cities.battle.text89");
        const auto agreed = [this, item] {
            exchange(Packet_C2S_BuyEquipment{uint32_t(item.number("ident"))}, S_2_C_BUY_EQUIPMENT, [] {
                const auto& reply = G::buyEquipment;
                // Both fields must be 0 for a success. The name comes from the item in the reply,
                // not from the present selection.
                return received(reply.result == 0 && reply.state == 0,
                                CCDataTools::getItemInfo(int(reply.itemId)).text("name"));
            });
        };
        ask(agreed, 61)->setStr(game_str("cities.battle.text86", item.text("cost"), item.text("name")));
    }

    ItemInfoPanel* const m_card = add(this, make<ItemInfoPanel>(), GoodsCardAt);
};

class CCityBattleResourceDialog : public CityBattleExchangeTab {
public:
    CCityBattleResourceDialog() { build(2, "cities.battle.text94"); }

private:
    static constexpr int Prestige = 4;
    static ExchangeOffer offerOf(const CCXMLData& goods) {
        // With a value above 1, a lot costs one point and holds that many pieces: at value 50, a
        // score of 30 buys 30 lots, or 1500 pieces. Otherwise a lot is one piece for the given
        // price: at price 20, a score of 90 buys 4.
        const int value = goods.number("value");
        ExchangeOffer offer{"cities.battle.text95", goods.text("label"), value > 1 ? 1 : goods.number("price"),
                            std::max(1, value)};
        // Only this resource has an upper limit, 3000000. With 500000 in hand, the room is
        // 2500000. The conversion to a signed type keeps the subtraction from wrapping around.
        if (goods.number("refId") == Prestige && value > 1)
            offer.room = 3000000 - int64_t(CCDataTools::getCostValueByCostType(Prestige));
        return offer;
    }
    std::string pictureOf(const CCXMLData& goods) const override {
        return CCDataTools::getRewardInfo(goods.number("refId")).text("icon1");
    }
    void showGoods(const CCXMLData& goods) override {
        m_card->showRes(goods.number("refId"), goods.text("price") + ":" + goods.text("value"));
    }
    // Instead of a price, this tab shows the amount that the player's whole score can buy.
    std::string priceOf(const CCXMLData& goods) const override {
        const ExchangeOffer offer = offerOf(goods);
        return to_str(offer.lotsFor(score()) * offer.quantity);
    }
    void buy(const CCXMLData& goods) override {
        const int type = goods.number("refId");
        // This is stricter than the limit in `offerOf`. A purchase can start only with 999999 or
        // less, so the dialog gets a room of at least 2000001.
        if (type == Prestige && CCDataTools::getCostValueByCostType(Prestige) > 999999)
            return refuse("cities.battle.text150");
        if (refusesPrice(goods.number("price"))) return;
        const ExchangeOffer offer = offerOf(goods);
        // The number comes first, then a question with the total. The tabs for etchings and famous
        // items send the request right after the number.
        askHowMany(offer, [this, offer, type](int lots) {
            ask([this, offer, type, lots] { order(offer, type, lots); }, 61)->setStr(offer.summary(lots));
        });
    }
    void order(const ExchangeOffer& offer, int type, int lots) {
        // The request carries the points to spend, not the number of lots: 4 lots at 20 points are
        // sent as 80.
        exchange(Packet_C2S_CityDefenseBattleExchangeResource{uint32_t(lots * offer.price), uint8_t(type)},
                 S_2_C_CITY_DEFENSE_BATTLE_EXCHANGE_RESOURCE_RES, [offer] {
                     const auto& reply = G::s_cityBattleResourceRes;
                     if (reply.result != 0) return std::string();
                     // Turns the score in the reply back into pieces with the same offer. At one
                     // point per lot of 50, a score of 30 is shown as 1500.
                     return game_str("cities.battle.text97", CCDataTools::getRewardInfoName(reply.goodsType),
                                     offer.lotsFor(reply.score) * offer.quantity);
                 });
    }

    CCEXInfoPanel* const m_card = add(this, make<CCEXInfoPanel>("cities.battle.text80"), GoodsCardAt);
};

class CCityBattleEtch : public CityBattleExchangeTab {
public:
    CCityBattleEtch() { build(3); }

private:
    std::string pictureOf(const CCXMLData& goods) const override {
        // The id and the quality together select the etching, here as well as on the card and in
        // the request.
        return inImages(CCDataTools::getEtchXmlInfo(goods.number("refId"), goods.number("quality")).text("icon"),
                        "Image/Item/");
    }
    void showGoods(const CCXMLData& goods) override {
        m_card->showEtchInfo(goods.number("refId"), goods.number("quality"));
    }
    std::string priceOf(const CCXMLData& goods) const override { return goods.text("price"); }
    void buy(const CCXMLData& goods) override {
        // The quantity keeps its default of 1 and there is no room, so only the score limits the
        // number.
        const ExchangeOffer offer{"cities.battle.exchange.etach", goods.text("label"), goods.number("price")};
        if (refusesPrice(offer.price)) return;
        askHowMany(offer, [this, offer, goods](int lots) {
            exchange(
                Packet_C2S_CityDefenseBattleExchangeEtched{uint32_t(lots * offer.price), uint8_t(goods.number("refId")),
                                                           uint8_t(goods.number("quality"))},
                S_2_C_CITY_DEFENSE_BATTLE_EXCHANGE_ETCHED_RES,
                [offer] { return received(G::s_cityBattleExEtchSuc.result == 0, offer.name); });
        });
    }

    CCEtchInfoPanel* const m_card = add(this, make<CCEtchInfoPanel>(), GoodsCardAt);
};

class CCityBattleMP : public CityBattleExchangeTab {
public:
    CCityBattleMP() { build(4); }

private:
    void showGoods(const CCXMLData& famous) override { m_card->showMingPin(famous); }
    std::string priceOf(const CCXMLData& famous) const override { return famous.text("needScore"); }
    void buy(const CCXMLData& famous) override {
        // As with etchings, a lot is one piece and has no upper limit besides the score.
        const ExchangeOffer offer{"cities.battle.exchange.famous", famous.text("name"), famous.number("needScore")};
        if (refusesPrice(offer.price)) return;
        askHowMany(offer, [this, offer, famous](int lots) {
            // Uses the same message and reply as the resources, but also sends the id of the item.
            // The success text takes the name from the offer, since the type alone doesn't tell
            // which item it was.
            exchange(
                Packet_C2S_CityDefenseBattleExchangeResource{
                    uint32_t(lots * offer.price), uint8_t(famous.number("type")), uint32_t(famous.number("ident"))},
                S_2_C_CITY_DEFENSE_BATTLE_EXCHANGE_RESOURCE_RES,
                [offer] { return received(G::s_cityBattleResourceRes.result == 0, offer.name); });
        });
    }

    CCEXInfoPanel* const m_card = add(this, make<CCEXInfoPanel>("cities.battle.text117"), GoodsCardAt);
};

// Connects the tab ids with the classes above. A new kind of goods needs a line here as well as
// its own class.
static const DialogTab<CCityBattleEqDialog> NAMELESS{Tab::ExchangeEquipment};
static const DialogTab<CCityBattleResourceDialog> NAMELESS{Tab::ExchangeResources};
static const DialogTab<CCityBattleEtch> NAMELESS{Tab::ExchangeEtchings};
static const DialogTab<CCityBattleMP> NAMELESS{Tab::ExchangeFamousItems};
