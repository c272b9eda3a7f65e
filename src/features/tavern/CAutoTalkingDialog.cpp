/*
 * Lets the player pick a number of calls and explains their cost through UpdateExplain. The amount
 * box gets the callback that was passed to the constructor.
 */
#include "features/tavern/CAutoTalkingDialog.h"

#include "net/messages/character.h"
#include "ui/AmountBox.h"

CAutoTalkingDialog::CAutoTalkingDialog(Callback<int> confirmed) {
    dimScreen(180);
    addLabel(this, game_str("dialog.recruit.autotalking"), {400, 362}, {241, 242, 146}, 13);
    addLabel(this, game_str("dialog.recruit.autotalkingexplain"), {400, 330}, Cream, 18);
    // The division rounds down: 95 gold allows 9 calls, and less than 10 gold gives a maximum of
    // 0.
    const int32_t most = int32_t(G::charInfo.gold / GuestCost);
    addAmountBox(*this, {.most = most}, {this, &CAutoTalkingDialog::UpdateExplain}, std::move(confirmed))
        ->inKhaki()
        ->set(1);
}

void CAutoTalkingDialog::UpdateExplain(int32_t count) {
    // All pieces hang under one node, so discarding it clears the old numbers before the new ones
    // are drawn.
    discard(m_explanation);
    m_explanation = add(this, make<CCNode>());
    addRow(m_explanation,
           {{game_str("dialog.recruit.autotalkingtext1"), Cream},
            {to_str(count * GuestCost), Amber},
            {game_str("dialog.recruit.autotalkingtext2"), Cream},
            {to_str(count), Amber},
            {game_str("dialog.recruit.autotalkingtext3"), Cream}},
           {170, 210}, 18, 0);
}
