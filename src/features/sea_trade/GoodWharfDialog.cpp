/*
 * Fills the holds of a ship from two sources, the goods for sale in a scrolling list and the
 * products of the player's workshop, and sends the result to the server as a voyage. A touch is
 * recorded when it begins, becomes a drag once it has moved far enough, and changes `m_cargo` when
 * it ends. The cards hold no data of their own except a tag, so they are rebuilt from `m_cargo`
 * after a change. The workshop's products appear only after the server has answered the request
 * that the constructor sends.
 */
#include "features/sea_trade/GoodWharfDialog.h"

#include <cmath>

#include "engine/CCAction.h"
#include "engine/Notifications.h"
#include "features/assistant/AssistantChoices.h"
#include "features/sea_trade/Cargo.h"
#include "features/sea_trade/SeaList.h"
#include "net/messages/character.h"
#include "state/economy.h"
#include "state/rewards.h"
#include "state/sea_trade.h"
#include "ui/CCOKDialog.h"
#include "ui/Dialog.h"

using namespace Protocol;

static const Opens<GoodWharfDialog> NAMELESS;

namespace {
// The holds form a column with the first at the top: index 0 is at y = 300, index 3 at y = 120.
// The area that `ccTouchEnded` treats as the ship has to enclose these places.
CCPoint placeOfHold(size_t index) { return {517, 300 - 60 * float(index)}; }
// `at` is a position on the screen. It is converted into the space of `cards`, in which the
// bounding boxes are given, so the search also works in a page that has been scrolled.
int cardAt(const CCNode* cards, CCPoint at) {
    for (const CCNode* card : cards->getChildren())
        if (card->boundingBox().contains(cards->convertToNodeSpace(at))) return card->getTag();
    return -1;
}
std::string amountOf(const CCXMLData& goods, const char* type, const char* value) {
    return CCDataTools::getRewardInfo(goods.number(type)).text("name") + "*" + goods.text(value);
}
}  // namespace

GoodWharfDialog::GoodWharfDialog() : m_cargo(G::buildingLevel(Building::TradingHouse)) {
    CCSprite* back = addSprite(this, "UI/a/a136.png", {400, 240});
    addSprite(back, "UI/a/a450.png", middle(back) - CCPoint{0, 20});
    m_tip = addSpriteFrame(this, "d769.png", {500, 40}, Middle, 100);
    m_tip->setVisible(false);
    auto* menu = add(this, make<MyMenuNotPass>(), {}, 10);
    addTextBtn(menu, {0, "c52", "", {730, 440}}, [this] { menuCloseCallback(); });
    addTextBtn(menu, {1, "c47", "seatrade.sail", {680, 250}, Yellow}, [this] { sail(false); });
    addTextBtn(menu, {2, "c47", "seatrade.windsail", {680, 330}, Yellow},
               [this] { m_box = ask([this] { sail(true); })->setStr2(game_str("seatrade.costgold")); });
    addPlate(this, "d817.png", {240, 390}, game_str("seatrade.zuofanggood"), Yellow);
    addPlate(this, "d817.png", {240, 220}, game_str("seatrade.caigougood"), Yellow);
    addPlate(this, "d817.png", {530, 350}, game_str("seatrade.chauncang"), Yellow);
    addLabel(this, game_str("seatrade.matouhead"), {400, 440}, Yellow, 20);
    m_products = add(this, make<CCNode>());
    m_holds = add(this, make<CCNode>());
    const int count = int(m_cargo.forSale.size());
    // Two cards share a column. Five goods need (5 + 1) / 2 = 3 columns, so the content is 510
    // wide.
    m_list =
        make<SeaList>(CCRect{75, 60, 340, 135}, CCSize{170 * float((count + 1) / 2), 135}, CCScrollView::Horizontal);
    addChild(m_list);
    // Even indices go to the upper row, odd ones below them. Index 3 is in the second column at x
    // = 170, y = 65.
    for (int k = 0; k < count; ++k)
        addCard(m_list->page, k, 1, {170 * float(k / 2), k % 2 ? 65.f : 130.f})->setAnchorPoint(TopLeft);

    // Reset the flag before the request. Otherwise a reply from an earlier visit would satisfy the
    // condition at once, and old stocks would be shown.
    G::isLoadWorkShop = false;
    send(Packet_C2S_WorkShopInfo());
    when([] { return G::isLoadWorkShop; },
         [this] {
             // `products` has four elements, so higher types are skipped.
             for (const WorkShopItemInfo& item : G::workShopInfo.items)
                 if (item.type < 4) m_cargo.products[item.type] = {item.stock, item.price};
             showCargo();
         },
         Quietly);
    // Close the dialog whenever the ship has left, even if the assistant or an earlier request has started the voyage.
    const auto sailed = [this] {
        if (G::getTradeStartRet == 0) leave();
    };
    await({S_2_C_SEA_TRADE_START}, sailed, EachTime);
}
// Makes a card for either kind of goods. Below 100, the number selects a row of `forSale`. From
// 100 on, `row` stays empty and the type selects the icon, name and price: 102 gives type 2,
// "seatrade.salt". The number also becomes the tag, by which `cardAt` finds the goods again.
CCSprite* GoodWharfDialog::addCard(CCNode* parent, int goods, int units, CCPoint at) {
    static constexpr const char* icons[] = {"Image/Item/SP002.jpg", "Image/Item/SP004.jpg", "Image/Item/SP001.jpg",
                                            "Image/Item/SP003.jpg"};
    const int type = goods - Cargo::Workshop;
    const CCXMLData row = type < 0 ? m_cargo.forSale[goods] : CCXMLData();
    CCSprite* card = addSprite(parent, "UI/a/a451.png", at, Middle, 100);
    card->setTag(goods);
    addPicture(card, row ? "Image/" + row.text("icon") : icons[type], {.scale = 0.5f, .at = CCPoint{32, 30}});
    addLabel(card, (row ? row.text("name") : game_str(Cargo::workshopNames[type])) + "*" + to_str(units), {60, 50},
             Cream)
        ->setAnchorPoint(TopLeft);
    addLabel(card,
             row ? amountOf(row, "costType", "costValue")
                 : game_str("seatrade.money") + "*" + to_str(m_cargo.products[type].price),
             {60, 30}, Straw)
        ->setAnchorPoint(TopLeft);
    return card;
}
void GoodWharfDialog::showCargo() {
    m_products->removeAllChildren();
    m_holds->removeAllChildren();
    for (int type = 0; type < 4; ++type)
        if (const int stock = m_cargo.products[type].stock; stock > 0)
            addCard(m_products, Cargo::Workshop + type, stock, {type % 2 ? 328.f : 157.f, type < 2 ? 335.f : 275.f});
    // Here the tag is the index of the hold instead of the goods. The children are in the same
    // order as `holds`, and `unload` and `ccTouchBegan` rely on that.
    for (size_t i = 0; i < m_cargo.holds.size(); ++i)
        addCard(m_holds, m_cargo.holds[i].goods, m_cargo.holds[i].units, placeOfHold(i))->setTag(int(i));
}
void GoodWharfDialog::loaded(const char* refusal) {
    if (refusal) refuse(refusal);
    showCargo();
}
// `showCargo` puts the cards at their final places at once. If a hold has disappeared, the cards
// behind it are set back by one place and then slide up. When hold 1 of 4 becomes empty, the new
// cards 1 and 2 start at places 2 and 3.
void GoodWharfDialog::unload(size_t hold, int units) {
    const size_t before = m_cargo.holds.size();
    m_cargo.unload(hold, units);
    showCargo();
    if (m_cargo.holds.size() == before) return;
    for (size_t i = hold; i + 1 < before; ++i) {
        m_holds->getChildren()[i]->setPosition(placeOfHold(i + 1));
        m_holds->getChildren()[i]->runAction(Do::moveTo(0.2f, placeOfHold(i)));
    }
}

bool GoodWharfDialog::ccTouchBegan(CCTouch* touch) {
    letGo();
    m_downAt = touch->getLocation();
    // Cards that have been scrolled out of sight still have a bounding box. So the list is
    // searched only if the touch is in its view.
    m_goods = m_list->isTouchInView() ? cardAt(m_list->page, m_downAt) : cardAt(m_products, m_downAt);
    if (m_goods >= 0) {
        const CCXMLData row = m_goods < Cargo::Workshop ? m_cargo.forSale[m_goods] : CCXMLData();
        const std::string text = row ? game_str("seatrade.cost") + amountOf(row, "costType", "costValue") +
                                           game_str("seatrade.buy") + "," + game_str("seatrade.text") +
                                           amountOf(row, "toType", "toValue")
                                     : game_str("seatrade.arricgeget");
        m_tip->removeAllChildren();
        addMultiLineLabel(m_tip, text, {130, 0}, middle(m_tip) - CCPoint{0, 5}, White, AlignCentre, row ? 14 : 16);
        m_tip->setVisible(true);
    }
    m_hold = cardAt(m_holds, m_downAt);
    // When a hold becomes empty, those below it move up. Ignore touches on a hold until it has stopped. Otherwise a
    // double tap could unload two of them.
    if (m_hold >= 0 && m_holds->getChildren()[m_hold]->getPosition().y < placeOfHold(m_hold).y - 1) m_hold = -1;
    // A hold takes precedence. Its goods replace what was found above, so that a drag can show the
    // right card.
    if (m_hold >= 0) m_goods = m_cargo.holds[m_hold].goods;
    return true;
}
void GoodWharfDialog::ccTouchMoved(CCTouch* touch) {
    // The distance is measured from where the touch began, so a slow drag counts as much as a
    // quick one.
    const CCPoint way = convertToNodeSpace(touch->getLocation()) - convertToNodeSpace(m_downAt);
    const bool isListed = m_hold < 0 && m_goods < Cargo::Workshop, isFar = std::abs(way.y) >= 16;
    // In the list, a sideways movement scrolls. So only an upward or downward one drags the goods out.
    if (m_goods >= 0 && !m_dragged && (isListed ? isFar && std::abs(way.x) < 15 : isFar || std::abs(way.x) >= 16)) {
        m_list->forgetTouches();
        // The card shows what is being moved: a single unit from the list, but the whole content
        // of a hold or the whole stock of a product.
        m_dragged = addCard(this, m_goods,
                            isListed      ? 1
                            : m_hold >= 0 ? m_cargo.holds[m_hold].units
                                          : m_cargo.products[m_goods - Cargo::Workshop].stock,
                            {});
        m_dragged->setOpacity(100);
    }
    if (m_dragged) m_dragged->setPosition(convertToNodeSpace(touch->getLocation() - CCPoint{75, 60}));
}
void GoodWharfDialog::ccTouchEnded(CCTouch* touch) {
    const CCPoint at = convertToNodeSpace(touch->getLocation());
    const bool wasDragged = m_dragged, isOnShip = at.x > 435 && at.x < 600 && at.y > 100 && at.y < 325;
    // Copy these before `letGo` resets them. The callbacks below also run later, when the members
    // may belong to another touch.
    const int goods = m_goods, hold = m_hold;
    letGo();
    if (!wasDragged) {
        if (goods < 0 || touch->isDrag()) return;
        Notifications::shared().post(Notifications::TapTaken);
        // A tap moves goods without a question: one unit out of a hold, or more of the goods into
        // the ship.
        hold >= 0 ? unload(hold, 1) : loaded(m_cargo.increase(goods));
    } else if (hold >= 0) {
        // A hold that is dropped on the ship again stays as it is.
        if (!isOnShip) askHowMany(m_cargo.holds[hold].units, [=, this](int units) { unload(hold, units); });
    } else if (isOnShip) {
        if (m_cargo.holds.size() == Cargo::Holds) return loaded("seatrade.outofship");
        askHowMany(m_cargo.mostToLoad(goods), [=, this](int units) { loaded(m_cargo.load(goods, units)); });
    }
}
void GoodWharfDialog::askHowMany(int most, Callback<int> then) {
    m_box = addToScene(make<CCAssistantShipDialog>(most, most, std::move(then)), 56);
}
void GoodWharfDialog::letGo() {
    discard(m_dragged);
    m_goods = m_hold = -1;
}

// The question was added to the scene, not to this dialog, so it must be removed separately. Its
// callback uses this dialog.
void GoodWharfDialog::leave() {
    discard(m_box);
    menuCloseCallback();
}
void GoodWharfDialog::sail(bool withWind) {
    if (m_cargo.holds.empty()) return refuse("seatrade.nogoods");
    if (withWind && G::charInfo.gold < 5) return refuse("seatrade.nogoldenleft");
    // One voyage at a time: a further tap does nothing while the reply is awaited.
    if (isAsking(S_2_C_SEA_TRADE_START)) return;
    Packet_C2S_SeaTradeStart start{uint16_t(G::portId), withWind, {}};
    // The numbers of the goods have a meaning only in this dialog, so they are translated into the
    // server's ids.
    for (const auto& [goods, units] : m_cargo.holds) start.goods.push_back({m_cargo.idOf(goods), uint32_t(units)});
    request(start, {S_2_C_SEA_TRADE_START}, &GoodWharfDialog::leave, Quietly);
}
