#include "ui/CCLayerPanZoom.h"

#include <algorithm>
#include <cmath>

#include "engine/CCAction.h"
#include "engine/CCDirector.h"

static constexpr float TapWindow = 0.6f, ZoomSeconds = 0.3f, RecoverySeconds = 0.2f;
static constexpr int ZoomTag = 121;

CCLayerPanZoom::CCLayerPanZoom() {
    setPlacedByCorner(false);
    setTouchEnabled(true);
}

void CCLayerPanZoom::cover(CCSize screen, CCSize size, float maxScale) {
    setContentSize(size);
    setAnchorPoint({0, 0});
    setPanBoundsRect({CCPointZero, screen});
    setMinScale(minPossibleScale());
    setMaxScale(std::max(maxScale, m_minScale));
    setScale((m_minScale + m_maxScale) / 2);
}
void CCLayerPanZoom::setPanBoundsRect(CCRect bounds) {
    m_bounds = bounds;
    setScale(minPossibleScale());
    setPosition(getPosition());
}
void CCLayerPanZoom::setMinScale(float scale) {
    m_minScale = scale;
    setScale(std::max(scale, getScale()));
}
void CCLayerPanZoom::setMaxScale(float scale) {
    m_maxScale = scale;
    setScale(std::min(scale, getScale()));
}
float CCLayerPanZoom::minPossibleScale() const {
    const CCSize size = getContentSize();
    if (!isBound() || size.width == 0 || size.height == 0) return m_minScale;
    return std::max(m_bounds.size.width / size.width, m_bounds.size.height / size.height);
}
void CCLayerPanZoom::setScale(float scale) { CCLayer::setScale(std::min(std::max(scale, m_minScale), m_maxScale)); }

void CCLayerPanZoom::setPosition(const CCPoint& position) {
    CCLayer::setPosition(position);
    if (!isBound()) return;
    const CCRect map = boundingBox();
    // If the map is smaller than the area that it must cover, it covers the right and the top of that area.
    const auto covering = [](float start, float length, float from, float width) {
        return std::max(std::min(start, from), from + width - length);
    };
    const CCPoint corner{covering(map.origin.x, map.size.width, m_bounds.origin.x, m_bounds.size.width),
                         covering(map.origin.y, map.size.height, m_bounds.origin.y, m_bounds.size.height)};
    CCLayer::setPosition(position + corner - map.origin);
}

static float gap(float distance) { return std::round(std::max(distance, 0.f)); }
float CCLayerPanZoom::leftEdgeDistance() const { return gap(boundingBox().origin.x - m_bounds.origin.x); }
float CCLayerPanZoom::bottomEdgeDistance() const { return gap(boundingBox().origin.y - m_bounds.origin.y); }
float CCLayerPanZoom::rightEdgeDistance() const {
    const CCRect map = boundingBox();
    return gap(m_bounds.origin.x + m_bounds.size.width - map.origin.x - map.size.width);
}
float CCLayerPanZoom::topEdgeDistance() const {
    const CCRect map = boundingBox();
    return gap(m_bounds.origin.y + m_bounds.size.height - map.origin.y - map.size.height);
}

void CCLayerPanZoom::onExit() {
    unscheduleAll();
    CCLayer::onExit();
}
void CCLayerPanZoom::forgetTouches() {
    m_touches.clear();
    m_touchDistance = 0;
    m_tapPending = false;
}

void CCLayerPanZoom::ccTouchesBegan(const CCSet& touches) {
    m_touches.insert(m_touches.end(), touches.begin(), touches.end());
    const bool isSecond = std::exchange(m_tapPending, m_touches.size() == 1 && !isZooming());
    if (!m_tapPending) return;
    unschedule(&CCLayerPanZoom::doubleClickCheck);
    if (isSecond)
        zoomToTap();
    else
        scheduleOnce(&CCLayerPanZoom::doubleClickCheck, TapWindow);
}
void CCLayerPanZoom::doubleClickCheck(float) { m_tapPending = false; }

// If the map has about its smallest scale, zooms in to the largest one. Otherwise zooms out to the smallest one. The
// tapped point stays under the finger as far as the edges of the map allow.
void CCLayerPanZoom::zoomToTap() {
    m_tapPending = false;
    const float from = getScale(), to = from <= m_minScale + 0.1f ? m_maxScale : m_minScale;
    const CCPoint finger = m_touches.front()->getLocation(), away = finger - getPosition();
    const auto step = [=, this](float scale) {
        setScale(scale);
        setPosition(finger - away * (getScale() / from));
    };
    runAction(Do::between(ZoomSeconds, from, to, step))->setTag(ZoomTag);
}
bool CCLayerPanZoom::isZooming() const { return getActionByTag(ZoomTag); }

void CCLayerPanZoom::ccTouchesMoved(const CCSet& touches) {
    if (m_touches.size() > 1)
        for (const CCTouch* touch : touches) pinch(touch);
    if (m_touches.size() != 1) return;
    const CCPoint way = m_touches.front()->getLocation() - m_touches.front()->getPreviousLocation();
    setPosition(getPosition() + way);
    m_touchDistance += std::hypot(way.x, way.y);
    if (m_touchDistance > 20) m_tapPending = false;
}

// Only the first two fingers zoom the map. Each call handles the movement of one finger, as if the other one rested.
// The place on the map between both fingers stays between them as far as the edges of the map allow.
void CCLayerPanZoom::pinch(const CCTouch* moved) {
    const bool first = moved == m_touches[0];
    if (!first && moved != m_touches[1]) return;
    const CCPoint other = m_touches[first]->getLocation();
    const CCPoint from = moved->getPreviousLocation() - other, to = moved->getLocation() - other;
    const float before = std::hypot(from.x, from.y), old = getScale();
    if (before > 0) setScale(std::max(old * std::hypot(to.x, to.y) / before, minPossibleScale()));
    setPosition(other + to * 0.5f - (other + from * 0.5f - getPosition()) * (getScale() / old));
    m_touchDistance = INFINITY;
    // A finger that touched a button before the zoom must not press it afterwards.
    for (CCNode* child : getChildren())
        if (auto* menu = dynamic_cast<MyMenu*>(child)) menu->setIsMoved(true);
}

void CCLayerPanZoom::forget(const CCSet& touches) {
    for (const CCTouch* touch : touches) std::erase_if(m_touches, [&](const auto& one) { return one == touch; });
    if (m_touches.empty()) m_touchDistance = 0;
}
void CCLayerPanZoom::ccTouchesEnded(const CCSet& touches) {
    forget(touches);
    if (m_touches.empty() && !m_recovering && !isZooming()) recoverPositionAndScale();
}
void CCLayerPanZoom::ccTouchesCancelled(const CCSet& touches) { forget(touches); }

void CCLayerPanZoom::recoverPositionAndScale() {
    const bool left = leftEdgeDistance() > 0, right = rightEdgeDistance() > 0, bottom = bottomEdgeDistance() > 0,
               top = topEdgeDistance() > 0;
    if (!isBound() || !(left || right || bottom || top)) return;
    const CCPoint at = getPosition();
    const auto ended = Do::call(this, &CCLayerPanZoom::recoverEnded);
    if (getScale() >= minPossibleScale()) {
        const CCPoint way{rightEdgeDistance() - leftEdgeDistance(), topEdgeDistance() - bottomEdgeDistance()};
        runAction(Do::together({Do::moveTo(RecoverySeconds, at + way), ended}));
        return;
    }
    // Returns the map's new position along one axis. `low` is true if there is a gap between the map and the left or
    // lower edge of `m_bounds`, `high` if there is one at the right or upper edge. `isOnlyAxis` is true if the other
    // axis has no gaps.
    const auto target = [](bool low, bool high, bool isOnlyAxis, float now, float from, float room, float length,
                           float anchor) {
        if (!low && !high) return now;
        const float part = low == high || isOnlyAxis ? 0.5f : low ? 0 : 1;
        return from + (room - length) * part + length * anchor;
    };
    m_recovering = true;
    const float scale = minPossibleScale();
    const CCSize size = getContentSize() * scale;
    const auto& [origin, room] = m_bounds;
    const CCPoint to{
        target(left, right, !bottom && !top, at.x, origin.x, room.width, size.width, getAnchorPoint().x),
        target(bottom, top, !left && !right, at.y, origin.y, room.height, size.height, getAnchorPoint().y)};
    runAction(Do::together({Do::scaleTo(RecoverySeconds, scale), Do::moveTo(RecoverySeconds, to), ended}));
}
