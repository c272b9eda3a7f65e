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
        tapCity(1);
        press(26);
        stage.run(0.5f);
    }
    void takesCity(uint32_t cityId, uint32_t lordId) {
        arrives("send(S_2_C_WORLD_CITY_CHANGE_MASTER, u32(" + to_str(cityId) + "), u32(" + to_str(lordId) +
                "), u32(0), u32(1234), u32(0))");
        stage.run(0.6f);
    }
};

TEST_F(WarForTheWorld, TheListOfArmiesOpensWithAFrameAroundTheSelectedArmy) {
    enterWithTwo("war.armies[2] = nil");
    tapAt({280, 35});
    EXPECT_TRUE(stage.shows("UI/a/a544_4.png"));
}

TEST_F(WarForTheWorld, TheMapAndThePlayersPanelShowTheNewSeason) {
    enterWar();
    tapAt({10, 470});
    arrives("send(S_2_C_UPDATE_GAMETIME, u32(195), u8(2))");
    stage.run(0.2f);
    expect({"195 autumn", "f87_1.png"});
}

TEST_F(WarForTheWorld, TheBeginnersGuideContinuesOnlyAfterTheFirstArmyIsRaised) {
    enterWithTwo("war.armies = {}");
    tapAt({280, 35});
    for (const bool isRaised : {false, true}) {
        press(89);
        if (isRaised) tapAt({400, 310});
        G::s_isZozuDariFirstPlay = true;
        press(97);
        EXPECT_EQ(stage.shows("CCNewBieGuide"), isRaised);
        G::s_isZozuDariFirstPlay = false;
    }
}

TEST_F(WarForTheWorld, TheOpenListOfBasesShowsNewNumbersOfArmiesAndBases) {
    enterWithTwo("table.remove(war.bases)");
    tapAt({280, 35});
    tap("Bases");
    expect({"10000/10000"});
    arrives(
        "send(S_2_C_WORLD_CITY_ARMY_NUM_NOTIFY, u32(1), u32(1), u32(17)) "
        "send(S_2_C_WORLD_CITY_COMMON_BASE_NUM_NOTIFY, u32(1), u32(1), u32(18)) "
        "send(S_2_C_WORLD_CITY_USE_PLOT_SYNC, u32(3), u32(5), u32(0), u32(1))");
    stage.run(0.2f);
    expect({"17", "18", "9995/10000"});
}

TEST_F(WarForTheWorld, TheNumberOfArmiesAtABaseChangesWhenTheyArriveOrLeave) {
    enterWar();
    arrives(
        "received(player.link, u32(C_2_S_WORLD_CITY_BASE_CREATE) .. u32(1)) "
        "received(player.link, u32(C_2_S_WORLD_CITY_BASE_CREATE) .. u32(2))");
    const int32_t others = base(1)->armyCount;
    EXPECT_GT(others, 0);
    EXPECT_EQ(base(2)->armyCount, others);
    arrives("received(player.link, u32(C_2_S_WORLD_CITY_ARMY_CREATE) .. u32(1) .. u32(1))");
    EXPECT_EQ(base(1)->armyCount, others + 1);
    arrives("worldWar.march(war.armies[1], 2, 1) war.armies[1].arrives = now() + 1");
    EXPECT_EQ(base(1)->armyCount, others);
    stage.run(5);
    EXPECT_EQ(base(2)->armyCount, others + 1);
}

TEST_F(WarForTheWorld, TheAttackButtonBecomesAGuardButtonWhenThePlayersLordTakesTheCity) {
    enterWithTwo();
    tapCity(3);
    EXPECT_TRUE(says(86) && stage.shows("Dong"));
    takesCity(3, 1);
    EXPECT_TRUE(says(25) && says(26) && stage.shows("Bei"));
    EXPECT_FALSE(says(86) || says(87) || stage.shows("Dong"));
}

TEST_F(WarForTheWorld, AnArmyWithoutARoadDoesNotStopTheOthersFromMarching) {
    enterWithTwo("war.armies[1].city = 12");
    tapCity(2);
    tapAt({680, 55});
    press(25);
    agree();
    EXPECT_TRUE(says(330));
    EXPECT_EQ(army(1)->state, WorldCityArmyInfo::Idle);
    EXPECT_EQ(army(2)->targetCityId, 2u);
}

TEST_F(WarForTheWorld, ALordChosenAtRandomStillOwnsACity) {
    enterWar("war.lord = 0 for _, city in ipairs(war.cities) do city.lord = city.lord == 5 and 5 or 1 end");
    EXPECT_TRUE(stage.shows("Bei holds the northern gates, and trusts in walls."));
    press(2);
    EXPECT_TRUE(stage.shows("Jiang has few men, who know every ford."));
}

TEST_F(WarForTheWorld, ThePlayersFormerLordRefusesHimWithAnExplanation) {
    enterWar("war.lord, war.left = 0, 1");
    press(3);
    agree();
    EXPECT_TRUE(says(283, G::accinfo.roleName.str(), "Bei", "Bei"));
    agree();
    press(3);
    agree();
    EXPECT_EQ(ownLord(), 2u);
}

TEST_F(WarForTheWorld, AllNotesOnACityCanBeRead) {
    enterWar();
    arrives(
        "send(S_2_C_WORLD_CITY_LEAVE_MSG_INFO, u32(1), rows(u16, {'Hold on', 'Fall back'}, function(note) "
        "return u32(2) .. u32(0) .. text(36, 'by ' .. note) .. text(30, worldWar.home) .. text(135, note) end))");
    stage.run(0.6f);
    tapAt({760, 300});
    expect({"by Hold on", "Hold on", "by Fall back", "Fall back"});
}

TEST_F(WarForTheWorld, ManyNotesDoNotCoverTheExitButton) {
    enterWar();
    for (const char* from : {"1", "4"})
        arrives(
            "send(S_2_C_WORLD_CITY_LEAVE_MSG_INFO, u32(1), rows(u16, {0, 1, 2}, function(more) return u32(1) .. u32(0) "
            ".. text(36, 'Lord ' .. " +
            std::string(from) + " + more) .. text(30, worldWar.home) .. text(135, 'Hold on') end))");
    stage.run(0.6f);
    tapAt({745, 45});
    EXPECT_TRUE(comes([this] { return stage.shows("CCMainCtiyScene"); }, 3));
}

TEST_F(WarForTheWorld, TheBattlefieldsClockDisappearsWhenTheBattleEnds) {
    enterWithTwo();
    tapCity(3);
    press(87);
    press(28);
    const auto clock = [this] {
        return std::ranges::any_of(stage.texts(), [](const std::string& text) {
            return text.starts_with("No fighting yet") || text.starts_with("Fighting");
        });
    };
    EXPECT_TRUE(comes(clock, 3));
    arrives("war.battles = {} send(S_2_C_WORLD_CITY_BATTLE_OVER, u32(2), u32(3), u32(5000))");
    stage.run(0.5f);
    EXPECT_FALSE(clock());
}

TEST_F(WarForTheWorld, AGeneralIsStillWoundedAfterHisArmyIsDismissed) {
    enterWithTwo("war.armies[1].injury = 2");
    arrives("received(player.link, u32(C_2_S_WORLD_CITY_ARMY_DISMISS) .. u32(1))");
    const auto wound = [] { return G::generalMap.at(1).warWound; };
    EXPECT_EQ(wound(), 2);
    arrives("received(player.link, u32(C_2_S_WORLD_CITY_ARMY_CREATE) .. u32(1) .. u32(1))");
    EXPECT_EQ(stage.atServer("rowOf(war.armies, 1, 'id').injury"), "2");
    EXPECT_EQ(army(1)->injury, 2u);
    arrives("received(player.link, u32(C_2_S_WORLD_CITY_ARMY_DISMISS) .. u32(1)) war.ends = now()");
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
    tapAt({280, 35});
    tap("Bases");
    expect({"5300/10000", "31"});
    stage.run(60);
    expect({"5400/10000", "32"});
}

// If a city has been set on fire more than ten times, the next fire there costs 25 gold more. When a battle begins
// anywhere, the game and the server count the fires of all cities from 0 again.
TEST_F(WarForTheWorld, ThePriceOfTheWarPlotFireIsResetWhenABattleBegins) {
    enterWar("war.cities[3].struck = 11");
    ASSERT_EQ(city(3)->plot5Count, 11);
    tapCity(4);
    press(87);
    arrives("war.battles[1].starts = now()");
    EXPECT_TRUE(comes([] { return city(3)->plot5Count == 0; }, 10));
    const int64_t before = gold();
    arrives("received(player.link, u32(C_2_S_WORLD_CITY_USE_PLOT) .. u32(5) .. u32(0) .. u32(3))");
    EXPECT_EQ(before - gold(), CCDataTools::getWorldMapPlotById(5).number("costGold"));
}

TEST_F(WarForTheWorld, TheWarPlotHealAlsoCuresGeneralsOfReserveArmies) {
    enterWithTwo("war.reserves = {worldWar.newArmy(3, 1)} war.reserves[1].injury = 2");
    ASSERT_EQ(reserve(3)->injury, 2u);
    arrives("received(player.link, u32(C_2_S_WORLD_CITY_USE_PLOT) .. u32(4) .. u32(0) .. u32(0))");
    EXPECT_EQ(reserve(3)->injury, 0u);
    arrives("received(player.link, u32(C_2_S_WORLD_CITY_ARMY_DISMISS) .. u32(1))");
    ASSERT_TRUE(army(3));
    EXPECT_EQ(army(3)->injury, 0u);
}

TEST_F(WarForTheWorld, CuringAGeneralWithTooLittleGoldShowsAnError) {
    enterWithTwo("war.armies[2] = nil war.armies[1].injury = 2");
    tapAt({280, 35});
    press(80);
    G::charInfo.gold = 49;
    press(198);
    agree();
    EXPECT_TRUE(stage.shows(game_str("worldfight.label.error2")));
    EXPECT_FALSE(stage.hasSent<Packet_C2S_WorldCityCureGeneral>());
}

TEST_F(WarForTheWorld, TheButtonToFoundABaseDisappearsWhenAnotherLordTakesTheCity) {
    enterFields("");
    EXPECT_TRUE(says(241));
    takesCity(1, 2);
    EXPECT_FALSE(says(241));
}

TEST_F(WarForTheWorld, TheOpenDetailsOfAResourcePointShowItsNewHolder) {
    enterFields("war.bases = {{city = 1, point = 2}} war.cities[1].holders[2] = nil");
    WarFightResItemInfo::open(1, 2);
    stage.settle();
    EXPECT_TRUE(says(37));
    arrives(
        "send(S_2_C_WORLD_CITY_OCCUPY_BASE_NOTIFY, u32(1), u32(1), u32(2), u32(300), u32(0), u32(1), u32(0), text(36, "
        "'Gao'), "
        "text(30, worldWar.home))");
    stage.run(0.5f);
    EXPECT_FALSE(says(37));
    EXPECT_EQ(std::ranges::count(stage.texts(), "Gao"), 2);  // in the details and on the map
}

TEST_F(WarForTheWorld, WarPlotsThatCostAFeeBringMoreFame) {
    enterWithTwo("war.plotUses = 3");
    G::s_worldCityAssizesCritical = {};
    arrives("send(S_2_C_WORLD_CITY_USE_PLOT, u32(0), u32(0), u32(16), u32(0), u32(0))");
    EXPECT_EQ(G::s_worldCityPlayerInfo.contribution, 80);
    tapAt({210, 35});
    tap("Tribute");
    press(122);
    agree();
    agree();
    EXPECT_TRUE(says(176, 110));
}

TEST_F(WarForTheWorld, ANewWarDoesNotShowTheRewardWindowOfTheLastWar) {
    enterWar("war.lord, war.ends = 0, now() + 1");
    stage.run(3);
    press(3);
    agree();
    stage.run(1);
    EXPECT_EQ(ownLord(), 1u);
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
