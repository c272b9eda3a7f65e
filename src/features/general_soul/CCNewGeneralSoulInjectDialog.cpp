#include "features/general_soul/CCNewGeneralSoulInjectDialog.h"

#include "features/general_soul/CCNewGeneralSoulDialog.h"
#include "net/messages/character.h"
#include "ui/AmountBox.h"
#include "ui/disableUntilAnswered.h"

void CCNewGeneralSoulInjectDialog::OnInit() {
    if (!CCNewGeneralSoulDialog::pThis) return Close();
    const SoulModel& model = CCNewGeneralSoulDialog::pThis->model;
    PauseOpener();

    m_box = addAmountBox(*this, {.most = most(), .step = 1000}, {this, &CCNewGeneralSoulInjectDialog::show});
    m_box->forSouls();
    m_summary = addLabel(m_box->panel, "", {middle(m_box->panel).x, 112}, White, 18);
    m_box->set(model.lastInjected);
}
void CCNewGeneralSoulInjectDialog::show(int count) {
    m_summary->setString(game_str("generalsoul.inject2", SoulModel::SoulsEach * count, count));
    m_box->sure->setEnabled(count != 0);
    disableUntilAnswered(m_box->sure, S_2_C_GENERAL_SOUL_EQUIP_INFO);
}
int32_t CCNewGeneralSoulInjectDialog::most() { return int32_t(G::charInfo.souls / SoulModel::SoulsEach); }
// Updates the highest amount every second: the server may have taken soul points even if its answer got lost.
void CCNewGeneralSoulInjectDialog::OnTick() {
    if (!m_box) return;
    m_box->setMost(most());
    if (m_box->value() == 0) m_box->sure->setEnabled(false);
}

void CCNewGeneralSoulInjectDialog::OnClick(int) {
    if (!CCNewGeneralSoulDialog::pThis) return Close();
    const int count = m_box->value();
    if (count == 0) return;
    CCNewGeneralSoulDialog::pThis->inject(count);
    disableUntilAnswered(m_box->sure, S_2_C_GENERAL_SOUL_EQUIP_INFO);
}
