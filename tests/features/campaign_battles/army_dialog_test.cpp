#include <algorithm>

#include "config/CCGameEntityManager.h"
#include "engine/Clock.h"
#include "features/campaign_battles/CCArmyDialog.h"
#include "net/messages/character.h"
#include "net/messages/city.h"
#include "net/messages/city_life.h"
#include "net/messages/generals.h"
#include "state/battles.h"
#include "state/campaign.h"
#include "state/GlobelValue.h"
#include "support/PlayerTest.h"
#include "ui/Widgets.h"
#include "web/CCReourceManager.h"

namespace {

using namespace Protocol;
namespace G = GlobelValue;

struct ArmyDialog : PlayerTest {
    ArmyDialog() { G::isSeeReport = true; }
    ~ArmyDialog() override {
        G::isSeeReport = true;
        G::isHasCostNotice.clear();
    }
    void open(int campaign, int army, int status, int mode = CCArmyDialog::Normal) {
        G::army = CCGameEntityManager::getCampaignMap(campaign).object(army);
        G::army.overwrite("passStatus", std::to_string(status));
        CCReourceManager::s_waitBattleTime = 4;
        addToScene(make<CCArmyDialog>(campaign, mode, CCXMLData()));
        stage.run(0.3f);
    }
    bool hasAttacked() { return stage.hasSent<Packet_C2S_RequestBattle_PVE>(); }
};

TEST_F(ArmyDialog, ShowsTheNameAndTheRewardsOfTheArmy) {
    open(1, 2, 3);
    // This army is far below the player's level. So it brings only three quarters of its merit.
    expect({"Guards of the palisade", "You have beaten the others? Then show me how.", "18", "Leather coat", "Common"});
    tap("Image/ResType/drum_01.png");
    expect({"The drums of the fort: your troops strike harder."});
}

TEST_F(ArmyDialog, AVictoryMessageNamesTheMeritAndTheDroppedItem) {
    G::isSeeReport = false;
    open(1, 2, 2);
    stage.server("math.random = function() return 0 end");  // makes each random reward drop
    const uint32_t merit = G::charInfo.merit;
    tap("Attack");
    EXPECT_EQ(G::charInfo.merit, merit + 18);
    expect({"Victory! Merit +18, your reward is ", "[Leather coat]"});
}

TEST_F(ArmyDialog, AVictoryOverAHardArmyShowsTheMeritEvenIfThereAreOtherRewards) {
    G::isSeeReport = false;
    open(10001, 1, 2, CCArmyDialog::Hard);
    stage.server("math.random = function() return 0 end");
    const uint32_t merit = G::charInfo.merit;
    tap("Attack");
    EXPECT_EQ(G::charInfo.merit, merit + 67);
    expect({"Victory! Merit +67"});
}

TEST_F(ArmyDialog, ANewDayBringsNewAttacksEvenIfTheDialogStaysOpen) {
    enter("veteran");
    stage.server("player.attacks['10001/1'] = 5");
    open(10001, 1, 2, CCArmyDialog::Hard);
    expect({"0/5", "Reset"});
    stage.moveServer(0);  // otherwise only one message per frame would arrive, and a new day brings many
    Clock::advance(20 * 3600);
    stage.run(1);
    expect({"5/5", "Attack"});
    EXPECT_FALSE(stage.shows("Reset"));
}

TEST_F(ArmyDialog, TheDoubleSpoilsEventDoublesTheMeritForAHardArmy) {
    G::isSeeReport = false;
    stage.server("player.events[55] = { 'Double spoils', 1, 3 }");
    open(10001, 1, 2, CCArmyDialog::Hard);
    const uint32_t merit = G::charInfo.merit;
    tap("Attack");
    EXPECT_EQ(G::charInfo.merit, merit + 2 * 67);
}

TEST_F(ArmyDialog, TheAttackButtonOpensTheReplayOfTheBattle) {
    open(1, 4, 3);
    tap("Attack");
    const auto request = stage.lastSent<Packet_C2S_RequestBattle_PVE>();
    EXPECT_EQ(request.armyId, 4u);
    EXPECT_EQ(request.showsBattle, 1);
    EXPECT_TRUE(stage.shows("CCPersonerBattleScene"));
    EXPECT_FALSE(G::s_isHasResItem);
}

TEST_F(ArmyDialog, TheTeamLobbyStaysOpenEvenIfAnEarlierAttackHasJustEnded) {
    stage.moveServer(0.5);
    open(1, 4, 3);
    stage.tap("Attack");
    EXPECT_TRUE(hasAttacked());
    stage.tap("c52_1.png");
    open(2, 2, 3);
    const auto isInLobby = [this] {
        if (stage.shows("Attack")) stage.tap("Attack");
        return stage.shows("New team");
    };
    ASSERT_TRUE(stage.until(isInLobby));
    stage.run(3);
    EXPECT_TRUE(stage.shows("New team"));
}

TEST_F(ArmyDialog, AnAttackCanBeRepeatedIfTheReplyIsLost) {
    open(1, 4, 3);
    stage.server("requests = 0 unanswered(C_2_S_REQUEST_BATTLE_PVE, function() requests = requests + 1 end)");
    tap("Attack");
    tap("Attack");
    stage.run(31);
    tap("Attack");
    EXPECT_EQ(stage.atServer("requests"), "2");
}

TEST_F(ArmyDialog, ALateResultDoesNotCloseTheDialogOfAnotherArmy) {
    G::isSeeReport = false;
    open(1, 1, 2);
    stage.moveServer(2);
    stage.tap("Attack");
    stage.run(1);
    for (CCNode* child : std::vector(stage.scene()->getChildren()))
        if (dynamic_cast<CCArmyDialog*>(child)) child->removeFromParent();
    open(1, 2, 2);
    stage.tap("Attack");
    const auto isOpen = [this] { return stage.shows("CCArmyDialog"); };
    while (G::battleDropedInfo.empty() && isOpen()) stage.frame();
    stage.run(0.1f);
    EXPECT_TRUE(isOpen());
    stage.settle();
    EXPECT_FALSE(isOpen());
}

TEST_F(ArmyDialog, ABattlesResultIsShownAsTextIfReplaysAreSwitchedOff) {
    open(1, 1, 2);
    tap("c206_1.png");
    EXPECT_FALSE(G::isSeeReport);
    stage.server(
        "on(C_2_S_REQUEST_BATTLE_PVE, function() "
        "send(S_2_C_BATTLE_DROPED_INFO, i32(3), i32(40), i32(0), i32(0), i32(1), i32(2), i32(5)) end)");
    tap("Attack");
    EXPECT_FALSE(stage.shows("CCArmyDialog"));
    expect({"[Oak beam]", "[River scroll*5]"});

    // The server reports only the kind of this reward, but no item. So the game shows the name of the kind.
    open(1, 1, 2);
    stage.server(
        "on(C_2_S_REQUEST_BATTLE_PVE, function() "
        "send(S_2_C_BATTLE_DROPED_INFO, i32(3), i32(40), i32(0), i32(6), i32(0), i32(0), i32(0)) end)");
    tap("Attack");
    expect({"[Items]"});

    open(1, 1, 2);
    stage.server(
        "on(C_2_S_REQUEST_BATTLE_PVE, function() "
        "send(S_2_C_BATTLE_DROPED_INFO, i32(4), i32(0), i32(0), i32(0), i32(0), i32(0), i32(0)) end)");
    tap("Attack");
    expect({"Road guards has beaten you back."});
}

TEST_F(ArmyDialog, AVictoryMessageDoesNotMentionAnEarlierDefeatThatArrivedLate) {
    stage.server(
        "on(C_2_S_REQUEST_BATTLE_PVE, function() "
        "send(S_2_C_BATTLE_DROPED_INFO, i32(4), i32(0), i32(0), i32(0), i32(0), i32(0), i32(0)) end)");
    G::isSeeReport = false;
    open(1, 1, 2);
    stage.moveServer(1);
    stage.tap("Attack");
    stage.run(0.2f);
    stage.tap("c52_1.png");
    stage.settle();
    EXPECT_FALSE(stage.shows("CCArmyDialog"));

    stage.moveServer(0.1);
    stage.server(
        "on(C_2_S_REQUEST_BATTLE_PVE, function() "
        "send(S_2_C_BATTLE_DROPED_INFO, i32(3), i32(40), i32(0), i32(0), i32(1), i32(2), i32(5)) end)");
    open(1, 4, 2);
    tap("Attack");
    expect({"[Oak beam]"});
    for (const std::string& text : stage.texts()) EXPECT_FALSE(text.ends_with("has beaten you back.")) << text;
}

TEST_F(ArmyDialog, ADefeatCanBeWatchedEvenIfReplaysAreSwitchedOff) {
    G::isSeeReport = false;
    stage.server(
        "on(C_2_S_REQUEST_BATTLE_PVE, function() reports[reportName(9)] = battleFile(me(), 'Bandits', false, { "
        "campaign = 1 })"
        " send(S_2_C_BATTLE_RES, u8(1), u64(9), u32(0), text(30)) end)");
    open(1, 4, 3);
    tap("Attack");
    expect({"You have lost against [Bandits].\nWatch the battle?"});
    tap("Cancel");
    expect({"CCArmyDialog"});
    CCReourceManager::s_waitBattleTime = 4;
    tap("Attack");
    tap("OK");
    EXPECT_TRUE(stage.shows("CCPersonerBattleScene"));
}

TEST_F(ArmyDialog, AfterADefeatTheDialogOfAHardArmyShowsOneAttackLess) {
    G::isSeeReport = false;
    stage.server(
        "player.attacks['10001/1'] = 4 "
        "on(C_2_S_REQUEST_BATTLE_HARD_PVE, function() player.attacks['10001/1'] = 5"
        " reports[reportName(9)] = battleFile(me(), 'Bandits', false, { campaign = 1 })"
        " send(S_2_C_BATTLE_RES, u8(1), u64(9), u32(0), text(30)) end)");
    open(10001, 1, 2, CCArmyDialog::Hard);
    expect({"1/5"});
    tap("Attack");
    tap("Cancel");
    expect({"0/5", "Reset"});
}

TEST_F(ArmyDialog, ARefusedAttackCanBeRepeatedAfterAFewSeconds) {
    stage.server("on(C_2_S_REQUEST_BATTLE_PVE, function() send(S_2_C_BATTLE_FAILED, u8(1)) end)");
    open(1, 4, 3);
    tap("Attack");
    expect({"No general is in your formation."});
    tap("OK");
    stage.sent.clear();
    tap("Attack");
    EXPECT_FALSE(hasAttacked());
    stage.run(2.5f);
    tap("Attack");
    EXPECT_TRUE(hasAttacked());
}

TEST_F(ArmyDialog, AsksBeforeItEndsTheCoolDownOrBuysAMilitaryOrder) {
    stage.server("changesLast = true on(C_2_S_REQUEST_BATTLE_PVE, function() end)");
    G::charTimeInfo[Packet_S2C_CharTimeInfo::Battle].start(120);
    G::charInfo.orders = 0;
    G::charInfo.ordersBought = 1;
    open(1, 4, 3);
    tap("Attack");
    expect({"Your generals still rest.", "2 gold"});
    EXPECT_FALSE(stage.hasSent<Packet_C2S_DeleteCDTime>());
    stage.tap("OK");
    tap("OK");  // the second tap of a double tap must not answer the next question
    EXPECT_FALSE(stage.hasSent<Packet_C2S_BuyMilitryOrders>());
    EXPECT_EQ(stage.lastSent<Packet_C2S_DeleteCDTime>().kind, Packet_C2S_DeleteCDTime::Battle);
    expect({"You have too few military orders.", "50 gold"});
    EXPECT_FALSE(hasAttacked());
    tap("OK");
    EXPECT_TRUE(stage.hasSent<Packet_C2S_BuyMilitryOrders>());
    EXPECT_TRUE(hasAttacked());
}

TEST_F(ArmyDialog, AsksAgainIfThePriceChangesBeforeThePlayerConfirms) {
    stage.server("on(C_2_S_REQUEST_BATTLE_PVE, function() end)");
    G::charTimeInfo[Packet_S2C_CharTimeInfo::Battle].start(2);
    G::charInfo.orders = 0;
    open(1, 4, 3);
    tap("Attack");
    stage.run(3);
    tap("OK");
    EXPECT_FALSE(stage.hasSent<Packet_C2S_DeleteCDTime>());
    expect({"0 gold"});
    arrives("send(S_2_C_BUY_MILITYORDER_RES, u8(0), u32(7))");  // the reply to an earlier purchase
    tap("OK");
    expect({"50 gold"});
    EXPECT_FALSE(stage.hasSent<Packet_C2S_BuyMilitryOrders>());
}

TEST_F(ArmyDialog, AnAttackDuringTheCoolDownStartsWithoutAskingIfConfirmationsAreOff) {
    stage.server("on(C_2_S_REQUEST_BATTLE_PVE, function() end)");
    G::charTimeInfo[Packet_S2C_CharTimeInfo::Battle].start(120);
    G::isHasCostNotice[CostNotice::BattleCoolDown] = true;
    G::charInfo.gold = 1;
    open(1, 4, 3);
    tap("Attack");
    expect({"You have too little gold."});
    tap("OK");
    EXPECT_FALSE(hasAttacked());
    G::charInfo.gold = 100;
    tap("Attack");
    EXPECT_TRUE(hasAttacked());
}

TEST_F(ArmyDialog, AnAttackStartsBeforeTheAutomaticallyBoughtMilitaryOrderArrives) {
    stage.server("on(C_2_S_BUY_MILITARY_ORDERS, function() end) on(C_2_S_REQUEST_BATTLE_PVE, function() end)");
    G::charInfo.orders = 0;
    G::charInfo.gold = 1000;
    G::isHasCostNotice[CostNotice::MilitaryOrder] = true;
    open(1, 4, 3);
    tap("Attack");
    EXPECT_TRUE(stage.hasSent<Packet_C2S_BuyMilitryOrders>());
    EXPECT_TRUE(hasAttacked());
}

TEST_F(ArmyDialog, AnotherResetOfTheDailyAttacksNeedsAHigherVipLevel) {
    stage.server(
        "on(C_2_S_LOOKUP_INSTANCE_NPC_INFO, function() "
        "send(S_2_C_INSTANCE_NPCINFO, u32(0), u32(0), u8(0), u16(3), u8(0)) end)");
    G::charInfo.vipLevel = 2;
    open(10001, 2, 2, CCArmyDialog::Hard);
    tap("Reset");
    expect({"20 gold"});
    tap("OK");
    expect({"VIP level 3 allows one more reset today."});
    G::charInfo.vipLevel = 3, G::charInfo.gold = 19;
    tap("Reset");
    tap("OK");
    expect({"You have too little gold for new attacks."});
    EXPECT_FALSE(stage.hasSent<Packet_C2S_LookUpInstanceNpcReset>());
}

TEST_F(ArmyDialog, WarnsBeforeAnAttackWithoutSoldiersOrEquipment) {
    stage.server("on(C_2_S_REQUEST_BATTLE_PVE, function() end)");
    G::charInfo.soldiers = 0;
    G::buildings[0]->level = 60;
    G::allFormationInfo.activeId = 1;
    G::allFormationInfo.formations = {{1, 0, 1, {{5, 4711}}}};
    open(1, 4, 3);
    tap("Attack");
    expect({"You have no soldiers. Attack all the same?"});
    tap("OK");
    expect({"Equip the bare general first? (Cancel: fight)"});
    EXPECT_FALSE(hasAttacked());
    tap("Cancel");
    EXPECT_TRUE(hasAttacked());
}

TEST_F(ArmyDialog, AnExtraAttackCosts8GoldAfterOneResetOfTheDailyAttacks) {
    stage.server(
        "on(C_2_S_LOOKUP_INSTANCE_NPC_INFO, function() "
        "send(S_2_C_INSTANCE_NPCINFO, u32(0), u32(0), u8(2), u16(1), u8(1)) end) "
        "on(C_2_S_REQUEST_BATTLE_PVE, function() end)");
    open(1, 3, 2);
    expect({"2/5"});
    tap("Extra attack");
    expect({"8 gold"});
    tap("OK");
    EXPECT_EQ(stage.lastSent<Packet_C2S_RequestBattle_PVE>().isOrdinary, 0);
}

TEST_F(ArmyDialog, TheSweepButtonUsesUpAllDailyAttacksOnAHardArmy) {
    stage.server("player.attacks['10001/2'] = 3");
    open(10001, 2, 2, CCArmyDialog::Hard);
    expect({"2/5", "Sweep"});
    tap("Sweep");
    EXPECT_EQ(stage.lastSent<Packet_C2S_RequestBattleHard_PVE>().isSweep, 1);
    stage.run(2);
    expect({"1/5"});
    stage.run(2);
    expect({"0/5", "Reset"});
    EXPECT_FALSE(stage.shows("Sweep"));
    tap("Reset");
    tap("OK");
    expect({"5/5", "Attack"});
}

// The server answers slowly, so the player can still tap "Sweep" during an attack.
TEST_F(ArmyDialog, TheSweepButtonIsIgnoredWhileAnAttackAwaitsItsReply) {
    open(10001, 2, 2, CCArmyDialog::Hard);
    stage.moveServer(1);
    stage.tap("Attack");
    stage.run(0.2f);
    stage.tap("Sweep");
    stage.run(0.2f);
    EXPECT_EQ(stage.lastSent<Packet_C2S_RequestBattleHard_PVE>().isSweep, 0);
    stage.settle();
    expect({"CCPersonerBattleScene"});
}

// After the reset, the button "Attack" appears where "Reset" was. The second tap of a double tap must not press it.
TEST_F(ArmyDialog, ADoubleTapOnTheResetButtonDoesNotStartAnAttack) {
    stage.server("player.attacks['10001/2'] = 5");
    G::isHasCostNotice[CostNotice::AttackReset] = true;
    open(10001, 2, 2, CCArmyDialog::Hard);
    stage.tap("Reset");
    stage.run(0.2f);
    expect({"5/5"});
    stage.tap("Attack");
    EXPECT_FALSE(stage.hasSent<Packet_C2S_RequestBattleHard_PVE>());
    stage.run(0.6f);
    stage.tap("Attack");
    EXPECT_TRUE(stage.hasSent<Packet_C2S_RequestBattleHard_PVE>());
}

TEST_F(ArmyDialog, ASweepOfAutomaticAttacksEndsAfterADefeat) {
    stage.server(
        "on(C_2_S_REQUEST_BATTLE_HARD_PVE, function() "
        "send(S_2_C_BATTLE_DROPED_INFO, i32(4), string.rep(i32(0), 6)) end)");
    open(10001, 2, 2, CCArmyDialog::Hard);
    tap("Sweep");
    EXPECT_FALSE(stage.shows("CCArmyDialog"));
    expect({"The stables has beaten you back."});
}

TEST_F(ArmyDialog, TheSweepButtonWorksAgainAfterALostReply) {
    stage.server("requests = 0 unanswered(C_2_S_REQUEST_BATTLE_HARD_PVE, function() requests = requests + 1 end)");
    open(10001, 2, 2, CCArmyDialog::Hard);
    tap("Sweep");
    stage.run(31);
    tap("Sweep");
    EXPECT_EQ(stage.atServer("requests"), "2");
}

TEST_F(ArmyDialog, ASweepShowsTheRewardsOfEachBattle) {
    stage.server("math.random = function() return 0 end");
    open(10001, 1, 2, CCArmyDialog::Hard);
    stage.tap("Sweep");
    stage.run(1.2f);
    EXPECT_EQ(std::ranges::count(stage.texts(), "[Oak beam]"), 1);
    // Another result arrives before the next battle. The dialog must show it, too.
    stage.server("send(S_2_C_BATTLE_DROPED_INFO, i32(3), i32(40), i32(0), i32(0), i32(0), i32(2), i32(5))");
    stage.run(1);
    expect({"[River scroll*5]"});
    stage.run(1.5f);
    expect({"4/5"});
}

TEST_F(ArmyDialog, AnArmyCanBeAttackedEvenIfItsAttackLimitNeverArrives) {
    stage.server("unanswered(C_2_S_LOOKUP_INSTANCE_NPC_INFO)");
    open(1, 3, 2);
    tap("Attack");
    EXPECT_FALSE(hasAttacked());
    stage.run(31);
    tap("Attack");
    EXPECT_TRUE(hasAttacked());
}

TEST_F(ArmyDialog, ASecondTapOnTheResetButtonDoesNotPayAgain) {
    stage.server("player.attacks['10001/2'] = 5");
    open(10001, 2, 2, CCArmyDialog::Hard);
    const uint32_t gold = G::charInfo.gold;
    stage.moveServer(0.7);
    for (int i = 0; i < 2; ++i) {
        stage.tap("Reset");
        stage.run(0.4f);
        if (stage.shows("OK")) stage.tap("OK");
        stage.run(0.4f);
    }
    stage.settle();
    EXPECT_EQ(G::charInfo.gold, gold - 20);
    expect({"5/5"});
}

TEST_F(ArmyDialog, ASecondTapOnTheResetButtonIsIgnoredUntilTheNewAttacksArrive) {
    stage.server(
        "player.attacks['10001/2'] = 5 resets = 0 "
        "on(C_2_S_LOOKUP_INSTANCE_NPC_RESET, function() resets = resets + 1"
        " send(S_2_C_INSTANCE_NPCINFO, u32(0), u32(0), u8(0), u16(0), u8(1))"
        " after(0.5, function() "
        "send(S_2_C_INSTANCE_NPCINFO, u32(0), u32(0), u8(5), u16(1), u8(0)) end) end)");
    G::isHasCostNotice[CostNotice::AttackReset] = true;
    open(10001, 2, 2, CCArmyDialog::Hard);
    for (int i = 0; i < 2; ++i) {
        stage.tap("Reset");
        stage.run(0.4f);
    }
    stage.run(0.5f);
    EXPECT_EQ(stage.atServer("resets"), "1");
    expect({"5/5", "Attack"});
}

// A battle against a hard army costs three orders, and the game buys one at a time.
TEST_F(ArmyDialog, NoAttackStartsIfBuyingOneMilitaryOrderIsNotEnough) {
    G::isHasCostNotice[CostNotice::MilitaryOrder] = true;
    open(10001, 2, 2, CCArmyDialog::Hard);
    for (const uint32_t orders : {1u, 2u}) {
        G::charInfo.orders = orders;
        tap("Attack");
        EXPECT_TRUE(stage.hasSent<Packet_C2S_BuyMilitryOrders>());
        EXPECT_EQ(stage.hasSent<Packet_C2S_RequestBattleHard_PVE>(), orders == 2);
        if (orders == 1) tap("OK");
    }
}

TEST_F(ArmyDialog, ASweepAsksBeforeItBuysMilitaryOrdersIfTwoAreMissing) {
    G::isHasCostNotice[CostNotice::MilitaryOrder] = true;
    arrives("player.orders = 4 sendStocks()");
    G::charInfo.ordersBought = 1;
    open(10001, 2, 2, CCArmyDialog::Hard);
    tap("Sweep");
    stage.run(3);
    expect({"4/5", "You have too few military orders.", "50 gold"});
    EXPECT_FALSE(stage.hasSent<Packet_C2S_BuyMilitryOrders>());
}

TEST_F(ArmyDialog, AnArmyThatIsNotYetUnlockedCannotBeAttacked) {
    open(1, 5, 4);
    stage.sent.clear();
    tap("Attack");
    EXPECT_FALSE(hasAttacked());
}

TEST_F(ArmyDialog, NoMilitaryOrderIsBoughtIfAnEarlierPurchaseArrivesBeforeThePlayerConfirms) {
    G::charInfo.orders = 0;
    open(1, 4, 3);
    tap("Attack");
    expect({"You have too few military orders."});
    arrives("send(S_2_C_BUY_MILITYORDER_RES, u8(0), u32(1)) player.orders = 1 sendStocks()");  // a late reply
    tap("OK");
    EXPECT_FALSE(stage.shows("CCOKDialog"));
    EXPECT_FALSE(stage.hasSent<Packet_C2S_BuyMilitryOrders>());
    EXPECT_TRUE(hasAttacked());
}

TEST_F(ArmyDialog, NoMilitaryOrderIsBoughtIfFreeOnesArriveBeforeThePlayerConfirms) {
    G::charInfo.orders = 0;
    open(1, 4, 3);
    tap("Attack");
    expect({"You have too few military orders."});
    arrives("player.orders = 20 sendStocks()");
    tap("OK");
    EXPECT_FALSE(stage.hasSent<Packet_C2S_BuyMilitryOrders>());
    EXPECT_TRUE(hasAttacked());
}

}  // namespace
