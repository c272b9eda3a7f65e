// These tests play against the sample server's answers in peer/answers/goal_rewards.lua.
#include "engine/Clock.h"
#include "net/messages/character.h"
#include "net/messages/goal_rewards.h"
#include "state/event_states.h"
#include "state/GlobelValue.h"
#include "support/PlayerTest.h"
#include "ui/Openable.h"

using namespace Protocol;

namespace {

struct Vitality : VeteranTest {
    // The chests for 20, 40 and 80 points, and the daily gifts
    static constexpr CCPoint Chest20{60, 50}, Chest40{130, 50}, Chest80{270, 50};
    static constexpr CCPoint ThirdDay{726, 345}, FourthDay{514, 245};
};

TEST_F(Vitality, RepeatedTapsClaimAChestAndAGiftOnlyOnce) {
    const uint32_t gold = GlobelValue::charInfo.gold;
    open("CCVitalityDialog");
    expect({"40", "3/5", "d470.png", "+300Food"});  // the picture marks a finished task
    tap(Chest80);
    expect({"Silver*4000"});
    for (int tries = 0; tries < 2; ++tries) {
        tap(Chest20);
        tap(ThirdDay);   // today
        tap(FourthDay);  // tomorrow
    }
    EXPECT_FALSE(stage.shows("Silver*4000"));
    EXPECT_EQ(stage.timesSent<Packet_C2S_TakeVitalityReward>(), 1);
    EXPECT_EQ(stage.timesSent<Packet_C2S_Checkin>(), 1);
    EXPECT_EQ(stage.timesSent<Packet_C2S_TakeCheckinReward>(), 1);
    EXPECT_EQ(GlobelValue::charInfo.gold, gold + 15);
}

TEST_F(Vitality, AChestPaysTheAnnouncedReward) {
    const uint32_t silver = GlobelValue::charInfo.silver;
    open("CCVitalityDialog");
    tap(Chest40);
    expect({"You get ", "2000", "Silver"});
    EXPECT_EQ(GlobelValue::charInfo.silver, silver + 2000);
}

TEST_F(Vitality, TheOpenDialogClosesTheChestsWhenANewDayBegins) {
    open("CCVitalityDialog", "player.goals.vitality.dayGifts = 0");
    tap(Chest40);
    expect({"Taken"});
    Clock::advance(86400);
    stage.run(1);
    stage.settle();
    EXPECT_FALSE(stage.shows("Taken"));
}

TEST_F(Vitality, ANewSeriesOfDailyGiftsBeginsAfterTheSeventh) {
    // The player has taken all seven gifts. The next login begins a new day.
    arrives("player.goals.vitality.days, player.goals.vitality.dayGifts, player.day = 7, 127, 0");
    enter("veteran");
    open("CCVitalityDialog");
    EXPECT_FALSE(stage.shows("Taken"));
    tap(ThirdDay);
    EXPECT_EQ(stage.timesSent<Packet_C2S_Checkin>(), 1);
}

TEST_F(Vitality, YesterdaysScoreOpensNoChestsWhileTodaysScoreLoads) {
    GlobelValue::vitalityInfo.score = GlobelValue::vitalityInfo.daysCheckedIn = 120;
    stage.moveServer(1);
    Openable::open("CCVitalityDialog");
    stage.tap(Chest20);
    stage.tap(ThirdDay);
    EXPECT_EQ(stage.timesSent<Packet_C2S_TakeVitalityReward>() + stage.timesSent<Packet_C2S_TakeCheckinReward>(), 0);
}

}  // namespace
