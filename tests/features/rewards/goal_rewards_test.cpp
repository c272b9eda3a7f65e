// Tests several kinds of rewards against peer/answers/goal_rewards.lua.
#include "net/messages/goal_rewards.h"

#include <gtest/gtest.h>

#include <algorithm>

#include "engine/Clock.h"
#include "engine/Screen.h"
#include "features/rewards/CCRewardDialog.h"
#include "net/messages/character.h"
#include "state/activities.h"
#include "state/Activity.h"
#include "state/event_states.h"
#include "state/events.h"
#include "state/GlobelValue.h"
#include "support/GiftTest.h"

using namespace Protocol;

namespace {

using GoalRewards = GiftTest;
// The chests are rewards for a player who returns, and `DrawStep` begins a battle of the step challenge.
constexpr char ReadyChest[] = "d632.png", LockedChest[] = "d632_1.png", EmptyChest[] = "d633.png";
constexpr char DrawStep[] = "d909.png";

TEST_F(GoalRewards, APlayerWhoReturnsToTheGameCanClaimSpecialRewards) {
    open("CCPlayerBackDialog");
    stage.run(0.4f);
    expect({EmptyChest, LockedChest});
    for (const char* progress : {"3/3", "2/5"}) EXPECT_EQ(std::ranges::count(stage.texts(), progress), 1);
    press(LockedChest);
    EXPECT_EQ(stage.timesSent<Packet_C2S_BackActivityDrawDaysReward>(), 0);
    press(ReadyChest);
    EXPECT_EQ(stage.lastSent<Packet_C2S_BackActivityDrawDaysReward>().days, 3);
    EXPECT_FALSE(stage.shows(ReadyChest));
    tapAt(650, 343);  // "Win a battle"
    expect({"You receive Merit*1000", "Taken"});
    EXPECT_EQ(GlobelValue::charInfo.merit, before.merit + 1000);
    const Packet_S2C_BackActivityEventInfo endsSoon{.endTime = uint32_t(Clock::now() + 2)};
    arrives(sends(S_2_C_BACK_ACTIVITY_EVENT_INFO, endsSoon));
    stage.run(3.5f);
    EXPECT_FALSE(stage.shows("CCPlayerBackDialog"));
}

// The list must not scroll when a reward is claimed. Otherwise the player's next tap could hit the wrong row.
TEST_F(GoalRewards, TheListOfRewardsDoesNotScrollWhenOneIsClaimed) {
    open("CCPlayerBackDialog", "player.counts.events = { [Task.Tavern] = 1, [Task.Trade] = 2 }");
    dragVia({650, 190}, {650, 240}, {650, 370});
    stage.run(1.5f);
    tapAt(650, 255);  // "Talk in the tavern"
    tapAt(650, 190);  // "Trade food", the row below
    EXPECT_EQ(stage.lastSent<Packet_C2S_BackActivityDrawEventReward>().ident, 5u);
    press(CloseDialog);

    open("CCActivityDialog");
    dragVia({710, 95}, {710, 145}, {710, 355});
    stage.run(1.5f);
    for (int times = 0; times < 2; ++times) tapAt(710, 185);  // "Own Food*1000", which can be claimed twice
    EXPECT_EQ(stage.timesSent<Packet_C2S_DrawActivityReward>(), 2);
    EXPECT_EQ(stage.lastSent<Packet_C2S_DrawActivityReward>().ident, 4u);
}

TEST_F(GoalRewards, AClaimCanBeRepeatedAfter30SecondsWithoutAReply) {
    open("CCPlayerBackDialog", "unanswered(C_2_S_BACK_ACTIVITY_DRAW_DAYS_REWARD)");
    stage.run(0.4f);
    press(ReadyChest);
    press(ReadyChest, 30);
    EXPECT_EQ(stage.timesSent<Packet_C2S_BackActivityDrawDaysReward>(), 1);
    press(ReadyChest);
    EXPECT_EQ(stage.timesSent<Packet_C2S_BackActivityDrawDaysReward>(), 2);
}

// The player gets a gift for each battle of his legion.
std::string sendsGifts(uint32_t battles, uint32_t drawn) {
    return sends(S_2_C_MUTI_NPC_ATTACK_INFO, Packet_S2C_MutiNpcAttackInfo{.allowed = battles, .used = drawn});
}

TEST_F(GoalRewards, ARefusedLegionGiftShowsNoSuccessMessage) {
    open("CCCorpsBattlesGiftDialog");
    press("Draw");
    expect({"Battles: 5   Gifts left: 1", "The gift is yours."});
    EXPECT_EQ(silverWon(), 20000);
    stage.run(6);
    const std::string noGiftLeft = sendsGifts(4, 4);
    stage.server(on(C_2_S_ATTACK_MUTI_NPC_REWARD, noGiftLeft));
    press("Draw");
    stage.run(1);
    EXPECT_FALSE(stage.shows("The gift is yours."));
    press("Draw");
    expect({"No gift is left."});
    EXPECT_EQ(stage.timesSent<Packet_C2S_AttackMutiNpcReward>(), 2);
}

TEST_F(GoalRewards, AClaimedLegionGiftIsAnnouncedEvenIfABattleEndsBeforeTheReply) {
    open("CCCorpsBattlesGiftDialog");
    arrives(sendsGifts(6, 3));
    stage.run(0.2f);
    expect({"Battles: 6   Gifts left: 3"});
    const std::string afterTheBattle = sendsGifts(7, 3), reply = sendsGifts(7, 4);
    stage.server(on(C_2_S_ATTACK_MUTI_NPC_REWARD, afterTheBattle + reply));
    press("Draw");
    expect({"Battles: 7   Gifts left: 3", "The gift is yours."});
}

TEST_F(GoalRewards, TheStepChallengeEndsWhenThePlayerHasWonAllSteps) {
    const uint32_t won = 0b1111'1111'1110;  // one bit for each of the 12 steps; only the first isn't won yet
    arrives("player.goals.steps = " + to_str(won) + " " +
            sends(S_2_C_ACTIVITY_DAY, Packet_S2C_ActivityDay{.type = Activity::EveryStep, .status = won}));
    open("CCEveryStep");
    press(DrawStep);
    tap("OK");
    tap(DrawStep);  // must not begin another battle
    stage.run(1);
    expect({"You win Silver*5000"});
    EXPECT_EQ(stage.timesSent<Packet_C2S_ActivityDrawReward>(), 1);
    EXPECT_EQ(goldWon(), -50);
    EXPECT_EQ(silverWon(), 5000);
    EXPECT_FALSE(GlobelValue::s_everyStepState);
    press(DrawStep);
    expect({"You have won them all."});
}

TEST_F(GoalRewards, ABattleOfTheStepChallengeNeedsGoldAndVipLevel2) {
    open("CCNewEveryStep");
    press("Fight");
    press("OK", 1);
    expect({"Battles left: 9/12"});
    const char* const afterTheLastStep = "send(S_2_C_ACTIVITY_DRAW_REWARD, u32(12))";
    const char* const cutOffReply = "send(S_2_C_ACTIVITY_DRAW_REWARD)";
    for (const char* reply : {afterTheLastStep, cutOffReply}) {
        stage.server(on(C_2_S_ACTIVITY_DRAW_REWARD, reply));
        press("Fight");
        press("OK", 1);
        expect({"Battles left: 9/12"});
    }
    GlobelValue::charInfo.gold = 49;
    press("Fight");
    GlobelValue::charInfo.vipLevel = 1;
    press("Fight");
    expect({"You do not have enough gold for this", "You need VIP level 2."});
    EXPECT_EQ(stage.timesSent<Packet_C2S_ActivityDrawReward>(), 3);
}

const std::string sendsWonStep = "send(S_2_C_ACTIVITY_DRAW_REWARD, u32(0)) ";

TEST_F(GoalRewards, TheOlderStepChallengeDoesNotAnnounceAWinInTheNewerOne) {
    open("CCNewEveryStep", on(C_2_S_ACTIVITY_DRAW_REWARD, sendsWonStep));
    stage.moveServer(1);
    press("Fight");
    stage.tap("OK");
    stage.run(0.2f);
    stage.tap(CloseDialog);
    open("CCEveryStep");
    stage.run(4);
    for (const std::string& text : stage.texts()) EXPECT_FALSE(text.starts_with("You win")) << text;
}

TEST_F(GoalRewards, AWonStepReducesTheBattlesLeftEvenIfTheDialogIsClosedBeforeTheReply) {
    open("CCNewEveryStep", on(C_2_S_ACTIVITY_DRAW_REWARD, sendsWonStep + sendsWonStep));
    expect({"Battles left: 10/12"});
    stage.moveServer(2);
    press("Fight");
    stage.tap("OK");
    stage.run(0.4f);
    for (int times = 0; times < 2; ++times) {
        stage.tap(CloseDialog);
        open("CCNewEveryStep");
        stage.run(1);
        expect({"Battles left: 9/12"});
    }
}

using StepChallengeOnAPhone = PhoneTest;

TEST_F(StepChallengeOnAPhone, TheCardOfATappedItemAppearsInTheRightHalfOfTheScreen) {
    open("CCNewEveryStep");
    tap("Image/Item/dragon_halberd.png");
    const CCPoint card = Screen::find("UI/a/a409.png").middle;
    EXPECT_NEAR(card.x, 1500, 300);
    EXPECT_NEAR(card.y, 540, 300);
}

TEST_F(GoalRewards, TheTimeLeftOfTheStepChallengeFollowsTheServersClock) {
    arrives(
        "local challenge = Activity.NewEveryStep "
        "send(S_2_C_ACTIVITY_INFO, u32(challenge), i64(0), i64(now() - 10), text(1998, eventDetails[challenge]))");
    GlobelValue::s_serverTimeDeltaT -= 100;
    open("CCNewEveryStep");
    stage.run(1.1f);
    expect({"0 d 0 h 1 min"});
    GlobelValue::s_serverTimeDeltaT += 100;
}

TEST_F(GoalRewards, ARewardForOwningSilverCanBeClaimedOnlyAsOftenAsTheDialogSays) {
    open("CCActivityDialog");
    for (int tries = 0; tries < 3; ++tries) tapAt(710, 340);  // "Own Silver*1000"
    expect({"Own Silver*1000\n0/2", "You receive Gold*20"});
    EXPECT_EQ(stage.timesSent<Packet_C2S_DrawActivityReward>(), 2);
    EXPECT_EQ(goldWon(), 40);
    GlobelValue::charInfo.food = 499;
    tapAt(710, 250);  // "Own Food*500"
    expect({"You do not own enough Food."});
}

TEST_F(GoalRewards, TheCountdownToAGiftForTimeOnlinePausesWhileThePlayerIsOffline) {
    arrives("player.stageBegan = secondsHere() - 150 sendOnlineReward()");  // half of the waiting time is over
    const int64_t left = GlobelValue::onlineRewardStatus.left();
    enter("newcomer");
    Clock::advance(2 * 86400);
    stage.run(1.1f);
    enter("veteran");
    EXPECT_NEAR(double(GlobelValue::onlineRewardStatus.left()), double(left), 60);
}

TEST_F(GoalRewards, AGiftForTimeOnlineCanBeTakenOnlyAfterItsWaitingTime) {
    addToScene(make<CCRewardDialog>(CCRewardDialog::Offline));
    stage.run(0.6f);
    expect({"Food*6400"});
    press("Take it");
    EXPECT_EQ(GlobelValue::charInfo.food, before.food + 6400);

    const Packet_S2C_OnlineRewardIndex in3Seconds{.kind = in3Seconds.Online, .rewardId = 1, .value = 3};
    arrives("player.goals.onlineBegan = secondsHere() - 297 " + sends(S_2_C_ONLINE_REWARD_INDEX, in3Seconds));
    addToScene(make<CCRewardDialog>(CCRewardDialog::Online));
    stage.run(0.6f);
    press("Take it", 4);
    EXPECT_EQ(silverWon(), 0);
    press("Take it");
    EXPECT_EQ(silverWon(), 500);
    EXPECT_EQ(GlobelValue::onlineReward.rewardId, 2u);
}

}  // namespace
