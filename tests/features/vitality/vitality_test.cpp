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

// Finished tasks bring points, and points open chests. Each day, the player can also take a gift. Here, he has 40
// points, and today is the third day.
struct Vitality : VeteranTest {
    static constexpr CCPoint ChestFor20Points{60, 50}, ChestFor40Points{130, 50}, ChestFor80Points{270, 50};
    static constexpr CCPoint GiftOfDay1{514, 345}, GiftOfDay3{726, 345}, GiftOfDay4{514, 245};
};

TEST_F(Vitality, TheDialogShowsTheTasksAndThePoints) {
    open("CCVitalityDialog", "player.buildings[1].level = 50 sendCity()");
    expect({"Win in the arena"});              // a task from level 50 on
    expect({"Vitality today", "40"});          // the player's points
    expect({"20 pts", "100 pts", "120 pts"});  // what the chests need
    expect({"Day 4", "Day 5", "Day 6"});       // when he can take the next gifts
    const char* const markOfAFinishedTask = "d470.png";
    expect({markOfAFinishedTask});
    expect({"3/5"});        // a task that he has done three times so far, of five
    expect({"+300 Food"});  // some tasks bring goods instead of points
}

TEST_F(Vitality, TheChestFor40PointsBrings2000Silver) {
    const uint32_t silver = GlobelValue::charInfo.silver;
    open("CCVitalityDialog");
    tap(ChestFor40Points);
    expect({"You get ", "2000 ", "Silver"});
    EXPECT_EQ(GlobelValue::charInfo.silver, silver + 2000);
}

TEST_F(Vitality, AChestThatThePlayerCannotOpenYetShowsItsRewardUntilTheNextTap) {
    open("CCVitalityDialog");
    tap(ChestFor80Points);
    expect({"Silver*4000"});
    EXPECT_FALSE(stage.hasSent<Packet_C2S_TakeVitalityReward>());
    const CCPoint besideTheChests{400, 120};
    tap(besideTheChests);
    EXPECT_FALSE(stage.shows("Silver*4000"));
}

TEST_F(Vitality, AChestCanBeOpenedOnlyOnce) {
    const uint32_t gold = GlobelValue::charInfo.gold;
    open("CCVitalityDialog");
    tap(ChestFor20Points);
    tap(ChestFor20Points);
    EXPECT_EQ(stage.timesSent<Packet_C2S_TakeVitalityReward>(), 1);
    EXPECT_EQ(GlobelValue::charInfo.gold, gold + 5);  // the reward of this chest
}

// He has exactly the points for the second chest, and has come on exactly the days for the third gift.
TEST_F(Vitality, AChestLooksOpenUntilItsRewardIsTaken) {
    const char* const openChest = "c359_1.png";
    const auto taken = [](int count) { return "2 ^ " + std::to_string(count) + " - 1 "; };  // the first `count` rewards
    for (const auto& [chests, gifts, last] : {std::tuple{1, 7, ChestFor40Points}, {6, 2, GiftOfDay3}}) {
        open("CCVitalityDialog",
             "local own = player.goals.vitality own.scoreGifts = " + taken(chests) + "own.dayGifts = " + taken(gifts));
        expect({openChest});
        tap(last);
        EXPECT_FALSE(stage.shows(openChest));
        closeScreens();
    }
}

TEST_F(Vitality, OpeningTheDialogCountsTheDay) {
    open("CCVitalityDialog");
    EXPECT_EQ(stage.timesSent<Packet_C2S_Checkin>(), 1);  // each gift needs a number of counted days
}
TEST_F(Vitality, TheGiftOfDay3CanBeTakenOnlyOnce) {
    const uint32_t gold = GlobelValue::charInfo.gold;
    open("CCVitalityDialog", "player.goals.vitality.dayGifts = 0");  // otherwise another gift would say "Taken", too
    tap(GiftOfDay3);
    expect({"Taken", "You get ", "10 ", "Gold"});
    tap(GiftOfDay3);
    EXPECT_EQ(stage.timesSent<Packet_C2S_TakeCheckinReward>(), 1);
    EXPECT_EQ(GlobelValue::charInfo.gold, gold + 10);  // the gift
}

TEST_F(Vitality, TheGiftsOfDay3And4CannotBothBeTakenToday) {
    open("CCVitalityDialog");
    tap(GiftOfDay3);
    tap(GiftOfDay4);
    EXPECT_EQ(stage.timesSent<Packet_C2S_TakeCheckinReward>(), 1);
}

TEST_F(Vitality, TheOpenDialogClosesTheChestsWhenANewDayBegins) {
    open("CCVitalityDialog", "player.goals.vitality.dayGifts = 0");  // otherwise a gift would say "Taken", too
    tap(ChestFor40Points);
    expect({"Taken"});
    Clock::advance(86400);
    stage.settle();
    EXPECT_FALSE(stage.shows("Taken"));
}

TEST_F(Vitality, ANewSeriesOfDailyGiftsBeginsAfterTheSeventh) {
    arrives(R"(
        local vitality, allSeven = player.goals.vitality, 2 ^ 7 - 1
        vitality.days, vitality.dayGifts = 7, allSeven
        player.day = 0  -- makes the next login the first one of a new day
    )");
    logIn("veteran");
    open("CCVitalityDialog");
    EXPECT_FALSE(stage.shows("Taken"));
    tap(GiftOfDay3);  // too early, because this is the first day of the new series
    EXPECT_FALSE(stage.hasSent<Packet_C2S_TakeCheckinReward>());
    tap(GiftOfDay1);
    EXPECT_EQ(stage.lastSent<Packet_C2S_TakeCheckinReward>().days, 1u);
}

TEST_F(Vitality, YesterdaysScoreOpensNoChestsWhileTodaysScoreLoads) {
    // The game still has yesterday's data, which would open this chest and this gift.
    GlobelValue::vitalityInfo.score = 40;
    GlobelValue::vitalityInfo.daysCheckedIn = 3;
    stage.moveServer(1);
    Openable::open("CCVitalityDialog");
    stage.tap(ChestFor20Points);
    stage.tap(GiftOfDay3);
    EXPECT_FALSE(stage.hasSent<Packet_C2S_TakeVitalityReward>());
    EXPECT_FALSE(stage.hasSent<Packet_C2S_TakeCheckinReward>());
}

}  // namespace
