// A coloured rectangle that swallows touches, for example to keep them from a list below. Pass the area in points of
// the 800×480 layout, and repeat its lower left corner in `add`. Otherwise the colour lies elsewhere:
//
//     add(this, make<BlockTouchLayer>(ccColor4B{0, 0, 0, 125}, CCRect{54, 162, 120, 285}), {54, 162}, 1001);
#pragma once
#include "engine/CCLayer.h"

class BlockTouchLayer : public CCLayerColor {
public:
    BlockTouchLayer(ccColor4B color, CCRect blocked);
    void registerWithTouchDispatcher() override;
    bool ccTouchBegan(CCTouch* touch) override;

private:
    CCRect m_blocked;  // in pixels of the screen
};
