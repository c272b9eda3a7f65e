/*
 * Opens wait indicators and the loading bar on a simulated stage, then checks what is shown, which
 * taps reach a button and when an indicator closes. The indicators are opened, read and closed
 * through static functions, and the training state is global in `GlobelValue`, so a test changes
 * state outside its own `stage`.
 */
#include <gtest/gtest.h>

#include "engine/Screen.h"
#include "state/harem.h"
#include "state/school.h"
#include "support/Stage.h"
#include "ui/CCEnterProgress.h"
#include "ui/CCProgress.h"
#include "ui/CNoTouchProgress.h"
#include "ui/MyMenu.h"

namespace {

TEST(WaitIndicator, BlocksTapsForAtMostHalfAMinute) {
    Stage stage;
    int pressed = 0;
    auto* menu = add(stage.scene(), make<MyMenuNotPass>());
    add(menu, makeButton({"c57"}, "below", White, 18, {}, [&] { ++pressed; }), {400, 240});
    CCProgress::openProgress();
    CCProgress::openProgress();
    CCProgress::getProgress()->setText("notice", "3/7");
    EXPECT_TRUE(stage.shows("Notice 3/7"));
    stage.tap("below");
    // The two checks lie on either side of the limit: 29.7 s is too early, 29.7 + 0.4 = 30.1 s is
    // late enough.
    stage.run(29.7f);
    EXPECT_TRUE(CCProgress::isOpen());
    stage.run(0.4f);
    EXPECT_FALSE(CCProgress::isOpen());
    stage.tap("below");
    EXPECT_EQ(pressed, 1);
}

TEST(WaitIndicator, ClosesWhenTheSceneChanges) {
    Stage stage;
    CCProgress::openProgress();
    CCDirector::shared().replaceScene(make<CCScene>());
    stage.frame();
    EXPECT_FALSE(CCProgress::isOpen());
    CCProgress::openProgress();
    EXPECT_TRUE(stage.shows("CCProgress"));
    CCProgress::closeProgress();
    EXPECT_FALSE(stage.shows("CCProgress"));
}

TEST(WaitIndicator, TheStopButtonEndsAutomaticTrainingEvenIfAWaitIndicatorIsOpen) {
    Stage stage;
    GlobelValue::oneKeyTrainStatus = 1;
    GlobelValue::oneKeyIds = {4, 5};
    CNoTouchProgressExt::openProgress();
    CNoTouchProgress::openProgress();
    CCProgress::openProgress();
    stage.tap("Stop");
    EXPECT_FALSE(stage.shows("CNoTouchProgress"));
    EXPECT_FALSE(CCProgress::isOpen());
    EXPECT_TRUE(CNoTouchProgressExt::getProgress());
    EXPECT_EQ(GlobelValue::oneKeyTrainStatus, 0);
    EXPECT_TRUE(GlobelValue::oneKeyIds.empty());
}

TEST(LoadingBar, StopsAt99PercentUnlessTheGameReconnects) {
    const Stage stage;
    auto* bar = addToScene(make<CCEnterProgress>());
    EXPECT_FALSE(bar->isVisible());
    auto shown = [&](float percent, bool reconnecting) {
        bar->setStep(percent, reconnecting);
        return Stage::find("b21.png").size.width;
    };
    // Only a reconnecting bar is drawn full here, so this width is the reference for the others.
    // If it were 250, a normal 100 percent would give floor(247.5) = 247, and -3 would give
    // floor(2.5) = 2, the same as 1 percent.
    const float full = shown(100, true);
    EXPECT_EQ(shown(100, false), std::floor(full * 0.99f));
    EXPECT_EQ(shown(50, false), std::floor(full / 2));
    EXPECT_EQ(shown(-3, false), std::floor(full / 100));
    EXPECT_TRUE(bar->isVisible());
}

}  // namespace
