/*
 * Opens WidgetScene, presses one button at a time by its caption and checks that the expected
 * dialog, text or picture appears. A second test drags the slider and checks the percentage it
 * shows. Both tests first swipe left near the edge of the screen to move on through the pages, and
 * run the stage after each swipe so that the page can settle.
 */
#include <gtest/gtest.h>

#include "support/Stage.h"
#include "ui/Openable.h"

namespace {

// The test also fails if a picture is missing: the stage checks that.
TEST(WidgetScene, EachButtonOpensItsWidget) {
    constexpr struct {
        const char *button, *opens;
    } cases[] = {
        {"Question", "CCOKDialog"},
        {"Warning", "There is no way back"},
        {"Sale", "[Dragon halberd]"},
        {"How many?", "AmountBox"},
        {"Recharge", "CCOKDialog"},
        {"Notice", "CCComfirmDialog"},
        {"Toasts", "merit*5"},
        {"Power", "UI/a/a636.png"},
        {"Tip", "Bronze sword*2"},
        {"Long tip", "UI/a/a182.png"},
        {"Waiting", "CCProgress"},
        {"Automatic", "CNoTouchProgress"},
        {"Loading bar", "CCEnterProgress"},
        {"Newer dialog", "Built 1 times"},
        {"Older dialog", "A full-screen dialog with its tabs"},
        {"Panel with pages", "1/7"},
        {"Titled dialog", "CCDialogBase2"},
        {"Dialog layer", "CCDialogLayer"},
        {"Help", "UI/a/a654.png"},
        {"Rewards", "You get Dragon halberd*2"},
    };
    for (const CCSize size : {CCSize{800, 480}, CCSize{1280, 720}}) {
        // One stage serves all buttons at this size, but the scene is opened again for each, so
        // the swipes below have the same starting point.
        Stage stage(size);
        for (const auto& [button, opens] : cases) {
            ASSERT_TRUE(Openable::open("WidgetScene"));
            stage.run(0.1f);
            for (int page = 1; page < 3; ++page) {
                stage.touchDown({720, 10});
                stage.touchMove({80, 10});
                stage.touchUp({80, 10});
                stage.run(0.4f);
            }
            stage.tap(button);
            stage.run(0.2f);
            // A failure here doesn't end the test, so one run lists each failing button with its
            // screen width.
            EXPECT_TRUE(stage.shows(opens)) << button << " at " << size.width;
        }
    }
}

TEST(WidgetScene, DraggingTheSliderDoesNotTurnThePage) {
    Stage stage;
    ASSERT_TRUE(Openable::open("WidgetScene"));
    stage.run(0.1f);
    const auto drag = [&](CCPoint from, CCPoint to) {
        stage.touchDown(from);
        // Moves in steps, like a finger: on the way from 384 to 490 the touch passes 410.5 and
        // 437.
        for (const float part : {0.25f, 0.5f, 1.f}) stage.touchMove(from + (to - from) * part);
        stage.touchUp(to);
        stage.run(0.4f);
    };
    for (int page = 1; page < 4; ++page) drag({720, 10}, {80, 10});
    drag({384, 270}, {490, 270});
    EXPECT_TRUE(stage.shows("100%"));
}

}  // namespace
