// The menus of the game. They differ in their touch priority, in whether they swallow touches, and in when an item
// counts as pressed. In lists and on maps, use a menu that doesn't swallow touches, so that the same finger can also
// move the list or the map.
#pragma once
#include "engine/CCMenu.h"

// A map that zooms on a double tap. `MyMenu` calls `forgetTap` when a button on the map is pressed. Otherwise two quick
// presses would zoom the map.
class DoubleTapZoom {
public:
    virtual ~DoubleTapZoom() = default;
    virtual void forgetTap() = 0;
};

// If the finger has moved more than 10 points before it lifts, no item is pressed.
class MyMenu : public CCMenu {
public:
    explicit MyMenu(std::initializer_list<CCMenuItem*> items = {}) : CCMenu(items, 0, false) {}
    static MyMenu* menuWithItems(std::initializer_list<CCMenuItem*> items = {}) { return make<MyMenu>(items); }

    CCMenuItem* getOnSelectItem() const { return m_tracked; }
    // After `setIsMoved(true)`, the current touch presses nothing.
    void setIsMoved(bool moved) { m_moved = moved; }
    bool getIsMoved() const { return m_moved; }

    bool ccTouchBegan(CCTouch* touch) override;
    void ccTouchMoved(CCTouch* touch) override;
    void ccTouchEnded(CCTouch* touch) override;

protected:
    void press(CCTouch* touch);

private:
    bool m_moved = false;
};

class MyMenuNotPass : public CCMenu {
public:
    explicit MyMenuNotPass(std::initializer_list<CCMenuItem*> items = {}) : CCMenu(items, 0) {}
    static MyMenuNotPass* menuWithItems(std::initializer_list<CCMenuItem*> items = {}) {
        return make<MyMenuNotPass>(items);
    }
};

// Gets touches before all dialogs and the wait indicator. The buttons of most message boxes have the same priority as
// this menu.
class MyMenuHighProperty : public CCMenu {
public:
    explicit MyMenuHighProperty(std::initializer_list<CCMenuItem*> items = {}) : CCMenu(items, -256) {}
    static MyMenuHighProperty* menuWithItems(std::initializer_list<CCMenuItem*> items = {}) {
        return make<MyMenuHighProperty>(items);
    }
};

// Keeps the last pressed item highlighted.
class MyRadioMenu : public CCMenu {
public:
    explicit MyRadioMenu(std::initializer_list<CCMenuItem*> items = {}) : CCMenu(items, 0, false) {}
    static MyRadioMenu* menuWithItems(std::initializer_list<CCMenuItem*> items = {}) {
        return make<MyRadioMenu>(items);
    }

    // The item under the finger while the player touches the menu, otherwise the chosen item.
    CCMenuItem* getOnSelectItem() const { return m_tracked || m_tracking ? m_tracked : m_chosen; }
    // Neither function changes the highlight.
    void setOnSelectItem(CCMenuItem* item) { m_chosen = item; }
    void resetMenu() { m_chosen = nullptr; }

    void ccTouchEnded(CCTouch* touch) override;

private:
    Ref<CCMenuItem> m_chosen;
};

// After `setNeedLong(true)`, an item is also pressed when the player has held it for a second. With
// `setIsNeedRelseaseLong(true)`, it is then pressed again when the finger lifts.
class MyMenuLongPress : public MyMenu {
public:
    using MyMenu::MyMenu;
    static MyMenuLongPress* menuWithItems(std::initializer_list<CCMenuItem*> items = {}) {
        return make<MyMenuLongPress>(items);
    }

    void setNeedLong(bool need);
    void setIsNeedRelseaseLong(bool need) { m_needReleaseLong = need; }
    // For the callback of an item. The first function is true for a long press, the second for the release after it.
    bool getIsLong() const { return m_long; }
    bool getIsReleaseLong() const { return m_releaseLong; }

    bool ccTouchBegan(CCTouch* touch) override;
    void ccTouchMoved(CCTouch* touch) override;
    void ccTouchEnded(CCTouch* touch) override;

private:
    void heldLong(float);

    bool m_needLong = false, m_needReleaseLong = false, m_long = false, m_releaseLong = false;
};

// Presses an item when the finger touches it, and again when the touch ends, even outside the item. But if the finger
// lifts on another item, that one is pressed instead.
class MyTouchEventMenu : public CCMenu {
public:
    explicit MyTouchEventMenu(std::initializer_list<CCMenuItem*> items = {}) : CCMenu(items, 0, false) {}
    static MyTouchEventMenu* menuWithItems(std::initializer_list<CCMenuItem*> items = {}) {
        return make<MyTouchEventMenu>(items);
    }

    // True while the callback runs because the finger has touched the item, false when the finger lifts.
    bool getIsTouchBegin() const { return m_touchBegin; }

    bool ccTouchBegan(CCTouch* touch) override;
    void ccTouchEnded(CCTouch* touch) override;
    void forgetTouches() override;

private:
    void endPress();

    Ref<CCMenuItem> m_pressed;
    bool m_touchBegin = false;
};
