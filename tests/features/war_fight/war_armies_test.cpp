#include "app/CCDataUitls.h"
#include "engine/Clock.h"
#include "features/war_fight/WarFightPlots.h"
#include "features/war_fight/WarFightResItemInfo.h"
#include "net/messages/character.h"
#include "state/GlobelValue.h"
#include "state/war_fight.h"
#include "WarFightTest.h"

namespace {

using namespace Protocol;
using namespace WarFight;
namespace G = GlobelValue;

struct WarTabs : WarFightTest {
    void enterAt(const char* tab, const std::string& state = "") {
        enterWar(
            "war.bases = {{city = 1, point = 1}, {city = 2, point = 1}} "
            "war.armies = {worldWar.newArmy(1, 1), worldWar.newArmy(2, 1)} " +
            state);
        tapAt({280, 35});
        if (*tab) tap(tab);
    }
    void close() { tapAt({769, 449}); }
    void payWithFood() { tapAt({272, 50}); }
    bool showsAnHour() {
        return std::ranges::any_of(stage.texts(), [](const std::string& text) { return text.starts_with("01:01:"); });
    }
    void leaveBattle() {
        ASSERT_TRUE(stage.shows("CCPersonerBattleScene"));
        CCDirector::shared().popScene();
        stage.run(0.5f);
    }
};

TEST_F(WarTabs, AReserveArmyReplacesADismissedOneAndMarchesOut) {
    enterAt("", "war.armies[2] = nil");
    press(89);
    tapAt({400, 310});
    tapAt({400, 250});
    EXPECT_TRUE(says(98));
    press(135);
    tapAt({330, 315});
    tapAt({700, 400});
    press(97);
    EXPECT_TRUE(says(177, 500));
    ASSERT_EQ(G::s_worldCityArmyInfo.armies.size(), 2u);
    EXPECT_EQ(G::s_worldCityArmyInfo.armies[1].cityId, 2u);

    tap("Reserves");
    press(105);
    tapAt({400, 310});
    press(97);
    ASSERT_EQ(G::s_worldCityReserveArmyInfo.armies.size(), 1u);
    const uint32_t id = G::s_worldCityReserveArmyInfo.armies[0].armyId;
    EXPECT_EQ(food(), 2000);
    tapAt({170, 395});
    tapAt({420, 40});
    tapCity(2);
    agree();
    EXPECT_TRUE(says(396));
    EXPECT_EQ(reserve(id)->targetCityId, 2u);

    tapAt({280, 35});
    press(99);
    agree();
    EXPECT_FALSE(army(1) || reserve(id));
    ASSERT_TRUE(army(id));
    EXPECT_EQ(army(id)->state, WorldCityArmyInfo::Marching);
    EXPECT_EQ(food(), 2250);
}

TEST_F(WarTabs, TheShownCostOfNewArmiesLeavesOutThoseThatTheServerRefused) {
    enterAt("", "war.armies = {}");
    press(89);
    tapAt({90, 365});
    stage.server("war.food = 600");
    press(97);
    stage.run(0.3f);
    EXPECT_TRUE(says(177, 500));
    EXPECT_EQ(G::s_worldCityArmyInfo.armies.size(), 1u);
}

TEST_F(WarTabs, ANewArmyIsAddedAndPaidForEvenIfTheReplyIsLate) {
    enterAt("", "war.armies[2] = nil");
    press(89);
    tapAt({400, 310});
    stage.server("unanswered(C_2_S_WORLD_CITY_ARMY_CREATE)");
    stage.tap(game_str("worldfight.label.text97").c_str());
    const uint32_t id = stage.lastSent<Packet_C2S_WorldCityArmyCreate>().generalId;
    stage.run(31);
    close();
    arrives("send(S_2_C_WORLD_CITY_ARMY_CREATE, u32(1), u64(1), u32(0), u32(0), u32(" + to_str(id) +
            "), i32(2500), u32(1), u32(0), u32(0))");
    ASSERT_TRUE(army(id));
    EXPECT_EQ(army(id)->cityId, 1u);
    EXPECT_EQ(food(), 2500);
}

TEST_F(WarTabs, TheButtonToRaiseAnArmyDisappearsOnceThereIsOneForEachBase) {
    enterWar("war.bases = {{city = 1, point = 1}}");
    tapCity(1);
    EXPECT_TRUE(says(89));
    arrives("war.armies = {worldWar.newArmy(1, 1)} worldWar.sendArmies()");
    stage.run(1.1f);
    EXPECT_FALSE(says(89));
}

TEST_F(WarTabs, PayingGoldEndsAMarchAtOnceEvenIfThePlayerGetsAnotherArmyMeanwhile) {
    enterWar(
        "war.bases = {{city = 1, point = 1}} war.armies = {worldWar.newArmy(1, 1)} "
        "worldWar.march(war.armies[1], 2, 100)");
    tapCity(1);
    tap("c09_1.png");
    arrives("war.armies[2] = worldWar.newArmy(2, 1) worldWar.sendArmies()");
    stage.run(1.1f);
    agree();
    EXPECT_EQ(army(1)->cityId, 2u);
    EXPECT_EQ(army(1)->targetCityId, 0u);
    EXPECT_TRUE(says(179, army(1)->armyName.str(), "Heli"));
}

TEST_F(WarTabs, TheSelectedArmyMarchesEvenIfAnotherEndsItsFightMeanwhile) {
    enterWar("war.bases = {{city = 1, point = 1}} war.armies = {worldWar.newArmy(1, 1), worldWar.newArmy(2, 1)}");
    tapCity(2);
    tapAt({95, 59});
    arrives("send(S_2_C_WORLD_CITY_ARMY_MOVE, u64(1), u32(3), u32(2), u32(1), u32(0), u32(0))");
    press(25);
    arrives("send(S_2_C_WORLD_CITY_ARMY_MOVE, u64(1), u32(0), u32(2), u32(1), u32(0), u32(0))");
    agree();
    EXPECT_EQ(army(1)->targetCityId, 2u);
    press(25);
    EXPECT_TRUE(says(136));
}

// The player tries to select the marching army again and again, until it has arrived.
TEST_F(WarTabs, AnArmyCanMarchAgainAfterItsArrival) {
    for (const float later : {0.2f, 0.4f, 0.8f}) {
        enterWar(
            "war.bases = {{city = 1, point = 1}} war.armies = {worldWar.newArmy(1, 1)} "
            "worldWar.march(war.armies[1], 2, 1) war.armies[1].arrives = now() + 6");
        stage.run(later);
        tapCity(1);
        for (int i = 0; i < 90 && !stage.shows("d603.png"); ++i) {
            stage.tap(CCPoint{95, 59});
            stage.run(0.1f);
        }
        stage.tap(game_str("worldfight.label.text25").c_str());
        stage.run(0.1f);
        agree();
        EXPECT_EQ(army(1)->targetCityId, 1u) << later;
    }
}

TEST_F(WarTabs, TheListOfArmiesDoesNotReopenIfTheServerConfirmsAMarchLate) {
    enterAt("");
    press(78);
    tapCity(2);
    stage.moveServer(35);
    stage.tap(game_str("comfirm").c_str());
    stage.run(31);
    EXPECT_FALSE(says(184));
    stage.run(5);
    EXPECT_TRUE(says(184));
    EXPECT_FALSE(stage.shows("WarFightArmyInfo"));
}

TEST_F(WarTabs, ARefusedMarchShowsAnErrorInsteadOfTheWaitIndicator) {
    enterAt("", "war.armies[1].injury = 1");
    stage.server(
        "for _, id in ipairs { C_2_S_WORLD_CITY_BASE_DROP, C_2_S_WORLD_CITY_DISPATCH_ARMY, "
        "C_2_S_WORLD_CITY_BUY_ARMY_STATUS, C_2_S_WORLD_CITY_CURE_GENERAL, C_2_S_WORLD_CITY_ARMY_DISMISS, "
        "C_2_S_WORLD_CITY_DISPATCH_KILL_CD } do on(id, function() send(S_2_C_WORLD_CITY_ERRINFO, u32(1)) end) end");
    const auto isRefused = [&] {
        stage.run(0.5f);
        const bool isTold = says(358) && !stage.shows("CCProgress");
        stage.run(5);
        return isTold;
    };
    press(99);
    agree();
    EXPECT_TRUE(isRefused()) << "dismissal";
    tapAt({752, 352});
    press(198);
    agree();
    EXPECT_TRUE(isRefused()) << "cure";
    press(189);
    tapAt({320, 160});
    EXPECT_TRUE(isRefused()) << "purchase";
    tap("c52_1.png");
    press(78);
    tapCity(2);
    agree();
    EXPECT_TRUE(isRefused()) << "march";
    tap("Bases");
    tapAt({718, 357});
    agree();
    EXPECT_TRUE(isRefused()) << "base";
    close();
    tapCity(2);
    tapAt({680, 55});
    press(25);
    agree();
    EXPECT_TRUE(isRefused()) << "garrison";
    arrives("send(S_2_C_WORLD_CITY_ARMY_MOVE, u64(1), u32(1), u32(1), u32(1), u32(2), u32(99))");
    stage.run(1.1f);
    tap("c09_1.png");
    agree();
    EXPECT_TRUE(isRefused()) << "hurry";
}

TEST_F(WarTabs, AnArmySentFromAResourceMapCanBeRecalled) {
    enterWithArmy();
    tapCity(1);
    press(26);
    stage.run(0.5f);
    tapAt({280, 35});
    press(78);
    stage.run(0.5f);
    tapCity(2);
    agree();
    EXPECT_TRUE(says(184));
    EXPECT_EQ(army(1)->targetCityId, 2u);
    press(79);
    stage.tap(game_str("comfirm").c_str());
    EXPECT_TRUE(stage.until([this] { return army(1)->state == WorldCityArmyInfo::Returning; }));
    EXPECT_TRUE(comes([&] { return says(194); }, 5));
    EXPECT_EQ(army(1)->cityId, 1u);
}

TEST_F(WarTabs, AReserveArmyCannotTargetACityWithoutARoad) {
    enterAt("Reserves", "war.cities[11].lord = 1 war.reserves = {worldWar.newArmy(3, 1)}");
    tapAt({580, 352});
    tapCity(11);
    EXPECT_TRUE(says(330));
    EXPECT_FALSE(stage.hasSent<Packet_C2S_WorldCityReserveArmyEdit>());
    EXPECT_TRUE(says(106));
}

TEST_F(WarTabs, BuyingWinLevelsForAllArmiesStopsWhenTheFoodRunsOut) {
    enterAt("", "war.armies[1].wins, war.armies[2].wins, war.food = 3, 4, 1200");
    press(101);
    EXPECT_TRUE(says(213, 1650) && says(217, 1050));
    agree();
    EXPECT_TRUE(says(220));
    EXPECT_EQ(army(1)->winLevel, 5);
    EXPECT_EQ(army(2)->winLevel, 4);
    EXPECT_EQ(food(), 150);
    press(101);
    EXPECT_TRUE(says(256));
}

TEST_F(WarTabs, IfTheServerRefusesToBoostTheArmiesNoSuccessMessageAppears) {
    enterAt("", "war.reserves = {worldWar.newArmy(3, 1)}");
    stage.server("war.food = 0");
    for (const int done : {219, 221}) {
        press(102);
        agree();
        stage.run(0.3f);
        EXPECT_TRUE(says(145));
        EXPECT_FALSE(says(done));
        if (done == 219) tap("Reserves");
    }
}

TEST_F(WarTabs, GoldCuresTheWoundedGeneralOfAnArmy) {
    enterAt("", "war.armies[1].injury, war.food = 2, 250");
    const int64_t before = gold();
    tapAt({752, 352});
    press(209);
    tapAt({620, 290});
    EXPECT_TRUE(says(207, 150, 1));
    tapAt({350, 210});
    tapAt({460, 290});
    EXPECT_TRUE(says(208, 9, 2));
    tapAt({320, 160});
    EXPECT_EQ(army(1)->winLevel, 3);
    press(198);
    EXPECT_TRUE(says(332, 50));
    agree();
    EXPECT_TRUE(says(333));
    EXPECT_EQ(gold(), before - 59);
    EXPECT_EQ(std::ranges::count(stage.texts(), "Well"), 1);
}

TEST_F(WarTabs, TheServerCuresAnArmyEvenIfItsGeneralHasBeenDismissed) {
    enterAt("", "war.armies[1].injury, player.generals[1] = 2, nil");
    ASSERT_TRUE(army(1));
    tapAt({752, 352});
    press(198);
    agree();
    EXPECT_TRUE(says(333));
}

TEST_F(WarTabs, TheDetailsOfAnArmyCloseWhenItIsDismissed) {
    enterAt("", "war.armies[1].injury = 2");
    tapAt({752, 352});
    press(209);
    stage.moveServer(35);
    stage.tap(CCPoint{320, 160});
    stage.run(31);
    stage.tap(CCPoint{480, 160});
    stage.run(45);
    EXPECT_EQ(army(1)->winLevel, 2);
    EXPECT_EQ(std::ranges::count(stage.texts(), "2"), 1);
    arrives(
        "send(S_2_C_WORLD_CITY_CURE_GENERAL, u32(1)) "
        "send(S_2_C_WORLD_CITY_ARMY_DISMISS, u64(1), text(36, war.armies[1].name), i32(-1), u8(0), text(36) .. "
        "u32(0):rep(11))");
    stage.run(1);
    EXPECT_FALSE(stage.shows("WarFightOperationDialog"));
}

TEST_F(WarTabs, TheBoostDialogClosesEvenIfTheReplyIsMeantForAReserveArmy) {
    enterAt("");
    tapAt({752, 352});
    press(189);
    stage.server("unanswered(C_2_S_WORLD_CITY_BUY_ARMY_STATUS)");
    stage.tap(CCPoint{320, 160});
    arrives("send(S_2_C_WORLD_CITY_BUY_RESERVE_ARMY_STATUS, u8(1), u32(1), u32(1), u32(1))");
    stage.run(0.3f);
    EXPECT_FALSE(stage.shows("WarFightSingleArmyOperation"));
}

TEST_F(WarTabs, TheRefundForAReserveArmyGrowsWithItsWinLevelAndBoosts) {
    const std::array<int32_t, 4> cases[] = {{0, 0, 0, 500}, {1, 0, 0, 500}, {3, 2, 1, 1250}, {5, 10, 10, 4000}};
    for (const auto& [wins, first, second, worth] : cases) {
        WorldCityReserveArmyInfo one;
        std::tie(one.winLevel, one.statusLevel1, one.statusLevel2) = std::tie(wins, first, second);
        EXPECT_EQ(worthOf(&one), worth);
    }
}

TEST_F(WarTabs, TheLinkInABattleReportOpensAReplayUnlessItIsInvalid) {
    enterAt("", "war.reports = {{time = 43509, text = 'Won.', fight = {'veteran', lords[1].name, true}}}");
    press(100);
    expect({"195 summer 12:05:09"});
    arrives(
        "send(S_2_C_WORLD_CITY_BATTLE_REPORT, u32(0), u16(3), u16(2), counted([[<a "
        "href='event:21,../x,s1'>[odd]</a>]]))");
    stage.run(0.3f);
    tap("[odd]");
    EXPECT_FALSE(stage.shows("CCPersonerBattleScene"));
    tap("[watch]");
    expect({"Qian Bo"});
    leaveBattle();
    tapAt({420, 40});
    EXPECT_TRUE(says(99));
}

// The player opens the tab of the armies several times in a row, and the server sends the list of reports each time.
TEST_F(WarTabs, ABattleReportIsListedOnceEvenIfTheServerSendsItSeveralTimes) {
    enterAt("", "war.reports = {{time = 43509, text = 'Won.', fight = {'veteran', lords[1].name, true}}}");
    stage.tap("Bases");
    stage.run(0.05f);
    for (const char* tab : {"Armies", "Bases", "Armies"}) {
        stage.tap(tab);
        stage.run(0.05f);
    }
    stage.settle();
    press(100);
    EXPECT_EQ(std::ranges::count(stage.texts(), "[watch]"), 1);
}

TEST_F(WarTabs, BattleReportsAppearEvenIfTheirListIsOpenedBeforeTheReply) {
    enterAt("Bases", "war.reports = {{time = 43509, text = 'Won.', fight = {'veteran', lords[1].name, true}}}");
    stage.moveServer(1);
    stage.tap("Armies");
    stage.run(0.4f);
    stage.tap(game_str("worldfight.label.text100").c_str());
    stage.run(3);
    EXPECT_TRUE(stage.shows("[watch]"));
}

TEST_F(WarTabs, NoOtherArmyMarchesIfTheChosenOneIsDismissed) {
    enterAt("");
    stage.tap(CCPoint{674, 293});
    stage.run(0.5f);
    arrives(
        "send(S_2_C_WORLD_CITY_ARMY_DISMISS, u64(1), text(36, war.armies[2].name), i32(-1), u8(0), text(36) .. "
        "u32(0):rep(11))");
    arrives("send(S_2_C_WORLD_CITY_ARMY_MOVE, u64(1), u32(1), u32(1), u32(2), u32(1), u32(1))");
    stage.run(3);
    tapCity(2);
    agree();
    EXPECT_FALSE(stage.hasSent<Packet_C2S_WorldCityDispatchArmy>());
}

TEST_F(WarTabs, AFightingArmyHasNoMarchButton) {
    enterAt("");
    arrives(
        "send(S_2_C_WORLD_CITY_ARMY_DISMISS, u64(1), text(36, war.armies[2].name), i32(-1), u8(0), text(36) .. "
        "u32(0):rep(11))");
    stage.run(1.1f);
    EXPECT_EQ(std::ranges::count(stage.texts(), game_str("worldfight.label.text78")), 1);
    arrives("send(S_2_C_WORLD_CITY_BATTLE_START, u8(0), u32(now()), u16(1), u16(1), u16(0), u16(1))");
    stage.run(1.1f);
    EXPECT_FALSE(says(78));
}

TEST_F(WarTabs, TheListOfArmiesShowsAnArrivalEvenIfAResourceMapIsOpen) {
    enterWithArmy();
    tapCity(1);
    press(26);
    stage.run(0.5f);
    tapAt({280, 35});
    arrives("send(S_2_C_WORLD_CITY_ARMY_MOVE, u64(1), u32(1), u32(1), u32(1), u32(2), u32(3))");
    stage.run(1.1f);
    EXPECT_TRUE(says(195));
    stage.run(3);
    EXPECT_TRUE(says(194));
    EXPECT_EQ(army(1)->cityId, 2u);
}

TEST_F(WarTabs, AnArmyThatReachesTheWatchedBattlefieldFightsThere) {
    enterWithArmy();
    tapCity(2);
    press(28);
    arrives("send(S_2_C_WORLD_CITY_ARMY_MOVE, u64(1), u32(1), u32(1), u32(1), u32(2), u32(1))");
    stage.run(2);
    arrives("send(S_2_C_WORLD_CITY_BATTLE_START, u8(0), u32(now()), u16(1), u16(2), u16(0), u16(1))");
    EXPECT_EQ(army(1)->state, WorldCityArmyInfo::Fighting);
}

TEST_F(WarTabs, TheMarchButtonLeadsToTheWarMapEvenIfThePlayerHasVisitedTwoResourceMaps) {
    enterWithArmy();
    tapCity(1);
    press(26);
    stage.run(0.5f);
    arrives(
        "send(S_2_C_WORLD_CITY_BATTLE_FIELD_INFO, rows(u16, {1}, function() return u16(2) .. u16(3) .. u16(2) .. "
        "u32(0) end))");
    tapAt({280, 35});
    tap("Battles");
    press(131);
    press(26);
    stage.run(0.5f);
    tapAt({280, 35});
    press(78);
    stage.run(0.5f);
    EXPECT_TRUE(WarFightScene::isRunningScene());
}

TEST_F(WarTabs, AfterTheWarThePlayerLeavesAllItsScreensWithOneTap) {
    enterWithArmy();
    tapCity(3);
    press(87);
    tap("c52_1.png");
    tapCity(1);
    press(26);
    stage.run(0.5f);
    tapAt({280, 35});
    tap("Battles");
    press(28);
    ASSERT_TRUE(stage.shows("WarFightBattleFieldScene"));
    stage.server("war.ends = now()");
    ASSERT_TRUE(comes([&] { return stage.shows("WarFightReward"); }, 5));
    press(323);
    EXPECT_TRUE(comes([&] { return stage.shows("CCMainCtiyScene"); }, 5));
    stage.run(2);
    EXPECT_FALSE(WarFightMapLayer::sharedFightMapLayer());
}

TEST_F(WarTabs, TheLastBaseCannotBeGivenUp) {
    enterAt("Bases", "war.cities[1].defence = 5000 war.plots = {{id = 1, city = 1, ends = now() + 99}}");
    expect({"30(+30)", "5000/10000"});
    for (int i = 0; i < 2; ++i) {
        tapAt({718, 357});
        agree();
    }
    EXPECT_FALSE(base(1));
    EXPECT_TRUE(base(2) && says(59));
}

TEST_F(WarTabs, ALostBaseDisappearsFromTheOpenListOfBases) {
    enterAt("Bases", "table.insert(war.bases, {city = 6, point = 1})");
    arrives("table.remove(war.bases, 1) worldWar.sendBases()");
    stage.run(1.1f);
    tapAt({718, 357});
    agree();
    EXPECT_EQ(stage.lastSent<Packet_C2S_WorldCityBaseDrop>().cityId, 2u);
    EXPECT_TRUE(stage.shows("Scourges"));
}

TEST_F(WarTabs, ANewBattleAppearsInTheOpenListOfBattles) {
    enterAt("Battles");
    EXPECT_FALSE(says(28));
    arrives(
        "send(S_2_C_WORLD_CITY_BATTLE_FIELD_INFO, rows(u16, {3}, function(id) return u16(id) .. u16(1) .. u16(9) .. "
        "u32(0) end))");
    stage.run(1.1f);
    EXPECT_TRUE(says(28));
}

TEST_F(WarTabs, TheWatchButtonInTheListOfBattlesOpensTheBattlefield) {
    enterWithArmy();
    tapCity(3);
    press(87);
    tap("c52_1.png");
    tapAt({280, 35});
    tap("Battles");
    press(28);
    EXPECT_TRUE(stage.shows("WarFightBattleFieldScene"));
}

TEST_F(WarTabs, ThePlayerCanOccupyAResourcePointAndLeaveAMessageThere) {
    enterWithArmy();
    tapCity(1);
    press(26);
    stage.run(0.5f);
    tap("warFarm-1_2.png");
    press(34);
    EXPECT_TRUE(says(46, 100, 5));
    agree();
    leaveBattle();
    EXPECT_EQ(food(), 2900);
    EXPECT_EQ(G::s_worldCityPlayerInfo.resourcePointTimes, 1);
    ASSERT_NE(base(1)->pointId, 1u);
    WarFightResItemInfo::open(1, base(1)->pointId);
    stage.run(0.3f);
    press(37);
    tapAt({400, 260});
    stage.type("Mine");
    agree();
    expect({"Mine"});
}

TEST_F(WarTabs, FightingAScourgeCostsWarOrdersAndBringsMerit) {
    enterAt("Scourges", "war.freeSearches, war.vipSearches, war.orders = 2, 2, 19");
    int64_t before = gold();
    const uint8_t vip = std::exchange(G::charInfo.vipLevel, 5);
    press(285);
    expect({"This needs VIP level 6."});
    G::charInfo.vipLevel = vip;
    press(285);
    EXPECT_TRUE(says(377, 2, 30));
    agree();
    stage.run(0.3f);
    ASSERT_EQ(G::s_worldCityScourgeInfo.scourges.size(), 2u);
    tapAt({235, 250});
    press(293);
    agree();
    EXPECT_TRUE(says(380));
    tapAt({569, 341});
    close();
    tapAt({45, 370});
    for (int i = 0; i < 2; ++i) {
        press(278);
        agree();
    }
    EXPECT_TRUE(says(407, 59));
    EXPECT_EQ(gold(), before - 60);
    G::charInfo.vipLevel = 1;
    press(278);
    EXPECT_TRUE(says(303));
    agree();
    G::charInfo.vipLevel = vip;
    tapAt({760, 380});

    tapAt({280, 35});
    tap("Scourges");
    before = G::charInfo.merit;
    tapAt({235, 250});
    press(293);
    agree();
    leaveBattle();
    EXPECT_EQ(G::charInfo.merit, before + 200 * 200);
    press(287);
    EXPECT_TRUE(says(405, 20, 20));
    agree();
    EXPECT_TRUE(G::s_worldCityScourgeInfo.scourges.empty());
    EXPECT_EQ(G::s_worldCityBattleOrderBuy.orderCount, 19);
    stage.server("assert(war.orders == 19)");
}

TEST_F(WarTabs, TheSeekAllButtonOffersNoMoreSearchesThanAreLeft) {
    enterAt("Scourges", "war.freeSearches, war.vipSearches = 2, 10");
    press(285);
    EXPECT_TRUE(says(381, 1));
}

TEST_F(WarTabs, ANewDayAllowsNewSearchesForScourgesButNoNewWarPlots) {
    tm morning = CCDataUitls::localDate(Clock::now());
    ++morning.tm_mday;
    morning.tm_hour = 3, morning.tm_min = 59, morning.tm_sec = 45;
    Clock::set(double(mktime(&morning)));
    enterAt("Scourges", "war.freeSearches, war.paidApplications, war.plotUses = 3, 2, 4");
    EXPECT_TRUE(says(289, "0/3"));
    stage.run(30);
    EXPECT_TRUE(says(289, "3/3"));
    EXPECT_EQ(G::s_worldCityPlayerInfo.paidApplications, 2);
    EXPECT_EQ(G::s_worldCityPlayerInfo.plotUses, 4);
}

TEST_F(WarTabs, TheFightAgainstAScourgeIsShownEvenIfThePlayerTriesToCloseTheList) {
    enterAt("Scourges", "war.orders, war.scourges = 40, {{city = 1, event = 1}}");
    tapAt({235, 250});
    stage.server("war.orders = 0");
    press(293);
    agree();
    stage.server("war.orders = 40");
    press(293);
    stage.moveServer(1);
    stage.tap(game_str("comfirm").c_str());
    stage.run(0.4f);
    stage.tap(CCPoint{569, 341});
    stage.run(0.4f);
    stage.tap(CCPoint{769, 449});
    stage.settle();
    leaveBattle();
    EXPECT_EQ(G::s_worldCityBattleOrderBuy.orderCount, 20);
    EXPECT_TRUE(G::s_worldCityScourgeInfo.scourges.empty());
}

TEST_F(WarTabs, ARefusedFightAgainstAScourgeShowsAnError) {
    enterAt("Scourges",
            "war.orders, war.scourges = 40, {{city = 1, event = 1}} on(C_2_S_WORLD_CITY_BATTLE_SCOURGE, function() "
            "send(S_2_C_WORLD_CITY_ERRINFO, u32(1)) end)");
    tapAt({235, 250});
    press(293);
    agree();
    EXPECT_TRUE(says(358));
    EXPECT_FALSE(stage.shows("CCProgress"));
}

TEST_F(WarTabs, TheFightAllButtonDefeatsEveryScourgeFor20WarOrdersEach) {
    enterAt("Scourges",
            "war.orders, war.scourges = 99, {{city = 1, event = 1}, {city = 2, event = 2}, {city = 3, event = 1}}");
    press(287);
    agree();
    EXPECT_TRUE(G::s_worldCityScourgeInfo.scourges.empty());
    stage.server("assert(war.orders == 39 and #war.scourges == 0)");
}

TEST_F(WarTabs, FightingAllScourgesStopsIfAReplyIsAboutAnotherScourge) {
    enterAt("Scourges", "war.orders, war.scourges = 99, {{city = 1, event = 1}, {city = 2, event = 2}}");
    stage.server("unanswered(C_2_S_WORLD_CITY_BATTLE_SCOURGE)");
    press(287);
    agree();
    stage.run(31);
    stage.sent.clear();
    arrives("send(S_2_C_WORLD_CITY_BATTLE_SCOURGE, u32(2), u32(0))");
    EXPECT_FALSE(stage.hasSent<Packet_C2S_WorldCityBattleScourge>());
}

TEST_F(WarTabs, AWarPlotCostsAFeeInGoldAfterThreeFreeUses) {
    enterAt("Plots");
    payWithFood();
    arrives("send(S_2_C_WORLD_CITY_ERRINFO, u32(1))");
    press(122);
    tapCity(2);
    agree();
    EXPECT_TRUE(says(147, "Heli", "Harvest"));
    agree();
    EXPECT_TRUE(says(161, "0.4"));
    EXPECT_FALSE(says(358) || says(148));

    const int64_t before = gold();
    tapAt({210, 35});
    tap("Tribute");
    press(123);
    for (int i = 0; i < 4; ++i) tapAt({460, 260});
    EXPECT_TRUE(says(156, 30, 2, 800, 4, "Tribute"));
    tapAt({320, 160});
    stage.run(0.5f);
    EXPECT_TRUE(says(118, "0/3") && says(372, "23/25"));
    EXPECT_EQ(food(), 1900);
    EXPECT_EQ(gold(), before - 30);
    G::s_worldCityPlayerInfo.plotUses = 28;
    press(122);
    EXPECT_TRUE(says(258));
}

TEST_F(WarTabs, ARepeatedWarPlotShowsAnErrorIfTheServerRefusesOneUse) {
    enterAt("Plots");
    payWithFood();
    tap("Tribute");
    press(123);
    for (int i = 0; i < 3; ++i) tapAt({460, 260});
    stage.server("war.food = 300");
    tapAt({320, 160});
    stage.run(0.5f);
    EXPECT_TRUE(says(361));
    EXPECT_EQ(Plots::uses(), 1);
    EXPECT_EQ(stage.timesSent<Packet_C2S_WorldCityUsePlot>(), 2);
}

TEST_F(WarTabs, ThePlayersGoldAndVipLevelLimitHowOftenAWarPlotCanBeRepeated) {
    constexpr int tribute = 16, raid = 7;  // `tribute` costs 200 food or 10 gold. `raid` has no price in food
    const struct {
        int plot, vip, uses, gold, food;
        bool withGold;
        int most;
    } cases[] = {{tribute, 0, 0, 1000, 0, true, 5},     {tribute, 10, 0, 1000, 0, true, 20},
                 {tribute, 10, 8, 149, 9000, false, 2}, {tribute, 10, 0, 999, 450, false, 2},
                 {tribute, 11, 4, 999, 0, true, -1},    {raid, 10, 8, 500, 0, false, 10}};
    for (const auto& one : cases) {
        G::charInfo.vipLevel = uint8_t(one.vip);
        G::charInfo.gold = one.gold;
        G::s_worldCityPlayerInfo.plotUses = one.uses;
        G::s_worldCityPlayerInfo.food = one.food;
        EXPECT_EQ(Plots::mostUses(one.plot, one.withGold), one.most);
    }
}

TEST_F(WarTabs, TheGameFindsTheWeakerOrStrongerGradeOfAWarPlotThatIsRunning) {
    enterWar("war.plots = {{id = 11, city = 0, ends = 0}, {id = 20, city = 0, ends = now() + 3700}}");
    EXPECT_EQ(Plots::strongerRunning(11), 20);
    EXPECT_EQ(Plots::strongerRunning(21), 0);
    EXPECT_EQ(Plots::weakerRunning(21), 20);
    EXPECT_EQ(Plots::weakerRunning(20), 0);
    tapAt({45, 370});
    expect({"Drill II"});
}

TEST_F(WarTabs, ARepeatedWarPlotContinuesEvenIfThePlayerSelectsAnotherOne) {
    enterAt("Plots");
    payWithFood();
    tap("Tribute");
    press(123);
    for (int i = 0; i < 2; ++i) tapAt({460, 260});
    stage.moveServer(32);
    stage.tap(CCPoint{320, 160});
    stage.run(31);
    stage.moveServer(Distance);
    tap("Harvest");
    EXPECT_EQ(stage.lastSent<Packet_C2S_WorldCityUsePlot>().plotId, 16u);
    EXPECT_EQ(Plots::uses(), 2);
}

TEST_F(WarTabs, AfterARefusedWarPlotTheMapNoLongerAsksForATargetCity) {
    enterAt("Plots");
    payWithFood();
    press(122);
    tapCity(2);
    agree();
    stage.server("war.food = 0");
    agree();
    EXPECT_TRUE(says(361));
    EXPECT_FALSE(says(148));
}

TEST_F(WarTabs, EachWarPlotOffersOnlyCitiesThatItCanAffect) {
    const struct {
        const char* plot;
        bool isBelow;  // true if the player must scroll to see the plot
        std::vector<uint32_t> cities;
    } cases[] = {{"Harvest", false, {2}},
                 {"Mend", false, {1}},
                 {"Fire", false, {3}},
                 {"Truce", true, {3, 4}},
                 {"Festival", true, {1, 2}}};
    for (const auto& [plot, isBelow, cities] : cases) {
        // His lord owns the cities 1 and 2. The player guards city 1, has a base in city 2, and besieges city 3.
        enterAt("Plots", "table.remove(war.bases, 1) war.armies[2].city = 3");
        city(3)->inBattle = 1;
        payWithFood();
        if (isBelow) dragVia({250, 150}, {250, 200}, {250, 350});
        stage.run(1);
        tap(plot);
        press(122);
        std::vector<uint32_t> offered;
        for (const uint32_t id : {1, 2, 3, 4}) {
            tapCity(id);
            if (!stage.shows("CCOKDialog")) continue;
            offered.push_back(id);
            tap(game_str("cancel").c_str());
        }
        EXPECT_EQ(offered, cities) << plot;
    }
}

TEST_F(WarTabs, TheWarPlotHasteLetsOnlyMarchingArmiesArriveAtOnce) {
    enterAt("Plots", "worldWar.march(war.armies[1], 2, 10)");
    payWithFood();
    tapAt({350, 121});
    press(122);
    agree();
    stage.run(1.5f);
    EXPECT_TRUE(says(179, army(1)->armyName.str(), "Heli"));
    EXPECT_FALSE(says(179, army(2)->armyName.str(), "Jinzu"));
}

TEST_F(WarTabs, TheWarPlotRallyIsRefusedIfItWouldCostAFeeButHelpNoArmy) {
    for (const int bonus : {1, 2}) {
        enterAt("Plots", "war.plotUses = 3 for _, army in ipairs(war.armies) do army.wins, army.bonus = 3, " +
                             to_str(bonus) + " end");
        payWithFood();
        dragVia({250, 150}, {250, 200}, {250, 800});
        stage.run(1);
        tap("Rally");
        press(122);
        EXPECT_EQ(says(142, 10), bonus == 1);
        EXPECT_EQ(says(264), bonus == 2);
    }
}

TEST_F(WarTabs, ACityDoesNotAttackOthersWhileTheWarPlotBlockIsInEffect) {
    enterAt("", "war.nextAttack = now() for _, city in ipairs(war.cities) do city.plots[8] = now() + 60 end");
    stage.run(5);
    EXPECT_EQ(stage.atServer("#war.battles"), "0");
    arrives("for _, city in ipairs(war.cities) do city.plots[8] = nil end war.nextAttack = now()");
    stage.run(5);
    EXPECT_EQ(stage.atServer("#war.battles"), "1");
    for (const char* seconds : {"30", "20"}) {
        arrives("worldWar.march(war.armies[1], 2, 2) onTheWay = war.armies[1].arrives - now()");
        EXPECT_EQ(stage.atServer("onTheWay"), seconds);
        arrives("war.plots = { { id = 13, city = 0, ends = now() + 60 } }");
    }
}

TEST_F(WarTabs, TheTimeLeftOfAWarPlotIsCalculatedWithTheServersClock) {
    const int64_t ahead = G::s_serverTimeDeltaT = 7200;
    const auto ends = [&](int seconds) { return "ends = now() + " + to_str(ahead + seconds) + "}"; };
    enterAt("Plots", "war.plots = {{id = 11, city = 0, " + ends(3700) + ", {id = 1, city = 1, " + ends(-9) + "}");
    EXPECT_TRUE(showsAnHour());
    EXPECT_FALSE(Plots::isHarvested(1));
    G::s_serverTimeDeltaT = 0;
}

TEST_F(WarTabs, TheRemainingReserveArmyIsSelectedWhenAnotherLeavesTheList) {
    enterAt("", "war.reserves = {worldWar.newArmy(3, 1), worldWar.newArmy(4, 1)}");
    const std::string second = reserve(4)->armyName.str();
    G::s_worldCityReserveArmyInfo = {};
    tap("Reserves");
    EXPECT_FALSE(stage.shows(second));
    arrives("received(player.link, u32(C_2_S_WORLD_CITY_RESERVE_ARMY_LIST))");
    stage.run(0.3f);
    tap(second.c_str());
    arrives(
        "send(S_2_C_WORLD_CITY_ARMY_DISMISS, u64(1), text(36, war.armies[1].name), i32(-1), u8(1), "
        "worldWar.reserveRecord(war.reserves[1]))");
    stage.run(0.3f);
    press(106);
    EXPECT_TRUE(says(104, second, 500));
}

TEST_F(WarTabs, TheOpenListOfReserveArmiesShowsANewTargetWhenTheReplyArrives) {
    enterAt("Reserves", "war.reserves = {worldWar.newArmy(3, 1)}");
    tapAt({170, 395});
    tapAt({420, 40});
    tapCity(2);
    stage.moveServer(2);
    stage.tap(game_str("comfirm").c_str());
    stage.run(0.4f);
    stage.tap(CCPoint{280, 35});
    stage.run(0.4f);
    stage.tap("Reserves");
    EXPECT_FALSE(stage.shows("  Heli  "));
    stage.settle();
    EXPECT_TRUE(stage.shows("  Heli  "));
}

TEST_F(WarTabs, ARefusedOccupationOfAResourcePointDoesNotRaiseThePrice) {
    enterWithArmy();
    tapCity(1);
    press(26);
    stage.run(0.5f);
    WarFightResItemInfo::open(1, 2);
    stage.settle();
    press(34);
    stage.server("war.food = 0");
    agree();
    EXPECT_TRUE(says(358));
    EXPECT_FALSE(stage.shows("CCProgress"));
    EXPECT_EQ(G::s_worldCityPlayerInfo.resourcePointTimes, 0);
}

TEST_F(WarTabs, AResourcePointNeverShowsTheMessageLeftAtAnotherPoint) {
    enterWithArmy();
    tapCity(1);
    press(26);
    stage.run(0.5f);
    stage.server(
        "on(C_2_S_WORLD_CITY_MSG_GET, function(message) local city, point = message:u32(), message:u32() "
        "after(point == 5 and 1 or 4, function() "
        "send(S_2_C_WORLD_CITY_MSG, u32(city), i32(1), u32(point), counted('at ' .. point)) "
        "end) end)");
    WarFightResItemInfo::open(1, 5);
    stage.run(0.3f);
    stage.tap("c52_1.png");
    WarFightResItemInfo::open(1, 2);
    stage.run(3);
    EXPECT_FALSE(stage.shows("at 5"));
    stage.run(3);
    EXPECT_TRUE(stage.shows("at 2"));
}

TEST_F(WarTabs, TheOpenPanelOfWarPlotsShowsTheTimeLeftOnceTheListArrives) {
    enterWar("war.plots = {{id = 11, city = 0, ends = now() + 3700}, {id = 20, city = 0, ends = now() - 5}}");
    G::s_worldCityPlotlist = {};
    tapAt({45, 370});
    EXPECT_FALSE(showsAnHour());
    arrives("received(player.link, u32(C_2_S_WORLD_CITY_PLOT_LIST))");
    EXPECT_TRUE(showsAnHour());
}

TEST_F(WarTabs, ARefusedWarPlotDoesNotEndTheWeakerOneThatIsRunning) {
    enterAt("Plots", "war.plots = {{id = 14, city = 0, ends = now() + 3700}}");
    tapAt({376, 50});  // selects gold
    dragVia({250, 150}, {250, 200}, {250, 800});
    stage.run(1);
    tap("Armour");
    for (const int uses : {60, 0}) {
        stage.server("war.plotUses = " + to_str(uses));
        press(122);
        agree();
        EXPECT_TRUE(says(382, "Shields", "Armour"));
        agree();
        EXPECT_EQ(Plots::weakerRunning(19), uses ? 14 : 0);
    }
}

TEST_F(WarFightTest, TheTypedNumberOfWarOrdersIsExchangedEvenIfTheKeyboardIsOpen) {
    G::s_worldCityBattleOrderBuy.orderCount = 30;
    const auto exchange = [this](const char* step) {
        open("WarFightPlayerInfo");
        tap(CCPoint{590, 290});
        stage.tap(CCPoint{200, 280});
        stage.type("25");
        if (step) stage.tap(step);
        tap(game_str("seatrade.sure").c_str());
        return stage.lastSent<Packet_C2S_WorldCityExchangeFood>().orders;
    };
    EXPECT_EQ(exchange(nullptr), 25u);
    EXPECT_EQ(exchange("d386.png"), 24u);
}

TEST_F(WarFightTest, ASecondExchangeOfWarOrdersWorksEvenIfTheFirstReplyArrivesMeanwhile) {
    enterWar("war.orders = 5");
    tapAt({40, 448});
    stage.moveServer(1);
    const auto exchange = [this](float wait) {
        stage.tap(CCPoint{590, 290});
        stage.run(wait);
        stage.tap(CCPoint{288, 160});
        stage.run(0.4f);
    };
    exchange(0.4f);
    exchange(3);
    stage.settle();
    expect({"3800"});
    EXPECT_EQ(G::s_worldCityBattleOrderBuy.orderCount, 3);
}

}  // namespace
