/*
 * Polls for a new chat message and shows the last one in a bar, whose labels are rebuilt each
 * time. chatListener() clears G::newChatMsg, places the labels side by side, starts the scrolling
 * if they don't fit and restarts the timer that leads to closeChat(). A tap on the visible bar
 * opens the chat window.
 */
#include "features/chat/CCPublicChatLayer.h"

#include "engine/CCAction.h"
#include "engine/Renderer.h"
#include "features/chat/CCChatDialog.h"
#include "features/chat/ChatLine.h"
#include "state/chat.h"
#include "ui/ChatEmoji.h"

CCPublicChatLayer::CCPublicChatLayer(bool isBattleView, bool takesNoTouch)
    : m_room(isBattleView ? 550 : 800), m_place{0, isBattleView ? 38.f : 90.f} {
    scaleToScreen(this);
    setTouchEnabled(!isBattleView && !takesNoTouch);
    m_bar = addSpriteFrame(this, "f68.png", m_place, BottomLeft);
    m_bar->setVisible(false);
    schedule(&CCPublicChatLayer::chatListener, 0.1f);
}

void CCPublicChatLayer::visit() {
    // The clip is a named local, so that it lasts until the bar is drawn. Its size is in screen
    // units, hence the scale factors.
    const Clip clip({0, 0, m_room * G::scaleX, 480 * G::scaleY});
    CCLayer::visit();
}

std::vector<CCLabel*> CCPublicChatLayer::labelsOf(const Protocol::Packet_S2C_ChatMsg& message) {
    constexpr float size = 20;
    const ChatLine line(message, inBrackets(message.serverId.str()), ChatLine::Bar);
    if (line.kind == ChatLine::Spoken) {
        auto* label = make<CCMarkupLabel>(line.runs[0].text, size);
        label->setColor(line.color);
        G::createChatEmoji(label);
        return {label};
    }
    std::vector<CCLabel*> labels;
    for (const ChatCont& run : line.runs) {
        const bool isFirst = labels.empty() && line.kind == ChatLine::Notice;
        labels.push_back(make<CCLabel>((isFirst ? " " : "") + run.text, size));
        // "0x" replaces the first character, so "#FFCC00" becomes "0xFFCC00". An empty colour must
        // be tested first, because substr(1) would throw.
        labels.back()->setColor(run.color.empty() ? line.color : CCDataTools::getColorCCC3("0x" + run.color.substr(1)));
    }
    return labels;
}

void CCPublicChatLayer::chatListener(float) {
    // If several messages arrive between two calls, only the last one is shown.
    if (!std::exchange(G::newChatMsg, false) || G::chatMsgs.empty()) return;
    m_bar->removeAllChildren();
    // Otherwise the scrolling of the previous message would go on moving the new one.
    m_bar->stopAllActions();
    m_bar->setPosition(m_place);

    float width = 0;
    for (CCLabel* label : labelsOf(G::chatMsgs.back())) {
        add(m_bar, label, {width, middle(m_bar).y});
        label->setAnchorPoint(LeftMiddle);
        width += label->getContentSize().width;
    }
    if (const float hidden = width - m_room; hidden > 0) {
        // A text of 1150 in a room of 800 hides 350, so it scrolls for 10 seconds each way.
        const float seconds = hidden / 35;
        CCAction *there = Do::moveBy(seconds, {-hidden, 0}), *back = Do::moveBy(seconds, {hidden, 0});
        m_bar->runAction(Do::repeat(Do::sequence({there, back}), 3));
    }
    m_bar->setShownWidth(width + 10);
    m_bar->setVisible(true);
    // Gives the new message its full 15 seconds, even if the previous one is still shown.
    unschedule(&CCPublicChatLayer::closeChat);
    schedule(&CCPublicChatLayer::closeChat, 15);
}
void CCPublicChatLayer::closeChat(float) {
    // A scheduled method repeats, so it must stop itself after the first call.
    unschedule(&CCPublicChatLayer::closeChat);
    m_bar->setVisible(false);
}

void CCPublicChatLayer::registerWithTouchDispatcher() { TouchDispatcher::shared().addTargeted(this, 0, true); }
// Test the bar's original place. A long message moves the bar, but not the area that reacts to taps.
bool CCPublicChatLayer::ccTouchBegan(CCTouch* touch) {
    const CCRect area{m_place, m_bar->getContentSize()};
    if (!m_bar->isVisible() || !area.contains(convertToNodeSpace(touch->getLocation()))) return false;
    addToScene(make<CCChatDialog>(false), 55);
    return true;
}
