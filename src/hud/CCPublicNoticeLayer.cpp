/*
 * Moves the messages of `G::broadMsgs` through a clipped strip, one at a time. Every two seconds,
 * `listener` drops the messages whose time is over and starts a move layer if none is running.
 * `animCallBack` cleans up at the end of a run. The index of the next message and the position of
 * an interrupted run are kept in `G`, so they outlive this layer and the next one can go on from
 * there.
 */
#include "hud/CCPublicNoticeLayer.h"

#include "app/CCGameSysTools.h"
#include "app/DebugLog.h"
#include "config/ChatCont.h"
#include "engine/CCAction.h"
#include "engine/Renderer.h"
#include "state/chat.h"
#include "state/overlay.h"

static constexpr CCPoint Origin{200, 375};
static constexpr float Width = 400;

CCPublicNoticeLayer::CCPublicNoticeLayer() {
    // The flag is static, so a value from an earlier layer could still be set.
    s_isInRect = false;
    setTouchEnabled(true);
    m_background = addSpriteFrame(this, "f68.png", Origin, BottomMiddle);
    m_background->setVisible(false);
}

CCRect CCPublicNoticeLayer::window() const {
    const CCPoint scale{G::scaleX, G::scaleY};
    // `Origin` is the middle of the window's bottom edge for the background sprite, but the left
    // end of the strip for this rectangle, the clipping and the movement.
    return {Origin.x * scale.x, Origin.y * scale.y, Width * scale.x, m_background->getContentSize().height * scale.y};
}
void CCPublicNoticeLayer::visit() {
    // The clipping lasts as long as this object, so it must live until the children are drawn.
    const Clip clip(window());
    CCLayer::visit();
}

// Don't swallow touches. Otherwise the map below would get none.
void CCPublicNoticeLayer::registerWithTouchDispatcher() { TouchDispatcher::shared().addTargeted(this, 0, false); }
bool CCPublicNoticeLayer::ccTouchBegan(CCTouch* touch) {
    s_isInRect = window().contains(touch->getLocation());
    debugLog("s_isInRect=%d", s_isInRect);
    return true;
}

void CCPublicNoticeLayer::onEnterTransitionDidFinish() {
    CCLayer::onEnterTransitionDidFinish();
    listener(0);
    schedule(&CCPublicNoticeLayer::listener, 2);
}

void CCPublicNoticeLayer::listener(float) {
    int place = 0;
    // `next` is a copy because the index in `G` changes during the loop, while `place` counts the
    // old positions. If the index is 2 and message 0 is dropped, the index becomes 1 and still
    // means the same message.
    std::erase_if(G::broadMsgs, [&, next = G::broadMsgNums](const auto& message) {
        const bool isOver = message.lifeSeconds.left() == 0;
        if (isOver && place == next) G::broadPoint = {};  // begin the next announcement at the right edge
        if (isOver && place < next) --G::broadMsgNums;
        ++place;
        return isOver;
    });
    if (G::broadMsgs.empty()) {
        // Without messages left, a running announcement is cut off at once.
        if (m_moveLayer) animCallBack();
        return;
    }
    const bool goesOn = G::broadPoint != CCPointZero;
    // An interrupted run continues without waiting for the interval, as it isn't a new
    // announcement.
    if (m_moveLayer || (G::broadMsgInterval.left() && !goesOn)) return;

    m_moveLayer = make<CCPublicNoticeMoveLayer>(m_background->getContentSize().height);
    m_background->setVisible(true);
    constexpr float speed = 50;
    const CCPoint from = goesOn ? G::broadPoint : CCPoint{Origin.x + Width, Origin.y};
    // The run ends when the whole text has passed the left edge. A text 150 wide moves from 600 to
    // 50, which takes 11 seconds at 50 points per second. If it resumes at 300, it needs only 5,
    // so the speed stays the same.
    const CCPoint to{Origin.x - m_moveLayer->getContentLen(), Origin.y};
    add(this, m_moveLayer, from)
        ->runAction(Do::sequence(
            {Do::moveTo((from.x - to.x) / speed, to), Do::call(this, &CCPublicNoticeLayer::animCallBack)}));
}
void CCPublicNoticeLayer::animCallBack() {
    discard(m_moveLayer);
    G::broadPoint = {};
    m_background->setVisible(false);
}

void CCPublicNoticeLayer::onExit() {
    CCLayer::onExit();
    // Read the position before the move layer is discarded. Zero means that there is nothing to
    // resume.
    G::broadPoint = m_moveLayer ? m_moveLayer->getPosition() : CCPointZero;
    if (!m_moveLayer) return;
    // The move layer's constructor has already advanced the index. Taking that step back lets the
    // next layer pick the same message again if it is still in the list.
    if (G::broadMsgNums > 0) --G::broadMsgNums;
    // Remove the text. Otherwise the whole announcement would run again when the player returns from a battle.
    discard(m_moveLayer);
    m_background->setVisible(false);
}

CCPublicNoticeMoveLayer::CCPublicNoticeMoveLayer(float height) {
    // After the last message, start over with the first: with three messages, an index of 3
    // becomes 0. The list must not be empty here; `listener` returns before that can happen.
    if (G::broadMsgNums >= int(G::broadMsgs.size())) G::broadMsgNums = 0;
    const auto& message = *std::next(G::broadMsgs.begin(), G::broadMsgNums++);
    // The interval counts from the start of a run, not from its end.
    G::broadMsgInterval.start(message.intervalSeconds);

    std::string text;
    // The parts of the message are joined into one label with one button, so if several parts have
    // links, the last one is used.
    for (const ChatCont& run : CCDataTools::getChatXmlData(message.text.str())) {
        text += run.text;
        if (!run.link.empty()) m_link = run.link;
    }
    debugLog("m_noticeLabel=%s", text.c_str());
    m_noticeLabel = make<CCLabel>(text, 18.f);
    m_noticeLabel->setColor(m_link.empty() ? Cream : ccColor3B{51, 204, 255});
    auto* item =
        make<CCMenuItemLabel>(m_noticeLabel, Callback<CCObject*>(this, &CCPublicNoticeMoveLayer::menuHrefCallback));
    item->setGrows(false);
    item->setAnchorPoint(LeftMiddle);
    add(add(this, make<MyMenu>()), item, {0, height / 2}, 1);
}

// Ignores taps outside the window. The text is invisible there, but its button still receives them.
void CCPublicNoticeMoveLayer::menuHrefCallback() {
    // The exchange comes first in the condition, so the flag is reset even if the announcement has
    // no link.
    if (!std::exchange(CCPublicNoticeLayer::s_isInRect, false) || m_link.empty()) return;
    debugLog("Click Chat Msg Href=%s", m_link.c_str());
    CCGameSysTools::toPay(m_link);
}
