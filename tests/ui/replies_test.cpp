#include <gtest/gtest.h>

#include "app/GlobelValue.h"
#include "engine/Clock.h"
#include "support/Stage.h"
#include "ui/CCProgress.h"
#include "ui/Widgets.h"

namespace {

struct Packet_C2S_Ask {
    static constexpr uint32_t cmdId = 1369;
};

struct Screen : CCLayer, Widgets {
    void answered() { ++answers; }
    int answers = 0;
};

void arrive(std::initializer_list<uint32_t> ids) {
    for (uint32_t id : ids) GlobelValue::s2c_msg[id] = true;
}

struct Request : testing::Test {
    Request() { stage.server("on(1369, function() end)"); }
    Stage stage;
    Ref<Screen> screen = add(stage.scene(), make<Screen>());
};

TEST_F(Request, CallsBackOnceAllRepliesAreInAndFreesTheScreen) {
    arrive({3667});  // an old one does not count
    screen->request(Packet_C2S_Ask(), {3667, 3681}, &Screen::answered);
    EXPECT_TRUE(CCProgress::getProgress());
    arrive({3681});
    stage.run(1);
    EXPECT_EQ(screen->answers, 0);
    arrive({3667});
    stage.run(1);
    EXPECT_EQ(screen->answers, 1);
    EXPECT_FALSE(CCProgress::getProgress());
    EXPECT_FALSE(GlobelValue::s2c_msg[3667] || GlobelValue::s2c_msg[3681]);
}

TEST_F(Request, GivesUpWithTheIndicator) {
    screen->request(Packet_C2S_Ask(), {3667}, &Screen::answered);
    screen->request(Packet_C2S_Ask(), {3668}, &Screen::answered, Quietly);
    Clock::advance(31);
    stage.frame();
    EXPECT_FALSE(CCProgress::isOpen());
    arrive({3667, 3668});
    stage.frame();
    EXPECT_EQ(screen->answers, 1);
}

TEST_F(Request, AnAnswerWaitsForAsLongAsTheSceneIsCovered) {
    screen->request(Packet_C2S_Ask(), {3667}, &Screen::answered);
    CCDirector::shared().pushScene(make<CCScene>());
    stage.frame();
    arrive({3667});
    stage.frame();
    Clock::advance(60);
    stage.frame();
    CCDirector::shared().popScene();
    stage.run(0.1f);
    EXPECT_EQ(screen->answers, 1);
    EXPECT_FALSE(CCProgress::isOpen());
}

TEST_F(Request, WaitsForAnythingThatEnds) {
    bool isDone = false;
    const auto wait = [&] { screen->when([&] { return isDone; }, &Screen::answered); };
    wait();
    wait();  // the same question is asked once
    stage.run(1);
    EXPECT_TRUE(CCProgress::isOpen());
    isDone = true;
    stage.run(1);
    EXPECT_EQ(screen->answers, 1);
    EXPECT_FALSE(CCProgress::isOpen());
}

TEST_F(Request, NeverReachesAScreenThatHasGone) {
    auto* next = add(stage.scene(), make<Screen>());
    screen->request(Packet_C2S_Ask(), {3667}, [&] { next->removeFromParent(); });
    next->request(Packet_C2S_Ask(), {3667}, &Screen::answered);
    const Ref<Screen> kept = next;
    arrive({3667});
    stage.frame();
    EXPECT_EQ(kept->answers, 0);

    screen->request(Packet_C2S_Ask(), {3667}, &Screen::answered);
    screen->removeFromParent();
    screen = nullptr;
    stage.frame();
    EXPECT_FALSE(CCProgress::isOpen());  // nobody is left who would close it
    arrive({3667});
    stage.frame();
}

TEST_F(Request, TwoScreensMayWaitForTheSameReply) {
    auto* other = add(stage.scene(), make<Screen>());
    screen->request(Packet_C2S_Ask(), {3676, 3677}, &Screen::answered);
    arrive({3676});
    other->request(Packet_C2S_Ask(), {3676}, &Screen::answered);
    arrive({3676, 3677});
    stage.frame();
    EXPECT_EQ(screen->answers, 1);
    EXPECT_EQ(other->answers, 1);
}

TEST_F(Request, AChainAsksAgainFromItsOwnAnswer) {
    int steps = 0;
    std::function<void()> next = [&] {
        if (++steps < 3) screen->request(Packet_C2S_Ask(), {3676}, next);
    };
    next();
    for (int i = 0; i < 5; ++i) {
        EXPECT_EQ(CCProgress::isOpen(), steps < 3);
        arrive({3676});
        stage.frame();
    }
    EXPECT_EQ(steps, 3);
}

TEST_F(Request, EachTimeHearsEveryArrivalAndACoveredSceneHearsItLater) {
    screen->await({3605}, &Screen::answered, EachTime);
    for (int i = 0; i < 2; ++i) {
        arrive({3605});
        stage.run(0.1f);
    }
    EXPECT_EQ(screen->answers, 2);
    CCDirector::shared().pushScene(make<CCScene>());
    stage.frame();
    arrive({3605});
    stage.run(1);
    EXPECT_EQ(screen->answers, 2);
    CCDirector::shared().popScene();
    stage.run(0.1f);
    EXPECT_EQ(screen->answers, 3);
}

}  // namespace
