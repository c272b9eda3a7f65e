// While the game is in the background, it handles no messages. These tests check that countdowns are still right when
// it returns.
#include <gtest/gtest.h>

#include "engine/Clock.h"
#include "net/messages/character.h"
#include "state/GlobelValue.h"
#include "support/PlayerTest.h"

namespace {

using Timers = Protocol::Packet_S2C_CharTimeInfo;

struct InTheBackground : VeteranTest {
    InTheBackground() { stage.moveServer(0); }
    // Lets the server answer, and then puts the game into the background for this time.
    void stayAway(int seconds) {
        stage.answer();
        Clock::advance(seconds);
        stage.frame();
    }
    static int64_t left(Timers::Timer timer) { return GlobelValue::charTimeInfo[timer].left(); }
};

TEST_F(InTheBackground, TheCoolDownsOfDraftAndLevyContinue) {
    open("CCDraftDialog", "player.soldiers, player.freeDraftAgain = 0, 0 sendStocks()");
    stage.tap("Free draft");
    stayAway(600);
    EXPECT_NEAR(double(left(Timers::FreeDraft)), 1200, 1);

    open("CCCollectionDialog", "player.levy.used, player.levy.again = 0, 0");
    stage.tap("Levy");
    stayAway(602);
    EXPECT_EQ(left(Timers::Levy), 0);
    tap("Levy");
    expect({"4/6"});
}

TEST_F(InTheBackground, TheSignUpForTheTeamBattleStillEnds) {
    open("CCMultiBattleDialog", "teamBattle.course.begin(1, 590)");
    expect({"d945_1.png"});
    Clock::advance(11);  // the last hour of the sign-up begins
    stayAway(3600);
    stage.run(2);
    expect({"d945_2.png"});
}

TEST_F(InTheBackground, TheCountdownToThePlunderWarBetweenServersContinues) {
    open("CCCrossPlunderDialog", "player.crossRaid.nextAt = now() + 900");
    stage.server("send(S_2_C_CROSS_SERVER_PLUNDER_WAR_STATUS, u8(1), u32(900), u32(0))");
    stayAway(300);
    stage.run(1);
    expect({"The war begins in 00:09:59"});
}

}  // namespace
