#include "state/general_growth.h"

#include <algorithm>

#include "net/messages/character.h"
#include "net/messages/city.h"
#include "net/messages/general_growth.h"
#include "net/messages/generals.h"
#include "state/GlobelValue.h"
#include "state/ItemStore.h"
#include "support/PlayerTest.h"

namespace {

using namespace Protocol;
namespace G = GlobelValue;

// The dialog that shows how much the player has done in each area that makes him stronger, in percent of what is
// possible at his level
struct FightForceBreakdown : VeteranTest {
    void openBreakdown(const std::string& before = "") {
        open("CCFightForceDialog", before);
        stage.run(2);  // until the data of all areas have arrived
    }
    // Returns the text after the name of an area, like "99/100". Also finds areas below the visible part of the list.
    std::string shareOf(const std::string& area) {
        const std::vector<std::string> texts = stage.texts();
        const auto isShare = [](const std::string& text) { return text.ends_with("/100"); };
        const auto share = std::find_if(std::ranges::find(texts, area), texts.end(), isShare);
        return share == texts.end() ? "" : *share;
    }
};

TEST_F(FightForceBreakdown, ShowsThePlayersProgressInPercent) {
    const Packet_S2C_RankPowerProgress progress{.formation_progress = 9,
                                                .train_progress = 999,
                                                .sea_train_progress = 255,
                                                .equip_advance_progress = 2750,
                                                .general_progress = 5,
                                                .general_soul_progress = 30,
                                                .equip_progress = 700,
                                                .medal_progress = 90,
                                                .tech_progress = 225,
                                                .confidant_progress = 60,
                                                .horse_progress = 66,
                                                .skill_progress = 0};
    openBreakdown(on(C_2_S_RANK_POWER_PROGRESS, sends(S_2_C_RANK_POWER_PROGRESS, progress)));
    // The comments contain the player's progress, and the most that is possible at level 200.
    EXPECT_EQ(shareOf("Training"), "99/100");         // 999 of 5 * 200
    EXPECT_EQ(shareOf("Strengthening"), "10/100");    // 700 of 35 * 200
    EXPECT_EQ(shareOf("Formation"), "100/100");       // 9 of 5: more isn't shown
    EXPECT_EQ(shareOf("Recasting"), "50/100");        // 2750 of 50 * 200 - 4500
    EXPECT_EQ(shareOf("Generals"), "25/100");         // 5 of 20
    EXPECT_EQ(shareOf("Technology"), "75/100");       // 225 of 6 * 200 / 4
    EXPECT_EQ(shareOf("Training at sea"), "25/100");  // 255 of 5 * 200
    EXPECT_EQ(shareOf("Medals"), "12/100");           // 90 of 720
    EXPECT_EQ(shareOf("Souls"), "20/100");            // 30 of 150
    EXPECT_EQ(shareOf("Horses"), "33/100");           // 66 of 198
    EXPECT_EQ(shareOf("Wife"), "50/100");             // 60 of 120
    EXPECT_EQ(shareOf("Skills"), "0/100");
}

TEST_F(FightForceBreakdown, ShowsTheAverageSkillLevelOfTheFiveFightingGenerals) {
    openBreakdown("for id, one in pairs(player.generals) do one.skillLevel = id == 1 and 60 or 35 end");
    EXPECT_EQ(shareOf("Skills"), "40/100");  // (60 + 4 * 35) / 5
}

TEST_F(FightForceBreakdown, ShowsTheGiftsToTheFiveFightingGenerals) {
    // Gifts count from this level of the main building on.
    openBreakdown(
        "player.buildings[1].level = 120 sendCity() "
        "for _, one in pairs(player.generals) do one.reward.level = 30 end");
    EXPECT_EQ(shareOf("Gifts to generals"), "25/100");  // 5 * 30 of 5 * 120 levels
}

TEST_F(FightForceBreakdown, OpensTheScreenOfAnAreaFromItsRequiredLevelOn) {
    logIn("newcomer");  // has level 30
    openBreakdown();
    const CCPoint formation{335, 273}, strengthening{665, 366};  // need the levels 60 and 5
    tap(formation);
    expect({"You have not come that far yet", "CCFightForceDialog"});
    tap(strengthening);
    expect({"CCIntensifyDialog"});
    EXPECT_FALSE(stage.shows("CCFightForceDialog"));
}

// The player's own skills. At level 200, he has got 12 points for attack, and 4 for each of the last two pages.
struct LordSkills : VeteranTest {
    // The button that spends points on the skill in this row. The first row is 0.
    static CCPoint raiseButton(int row) { return {700, 318 - 72 * float(row)}; }
    void raise(int row) { tap(raiseButton(row)); }
    int pointsLeft(Packet_S2C_LoadMasterInfo::Branch branch) { return G::s_loadMasterInfo.pointsLeft[branch]; }
};

TEST_F(LordSkills, APointRaisesASkillByOneStep) {
    open("CCMasterAttackDialog");
    expect({"Sharp blades", "Points left: 12"});
    raise(0);
    expect({"+12", "1/10", "Points left: 11"});  // each of the ten steps adds 12 to the attack
}

TEST_F(LordSkills, ASkillCannotBeRaisedBelowItsRequiredLevel) {
    open("CCMasterAttackDialog");
    const int terror = 2;  // the third row
    G::buildings[0]->level = 219;
    raise(terror);
    expect({"It takes level 220"});
    EXPECT_FALSE(stage.hasSent<Packet_C2S_AllocMasterSkill>());
    G::buildings[0]->level = 220;
    raise(terror);
    EXPECT_TRUE(stage.hasSent<Packet_C2S_AllocMasterSkill>());
}

TEST_F(LordSkills, ASpentPointCanBeResetFor100Gold) {
    open("CCMasterAttackDialog", "player.gold = 99 sendStocks()");
    raise(0);
    tap("Reset 1");  // the button shows how many points are spent
    tap("OK");
    EXPECT_FALSE(stage.hasSent<Packet_C2S_ResetMasterSkill>());
    arrives("grant(Gold, 1)");
    tap("Reset 1");
    tap("OK");
    stage.run(0.3f);
    expect({"Points left: 12", "Reset 0"});
    EXPECT_EQ(G::charInfo.gold, 0u);
}

TEST_F(LordSkills, AboveStep50TheSkillOnslaughtCostsTwoPointsPerStep) {
    open("CCMasterAttackDialog",
         "local attack, onslaught, step = 1, 36, 49 player.lord.points[attack] = { { onslaught, step } } "
         "player.lord.spent[attack] = 10");  // two of the twelve points are left
    const int onslaught = 1;                 // the second row
    raise(onslaught);
    expect({"50/100", "Points left: 1"});
    raise(onslaught);
    expect({"50/100", "It takes 2 points"});
    const int sharpBlades = 0;  // the first row. Each step costs one point
    raise(sharpBlades);
    expect({"1/10", "Points left: 0"});
}

TEST_F(LordSkills, TheLastPointOfTheSkillGoodBloodNeedsAConfirmation) {
    open("CCMasterUniversalDialog",
         "local universal, goodBlood, spent = 4, 40, 24 player.lord.points[universal] = { { goodBlood, spent } }");
    const int rowOfGoodBlood = 1;
    raise(rowOfGoodBlood);
    EXPECT_FALSE(stage.hasSent<Packet_C2S_AllocMasterSkill>());
    tap("OK");
    expect({"25/25", "+1"});  // each of the 25 points adds 0.04
}

// On this page, the player ticks the skills that he wants to reset.
TEST_F(LordSkills, AResetAffectsOnlyTheTickedSkills) {
    open("CCMasterUniversalDialog",
         "local universal, openHouse, goodBlood = 4, 39, 40 "
         "player.lord.points[universal] = { { openHouse, 1 }, { goodBlood, 2 } } player.lord.spent[universal] = 3");
    const CCPoint boxOfOpenHouse{630, 30};
    tap(boxOfOpenHouse);
    tap("Reset 3");  // the button shows how many points are spent
    tap("OK");
    stage.run(0.3f);
    expect({"0/25", "2/25", "Reset 2", "Points left: 2"});  // two of the four points stay spent
}

TEST_F(LordSkills, ASkillIsRaisedEvenIfTheDialogIsClosedBeforeTheReply) {
    open("CCMasterEconomicDialog");
    const int points = pointsLeft(Packet_S2C_LoadMasterInfo::Economy);
    stage.tap(raiseButton(0));
    tap(CloseDialog);
    EXPECT_EQ(pointsLeft(Packet_S2C_LoadMasterInfo::Economy), points - 1);
    ASSERT_EQ(G::s_loadMasterInfo.skills.size(), 1u);  // the skills that have points
    EXPECT_EQ(G::s_loadMasterInfo.skills.front().points, 1);
}

TEST_F(LordSkills, ASkillIsResetEvenIfTheDialogIsClosedBeforeTheReply) {
    open("CCMasterEconomicDialog");
    raise(0);
    tap("Reset 1");  // the button shows how many points are spent
    stage.moveServer(1);
    stage.tap("OK");
    stage.run(0.4f);  // until the question has closed
    stage.tap(CloseDialog);
    stage.settle();
    EXPECT_TRUE(G::s_loadMasterInfo.skills.empty());
}

// The player knows the first step of each strategy. He can raise several strategies, but use only one of them.
struct LordStrategies : LordSkills {
    static constexpr CCPoint FirstIcon{50, 320}, SecondIcon{50, 248};
    static constexpr char InUse[] = "UI/a/a873.png";  // the mark on the strategy in use
};

TEST_F(LordStrategies, ThePageShowsAtWhichLevelThePlayerGetsTheNextPoint) {
    open("CCMasterStrategyDialog");
    expect({"Points left: 4 (the next at level 250)"});  // a point for every 50 levels
}

TEST_F(LordStrategies, TheThirdStrategyOpensAtLevel100) {
    for (const int level : {99, 100}) {
        G::s_loadMasterExp.level = uint16_t(level);
        open("CCMasterStrategyDialog");
        EXPECT_EQ(stage.shows("Level 100"), level == 99);  // instead of the steps
        EXPECT_EQ(stage.shows("1/2"), level == 100);
        closeScreens();
    }
}

TEST_F(LordStrategies, ThePlayerCanSpendHisLastPoints) {
    open("CCMasterStrategyDialog");
    expect({"1/3", "Points left: 4 (the next at level 250)"});
    raise(0);  // costs one point
    raise(0);  // costs three points
    expect({"3/3", "Points left: 0 (the next at level 250)"});
}

TEST_F(LordStrategies, TheSecondStepCostsOnePointAndTheThirdCostsThree) {
    open("CCMasterStrategyDialog", "local strategies = 5 player.lord.spent[strategies] = 1");  // three points are left
    raise(0);
    expect({"2/3", "Your army strikes first, and harder"});  // the effect of the second step
    expect({"Points left: 2 (the next at level 250)"});
    raise(0);
    expect({"2/3", "It takes 3 points"});
}

TEST_F(LordStrategies, SomeStepsNeedAHigherLevel) {
    open("CCMasterStrategyDialog");
    const int secondStrategy = 1;
    raise(secondStrategy);
    EXPECT_FALSE(stage.shows("The next step takes level 250"));
    raise(secondStrategy);
    expect({"The next step takes level 250"});
    G::s_loadMasterExp.level = 250;
    stage.sent.clear();
    raise(secondStrategy);
    EXPECT_TRUE(stage.hasSent<Packet_C2S_MasterAllocTaolue>());
}

TEST_F(LordStrategies, ATapSwitchesAStrategyOnOrOff) {
    open("CCMasterStrategyDialog");
    tap(SecondIcon);
    EXPECT_EQ(G::s_allocTaolvSkill.skillId, 2u);
    expect({InUse});
    tap(SecondIcon);
    EXPECT_EQ(G::s_allocTaolvSkill.skillId, 0u);
    EXPECT_FALSE(stage.shows(InUse));
}

TEST_F(LordStrategies, ThePlayerCanReturnToTheActiveStrategyBeforeTheReply) {
    open("CCMasterStrategyDialog");
    tap(FirstIcon);
    stage.moveServer(0.5);
    stage.tap(SecondIcon);
    stage.run(0.4f);
    tap(FirstIcon);
    EXPECT_EQ(G::s_allocTaolvSkill.skillId, 1u);  // the first strategy
}

TEST_F(LordStrategies, ADoubleTapDoesNotSwitchAStrategyOffAgain) {
    open("CCMasterStrategyDialog");
    stage.tap(FirstIcon);
    stage.run(0.25f);
    tap(FirstIcon);
    expect({InUse});
    EXPECT_EQ(G::s_allocTaolvSkill.skillId, 1u);  // the first strategy
}

struct DemotionOrder : VeteranTest {
    static constexpr uint32_t HanDuo = 4, Order = 4900;  // the ids of a general, and of the player's demotion order

    // Uses the order on Han Duo, who has level 9. Then the dialog shows what the player gets back.
    DemotionOrder() {
        open("CCStorageDialog",
             "local hanDuo = player.generals[4] hanDuo.level, hanDuo.exp, hanDuo.rebirths = 9, 0, 0 "
             "hanDuo.seaLevel, hanDuo.seaExp = 1, 0 asks(C_2_S_ALLGENERAL_INFO)");
        const CCPoint order{495, 390};
        tap(order);
        for (const char* button : {"Use", "Han Duo", "Demote"}) tap(button);
        stage.run(0.3f);
    }
    // Resets Han Duo, and confirms it.
    void resetGeneral() {
        tap("Reset");
        tap("OK");
    }
};

TEST_F(DemotionOrder, ClosesTheStorageAndTheListOfGenerals) {
    EXPECT_FALSE(stage.shows("CCStorageDialog") || stage.shows("CCGeneralDemoteDialog"));
}

TEST_F(DemotionOrder, GivesBack80PercentOfTheMeritThatAGeneralsLevelsAreWorth) {
    // To reach level 9, a general needs 1000 * (1² + 2² + … + 8²) = 204000 experience. 120 of it are worth one merit.
    const uint32_t back = 204000 / 120 * 80 / 100, before = G::charInfo.merit;
    expect({(std::to_string(back) + " merit").c_str()});
    resetGeneral();
    EXPECT_EQ(G::charInfo.merit, before + back);
}

TEST_F(DemotionOrder, ResetsTheGeneralToLevel1AndIsUsedUp) {
    resetGeneral();
    stage.run(0.5f);
    EXPECT_EQ(G::generalMap.at(HanDuo).level, 1);
    EXPECT_FALSE(ItemStore::find(Order));
}

// The dialog lists the campaigns in which an item can be found.
struct ItemSources : VeteranTest {};

TEST_F(ItemSources, ACampaignThatDropsAnItemOpensOnlyIfThePlayerHasPassedIt) {
    open("CCGetMethodDialog");
    const CCPoint goToFirst{500, 362};
    const auto passed = std::exchange(G::charInfo.campaigns, {});  // now the player has passed no campaign
    tap(goToFirst);
    expect({"You have not passed this campaign yet"});
    G::charInfo.campaigns = passed;
    tap(goToFirst);
    stage.run(1.5f);
    expect({"CCGameCampainSence"});
    EXPECT_EQ(G::charInfo.campaignId, 2u);  // the first campaign of the list
}

}  // namespace
