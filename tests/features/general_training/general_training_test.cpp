// Tests the generals' dialog against peer/answers/soldiers.lua. In most tests, the first general can lead militia or
// spearmen.
#include <algorithm>

#include "config/CCGameXmlConfig.h"
#include "config/lookups/entries.h"
#include "engine/Clock.h"
#include "net/messages/character.h"
#include "net/messages/city.h"
#include "net/messages/decompose.h"
#include "net/messages/generals.h"
#include "net/messages/soldiers.h"
#include "state/fightForce.h"
#include "state/GlobelValue.h"
#include "state/items.h"
#include "support/lose.h"
#include "support/PlayerTest.h"

using namespace Protocol;

namespace {

struct GeneralsDialog : PlayerTest {
    enum Soldiers : uint32_t { Militia = 1, Spearmen, Guards, Vanguard = 12, Lancers, IronGuard, IronRiders };
    const uint32_t id = GlobelValue::generalList[0]->generalId;

    // Opens the dialog for a general with militia and spearmen, who leads the militia. `changes` is a script that
    // changes the general or the player. The general is `one`. His two types of soldiers are `one.kind` and
    // `one.second`, and he leads the type `one.leads`. He has level 52.
    //
    // Both types advance together, but only the first one decides about the level and the price. Militia advances from
    // level 40 on. Spearmen advance from level 60 on, and the player must agree to pay a military order.
    void openWith(const std::string& changes = "") {
        const std::string one = "local one = player.generals[" + std::to_string(id) + "] ";
        open("CCGeneralDialog", "local Militia, Spearmen, Guards, Vanguard, Lancers = 1, 2, 3, 12, 13 " + one +
                                    "one.kind, one.second, one.leads, one.level = Militia, Spearmen, Militia, 52 " +
                                    changes + " asks(C_2_S_ALLGENERAL_INFO)");
    }
    // Changes for `openWith`. Only soldiers of a high rank can be reinforced: the vanguard becomes the iron guard, and
    // lancers become iron riders.
    static constexpr const char* AllSpearmen = "one.kind, one.second, one.leads = Spearmen, Spearmen, Spearmen ";
    static constexpr const char* OneTypeCanBeReinforced = "one.kind, one.leads = Vanguard, Vanguard ";
    static constexpr const char* BothTypesCanBeReinforced =
        "one.kind, one.second, one.leads = Vanguard, Lancers, Vanguard ";
    static constexpr const char* TakeMaterials = "player.resources['24'] = {} sendShipMaterials()";
    // The player gets what the vanguard (5 star dust and a river pearl) and the lancers (8 star dust and 900 fire
    // stones) need to be reinforced.
    static constexpr const char* GrantMaterials = "player.resources['24'] = {} grant('34x20x13,42x50x1,42x32x900')";
    // Opens the dialog for a player who can pay for a head start. It needs VIP level 4, and costs gold and merit.
    void openForHeadStart(const std::string& changes = "") {
        GlobelValue::charInfo.vipLevel = 4;
        openWith("one.level = 90 grant { { Merit, 100000 }, { Gold, 100000 } } " + changes);
    }
    static constexpr const char* CanBeReborn = "one.level = 80 ";  // a change for `openWith`
    // The first reincarnation of a general needs level 80. After it, the dialog shows this level for the next one.
    static constexpr const char* LevelForNextReincarnation = "81";
    // The spearmen of a general become guards, but the reply is lost. Waits until the game no longer expects it.
    void advanceSpearmenWithoutReply() {
        openWith(std::string(AllSpearmen) + "one.level = 60");
        loseReply(stage, S_2_C_TRANSFER_SOLDIER_RES);
        stage.tap("Advance");
        stage.run(0.4f);
        stage.tap("OK");
        stage.run(Timeout);
    }
    static constexpr CCPoint FirstGeneral{77, 375}, AnotherGeneral{77, 285};  // in the list of generals
    const SGeneralInfo& general() const { return GlobelValue::generalMap[id]; }
};

TEST_F(GeneralsDialog, AdvancingSoldiersReplacesBothTypesWithTheNextRank) {
    openWith("one.level = 40");  // with militia and spearmen
    tap("Advance");
    EXPECT_EQ(general().soldierType1, Spearmen);
    EXPECT_EQ(general().soldierType2, Guards);
    EXPECT_EQ(general().battleSoldierType, Spearmen);  // the general still leads his first type
    expect({"Guards"});
}

TEST_F(GeneralsDialog, MilitiaCannotAdvanceBelowLevel40) {
    openWith("one.level = 39");
    tap("Advance");
    expect({"He has to have level 40 for that"});
    EXPECT_FALSE(stage.hasSent<Packet_C2S_TransferSoldier>());
}

TEST_F(GeneralsDialog, SoldiersOfTheFourthRankAdvanceNoFurther) {
    openWith("one.kind, one.leads = Vanguard, Vanguard");
    tap("Advance");
    expect({"His soldiers advance no further"});
}

// Recruits have the lowest rank. The sample world has no such soldiers, so these tests use the militia.
struct Recruits : GeneralsDialog {
    const CCXMLData militia = CCDataTools::getSoldierInfo(Militia);
    Recruits() { militia.overwrite("level", "0"); }
    ~Recruits() override { militia.restore("level"); }
};

TEST_F(Recruits, AdvanceFromLevel20On) {
    openWith("one.level = 19");
    tap("Advance");
    expect({"He has to have level 20 for that"});
    EXPECT_FALSE(stage.hasSent<Packet_C2S_TransferSoldier>());
    tap("OK");
    openWith("one.level = 20");
    tap("Advance");
    EXPECT_TRUE(stage.hasSent<Packet_C2S_TransferSoldier>());
}

TEST_F(Recruits, CannotBeRebuilt) {
    openWith();
    tap("Rebuild");
    expect({"Only higher ranks can be rebuilt"});
}

TEST_F(GeneralsDialog, AdvancingSoldiersToTheThirdRankMustBeConfirmed) {
    openWith(AllSpearmen);
    tap("Advance");
    expect({"Better soldiers"});  // the title of the question
    tap("Cancel");
    EXPECT_EQ(general().soldierType1, Spearmen);
}

TEST_F(GeneralsDialog, ARefusedAdvanceChangesNoSoldiers) {
    constexpr uint8_t refused = 1, lacksOrders = 3;
    const Packet_S2C_TransferRes reply{.result = refused, .transferResult = lacksOrders, .generalId = id};
    openWith(AllSpearmen + on(C_2_S_TRANSFER_SOLDIER, sends(S_2_C_TRANSFER_SOLDIER_RES, reply)));
    tap("Advance");
    tap("OK");
    expect({"You lack military orders"});
    EXPECT_EQ(general().soldierType1, Spearmen);
}

TEST_F(GeneralsDialog, TheLeadThemButtonChoosesWhichSoldiersTheGeneralLeads) {
    openWith();  // leads militia
    tap("Spearmen");
    expect({"Spearmen of level 2."});                      // their description
    EXPECT_EQ(std::ranges::count(stage.texts(), "A"), 2);  // their best grades, for "Ld+" and "Mt-"
    tap("Lead them");
    EXPECT_EQ(general().battleSoldierType, Spearmen);
}

TEST_F(GeneralsDialog, TheLeadThemButtonIgnoresTapsIfTheGeneralAlreadyLeadsTheseSoldiers) {
    openWith();
    stage.sent.clear();
    tap("Lead them");
    EXPECT_TRUE(stage.sent.empty());
}

TEST_F(GeneralsDialog, SoldiersOfALowRankCannotBeReinforced) {
    openWith("one.kind, one.leads = Guards, Guards");  // of the third rank. The fourth one can be reinforced
    EXPECT_FALSE(stage.shows("Reinforce"));
}

TEST_F(GeneralsDialog, TheLeadThemButtonStaysLockedWhenAnotherGeneralGainsExperience) {
    openWith("one.leads = Spearmen");
    tap("Militia");
    tap("Lead them");  // locks the button, because the general leads the militia now
    // The server also uses this message to report which soldiers a general leads.
    const uint32_t anotherGeneral = GlobelValue::generalList[1]->generalId;
    const Packet_S2C_UpdateGeneralInfo experience{
        .changes = {{.generalId = anotherGeneral, .kind = Packet_S2C_UpdateGeneralInfo::Exp, .value = 7}}};
    arrives(sends(S_2_C_UPDATE_GENARALINFO, experience));
    expect({"Militia of level 1."});  // the militia is still selected
    stage.sent.clear();
    tap("Lead them");
    EXPECT_TRUE(stage.sent.empty());
}

TEST_F(GeneralsDialog, AReincarnatedGeneralStartsAgainAtLevel1) {
    openWith(CanBeReborn);
    tap("Reborn");
    EXPECT_EQ(general().level, 1);
    EXPECT_EQ(general().reincarnationCount, 1);
    expect({"1", LevelForNextReincarnation});  // "1" is the number of his reincarnations
}

TEST_F(GeneralsDialog, AGeneralBelowLevel80CannotBeReincarnated) {
    openWith("one.level = 79");
    tap("Reborn");
    expect({"His level is not high enough to start anew"});
    EXPECT_FALSE(stage.hasSent<Packet_C2S_Reincarnation>());
}

TEST_F(GeneralsDialog, AReincarnationIsShownEvenIfTheDialogIsReopenedBeforeTheReply) {
    openWith(CanBeReborn);
    stage.moveServer(1);
    stage.tap("Reborn");
    stage.run(0.2f);
    stage.tap(CloseDialog);
    open("CCGeneralDialog");
    expect({LevelForNextReincarnation});
}

// Checks the sample server, on which other tests rely.
TEST_F(GeneralsDialog, ABookAMedalAndASoulBeastLetAGeneralLeadMoreSoldiers) {
    openWith();
    const struct {
        const char* gift;
        int32_t soldiers;  // from the tables of items, medals and soul beasts
    } cases[] = {{"local tacticsBook = 13 newItem(tacticsBook, { general = one.id })", 7000},
                 {"local ironHare = 1003 player.ownMedals[ironHare] = { slot = 3, level = 2 }", 2 * 100},
                 {"local roc, experienceForLevel2 = 5, 480 player.beasts[roc] = experienceForLevel2", 2 * 100}};
    for (const auto& [gift, soldiers] : cases) {
        const int32_t before = general().maxSoldiers;
        openWith(gift);
        EXPECT_EQ(general().maxSoldiers, before + soldiers) << gift;
    }
}

TEST_F(GeneralsDialog, AGeneralInTrainingCanBeReincarnatedAutomatically) {
    GlobelValue::buildings[0]->level = 100;  // the main building. Generals above its level can't train
    GlobelValue::charInfo.vipLevel = 2;      // just enough
    openWith(CanBeReborn);
    open("CCTrainDialog");
    tap("Train");
    tap(CheckBox);  // switches automatic reincarnation on
    expect({Tick});
    tap(AnotherGeneral);
    EXPECT_FALSE(stage.shows(Tick));
    Clock::advance(3600);  // once an hour, the general gets experience
    stage.run(1);
    EXPECT_EQ(general().reincarnationCount, 1);
    EXPECT_EQ(general().level, 1);
}

TEST_F(GeneralsDialog, AHeadStartNeedsVipLevel4) {
    for (const uint8_t vip : {3, 4}) {
        GlobelValue::charInfo.vipLevel = vip;
        open("CCGeneralDialog");
        EXPECT_EQ(stage.shows("Head start"), vip == 4);
        closeScreens();
    }
}

TEST_F(GeneralsDialog, AGeneralReincarnatedForGoldAndMeritStartsAgainAtLevel80) {
    openForHeadStart();
    tap("Head start");
    tap("OK");
    EXPECT_EQ(stage.lastSent<Packet_C2S_Reincarnation>().kind, Packet_C2S_Reincarnation::ForGoldAndMerit);
    EXPECT_EQ(general().level, 80);
}

// The 80 levels need 1000 * (1² + 2² + … + 80²) = 173,880,000 experience. With a drill ground of level 25, one gold
// pays for 2,500,000. One merit pays for 10,000, but the game calculates with floats, and so the last merit gets lost.
TEST_F(GeneralsDialog, AHeadStartCosts69GoldAnd17387Merit) {
    openForHeadStart(CanBeReborn);
    const struct {
        uint32_t gold, merit;
        const char* refusal;
    } cases[] = {{68, 17387, "You do not have enough gold"}, {69, 17386, "You do not have enough merit"}};
    for (const auto& [gold, merit, refusal] : cases) {
        GlobelValue::charInfo.gold = gold;
        GlobelValue::charInfo.merit = merit;
        tap("Head start");
        expect({"69 gold,17387 merit"});
        tap("OK");
        expect({refusal});
        tap("OK");
    }
    EXPECT_FALSE(stage.hasSent<Packet_C2S_Reincarnation>());
    GlobelValue::charInfo.merit = 17387;
    tap("Head start"), tap("OK");
    EXPECT_TRUE(stage.hasSent<Packet_C2S_Reincarnation>());
}

// A second finger rests on another general, and lifts while the question is open.
TEST_F(GeneralsDialog, OnlyTheGeneralForWhomThePlayerWasAskedIsImproved) {
    const std::string another = std::to_string(GlobelValue::generalList[1]->generalId);
    // Both generals lead spearmen, because the game asks before these advance.
    openForHeadStart("local another = player.generals[" + another +
                     "] one.kind, another.kind, another.level = Spearmen, Spearmen, 90");
    for (const char* button : {"Advance", "Head start"}) {
        tap(FirstGeneral);
        stage.touchDown(AnotherGeneral, 1);
        tap(button);
        stage.touchUp(AnotherGeneral, 1);
        tap("OK");
    }
    EXPECT_EQ(stage.lastSent<Packet_C2S_TransferSoldier>().generalId, id);
    EXPECT_EQ(stage.lastSent<Packet_C2S_Reincarnation>().generalId, id);
}

TEST_F(GeneralsDialog, ReinforcingTheVanguardIntoIronGuardsCostsMaterials) {
    arrives(TakeMaterials);
    arrives("grant('34x20x5,42x50x1')");  // star dust and a river pearl
    openWith(OneTypeCanBeReinforced);
    tap("Reinforce");  // opens the page
    expect({"Iron guard", "5/5", "1/1"});
    tap("Reinforce");
    expect({"This takes 5*Star dust,1*River pearl. Go on?"});
    tap("OK");
    expect({"They have been reinforced"});
    EXPECT_EQ(general().soldierType1, IronGuard);
    const int32_t starDust = 20;
    EXPECT_EQ(GlobelValue::shipMaterialMap[starDust], 0);
    EXPECT_FALSE(stage.shows("5/5"));  // nothing else can be reinforced, so the page shows no price
    tap("Back");                       // closes the page
    EXPECT_FALSE(stage.shows("Back"));
    expect({"Iron guard"});  // the general's new soldiers
}

TEST_F(GeneralsDialog, SoldiersCannotBeReinforcedWithoutMaterials) {
    arrives(TakeMaterials);
    openWith(OneTypeCanBeReinforced);
    tap("Reinforce");  // opens the page
    expect({"Iron guard", "0/5", "0/1"});
    tap("Reinforce");
    expect({"You lack materials"});
    EXPECT_EQ(general().soldierType1, Vanguard);
}

TEST_F(GeneralsDialog, TheGetSomeButtonIsLockedBelowLevel170) {
    arrives(TakeMaterials);
    openWith(OneTypeCanBeReinforced);
    tap("Reinforce");                        // opens the page
    tap("Reinforce");                        // refused, because the player lacks materials
    GlobelValue::buildings[0]->level = 169;  // the main building
    tap("Get some");
    expect({"Open from level 170 on"});
    tap("OK");
    GlobelValue::buildings[0]->level = 170;
    tap("Reinforce"), tap("Get some");
    expect({"CCSuperCampaignDialog"});
}

TEST_F(GeneralsDialog, TheNextSoldiersToReinforceAppearEvenIfThePlayerSelectsThemBeforeTheReply) {
    arrives(GrantMaterials);
    openWith(std::string(BothTypesCanBeReinforced) + "changesLast = true");  // the new amounts arrive after the reply
    tap("Reinforce");  // opens the page, where the vanguard is selected
    stage.moveServer(1);
    stage.tap("Reinforce");
    stage.tap("OK");
    stage.run(0.4f);
    stage.tap("Lancers");
    stage.settle();
    expect({"Iron riders", "8/8", "900/900"});  // lancers become iron riders for 8 star dust and 900 fire stones
}

TEST_F(GeneralsDialog, SoldiersAreReinforcedEvenIfThePlayerGoesBackBeforeTheReply) {
    arrives(GrantMaterials);
    openWith(BothTypesCanBeReinforced);
    tap("Reinforce");
    tap("Lancers");
    stage.moveServer(1);
    stage.tap("Reinforce");
    stage.tap("OK");
    stage.run(0.4f);
    stage.tap("Back");
    stage.settle();
    EXPECT_EQ(general().soldierType2, IronRiders);
    tap("Reinforce");
    expect({"Back"});                      // the page is open again
    EXPECT_FALSE(stage.shows("Lancers"));  // they aren't offered again
}

TEST_F(GeneralsDialog, ADoubleTapReinforcesOnlyTheSelectedSoldiers) {
    arrives(GrantMaterials);
    openWith(BothTypesCanBeReinforced);
    dontAskAgain(CostNotice::Reinforcement);
    tap("Reinforce");  // opens the page, where the vanguard is selected
    stage.tap("Reinforce");
    stage.run(0.2f);
    tap("Reinforce");
    EXPECT_EQ(general().soldierType1, IronGuard);
    EXPECT_EQ(general().soldierType2, Lancers);
}

TEST_F(GeneralsDialog, ATapRightAfterTheReplyDoesNotReinforceOtherSoldiers) {
    arrives(GrantMaterials);
    openWith(BothTypesCanBeReinforced);
    dontAskAgain(CostNotice::Reinforcement);
    tap("Reinforce");  // opens the page, where the vanguard is selected
    stage.moveServer(0.5);
    stage.tap("Reinforce");
    stage.run(0.6f);  // the reply has just arrived
    tap("Reinforce");
    EXPECT_EQ(general().soldierType1, IronGuard);
    EXPECT_EQ(general().soldierType2, Lancers);
}

TEST_F(GeneralsDialog, SoldiersThatCanBeReinforcedAreListedEvenIfTheFirstReplyWasLost) {
    loseReply(stage, S_2_C_REINFORCED_SOLDIER_INFO);
    openWith(OneTypeCanBeReinforced);
    tap("Reinforce");
    stage.run(Timeout);
    EXPECT_FALSE(stage.shows("Iron guard"));
    tap(AnotherGeneral);
    tap(FirstGeneral);       // requests his soldiers again
    expect({"Iron guard"});  // the result of reinforcing the vanguard
}

TEST_F(GeneralsDialog, OnlyTheNextReinforcementIsOfferedNotTheOnesAfterIt) {
    const CCXMLData rowOfLancers =
        CCGameXmlConfig::readRootData(XML_NAME::ReinforcedSoldier).child("Reinforced", "oriId", Lancers);
    rowOfLancers.overwrite("oriId", std::to_string(IronGuard));  // now iron guards can be reinforced, too
    openWith("one.kind, one.second, one.leads = Vanguard, Vanguard, Vanguard");
    tap("Reinforce");
    // The iron guard appears as the result of reinforcing the vanguard, but not in the list of soldiers to reinforce.
    EXPECT_EQ(std::ranges::count(stage.texts(), "Iron guard"), 1);
    CCGameXmlConfig::getRootData(XML_NAME::ReinforcedSoldier).restoreTable();
}

TEST_F(GeneralsDialog, ClosingTheDialogFromTheReinforcementPageLeavesOtherDialogsUsable) {
    openWith(OneTypeCanBeReinforced);
    tap("Reinforce");
    tap(CloseDialog);
    open("CCTrainDialog");
    tap("Show");  // opens a menu
    expect({"Show to"});
}

TEST_F(GeneralsDialog, SoldiersAdvanceByOneRankEvenIfTheDialogIsClosedBeforeTheReply) {
    openWith();
    stage.tap("Advance");
    stage.tap(CloseDialog);
    stage.settle();
    EXPECT_EQ(general().soldierType1, Spearmen);  // instead of militia
    EXPECT_EQ(general().transferCount, 1);        // the ranks by which his soldiers have advanced
}

TEST_F(GeneralsDialog, SoldiersOfANewRankAreShownEvenIfTheDialogIsReopenedBeforeTheReply) {
    openWith();
    stage.moveServer(1);
    stage.tap("Advance");
    stage.run(0.2f);
    stage.tap(CloseDialog);
    open("CCGeneralDialog");
    stage.settle();
    expect({"Guards"});  // his spearmen have become guards
}

TEST_F(GeneralsDialog, AnImprovedGeneralChangesTheFightForceEvenIfTheDialogIsClosedAtOnce) {
    // The fight force is that of the generals in the formation.
    openWith(std::string(CanBeReborn) +
             "player.formations[1].places[2] = one.id "
             "asks(C_2_S_FORMATION_INFO) sendForce()");
    for (const char* button : {"Advance", "Reborn"}) {
        stage.tap(button);
        tap(CloseDialog);
        const int32_t shownForce = CCDataTools::resetFormationPower();
        EXPECT_EQ(std::to_string(shownForce), stage.atServer("playerForce()")) << button;
        open("CCGeneralDialog");
    }
}

TEST_F(GeneralsDialog, TheSelectedSoldiersStaySelectedWhenALateReplyArrives) {
    for (const char* button : {"Advance", "Reborn"}) {
        openWith(CanBeReborn);
        stage.moveServer(0.5);
        stage.tap(button);
        stage.run(0.2f);
        stage.tap("Spearmen");  // the general's second type of soldiers
        stage.run(0.5f);        // until the reply arrives
        tap("Lead them");
        EXPECT_EQ(general().battleSoldierType, general().soldierType2) << button;
        tap(CloseDialog);
    }
}

TEST_F(GeneralsDialog, AdvancingSoldiersMustBeConfirmedAgainIfThePriceHasRisen) {
    openWith(std::string(AllSpearmen) + "one.level = 60");  // spearmen can advance from this level on
    stage.moveServer(0.5);
    stage.tap("Advance");
    stage.run(0.4f);
    stage.tap("OK");
    stage.run(0.35f);
    stage.tap("Advance");  // again, before the reply
    expect({"It takes a military order."});
    stage.run(0.4f);  // the reply arrives: the spearmen have become guards, whose next rank costs more
    tap("OK");
    EXPECT_EQ(general().soldierType1, Guards);
    expect({"It takes five military orders."});
}

TEST_F(GeneralsDialog, SoldiersOfANewRankAreShownEvenIfTheReplyIsLost) {
    advanceSpearmenWithoutReply();
    expect({"Guards of level 3."});  // their description
}

TEST_F(GeneralsDialog, TheNextAdvanceHasItsOwnPriceEvenIfTheReplyToTheFirstIsLost) {
    advanceSpearmenWithoutReply();
    tap("Advance");
    expect({"It takes five military orders."});  // spearmen need one order, and guards need five
}

TEST_F(GeneralsDialog, TheRebuildDialogShowsSoldiersOfANewRankEvenIfTheReplyIsLate) {
    openWith();
    stage.moveServer(1);
    stage.tap("Advance");
    stage.run(0.4f);
    tap("Rebuild");
    expect({"Guards"});  // his spearmen have become guards
}

TEST_F(GeneralsDialog, ADoubleTapOnTheRebornButtonReincarnatesTheGeneralOnce) {
    openWith(CanBeReborn);
    stage.tap("Reborn");
    stage.run(0.2f);
    tap("Reborn");
    EXPECT_EQ(general().reincarnationCount, 1);
    EXPECT_FALSE(stage.shows("His level is not high enough to start anew"));
}

// The plus at the end of the list of generals raises the number of generals that the player may have.
struct LimitOfGenerals : GeneralsDialog {
    static constexpr const char* Raise = "c210_1.png";
    LimitOfGenerals() {
        GlobelValue::charInfo.extraGenerals = 0;  // the limit hasn't been raised yet
        openWith("player.mostGenerals, player.prestige = 0, 1000000 sendStocks()");
    }
    void scrollToTheEnd() {
        const CCPoint start{70, 100}, end = start + CCPoint{0, 2000};  // further than the list is long
        stage.touchDown(start);
        stage.touchMove(end);
        stage.touchUp(end);
        stage.run(2);
    }
    void tapThePlus() {
        scrollToTheEnd();
        tap(Raise);
    }
};

TEST_F(LimitOfGenerals, CanBeRaisedTwice) {
    // Each raise adds 20.
    for (const auto& [extraGenerals, question] :
         {std::pair{20, "Lead up to 20 generals for"}, {40, "Lead even more generals for"}}) {
        tapThePlus();
        EXPECT_TRUE(stage.mentions(question));
        tap("OK");
        expect({"You may lead more generals now"});
        EXPECT_EQ(GlobelValue::charInfo.extraGenerals, extraGenerals);
        tap("OK");
    }
    scrollToTheEnd();
    EXPECT_FALSE(stage.shows(Raise));
}

TEST_F(LimitOfGenerals, CannotBeRaisedBelowAPrestigeOfAMillion) {
    GlobelValue::charInfo.prestige = 999999;
    tapThePlus();
    expect({"This takes a prestige of 1,000,000"});
}

TEST_F(LimitOfGenerals, Costs1000Gold) {
    GlobelValue::charInfo.gold = 999;
    tapThePlus();
    expect({"1000 gold"});
    tap("OK");
    expect({"You do not have enough gold"});
    tap("OK");
    arrives("player.gold = 1000 sendStocks()");
    tapThePlus();
    tap("OK");
    EXPECT_EQ(GlobelValue::charInfo.gold, 0u);
}

TEST_F(LimitOfGenerals, TheMainGeneralIsStillMarkedAfterARaise) {
    const char* const markOfTheMainGeneral = "1st";
    // Leaves the player only two generals. Then the plus below them is visible without scrolling.
    openWith("player.generals = { player.generals[1], [one.id] = one }");
    expect({markOfTheMainGeneral});
    tap(Raise);
    tap("OK");
    expect({"You may lead more generals now", markOfTheMainGeneral});
}

}  // namespace
