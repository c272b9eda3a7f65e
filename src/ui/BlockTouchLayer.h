// Keeps all touches in a rectangle of the design screen from what lies below, and may cover it with a colour:
//     add(this, make<BlockTouchLayer>(ccColor4B{0, 0, 0, 125}, CCRect{54, 162, 120, 285}), {54, 162}, 1001);
#pragma once
#include "engine/CCLayer.h"

class BlockTouchLayer : public CCLayerColor {
public:
    BlockTouchLayer(ccColor4B color, CCRect blocked);
    void registerWithTouchDispatcher() override;
    bool ccTouchBegan(CCTouch* touch) override;

private:
    CCRect m_blocked;  // on the screen
};
