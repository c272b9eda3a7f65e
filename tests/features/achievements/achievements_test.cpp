// These tests play against the sample server's answers in peer/answers/goal_rewards.lua.
#include <algorithm>

#include "net/messages/character.h"
#include "net/messages/goal_rewards.h"
#include "scenes/CCGameCampainSence.h"
#include "state/GlobelValue.h"
#include "support/PlayerTest.h"
#include "ui/CCDialogBase1.h"

using namespace Protocol;

namespace {

// `player.passed[1]` has the numbers of the armies that the player has beaten in the first campaign.
struct Achievements : VeteranTest {
    static constexpr char ReachedGoal[] = "d471.png";  // marks an army that was beaten well enough
    static inline const std::string refusesReward = "send(S_2_C_DRAW_ACHIEVE_REWARD, u8(1))";
    void press(const char* name, float seconds = 0.4f) {
        tap(name);
        stage.run(seconds);
    }
};

TEST_F(Achievements, TheTakeAllButtonClaimsEachReachedRewardOnce) {
    const auto before = GlobelValue::charInfo;
    open("CCAchievementDialog", "player.passed[1] = { 1, 3 }");
    expect({"(125 pts)", "40%", ReachedGoal, "SS", " 1/5"});
    press("Take all");
    EXPECT_EQ(stage.timesSent<Packet_C2S_DrawAchievementReward>(), 2);
    EXPECT_EQ(GlobelValue::charInfo.silver, before.silver + 5000);
    EXPECT_EQ(GlobelValue::charInfo.gold, before.gold + 20);
    press("Take all");
    EXPECT_EQ(stage.timesSent<Packet_C2S_DrawAchievementReward>(), 2);
    press("Road guards", 2);
    expect({"CCGameCampainSence"});
}

TEST_F(Achievements, BeatingTheSameArmyFiveTimesCompletesAChallenge) {
    open("CCAchievementDialog", "player.passed[1] = {} for victory = 1, 4 do passArmy(1, 3) end");
    expect({" 4/5", "25", ReachedGoal});
    stage.server("passArmy(1, 3)");
    press("1-The border fort");
    press("2-Burning ferry");
    press("1-The border fort");
    expect({" 5/5", "45"});
}

TEST_F(Achievements, TheTakeAllButtonStopsAtTheFirstRefusedReward) {
    open("CCHardAchievementDialog", on(C_2_S_DRAW_ACHIEVE_REWARD, refusesReward));
    EXPECT_EQ(stage.lastSent<Packet_C2S_LoadAchievement>().campaignId, 10001u);
    press("Take all");
    const std::string cutOffReply = "send(S_2_C_DRAW_ACHIEVE_REWARD)";
    stage.server(on(C_2_S_DRAW_ACHIEVE_REWARD, cutOffReply));
    press("Take all");
    expect({"It cannot be taken."});
    EXPECT_FALSE(stage.shows("The reward is yours."));
    EXPECT_EQ(stage.timesSent<Packet_C2S_DrawAchievementReward>(), 2);
}

TEST_F(Achievements, TappingACampaignRequestsItsAchievementsAgainIfTheReplyIsLost) {
    open("CCHardAchievementDialog", "unanswered(C_2_S_LOAD_ACHIEVEMENT)");
    press("1-Fort at night", 31);
    EXPECT_EQ(stage.timesSent<Packet_C2S_LoadAchievement>(), 1);
    press("1-Fort at night");
    EXPECT_EQ(stage.timesSent<Packet_C2S_LoadAchievement>(), 2);
}

TEST_F(Achievements, ALateReplyDoesNotShowTheAchievementsOfAnotherCampaign) {
    open("CCAchievementDialog",
         "player.passed[1], player.passed[2] = { 1, 3 }, { 1, 3 } unanswered(C_2_S_DRAW_ACHIEVE_REWARD)");
    press("Take all", 31);
    press("2-Burning ferry");
    arrives("send(S_2_C_DRAW_ACHIEVE_REWARD, u8(0))");
    stage.run(0.4f);
    EXPECT_EQ(stage.timesSent<Packet_C2S_DrawAchievementReward>(), 1);

    stage.server("unanswered(C_2_S_LOAD_ACHIEVEMENT)");
    press("1-The border fort", 31);
    press("2-Burning ferry");
    const Packet_S2C_LoadAchievement first{.percent = 40}, second{.percent = 50};  // the replies to both requests
    arrives(sends(S_2_C_LOAD_ACHIEVEMENT, first) + sends(S_2_C_LOAD_ACHIEVEMENT, second));
    stage.run(0.4f);
    expect({"50%"});
    EXPECT_FALSE(stage.shows("Road guards"));  // belongs to the first campaign, not to the chosen one
}

// A tap on an achievement at sea opens the sea campaign. The player's campaign on land must stay the same.
TEST_F(Achievements, TappingAnAchievementAtSeaOpensTheSeaCampaign) {
    const uint32_t onLand = GlobelValue::charInfo.campaignId;
    open("CCSeaCityScene");
    CCDialogBase1::openTab(Tab::Achievements);
    stage.run(1);
    press("The corsair", 3);
    const auto* campaign = dynamic_cast<CCGameCampainSence*>(stage.scene());
    ASSERT_TRUE(campaign);
    EXPECT_EQ(campaign->m_kind, CCGameCampainSence::Harbour);
    EXPECT_EQ(GlobelValue::charInfo.campaignId, onLand);

    open("CCMainCtiyScene");
    CCDialogBase1::openTab(Tab::Vitality);
    stage.run(1);
    press("Feats", 1);
    expect({"Road guards"});
}

TEST_F(Achievements, TheTakeAllButtonReportsBothClaimedAndRefusedRewards) {
    open("CCAchievementDialog", R"(player.passed[1] = { 1, 3 }
        on(C_2_S_DRAW_ACHIEVE_REWARD, function(message)
            local campaign, score = message:u32(), message:u32()
            local isRefused = score == 50
            send(S_2_C_DRAW_ACHIEVE_REWARD, u8(isRefused and 1 or 0))
        end))");
    press("Take all", 1);
    EXPECT_EQ(stage.timesSent<Packet_C2S_DrawAchievementReward>(), 2);
    EXPECT_EQ(std::ranges::count(stage.texts(), "The reward is yours."), 1);
    EXPECT_EQ(std::ranges::count(stage.texts(), "It cannot be taken."), 1);
}

// The server has paid the first reward, but its answer got lost. So it refuses a second claim. After that, "Take all"
// must claim the next reward.
TEST_F(Achievements, AfterALostReplyTheTakeAllButtonStillClaimsTheNextReward) {
    open("CCAchievementDialog", "player.passed[1] = { 1, 3 } unanswered(C_2_S_DRAW_ACHIEVE_REWARD)");
    press("Take all", 31);
    stage.server("player.goals.achieved[1] = { 25 } " + on(C_2_S_DRAW_ACHIEVE_REWARD, refusesReward));
    press("Take all");
    expect({"It cannot be taken."});
    press("Take all");
    EXPECT_EQ(stage.lastSent<Packet_C2S_DrawAchievementReward>().needScore, 50u);
}

}  // namespace
