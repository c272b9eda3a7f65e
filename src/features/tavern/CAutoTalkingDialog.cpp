#include "features/tavern/CAutoTalkingDialog.h"

#include <algorithm>

#include "app/GlobelValue.h"
#include "net/messages/character.h"
#include "ui/MyMenu.h"
#include "ui/TextFieldTTFDefaultTest.h"

CAutoTalkingDialog::CAutoTalkingDialog(Callback<int> confirmed)
    : m_confirmed(std::move(confirmed)), m_most(int32_t(GlobelValue::charInfo.gold / GuestCost)) {
    constexpr ccColor3B sandy{198, 195, 117};
    dimScreen(180);
    addSprite(this, "UI/a/a145.png", {400, 240});
    addSprite(this, "UI/a/a318.png", {290, 280});
    addLabel(this, game_str("dialog.recruit.autotalking"), {400, 362}, {241, 242, 146}, 13);
    addLabel(this, game_str("dialog.recruit.autotalkingexplain"), {400, 330}, Cream, 18);
    m_field = addTextField(this, {.at = {168, 265},
                                  .touchArea = {168, 265, 250, 35},
                                  .anchor = BottomLeft,
                                  .size = 26,
                                  .most = 9,
                                  .digitsOnly = true});
    m_field->getField()->setColor(sandy);
    auto* menu = add(this, make<MyMenuNotPass>(), {}, 2);
    addTextBtns(menu, std::array<Button, 5>{{{Plus, "c63", "", {464, 280}},
                                             {Minus, "c63", "", {542, 280}},
                                             {Most, "c62", "dialog.cg.text16", {624, 280}, sandy},
                                             {Confirm, "c48", "seatrade.sure", {288, 160}, sandy},
                                             {Cancel, "c47", "seatrade.nosure", {518, 160}, sandy}}});
    addSpriteFrame(this, "d388.png", {464, 280}, Middle, 3);
    addSpriteFrame(this, "d386.png", {542, 280}, Middle, 3);
    UpdateExplain(1);
    schedule(&CAutoTalkingDialog::UpdateInputExplain, 0.1f);
}

void CAutoTalkingDialog::UpdateExplain(int32_t count) {
    count = std::clamp(count, 0, m_most);
    m_field->setText(to_str(count));
    if (std::exchange(m_count, count) == count) return;
    if (m_explanation) m_explanation->removeFromParent();
    m_explanation = add(this, make<CCNode>());
    addRow(m_explanation,
           {{game_str("dialog.recruit.autotalkingtext1"), Cream},
            {to_str(count * GuestCost), Amber},
            {game_str("dialog.recruit.autotalkingtext2"), Cream},
            {to_str(count), Amber},
            {game_str("dialog.recruit.autotalkingtext3"), Cream}},
           {170, 210}, 18, 0);
}
// While the player types.
void CAutoTalkingDialog::UpdateInputExplain(float) { UpdateExplain(std::atoi(m_field->getText().c_str())); }

void CAutoTalkingDialog::OnClick(int tag) {
    UpdateInputExplain();
    switch (tag) {
        case Plus: return UpdateExplain(m_count + 1);
        case Minus: return UpdateExplain(m_count - 1);
        case Most: return UpdateExplain(m_most);
        case Confirm: m_confirmed(m_count); break;
        case Cancel: break;
    }
    removeFromParent();
}
