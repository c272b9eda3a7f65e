// Mostly tests the order in which scenes, timers and notifications call the code of the game.
#include "support/Stage.h"

#include <gtest/gtest.h>

#include <thread>

#include "engine/Notifications.h"

namespace {

// The log of a test, with a name, an event and a space for each entry, in the order of the calls.
// It is global, so that tellers can write to it even from their destructors.
std::string told;

// Writes "in" before it calls the base class and "out" after it. The base class passes the event
// on to the children, so a parent enters before them and leaves after them.
struct Teller : CCLayer {
    char name;
    explicit Teller(char letter) : name(letter) {}
    ~Teller() override { tell("gone"); }
    void tell(const char* what) const { told += std::string(1, name) + what + ' '; }
    void onEnter() override {
        tell("in");
        CCLayer::onEnter();
    }
    void onEnterTransitionDidFinish() override {
        tell("done");
        CCLayer::onEnterTransitionDidFinish();
    }
    void onExit() override {
        CCLayer::onExit();
        tell("out");
    }
    void tick(float) { tell("tick"); }
    void once(float) {
        unschedule(&Teller::once);
        tell("once");
    }
    // Stops and restarts its own timer while that timer is calling it. The new interval is 0.2, so
    // a timer set without an interval tells "fast" once and "slow" from then on.
    void again(float elapsed) {
        tell(elapsed > 0.15f ? "slow" : "fast");
        unschedule(&Teller::again);
        schedule(&Teller::again, 0.2f);
    }
};

class EngineTest : public testing::Test {
protected:
    EngineTest() { told.clear(); }
    ~EngineTest() override { told.clear(); }
    static CCScene* sceneWith(char name) {
        auto* scene = make<CCScene>();
        scene->addChild(make<Teller>(name));
        return scene;
    }
    static std::string take() { return std::exchange(told, {}); }

    Stage stage;
    CCDirector& director = CCDirector::shared();
};

TEST_F(EngineTest, AParentEntersTheSceneBeforeItsChildren) {
    auto* parent = make<Teller>('p');
    // `b` is added first, but the children are called by their z-order, 1 before 2.
    parent->addChild(make<Teller>('b'), 2);
    parent->addChild(make<Teller>('a'), 1);
    EXPECT_EQ(take(), "");
    stage.scene()->addChild(parent);
    EXPECT_EQ(take(), "pin ain bin pdone adone bdone ");
    parent->addChild(make<Teller>('c'), -1);
    EXPECT_EQ(take(), "cin cdone ");
    parent->removeFromParent();
    EXPECT_EQ(take(), "cout aout bout pout ");
    // The removed nodes live until this frame, although no scene holds them any longer.
    stage.frame();
    EXPECT_EQ(take(), "pgone cgone agone bgone ");
}

TEST_F(EngineTest, TapsAreIgnoredWhileTheNewSceneFadesIn) {
    director.replaceScene(sceneWith('a'));
    stage.frame();
    take();
    CCScene* old = stage.scene();
    const Ref<CCScene> next = sceneWith('b');
    director.replaceScene(next, 1.2f);
    EXPECT_EQ(stage.scene(), old);
    stage.frame();
    EXPECT_EQ(stage.scene(), next.get());
    // `a` has left, but is freed only when the fade ends. `b` has entered, but gets its "done"
    // only after the 1.2 seconds.
    EXPECT_EQ(take(), "aout bin ");
    int touches = 0;
    struct Counter : CCTouchHandler {
        int& count;
        explicit Counter(int& number) : count(number) {}
        bool ccTouchBegan(CCTouch*) override { return ++count, false; }
    } counter(touches);
    TouchDispatcher::shared().addTargeted(&counter, 0, false);
    stage.tap({10, 10});
    EXPECT_EQ(touches, 0);
    stage.run(1.2f);
    EXPECT_EQ(take(), "agone bdone ");
    stage.tap({10, 10});
    EXPECT_EQ(touches, 1);
}

TEST_F(EngineTest, OnlyTheSceneChosenLastInAFrameIsEntered) {
    // Scene changes wait for the next frame. `a` is replaced before that, so it is freed without
    // having entered.
    director.replaceScene(sceneWith('a'));
    director.replaceScene(nullptr, 1.2f);
    director.replaceScene(sceneWith('b'));
    stage.frame();
    EXPECT_EQ(take(), "bin bdone agone ");
    // Pushed and popped within one frame, `c` never enters and `b` notices nothing. With a frame
    // in between, as for `d` below, `b` leaves and returns.
    director.pushScene(sceneWith('c'));
    director.popScene();
    stage.frame();
    EXPECT_EQ(take(), "cgone ");
    director.pushScene(sceneWith('d'));
    stage.frame();
    director.popScene();
    stage.frame();
    EXPECT_EQ(take(), "bout din ddone dout bin bdone dgone ");
    director.pushScene(sceneWith('e'), 1.2f);
    stage.run(1);
    EXPECT_EQ(take(), "bout ein ");
    stage.run(0.3f);
    EXPECT_EQ(take(), "edone ");
}

TEST_F(EngineTest, ATimerCanStopAndRestartItselfWhileItRuns) {
    const Ref<Teller> kept = make<Teller>('t');
    kept->schedule(&Teller::once, 0.1f);  // the timer waits until this object is in the running scene
    stage.run(1);
    EXPECT_EQ(take(), "");
    stage.scene()->addChild(kept);
    take();
    stage.run(0.5f);
    EXPECT_EQ(take(), "tonce ");
    // After the first quick call, two waits of 0.2 fit into the 0.5 seconds.
    kept->schedule(&Teller::again);
    stage.run(0.5f);
    EXPECT_EQ(take(), "tfast tslow tslow ");
    director.pause();
    stage.run(0.5f);
    EXPECT_EQ(take(), "");
    director.resume();
    // `false` keeps the timers, but they stand still outside of the scene. `cleanup` below deletes
    // them.
    kept->removeFromParent(false);
    stage.run(0.5f);
    EXPECT_EQ(take(), "tout ");
    kept->resumeTimers();  // `CCReourceManager` does the same, because it is never part of a scene
    stage.run(0.25f);
    EXPECT_EQ(take(), "tslow ");
    kept->cleanup();
    stage.run(0.5f);
    EXPECT_EQ(take(), "");
}

TEST_F(EngineTest, AnObserverRemovedDuringANotificationIsNotCalled) {
    Notifications& centre = Notifications::shared();
    CCObject first, second;
    auto third = std::make_unique<CCObject>();
    // Runs while the notification goes through its observers. Those it removes or deletes must not
    // be called any more, and the one it adds must wait for the next post.
    centre.add(&first, "news", [&](CCObject*) {
        told += "first ";
        centre.remove(&second, "news");
        third.reset();
        centre.add(&second, "news", [](CCObject*) { told += "anew "; });
    });
    // Has no effect, because `first` already observes "news".
    centre.add(&first, "news", [](CCObject*) { told += "twice "; });
    centre.add(&second, "news", [](CCObject*) { told += "second "; });
    centre.add(third.get(), "news", [](CCObject*) { told += "third "; });
    centre.post("other");
    centre.post("news");
    EXPECT_EQ(take(), "first ");
    centre.removeAll(&first);
    centre.post("news");
    EXPECT_EQ(take(), "anew ");
    centre.removeAll(&second);
}

// Each thread has its own pool of new objects. When the thread ends, the pool must free them.
TEST_F(EngineTest, ObjectsCreatedInOtherThreadsAreFreed) {
    std::vector<std::thread> threads;
    std::atomic<int> alive = 0;
    struct Counted : CCObject {
        std::atomic<int>& count;
        explicit Counted(std::atomic<int>& number) : count(number) { ++count; }
        ~Counted() override { --count; }
    };
    const Ref<Counted> shared = make<Counted>(alive);
    for (int i = 0; i < 4; ++i)
        threads.emplace_back([&] {
            for (int n = 0; n < 1000; ++n) {
                // All threads change the same retain count at once. A lost update would leave it
                // different from 1 at the end.
                const Ref<Counted> again = shared;
                // Held only by the pool of its thread, so `alive` returns to 1 only if each pool
                // frees its objects.
                make<Counted>(alive);
            }
        });
    for (std::thread& thread : threads) thread.join();
    // The pool of this thread also holds `shared` since `make`, and a frame empties it.
    stage.frame();
    EXPECT_EQ(alive, 1);
    EXPECT_EQ(shared->retainCount(), 1u);
}

}  // namespace
