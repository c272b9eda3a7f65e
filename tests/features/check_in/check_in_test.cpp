#include "net/messages/city.h"
#include "state/GlobelValue.h"
#include "state/mail.h"
#include "support/PlayerTest.h"

using CheckIn = PlayerTest;

TEST_F(CheckIn, TheRanksButtonAppearsAtLevel21AndTheEventsButtonAtLevel22) {
    auto& mainBuilding = *GlobelValue::buildings[0];  // Its level is the player's level.
    for (const uint16_t level : {20, 21, 22}) {
        mainBuilding.level = level;
        open("CCCheckInDialog");
        EXPECT_EQ(stage.shows("Ranks"), level >= 21) << level;
        EXPECT_EQ(stage.shows("Events"), level >= 22) << level;
        tap(CloseDialog);
    }
}

TEST_F(CheckIn, TheLettersButtonOpensTheMailsAndMarksThemAsSeen) {
    GlobelValue::isHasNewMail = true;
    open("CCCheckInDialog");
    tap("Letters");
    expect({"CCMailAllDialog", "Reports"});  // the dialog, and one of its tabs
    EXPECT_FALSE(GlobelValue::isHasNewMail);
}

TEST_F(CheckIn, TheOtherButtonsOpenTheirDialogs) {
    for (const auto& [button, dialog] : {std::pair{"Vitality", "CCVitalityDialog"},
                                         {"Ranks", "CCRankDialog"},
                                         {"Feats", "CCAchievementDialog"},
                                         {"Events", "CCActivityDialog"}}) {
        open("CCCheckInDialog");
        tap(button);
        expect({dialog});
        closeScreens();
    }
}
