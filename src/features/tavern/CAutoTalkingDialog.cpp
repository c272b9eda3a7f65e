#include "features/tavern/CAutoTalkingDialog.h"

#include "net/messages/character.h"
#include "ui/AmountInput.h"

CAutoTalkingDialog::CAutoTalkingDialog(Callback<int> confirmed) : m_confirmed(std::move(confirmed)) {
    constexpr ccColor3B sandy{198, 195, 117};
    dimScreen(180);
    addSprite(this, "UI/a/a145.png", {400, 240});
    addSprite(this, "UI/a/a318.png", {290, 280});
    addLabel(this, game_str("dialog.recruit.autotalking"), {400, 362}, {241, 242, 146}, 13);
    addLabel(this, game_str("dialog.recruit.autotalkingexplain"), {400, 330}, Cream, 18);
    m_amount = addAmountInput(this, {.most = int32_t(G::charInfo.gold / GuestCost)},
                              {this, &CAutoTalkingDialog::UpdateExplain});
    m_amount->addField(
        this, {.at = {168, 265}, .touchArea = {168, 265, 250, 35}, .anchor = BottomLeft, .size = 26, .most = 9}, sandy);
    auto* menu = add(this, make<MyMenuNotPass>(), {}, 2);
    m_amount->addSteps(menu, {464, 280}, {542, 280});
    m_amount->addButton(menu, {AmountInput::Most, "c62", "dialog.cg.text16", {624, 280}, sandy});
    addTextBtn(menu, {Confirm, "c48", "seatrade.sure", {288, 160}, sandy});
    addTextBtn(menu, {Cancel, "c47", "seatrade.nosure", {518, 160}, sandy});
    m_amount->set(1);
}

void CAutoTalkingDialog::UpdateExplain(int32_t count) {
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

void CAutoTalkingDialog::OnClick(int tag) {
    if (tag == Confirm) m_confirmed(m_amount->value());
    removeFromParent();
}
