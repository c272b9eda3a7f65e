#include "features/items/CCEquipBindTypeDialog.h"

#include "app/GlobelValue.h"
#include "ui/Openable.h"

static const Opens<CCEquipBindTypeDialog> NAMELESS{[] { addToScene(make<CCEquipBindTypeDialog>(true, nullptr), 100); }};

CCEquipBindTypeDialog::CCEquipBindTypeDialog(bool choosesLock, Callback<> agreed)
    : BoxLayer(game_str("eq.locking.title"), 0, -256) {
    addAnswer(0, game_str("cancel"), {500, 155}, nullptr);
    addAnswer(-1, game_str("comfirm"), {300, 155}, std::move(agreed));
    addLabel(this, game_str(choosesLock ? "eq.locking.select.lockmode" : "item.ok.lock"), {400, 320}, Cream, 20);
    if (!choosesLock) return;
    static constexpr Button boxes[] = {{1, "c206", "eq.locking.normal.lock", {258, 250}, Cream, 20},
                                       {2, "c206", "eq.locking.advance.lock", {455, 250}, Cream, 20}};
    for (const Button& one : boxes) {
        CCMenuItem* box = addTextBtn(m_buttons, one);
        CCLabel* caption = getTextBtnLabel(box);
        caption->setAnchorPoint(LeftMiddle);
        caption->setPosition(box->getContentSize().width + 6, middle(box).y);
        m_ticks[one.tag - 1] = addSpriteFrame(box, "d603.png", middle(box));
    }
    OnClick(GlobelValue::s_selectEquipBindType);
}
void CCEquipBindTypeDialog::OnClick(int bindType) {
    GlobelValue::s_selectEquipBindType = bindType;
    for (int i = 0; i < 2; ++i) m_ticks[i]->setVisible(bindType == i + 1);
}
