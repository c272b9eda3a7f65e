#include "engine/CCScrollView.h"

#include <algorithm>

#include "engine/CCAction.h"

CCScrollView::CCScrollView(CCSize view, CCNode* container) {
    setViewSize(view);
    setContainer(container ? container : make<CCLayer>());
    setTouchEnabled(true);
}

void CCScrollView::setContainer(CCNode* container) {
    if (!container || container == m_container) return;
    CCLayer::removeChild(m_container);
    m_container = container;
    container->setAnchorPoint({0, 0});
    CCLayer::addChild(container, container->getZOrder(), container->getTag());
}

void CCScrollView::addChild(CCNode* child, int z, int tag) { m_container->addChild(child, z, tag); }
void CCScrollView::removeChild(CCNode* child, bool cleanup) { m_container->removeChild(child, cleanup); }
void CCScrollView::removeAllChildren(bool cleanup) { m_container->removeAllChildren(cleanup); }
CCNode* CCScrollView::getChildByTag(int tag) const { return m_container->getChildByTag(tag); }
void CCScrollView::setContentSize(CCSize size) { m_container->setContentSize(size); }
CCSize CCScrollView::getContentSize() const { return m_container->getContentSize(); }

CCPoint CCScrollView::minOffset() const {
    const CCSize view = getViewSize(), content = getContentSize();
    return {(view.width - content.width * m_container->getScaleX()) / m_divisor.x,
            (view.height - content.height * m_container->getScaleY()) / m_divisor.y};
}

// Keeps the offset between its limits, in each direction in which the content isn't smaller than the view.
CCPoint CCScrollView::inRange(CCPoint offset) const {
    const CCPoint low = minOffset();
    return {low.x <= 0 ? std::clamp(offset.x, low.x, 0.f) : offset.x,
            low.y <= 0 ? std::clamp(offset.y, low.y, 0.f) : offset.y};
}

void CCScrollView::setContentOffset(CCPoint offset, bool animated) {
    offset = inRange(offset);
    m_way = m_speed = {};
    m_container->stopAllActions();
    if (animated)
        m_container->runAction(Do::moveTo(0.15f, offset));
    else
        m_container->setPosition(offset);
}

CCRect CCScrollView::viewOnScreen() const {
    const CCSize view = getViewSize();
    return {getPosition(), {view.width * getScaleX(), view.height * getScaleY()}};
}

void CCScrollView::registerWithTouchDispatcher() { TouchDispatcher::shared().addTargeted(this, 0, false); }

// While a finger is on the list and hasn't scrolled it, other fingers don't change `m_touchInView`. Otherwise a second
// finger beside the list would keep the first finger from pressing a row.
bool CCScrollView::ccTouchBegan(CCTouch* touch) {
    if (!isShown()) return false;
    const bool takes = m_touches.size() <= 2 && !m_dragging && viewOnScreen().contains(touch->getLocation());
    if (m_touches.empty() || m_dragging) m_touchInView = takes;
    if (!takes) return false;
    m_touches.push_back(touch);
    m_speed = {};
    schedule(&CCScrollView::glide);
    return true;
}

// Only the first of several fingers scrolls. Beyond its limits, the content moves half as far as the finger.
void CCScrollView::ccTouchMoved(CCTouch* touch) {
    if (!m_draggable || !touch->isDrag() || m_touches.empty() || m_touches.front() != touch) return;
    const CCPoint from = m_dragging ? touch->getPreviousLocation() : touch->getStartLocation();
    CCPoint way = convertToNodeSpace(touch->getLocation()) - convertToNodeSpace(from);
    const CCPoint low = minOffset(), at = getContentOffset(), rest = inRange(at);
    if (m_direction == Vertical || low.x >= 0) way.x = 0;
    if (m_direction == Horizontal || low.y >= 0) way.y = 0;
    if (way == CCPointZero) return;
    if (at.x != rest.x) way.x /= 2;
    if (at.y != rest.y) way.y /= 2;
    m_dragging = true;
    m_way = m_way + way;
    m_container->setPosition(at + way);
}

void CCScrollView::ccTouchEnded(CCTouch* touch) {
    std::erase(m_touches, touch);
    if (m_touches.empty()) m_dragging = false;
}

void CCScrollView::forgetTouches() {
    m_touches.clear();
    m_way = m_speed = {};
    m_dragging = false;
}

// While a finger is down, measures the speed of the content over about 0.05 seconds. Afterwards the content slows down,
// and returns if it is beyond its limits.
void CCScrollView::glide(float elapsed) {
    const CCPoint way = std::exchange(m_way, {});
    if (!m_touches.empty() || way != CCPointZero)
        m_speed = m_speed * std::max(0.f, 1 - 20 * elapsed) + way * std::min(20.f, 1 / elapsed);
    if (!m_touches.empty()) return;
    m_speed = m_speed * std::exp(-4 * elapsed);
    const CCPoint at = getContentOffset() + m_speed * elapsed, rest = inRange(at), back = rest - at;
    if (back.x != 0) m_speed.x *= 0.5f;
    if (back.y != 0) m_speed.y *= 0.5f;
    const bool arrived = std::abs(back.x) + std::abs(back.y) < 0.5f && std::abs(m_speed.x) + std::abs(m_speed.y) < 10;
    m_container->setPosition(arrived ? rest : at + back * std::min(1.f, 10 * elapsed));
    if (arrived) unschedule(&CCScrollView::glide);
}
bool CCScrollView::isGliding() const {
    const CCPoint at = getContentOffset(), ahead = inRange(at + m_speed * 0.25f) - at;
    return m_touches.empty() && isScheduled(&CCScrollView::glide) && std::hypot(ahead.x, ahead.y) > 10;
}

void CCScrollView::visit() {
    const Clip clip(viewOnScreen());
    CCLayer::visit();
}
