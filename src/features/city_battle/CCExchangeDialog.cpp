#include "features/city_battle/CCExchangeDialog.h"

#include "features/city_battle/CityBattle.h"
#include "state/city_battle.h"
#include "ui/AmountInput.h"

CCExchangeDialog::CCExchangeDialog(ExchangeOffer offer, Callback<int> chosen)
    : m_offer(std::move(offer)), m_chosen(std::move(chosen)) {
    const CCSprite* back = addSprite(this, "UI/a/a145.png", {400, 240});
    auto* menu = add(this, make<MyMenuNotPass>(), {}, 10000);
    addTextBtn(menu, {0, "c47", "dialog.cg.text5", {480, 160}, White}, {this, &CCExchangeDialog::menuCloseCallback});
    addTextBtn(menu, {0, "c47", "dialog.cg.text4", {320, 160}, White}, {this, &CCExchangeDialog::agree});
    addLabel(this, game_str(m_offer.titleKey), {400, 228 + middle(back).y}, Straw, 14);
    addSprite(this, "UI/a/a318.png", {290, 280});
    CCLabel* summary = addLabel(this, "", {400, 220}, Cream, 18);

    // Plus stops short of the whole score.
    const int64_t score = G::s_cityBattleShowCredit.score;
    const int64_t byPlus =
        std::min(m_offer.lotsFor(score - 1), m_offer.room ? *m_offer.room / m_offer.quantity : score);
    m_lots = addAmountInput(this, {.least = 1, .most = int32_t(m_offer.lotsFor(score)), .plusStopsAt = int32_t(byPlus)},
                            [this, summary](int lots) { summary->setString(m_offer.summary(lots)); });
    m_lots->addField(
        this, {.at = {164, 280}, .touchArea = {160, 270, 270, 55}, .anchor = LeftMiddle, .size = 24, .most = 10});
    m_lots->addSteps(menu, {460, 280}, {535, 280});
    addTextBtn(menu, {0, "c62", "dialog.cg.text16", {620, 280}, White}, {this, &CCExchangeDialog::takeMost});
    m_lots->set(1);
    schedule(&CCExchangeDialog::followScore, 0.1f);
}

// What the last exchange has cost may be told only now.
void CCExchangeDialog::followScore(float) {
    m_lots->setMost(int32_t(m_offer.lotsFor(G::s_cityBattleShowCredit.score)));
}
// The last lot may be one that fits only in part.
void CCExchangeDialog::takeMost() { m_lots->set(m_offer.room ? *m_offer.room / m_offer.quantity + 1 : m_lots->most()); }
void CCExchangeDialog::agree() {
    const int lots = m_lots->value();
    menuCloseCallback();
    if (lots > 0) m_chosen(lots);
}
