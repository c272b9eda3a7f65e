/*
 * Lets the player view, wear, take off and buy shapes for his city. `m_shapes` collects what is
 * known of each shape by its ident: `listOwned` adds ownership and expiry, `readPrices` the
 * event's prices and rewards. The two replies may come in either order, as each fills only its own
 * fields. The list is created once the owned shapes are known, and a tap on it calls `updateInfo`,
 * which redraws the right side for `m_shown`. Wearing and buying end there too, so that the
 * buttons match the new state.
 */
#include "features/area/CCCityShapeChange.h"

#include <json/value.h>

#include "config/lookups/worldMap.h"
#include "config/numberedKey.h"
#include "engine/Json.h"
#include "net/messages/activities.h"
#include "net/messages/character.h"
#include "net/messages/events.h"
#include "state/Activity.h"
#include "state/area.h"
#include "state/CCDataUitls.h"
#include "state/event_details.h"
#include "state/events.h"
#include "state/presentation.h"
#include "ui/CCDialogViewUiExt.h"
#include "ui/CCOKDialog.h"

using namespace Protocol;

static const Opens<CCCityShapeChange> NAMELESS{[] { addToScene(make<CCCityShapeChange>(), 200); }};

namespace {
// Tags of the three buttons, which `OnClick` tells apart.
enum ShapeButton { PutShapeOn = 1, TakeShapeOff, BuyShape };
constexpr int ShapeForSale = 4;  // value of "type" in the table of shapes
}  // namespace

// The list of shapes. Each item's tag is the shape's ident, so a tap can go straight to
// `updateInfo` of the owner. The chosen item is disabled, which marks it and prevents a second
// tap.
class CCShapeList : public CCDialogViewUiExt {
public:
    CCShapeList(CCCityShapeChange* owner, int worn) : CCDialogViewUiExt(0, 0), m_owner(owner), m_worn(worn) {}

    CCSize OnInit() override {
        auto shapes = CCDataTools::getCityShapes();
        // Without the event, only the first six shapes of the table are offered.
        if (!G::s_cityShapeActivityState && shapes.size() > 6) shapes.resize(6);
        m_menu = add(m_content, make<MyMenu>());
        int cell = 0;
        // Goes backwards, so the last shape of the table comes first. Three items fill a row: cell
        // 4 is in column 1 of row 1, at {250, -180}.
        for (auto shape = shapes.rbegin(); shape != shapes.rend(); ++shape, ++cell) {
            const CCPoint at{float(90 + 160 * (cell % 3)), float(-180 * (cell / 3))};
            CCNode* item =
                addTextBtn(m_menu, {shape->number("ident"), {"c271_1.png", "c271_2.png", "c271_2.png"}, "", at});
            item->setAnchorPoint(TopMiddle);
            addPicture(item, "Image/AreaMap2/" + shape->text("file") + "_1.png",
                       {.scale = 0.7f, .at = middle(item) + CCPoint{0, 20}});
            addLabel(item, shape->text("name"), {middle(item).x, 18}, {255, 255, 152}, 18);
        }
        // Selects the shape the player wears. If he wears none, or it isn't in the list, nothing
        // is selected and the right side stays without buttons.
        if (m_menu->getChildByTag(m_worn)) OnClick(m_worn);
        // Rounds the number of rows up: 6 cells give 8 / 3 = 2 rows and a height of 360, 7 cells
        // give 3 rows and 540.
        return {470, float(180 * ((cell + 2) / 3))};
    }

private:
    void OnClick(int ident) override {
        // `m_chosen` is null until the first choice. `ident` must belong to an item in the list,
        // because the result of the search is used unchecked.
        if (m_chosen) m_chosen->setEnabled(true);
        m_chosen = static_cast<CCMenuItem*>(m_menu->getChildByTag(ident));
        m_chosen->setEnabled(false);
        m_owner->updateInfo(ident);
    }

    CCCityShapeChange* const m_owner;
    const int m_worn;
    CCMenu* m_menu = nullptr;
    CCMenuItem* m_chosen = nullptr;
};

CCCityShapeChange::CCCityShapeChange() {
    addSprite(this, "UI/a/a114.png", {400, 240});
    addPicture(this, "UI/a/a514.png", {.at = CCPoint{270, 220}, .placeholder = ""});
    addPicture(this, "UI/a/a515.png", {.at = CCPoint{640, 220}, .placeholder = ""});
    addPicture(this, "UI/a/a516.png", {.at = CCPoint{640, 243}, .placeholder = ""});
    addLabel(this, game_str("city.shape.text1"), {400, 443}, Straw, 24);
    addLabel(this, game_str("city.shape.text2"), {270, 403}, Cream);
    addLabel(this, game_str("city.shape.text3"), {640, 403}, Cream);
    m_status = addLabel(this, "", {640, 365}, {102, 255, 255}, 18);
    m_description = addMultiLineLabel(this, "", {210, 0}, {535, 340}, Yellow, AlignLeft, 18, TopLeft);
    m_timeHeading = addLabel(this, game_str("city.shape.text11"), {535, 183}, Cream, AlignLeft);
    m_time = addLabel(this, "", {535, 163}, Cream, AlignLeft);
    addLabel(this, game_str("city.shape.text4"), {535, 145}, Cream, AlignLeft);
    m_cost = addLabel(this, "", {535, 125}, Cream, AlignLeft);
    auto* menu = add(this, make<MyMenuNotPass>(), {}, 1000);
    addTextBtn(menu, {0, "c52", "", {769, 449}}, {this, &Dialog::menuCloseCallback});
    // The three buttons lie on the same spot, and `updateInfo` shows one at a time. They stay
    // hidden until a shape is selected.
    m_putOn = addTextBtn(menu, {PutShapeOn, {"c47", 3}, "city.shape.text7", {640, 60}, Cream});
    m_takeOff = addTextBtn(menu, {TakeShapeOff, {"c47", 3}, "city.shape.text8", {640, 60}, Cream});
    m_buy = addTextBtn(menu, {BuyShape, {"c47", 3}, "city.shape.text9", {640, 60}, Cream});
    for (CCMenuItem* button : {m_putOn, m_takeOff, m_buy}) show(button, false);
    m_timeHeading->setVisible(false);

    if (G::s_cityShapeActivityState) {
        // The reply counts only if its type is that of the city shapes. If it is already loaded,
        // no new request is sent.
        const auto areKnown = [] { return G::s_cityShapeActivityInfo.type == Activity::CityShapes; };
        if (!areKnown()) send(Packet_C2S_ActivityInfo{Activity::CityShapes});
        when(areKnown, &CCCityShapeChange::readPrices, Quietly);
    }
    request(Packet_C2S_CitySkinInfo(), {S_2_C_CITY_SKIN_INFO}, &CCCityShapeChange::listOwned);
}

// Reads the event's offers. Example: {"7": {"cost_gold": 100, "keep_time": 604800, "1": 5000}}. "7" is the shape. A
// numbered entry is a reward: its type, and its amount or the item's id.
void CCCityShapeChange::readPrices() {
    const Json::Value offers = readJson(G::s_cityShapeActivityInfo.text.str());
    // If the text isn't a JSON object, no prices are stored, and `offerToBuy` does nothing for a
    // price of 0.
    if (!offers.isObject()) return;
    for (const std::string& ident : offers.getMemberNames()) {
        if (!offers[ident].isObject()) continue;
        CCCityShapeInfo& shape = m_shapes[atoi(ident.c_str())];
        for (const std::string& name : offers[ident].getMemberNames()) {
            const int32_t value = jsonNumber(offers[ident][name]);
            if (name == "cost_gold") {
                shape.price = value;
            } else if (name != "keep_time") {
                const Reward gift = CCDataTools::getRewardIconPathAndNameAndCount(atoi(name.c_str()), value);
                // Gathers all rewards in one string, in which ';' is the separator: `updateInfo`
                // turns it into line breaks, and `bought` splits there.
                shape.rewards += game_str("city.shape.text12", gift.name, gift.count);
            }
        }
    }
    // A shape may have been selected before the prices came. Draw it again with its price.
    if (m_shown) updateInfo(m_shown);
}

// Reads entries such as "3,7;1700000000": shape 3 is owned without an expiry, shape 7 until the
// given server time.
void CCCityShapeChange::listOwned() {
    for (const std::string& entry : CCDataTools::mySplitStr(G::s_citySkinInfo.owned, ",")) {
        const std::vector<int> numbers = CCDataTools::splitNumbers(entry, ';');
        if (numbers.empty()) continue;
        m_shapes[numbers[0]].isOwned = true;
        // Ignore an expiry in the past. Otherwise the dialog would reopen itself, again and again if the player uses
        // this shape.
        if (numbers.size() == 2 && numbers[1] >= CCDataUitls::serverTime()) m_shapes[numbers[0]].expiry = numbers[1];
    }
    // Set this before creating the list, which gets it as the shape to select.
    m_worn = int(G::s_citySkinInfo.worn);
    addList(make<CCShapeList>(this, m_worn), {40, 43}, {470, 335});
}

// Also stores `ident` as `m_shown`, on which the timer, wearing and buying rely. The index creates
// an empty entry for a shape that no reply has mentioned, so it counts as not owned and without a
// price.
void CCCityShapeChange::updateInfo(int ident) {
    const CCCityShapeInfo& shape = m_shapes[m_shown = ident];
    CCXMLData row;
    for (const CCXMLData& one : CCDataTools::getCityShapes())
        if (one.number("ident") == ident) row = one;
    const bool isSold = row.number("type") == ShapeForSale;
    std::string rewards = "\n" + shape.rewards;
    std::ranges::replace(rewards, ';', '\n');
    m_status->setString(game_str(shape.isOwned ? "city.shape.text6" : "city.shape.text5"));
    m_description->setString(isSold ? game_str("city.shape.text10", rewards) : row.text("explain"));
    m_description->setColor(isSold ? Cream : Yellow);
    m_cost->setString(isSold ? game_str("city.shape.text13", shape.price)
                             : game_str(numberedKey("city.shape.text.id%d", ident)));

    show(m_takeOff, shape.isOwned && ident == m_worn);
    show(m_buy, !shape.isOwned && isSold);
    // Depends on the two lines above. The button remains for a shape that is owned but not worn,
    // and, disabled, for one that is neither owned nor for sale.
    m_putOn->setVisible(!m_takeOff->isVisible() && !m_buy->isVisible());
    m_putOn->setEnabled(shape.isOwned && ident != m_worn);

    // Only a bought shape with a known expiry has a countdown; 0 means that there is none.
    const bool runs = shape.isOwned && isSold && shape.expiry;
    m_timeHeading->setVisible(runs);
    m_time->setVisible(runs);
    if (!runs) return unschedule(&CCCityShapeChange::updateTimer);
    schedule(&CCCityShapeChange::updateTimer, 1);
    showTime();
}

int64_t CCCityShapeChange::timeLeft() { return m_shapes[m_shown].expiry - CCDataUitls::serverTime(); }
// A negative rest is shown as 0.
void CCCityShapeChange::showTime() {
    m_time->setString(CCDataUitls::getTimeHourStr(int32_t(std::max<int64_t>(0, timeLeft()))));
}
// At exactly 0 the time is still shown. One second later, at -1, a new dialog replaces this one
// and asks the server again what the player owns.
void CCCityShapeChange::updateTimer(float) {
    if (timeLeft() >= 0) return showTime();
    addToScene(make<CCCityShapeChange>(), 200);
    removeFromParent();
}

void CCCityShapeChange::OnClick(int tag) {
    if (tag == BuyShape) return offerToBuy();
    // Shape 0 stands for no special shape, so taking one off is sent as wearing 0.
    wear(tag == PutShapeOn ? m_shown : 0);
}

void CCCityShapeChange::wear(int ident) {
    request(Packet_C2S_CitySkinSelect{uint32_t(ident)}, {S_2_C_CITY_SKIN_SELECT}, [this] {
        m_worn = int(G::s_citySkinInfo.worn);  // the server keeps the former shape if the new one has expired
        updateInfo(m_shown);
    });
}

void CCCityShapeChange::offerToBuy() {
    const int64_t price = m_shapes[m_shown].price;
    if (price == 0) return;  // the event's prices haven't arrived yet, or don't include this shape
    // Gold equal to the price is enough.
    if (G::charInfo.gold < price) return refuse("dialog.ancientCity.text67");
    const auto buy = [this] {
        request(Packet_C2S_CitySkinCost{uint32_t(m_shown)}, {S_2_C_CITY_SKIN_ADD}, &CCCityShapeChange::bought);
    };
    // The price is passed on as a function too, so that it can be read again from `m_shapes` while
    // the question is open.
    ask(buy, 1024)
        ->setStr2(game_str("city.shape.text14", price))
        ->whilePriced([this] { return m_shapes[m_shown].price; }, {this, &CCCityShapeChange::offerToBuy});
}
// Takes the shape from the reply and not from `m_shown`, because the player may have selected
// another one in the meantime. The purchase alone doesn't change `m_worn`, so the put-on button
// appears next.
void CCCityShapeChange::bought() {
    CCCityShapeInfo& shape = m_shapes[int(G::s_citySkinAdd.shape)];
    shape.isOwned = true;
    shape.expiry = G::s_citySkinAdd.expiry;
    toast(game_str("city.shape.text15"));
    for (const std::string& reward : CCDataTools::mySplitStr(shape.rewards, ";"))
        if (!reward.empty()) toast(game_str("city.shape.text16", reward));
    // Redraws the selected shape, which replaces the buy button if it is the one just bought.
    updateInfo(m_shown);
}
