#include <algorithm>

#include "config/CCGameEntityManager.h"
#include "engine/Clock.h"
#include "features/campaign_battles/CCArmyDialog.h"
#include "net/messages/battles.h"
#include "net/messages/character.h"
#include "net/messages/city.h"
#include "net/messages/city_life.h"
#include "net/messages/generals.h"
#include "net/messages/walkthroughs.h"
#include "state/battles.h"
#include "state/campaign.h"
#include "state/GlobelValue.h"
#include "state/Reward.h"
#include "support/PlayerTest.h"
#include "ui/Widgets.h"
#include "web/CCReourceManager.h"

namespace {

using namespace Protocol;
namespace G = GlobelValue;

struct ArmyDialog : PlayerTest {
    enum Status { Beaten = 2, Open, Locked };  // `Open`: the player can attack the army, but hasn't beaten it yet
    // Most tests would also work with another army of the same kind.
    enum Army { RoadGuards = 1, PalisadeGuards, SupplyCamp, HillWatch, FortBandits };  // in the first campaign
    enum HardArmy { NightWatch = 1, Stables };                                         // in its hard version
    static constexpr int FirstCampaign = 1, HardVersion = 10001;
    void open(Army army, Status status) { openIn(FirstCampaign, army, status); }
    void open(HardArmy army) { openIn(HardVersion, army, Beaten, CCArmyDialog::Hard); }
    void openIn(int campaign, int army, Status status, CCArmyDialog::Mode mode = CCArmyDialog::Normal) {
        G::army = CCGameEntityManager::getCampaignMap(campaign).object(army);
        G::army.overwrite("passStatus", std::to_string(status));
        skipPause();
        addToScene(make<CCArmyDialog>(campaign, mode, CCXMLData()));
        stage.run(0.3f);
    }
    // After a battle, the game starts no other for about two seconds.
    static constexpr float Pause = 2;
    static void skipPause() { CCReourceManager::s_waitBattleTime = Pause; }
    // From now on, the game shows the results of battles as texts, except for the first battle against an army.
    static void switchReplaysOff() { G::isSeeReport = false; }
    // Lets the player's generals rest for some seconds after a battle.
    static void startCoolDown(int seconds) { G::charTimeInfo[Packet_S2C_CharTimeInfo::Battle].start(seconds); }
    // Scripts for the server. They set how many of the five attacks on this army the player has used, and how often he
    // has reset them today. A reset allows him five attacks again.
    static std::string attacksUsed(auto army, int times) {
        return "player.attacks" + keyOf(army) + " = " + std::to_string(times) + " ";
    }
    static std::string resetsToday(auto army, int times) {
        return "player.resets" + keyOf(army) + " = " + std::to_string(times) + " ";
    }
    static std::string keyOf(Army army) { return "['1/" + std::to_string(army) + "']"; }
    static std::string keyOf(HardArmy army) { return "['10001/" + std::to_string(army) + "']"; }
    static constexpr const char* DropAllRewards = "math.random = function() return 0 end";  // also the random ones
    // The merit for a victory. The tables promise 24 and 90. But these armies are far below the player's level, so they
    // only bring three quarters.
    static constexpr uint32_t PalisadeMerit = 24 * 3 / 4, NightWatchMerit = 90 * 3 / 4;
    bool hasAttacked() { return stage.hasSent<Packet_C2S_RequestBattle_PVE>(); }
    void leaveReplay() {
        stage.run(1);  // until the pictures are loaded
        tap("Result");
        stage.run(1);
        tap("Leave");
    }

    // Results of an attack
    static constexpr int32_t Lost = 4;
    static std::string sendsResult(const Packet_S2C_BattleDropedInfo& result) {
        return sends(S_2_C_BATTLE_DROPED_INFO, result);
    }
    const std::string sendsBeamAndScrolls = sendsResult({.outcome = Packet_S2C_BattleDropedInfo::Won,
                                                         .merit = 40,
                                                         .materialId = 1,
                                                         .skillCardId = 2,
                                                         .skillCardCount = 5});
    const std::string sendsDefeat = sendsResult({.outcome = Lost});
    static constexpr const char* SendsDefeatWithReport =  // the report is needed to watch the battle
        "sendBattle(false, battleReport(me(), 'Bandits', false, { campaign = 1 }))";
};

TEST_F(ArmyDialog, ShowsTheNameAndTheRewardsOfTheArmy) {
    open(PalisadeGuards, Open);
    expect({"Guards of the palisade", "You have beaten the others? Then show me how."});  // its name and its greeting
    const std::string merit = std::to_string(PalisadeMerit);
    expect({merit.c_str(), "Leather coat", "Common"});  // "Common" is the chance of the coat
}

TEST_F(ArmyDialog, ShowsTheMaterialThatTheArmyMayDrop) {
    open(SupplyCamp, Open);
    expect({"Oak beam", "Common"});  // The chance is 0.5. A better one would have another name.
}

TEST_F(ArmyDialog, ShowsHowManyMaterialsAHardArmyDrops) {
    open(NightWatch);
    expect({"May drop", "Oak beam", "Amount", "20"});
}

TEST_F(ArmyDialog, ShowsTheSoulsThatStrengthenAnEliteArmy) {
    const auto map = CCGameEntityManager::getEliteMap(1);
    G::army = map.object(1);
    addToScene(make<CCArmyDialog>(FirstCampaign, CCArmyDialog::Elite, map.troop(1)));
    expect({"Dragon", "+8%", "Rosefinch", "+120", "Tiger", "+90", "Basalt", "-5%"});
}

TEST_F(ArmyDialog, ATapOnTheDrumExplainsTheBonusInThisCampaign) {
    open(PalisadeGuards, Open);
    const char* const drum = "Image/ResType/drum_01.png";
    tap(drum);
    expect({"The drums of the fort: your troops strike harder."});
}

TEST_F(ArmyDialog, TheStrategiesButtonShowsHowOthersHaveBeatenThisArmy) {
    open(HillWatch, Open);
    tap("Strategies");
    expect({"CCStrategyDialog"});
    EXPECT_FALSE(stage.shows("CCArmyDialog"));
    EXPECT_EQ(stage.lastSent<Packet_C2S_LookUpInstanceNpcGuide>().armyId, uint32_t(HillWatch));
}

TEST_F(ArmyDialog, AVictoryMessageNamesTheMeritAndTheDroppedItem) {
    switchReplaysOff();
    open(PalisadeGuards, Beaten);
    stage.server(DropAllRewards);
    const uint32_t merit = G::charInfo.merit;
    tap("Attack");
    EXPECT_EQ(G::charInfo.merit, merit + PalisadeMerit);
    expect({("Victory! Merit +" + std::to_string(PalisadeMerit) + ", your reward is ").c_str(), "[Leather coat]"});
}

TEST_F(ArmyDialog, AVictoryOverAHardArmyShowsTheMeritEvenIfThereAreOtherRewards) {
    switchReplaysOff();
    open(NightWatch);
    stage.server(DropAllRewards);
    const uint32_t merit = G::charInfo.merit;
    tap("Attack");
    EXPECT_EQ(G::charInfo.merit, merit + NightWatchMerit);
    expect({("Victory! Merit +" + std::to_string(NightWatchMerit)).c_str()});
    EXPECT_FALSE(stage.shows("CCArmyDialog"));
}

TEST_F(ArmyDialog, ANewDayBringsNewAttacksEvenIfTheDialogStaysOpen) {
    stage.server(attacksUsed(NightWatch, 5));
    open(NightWatch);
    expect({"0/5", "Reset"});
    Clock::advance(20 * 3600);  // from 9:00 to 5:00. The new day begins at 4:00.
    stage.settle();
    expect({"5/5", "Attack"});
    EXPECT_FALSE(stage.shows("Reset"));
}

// Checks the sample server, on which other tests rely.
TEST_F(ArmyDialog, TheDoubleSpoilsEventDoublesTheMeritForAHardArmy) {
    stage.server("eventRuns = function(event) return event == Activity.DoubleSpoils end");
    open(NightWatch);
    const uint32_t merit = G::charInfo.merit;
    tap("Attack");
    EXPECT_EQ(G::charInfo.merit, merit + 2 * NightWatchMerit);
}

TEST_F(ArmyDialog, TheAttackButtonOpensTheReplayOfTheBattle) {
    G::charInfo.orders = 1;  // as many as a battle costs
    open(HillWatch, Open);
    tap("Attack");
    const auto request = stage.lastSent<Packet_C2S_RequestBattle_PVE>();
    EXPECT_EQ(request.armyId, uint32_t(HillWatch));
    EXPECT_EQ(request.showsBattle, 1);
    EXPECT_TRUE(stage.shows("CCPersonerBattleScene"));
}

TEST_F(ArmyDialog, TheReplayOfTheFirstBattleAgainstAnArmyCannotBeSkipped) {
    const char* const skipButton = "Result";
    for (const Status status : {Open, Beaten}) {
        open(HillWatch, status);
        tap("Attack");
        stage.run(1);
        EXPECT_EQ(stage.shows(skipButton), status == Beaten);
        CCDirector::shared().popScene();  // closes the replay
        stage.run(0.3f);
        EXPECT_FALSE(stage.shows("CCArmyDialog"));
    }
}

// The game remembers that the result of the attack has arrived. The lobby waits for a result, too, and must not mistake
// the earlier one for that of its own battle.
TEST_F(ArmyDialog, TheTeamLobbyStaysOpenEvenIfAnEarlierAttackHasJustEnded) {
    stage.moveServer(0.5);
    open(HillWatch, Open);
    stage.tap("Attack");
    EXPECT_TRUE(hasAttacked());
    stage.tap(CloseDialog);
    constexpr int secondCampaign = 2, ropeBridge = 2;  // only teams can attack this army
    openIn(secondCampaign, ropeBridge, Open);
    stage.settle();        // the result of the attack arrives
    stage.tap("Attack");   // opens the lobby
    stage.run(3);          // a replay would open in this time
    expect({"New team"});  // a button of the lobby
}

TEST_F(ArmyDialog, AnAttackCanBeRepeatedIfTheServerDoesNotReply) {
    open(HillWatch, Open);
    stage.server("unanswered(C_2_S_REQUEST_BATTLE_PVE)");
    tap("Attack");
    tap("Attack");  // is ignored, because the game still waits for the reply
    stage.run(Timeout);
    tap("Attack");
    EXPECT_EQ(stage.timesSent<Packet_C2S_RequestBattle_PVE>(), 2);
}

TEST_F(ArmyDialog, ALateResultDoesNotCloseTheDialogOfAnotherArmy) {
    switchReplaysOff();
    stage.moveServer(2);  // so the first result arrives one second after the second attack
    open(RoadGuards, Beaten);
    stage.tap("Attack");
    stage.run(1);
    stage.tap(CloseDialog);
    open(PalisadeGuards, Beaten);
    stage.tap("Attack");
    stage.run(1);
    ASSERT_FALSE(G::battleDropedInfo.empty());  // the result of the first attack has arrived
    EXPECT_TRUE(stage.shows("CCArmyDialog"));
    stage.settle();  // the result of the second attack arrives
    EXPECT_FALSE(stage.shows("CCArmyDialog"));
}

TEST_F(ArmyDialog, AVictoryIsShownAsTextIfThePlayerSwitchesReplaysOff) {
    open(RoadGuards, Beaten);
    tap(CheckBox);  // switches them off
    expect({Tick});
    stage.server(on(C_2_S_REQUEST_BATTLE_PVE, sendsBeamAndScrolls));
    tap("Attack");
    EXPECT_FALSE(stage.shows("CCArmyDialog"));  // closes after each attack
    expect({"[Oak beam]", "[River scroll*5]"});
}

TEST_F(ArmyDialog, ADefeatIsShownAsTextIfReplaysAreSwitchedOff) {
    switchReplaysOff();
    open(RoadGuards, Beaten);
    expect({"No replay", Tick});
    stage.server(on(C_2_S_REQUEST_BATTLE_PVE, sendsDefeat));
    tap("Attack");
    expect({"Road guards has beaten you back."});
}

TEST_F(ArmyDialog, AVictoryMessageNamesTheKindOfARewardIfTheServerDoesNotNameTheItem) {
    switchReplaysOff();
    open(RoadGuards, Beaten);
    stage.server(on(C_2_S_REQUEST_BATTLE_PVE,
                    sendsResult({.outcome = Packet_S2C_BattleDropedInfo::Won, .rewardType = Reward::Item})));
    tap("Attack");
    expect({"[Items]"});
}

TEST_F(ArmyDialog, AVictoryMessageDoesNotMentionAnEarlierDefeatThatArrivedLate) {
    switchReplaysOff();
    stage.server(on(C_2_S_REQUEST_BATTLE_PVE, sendsDefeat));
    open(RoadGuards, Beaten);
    stage.moveServer(1);
    stage.tap("Attack");
    stage.run(0.2f);
    stage.tap(CloseDialog);
    stage.settle();  // the result of the defeat arrives, but no dialog shows it

    stage.moveServer(Distance);
    stage.server(on(C_2_S_REQUEST_BATTLE_PVE, sendsBeamAndScrolls));
    open(HillWatch, Beaten);
    tap("Attack");
    expect({"[Oak beam]"});
    for (const std::string& text : stage.texts()) EXPECT_FALSE(text.ends_with("has beaten you back.")) << text;
}

TEST_F(ArmyDialog, ADefeatCanBeWatchedEvenIfReplaysAreSwitchedOff) {
    switchReplaysOff();
    stage.server(on(C_2_S_REQUEST_BATTLE_PVE, SendsDefeatWithReport));
    open(HillWatch, Open);
    tap("Attack");
    expect({"You have lost against [Bandits].\nWatch the battle?"});  // the name comes from the report
    tap("OK");
    expect({"CCPersonerBattleScene"});
    leaveReplay();
    expect({"CCBattleFailedGuide"});  // recommends ways to become stronger
}

TEST_F(ArmyDialog, AfterTheReplayOfADefeatAGuideRecommendsWaysToBecomeStronger) {
    stage.server(on(C_2_S_REQUEST_BATTLE_PVE, SendsDefeatWithReport));
    open(HillWatch, Beaten);
    tap("Attack");
    leaveReplay();
    expect({"CCBattleFailedGuide"});
}

TEST_F(ArmyDialog, ThePlayerCanAttackAgainIfHeDoesNotWatchHisDefeat) {
    switchReplaysOff();
    stage.server(on(C_2_S_REQUEST_BATTLE_PVE, SendsDefeatWithReport));
    open(HillWatch, Open);
    tap("Attack");
    tap("Cancel");  // when the game asks whether he wants to watch the battle
    EXPECT_FALSE(stage.shows("CCProgress"));
    skipPause();
    tap("Attack");
    EXPECT_EQ(stage.timesSent<Packet_C2S_RequestBattle_PVE>(), 2);
}

TEST_F(ArmyDialog, AfterADefeatTheDialogOfAHardArmyShowsOneAttackLess) {
    switchReplaysOff();
    stage.server(attacksUsed(NightWatch, 4) +
                 on(C_2_S_REQUEST_BATTLE_HARD_PVE, attacksUsed(NightWatch, 5) + SendsDefeatWithReport));
    open(NightWatch);
    expect({"1/5"});
    tap("Attack");
    tap("Cancel");  // the message about the defeat still offers a replay
    expect({"0/5", "Reset"});
}

TEST_F(ArmyDialog, ARefusedAttackCanBeRepeatedAfterAFewSeconds) {
    constexpr uint8_t noGeneral = 1;
    stage.server(on(C_2_S_REQUEST_BATTLE_PVE, sends(S_2_C_BATTLE_FAILED, Packet_S2C_BattleFaield{noGeneral})));
    open(HillWatch, Open);
    tap("Attack");
    expect({"No general is in your formation."});
    tap("OK");
    stage.sent.clear();
    tap("Attack");  // too early
    EXPECT_FALSE(hasAttacked());
    stage.run(Pause);
    tap("Attack");
    EXPECT_TRUE(hasAttacked());
}

TEST_F(ArmyDialog, AnAttackDuringTheCoolDownCostsOneGoldPerMinuteLeft) {
    startCoolDown(120);
    G::charInfo.gold = 2;
    open(HillWatch, Open);
    tap("Attack");
    expect({"Your generals still rest.", "2 gold"});
    EXPECT_FALSE(stage.hasSent<Packet_C2S_DeleteCDTime>());
    tap("OK");
    EXPECT_EQ(stage.lastSent<Packet_C2S_DeleteCDTime>().kind, Packet_C2S_DeleteCDTime::Battle);
    EXPECT_TRUE(hasAttacked());
}

TEST_F(ArmyDialog, AnAttackWithoutAMilitaryOrderStartsAfterThePlayerHasBoughtOne) {
    stage.server("changesLast = true");  // the bought order arrives after the reply
    G::charInfo.orders = 0;
    open(HillWatch, Open);
    tap("Attack");
    expect({"You have too few military orders."});
    EXPECT_FALSE(stage.hasSent<Packet_C2S_BuyMilitryOrders>());
    EXPECT_FALSE(hasAttacked());
    tap("OK");
    EXPECT_TRUE(stage.hasSent<Packet_C2S_BuyMilitryOrders>());
    EXPECT_TRUE(hasAttacked());
}

TEST_F(ArmyDialog, TheSecondMilitaryOrderOfTheDayCosts50Gold) {
    G::charInfo.orders = 0;
    G::charInfo.ordersBought = 1;  // the first one was free
    open(HillWatch, Open);
    tap("Attack");
    expect({"You have too few military orders.", "50 gold"});
    G::charInfo.gold = 49;
    tap("OK");
    expect({"You have too little gold."});
    EXPECT_FALSE(stage.hasSent<Packet_C2S_BuyMilitryOrders>());
    tap("OK");
    G::charInfo.gold = 50;
    tap("Attack"), tap("OK");
    EXPECT_TRUE(stage.hasSent<Packet_C2S_BuyMilitryOrders>());
}

TEST_F(ArmyDialog, ADoubleTapThatEndsTheCoolDownDoesNotBuyAMilitaryOrder) {
    startCoolDown(120);
    G::charInfo.orders = 0;
    open(HillWatch, Open);
    tap("Attack");
    expect({"Your generals still rest."});
    stage.tap("OK");
    tap("OK");  // must not answer the next question
    expect({"You have too few military orders."});
    EXPECT_FALSE(stage.hasSent<Packet_C2S_BuyMilitryOrders>());
}

TEST_F(ArmyDialog, AnAttackIsFreeIfTheCoolDownEndsBeforeThePlayerConfirms) {
    startCoolDown(2);
    open(HillWatch, Open);
    tap("Attack");
    expect({"Your generals still rest."});
    stage.run(3);
    tap("OK");
    EXPECT_FALSE(stage.hasSent<Packet_C2S_DeleteCDTime>());
    EXPECT_TRUE(hasAttacked());
}

TEST_F(ArmyDialog, AsksAgainIfTheMilitaryOrderIsNoLongerFreeWhenThePlayerConfirms) {
    G::charInfo.orders = 0;
    open(HillWatch, Open);
    tap("Attack");
    expect({"0 gold"});                                                         // the first order of the day is free
    arrives(sends(S_2_C_BUY_MILITYORDER_RES, Packet_S2C_BuyMilityOrderRes{}));  // the reply to an earlier purchase
    tap("OK");
    expect({"50 gold"});
    EXPECT_FALSE(stage.hasSent<Packet_C2S_BuyMilitryOrders>());
}

TEST_F(ArmyDialog, AnAttackDuringTheCoolDownStartsWithoutAskingIfConfirmationsAreOff) {
    startCoolDown(120);
    dontAskAgain(CostNotice::BattleCoolDown);
    open(HillWatch, Open);
    tap("Attack");
    EXPECT_TRUE(hasAttacked());
}

TEST_F(ArmyDialog, APlayerWithTooLittleGoldCannotAttackDuringTheCoolDown) {
    startCoolDown(120);  // the attack would cost 2 gold
    dontAskAgain(CostNotice::BattleCoolDown);
    G::charInfo.gold = 1;
    open(HillWatch, Open);
    tap("Attack");
    expect({"You have too little gold."});
    EXPECT_FALSE(hasAttacked());
}

TEST_F(ArmyDialog, AnAttackStartsBeforeTheAutomaticallyBoughtMilitaryOrderArrives) {
    stage.server("unanswered(C_2_S_BUY_MILITARY_ORDERS)");
    G::charInfo.orders = 0;
    dontAskAgain(CostNotice::MilitaryOrder);
    open(HillWatch, Open);
    tap("Attack");
    EXPECT_TRUE(stage.hasSent<Packet_C2S_BuyMilitryOrders>());
    EXPECT_TRUE(hasAttacked());
}

TEST_F(ArmyDialog, TheFourthResetOfTheDailyAttacksNeedsVipLevel3) {
    stage.server(attacksUsed(Stables, 5) + resetsToday(Stables, 3));
    G::charInfo.vipLevel = 2;
    open(Stables);
    tap("Reset");
    tap("OK");
    expect({"VIP level 3 allows one more reset today."});
    EXPECT_FALSE(stage.hasSent<Packet_C2S_LookUpInstanceNpcReset>());
    G::charInfo.vipLevel = 3;
    tap("Reset");
    tap("OK");
    EXPECT_TRUE(stage.hasSent<Packet_C2S_LookUpInstanceNpcReset>());
}

TEST_F(ArmyDialog, AResetOfTheDailyAttacksCosts20Gold) {
    stage.server(attacksUsed(Stables, 5));
    G::charInfo.gold = 19;
    open(Stables);
    tap("Reset");
    expect({"20 gold"});
    tap("OK");
    expect({"You have too little gold for new attacks."});
    EXPECT_FALSE(stage.hasSent<Packet_C2S_LookUpInstanceNpcReset>());
    tap("OK");
    G::charInfo.gold = 20;
    tap("Reset"), tap("OK");
    EXPECT_TRUE(stage.hasSent<Packet_C2S_LookUpInstanceNpcReset>());
}

TEST_F(ArmyDialog, WarnsBeforeAnAttackWithoutSoldiers) {
    G::charInfo.soldiers = 0;
    open(HillWatch, Open);
    tap("Attack");
    expect({"You have no soldiers. Attack all the same?"});
    tap("Cancel");
    expect({"CCDraftDialog"});  // where the player can get some
    tap(CloseDialog);
    EXPECT_FALSE(hasAttacked());
    tap("Attack"), tap("OK");
    EXPECT_TRUE(hasAttacked());
}

TEST_F(ArmyDialog, ASweepWithoutSoldiersBecomesASingleAttackIfThePlayerIgnoresTheWarning) {
    G::charInfo.soldiers = 0;
    open(Stables);
    tap("Sweep");
    expect({"You have no soldiers. Attack all the same?"});
    tap("OK");
    EXPECT_EQ(stage.lastSent<Packet_C2S_RequestBattleHard_PVE>().isSweep, 0);
}

TEST_F(ArmyDialog, AfterTheWarningAboutSoldiersAnotherWarnsAboutMissingEquipment) {
    G::charInfo.soldiers = 0;
    G::buildings[0]->level = 60;  // at lower levels, the game doesn't warn about missing equipment
    open(HillWatch, Open);
    tap("Attack");
    expect({"You have no soldiers. Attack all the same?"});
    tap("OK");
    expect({"Equip the bare general first? (Cancel: fight)"});
    EXPECT_FALSE(hasAttacked());
    tap("Cancel");
    EXPECT_TRUE(hasAttacked());
}

TEST_F(ArmyDialog, ThePlayerCanEquipABareGeneralInsteadOfAttacking) {
    G::buildings[0]->level = 60;  // at lower levels, the game doesn't warn about missing equipment
    open(HillWatch, Open);
    tap("Attack");
    expect({"Equip the bare general first? (Cancel: fight)"});
    tap("OK");
    expect({"CCEquipmentDialog"});
    EXPECT_FALSE(stage.shows("CCArmyDialog"));
    EXPECT_FALSE(hasAttacked());
}

TEST_F(ArmyDialog, AnExtraAttackCosts8GoldAfterOneResetOfTheDailyAttacks) {
    stage.server(attacksUsed(SupplyCamp, 5) + resetsToday(SupplyCamp, 1));
    open(SupplyCamp, Beaten);
    expect({"0/5"});
    tap("Attack");  // is ignored, because no ordinary attack is left
    EXPECT_FALSE(hasAttacked());
    tap("Extra attack");
    expect({"8 gold"});
    G::charInfo.gold = 7;
    tap("OK");
    EXPECT_FALSE(hasAttacked());
    tap("OK");  // closes the refusal
    G::charInfo.gold = 8;
    tap("Extra attack"), tap("OK");
    EXPECT_FALSE(stage.lastSent<Packet_C2S_RequestBattle_PVE>().isOrdinary);  // but an extra attack
}

TEST_F(ArmyDialog, TheSweepButtonUsesUpAllDailyAttacksOnAHardArmy) {
    stage.server(attacksUsed(Stables, 3));
    open(Stables);
    expect({"2/5"});
    tap("Sweep");
    stage.run(4);  // an attack takes about two seconds
    EXPECT_EQ(stage.timesSent<Packet_C2S_RequestBattleHard_PVE>(), 2);
    EXPECT_EQ(stage.lastSent<Packet_C2S_RequestBattleHard_PVE>().isSweep, 1);
    expect({"0/5", "Reset"});
    EXPECT_FALSE(stage.shows("Attack"));
    EXPECT_FALSE(stage.shows("Sweep"));
}

// The server answers slowly, so the player can still tap "Sweep" during an attack.
TEST_F(ArmyDialog, TheSweepButtonIsIgnoredWhileAnAttackAwaitsItsReply) {
    open(Stables);
    stage.moveServer(1);
    stage.tap("Attack");
    stage.run(0.2f);
    stage.tap("Sweep");
    stage.run(0.2f);
    EXPECT_EQ(stage.timesSent<Packet_C2S_RequestBattleHard_PVE>(), 1);  // a sweep would send this message, too
    stage.settle();
    expect({"CCPersonerBattleScene"});  // the replay of the attack. A sweep has none.
}

// After the reset, the button "Attack" appears where "Reset" was. The second tap of a double tap must not press it.
TEST_F(ArmyDialog, ADoubleTapOnTheResetButtonDoesNotStartAnAttack) {
    stage.server(attacksUsed(Stables, 5));
    dontAskAgain(CostNotice::AttackReset);
    open(Stables);
    stage.tap("Reset");
    stage.run(0.2f);
    expect({"5/5"});
    stage.tap("Attack");
    EXPECT_FALSE(stage.hasSent<Packet_C2S_RequestBattleHard_PVE>());
    stage.run(0.6f);  // too long for a double tap
    stage.tap("Attack");
    EXPECT_TRUE(stage.hasSent<Packet_C2S_RequestBattleHard_PVE>());
}

TEST_F(ArmyDialog, ASweepEndsAfterADefeat) {
    stage.server(on(C_2_S_REQUEST_BATTLE_HARD_PVE, sendsDefeat));
    open(Stables);
    tap("Sweep");
    EXPECT_FALSE(stage.shows("CCArmyDialog"));  // only stays open while a sweep goes on
    expect({"The stables has beaten you back."});
    stage.run(3);  // after a victory, the next attack would follow in this time
    EXPECT_EQ(stage.timesSent<Packet_C2S_RequestBattleHard_PVE>(), 1);
}

TEST_F(ArmyDialog, TheSweepButtonWorksAgainIfTheServerDoesNotReply) {
    stage.server("unanswered(C_2_S_REQUEST_BATTLE_HARD_PVE)");
    open(Stables);
    tap("Sweep");
    stage.run(Timeout);
    tap("Sweep");
    EXPECT_EQ(stage.timesSent<Packet_C2S_RequestBattleHard_PVE>(), 2);
}

TEST_F(ArmyDialog, ASweepShowsTheRewardsOfABattleBeforeTheNextBegins) {
    stage.server(DropAllRewards);
    open(NightWatch);
    stage.tap("Sweep");
    stage.run(1.2f);  // the first battle is over, but the second hasn't begun
    EXPECT_EQ(std::ranges::count(stage.texts(), "[Oak beam]"), 1);  // each victory over this army brings one
}

TEST_F(ArmyDialog, ASweepShowsAResultThatArrivesBetweenTwoBattlesAndGoesOn) {
    open(NightWatch);
    stage.tap("Sweep");
    stage.run(1.2f);                    // the first battle is over, but the second hasn't begun
    stage.server(sendsBeamAndScrolls);  // a further result
    stage.run(1);
    expect({"[River scroll*5]"});
    EXPECT_EQ(stage.timesSent<Packet_C2S_RequestBattleHard_PVE>(), 1);
    stage.run(1.5f);  // until the second battle
    EXPECT_EQ(stage.timesSent<Packet_C2S_RequestBattleHard_PVE>(), 2);
}

TEST_F(ArmyDialog, AnArmyCanBeAttackedEvenIfItsAttackLimitNeverArrives) {
    stage.server("unanswered(C_2_S_LOOKUP_INSTANCE_NPC_INFO)");
    open(SupplyCamp, Beaten);
    tap("Attack");  // is ignored, because the game still waits for the limit
    EXPECT_FALSE(hasAttacked());
    stage.run(Timeout);
    tap("Attack");
    EXPECT_TRUE(hasAttacked());
}

TEST_F(ArmyDialog, ASecondTapOnTheResetButtonDoesNotPayAgain) {
    stage.server(attacksUsed(Stables, 5));
    open(Stables);
    const uint32_t gold = G::charInfo.gold;
    stage.moveServer(0.7);
    stage.tap("Reset");
    stage.run(0.4f);
    stage.tap("OK");  // pays
    stage.run(0.4f);
    stage.tap("Reset");
    stage.run(0.2f);
    EXPECT_FALSE(stage.shows("CCOKDialog"));  // the question isn't asked again
    stage.settle();
    EXPECT_EQ(G::charInfo.gold, gold - 20);  // the price of one reset
    expect({"5/5"});
}

TEST_F(ArmyDialog, ASecondTapOnTheResetButtonIsIgnoredUntilTheNewAttacksArrive) {
    const std::string sendsOldNumber = sends(S_2_C_INSTANCE_NPCINFO, Packet_S2C_InstanceNpcInfp{.attacksLeft = 0}),
                      sendsNewNumber =
                          sends(S_2_C_INSTANCE_NPCINFO, Packet_S2C_InstanceNpcInfp{.attacksLeft = 5, .resetCount = 1});
    stage.server(attacksUsed(Stables, 5) + on(C_2_S_LOOKUP_INSTANCE_NPC_RESET,
                                              sendsOldNumber + " after(0.5, function() " + sendsNewNumber + " end)"));
    dontAskAgain(CostNotice::AttackReset);
    open(Stables);
    stage.tap("Reset");
    stage.run(0.4f);  // the old number arrives
    stage.tap("Reset");
    stage.run(0.9f);
    EXPECT_EQ(stage.timesSent<Packet_C2S_LookUpInstanceNpcReset>(), 1);
    expect({"5/5", "Attack"});
}

// A battle against a hard army costs three orders, and the game buys one at a time.
TEST_F(ArmyDialog, NoAttackStartsIfBuyingOneMilitaryOrderIsNotEnough) {
    dontAskAgain(CostNotice::MilitaryOrder);
    G::charInfo.orders = 1;
    open(Stables);
    tap("Attack");
    EXPECT_TRUE(stage.hasSent<Packet_C2S_BuyMilitryOrders>());
    expect({"You have one more military order."});
    EXPECT_FALSE(stage.hasSent<Packet_C2S_RequestBattleHard_PVE>());
}

TEST_F(ArmyDialog, AnAttackOnAHardArmyStartsAfterBuyingTheThirdMilitaryOrder) {
    dontAskAgain(CostNotice::MilitaryOrder);
    G::charInfo.orders = 2;  // a battle against a hard army costs three
    open(Stables);
    tap("Attack");
    EXPECT_TRUE(stage.hasSent<Packet_C2S_BuyMilitryOrders>());
    EXPECT_TRUE(stage.hasSent<Packet_C2S_RequestBattleHard_PVE>());
}

TEST_F(ArmyDialog, ASweepAsksBeforeItBuysMilitaryOrdersIfTwoAreMissing) {
    dontAskAgain(CostNotice::MilitaryOrder);        // only has an effect if a single order is missing
    arrives("player.orders = 3 + 1 sendStocks()");  // each battle costs three, so one is left after the first
    open(Stables);
    tap("Sweep");
    stage.run(3);                                          // until the second battle would begin
    expect({"4/5", "You have too few military orders."});  // only the first of five battles has taken place
    EXPECT_FALSE(stage.hasSent<Packet_C2S_BuyMilitryOrders>());
}

TEST_F(ArmyDialog, AnArmyThatIsNotYetUnlockedCannotBeAttacked) {
    open(FortBandits, Locked);
    tap("Attack");
    EXPECT_FALSE(hasAttacked());
}

TEST_F(ArmyDialog, NoMilitaryOrderIsBoughtIfAnEarlierPurchaseArrivesBeforeThePlayerConfirms) {
    G::charInfo.orders = 0;
    open(HillWatch, Open);
    tap("Attack");
    expect({"You have too few military orders."});
    arrives(sends(S_2_C_BUY_MILITYORDER_RES, Packet_S2C_BuyMilityOrderRes{}) + " player.orders = 1 sendStocks()");
    tap("OK");
    EXPECT_FALSE(stage.shows("CCOKDialog"));  // no other question follows
    EXPECT_FALSE(stage.hasSent<Packet_C2S_BuyMilitryOrders>());
    EXPECT_TRUE(hasAttacked());
}

TEST_F(ArmyDialog, NoMilitaryOrderIsBoughtIfFreeOnesArriveBeforeThePlayerConfirms) {
    G::charInfo.orders = 0;
    open(HillWatch, Open);
    tap("Attack");
    expect({"You have too few military orders."});
    arrives("player.orders = 20 sendStocks()");
    tap("OK");
    EXPECT_FALSE(stage.hasSent<Packet_C2S_BuyMilitryOrders>());
    EXPECT_TRUE(hasAttacked());
}

}  // namespace
