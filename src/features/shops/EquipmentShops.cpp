// Two shops with fixed goods. One sells them for silver. The other sells a limited number for gold.
#include "config/lookups/entries.h"
#include "features/items/ItemInfoPanel.h"
#include "net/messages/character.h"
#include "state/items.h"
#include "state/PlayerQueries.h"
#include "state/shops.h"
#include "ui/CCDialogBase1.h"
#include "ui/CCDialogViewUiExt.h"
#include "ui/Numbers.h"
#include "web/CCReourceManager.h"

using namespace Protocol;

// Common part of both shops: an item card, a price plate and a buy button. A derived constructor
// adds the goods through addGood(). Tapping one leads to choose(), which sets m_item, and buy()
// works on that item. The virtual methods let a shop add its own refusals, numbers and reaction to
// the server's reply.
class EquipmentShop : public CCDialogBase1 {
public:
    // Adds an item to the grid. Selects it if its place is `m_lastPlace`.
    CCMenuItem* addGood(CCMenu* menu, int place, int itemId, const std::string& picture, CCPoint at, CCPoint anchor);

protected:
    EquipmentShop(int32_t& lastPlace, float priceX, const char* priceKey, ccColor3B priceColor);
    CCSprite* addPlateFor(const char* key, float x);

    // If the tapped item is in view, stores how far the list is scrolled, and returns true. Items that are scrolled out
    // of view also get taps.
    virtual bool saveListPosition() { return true; }
    virtual bool refusesPurchase() = 0;
    virtual void showNumbers() {}
    virtual void answered() {}
    uint32_t price() const { return uint32_t(m_item.number("cost")); }

    CCXMLData m_item;

private:
    void choose(CCMenuItem* button, int place);
    void buy();
    void bought();

    // Refers to a global that the derived shop passes in, so the selection outlasts the dialog and
    // is restored when the shop opens again.
    int32_t& m_lastPlace;
    ItemInfoPanel* m_card;
    CCLabel* m_price;
    CCNode* m_highlight = nullptr;
};

EquipmentShop::EquipmentShop(int32_t& lastPlace, float priceX, const char* priceKey, ccColor3B priceColor)
    : m_lastPlace(lastPlace) {
    addSprite(this, "UI/a/a200.png", {12, 60}, BottomLeft);
    // The card and the price label must exist before the first addGood(), because selecting the
    // remembered item writes to both.
    m_card = add(this, make<ItemInfoPanel>(), {632, 60});
    m_card->setIsShopUse(true);
    CCSprite* plate = addPlateFor(priceKey, priceX);
    m_price = addLabel(plate, "", middle(plate) + CCPoint{35, 0}, priceColor);
    addTextBtn(add(this, make<MyMenu>()), {0, "c47", "lk.gm", {713, 34}, {255, 255, 156}}, {this, &EquipmentShop::buy});
}
CCSprite* EquipmentShop::addPlateFor(const char* key, float x) {
    CCSprite* plate = addSprite(this, "UI/a/a129.png", {x, 25}, BottomLeft);
    addLabel(plate, game_str(key), middle(plate) - CCPoint{50, 0});
    return plate;
}
CCMenuItem* EquipmentShop::addGood(CCMenu* menu, int place, int itemId, const std::string& picture, CCPoint at,
                                   CCPoint anchor) {
    const auto look = [&] { return CCReourceManager::spriteWithFile(picture, "d756.png"); };
    auto* button = add(menu, make<CCMenuItemSprite>(look(), look(), nullptr), at, place);
    button->setCallback([this, button, place] {
        if (saveListPosition()) choose(button, place);
    });
    // choose() finds the item again through this tag.
    button->setTag(itemId);
    button->setScale(0.75f);
    button->setAnchorPoint(anchor);
    // Calls choose() directly and not through the button's callback. No tap has happened here, so
    // saveListPosition() has nothing to check or store.
    if (place == m_lastPlace) choose(button, place);
    return button;
}
void EquipmentShop::choose(CCMenuItem* button, int place) {
    discard(m_highlight);
    m_highlight = addSpriteFrame(button, "d473.png", middle(button));
    m_highlight->setScale(1.2f);
    m_lastPlace = place;
    // Must be set before showNumbers(), since the gold shop's version reads the ident and the
    // limit from it.
    m_item = CCDataTools::getItemInfo(button->getTag());
    m_card->updateLocalInfos(button->getTag());
    m_price->setString(m_item.text("cost"));
    showNumbers();
}
void EquipmentShop::buy() {
    if (isAsking(S_2_C_BUY_EQUIPMENT)) return toast(game_str("dialog.workshop.error2"), Yellow);
    // The empty check comes first, because refusesPurchase() reads the price from m_item.
    if (!m_item || refusesPurchase()) return;
    request(Packet_C2S_BuyEquipment{uint32_t(m_item.number("ident"))}, {S_2_C_BUY_EQUIPMENT}, &EquipmentShop::bought,
            Quietly);
}
// Calls answered() for failed purchases too, so that a shop can bring its numbers up to date in
// either case.
void EquipmentShop::bought() {
    answered();
    // Takes the item from the reply, because the player may have selected another one since the
    // order. If the id is unknown, no message appears.
    const CCXMLData item = CCDataTools::getItemInfo(int(G::buyEquipment.itemId));
    if (G::buyEquipment.result == 0 && G::buyEquipment.state == 0 && item)
        toast(game_str("lk.notice.buyOk1") + "[" + item.text("name") + "]" + game_str("lk.notice.buyOk2"));
}

// The shop for silver

class ShopList : public CCDialogViewUiExt {
public:
    explicit ShopList(EquipmentShop* shop) : m_shop(shop) {}
    CCSize OnInit() override {
        // Ranges of item ids, both ends included. Together they hold 50 items, which fill eight
        // rows of seven. At 90 per row this gives the height of 720 returned below, so a change
        // here must change that too.
        static constexpr std::pair<int, int> runs[] = {{1, 10},    {34, 43},   {67, 72},  {95, 100},
                                                       {123, 128}, {151, 156}, {179, 184}};
        auto* menu = add(m_content, make<MyMenu>());
        int place = 0;
        // The place runs on across the ranges: id 34 follows id 10 and gets place 10, which is
        // column 3 of row 1.
        for (const auto& [first, last] : runs)
            for (int id = first; id <= last; ++id, ++place)
                m_shop->addGood(menu, place, id, "Image/" + CCDataTools::getItemInfo(id).text("icon"),
                                {7 + 84 * float(place % 7), 25 - 90 * float(place / 7)}, TopLeft);
        return {600, 720};
    }

private:
    EquipmentShop* m_shop;
};

class CCShopDialog : public EquipmentShop {
public:
    CCShopDialog() : EquipmentShop(G::shopIndex, 215, "lk.xyyl", White) {
        m_list = addList(make<ShopList>(this), {12, 70}, {600, 339}, 1);
        // Scrolls back to where the list stood at the last accepted tap. On the first opening
        // there is no such point, and the list keeps its initial position.
        if (lastPoint) m_list->setContentOffset(*lastPoint);
    }

private:
    bool saveListPosition() override {
        if (m_list->isTouchInView()) lastPoint = m_list->getContentOffset();
        return m_list->isTouchInView();
    }
    // Tells the player the first reason that applies, a full store before a lack of silver. A null
    // refusal becomes false and lets the purchase go on.
    bool refusesPurchase() override {
        const char* refusal = isStoreFull()                  ? "lk.notice.error1"
                              : G::charInfo.silver < price() ? "lk.notice.error2"
                                                             : nullptr;
        if (refusal) refuse(refusal);
        return refusal;
    }

    // Static, so it survives closing the dialog. It is empty until an item in view has been
    // tapped.
    static inline std::optional<CCPoint> lastPoint;
    ShopList* m_list;
};
static const DialogTab<CCShopDialog> NAMELESS{Tab::Shop};

// The shop for gold

class CCMallDialog : public EquipmentShop {
public:
    CCMallDialog() : EquipmentShop(G::mallIndex, 300, "lk.xyjb", Yellow) {
        addLabel(this, game_str("lk.sx"), {560, 33}, White, 18)->setAnchorPoint(BottomLeft);
        CCSprite* plate = addPlateFor("lk.spsl", 100);
        // Must be made before the loop below: adding the remembered good selects it, and that
        // calls showNumbers(), which writes to this label.
        m_number = addNumber(plate, middle(plate) + CCPoint{35, 0});
        auto* menu = add(this, make<MyMenu>(), {12, 60});
        // The goods are the ids 185 to 204 in rows of six. Their pictures run from BW007 to BW026,
        // and the longer prefix for the first three places supplies the zero that one-digit
        // numbers need.
        for (int place = 0; place < 20; ++place)
            addGood(menu, place, 185 + place,
                    (place < 3 ? "Image/Item/BW00" : "Image/Item/BW0") + to_str(place + 7) + ".jpg",
                    {22 + 96 * float(place % 6), 267 - 85 * float(place / 6)}, BottomLeft);
        // The scheduled call comes a second later, so this one sends the first request at once.
        itemNumCheck(0);
        schedule(&CCMallDialog::itemNumCheck, 1);
    }

private:
    // Shows how many pieces the player can still buy, and requests the new numbers.
    void itemNumCheck(float) {
        // Shows what earlier replies have stored. The answer to the request below appears with the
        // next call, or when another item is chosen.
        showNumbers();
        send(Packet_C2S_LoadLimitEquipmentNum());
    }
    void showNumbers() override {
        // Before an item is selected there is no ident to look up, so the label stays as it is.
        if (m_item) m_number->setString(outOf(G::mallItemNums[m_item.number("ident")], m_item.number("qtyLimit")));
    }
    // Asks for the numbers right after a purchase reply instead of waiting for the next tick.
    void answered() override { itemNumCheck(0); }
    bool refusesPurchase() override {
        const char* refusal = G::charInfo.gold < price() ? "lk.error.text1"
                              : isStoreFull()            ? "lk.notice.error1"
                                                         : nullptr;
        if (refusal) tell(game_str(refusal), OneLine, 60);
        return refusal;
    }

    CCLabelBMFont* m_number;
};
static const Opens<CCMallDialog> NAMELESS;
