// A map that the player drags with one finger, pinches with two and zooms with a double tap. It never uncovers the part
// of the screen that it has to fill.
//
//     m_map = CCLayerPanZoom::node();
//     addSprite(m_map, "castle_back.png", {}, BottomLeft);
//     m_map->cover(screen, size, 0.5f, 1.5f);
#pragma once
#include "engine/CCLayer.h"
#include "ui/MyMenu.h"

class CCLayerPanZoom : public CCLayer, public DoubleTapZoom {
public:
    CCLayerPanZoom();
    static CCLayerPanZoom* node() { return make<CCLayerPanZoom>(); }

    // Gives the map its size and its limits, and a scale halfway between them.
    void cover(CCSize screen, CCSize size, float minScale, float maxScale);
    // What the map must cover, in its parent. Without it the map moves freely.
    void setPanBoundsRect(CCRect bounds);
    void setMinScale(float scale);
    void setMaxScale(float scale);
    float minScale() const { return m_minScale; }
    float maxScale() const { return m_maxScale; }
    // The smallest at which the map covers its bounds.
    float minPossibleScale() const;

    // These two keep to the limits. They do not replace those of the node, which actions call and which may go beyond.
    void setScale(float scale);
    void setPosition(const CCPoint& position);
    void setPosition(float x, float y) { setPosition(CCPoint{x, y}); }

    // How much of the bounds is uncovered at each side.
    float leftEdgeDistance() const;
    float rightEdgeDistance() const;
    float bottomEdgeDistance() const;
    float topEdgeDistance() const;
    // Goes back to where the map covers its bounds.
    void recoverPositionAndScale();

    void forgetTap() override { m_tapPending = false; }
    void onExit() override;
    void forgetTouches() override;
    void ccTouchesBegan(const CCSet& touches) override;
    void ccTouchesMoved(const CCSet& touches) override;
    void ccTouchesEnded(const CCSet& touches) override;
    void ccTouchesCancelled(const CCSet& touches) override;

private:
    bool isBound() const { return m_bounds.size.width != 0 || m_bounds.size.height != 0; }
    void pinch(const CCTouch* moved);
    void forget(const CCSet& touches);
    void recoverEnded() { m_recovering = false; }
    void doubleClickCheck(float);
    bool isZooming() const;
    void zoomToTap();

    std::vector<Ref<CCTouch>> m_touches;  // in the order in which they began
    float m_touchDistance = 0;            // travelled by a single finger
    CCRect m_bounds;
    float m_minScale = 0.7f, m_maxScale = 3;
    bool m_recovering = false, m_tapPending = false;
};
