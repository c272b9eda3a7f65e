#include "ui/BoxLayer.h"

#include <limits>

#include "engine/CCAction.h"
#include "engine/lastTouch.h"

// Swallows further taps where the player has just answered a box. Otherwise the second half of a double tap could press
// what lies below, for example a button of another box.
class AnsweredPlace : public CCLayer {
public:
    explicit AnsweredPlace(const CCRect& onScreen) : m_place(onScreen) {
        setTouchEnabled(true);
        runAction(Do::sequence({Do::wait(DoubleTapSeconds), Do::remove()}));
    }
    void registerWithTouchDispatcher() override {
        TouchDispatcher::shared().addTargeted(this, std::numeric_limits<int>::min(), true);
    }
    bool ccTouchBegan(CCTouch* touch) override { return m_place.contains(touch->getLocation()); }

private:
    const CCRect m_place;
};

// The buttons of most boxes get touches before the panels of other boxes. So a box that is covered by another one must
// ignore touches of its buttons itself.
class BoxMenu : public CCMenu {
public:
    BoxMenu(const BoxLayer* box, int priority) : CCMenu({}, priority), m_box(box) {}
    void onEnter() override {
        CCMenu::onEnter();
        noteChange();
    }
    bool ccTouchBegan(CCTouch* touch) override {
        return !m_box->isCovered() && !isUnseen(touch) && CCMenu::ccTouchBegan(touch);
    }

private:
    // True if the player goes on tapping in one place, and can't have seen yet that the box has opened there.
    static bool isUnseen(const CCTouch* touch) { return lastTouch().isAt(touch) && isTooSoon(touch); }

    const BoxLayer* m_box;
};

BoxLayer::BoxLayer(const std::string& title, int priority, int buttonPriority) : m_priority(priority) {
    scaleToScreen(this);
    setTouchEnabled(true);
    CCSprite* panel = addSprite(this, G::s_gameIsSamll == "true" ? "a141.png" : "UI/a/a141.png", {400, 240});
    m_title = addLabel(panel, title, {middle(panel).x, panel->getContentSize().height - 20}, Straw, 20);
    m_buttons = add(this, make<BoxMenu>(this, buttonPriority), {}, 1);
}

void BoxLayer::registerWithTouchDispatcher() { TouchDispatcher::shared().addTargeted(this, m_priority, true); }

bool BoxLayer::isCovered() const {
    bool above = false;
    for (CCNode* node : getParent()->getChildren()) {
        if (above && node->isVisible() && dynamic_cast<BoxLayer*>(node)) return true;
        above = above || node == this;
    }
    return false;
}

void BoxLayer::addAnswer(int tag, const std::string& caption, CCPoint at, Callback<> pressed) {
    auto answer = [this, pressed](CCObject* sender) {
        const Ref<BoxLayer> alive = this;
        const auto* button = static_cast<CCMenuItem*>(sender);
        const CCRect place = button->toScreen().around({{}, button->getContentSize()});
        pressed();
        removeFromParent();
        CCDirector::shared().getRunningScene()->addChild(make<AnsweredPlace>(place));
    };
    add(m_buttons, makeButton({"c57"}, caption, Straw, 18, {}, answer), at, 1)->setTag(tag);
}
