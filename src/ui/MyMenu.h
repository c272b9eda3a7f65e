// The game's menus: they differ in their touch priority, in whether they swallow touches, and in when an item counts as
// pressed. Those that do not swallow lie in lists and on maps, which move under the same finger.
#pragma once
#include "engine/CCMenu.h"

// A map that zooms when it is tapped twice. Pressing a button on it is not the first of two taps.
class DoubleTapZoom {
public:
    virtual ~DoubleTapZoom() = default;
    virtual void forgetTap() = 0;
};

// Once the finger has moved more than 10 points on one axis, its release presses nothing.
class MyMenu : public CCMenu {
public:
    explicit MyMenu(std::initializer_list<CCMenuItem*> items = {}) : CCMenu(items, 0, false) {}
    static MyMenu* menuWithItems(std::initializer_list<CCMenuItem*> items = {}) { return make<MyMenu>(items); }

    CCMenuItem* getOnSelectItem() const { return m_tracked; }
    // Set while a finger is down, this touch presses nothing any more.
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

// Comes before every dialog, box and wait indicator.
class MyMenuHighProperty : public CCMenu {
public:
    explicit MyMenuHighProperty(std::initializer_list<CCMenuItem*> items = {}) : CCMenu(items, -256) {}
    static MyMenuHighProperty* menuWithItems(std::initializer_list<CCMenuItem*> items = {}) {
        return make<MyMenuHighProperty>(items);
    }
};

// The item pressed last stays highlighted.
class MyRadioMenu : public CCMenu {
public:
    explicit MyRadioMenu(std::initializer_list<CCMenuItem*> items = {}) : CCMenu(items, 0, false) {}
    static MyRadioMenu* menuWithItems(std::initializer_list<CCMenuItem*> items = {}) {
        return make<MyRadioMenu>(items);
    }

    // Under the finger while there is one, otherwise the chosen one.
    CCMenuItem* getOnSelectItem() const { return m_tracked || m_tracking ? m_tracked : m_chosen; }
    // Both leave the highlights as they are.
    void setOnSelectItem(CCMenuItem* item) { m_chosen = item; }
    void resetMenu() { m_chosen = nullptr; }

    void ccTouchEnded(CCTouch* touch) override;

private:
    Ref<CCMenuItem> m_chosen;
};

// An item held for a second is pressed without its release, and on demand once more at the release.
class MyMenuLongPress : public MyMenu {
public:
    using MyMenu::MyMenu;
    static MyMenuLongPress* menuWithItems(std::initializer_list<CCMenuItem*> items = {}) {
        return make<MyMenuLongPress>(items);
    }

    void setNeedLong(bool need);
    void setIsNeedRelseaseLong(bool need) { m_needReleaseLong = need; }
    // What an item's callback asks to learn how it was pressed.
    bool getIsLong() const { return m_long; }
    bool getIsReleaseLong() const { return m_releaseLong; }

    bool ccTouchBegan(CCTouch* touch) override;
    void ccTouchMoved(CCTouch* touch) override;
    void ccTouchEnded(CCTouch* touch) override;

private:
    void heldLong(float);

    bool m_needLong = false, m_needReleaseLong = false, m_long = false, m_releaseLong = false;
};

// Presses an item when the finger comes down and again when it leaves, wherever that is, or when the menu goes first.
class MyTouchEventMenu : public CCMenu {
public:
    explicit MyTouchEventMenu(std::initializer_list<CCMenuItem*> items = {}) : CCMenu(items, 0, false) {}
    static MyTouchEventMenu* menuWithItems(std::initializer_list<CCMenuItem*> items = {}) {
        return make<MyTouchEventMenu>(items);
    }

    // True in the first of the two calls.
    bool getIsTouchBegin() const { return m_touchBegin; }

    bool ccTouchBegan(CCTouch* touch) override;
    void ccTouchEnded(CCTouch* touch) override;
    void forgetTouches() override;

private:
    void endPress();

    Ref<CCMenuItem> m_pressed;
    bool m_touchBegin = false;
};
