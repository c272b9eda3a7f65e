// Tests the patrol against peer/answers/patrol.lua. A patrol draws an area, a location and a person. The sample world
// has two of each. When the server draws again, it always takes the other one.
#include "features/patrol/Patrol.h"

#include <gtest/gtest.h>

#include "features/city/CCMainCtiyDialog.h"
#include "net/messages/character.h"
#include "net/messages/city_life.h"
#include "state/GlobelValue.h"
#include "state/patrol.h"
#include "state/Reward.h"
#include "support/PlayerTest.h"

using namespace Protocol;
namespace G = GlobelValue;

namespace {

struct Patrols : VeteranTest {
    enum Target { Area, Location, Person };
    static constexpr int Replacement = 5000;  // the silver for another target
    // The silver for a patrol to the harbour, the gate and the smuggler: 400 for each of the player's 200 levels
    static constexpr int SmugglersPay = 80000;
    static constexpr char Question[] = "CCOKDialog";   // for example, whether to pay gold
    static constexpr float UntilTargetsAppear = 1.1f;  // seconds. New targets appear after an animation.
    void openPatrol(const std::string& before = "") {
        open("CCPatrolDialog", "local patrol = player.patrol " + before);
    }
    // Fails if the dialog doesn't show this number of free patrols. The player has 16 a day.
    void expectFreePatrols(int left) { expect({(to_str(left) + "/16").c_str()}); }
    // True while automatic patrols run. Then the button "Automatic" is called "Stop".
    bool isAutomatic() const { return !stage.shows("Automatic"); }
    // Presses the button below a target, which draws another one.
    void replace(Target target) { tap({313 + 180 * float(target), 168}); }

    // In the dialog for automatic patrols
    void chooseTarget(Target target, const char* name) {
        stage.tap({230 + 170 * float(target), 295});
        stage.run(0.1f);
        tap(name);
    }
    void enterNumberOfPatrols(const char* number) {
        stage.tap({300, 220});  // the text field
        stage.type(number);
        stage.run(0.3f);
    }
};

TEST(PatrolPrices, EachPatrolCostsMoreThanTheLastUpToALimit) {
    // Each `Prices` has the next price, its increase after each patrol, and its limit.
    EXPECT_EQ((Patrol::Prices{20, 5, 50}.total(2)), 20 + 25);
    EXPECT_EQ((Patrol::Prices{48, 5, 50}.total(3)), 48 + 50 + 50);
    EXPECT_EQ((Patrol::Prices{20, 5, 50}.affordable(100)), 3);  // 20 + 25 + 30, but not 35 more
    EXPECT_EQ((Patrol::Prices{50, 5, 50}.affordable(200)), 200 / 50);
}

// A large discount can round the price and its increase down to 0. Then `affordable` must not divide by 0 or run
// forever.
TEST(PatrolPrices, NoPatrolCanBeBoughtIfTheDiscountedPriceIsZero) {
    EXPECT_EQ((Patrol::Prices{.next = 0, .step = 0, .cap = 5}.affordable(200)), 0);
}

TEST_F(Patrols, ThePatrolButtonOfACityGateOpensThePatrolDialog) {
    const int cityGate = 13;
    addToScene(make<CCMainCtiyDialog>(cityGate));
    tap("Patrol");
    expect({"CCPatrolDialog", "Sixteen patrols a day are free."});
    EXPECT_FALSE(stage.shows("CCMainCtiyDialog"));
}

TEST_F(Patrols, ReplacingTheTargetAreaWithARandomOneCosts5000Silver) {
    openPatrol();
    stage.run(UntilTargetsAppear);
    expect({"Rampart", "To draw a column anew costs 5000 silver."});
    const uint32_t silver = G::charInfo.silver;
    replace(Area);
    EXPECT_FALSE(stage.shows("Harbour"));
    stage.run(UntilTargetsAppear);
    expect({"Harbour"});
    EXPECT_EQ(G::charInfo.silver, silver - Replacement);
}

TEST_F(Patrols, APatrolToASpecialCombinationOfTargetsBringsTheShownSilver) {
    openPatrol();
    expect({"The usual pay"});
    replace(Area);
    stage.run(UntilTargetsAppear);
    expect({"Harbour", "Gate", "Smuggler"});
    expect({(to_str(SmugglersPay) + " Silver").c_str()});
    const uint32_t silver = G::charInfo.silver;
    tap("Set out");
    EXPECT_EQ(G::charInfo.silver, silver + SmugglersPay);
    expectFreePatrols(15);
}

TEST_F(Patrols, ThePrizesButtonListsTheSpecialCombinationsOfTargets) {
    openPatrol();
    tap("Prizes");
    expect({"Harbour", "Gate", "Smuggler"});
    // The list multiplies the 400 silver by a fixed 18, but the patrol itself by the player's level.
    expect({"Silver 7200"});
    expect({"Rampart", "Teahouse", "Sentry", "Steel glaive"});  // the other special combination, and its prize
}

TEST_F(Patrols, TheDialogNamesTheItemThatASpecialCombinationBrings) {
    openPatrol("patrol.drawn = { 1, 2, 2 }");  // the rampart, the teahouse and the sentry
    expect({"Prize:", "Steel glaive"});
}

TEST_F(Patrols, ASecondTargetCannotBeReplacedBeforeTheReplyToTheFirst) {
    openPatrol("unanswered(C_2_S_PATROL_REFRESH)");
    replace(Location);
    replace(Person);
    expect({"The last draw is not over yet."});
    EXPECT_EQ(stage.lastSent<Packet_C2S_PatrolRefresh>().position, uint32_t(Location));
}

TEST_F(Patrols, ATargetCannotBeReplacedWithTooLittleSilver) {
    openPatrol();
    G::charInfo.silver = Replacement - 1;
    replace(Location);
    expect({"A new draw costs 5000 silver."});
    EXPECT_FALSE(stage.hasSent<Packet_C2S_PatrolRefresh>());
    tap("OK");
    G::charInfo.silver = Replacement;
    replace(Location);
    EXPECT_TRUE(stage.hasSent<Packet_C2S_PatrolRefresh>());
}

TEST_F(Patrols, APatrolForGoldNeedsTheShownPrice) {
    openPatrol("patrol.free = 0 patrol.cost = 20");
    G::charInfo.gold = 19;
    tap("For gold");
    expect({"Another patrol costs ", "20 gold"});
    tap("OK");
    expect({"You lack the gold for a patrol."});
    tap("OK");
    G::charInfo.gold = 20;
    tap("For gold"), tap("OK");
    EXPECT_TRUE(stage.hasSent<Packet_C2S_PatorlOK>());
}

TEST_F(Patrols, WithoutVipNoPatrolCanBeBoughtForGold) {
    G::charInfo.vipLevel = 0;
    openPatrol("patrol.free = 0 player.vip = 0");
    EXPECT_FALSE(stage.shows("For gold"));
    tap("Set out");  // is disabled
    EXPECT_FALSE(stage.shows(Question));
    EXPECT_FALSE(stage.hasSent<Packet_C2S_PatorlOK>());
}

TEST_F(Patrols, WithoutVipThePlayerCannotEnterMoreAutomaticPatrolsThanAreFree) {
    G::charInfo.vipLevel = 0;
    openPatrol("patrol.free = 3 player.vip = 0");
    tap("Automatic");
    enterNumberOfPatrols("9");
    expect({"3"});
}

TEST_F(Patrols, NoAutomaticPatrolStartsIfThePlayerCancelsTheirDialog) {
    openPatrol();
    tap("Automatic");
    tap("Cancel");
    EXPECT_FALSE(stage.shows("PatrolAutoPanel"));  // the dialog for automatic patrols
    expectFreePatrols(16);
}

TEST_F(Patrols, WithoutVipAutomaticPatrolsStopAfterTheFreeOnes) {
    G::charInfo.vipLevel = 0;
    openPatrol("patrol.free = 3 player.vip = 0");
    const uint32_t gold = G::charInfo.gold;
    tap("Automatic");
    expect({"3"});                           // without another number, all free patrols take place
    stage.server("player.patrol.free = 2");  // the assistant, which does daily chores, has used one
    tap("OK");
    EXPECT_FALSE(stage.shows("PatrolAutoPanel"));
    expectFreePatrols(0);
    EXPECT_FALSE(isAutomatic());
    EXPECT_FALSE(stage.shows(Question));
    EXPECT_EQ(G::charInfo.gold, gold);
}

TEST_F(Patrols, AutomaticPatrolsAskBeforeTheySpendGold) {
    openPatrol("patrol.free = 2 patrol.cost = 20");
    const uint32_t gold = G::charInfo.gold;
    tap("Automatic");
    enterNumberOfPatrols("4");
    tap("OK");
    expect({"These patrols will cost about 45 gold. Go on?"});  // 20 + 25 for two patrols
    tap("OK");
    expectFreePatrols(0);
    expect({"Stop"});  // the automatic patrols still run, but the game asks again before it pays
    EXPECT_EQ(G::charInfo.gold, gold);
    G::charInfo.gold = 20;  // just enough for the next patrol
    tap("OK");
    EXPECT_EQ(G::charInfo.gold, gold - 20);
    tap("Cancel");  // answers the question about the last patrol
    EXPECT_FALSE(isAutomatic());
    EXPECT_EQ(G::charInfo.gold, gold - 20);
}

TEST_F(Patrols, TheGameRemembersTheSettingsOfAutomaticPatrols) {
    openPatrol();
    tap("Automatic");
    chooseTarget(Area, "Harbour");
    chooseTarget(Location, "Gate");
    enterNumberOfPatrols("3");
    tap(Plus);
    tap("OK");
    logIn("veteran");  // the server has stored the settings
    const int any = 0, gate = 1, harbour = 2;
    EXPECT_EQ(G::s_autoPatrolConfig,
              (std::map<std::string, int32_t>{{"area", harbour}, {"location", gate}, {"person", any}, {"count", 4}}));
    openPatrol();
    tap("Automatic");
    expect({"Harbour", "Any"});  // the area and the person
}

TEST_F(Patrols, AutomaticPatrolsReplaceTargetsOnlyUntilAllChosenOnesAppear) {
    openPatrol("patrol.free = 3");  // the first targets are the rampart, the gate and the smuggler
    const uint32_t silver = G::charInfo.silver;
    tap("Automatic");
    chooseTarget(Area, "Harbour");
    chooseTarget(Location, "Gate");
    chooseTarget(Person, "Smuggler");
    enterNumberOfPatrols("3");
    tap("OK");
    expectFreePatrols(0);
    EXPECT_FALSE(isAutomatic());
    // The server draws another area after each patrol, and another location after the second. So the game must replace
    // the area before each of the three patrols, and the location only before the third.
    const int replacedAreas = 3, replacedLocations = 1;
    EXPECT_EQ(G::charInfo.silver, silver + 3 * SmugglersPay - (replacedAreas + replacedLocations) * Replacement);
}

TEST_F(Patrols, AutomaticPatrolsWaitForTheReplyToTheCurrentPatrol) {
    openPatrol();
    stage.moveServer(2);
    stage.tap("Set out");
    stage.tap("Automatic");
    enterNumberOfPatrols("2");
    stage.tap("OK");
    stage.run(0.5f);
    EXPECT_EQ(stage.timesSent<Packet_C2S_PatorlOK>(), 1);
    stage.moveServer(Distance);  // as fast as normally
    stage.run(4);
    EXPECT_EQ(stage.timesSent<Packet_C2S_PatorlOK>(), 1 + 2);
    expectFreePatrols(16 - 3);
    EXPECT_FALSE(isAutomatic());
}

TEST_F(Patrols, TwoRewardsThatArriveTogetherAreBothShown) {
    const auto sendsMerit = [](uint32_t merit) {
        return sends(S_2_C_PATROL_REWARD, Packet_S2C_PatrolReward{.rewards = {{Reward::Merit, merit}}});
    };
    openPatrol();
    arrives(sendsMerit(14) + " " + sendsMerit(13));
    expect({"2800 ", "2600 "});  // multiplied by the player's level of 200
}

TEST_F(Patrols, AutomaticPatrolsReplaceNoTargetsIfTheSavedOnesDoNotExist) {
    G::s_autoPatrolConfig = {{"area", 99}, {"location", -1}};
    openPatrol();
    tap("Automatic");
    enterNumberOfPatrols("2");
    tap("OK");
    expectFreePatrols(16 - 2);
    EXPECT_FALSE(isAutomatic());
    EXPECT_FALSE(stage.hasSent<Packet_C2S_PatrolRefresh>());
}

TEST_F(Patrols, AutomaticPatrolsStopIfTheChosenTargetDoesNotExist) {
    // The dialog continues the automatic patrols from before.
    G::g_patrolAutoCount = 5;
    G::g_patrolAutoTypes = {"Atlantis", "Any", "Any"};
    openPatrol();
    stage.run(0.5f);
    expectFreePatrols(16);
    EXPECT_FALSE(isAutomatic());
    EXPECT_FALSE(stage.hasSent<Packet_C2S_PatrolRefresh>());
}

TEST_F(Patrols, AfterTheAssistantUsesTheLastFreePatrolTheNextCostsGold) {
    openPatrol("patrol.free = 1");
    expect({"Set out"});
    const int harbour = 2;
    // The assistant does daily chores for the player. It has sent the last free patrol to the harbour.
    arrives(sends(S_2_C_PATROL_INFO,
                  Packet_S2C_PatrolInfo{.areaId = harbour, .locationId = 1, .personId = 1, .freeLeft = 0}));
    stage.run(UntilTargetsAppear);
    expectFreePatrols(0);
    expect({"Harbour", "For gold"});
    EXPECT_FALSE(stage.shows("Set out"));
}

}  // namespace
