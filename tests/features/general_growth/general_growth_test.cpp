
#include "state/general_growth.h"

#include <algorithm>

#include "net/messages/character.h"
#include "net/messages/general_growth.h"
#include "net/messages/generals.h"
#include "state/GlobelValue.h"
#include "state/ItemStore.h"
#include "support/PlayerTest.h"

namespace {

using namespace Protocol;
namespace G = GlobelValue;

struct GeneralGrowth : VeteranTest {
    static CCPoint raiseButton(int row) { return {700, 318 - 72 * float(row)}; }
    void raise(int row) { tap(raiseButton(row)); }

    // The check box "Friends", which decides whether a reset includes the skills for the player's bosom friends
    static constexpr CCPoint Friends{630, 30};
    // The switches of the first two strategies
    static constexpr CCPoint FirstStrategy{50, 320}, SecondStrategy{50, 248};
    static constexpr char Chosen[] = "UI/a/a873.png";  // the mark on the chosen strategy
};

TEST_F(GeneralGrowth, TheFightForceBreakdownShowsThePlayersProgressInPercent) {
    const Packet_S2C_RankPowerProgress progress{.formation_progress = 9,
                                                .train_progress = 999,
                                                .sea_train_progress = 255,
                                                .equip_advance_progress = 2750,
                                                .general_progress = 5,
                                                .general_soul_progress = 30,
                                                .equip_progress = 700,
                                                .medal_progress = 90,
                                                .tech_progress = 225,
                                                .horse_progress = 66};
    open("CCFightForceDialog", on(C_2_S_RANK_POWER_PROGRESS, sends(S_2_C_RANK_POWER_PROGRESS, progress)));
    stage.run(2);
    std::vector<std::string> shares;
    for (const std::string& text : stage.texts())
        if (text.ends_with("/100")) shares.push_back(text.substr(0, text.size() - 4));
    ASSERT_EQ(shares.size(), 14u);
    shares.erase(shares.begin() + 8);  // leaves out the share of the confidants
    // Training, equipment, formation, recasting, generals, technologies, gifts, sea training, wife, medals, souls,
    // horses and skills
    EXPECT_EQ(shares,
              (std::vector<std::string>{"99", "10", "100", "50", "25", "75", "1", "25", "0", "12", "20", "33", "0"}));
}

TEST_F(GeneralGrowth, TheFightForceBreakdownShowsTheAverageSkillLevel) {
    open("CCFightForceDialog", "for id, one in pairs(player.generals) do one.skillLevel = id == 1 and 60 or 35 end");
    stage.run(2);
    EXPECT_EQ(std::ranges::count(stage.texts(), "40/100"), 1);  // `expect` ignores texts below the screen
}

TEST_F(GeneralGrowth, AShortcutInTheFightForceBreakdownIsRefusedBelowItsRequiredLevel) {
    enter("newcomer");
    open("CCFightForceDialog");
    stage.run(1);
    const CCPoint formation{335, 273}, strengthening{665, 366};
    tap(formation);
    expect({"You have not come that far yet", "CCFightForceDialog"});
    tap(strengthening);
    expect({"CCIntensifyDialog"});
    EXPECT_FALSE(stage.shows("CCFightForceDialog"));
}

TEST_F(GeneralGrowth, ASpentSkillPointCanBeResetFor100Gold) {
    open("CCMasterAttackDialog");
    raise(2);
    expect({"It takes level 220"});
    raise(0);
    expect({"+12", "1/10", "Points left: 11"});
    const uint32_t gold = std::exchange(G::charInfo.gold, 99);
    tap("Reset 1");
    tap("OK");
    EXPECT_FALSE(stage.hasSent<Packet_C2S_ResetMasterSkill>());
    G::charInfo.gold = 100;
    tap("Reset 1");
    tap("OK");
    stage.run(0.3f);
    expect({"Points left: 12", "Reset 0"});
    EXPECT_EQ(G::charInfo.gold, gold - 100);
}

TEST_F(GeneralGrowth, AboveStep50TheSkillOnslaughtCostsTwoPointsPerStep) {
    open("CCMasterAttackDialog",
         "local onslaught, step = 36, 49 player.lord.points[1], player.lord.spent[1] = { { onslaught, step } }, 10");
    raise(1);
    raise(1);
    expect({"50/100", "It takes 2 points"});
}

TEST_F(GeneralGrowth, TheLastPointOfTheSkillGoodBloodNeedsAConfirmation) {
    open("CCMasterUniversalDialog", "local goodBlood, step = 40, 24 player.lord.points[4] = { { goodBlood, step } }");
    raise(1);
    EXPECT_FALSE(stage.hasSent<Packet_C2S_AllocMasterSkill>());
    tap("OK");
    expect({"25/25", "+1"});
    EXPECT_EQ(G::s_loadMasterInfo.skills.back().points, 25);
    tap(Friends);
    tap("Reset 25");
    tap("OK");
    const auto sent = stage.lastSent<Packet_C2S_ResetMasterSkill>();
    EXPECT_EQ((std::vector<int>{sent.branch, sent.withChildren, sent.withBosomFriends}), (std::vector{4, 0, 1}));
}

TEST_F(GeneralGrowth, AResetAffectsOnlyTheTickedSkills) {
    open("CCMasterUniversalDialog",
         "local openHouse, goodBlood = 39, 40 "
         "player.lord.points[4], player.lord.spent[4] = { { openHouse, 1 }, { goodBlood, 2 } }, 3");
    tap(Friends);
    tap("Reset 3");
    tap("OK");
    stage.run(0.3f);
    expect({"0/25", "2/25", "Reset 2", "Points left: 2"});
}

TEST_F(GeneralGrowth, FurtherStepsOfAStrategyNeedMorePointsAndAHigherLevel) {
    open("CCMasterStrategyDialog", "player.lord.spent[5] = 1");
    expect({"Points left: 3 (the next at level 250)"});
    raise(0);
    expect({"2/3", "Your army strikes first, and harder", "Points left: 2 (the next at level 250)"});
    raise(0);
    expect({"It takes 3 points"});
    raise(1);
    raise(1);
    expect({"The next step takes level 250"});
    tap(SecondStrategy);
    EXPECT_EQ(G::s_allocTaolvSkill.skillId, 2u);
    expect({Chosen});
    tap(SecondStrategy);
    EXPECT_FALSE(stage.shows(Chosen));
}

TEST_F(GeneralGrowth, ADoubleTapDoesNotSwitchAStrategyOffAgain) {
    open("CCMasterStrategyDialog");
    stage.tap(FirstStrategy);
    stage.run(0.25f);
    tap(FirstStrategy);
    EXPECT_EQ(G::s_allocTaolvSkill.skillId, 1u);
}

TEST_F(GeneralGrowth, ASkillIsRaisedEvenIfTheDialogIsClosedBeforeTheReply) {
    open("CCMasterEconomicDialog");
    stage.tap(raiseButton(0));
    tap(CloseDialog);
    EXPECT_EQ(G::s_loadMasterInfo.pointsLeft[Packet_S2C_LoadMasterInfo::Economy], 5);
    ASSERT_FALSE(G::s_loadMasterInfo.skills.empty());
    EXPECT_EQ(G::s_loadMasterInfo.skills.back().points, 1);

    open("CCMasterEconomicDialog");
    tap("Reset 1");
    stage.moveServer(1);
    stage.tap("OK");
    stage.run(0.4f);
    stage.tap(CloseDialog);
    stage.settle();
    EXPECT_TRUE(G::s_loadMasterInfo.skills.empty());
}

TEST_F(GeneralGrowth, TheItemDemotionOrderResetsTheSelectedGeneral) {
    open("CCStorageDialog");
    tap({495, 390});  // the demotion order
    tap("Use");
    EXPECT_FALSE(stage.shows("CCStorageDialog"));
    const uint32_t exploits = G::charInfo.merit;
    tap("Han Duo");
    tap("Demote");
    stage.run(0.3f);
    EXPECT_FALSE(stage.shows("CCGeneralDemoteDialog"));
    tap("Give up");
    tap("OK");
    stage.run(0.5f);
    EXPECT_EQ(G::generalMap.at(4).level, 1);
    EXPECT_EQ(G::charInfo.merit - exploits, 8037269u);  // 80% of the merit that the general's levels are worth
    EXPECT_FALSE(ItemStore::find(4900));                // the demotion order is used up
}

TEST_F(GeneralGrowth, ACampaignThatDropsAnItemOpensOnlyIfThePlayerHasPassedIt) {
    open("CCGetMethodDialog");
    const auto campaigns = std::exchange(G::charInfo.campaigns, {});
    const CCPoint goToFirst{500, 362};
    tap(goToFirst);
    expect({"You have not passed this campaign yet"});
    G::charInfo.campaigns = campaigns;
    G::charInfo.campaignId = 1;
    tap(goToFirst);
    stage.run(1.5f);
    expect({"CCGameCampainSence"});
    EXPECT_EQ(G::charInfo.campaignId, 2u);
}

}  // namespace
