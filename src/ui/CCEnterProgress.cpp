/*
 * Shows progress by cutting the bar to a share of its full width and moving an animation to the
 * cut.
 */
#include "ui/CCEnterProgress.h"

#include <algorithm>

#include "ui/FrameAnimation.h"

static const Opens<CCEnterProgress> NAMELESS{[] { addToScene(make<CCEnterProgress>())->setStep(60, false); }};

CCEnterProgress::CCEnterProgress() {
    scaleToScreen(this);
    setVisible(false);
    CCSprite* frame = addSpriteFrame(this, "b20.png", {400, 99});
    // Anchored at its left end, so `setStep` can add the shown width to this position.
    m_bar = addSpriteFrame(frame, "b21.png", {30, middle(frame).y}, LeftMiddle);
    m_fullWidth = m_bar->getContentSize().width;
    m_runner = addSpriteFrame(frame, "LOADING_01.png", m_bar->getPosition() + CCPoint{m_fullWidth - 66, 0});
    m_runner->setScaleY(2);
    m_runner->runAction(loopFrames("LOADING_", 8, 0.8f));
    m_caption = add(this, make<CCLabel>(game_str("pretext.entergame.text2"), 16), {400, 78});
}

void CCEnterProgress::setStep(float percent, bool reconnecting) {
    setVisible(true);
    m_caption->setString("");
    const float shown = std::clamp(percent, 1.f, reconnecting ? 100.f : 99.f);
    // With a full width of 500, 60 percent gives 300, and the animation is placed 234 to the right
    // of the bar's left end.
    const float width = std::floor(shown / 100 * m_fullWidth);
    m_bar->setShownWidth(width);
    m_runner->setPosition(m_bar->getPosition() + CCPoint{width - 66, 3});
}
