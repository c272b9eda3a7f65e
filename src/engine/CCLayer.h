// Layers fill the window, lie with their lower left corner at their position and can take touches and the back key.
#pragma once
#include "engine/CCNode.h"
#include "engine/Renderer.h"
#include "engine/Touches.h"

class CCLayer : public CCNode, public CCTouchHandler {
public:
    CCLayer();

    // A touch-enabled layer registers whenever it enters the stage. Unless it overrides `registerWithTouchDispatcher`,
    // it gets all touches as a standard handler.
    void setTouchEnabled(bool enabled);
    bool isTouchEnabled() const { return m_touchEnabled; }
    virtual void registerWithTouchDispatcher();
    // Called when the layer leaves the dispatcher: it never hears how its touches end.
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
