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
    std::string holderOfIronMine() { return stage.atServer("legionName(holderOf(29))"); }
    void join(const char* city) {
        open("CCPVPBattleDialog");
        tap(city);
        tap("Join");
        stage.run(0.6f);
    }

    static constexpr const char *InspireForMerit = "d389.png", *InspireForGold = "d390.png", *LitLamp = "d393.png",
                                *Exit = "d667.png";
};

TEST_F(BattleRoom, AfterAVictoryThePlayersLegionHoldsTheCity) {
    join("Iron mine");
    expect({"River Guard", "9/50", "7/50", "veteran"});
    const uint32_t gold = GlobelValue::charInfo.gold, soldiers = GlobelValue::charInfo.soldiers;
    tap(InspireForGold);
    stage.tap(InspireForGold);  // has no effect during the cool-down
    stage.run(0.6f);
    expect({"Your soldiers take heart.", LitLamp});
    EXPECT_FALSE(stage.shows("Your soldiers are not moved."));
    EXPECT_EQ(GlobelValue::charInfo.gold, gold - 10);
    stage.server("fightForCities()");
    ASSERT_TRUE(stage.until([&] { return stage.shows("Skip"); }));
    stage.run(2.5f);
    EXPECT_TRUE(std::ranges::any_of(stage.texts(), [](const auto& text) { return text.starts_with("River Guard "); }));
    tap("Skip");
    stage.run(1);
    const uint32_t lost = soldiers - GlobelValue::charInfo.soldiers;
    expect({("Result: Merit*500  Soldiers*-" + std::to_string(lost) + " ").c_str()});
    tap("Leave");
    EXPECT_EQ(stage.scene(), below);
    EXPECT_EQ(holderOfIronMine(), "Red Banner");  // the player's legion
    open("CCPVPBattleDialog");
    EXPECT_FALSE(stage.shows("Iron mine"));
}

TEST_F(BattleRoom, AnAttackWithoutSoldiersFails) {
    stage.server("player.soldiers = 0 sendStocks()");
    join("Iron mine");
    const uint32_t merit = GlobelValue::charInfo.merit;
    stage.server("fightForCities()");
    ASSERT_TRUE(stage.until([&] { return stage.shows("Skip"); }));
    EXPECT_EQ(holderOfIronMine(), "River Guard");
    EXPECT_EQ(GlobelValue::charInfo.merit, merit);
}

TEST_F(BattleRoom, AFailedInspirationCanBeRepeatedIfTheCoolDownIsOver) {
    join("Salt works");
    const Protocol::Packet_S2C_MutiBattleInspire failure{.result = 1, .level = 2, .coolDown = {-5}};
    stage.server(on(C_2_S_REQUEST_MUTIL_BATTLE_INSPIRE, sends(S_2_C_MUTIL_BATTLE_INSPIRE_REP, failure)));
    tap(InspireForMerit);
    expect({"Your soldiers are not moved."});
    tap(InspireForMerit);  // possible at once, because the cool-down is already over
    EXPECT_EQ(stage.timesSent<Protocol::Packet_C2S_RequestMutiBattleInspire>(), 2);
    EXPECT_FALSE(stage.shows(LitLamp));
    tap(Exit);
    EXPECT_EQ(stage.lastSent<Protocol::Packet_C2S_RequestMutiBattleExit>().battleId, 2819u);
    EXPECT_EQ(stage.scene(), below);
}

TEST_F(BattleRoom, ACityThatNoLegionHoldsIsDefendedByItsGarrison) {
    const uint32_t southport = 4;
    GlobelValue::mutiBattleMsgs = {{southport, {{.battleId = 1, .attacker = "We", .defender = ""}}}};
    open("CCPVPBattleSence");
    expect({"Southport", "0/50", "3/50"});
    EXPECT_EQ(std::ranges::count(stage.texts(), "Road guards"), 3);
}

struct TowerRush : VeteranTest {
    void type(const char* count) {
        stage.tap({400, 323});  // the text field
        stage.type(count);
        stage.run(0.2f);
    }
};

// A run costs three tower orders and brings 100 merit.
TEST_F(TowerRush, TheTowerOrdersLimitTheNumberOfRuns) {
    stage.server("charge(TowerOrders, owned(TowerOrders)) grant(TowerOrders, 32)");
    GlobelValue::curTowerLayerId = 1;
    open("CAutoEnterTowerDialog");
    type("150");
    expect({"100 at most.", "You have not enough tower orders.", "10", "Gold 0", "1000"});
    stage.run(4);
    stage.server("on(C_2_S_AUTORUSH_TOWER_EXCHANGE, function() end)");
    tap("OK");
    tap("OK");
    EXPECT_EQ(stage.lastSent<Protocol::Packet_C2S_AutoRushTowerExchange>().count, 10u);
    stage.run(0.2f);
    stage.tap({340, 70});  // the OK button of the dialog below
    EXPECT_FALSE(stage.shows("CCOKDialog"));
}

TEST_F(TowerRush, TheRewardsOfAllRunsAreAddedUp) {
    GlobelValue::curTowerLayerId = 1;
    open("CAutoEnterTowerDialog", "on(C_2_S_AUTORUSH_TOWER_EXCHANGE, function() end) grant(TowerOrders, 30)");
    type("1");
    tap("OK");
    tap("OK");
    constexpr int unknownItem = 99999;
    const Protocol::Packet_S2C_AutoRushTowerExchange won{
        .rewards = {{Reward::Merit, 5}, {Reward::Silver, 9}, {Reward::Item, unknownItem}, {Reward::Merit, 7}}};
    arrives(sends(S_2_C_AUTORUSH_TOWER_EXCHANGE, won));
    stage.run(0.1f);
    expect({"You have won Merit:12.Silver:9"});
}

TEST_F(TowerRush, PlayersWithoutAVipLevelPayGoldForEachRun) {
    stage.server("grant(TowerOrders, 30) player.vip = 0");
    GlobelValue::curTowerLayerId = 1;
    open("CAutoEnterTowerDialog");
    const uint32_t gold = std::exchange(GlobelValue::charInfo.gold, 4), orders = GlobelValue::charInfo.towerOrders;
    GlobelValue::charInfo.vipLevel = 0;
    type("5");
    for (int i = 0; i < 2; ++i) tap("OK");
    expect({"Gold 5", "CCComfirmDialog"});
    EXPECT_FALSE(stage.hasSent<Protocol::Packet_C2S_AutoRushTowerExchange>());
    GlobelValue::charInfo.gold = gold;
    for (int i = 0; i < 3; ++i) tap("OK");
    EXPECT_EQ(GlobelValue::charInfo.gold, gold - 5);
    EXPECT_EQ(GlobelValue::charInfo.towerOrders, orders - 15);
}

}  // namespace
