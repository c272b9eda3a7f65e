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
    CCResourceDownload::need(pictures, [dialog = Weak<Dialog>(this), build](bool areThere) {
        if (areThere)
            build();
        else if (dialog)
            dialog->removeFromParent();
    });
}
