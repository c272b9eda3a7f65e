/*
 * Shows a text on a plate and removes itself at the first touch that reaches it, which it declines
 * so that other layers get it too.
 */
#include "ui/CTipsNoticeLayer.h"

CTipsNoticeLayer::CTipsNoticeLayer(const std::string& text, CCPoint at) {
    CCLabel* label = addLabel(this, text, at + CCPoint{5, 0}, {255, 247, 28}, 15);
    reorderChild(label, 2);
    auto* plate = make<CCMenuItemSprite>(makeSprite("d679.png"), makeSprite("d679.png"), nullptr);
    // For a text of 150 on a plate of 200, the scale is 0.85, which gives 170. The test avoids a
    // division by zero.
    if (const float width = plate->getContentSize().width)
        plate->setScaleX(label->getContentSize().width / width + 0.1f);
    add(add(this, make<MyMenuNotPass>(), {}, 1), plate, at, 1);
    setTouchEnabled(true);
}
void CTipsNoticeLayer::registerWithTouchDispatcher() { TouchDispatcher::shared().addTargeted(this, 0, false); }
bool CTipsNoticeLayer::ccTouchBegan(CCTouch*) {
    removeFromParent();
    return false;
}
