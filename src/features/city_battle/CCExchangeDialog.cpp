#include "features/city_battle/CCExchangeDialog.h"

#include "features/city_battle/CityBattle.h"
#include "state/city_battle.h"
#include "ui/AmountBox.h"

CCExchangeDialog::CCExchangeDialog(ExchangeOffer offer, Callback<int> chosen) : m_offer(std::move(offer)) {
    CCLabel* summary = addLabel(this, "", {400, 220}, Cream, 18);
    const auto summarize = [this, summary](int lots) { summary->setString(m_offer.summary(lots)); };
    const auto exchange = [chosen](int lots) {
        if (lots > 0) chosen(lots);
    };
    AmountInput::Rules rules{.least = 1};
    // The button "most" can select one more lot than the player has room for.
    if (m_offer.room) rules.mostStopsAt = int32_t(*m_offer.room / m_offer.quantity + 1);
    m_lots = addAmountBox(*this, rules, summarize, exchange)->titled(m_offer.titleKey, 280);
    m_lots->addField(
        this, {.at = {164, 280}, .touchArea = {160, 270, 270, 55}, .anchor = LeftMiddle, .size = 24, .most = 10});
    followScore();
    m_lots->set(1);
    schedule(&CCExchangeDialog::followScore, 0.1f);
}

// Updates the limits, because the score can change while the dialog is open. The plus button always leaves some of the
// score. To spend all of it, the player can type the number or press "most".
void CCExchangeDialog::followScore(float) {
    const int64_t score = G::s_cityBattleShowCredit.score;
    const int64_t byPlus =
        std::min(m_offer.lotsFor(score - 1), m_offer.room ? *m_offer.room / m_offer.quantity : score);
    m_lots->setMost(int32_t(m_offer.lotsFor(score)), int32_t(byPlus));
}
