/*
 * Checks how frames and taps reach nodes through timers, callbacks, actions, menus and the message
 * box. Each test builds its own `Stage`, adds nodes to its scene and lets frames pass, because
 * timers and actions advance with them. The callbacks change counters and strings, from which the
 * results are read.
 */
#include <gtest/gtest.h>

#include "engine/CCAction.h"
#include "engine/CCLabel.h"
#include "engine/CCMenu.h"
#include "engine/MessageBox.h"
#include "support/Stage.h"

namespace {

struct Clock : CCNode {
    int ticks = 0;
    bool removesItself = false;
    void tick(float) {
        ++ticks;
        if (removesItself) removeFromParent();
    }
};

TEST(Scheduler, ATimerStopsWhenItsNodeIsRemoved) {
    Stage stage;
    auto* clock = make<Clock>();
    stage.scene()->addChild(clock);
    clock->schedule(&Clock::tick);
    stage.frame();
    stage.frame();
    EXPECT_EQ(clock->ticks, 2);
    // Keeps the node alive after it has left the scene, so that its counter can still be read. The
    // final retain count of 1 means that nothing else holds it.
    const Ref<Clock> kept = clock;
    clock->removesItself = true;
    stage.run(1);
    EXPECT_EQ(kept->ticks, 3);
    EXPECT_EQ(kept->retainCount(), 1u);
}

TEST(Scheduler, AOneTimeTimerThatIsSetTwiceRunsOnce) {
    Stage stage;
    auto* clock = make<Clock>();
    stage.scene()->addChild(clock);
    clock->scheduleOnce(&Clock::tick, 0.5f);
    stage.run(0.4f);
    EXPECT_EQ(clock->ticks, 0);
    clock->scheduleOnce(&Clock::tick, 0.5f);
    stage.run(2);
    EXPECT_EQ(clock->ticks, 1);
    clock->scheduleOnce(&Clock::tick);
    // Replaces the one-time timer of the line above: two seconds give two calls, 1 + 2 = 3. If
    // both timers ran, there would be 4.
    clock->schedule(&Clock::tick, 1);
    stage.run(2);
    EXPECT_EQ(clock->ticks, 3);
}

TEST(Scheduler, ChangingATimersIntervalKeepsTheTimeAlreadyWaited) {
    Stage stage;
    auto* clock = make<Clock>();
    stage.scene()->addChild(clock);
    clock->schedule(&Clock::tick, 1);
    stage.run(0.8f);
    // 0.8 + 0.2 seconds are more than the new interval of 0.9. A timer that started again from
    // zero would have waited only 0.2 seconds.
    clock->schedule(&Clock::tick, 0.9f);
    stage.run(0.2f);
    EXPECT_EQ(clock->ticks, 1);
}

// In long frames, a timer is mostly called a little late. These delays must not add up.
TEST(Scheduler, LongFramesDoNotDelayATimerMoreAndMore) {
    Stage stage;
    // A frame lasts 0.11 seconds, so a wait of 0.7 ends in the seventh. If each wait began anew at
    // the late call, it would take 0.78 seconds, and 70 seconds would give only 90 calls.
    stage.framesPerSecond = 9;
    auto* clock = make<Clock>();
    stage.scene()->addChild(clock);
    clock->schedule(&Clock::tick, 0.7f);
    stage.run(70);
    EXPECT_NEAR(clock->ticks, 100, 1);
}

TEST(Scheduler, ANewTimerDoesNotCountTheTimeBeforeItsStart) {
    Stage stage;
    stage.framesPerSecond = 10;
    auto* clock = make<Clock>();
    stage.scene()->addChild(clock);
    clock->scheduleOnce(&Clock::tick, 0.1f);
    // The 0.1 seconds of this frame would be enough to fire the timer, but it must start to count
    // with the next one.
    stage.frame();
    EXPECT_EQ(clock->ticks, 0);
    stage.frame();
    EXPECT_EQ(clock->ticks, 1);
}

TEST(Callbacks, DoNothingAfterTheirTargetWasDeleted) {
    Stage stage;
    auto* clock = make<Clock>();
    const Callback<float> late(clock, &Clock::tick);
    late(0);
    EXPECT_EQ(clock->ticks, 1);
    EXPECT_TRUE(late);
    // No scene or `Ref` holds the clock, so it is freed in this frame. The callback must notice
    // this and not use the freed object.
    stage.frame();
    EXPECT_FALSE(late);
    late(0);
}

TEST(Actions, TheStepsOfASequenceRunOneAfterAnother) {
    Stage stage;
    auto* node = make<CCNode>();
    stage.scene()->addChild(node);
    int arrived = 0;
    // The steps take 1.5 seconds. After 0.6 the node stands in the wait, and after 1.6 the whole
    // action is over and removed.
    node->runAction(Do::sequence({Do::moveTo(0.5f, {100, 50}), Do::call([&](CCNode*) { ++arrived; }), Do::wait(0.5f),
                                  Do::moveBy(0.5f, {0, 50})}));
    stage.run(0.6f);
    EXPECT_EQ(arrived, 1);
    EXPECT_EQ(node->getPosition(), (CCPoint{100, 50}));
    stage.run(1);
    EXPECT_EQ(node->getPosition(), (CCPoint{100, 100}));
    EXPECT_EQ(node->runningActions(), 0);
}

TEST(Touches, OfTwoOverlappingMenusOnlyTheUpperOneIsPressed) {
    Stage stage{{800, 480}};
    std::string pressed;
    auto menuWith = [&](const char* name) {
        auto* item = make<CCMenuItemLabel>(make<CCLabel>(name, 20.f), [&pressed, name](CCObject*) { pressed += name; });
        item->setPosition(400, 240);
        stage.scene()->addChild(make<CCMenu>(std::initializer_list<CCMenuItem*>{item}));
    };
    menuWith("below");
    menuWith("above");
    stage.tap({400, 240});
    EXPECT_EQ(pressed, "above");
    stage.tap({100, 100});
    EXPECT_EQ(pressed, "above");
}

TEST(Scenes, TimersStopWhileAnotherSceneCoversTheirs) {
    Stage stage;
    auto* clock = make<Clock>();
    CCScene* below = stage.scene();
    below->addChild(clock);
    clock->schedule(&Clock::tick);
    CCDirector::shared().pushScene(make<CCScene>());
    stage.frame();
    // Read after the frame, because the pushed scene takes over only then.
    const int ticks = clock->ticks;
    EXPECT_NE(stage.scene(), below);
    stage.run(1);
    EXPECT_EQ(clock->ticks, ticks);
    CCDirector::shared().popScene();
    stage.run(0.1f);
    EXPECT_EQ(stage.scene(), below);
    EXPECT_GT(clock->ticks, ticks);
}

// The message box doesn't need a scene. A tap anywhere closes it.
TEST(Scenes, TheMessageBoxAppearsEvenWithoutAScene) {
    Stage stage;
    CCDirector::shared().purge();
    showMessageBox("sdcardPath=NULL", "Error");
    CCNode* overlay = CCDirector::shared().getOverlay();
    stage.frame();
    EXPECT_EQ(overlay->getChildren().size(), 1u);
    stage.tap({10, 10});
    EXPECT_TRUE(overlay->getChildren().empty());
}

}  // namespace
