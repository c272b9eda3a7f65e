// Tests of the war for the world, for example that its open screens show each change.
#include "config/lookups/battleMaps.h"
#include "features/war_fight/WarFightResItemInfo.h"
#include "net/messages/character.h"
#include "net/messages/generals.h"
#include "state/GlobelValue.h"
#include "WarFightTest.h"

namespace {

using namespace Protocol;
using namespace WarFight;
namespace G = GlobelValue;

struct WarForTheWorld : WarFightTest {
    // The player gives these orders without the screens that belong to them.
    void foundBase(City city) { order(C_2_S_WORLD_CITY_BASE_CREATE, {city}); }
    void raiseArmy(uint32_t general, City city) { order(C_2_S_WORLD_CITY_ARMY_CREATE, {city, general}); }
    void dismissArmy(uint32_t army) { order(C_2_S_WORLD_CITY_ARMY_DISMISS, {army}); }
    void usePlotForGold(WorldWar::Plot::Id plot, uint32_t city = 0) {
        order(C_2_S_WORLD_CITY_USE_PLOT, {plot, 0, city});
    }
    void order(uint32_t request, std::initializer_list<uint32_t> values) {
        std::string message = to_str(request);
        for (const uint32_t value : values) message += ", u32(" + to_str(value) + ")";
        arrives("asks(" + message + ")");
    }
    void takesCity(Lord lord, City city) {
        const Packet_S2C_WorldCityChangeMaster change{.cityId = city, .lordId = lord, .defence = 1234};
        arrives(sends(S_2_C_WORLD_CITY_CHANGE_MASTER, change));
        stage.run(0.6f);
    }
};

TEST_F(WarForTheWorld, TheListOfArmiesOpensWithAFrameAroundTheSelectedArmy) {
    enterWithArmy();
    tapAt(ArmyList);
    expect({"UI/a/a544_4.png"});  // the frame
}

TEST_F(WarForTheWorld, TheMapAndThePlayersPanelShowTheNewSeason) {
    enterWar();
    tapAt(PlayerPanel);
    const uint8_t autumn = 2;
    arrives(sends(S_2_C_UPDATE_GAMETIME, Packet_S2C_GameTimeUpdate{.year = 195, .season = autumn}));
    stage.run(0.2f);
    expect({"195 autumn", "f87_1.png"});  // the text in the panel, and the picture on the map
}

TEST_F(WarForTheWorld, TheBeginnersGuideContinuesOnlyAfterTheFirstArmyIsRaised) {
    enterWar(BaseInJinzu);
    tapAt(ArmyList);
    for (const bool choosesGeneral : {false, true}) {
        tap(RaiseArmy);
        if (choosesGeneral) tapAt(FirstGeneral);
        turnGuidesOn();  // only now, because earlier guides would cover the buttons
        tap("Create");
        EXPECT_EQ(stage.shows("CCNewBieGuide"), choosesGeneral);
        turnGuidesOff();
    }
}

TEST_F(WarForTheWorld, TheOpenListOfBasesShowsNewNumbersOfArmiesAndBases) {
    enterWar(BaseInJinzu);
    tapAt(ArmyList);
    tap("Bases");
    arrives(sends(S_2_C_WORLD_CITY_ARMY_NUM_NOTIFY, Packet_S2C_WorldCityArmyNumNotify{Bei, Jinzu, 17}) +
            sends(S_2_C_WORLD_CITY_COMMON_BASE_NUM_NOTIFY, Packet_S2C_WorldCityCommonBaseNumNotify{Bei, Jinzu, 18}));
    stage.run(0.2f);
    expect({"17", "18"});
}

TEST_F(WarForTheWorld, TheMapOfResourcePointsShowsNewNumbersOfArmiesAndBases) {
    enterWar();
    openFields(Heli);
    arrives(sends(S_2_C_WORLD_CITY_ARMY_NUM_NOTIFY, Packet_S2C_WorldCityArmyNumNotify{Bei, Heli, 17}) +
            sends(S_2_C_WORLD_CITY_COMMON_BASE_NUM_NOTIFY, Packet_S2C_WorldCityCommonBaseNumNotify{Bei, Heli, 18}));
    stage.run(0.2f);
    expect({"Armies: 17", "Bases: 18"});
}

TEST_F(WarForTheWorld, TheOpenListOfBasesShowsTheDamageOfAFire) {
    enterWar(BaseInJinzu);
    tapAt(ArmyList);
    tap("Bases");
    expect({"10000/10000"});
    arrives(sendsPlot(WorldWar::Plot::Fire, Jinzu));
    stage.run(0.2f);
    expect({"9995/10000"});  // a fire removes 5 points of the city's wall
}

TEST_F(WarForTheWorld, TheNumberOfArmiesAtABaseChangesWhenTheyArriveOrLeave) {
    enterWar();
    foundBase(Jinzu);
    foundBase(Heli);
    const int32_t others = base(Jinzu)->armyCount;  // armies of other players
    EXPECT_GT(others, 0);
    EXPECT_EQ(base(Heli)->armyCount, others);
    raiseArmy(1, Jinzu);
    EXPECT_EQ(base(Jinzu)->armyCount, others + 1);
    arrives(army1MarchesToHeli(1));
    EXPECT_EQ(base(Jinzu)->armyCount, others);
    stage.run(5);
    EXPECT_EQ(base(Heli)->armyCount, others + 1);
}

TEST_F(WarForTheWorld, TheAttackButtonBecomesAGuardButtonWhenThePlayersLordTakesTheCity) {
    enterWar();
    tapCity(Linzi);
    expect({"Attack", "Dong"});
    takesCity(Bei, Linzi);
    expect({"Guard", "Fields", "Bei"});
    EXPECT_FALSE(stage.shows("Attack") || stage.shows(DeclareBattle) || stage.shows("Dong"));
}

TEST_F(WarForTheWorld, AnArmyWithoutARoadDoesNotStopTheOthersFromMarching) {
    enterWithTwoArmies("war.armies[1].city = Fuli");  // no road leads from there to Heli
    tapCity(Heli);
    tapAt(ChooseAll);
    tap("Guard");  // sends both armies to Heli
    agree();
    expect({"No road leads there."});
    EXPECT_EQ(army(1)->state, WorldCityArmyInfo::Idle);
    EXPECT_EQ(army(2)->targetCityId, Heli);
}

TEST_F(WarForTheWorld, ALordChosenAtRandomStillOwnsACity) {
    const std::string onlyBeiAndJiangOwnCities =
        "for _, city in ipairs(war.cities) do if city.lord ~= Jiang then city.lord = Bei end end";
    enterWar("war.lord = 0 " + onlyBeiAndJiangOwnCities);
    expect({"Bei holds the northern gates, and trusts in walls."});
    tap("At random");  // never chooses the selected lord
    expect({"Fate has chosen.", "Jiang has few men, who know every ford."});
}

TEST_F(WarForTheWorld, ThePlayersFormerLordRefusesHimWithAnExplanation) {
    enterWar("war.lord = 0 war.left = Bei");
    tap("Serve him");  // Bei
    agree();
    EXPECT_TRUE(stage.shows(G::accinfo.roleName.str() + " has left Bei, and Bei will not forget it"));
}

TEST_F(WarForTheWorld, AfterHisFormerLordHasRefusedHimThePlayerIsOfferedTheNextOne) {
    enterWar("war.lord = 0 war.left = Bei");
    for (const Lord lord : {Bei, Xi}) {
        tap("Serve him");
        agree();
        EXPECT_EQ(stage.lastSent<Packet_C2S_WorldCityMasterChoose>().lordId, lord);
        if (lord == Bei) agree();  // closes the refusal
    }
    EXPECT_EQ(ownLord(), Xi);
}

TEST_F(WarForTheWorld, AllNotesOnACityCanBeRead) {
    enterWar();
    arrives(sendsNotes({note(Heli, "Wu", "Hold on"), note(Heli, "Li", "Fall back")}));
    stage.run(0.6f);
    tapAt(NoteButton);
    expect({"Wu", "Hold on", "Li", "Fall back"});
    tap("Close");
    EXPECT_FALSE(stage.shows("Hold on"));
}

TEST_F(WarForTheWorld, ManyNotesDoNotCoverTheExitButton) {
    enterWar();
    // A message of the server contains at most three notes.
    arrives(sendsNotes({note(Jinzu, "Lord 1", "One"), note(Jinzu, "Lord 2", "Two"), note(Jinzu, "Lord 3", "Three")}));
    arrives(sendsNotes({note(Jinzu, "Lord 4", "Four"), note(Jinzu, "Lord 5", "Five"), note(Jinzu, "Lord 6", "Six")}));
    stage.run(0.6f);
    tapAt({745, 45});  // the exit
    EXPECT_TRUE(appears("CCMainCtiyScene"));
}

TEST_F(WarForTheWorld, TheBattlefieldsClockDisappearsWhenTheBattleEnds) {
    enterWar();
    tapCity(Linzi);
    tap(DeclareBattle);
    tap("Watch");
    const auto showsClock = [this] { return stage.mentions("No fighting yet") || stage.mentions("Fighting"); };
    EXPECT_TRUE(happensWithin(3, showsClock));
    const Packet_S2C_WorldCityBattleOver over{.outcome = over.DefendersWon, .cityId = Linzi, .defence = 5000};
    arrives("war.battles = {} " + sends(S_2_C_WORLD_CITY_BATTLE_OVER, over));
    stage.run(0.5f);
    EXPECT_FALSE(showsClock());
}

TEST_F(WarForTheWorld, AGeneralIsStillWoundedWhenHisArmyIsDismissedAndRaisedAgain) {
    enterWithTwoArmies("war.armies[1].injury = 2");
    dismissArmy(1);
    EXPECT_EQ(G::generalMap.at(1).warWound, 2);
    raiseArmy(1, Jinzu);
    EXPECT_EQ(army(1)->injury, 2u);
    EXPECT_EQ(stage.atServer("rowOf(war.armies, 1, 'id').injury"), "2");
}

TEST_F(WarForTheWorld, AWoundedGeneralIsWellAgainAfterTheWar) {
    enterWithTwoArmies("war.armies[1].injury = 2");
    dismissArmy(1);
    ASSERT_EQ(G::generalMap.at(1).warWound, 2);
    stage.server("war.ends = now()");
    stage.run(2);
    EXPECT_EQ(G::generalMap.at(1).warWound, 0);
}

// Checks the sample server, on which other tests rely.
TEST_F(WarForTheWorld, TheServerRepairsDamagedWallsAfterAMinute) {
    enterWar("war.cities[Jinzu].defence = 4000 war.cities[Heli].defence = 7990");
    stage.run(60);
    EXPECT_EQ(stage.atServer("worldWar.defence(Jinzu)"), "4100");  // 100 points more
    EXPECT_EQ(stage.atServer("worldWar.defence(Heli)"), "8000");   // only 10 more, because this wall is complete
}

TEST_F(WarForTheWorld, TheListOfBasesShowsTheRepairedWall) {
    enterWar(BaseInJinzu + "war.cities[Jinzu].defence = 5300");
    tapAt(ArmyList);
    tap("Bases");
    expect({"5300/10000", "31"});  // the base would yield 60 food, but only yields 53% of it
    stage.run(60);                 // each minute, the server repairs 100 points of the wall
    expect({"5400/10000", "32"});
}

// If a city has been set on fire more than ten times, the next fire there costs 25 gold more. When a battle begins
// anywhere, the game and the server count the fires of all cities from 0 again.
TEST_F(WarForTheWorld, ThePriceOfTheWarPlotFireIsResetWhenABattleBegins) {
    enterWar("war.cities[Linzi].struck = 11");
    ASSERT_EQ(city(Linzi)->plot5Count, 11);  // the number of fires
    tapCity(Yilin);
    tap(DeclareBattle);
    arrives("war.battles[1].starts = now()");
    EXPECT_TRUE(happensWithin(10, [] { return city(Linzi)->plot5Count == 0; }));
    const int64_t before = gold();
    usePlotForGold(WorldWar::Plot::Fire, Linzi);
    EXPECT_EQ(before - gold(), CCDataTools::getWorldMapPlotById(WorldWar::Plot::Fire).number("costGold"));
}

TEST_F(WarForTheWorld, TheWarPlotHealAlsoCuresGeneralsOfReserveArmies) {
    enterWithTwoArmies(Reserve3InJinzu + "war.reserves[1].injury = 2");
    ASSERT_EQ(reserve(3)->injury, 2u);
    usePlotForGold(WorldWar::Plot::Heal);
    EXPECT_EQ(reserve(3)->injury, 0u);
    dismissArmy(1);  // the reserve takes its place
    ASSERT_TRUE(army(3));
    EXPECT_EQ(army(3)->injury, 0u);
}

TEST_F(WarForTheWorld, CuringAGeneralWithTooLittleGoldShowsAnError) {
    enterWar(Army1InJinzu + "war.armies[1].injury = 2");
    tapAt(ArmyList);
    tap("Details");
    G::charInfo.gold = 49;  // the cure costs 50
    tap("Cure");
    agree();
    expect({"You have too little gold."});
    EXPECT_FALSE(stage.hasSent<Packet_C2S_WorldCityCureGeneral>());
}

TEST_F(WarForTheWorld, TheButtonToFoundABaseDisappearsWhenAnotherLordTakesTheCity) {
    enterWar();
    openFields(Jinzu);
    expect({"Found base"});
    takesCity(Xi, Jinzu);
    EXPECT_FALSE(stage.shows("Found base"));
}

TEST_F(WarForTheWorld, TheOpenDetailsOfAResourcePointShowItsNewHolder) {
    enterWar(BaseOnFarmInJinzu);
    openFields(Jinzu);
    WarFightResItemInfo::open(Jinzu, Farm);
    stage.settle();
    expect({WriteMessage});  // only the holder has this button
    arrives(sendsBaseMove("Gao", Camp, Farm));
    stage.run(0.5f);
    EXPECT_FALSE(stage.shows(WriteMessage));
    EXPECT_EQ(std::ranges::count(stage.texts(), "Gao"), 2);  // in the details and on the map
}

// Tribute brings 50 fame, and 3 more for each gold of the fee.
TEST_F(WarForTheWorld, AWarPlotBringsMoreFameIfItCostsAFee) {
    enterWar("war.plotUses = 3");  // so the next use costs a fee of 10 gold
    arrives(sends(S_2_C_WORLD_CITY_USE_PLOT, Packet_S2C_WorldCityUsePlot{.plotId = Tribute}));
    EXPECT_EQ(fame(), 50 + 3 * 10);
}

TEST_F(WarForTheWorld, TheMessageAfterAWarPlotIncludesTheFameForItsFee) {
    const int fameWithFee = 50 + 3 * 20;
    for (const auto& [multiplier, message] : {std::pair{1, "The plot has worked. Fame +" + to_str(fameWithFee)},
                                              {2, "Fame +" + to_str(2 * fameWithFee) + ", 2 times as much!"}}) {
        enterWar("war.plotUses = 4 war.food = 200 " + hasGold(20));  // so the next use costs a fee of 20 gold
        arrives(sends(S_2_C_WORLD_CITY_ASSIZES_CRITICAL, Packet_S2C_WorldCityAssizesCritical{multiplier}));
        const CCPoint plotList{210, 35};
        tapAt(plotList);
        tap("Tribute");
        expect({"50"});  // the fame that it brings without a fee
        tap("Use");
        agree();  // to the fee
        agree();  // to the plot
        expect({message.c_str()});
    }
}

TEST_F(WarForTheWorld, ANewWarDoesNotShowTheRewardWindowOfTheLastWar) {
    enterWar("war.lord = 0");
    stage.server("war.ends = now()");  // The war ends before he has chosen a lord, and the next one begins.
    stage.run(2);
    tap("Serve him");
    agree();
    stage.run(1);
    EXPECT_EQ(ownLord(), Bei);
    EXPECT_FALSE(stage.shows("WarFightReward"));
}

TEST_F(WarForTheWorld, TheRewardWindowShowsTheFinalRankNotAnOutdatedOne) {
    enterWar("war.contribution = 200");  // his fame. Two others have more: 500 and 250
    G::s_zozuDariRankList.myRank = 47;   // from the ranking that he has seen last
    stage.server("war.ends = now()");
    ASSERT_TRUE(appears("WarFightReward"));
    stage.run(0.5f);
    expect({"3", "3940"});  // merit: 4000 for the first rank, and 30 less for each of the next
    expect({"200"});        // his fame
    EXPECT_FALSE(stage.shows("47"));
}

}  // namespace
