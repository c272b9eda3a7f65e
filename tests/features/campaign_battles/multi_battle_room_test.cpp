#include "net/messages/multi_battle_room.h"

#include <algorithm>

#include "net/messages/character.h"
#include "net/messages/events.h"
#include "state/event_states.h"
#include "state/GlobelValue.h"
#include "support/PlayerTest.h"

namespace {

// Legions hold the cities. The player's legion, the Red Banner, attacks two of them: "Salt works" and "Iron mine".
// Eight lords take part in each attack, and the player can join them. Seven lords of the River Guard defend the iron
// mine.
struct BattleRoom : VeteranTest {
    CCScene* below = stage.scene();
    std::string holderOfIronMine() {
        const std::string ironMine = "29";
        return stage.atServer("legionName(holderOf(" + ironMine + "))");
    }
    void join(const char* city) {
        open("CCPVPBattleDialog");
        tap(city);
        tap("Join");
        stage.run(0.6f);
    }
    // Lets the battle begin, and waits until the first teams of its replay march in.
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
    // Up to 50 teams can fight on each side.
    expect({"River Guard", "7/50"});  // the seven defenders
    expect({"veteran", "9/50"});      // the player and eight other attackers
}

TEST_F(BattleRoom, ShowsTheTimeUntilTheBattle) {
    join("Iron mine");
    arrives(sends(S_2_C_MUTIL_BATTLER_PVP_ADD_REP, Protocol::Packet_S2C_MutiBattlerPVPAddRep{.start = {90}}));
    stage.run(1);
    expect({"Begins in", "01:29"});
}

TEST_F(BattleRoom, TheDraftButtonOpensTheDraft) {
    join("Iron mine");
    tap("Draft");
    expect({"CCDraftDialog"});
}

TEST_F(BattleRoom, AfterAVictoryThePlayersLegionHoldsTheCity) {
    join("Iron mine");
    EXPECT_EQ(holderOfIronMine(), "River Guard");
    watchFight();
    tap("Skip");
    stage.run(1);
    tap("Leave");
    EXPECT_EQ(stage.scene(), below);              // the replay is closed
    EXPECT_EQ(holderOfIronMine(), "Red Banner");  // the player's legion
    open("CCPVPBattleDialog");                    // lists the cities that the legion attacks
    EXPECT_FALSE(stage.shows("Iron mine"));
}

TEST_F(BattleRoom, TheReplayNamesTheDefendersAndThePlayersRewardAndLosses) {
    join("Iron mine");
    const uint32_t soldiers = GlobelValue::charInfo.soldiers, merit = GlobelValue::charInfo.merit;
    watchFight();
    EXPECT_TRUE(stage.mentions("River Guard "));
    tap("Skip");
    stage.run(1);
    const uint32_t won = GlobelValue::charInfo.merit - merit, lost = soldiers - GlobelValue::charInfo.soldiers;
    EXPECT_GT(won, 0u);
    expect({("Result: Merit*" + std::to_string(won) + "  Soldiers*-" + std::to_string(lost) + " ").c_str()});
}

TEST_F(BattleRoom, InspiringTheSoldiersLightsALampFor10Gold) {
    join("Iron mine");
    const uint32_t gold = GlobelValue::charInfo.gold;
    EXPECT_FALSE(stage.shows(LitLamp));
    tap(InspireForGold);
    expect({"Your soldiers take heart.", LitLamp});
    EXPECT_EQ(GlobelValue::charInfo.gold, gold - 10);
}

TEST_F(BattleRoom, APlayerWhoJoinsIsShownWithHisTwoCounters) {
    join("Salt works");
    using Change = Protocol::Packet_S2C_MutiBattlerPlayerChange;
    const uint8_t attackers = 1;
    arrives(sends(S_2_C_MUTIL_BATTLER_PLAYER_CHANGE,
                  Change{.action = Change::Joins, .side = attackers, .player = {"Zhao", {7, 8}}}));
    stage.run(0.6f);  // the teams are updated twice a second
    expect({"Zhao", "7", "8"});
}

TEST_F(BattleRoom, ASecondTapOnTheInspireButtonIsIgnoredDuringTheCoolDown) {
    join("Iron mine");
    tap(InspireForGold);
    tap(InspireForGold);
    EXPECT_EQ(stage.timesSent<Protocol::Packet_C2S_RequestMutiBattleInspire>(), 1);
}

// Checks the sample server, on which other tests rely.
TEST_F(BattleRoom, AnAttackWithoutSoldiersFails) {
    stage.server("player.soldiers = 0 sendStocks()");
    join("Iron mine");
    const uint32_t merit = GlobelValue::charInfo.merit;
    watchFight();
    EXPECT_EQ(holderOfIronMine(), "River Guard");  // still the defenders
    EXPECT_EQ(GlobelValue::charInfo.merit, merit);
}

TEST_F(BattleRoom, AFailedInspirationCanBeRepeatedIfTheCoolDownIsOver) {
    join("Salt works");
    const int32_t over = -5;
    const uint8_t failed = 1, lamp = 2;  // the reply names a lamp, but this one must not light up
    const Protocol::Packet_S2C_MutiBattleInspire failure{.result = failed, .level = lamp, .coolDown = {over}};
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
    expect({"Southport", "0/50", "3/50"});  // no attackers, and the three teams of the garrison
    EXPECT_EQ(std::ranges::count(stage.texts(), "Road guards"), 3);
}

}  // namespace
