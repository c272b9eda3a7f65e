/*
 * Lets the player pick a quantity, describes the choice in a line of text and hands the number to
 * an `OnBuyOk` target. The amount input reports a quantity to `explain`, which words the price or
 * the question for the map that `toldMap` returns. Only Confirm calls the target, while either
 * button closes the dialog.
 */
#include "features/battle_activities/elite_campaign/CCMaxDailog.h"

#include "features/battle_activities/elite_campaign/EliteMaps.h"
#include "ui/AmountInput.h"

CCMaxDailog::CCMaxDailog(int maximum, const std::string& titleKey, OnBuyOk* target, Mode mode)
    : m_target(target), m_mode(mode) {
    addSprite(this, "UI/a/a145.png", {400, 240});
    CCMenu* menu = add(this, make<MyMenuNotPass>(), {}, 1);
    if (!titleKey.empty()) addLabel(this, game_str(titleKey), {400, 363});
    addTextBtn(menu, {Confirm, "c48", "dialog.appoint.autosell.text2", {300, 175}, White});
    addTextBtn(menu, {Cancel, "c47", "dialog.appoint.autosell.text10", {500, 175}, White});
    addSprite(this, "UI/a/a318.png", {300, 270});
    m_message = addLabel(this, "", {400, 220}, Yellow, 18);
    // `explain` writes to `m_message`, so the label has to exist before the input that calls it.
    m_amount = addAmountInput(this, {.most = std::max(maximum, 0), .minusStopsAt = 1}, {this, &CCMaxDailog::explain});
    m_amount->addField(this, {.at = {185, 270}, .touchArea = {141, 240, 250, 50}, .anchor = LeftMiddle});
    m_amount->addSteps(menu, {480, 270}, {550, 270});
    m_amount->addButton(menu, {AmountInput::Most, "c62", "dialog.supercampaign.text20", {630, 270}, White});
    m_amount->set(1);
}

void CCMaxDailog::explain(int quantity) {
    using namespace EliteMaps;
    if (m_mode == BuyingCards) m_message->setString(text(PriceLine, toldMap(), cardPrice() * quantity, quantity));
    if (m_mode == UsingCards) m_message->setString(text(DrawQuestion, toldMap(), quantity));
}
void CCMaxDailog::OnClick(int tag) {
    // `m_target` is weak, so Confirm merely closes the dialog once the target is gone.
    if (tag == Confirm && m_target) m_target->buy(m_amount->value());
    removeFromParent();
}
