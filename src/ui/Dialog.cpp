#include "ui/Dialog.h"

Dialog::Dialog(float labelBox, int labelOrder, int touchPriority)
    : Widgets(labelBox, labelOrder), m_touchPriority(touchPriority) {
    scaleToScreen(this);
    setTouchEnabled(true);
}
void Dialog::menuCloseCallback(CCObject*) { removeFromParent(); }
void Dialog::registerWithTouchDispatcher() { TouchDispatcher::shared().addTargeted(this, m_touchPriority, true); }
