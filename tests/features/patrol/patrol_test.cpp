// Tests the patrol against peer/answers/patrol.lua. A patrol draws an area, a location and a person. The sample world
// has two of each. When the server draws again, it always takes the other one.
#include "features/patrol/Patrol.h"

#include <gtest/gtest.h>

#include "features/city/CCMainCtiyDialog.h"
#include "net/messages/character.h"
#include "state/GlobelValue.h"
#include "state/patrol.h"
#include "support/PlayerTest.h"

using namespace Protocol;
namespace G = GlobelValue;

namespace {

struct Patrols : VeteranTest {
    enum Target { Area, Location, Person };
    void begin(const std::string& changes = "") { open("CCPatrolDialog", "local patrol = player.patrol " + changes); }
    void redraw(Target position) { tap({313 + 180 * float(position), 168}); }
    // Chooses the target that the automatic patrols should look for.
    void aim(Target position, const char* name) {
        stage.tap({230 + 170 * float(position), 295});
        stage.run(0.1f);
        tap(name);
    }
    void setCount(const char* count) {
        stage.tap({300, 220});  // the field for the number of patrols
        stage.type(count);
        stage.run(0.3f);
    }
};

TEST(PatrolPrices, EachPatrolCostsMoreThanTheLastUpToALimit) {
    // Each `Prices` has the next price, its increase after each patrol, and its limit.
    EXPECT_EQ((Patrol::Prices{20, 5, 50}.total(2)), 45);
    EXPECT_EQ((Patrol::Prices{48, 5, 50}.total(3)), 148);
    EXPECT_EQ((Patrol::Prices{20, 5, 50}.affordable(100)), 3);
    EXPECT_EQ((Patrol::Prices{50, 5, 50}.affordable(200)), 4);
    // A large discount can round the price and its increase down to 0. Then `affordable` must not divide by 0 or run
    // forever.
    EXPECT_EQ((Patrol::Prices{0, 0, 5}.affordable(200)), 0);
}

TEST_F(Patrols, ThePatrolButtonOfACityGateOpensThePatrolDialog) {
    addToScene(make<CCMainCtiyDialog>(13));
    stage.run(0.1f);
    tap("Patrol");
    expect({"CCPatrolDialog", "Patrol", "16/16"});
    EXPECT_FALSE(stage.shows("CCMainCtiyDialog"));
}

TEST_F(Patrols, ReplacingTheTargetAreaWithARandomOneCosts5000Silver) {
    begin();
    expect({"16/16", "The usual pay"});
    const uint32_t silver = G::charInfo.silver;
    redraw(Area);
    expect({"80000Silver"});
    EXPECT_FALSE(stage.shows("Harbour"));
    stage.run(1.1f);
    expect({"Harbour", "Gate", "Smuggler"});
    tap("Set out");
    expect({"15/16"});
    EXPECT_EQ(G::charInfo.silver, silver - 5000 + 80000);
    tap("Prizes");
    expect({"Silver 7200", "Sentry"});
}

TEST_F(Patrols, ASecondTargetCannotBeReplacedBeforeTheReplyToTheFirst) {
    begin("on(C_2_S_PATROL_REFRESH, function() end)");
    G::charInfo.silver = 4999;
    redraw(Location);
    EXPECT_FALSE(stage.hasSent<Packet_C2S_PatrolRefresh>());
    tap("OK");
    G::charInfo.silver = 5000;
    redraw(Location);
    redraw(Person);
    expect({"The last draw is not over yet."});
    EXPECT_EQ(stage.lastSent<Packet_C2S_PatrolRefresh>().position, uint32_t(Location));
}

TEST_F(Patrols, WithoutVipNoPatrolCanBeBoughtForGold) {
    G::charInfo.vipLevel = 0;
    begin("patrol.free = 0 player.vip = 0");
    stage.tap({640, 35});  // the button "For gold", which is hidden
    stage.run(0.1f);
    EXPECT_FALSE(stage.shows("CCOKDialog"));
    EXPECT_FALSE(stage.hasSent<Packet_C2S_PatorlOK>());
}

TEST_F(Patrols, WithoutVipAutomaticPatrolsStopAfterTheFreeOnes) {
    G::charInfo.vipLevel = 0;
    begin("patrol.free = 3 player.vip = 0");
    const uint32_t gold = G::charInfo.gold;
    tap("Automatic");
    setCount("9");
    expect({"3"});
    stage.server("player.patrol.free = 2");  // the assistant has used another patrol
    tap("OK");
    stage.run(3);
    expect({"0/16", "Automatic"});
    EXPECT_FALSE(stage.shows("CCOKDialog"));
    EXPECT_EQ(G::charInfo.gold, gold);
}

TEST_F(Patrols, AutomaticPatrolsAskBeforeTheySpendGold) {
    begin("patrol.free = 2 patrol.cost = 20");
    const uint32_t silver = G::charInfo.silver, gold = G::charInfo.gold;
    tap("Automatic");
    aim(Area, "Harbour");
    aim(Location, "Gate");
    aim(Person, "Smuggler");
    setCount("4");
    tap("OK");
    expect({"These patrols will cost about 45 gold. Go on?"});
    tap("OK");
    stage.run(1);
    expect({"0/16", "Stop"});
    EXPECT_EQ(G::charInfo.gold, gold);
    tap("OK");
    stage.run(1);
    tap("Cancel");
    expect({"Automatic"});
    EXPECT_EQ(G::charInfo.gold, gold - 20);
    EXPECT_EQ(G::charInfo.silver, silver + 3 * 80000 - 5 * 5000);  // three patrols, and five new targets
    EXPECT_EQ(G::s_autoPatrolConfig,
              (std::map<std::string, int32_t>{{"area", 2}, {"location", 1}, {"person", 1}, {"count", 4}}));
}

TEST_F(Patrols, AutomaticPatrolsReplaceTargetsOnlyUntilAllChosenOnesAppear) {
    begin("patrol.free = 2");
    const uint32_t silver = G::charInfo.silver;
    tap("Automatic");
    aim(Area, "Harbour");
    aim(Location, "Gate");
    aim(Person, "Smuggler");
    setCount("2");
    tap("OK");
    stage.run(3);
    expect({"0/16", "Automatic"});
    EXPECT_EQ(G::charInfo.silver, silver + 2 * 80000 - 2 * 5000);
}

TEST_F(Patrols, AutomaticPatrolsWaitForTheReplyToTheCurrentPatrol) {
    begin();
    G::s_autoPatrolConfig = {{"area", 99}, {"location", -1}};  // no such targets, so any will do
    stage.server("on(C_2_S_PATROL_OK, function() end)");
    tap("Set out");
    tap("Automatic");
    setCount("2");
    stage.sent.clear();
    tap("OK");
    EXPECT_FALSE(stage.shows("CCOKDialog"));
    EXPECT_FALSE(stage.hasSent<Packet_C2S_PatorlOK>());
    // Each patrol brings as much merit as free patrols are left.
    stage.server(R"(local free = 15
        local function tell()
            local area, location, person, price = 1, 1, 1, 5
            send(S_2_C_PATROL_INFO, u32(area), u32(location), u32(person), u32(0), u32(price), i32(free))
        end
        on(C_2_S_PATROL_OK, function()
            free = free - 1
            tell()
            local rewards = rows(u32, { { Merit, free } }, function(one) return u32(one[1]), u32(one[2]), u32(0) end)
            send(S_2_C_PATROL_REWARD, rewards)
        end)
        tell())");
    stage.run(1);
    expect({"13/16", "Automatic", "2800", "2600"});  // 14 and 13 merit, times the player's level of 200
    EXPECT_FALSE(stage.hasSent<Packet_C2S_PatrolRefresh>());
}

TEST_F(Patrols, AutomaticPatrolsStopIfTheChosenTargetDoesNotExist) {
    G::g_patrolAutoCount = 5;
    G::g_patrolAutoTypes = {"Atlantis", "Any", "Any"};
    begin();
    stage.run(0.5f);
    expect({"16/16", "Automatic"});
    EXPECT_FALSE(stage.hasSent<Packet_C2S_PatrolRefresh>());
}

TEST_F(Patrols, AfterTheAssistantUsesTheLastFreePatrolTheNextCostsGold) {
    begin("patrol.free = 1");
    arrives(
        "player.patrol.free = 0 player.patrol.drawn[1] = 2 "
        "received(player.link, u32(C_2_S_PATROL_INFO))");
    stage.run(1.2f);
    expect({"0/16", "Harbour", "For gold"});
    EXPECT_FALSE(stage.shows("Set out"));
}

}  // namespace
