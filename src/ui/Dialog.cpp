/*
 * Controls how dialogs open, take touches and close. Building can wait for pictures, and the
 * opening time is then set again, because hasJustOpened measures from it.
 */
#include "ui/Dialog.h"

#include "engine/Clock.h"
#include "engine/lastTouch.h"
#include "ui/CCComfirmDialog.h"
#include "web/CCResourceDownload.h"

Dialog::Dialog(float labelBox, int labelOrder, int touchPriority)
    : Widgets(labelBox, labelOrder), m_touchPriority(touchPriority), m_openedAt(Clock::steady()) {
    scaleToScreen(this);
    setTouchEnabled(true);
}
void Dialog::menuCloseCallback(CCObject*) { removeFromParent(); }
void Dialog::registerWithTouchDispatcher() { TouchDispatcher::shared().addCovering(this, m_touchPriority); }
void Dialog::dimScreen(uint8_t opacity) {
    add(this, make<CCLayerColor>(ccColor4B{0, 0, 0, opacity}, 800.f, 480.f), {}, -1);
}
void Dialog::buildWith(std::initializer_list<const char*> pictures, Callback<> build, Callback<> failed) {
    // The weak pointer covers a dialog that is closed during the download: then neither callback
    // runs.
    CCResourceDownload::need(pictures, [dialog = Weak<Dialog>(this), build, failed](bool areThere) {
        if (!dialog) return;
        dialog->m_openedAt = Clock::steady();
        if (areThere)
            build();
        else if (failed)
            failed();
        else
            dialog->removeFromParent();
    });
}
// A touch from before the opening gives a negative difference, so it counts too.
bool Dialog::hasJustOpened(double seconds) const { return touchedAt() - m_openedAt < seconds; }
void Dialog::giveUp(int z) {
    // The box belongs to the scene and not to this dialog, so it outlives the removal that
    // follows.
    addToScene(make<CCComfirmDialog>()->setStr(game_str("download.texttext1")), z);
    removeFromParent();
}
