#include <gtest/gtest.h>

#include "support/Stage.h"
#include "ui/CCLayerPanZoom.h"
#include "ui/Widgets.h"

namespace {

// A map of 1600×960 points on a screen of 800×480. At its smallest scale, 0.5, it just covers the screen.
struct Map : testing::Test {
    Stage stage{{800, 480}};
    CCLayerPanZoom* map = add(stage.scene(), CCLayerPanZoom::node());
    Map() {
        stage.hasFinger = false;  // the small movements of a finger would move the map
        map->setMinScale(0.5f);
        map->setMaxScale(2);
        map->setContentSize({1600, 960});
        map->setAnchorPoint(BottomLeft);
        map->setPanBoundsRect({0, 0, 800, 480});
        map->setScale(1);
        map->setPosition(-400, -240);
    }
    void expectAt(float x, float y, float scale) const {
        EXPECT_NEAR(map->getPosition().x, x, 0.01f);
        EXPECT_NEAR(map->getPosition().y, y, 0.01f);
        EXPECT_NEAR(map->getScale(), scale, 0.001f);
    }
    void drag(CCPoint from, CCPoint to) {
        stage.touchDown(from);
        stage.touchMove(to);
        stage.touchUp(to);
        stage.run(0.7f);  // long enough that the next tap is not the second one of a double tap
    }
};

TEST_F(Map, CannotBeDraggedBeyondItsEdges) {
    drag({400, 240}, {350, 300});
    expectAt(-450, -180, 1);
    drag({10, 10}, {790, 470});
    expectAt(0, 0, 1);
    for (int i = 0; i < 2; ++i) drag({790, 470}, {10, 10});
    expectAt(-800, -480, 1);
}

TEST_F(Map, TheScaleStaysWithinItsLimits) {
    map->setScale(9);
    expectAt(-400, -240, 2);
    map->setMaxScale(1.5f);
    EXPECT_EQ(map->getScale(), 1.5f);
    map->setMinScale(1.7f);
    EXPECT_EQ(map->getScale(), 1.5f);  // the lower limit is above the upper one, so the upper one wins
    map->setMinScale(0.1f);
    map->setContentSize({1000, 480});
    map->setPanBoundsRect({0, 0, 800, 480});
    EXPECT_EQ(map->getScale(), 1);
    // If the map is smaller than the screen, it lies in the upper right corner.
    map->setScale(0.5f);
    map->setPosition(0, 0);
    expectAt(300, 240, 0.5f);
}

TEST_F(Map, AMapWithoutBoundsCanBePlacedOutsideTheScreen) {
    auto* loose = add(stage.scene(), CCLayerPanZoom::node());
    loose->setPosition(5000, 100);
    stage.tap(CCPoint{10, 10});
    stage.run(1);
    EXPECT_EQ(loose->getPosition(), (CCPoint{5000, 100}));
    loose->setScale(0.1f);
    EXPECT_EQ(loose->getScale(), 0.7f);
}

TEST_F(Map, AMapWhosePictureIsMissingStillHasAPosition) {
    map->cover({800, 480}, CCSize{}, 1.5f);
    expectAt(800, 480, 1);
}

TEST_F(Map, PinchingZoomsAroundThePointBetweenTheFingers) {
    const CCPoint spot = map->convertToNodeSpace({400, 240});
    stage.touchDown({300, 240}, 0);
    stage.touchDown({500, 240}, 1);
    stage.touchMove({250, 240}, 0);
    stage.touchMove({550, 240}, 1);
    EXPECT_NEAR(map->getScale(), 1.5f, 0.001f);
    EXPECT_NEAR(map->convertToScreen(spot).x, 400, 0.1f);
    EXPECT_NEAR(map->convertToScreen(spot).y, 240, 0.1f);

    // A third finger has no effect. If the first two fingers are on the same point, the map has its smallest scale.
    stage.touchDown({100, 100}, 2);
    stage.touchMove({200, 100}, 2);
    EXPECT_NEAR(map->getScale(), 1.5f, 0.001f);
    stage.touchMove({550, 240}, 0);
    EXPECT_EQ(map->getScale(), 0.5f);
    stage.touchMove({300, 240}, 0);
    expectAt(0, 0, 0.5f);
    for (int finger : {0, 1, 2}) stage.touchUp({300, 240}, finger);
}

TEST_F(Map, ADoubleTapZoomsAroundTheTappedPoint) {
    const CCPoint finger{600, 300}, spot = map->convertToNodeSpace(finger);
    const auto tapTwice = [&](float pause) {
        stage.tap(finger);
        stage.run(pause);
        stage.tap(finger);
        stage.run(1);
    };
    tapTwice(0.7f);
    expectAt(-400, -240, 1);
    tapTwice(0.4f);
    expectAt(0, 0, 0.5f);
    map->setScale(0.55f);
    tapTwice(0.1f);
    EXPECT_EQ(map->getScale(), 2);

    map->setScale(1);
    map->setPosition(-400, -240);
    map->setMinScale(0.95f);
    stage.tap(finger);
    stage.run(0.1f);
    stage.tap(finger);
    stage.run(0.15f);
    stage.tap(finger);  // taps are ignored while the map zooms
    stage.run(1);
    EXPECT_EQ(map->getScale(), 2);
    EXPECT_NEAR(map->convertToScreen(spot).x, finger.x, 0.1f);
    EXPECT_NEAR(map->convertToScreen(spot).y, finger.y, 0.1f);
}

TEST_F(Map, ATapAfterADragDoesNotCountAsADoubleTap) {
    const auto expectNoZoom = [&](const char* what) {
        stage.tap(CCPoint{700, 400});
        stage.run(1);
        EXPECT_EQ(map->getScale(), 1) << what;
    };
    stage.touchDown({700, 400});
    stage.touchMove({700, 421});
    stage.touchUp({700, 400});
    expectNoZoom("drag");

    stage.touchDown({700, 400}, 0);
    stage.touchDown({500, 400}, 1);
    stage.touchUp({700, 400}, 0);
    stage.touchUp({500, 400}, 1);
    expectNoZoom("two fingers");

    auto* menu = add(map, make<MyMenu>());
    auto* item = add(menu, make<CCMenuItem>(), map->convertToNodeSpace({200, 100}));
    item->setContentSize({50, 50});
    stage.tap(CCPoint{200, 100});
    expectNoZoom("button");
}

TEST(RealFinger, ADoubleTapOnAMapNeverShowsAGapAtTheEdge) {
    for (const CCSize screen : {CCSize{800, 480}, CCSize{2400, 1080}})
        for (const float framesPerSecond : {60.f, 10.f}) {
            Stage stage(screen);
            stage.framesPerSecond = framesPerSecond;
            stage.hasFinger = true;
            auto* map = add(stage.scene(), CCLayerPanZoom::node());
            map->cover(screen, {2000, 1200}, 3);  // narrower than the larger screen
            map->setPosition(-300, -300);
            stage.tapTwice({200, 120});
            for (int frames = 0; frames < int(framesPerSecond); ++frames) {
                stage.frame();
                EXPECT_EQ(map->leftEdgeDistance() + map->rightEdgeDistance(), 0) << frames;
                EXPECT_EQ(map->topEdgeDistance() + map->bottomEdgeDistance(), 0) << frames;
            }
            EXPECT_EQ(map->getScale(), screen.width / 2000);
            stage.tapTwice({200, 120});
            stage.run(1);
            EXPECT_EQ(map->getScale(), 3);
        }
}

TEST_F(Map, AFingerThatHelpedToZoomPressesNoBuilding) {
    bool isPressed = false;
    auto* house = make<CCMenuItem>([&](CCObject*) { isPressed = true; });
    house->setContentSize({50, 50});
    add(add(map, make<MyMenu>()), house, map->convertToNodeSpace({200, 100}));
    stage.touchDown({200, 100});
    stage.touchDown({500, 300}, 1);
    stage.touchMove({550, 300}, 1);
    stage.touchUp({550, 300}, 1);
    stage.touchUp({200, 100});
    EXPECT_FALSE(isPressed);
    stage.run(0.7f);
    stage.tap(house->convertToScreen({25, 25}));
    EXPECT_TRUE(isPressed);
}

// An animation like `Do::moveTo` can move the map beyond its limits, so that a part of the screen is empty. When the
// player lifts his last finger, the map must cover the screen again.
TEST_F(Map, AGapAtTheEdgeClosesWhenTheFingerIsLifted) {
    const auto uncover = [&](float scale, CCPoint at) {
        CCNode* node = map;
        node->setScale(scale);
        node->setPosition(at);
        stage.tap(CCPoint{700, 400});
        stage.run(0.7f);
    };
    uncover(1, {30, -500});
    expectAt(0, -480, 1);
    uncover(0.25f, {100, 100});
    expectAt(0, 0, 0.5f);

    CCNode* node = map;
    node->setPosition(30, 0);
    stage.touchDown({700, 400});
    TouchDispatcher::shared().cancelled(0);
    stage.run(0.7f);
    expectAt(30, 0, 0.5f);
}

TEST_F(Map, AMapForgetsItsTouchesWhenItIsRemoved) {
    const Ref<CCNode> alive = map;
    stage.touchDown({700, 400});
    map->removeFromParent(false);
    stage.touchUp({700, 400});
    stage.scene()->addChild(map);
    stage.tap(CCPoint{700, 400});
    stage.run(0.7f);
    drag({400, 240}, {350, 240});
    expectAt(-450, -240, 1);
}

}  // namespace
