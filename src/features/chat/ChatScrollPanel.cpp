#include "features/chat/ChatScrollPanel.h"

#include <algorithm>
#include <cmath>

#include "engine/CCTextField.h"
#include "engine/Clock.h"
#include "engine/Renderer.h"

static constexpr CCPoint viewCorner{32, 77};

namespace {
class ClippedLines : public CCNode {
    void visit() override {
        const float x = G::scaleX, y = G::scaleY;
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

// Returns the menu that makes a message react to taps, or null. Only this panel passes touches to the menu. Otherwise
// the menu of a new message would get touches before the buttons that lie above the message.
static CCMenu* menuOf(const CCNode* line) {
    return line->getChildren().empty() ? nullptr : dynamic_cast<CCMenu*>(line->getChildren().front());
}

// The height of the messages that the player can scroll back to, in points. Older messages are removed.
static constexpr float most = 3000;

void ChatScrollPanel::addContent(CCNode* line) {
    constexpr float gap = 5;
    m_contentHeight += line->getContentSize().height + gap;
    line->setAnchorPoint(BottomLeft);
    if (CCMenu* menu = menuOf(line)) menu->setTouchEnabled(false);
    add(m_lines, line, {0, Height - m_contentHeight});
    while (m_lines->getChildren().front()->getPosition().y + m_contentHeight - Height > most)
        m_lines->getChildren().front()->removeFromParent();
    const float before = m_lines->getPosition().y;
    goBack(m_back);
    justRisen();
    m_rises.push_back({Clock::steady(), m_lines->getPosition().y - before});
}

// Returns how far new messages have moved the older ones up in the last 0.3 seconds.
float ChatScrollPanel::justRisen() {
    constexpr double seen = 0.3;
    while (!m_rises.empty() && Clock::steady() - m_rises.front().when > seen) m_rises.pop_front();
    float all = 0;
    for (const Rise& rise : m_rises) all += rise.by;
    return all;
}

float ChatScrollPanel::farthest() const { return std::max(std::min(m_contentHeight, most) - Height, 0.f); }
void ChatScrollPanel::goBack(float distance) {
    m_back = std::clamp(distance, 0.f, farthest());
    const float up = std::max(m_contentHeight - Height, 0.f) - m_back;
    m_lines->setPosition(viewCorner + CCPoint{0, up});
    // Hide the messages outside the view. Otherwise the game would draw them for nothing.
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
void ChatScrollPanel::onExit() {
    letGo();
    CCLayer::onExit();
}

// Passes the touch to the messages as if the newest ones hadn't moved the others yet. Otherwise the player could press
// a message that has just moved under his finger.
CCMenu* ChatScrollPanel::press(CCTouch* touch) {
    const CCPoint now = m_lines->getPosition();
    m_lines->setPosition(now - CCPoint{0, justRisen()});
    CCMenu* pressed = nullptr;
    for (CCNode* line : m_lines->getChildren())
        if (CCMenu* menu = menuOf(line); !pressed && menu && menu->ccTouchBegan(touch)) pressed = menu;
    m_lines->setPosition(now);
    return pressed;
}
void ChatScrollPanel::letGo() {
    if (const Ref<CCMenu> pressed = std::exchange(m_pressed, nullptr)) pressed->ccTouchCancelled(nullptr);
    if (std::exchange(m_moved, Nothing) == Thumb)
        m_thumb->setDisplayFrame(SpriteFrameCache::shared().find("c56_1.png"));
}

bool ChatScrollPanel::ccTouchBegan(CCTouch* touch) {
    if (!isShown() || m_moved != Nothing) return false;
    m_lastTouch = convertToNodeSpace(touch->getLocation());
    if (m_thumb->isVisible() && m_thumb->boundingBox().contains(m_lastTouch)) {
        m_moved = Thumb;
        m_thumb->setDisplayFrame(SpriteFrameCache::shared().find("c56_2.png"));
    } else if (CCRect{viewCorner, {Width, Height}}.contains(m_lastTouch)) {
        m_moved = Lines;
        // If the player is typing a message, a tap or double tap only closes the keyboard. Otherwise it could choose
        // another receiver.
        const CCTextField* field = Keyboard::shared().field();
        const bool isTyping = field && !field->getString().empty();
        m_closesKeyboard = isTyping || (m_closesKeyboard && touch->isSecondTap());
        if (!m_closesKeyboard) m_pressed = press(touch);
    }
    return m_moved != Nothing;
}
void ChatScrollPanel::ccTouchMoved(CCTouch* touch) {
    const CCPoint at = convertToNodeSpace(touch->getLocation());
    if (m_pressed && touch->isDrag()) std::exchange(m_pressed, nullptr)->ccTouchCancelled(touch);
    const float up = at.y - std::exchange(m_lastTouch, at).y;
    if (m_moved == Lines) goBack(m_back - up);
    if (m_moved == Thumb) goBack(m_back + up / m_bar->getContentSize().height * farthest());
}
void ChatScrollPanel::ccTouchEnded(CCTouch* touch) {
    const Ref<CCMenu> pressed = std::exchange(m_pressed, nullptr);
    letGo();
    if (pressed) pressed->ccTouchEnded(touch);
}
