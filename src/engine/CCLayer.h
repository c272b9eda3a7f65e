// A layer can take touches. It is as large as the window, unless it gets another size. Its position is that of its
// lower left corner before scaling and turning.
#pragma once
#include "engine/CCNode.h"
#include "engine/Renderer.h"
#include "engine/Touches.h"

class CCLayer : public CCNode, public CCTouchHandler {
public:
    CCLayer();

    // An enabled layer gets touches while it is part of the running scene or of the director's overlay. By default it
    // gets all touches that nobody else has swallowed. Override `registerWithTouchDispatcher` for other rules
    // (Touches.h).
    void setTouchEnabled(bool enabled);
    bool isTouchEnabled() const { return m_touchEnabled; }
    virtual void registerWithTouchDispatcher();
    // Called when the layer stops getting touches. Override it to forget the touches that are still down, because the
    // layer won't learn when they end.
    virtual void forgetTouches() {}
    void onEnter() override;
    void onExit() override;

private:
    void leaveTouchDispatcher();

    bool m_touchEnabled = false;
};

class CCLayerColor : public CCLayer {
public:
    explicit CCLayerColor(ccColor4B color);  // as large as the window
    CCLayerColor(ccColor4B color, float width, float height);
    void setBlend(Blend blend) { m_blend = blend; }
    void draw() override;

private:
    Blend m_blend;
};

class CCScene : public CCNode {
public:
    CCScene();
};
