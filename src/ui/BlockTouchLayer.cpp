/*
 * Swallows touches that begin in a rectangle, which is scaled from layout points to pixels to
 * match the touch's location.
 */
#include "ui/BlockTouchLayer.h"

#include "state/GlobelValue.h"

BlockTouchLayer::BlockTouchLayer(ccColor4B color, CCRect blocked)
    : CCLayerColor(color, blocked.size.width, blocked.size.height),
      m_blocked(blocked.origin.x * G::scaleX, blocked.origin.y * G::scaleY, blocked.size.width * G::scaleX,
                blocked.size.height * G::scaleY) {
    setTouchEnabled(true);
}
void BlockTouchLayer::registerWithTouchDispatcher() { TouchDispatcher::shared().addTargeted(this, 0, true); }
// While the layer is hidden, touches pass through.
bool BlockTouchLayer::ccTouchBegan(CCTouch* touch) { return isShown() && m_blocked.contains(touch->getLocation()); }
