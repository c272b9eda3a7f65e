/*
 * Runs actions on nodes of a test stage and compares the result with values worked out by hand. A
 * test passes an action to runAction, lets time pass with stage.run and then reads a property of
 * the node or the text in said. That text is a log: actions made by say append their word when
 * they are reached, so one comparison checks both which steps ran and in which order.
 */
#include <gtest/gtest.h>

#include "engine/CCAction.h"
#include "engine/CCSprite.h"
#include "support/Stage.h"

namespace {

class ActionTest : public testing::Test {
protected:
    ActionTest() {
        node->setPosition(100, 50);
        stage.scene()->addChild(node);
    }
    void note(const std::string& word) { said += word + ' '; }
    // The action keeps its own copy of the word, because it runs after this call has returned.
    CCAction* say(const std::string& word) {
        return Do::call([this, word](CCNode*) { note(word); });
    }
    // The frames differ only in width, so the content width of a sprite tells which one it shows.
    // The texture has 8×1 pixels of 4 bytes, hence 32 bytes.
    static CCSpriteFrame* frame(float width) {
        return make<CCSpriteFrame>(make<CCTexture>(Picture{8, 1, Pixels(32)}), CCRect(0, 0, width, 1));
    }

    Stage stage{{800, 480}};
    CCSprite* node = make<CCSprite>();
    std::string said;
};

// Reads each value after half a second, and again after the action has ended.
TEST_F(ActionTest, AnActionEndsAtItsTargetValue) {
    const auto x = [](CCNode* n) { return n->getPosition().x; };
    const auto y = [](CCNode* n) { return n->getPosition().y; };
    const auto scaleX = [](CCNode* n) { return n->getScaleX(); };
    const auto turn = [](CCNode* n) { return n->getRotation(); };
    const auto opacity = [](CCNode* n) { return float(n->getOpacity()); };
    const auto green = [](CCNode* n) { return float(n->getColor().g); };
    const auto shown = [](CCNode* n) { return float(n->isVisible()); };
    // The values assume a node at (100, 50) with scale 1, white and opaque. rotateTo ends one turn
    // short of 2160, at 1800. Halfway, the bezier's y is (50 + 3·450 + 3·450 + 50) / 8 = 350, and
    // elasticOut has overshot to 1 + 2 · 1.0156 = 3.03.
    struct {
        const char* name;
        Ref<CCAction> action;
        float (*read)(CCNode*);
        float half, end;
    } cases[] = {{"moveTo", Do::moveTo(1, {200, 0}), x, 150, 200},
                 {"moveBy", Do::moveBy(1, {20, 30}), y, 65, 80},
                 {"scaleTo", Do::scaleTo(1, 3, 1), scaleX, 2, 3},
                 {"rotateTo", Do::rotateTo(1, 2160), turn, 900, 1800},
                 {"fadeIn", Do::fadeIn(1), opacity, 127, 255},
                 {"fadeOut", Do::fadeOut(1), opacity, 127, 0},
                 {"tintTo", Do::tintTo(1, {0, 55, 0}), green, 155, 55},
                 {"bezierTo", Do::bezierTo(1, {100, 450}, {200, 450}, {200, 50}), y, 350, 50},
                 {"orbit", Do::orbit(1, 0, 180), scaleX, 0, -1},
                 {"blink", Do::blink(1, 2), shown, 0, 1},
                 {"hide", Do::hide(), shown, 0, 0},
                 {"elasticOut", Do::elasticOut(Do::scaleTo(1, 3), 0.3f), scaleX, 3.03f, 3},
                 {"exponentialInOut", Do::exponentialInOut(Do::moveTo(1, {200, 0})), x, 150, 200}};
    for (const auto& one : cases) {
        // A new node for each case keeps the scale, colour or visibility left by one action out of
        // the next case.
        auto* fresh = make<CCNode>();
        fresh->setPosition(100, 50);
        stage.scene()->addChild(fresh);
        fresh->runAction(one.action);
        stage.run(0.5f + 1 / 60.f);
        // The tolerance is 2% of the value, but at least 0.04, so that an expected 0 has some room
        // too.
        EXPECT_NEAR(one.read(fresh), one.half, 0.02f * std::max(std::abs(one.half), 2.f)) << one.name;
        stage.run(0.6f);
        EXPECT_NEAR(one.read(fresh), one.end, 0.001f) << one.name;
        EXPECT_EQ(fresh->runningActions(), 0) << one.name;
    }
}

TEST_F(ActionTest, ASequenceContinuesAfterAnAnimationWithoutFrames) {
    // The node is already at (100, 50), so the move only takes time. The first empty animation
    // still lasts its 0.5 seconds, while the null step and the animation without a duration take
    // none. So "hit" is due after 1 second: not yet at 0.6, but before 1.1.
    node->runAction(Do::sequence({Do::moveTo(0.5f, {100, 50}), say("arrived"), Do::animate(make<CCAnimation>(), 0.5f),
                                  nullptr, Do::animate(make<CCAnimation>()), say("hit")}));
    stage.run(0.6f);
    EXPECT_EQ(said, "arrived ");
    stage.run(0.5f);
    EXPECT_EQ(said, "arrived hit ");
}

TEST_F(ActionTest, AStepAfterParallelActionsWaitsForTheLongestOne) {
    // The rounds end at 0.2, 0.4 and 0.6 seconds. The parallel step lasts 0.3 seconds, as long as
    // its wait, which puts "after" between the first two rounds.
    node->runAction(Do::repeat(Do::sequence({Do::wait(0.2f), say("round")}), 3));
    node->runAction(Do::sequence({Do::together({Do::wait(0.3f), say("at once")}), say("after")}));
    stage.run(0.1f);
    EXPECT_EQ(said, "at once ");
    stage.run(2);
    EXPECT_EQ(said, "at once round after round round ");
}

// If a step stops all actions of its node, nothing continues: neither the rest of its sequence nor a loop around it.
TEST_F(ActionTest, AStepThatStopsAllActionsEndsItsOwnSequence) {
    const auto stop = [this] { return Do::call([this](CCNode* n) { note("stop"), n->stopAllActions(); }); };
    node->runAction(Do::sequence({stop(), say("never")}));
    stage.run(0.1f);
    // Without the stop, this loop would add about ten words in a second. It may add only one.
    node->runAction(Do::forever(Do::sequence({Do::wait(0.1f), stop()})));
    stage.run(1);
    node->runAction(Do::repeat(stop(), 5));
    stage.run(0.1f);
    EXPECT_EQ(said, "stop stop stop ");
    node->runAction(Do::sequence({Do::remove(), say("never")}));
    stage.run(0.1f);
    EXPECT_EQ(said, "stop stop stop ");
}

TEST_F(ActionTest, OnlyTheActionWithTheGivenTagIsStopped) {
    node->runAction(Do::moveTo(1, {200, 50}))->setTag(7);
    node->runAction(Do::fadeOut(1));
    stage.run(0.5f);
    node->stopActionByTag(7);
    // No action has this tag. The call must leave the fade running.
    node->stopActionByTag(8);
    EXPECT_EQ(node->getActionByTag(7), nullptr);
    EXPECT_EQ(node->runningActions(), 1);
    stage.run(1);
    EXPECT_NEAR(node->getPosition().x, 150, 3);
}

// If `animate` gets a duration, the frames share it equally. The animation's own delay is then ignored.
TEST_F(ActionTest, AnAnimationCanEndWithThePictureFromBeforeItsStart) {
    // The null frame is skipped, so three frames share 0.9 seconds and each is shown for 0.3. The
    // fourth reading finds the frame of width 8 that was set before the start.
    const Ref<CCAnimation> animation =
        make<CCAnimation>(std::vector<CCSpriteFrame*>{frame(1), nullptr, frame(2), frame(3)}, 10.f, true);
    node->setDisplayFrame(frame(8));
    std::string widths;
    node->runAction(Do::animate(animation, 0.9f));
    for (int i = 0; i < 4; ++i) {
        stage.run(0.3f);
        widths += std::to_string(int(node->getContentSize().width)) + ' ';
    }
    EXPECT_EQ(widths, "1 2 3 8 ");
    animation->restoresFirst = false;
    node->runAction(Do::animate(animation, 0.9f));
    stage.run(1);
    EXPECT_EQ(node->getContentSize().width, 3);
}

// The field is wider than the window. It moves so that the runner stays in the middle of the window, but the window
// never shows anything beyond the field.
TEST_F(ActionTest, TheCameraFollowsTheRunnerUpToTheEdgeOfTheField) {
    auto* field = make<CCNode>();
    auto* runner = make<CCNode>();
    field->setScale(2);
    field->addChild(runner);
    stage.scene()->addChild(field);
    field->runAction(Do::follow(runner, {0, 0, 2000, 480}))->setTag(1);
    // The runner is at twice its x on the screen, because the field's scale is 2. At 300 the field
    // moves by 400 - 600 = -200. At 1000 it would need -1600, but stops at 800 - 2000 = -1200,
    // where its right edge meets the window's.
    const std::pair<float, float> cases[] = {{0, 0}, {300, -200}, {1000, -1200}};
    for (const auto& [at, place] : cases) {
        runner->setPosition(at, 100);
        stage.run(0.1f);
        EXPECT_EQ(field->getPosition(), (CCPoint{place, 0}));
    }
    field->stopActionByTag(1);
    // With the action stopped, the field must keep its last position although the runner goes back
    // to the start.
    runner->setPosition(0, 0);
    stage.run(0.1f);
    EXPECT_EQ(field->getPosition().x, -1200);
}

}  // namespace
