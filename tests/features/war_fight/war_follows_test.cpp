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
    void enterWithTwo(const std::string& state = "") {
        enterWar(
            "war.bases = {{city = 1, point = 1}, {city = 2, point = 1}} "
            "war.armies = {worldWar.newArmy(1, 1), worldWar.newArmy(2, 1)} " +
            state);
    }
    void enterFields(const std::string& state) {
        enterWar(state);
        tapCity(Jinzu);
        tap("Fields");
        stage.run(0.5f);
    }
    // The player gives these orders without the screens that belong to them.
    void foundBase(City city) { order(C_2_S_WORLD_CITY_BASE_CREATE, {city}); }
    void raiseArmy(uint32_t general, City city) { order(C_2_S_WORLD_CITY_ARMY_CREATE, {city, general}); }
    void dismissArmy(uint32_t army) { order(C_2_S_WORLD_CITY_ARMY_DISMISS, {army}); }
    void usePlotForGold(WorldWar::Plot::Id plot, uint32_t city = 0) {
        order(C_2_S_WORLD_CITY_USE_PLOT, {plot, 0, city});
    }
    void order(uint32_t request, std::initializer_list<uint32_t> values) {
        std::string message = "u32(" + to_str(request) + ")";
        for (const uint32_t value : values) message += " .. u32(" + to_str(value) + ")";
        arrives("received(player.link, " + message + ")");
    }
    void takesCity(Lord lord, City city) {
        const Packet_S2C_WorldCityChangeMaster change{.cityId = city, .lordId = lord, .defence = 1234};
        arrives(sends(S_2_C_WORLD_CITY_CHANGE_MASTER, change));
        stage.run(0.6f);
    }
};

TEST_F(WarForTheWorld, TheListOfArmiesOpensWithAFrameAroundTheSelectedArmy) {
    enterWithTwo("war.armies[2] = nil");
    tapAt(ArmyList);
    expect({"UI/a/a544_4.png"});  // the frame
}

TEST_F(WarForTheWorld, TheMapAndThePlayersPanelShowTheNewSeason) {
    enterWar();
    tapAt({10, 470});  // opens the player's panel
    arrives(sends(S_2_C_UPDATE_GAMETIME, Packet_S2C_GameTimeUpdate{.year = 195, .season = 2}));
    stage.run(0.2f);
    expect({"195 autumn", "f87_1.png"});  // the picture on the map also shows autumn
}

TEST_F(WarForTheWorld, TheBeginnersGuideContinuesOnlyAfterTheFirstArmyIsRaised) {
    enterWithTwo("war.armies = {}");
    tapAt(ArmyList);
    for (const bool isRaised : {false, true}) {
        tap("Raise");
        if (isRaised) tapAt(FirstGeneral);
        explainTheWar();
        tap("Create");
        EXPECT_EQ(stage.shows("CCNewBieGuide"), isRaised);
        explainTheWar(false);
    }
}

TEST_F(WarForTheWorld, TheOpenListOfBasesShowsNewNumbersOfArmiesAndBases) {
    enterWithTwo("table.remove(war.bases)");
    tapAt(ArmyList);
    tap("Bases");
    expect({"10000/10000"});
    arrives(sends(S_2_C_WORLD_CITY_ARMY_NUM_NOTIFY, Packet_S2C_WorldCityArmyNumNotify{Bei, Jinzu, 17}) +
            sends(S_2_C_WORLD_CITY_COMMON_BASE_NUM_NOTIFY, Packet_S2C_WorldCityCommonBaseNumNotify{Bei, Jinzu, 18}) +
            sendsPlot(WorldWar::Plot::Fire, Jinzu));
    stage.run(0.2f);
    expect({"17", "18", "9995/10000"});
}

TEST_F(WarForTheWorld, TheNumberOfArmiesAtABaseChangesWhenTheyArriveOrLeave) {
    enterWar();
    foundBase(Jinzu);
    foundBase(Heli);
    const int32_t others = base(Jinzu)->armyCount;
    EXPECT_GT(others, 0);
    EXPECT_EQ(base(Heli)->armyCount, others);
    raiseArmy(1, Jinzu);
    EXPECT_EQ(base(Jinzu)->armyCount, others + 1);
    arrives("worldWar.march(war.armies[1], 2, 1) war.armies[1].arrives = now() + 1");
    EXPECT_EQ(base(Jinzu)->armyCount, others);
    stage.run(5);
    EXPECT_EQ(base(Heli)->armyCount, others + 1);
}

TEST_F(WarForTheWorld, TheAttackButtonBecomesAGuardButtonWhenThePlayersLordTakesTheCity) {
    enterWithTwo();
    tapCity(Linzi);
    expect({"Attack", "Dong"});
    takesCity(Bei, Linzi);
    expect({"Guard", "Fields", "Bei"});
    EXPECT_FALSE(stage.shows("Attack") || stage.shows("Declare") || stage.shows("Dong"));
}

TEST_F(WarForTheWorld, AnArmyWithoutARoadDoesNotStopTheOthersFromMarching) {
    enterWithTwo("war.armies[1].city = 12");
    tapCity(Heli);
    tapAt(ChooseAll);
    tap("Guard");
    agree();
    expect({"No road leads there."});
    EXPECT_EQ(army(1)->state, WorldCityArmyInfo::Idle);
    EXPECT_EQ(army(2)->targetCityId, Heli);
}

TEST_F(WarForTheWorld, ALordChosenAtRandomStillOwnsACity) {
    // Only Bei and Jiang still own cities.
    enterWar("war.lord = 0 for _, city in ipairs(war.cities) do city.lord = city.lord == 5 and 5 or 1 end");
    expect({"Bei holds the northern gates, and trusts in walls."});
    tap("At random");
    expect({"Jiang has few men, who know every ford."});
}

TEST_F(WarForTheWorld, ThePlayersFormerLordRefusesHimWithAnExplanation) {
    enterWar("war.lord, war.left = 0, 1");
    tap("Serve him");
    agree();
    EXPECT_TRUE(stage.shows(G::accinfo.roleName.str() + " has left Bei, and Bei will not forget it"));
    agree();
    tap("Serve him");
    agree();
    EXPECT_EQ(ownLord(), Xi);
}

TEST_F(WarForTheWorld, AllNotesOnACityCanBeRead) {
    enterWar();
    arrives(sendsNotes({{Heli, 0, "Wu", OwnServer, "Hold on"}, {Heli, 0, "Li", OwnServer, "Fall back"}}));
    stage.run(0.6f);
    tapAt(NoteButton);
    expect({"Wu", "Hold on", "Li", "Fall back"});
}

TEST_F(WarForTheWorld, ManyNotesDoNotCoverTheExitButton) {
    enterWar();
    const auto note = [](const char* sender) { return WorldCityMsgInfo{Jinzu, 0, sender, OwnServer, "Hold on"}; };
    arrives(sendsNotes({note("Lord 1"), note("Lord 2"), note("Lord 3")}));
    arrives(sendsNotes({note("Lord 4"), note("Lord 5"), note("Lord 6")}));
    stage.run(0.6f);
    tapAt({745, 45});  // the exit
    EXPECT_TRUE(comes([this] { return stage.shows("CCMainCtiyScene"); }, 3));
}

TEST_F(WarForTheWorld, TheBattlefieldsClockDisappearsWhenTheBattleEnds) {
    enterWithTwo();
    tapCity(Linzi);
    tap("Declare");
    tap("Watch");
    const auto clock = [this] {
        return std::ranges::any_of(stage.texts(), [](const std::string& text) {
            return text.starts_with("No fighting yet") || text.starts_with("Fighting");
        });
    };
    EXPECT_TRUE(comes(clock, 3));
    const Packet_S2C_WorldCityBattleOver over{.outcome = over.DefendersWon, .cityId = Linzi, .defence = 5000};
    arrives("war.battles = {} " + sends(S_2_C_WORLD_CITY_BATTLE_OVER, over));
    stage.run(0.5f);
    EXPECT_FALSE(clock());
}

TEST_F(WarForTheWorld, AGeneralIsStillWoundedAfterHisArmyIsDismissed) {
    enterWithTwo("war.armies[1].injury = 2");
    dismissArmy(1);
    const auto wound = [] { return G::generalMap.at(1).warWound; };
    EXPECT_EQ(wound(), 2);
    raiseArmy(1, Jinzu);
    EXPECT_EQ(stage.atServer("rowOf(war.armies, 1, 'id').injury"), "2");
    EXPECT_EQ(army(1)->injury, 2u);
    dismissArmy(1);
    stage.server("war.ends = now()");
    stage.run(2);
    EXPECT_EQ(wound(), 0);
}

TEST_F(WarForTheWorld, TheServerRepairsDamagedWallsAfterAMinute) {
    enterWar("war.cities[1].defence, war.cities[2].defence = 4000, 7990");
    stage.run(60);
    EXPECT_EQ(stage.atServer("worldWar.defence(1)"), "4100");
    EXPECT_EQ(stage.atServer("worldWar.defence(2)"), "8000");
}

TEST_F(WarForTheWorld, TheListOfBasesShowsTheRepairedWall) {
    enterWithTwo("war.cities[1].defence = 5300");
    tapAt(ArmyList);
    tap("Bases");
    expect({"5300/10000", "31"});
    stage.run(60);
    expect({"5400/10000", "32"});  // the base also yields more food
}

// If a city has been set on fire more than ten times, the next fire there costs 25 gold more. When a battle begins
// anywhere, the game and the server count the fires of all cities from 0 again.
TEST_F(WarForTheWorld, ThePriceOfTheWarPlotFireIsResetWhenABattleBegins) {
    enterWar("war.cities[3].struck = 11");
    ASSERT_EQ(city(Linzi)->plot5Count, 11);
    tapCity(Yilin);
    tap("Declare");
    arrives("war.battles[1].starts = now()");
    EXPECT_TRUE(comes([] { return city(Linzi)->plot5Count == 0; }, 10));
    const int64_t before = gold();
    usePlotForGold(WorldWar::Plot::Fire, Linzi);
    EXPECT_EQ(before - gold(), CCDataTools::getWorldMapPlotById(WorldWar::Plot::Fire).number("costGold"));
}

TEST_F(WarForTheWorld, TheWarPlotHealAlsoCuresGeneralsOfReserveArmies) {
    enterWithTwo("war.reserves = {worldWar.newArmy(3, 1)} war.reserves[1].injury = 2");
    ASSERT_EQ(reserve(3)->injury, 2u);
    usePlotForGold(WorldWar::Plot::Heal);
    EXPECT_EQ(reserve(3)->injury, 0u);
    dismissArmy(1);
    ASSERT_TRUE(army(3));
    EXPECT_EQ(army(3)->injury, 0u);
}

TEST_F(WarForTheWorld, CuringAGeneralWithTooLittleGoldShowsAnError) {
    enterWithTwo("war.armies[2] = nil war.armies[1].injury = 2");
    tapAt(ArmyList);
    tap("Details");
    G::charInfo.gold = 49;
    tap("Cure");
    agree();
    expect({"You have too little gold."});
    EXPECT_FALSE(stage.hasSent<Packet_C2S_WorldCityCureGeneral>());
}

TEST_F(WarForTheWorld, TheButtonToFoundABaseDisappearsWhenAnotherLordTakesTheCity) {
    enterFields("");
    expect({"Found base"});
    takesCity(Xi, Jinzu);
    EXPECT_FALSE(stage.shows("Found base"));
}

TEST_F(WarForTheWorld, TheOpenDetailsOfAResourcePointShowItsNewHolder) {
    enterFields("war.bases = {{city = 1, point = 2}} war.cities[1].holders[2] = nil");
    WarFightResItemInfo::open(Jinzu, Farm);
    stage.settle();
    expect({"Write"});
    arrives(sendsOccupation("Gao", Camp, Farm, 300));
    stage.run(0.5f);
    EXPECT_FALSE(stage.shows("Write"));
    EXPECT_EQ(std::ranges::count(stage.texts(), "Gao"), 2);  // in the details and on the map
}

TEST_F(WarForTheWorld, WarPlotsThatCostAFeeBringMoreFame) {
    enterWithTwo("war.plotUses = 3");
    G::s_worldCityAssizesCritical = {};
    arrives(sends(S_2_C_WORLD_CITY_USE_PLOT, Packet_S2C_WorldCityUsePlot{.plotId = Tribute}));
    EXPECT_EQ(G::s_worldCityPlayerInfo.contribution, 80);
    tapAt(PlotList);
    tap("Tribute");
    tap("Use");
    agree();
    agree();
    expect({"The plot has worked. Fame +110"});  // 30 more, for a fee of 10 gold
}

TEST_F(WarForTheWorld, ANewWarDoesNotShowTheRewardWindowOfTheLastWar) {
    enterWar("war.lord, war.ends = 0, now() + 1");
    stage.run(3);
    tap("Serve him");
    agree();
    stage.run(1);
    EXPECT_EQ(ownLord(), Bei);
    EXPECT_FALSE(stage.shows("WarFightReward"));
}

TEST_F(WarForTheWorld, TheRewardWindowShowsTheFinalRankNotAnOutdatedOne) {
    enterWar("war.contribution = 200");  // two others have more: 500 and 250
    G::s_zozuDariRankList.myRank = 47;
    stage.server("war.ends = now()");
    ASSERT_TRUE(comes([&] { return stage.shows("WarFightReward"); }, 5));
    stage.run(0.5f);
    expect({"3", "3940"});
    EXPECT_FALSE(stage.shows("47"));
}

}  // namespace
