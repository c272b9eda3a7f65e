// Menus and their items.
#pragma once
#include <initializer_list>

#include "engine/Callback.h"
#include "engine/CCLayer.h"

class CCSprite;

class CCMenuItem : public CCNode {
public:
    static constexpr int FrameTag = 120101;  // tag of a child that only marks the item as the chosen one

    explicit CCMenuItem(Callback<CCObject*> pressed = nullptr);
    void setCallback(Callback<CCObject*> pressed) { m_pressed = std::move(pressed); }
    virtual void activate();  // calls the callback with this item, if the item is enabled
    virtual void selected() { m_selected = true; }
    virtual void unselected() { m_selected = false; }
    bool isSelected() const { return m_selected; }
    virtual void setEnabled(bool enabled) { m_enabled = enabled; }
    bool isEnabled() const override { return m_enabled; }

private:
    Callback<CCObject*> m_pressed;
    bool m_selected = false, m_enabled = true;
};

// A button with a picture for each state. The pictures are its children, and their tags are the values of `Look`. A
// state without a picture shows the normal one.
class CCMenuItemSprite : public CCMenuItem {
public:
    enum Look { Normal = 1, Selected = 2, Disabled = 3 };
    CCMenuItemSprite(CCNode* normal, CCNode* selected, CCNode* disabled, Callback<CCObject*> pressed);
    CCMenuItemSprite(CCNode* normal, CCNode* selected, Callback<CCObject*> pressed)
        : CCMenuItemSprite(normal, selected, nullptr, std::move(pressed)) {}

    void setLook(Look look, CCNode* picture);
    CCNode* getLook(Look look) const { return getChildByTag(look); }
    void selected() override;
    void unselected() override;
    void setEnabled(bool enabled) override;
    void setOpacity(uint8_t opacity) override;
    void setColor(ccColor3B color) override;
    std::string pictureName() const override;

private:
    void showLook();
};

// Shows a label, which grows a little while it is pressed, unless `setGrows` has turned this off.
class CCMenuItemLabel : public CCMenuItem {
public:
    CCMenuItemLabel(CCNode* label, Callback<CCObject*> pressed);
    CCNode* getLabel() const { return m_label; }
    void setGrows(bool grows) { m_grows = grows; }
    void selected() override;
    void unselected() override;

private:
    void growTo(float factor);

    CCNode* m_label;
    bool m_grows = true;
    float m_plainX = 1, m_plainY = 1;  // the item's scale before it grew
};

// A group of items. Highlights the pressed item, and activates it when the finger lifts.
class CCMenu : public CCLayer {
public:
    explicit CCMenu(std::initializer_list<CCMenuItem*> items = {}, int priority = -128, bool swallows = true);

    // Define a box of the window, in pixels. Once its size is set, the menu ignores touches that begin outside the box.
    // Otherwise buttons that are scrolled out of a list could be pressed.
    void setViewContent(CCSize size) { m_view.size = size; }
    void setViewPosition(CCPoint corner) { m_view.origin = corner; }

    void registerWithTouchDispatcher() override;
    bool ccTouchBegan(CCTouch* touch) override;
    void ccTouchMoved(CCTouch* touch) override;
    void ccTouchEnded(CCTouch* touch) override;
    void ccTouchCancelled(CCTouch*) override { forgetTouches(); }
    void forgetTouches() override;
    bool isTouched() const { return m_tracking; }

protected:
    virtual CCMenuItem* itemAt(CCTouch* touch) const;  // the topmost enabled and visible item under the touch
    void track(CCMenuItem* item);
    void removeHighlight();  // from `m_tracked`, unless this item was highlighted before the touch
    void activateTracked(bool withSound = true);

    Ref<CCMenuItem> m_tracked;
    bool m_tracking = false;
    int m_priority;
    bool m_swallows;

private:
    CCRect m_view;
    // True if the tracked item was already highlighted, for example as the selected row of a list. The menu then leaves
    // it highlighted.
    bool m_wasHighlighted = false;
};
