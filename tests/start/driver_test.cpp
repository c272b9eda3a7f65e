/*
 * Checks that Driver carries out a script of text commands in the running game. The fixture writes
 * the script to a file, then alternates one frame of the game with one step of the driver until
 * the director has ended or the frames run out. Through a callback, a test can change the scene
 * while the script waits. Afterwards it looks at the result, at the scene, and at the error
 * messages that were caught in log.
 */
#include "start/Driver.h"

#include <gtest/gtest.h>

#include "engine/CCLabel.h"
#include "engine/CCMenu.h"
#include "engine/CCTextField.h"
#include "engine/Files.h"
#include "engine/Keyboard.h"
#include "engine/Screen.h"
#include "support/Stage.h"
#include "ui/Openable.h"

namespace {

struct TestDialog : CCLayer {};
// Lets a script open TestDialog by its name. Nothing else refers to this object.
const Opens<TestDialog> NAMELESS;

struct DriverScript : testing::Test {
    // The window is twice as large as the 800x480 layout, so 450 250 in a script is the point 900
    // 500 on the stage.
    Stage stage{{1600, 960}};
    std::string log;

    // Runs a script for at most 600 frames. Calls `meanwhile` before each frame.
    bool play(const std::string& script, const std::function<void(int frame)>& meanwhile = nullptr) {
        const std::string file = testing::TempDir() + "script";
        Files::write(file, script);
        testing::internal::CaptureStderr();
        // The driver is created after the capture has begun and gives its result before the
        // capture ends, so log also holds what it writes at those moments.
        Driver driver(file);
        for (int frame = 0; frame < 600 && !CCDirector::shared().hasEnded(); ++frame) {
            if (meanwhile) meanwhile(frame);
            stage.frame();
            driver.step();
        }
        const bool succeeded = driver.endSuccessfully();
        log = testing::internal::GetCapturedStderr();
        return succeeded;
    }
};

// Records the places of a touch and keeps the touch from whatever lies behind this layer. So it
// can both observe a drag and cover a button.
struct Finger : CCLayer {
    std::vector<CCPoint> places;
    Finger() { setTouchEnabled(true); }
    void registerWithTouchDispatcher() override { TouchDispatcher::shared().addTargeted(this, 0, true); }
    // The comma operator records the first place and then returns true. Without true, the
    // dispatcher would send this layer neither the moves nor the end of the touch.
    bool ccTouchBegan(CCTouch* touch) override { return ccTouchMoved(touch), true; }
    void ccTouchMoved(CCTouch* touch) override { places.push_back(touch->getLocation()); }
    void ccTouchEnded(CCTouch* touch) override { ccTouchMoved(touch); }
};

TEST_F(DriverScript, AScriptCanTapAndDrag) {
    auto* finger = make<Finger>();
    stage.scene()->addChild(finger);
    int pressed = 0;
    auto* item = make<CCMenuItemLabel>(make<CCLabel>("Enter the city", 20.f), [&](CCObject*) { ++pressed; });
    item->setPosition(900, 500);
    stage.scene()->addChild(make<CCMenu>(std::initializer_list<CCMenuItem*>{item}));
    EXPECT_TRUE(play("# a comment\n\ntap \"Enter the city\"\ndrag 100 100 200 50 0.5\n")) << log;
    EXPECT_EQ(pressed, 1);
    // A drag of half a second must move in many small steps, not in one jump. Its first place is
    // 100 100 doubled. The tap isn't among the places, because the button took it.
    ASSERT_GT(finger->places.size(), 20u);
    EXPECT_EQ(finger->places.front(), (CCPoint{200, 200}));
    EXPECT_EQ(finger->places.back(), (CCPoint{400, 100}));
}

TEST_F(DriverScript, AScriptFailsIfTheExpectedTextDoesNotAppear) {
    // The script ends at quit, so the last line does no harm although it isn't a command.
    EXPECT_TRUE(play("until \"in sight\" 5\nquit\nnever read\n", [&](int frame) {
        if (frame != 60) return;
        auto* label = make<CCLabel>("in sight", 20.f);
        label->setPosition(800, 480);
        stage.scene()->addChild(label);
    })) << log;
    // The first script has ended the director. While hasEnded() is true, play() runs no frame, so
    // the second script would not even start.
    CCDirector::shared().purge();
    CCDirector::shared().runScene(make<CCScene>());
    EXPECT_FALSE(play("until \"out of sight\" 1\n"));
    EXPECT_NE(log.find("line 1: until \"out of sight\" 1"), log.npos) << log;
}

TEST_F(DriverScript, AScriptPressesAButtonOnlyWhenNothingCoversIt) {
    int pressed = 0;
    auto* item = make<CCMenuItemLabel>(make<CCLabel>("Enter the city", 20.f), [&](CCObject*) { ++pressed; });
    item->setPosition(900, 500);
    stage.scene()->addChild(make<CCMenu>(std::initializer_list<CCMenuItem*>{item}, 1));
    auto* cover = make<Finger>();
    stage.scene()->addChild(cover);
    // The first press has to wait for frame 60, when the cover goes away. The second hits the same
    // button by its place, which makes two. Then gone waits for frame 120.
    EXPECT_TRUE(play("press \"Enter the city\"\npress 450 250\ngone \"Enter the city\"\n", [&](int frame) {
        if (frame == 60) cover->removeFromParent();
        if (frame == 120) item->setVisible(false);
    })) << log;
    EXPECT_EQ(pressed, 2);
    EXPECT_FALSE(stage.shows("Enter the city"));
}

TEST_F(DriverScript, AScriptCanTypeAndOpenADialog) {
    auto* field = make<CCTextField>("name", 20.f);
    stage.scene()->addChild(field);
    // The script doesn't tap the field, so the field must be attached to the keyboard beforehand
    // to receive the text.
    Keyboard::shared().attach(field);
    const std::string tree = testing::TempDir() + "tree";
    EXPECT_TRUE(play("type Liu Bei 刘\nopen TestDialog\ntree " + tree + "\n")) << log;
    EXPECT_EQ(field->getString(), "Liu Bei 刘");
    EXPECT_NE(Files::read(tree).value_or("").find("\"class\":\"TestDialog\""), std::string::npos);
}

TEST_F(DriverScript, AnErrorNamesTheLineOfTheScript) {
    for (const std::string line : {"jump", "wait", "wait soon", "tap 1", "tap 1 2 3", "tap \"nowhere\"", "drag 1 2 3 4",
                                   "type x", "open CCNothing", "back now", "shot /no/such/folder.png", "press nothing",
                                   "press 1 2", "gone CCScene", "until nothing"}) {
        CCDirector::shared().purge();
        CCDirector::shared().runScene(make<CCScene>());
        EXPECT_FALSE(play("patience 0.5\n" + line + "\nwait 1\n")) << line;
        EXPECT_NE(log.find("line 2: " + line), log.npos) << log;
    }
}

}  // namespace
