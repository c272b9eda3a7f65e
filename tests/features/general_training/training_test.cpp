// Tests the training, rewards, skills and bonds of generals, and "insight", which raises a general to his next level
// for merit or gold.
#include "features/general_training/CCGeneralLinkPanle.h"
#include "features/general_training/CCGeneralsPanel.h"
#include "features/general_training/SuddenFightPanel.h"
#include "net/messages/campaign.h"
#include "net/messages/character.h"
#include "net/messages/city.h"
#include "net/messages/general_training.h"
#include "net/messages/items.h"
#include "net/messages/soldiers.h"
#include "net/Until.h"
#include "state/CCDataUitls.h"
#include "state/GlobelValue.h"
#include "state/items.h"
#include "support/PlayerTest.h"

namespace {

using namespace Protocol;
namespace G = GlobelValue;

struct TrainDialog : PlayerTest {
    TrainDialog() { mainBuilding(100); }
    void mainBuilding(int level) { G::buildings[0]->level = uint16_t(level); }
    SGeneralInfo& first() { return *G::generalList.front(); }
    int64_t secondsLeft(SGeneralInfo& general) { return general.trainTimeLeft.left(); }

    static constexpr CCPoint AnotherGeneral{71, 210};  // in the list at the left
    // In the dialog that trains many generals
    static constexpr CCPoint SelectAll{120, 309}, SelectSecond{220, 259};
};

TEST_F(TrainDialog, AGeneralTrainsForTheChosenTime) {
    open("CCTrainDialog");
    expect({"8 hours", "500", "Easy", "0/4"});
    tap("8 hours");
    tap("Easy");
    expect({"12 hours", "1000", "Steady", "2000"});
    tap("Train");
    const auto sent = stage.lastSent<Packet_C2S_AddTrainGeneral>();
    EXPECT_EQ(sent.timeType, 4);
    EXPECT_EQ(sent.intensity, 2);
    EXPECT_NEAR(secondsLeft(first()), 12 * 3600, 1);
    stage.run(2);
    expect({CCDataUitls::getTimeHourStr(int32_t(secondsLeft(first()))).c_str(), "1/4"});
    tap("12 hours");  // the time can't be changed during the training
    EXPECT_FALSE(stage.shows("24 hours"));
    tap("Stop");
    tap("OK");
    EXPECT_EQ(secondsLeft(first()), 0);
}

TEST_F(TrainDialog, ADoubleTapOnTheTrainButtonDoesNotStopTheTraining) {
    open("CCTrainDialog");
    tap("Train");
    tap("Stop");  // the second tap meets this button
    EXPECT_FALSE(stage.shows("OK"));
    tap("Stop");
    tap("OK");
    expect({"Train"});
}

// A second finger rests on another general, and lifts while the question is open.
TEST_F(TrainDialog, OnlyTheGeneralForWhomThePlayerWasAskedStopsHisTraining) {
    open("CCTrainDialog");
    tap("Train");
    tap(AnotherGeneral);
    tap("Train");
    tap({71, 390});  // selects the first general again
    stage.run(1);
    stage.touchDown(AnotherGeneral, 1);
    tap("Stop");
    stage.touchUp(AnotherGeneral, 1);
    stage.run(0.3f);
    tap("OK");
    EXPECT_EQ(stage.lastSent<Packet_C2S_OverGeneralTrain>().generalId, first().generalId);
}

TEST_F(TrainDialog, StoppingATrainingThatHasJustEndedSendsNothing) {
    open("CCTrainDialog");
    tap("Train");
    stage.run(1);
    tap("Stop");
    first().trainTimeLeft.value = 1;
    stage.run(1);
    tap("OK");
    EXPECT_FALSE(stage.hasSent<Packet_C2S_OverGeneralTrain>());
}

TEST_F(TrainDialog, TheButtonsForTimeAndEffortSkipChoicesAboveTheVipLevel) {
    open("CCTrainDialog");  // the player's VIP level, 3, doesn't allow every choice
    for (const char* time : {"8 hours", "12 hours", "24 hours"}) tap(time);
    for (const char* effort : {"Easy", "Steady", "Hard", "Harsh"}) tap(effort);
    expect({"8 hours", "Easy"});
}

TEST_F(TrainDialog, TheTrainButtonShowsWhyAGeneralCannotTrain) {
    open("CCTrainDialog");
    const struct {
        std::function<void()> prepare;
        const char* answer;
    } cases[] = {
        {[&] { mainBuilding(first().level); }, "First the main building has to grow"},
        {[&] { G::charInfo.silver = 499; }, "You do not have enough silver"},
        {[&] { G::charInfo.trainSlots = 0; }, "All places are taken. Do you want one more?"},
        {[&] { G::charInfo.landTrainCount = G::charInfo.trainSlots = 30; }, "You have all places that there are"},
    };
    for (const auto& [prepare, answer] : cases) {
        const auto player = G::charInfo;
        prepare();
        tap("Train");
        expect({answer});
        if (stage.shows("Cancel")) tap("Cancel");
        G::charInfo = player;
        mainBuilding(100);
    }
    EXPECT_FALSE(stage.hasSent<Packet_C2S_AddTrainGeneral>());
}

TEST_F(TrainDialog, TheTrainManyButtonTrainsGeneralsUntilAllTrainingPlacesAreTaken) {
    open("CCTrainDialog");
    tap("Train many");
    tap("Confirm");
    expect({"Nobody is chosen"});
    stage.tap(SelectSecond);
    tap("Confirm");
    tap("OK");
    stage.run(1);
    EXPECT_EQ(G::charInfo.landTrainCount, 1);
    tap("Train many");
    stage.tap(SelectAll);
    tap("Confirm");
    expect({"Shall they train for 8 hours? Effort: Easy"});
    tap("OK");
    stage.run(1);
    EXPECT_EQ(G::charInfo.landTrainCount, 4);
    expect({"All places to train are taken.", "4/4"});
    for (size_t i = 0; i < 5; ++i) EXPECT_EQ(secondsLeft(*G::generalList[i]) > 0, i < 4) << i;
}

TEST_F(TrainDialog, TrainingManyGeneralsCostsSilverOncePerGeneral) {
    open("CCTrainDialog", "player.trainSlots = 20 player.silver = 100000");
    G::charInfo.trainSlots = 20;
    tap("Train many");
    stage.tap(SelectAll);
    tap("Confirm");
    tap("OK");
    stage.run(3);
    EXPECT_EQ(G::charInfo.landTrainCount, G::generalList.size());
    EXPECT_EQ(stage.atServer("player.silver"), to_str(100000 - 500 * G::generalList.size()));
}
TEST_F(TrainDialog, ChangingTheEffortDoesNotAffectGeneralsAlreadyWaitingForTraining) {
    open("CCTrainDialog");
    tap("Train many");
    stage.tap(SelectAll);
    tap("Confirm");
    stage.run(0.4f);
    stage.moveServer(32);
    stage.tap("OK");
    stage.run(Timeout);
    // Selects another general and changes how hard he trains. The generals who still wait for their training must keep
    // "Easy".
    stage.tap(AnotherGeneral);
    stage.tap("Easy");
    stage.moveServer(0.1);
    stage.run(35);
    stage.settle();
    EXPECT_EQ(stage.lastSent<Packet_C2S_AddTrainGeneral>().intensity, 1);
    EXPECT_EQ(G::charInfo.landTrainCount, 4);
}

TEST_F(TrainDialog, TrainingManyGeneralsStopsWhenTheSilverRunsOut) {
    open("CCTrainDialog", "changesLast = true player.silver = 600");
    tap("Train many");
    stage.tap(SelectAll);
    tap("Confirm");
    tap("OK");
    stage.run(1.5f);
    EXPECT_EQ(G::charInfo.landTrainCount, 1);
    expect({"You do not have enough silver for all of them"});
}

TEST_F(TrainDialog, TheVipLevelLimitsHowManyTrainingPlacesCanBeBought) {
    open("CCTrainDialog");
    G::charInfo.gold = 99;
    tap("Add place");
    expect({"Another place to train costs "});
    tap("OK");
    expect({"You do not have enough gold"});
    tap("OK");
    G::charInfo.gold = 100;
    tap("Add place");
    tap("OK");
    expect({"One more general can train now", "0/5"});

    const struct {
        int vip, slots;
        const char* answer;
    } refusals[] = {{0, 5, "Players of VIP1 can have more than your 5 places"},
                    {9, 25, "Players of VIP10 can have more than your 25 places"},
                    {16, 30, "You have all places that there are"}};
    for (const auto& [vip, slots, answer] : refusals) {
        G::charInfo.vipLevel = uint8_t(vip);
        G::charInfo.trainSlots = uint8_t(slots);
        tap("Add place");
        expect({answer});
    }
}
TEST_F(TrainDialog, ARefusedTrainingPlaceShowsNoSuccessMessage) {
    const Packet_S2C_AddTrainSoltRes refused{.result = 1, .slots = 4};
    open("CCTrainDialog", on(C_2_S_ADD_TRAIN_SOLT, sends(S_2_C_ADD_TRAINSOLT_RES, refused)));
    tap("Add place");
    tap("OK");
    EXPECT_FALSE(stage.shows("One more general can train now"));
}

struct Insight : TrainDialog {
    // Sets how much experience the first general lacks for his next level.
    void setMissing(int32_t exp) {
        first().exp = CCDataUitls::getGeneralLvlUpExp(first().level) - exp;
        stage.server("player.generals[" + std::to_string(first().generalId) + "].exp = " + std::to_string(first().exp));
    }
    void openFor(uint32_t exp = 0) {
        open("CCTrainDialog");
        tap("Train");
        setMissing(int32_t(exp));
        first().reincarnationLevel = 200;
        stage.run(1);
    }
    static constexpr CCPoint ForMerit{676, 131}, ForGold{676, 61};
    void press(CCPoint button, float seconds) {
        stage.touchDown(button);
        stage.run(seconds);
        stage.touchUp(button);
        stage.settle();
    }
};

TEST_F(Insight, CostsOneMeritFor120Experience) {
    open("CCTrainDialog");
    press(ForMerit, 0);
    expect({"He is not in training"});
    tap("Train");
    first().reincarnationLevel = 200;
    setMissing(1000);
    const int level = first().level;
    G::charInfo.merit = 7;
    press(ForMerit, 0);
    expect({"You do not have enough merit"});
    G::charInfo.merit = 8;  // 1000 / 120, rounded down
    press(ForMerit, 0);
    EXPECT_EQ(first().level, level + 1);
    first().level = G::mainLevel();
    press(ForMerit, 0);
    expect({"First the main building has to grow"});
}

TEST_F(Insight, RaisesLevelAfterLevelWhileTheFingerStaysOnTheButton) {
    openFor();
    G::charInfo.merit = 1000000;
    stage.server("player.merit = 1000000");
    stage.moveServer(0.2);
    const int level = first().level;
    press(ForMerit, 2);
    EXPECT_GT(first().level, level + 2);
    EXPECT_LE(first().level, level + 10);  // each level waits for the answer to the previous one
    const int reached = first().level;
    stage.run(0.5f);
    EXPECT_EQ(first().level, reached);
}

TEST_F(Insight, KeepsItsCoolDownAfterAReplyWithoutOne) {
    arrives(sends(S_2_C_SUDDLEN_RES, Packet_S2C_SuddlenRes{.coolDown = 90}));
    arrives(sends(S_2_C_SUDDLEN_RES, Packet_S2C_SuddlenRes{}));
    EXPECT_EQ(G::charTimeInfo[Packet_S2C_CharTimeInfo::SuddenTraining].left(), 90);
}

TEST_F(Insight, CostsAtMost10Gold) {
    openFor();
    G::allGeneralInfo.goldFlightCount = 0;
    press(ForGold, 0);
    expect({"This insight costs 1 gold. Do you want it?"});
    tap("Cancel");
    dontAskAgain(CostNotice::SuddenFlight);
    press(ForGold, 0);
    expect({"Paid with 1 gold"});
    G::allGeneralInfo.goldFlightCount = 10;
    press(ForGold, 0);
    EXPECT_EQ(G::allGeneralInfo.goldFlightCount, 10u);
    G::charInfo.gold = 9;
    press(ForGold, 0);
    expect({"You do not have enough gold"});
}

TEST_F(Insight, AsksOnlyOnceWhetherToReincarnateTheGeneral) {
    openFor(240);
    first().reincarnationLevel = first().level;
    const std::string question =
        first().name.str() + " can be reincarnated now, and begins at level 1 again. Shall he?";
    press(ForMerit, 0);
    expect({question.c_str()});
    tap("Cancel");
    const int level = first().level;
    press(ForMerit, 0);
    EXPECT_EQ(first().level, level + 1);
    SuddenFightPanel::s_curGeneralInfo = 0;  // the game forgets that it has asked
    press(ForMerit, 0);
    tap("OK");
    EXPECT_EQ(first().reincarnationCount, 1);
    EXPECT_EQ(first().level, 1);
    EXPECT_EQ(SuddenFightPanel::s_curGeneralInfo, 0u);
}

struct GeneralRewards : TrainDialog {
    static constexpr CCPoint Meat{292, 130}, Silver{476, 130}, RewardItem{568, 130}, Help{681, 30};
    void hold(CCPoint at, float seconds) {
        stage.touchDown(at);
        stage.run(seconds);
        stage.touchUp(at);
        stage.run(0.2f);
    }
    int given() const { return stage.timesSent<Packet_C2S_RewardGeneral>(); }
};

TEST_F(GeneralRewards, TheNextRewardLevelLetsTheGeneralLead50MoreSoldiers) {
    open("CCAwardDialog", "for _, one in pairs(player.generals) do one.reward = { level = 2, exp = 475 } end");
    // The experience, the extra soldiers at this level and at the next, and the player's stocks of gifts: he has 8
    // meat.
    expect({"475/500", "100", "150", "25", "8", "1", "3"});
    const int32_t led = first().maxSoldiers;
    hold(Meat, 0);
    while (stage.isAnyOnItsWay()) stage.frame();
    stage.frame();
    EXPECT_EQ(stage.lastSent<Packet_C2S_RewardGeneral>().prop, 1u);
    expect({"0/700", "150", "7"});
    EXPECT_EQ(first().maxSoldiers, led + 50);
    // The animation of a new level has started.
    EXPECT_TRUE(stage.shows("JYT_01.png") || stage.shows("JYT_02.png"));
}
TEST_F(GeneralRewards, HoldingTheMeatButtonGivesMeatUntilNoneIsLeft) {
    open("CCAwardDialog");
    hold(Meat, 0.5f);
    EXPECT_EQ(given(), 1);
    hold(Meat, 1.5f);
    EXPECT_GT(given(), 2);
    const int before = given();
    stage.run(1);
    EXPECT_EQ(given(), before);
    hold(Meat, 3);
    EXPECT_EQ(given(), 8);
    expect({"You have no meat left. Jars hold some. Do you want to open one?"});
    tap("Cancel");
    EXPECT_FALSE(stage.shows("You have no meat left. Jars hold some. Do you want to open one?"));
}
TEST_F(GeneralRewards, TheRewardButtonsShowWhyAGeneralCannotBeRewarded) {
    open("CCAwardDialog");
    G::charInfo.silver = 39999;
    hold(Silver, 0);
    expect({"This takes 40000 silver"});
    G::g_RewardGeneralResourceInfo.counts[3] = 0;
    hold(RewardItem, 0);
    expect({"You have no reward items left"});
    stage.server("for _, one in pairs(player.generals) do one.reward.level = 200 end");
    G::charInfo.silver = 40000;
    stage.tap(AnotherGeneral);
    stage.run(0.2f);
    expect({"200/200"});
    hold(Silver, 0);
    expect({"He cannot be rewarded any higher"});
    EXPECT_EQ(given(), 0);
}

TEST_F(GeneralRewards, BunsReceivedWhileTheDialogIsOpenAreShownAtOnce) {
    open("CCAwardDialog");
    arrives("grant(Bun, 300)");
    stage.run(0.1f);
    expect({"325"});
}
TEST_F(GeneralRewards, HoldingTheSilverButtonGivesSilverUntilNoneIsLeft) {
    open("CCAwardDialog");
    stage.server("charge(Silver, player.silver) grant(Silver, 80000) changesLast = true");
    stage.run(0.5f);
    hold(Silver, 3);
    EXPECT_EQ(given(), 2);
    expect({"This takes 40000 silver"});
}
TEST_F(GeneralRewards, RewardingStopsIfTheTouchIsCancelled) {
    open("CCAwardDialog");
    stage.touchDown(Meat);
    stage.run(1.5f);
    // Switching the touches off ends this touch without a release. A scene that fades in does the same.
    TouchDispatcher::shared().setEnabled(false), TouchDispatcher::shared().setEnabled(true);
    stage.run(0.2f);
    const int before = given();
    stage.run(1);
    EXPECT_EQ(given(), before);
}
TEST_F(GeneralRewards, AGeneralCanBeRewardedEvenIfThePreviousOneHasTheHighestRewardLevel) {
    open("CCAwardDialog", "player.generals[" + std::to_string(first().generalId) + "].reward.level = 200");
    expect({"200/200"});
    stage.moveServer(1);
    stage.tap(AnotherGeneral);
    stage.run(0.1f);
    expect({"-/-"});
    hold(Meat, 0);
    EXPECT_EQ(given(), 1);
}
TEST_F(GeneralRewards, TwoRewardsInQuickSuccessionBothAddExperience) {
    open("CCAwardDialog", "for id, one in pairs(player.generals) do one.reward = { level = 2, exp = id } end");
    const CCPoint fourthGeneral{71, 90}, thirdGeneral{71, 170};
    stage.tap(fourthGeneral);
    stage.run(0.05f);
    tap(thirdGeneral);
    EXPECT_EQ(CCGeneralsPanel::pThis->getSelected(), 2u);
    expect({"2/500"});  // the third general has the id 2
    stage.tap(Meat);
    stage.run(0.05f);
    tap(Silver);
    expect({"57/500"});  // plus 30 for the meat, and 25 for the silver
}
TEST_F(GeneralRewards, HoldingTheHelpButtonOpensTheExplanationOnce) {
    open("CCAwardDialog");
    hold(Help, 1.5f);
    tap("OK");
    EXPECT_FALSE(stage.shows("There are 200 levels."));
}

struct SkillCards : TrainDialog {
    SkillCards() { G::charInfo.campaigns = {1, 10001, 10002}; }
    static constexpr const char* CardCount = "30/25";  // a tap on it lists the campaigns that drop the cards
    static constexpr CCPoint PayWithCommonCards{200, 143};
    // Returns a script that gives the player this number of cards that fit every skill.
    static std::string setsCommonCards(int count) { return "player.skillCards[3][2] = " + to_str(count) + " "; }
};

TEST_F(SkillCards, RaisingASkillCostsSkillCards) {
    // The player has 30 cards for the skill of general 1, and 40 common ones.
    open("GeneralSkillUpgradePanel");
    expect({"Spear Storm, level 1", "Damage +0.5 and 10% for each soldier", "30/25", "40/25"});
    tap("Raise");
    expect({"The skill has risen", "Spear Storm, level 2", "5/50"});
    tap("Raise");
    expect({"Where cards are won", "The bandit king", "The admiral"});
    EXPECT_FALSE(stage.shows("The stables"));  // this army drops another card
    tap(ClosePanel);
    stage.server(setsCommonCards(50) + "sendSkillCards()");
    stage.settle();
    stage.tap(PayWithCommonCards);
    tap("Raise");
    EXPECT_EQ(stage.lastSent<Packet_C2S_GeneralSkillLevelUp>().spendsCommonCards, 1);
    expect({"Spear Storm, level 3", "0/90"});
    arrives("local commonCard = 17 grant(SkillCard, commonCard, 3)");
    expect({"3/90"});
}
TEST_F(SkillCards, TheRaiseButtonIgnoresTapsWhileTheSkillIsBeingRaised) {
    open("GeneralSkillUpgradePanel", setsCommonCards(90));
    stage.moveServer(1);
    stage.tap("Raise");
    stage.tap(PayWithCommonCards);
    stage.tap("Raise");
    stage.settle();
    expect({"Spear Storm, level 2", "90/50"});
}
TEST_F(SkillCards, AReopenedPanelShowsTheRaisedSkillWhenTheReplyArrives) {
    open("GeneralSkillUpgradePanel");
    stage.moveServer(0.5);
    stage.tap("Raise");
    stage.run(0.1f);
    stage.tap("Close");
    open("GeneralSkillUpgradePanel");
    stage.settle();
    expect({"Spear Storm, level 2", "5/50"});
}
TEST_F(SkillCards, ASkillOfLevel100CannotBeRaised) {
    G::generalMap.at(1).skillLevel = 100;
    open("GeneralSkillUpgradePanel");
    expect({"-/-"});
    tap("Raise");
    expect({"The skill cannot rise any further"});
}
// With this fight force, the player can beat only one army of the hard campaigns: the first one.
constexpr const char* WeakArmy = "playerForce = function() return 1100 end";
TEST_F(SkillCards, TheAttackAllButtonFightsOneArmyAfterAnother) {
    G::charInfo.vipLevel = 5;
    open("GeneralSkillUpgradePanel", std::string("player.orders = 7 ") + WeakArmy);
    tap(CardCount);
    expect({"From VIP 6 on, attack all at once"});
    tap(ClosePanel);
    G::charInfo.vipLevel = 6;
    tap(CardCount);
    tap("Attack all");
    expect({"1-Fort at night has been beaten"});
    EXPECT_EQ(stage.lastSent<Packet_C2S_RequestBattleHard_PVE>().armyId, 1u);
    stage.run(1.5f);
    expect({"1-Fort at night could not be beaten"});
    stage.run(1.5f);
    expect({"You cannot attack any more today"});  // the player has too few military orders left
    EXPECT_EQ(stage.lastSent<Packet_C2S_RequestBattleHard_PVE>().campaignId, 10002u);
}
TEST_F(SkillCards, ADefeatIsReportedForTheRightCampaignEvenIfTheServerIsSlow) {
    G::charInfo.vipLevel = 6;
    open("GeneralSkillUpgradePanel", WeakArmy);
    tap(CardCount);
    stage.moveServer(2);
    stage.tap("Attack all");
    stage.run(4);
    expect({"1-Fort at night could not be beaten"});
    EXPECT_FALSE(stage.shows("2-Ferry in flames could not be beaten"));
    stage.run(1.5f);
    expect({"2-Ferry in flames could not be beaten"});
}
TEST_F(SkillCards, TheAttackAllButtonShowsAMessageIfThePlayerHasTooFewSoldiers) {
    G::charInfo.vipLevel = 6;
    open("GeneralSkillUpgradePanel", on(C_2_S_REQUEST_BATTLE_HARD_PVE, "send(S_2_C_BATTLE_FAILED, u8(0))"));
    tap(CardCount);
    tap("Attack all");
    expect({"You have too few soldiers."});
}
TEST_F(SkillCards, TheGoThereButtonOpensTheCampaignOfItsRow) {
    open("GeneralSkillUpgradePanel");
    tap(CardCount);
    tap("Go there");  // this button belongs to the last campaign in the list, "2-Ferry in flames"
    stage.run(2);
    expect({"CCGameCampainSence"});
    EXPECT_EQ(G::charInfo.campaignId, 10002u);
    EXPECT_FALSE(stage.shows("Where cards are won"));
}

struct BondsOfGenerals : TrainDialog {
    const CCNode* nodeWith(const std::string& text, const CCNode* from) {
        if (from->shownText() == text) return from;
        for (const CCNode* child : from->getChildren())
            if (const CCNode* found = nodeWith(text, child)) return found;
        return nullptr;
    }
    const CCNode* nodeWith(const std::string& text) { return nodeWith(text, stage.scene()); }
};

TEST_F(BondsOfGenerals, ThePanelListsTheBondsAndTheirConditions) {
    open("CCGeneralLinkPanle");
    expect({"Oath", "Brothers", "Trust", "Quality: Epic", "Level: 50"});
    EXPECT_EQ(stage.lastSent<Packet_C2S_SwornConditionInfo>().generalId, 1u);
    tap("Help");
    tap(CloseDialog);
    tap("Close");
    EXPECT_FALSE(stage.shows("Oath"));
}
TEST_F(BondsOfGenerals, ConditionsMetByOneGeneralAreNotShownAsMetForAnother) {
    constexpr ccColor3B met{97, 244, 48}, unmet{177, 175, 175};
    // as if the second general had met no condition at the login
    arrives(sends(S_2_C_SWORN_CONDITION_INFO, Packet_S2C_SwornConditionInfo{.generalId = 2}));
    open("CCGeneralLinkPanle");
    EXPECT_EQ(nodeWith("Quality: Epic")->getColor(), met);
    tap("Close");
    stage.moveServer(3);
    CCGeneralLinkPanle::create(2);
    stage.run(1);
    EXPECT_EQ(nodeWith("Quality: Epic")->getColor(), unmet);
    stage.settle();
    EXPECT_EQ(nodeWith("Quality: Epic")->getColor(), met);
}
TEST_F(BondsOfGenerals, TheListOfBondsStaysScrolledWhenTheReplyArrives) {
    stage.moveServer(3);
    CCGeneralLinkPanle::create(1);
    stage.run(0.5f);
    const auto height = [this] { return nodeWith("Oath")->convertToScreen({}).y; };
    const float before = height();
    dragVia({400, 200}, {400, 220}, {400, 300});
    stage.run(1);
    const float scrolled = height();
    EXPECT_GT(scrolled, before + 50);
    stage.settle();
    EXPECT_EQ(height(), scrolled);
}
TEST_F(BondsOfGenerals, TheBondsButtonIgnoresTapsWhileItIsScrolledOutOfView) {
    open("CCGeneralDialog");
    CCGeneralsPanel::pThis->select(6);
    stage.settle();
    tap({223, 5});  // the place of the button, which is scrolled out of view
    EXPECT_FALSE(stage.shows("Oath"));
    dragVia({200, 120}, {200, 140}, {200, 300});
    stage.run(1);
    tap("Bonds");
    expect({"Oath"});
}

TEST_F(Insight, CannotBeUsedWhileTheGeneralIsBeingReincarnated) {
    openFor(240);
    first().reincarnationLevel = first().level;
    press(ForMerit, 0);
    stage.tap("OK");
    EXPECT_EQ(SuddenFightPanel::s_curGeneralInfo, 0u);
    press(ForMerit, 0);
    EXPECT_FALSE(stage.hasSent<Packet_C2S_SuddenFlight>());
    EXPECT_EQ(first().reincarnationCount, 1);
}

TEST_F(Insight, ADoubleTapPaysForOnlyOneInsight) {
    openFor(240);
    G::allGeneralInfo.goldFlightCount = 0;
    dontAskAgain(CostNotice::SuddenFlight);
    stage.hasFinger = true;  // the finger is down again when the answer arrives
    stage.tapTwice(ForGold);
    stage.settle();
    EXPECT_EQ(G::allGeneralInfo.goldFlightCount, 1u);
}

TEST_F(Insight, ShowsTheNextPriceEvenIfTheServerSendsTheNewLevelLate) {
    stage.server("changesLast = true");
    openFor(240);
    press(ForMerit, 0);
    stage.run(0.2f);
    const int32_t exp = CCDataUitls::getGeneralLvlUpExp(first().level) - first().exp;
    expect({to_str(exp).c_str(), to_str(exp / 120).c_str()});
}

TEST_F(Insight, IsCheapAgainIfANewDayBeginsBeforeThePlayerAgrees) {
    openFor();
    G::allGeneralInfo.goldFlightCount = 2;
    press(ForGold, 0);
    expect({"This insight costs 3 gold. Do you want it?"});
    Until::reached(NewDay);
    tap("OK");
    expect({"Paid with 1 gold"});
    press(ForGold, 0);
    expect({"This insight costs 2 gold. Do you want it?"});
}

}  // namespace
