#include "net/messages/character.h"
#include "net/messages/trials_tower_rush.h"
#include "state/GlobelValue.h"
#include "state/Reward.h"
#include "state/towers_floors.h"
#include "support/PlayerTest.h"

namespace {

// The player can pass several floors of the tower at once.
struct TowerRush : VeteranTest {
    static constexpr int OrdersPerFloor = 3;  // tower orders
    // Opens the dialog for a player who has this number of tower orders.
    void open(int towerOrders) {
        stage.server("charge(TowerOrders, owned(TowerOrders)) grant(TowerOrders, " + std::to_string(towerOrders) + ")");
        GlobelValue::curTowerLayerId = 1;  // the first floor, which brings 100 merit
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
    open(OrdersPerFloor * 200);
    typeFloors("150");
    expect({"100 at most.", "100"});  // the text field changes to 100
}

TEST_F(TowerRush, TheTowerOrdersLimitTheNumberOfFloors) {
    open(OrdersPerFloor + 2);
    typeFloors("50");
    expect({"You have not enough tower orders.", "1"});  // the text field changes to 1
    expect({"100"});                                     // merit for the first floor
    start();
    EXPECT_EQ(stage.lastSent<Protocol::Packet_C2S_AutoRushTowerExchange>().count, 1u);
}

TEST_F(TowerRush, TheOkButtonIsIgnoredWhileTheGameWaitsForTheRewards) {
    open(OrdersPerFloor * 5);
    stage.server("unanswered(C_2_S_AUTORUSH_TOWER_EXCHANGE)");
    typeFloors("5");
    start();
    stage.run(0.2f);  // until the button has turned itself off
    tap("OK");
    EXPECT_FALSE(stage.shows("CCOKDialog"));  // the question that the player must confirm
}

TEST_F(TowerRush, TheRewardsOfAllFloorsAreAddedUp) {
    constexpr int unknownItem = 99999;  // has no name, so the game doesn't list it
    const Protocol::Packet_S2C_AutoRushTowerExchange won{
        .rewards = {{Reward::Merit, 5}, {Reward::Silver, 9}, {Reward::Item, unknownItem}, {Reward::Merit, 7}}};
    open(OrdersPerFloor * 2);
    stage.server(on(C_2_S_AUTORUSH_TOWER_EXCHANGE, sends(S_2_C_AUTORUSH_TOWER_EXCHANGE, won)));
    typeFloors("2");
    start();
    expect({"You have won Merit:12.Silver:9"});  // 5 + 7 merit
}

TEST_F(TowerRush, IsFreeForPlayersWithAVipLevel) {
    open(OrdersPerFloor * 5);
    GlobelValue::charInfo.vipLevel = 1;
    typeFloors("5");
    expect({"Gold 0", "From floor", "1"});
    EXPECT_FALSE(stage.shows("You have not enough tower orders."));
}

TEST_F(TowerRush, PlayersWithoutAVipLevelPayOneGoldForEachFloor) {
    open(OrdersPerFloor * 5);
    arrives("player.vip, player.gold = 0, 5 sendCharacter()");
    typeFloors("5");
    expect({"Gold 5", "Merit", "500"});  // 100 merit for each floor
    start();
    EXPECT_EQ(GlobelValue::charInfo.gold, 0u);
    EXPECT_EQ(GlobelValue::charInfo.towerOrders, 0u);
}

TEST_F(TowerRush, APlayerWithoutAVipLevelNeedsGoldForEachFloor) {
    open(OrdersPerFloor * 5);
    GlobelValue::charInfo.vipLevel = 0;
    GlobelValue::charInfo.gold = 4;  // each floor costs 1
    typeFloors("5");
    start();
    expect({"You have not enough gold."});
    EXPECT_FALSE(stage.hasSent<Protocol::Packet_C2S_AutoRushTowerExchange>());
}

}  // namespace
