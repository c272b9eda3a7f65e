// A map that the player can drag with one finger, pinch with two, and zoom with a double tap:
//
//     m_map = CCLayerPanZoom::node();
//     addSprite(m_map, "castle_back.png", {}, BottomLeft);
//     m_map->cover(screen, size, 1.5f);
#pragma once
#include "engine/CCLayer.h"
#include "ui/MyMenu.h"

class CCLayerPanZoom : public CCLayer, public DoubleTapZoom {
public:
    CCLayerPanZoom();
    static CCLayerPanZoom* node() { return make<CCLayerPanZoom>(); }

    // Sets the size of the map, the part of the parent that it covers, and the largest scale. At the smallest scale,
    // the map just covers that part. The first scale is halfway between these limits.
    void cover(CCSize screen, CCSize size, float maxScale);
    // The part of the parent that the map must cover. If this isn't set, the map moves freely.
    void setPanBoundsRect(CCRect bounds);
    void setMinScale(float scale);
    void setMaxScale(float scale);
    float minScale() const { return m_minScale; }
    float maxScale() const { return m_maxScale; }
    // The smallest scale at which the map still covers the area from `setPanBoundsRect`. Returns `minScale()` without
    // such an area, or if the map is empty because its picture is missing.
    float minPossibleScale() const;

    // Keep the scale and the position within the limits. `Do::scaleTo` and `Do::moveTo` can exceed these limits,
    // because they call `CCNode::setScale` and `CCNode::setPosition`.
    void setScale(float scale);
    void setPosition(const CCPoint& position);
    void setPosition(float x, float y) { setPosition(CCPoint{x, y}); }

    // The width of the uncovered strip on each side; 0 if the map covers that side.
    float leftEdgeDistance() const;
    float rightEdgeDistance() const;
    float bottomEdgeDistance() const;
    float topEdgeDistance() const;
    // Moves and scales the map smoothly until it covers its part of the parent again.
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
    float m_touchDistance = 0;            // how far a single finger has moved; infinite after a pinch
    CCRect m_bounds;
    float m_minScale = 0.7f, m_maxScale = 3;
    bool m_recovering = false, m_tapPending = false;
};
