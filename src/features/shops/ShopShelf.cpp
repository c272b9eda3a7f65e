/*
 * Shows a set of goods as buttons, with a card for the selected one and a countdown to the next
 * goods. fill() passes the server's entries through the caller's `describe` function and makes a
 * place for each good it gets back. A button's tag is its index in m_places, which OnClick() uses
 * to select it. The marks for ordered and sold goods live in those places, so a new fill() drops
 * them and restores just the sold ones from the entries.
 */
#include "features/shops/ShopShelf.h"

#include <algorithm>
#include <utility>

#include "config/lookups/harem.h"
#include "features/items/ItemInfoPanel.h"
#include "state/CCDataUitls.h"
#include "ui/RewardIcon.h"

ShopShelf::ShopShelf() {
    m_back = addSprite(this, "UI/a/a598.png", {323, 223}, Middle, 1);
    addLabel(m_back, game_str("dialog.shop.shopList"), {middle(m_back).x, 410}, Straw);
    m_countdown = addLabel(m_back, "", {middle(m_back).x, 385}, Straw, 18);
    m_menu = add(m_back, make<MyMenuNotPass>(), {}, 2);
    m_card = add(this, make<ItemInfoPanel>(), {632, 55});
    m_card->setIsShopUse(true);
    // The schedule first fires after a second, so the text is set once here.
    updateLeftTime(0);
    schedule(&ShopShelf::updateLeftTime, 1);
}

// At 13:00 the differences to 9:30 and 12:30 are negative, so the result is the 21600 seconds to
// 19:00. Exactly at one of the times it is 0. After 21:00 it counts to 9:30 of the next day. The
// times must stay in ascending order, as the first one not yet past is taken.
int ShopShelf::secondsToNextGoods() {
    const int64_t now = CCDataUitls::serverTime();
    const tm today = CCDataUitls::localDate(now);
    const auto until = [&](int hour, int minute, int days = 0) {
        const int day = today.tm_mday + days;
        return int(CCDataUitls::getTimeStampByDay(today.tm_year, today.tm_mon, day, hour, minute, 0) - now);
    };
    for (const int seconds : {until(9, 30), until(12, 30), until(19, 0), until(21, 0)})
        if (seconds >= 0) return seconds;
    return until(9, 30, 1);
}
void ShopShelf::updateLeftTime(float) {
    m_countdown->setString(game_str("dialog.shop.refreshTime", CCDataUitls::getTimeHourStr(secondsToNextGoods())));
}

void ShopShelf::fill(const std::vector<Protocol::ShopItemInfo>& entries, Describe describe) {
    // Remembers the ident and not the index, because the same item may stand elsewhere in the new
    // list. It must be read before the places are cleared.
    const int chosen = m_chosen < m_places.size() ? m_places[m_chosen].good.ident : -1;
    for (const Place& place : m_places) place.button->removeFromParent();
    m_places.clear();
    for (size_t i = 0; i < entries.size(); ++i) {
        const std::optional<Good> good = describe(entries[i]);
        if (!good) continue;
        // The position follows the entry's index, so a skipped entry leaves a gap. Entry 3 starts
        // the second row at x = 120, under entry 0.
        addGood(*good, i < 3 ? CCPoint{120 + 180 * float(i), 300} : CCPoint{180 * float(i) - 420, 150});
        if (entries[i].state == 1) markSold(good->ident);
    }
    // OnClick() first deselects the button at m_chosen, and an old index could lie beyond the end
    // of a shorter new list.
    m_chosen = 0;
    if (m_places.empty()) return;
    const auto kept = std::ranges::find(m_places, chosen, [](const Place& place) { return place.good.ident; });
    OnClick(kept == m_places.end() ? 0 : int(kept - m_places.begin()));
}
void ShopShelf::addGood(const Good& good, CCPoint at) {
    // The tag is the index that the good gets from the push_back below. It can be lower than the
    // entry's index if entries were skipped.
    CCMenuItem* button = addTextBtn(m_menu, {int(m_places.size()), good.looks, "", at});
    const CCPoint centre = middle(button);
    addRewardIcon(button, good.reward.icon, centre + CCPoint{0, 10}, 80);
    if (good.reward.count > 1)
        addLabel(button, game_str("dialog.shop.num", good.reward.count), centre + CCPoint{20, -20}, Straw);
    add(button, makeSprite(good.currency), {40, 20}, 1)->setScale(good.currencyScale);
    addLabel(button, to_str(good.price), {centre.x, 20}, good.priceColor, 14);
    m_places.push_back({good, button});
}
void ShopShelf::OnClick(int place) {
    m_places[m_chosen].button->unselected();
    m_chosen = size_t(place);
    m_places[m_chosen].button->selected();
    const Good& good = m_places[m_chosen].good;
    const Reward& reward = good.reward;
    if (reward.type == Reward::Item) return m_card->showItem({.itemId = reward.value, .attrValues = good.attrValues});
    const bool isPerson = reward.type == Reward::FamousPerson;
    m_card->showItem(
        reward.icon, reward.name,
        isPerson ? CCDataTools::getFamousProperty(reward.value).number("effect", good.number) : good.number, isPerson);
}

// Gives null for an empty shelf or a sold good. The pointer leads into m_places, so it must not be
// kept across a fill().
const ShopShelf::Good* ShopShelf::chosenForSale() const {
    if (m_chosen >= m_places.size()) return nullptr;
    const Place& place = m_places[m_chosen];
    return place.isSold ? nullptr : &place.good;
}
void ShopShelf::markOrdered(int ident) {
    for (Place& place : m_places)
        if (place.good.ident == ident) place.isOrdered = true;
}
void ShopShelf::markSold(int ident, bool isStamped) {
    // The exchange stands before the isStamped test, so a good counts as sold even without a
    // stamp. A repeated call finds it already sold and adds no second stamp.
    for (Place& place : m_places)
        if (place.good.ident == ident && !std::exchange(place.isSold, true) && isStamped)
            addSpriteFrame(place.button, "d915.png", middle(place.button) + CCPoint{-50, 40});
}
bool ShopShelf::isOrdered(int ident) const {
    return std::ranges::any_of(m_places,
                               [=](const Place& place) { return place.good.ident == ident && place.isOrdered; });
}
