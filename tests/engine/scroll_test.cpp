#include <gtest/gtest.h>

#include "engine/CCMenu.h"
#include "engine/CCScrollView.h"
#include "support/Stage.h"

namespace {

struct List {
    Stage stage;
    CCScrollView* view = make<CCScrollView>(CCSize{200, 100});
    List() {
        view->setDirection(CCScrollView::Vertical);
        view->setPosition(300, 200);
        view->setContentSize({200, 400});
        stage.scene()->addChild(view);
        view->setContentOffset(view->minOffset());
    }
    void drag(CCPoint from, CCPoint to) {
        stage.touchDown(from);
        stage.frame();
        stage.touchMove(to);
        stage.frame();
        stage.touchUp(to);
    }
};

TEST(ScrollView, OpensAtTheTopAndFollowsTheFingerAlongItsDirection) {
    List list;
    EXPECT_EQ(list.view->getContentOffset(), (CCPoint{0, -300}));
    list.stage.touchDown({400, 250});
    list.stage.touchMove({440, 290});
    EXPECT_EQ(list.view->getContentOffset(), (CCPoint{0, -260}));
    EXPECT_TRUE(list.view->isDragging());
    list.view->stopDragging();
    list.stage.touchMove({440, 330});
    EXPECT_EQ(list.view->getContentOffset(), (CCPoint{0, -260}));
}

TEST(ScrollView, DraggingCanBeSwitchedOff) {
    List list;
    list.view->setDraggable(false);
    list.drag({400, 210}, {400, 290});
    EXPECT_EQ(list.view->getContentOffset(), (CCPoint{0, -300}));
}

TEST(ScrollView, ComesBackFromBeyondItsEnds) {
    List list;
    list.drag({400, 290}, {400, 210});
    EXPECT_LT(list.view->getContentOffset().y, -300);
    list.stage.run(2);
    EXPECT_EQ(list.view->getContentOffset(), (CCPoint{0, -300}));
}

TEST(ScrollView, ContentSmallerThanTheViewStays) {
    List list;
    list.view->setContentSize({200, 60});
    list.view->setContentOffset(list.view->minOffset());
    list.drag({400, 290}, {400, 210});
    list.stage.run(1);
    EXPECT_EQ(list.view->getContentOffset(), (CCPoint{0, 40}));
}

// The view reads its own position as pixels of the screen: neither where its parent lies nor how it is scaled counts.
TEST(ScrollView, OnlyTouchesInsideItsOwnRectangleCount) {
    List list;
    auto* parent = make<CCLayer>();
    parent->setPosition(1000, 0);
    list.view->retain();
    list.view->removeFromParent(false);
    parent->addChild(list.view);
    list.view->release();
    list.stage.scene()->addChild(parent);
    list.stage.touchDown({301, 201});
    EXPECT_TRUE(list.view->isTouchInView());
    list.stage.touchUp({301, 201});
    list.stage.touchDown({299, 201});
    EXPECT_FALSE(list.view->isTouchInView());
}

TEST(ScrollView, TheSmallestOffsetIsDividedByItsDivisors) {
    List list;
    list.view->setDivisors(2, 1.5f);
    list.view->setContentSize({300, 400});
    EXPECT_EQ(list.view->minOffset(), (CCPoint{-50, -200}));
}

TEST(ScrollView, MenusInsideGetTheSameTouch) {
    List list;
    int pressed = 0;
    auto* item = make<CCMenuItem>([&](CCObject*) { ++pressed; });
    item->setContentSize({200, 40});
    item->setAnchorPoint({0, 0});
    item->setPosition(0, 340);
    list.view->addChild(make<CCMenu>(std::initializer_list<CCMenuItem*>{item}, 0, false));
    list.stage.touchDown({400, 260});
    EXPECT_TRUE(list.view->isTouchInView());
    list.stage.touchUp({400, 260});
    EXPECT_EQ(pressed, 1);
}

}  // namespace
