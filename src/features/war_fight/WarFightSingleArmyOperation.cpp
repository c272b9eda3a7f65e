#include "features/war_fight/WarFightSingleArmyOperation.h"

#include "ui/AmountBox.h"
#include "ui/CheckBox.h"

using namespace Protocol;
using namespace WarFight;

WarFightSingleArmyOperation::WarFightSingleArmyOperation(Purchase purchase, int32_t level)
    : m_purchase(purchase), m_level(level) {
    constexpr const char* titles[] = {"worldfight.label.text204", "worldfight.label.text199",
                                      "worldfight.label.text200"};
    AmountBox* box = addAmountBox(*this, {.least = 1, .most = maximum(), .check = AmountInput::EachFrame},
                                  {this, &WarFightSingleArmyOperation::showCost});
    m_count = box->titled(titles[purchase.kind], 290);
    m_count->addField(
        this, {.at = {165, 290}, .touchArea = {155, 262, 255, 55}, .anchor = LeftMiddle, .size = 28, .most = 10});
    m_goldToggle = addGoldToggle(*this, box->menu, {350, 210}, {this, &WarFightSingleArmyOperation::useGoldCallback});
    m_cost = addLabel(this, "", {400, 245}, Straw);
    if (!purchase.isReserve && m_count->most() == 0) useGoldCallback();
    m_count->set(1);
}
int32_t WarFightSingleArmyOperation::maximum() const {
    int32_t count = mostLevel(m_purchase.kind) - std::max(0, m_level);
    while (count > 0 && priceOf(m_purchase.kind, m_level, count, m_purchase.withGold) > purse(m_purchase.withGold))
        --count;
    return count;
}
void WarFightSingleArmyOperation::showCost(int count) {
    constexpr const char* keys[][2] = {{"worldfight.label.text207", "worldfight.label.text208"},
                                       {"worldfight.label.text202", "worldfight.label.text203"},
                                       {"worldfight.label.text205", "worldfight.label.text206"}};
    m_cost->setString(game_str(keys[m_purchase.kind][m_purchase.withGold],
                               priceOf(m_purchase.kind, m_level, count, m_purchase.withGold), count));
}
void WarFightSingleArmyOperation::useGoldCallback() {
    const bool withGold = !m_purchase.withGold;
    if (purse(withGold) < priceOf(m_purchase.kind, m_level, 1, withGold))
        return toast(game_str(m_purchase.kind == WinLevel ? "worldfight.label.text316" : "worldfight.label.text318"),
                     Yellow);
    tick(m_goldToggle, m_purchase.withGold = withGold);
    m_count->setMost(maximum());
    m_count->set(m_count->value());
}
void WarFightSingleArmyOperation::OnClick(int) {
    m_purchase.count = std::max(0, m_count->value());
    m_purchase.send(*this, [this] { removeFromParent(); });
}
