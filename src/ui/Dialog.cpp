#include "ui/Dialog.h"

#include "web/CCResourceDownload.h"

Dialog::Dialog(float labelBox, int labelOrder, int touchPriority)
    : Widgets(labelBox, labelOrder), m_touchPriority(touchPriority) {
    scaleToScreen(this);
    setTouchEnabled(true);
}
void Dialog::menuCloseCallback(CCObject*) { removeFromParent(); }
void Dialog::registerWithTouchDispatcher() { TouchDispatcher::shared().addTargeted(this, m_touchPriority, true); }
void Dialog::dimScreen(uint8_t opacity) { add(this, make<CCLayerColor>(ccColor4B{0, 0, 0, opacity}, 800.f, 480.f)); }
void Dialog::buildWith(std::initializer_list<const char*> pictures, Callback<> build) {
    auto* check = CCResourceDownload::sharedResourceDownload(nullptr, true);
    for (const char* picture : pictures) check->addCheckFile(picture, false, "", false, false);
    check->beginCheck(
        [dialog = Weak<Dialog>(this), build](bool areThere, int32_t) {
            if (areThere)
                build();
            else if (dialog)
                dialog->removeFromParent();
        },
        "");
}
