/*
 * Sells equipment for purple or orange jades, and exchanges purple jades for orange ones.
 * JadeBusiness builds the common frame, and the constructors of the two shops then add their
 * pieces, the first of which gets selected. A purchase uses the selected item: buy() checks the
 * store and the jades, the shop's own confirm() asks the player, and bought() reports the result.
 * The jade counts and the exchange rate are globals that the server's replies fill, so load() has
 * to bring them before the counters and the exchange can work.
 */
#include "features/shops/CCSuperBusinessDialog.h"

#include <algorithm>

#include "config/lookups/entries.h"
#include "config/lookups/types.h"
#include "features/handbook/CCMaterialExchangeDialog.h"
#include "features/items/ItemInfoPanel.h"
#include "net/messages/ancient_city.h"
#include "net/messages/character.h"
#include "net/messages/events.h"
#include "state/CCDataUitls.h"
#include "state/events.h"
#include "state/items.h"
#include "state/PlayerQueries.h"
#include "state/Reward.h"
#include "state/rewards.h"
#include "state/shops.h"
#include "state/smithy.h"
#include "ui/AmountBox.h"
#include "ui/CCNoticeLayer.h"
#include "ui/CCOKDialog.h"
#include "ui/disableUntilAnswered.h"
#include "ui/Numbers.h"
#include "ui/NumberTexts.h"
#include "web/CCReourceManager.h"

using namespace Protocol;

static constexpr CCPoint JadeToastPlace{360, 200};
// An item with another cost type than purple jade counts as one for orange jades throughout this
// code.
static bool costsPurple(const CCXMLData& item) { return item.number("costType") == Reward::PurpleJade; }

// Asks how many orange jades the player wants to get for purple ones.
class CCPurpleToOrangeDialog : public Dialog {
public:
    // The amount is limited to what the purple jades can pay for. With 25 purple jades and a rate
    // of 10, the most is 2, and the label shows a cost of 20.
    explicit CCPurpleToOrangeDialog(Callback<int> chosen) {
        const uint32_t rate = G::s_jadeInfo.exchangeScale;
        // A rate of 0 gives 0 instead of a division by zero. A negative count is raised to 0
        // first, since as an unsigned number it would become huge.
        const int32_t most = rate ? int32_t(uint32_t(std::max(G::clientPurpleNum, 0)) / rate) : 0;
        dimScreen(180);
        CCLabel* cost = addLabel(this, "", {210, 220}, Cream, AlignLeft, 18);
        // Hidden when the player can't pay for even one orange jade.
        cost->setVisible(most > 0);
        const auto showCost = [cost, rate](int count) {
            // Multiplies in 64 bits, so that a large count times the rate can't wrap.
            cost->setString(game_str("superbusiness.new.exchange", int64_t(count) * rate, count));
        };
        addAmountBox(*this, {.most = most}, showCost, std::move(chosen))->inKhaki()->set(1);
    }
};

JadeBusiness::JadeBusiness(const Style& style) {
    m_back = addSprite(this, style.background, {400, 240});
    m_panel = addSprite(m_back, "UI/a/a381.png", {10, 12}, BottomLeft);
    addSpriteFrame(m_back, style.title, {83, 222}, BottomLeft);
    CCSprite* box = addSprite(m_panel, "UI/a/a131.png", {385, style.descriptionY});
    addMultiLineLabel(box, game_str(style.description), {300, style.descriptionHeight}, middle(box), Cream, AlignLeft,
                      18);
    // Must come after m_panel exists and before load(), because showJades() writes to the labels
    // made here. The price labels are needed as soon as a derived constructor adds its first
    // piece.
    addCounters();
    m_menu = add(this, make<MyMenu>());
    m_buyButton =
        addTextBtn(m_menu, {1, "c48", "superbusiness.exchange", {515, 55}, Straw, 17}, {this, &JadeBusiness::buy});
    addTextBtn(m_menu, {2, "c48", "superbusiness.exchangegoods3", {190, 55}, Straw, 17},
               [this, z = style.exchangeOrder] {
                   // The amount dialog belongs to the scene and may outlive this one. The weak
                   // pointer turns a late choice into nothing instead of a call on a destroyed
                   // shop.
                   const auto chosen = [shop = Weak<JadeBusiness>(this)](int count) {
                       if (shop) shop->exchange(count);
                   };
                   const auto open = [chosen, z] { addToScene(make<CCPurpleToOrangeDialog>(chosen), z); };
                   // A rate of 0 means that it has not arrived yet. The amount dialog would then
                   // offer at most 0 jades.
                   const auto knowsRate = [] { return G::s_jadeInfo.exchangeScale > 0; };
                   if (knowsRate()) return open();
                   load();  // the first reply may have got lost, so ask again
                   // Opens the dialog once the rate is there, so the player needn't tap again.
                   when(knowsRate, open);
               });
    m_pieces = add(this, make<MyMenuNotPass>());
    m_card = add(this, make<ItemInfoPanel>(), {610, 25});
    m_card->setIsShopUse(true);
    addTextBtn(add(this, make<MyMenuNotPass>(), {}, 10000), {0, "c52", "", {769, 449}},
               {this, &Dialog::menuCloseCallback});
    load();
}
// Asks for the jade counts and the exchange rate together. When they are there, it fills the
// counters and keeps them up to date with later count packets. The constructor calls it, and the
// exchange button calls it again if the rate is still missing.
void JadeBusiness::load() {
    const auto loaded = [this] {
        showJades();
        await({S_2_C_SHOW_JADES_NUM}, &JadeBusiness::showJades, EachTime);
    };
    request(Packet_C2S_Show_jades_num(), {S_2_C_SHOW_JADES_NUM, S_2_C_EXCHANGE_JADE_INFO}, loaded, Quietly);
}
void JadeBusiness::addCounters() {
    constexpr ccColor3B purple{211, 99, 239};
    addLabel(m_panel, game_str("superbusiness.requirement"), {210, 76}, Cream, 17);
    CCSprite* prices = addSprite(m_panel, "UI/a/a129.png", {350, 76});
    const float y = middle(prices).y;
    addSpriteFrame(prices, "d753_1.png", {20, y});
    addSpriteFrame(prices, "d754_1.png", {100, y});
    m_purplePrice = addNumber(prices, {50, y}, Middle, purple);
    m_orangePrice = addNumber(prices, {135, y}, Middle, {255, 102, 0});
    // Puts the number directly behind its caption by measuring the caption's width, so a longer or
    // shorter translation moves the number along.
    const auto addCounter = [&](const char* frame, const char* key, float height, ccColor3B color) {
        addSpriteFrame(m_panel, frame, {255, height + 2});
        const CCLabel* caption = addLabel(m_panel, game_str(key), {270, height}, color, AlignLeft, 18);
        return addNumber(m_panel, {270 + caption->getContentSize().width, height}, LeftMiddle, color);
    };
    m_purple = addCounter("d753_2.png", "superbusiness.purple", 41, purple);
    m_orange = addCounter("d754_2.png", "superbusiness.orange", 16, {255, 102, 11});
}
void JadeBusiness::showJades() {
    m_purple->setString(to_str(G::clientPurpleNum));
    m_orange->setString(to_str(G::clientOrangeNum));
}

void JadeBusiness::addPiece(CCXMLData item, const std::string& picture, CCPoint at) {
    // Makes a new sprite per call, because the button needs one for its normal and one for its
    // pressed look, and a cocos2d node can have just one parent.
    const auto look = [&] { return CCReourceManager::spriteWithFile(picture, "d756.png"); };
    // Must be read before the button is added, as the button would then count as a child itself.
    // After removePieces() the next piece is the first again.
    const bool isFirst = m_pieces->getChildren().empty();
    auto* button = add(m_pieces, make<CCMenuItemSprite>(look(), look(), nullptr), at);
    button->setCallback([this, button, item] { choose(button, item); });
    button->setScale(0.65f);
    button->setAnchorPoint(BottomLeft);
    if (isFirst) choose(button, item);
}
// Destroys the highlight along with its button, which is why m_highlight is a weak pointer. m_item
// and the card keep the old item until addPiece() selects a new one.
void JadeBusiness::removePieces() { m_pieces->removeAllChildren(); }
// Makes the item the one that buy() offers. Its price goes under its own jade colour and the other
// colour shows 0, so a piece for 30 purple jades reads 30 and 0.
void JadeBusiness::choose(CCMenuItem* button, CCXMLData item) {
    discard(m_highlight);
    m_highlight = addSpriteFrame(button, "d750.png", middle(button));
    m_highlight->setScale(1.8f);
    m_item = item;
    m_card->updateLocalInfos(item.number("ident"));
    m_purplePrice->setString(costsPurple(item) ? item.text("cost") : "0");
    m_orangePrice->setString(costsPurple(item) ? "0" : item.text("cost"));
}

void JadeBusiness::buy() {
    if (!m_item) return;
    const auto refuse = [](const char* key) { toast(game_str(key), Red, JadeToastPlace); };
    const bool isPurple = costsPurple(m_item);
    const int cost = m_item.number("cost");
    if (isStoreFull()) return refuse("superbusiness.fullwarehouse");
    // Having exactly the price is enough: at a cost of 30, 30 jades pass and 29 are refused.
    if (cost > (isPurple ? G::clientPurpleNum : G::clientOrangeNum))
        return refuse(isPurple ? "superbusiness.purplelack" : "superbusiness.orangelack");
    const std::string jades = game_str(isPurple ? "superbusiness.exchangegoods1" : "superbusiness.exchangegoods2");
    // The callback keeps its own copy of the item, so the purchase is for the piece named in the
    // question even if m_item changes meanwhile.
    confirm(game_str("superbusiness.exchangegoods") + to_str(cost) + jades + "[" + m_item.text("name") + "]",
            [this, item = m_item] {
                request(
                    Packet_C2S_BuyEquipment{uint32_t(item.number("ident"))},
                    {S_2_C_BUY_EQUIPMENT, S_2_C_SHOW_JADES_NUM}, [this, item] { bought(item); }, Quietly);
                // Keeps a second tap from ordering again before the server has answered.
                disableUntilAnswered(m_buyButton, S_2_C_BUY_EQUIPMENT);
                // Asks for the new counts, which are one of the two replies that the request above
                // waits for before it calls bought().
                send(Packet_C2S_Show_jades_num());
            });
}
// Updates the counters even when the purchase failed. The success message needs both result and
// state to be 0.
void JadeBusiness::bought(CCXMLData item) {
    showJades();
    if (G::buyEquipment.result != 0 || G::buyEquipment.state != 0) return;
    CCNoticeLayer::sharedNoticeLayer()->showRoundMsg(
        "superbusiness.showsuccess", "superbusiness.showsuccess1", "[" + item.text("name") + "]", "0x33cc00",
        CCDataTools::getQualityColor(item.number("qualityType")), JadeToastPlace);
}
// A reply with the count 0 shows no message. This callback leaves the counters alone; they change
// when a count packet arrives.
void JadeBusiness::exchange(int count) {
    const auto exchanged = [] {
        if (G::s_jadeOrange.count == 0) return;
        CCNoticeLayer::sharedNoticeLayer()->showExchangeOrangeMsg(
            game_str("superbusiness.get"), game_str("superbusiness.exchangecount") + to_str(G::s_jadeOrange.count),
            "0x94cc8b", "0xd2c291", JadeToastPlace);
    };
    request(Packet_C2S_ExchangeJadeOrange{uint32_t(count)}, {S_2_C_EXCHANGE_JADE_ORANGE}, exchanged, Quietly);
}

// The merchant in the city

static const Opens<CCSuperBusinessDialog> NAMELESS;

CCSuperBusinessDialog::CCSuperBusinessDialog()
    : JadeBusiness({"UI/a/a811.png", "d755_2.png", "superbusiness.describe", 315, 93, 10010}) {
    constexpr ccColor3B tabColor{244, 244, 146};
    addTextBtn(m_menu, {666, "c201", "superbusiness.equipExchange", {90, 435}, tabColor, 20});
    addTextBtn(m_menu, {888, "c200", "superbusiness.materialExchange", {195, 435}, tabColor, 20}, [this] {
        // Opens the other dialog first. removeFromParent() comes last because it may destroy this
        // dialog, and with it the running callback.
        CCMaterialExchangeDialog::addDialogToScene();
        removeFromParent();
    });
    auto* types = add(this, make<MyMenuNotPass>());
    int row = 0;
    // The fourth button is for cloaks (type 5), the fifth for horses (type 4).
    for (const int type : {1, 2, 3, 5, 4, 6}) {
        // The picture follows the row and not the type: type 5 stands in row 3 and uses
        // d749_4.png.
        const std::string frame = "d749_" + to_str(row + 1) + ".png";
        CCMenuItem* button = addTextBtn(types, {type, {frame.c_str(), frame.c_str()}, "", {35, 331 - 61 * float(row)}});
        button->setCallback([this, button] { chooseType(button); });
        button->setAnchorPoint(BottomLeft);
        // Selects the first type so that the dialog opens with pieces in view. The increment sits
        // in the condition and so runs for every button.
        if (row++ == 0) chooseType(button);
    }
}
// The button's tag is the type to show. The mark can be a plain pointer, because the type buttons,
// unlike the pieces, are not removed while the dialog is open.
void CCSuperBusinessDialog::chooseType(CCMenuItem* button) {
    discard(m_typeMark);
    m_typeMark = addSpriteFrame(button, "d750.png", middle(button));
    removePieces();
    int place = 0;
    // The purple and orange lists share five places, purple first. With three matching purple
    // items and four orange ones, the last two orange ones are left out.
    for (const auto& items : {CCDataTools::getPurpleCostItems(), CCDataTools::getOrangeCostItems()})
        for (const CCXMLData& item : items)
            if (item.number("type") == button->getTag() && place < 5)
                addPiece(item, "Image/" + item.text("icon"), {125 + 90 * float(place++), 140});
}
void CCSuperBusinessDialog::confirm(const std::string& offer, Callback<> agreed) { ask(agreed)->setStr1(offer + "?"); }

// The pirate trader

class CPariteBusinessDialog : public JadeBusiness {
public:
    CPariteBusinessDialog() : JadeBusiness({"UI/a/a114.png", "d755_1.png", "paritebusiness.describe", 295, 60, 500}) {
        addSpriteFrame(m_panel, "d782.png", {5, 6}, BottomLeft, 1);
        addLabel(m_back, game_str("paritebusiness.title"), {middle(m_back).x, m_back->getContentSize().height - 25},
                 Straw, 20);
        int place = 0;
        for (const int id : {205, 206, 303, 304}) {
            // Pairs the four ids with the pictures BW027 to BW030 by their place in the list, not
            // by their id.
            addPiece(CCDataTools::getItemInfo(id), "Image/Item/BW0" + to_str(27 + place) + ".jpg",
                     {190 + 90 * float(place), 140});
            ++place;
        }
        m_countdown = addLabel(this, "", {400, 240}, Yellow, 20);
        schedule(&CPariteBusinessDialog::updateTime, 0.1f);
    }

private:
    void confirm(const std::string& offer, Callback<> agreed) override { ask(agreed, 50)->setStr(offer); }
    void updateTime(float) {
        // Stops at 0, so the countdown shows zeros after the end instead of negative parts.
        const int64_t left = std::max<int64_t>(G::pariteBusiness.endTime - CCDataUitls::serverTime(), 0);
        const auto part = [](int64_t number, const char* unit) { return twoDigits(number) + game_str(unit); };
        // Splits the seconds into parts: 93784 gives 1 day, 2 hours, 3 minutes and 4 seconds.
        m_countdown->setString(game_str("paritebusiness.time") + to_str(left / 86400) + game_str("paritebusiness.day") +
                               part(left / 3600 % 24, "paritebusiness.hour") +
                               part(left / 60 % 60, "paritebusiness.minute") +
                               part(left % 60, "paritebusiness.second"));
    }

    CCLabel* m_countdown;
};
static const Opens<CPariteBusinessDialog> NAMELESS;
