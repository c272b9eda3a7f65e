#include "engine/Clock.h"
#include "features/war_fight/WarFightPlots.h"
#include "features/war_fight/WarFightResItemInfo.h"
#include "net/messages/character.h"
#include "state/CCDataUitls.h"
#include "state/GlobelValue.h"
#include "state/war_fight.h"
#include "WarFightTest.h"

namespace {

using namespace Protocol;
using namespace WarFight;
namespace G = GlobelValue;

struct WarTabs : WarFightTest {
    // Enters the war with two armies in Jinzu. Opens the list of armies, and then the tab with this text, if there is
    // one.
    void enterAt(const char* tab, const std::string& state = "") {
        enterWar(
            "war.bases = {{city = 1, point = 1}, {city = 2, point = 1}} "
            "war.armies = {worldWar.newArmy(1, 1), worldWar.newArmy(2, 1)} " +
            state);
        tapAt(ArmyList);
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
    tap("Raise");
    tapAt(FirstGeneral);
    tapAt(SecondGeneral);
    expect({"Every army needs a base of its own."});
    tap("Start city");
    tapAt({330, 315});  // chooses Heli
    tapAt({700, 400});  // closes this choice
    tap("Create");
    expect({"Your new armies cost 500 food."});
    ASSERT_EQ(G::s_worldCityArmyInfo.armies.size(), 2u);
    EXPECT_EQ(G::s_worldCityArmyInfo.armies[1].cityId, Heli);

    tap("Reserves");
    tap("Raise");
    tapAt(FirstGeneral);
    tap("Create");
    ASSERT_EQ(G::s_worldCityReserveArmyInfo.armies.size(), 1u);
    const uint32_t id = G::s_worldCityReserveArmyInfo.armies[0].armyId;
    EXPECT_EQ(food(), 2000);
    tapAt({170, 395});  // selects all reserves
    tapAt({420, 40});   // "March"
    tapCity(Heli);
    agree();
    expect({"The target is set."});
    EXPECT_EQ(reserve(id)->targetCityId, Heli);

    tapAt(ArmyList);
    tap("Dismiss");
    agree();
    EXPECT_FALSE(army(1) || reserve(id));
    ASSERT_TRUE(army(id));
    EXPECT_EQ(army(id)->state, WorldCityArmyInfo::Marching);
    EXPECT_EQ(food(), 2250);
}

TEST_F(WarTabs, TheShownCostOfNewArmiesLeavesOutThoseThatTheServerRefused) {
    enterAt("", "war.armies = {}");
    tap("Raise");
    tapAt({90, 365});                // selects all generals
    stage.server("war.food = 600");  // enough for one army
    tap("Create");
    stage.run(0.3f);
    expect({"Your new armies cost 500 food."});
    EXPECT_EQ(G::s_worldCityArmyInfo.armies.size(), 1u);
}

TEST_F(WarTabs, ANewArmyIsAddedAndPaidForEvenIfTheReplyIsLate) {
    enterAt("", "war.armies[2] = nil");
    tap("Raise");
    tapAt(FirstGeneral);
    stage.server("unanswered(C_2_S_WORLD_CITY_ARMY_CREATE)");
    stage.tap("Create");
    const uint32_t id = stage.lastSent<Packet_C2S_WorldCityArmyCreate>().generalId;
    stage.run(Timeout);
    close();
    const Packet_S2C_WorldCityArmyCreate created{
        .unknown1 = 1, .unknown2 = 1, .generalId = id, .food = 2500, .winLevel = 1};
    arrives(sends(S_2_C_WORLD_CITY_ARMY_CREATE, created));
    ASSERT_TRUE(army(id));
    EXPECT_EQ(army(id)->cityId, Jinzu);
    EXPECT_EQ(food(), 2500);
}

TEST_F(WarTabs, TheButtonToRaiseAnArmyDisappearsOnceThereIsOneForEachBase) {
    enterWar("war.bases = {{city = 1, point = 1}}");
    tapCity(Jinzu);
    expect({"Raise"});
    arrives("war.armies = {worldWar.newArmy(1, 1)} worldWar.sendArmies()");
    stage.run(1.1f);
    EXPECT_FALSE(stage.shows("Raise"));
}

TEST_F(WarTabs, PayingGoldEndsAMarchAtOnceEvenIfThePlayerGetsAnotherArmyMeanwhile) {
    enterWar(
        "war.bases = {{city = 1, point = 1}} war.armies = {worldWar.newArmy(1, 1)} "
        "worldWar.march(war.armies[1], 2, 100)");
    tapCity(Jinzu);
    tap(Hurry);
    arrives("war.armies[2] = worldWar.newArmy(2, 1) worldWar.sendArmies()");
    stage.run(1.1f);
    agree();
    EXPECT_EQ(army(1)->cityId, Heli);
    EXPECT_EQ(army(1)->targetCityId, 0u);
    EXPECT_TRUE(stage.shows(army(1)->armyName.str() + " has arrived in Heli."));
}

TEST_F(WarTabs, TheSelectedArmyMarchesEvenIfAnotherEndsItsFightMeanwhile) {
    enterWar("war.bases = {{city = 1, point = 1}} war.armies = {worldWar.newArmy(1, 1), worldWar.newArmy(2, 1)}");
    tapCity(Heli);
    tapAt(FirstArmyOfCity);
    arrives(sendsArmy(2, WorldCityArmyInfo::Fighting, Jinzu));
    tap("Guard");
    arrives(sendsArmy(2, WorldCityArmyInfo::Idle, Jinzu));
    agree();
    EXPECT_EQ(army(1)->targetCityId, Heli);
    tap("Guard");
    expect({"Choose an army first."});
}

// The player tries to select the marching army again and again, until it has arrived.
TEST_F(WarTabs, AnArmyCanMarchAgainAfterItsArrival) {
    for (const float later : {0.2f, 0.4f, 0.8f}) {
        enterWar(
            "war.bases = {{city = 1, point = 1}} war.armies = {worldWar.newArmy(1, 1)} "
            "worldWar.march(war.armies[1], 2, 1) war.armies[1].arrives = now() + 6");
        stage.run(later);
        tapCity(Jinzu);
        for (int i = 0; i < 90 && !stage.shows(Tick); ++i) {
            stage.tap(FirstArmyOfCity);
            stage.run(0.1f);
        }
        stage.tap("Guard");
        stage.run(0.1f);
        agree();
        EXPECT_EQ(army(1)->targetCityId, Jinzu) << later;
    }
}

TEST_F(WarTabs, TheListOfArmiesDoesNotReopenIfTheServerConfirmsAMarchLate) {
    enterAt("");
    tap("March");
    tapCity(Heli);
    stage.moveServer(35);
    stage.tap("OK");
    stage.run(Timeout);
    EXPECT_FALSE(stage.shows("The army sets out."));
    stage.run(5);
    expect({"The army sets out."});
    EXPECT_FALSE(stage.shows("WarFightArmyInfo"));
}

TEST_F(WarTabs, EachRefusedOrderShowsAnErrorInsteadOfTheWaitIndicator) {
    enterAt("", "war.armies[1].injury = 1");
    stage.server(
        "for _, id in ipairs { C_2_S_WORLD_CITY_BASE_DROP, C_2_S_WORLD_CITY_DISPATCH_ARMY, "
        "C_2_S_WORLD_CITY_BUY_ARMY_STATUS, C_2_S_WORLD_CITY_CURE_GENERAL, C_2_S_WORLD_CITY_ARMY_DISMISS, "
        "C_2_S_WORLD_CITY_DISPATCH_KILL_CD } do on(id, function() " +
        refuses + " end) end");
    const auto isRefused = [&] {
        stage.run(0.5f);
        const bool isTold = stage.shows("That is not possible now.") && !stage.shows("CCProgress");
        stage.run(5);
        return isTold;
    };
    tap("Dismiss");
    agree();
    EXPECT_TRUE(isRefused()) << "dismissal";
    tapAt(FirstArmysDetails);
    tap("Cure");
    agree();
    EXPECT_TRUE(isRefused()) << "cure";
    tap("Attack");
    tapAt(BuyButton);
    EXPECT_TRUE(isRefused()) << "purchase";
    tap(Close);
    tap("March");
    tapCity(Heli);
    agree();
    EXPECT_TRUE(isRefused()) << "march";
    tap("Bases");
    tapAt(GiveUpFirstBase);
    agree();
    EXPECT_TRUE(isRefused()) << "base";
    close();
    tapCity(Heli);
    tapAt(ChooseAll);
    tap("Guard");
    agree();
    EXPECT_TRUE(isRefused()) << "garrison";
    arrives(sendsArmy(1, WorldCityArmyInfo::Marching, Jinzu, Heli, 99));
    stage.run(1.1f);
    tap(Hurry);
    agree();
    EXPECT_TRUE(isRefused()) << "hurry";
}

TEST_F(WarTabs, AnArmySentFromAResourceMapCanBeRecalled) {
    enterWithArmy();
    tapCity(Jinzu);
    tap("Fields");
    stage.run(0.5f);
    tapAt(ArmyList);
    tap("March");
    stage.run(0.5f);
    tapCity(Heli);
    agree();
    expect({"The army sets out."});
    EXPECT_EQ(army(1)->targetCityId, Heli);
    tap("Recall");
    stage.tap("OK");
    EXPECT_TRUE(stage.until([this] { return army(1)->state == WorldCityArmyInfo::Returning; }));
    EXPECT_TRUE(comes([&] { return stage.shows("Idle"); }, 5));
    EXPECT_EQ(army(1)->cityId, Jinzu);
}

TEST_F(WarTabs, AReserveArmyCannotTargetACityWithoutARoad) {
    enterAt("Reserves", "war.cities[11].lord = 1 war.reserves = {worldWar.newArmy(3, 1)}");
    tapAt({580, 352});  // chooses a target for the first reserve
    tapCity(Fuli);
    expect({"No road leads there."});
    EXPECT_FALSE(stage.hasSent<Packet_C2S_WorldCityReserveArmyEdit>());
    expect({"Dismiss"});
}

TEST_F(WarTabs, BuyingWinLevelsForAllArmiesStopsWhenTheFoodRunsOut) {
    enterAt("", "war.armies[1].wins, war.armies[2].wins, war.food = 3, 4, 1200");
    tap("Wins");
    expect({"All wins cost 1650 food.", "You can buy wins for 1050 food."});
    agree();
    expect({"Your armies have their wins."});
    EXPECT_EQ(army(1)->winLevel, 5);
    EXPECT_EQ(army(2)->winLevel, 4);
    EXPECT_EQ(food(), 150);
    tap("Wins");
    expect({"Your food pays for no win."});
}

TEST_F(WarTabs, IfTheServerRefusesToBoostTheArmiesNoSuccessMessageAppears) {
    enterAt("", "war.reserves = {worldWar.newArmy(3, 1)}");
    stage.server("war.food = 0");
    for (const auto& [tab, success] :
         {std::pair{"Armies", "Your armies are boosted."}, {"Reserves", "Your reserves are boosted."}}) {
        tap(tab);
        tap("Boosts");
        agree();
        stage.run(0.3f);
        expect({"You have too little food."});
        EXPECT_FALSE(stage.shows(success));
    }
}

TEST_F(WarTabs, GoldCuresTheWoundedGeneralOfAnArmy) {
    enterAt("", "war.armies[1].injury, war.food = 2, 250");
    const int64_t before = gold();
    tapAt(FirstArmysDetails);
    tap("Buy wins");
    tapAt({620, 290});  // as many as possible
    expect({"Wins +1 for 150 food"});
    tapAt({350, 210});  // pays with gold
    tapAt({460, 290});  // one more
    expect({"Wins +2 for 9 gold"});
    tapAt(BuyButton);
    EXPECT_EQ(army(1)->winLevel, 3);
    tap("Cure");
    expect({"Cure him for 50 gold?"});
    agree();
    expect({"He is well again."});
    EXPECT_EQ(gold(), before - 59);
    EXPECT_EQ(std::ranges::count(stage.texts(), "Well"), 1);
}

TEST_F(WarTabs, TheServerCuresAnArmyEvenIfItsGeneralHasBeenDismissed) {
    enterAt("", "war.armies[1].injury, player.generals[1] = 2, nil");
    ASSERT_TRUE(army(1));
    tapAt(FirstArmysDetails);
    tap("Cure");
    agree();
    expect({"He is well again."});
}

TEST_F(WarTabs, TheDetailsOfAnArmyCloseWhenItIsDismissed) {
    enterAt("", "war.armies[1].injury = 2");
    tapAt(FirstArmysDetails);
    tap("Buy wins");
    stage.moveServer(35);
    stage.tap(BuyButton);
    stage.run(Timeout);
    stage.tap(CCPoint{480, 160});  // closes the dialog
    stage.run(45);
    EXPECT_EQ(army(1)->winLevel, 2);
    EXPECT_EQ(std::ranges::count(stage.texts(), "2"), 1);  // the details show the new win level
    arrives(sends(S_2_C_WORLD_CITY_CURE_GENERAL, Packet_S2C_WorldCityCureGeneral{.armyId = 1}) +
            sendsDismissal(*army(1)));
    stage.run(1);
    EXPECT_FALSE(stage.shows("WarFightOperationDialog"));
}

TEST_F(WarTabs, TheBoostDialogClosesEvenIfTheReplyIsMeantForAReserveArmy) {
    enterAt("");
    tapAt(FirstArmysDetails);
    tap("Attack");
    stage.server("unanswered(C_2_S_WORLD_CITY_BUY_ARMY_STATUS)");
    stage.tap(BuyButton);
    const Packet_S2C_WorldCityBuyReserveArmyStatus bought{.kind = FirstBoost, .unknown2 = 1, .armyId = 1, .count = 1};
    arrives(sends(S_2_C_WORLD_CITY_BUY_RESERVE_ARMY_STATUS, bought));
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
    tap("Reports");
    expect({"195 summer 12:05:09"});
    const WorldCityBattleReport odd{
        .gameYear = 3, .gameSeason = 2, .reportText = "<a href='event:21,../x,s1'>[odd]</a>"};
    arrives(sends(S_2_C_WORLD_CITY_BATTLE_REPORT, odd));
    stage.run(0.3f);
    tap("[odd]");
    EXPECT_FALSE(stage.shows("CCPersonerBattleScene"));
    tap("[watch]");
    expect({"Qian Bo"});
    leaveBattle();
    tapAt({420, 40});  // back to the armies
    expect({"Dismiss"});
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
    tap("Reports");
    EXPECT_EQ(std::ranges::count(stage.texts(), "[watch]"), 1);
}

TEST_F(WarTabs, BattleReportsAppearEvenIfTheirListIsOpenedBeforeTheReply) {
    enterAt("Bases", "war.reports = {{time = 43509, text = 'Won.', fight = {'veteran', lords[1].name, true}}}");
    stage.moveServer(1);
    stage.tap("Armies");
    stage.run(0.4f);
    stage.tap("Reports");
    stage.run(3);
    expect({"[watch]"});
}

TEST_F(WarTabs, NoOtherArmyMarchesIfTheChosenOneIsDismissed) {
    enterAt("");
    stage.tap(CCPoint{674, 293});  // lets the second army march
    stage.run(0.5f);
    arrives(sendsDismissal(*army(2)));
    arrives(sendsArmy(1, WorldCityArmyInfo::Marching, Heli, Jinzu, 1));
    stage.run(3);
    tapCity(Heli);
    agree();
    EXPECT_FALSE(stage.hasSent<Packet_C2S_WorldCityDispatchArmy>());
}

TEST_F(WarTabs, AFightingArmyHasNoMarchButton) {
    enterAt("");
    arrives(sendsDismissal(*army(2)));
    stage.run(1.1f);
    EXPECT_EQ(std::ranges::count(stage.texts(), "March"), 1);
    arrives(sendsBeginning(Jinzu));
    stage.run(1.1f);
    EXPECT_FALSE(stage.shows("March"));
}

TEST_F(WarTabs, TheListOfArmiesShowsAnArrivalEvenIfAResourceMapIsOpen) {
    enterWithArmy();
    tapCity(Jinzu);
    tap("Fields");
    stage.run(0.5f);
    tapAt(ArmyList);
    arrives(sendsArmy(1, WorldCityArmyInfo::Marching, Jinzu, Heli, 3));
    stage.run(1.1f);
    expect({"Going"});
    stage.run(3);
    expect({"Idle"});
    EXPECT_EQ(army(1)->cityId, Heli);
}

TEST_F(WarTabs, AnArmyThatReachesTheWatchedBattlefieldFightsThere) {
    enterWithArmy();
    tapCity(Heli);
    tap("Watch");
    arrives(sendsArmy(1, WorldCityArmyInfo::Marching, Jinzu, Heli, 1));
    stage.run(2);
    arrives(sendsBeginning(Heli));
    EXPECT_EQ(army(1)->state, WorldCityArmyInfo::Fighting);
}

TEST_F(WarTabs, TheMarchButtonLeadsToTheWarMapEvenIfThePlayerHasVisitedTwoResourceMaps) {
    enterWithArmy();
    tapCity(Jinzu);
    tap("Fields");
    stage.run(0.5f);
    arrives(sendsBattle(Heli, Dong, 2));
    tapAt(ArmyList);
    tap("Battles");
    tap("To the city");
    tap("Fields");
    stage.run(0.5f);
    tapAt(ArmyList);
    tap("March");
    stage.run(0.5f);
    EXPECT_TRUE(WarFightScene::isRunningScene());
}

TEST_F(WarTabs, AfterTheWarThePlayerLeavesAllItsScreensWithOneTap) {
    enterWithArmy();
    tapCity(Linzi);
    tap("Declare");
    tap(Close);
    tapCity(Jinzu);
    tap("Fields");
    stage.run(0.5f);
    tapAt(ArmyList);
    tap("Battles");
    tap("Watch");
    ASSERT_TRUE(stage.shows("WarFightBattleFieldScene"));
    stage.server("war.ends = now()");
    ASSERT_TRUE(comes([&] { return stage.shows("WarFightReward"); }, 5));
    tap("Close");
    EXPECT_TRUE(comes([&] { return stage.shows("CCMainCtiyScene"); }, 5));
    stage.run(2);
    EXPECT_FALSE(WarFightMapLayer::sharedFightMapLayer());
}

TEST_F(WarTabs, TheLastBaseCannotBeGivenUp) {
    enterAt("Bases", "war.cities[1].defence = 5000 war.plots = {{id = 1, city = 1, ends = now() + 99}}");
    expect({"30(+30)", "5000/10000"});
    for (int i = 0; i < 2; ++i) {
        tapAt(GiveUpFirstBase);
        agree();
    }
    EXPECT_FALSE(base(Jinzu));
    EXPECT_TRUE(base(Heli) && stage.shows("You cannot give up your last base."));
}

TEST_F(WarTabs, ALostBaseDisappearsFromTheOpenListOfBases) {
    enterAt("Bases", "table.insert(war.bases, {city = 6, point = 1})");
    arrives("table.remove(war.bases, 1) worldWar.sendBases()");
    stage.run(1.1f);
    tapAt(GiveUpFirstBase);
    agree();
    EXPECT_EQ(stage.lastSent<Packet_C2S_WorldCityBaseDrop>().cityId, Heli);
    expect({"Scourges"});
}

TEST_F(WarTabs, ANewBattleAppearsInTheOpenListOfBattles) {
    enterAt("Battles");
    EXPECT_FALSE(stage.shows("Watch"));
    arrives(sendsBattle(Linzi, Bei, 9));
    stage.run(1.1f);
    expect({"Watch"});
}

TEST_F(WarTabs, TheWatchButtonInTheListOfBattlesOpensTheBattlefield) {
    enterWithArmy();
    tapCity(Linzi);
    tap("Declare");
    tap(Close);
    tapAt(ArmyList);
    tap("Battles");
    tap("Watch");
    expect({"WarFightBattleFieldScene"});
}

TEST_F(WarTabs, ThePlayerCanOccupyAResourcePointAndLeaveAMessageThere) {
    enterWithArmy();
    tapCity(Jinzu);
    tap("Fields");
    stage.run(0.5f);
    tap("warFarm-1_2.png");
    tap("Occupy");
    expect({"Occupy it for 100 food? Food pays for 5 more."});
    agree();
    leaveBattle();
    EXPECT_EQ(food(), 2900);
    EXPECT_EQ(G::s_worldCityPlayerInfo.resourcePointTimes, 1);
    ASSERT_NE(base(Jinzu)->pointId, 1u);
    WarFightResItemInfo::open(Jinzu, base(Jinzu)->pointId);
    stage.run(0.3f);
    tap("Write");
    tapAt({400, 260});  // the text field
    stage.type("Mine");
    agree();
    expect({"Mine"});
}

TEST_F(WarTabs, SeekingAllScourgesAtOnceNeedsVipLevel6) {
    enterAt("Scourges", "war.freeSearches, war.vipSearches = 2, 2");
    const int64_t before = gold();
    const uint8_t vip = std::exchange(G::charInfo.vipLevel, 5);
    tap("Seek all");
    expect({"This needs VIP level 6."});
    G::charInfo.vipLevel = vip;
    tap("Seek all");
    expect({"Search 2 times for 30 gold?"});
    agree();
    stage.run(0.3f);
    EXPECT_EQ(G::s_worldCityScourgeInfo.scourges.size(), 2u);
    EXPECT_EQ(gold(), before - 30);
}

TEST_F(WarTabs, AHigherVipLevelAllowsMorePurchasesOfWarOrders) {
    enterWar("war.orders = 19");
    const int64_t before = gold();
    tapAt(PlotPanel);
    for (int i = 0; i < 2; ++i) {
        tap("Buy orders");
        agree();
    }
    expect({"War orders: 59"});
    EXPECT_EQ(gold(), before - 30);
    G::charInfo.vipLevel = 1;
    tap("Buy orders");
    expect({"You can buy no more orders."});
}

TEST_F(WarTabs, FightingAScourgeCosts20WarOrdersAndBringsMerit) {
    enterAt("Scourges", "war.orders, war.scourges = 19, {{city = 1, event = 1}, {city = 2, event = 2}}");
    tapAt(FirstScourge);
    tap("Fight");
    agree();
    expect({"You have too few war orders."});
    tapAt({569, 341});  // closes the scourge

    arrives("war.orders = 59 worldWar.sendOrders()");
    const int64_t before = G::charInfo.merit, level = 200;
    tapAt(FirstScourge);
    tap("Fight");
    agree();
    leaveBattle();
    EXPECT_EQ(G::charInfo.merit, before + 200 * level);
    tap("Fight all");
    expect({"Defeat them all for 20 gold and 20 war orders?"});
    agree();
    EXPECT_TRUE(G::s_worldCityScourgeInfo.scourges.empty());
    EXPECT_EQ(G::s_worldCityBattleOrderBuy.orderCount, 19);
    stage.server("assert(war.orders == 19)");
}

TEST_F(WarTabs, TheSeekAllButtonOffersNoMoreSearchesThanAreLeft) {
    enterAt("Scourges", "war.freeSearches, war.vipSearches = 2, 10");
    tap("Seek all");
    expect({"Search 1 times for nothing?"});
}

TEST_F(WarTabs, ANewDayAllowsNewSearchesForScourgesButNoNewWarPlots) {
    tm morning = CCDataUitls::localDate(Clock::now());
    ++morning.tm_mday;
    morning.tm_hour = 3, morning.tm_min = 59, morning.tm_sec = 45;
    Clock::set(double(mktime(&morning)));
    enterAt("Scourges", "war.freeSearches, war.paidApplications, war.plotUses = 3, 2, 4");
    expect({"Free searches: 0/3"});
    stage.run(30);
    expect({"Free searches: 3/3"});
    EXPECT_EQ(G::s_worldCityPlayerInfo.paidApplications, 2);
    EXPECT_EQ(G::s_worldCityPlayerInfo.plotUses, 4);
}

TEST_F(WarTabs, TheFightAgainstAScourgeIsShownEvenIfThePlayerTriesToCloseTheList) {
    enterAt("Scourges", "war.orders, war.scourges = 40, {{city = 1, event = 1}}");
    tapAt(FirstScourge);
    // The server refuses the first fight, but not the second.
    stage.server("war.orders = 0");
    tap("Fight");
    agree();
    stage.server("war.orders = 40");
    tap("Fight");
    stage.moveServer(1);
    stage.tap("OK");
    stage.run(0.4f);
    stage.tap(CCPoint{569, 341});  // closes the scourge
    stage.run(0.4f);
    stage.tap(CCPoint{769, 449});  // closes the list
    stage.settle();
    leaveBattle();
    EXPECT_EQ(G::s_worldCityBattleOrderBuy.orderCount, 20);
    EXPECT_TRUE(G::s_worldCityScourgeInfo.scourges.empty());
}

TEST_F(WarTabs, ARefusedFightAgainstAScourgeShowsAnError) {
    enterAt("Scourges",
            "war.orders, war.scourges = 40, {{city = 1, event = 1}} " + on(C_2_S_WORLD_CITY_BATTLE_SCOURGE, refuses));
    tapAt(FirstScourge);
    tap("Fight");
    agree();
    expect({"That is not possible now."});
    EXPECT_FALSE(stage.shows("CCProgress"));
}

TEST_F(WarTabs, TheFightAllButtonDefeatsEveryScourgeFor20WarOrdersEach) {
    enterAt("Scourges",
            "war.orders, war.scourges = 99, {{city = 1, event = 1}, {city = 2, event = 2}, {city = 3, event = 1}}");
    tap("Fight all");
    agree();
    EXPECT_TRUE(G::s_worldCityScourgeInfo.scourges.empty());
    stage.server("assert(war.orders == 39 and #war.scourges == 0)");
}

TEST_F(WarTabs, FightingAllScourgesStopsIfAReplyIsAboutAnotherScourge) {
    enterAt("Scourges", "war.orders, war.scourges = 99, {{city = 1, event = 1}, {city = 2, event = 2}}");
    stage.server("unanswered(C_2_S_WORLD_CITY_BATTLE_SCOURGE)");
    tap("Fight all");
    agree();
    stage.run(Timeout);
    stage.sent.clear();
    arrives(sends(S_2_C_WORLD_CITY_BATTLE_SCOURGE, Packet_S2C_WorldCityBattleScourge{.cityId = Heli}));
    EXPECT_FALSE(stage.hasSent<Packet_C2S_WorldCityBattleScourge>());
}

TEST_F(WarTabs, AWarPlotCostsAFeeInGoldAfterThreeFreeUses) {
    enterAt("Plots");
    payWithFood();
    arrives(refuses);
    tap("Use");
    tapCity(Heli);
    agree();
    expect({"Use Harvest on Heli?"});
    agree();
    expect({"The base yields double for 0.4 h."});
    EXPECT_FALSE(stage.shows("That is not possible now.") || stage.shows("Tap a marked city"));

    const int64_t before = gold();
    tapAt(PlotList);
    tap("Tribute");
    tap("Repeat");
    for (int i = 0; i < 4; ++i) tapAt(OneMore);
    expect({"4 times Tribute: 800 food, and 30 gold in fees for 2"});
    tapAt(BuyButton);
    stage.run(0.5f);
    expect({"Free: 0/3", "VIP: 23/25"});
    EXPECT_EQ(food(), 1900);
    EXPECT_EQ(gold(), before - 30);
    G::s_worldCityPlayerInfo.plotUses = 28;
    tap("Use");
    expect({"You have used all your plots."});
}

TEST_F(WarTabs, ARepeatedWarPlotShowsAnErrorIfTheServerRefusesOneUse) {
    enterAt("Plots");
    payWithFood();
    tap("Tribute");
    tap("Repeat");
    for (int i = 0; i < 3; ++i) tapAt(OneMore);
    stage.server("war.food = 300");
    tapAt(BuyButton);
    stage.run(0.5f);
    expect({"You cannot pay for the plot."});
    EXPECT_EQ(Plots::uses(), 1);
    EXPECT_EQ(stage.timesSent<Packet_C2S_WorldCityUsePlot>(), 2);
}

TEST_F(WarTabs, ThePlayersGoldAndVipLevelLimitHowOftenAWarPlotCanBeRepeated) {
    constexpr int Raid = WorldWar::Plot::Plunder;  // `Tribute` costs 200 food or 10 gold. `Raid` has no price in food
    const struct {
        int plot, vip, uses, gold, food;
        bool withGold;
        int most;
    } cases[] = {{Tribute, 0, 0, 1000, 0, true, 5},     {Tribute, 10, 0, 1000, 0, true, 20},
                 {Tribute, 10, 8, 149, 9000, false, 2}, {Tribute, 10, 0, 999, 450, false, 2},
                 {Tribute, 11, 4, 999, 0, true, -1},  // an unknown VIP level adds no uses, so he has used one too many
                 {Raid, 10, 8, 500, 0, false, 10}};
    for (const auto& one : cases) {
        G::charInfo.vipLevel = uint8_t(one.vip);
        G::charInfo.gold = one.gold;
        G::s_worldCityPlayerInfo.plotUses = one.uses;
        G::s_worldCityPlayerInfo.food = one.food;
        EXPECT_EQ(Plots::mostUses(one.plot, one.withGold), one.most);
    }
}

TEST_F(WarTabs, TheGameFindsTheWeakerOrStrongerGradeOfAWarPlotThatIsRunning) {
    constexpr int Drill1 = 11, Drill2 = 20, Drill3 = 21;
    enterWar(
        "local drill1, drill2 = 11, 20 "
        "war.plots = {{id = drill1, city = 0, ends = 0}, {id = drill2, city = 0, ends = now() + 3700}}");
    EXPECT_EQ(Plots::strongerRunning(Drill1), Drill2);
    EXPECT_EQ(Plots::strongerRunning(Drill3), 0);
    EXPECT_EQ(Plots::weakerRunning(Drill3), Drill2);
    EXPECT_EQ(Plots::weakerRunning(Drill2), 0);
    tapAt(PlotPanel);
    expect({"Drill II"});
}

TEST_F(WarTabs, ARepeatedWarPlotContinuesEvenIfThePlayerSelectsAnotherOne) {
    enterAt("Plots");
    payWithFood();
    tap("Tribute");
    tap("Repeat");
    for (int i = 0; i < 2; ++i) tapAt(OneMore);
    stage.moveServer(32);
    stage.tap(BuyButton);
    stage.run(Timeout);
    stage.moveServer(Distance);
    tap("Harvest");  // selects another plot
    EXPECT_EQ(stage.lastSent<Packet_C2S_WorldCityUsePlot>().plotId, Tribute);
    EXPECT_EQ(Plots::uses(), 2);
}

// A second finger rests on another war plot, and lifts while the question is open.
TEST_F(WarTabs, TheWarPlotInTheQuestionIsUsedEvenIfAnotherIsSelectedBehindIt) {
    enterAt("Plots");
    payWithFood();
    tap("Tribute");
    const CCPoint other = stage.placeOf("Harvest");
    stage.touchDown(other, 1);
    tap("Use");
    stage.touchUp(other, 1);
    stage.run(0.3f);
    agree();
    EXPECT_EQ(stage.lastSent<Packet_C2S_WorldCityUsePlot>().plotId, Tribute);
}

TEST_F(WarTabs, AfterARefusedWarPlotTheMapNoLongerAsksForATargetCity) {
    enterAt("Plots");
    payWithFood();
    tap("Use");
    tapCity(Heli);
    agree();
    stage.server("war.food = 0");
    agree();
    expect({"You cannot pay for the plot."});
    EXPECT_FALSE(stage.shows("Tap a marked city"));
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
        city(Linzi)->inBattle = 1;
        payWithFood();
        if (isBelow) dragVia({250, 150}, {250, 200}, {250, 350});
        stage.run(1);
        tap(plot);
        tap("Use");
        std::vector<uint32_t> offered;
        for (const uint32_t id : {1, 2, 3, 4}) {
            tapCity(id);
            if (!stage.shows("CCOKDialog")) continue;
            offered.push_back(id);
            tap("Cancel");
        }
        EXPECT_EQ(offered, cities) << plot;
    }
}

TEST_F(WarTabs, TheWarPlotHasteLetsOnlyMarchingArmiesArriveAtOnce) {
    enterAt("Plots", "worldWar.march(war.armies[1], 2, 10)");
    payWithFood();
    tapAt({350, 121});  // selects Haste
    tap("Use");
    agree();
    stage.run(1.5f);
    EXPECT_TRUE(stage.shows(army(1)->armyName.str() + " has arrived in Heli."));
    EXPECT_FALSE(stage.shows(army(2)->armyName.str() + " has arrived in Jinzu."));
}

TEST_F(WarTabs, TheWarPlotRallyIsRefusedIfItWouldCostAFeeButHelpNoArmy) {
    for (const int bonus : {1, 2}) {  // the plot raises the bonus of each army to 2
        enterAt("Plots", "war.plotUses = 3 for _, army in ipairs(war.armies) do army.wins, army.bonus = 3, " +
                             to_str(bonus) + " end");
        payWithFood();
        dragVia({250, 150}, {250, 200}, {250, 800});
        stage.run(1);
        tap("Rally");
        tap("Use");
        EXPECT_EQ(stage.shows("Another plot costs a fee of 10 gold."), bonus == 1);
        EXPECT_EQ(stage.shows("No army needs to rally."), bonus == 2);
    }
}

TEST_F(WarTabs, ACityDoesNotAttackOthersWhileTheWarPlotBlockIsInEffect) {
    enterAt("",
            "block, war.nextAttack = 8, now() for _, city in ipairs(war.cities) do city.plots[block] = now() + 60 end");
    stage.run(5);
    EXPECT_EQ(stage.atServer("#war.battles"), "0");
    arrives("for _, city in ipairs(war.cities) do city.plots[block] = nil end war.nextAttack = now()");
    stage.run(5);
    EXPECT_EQ(stage.atServer("#war.battles"), "1");
}

TEST_F(WarTabs, ArmiesMarchFasterWhileTheWarPlotScoutsIsInEffect) {
    enterAt("");
    for (const char* seconds : {"30", "20"}) {
        arrives("worldWar.march(war.armies[1], 2, 2) onTheWay = war.armies[1].arrives - now()");
        EXPECT_EQ(stage.atServer("onTheWay"), seconds);
        arrives("local scouts = 13 war.plots = { { id = scouts, city = 0, ends = now() + 60 } }");
    }
}

TEST_F(WarTabs, TheTimeLeftOfAWarPlotIsCalculatedWithTheServersClock) {
    const int64_t ahead = G::s_serverTimeDeltaT = 7200;
    const auto ends = [&](int seconds) { return "ends = now() + " + to_str(ahead + seconds) + "}"; };
    enterAt("Plots", "local drill, harvest = 11, 1 war.plots = {{id = drill, city = 0, " + ends(3700) +
                         ", {id = harvest, city = 1, " + ends(-9) + "}");
    EXPECT_TRUE(showsAnHour());
    EXPECT_FALSE(Plots::isHarvested(Jinzu));
    G::s_serverTimeDeltaT = 0;
}

TEST_F(WarTabs, TheReserveArmiesAppearInTheOpenListWhenTheyArrive) {
    enterAt("", "war.reserves = {worldWar.newArmy(3, 1)}");
    const std::string name = reserve(3)->armyName.str();
    G::s_worldCityReserveArmyInfo = {};
    tap("Reserves");
    EXPECT_FALSE(stage.shows(name));
    arrives("received(player.link, u32(C_2_S_WORLD_CITY_RESERVE_ARMY_LIST))");
    stage.run(0.3f);
    EXPECT_TRUE(stage.shows(name));
}

TEST_F(WarTabs, TheSelectedReserveArmyStaysSelectedWhenAnotherLeavesTheList) {
    enterAt("", "war.reserves = {worldWar.newArmy(3, 1), worldWar.newArmy(4, 1)}");
    const std::string second = reserve(4)->armyName.str();
    tap("Reserves");
    tap(second.c_str());
    arrives(sendsDismissal(*army(1), reserve(3)));
    stage.run(0.3f);
    tap("Dismiss");
    EXPECT_TRUE(stage.shows("Dismiss " + second + " for 500 food?"));
}

TEST_F(WarTabs, TheOpenListOfReserveArmiesShowsANewTargetWhenTheReplyArrives) {
    enterAt("Reserves", "war.reserves = {worldWar.newArmy(3, 1)}");
    tapAt({170, 395});  // selects all reserves
    tapAt({420, 40});   // "March"
    tapCity(Heli);
    stage.moveServer(2);
    stage.tap("OK");
    stage.run(0.4f);
    stage.tap(ArmyList);
    stage.run(0.4f);
    stage.tap("Reserves");
    EXPECT_FALSE(stage.shows("  Heli  "));
    stage.settle();
    expect({"  Heli  "});
}

TEST_F(WarTabs, ARefusedOccupationOfAResourcePointDoesNotRaiseThePrice) {
    enterWithArmy();
    tapCity(Jinzu);
    tap("Fields");
    stage.run(0.5f);
    WarFightResItemInfo::open(Jinzu, 2);
    stage.settle();
    tap("Occupy");
    stage.server("war.food = 0");
    agree();
    expect({"That is not possible now."});
    EXPECT_FALSE(stage.shows("CCProgress"));
    EXPECT_EQ(G::s_worldCityPlayerInfo.resourcePointTimes, 0);
}

TEST_F(WarTabs, AResourcePointNeverShowsTheMessageLeftAtAnotherPoint) {
    enterWithArmy();
    tapCity(Jinzu);
    tap("Fields");
    stage.run(0.5f);
    stage.server(
        "on(C_2_S_WORLD_CITY_MSG_GET, function(message) local city, point = message:u32(), message:u32() "
        "after(point == 5 and 1 or 4, function() "
        "send(S_2_C_WORLD_CITY_MSG, u32(city), i32(1), u32(point), counted('at ' .. point)) "
        "end) end)");
    WarFightResItemInfo::open(Jinzu, 5);
    stage.run(0.3f);
    stage.tap(Close);
    WarFightResItemInfo::open(Jinzu, 2);
    stage.run(3);
    EXPECT_FALSE(stage.shows("at 5"));
    stage.run(3);
    expect({"at 2"});
}

TEST_F(WarTabs, TheOpenPanelOfWarPlotsShowsTheTimeLeftOnceTheListArrives) {
    enterWar("war.plots = {{id = 11, city = 0, ends = now() + 3700}, {id = 20, city = 0, ends = now() - 5}}");
    G::s_worldCityPlotlist = {};
    tapAt(PlotPanel);
    EXPECT_FALSE(showsAnHour());
    arrives("received(player.link, u32(C_2_S_WORLD_CITY_PLOT_LIST))");
    EXPECT_TRUE(showsAnHour());
}

TEST_F(WarTabs, ARefusedWarPlotDoesNotEndTheWeakerOneThatIsRunning) {
    constexpr int Shields = 14, Armour = 19;
    enterAt("Plots", "local shields = 14 war.plots = {{id = shields, city = 0, ends = now() + 3700}}");
    tapAt({376, 50});  // selects gold
    dragVia({250, 150}, {250, 200}, {250, 800});
    stage.run(1);
    tap("Armour");
    for (const int uses : {60, 0}) {  // after 60 uses, the server refuses another one
        stage.server("war.plotUses = " + to_str(uses));
        tap("Use");
        agree();
        expect({"Armour will replace Shields, which still runs."});
        agree();
        EXPECT_EQ(Plots::weakerRunning(Armour), uses ? Shields : 0);
    }
}

TEST_F(WarFightTest, TheTypedNumberOfWarOrdersIsExchangedEvenIfTheKeyboardIsOpen) {
    G::s_worldCityBattleOrderBuy.orderCount = 30;
    const auto exchange = [this](const char* step) {
        open("WarFightPlayerInfo");
        tap(CCPoint{590, 290});        // opens the exchange
        stage.tap(CCPoint{200, 280});  // the number
        stage.type("25");
        if (step) stage.tap(step);
        tap("OK");
        return stage.lastSent<Packet_C2S_WorldCityExchangeFood>().orders;
    };
    EXPECT_EQ(exchange(nullptr), 25u);
    EXPECT_EQ(exchange(Minus), 24u);
}

TEST_F(WarFightTest, ASecondExchangeOfWarOrdersWorksEvenIfTheFirstReplyArrivesMeanwhile) {
    enterWar("war.orders = 5");
    tapAt(PlayerPanel);
    stage.moveServer(1);
    const auto exchange = [this](float wait) {
        stage.tap(CCPoint{590, 290});  // opens the exchange
        stage.run(wait);
        stage.tap(CCPoint{288, 160});  // exchanges one
        stage.run(0.4f);
    };
    exchange(0.4f);
    exchange(3);
    stage.settle();
    expect({"3800"});  // his food: he had 3000, and each order has brought 400
    EXPECT_EQ(G::s_worldCityBattleOrderBuy.orderCount, 3);
}

}  // namespace
