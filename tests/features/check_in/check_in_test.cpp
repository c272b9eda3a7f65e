#include "net/messages/city.h"
#include "state/GlobelValue.h"
#include "state/mail.h"
#include "support/PlayerTest.h"

using CheckIn = PlayerTest;

TEST_F(CheckIn, TheRanksButtonAppearsAtLevel21AndTheEventsButtonAtLevel22) {
    for (const int level : {20, 21, 22}) {
        GlobelValue::buildings[0]->level = uint16_t(level);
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
    expect({"CCMailAllDialog"});
    EXPECT_FALSE(GlobelValue::isHasNewMail);
}
