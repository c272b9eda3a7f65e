/*
 * Covers a scene with a turning wheel and a caption while the game waits for something. Opening,
 * finding and closing all go through the overlay functions under one tag, so no caller has to keep
 * a pointer to the layer. The open layer takes the touches itself, and a scheduled check closes it
 * when it has been there for `Protocol::SecondsUntilLost`.
 */
#include "ui/CCProgress.h"

#include "app/DebugLog.h"
#include "engine/Clock.h"
#include "engine/lastTouch.h"
#include "net/send.h"
#include "ui/FrameAnimation.h"
#include "ui/Overlay.h"
#include "ui/WaitsForProgress.h"

static const Opens<CCProgress> NAMELESS{[] { CCProgress::openProgress(); }};

static constexpr int ProgressTag = 891004;

CCProgress::CCProgress() : m_openedAt(Clock::steady()) {
    const CCPoint centre = middle(this);
    auto* backdrop = make<CCLayerColor>(ccColor4B{128, 128, 128, 0});
    addChild(backdrop);
    auto* wheel = make<CCSprite>();
    wheel->setPosition(centre);
    wheel->setScale(G::scaleX, G::scaleY);
    wheel->runAction(loopFrames("loading_", 12, 0.8f));
    backdrop->addChild(wheel);
    m_caption = add(this, make<CCLabel>("", 18.f), centre - CCPoint{0, 60});
    m_caption->setScale(G::scaleX, G::scaleY);
    setTouchEnabled(true);
    schedule(&CCProgress::judgeTimeOutUpdate);
}
void CCProgress::registerWithTouchDispatcher() { TouchDispatcher::shared().addTargeted(this, -128, true); }

void CCProgress::openProgress(CCScene* scene) {
    debugLog("openProgress");
    openOverlay<CCProgress>(ProgressTag, ProgressTag, scene);
}
void CCProgress::closeProgress(CCScene* scene) {
    debugLog("closeProgress");
    // This test must come before `closeOverlay`, because afterwards the indicator can no longer be
    // found. A guide is told in either case, even if no indicator was open.
    if (getProgress(scene)) noteChange();
    closeOverlay(ProgressTag, scene);
    if (auto* guide = findOverlay<WaitsForProgress>(WaitsForProgress::Tag, scene)) guide->progressClosed();
}
CCProgress* CCProgress::getProgress(CCScene* scene) { return findOverlay<CCProgress>(ProgressTag, scene); }

void CCProgress::judgeTimeOutUpdate(float) {
    // The parent is passed because the layer may lie in a scene that isn't the running one, which
    // null would select.
    if (Clock::steady() - m_openedAt >= Protocol::SecondsUntilLost) closeProgress(static_cast<CCScene*>(getParent()));
}

void CCProgress::setText(const std::string& key) { m_caption->setString(game_str(key)); }
void CCProgress::setText(const std::string& key, const std::string& extra) {
    m_caption->setString(game_str(key) + " " + extra);
}
