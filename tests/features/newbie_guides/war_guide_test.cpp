#include "features/newbie_guides/CCNewBieGuide.h"
#include "features/newbie_guides/SpeakerPanel.h"
#include "support/PlayerTest.h"
#include "ui/CCDialogBase2.h"
#include "ui/MyMenu.h"

namespace {

struct WarGuide : PlayerTest {
    CCMenu* menu;
    int presses = 0, ends = 0;  // how often the button was pressed, and how often the guide has ended
    static constexpr const char *Guide = "77", *Skip = "c212_1.png", *Frame = "UI/QT012_3.png";
    static constexpr int Text = 3, Highlight = 7;  // steps of the guide
    static constexpr CCPoint Button{200, 40};

    // The guide has two steps: a text, and one that highlights a button. The table of guides doesn't have the step
    // between them, so the game must leave it out.
    WarGuide() : PlayerTest("veteran", {800, 480}) {
        menu = addToScene(make<MyMenuNotPass>());
        add(menu, makeButton("c208", "", White, 16, {}, [this] { ++presses; }), Button);
        auto* guide = make<CCNewBieGuide>(true);
        guide->loadStep(Guide, 0, Text);
        const int missingStep = 99;
        guide->loadStep(Guide, 0, missingStep);
        guide->loadStep(Guide, 0, Highlight);
        guide->showRect(Button, 1.2f, 0.6f, true);
        addToScene(guide)->beginShow([this] { ++ends; });
        stage.frame();
    }
};

TEST_F(WarGuide, AfterTheTextThePlayerMustTapTheHighlightedButton) {
    stage.tap(Button);  // this tap only completes the text
    stage.frame();
    expect({"These are your bases."});
    EXPECT_FALSE(stage.shows(Frame));
    stage.tap(Button);     // leads to the next step
    stage.run(2);          // until the guide has finished speaking
    stage.tap({600, 40});  // beside the highlight
    expect({Frame});
    EXPECT_EQ(presses, 0);
    EXPECT_EQ(ends, 0);

    stage.tap(Button);
    EXPECT_EQ(presses, 1);
    EXPECT_EQ(ends, 1);
    EXPECT_FALSE(stage.shows("CCNewBieGuide"));
}

TEST_F(WarGuide, TheHighlightWaitsForAButtonThatAppearsLater) {
    menu->setVisible(false);                        // as if its page still waited for the server
    for (int i = 0; i < 4; ++i) stage.tap(Button);  // the first two taps complete the text and go on
    EXPECT_EQ(ends, 0);
    menu->setVisible(true);
    stage.tap(Button);
    EXPECT_EQ(ends, 1);
}

TEST_F(WarGuide, ADialogAboveTheGuideCanBeClosed) {
    addToScene(make<CCDialogBase2>());
    tap(CloseDialog);
    EXPECT_FALSE(stage.shows("CCDialogBase2"));
    expect({"CCNewBieGuide"});
}

TEST_F(WarGuide, ComesOnceAfterEachStartOfTheAppUntilThePlayerHasFinishedIt) {
    stage.device.answers["getValuePreferences(WorldCityFirstPlay)"] = 0;  // no guide has been skipped yet
    const auto isDue = [] { return CCNewBieGuide::takeFirstVisit(Guide, Text); };
    EXPECT_TRUE(isDue());
    EXPECT_FALSE(isDue());  // the first call counts as a visit
    logIn("veteran");
    EXPECT_TRUE(isDue());
    for (int i = 0; i < 3; ++i) stage.tap(Button);  // completes the text, goes on, and presses the button
    logIn("veteran");
    EXPECT_FALSE(isDue());
}

TEST_F(WarGuide, TheSkipButtonAlsoEndsTheLaterWarGuides) {
    stage.device.answers["getValuePreferences(WorldCityFirstPlay)"] = 0;  // no guide has been skipped yet
    tap(Skip);
    tap("OK");
    EXPECT_FALSE(stage.shows("CCNewBieGuide"));
    // Another guide, which begins with this step, won't come any more.
    EXPECT_FALSE(CCNewBieGuide::takeFirstVisit(Guide, Highlight));
    EXPECT_EQ(ends, 0);  // a skipped guide doesn't count as followed to its end
}

struct Highlights : PlayerTest {
    bool hasEnded = false;

    // Opens a guide that ends after this highlight.
    void highlight(CCPoint place) {
        hasEnded = false;
        auto* guide = addToScene(make<CCNewBieGuide>(true));
        const int anyStep = 3;
        guide->loadStep("77", 0, anyStep);
        guide->showRect(place, 1, 1, true);
        guide->beginShow([this] { hasEnded = true; });
        stage.frame();
    }
    // Highlights a place of this dialog, and taps it. True if the guide ends.
    bool endAfterATapOn(const char* dialog, CCPoint place) {
        highlight(place);
        stage.tap(place);
        EXPECT_TRUE(stage.shows(dialog));
        closeScreens();
        return hasEnded;
    }
};

TEST_F(Highlights, WaitForATapThatTheDialogUses) {
    open("GoodWharfDialog");
    EXPECT_TRUE(endAfterATapOn("GoodWharfDialog", stage.placeOf("Linen*1")));  // loads the ship
    open("CCHuntingDialog");
    EXPECT_TRUE(endAfterATapOn("CCHuntingDialog", stage.placeOf("c295_1.png")));  // asks for a hunter
    open("CCRecruitDialog");
    EXPECT_TRUE(endAfterATapOn("CCRecruitDialog", stage.placeOf("d758.png")));  // begins a search
    open("CCRecruitDialog");
    const CCPoint emptyCorner{790, 240};
    EXPECT_FALSE(endAfterATapOn("CCRecruitDialog", emptyCorner));
}

// For example, a button may be missing because all armies of the player are fighting.
TEST_F(Highlights, AreLeftAfterEightSecondsIfNothingTakesTheTaps) {
    const CCPoint emptyCorner{790, 240};
    open("CCRecruitDialog");
    highlight(emptyCorner);
    for (int seconds = 0; seconds < 8; ++seconds) {
        stage.tap(emptyCorner);
        EXPECT_FALSE(hasEnded) << seconds;
        stage.run(1.01f);
    }
    stage.tap(emptyCorner);
    EXPECT_TRUE(hasEnded);
}

// The selected place of a formation is disabled, so the player can't select it again.
TEST_F(Highlights, DoNotWaitForAChoiceThatIsAlreadySelected) {
    open("CCFormationDialog");
    const CCPoint selectedPlace{482, 336};
    EXPECT_TRUE(endAfterATapOn("CCFormationDialog", selectedPlace));
}

struct SpeechOfAGuide : VeteranTest {};

TEST_F(SpeechOfAGuide, AppearsLetterByLetterAndNeverShowsHalfACharacter) {
    // The first letter has three bytes, the second two, and the others one.
    const struct {
        size_t bytesPerStep;
        std::vector<const char*> shown;
    } cases[] = {{1, {"兵", "兵é", "兵é!", "兵é!?"}}, {3, {"兵", "兵é!", "兵é!?"}}};
    const int anyGeneral = 1;
    auto* panel = addToScene(make<SpeakerPanel>(anyGeneral, nullptr));
    panel->addTalkLabel();
    for (const auto& [bytesPerStep, shown] : cases) {
        bool hasEnded = false;
        panel->say("兵é!?", 0.1f, bytesPerStep, [&] { hasEnded = true; });
        for (const char* text : shown) {
            EXPECT_TRUE(stage.shows(text)) << bytesPerStep;
            stage.run(0.1f);
        }
        EXPECT_TRUE(hasEnded);
        EXPECT_FALSE(panel->cutShort());  // the text is already complete
    }
}

}  // namespace
