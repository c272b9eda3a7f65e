#include "engine/CCLayer.h"

#include "engine/CCDirector.h"

CCLayer::CCLayer() {
    setPlacedByCorner(true);
    setAnchorPoint({0.5f, 0.5f});
    setContentSize(CCDirector::shared().getWinSize());
}

void CCLayer::registerWithTouchDispatcher() { TouchDispatcher::shared().addStandard(this, 0); }

void CCLayer::setTouchEnabled(bool enabled) {
    if (m_touchEnabled == enabled) return;
    m_touchEnabled = enabled;
    if (!isRunning()) return;
    enabled ? registerWithTouchDispatcher() : leaveTouchDispatcher();
}
void CCLayer::leaveTouchDispatcher() {
    TouchDispatcher::shared().remove(this);
    forgetTouches();
}

// Registers before the children enter. Otherwise the layer could get touches before its own children.
void CCLayer::onEnter() {
    if (m_touchEnabled) registerWithTouchDispatcher();
    CCNode::onEnter();
}
void CCLayer::onExit() {
    if (m_touchEnabled) leaveTouchDispatcher();
    CCNode::onExit();
}

CCLayerColor::CCLayerColor(ccColor4B color) {
    setColor({color.r, color.g, color.b});
    setOpacity(color.a);
}
CCLayerColor::CCLayerColor(ccColor4B color, float width, float height) : CCLayerColor(color) {
    setContentSize({width, height});
}
void CCLayerColor::draw() {
    if (m_tint.a) Renderer::shared().fill({CCPointZero, getContentSize()}, m_tint, m_blend);
}

CCScene::CCScene() {
    setPlacedByCorner(true);
    setAnchorPoint({0.5f, 0.5f});
    setContentSize(CCDirector::shared().getWinSize());
}
