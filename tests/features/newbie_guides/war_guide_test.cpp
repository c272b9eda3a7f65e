#include "features/newbie_guides/CCNewBieGuide.h"
#include "features/newbie_guides/SpeakerPanel.h"
#include "support/PlayerTest.h"
#include "ui/CCDialogBase2.h"
#include "ui/MyMenu.h"

namespace {

struct WarGuide : VeteranTest {
    int presses = 0, ends = 0;

    // The guide has two steps: a text, and one that highlights a button. The step 99 between them is missing in the
    // table.
    WarGuide() {
        auto* menu = addToScene(make<MyMenuNotPass>());
        add(menu, makeButton("c208", "", White, 16, {}, [this] { ++presses; }), {200, 40});
        auto* guide = make<CCNewBieGuide>(true);
        guide->loadStep("77", 0, 3);
        guide->loadStep("77", 0, 99);
        guide->loadStep("77", 0, 7);
        guide->showRect({200, 40}, 1.2f, 0.6f, true);
        addToScene(guide)->beginShow([this] { ++ends; });
        stage.frame();
    }
};

TEST_F(WarGuide, AfterTheTextThePlayerMustTapTheHighlightedButton) {
    stage.tap({200, 40});  // this tap only completes the text
    stage.frame();
    expect({"These are your bases."});
    EXPECT_FALSE(stage.shows("UI/QT012_3.png"));
    stage.tap({200, 40});
    stage.run(2);
    stage.tap({600, 40});
    expect({"UI/QT012_3.png"});
    EXPECT_EQ(presses + ends, 0);

    stage.tap({200, 40});
    EXPECT_EQ(presses, 1);
    EXPECT_EQ(ends, 1);
    EXPECT_FALSE(stage.shows("CCNewBieGuide"));
}

TEST_F(VeteranTest, AGuideTextThatAppearsLetterByLetterNeverShowsHalfACharacter) {
    auto* panel = addToScene(make<SpeakerPanel>(1, nullptr));
    panel->addTalkLabel();
    int ends = 0;
    for (const auto& [bytes, steps] :
         {std::pair{1, std::vector{"兵", "兵é", "兵é!", "兵é!?"}}, {3, {"兵", "兵é!", "兵é!?"}}}) {
        panel->say("兵é!?", 0.1f, size_t(bytes), [&] { ++ends; });
        for (const char* step : steps) {
            EXPECT_TRUE(stage.shows(step)) << bytes;
            stage.run(0.1f);
        }
        EXPECT_FALSE(panel->cutShort());
    }
    EXPECT_EQ(ends, 2);
}

TEST_F(WarGuide, ADialogAboveTheGuideCanBeClosed) {
    addToScene(make<CCDialogBase2>());
    tap("c52_1.png");
    EXPECT_FALSE(stage.shows("CCDialogBase2"));
    expect({"CCNewBieGuide"});
}

TEST_F(WarGuide, ComesOnceAfterEachStartOfTheAppUntilThePlayerHasFinishedIt) {
    stage.device.answers["getValuePreferences(WorldCityFirstPlay)"] = 0;
    for (const bool isFinished : {false, true}) {
        if (isFinished)
            for (int tap = 0; tap < 3; ++tap) stage.tap({200, 40});
        enter("veteran");
        EXPECT_EQ(CCNewBieGuide::isFirstVisit("77", 3), !isFinished);
        EXPECT_FALSE(CCNewBieGuide::isFirstVisit("77", 3));
    }
}

TEST_F(WarGuide, TheSkipButtonAlsoEndsTheLaterWarGuides) {
    stage.device.answers["getValuePreferences(WorldCityFirstPlay)"] = 0;
    tap("c212_1.png");
    tap("OK");
    EXPECT_FALSE(stage.shows("CCNewBieGuide"));
    EXPECT_FALSE(CCNewBieGuide::isFirstVisit("77", 7));
    EXPECT_EQ(ends, 0);
}

}  // namespace
