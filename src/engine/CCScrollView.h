// A window onto larger content that the finger moves. It cuts and takes touches inside its own position and view size,
// both read directly as pixels of the screen, whatever its parents do.
#pragma once
#include "engine/CCLayer.h"

class CCScrollView : public CCLayer {
public:
    enum Direction { Horizontal = 0, Vertical = 1, Both = 2 };

    explicit CCScrollView(CCSize view = {}, CCNode* container = nullptr);  // without one it makes its own
    void setContainer(CCNode* container);
    void setViewSize(CCSize size) { CCLayer::setContentSize(size); }
    CCSize getViewSize() const { return CCLayer::getContentSize(); }
    void setDirection(Direction direction) { m_direction = direction; }
    Direction getDirection() const { return m_direction; }

    // Children and the content size are the container's.
    using CCLayer::addChild;
    void addChild(CCNode* child, int z, int tag) override;
    void removeChild(CCNode* child, bool cleanup = true) override;
    void removeAllChildren(bool cleanup = true) override;
    CCNode* getChildByTag(int tag) const override;
    void setContentSize(CCSize size) override;
    CCSize getContentSize() const override;

    // The offset is the container's position. It ends at 0, and begins at (view - content) / divisor: there the top
    // rows of a list show.
    void setDivisors(float x, float y) { m_divisor = {x, y}; }
    CCPoint minOffset() const;
    CCPoint maxOffset() const { return {}; }
    void setContentOffset(CCPoint offset, bool animated = false);
    CCPoint getContentOffset() const { return m_container->getPosition(); }

    // Whether the last touch began inside the view. Rows that are scrolled out of sight still get touches and ask this.
    bool isTouchInView() const { return m_touchInView; }
    void setTouchInView(bool inside) { m_touchInView = inside; }
    bool isDragging() const { return m_dragging; }
    bool isGliding() const;  // by itself, so that a touch only catches it
    void setDraggable(bool draggable) { m_draggable = draggable; }

    void registerWithTouchDispatcher() override;
    bool ccTouchBegan(CCTouch* touch) override;
    void ccTouchMoved(CCTouch* touch) override;
    void ccTouchEnded(CCTouch* touch) override;
    void ccTouchCancelled(CCTouch* touch) override { ccTouchEnded(touch); }
    void forgetTouches() override;
    void visit() override;

private:
    CCRect viewOnScreen() const;
    CCPoint inRange(CCPoint offset) const;
    void glide(float elapsed);

    CCNode* m_container = nullptr;
    Direction m_direction = Both;
    CCPoint m_divisor{1, 1};
    CCPoint m_way, m_speed;  // by the finger since the last frame; points a second
    std::vector<CCTouch*> m_touches;
    bool m_touchInView = false, m_dragging = false, m_draggable = true;
};
