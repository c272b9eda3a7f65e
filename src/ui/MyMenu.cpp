/*
 * Decides when a touch presses an item. `CCMenu` tracks the item under the finger in `m_tracked`,
 * and the methods here add flags that a touch sets when it begins, moves or is held, and that are
 * evaluated when it ends. An item's callback may release the menu, so methods that still use the
 * menu afterwards hold a `Ref` to it.
 */
#include "ui/MyMenu.h"

bool MyMenu::ccTouchBegan(CCTouch* touch) {
    if (!CCMenu::ccTouchBegan(touch)) return false;
    m_moved = false;
    return true;
}
void MyMenu::ccTouchMoved(CCTouch* touch) {
    // The flag stays set even if the finger returns to where it began.
    if (touch->isDrag()) m_moved = true;
    CCMenu::ccTouchMoved(touch);
}
void MyMenu::press(CCTouch* touch) {
    // The map hears of the press first, because the callback may take this menu off it.
    if (auto* map = dynamic_cast<DoubleTapZoom*>(getParent())) map->forgetTap();
    CCMenu::ccTouchEnded(touch);
}
void MyMenu::ccTouchEnded(CCTouch* touch) {
    if (std::exchange(m_moved, false))
        ccTouchCancelled(touch);
    else
        press(touch);
}

void MyRadioMenu::ccTouchEnded(CCTouch* touch) {
    const Ref<MyRadioMenu> alive = this;
    if (m_chosen) m_chosen->unselected();
    // Set before the callback, which can then read the new choice or replace it. If the finger
    // lifts beside the items, the old choice stays and is highlighted again below.
    if (m_tracked) m_chosen = m_tracked;
    CCMenu::ccTouchEnded(touch);  // the callback may choose another item
    if (m_chosen) m_chosen->selected();
}

void MyMenuLongPress::setNeedLong(bool need) { m_needLong = need; }

bool MyMenuLongPress::ccTouchBegan(CCTouch* touch) {
    if (!MyMenu::ccTouchBegan(touch)) return false;
    m_long = m_releaseLong = false;
    unschedule(&MyMenuLongPress::heldLong);
    if (m_needLong) schedule(&MyMenuLongPress::heldLong, 1);
    return true;
}
void MyMenuLongPress::ccTouchMoved(CCTouch* touch) {
    if (touch->isDrag()) setIsMoved(true), unschedule(&MyMenuLongPress::heldLong);
    // After a long press the tracked item stays fixed, so the release reaches the held item even
    // if the finger has slid away.
    if (!m_long) CCMenu::ccTouchMoved(touch);
}
void MyMenuLongPress::heldLong(float) {
    const Ref<MyMenuLongPress> alive = this;
    // The timer would repeat every second, but one touch gives one long press.
    unschedule(&MyMenuLongPress::heldLong);
    m_long = true;
    if (!m_needReleaseLong) removeHighlight();
    activateTracked(false);
}
void MyMenuLongPress::ccTouchEnded(CCTouch* touch) {
    unschedule(&MyMenuLongPress::heldLong);
    const bool moved = getIsMoved(), wasLong = std::exchange(m_long, false);
    setIsMoved(false);
    // After a long press only `m_needReleaseLong` counts, and movement is ignored. After a short
    // one, movement cancels.
    if (wasLong ? !m_needReleaseLong : moved) return ccTouchCancelled(touch);
    m_releaseLong = wasLong && m_tracked;
    press(touch);
}

bool MyTouchEventMenu::ccTouchBegan(CCTouch* touch) {
    if (!CCMenu::ccTouchBegan(touch)) return false;
    const Ref<MyTouchEventMenu> alive = this;
    m_pressed = m_tracked;
    m_touchBegin = true;
    activateTracked(false);
    return true;
}
void MyTouchEventMenu::ccTouchEnded(CCTouch* touch) {
    const Ref<MyTouchEventMenu> alive = this;
    m_touchBegin = false;
    // Otherwise `endPress` would press a second time.
    if (m_tracked) m_pressed = nullptr;  // the item under the finger is pressed instead
    CCMenu::ccTouchEnded(touch);
    endPress();
}
void MyTouchEventMenu::forgetTouches() {
    CCMenu::forgetTouches();
    endPress();
}
void MyTouchEventMenu::endPress() {
    m_touchBegin = false;
    // Emptied before the callback, so that a nested call finds nothing left to press.
    if (const Ref<CCMenuItem> pressed = std::exchange(m_pressed, nullptr)) pressed->activate();
}
