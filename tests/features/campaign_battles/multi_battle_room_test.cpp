#include "net/messages/multi_battle_room.h"

#include <algorithm>

#include "net/messages/character.h"
#include "net/messages/events.h"
#include "net/messages/trials_tower_rush.h"
#include "start/Crowding.h"
#include "state/event_states.h"
#include "state/GlobelValue.h"
#include "state/Reward.h"
#include "state/towers_floors.h"
#include "support/PlayerTest.h"

namespace {

struct BattleRoom : VeteranTest {
    CCScene* below = stage.scene();
    // Legions hold the cities. The player's legion, the Red Banner, attacks two of them.
    std::string holderOfIronMine() { return stage.atServer("legionName(holderOf(29))"); }
    void join(const char* city) {
        open("CCPVPBattleDialog");
        tap(city);
        tap("Join");
        stage.run(0.6f);
    }
    void watchFight() {
        stage.server("fightForCities()");
        ASSERT_TRUE(stage.until([&] { return stage.shows("Skip"); }));
        stage.run(2.5f);
    }

    static constexpr const char *InspireForMerit = "d389.png", *InspireForGold = "d390.png", *LitLamp = "d393.png",
                                *Exit = "d667.png";
};

TEST_F(BattleRoom, ShowsTheDefendersAndTheNumberOfTeamsOnEachSide) {
    join("Iron mine");
    expect({"River Guard", "7/50"});
    expect({"veteran", "9/50"});  // eight lords and the player
}

TEST_F(BattleRoom, AfterAVictoryThePlayersLegionHoldsTheCity) {
    join("Iron mine");
    EXPECT_EQ(holderOfIronMine(), "River Guard");
    watchFight();
    tap("Skip");
    stage.run(1);
    tap("Leave");
    EXPECT_EQ(stage.scene(), below);
    EXPECT_EQ(holderOfIronMine(), "Red Banner");
    open("CCPVPBattleDialog");
    EXPECT_FALSE(stage.shows("Iron mine"));
}

TEST_F(BattleRoom, TheReplayNamesTheDefendersAndThePlayersRewardAndLosses) {
    join("Iron mine");
    const uint32_t soldiers = GlobelValue::charInfo.soldiers;
    watchFight();
    EXPECT_TRUE(std::ranges::any_of(stage.texts(), [](const auto& text) { return text.starts_with("River Guard "); }));
    tap("Skip");
    stage.run(1);
    const uint32_t lost = soldiers - GlobelValue::charInfo.soldiers;
    expect({("Result: Merit*500  Soldiers*-" + std::to_string(lost) + " ").c_str()});
}

TEST_F(BattleRoom, InspiringTheSoldiersLightsALampFor10Gold) {
    join("Iron mine");
    const uint32_t gold = GlobelValue::charInfo.gold;
    EXPECT_FALSE(stage.shows(LitLamp));
    tap(InspireForGold);
    expect({"Your soldiers take heart.", LitLamp});
    EXPECT_EQ(GlobelValue::charInfo.gold, gold - 10);
}

TEST_F(BattleRoom, ASecondTapOnTheInspireButtonIsIgnoredDuringTheCoolDown) {
    join("Iron mine");
    tap(InspireForGold);
    tap(InspireForGold);
    EXPECT_EQ(stage.timesSent<Protocol::Packet_C2S_RequestMutiBattleInspire>(), 1);
}

TEST_F(BattleRoom, AnAttackWithoutSoldiersFails) {
    stage.server("player.soldiers = 0 sendStocks()");
    join("Iron mine");
    const uint32_t merit = GlobelValue::charInfo.merit;
    watchFight();
    EXPECT_EQ(holderOfIronMine(), "River Guard");
    EXPECT_EQ(GlobelValue::charInfo.merit, merit);
}

TEST_F(BattleRoom, AFailedInspirationCanBeRepeatedIfTheCoolDownIsOver) {
    join("Salt works");
    const Protocol::Packet_S2C_MutiBattleInspire failure{.result = 1, .level = 2, .coolDown = {-5}};
    stage.server(on(C_2_S_REQUEST_MUTIL_BATTLE_INSPIRE, sends(S_2_C_MUTIL_BATTLE_INSPIRE_REP, failure)));
    tap(InspireForMerit);
    expect({"Your soldiers are not moved."});
    EXPECT_FALSE(stage.shows(LitLamp));
    tap(InspireForMerit);
    EXPECT_EQ(stage.timesSent<Protocol::Packet_C2S_RequestMutiBattleInspire>(), 2);
}

TEST_F(BattleRoom, TheExitButtonTellsTheServerWhichBattleThePlayerLeaves) {
    join("Salt works");
    tap(Exit);
    EXPECT_EQ(std::to_string(stage.lastSent<Protocol::Packet_C2S_RequestMutiBattleExit>().battleId),
              stage.atServer("player.battleRoom.id"));
    EXPECT_EQ(stage.scene(), below);
}

TEST_F(BattleRoom, ACityThatNoLegionHoldsIsDefendedByItsGarrison) {
    const uint32_t southport = 4;
    GlobelValue::mutiBattleMsgs = {{southport, {{.battleId = 1, .attacker = "We", .defender = ""}}}};
    open("CCPVPBattleSence");
    expect({"Southport", "0/50", "3/50"});  // no attackers and three defenders
    EXPECT_EQ(std::ranges::count(stage.texts(), "Road guards"), 3);
}

// The player can pass several floors of the tower at once. Each costs three tower orders and brings 100 merit.
struct TowerRush : VeteranTest {
    void open(int towerOrders) {
        stage.server("charge(TowerOrders, owned(TowerOrders)) grant(TowerOrders, " + std::to_string(towerOrders) + ")");
        GlobelValue::curTowerLayerId = 1;
        PlayerTest::open("CAutoEnterTowerDialog");
    }
    void typeFloors(const char* count) {
        stage.tap({400, 323});  // the text field
        stage.type(count);
        stage.run(0.2f);
    }
    void start() {
        tap("OK");
        tap("OK");  // confirms
    }
};

TEST_F(TowerRush, NoMoreThan100FloorsCanBePassedAtOnce) {
    open(3 * 200);
    typeFloors("150");
    expect({"100 at most.", "100"});
}

TEST_F(TowerRush, TheTowerOrdersLimitTheNumberOfFloors) {
    open(3 * 10 + 2);
    typeFloors("50");
    expect({"You have not enough tower orders.", "10"});
    expect({"Gold 0", "1000"});  // the price and the merit
    start();
    EXPECT_EQ(stage.lastSent<Protocol::Packet_C2S_AutoRushTowerExchange>().count, 10u);
}

TEST_F(TowerRush, TheOkButtonIsIgnoredWhileTheGameWaitsForTheRewards) {
    open(3 * 10);
    stage.server("unanswered(C_2_S_AUTORUSH_TOWER_EXCHANGE)");
    typeFloors("5");
    start();
    stage.run(0.2f);
    tap("OK");
    EXPECT_FALSE(stage.shows("CCOKDialog"));
}

TEST_F(TowerRush, TheRewardsOfAllFloorsAreAddedUp) {
    constexpr int unknownItem = 99999;
    const Protocol::Packet_S2C_AutoRushTowerExchange won{
        .rewards = {{Reward::Merit, 5}, {Reward::Silver, 9}, {Reward::Item, unknownItem}, {Reward::Merit, 7}}};
    open(3 * 10);
    stage.server(on(C_2_S_AUTORUSH_TOWER_EXCHANGE, sends(S_2_C_AUTORUSH_TOWER_EXCHANGE, won)));
    typeFloors("2");
    start();
    expect({"You have won Merit:12.Silver:9"});
}

TEST_F(TowerRush, PlayersWithoutAVipLevelPayOneGoldForEachFloor) {
    open(3 * 10);
    stage.server("player.vip = 0");
    GlobelValue::charInfo.vipLevel = 0;
    const uint32_t gold = GlobelValue::charInfo.gold, orders = GlobelValue::charInfo.towerOrders;
    typeFloors("5");
    expect({"Gold 5"});
    start();
    EXPECT_EQ(GlobelValue::charInfo.gold, gold - 5);
    EXPECT_EQ(GlobelValue::charInfo.towerOrders, orders - 5 * 3);
}

TEST_F(TowerRush, APlayerWithoutAVipLevelNeedsGoldForEachFloor) {
    open(3 * 10);
    GlobelValue::charInfo.vipLevel = 0;
    GlobelValue::charInfo.gold = 4;
    typeFloors("5");
    start();
    expect({"You have not enough gold."});
    EXPECT_FALSE(stage.hasSent<Protocol::Packet_C2S_AutoRushTowerExchange>());
}

}  // namespace
