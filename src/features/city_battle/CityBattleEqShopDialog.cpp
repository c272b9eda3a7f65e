/*
 * Shows the item in the tapped slot beside the shop's offers, and turns the selected one into a
 * sale, an improvement, a purchase or an exchange. `build` creates all nodes from the items that
 * the player holds and selects a button, which fills the card. The main button then works out the
 * kind of deal and asks for consent before the menu layer sends a request. When the held items
 * change, the dialog is built again, and an open question about the old items loses its effect.
 */
#include "features/city_battle/CityBattleEqShopDialog.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "config/lookups/battleMaps.h"
#include "config/lookups/entries.h"
#include "config/lookups/types.h"
#include "features/city_battle/CityBattle.h"
#include "features/city_battle/CityBattleMenuLayer.h"
#include "state/city_battle.h"
#include "ui/CCOKDialog.h"
#include "ui/colorOfQuality.h"
#include "ui/FetchedPictures.h"

using CCDataTools::getCityBattleItem;

// Returns a copy, so that callers can keep it and later compare it with the current items.
static std::vector<uint8_t> heldItems() { return G::s_cityBattleField.items; }
// Selling an item returns four fifths of what its present level and all lower levels cost together. The last digit of
// its id is its level.
static int sellPriceOf(int itemId) {
    // For item 23 the loop adds the costs of 21, 22 and 23. If they are 100, 200 and 300, the
    // result is 600 * 4 / 5 = 480. The multiplication comes first, so only the final result is
    // rounded down. For id 0 the loop doesn't run and the result is 0.
    int paid = 0;
    for (int id = itemId / 10 * 10 + 1; id <= itemId; ++id) paid += getCityBattleItem(id).number("cost");
    return paid * 4 / 5;
}
// Returns the player's item whose next level is `itemId`, 0 for none.
static int heldLevelBelow(int itemId) {
    // The match can be in any slot, not just in the one that the player has tapped.
    for (int held : G::s_cityBattleField.items)
        if (getCityBattleItem(held).number("nextId") == itemId) return held;
    return 0;
}
// Returns the item of this type that the shop offers, or 0. This is the next level of the player's item. If he has no
// such item, or if its level is the highest, this is the first level.
static int offerOfType(int type) {
    for (int held : G::s_cityBattleField.items) {
        const CCXMLData item = getCityBattleItem(held);
        if (item.number("type") != type) continue;
        // The value -1 marks the highest level. The search then goes on below for the first level,
        // so the player can buy a second item of this type.
        if (item.number("nextId") == -1) break;
        return item.number("nextId") > 0 ? getCityBattleItem(item.number("nextId")).number("ident") : 0;
    }
    const auto items = CCDataTools::getCityBattleItemsByType(type);
    for (const CCXMLData& item : items) {
        // The first level is the item that no other item of the type names as its next. In a chain
        // 11, 12, 13 this is 11, whatever the order of the list.
        const auto leadsToIt = [&](const CCXMLData& other) { return other.number("nextId") == item.number("ident"); };
        if (std::ranges::none_of(items, leadsToIt)) return item.number("ident");
    }
    return 0;
}

CityBattleEqShopDialog::CityBattleEqShopDialog(int heldItemId, CityBattleMenuLayer* menuLayer)
    : m_heldItemId(heldItemId), m_menuLayer(menuLayer) {
    buildWith({"UI/a/a{501,499}.png"}, {this, &CityBattleEqShopDialog::build}, [this] { giveUp(55); });
}

void CityBattleEqShopDialog::build() {
    // This also runs when the dialog is already on screen. The old selection frame goes with the
    // other children, so its pointer must be cleared before `select` tries to discard it.
    removeAllChildren();
    m_selection = nullptr;
    // Remembers the selection across the rebuild, while the field starts again at 0.
    const int chosen = std::exchange(m_selectedItemId, 0);
    addSprite(this, "UI/a/a499.png", {400, 240});
    CCSprite* card = addSprite(this, "UI/a/a501.png", {375, 131}, BottomLeft);
    m_iconFrame = addSprite(card, "UI/a/a113.png", {middle(card).x, 160});
    for (int row = 0; row < 3; ++row) {
        const float y = float(90 - 33 * row);
        m_rowBars[row] = addSprite(card, "UI/a/a147.png", {middle(card).x, y});
        // The label of the last row stays in `m_actionLabel` after the loop. It starts empty, and
        // `showSelected` fills it. The labels of the first two rows keep their fixed captions.
        m_actionLabel = addLabel(card, row < 2 ? game_str(CityBattle::numberedKey(41 + row)) : "", {45, y});
    }
    auto* menu = add(this, make<MyMenuNotPass>());
    m_buttonLabel = getTextBtnLabel(addTextBtn(menu, {0, "c48", "cities.battle.text28", {640, 230}},
                                               {this, &CityBattleEqShopDialog::itemOpCallback}));
    addTextBtn(menu, {0, "c47", "cities.battle.text29", {640, 170}},
               {this, &CityBattleEqShopDialog::menuCloseCallback});

    if (getCityBattleItem(m_heldItemId)) select(addItem(menu, m_heldItemId, {640, 300}));
    // `place` counts only the types with an offer, so a missing type leaves no gap. Place 4 is at
    // x = 150 + 1 * 90 = 240 and y = 290 - 1 * 95 = 195.
    for (int type = 1, place = 0; type <= 6; ++type) {
        const int offer = offerOfType(type);
        if (!offer) continue;
        CCNode* button = addItem(menu, offer, {float(150 + place % 3 * 90), float(290 - place / 3 * 95)});
        // With an empty slot there is no held item to select, so the offer of the first type is
        // selected.
        if (type == 1 && !m_heldItemId) select(button);
        ++place;
    }
    // This comes last, so the player's earlier choice wins over the default one. If the item has
    // no button any more, the default stays.
    if (CCNode* again = chosen ? menu->getChildByTag(chosen) : nullptr) select(again);
    // Each build takes a new copy of the items to compare with. Without it, the condition would
    // stay true after the first change.
    when([before = heldItems()] { return heldItems() != before; }, &CityBattleEqShopDialog::heldItemsChanged, Quietly);
}
// The automatic play can also buy or improve items while the shop is open.
void CityBattleEqShopDialog::heldItemsChanged() {
    const auto holds = [](int id) { return std::ranges::count(heldItems(), id) > 0; };
    // If the slot's item has been improved, the slot follows it to the next level: when 21 is gone
    // and 22 is held, the slot now means 22. Otherwise it counts as empty.
    if (!holds(m_heldItemId)) {
        const int next = getCityBattleItem(m_heldItemId).number("nextId");
        m_heldItemId = holds(next) ? next : 0;
    }
    build();
}
CCNode* CityBattleEqShopDialog::addItem(CCMenu* menu, int itemId, CCPoint at) {
    // The button needs two sprites, for its normal and its pressed state, because a node can have
    // only one parent.
    const auto icon = [&] { return makeIcon(getCityBattleItem(itemId)); };
    auto* button = add(
        menu, make<CCMenuItemSprite>(icon(), icon(), Callback<CCObject*>(this, &CityBattleEqShopDialog::select)), at);
    button->setScale(0.8f);
    // `select` reads the item's id from this tag, and `build` uses it to find the button again.
    button->setTag(itemId);
    return button;
}

void CityBattleEqShopDialog::select(CCObject* sender) {
    auto* button = static_cast<CCNode*>(sender);
    // Removes the frame from the button that was selected before.
    discard(m_selection);
    m_selection = addSpriteFrame(button, "d473.png", middle(button));
    m_selection->setScale(1.2f);
    m_selectedItemId = button->getTag();
    showSelected();
}
void CityBattleEqShopDialog::showSelected() {
    const int id = m_selectedItemId;
    const CCXMLData item = getCityBattleItem(id);
    const bool isHeld = id == m_heldItemId;
    m_iconFrame->removeAllChildren();
    // Clears the texts of the previous item. The action label survives, because it is a child of
    // the card and not of a bar.
    for (CCSprite* bar : m_rowBars) bar->removeAllChildren();
    const float y = middle(m_rowBars[0]).y;
    const std::string effect = CCDataTools::getEffectType(item.number("effectType")).text("display");
    // Rounds to the nearest whole number. A product just below one would otherwise show one
    // percent too little.
    const long percent = std::lrint(float(item.decimal("effectValue")) * 100);

    CityBattle::addItemIcon(m_iconFrame, id, {});
    // The last digit, the level, also serves as the quality that gives the name its color.
    addLabel(m_rowBars[0], item.text("name"), {135, y}, colorOfQuality(id % 10));
    addRow(m_rowBars[1], {{effect, Straw}, {"+" + to_str(percent) + "%", {255, 155, 0}}}, {90, y}, 16, 0);
    // For the item in the tapped slot this is the refund, for others the price.
    addLabel(m_rowBars[2], isHeld ? to_str(sellPriceOf(id)) : item.text("cost"), {isHeld ? 140.f : 135.f, y}, Yellow);
    for (CCLabel* label : {m_actionLabel, m_buttonLabel})
        label->setString(game_str(isHeld               ? "cities.battle.text43"
                                  : heldLevelBelow(id) ? "cities.battle.text45"
                                                       : "cities.battle.text44"));
}

void CityBattleEqShopDialog::itemOpCallback() {
    // The values are copied here, so the deal can't shift to another item if the selection changes
    // while the question is open.
    const int id = m_selectedItemId, slotted = m_heldItemId, below = heldLevelBelow(id);
    const CCXMLData item = getCityBattleItem(id), given = getCityBattleItem(slotted);
    if (!item) return;
    const std::string name = item.text("name");
    const int price = item.number("cost"), refund = sellPriceOf(slotted);
    // The order of the cases matters. The tapped item is sold, a higher level of any held item is
    // an improvement, and a new item goes into a free slot. Only when all slots are full is the
    // tapped item given in exchange.
    if (id == slotted) {
        // The first argument of `tradeItems` is the item to give away and the second the item to
        // get, with 0 for none.
        confirm([=](auto& menu) { menu.tradeItems(id, 0); })->setStr(game_str("cities.battle.text49", name, refund));
    } else if (below) {
        if (!CityBattle::refusesWithoutCoins(price))
            confirm([=](auto& menu) {
                // The request names the held item, not the level that it will reach.
                menu.upgradeItem(below);
            })->setStr(game_str("cities.battle.text48", price, name));
    } else if (G::s_cityBattleField.items.size() < CityBattle::ItemSlots) {
        if (!CityBattle::refusesWithoutCoins(price))
            confirm([=](auto& menu) { menu.tradeItems(0, id); })->setStr(game_str("cities.battle.text47", price, name));
    } else if (!CityBattle::refusesWithoutCoins(price - refund) && given) {
        confirm([=](auto& menu) {
            menu.tradeItems(slotted, id);
        })->setStr1(game_str("cities.battle.text127", given.text("name"), refund, price, name));
    }
}
// The caller sets the text of the returned question. The dialog closes after the deal, even if the
// menu layer is already gone. If the items have changed, it stays open.
CCOKDialog* CityBattleEqShopDialog::confirm(std::function<void(CityBattleMenuLayer&)> deal) {
    const auto agreed = [this, deal, before = heldItems()] {
        if (heldItems() != before) return;  // the items have changed since the question, so it no longer applies
        if (m_menuLayer) deal(*m_menuLayer.get());
        menuCloseCallback();
    };
    return ask(agreed, 50);
}
