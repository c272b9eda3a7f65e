#include "features/items/CCEquipBindTypeDialog.h"

#include "state/equipment.h"
#include "ui/CCOKDialog.h"
#include "ui/CheckBox.h"

static const Opens<CCEquipBindTypeDialog> NAMELESS{[] { addToScene(make<CCEquipBindTypeDialog>(true, nullptr), 100); }};

CCEquipBindTypeDialog::CCEquipBindTypeDialog(bool choosesLock, Callback<> agreed)
    : BoxLayer(game_str("eq.locking.title"), 0, -256), m_agreed(std::move(agreed)) {
    addAnswer(0, game_str("cancel"), {500, 155}, nullptr);
    addTextBtn(m_buttons, {-1, "c57", "comfirm", {300, 155}},
               [this, choosesLock] { choosesLock ? confirm() : lock(); });
    CCNode* panel = m_title->getParent();
    addLabel(panel, game_str(choosesLock ? "eq.locking.select.lockmode" : "item.ok.lock"),
             {middle(panel).x, panel->getContentSize().height - 65}, White, 20);
    if (!choosesLock) return;
    addLabel(panel, game_str("eq.locking.normal.lock"), {117, 150}, White, AlignLeft, 20);
    addLabel(panel, game_str("eq.locking.advance.lock"), {314, 150}, White, AlignLeft, 20);
    m_boxes[0] = addCheckBox(*this, m_buttons, {1, "c206", "", {258, 250}});
    m_boxes[1] = addCheckBox(*this, m_buttons, {2, "c206", "", {455, 250}});
    OnClick(G::s_selectEquipBindType);
}
// If the player declines, the dialog stays open so that he can pick the other lock.
void CCEquipBindTypeDialog::confirm() {
    const auto agreed = [box = Weak<CCEquipBindTypeDialog>(this)] {
        if (box) box->lock();
    };
    const char* key = G::s_selectEquipBindType == 2 ? "eq.ok.advanced.lock" : "eq.ok.lock";
    addToScene(make<CCOKDialog>(agreed, false)->setStr1(game_str(key)), 100);
}
void CCEquipBindTypeDialog::lock() {
    m_agreed();
    removeFromParent();
}
void CCEquipBindTypeDialog::OnClick(int bindType) {
    G::s_selectEquipBindType = bindType;
    for (CCMenuItem* box : m_boxes) tick(box, box->getTag() == bindType);
}
