// Shows a part of larger content, which the finger scrolls. For clipping and touches, the position and size of the view
// are taken as pixels of the screen. The position and scale of its parents are ignored.
#pragma once
#include "engine/CCLayer.h"

class CCScrollView : public CCLayer {
public:
    enum Direction { Horizontal = 0, Vertical = 1, Both = 2 };

    explicit CCScrollView(CCSize view = {}, CCNode* container = nullptr);  // makes its own container unless it gets one
    void setContainer(CCNode* container);
    void setViewSize(CCSize size) { CCLayer::setContentSize(size); }
    CCSize getViewSize() const { return CCLayer::getContentSize(); }
    void setDirection(Direction direction) { m_direction = direction; }
    Direction getDirection() const { return m_direction; }

    // These functions act on the container, which holds the children and has the size of the content.
    using CCLayer::addChild;
    void addChild(CCNode* child, int z, int tag) override;
    void removeChild(CCNode* child, bool cleanup = true) override;
    void removeAllChildren(bool cleanup = true) override;
    CCNode* getChildByTag(int tag) const override;
    void setContentSize(CCSize size) override;
    CCSize getContentSize() const override;

    // The offset is the position of the container, from `minOffset` to 0. `minOffset` shows the upper right corner of
    // the content, and 0 the lower left one. If the parent is scaled, pass its scale to `setDivisors`, because the
    // sizes of the view and the content are in pixels, but the offset is in points of the parent. The player can pull
    // the content beyond its limits. If another list copies such an offset, `setContentOffset` corrects it.
    void setDivisors(float x, float y) { m_divisor = {x, y}; }
    CCPoint minOffset() const;
    CCPoint maxOffset() const { return {}; }
    void setContentOffset(CCPoint offset, bool animated = false);
    CCPoint getContentOffset() const { return m_container->getPosition(); }

    // True if the touch began inside the view. Rows check this, because they also get touches while they are scrolled
    // out of view. For several fingers, see `ccTouchBegan`.
    bool isTouchInView() const { return m_touchInView; }
    void setTouchInView(bool inside) { m_touchInView = inside; }
    bool isDragging() const { return m_dragging; }
    bool isGliding() const;  // clearly moving after the finger has lifted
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
    // `m_way` is how far the finger has moved the content since the last frame. `m_speed` is in points per second.
    CCPoint m_way, m_speed;
    std::vector<CCTouch*> m_touches;
    bool m_touchInView = false, m_dragging = false, m_draggable = true;
};
