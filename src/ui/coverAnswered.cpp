/*
 * Catches the taps on a rectangle of the running scene for 0.3 seconds, with a layer that then
 * removes itself.
 */
#include "ui/coverAnswered.h"

#include <limits>

#include "engine/CCAction.h"
#include "engine/CCDirector.h"
#include "engine/CCLayer.h"

class AnsweredPlace : public CCLayer {
public:
    explicit AnsweredPlace(const CCRect& onScreen) : m_place(onScreen) {
        setTouchEnabled(true);
        runAction(Do::sequence({Do::wait(DoubleTapSeconds), Do::remove()}));
    }
    void registerWithTouchDispatcher() override {
        // The smallest int as priority asks before other targeted handlers, and true keeps the
        // touch from them.
        TouchDispatcher::shared().addTargeted(this, std::numeric_limits<int>::min(), true);
    }
    bool ccTouchBegan(CCTouch* touch) override { return m_place.contains(touch->getLocation()); }

private:
    const CCRect m_place;
};

void coverAnswered(const CCRect& onScreen) {
    CCDirector::shared().getRunningScene()->addChild(make<AnsweredPlace>(onScreen));
}
