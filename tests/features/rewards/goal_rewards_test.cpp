// Achievements, vitality, red envelopes and the other rewards, played against peer/answers/goal_rewards.lua.
#include "net/messages/goal_rewards.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <cstring>

#include "app/GlobelValue.h"
#include "engine/Screen.h"
#include "features/rewards/CCRewardDialog.h"
#include "features/shops/CCInvestmentDialog.h"
#include "net/messages/character.h"
#include "scenes/CCGameCampainSence.h"
#include "state/activities.h"
#include "state/event_states.h"
#include "state/events.h"
#include "support/PlayerTest.h"
#include "ui/CCDialogBase1.h"
#include "ui/Openable.h"

using namespace Protocol;

namespace {

struct GoalRewards : VeteranTest {
    const Packet_S2C_CharInfo before = GlobelValue::charInfo;

    int64_t goldWon() const { return int64_t(GlobelValue::charInfo.gold) - before.gold; }
    int64_t silverWon() const { return int64_t(GlobelValue::charInfo.silver) - before.silver; }
    int64_t timesSent(uint32_t id) const {
        return std::ranges::count_if(stage.sent,
                                     [id](const Rorize::Buffer& one) { return !std::memcmp(one.data.data(), &id, 4); });
    }
    void press(const char* name, float seconds = 0.4f) {
        tap(name);
        stage.run(seconds);
    }
    void tapAt(float x, float y) {
        stage.tap(CCPoint{x, y});
        stage.run(0.4f);
    }
};

TEST_F(GoalRewards, AReturningPlayerClaimsADayAndADeed) {
    open("CCPlayerBackDialog");
    stage.run(0.4f);
    expect({"d633.png", "d632_1.png"});
    for (const char* progress : {"3/3", "2/5"}) EXPECT_EQ(std::ranges::count(stage.texts(), progress), 1);
    press("d632_1.png");
    EXPECT_EQ(timesSent(402), 0);
    press("d632.png");
    EXPECT_EQ(stage.lastSent<Packet_C2S_BackActivityDrawDaysReward>().days, 3);
    EXPECT_FALSE(stage.shows("d632.png"));
    tapAt(650, 343);
    expect({"You receive Merit*1000", "Taken"});
    EXPECT_EQ(GlobelValue::charInfo.merit, before.merit + 1000);
    arrives("send(2421, u32(now() + 2), u32(0), i16(0))");
    stage.run(3.5f);
    EXPECT_FALSE(stage.shows("CCPlayerBackDialog"));
}

// The next tap hits what the player sees.
TEST_F(GoalRewards, AListStaysWhereItIsWhenARowIsClaimed) {
    open("CCPlayerBackDialog", "player.goals.back.events = { { 4, 1, 0 }, { 5, 2, 0 } }");
    dragVia({650, 190}, {650, 240}, {650, 370});
    stage.run(1.5f);
    tapAt(650, 255);
    tapAt(650, 190);
    EXPECT_EQ(stage.lastSent<Packet_C2S_BackActivityDrawEventReward>().ident, 5u);
    press("c52_1.png");

    open("CCActivityDialog");
    dragVia({710, 95}, {710, 145}, {710, 355});
    stage.run(1.5f);
    for (int times = 0; times < 2; ++times) tapAt(710, 185);
    EXPECT_EQ(timesSent(400), 2);
    EXPECT_EQ(stage.lastSent<Packet_C2S_DrawActivityReward>().ident, 4u);
}

TEST_F(GoalRewards, AClaimIsSentOnceUntilItIsGivenUp) {
    open("CCPlayerBackDialog", "unanswered(402)");
    stage.run(0.4f);
    press("d632.png");
    press("d632.png", 30);
    EXPECT_EQ(timesSent(402), 1);
    press("d632.png");
    EXPECT_EQ(timesSent(402), 2);
}

TEST_F(GoalRewards, LegionGiftsRunOutAndARefusalIsNoGift) {
    open("CCCorpsBattlesGiftDialog");
    press("Draw");
    expect({"Battles: 5   Gifts left: 1", "The gift is yours."});
    EXPECT_EQ(silverWon(), 20000);
    stage.run(6);
    stage.server("on(239, function() send(2693, i32(4), i32(4), u8(0)) end)");
    press("Draw");
    EXPECT_FALSE(stage.shows("The gift is yours."));
    press("Draw");
    expect({"No gift is left."});
    EXPECT_EQ(timesSent(239), 2);
}

TEST_F(GoalRewards, BattlesOfTheLegionGoOnWhileAGiftIsDrawn) {
    open("CCCorpsBattlesGiftDialog");
    arrives("send(2693, i32(6), i32(3), u8(0))");
    stage.run(0.2f);
    expect({"Battles: 6   Gifts left: 3"});
    stage.server("on(239, function() for drawn = 3, 4 do send(2693, i32(7), i32(drawn), u8(0)) end end)");
    press("Draw");
    expect({"Battles: 7   Gifts left: 3", "The gift is yours."});
}

TEST_F(GoalRewards, AllReachedAchievementsAreDrawnInTurn) {
    open("CCAchievementDialog", "player.passed[1] = { 1, 3 }");
    expect({"(150 pts)", "33%", "d471.png", "SS", " 2/5"});
    press("Take all");
    EXPECT_EQ(timesSent(450), 2);
    EXPECT_EQ(silverWon(), 5000);
    EXPECT_EQ(goldWon(), 20);
    press("Take all");
    EXPECT_EQ(timesSent(450), 2);
    press("Road guards", 2);
    expect({"CCGameCampainSence"});
}

TEST_F(GoalRewards, ARefusedOrShortAnswerEndsTheAchievementsDraws) {
    open("CCHardAchievementDialog", "on(450, function() send(2478, u8(1)) end)");
    EXPECT_EQ(stage.lastSent<Packet_C2S_LoadAchievement>().campaignId, 10001u);
    press("Take all");
    stage.server("on(450, function() send(2478) end)");
    press("Take all");
    expect({"It cannot be taken."});
    EXPECT_FALSE(stage.shows("The reward is yours."));
    EXPECT_EQ(timesSent(450), 2);
}

TEST_F(GoalRewards, ACampaignWhoseSheetNeverCameIsAskedForAgain) {
    open("CCHardAchievementDialog", "unanswered(449)");
    press("1-Fort at night", 31);
    EXPECT_EQ(timesSent(449), 1);
    press("1-Fort at night");
    EXPECT_EQ(timesSent(449), 2);
}

TEST_F(GoalRewards, LateAnswersChangeNothingOfTheCampaignThatIsChosenMeanwhile) {
    open("CCAchievementDialog", "player.passed[1], player.passed[2] = { 1, 3 }, { 1, 3 } unanswered(450)");
    press("Take all", 31);
    press("2-Burning ferry");
    arrives("send(2478, u8(0))");
    stage.run(0.4f);
    EXPECT_EQ(timesSent(450), 1);

    stage.server("unanswered(449)");
    press("1-The border fort", 31);
    press("2-Burning ferry");
    arrives("for percent = 40, 50, 10 do send(2477, u32(0), u8(percent), ('\\0'):rep(176)) end");
    stage.run(0.4f);
    expect({"50%"});
    EXPECT_FALSE(stage.shows("Road guards"));  // of the first one
}

// They are fought at sea as well, and the campaign on land stays the same.
TEST_F(GoalRewards, AchievementsAtSeaLeadToTheSea) {
    const uint32_t onLand = GlobelValue::charInfo.campaignId;
    open("CCSeaCityScene");
    CCDialogBase1::openTab("28", {"28"});
    stage.run(1);
    press("The corsair", 3);
    const auto* campaign = dynamic_cast<CCGameCampainSence*>(stage.scene());
    ASSERT_TRUE(campaign);
    EXPECT_EQ(campaign->m_kind, CCGameCampainSence::Harbour);
    EXPECT_EQ(GlobelValue::charInfo.campaignId, onLand);

    open("CCMainCtiyScene");
    CCDialogBase1::openTab("29", {"28", "29"});
    stage.run(1);
    press("Feats", 1);
    expect({"Road guards"});
}

TEST_F(GoalRewards, ARefusalAfterARewardIsToldAsOne) {
    open("CCAchievementDialog", R"(player.passed[1] = { 1, 3 }
        on(450, function(message)
            local refused = u8(message:u32() and message:u32() == 50 and 1 or 0)
            send(2478, refused)
        end))");
    press("Take all", 1);
    EXPECT_EQ(timesSent(450), 2);
    EXPECT_EQ(std::ranges::count(stage.texts(), "The reward is yours."), 1);
    EXPECT_EQ(std::ranges::count(stage.texts(), "It cannot be taken."), 1);
}

// The first is the player's already, and must not keep him from the second.
TEST_F(GoalRewards, ARewardWhoseAnswerWasLostLeavesTheNextOneToTake) {
    open("CCAchievementDialog", "player.passed[1] = { 1, 3 } unanswered(450)");
    press("Take all", 31);
    stage.server("player.goals.achieved[1] = { 25 } on(450, function() send(2478, u8(1)) end)");
    press("Take all");
    expect({"It cannot be taken."});
    press("Take all");
    EXPECT_EQ(stage.lastSent<Packet_C2S_DrawAchievementReward>().needScore, 50u);
}

TEST_F(GoalRewards, TheLastStepEndsTheChallenge) {
    arrives("player.goals.steps = 4094 send(2908, u8(28), text(99, ''), i32(4094), i32(0), u32(0))");
    open("CCEveryStep");
    press("d909.png");
    tap("OK");
    tap("d909.png");  // while the step still lights up
    stage.run(1);
    expect({"You win Silver*5000"});
    EXPECT_EQ(timesSent(713), 1);
    EXPECT_EQ(goldWon(), -50);
    EXPECT_EQ(silverWon(), 5000);
    EXPECT_FALSE(GlobelValue::s_everyStepState);
    press("d909.png");
    expect({"You have won them all."});
}

TEST_F(GoalRewards, ABattleOfTheNewStepsNeedsALevelGoldAndAStepThatThereIs) {
    open("CCNewEveryStep");
    press("Fight");
    press("OK", 1);
    expect({"Battles left: 9/12"});
    for (const char* answer : {"send(3059, u32(12))", "send(3059)"}) {
        stage.server(std::string("on(713, function() ") + answer + " end)");
        press("Fight");
        press("OK", 1);
        expect({"Battles left: 9/12"});
    }
    GlobelValue::charInfo.gold = 49;
    press("Fight");
    GlobelValue::charInfo.vipLevel = 1;
    press("Fight");
    expect({"You do not have enough gold for all of them", "You need VIP level 2."});
    EXPECT_EQ(timesSent(713), 3);
}

TEST_F(GoalRewards, AStepThatIsWonCountsAfterTheChallengeWasClosed) {
    open("CCNewEveryStep", "on(713, function() send(3059, u32(0)) send(3059, u32(0)) end)");
    expect({"Battles left: 10/12"});
    stage.moveServer(2);
    press("Fight");
    stage.tap("OK");
    stage.run(0.4f);
    for (int times = 0; times < 2; ++times) {
        stage.tap("c52_1.png");
        open("CCNewEveryStep");
        stage.run(1);
        expect({"Battles left: 9/12"});
    }
}

using StepsOnAPhone = PhoneTest;

TEST_F(StepsOnAPhone, TheCardOfAnItemLiesInTheMiddleOfTheScreen) {
    open("CCNewEveryStep");
    tap("Image/Item/dragon_halberd.png");
    const CCPoint card = Screen::find("UI/a/a409.png").middle;
    EXPECT_NEAR(card.x, 1500, 300);
    EXPECT_NEAR(card.y, 540, 300);
}

TEST_F(GoalRewards, AStepChallengeEndsByTheServersClock) {
    arrives("send(2922, u32(49), i64(0), i64(now() - 10), text(1998, eventDetails[49]))");
    GlobelValue::s_serverTimeDeltaT -= 100;
    open("CCNewEveryStep");
    stage.run(1.1f);
    expect({"0 d 0 h 1 min"});
    GlobelValue::s_serverTimeDeltaT += 100;
}

TEST_F(GoalRewards, InvestmentsEndByTheServersClock) {
    arrives("send(2922, u32(27), i64(0), i64(now() - 10), text(1998, eventDetails[27]))");
    GlobelValue::s_serverTimeDeltaT -= 100;
    open("CCInvestmentDialog");
    press("Explanation", 1.1f);
    EXPECT_TRUE(
        std::ranges::any_of(stage.texts(), [](const std::string& text) { return text.starts_with("0 d 0 h 1 min "); }));
    GlobelValue::s_serverTimeDeltaT += 100;
}

TEST_F(GoalRewards, ARowOfTheTimedEventIsTakenAsOftenAsItSays) {
    open("CCActivityDialog");
    for (int tries = 0; tries < 3; ++tries) tapAt(710, 340);
    expect({"Own Silver*1000\n0/2", "You receive Gold*20"});
    EXPECT_EQ(timesSent(400), 2);
    EXPECT_EQ(goldWon(), 40);
    GlobelValue::charInfo.food = 499;
    tapAt(710, 250);
    expect({"You do not own enough Food."});
}

TEST_F(GoalRewards, APlanIsBoughtOnceWithTheMoneyOfItsKind) {
    addToScene(make<CCInvestmentDialog>(34), 57);
    tapAt(390, 130);
    expect({"Invest 500 silver in Granaries, to get 800 back?"});
    press("OK");
    expect({"Invested", "4500"});
    EXPECT_EQ(goldWon(), 0);
    tapAt(390, 130);
    EXPECT_FALSE(stage.shows("OK"));
    stage.server("on(837, function() send(3057, u8(27), u8(1)) end)");
    tapAt(180, 130);
    press("OK");
    EXPECT_EQ(std::ranges::count(stage.texts(), "Invested"), 1);
}

TEST_F(GoalRewards, APlanIsNotPaidForAgainWhereItsAnswerIsLateOrLost) {
    open("CCInvestmentDialog");
    tapAt(180, 130);
    stage.moveServer(31);
    stage.tap("OK");
    stage.run(30.5f);
    stage.tap(CCPoint{180, 130});
    stage.run(60);
    stage.tap("OK");
    stage.run(1);
    EXPECT_EQ(timesSent(837), 1);

    stage.moveServer(0);
    arrives("player.goals.invested[27] = 3");
    EXPECT_EQ(std::ranges::count(stage.texts(), "Invested"), 1);
    tapAt(390, 130);
    press("OK");
    EXPECT_EQ(std::ranges::count(stage.texts(), "Invested"), 2);
}

TEST_F(GoalRewards, TheLoginGiftIsMultiplied) {
    open("CCLoginRewardDialog");
    GlobelValue::charInfo.gold = 99;
    GlobelValue::charInfo.vipLevel = 2;
    press("Take x2");
    expect({"You do not own enough gold for this gift."});
    press("OK");
    GlobelValue::charInfo = before;
    press("Take x2");
    expect({"You receive Silver*20000", "You receive Merit*200"});
    EXPECT_EQ(silverWon(), 20000);
    EXPECT_FALSE(stage.shows("CCLoginRewardDialog"));
    stage.run(6);
    open("CCLoginRewardDialog");
    press("Take x1");  // a second one on the same day
    EXPECT_FALSE(stage.shows("You receive Silver*0"));
}

TEST_F(GoalRewards, TheLoginGiftIsTakenAlsoWhereItsDialogHasGone) {
    open("CCLoginRewardDialog");
    stage.tap("Take x2");
    stage.run(0.05f);
    stage.tap(CCPoint{659, 389});
    stage.settle();
    EXPECT_EQ(silverWon(), 20000);
    EXPECT_EQ(GlobelValue::g_NewLoginActivityState, 0);
}

TEST_F(GoalRewards, GiftsForTime) {
    addToScene(make<CCRewardDialog>(CCRewardDialog::Offline));
    stage.run(0.6f);
    expect({"Food*6400"});
    press("Take it");
    EXPECT_EQ(GlobelValue::charInfo.food, before.food + 6400);

    arrives("player.goals.onlineFrom = now() - 597 send(2667, u32(1), u32(1), u32(3))");
    addToScene(make<CCRewardDialog>(CCRewardDialog::Online));
    stage.run(0.6f);
    press("Take it", 4);
    EXPECT_EQ(silverWon(), 0);
    press("Take it");
    EXPECT_EQ(silverWon(), 500);
    EXPECT_EQ(GlobelValue::onlineReward.rewardId, 2u);
}

TEST_F(GoalRewards, VitalityChecksInAndOpensEachChestOnce) {
    open("CCVitalityDialog");
    stage.run(0.4f);
    expect({"65", "2/5", "d470.png", "+300Food"});
    tapAt(270, 50);  // 80 points
    expect({"Silver*400"});
    for (int tries = 0; tries < 2; ++tries) {
        tapAt(60, 50);
        tapAt(726, 345);  // the third day, which is today
    }
    EXPECT_FALSE(stage.shows("Silver*400"));
    EXPECT_EQ(timesSent(690), 1);
    EXPECT_EQ(timesSent(691), 1);
    EXPECT_EQ(timesSent(692), 1);
    EXPECT_EQ(goldWon(), 11);
}

TEST_F(GoalRewards, AVitalityChestBringsWhatItsNoticeSays) {
    open("CCVitalityDialog");
    stage.run(0.4f);
    tapAt(130, 50);  // 40 points
    expect({"You get ", "200", "Silver"});
    EXPECT_EQ(silverWon(), 200);
}

TEST_F(GoalRewards, TheChestsOfYesterdayStayShut) {
    GlobelValue::vitalityInfo.score = GlobelValue::vitalityInfo.daysCheckedIn = 120;
    Openable::open("CCVitalityDialog");
    stage.tap({60, 50});
    stage.tap({726, 345});
    EXPECT_EQ(timesSent(690) + timesSent(692), 0);
}

TEST_F(GoalRewards, ARoundOfRedEnvelopesIsWaitedForAndGrabbed) {
    open("RedEnvelope",
         "player.goals.rain.begins = now() + 5 eventAsked[50]() "
         "send(2922, u32(50), i64(0), i64(now() + 60), text(1998, eventDetails[50]))");
    expect({"500Gold in 20 envelopes"});
    press("All rounds");
    tapAt(195, 345);
    expect({"This round has not begun."});
    tapAt(740, 440);
    stage.run(7);
    press("c328_4.png");
    EXPECT_EQ(goldWon(), 25);
    tapAt(400, 290);
    expect({"Gold envelope", "25Gold"});
    tapAt(100, 240);
    stage.run(1);
    EXPECT_FALSE(stage.shows("RedEnvelopeLayer"));
    expect({"Won:", "25Gold"});
    stage.run(55);
    EXPECT_FALSE(stage.shows("RedEnvelope"));
}

TEST_F(GoalRewards, RefreshingBringsTheRoundsWhenTheFirstAnswerWasLost) {
    open("RedEnvelope",
         "player.goals.rain.begins = now() + 500 eventAsked[50]() unanswered(1569) "
         "send(2922, u32(50), i64(0), i64(now() + 600), text(1998, eventDetails[50]))");
    stage.run(32);
    stage.server("on(1569, function() send(3817, i16(0)) end)");
    press("Refresh");
    expect({"500Gold in 20 envelopes"});
}

TEST_F(GoalRewards, AGrabWithoutAnAnswerLeavesAWayBack) {
    open("RedEnvelopeLayer", "unanswered(1570)");
    stage.run(32);
    tapAt(100, 240);
    EXPECT_FALSE(stage.shows("RedEnvelopeLayer"));
}

TEST_F(GoalRewards, AnEnvelopeWhoseAnswerWasLostIsThePlayersAllTheSame) {
    open("RedEnvelope",
         "player.goals.rain.begins = now() - 5 eventAsked[50]() "
         "on(1570, function() player.goals.rain.got = { { 0, 25 } } end) "
         "send(2922, u32(50), i64(0), i64(now() + 600), text(1998, eventDetails[50]))");
    press("c328_4.png", 32);
    tapAt(100, 240);
    stage.run(1);
    expect({"Won:", "25Gold"});
}

TEST_F(GoalRewards, TiersOfAllRechargesNeedTheirGold) {
    open("CCChargeRewardLayer", "player.hub.recharged = 200");
    tapAt(430, 270);
    press("Claim");
    expect({"You have not recharged enough."});
    press("Back");
    tapAt(210, 270);
    press("Claim");
    press("Claim");
    press("Back");
    tapAt(210, 270);
    EXPECT_FALSE(stage.shows("Back"));
    EXPECT_EQ(timesSent(830), 1);
    EXPECT_EQ(silverWon(), 20000);
}

TEST_F(GoalRewards, AClaimThatIsAnsweredLateIsBookedInTheOverview) {
    open("CCChargeRewardLayer", "player.hub.recharged = 200");
    tapAt(210, 270);
    stage.moveServer(0.5);
    stage.tap("Claim");
    stage.run(0.1f);
    stage.tap("Back");
    stage.run(1.5f);
    tapAt(210, 270);
    EXPECT_FALSE(stage.shows("Back"));
}

TEST_F(GoalRewards, AClaimThatIsAnsweredLateEndsAlsoInATierThatWasOpenedAnew) {
    open("CCChargeRewardLayer", "player.hub.recharged = 200");
    tapAt(210, 270);
    stage.moveServer(1);
    stage.tap("Claim");
    stage.run(0.1f);
    stage.tap("Back");
    stage.run(0.4f);
    stage.tap(CCPoint{210, 270});
    stage.run(4);
    press("Claim");
    EXPECT_EQ(timesSent(830), 1);
}

TEST_F(GoalRewards, SingleRechargesCountTheirClaimsDown) {
    open("CCChargeRewardLayerByOne", R"(
        on(714, function()
            send(2914, u32(0), u32(0), counted('{"50":["1x5"],"200":["1x7"],"1000":["2x9"]}'), counted('(x:200,3|1000,1)'))
        end)
        on(715, function(message) send(2915, u32(message:u32())) end))");
    expect({"x0", "x1", "x3"});
    tapAt(440, 270);
    press("Claim");
    press("Back");
    expect({"x2"});
    EXPECT_FALSE(stage.shows("x3"));
}

TEST_F(GoalRewards, TheFestivalsStageAndGifts) {
    open("CCFestivalReward");
    expect({"Gold*50", "Merit*2000"});
    press("Take it");
    EXPECT_EQ(goldWon(), 50);
    open("CCFestivalReward");
    press("Take it");  // the next stage is not reached
    EXPECT_EQ(timesSent(850), 1);
    tapAt(659, 389);

    open("CCFetisvalDialog", "player.hub.gifts = 1");
    press("Open");
    press("Open");
    expect({"You receive 150 Merit"});
    EXPECT_EQ(timesSent(600), 1);
}

}  // namespace
