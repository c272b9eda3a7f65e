// Tests the generals' dialog against peer/answers/soldiers.lua. In most tests, the first general can lead militia or
// spearmen.
#include <gtest/gtest.h>

#include "config/CCGameXmlConfig.h"
#include "engine/Clock.h"
#include "net/messages/character.h"
#include "net/messages/city.h"
#include "net/messages/decompose.h"
#include "net/messages/generals.h"
#include "net/messages/soldiers.h"
#include "state/fightForce.h"
#include "state/GlobelValue.h"
#include "support/PlayerTest.h"

using namespace Protocol;

namespace {

struct GeneralsDialog : PlayerTest {
    enum Soldiers : uint32_t { Militia = 1, Spearmen, Guards, Vanguard = 12, Lancers, IronGuard, IronRiders };
    const uint32_t id = GlobelValue::generalList[0]->generalId;

    void enter(const std::string& changes = "") {
        const std::string one = "local one = player.generals[" + std::to_string(id) + "] ";
        open("CCGeneralDialog", "local Militia, Spearmen, Guards, Vanguard, Lancers = 1, 2, 3, 12, 13 " + one +
                                    "one.kind, one.second, one.leads, one.level = Militia, Spearmen, Militia, 52 " +
                                    changes + " received(player.link, u32(C_2_S_ALLGENERAL_INFO))");
    }
    // The general has reinforced no soldiers yet.
    const std::string sendsNoneReinforced = sends(S_2_C_REINFORCED_SOLDIER_INFO, Packet_S2C_ReinforcedSoldierInfo{});
    // The player gets enough star dust, river pearls and fire stones to reinforce the vanguard and the lancers.
    static constexpr const char* GrantMaterials = "player.resources['24'] = {} grant('34x20x13,42x50x1,42x32x900')";
    static constexpr const char* MoreGenerals = "c210_1.png";  // the plus at the end of the list of generals
    // The level that a general needs for his second reincarnation. The first one needs level 80.
    static constexpr const char* SecondReincarnation = "81";
    const SGeneralInfo& general() const { return GlobelValue::generalMap[id]; }
};

TEST_F(GeneralsDialog, AdvancingSoldiersToTheThirdRankMustBeConfirmed) {
    enter();
    tap("Advance");
    EXPECT_EQ(general().soldierType1, Spearmen);
    EXPECT_EQ(general().soldierType2, Guards);
    EXPECT_EQ(general().battleSoldierType, Spearmen);
    expect({"Guards"});
    tap("Advance");  // from the second rank on, this costs military orders
    expect({"Better soldiers"});
    tap("Cancel");
    EXPECT_EQ(general().soldierType1, Spearmen);
    stage.server(on(C_2_S_TRANSFER_SOLDIER,
                    "local result, reason, general, kind = 1, 3, message:u32(), 9 "
                    "send(S_2_C_TRANSFER_SOLDIER_RES, u8(result), u8(reason), u32(general), u32(kind), u32(kind))"));
    tap("Advance");
    tap("OK");
    expect({"You lack military orders"});
    EXPECT_EQ(general().soldierType1, Spearmen);
}

TEST_F(GeneralsDialog, TheLeadThemButtonChoosesWhichSoldiersTheGeneralLeads) {
    enter();
    stage.sent.clear();
    tap("Lead them");  // the general already leads these soldiers
    EXPECT_TRUE(stage.sent.empty());
    tap("Spearmen");
    expect({"Spearmen of level 2."});
    tap("Lead them");
    EXPECT_EQ(general().battleSoldierType, Spearmen);
    EXPECT_FALSE(stage.shows("Reinforce"));

    // S_2_C_UPDATE_GENARALINFO can report different changes of a general. The message below isn't about the soldiers
    // whom he leads.
    tap("Militia");
    stage.tap("Lead them");
    const Packet_S2C_UpdateGeneralInfo experience{
        .changes = {{.generalId = 2, .kind = Packet_S2C_UpdateGeneralInfo::Exp, .value = 7}}};
    arrives(sends(S_2_C_UPDATE_GENARALINFO, experience));
    expect({"Militia of level 1."});
    stage.sent.clear();
    tap("Lead them");
    EXPECT_TRUE(stage.sent.empty());
}

TEST_F(GeneralsDialog, AReincarnatedGeneralStartsAgainAtLevel1) {
    enter();
    tap("Reborn");
    expect({"His level is not high enough to start anew"});
    tap("OK");
    GlobelValue::generalMap[id].level = 80;
    tap("Reborn");
    EXPECT_EQ(general().level, 1);
    EXPECT_EQ(general().reincarnationCount, 1);
    expect({SecondReincarnation});
}

TEST_F(GeneralsDialog, AReincarnationIsShownEvenIfTheDialogIsReopenedBeforeTheReply) {
    enter("one.level = 80");
    stage.moveServer(1);
    stage.tap("Reborn");
    stage.run(0.2f);
    stage.tap(CloseDialog);
    open("CCGeneralDialog");
    stage.run(0.2f);
    expect({SecondReincarnation});
}

TEST_F(GeneralsDialog, ABookAMedalAndASoulBeastLetAGeneralLeadMoreSoldiers) {
    enter();
    const int32_t before = general().maxSoldiers;
    enter(
        "local book, ironHare, beast = 13, 1003, 5 "
        "newItem(book, { general = one.id }) player.ownMedals[ironHare] = { slot = 3, level = 2 } player.beasts[beast] "
        "= 480");
    EXPECT_EQ(general().maxSoldiers, before + 7000 + 200 + 200);  // the book, the medal and the beast
}

TEST_F(GeneralsDialog, AGeneralInTrainingCanBeReincarnatedAutomatically) {
    enter("one.level, one.training[0] = 80, { since = now(), ends = now() + 7200, time = 3, intensity = 1 }");
    open("CCTrainDialog");
    tap(CheckBox);  // switches automatic reincarnation on
    Clock::advance(3600);
    stage.run(1);
    EXPECT_EQ(general().reincarnationCount, 1);
    EXPECT_EQ(general().level, 1);
}

TEST_F(GeneralsDialog, AGeneralReincarnatedForGoldAndMeritStartsAgainAtLevel80) {
    GlobelValue::charInfo.vipLevel = 4;
    enter("one.level = 90");
    const uint32_t gold = std::exchange(GlobelValue::charInfo.gold, 0);
    tap("Head start");
    tap("OK");
    expect({"You do not have enough gold"});
    tap("OK");
    GlobelValue::charInfo.gold = gold;
    GlobelValue::charInfo.merit = 0;
    tap("Head start");
    tap("OK");
    expect({"You do not have enough merit"});
    tap("OK");
    arrives("grant { { Merit, 100000 }, { Gold, 100000 } }");
    tap("Head start");
    tap("OK");
    EXPECT_EQ(stage.lastSent<Packet_C2S_Reincarnation>().kind, Packet_C2S_Reincarnation::ForGoldAndMerit);
    EXPECT_EQ(general().level, 80);
}

// A second finger rests on another general, and lifts while the question is open.
TEST_F(GeneralsDialog, OnlyTheGeneralForWhomThePlayerWasAskedIsImproved) {
    GlobelValue::charInfo.vipLevel = 4;
    const uint32_t second = GlobelValue::generalList[1]->generalId;
    enter("one.level, one.kind = 90, Spearmen local two = player.generals[" + std::to_string(second) +
          "] two.level, two.kind = 90, Spearmen grant { { Merit, 100000 }, { Gold, 100000 } }");
    const CCPoint first{77, 375}, other{77, 285};  // in the list of generals
    for (const char* button : {"Advance", "Head start"}) {
        tap(first);
        stage.touchDown(other, 1);
        tap(button);
        stage.touchUp(other, 1);
        stage.run(0.3f);
        tap("OK");
    }
    EXPECT_EQ(stage.lastSent<Packet_C2S_TransferSoldier>().generalId, id);
    EXPECT_EQ(stage.lastSent<Packet_C2S_Reincarnation>().generalId, id);
}

TEST_F(GeneralsDialog, ReinforcingTheVanguardIntoIronGuardsNeedsMaterials) {
    arrives("player.resources['24'] = {} sendShipMaterials()");  // takes the player's materials away
    enter("one.kind, one.leads = Vanguard, Vanguard");
    tap("Reinforce");
    expect({"Iron guard", "0/5", "0/1"});
    tap("Reinforce");
    expect({"You lack materials"});
    tap("Get some");
    expect({"Open from level 170 on"});
    tap("OK");
    tap("Back");
    EXPECT_FALSE(stage.shows("Iron guard"));

    arrives("grant('34x20x5,42x50x1')");  // star dust and a river pearl
    tap("Reinforce");
    tap("Reinforce");
    expect({"This takes 5*Star dust,1*River pearl. Go on?"});
    tap("OK");
    EXPECT_EQ(general().soldierType1, IronGuard);
    EXPECT_FALSE(stage.shows("5/5"));
    tap("Back");
    expect({"Iron guard"});
}

TEST_F(GeneralsDialog, SoldiersAreReinforcedEvenIfThePlayerGoesBackBeforeTheReply) {
    arrives(GrantMaterials);
    enter("one.kind, one.second, one.leads = Vanguard, Lancers, Vanguard " +
          on(C_2_S_REINFORCED_SOLDIER_INFO, sendsNoneReinforced));
    stage.server("changesLast = true");
    tap("Reinforce");
    tap("Vanguard");
    stage.moveServer(1);
    stage.tap("Reinforce");
    stage.tap("OK");
    stage.run(0.4f);
    stage.tap("Lancers");
    stage.settle();
    expect({"Iron riders", "8/8", "900/900"});  // 5 of the 13 star dust were spent on the vanguard

    tap("Reinforce");
    stage.tap("OK");
    stage.run(0.4f);
    stage.tap("Back");
    stage.settle();
    EXPECT_EQ(general().soldierType2, IronRiders);
    tap("Reinforce");
    EXPECT_FALSE(stage.shows("0/900"));  // the lancers aren't offered again
}

TEST_F(GeneralsDialog, ADoubleTapReinforcesOnlyTheSelectedSoldiers) {
    arrives(GrantMaterials);
    enter("one.kind, one.second, one.leads = Vanguard, Lancers, Vanguard");
    dontAskAgain(CostNotice::Reinforcement);
    tap("Reinforce");
    stage.tap("Reinforce");
    stage.run(0.2f);
    tap("Reinforce");
    EXPECT_EQ(general().soldierType1, IronGuard);
    EXPECT_EQ(general().soldierType2, Lancers);
}

TEST_F(GeneralsDialog, SoldiersThatCanBeReinforcedAreListedEvenIfTheFirstReplyWasLost) {
    enter(
        "one.kind, one.leads = Vanguard, Vanguard "
        "unanswered(C_2_S_REINFORCED_SOLDIER_INFO)");
    tap("Reinforce");
    stage.run(Timeout);
    stage.server(on(C_2_S_REINFORCED_SOLDIER_INFO, sendsNoneReinforced));
    const CCPoint firstGeneral{70, 370}, anotherGeneral{70, 210};
    tap(anotherGeneral);
    tap(firstGeneral);
    expect({"Guards"});  // his spearmen can be reinforced into guards
}

TEST_F(GeneralsDialog, OnlyTheNextReinforcementIsOfferedNotTheOnesAfterIt) {
    const CCXMLData row = CCGameXmlConfig::readRootData(XML_NAME::ReinforcedSoldier).child("Reinforced", "oriId", 13);
    row.overwrite("oriId", "14");  // the chain is now: Vanguard, Iron guard, Spearmen, Guards
    row.overwrite("toId", "2");
    enter("one.kind, one.second, one.leads = Vanguard, Vanguard, Vanguard " +
          on(C_2_S_REINFORCED_SOLDIER_INFO, sendsNoneReinforced));
    tap("Reinforce");
    EXPECT_TRUE(stage.shows("Iron guard"));  // the result of reinforcing the vanguard
    EXPECT_FALSE(stage.shows("Spearmen"));
    CCGameXmlConfig::getRootData(XML_NAME::ReinforcedSoldier).restoreTable();
}

TEST_F(GeneralsDialog, ClosingTheDialogFromTheReinforcementPageLeavesOtherDialogsUsable) {
    enter("one.kind, one.leads = Vanguard, Vanguard");
    tap("Reinforce");
    tap(CloseDialog);
    open("CCTrainDialog");
    tap("Show");
    expect({"Show to"});
}

TEST_F(GeneralsDialog, TheLimitOfGeneralsCanBeRaisedTwiceWithGold) {
    GlobelValue::charInfo.prestige = 640000;
    GlobelValue::charInfo.extraGenerals = 0;
    enter("player.mostGenerals = 0");
    const auto scrollToTheEnd = [this] {
        stage.touchDown({70, 100});
        stage.touchMove({70, 2000});
        stage.touchUp({70, 2000});
        stage.run(2);
    };
    scrollToTheEnd();
    tap(MoreGenerals);
    expect({"This takes a prestige of 1,000,000"});
    tap("OK");
    GlobelValue::charInfo.prestige = 1000000;
    const uint32_t gold = std::exchange(GlobelValue::charInfo.gold, 999);
    scrollToTheEnd();
    tap(MoreGenerals);
    tap("OK");
    expect({"You do not have enough gold"});
    tap("OK");
    GlobelValue::charInfo.gold = gold;
    for (const int most : {20, 40}) {
        scrollToTheEnd();
        tap(MoreGenerals);
        tap("OK");
        expect({"You may lead more generals now"});
        EXPECT_EQ(GlobelValue::charInfo.extraGenerals, most);
        tap("OK");
    }
    scrollToTheEnd();
    EXPECT_FALSE(stage.shows(MoreGenerals));
}

TEST_F(GeneralsDialog, TheMainGeneralIsStillMarkedWhenTheLimitOfGeneralsRises) {
    GlobelValue::charInfo.prestige = 1000000;
    GlobelValue::charInfo.extraGenerals = 0;
    // With so few generals, the plus below them is visible at once.
    enter("player.mostGenerals = 0 player.generals = { player.generals[1], [one.id] = one }");
    expect({"1st"});
    tap(MoreGenerals);
    tap("OK");
    expect({"You may lead more generals now", "1st"});
}

TEST_F(GeneralsDialog, SoldiersAdvanceByOneRankEvenIfTheDialogIsClosedBeforeTheReply) {
    enter();
    stage.tap("Advance");
    stage.tap(CloseDialog);
    stage.settle();
    EXPECT_EQ(general().soldierType1, Spearmen);
    EXPECT_EQ(general().transferCount, 1);
}

TEST_F(GeneralsDialog, SoldiersOfANewRankAreShownEvenIfTheDialogIsReopenedBeforeTheReply) {
    enter();
    stage.moveServer(1);
    stage.tap("Advance");
    stage.run(0.2f);
    stage.tap(CloseDialog);
    open("CCGeneralDialog");
    stage.settle();
    expect({"Guards"});
}

TEST_F(GeneralsDialog, AdvancingSoldiersRaisesTheFightForceEvenIfTheDialogIsClosedAtOnce) {
    enter(
        "one.level = 80 player.formations[1].places[2] = one.id "
        "received(player.link, u32(C_2_S_FORMATION_INFO)) sendForce()");
    for (const char* button : {"Advance", "Reborn"}) {
        stage.tap(button);
        tap(CloseDialog);
        EXPECT_EQ(std::to_string(CCDataTools::resetFormationPower()), stage.atServer("playerForce()")) << button;
        open("CCGeneralDialog");
    }
}

TEST_F(GeneralsDialog, TheSelectedSoldiersStaySelectedWhenALateReplyArrives) {
    for (const char* button : {"Advance", "Reborn"}) {
        enter("one.level = 80");
        stage.moveServer(0.5);
        stage.tap(button);
        stage.run(0.2f);
        stage.tap("Spearmen");
        stage.run(0.5f);
        tap("Lead them");
        EXPECT_EQ(general().battleSoldierType, general().soldierType2) << button;
        tap(CloseDialog);
    }
}

TEST_F(GeneralsDialog, AdvancingSoldiersMustBeConfirmedAgainIfThePriceHasRisen) {
    enter("one.kind, one.second, one.leads, one.level = Spearmen, Spearmen, Spearmen, 60");
    stage.moveServer(0.5);
    stage.tap("Advance");
    stage.run(0.4f);
    stage.tap("OK");
    stage.run(0.35f);
    stage.tap("Advance");
    expect({"It takes a military order."});
    stage.run(0.4f);
    tap("OK");
    EXPECT_EQ(general().soldierType1, Guards);
    expect({"It takes five military orders."});
}

TEST_F(GeneralsDialog, SoldiersOfANewRankAreShownEvenIfTheReplyIsLost) {
    enter("one.kind, one.second, one.leads = Spearmen, Spearmen, Spearmen");
    // The server gives the general guards, but its reply gets lost.
    stage.server(
        "on(C_2_S_TRANSFER_SOLDIER, function(message)"
        " local one, guards = player.generals[message:u32()], 3 one.kind, one.second, one.leads = guards, guards, "
        "guards end)");
    stage.tap("Advance");
    stage.run(0.4f);
    stage.tap("OK");
    stage.run(Timeout);
    expect({"Guards of level 3."});
    tap("Advance");
    expect({"It takes five military orders."});
}

TEST_F(GeneralsDialog, TheRebuildDialogShowsSoldiersOfANewRankEvenIfTheReplyIsLate) {
    enter();
    stage.moveServer(1);
    stage.tap("Advance");
    stage.run(0.4f);
    tap("Rebuild");
    expect({"Guards"});
}

TEST_F(GeneralsDialog, ADoubleTapOnTheRebornButtonReincarnatesTheGeneralOnce) {
    enter("one.level = 80");
    stage.tap("Reborn");
    stage.run(0.2f);
    tap("Reborn");
    EXPECT_EQ(general().reincarnationCount, 1);
    EXPECT_FALSE(stage.shows("His level is not high enough to start anew"));
}

}  // namespace
