/*
 * Asks for a number of boxes and passes it to a callback; no request is sent from here. The
 * purchase dialog adds up the rising prices to show the total and to find the highest affordable
 * count, and it follows changes of the player's gold while it is open.
 */
#include "features/lucky_draws/BoxCounts.h"

#include <algorithm>

#include "net/messages/character.h"
#include "state/lucky_draws.h"
#include "ui/AmountBox.h"

static CCLabel* addLine(Dialog* dialog) {
    CCLabel* line = dialog->addLabel(dialog, "", {190, 218}, {0, 128, 0}, 18);
    line->setAnchorPoint(BottomLeft);
    return line;
}

CCBuyBox::CCBuyBox(uint32_t boughtBefore, Callback<int> buy)
    : m_boughtBefore(boughtBefore), m_buy(std::move(buy)), m_gold(G::charInfo.gold) {
    const auto showPrice = [this, line = addLine(this)](int count) {
        line->setString(game_str("lucydial.onekeybuy", getTotalPrices(count), count));
    };
    const AmountInput::Rules rules{
        .most = getMaxBox(), .check = AmountInput::EachFrame, .keepsTyped = true, .repeats = true};
    m_amount = addAmountBox(*this, rules, showPrice)->inOldStyle(180);
    m_amount->set(1);
    schedule(&CCBuyBox::followGold);
}
// `box` counts from 0 within this purchase. With a base of 10, an increase of 2, a limit of 20 and
// 3 boxes bought before, the prices are 16, 18, 20 and then 20 for each further box.
int64_t CCBuyBox::priceOf(int box) const {
    return std::min<int64_t>(G::costlimit, G::costgolden + (int64_t(m_boughtBefore) + box) * G::costgoldenincrease);
}
int64_t CCBuyBox::getTotalPrices(int count) const {
    int64_t total = 0;
    for (int box = 0; box < count; ++box) total += priceOf(box);
    return total;
}
// Pays for one box after another until the rest is too small. With the prices 16, 18, 20 and 50
// gold, the result is 2. The cap of 60000 ends the loop even if boxes cost nothing.
int CCBuyBox::getMaxBox() const {
    int count = 0;
    for (int64_t gold = G::charInfo.gold; count < 60000 && priceOf(count) <= gold; ++count) gold -= priceOf(count);
    return count;
}
void CCBuyBox::followGold(float) {
    if (m_gold == G::charInfo.gold) return;
    m_gold = G::charInfo.gold;
    m_amount->setMost(getMaxBox());
    m_amount->set(m_amount->value());
}
void CCBuyBox::OnClick(int) {
    const int count = m_amount->value();
    // The dialog stays open here, so that the player can lower the count.
    if (getTotalPrices(count) > G::charInfo.gold) return refuse("lucydial.notenoughgold");
    if (count > 0) m_buy(count);
    removeFromParent();
}

CCAutoOpenBox::CCAutoOpenBox(int32_t unopened, Callback<int> start) {
    const auto showCount = [line = addLine(this)](int count) { line->setString(game_str("lucydial.autotip", count)); };
    const auto begin = [start](int count) {
        if (count) start(count);
    };
    const AmountInput::Rules rules{.most = std::max(unopened, 0), .check = AmountInput::AfterTyping, .repeats = true};
    addAmountBox(*this, rules, showCount, begin)->inOldStyle(180, AmountBox::WhiteField)->set(1);
}
