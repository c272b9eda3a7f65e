#include "features/battle_activities/special_battle/OrderCountDialogs.h"

#include "features/battle_activities/special_battle/CCSpecialBattleActivityDialog.h"
#include "features/battle_activities/special_battle/SpecialBattle.h"
#include "net/messages/events.h"
#include "state/event_states.h"
#include "ui/LiveText.h"
#include "ui/TextFieldTTFDefaultTest.h"
#include "ui/withIcon.h"

template <class T>
void OrderCountDialog<T>::OnInit() {
    this->PauseOpener();
    CCSprite* panel = addSprite(this, "UI/a/a145.png", {400, 240});
    CCSprite* box = addSprite(this, "UI/a/a318.png", {300, 300});
    m_field = addTextField(box, {.at = {130, 27}, .touchArea = {0, 0, 260, 55}, .most = 500, .digitsOnly = true},
                           [this](int typed) { setCount(typed < 0 ? m_count : std::min(typed, m_most)); });
    CCMenu* menu = add(this, make<MyMenuNotPass>(), {}, 50);
    withIcon(this->addTextBtn(menu, {Minus, "c63", "", {470, 300}}), "d386.png");
    withIcon(this->addTextBtn(menu, {Plus, "c63", "", {545, 300}}), "d388.png");
    this->addTextBtn(menu, {Most, "c62", "generalsoul.inject1", {625, 300}, White, 16});
    keepTrue(this->addLabel(panel, "", {middle(panel).x, 112}, White, 18), [this] { return summary(m_count); });
    m_confirm = this->addTextBtn(menu, {Confirm, {"c47", 3}, "generalsoul.inject3", {300, 150}, White, 16});
    this->addTextBtn(menu, {Cancel, {"c47", 3}, "generalsoul.inject4", {500, 150}, White, 16});
    setCount(m_count);
}
template <class T>
void OrderCountDialog<T>::setCount(int count) {
    m_count = count;
    m_field->setText(to_str(count));
    m_confirm->setEnabled(count != 0);
}
template <class T>
void OrderCountDialog<T>::OnClick(int tag) {
    m_field->getField()->detachFromKeyboard();  // what is typed counts
    if (tag == Confirm && m_count == 0) return;
    switch (tag) {
        case Plus: return setCount(m_count + (m_count < m_most));
        case Minus: return setCount(m_count - (m_count > m_minusStopsAt));
        case Most: return setCount(m_most);
    }
    if (auto* activity = CCSpecialBattleActivityDialog::pThis; activity && tag == Confirm)
        confirmed(*activity, m_count);
    this->Close();
}
template class OrderCountDialog<CCSpecialBattleActivityBuyOrderDialog>;
template class OrderCountDialog<CCSpecialBattleAutoBattleDialog>;

CCSpecialBattleActivityBuyOrderDialog::CCSpecialBattleActivityBuyOrderDialog()
    : OrderCountDialog(1, 0, SpecialBattle::getMaxOrders()) {}
std::string CCSpecialBattleActivityBuyOrderDialog::summary(int count) const {
    return game_str("dialog.specialBattle.text9", SpecialBattle::getCostGoldByTotalNum(count), count);
}
void CCSpecialBattleActivityBuyOrderDialog::confirmed(CCSpecialBattleActivityDialog& activity, int count) {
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
