#include "features/chat/ChatScrollPanel.h"

#include <algorithm>

#include "app/GlobelValue.h"
#include "engine/Renderer.h"

static constexpr CCPoint viewCorner{32, 77};

namespace {
class ClippedLines : public CCNode {
    void visit() override {
        const float x = GlobelValue::scaleX, y = GlobelValue::scaleY;
        const Clip clip({viewCorner.x * x, viewCorner.y * y, ChatScrollPanel::Width * x, ChatScrollPanel::Height * y});
        CCNode::visit();
    }
};
}  // namespace

ChatScrollPanel::ChatScrollPanel()
    : m_lines(add(this, make<ClippedLines>(), viewCorner)),
      m_bar(addSprite(this, "UI/scroll_bar.jpg", {750, 240})),
      m_thumb(addSpriteFrame(this, "c56_1.png", {})) {
    setTouchEnabled(true);
    goBack(0);
}

// The touches of menus that come later would go before those of the buttons and cards above the lines.
static CCMenu* menuOf(const CCNode* line) {
    return line->getChildren().empty() ? nullptr : dynamic_cast<CCMenu*>(line->getChildren().front());
}

// What the reader can go back to; older lines are dropped.
static constexpr float most = 3000;

void ChatScrollPanel::addContent(CCNode* line) {
    constexpr float gap = 5;
    m_contentHeight += line->getContentSize().height + gap;
    line->setAnchorPoint(BottomLeft);
    if (CCMenu* menu = menuOf(line)) menu->setTouchEnabled(false);
    add(m_lines, line, {0, Height - m_contentHeight});
    while (m_lines->getChildren().front()->getPosition().y + m_contentHeight - Height > most)
        m_lines->getChildren().front()->removeFromParent();
    goBack(m_back);
}

float ChatScrollPanel::farthest() const { return std::max(std::min(m_contentHeight, most) - Height, 0.f); }
void ChatScrollPanel::goBack(float distance) {
    m_back = std::clamp(distance, 0.f, farthest());
    const float up = std::max(m_contentHeight - Height, 0.f) - m_back;
    m_lines->setPosition(viewCorner + CCPoint{0, up});
    // What lies outside must not be tapped either.
    for (CCNode* line : m_lines->getChildren()) {
        const float bottom = line->getPosition().y + up;
        line->setVisible(bottom < Height && bottom + line->getContentSize().height > 0);
    }

    const bool isLonger = m_contentHeight > Height;
    m_bar->setVisible(isLonger);
    m_thumb->setVisible(isLonger);
    const CCRect bar = m_bar->boundingBox();
    const float part = farthest() > 0 ? m_back / farthest() : 0;
    m_thumb->setPosition(m_bar->getPosition().x, bar.origin.y + part * bar.size.height);
}

void ChatScrollPanel::registerWithTouchDispatcher() { TouchDispatcher::shared().addTargeted(this, 0, false); }
bool ChatScrollPanel::ccTouchBegan(CCTouch* touch) {
    if (!isShown()) return false;
    m_lastTouch = convertToNodeSpace(touch->getLocation());
    m_moved = Nothing;
    if (m_thumb->isVisible() && m_thumb->boundingBox().contains(m_lastTouch)) {
        m_moved = Thumb;
        m_thumb->setDisplayFrame(SpriteFrameCache::shared().find("c56_2.png"));
    } else if (CCRect{viewCorner, {Width, Height}}.contains(m_lastTouch)) {
        m_moved = Lines;
        for (CCNode* line : m_lines->getChildren())
            if (CCMenu* menu = menuOf(line); menu && menu->ccTouchBegan(touch)) m_pressed = menu;
    }
    return true;
}
void ChatScrollPanel::ccTouchMoved(CCTouch* touch) {
    const CCPoint at = convertToNodeSpace(touch->getLocation());
    if (m_pressed) m_pressed->ccTouchMoved(touch);
    const float up = at.y - std::exchange(m_lastTouch, at).y;
    if (m_moved == Lines) goBack(m_back - up);
    if (m_moved == Thumb) goBack(m_back + up / m_bar->getContentSize().height * farthest());
}
void ChatScrollPanel::ccTouchEnded(CCTouch* touch) {
    if (const Ref<CCMenu> pressed = std::exchange(m_pressed, nullptr)) pressed->ccTouchEnded(touch);
    if (std::exchange(m_moved, Nothing) == Thumb)
        m_thumb->setDisplayFrame(SpriteFrameCache::shared().find("c56_1.png"));
}
