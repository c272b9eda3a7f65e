// Tests several kinds of rewards against peer/answers/goal_rewards.lua.
#include "net/messages/goal_rewards.h"

#include <gtest/gtest.h>

#include <algorithm>

#include "engine/Clock.h"
#include "engine/Screen.h"
#include "features/rewards/CCRewardDialog.h"
#include "net/messages/activities.h"
#include "net/messages/character.h"
#include "state/activities.h"
#include "state/Activity.h"
#include "state/event_details.h"
#include "state/event_states.h"
#include "state/events.h"
#include "state/GlobelValue.h"
#include "support/GiftTest.h"

using namespace Protocol;

namespace {

struct GoalRewards : GiftTest {
    // Buttons that claim a reward for owning goods
    static constexpr CCPoint FirstReward{710, 340}, SecondReward{710, 250};
    // The player gets a gift for each battle of his legion.
    struct Gifts {
        uint32_t battles, drawn;
    };
    static std::string sendsGifts(Gifts gifts) {
        return sends(S_2_C_MUTI_NPC_ATTACK_INFO,
                     Packet_S2C_MutiNpcAttackInfo{.allowed = gifts.battles, .used = gifts.drawn});
    }
};

// A player who has been away for a long time gets special rewards. He is back for the third day.
struct ReturningPlayer : GiftTest {
    static constexpr char ReadyChest[] = "d632.png", LockedChest[] = "d632_1.png", EmptyChest[] = "d633.png";
};

// In each battle, the player wins one of 12 steps at random. He has already won two. The event has two editions with a
// dialog of their own: `CCEveryStep` is the older one, and `CCNewEveryStep` the newer one.
struct StepChallenge : GiftTest {
    static constexpr char DrawStep[] = "d909.png";  // the button that begins a battle
    static inline const std::string FirstStepIsWon = "send(S_2_C_ACTIVITY_DRAW_REWARD, u32(0)) ";
    void openWithOneStepLeft() {
        const uint32_t won = 0b1111'1111'1110;  // a bit for each step. Only the first isn't won yet.
        arrives("player.goals.steps = " + to_str(won) + " " +
                sends(S_2_C_ACTIVITY_DAY, Packet_S2C_ActivityDay{.type = Activity::EveryStep, .status = won}));
        open("CCEveryStep");
    }
};

TEST_F(ReturningPlayer, TheChestForTheThirdDayCanBeOpenedOnTheThirdDay) {
    open("CCPlayerBackDialog");
    expect({EmptyChest, ReadyChest, LockedChest});  // for the first, third and seventh day
    tap(LockedChest);
    EXPECT_FALSE(stage.hasSent<Packet_C2S_BackActivityDrawDaysReward>());
    tap(ReadyChest);
    EXPECT_EQ(stage.lastSent<Packet_C2S_BackActivityDrawDaysReward>().days, 3);
    expect({"You receive Training order*1"});
    EXPECT_FALSE(stage.shows(ReadyChest));
}

TEST_F(ReturningPlayer, AFinishedTaskBringsItsReward) {
    open("CCPlayerBackDialog", "player.counts.events = { [Task.Victory] = 3, [Task.Levy] = 2 }");
    for (const char* progress : {"3/3", "2/5"})  // in the tasks "Win a battle" and "Levy the city"
        EXPECT_EQ(std::ranges::count(stage.texts(), progress), 1);
    EXPECT_FALSE(stage.shows("Taken"));
    tap({650, 278});                              // "Levy the city" isn't finished yet
    tap({650, 343});                              // takes the reward for the first task, "Win a battle"
    expect({"You receive Merit*1000", "Taken"});  // 5 for each of the player's 200 levels
    EXPECT_EQ(GlobelValue::charInfo.merit, before.merit + 1000);
    EXPECT_EQ(stage.timesSent<Packet_C2S_BackActivityDrawEventReward>(), 1);
}

TEST_F(ReturningPlayer, TwoQuicklyClaimedRewardsAreBothAnnounced) {
    open("CCPlayerBackDialog", "player.counts.events = { [Task.Victory] = 3, [Task.Levy] = 5 }");
    stage.tap(CCPoint{650, 343});  // "Win a battle"
    stage.tap(CCPoint{650, 278});  // "Levy the city"
    stage.settle();
    expect({"You receive Merit*1000", "You receive Gold*20"});
    EXPECT_EQ(std::ranges::count(stage.texts(), "Taken"), 2);
}

TEST_F(ReturningPlayer, TheDialogClosesWhenTheEventEnds) {
    open("CCPlayerBackDialog");
    const Packet_S2C_BackActivityEventInfo endsSoon{.endTime = uint32_t(Clock::now() + 2)};
    arrives(sends(S_2_C_BACK_ACTIVITY_EVENT_INFO, endsSoon));
    expect({"CCPlayerBackDialog"});
    stage.run(3.5f);
    EXPECT_FALSE(stage.shows("CCPlayerBackDialog"));
}

// The list must not scroll when a reward is claimed. Otherwise the player's next tap could hit the wrong row.
TEST_F(ReturningPlayer, TheListOfTasksDoesNotScrollWhenARewardIsClaimed) {
    const char* const lastTwoTasksAreFinished = "player.counts.events = { [Task.Tavern] = 1, [Task.Trade] = 2 }";
    open("CCPlayerBackDialog", lastTwoTasksAreFinished);
    dragVia({650, 190}, {650, 240}, {650, 370});  // scrolls down
    stage.run(1.5f);
    tap({650, 255});  // "Talk in the tavern", the fourth task
    tap({650, 190});  // "Trade food", the fifth
    EXPECT_EQ(stage.lastSent<Packet_C2S_BackActivityDrawEventReward>().ident, 5u);
}

TEST_F(ReturningPlayer, AClaimCanBeRepeatedAfter30SecondsWithoutAReply) {
    open("CCPlayerBackDialog", "unanswered(C_2_S_BACK_ACTIVITY_DRAW_DAYS_REWARD)");
    tap(ReadyChest);
    tap(ReadyChest);
    EXPECT_EQ(stage.timesSent<Packet_C2S_BackActivityDrawDaysReward>(), 1);
    stage.run(Timeout);
    tap(ReadyChest);
    EXPECT_EQ(stage.timesSent<Packet_C2S_BackActivityDrawDaysReward>(), 2);
}

TEST_F(GoalRewards, ALegionGiftBringsSilver) {
    open("CCCorpsBattlesGiftDialog",
         "local battles, drawn = 5, 4 player.counts.ever[Task.Team], player.goals.legionGifts = battles, drawn "
         "sendLegionGifts()");
    expect({"Battles: 5   Gifts left: 1"});
    tap("Draw");
    expect({"Battles: 5   Gifts left: 0", "The gift is yours.", "You receive Silver*20000"});
    EXPECT_EQ(silverWon(), 20000);  // the gift for a player of level 200
}

TEST_F(GoalRewards, TheCloseButtonClosesEachDialog) {
    for (const char* dialog : {"CCCorpsBattlesGiftDialog", "CCPlayerBackDialog", "CCRewardDialog"}) {
        open(dialog);
        stage.run(0.6f);  // until the wait indicator has disappeared
        tapAndWait(CloseDialog);
        EXPECT_FALSE(stage.shows(dialog)) << dialog;
    }
}

TEST_F(GoalRewards, ARefusedLegionGiftShowsNoSuccessMessage) {
    const std::string noneLeft = sendsGifts({.battles = 3, .drawn = 3});
    open("CCCorpsBattlesGiftDialog", on(C_2_S_ATTACK_MUTI_NPC_REWARD, noneLeft));
    tap("Draw");
    stage.run(1);  // a success message would have appeared by now
    EXPECT_FALSE(stage.shows("The gift is yours."));
    tap("Draw");  // the game now has the new numbers, and sends no request
    expect({"No gift is left."});
    EXPECT_EQ(stage.timesSent<Packet_C2S_AttackMutiNpcReward>(), 1);
}

TEST_F(GoalRewards, AClaimedLegionGiftIsAnnouncedEvenIfABattleEndsBeforeTheReply) {
    open("CCCorpsBattlesGiftDialog", sendsGifts({.battles = 6, .drawn = 1}));
    expect({"Battles: 6   Gifts left: 5"});
    const std::string afterTheBattle = sendsGifts({.battles = 7, .drawn = 1});
    const std::string reply = sendsGifts({.battles = 7, .drawn = 2});
    stage.server(on(C_2_S_ATTACK_MUTI_NPC_REWARD, afterTheBattle + reply));
    tap("Draw");
    expect({"Battles: 7   Gifts left: 5", "The gift is yours."});
}

TEST_F(StepChallenge, AWonStepCosts50GoldAndBringsItsReward) {
    openWithOneStepLeft();
    tap(DrawStep);
    expect({"Draw for 50 gold?"});
    tap("OK");
    stage.run(1);                     // until the animation of the battle ends
    expect({"You win Silver*5000"});  // the reward of the first step
    EXPECT_EQ(goldWon(), -50);
    EXPECT_EQ(silverWon(), 5000);
}

TEST_F(StepChallenge, EndsWhenThePlayerHasWonAllSteps) {
    openWithOneStepLeft();
    tap(DrawStep);
    tap("OK");
    stage.run(1);
    EXPECT_FALSE(GlobelValue::s_everyStepState);  // the challenge leaves the list of events
    tap(DrawStep);
    expect({"You have won them all."});
}

TEST_F(StepChallenge, ASecondTapDuringABattleBeginsNoOther) {
    open("CCEveryStep");
    tap(DrawStep);
    stage.tap("OK");
    for (int i = 0; i < 3; ++i) {
        stage.run(0.1f);
        stage.tap(DrawStep);
        EXPECT_FALSE(stage.shows("CCOKDialog"));
    }
    EXPECT_EQ(stage.timesSent<Packet_C2S_ActivityDrawReward>(), 1);
    stage.run(1);  // until the battle ends
    tap(DrawStep);
    expect({"CCOKDialog"});
}

TEST_F(StepChallenge, ABattleNeedsGoldAndVipLevel2) {
    open("CCNewEveryStep");
    GlobelValue::charInfo.gold = 49;  // a battle costs 50
    tap("Fight");
    expect({"You do not have enough gold for this"});
    GlobelValue::charInfo.vipLevel = 1;
    tap("Fight");
    expect({"You need VIP level 2."});
    EXPECT_FALSE(stage.hasSent<Packet_C2S_ActivityDrawReward>());
    GlobelValue::charInfo.gold = 50;
    GlobelValue::charInfo.vipLevel = 2;
    tap("Fight");
    expect({"Fight for 50 gold?"});
    tap("OK");
    EXPECT_TRUE(stage.hasSent<Packet_C2S_ActivityDrawReward>());
}

TEST_F(StepChallenge, TheRulesNameTheNeededVipLevel) {
    open("CCNewEveryStep");
    tap("Rules");
    expect({"From VIP level 2 on"});
    tap(CloseDialog);
    EXPECT_FALSE(stage.shows("From VIP level 2 on"));
}

TEST_F(StepChallenge, AnInvalidReplyLeavesTheNumberOfBattlesUnchanged) {
    const char* const afterTheLastStep = "send(S_2_C_ACTIVITY_DRAW_REWARD, u32(12))";
    const char* const cutOffReply = "send(S_2_C_ACTIVITY_DRAW_REWARD)";
    open("CCNewEveryStep");
    for (const char* reply : {afterTheLastStep, cutOffReply}) {
        stage.server(on(C_2_S_ACTIVITY_DRAW_REWARD, reply));
        tap("Fight");
        tap("OK");
        stage.run(1);
        expect({"Battles left: 10/12"});
    }
}

TEST_F(StepChallenge, TheOlderEditionDoesNotAnnounceAWinInTheNewerOne) {
    open("CCNewEveryStep", on(C_2_S_ACTIVITY_DRAW_REWARD, FirstStepIsWon));
    stage.moveServer(1);
    tap("Fight");
    stage.tap("OK");
    stage.run(0.2f);
    stage.tap(CloseDialog);
    open("CCEveryStep");
    stage.run(4);
    for (const std::string& text : stage.texts()) EXPECT_FALSE(text.starts_with("You win")) << text;
}

TEST_F(StepChallenge, AWonStepReducesTheBattlesLeftEvenIfTheDialogIsClosedBeforeTheReply) {
    open("CCNewEveryStep", on(C_2_S_ACTIVITY_DRAW_REWARD, FirstStepIsWon));
    expect({"Battles left: 10/12"});
    stage.moveServer(2);
    tap("Fight");
    stage.tap("OK");
    stage.run(0.4f);
    stage.tap(CloseDialog);
    open("CCNewEveryStep");  // the reply arrives in the reopened dialog
    stage.run(1);
    expect({"Battles left: 9/12"});
    tap(CloseDialog);
    open("CCNewEveryStep");  // this time, no reply is on its way
    expect({"Battles left: 9/12"});
}

using StepChallengeOnAPhone = PhoneTest;

TEST_F(StepChallengeOnAPhone, TheCardOfATappedItemAppearsInTheRightHalfOfTheScreen) {
    open("CCNewEveryStep");
    tap("Image/Item/dragon_halberd.png");
    const CCPoint card = stage.placeOf("UI/a/a409.png");
    EXPECT_NEAR(card.x, 500, 100);
    EXPECT_NEAR(card.y, 240, 130);
}

TEST_F(StepChallenge, TheTimeLeftFollowsTheServersClock) {
    const int64_t tenSecondsAgo = Clock::now() - 10;  // by the device's clock
    Packet_S2C_ActivityInfo challenge = GlobelValue::s_newEveryStepInfo;
    challenge.endTime = tenSecondsAgo;
    arrives(sends(S_2_C_ACTIVITY_INFO, challenge));
    GlobelValue::s_serverTimeDeltaT = -100;  // the server's clock is 100 seconds behind
    open("CCNewEveryStep");
    stage.run(1.1f);
    expect({"0 d 0 h 1 min"});  // 90 seconds are left, by the server's clock
}

TEST_F(GoalRewards, ARewardForOwningSilverCanBeClaimedOnlyAsOftenAsTheDialogSays) {
    open("CCActivityDialog");
    expect({"Full granaries", "Own Silver*1000\n2/2"});  // how often the player can still claim the reward
    for (int tries = 0; tries < 3; ++tries) tap(FirstReward);
    expect({"Own Silver*1000\n0/2", "You receive Gold*20"});
    EXPECT_EQ(stage.timesSent<Packet_C2S_DrawActivityReward>(), 2);
    EXPECT_EQ(goldWon(), 2 * 20);
}

TEST_F(GoalRewards, HoldingTheIconOfARewardShowsItsAmount) {
    open("CCActivityDialog");
    const CCPoint firstIcon{545, 340};
    stage.touchDown(firstIcon);
    stage.run(0.1f);
    expect({"Gold*20"});
    stage.touchUp(firstIcon);
    EXPECT_FALSE(stage.shows("Gold*20"));
}

TEST_F(GoalRewards, AnEventThatDoublesTheRewardsOfBattlesSaysSo) {
    const Packet_S2C_LoadPlayerActivityInfo daysOfGlory{.kind = 3};  // the third event in the table "BuiltIn"
    open("CCActivityDialog", on(C_2_S_LOAD_PLAYER_ACTIVITY_INFO, sends(S_2_C_LOAD_PLAYER_ACTIVITY_INFO, daysOfGlory)));
    expect({"Days of glory", "Battles*2"});
}

TEST_F(GoalRewards, ARewardForOwningFoodNeedsThatFood) {
    open("CCActivityDialog");
    GlobelValue::charInfo.food = 499;
    tap(SecondReward);  // "Own Food*500"
    expect({"You do not own enough Food."});
    GlobelValue::charInfo.food = 500;
    tap(SecondReward);
    EXPECT_TRUE(stage.hasSent<Packet_C2S_DrawActivityReward>());
}

TEST_F(GoalRewards, TheListOfRewardsForOwningGoodsDoesNotScrollWhenOneIsClaimed) {
    open("CCActivityDialog");
    dragVia({710, 95}, {710, 145}, {710, 355});  // scrolls down
    stage.run(1.5f);
    for (int times = 0; times < 2; ++times) {
        tap({710, 185});  // "Own Food*1000", the fourth reward. It can be claimed twice.
        EXPECT_EQ(stage.lastSent<Packet_C2S_DrawActivityReward>().ident, 4u);
    }
    EXPECT_EQ(stage.timesSent<Packet_C2S_DrawActivityReward>(), 2);
}

// Checks the sample server, on which other tests rely.
TEST_F(GoalRewards, TheCountdownToAGiftForTimeOnlinePausesWhileThePlayerIsOffline) {
    arrives("player.stageBegan = secondsHere() - 150 sendOnlineReward()");  // half of the waiting time is over
    const int64_t left = GlobelValue::onlineRewardStatus.left();
    logIn("newcomer");  // so the veteran is offline
    Clock::advance(2 * 86400 + 30);
    stage.run(1.1f);  // each second, the server adds up the time that has passed
    logIn("veteran");
    const double secondsOnlineMeanwhile = 2;  // at most
    EXPECT_NEAR(double(GlobelValue::onlineRewardStatus.left()), double(left), secondsOnlineMeanwhile);
}

TEST_F(GoalRewards, AGiftForTheTimeOfflineBringsFood) {
    addToScene(make<CCRewardDialog>(CCRewardDialog::Offline));
    stage.run(0.6f);
    expect({"Food*6400"});  // 800 for each of the eight hours that the veteran was offline
    tap("Take it");
    EXPECT_EQ(GlobelValue::charInfo.food, before.food + 6400);
    EXPECT_FALSE(stage.shows("CCRewardDialog"));
}

TEST_F(GoalRewards, AGiftForTimeOnlineCanBeTakenOnlyAfterItsWaitingTime) {
    // The first gift, 500 silver, needs 300 seconds. Three of them are left, and the server's countdown ends a second
    // after the game's.
    const Packet_S2C_OnlineRewardIndex in3Seconds{
        .kind = Packet_S2C_OnlineRewardIndex::Online, .rewardId = 1, .value = 3};
    arrives("player.goals.onlineBegan = secondsHere() - 296 " + sends(S_2_C_ONLINE_REWARD_INDEX, in3Seconds));
    addToScene(make<CCRewardDialog>(CCRewardDialog::Online));
    stage.run(0.6f);
    tap("Take it");
    EXPECT_EQ(silverWon(), 0);
    // The player taps until the dialog closes.
    for (int taps = 0; taps < 20 && stage.shows("CCRewardDialog"); ++taps) tap("Take it");
    EXPECT_EQ(silverWon(), 500);
    EXPECT_EQ(GlobelValue::onlineReward.rewardId, 2u);  // the next gift
}

}  // namespace
