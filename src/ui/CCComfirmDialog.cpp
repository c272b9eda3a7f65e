#include "ui/CCComfirmDialog.h"

#include "ui/Openable.h"

static const Opens<CCComfirmDialog> opens{
    [] { addToScene(make<CCComfirmDialog>()->setStr2(game_str("notice.delcdtime2")), 100); }};

CCComfirmDialog::CCComfirmDialog(OnComfirm* target, const std::string& title, int priority, int buttonPriority)
    : BoxLayer(title, priority, buttonPriority), m_target(target) {
    addAnswer(1, game_str("comfirm"), {400, 170}, [this] {
        if (m_target) m_target->onComfirm();
    });
}
CCComfirmDialog::CCComfirmDialog(OnComfirm* target) : CCComfirmDialog(target, game_str("notice"), -131, -256) {}
CCComfirmDialog::CCComfirmDialog(OnComfirm* target, const std::string& title)
    : CCComfirmDialog(target, title, -128, -128) {}

CCComfirmDialog* CCComfirmDialog::setStr(const std::string& text) {
    addLabel(this, text, {400, 270}, Straw, 20);
    return this;
}
CCComfirmDialog* CCComfirmDialog::setStr1(const std::string& text) {
    addMultiLineLabel(this, text, {445, 100}, {400, 270}, Straw, AlignCentre, 20);
    return this;
}
CCComfirmDialog* CCComfirmDialog::setStr3(const std::string& text, float fontSize) {
    addMultiLineLabel(this, text, {445, 0}, {400, 270}, Straw, AlignCentre, fontSize);
    return this;
}
