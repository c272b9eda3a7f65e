#include "features/general_soul/CCNewGeneralSoulInjectDialog.h"

#include "features/general_soul/CCNewGeneralSoulDialog.h"
#include "net/messages/character.h"
#include "ui/AmountInput.h"
#include "ui/rest.h"

void CCNewGeneralSoulInjectDialog::OnInit() {
    if (!CCNewGeneralSoulDialog::pThis) return Close();
    const SoulModel& model = CCNewGeneralSoulDialog::pThis->model;
    PauseOpener();

    CCSprite* panel = addSprite(this, "UI/a/a145.png", {400, 240});
    CCSprite* box = addSprite(this, "UI/a/a318.png", {300, 300});
    CCLabel* summary = addLabel(panel, "", {middle(panel).x, 112}, White, 18);
    CCMenu* menu = add(this, make<MyMenuNotPass>(), {}, 50);
    CCMenuItem* inject = addTextBtn(menu, {Inject, {"c47", 3}, "generalsoul.inject3", {300, 150}, White, 16});
    addTextBtn(menu, {Cancel, {"c47", 3}, "generalsoul.inject4", {500, 150}, White, 16});

    m_count = addAmountInput(this, {.most = most(), .step = 1000}, [summary, inject](int count) {
        summary->setString(game_str("generalsoul.inject2", SoulModel::SoulsEach * count, count));
        inject->setEnabled(count != 0);
        rest(inject, S_2_C_GENERAL_SOUL_EQUIP_INFO);
    });
    m_count->addField(box, {.at = {130, 27}, .touchArea = {0, 0, 260, 55}, .most = 500});
    m_count->addButton(menu, {AmountInput::Minus, "c63", "", {470, 300}}, "d386.png");
    m_count->addButton(menu, {AmountInput::Plus, "c63", "", {545, 300}}, "d388.png");
    m_count->addButton(menu, {AmountInput::Most, "c62", "generalsoul.inject1", {625, 300}, White, 16});
    m_count->set(model.lastInjected);
    m_inject = inject;
}
int32_t CCNewGeneralSoulInjectDialog::most() { return std::max(int32_t(G::charInfo.souls) / SoulModel::SoulsEach, 0); }
// The souls may have been spent though the answer was lost.
void CCNewGeneralSoulInjectDialog::OnTick() {
    if (!m_count) return;
    m_count->setMost(most());
    if (m_count->value() == 0) m_inject->setEnabled(false);
}

void CCNewGeneralSoulInjectDialog::OnClick(int tag) {
    if (tag == Cancel || !CCNewGeneralSoulDialog::pThis) return Close();
    const int count = m_count->value();
    if (count == 0) return;
    CCNewGeneralSoulDialog::pThis->inject(count);
    rest(m_inject, S_2_C_GENERAL_SOUL_EQUIP_INFO);
}
