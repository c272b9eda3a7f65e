#include "features/chat/CCPublicChatLayer.h"

#include "app/GlobelValue.h"
#include "engine/CCAction.h"
#include "engine/Renderer.h"
#include "features/chat/CCChatDialog.h"
#include "features/chat/ChatLine.h"
#include "state/chat.h"

CCPublicChatLayer::CCPublicChatLayer(bool isBattleView, bool takesNoTouch)
    : m_room(isBattleView ? 550 : 800), m_place{0, isBattleView ? 38.f : 90.f} {
    scaleToScreen(this);
    setTouchEnabled(!isBattleView && !takesNoTouch);
    m_bar = addSpriteFrame(this, "f68.png", m_place, BottomLeft);
    m_bar->setVisible(false);
    schedule(&CCPublicChatLayer::chatListener, 0.1f);
}

void CCPublicChatLayer::visit() {
    const Clip clip({0, 0, m_room * GlobelValue::scaleX, 480 * GlobelValue::scaleY});
    CCLayer::visit();
}

Widgets::Pieces CCPublicChatLayer::lineOf(const Protocol::Packet_S2C_ChatMsg& message) {
    const ChatLine line(message, inBrackets(message.serverId.str()), ChatLine::Bar);
    Pieces pieces;
    for (const ChatCont& run : line.runs)
        pieces.emplace_back(run.text,
                            run.color.empty() ? line.color : CCDataTools::getColorCCC3("0x" + run.color.substr(1)));
    if (line.kind == ChatLine::Notice) pieces[0].first.insert(0, " ");
    return pieces;
}

void CCPublicChatLayer::chatListener(float) {
    if (!std::exchange(GlobelValue::newChatMsg, false) || GlobelValue::chatMsgs.empty()) return;
    m_bar->removeAllChildren();
    m_bar->stopAllActions();
    m_bar->setPosition(m_place);

    float width = 0;
    for (const auto& [text, color] : lineOf(GlobelValue::chatMsgs.back())) {
        CCLabel* label = add(m_bar, make<CCLabel>(text, 20), {width, middle(m_bar).y});
        label->setAnchorPoint(LeftMiddle);
        label->setColor(color);
        GlobelValue::createChatEmoji(label);
        width += label->getContentSize().width;
    }
    if (const float hidden = width - m_room; hidden > 0) {
        constexpr float speed = 35;
        CCAction* there = Do::moveBy(hidden / speed, {-hidden, 0});
        m_bar->runAction(Do::repeat(Do::sequence({there, there->reverse()}), 3));
    }
    m_bar->setShownWidth(width + 10);
    m_bar->setVisible(true);
    unschedule(&CCPublicChatLayer::closeChat);
    schedule(&CCPublicChatLayer::closeChat, 15);
}
void CCPublicChatLayer::closeChat(float) {
    unschedule(&CCPublicChatLayer::closeChat);
    m_bar->setVisible(false);
}

void CCPublicChatLayer::registerWithTouchDispatcher() { TouchDispatcher::shared().addTargeted(this, 0, true); }
// The place of the bar counts, not how far its line has moved.
bool CCPublicChatLayer::ccTouchBegan(CCTouch* touch) {
    const CCRect area{m_place, m_bar->getContentSize()};
    if (!m_bar->isVisible() || !area.contains(convertToNodeSpace(touch->getLocation()))) return false;
    addToScene(make<CCChatDialog>(false), 55);
    return true;
}
