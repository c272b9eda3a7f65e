/*
 * Asks for a number of orders in an amount box, describes the current choice in a line of text,
 * and passes the confirmed number to the activity dialog. The template holds this common course.
 * The two dialogs supply the start value and the limits through its constructor, and the text and
 * the final action through `summary` and `confirmed`.
 */
#include "features/battle_activities/special_battle/OrderCountDialogs.h"

#include "features/battle_activities/special_battle/CCSpecialBattleActivityDialog.h"
#include "features/battle_activities/special_battle/SpecialBattle.h"
#include "net/messages/events.h"
#include "state/event_states.h"
#include "ui/AmountBox.h"
#include "ui/keepText.h"

template <class T>
void OrderCountDialog<T>::OnInit() {
    this->PauseOpener();
    // The callback uses `m_box`, which is set only when `addAmountBox` returns, so it must not run
    // before that.
    m_box = addAmountBox(*this, {.most = m_most, .check = AmountInput::AfterTyping, .minusStopsAt = m_minusStopsAt},
                         [this](int count) {
                             m_count = count;
                             m_box->sure->setEnabled(count != 0);
                         });
    m_box->forSouls();
    keepText(this->addLabel(m_box->panel, "", {middle(m_box->panel).x, 112}, White, 18),
             [this] { return summary(m_count); });
    // If the player can't pay for an order, the limit is 0. `setFreely` ignores this limit. Otherwise the OK button
    // would be disabled, and the player wouldn't be told that he lacks gold.
    m_box->setFreely(m_count);
}
template <class T>
void OrderCountDialog<T>::OnClick(int) {
    const int count = m_box->value();
    // Zero orders can't be confirmed, and the dialog stays open.
    if (count == 0) return;
    if (auto* activity = CCSpecialBattleActivityDialog::pThis) confirmed(*activity, count);
    this->Close();
}
// The template's methods are defined in this source file, so other files can't instantiate them. A
// further dialog of this kind needs its own line here.
template class OrderCountDialog<CCSpecialBattleActivityBuyOrderDialog>;
template class OrderCountDialog<CCSpecialBattleAutoBattleDialog>;

// The limit is worked out once, when the dialog is created. The count starts at 1 even if that
// limit is 0.
CCSpecialBattleActivityBuyOrderDialog::CCSpecialBattleActivityBuyOrderDialog()
    : OrderCountDialog(1, 0, SpecialBattle::getMaxOrders()) {}
std::string CCSpecialBattleActivityBuyOrderDialog::summary(int count) const {
    return game_str("dialog.specialBattle.text9", SpecialBattle::getCostGoldByTotalNum(count), count);
}
void CCSpecialBattleActivityBuyOrderDialog::confirmed(CCSpecialBattleActivityDialog& activity, int count) {
    // The price is worked out anew for the confirmed count, with the same function as in the
    // summary.
    activity.sendBuyOrderMsg(count, SpecialBattle::getCostGoldByTotalNum(count));
}

static int ordersHeld() { return G::g_activityRotaryDrawThirdLoad.unopened; }

CCSpecialBattleAutoBattleDialog::CCSpecialBattleAutoBattleDialog() : OrderCountDialog(ordersHeld(), 1, ordersHeld()) {}
std::string CCSpecialBattleAutoBattleDialog::summary(int count) const {
    return game_str("dialog.specialBattle.text11", count);
}
void CCSpecialBattleAutoBattleDialog::confirmed(CCSpecialBattleActivityDialog& activity, int count) {
    activity.beginBattle(count);
}
