#include "features/lucky_draws/BoxCounts.h"

#include <algorithm>

#include "net/messages/character.h"
#include "state/lucky_draws.h"

BoxCountDialog::BoxCountDialog(const AmountInput::Rules& rules) {
    m_back = addSprite(this, "UI/a/a145.png", {400, 240}, Middle, 101);
    addSprite(m_back, "UI/a/a318.png", {150, 170}, Middle, 10);
    CCLabel* line = add(this, make<CCLabel>("", 18.f), {190, 218}, 110);
    line->setColor({0, 128, 0});
    line->setAnchorPoint(BottomLeft);
    m_amount = addAmountInput(this, rules, [this, line](int count) { line->setString(describe(count)); });
    auto* menu = add(this, make<MyMenu>(), {}, 102);
    m_amount->addSigns(menu);
    addTextBtn(menu, {-1, "c52", "", {650, 360}}, {this, &Dialog::menuCloseCallback});
    placeCaption(addTextBtn(menu, {-1, "c47", "seatrade.sure", {300, 180}, White}, [this] { makeSure(); }), {60, 27});
    placeCaption(
        addTextBtn(menu, {-1, "c47", "seatrade.nosure", {500, 180}, White}, {this, &Dialog::menuCloseCallback}),
        {60, 27});
}

CCBuyBox::CCBuyBox(uint32_t boughtBefore, Callback<int> buy)
    : BoxCountDialog({.most = 1, .check = AmountInput::EachFrame, .keepsTyped = true, .repeats = true}),
      m_boughtBefore(boughtBefore),
      m_buy(std::move(buy)),
      m_gold(G::charInfo.gold) {
    m_amount->addField(
        this, {.at = {168, 260}, .touchArea = {168, 265, 250, 35}, .anchor = BottomLeft, .size = 26, .most = 12},
        {198, 195, 117}, 110);
    m_amount->setMost(getMaxBox());
    m_amount->set(1);
    schedule(&CCBuyBox::followGold);
}
int64_t CCBuyBox::priceOf(int box) const {
    return std::min<int64_t>(G::costlimit, G::costgolden + (int64_t(m_boughtBefore) + box) * G::costgoldenincrease);
}
int64_t CCBuyBox::getTotalPrices(int count) const {
    int64_t total = 0;
    for (int box = 0; box < count; ++box) total += priceOf(box);
    return total;
}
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
std::string CCBuyBox::describe(int count) const { return game_str("lucydial.onekeybuy", getTotalPrices(count), count); }
void CCBuyBox::makeSure() {
    const int count = m_amount->value();
    if (getTotalPrices(count) > G::charInfo.gold) return refuse("lucydial.notenoughgold");
    if (count > 0) m_buy(count);
    removeFromParent();
}

CCAutoOpenBox::CCAutoOpenBox(int32_t unopened, Callback<int> start)
    : BoxCountDialog({.most = std::max(unopened, 0), .check = AmountInput::AfterTyping, .repeats = true}),
      m_start(std::move(start)) {
    m_amount->addField(m_back, {.at = {150, 170}, .touchArea = {50, 150, 250, 50}, .size = 26, .most = 10}, White, 11);
    m_amount->set(1);
}
std::string CCAutoOpenBox::describe(int count) const { return game_str("lucydial.autotip", count); }
void CCAutoOpenBox::makeSure() {
    if (const int count = m_amount->value()) m_start(count);
    removeFromParent();
}
