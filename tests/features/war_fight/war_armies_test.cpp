#include "engine/Clock.h"
#include "features/war_fight/WarFightPlots.h"
#include "features/war_fight/WarFightResItemInfo.h"
#include "net/messages/character.h"
#include "net/messages/generals.h"
#include "state/CCDataUitls.h"
#include "state/GlobelValue.h"
#include "state/war_fight.h"
#include "WarFightTest.h"

namespace {

using namespace Protocol;
using namespace WarFight;
namespace G = GlobelValue;

// The dialog with the player's armies has tabs for his reserves, bases, plots and more.
struct WarTabs : WarFightTest {
    // Enters the war with armies 1 and 2 in Jinzu, and opens the list of armies.
    void openArmies(const std::string& state = "") {
        enterWithTwoArmies(state);
        tapAt(ArmyList);
    }
    // Opens another tab of the same dialog.
    void openTab(const char* tab, const std::string& state = "") {
        openArmies(state);
        tap(tab);
    }
    // Scrolls the list of plots.
    void scrollPlotsBy(float points) {
        dragVia({250, 150}, {250, 200}, {250, 150 + points});
        stage.run(1);
    }
    void scrollPlotsToTheEnd() { scrollPlotsBy(650); }
    // Presses this button. The server refuses the request, and the player must see an error.
    void beRefused(uint32_t request, CCPoint button, std::source_location line = std::source_location::current()) {
        stage.server(on(request, refuses));
        stage.tap(button);
        stage.run(0.5f);
        expect({"That is not possible now."}, line);
        EXPECT_FALSE(stage.shows("CCProgress")) << "line " << line.line();  // the wait indicator
        stage.run(5);                                                       // until the error disappears
    }
    void agreeAndBeRefused(uint32_t request, std::source_location line = std::source_location::current()) {
        beRefused(request, stage.placeOf("OK", line), line);
    }
    // A new day begins at 4 in the morning. The clock is 15 seconds before that time.
    static void setClockBeforeNewDay() {
        tm time = CCDataUitls::localDate(Clock::now());
        ++time.tm_mday;
        time.tm_hour = 3, time.tm_min = 59, time.tm_sec = 45;
        Clock::set(double(mktime(&time)));
    }

    const std::string OnlyArmy1 = "war.armies[2] = nil ";
    const std::string ScourgeInJinzu = "war.scourges = {{city = Jinzu, event = 1}} ";
    const std::string EnoughOrders = "war.orders = 99 ";  // a fight against a scourge costs 20 war orders
    const std::string OneReport =
        "war.reports = {{time = 0, text = 'Won.', fight = {'veteran', lords[1].name, true}}} ";
    // A reply that takes this many seconds arrives when the game no longer waits for it.
    static constexpr float TooLate = Timeout + 1;
    static constexpr CCPoint CloseList{769, 449}, CloseScourge{569, 341}, PlotPanel{45, 370};
    static constexpr CCPoint PayPlotsWithFood{276, 50}, PayPlotsWithGold{376, 50};
    static constexpr CCPoint FirstArmysDetails{752, 352}, SecondArmysDetails{752, 293}, GiveUpFirstBase{718, 357};
    static constexpr CCPoint FirstArmyToSend{95, 59};  // in the dialog of a city
    static constexpr CCPoint FirstScourge{235, 250}, SecondGeneral{400, 250};
    static constexpr CCPoint OneMore{460, 260}, BuyButton{320, 160};  // in the dialogs that sell several at once
    static constexpr CCPoint ReportsButton{420, 40};                  // in the list of armies
    static constexpr const char* FarmPicture = "warFarm-1_2.png";     // on the map with the resource points
    static constexpr CCPoint SelectAllReserves{170, 395}, SelectFirstReserve{172, 352}, MarchReserves{420, 40};
    static constexpr CCPoint TargetOfFirstReserve{580, 352};
    static constexpr CCPoint PayAllWithGold{350, 230};  // in the dialog that sells wins or boosts for all armies

    static std::string sendsBattle(City city, Lord attacker, uint16_t armies) {
        const Packet_S2C_WorldCityBattleFieldInfo battles{{{uint16_t(city), uint16_t(attacker), armies}}};
        return sends(S_2_C_WORLD_CITY_BATTLE_FIELD_INFO, battles);
    }
    // The battle in a city begins.
    static std::string sendsStartOfBattle(City city) {
        const Packet_S2C_WorldCityBattleStart beginning{.startTime = uint32_t(Clock::now()),
                                                        .cities = {{.cityId = uint16_t(city), .state = 1}}};
        return sends(S_2_C_WORLD_CITY_BATTLE_START, beginning);
    }
};

TEST_F(WarTabs, EachArmyNeedsABaseOfItsOwn) {
    openArmies(OnlyArmy1);  // so one base is free
    tap(RaiseArmy);
    tapAt(FirstGeneral);
    tapAt(SecondGeneral);
    expect({"Every army needs a base of its own."});
}

TEST_F(WarTabs, ThePlayerCannotRaiseMoreThanTenReserves) {
    openTab("Reserves", "for general = 3, 11 do table.insert(war.reserves, worldWar.newArmy(general, Jinzu)) end");
    tap(RaiseArmy);
    tapAt(FirstGeneral);  // for the tenth reserve
    tapAt(SecondGeneral);
    expect({"You can keep 10 reserves at most."});
}

TEST_F(WarTabs, ANewArmyStandsInTheChosenStartCity) {
    openArmies(OnlyArmy1);
    tap(RaiseArmy);
    tapAt(FirstGeneral);
    tap("Start city");
    tapAt({330, 315});  // chooses Heli
    tapAt({700, 400});  // closes this choice
    tap("Create");
    ASSERT_EQ(G::s_worldCityArmyInfo.armies.size(), 2u);
    EXPECT_EQ(G::s_worldCityArmyInfo.armies[1].cityId, Heli);
}

TEST_F(WarTabs, ASecondTapOnAGeneralDeselectsHim) {
    openArmies("war.armies = {}");
    tap(RaiseArmy);
    tapAt(FirstGeneral);
    expect({Tick});
    tapAt(FirstGeneral);
    EXPECT_FALSE(stage.shows(Tick));
    tap("Create");
    EXPECT_FALSE(stage.hasSent<Packet_C2S_WorldCityArmyCreate>());
}

TEST_F(WarTabs, AGeneralWhoLeadsAnArmyIsNotOfferedForAnother) {
    enterWithTwoArmies(OnlyArmy1);
    const std::string leader = army(1)->armyName.str();
    // Leaves three generals, so that the player sees all of them without scrolling.
    std::erase_if(G::generalList, [](const auto* one) { return one->generalId > 3; });
    tapCity(Jinzu);
    tap(RaiseArmy);
    EXPECT_FALSE(stage.shows(leader));
}

TEST_F(WarTabs, ANewReserveArmyCosts500Food) {
    openTab("Reserves", "war.food = 500");
    tap(RaiseArmy);
    expect({"0/10"});  // the player's reserves
    tapAt(FirstGeneral);
    tap("Create");
    EXPECT_EQ(G::s_worldCityReserveArmyInfo.armies.size(), 1u);
    EXPECT_EQ(food(), 0);
}

TEST_F(WarTabs, AReserveArmyCanGetATargetCity) {
    openTab("Reserves", Reserve3InJinzu);
    tapAt(SelectFirstReserve);
    tapAt(MarchReserves);
    tapCity(Heli);
    agree();
    expect({"The target is set."});
    EXPECT_FALSE(stage.shows("No road leads there."));
    EXPECT_EQ(reserve(3)->targetCityId, Heli);
}

TEST_F(WarTabs, TheButtonInTheRowOfAReserveArmySetsItsTarget) {
    openTab("Reserves", Reserve3InJinzu);
    tapAt(TargetOfFirstReserve);
    tapCity(Heli);
    expect({"The target is set."});
    EXPECT_FALSE(stage.shows("Tap a marked city"));
    EXPECT_EQ(reserve(3)->targetCityId, Heli);
}

TEST_F(WarTabs, AReserveArmyReplacesADismissedOneAndMarchesOut) {
    openArmies(Reserve3InJinzu + "war.reserves[1].target = Heli");
    tap("Dismiss");  // army 1
    agree();
    EXPECT_FALSE(army(1) || reserve(3));
    ASSERT_TRUE(army(3));
    EXPECT_EQ(army(3)->state, WorldCityArmyInfo::Marching);
}

TEST_F(WarTabs, ADismissedArmyReturnsHalfOfItsPrice) {
    openArmies();
    tap("Dismiss");
    agree();
    EXPECT_EQ(food(), InitialFood + 500 / 2);  // an army costs 500
    waitForUpdate();
    expect({"1/5"});  // the player's armies
}

TEST_F(WarTabs, TheDismissButtonAppliesToTheArmyThatThePlayerHasTappedLast) {
    openArmies();
    const std::string first = army(1)->armyName.str(), second = army(2)->armyName.str();
    tapAt(SecondArmysDetails);
    tap(CloseDialog);
    tap("Dismiss");
    EXPECT_TRUE(stage.shows("Dismiss " + second + "? You get 250 food back."));
    tap("Cancel");
    tap(first.c_str());
    tap("Dismiss");
    EXPECT_TRUE(stage.shows("Dismiss " + first + "? You get 250 food back."));
}

TEST_F(WarTabs, TheShownCostOfNewArmiesLeavesOutThoseThatTheServerRefused) {
    openArmies("war.armies = {}");
    tap(RaiseArmy);
    tapAt({90, 365});                // selects all generals
    stage.server("war.food = 600");  // enough for one army
    tap("Create");
    stage.run(0.3f);
    expect({"Your new armies cost 500 food."});
    EXPECT_EQ(G::s_worldCityArmyInfo.armies.size(), 1u);
    EXPECT_EQ(stage.timesSent<Packet_C2S_WorldCityArmyCreate>(), 2);  // one for each base
}

TEST_F(WarTabs, ANewArmyIsAddedAndPaidForEvenIfTheReplyIsLate) {
    openArmies(OnlyArmy1);
    tap(RaiseArmy);
    tapAt(FirstGeneral);
    stage.server("unanswered(C_2_S_WORLD_CITY_ARMY_CREATE)");
    stage.tap("Create");
    const uint32_t id = stage.lastSent<Packet_C2S_WorldCityArmyCreate>().generalId;
    stage.run(Timeout);
    tapAt(CloseList);
    const Packet_S2C_WorldCityArmyCreate raised{.generalId = id, .food = InitialFood - 500};
    arrives(sends(S_2_C_WORLD_CITY_ARMY_CREATE, raised));
    ASSERT_TRUE(army(id));
    EXPECT_EQ(army(id)->cityId, Jinzu);
    EXPECT_EQ(food(), InitialFood - 500);
}

TEST_F(WarTabs, TheButtonToRaiseAnArmyDisappearsOnceThereIsOneForEachBase) {
    enterWar(BaseInJinzu + "war.food = 500");  // enough for one army
    tapCity(Jinzu);
    tap(RaiseArmy);
    expect({" armies, 500 food each"});  // in contrast to reserves
    tapAt(FirstGeneral);
    tap("Create");
    expect({"Your new armies cost 500 food."});
    waitForUpdate();
    expect({"1/5"});  // armies
    EXPECT_FALSE(stage.shows(RaiseArmy));
}

TEST_F(WarTabs, PayingGoldEndsAMarchAtOnceEvenIfThePlayerGetsAnotherArmyMeanwhile) {
    enterWar(BaseInJinzu + Army1InJinzu + army1MarchesToHeli(1500));
    tapCity(Jinzu);
    tap(Hurry);
    arrives("war.armies[2] = worldWar.newArmy(2, Jinzu) worldWar.sendArmies()");
    waitForUpdate();
    agree();
    EXPECT_EQ(army(1)->cityId, Heli);
    EXPECT_EQ(army(1)->targetCityId, 0u);
    EXPECT_TRUE(stage.shows(army(1)->armyName.str() + " has arrived in Heli."));
}

TEST_F(WarTabs, TheSelectedArmyMarchesEvenIfAnotherEndsItsFightMeanwhile) {
    enterWithTwoArmies();
    tapCity(Heli);
    tapAt(FirstArmyToSend);
    arrives(sendsArmy(2, WorldCityArmyInfo::Fighting, Jinzu));
    tap("Guard");  // sends the selected army to Heli
    arrives(sendsArmy(2, WorldCityArmyInfo::Idle, Jinzu));
    agree();
    EXPECT_EQ(army(1)->targetCityId, Heli);
}

TEST_F(WarTabs, NoArmyIsSelectedAfterTheSelectedOneHasMarchedOut) {
    enterWithTwoArmies();
    tapCity(Heli);
    tapAt(FirstArmyToSend);
    tap("Guard");  // sends the selected army to Heli
    agree();
    tap("Guard");
    expect({"Choose an army first."});
}

// The player tries to select the marching army again and again, until it has arrived. The delays let his taps fall on
// different moments of the arrival.
TEST_F(WarTabs, AnArmyCanMarchAgainAfterItsArrival) {
    for (const float delay : {0.2f, 0.4f, 0.8f}) {
        enterWar(BaseInJinzu + Army1InJinzu + army1MarchesToHeli(6));
        stage.run(delay);
        tapCity(Jinzu);
        for (int i = 0; i < 90 && !stage.shows(Tick); ++i) {
            stage.tap(FirstArmyToSend);
            stage.run(0.1f);
        }
        stage.tap("Guard");  // sends the selected army to Jinzu
        stage.run(0.1f);
        agree();
        EXPECT_EQ(army(1)->targetCityId, Jinzu) << delay;
    }
}

TEST_F(WarTabs, TheListOfArmiesDoesNotReopenIfTheServerConfirmsAMarchLate) {
    openArmies();
    tap("March");
    tapCity(Heli);
    stage.moveServer(TooLate);
    stage.tap("OK");
    stage.run(Timeout);
    EXPECT_FALSE(stage.shows("The army sets out."));
    stage.run(5);
    expect({"The army sets out."});
    EXPECT_FALSE(stage.shows("WarFightArmyInfo"));  // the list of armies
}

TEST_F(WarTabs, ARefusedOrderInTheListOfArmiesShowsAnErrorInsteadOfTheWaitIndicator) {
    openArmies();
    tap("Dismiss");
    agreeAndBeRefused(C_2_S_WORLD_CITY_ARMY_DISMISS);
    tap("March");
    tapCity(Heli);
    agreeAndBeRefused(C_2_S_WORLD_CITY_DISPATCH_ARMY);
    tap("Bases");
    tapAt(GiveUpFirstBase);
    agreeAndBeRefused(C_2_S_WORLD_CITY_BASE_DROP);
}

TEST_F(WarTabs, ARefusedOrderInTheDetailsOfAnArmyShowsAnErrorInsteadOfTheWaitIndicator) {
    openArmies("war.armies[1].injury = 1");
    tapAt(FirstArmysDetails);
    tap("Cure");
    agreeAndBeRefused(C_2_S_WORLD_CITY_CURE_GENERAL);
    tap("Attack");  // a boost, which makes the army stronger
    beRefused(C_2_S_WORLD_CITY_BUY_ARMY_STATUS, BuyButton);
}

TEST_F(WarTabs, ARefusedOrderInTheCityDialogShowsAnErrorInsteadOfTheWaitIndicator) {
    enterWithTwoArmies();
    tapCity(Heli);
    tapAt(ChooseAll);
    tap("Guard");  // sends all armies to Heli
    agreeAndBeRefused(C_2_S_WORLD_CITY_DISPATCH_ARMY);
    arrives(sendsArmy(1, WorldCityArmyInfo::Marching, Jinzu, Heli, 99));  // so that he can hurry it
    waitForUpdate();
    tap(Hurry);
    agreeAndBeRefused(C_2_S_WORLD_CITY_DISPATCH_KILL_CD);
}

TEST_F(WarTabs, AnArmyCanSetOutWhileAResourceMapIsOpen) {
    enterWithArmy();
    openFields(Jinzu);
    tapAt(ArmyList);
    tap("March");
    stage.run(0.5f);
    tapCity(Heli);
    agree();
    expect({"The army sets out."});
    EXPECT_EQ(army(1)->targetCityId, Heli);
    EXPECT_FALSE(stage.shows("Tap a marked city"));  // the game no longer asks for a target
}

TEST_F(WarTabs, ARecalledArmyReturnsToItsCity) {
    openArmies(OnlyArmy1 + army1MarchesToHeli(15));
    tap("Recall");
    stage.tap("OK");
    EXPECT_TRUE(stage.until([] { return army(1)->state == WorldCityArmyInfo::Returning; }));
    EXPECT_TRUE(appears("Idle"));
    EXPECT_EQ(army(1)->cityId, Jinzu);
}

TEST_F(WarTabs, AReserveArmyCannotTargetACityWithoutARoad) {
    openTab("Reserves", Reserve3InJinzu + "war.cities[Fuli].lord = Bei");  // his own lord, so he may go there
    tapAt(TargetOfFirstReserve);
    tapCity(Fuli);
    expect({"No road leads there."});
    EXPECT_FALSE(stage.hasSent<Packet_C2S_WorldCityReserveArmyEdit>());
    expect({"Dismiss"});  // the list of reserves is open again
}

// The next win level of an army costs 150 food for each level that it already has. The highest level is 5.
TEST_F(WarTabs, BuyingWinLevelsForAllArmiesStopsWhenTheFoodRunsOut) {
    openArmies("war.armies[1].wins = 3 war.armies[2].wins = 4 war.food = 1200");
    tap("Wins");
    expect({"All wins cost 1650 food."});         // army 1: 450 + 600, army 2: 600
    expect({"You can buy wins for 1050 food."});  // only those of army 1
    agree();
    expect({"Your armies have their wins."});
    EXPECT_EQ(army(1)->winLevel, 5);
    EXPECT_EQ(army(2)->winLevel, 4);
    EXPECT_EQ(food(), 1200 - 1050);
    tap("Wins");
    expect({"Your food pays for no win."});
}

TEST_F(WarTabs, AllBoostsForTwoArmiesCost4000Food) {
    enterWithTwoArmies("war.food = 4000");  // each army can get 10 boosts for its attack and 10 for its defence
    tapCity(Jinzu);
    tap("Boosts");
    expect({"All boosts cost 4000 food."});
    EXPECT_FALSE(stage.mentions("You can buy boosts for"));  // this would warn that the food doesn't suffice
    agree();
    expect({"Your armies are boosted."});
    EXPECT_EQ(army(1)->statusLevel1, 10);
    EXPECT_EQ(army(2)->statusLevel2, 10);
    EXPECT_EQ(food(), 0);
    tap("Boosts");
    expect({"All boosts are bought."});
}

TEST_F(WarTabs, WinLevelsForAllArmiesCanBeBoughtWithGold) {
    // The fifth level of each army costs 12 gold.
    enterWithTwoArmies("war.armies[1].wins = 4 war.armies[2].wins = 4 " + hasGold(2 * 12));
    tapCity(Jinzu);
    tap("Wins");
    tapAt(PayAllWithGold);
    expect({"All wins cost 24 gold."});
    agree();
    EXPECT_EQ(army(1)->winLevel, 5);
    EXPECT_EQ(army(2)->winLevel, 5);
    EXPECT_EQ(gold(), 0);
}

TEST_F(WarTabs, EachBoostCosts100Food) {
    openArmies("war.food = 2 * 100 " + hasGold(0));
    tapAt(FirstArmysDetails);
    tap("Attack");
    expect({"Attack +1 for 100 food"});
    tapAt(BuyButton);
    EXPECT_EQ(army(1)->statusLevel1, 1);
    EXPECT_EQ(army(1)->statusLevel2, 0);
    tap("Defence");
    expect({"Defence +1 for 100 food"});
    tapAt(BuyButton);
    EXPECT_EQ(army(1)->statusLevel2, 1);
    EXPECT_EQ(food(), 0);
}

TEST_F(WarTabs, AReserveArmyCanBeBoosted) {
    openTab("Reserves", Reserve3InJinzu);
    tap("Details");
    tap("Attack");  // a boost
    tapAt(BuyButton);
    EXPECT_EQ(reserve(3)->statusLevel1, 1);
}

TEST_F(WarTabs, AllBoostsForAReserveArmyCost2000Food) {
    openTab("Reserves", Reserve3InJinzu + "war.food = 2000");  // 10 boosts for its attack, and 10 for its defence
    tap("Boosts");
    agree();
    expect({"Your reserves are boosted."});
    EXPECT_EQ(reserve(3)->statusLevel2, 10);
    EXPECT_EQ(food(), 0);
}

TEST_F(WarTabs, AllWinLevelsForAReserveArmyCost1500Food) {
    openTab("Reserves", Reserve3InJinzu + "war.food = 150 + 300 + 450 + 600");
    tap("Wins");
    expect({"All wins cost 1500 food."});
    agree();
    expect({"Your reserves have their wins."});
    EXPECT_EQ(reserve(3)->winLevel, 5);
    tap("Wins");
    expect({"All wins are bought."});
}

TEST_F(WarTabs, ThePlayerCanCloseTheDialogsThatOfferSomethingForGold) {
    openTab("Scourges", ScourgeInJinzu);
    tapAt(FirstScourge);
    tapAt(CloseScourge);
    EXPECT_FALSE(stage.shows("For gold"));  // a button on the scourge's card
    tap("Armies");
    tap("Boosts");
    tap("Cancel");
    EXPECT_FALSE(stage.shows("WarFightMaxComfirm"));
    tapAt(CloseList);
    tapAt(PlotPanel);
    tap(Close);
    EXPECT_FALSE(stage.shows("WarFightPlotInfoUI"));
}

TEST_F(WarTabs, IfTheServerRefusesToBoostTheArmiesNoSuccessMessageAppears) {
    openArmies(Reserve3InJinzu);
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

TEST_F(WarTabs, WinLevelsCanBeBoughtWithFoodOrGold) {
    // An army's second win level costs 150 food or 3 gold, the third 300 or 6, and so on. The fifth is the highest.
    openArmies(hasGold(3 + 6 + 9 + 12));
    tapAt(FirstArmysDetails);
    tap("Buy wins");
    tapAt({620, 290});  // as many as possible
    expect({"Wins +4 for 1500 food"});
    tapAt({350, 210});  // pays with gold
    expect({"Wins +4 for 30 gold"});
    tapAt(BuyButton);
    EXPECT_EQ(army(1)->winLevel, 5);
    EXPECT_EQ(gold(), 0);
    tap("Buy wins");
    expect({"This army has all its wins."});
}

TEST_F(WarTabs, WithoutFoodTheNextWinLevelCosts3Gold) {
    for (const int gold : {2, 3}) {
        openArmies("war.food = 0 " + hasGold(gold));
        tapAt(FirstArmysDetails);
        tap("Buy wins");
        expect({gold == 3 ? "Wins +1 for 3 gold" : "You have neither the food nor the gold."});
    }
}

TEST_F(WarTabs, TheCityDialogShowsTheBoostsAndWinsOfEachArmy) {
    enterWar(BaseInJinzu + Army1InJinzu + "war.armies[1].first, war.armies[1].second, war.armies[1].wins = 7, 8, 3");
    tapCity(Jinzu);
    expect({"7", "8", "3"});
    EXPECT_FALSE(stage.shows(Hurry) || stage.mentions("->"));  // it isn't marching
}

TEST_F(WarTabs, AWinLevelCanAlsoBeBoughtInTheCityDialog) {
    const char* const winLevel = "UI/a/a194.png";
    enterWar(BaseInJinzu + Army1InJinzu + "war.armies[1].wins = 4 war.food = 600 " + hasGold(0));
    tapCity(Jinzu);
    tap(winLevel);
    tapAt(BuyButton);
    EXPECT_EQ(army(1)->winLevel, 5);
    EXPECT_EQ(food(), 0);
    tap(winLevel);
    expect({"This army has all its wins."});
}

TEST_F(WarTabs, CuringAGeneralWithASecondDegreeWoundCosts50Gold) {
    openArmies("war.armies[1].injury = 2 " + hasGold(50));
    tapAt(FirstArmysDetails);
    EXPECT_FALSE(stage.shows("Well"));
    tap("Cure");
    expect({"Cure him for 50 gold?"});
    agree();
    expect({"He is well again.", "Well"});
    EXPECT_EQ(gold(), 0);
}

TEST_F(WarTabs, AnArmyCanBeCuredEvenIfItsGeneralHasBeenDismissed) {
    openArmies("war.armies[1].injury = 2 player.generals[1] = nil");
    tapAt(FirstArmysDetails);
    tap("Cure");
    agree();
    expect({"He is well again."});
}

TEST_F(WarTabs, TheDetailsOfAnArmyShowANewWinLevelEvenIfTheReplyIsLate) {
    openArmies();
    tapAt(FirstArmysDetails);
    tap("Buy wins");
    stage.moveServer(TooLate);
    stage.tap(BuyButton);
    stage.run(Timeout);
    stage.tap(CCPoint{480, 160});    // closes the purchase, but not the details
    EXPECT_FALSE(stage.shows("2"));  // the new level
    stage.run(5);
    EXPECT_EQ(army(1)->winLevel, 2);
    expect({"2"});
}

TEST_F(WarTabs, TheDetailsOfAnArmyCloseWhenItIsDismissed) {
    openArmies();
    tapAt(FirstArmysDetails);
    expect({"WarFightOperationDialog"});  // the details
    arrives(sendsDismissal(*army(1)));
    stage.run(0.2f);
    EXPECT_FALSE(stage.shows("WarFightOperationDialog"));
}

TEST_F(WarTabs, TheBoostDialogClosesEvenIfTheReplyIsMeantForAReserveArmy) {
    openArmies();
    tapAt(FirstArmysDetails);
    tap("Attack");                                                 // a boost
    expect({"WarFightSingleArmyOperation"});                       // the dialog in which he buys it
    stage.server("unanswered(C_2_S_WORLD_CITY_BUY_ARMY_STATUS)");  // the test itself sends the reply below
    stage.tap(BuyButton);
    const Packet_S2C_WorldCityBuyReserveArmyStatus bought{.kind = FirstBoost, .armyId = 1, .count = 1};
    arrives(sends(S_2_C_WORLD_CITY_BUY_RESERVE_ARMY_STATUS, bought));
    stage.run(0.3f);
    EXPECT_FALSE(stage.shows("WarFightSingleArmyOperation"));
}

// The army itself is worth 500 food, and each boost 100. The second win level is worth 150, the third 300, and so on.
TEST_F(WarTabs, TheRefundForAReserveArmyGrowsWithItsWinLevelAndBoosts) {
    const struct {
        int32_t wins, firstBoosts, secondBoosts, worth;
    } cases[] = {{0, 0, 0, 500},
                 {1, 0, 0, 500},
                 {3, 2, 1, 500 + (2 + 1) * 100 + 150 + 300},
                 {5, 10, 10, 500 + (10 + 10) * 100 + 150 + 300 + 450 + 600}};
    for (const auto& [wins, firstBoosts, secondBoosts, worth] : cases) {
        const WorldCityReserveArmyInfo one{.winLevel = wins, .statusLevel1 = firstBoosts, .statusLevel2 = secondBoosts};
        EXPECT_EQ(worthOf(&one), worth);
    }
}

TEST_F(WarTabs, ABattleReportBeginsWithItsSeasonAndTime) {
    openTab("Reports");
    constexpr int time = (12 * 60 + 5) * 60 + 9, summer = 1;
    const WorldCityBattleReport report{
        .reportTime = time, .gameYear = 195, .gameSeason = summer, .reportText = " Won."};
    arrives(sends(S_2_C_WORLD_CITY_BATTLE_REPORT, report));
    stage.run(0.3f);
    expect({"195 summer 12:05:09"});
}

TEST_F(WarTabs, TheLinkInABattleReportOpensItsReplay) {
    openTab("Reports", OneReport);
    tap("[watch]");
    expect({"CCPersonerBattleScene"});
    EXPECT_TRUE(stage.shows(stage.atServer("lords[1].name")));  // the opponent
}

TEST_F(WarTabs, AnInvalidLinkInABattleReportOpensNoReplay) {
    openTab("Reports");
    const std::string notAReplay = "../x";
    const WorldCityBattleReport report{.reportText = "<a href='event:21," + notAReplay + ",s1'>[invalid]</a>"};
    arrives(sends(S_2_C_WORLD_CITY_BATTLE_REPORT, report));
    stage.run(0.3f);
    tap("[invalid]");
    EXPECT_FALSE(stage.shows("CCPersonerBattleScene"));
}

TEST_F(WarTabs, TheReportsButtonAlsoLeadsBackToTheArmies) {
    openArmies();
    for (const bool areReports : {true, false}) {
        tapAt(ReportsButton);
        for (const char* buttonOfArmies : {"Dismiss", "March"}) EXPECT_EQ(stage.shows(buttonOfArmies), !areReports);
    }
}

// Each time the player opens the tab of the armies, the server sends the list of reports again.
TEST_F(WarTabs, ABattleReportIsListedOnceEvenIfTheServerSendsItSeveralTimes) {
    openArmies(OneReport);
    for (const char* tab : {"Bases", "Armies", "Bases", "Armies"}) {
        stage.tap(tab);
        stage.run(0.05f);
    }
    stage.settle();
    tap("Reports");
    EXPECT_EQ(std::ranges::count(stage.texts(), "[watch]"), 1);
}

TEST_F(WarTabs, BattleReportsAppearEvenIfTheirListIsOpenedBeforeTheReply) {
    openTab("Bases", OneReport);
    stage.moveServer(1);
    stage.tap("Armies");  // requests the reports
    stage.run(0.4f);
    stage.tap("Reports");
    stage.run(0.1f);
    EXPECT_FALSE(stage.shows("[watch]"));
    stage.settle();
    expect({"[watch]"});
}

TEST_F(WarTabs, NoOtherArmyMarchesIfTheChosenOneIsDismissed) {
    openArmies();
    stage.tap(CCPoint{674, 293});  // the button "March" of army 2. Now he must choose a city
    stage.run(0.5f);
    arrives(sendsDismissal(*army(2)));
    // Army 1 arrives in Jinzu. So the game builds the hidden list of armies again, and must not select army 1 there.
    arrives(sendsArmy(1, WorldCityArmyInfo::Marching, Heli, Jinzu, 1));
    stage.run(3);
    tapCity(Heli);
    agree();  // "March to Heli?" The game still asks this about the dismissed army.
    EXPECT_FALSE(stage.hasSent<Packet_C2S_WorldCityDispatchArmy>());
}

TEST_F(WarTabs, ADismissedArmyDisappearsFromTheOpenList) {
    openArmies();
    const std::string name = army(2)->armyName.str();
    EXPECT_TRUE(stage.shows(name));
    arrives(sendsDismissal(*army(2)));
    waitForUpdate();
    EXPECT_FALSE(stage.shows(name));
}

TEST_F(WarTabs, AFightingArmyHasNoMarchButton) {
    openArmies(OnlyArmy1);
    expect({"March"});
    arrives(sendsStartOfBattle(Jinzu));
    waitForUpdate();
    EXPECT_FALSE(stage.shows("March"));
}

TEST_F(WarTabs, TheListOfArmiesShowsAnArrivalEvenIfAResourceMapIsOpen) {
    enterWithArmy();
    openFields(Jinzu);
    tapAt(ArmyList);
    arrives(sendsArmy(1, WorldCityArmyInfo::Marching, Jinzu, Heli, 3));
    waitForUpdate();
    expect({"Going"});
    EXPECT_TRUE(stage.shows("00:00:02") || stage.shows("00:00:03"));  // until its arrival
    stage.run(3);
    expect({"Idle"});
    EXPECT_EQ(army(1)->cityId, Heli);
}

TEST_F(WarTabs, AnArmyThatReachesTheWatchedBattlefieldFightsThere) {
    enterWithArmy();
    tapCity(Heli);
    tap("Watch");  // shows the battlefield of the city, even before a battle
    arrives(sendsArmy(1, WorldCityArmyInfo::Marching, Jinzu, Heli, 1));
    stage.run(2);
    arrives(sendsStartOfBattle(Heli));
    EXPECT_EQ(army(1)->state, WorldCityArmyInfo::Fighting);
}

TEST_F(WarTabs, TheMarchButtonLeadsToTheWarMapEvenIfThePlayerHasVisitedTwoResourceMaps) {
    enterWithArmy();
    openFields(Jinzu);
    arrives(sendsBattle(Heli, Dong, 2));  // so that the list of battles leads to Heli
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
    enterWar();
    tapCity(Linzi);
    tap(DeclareBattle);  // a battle that he can watch
    tap(Close);
    openFields(Jinzu);
    tapAt(ArmyList);
    tap("Battles");
    tap("Watch");
    ASSERT_TRUE(stage.shows("WarFightBattleFieldScene"));
    stage.server("war.ends = now()");
    ASSERT_TRUE(appears("WarFightReward"));
    tap("Close");
    EXPECT_TRUE(appears("CCMainCtiyScene"));
    stage.run(2);
    EXPECT_FALSE(WarFightMapLayer::sharedFightMapLayer());  // the map no longer exists behind the city
}

TEST_F(WarTabs, TheListOfBasesShowsTheDoubledYieldWhileTheWarPlotHarvestIsInEffect) {
    // With an undamaged wall, the base would yield 60 food.
    openTab("Bases",
            "war.cities[Jinzu].defence = 5000 "
            "local harvest = 1 war.plots = {{id = harvest, city = Jinzu, ends = now() + 99}}");
    expect({"5000/10000", "30(+30)", "Calm"});
}

TEST_F(WarTabs, AfterABaseIsGivenUpTheListOfBasesStaysOpen) {
    openTab("Bases");
    tapAt(GiveUpFirstBase);
    agree();
    EXPECT_FALSE(base(Jinzu));
    expect({"WarFightBaseInfo"});  // the list
}

TEST_F(WarTabs, TheLastBaseCannotBeGivenUp) {
    openTab("Bases", BaseInJinzu);
    tapAt(GiveUpFirstBase);
    agree();
    expect({"You cannot give up your last base."});
    EXPECT_TRUE(base(Jinzu));
}

TEST_F(WarTabs, ALostBaseDisappearsFromTheOpenListOfBases) {
    // The player has a third base, in Tian. Without it, he couldn't give up Heli after the loss of Jinzu.
    openTab("Bases", "table.insert(war.bases, {city = Tian, point = Camp})");
    arrives("table.remove(war.bases, 1) worldWar.sendBases()");  // Jinzu is lost, so Heli moves up
    waitForUpdate();
    tapAt(GiveUpFirstBase);
    agree();
    EXPECT_EQ(stage.lastSent<Packet_C2S_WorldCityBaseDrop>().cityId, Heli);
}

TEST_F(WarTabs, TheOpenListOfBattlesShowsABattleUntilItEnds) {
    openTab("Battles");
    EXPECT_FALSE(stage.shows("Watch"));
    arrives(sendsBattle(Linzi, Bei, 9));
    waitForUpdate();
    expect({"Linzi", "Bei", "Dong", "9", "Watch"});  // the city, the attacker, the holder, and the number of armies
    arrives(sends(S_2_C_WORLD_CITY_BATTLE_OVER, Packet_S2C_WorldCityBattleOver{.cityId = Linzi}));
    waitForUpdate();
    EXPECT_FALSE(stage.shows("Watch"));
}

TEST_F(WarTabs, TheWatchButtonInTheListOfBattlesOpensTheBattlefield) {
    enterWar();
    tapCity(Linzi);
    tap(DeclareBattle);
    tap(Close);
    tapAt(ArmyList);
    tap("Battles");
    tap("Watch");
    expect({"WarFightBattleFieldScene"});
}

TEST_F(WarTabs, TheFifthResourcePointThatThePlayerOccupiesCosts500Food) {
    enterWar(BaseInJinzu + "war.occupations = 4 war.food = 500");
    openFields(Jinzu);
    tap(FarmPicture);
    tap("Occupy");
    expect({"Occupy it for 500 food? Food pays for 1 more."});
    agree();
    expect({"CCPersonerBattleScene"});  // the fight against the holder
    EXPECT_EQ(food(), 0);
    EXPECT_EQ(G::s_worldCityPlayerInfo.resourcePointTimes, 5);  // so the next one will cost gold
    EXPECT_NE(base(Jinzu)->pointId, Camp);                      // his base has moved from the camp to the farm
}

TEST_F(WarTabs, AResourcePointShowsItsHolderAndTheYieldThatADamagedWallLeaves) {
    enterWar(BaseInJinzu + "war.cities[Jinzu].defence = 5000");  // half of its wall
    openFields(Jinzu);
    tap(FarmPicture);
    expect({"Field", "75"});  // with the whole wall, it would yield 150
    const std::string holder = "lords[war.cities[Jinzu].holders[Farm].lord]";
    expect({stage.atServer(holder + ".level").c_str()});
    // His name is on the map, too.
    EXPECT_EQ(std::ranges::count(stage.texts(), stage.atServer(holder + ".name")), 2);
}

TEST_F(WarTabs, TheSixthResourcePointThatThePlayerOccupiesCosts10Gold) {
    enterWar(BaseInJinzu + "war.occupations = 5 " + hasGold(10));
    openFields(Jinzu);
    G::charInfo.vipLevel = 1;
    tap(FarmPicture);
    EXPECT_FALSE(stage.shows("Occupy"));
    tap("Close");
    G::charInfo.vipLevel = 2;  // the lowest level that may pay with gold
    tap(FarmPicture);
    tap("Occupy");
    expect({"Occupy it for 10 gold?"});
    agree();
    expect({"CCPersonerBattleScene"});  // the fight against the holder
    EXPECT_EQ(gold(), 0);
}

TEST_F(WarTabs, ThePlayerCanGiveUpHisResourcePoint) {
    enterWar("war.bases = {{city = Jinzu, point = Farm}, {city = Heli, point = Camp}}");
    openFields(Jinzu);
    tap(FarmPicture);
    tap("Give up");
    agree();
    EXPECT_FALSE(base(Jinzu) || stage.shows("WarFightResItemInfo"));  // the dialog has closed, too
    waitForUpdate();
    expect({"Found base"});  // he can found another base there
}

TEST_F(WarTabs, ThePlayerCanLeaveAMessageAtHisResourcePoint) {
    enterWar(BaseOnFarmInJinzu);
    openFields(Jinzu);
    WarFightResItemInfo::open(Jinzu, Farm);
    stage.settle();
    tap(WriteMessage);
    tapAt({400, 260});  // the text field
    stage.type("Keep off!");
    agree();
    EXPECT_FALSE(stage.shows("CCMsgInputBox"));  // the dialog in which he has typed the text
    expect({"Keep off!"});                       // at the resource point
}

TEST_F(WarTabs, SeekingAllScourgesAtOnceNeedsVipLevel6) {
    openTab("Scourges");
    G::charInfo.vipLevel = 5;
    tap("Seek all");
    expect({"This needs VIP level 6."});
    G::charInfo.vipLevel = 6;
    tap("Seek all");
    expect({"Search 2 times for nothing?"});  // once for each base
}

TEST_F(WarTabs, SeekingAllScourgesCostsGoldForSearchesThatAreNotFree) {
    // The player has one free search left. He has already paid 10 and 20 gold for two others, so the next cost 30
    // and 40.
    openTab("Scourges",
            "war.freeSearches = 2 war.vipSearches = 2 "
            "table.insert(war.bases, {city = Tian, point = Camp}) " +
                hasGold(30 + 40));
    tap("Seek all");
    expect({"Search 3 times for 70 gold?"});  // once for each base
    agree();
    stage.run(0.5f);
    EXPECT_EQ(G::s_worldCityScourgeInfo.scourges.size(), 3u);
    EXPECT_EQ(gold(), 0);
}

TEST_F(WarTabs, EachPurchaseOfWarOrdersBrings20AndCosts10GoldMoreThanTheLast) {
    enterWar("war.orders = 0 " + hasGold(10 + 20));
    tapAt(PlotPanel);
    for (int i = 0; i < 2; ++i) {
        tap("Buy orders");
        agree();
    }
    expect({"War orders: 40"});
    EXPECT_EQ(gold(), 0);
}

TEST_F(WarTabs, AtVipLevel1WarOrdersCanOnlyBeBoughtTwice) {
    enterWar("war.ordersBought = 2");
    tapAt(PlotPanel);
    G::charInfo.vipLevel = 1;
    tap("Buy orders");
    expect({"You can buy no more orders."});
    agree();  // closes this message
    G::charInfo.vipLevel = 2;
    tap("Buy orders");
    expect({"CCOKDialog"});  // asks whether he wants to buy 20 more
}

TEST_F(WarTabs, FightingAScourgeNeeds20WarOrders) {
    openTab("Scourges", ScourgeInJinzu + "war.orders = 19");
    tapAt(FirstScourge);
    tap("Fight");
    agree();
    expect({"You have too few war orders."});
    EXPECT_FALSE(stage.hasSent<Packet_C2S_WorldCityBattleScourge>());
}

TEST_F(WarTabs, AVictoryOverAScourgeBrings200MeritPerLevelOfThePlayer) {
    openTab("Scourges", ScourgeInJinzu + "war.orders = 20");
    const int64_t before = G::charInfo.merit, level = 200;
    tapAt(FirstScourge);
    tap("Fight");
    agree();
    EXPECT_EQ(G::charInfo.merit, before + 200 * level);
    EXPECT_EQ(G::s_worldCityBattleOrderBuy.orderCount, 0);
}

TEST_F(WarTabs, AScourgeDefeatedForGoldBringsTwiceTheMerit) {
    openTab("Scourges", ScourgeInJinzu + "war.orders = 20 " + hasGold(20));
    const int64_t before = G::charInfo.merit;
    tapAt(FirstScourge);
    expect({"Reward: 40000 Merit\nFor gold: 80000 Merit"});
    tap("For gold");
    expect({"Defeat River bandits at once for 20 gold and 20 war orders?"});
    agree();
    expect({"The scourge is beaten: 80000 Merit"});
    EXPECT_FALSE(stage.shows("For gold"));  // the scourge's card has closed
    EXPECT_EQ(G::charInfo.merit, before + 80000);
    EXPECT_EQ(gold(), 0);
}

TEST_F(WarTabs, TheFourthSearchForAScourgeCosts10Gold) {
    openTab("Scourges", "war.freeSearches = 2 " + hasGold(10));
    tap("Seek");
    expect({"Free searches: 0/3"});
    tap("Seek");
    expect({"Search for 10 gold?"});
    agree();
    EXPECT_EQ(G::s_worldCityScourgeInfo.scourges.size(), 2u);
    EXPECT_EQ(gold(), 0);
}

TEST_F(WarTabs, OnlyOneScourgeCanBeFoundForEachBase) {
    openTab("Scourges");  // he has two bases
    for (int i = 0; i < 3; ++i) tap("Seek");
    expect({"Every base has its scourge.", "Free searches: 1/3"});
    expect({"c303_1.png"});  // the button of a scourge
}

TEST_F(WarTabs, ThePlayersVipLevelAddsSearchesForScourges) {
    for (const auto& [vip, searches] : {std::pair{3, "2/2"}, {4, "2/2"}, {5, "5/5"}, {7, "5/5"}, {8, "10/10"}}) {
        G::charInfo.vipLevel = uint8_t(vip);
        openTab("Scourges");
        expect({(std::string("VIP searches: ") + searches).c_str()});
    }
}

TEST_F(WarTabs, TheSeekAllButtonOffersNoMoreSearchesThanAreLeft) {
    // He has two bases, but only one search left: the last of 3 free ones. He has used all 10 that cost gold.
    openTab("Scourges", "war.freeSearches = 2 war.vipSearches = 10");
    tap("Seek all");
    expect({"Search 1 times for nothing?"});
}

TEST_F(WarTabs, ANewDayAllowsNewSearchesForScourgesButNoNewWarPlots) {
    setClockBeforeNewDay();
    openTab("Scourges", "war.freeSearches = 3 war.plotUses = 4");
    expect({"Free searches: 0/3"});
    stage.run(30);
    expect({"Free searches: 3/3"});
    EXPECT_EQ(G::s_worldCityPlayerInfo.plotUses, 4);
}

TEST_F(WarTabs, ANewDayDoesNotLowerThePriceOfADeclarationOfBattle) {
    setClockBeforeNewDay();
    enterWar("war.freeApplications = 1 war.paidApplications = 2");  // so the next declaration costs 200 gold
    stage.run(30);
    tapCity(Yilin);
    tap(DeclareBattle);
    agree();  // to pay for another one
    expect({"It costs 200 gold and brings 400 fame."});
}

TEST_F(WarTabs, TheFightAgainstAScourgeIsShownEvenIfThePlayerTriesToCloseTheList) {
    openTab("Scourges", ScourgeInJinzu + EnoughOrders);
    tapAt(FirstScourge);
    tap("Fight");
    stage.moveServer(1);
    stage.tap("OK");
    stage.run(0.4f);
    stage.tap(CloseScourge);
    stage.run(0.4f);
    stage.tap(CloseList);
    stage.settle();
    expect({"CCPersonerBattleScene"});
}

TEST_F(WarTabs, AScourgeCanBeDefeatedAfterTheServerHasRefusedTheFirstFight) {
    openTab("Scourges", ScourgeInJinzu + "war.orders = 40");
    tapAt(FirstScourge);
    stage.server("war.orders = 0");
    tap("Fight");
    agree();
    stage.server("war.orders = 40");
    tap("Fight");
    agree();
    expect({"CCPersonerBattleScene"});  // the fight
    EXPECT_EQ(G::s_worldCityBattleOrderBuy.orderCount, 40 - 20);
    EXPECT_TRUE(G::s_worldCityScourgeInfo.scourges.empty());
}

TEST_F(WarTabs, ARefusedFightAgainstAScourgeShowsAnErrorInsteadOfTheWaitIndicator) {
    openTab("Scourges", ScourgeInJinzu + EnoughOrders);
    tapAt(FirstScourge);
    tap("Fight");
    agreeAndBeRefused(C_2_S_WORLD_CITY_BATTLE_SCOURGE);
}

TEST_F(WarTabs, TheFightAllButtonDefeatsEveryScourgeFor20WarOrdersEach) {
    openTab("Scourges",
            hasGold(60) +
                "war.orders = 60 "
                "war.scourges = {{city = Jinzu, event = 1}, {city = Heli, event = 2}, {city = Linzi, event = 1}}");
    tap("Fight all");
    expect({"Defeat them all for 60 gold and 60 war orders?"});  // 20 of each for a scourge
    agree();
    EXPECT_FALSE(stage.shows("You have too few war orders.") || stage.shows("You do not have enough gold."));
    EXPECT_TRUE(G::s_worldCityScourgeInfo.scourges.empty());
    EXPECT_EQ(G::s_worldCityBattleOrderBuy.orderCount, 0);
    EXPECT_EQ(stage.atServer("war.orders"), "0");
    EXPECT_EQ(stage.atServer("#war.scourges"), "0");
}

TEST_F(WarTabs, FightingAllScourgesStopsIfAReplyIsAboutAnotherScourge) {
    openTab("Scourges", EnoughOrders + "war.scourges = {{city = Jinzu, event = 1}, {city = Heli, event = 2}}");
    stage.server("unanswered(C_2_S_WORLD_CITY_BATTLE_SCOURGE)");
    tap("Fight all");
    agree();
    EXPECT_EQ(stage.lastSent<Packet_C2S_WorldCityBattleScourge>().cityId, Jinzu);
    stage.sent.clear();
    arrives(sends(S_2_C_WORLD_CITY_BATTLE_SCOURGE, Packet_S2C_WorldCityBattleScourge{.cityId = Heli}));
    EXPECT_FALSE(stage.hasSent<Packet_C2S_WorldCityBattleScourge>());
}

TEST_F(WarTabs, AWarPlotForACityIsUsedOnTheChosenCity) {
    openTab("Plots");
    expect({"0.4 h", "One of your bases yields twice as much."});  // the explanation of Harvest, which is selected
    tap("Use");
    tapCity(Heli);
    agree();  // chooses the city
    expect({"Use Harvest on Heli?"});
    agree();
    expect({"The base yields double for 0.4 h."});
    EXPECT_FALSE(stage.shows("Tap a marked city"));
    tapAt(PlotPanel);
    expect({"Heli:"});
    EXPECT_TRUE(stage.mentions("00:24:") || stage.mentions("00:23:"));  // Harvest lasts 24 minutes
}

TEST_F(WarTabs, AWarPlotCanBePaidWithGoldOrFood) {
    openTab("Plots", "war.food = 200 " + hasGold(10));
    tap("Tribute");
    for (const auto& [payment, question] :
         {std::pair{PayPlotsWithGold, "The plot costs 10 gold."}, {PayPlotsWithFood, "The plot costs 200 food."}}) {
        tapAt(payment);
        tap("Use");
        expect({question});
        agree();
    }
    EXPECT_EQ(gold(), 0);
    EXPECT_EQ(food(), 0);
}

TEST_F(WarTabs, ASuccessfulWarPlotDoesNotShowTheErrorOfAnEarlierOrder) {
    openTab("Plots");
    arrives(refuses);  // the earlier order
    tap("Tribute");
    tap("Use");
    agree();
    EXPECT_EQ(Plots::uses(), 1);
    EXPECT_FALSE(stage.shows("That is not possible now."));
}

TEST_F(WarTabs, TheWarPlotHealCuresAllWoundedGenerals) {
    openTab("Plots", "war.armies[1].injury, war.armies[2].injury = 2, 1");
    scrollPlotsBy(200);
    tap("Heal");
    tap("Use");
    agree();
    EXPECT_EQ(army(1)->injury, 0u);
    EXPECT_EQ(army(2)->injury, 0u);
}

TEST_F(WarTabs, ARepeatedWarPlotCostsAFeeInGoldAfterThreeFreeUses) {
    openTab("Plots", "war.plotUses = 1 war.food = 800 " + hasGold(30));
    tap("Tribute");  // costs 200 food
    tap("Repeat");
    for (int i = 0; i < 4; ++i) tapAt(OneMore);
    expect({"4 times Tribute: 800 food, and 30 gold in fees for 2"});  // fees of 10 and 20 gold
    tapAt(BuyButton);
    stage.run(0.5f);
    expect({"Free: 0/3", "VIP: 23/25"});  // his VIP level allows 25 more uses, each with a fee
    EXPECT_EQ(food(), 0);
    EXPECT_EQ(gold(), 0);
}

TEST_F(WarTabs, AtVipLevel9ThePlayerHas28UsesOfWarPlots) {
    openTab("Plots", "war.plotUses = 3 + 25");  // the free uses, and those for his VIP level
    G::charInfo.vipLevel = 9;
    tap("Use");
    expect({"You have used all your plots."});
    EXPECT_FALSE(stage.shows("Tap a marked city"));
}

TEST_F(WarTabs, ARepeatedWarPlotStopsWithAnErrorWhenTheServerRefusesAUse) {
    openTab("Plots");
    tap("Tribute");  // costs 200 food
    tap("Repeat");
    for (int i = 0; i < 3; ++i) tapAt(OneMore);
    expect({"3 times Tribute: 600 food"});
    stage.server("war.food = 300");  // enough for the first use
    tapAt(BuyButton);
    stage.run(0.5f);
    expect({"You cannot pay for the plot."});
    EXPECT_EQ(Plots::uses(), 1);
    EXPECT_EQ(stage.timesSent<Packet_C2S_WorldCityUsePlot>(), 2);
}

// Tribute costs 200 food or 10 gold. After 3 free uses, each use costs a fee as well: first 10 gold, then 20, and so
// on, but at most 50.
TEST_F(WarTabs, ThePlayersGoldAndVipLevelLimitHowOftenAWarPlotCanBeRepeated) {
    const struct {
        int vip, uses, gold, food;
        bool withGold;
        int most;
    } cases[] = {
        {0, 0, 1000, 0, true, 3 + 2},         // VIP level 0 adds 2 uses
        {10, 0, 1000, 0, true, 20},           // 20 × 10 gold, and fees of 10 + 20 + 30 + 40 + 13 × 50
        {10, 8, 149, 9000, false, 149 / 50},  // the gold pays for two fees
        {10, 0, 999, 450, false, 450 / 200},  // the food pays for two uses
        {11, 4, 999, 0, true, -1},            // an unknown VIP level adds no uses, so he has used one too many
    };
    for (const auto& [vip, uses, gold, food, withGold, most] : cases) {
        G::charInfo.vipLevel = uint8_t(vip);
        G::charInfo.gold = gold;
        G::s_worldCityPlayerInfo.plotUses = uses;
        G::s_worldCityPlayerInfo.food = food;
        EXPECT_EQ(Plots::mostUses(Tribute, withGold), most) << "VIP " << vip << ", " << uses << " uses";
    }
}

TEST_F(WarTabs, TheGameFindsTheWeakerOrStrongerGradeOfAWarPlotThatIsRunning) {
    constexpr int Drill1 = 11, Drill2 = 20, Drill3 = 21;
    const auto now = uint32_t(Clock::now());
    G::s_worldCityPlotlist.plots = {{.plotId = Drill1, .endTime = now - 1}, {.plotId = Drill2, .endTime = now + 60}};
    EXPECT_EQ(Plots::strongerRunning(Drill1), Drill2);
    EXPECT_EQ(Plots::strongerRunning(Drill3), 0);
    EXPECT_EQ(Plots::weakerRunning(Drill3), Drill2);
    EXPECT_EQ(Plots::weakerRunning(Drill2), 0);
}

TEST_F(WarTabs, ThePanelOfWarPlotsListsARunningPlot) {
    enterWar("local drill2 = 20 war.plots = {{id = drill2, city = 0, ends = now() + 60}}");
    tapAt(PlotPanel);
    expect({"Drill II"});
}

TEST_F(WarTabs, ThePanelOfWarPlotsShowsWhetherTheNextDeclarationOfBattleIsFree) {
    for (const bool isFree : {true, false}) {
        enterWar(isFree ? "" : "war.freeApplications = 1");  // he has used his only free declaration
        tapAt(PlotPanel);
        EXPECT_EQ(stage.shows("Free"), isFree);
    }
}

TEST_F(WarTabs, ARepeatedWarPlotContinuesEvenIfThePlayerSelectsAnotherOne) {
    openTab("Plots");
    tap("Tribute");
    tap("Repeat");
    for (int i = 0; i < 2; ++i) tapAt(OneMore);
    stage.moveServer(TooLate);
    stage.tap(BuyButton);
    stage.run(Timeout);  // the game no longer waits for the reply, so the player can tap again
    stage.moveServer(Distance);
    tap("Harvest");  // selects another plot
    EXPECT_EQ(stage.lastSent<Packet_C2S_WorldCityUsePlot>().plotId, Tribute);
    EXPECT_EQ(Plots::uses(), 2);
}

// A second finger rests on another war plot, and lifts while the question is open.
TEST_F(WarTabs, TheWarPlotInTheQuestionIsUsedEvenIfAnotherIsSelectedBehindIt) {
    openTab("Plots");
    tap("Tribute");
    const CCPoint other = stage.placeOf("Harvest");
    stage.touchDown(other, 1);
    tap("Use");
    stage.touchUp(other, 1);
    stage.run(0.3f);
    agree();
    EXPECT_EQ(stage.lastSent<Packet_C2S_WorldCityUsePlot>().plotId, Tribute);
}

TEST_F(WarTabs, TheEleventhRepairOfAWallCannotBePaidWithFood) {
    for (const int repairs : {9, 10}) {
        openTab("Plots", "war.cities[Jinzu].mended = " + to_str(repairs));
        tap("Mend");
        tap("Use");
        tapCity(Jinzu);
        EXPECT_EQ(stage.shows("Only gold pays for more of this here."), repairs == 10);
        EXPECT_EQ(stage.shows("The plot costs 100 food."), repairs == 9);
    }
}

// A repair costs 5 gold, but 25 more after eleven repairs of the same wall.
TEST_F(WarTabs, ThePriceIsAskedAgainIfAnotherPlayersRepairHasRaisedIt) {
    openTab("Plots", "war.cities[Jinzu].mended = 10");
    const int64_t before = gold();
    tap("Mend");
    tapAt(PayPlotsWithGold);
    tap("Use");
    tapCity(Jinzu);
    expect({"The plot costs 5 gold."});
    arrives("war.cities[Jinzu].mended = 11 " + sendsPlot(WorldWar::Plot::Repair, Jinzu));
    agree();
    expect({"The plot costs 30 gold."});
    agree();  // to the price
    agree();  // to the city
    EXPECT_EQ(before - gold(), 30);
}

TEST_F(WarTabs, ThePlayerIsToldThatAPlotCannotRepairTheWall) {
    openTab("Plots");
    const Packet_S2C_WorldCityUsePlot refused{
        .result = 1, .plotId = WorldWar::Plot::Repair, .targetCityId = Jinzu};  // its wall is complete
    stage.server(on(C_2_S_WORLD_CITY_USE_PLOT, sends(S_2_C_WORLD_CITY_USE_PLOT, refused)));
    tap("Mend");
    tap("Use");
    tapCity(Jinzu);
    agree();  // to the price
    agree();  // to the city
    expect({"The wall is beyond this plot."});
}

TEST_F(WarTabs, AfterARefusedWarPlotTheMapNoLongerAsksForATargetCity) {
    openTab("Plots");
    tap("Use");  // Harvest is selected
    expect({"Tap a marked city"});
    tapCity(Heli);
    agree();                       // chooses the city
    stage.server("war.food = 0");  // he pays with food
    agree();                       // uses the plot
    expect({"You cannot pay for the plot."});
    EXPECT_FALSE(stage.shows("Tap a marked city"));
}

TEST_F(WarTabs, EachWarPlotOffersOnlyCitiesThatItCanAffect) {
    const struct {
        const char* plot;
        bool isBelow;  // true if the player must scroll to see the plot
        std::vector<City> cities;
    } cases[] = {{"Harvest", false, {Heli}},          // where he has a base
                 {"Mend", false, {Jinzu}},            // his lord's cities with one of his armies
                 {"Fire", false, {Linzi}},            // besieged by one of his armies
                 {"Truce", true, {Linzi, Yilin}},     // not his lord's
                 {"Festival", true, {Jinzu, Heli}}};  // his lord's
    for (const auto& [plot, isBelow, cities] : cases) {
        // His lord owns Jinzu and Heli. The player guards Jinzu, has a base in Heli, and besieges Linzi.
        openTab("Plots", "war.bases = {{city = Heli, point = Camp}} war.armies[2].city = Linzi");
        city(Linzi)->inBattle = 1;
        if (isBelow) scrollPlotsBy(200);
        tap(plot);
        tap("Use");
        std::vector<City> offered;
        for (const City id : {Jinzu, Heli, Linzi, Yilin}) {
            tapCity(id);
            if (!stage.shows("CCOKDialog")) continue;
            offered.push_back(id);
            tap("Cancel");
        }
        EXPECT_EQ(offered, cities) << plot;
    }
}

TEST_F(WarTabs, TheWarPlotHasteLetsOnlyMarchingArmiesArriveAtOnce) {
    openTab("Plots", army1MarchesToHeli(150));
    tapAt({350, 121});  // selects Haste
    tap("Use");
    agree();
    stage.run(1.5f);
    EXPECT_TRUE(stage.shows(army(1)->armyName.str() + " has arrived in Heli."));
    EXPECT_FALSE(stage.shows(army(2)->armyName.str() + " has arrived in Jinzu."));
    tap("Use");
    expect({"No army is marching."});
}

TEST_F(WarTabs, TheWarPlotRallyIsRefusedIfItWouldCostAFeeButHelpNoArmy) {
    for (const int bonus : {1, 2}) {  // the plot raises the bonus of each army to 2
        openTab("Plots",
                "war.plotUses = 3 for _, army in ipairs(war.armies) do army.bonus = " + to_str(bonus) + " end");
        scrollPlotsToTheEnd();
        tap("Rally");
        tap("Use");
        EXPECT_EQ(stage.shows("Another plot costs a fee of 10 gold."), bonus == 1);
        EXPECT_EQ(stage.shows("No army needs to rally."), bonus == 2);
    }
}

// Checks the sample server, on which other tests rely.
TEST_F(WarTabs, ACityDoesNotAttackOthersWhileTheWarPlotBlockIsInEffect) {
    const std::string letLordsAttack = "war.nextAttack = now() ";
    enterWar(letLordsAttack +
             "local block = 8 for _, city in ipairs(war.cities) do city.plots[block] = now() + 60 end");
    stage.run(5);
    EXPECT_EQ(stage.atServer("#war.battles"), "0");
    stage.server(letLordsAttack + "for _, city in ipairs(war.cities) do city.plots = {} end");
    stage.run(5);
    EXPECT_EQ(stage.atServer("#war.battles"), "1");
}

// Checks the sample server, on which other tests rely.
TEST_F(WarTabs, ArmiesMarchFasterWhileTheWarPlotScoutsIsInEffect) {
    // An army needs 15 seconds for each road, or 10 with scouts.
    enterWithTwoArmies();
    const std::string march = "local roads = 2 worldWar.march(war.armies[1], Heli, roads)";
    stage.server(march);
    EXPECT_EQ(stage.atServer("war.armies[1].arrives - now()"), "30");
    stage.server("local scouts = 13 war.plots = {{id = scouts, city = 0, ends = now() + 60}}");
    stage.server(march);
    EXPECT_EQ(stage.atServer("war.armies[1].arrives - now()"), "20");
}

TEST_F(WarTabs, TheTimeLeftOfAWarPlotIsCalculatedWithTheServersClock) {
    const int64_t ahead = G::s_serverTimeDeltaT = 7200;  // the server's clock is two hours ahead
    openTab("Plots",
            "local drill = 11 war.plots = {{id = drill, city = 0, ends = now() + " + to_str(ahead + 3700) + "}}");
    EXPECT_TRUE(stage.mentions("01:01:"));
}

TEST_F(WarTabs, TheEndOfAHarvestIsCalculatedWithTheServersClock) {
    const int64_t ahead = G::s_serverTimeDeltaT = 7200;  // the server's clock is two hours ahead
    const auto harvests = [&](City city, int secondsLeft) {
        return WorldCityPlotInfo{Plots::Harvest, uint32_t(Clock::now() + ahead + secondsLeft), city};
    };
    G::s_worldCityPlotlist.plots = {harvests(Jinzu, -9), harvests(Heli, 9)};
    EXPECT_FALSE(Plots::isHarvested(Jinzu));
    EXPECT_TRUE(Plots::isHarvested(Heli));
}

TEST_F(WarTabs, TheReserveArmiesAppearInTheOpenListWhenTheServerSendsThem) {
    openArmies(Reserve3InJinzu);
    const std::string name = reserve(3)->armyName.str();
    G::s_worldCityReserveArmyInfo = {};  // as if the server hadn't sent them yet
    tap("Reserves");
    EXPECT_FALSE(stage.shows(name));
    arrives("asks(C_2_S_WORLD_CITY_RESERVE_ARMY_LIST)");
    stage.run(0.3f);
    EXPECT_TRUE(stage.shows(name));
}

TEST_F(WarTabs, TheSelectedReserveArmyStaysSelectedWhenAnotherLeavesTheList) {
    openArmies("war.reserves = {worldWar.newArmy(3, Jinzu), worldWar.newArmy(4, Jinzu), worldWar.newArmy(5, Jinzu)}");
    const std::string last = reserve(5)->armyName.str();
    tap("Reserves");
    tap(last.c_str());
    arrives(sendsDismissal(*army(1), reserve(3)));  // the first reserve replaces army 1
    stage.run(0.3f);
    tap("Dismiss");
    EXPECT_TRUE(stage.shows("Dismiss " + last + "? You get 500 food back."));  // all that the reserve has cost
    agree();
    EXPECT_FALSE(reserve(5));
}

TEST_F(WarTabs, TheOpenListOfReserveArmiesShowsANewTargetWhenTheReplyArrives) {
    openTab("Reserves", Reserve3InJinzu);
    tapAt(SelectAllReserves);
    tapAt(MarchReserves);
    tapCity(Heli);
    stage.moveServer(2);
    stage.tap("OK");
    stage.run(0.4f);
    stage.tap(ArmyList);
    stage.run(0.4f);
    stage.tap("Reserves");
    const char* targetButton = "  Heli  ";  // The game puts blanks around the target's name, so the button is wider.
    EXPECT_FALSE(stage.shows(targetButton));
    stage.settle();
    expect({targetButton});
}

TEST_F(WarTabs, ARefusedOccupationOfAResourcePointDoesNotRaiseThePrice) {
    enterWar(BaseInJinzu);
    openFields(Jinzu);
    WarFightResItemInfo::open(Jinzu, Farm);
    stage.settle();
    tap("Occupy");
    stage.server("war.food = 0");
    agree();
    expect({"That is not possible now."});
    EXPECT_FALSE(stage.shows("CCProgress"));                    // the wait indicator
    EXPECT_EQ(G::s_worldCityPlayerInfo.resourcePointTimes, 0);  // the price depends on this number
}

TEST_F(WarTabs, AResourcePointNeverShowsTheMessageLeftAtAnotherPoint) {
    enterWar();
    openFields(Jinzu);
    const auto sendsMessage = [](Point point, const char* text) {
        return sends(S_2_C_WORLD_CITY_MSG, Packet_S2C_WorldCityMsg{.cityId = Jinzu, .pointId = point, .msg = text});
    };
    stage.server("unanswered(C_2_S_WORLD_CITY_MSG_GET)");
    WarFightResItemInfo::open(Jinzu, Mine);
    stage.run(0.3f);
    stage.tap(Close);
    WarFightResItemInfo::open(Jinzu, Farm);
    arrives(sendsMessage(Mine, "Hello from the mine"));
    stage.run(0.5f);
    EXPECT_FALSE(stage.shows("Hello from the mine"));
    arrives(sendsMessage(Farm, "Hello from the farm"));
    stage.run(0.5f);
    expect({"Hello from the farm"});
}

TEST_F(WarTabs, TheOpenPanelOfWarPlotsShowsTheTimeLeftOnceTheListArrives) {
    enterWar("local drill = 11 war.plots = {{id = drill, city = 0, ends = now() + 3700}}");
    G::s_worldCityPlotlist = {};  // as if the server hadn't sent the list yet
    tapAt(PlotPanel);
    EXPECT_FALSE(stage.mentions("01:01:"));
    arrives("asks(C_2_S_WORLD_CITY_PLOT_LIST)");
    EXPECT_TRUE(stage.mentions("01:01:"));
    stage.run(60);
    EXPECT_TRUE(stage.mentions("01:00:"));
}

TEST_F(WarTabs, ARefusedWarPlotDoesNotEndTheWeakerOneThatIsRunning) {
    constexpr int Shields = 14, Armour = 19;
    openTab("Plots", "local shields = 14 war.plots = {{id = shields, city = 0, ends = now() + 3700}}");
    tapAt(PayPlotsWithGold);
    scrollPlotsToTheEnd();
    tap("Armour");
    for (const bool isRefused : {true, false}) {
        stage.server(isRefused ? "war.plotUses = 60" : "war.plotUses = 0");  // he may use 28 plots
        tap("Use");
        agree();  // to the price
        expect({"Armour will replace Shields, which still runs."});
        agree();
        EXPECT_EQ(Plots::weakerRunning(Armour), isRefused ? Shields : 0);
    }
}

}  // namespace
