/*
 * Lets the player choose a number of attacks, limited by what he can pay. `InitExplain` picks the
 * terms of the mode, creates the five labels of the explanation and returns the limit.
 * `UpdateExplain` then writes the cost and count for the chosen number and lines the labels up
 * again.
 */
#include "features/general_soul/CAutoAttackDialog.h"

#include "net/messages/character.h"
#include "ui/AmountBox.h"

int64_t prayerGold() { return G::s_getDiscountedValue(Discount::Prayer, 10); }

CAutoAttackDialog::CAutoAttackDialog(Callback<int> confirmed, AutoAttackMode mode, const std::string& title) {
    dimScreen(180);
    addLabel(this, title, {400, 362}, {241, 242, 146}, 13);
    addLabel(this, game_str("politics.autoattackprompt"), {400, 330}, Cream, 18);
    // Has to come before the amount box, which needs the limit and whose callback writes to the
    // labels created here.
    const int32_t most = InitExplain(mode);
    addAmountBox(*this, {.most = most}, {this, &CAutoAttackDialog::UpdateExplain}, std::move(confirmed))
        ->inKhaki()
        ->set(1);
}

int32_t CAutoAttackDialog::InitExplain(AutoAttackMode mode) {
    const auto& player = G::charInfo;
    // `mode` is the index, so the order has to match `AutoAttackMode`.
    const struct {
        int64_t stock, price, shownPrice;
        float x;
        ccColor3B color;
        const char *afterCost, *afterCount;
    } modes[] = {
        {player.souls, 100, 100, 300, {0, 204, 255}, "politics.autoattacktext1_1", "politics.autoattacktext1_2"},
        // The text shows the silver in units of 10,000.
        {player.silver, SacrificeSilver, 20, 200, Yellow, "politics.autoattacktext2_1", "politics.autoattacktext2_2"},
        {player.gold,
         prayerGold(),
         prayerGold(),
         200,
         {255, 102, 0},
         "politics.autoattacktext3_1",
         "politics.autoattacktext3_2"},
    };
    const auto& terms = modes[mode];
    // The limit uses `price`, the text `shownPrice`. With 1,000,000 silver, 1,000,000 / 200,000
    // allows 5 attacks, and the text then shows a cost of 5 * 20 = 100.
    m_costPerAttack = terms.shownPrice;
    // The null entries are the places of the two numbers, which get the color of the mode.
    const char* const keys[] = {"politics.autoattacktext", nullptr, terms.afterCost, nullptr, terms.afterCount};
    for (size_t i = 0; i < m_explanation.size(); ++i)
        m_explanation[i] = addLabel(this, keys[i] ? game_str(keys[i]) : "", {terms.x, 210},
                                    keys[i] ? Cream : terms.color, AlignLeft, 18);
    // A price of 0 would divide by zero, so it counts as 1. The upper bound keeps the result
    // within 32 bits.
    return int32_t(std::min<int64_t>(terms.stock / std::max<int64_t>(terms.price, 1), INT32_MAX));
}

void CAutoAttackDialog::UpdateExplain(int count) {
    m_explanation[1]->setString(to_str(count * m_costPerAttack));
    m_explanation[3]->setString(to_str(count));
    // The widths change with the digits, so each label is moved to the end of the one before it.
    // The first keeps its place.
    CCPoint at = m_explanation[0]->getPosition();
    for (CCLabel* label : m_explanation) {
        label->setPosition(at);
        at.x += label->getContentSize().width;
    }
}
