/*
 * Checks how a scroll view turns touches into an offset of its content. Moves of the finger shift
 * the offset, and after the finger is lifted, frames let the list fly on or bring it back into its
 * range. In a list longer than its view, the offset runs from a negative `minOffset` at the top to
 * 0 at the bottom. The later tests repeat this on two screen sizes, where pixels and points
 * differ.
 */
#include <gtest/gtest.h>

#include "engine/CCMenu.h"
#include "engine/CCScrollView.h"
#include "state/GlobelValue.h"
#include "support/Stage.h"

namespace {

// The view covers x 300 to 500 and y 200 to 300 of the screen. Its content is 400 high, so
// `minOffset` is 100 - 400 = -300, where the top of the list is shown.
struct List {
    Stage stage{{800, 480}};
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

TEST(ScrollView, AVerticalListFollowsOnlyVerticalMovesOfTheFinger) {
    List list;
    EXPECT_EQ(list.view->getContentOffset(), (CCPoint{0, -300}));
    list.stage.touchDown({400, 250});
    // The finger goes 40 to the right and 40 up, but only the height counts: -300 + 40 = -260.
    list.stage.touchMove({440, 290});
    EXPECT_EQ(list.view->getContentOffset(), (CCPoint{0, -260}));
    EXPECT_TRUE(list.view->isDragging());
    list.view->forgetTouches();
    list.stage.touchMove({440, 330});
    EXPECT_EQ(list.view->getContentOffset(), (CCPoint{0, -260}));
}

TEST(ScrollView, DraggingAListCanBeSwitchedOff) {
    List list;
    list.view->setDraggable(false);
    list.drag({400, 210}, {400, 290});
    EXPECT_EQ(list.view->getContentOffset(), (CCPoint{0, -300}));
}

TEST(ScrollView, AListDraggedBeyondItsEndMovesBack) {
    List list;
    list.drag({400, 290}, {400, 210});
    EXPECT_LT(list.view->getContentOffset().y, -300);
    list.stage.run(2);
    EXPECT_EQ(list.view->getContentOffset(), (CCPoint{0, -300}));
}

TEST(ScrollView, AShortListStaysAtTheTopAfterADrag) {
    List list;
    // The content is now lower than the view, so `minOffset` is 100 - 60 = 40. This leaves the
    // empty space below the content.
    list.view->setContentSize({200, 60});
    list.view->setContentOffset(list.view->minOffset());
    list.drag({400, 290}, {400, 210});
    list.stage.run(1);
    EXPECT_EQ(list.view->getContentOffset(), (CCPoint{0, 40}));
}

// For touches, the position of a scroll view is in pixels of the screen. The position of its parent doesn't matter.
TEST(ScrollView, TheTouchableAreaIsMeasuredFromTheScreensCornerNotFromTheParent) {
    List list;
    auto* parent = make<CCLayer>();
    parent->setPosition(1000, 0);
    // Holds the view while it has no parent, because the removal could drop the last reference.
    // The new parent must hold it before `release`.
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

TEST(ScrollView, SetDivisorsDividesTheScrollRange) {
    List list;
    // The range is divided in each direction: (200 - 300) / 2 = -50 and (100 - 400) / 1.5 = -200.
    list.view->setDivisors(2, 1.5f);
    list.view->setContentSize({300, 400});
    EXPECT_EQ(list.view->minOffset(), (CCPoint{-50, -200}));
}

TEST(ScrollView, AButtonInsideTheListCanBePressed) {
    List list;
    int pressed = 0;
    auto* item = make<CCMenuItem>([&](CCObject*) { ++pressed; });
    item->setContentSize({200, 40});
    item->setAnchorPoint({0, 0});
    // With the offset -300, the item spans y 200 - 300 + 340 = 240 to 280 on the screen. The touch
    // at 260 hits its middle.
    item->setPosition(0, 340);
    list.view->addChild(make<CCMenu>(std::initializer_list<CCMenuItem*>{item}, 0, false));
    list.stage.touchDown({400, 260});
    EXPECT_TRUE(list.view->isTouchInView());
    list.stage.touchUp({400, 260});
    EXPECT_EQ(pressed, 1);
}

// A list with 40 rows of 40 points, on a small and on a large screen. A finger taps, drags and flings it.
class FingerOnAList : public testing::TestWithParam<CCSize> {
protected:
    Stage stage{GetParam()};
    CCScrollView* view = make<CCScrollView>();
    int pressed = 0;

    FingerOnAList() {
        const float x = GlobelValue::scaleX, y = GlobelValue::scaleY;
        auto* panel = make<CCLayer>();
        panel->setAnchorPoint({0, 0});
        panel->setScale(x, y);
        view->setPosition(300 * x, 100 * y);
        view->setViewSize({200 * x, 200 * y});
        // Position and sizes of the view are in pixels. The divisors turn the offset into points,
        // so the same numbers hold on both screens.
        view->setDivisors(x, y);
        view->setContentSize({200 * x, 1600 * y});
        auto* rows = make<CCMenu>(std::initializer_list<CCMenuItem*>{}, 0, false);
        for (int i = 0; i < 40; ++i) {
            // Counts only presses within the visible part of the list, because the menu also has
            // rows above and below it.
            auto* row = make<CCMenuItem>([this](CCObject*) { pressed += view->isTouchInView(); });
            row->setContentSize({200, 40});
            row->setAnchorPoint({0, 0});
            row->setPosition(0, float(i * 40));
            rows->addChild(row);
        }
        // The panel scales the view's pixel position once more. The rows are moved back by the
        // difference, so that they begin at 300, 100 in the panel. With a scale of 3, the view is
        // at x 900 and the rows are at -600.
        rows->setPosition(CCPoint{300, 100} - view->getPosition());
        view->addChild(rows);
        panel->addChild(view);
        stage.scene()->addChild(panel);
        stage.hasFinger = true;
        // The middle of the range from 200 - 1600 = -1400 to 0, with equal room both ways.
        view->setContentOffset({0, -700});
    }
    float offset() const { return view->getContentOffset().y; }
    // Drags the list by `way` points in a tenth of a second. The device reports `moves` steps of this movement. Then
    // the finger rests for `rest` seconds before it is lifted.
    void drag(float way, int moves = 6, float rest = 0) {
        stage.touchDown({400, 200});
        const float frames = stage.framesPerSecond / 10;
        for (int i = 1, shown = 0; i <= moves; ++i) {
            // Spreads the frames evenly over the moves. At 60 frames per second, 6 frames pass:
            // one for every four moves if there are 24, one for every two if there are 12.
            for (; float(shown) < frames * float(i) / float(moves) - 0.5f; ++shown) stage.frame();
            stage.touchMove({400, 200 + way * float(i) / float(moves)});
        }
        stage.run(rest);
        stage.touchUp({400, 200 + way});
        pressed = 0;  // the lifted finger has also pressed a row, because a `CCMenu` does so even after a drag
    }
};
INSTANTIATE_TEST_SUITE_P(Screens, FingerOnAList, testing::Values(CCSize{800, 480}, CCSize{2400, 1080}));

TEST_P(FingerOnAList, ATapPressesARowWithoutMovingTheList) {
    stage.tap({400, 200});
    EXPECT_EQ(pressed, 1);
    stage.run(1);
    EXPECT_EQ(offset(), -700);
    // A second finger touches the screen beside the list. The first one must still press its row.
    stage.touchDown({400, 200});
    stage.touchDown({5, 200}, 1);
    stage.touchUp({400, 200});
    EXPECT_EQ(pressed, 2);
    stage.touchUp({5, 200}, 1);
}

TEST_P(FingerOnAList, AFlingScrollsAboutEquallyFarAt10And60FramesPerSecond) {
    drag(60);
    stage.run(2);
    const float way = offset() + 700;
    EXPECT_GT(way, 150);
    // The same way in the same time, reported in many small steps or in a single one. The speed of
    // the fling must hardly depend on this.
    for (const auto& [moves, frames] : {std::pair{24, 60.f}, {12, 60.f}, {1, 10.f}}) {
        view->setContentOffset({0, -700});
        stage.framesPerSecond = frames;
        drag(60, moves);
        stage.run(3);
        EXPECT_NEAR(offset() + 700, way, way / 4) << moves;
    }
}

TEST_P(FingerOnAList, AFingerThatRestsBeforeItIsLiftedDoesNotFlingTheList) {
    drag(60, 6, 0.3f);
    const float left = offset();
    stage.run(1);
    EXPECT_NEAR(offset(), left, 2);
}

TEST_P(FingerOnAList, ATapOnAMovingListStopsItWithoutPressingARow) {
    drag(60);
    stage.run(0.1f);
    stage.tap({400, 200});
    const float caught = offset();
    EXPECT_EQ(pressed, 0);
    stage.run(1);
    EXPECT_NEAR(offset(), caught, 2);
    stage.tap({400, 200});
    EXPECT_EQ(pressed, 1);

    view->setContentOffset({0, 0});
    // Drags the list beyond its end at 0. The tap that catches it there must not leave it outside
    // of its range.
    drag(150);
    stage.run(0.05f);
    EXPECT_GT(offset(), 10);
    stage.tap({400, 200});
    stage.run(1);
    EXPECT_EQ(offset(), 0);
}

}  // namespace
