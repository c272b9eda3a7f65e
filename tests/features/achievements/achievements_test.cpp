// These tests play against the sample server's answers in peer/answers/goal_rewards.lua.
#include <algorithm>

#include "net/messages/character.h"
#include "net/messages/goal_rewards.h"
#include "scenes/CCGameCampainSence.h"
#include "state/GlobelValue.h"
#include "support/lose.h"
#include "support/PlayerTest.h"
#include "ui/CCDialogBase1.h"

using namespace Protocol;

namespace {

// In each campaign, the player collects points. A beaten army brings 25, and the challenge to beat an army several
// times brings more. In the first campaign, 25 points bring 5000 silver, 50 points bring 20 gold, and 125 points are
// 100%.
struct Achievements : VeteranTest {
    static constexpr char FirstCampaign[] = "1-The border fort", SecondCampaign[] = "2-Burning ferry";
    static constexpr char ReachedGoal[] = "d471.png";  // marks an army that was beaten well enough
    // The armies 1 and 3 of the first campaign. They bring 50 points, so both rewards can be claimed.
    static constexpr char TwoArmiesBeaten[] = "player.passed[1] = { 1, 3 } ";

    int claims() const { return stage.timesSent<Packet_C2S_DrawAchievementReward>(); }
};

TEST_F(Achievements, ACampaignShowsThePlayersProgress) {
    open("CCAchievementDialog", TwoArmiesBeaten);
    expect({"(125 pts)", "40%"});   // 50 of 125 points
    expect({ReachedGoal});          // for army 1, which he has beaten with the required grade A
    expect({"SS"});                 // the grade that army 3 requires. He has beaten it only with an A
    expect({" 1/5"});               // victories in a challenge
    expect({"25", "Silver*5000"});  // the first reward, and the points for it
}

TEST_F(Achievements, TheArmiesOfAnotherCampaignReplaceTheShownOnes) {
    open("CCAchievementDialog");
    expect({"Supply camp"});  // has a grade and a challenge
    tapAndWait(SecondCampaign);
    expect({"Boatmen"});
    EXPECT_FALSE(stage.shows("Supply camp"));
}

TEST_F(Achievements, TheTakeAllButtonClaimsEachReachedRewardOnce) {
    const uint32_t silver = GlobelValue::charInfo.silver, gold = GlobelValue::charInfo.gold;
    open("CCAchievementDialog", TwoArmiesBeaten);
    tapAndWait("Take all");
    EXPECT_EQ(claims(), 2);
    EXPECT_EQ(GlobelValue::charInfo.silver, silver + 5000);  // the reward for 25 points
    EXPECT_EQ(GlobelValue::charInfo.gold, gold + 20);        // the reward for 50 points
    tapAndWait("Take all");
    EXPECT_EQ(claims(), 2);
}

TEST_F(Achievements, ATapOnAnArmyOpensItsCampaign) {
    open("CCAchievementDialog");
    tapAndWait("Road guards", 2);  // an army in the first campaign
    expect({"CCGameCampainSence"});
}

TEST_F(Achievements, BeatingTheSameArmyFiveTimesCompletesAChallenge) {
    const std::string beatArmy = "local campaign, army = 1, 3 passArmy(campaign, army) ";
    open("CCAchievementDialog", "player.passed[1] = {} for victory = 1, 4 do " + beatArmy + "end");
    expect({" 4/5", "25"});  // one beaten army brings 25 points, no matter how often
    stage.server(beatArmy);
    tapAndWait(SecondCampaign);
    tapAndWait(FirstCampaign);  // loads the achievements again
    expect({" 5/5", "45"});     // 20 points more for the challenge
}

TEST_F(Achievements, TheTakeAllButtonStopsAtTheFirstRefusedReward) {
    const std::string refusal = "local refused = 1 send(S_2_C_DRAW_ACHIEVE_REWARD, u8(refused))";
    open("CCAchievementDialog", TwoArmiesBeaten + on(C_2_S_DRAW_ACHIEVE_REWARD, refusal));
    tapAndWait("Take all");
    EXPECT_EQ(claims(), 1);
    expect({"It cannot be taken."});
}

TEST_F(Achievements, ACutOffReplyDoesNotCountAsAReward) {
    const std::string cutOffReply = "send(S_2_C_DRAW_ACHIEVE_REWARD)";
    open("CCAchievementDialog", TwoArmiesBeaten + on(C_2_S_DRAW_ACHIEVE_REWARD, cutOffReply));
    tapAndWait("Take all");
    EXPECT_EQ(claims(), 1);  // "Take all" stops at the first failure
    expect({"It cannot be taken."});
    EXPECT_FALSE(stage.shows("The reward is yours."));
}

TEST_F(Achievements, TheHardCampaignsHaveTheirOwnAchievements) {
    const uint32_t fortAtNight = 10001;
    open("CCHardAchievementDialog");
    expect({"1-Fort at night"});
    EXPECT_EQ(stage.lastSent<Packet_C2S_LoadAchievement>().campaignId, fortAtNight);
}

TEST_F(Achievements, TappingACampaignRequestsItsAchievementsAgainIfTheServerHasNotReplied) {
    open("CCHardAchievementDialog", "unanswered(C_2_S_LOAD_ACHIEVEMENT)");
    tapAndWait("1-Fort at night", Timeout);  // ignored, because the game still waits for the reply
    EXPECT_EQ(stage.timesSent<Packet_C2S_LoadAchievement>(), 1);
    tapAndWait("1-Fort at night");
    EXPECT_EQ(stage.timesSent<Packet_C2S_LoadAchievement>(), 2);
}

TEST_F(Achievements, ALateRewardDoesNotClaimTheRewardsOfTheCampaignChosenMeanwhile) {
    const std::string twoBeatenInSecondCampaign = "player.passed[2] = { 1, 3 } ";
    open("CCAchievementDialog", TwoArmiesBeaten + twoBeatenInSecondCampaign + "unanswered(C_2_S_DRAW_ACHIEVE_REWARD)");
    tapAndWait("Take all", Timeout);
    tapAndWait(SecondCampaign);
    arrives("local success = 0 send(S_2_C_DRAW_ACHIEVE_REWARD, u8(success))");
    stage.run(0.4f);
    EXPECT_EQ(claims(), 1);
}

TEST_F(Achievements, ALateReplyDoesNotShowTheAchievementsOfAnotherCampaign) {
    open("CCAchievementDialog", "unanswered(C_2_S_LOAD_ACHIEVEMENT)");  // the game requests the first campaign
    stage.run(Timeout);
    tapAndWait(SecondCampaign);
    const Packet_S2C_LoadAchievement first{.percent = 40}, second{.percent = 50};  // the replies to both requests
    arrives(sends(S_2_C_LOAD_ACHIEVEMENT, first) + sends(S_2_C_LOAD_ACHIEVEMENT, second));
    stage.run(0.4f);
    expect({"50%"});
    EXPECT_FALSE(stage.shows("Road guards"));  // belongs to the first campaign, not to the chosen one
}

// The player's campaign on land must stay the same.
TEST_F(Achievements, TappingAnAchievementAtSeaOpensTheSeaCampaign) {
    const uint32_t onLand = GlobelValue::charInfo.campaignId;
    open("CCSeaCityScene");
    CCDialogBase1::openTab(Tab::Achievements);
    stage.run(1);
    tapAndWait("The corsair", 3);
    const auto* campaign = dynamic_cast<CCGameCampainSence*>(stage.scene());
    ASSERT_TRUE(campaign);
    EXPECT_EQ(campaign->m_kind, CCGameCampainSence::Harbour);
    EXPECT_EQ(GlobelValue::charInfo.campaignId, onLand);
}

TEST_F(Achievements, TheCityShowsTheAchievementsOnLandAfterAVisitToTheSea) {
    open("CCSeaCityScene");
    CCDialogBase1::openTab(Tab::Achievements);
    stage.run(1);
    expect({"The corsair"});
    open("CCMainCtiyScene");
    CCDialogBase1::openTab(Tab::Vitality);  // stands in the same row of tabs as the achievements
    stage.run(1);
    tapAndWait("Feats", 1);  // the tab of the achievements
    expect({"Road guards"});
}

TEST_F(Achievements, TheTakeAllButtonReportsBothClaimedAndRefusedRewards) {
    open("CCAchievementDialog", TwoArmiesBeaten + on(C_2_S_DRAW_ACHIEVE_REWARD, R"(
        local campaign, points = message:u32(), message:u32()
        local isRefused = points == 50
        send(S_2_C_DRAW_ACHIEVE_REWARD, u8(isRefused and 1 or 0)))"));
    tapAndWait("Take all", 1);
    EXPECT_EQ(claims(), 2);
    EXPECT_EQ(std::ranges::count(stage.texts(), "The reward is yours."), 1);
    EXPECT_EQ(std::ranges::count(stage.texts(), "It cannot be taken."), 1);
}

// The server has paid the first reward, so it refuses a second claim. After that, "Take all" must claim the next
// reward.
TEST_F(Achievements, AfterALostReplyTheTakeAllButtonStillClaimsTheNextReward) {
    open("CCAchievementDialog", TwoArmiesBeaten);
    loseReply(stage, S_2_C_DRAW_ACHIEVE_REWARD);
    tapAndWait("Take all", Timeout);
    tapAndWait("Take all");
    expect({"It cannot be taken."});
    tapAndWait("Take all");
    EXPECT_EQ(stage.lastSent<Packet_C2S_DrawAchievementReward>().needScore, 50u);  // the first reward needs 25 points
}

}  // namespace
