#include "ui/CCSuspensionLayer.h"

#include <algorithm>

#include "ui/Overlay.h"

static const Opens<CCSuspensionLayer> NAMELESS{[] {
    CCSuspensionLayer::sharedLayer()->showSuspensionMsg(game_str("notice.delcdtime2"), {780, 240}, false);
}};

CCSuspensionLayer* CCSuspensionLayer::sharedLayer(int z) {
    auto* layer = openOverlay<CCSuspensionLayer>(119891006, z ? z : 119891004, nullptr);
    layer->setVisible(true);
    return layer;
}

// Returns the place for the middle of a box that should lie between 0 and `end`. This is `middle` if the box fits
// there. Otherwise the box is moved to the nearer edge.
static float inside(float middle, float length, float end) {
    return middle + length / 2 > end ? end - length / 2 : std::max(middle, length / 2);
}

// If `width` isn't 0, the text wraps, and the background is as high as the text.
void CCSuspensionLayer::show(const char* plate, const std::string& text, float width, CCPoint at, bool onScreen) {
    closeSuspensionMsg();
    if (onScreen) at = inDesignPoints(at);
    m_tip = add(this, make<CCNode>());
    CCSprite* back = addSprite(m_tip, plate, {});
    auto* label = add(m_tip, make<CCLabel>(text, 16, CCSize{width, 0}, AlignLeft));

    CCSize size = label->getContentSize();
    const CCSize drawn = back->getContentSize();
    if (width > 0)
        at.y = inside(at.y, size.height, 480);
    else
        size = {size.width + 30, drawn.height};
    m_tip->setPosition(inside(at.x, size.width, 800), at.y);
    if (drawn.width > 0) back->setScale(size.width / drawn.width, size.height / drawn.height);
}
void CCSuspensionLayer::showSuspensionMsg(const std::string& text, CCPoint at, bool onScreen) {
    show("UI/a/a181.png", text, 0, at, onScreen);
}
void CCSuspensionLayer::showSuspensionMsgMultiLine(const std::string& text, CCPoint at, bool onScreen) {
    show("UI/a/a182.png", text, 475, at, onScreen);
}
void CCSuspensionLayer::closeSuspensionMsg() { discard(m_tip); }
