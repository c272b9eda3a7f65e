#include <algorithm>
#include <ctime>

#include "features/campaign_battles/group_viewer/BattleWinNumLayer.h"
#include "features/campaign_battles/group_viewer/CCGroupBattleFight.h"
#include "features/campaign_battles/group_viewer/CCGroupBattleSence.h"
#include "net/MyThread.h"
#include "scenes/battle/ReportLink.h"
#include "state/battles.h"
#include "support/PlayerTest.h"

namespace {

struct GroupViewer : VeteranTest {
    // The player, who is called "veteran", beats Ann and then Bob. After these two victories, he leaves the field.
    static constexpr const char* BeatsTwo =
        "groupBattle({name = 'We', me()}, {name = 'They', 'Ann', 'Bob'}, "
        "{wins = 2, gains = {{Silver, 70}}, item = 16})";
    // Ann beats Bob, Cid and Dan. This is the newer format of reports.
    static constexpr const char* AnnBeatsThree =
        "newerGroupBattle({name = 'We,s1', 'Ann'}, {name = 'They', 'Bob', 'Cid', 'Dan'})";

    static constexpr const char* Ranking = "c316_2.png";  // the button that opens the ranking of winning streaks

    // Opens the replay of this report, and waits until the first teams march in.
    void watch(const std::string& file, int kind = ReportKind::GroupBattle, const char* ready = "Skip") {
        stage.server("reports['100000000001'] = " + file);
        ReportLink("100000000001").play(kind);
        ASSERT_TRUE(stage.until([&] { return stage.shows(ready); }));
        stage.run(2.5f);
    }
    void watchNewer(const std::string& file) { watch(file, ReportKind::NewerGroupBattle); }
    bool comesWithin(int seconds, const char* shown) {
        for (int i = 0; i < seconds * 4 && !stage.shows(shown); ++i) stage.run(0.25f);
        return stage.shows(shown);
    }
};

TEST_F(GroupViewer, AWinnerRetiresAfterTheAllowedNumberOfVictories) {
    watch(BeatsTwo);
    expect({"veteran marches in", "Ann marches in"});
    ASSERT_TRUE(comesWithin(16, "veteran holds the field"));
    EXPECT_FALSE(stage.shows("Ann"));  // she has lost, and left the field
    ASSERT_TRUE(comesWithin(2, "Bob marches in"));
    EXPECT_FALSE(stage.shows("veteran marches in"));           // he is still on the field
    ASSERT_TRUE(comesWithin(14, "veteran retires unbeaten"));  // after two victories
}

TEST_F(GroupViewer, TheReplayShowsHowManyTeamsAreStillWaiting) {
    watch(BeatsTwo);
    expect({"We 0/1", "They 1/2", "Bob"});  // Bob still waits, while the player fights against Ann
}

TEST_F(GroupViewer, TheReplayEndsWithThePlayersRewardsAndLosses) {
    const char* const attackersWin = "TZTX002_10.png";  // a banner
    watch(BeatsTwo);
    ASSERT_TRUE(comesWithin(40, attackersWin));
    // The report of this battle grants 70 silver and the item 16, a training order.
    EXPECT_TRUE(std::ranges::any_of(
        stage.texts(), [](const std::string& text) { return text.starts_with("Result: Silver*70  Soldiers*-"); }));
    expect({"[Training order]"});
}

TEST_F(GroupViewer, TheReplayButtonShowsTheBattleFromTheBeginning) {
    watch(BeatsTwo);
    tap("Skip");
    stage.run(1);
    tap("Replay");
    expect({"We 1/1", "They 2/2"});  // all teams are waiting again
    EXPECT_FALSE(stage.shows("Replay"));
    EXPECT_TRUE(comesWithin(40, "Replay"));  // when the battle has ended again
}

TEST_F(GroupViewer, TenThousandStrikesWithoutAHitDoNotFreezeTheReplay) {
    watch("groupBattle({name = 'We', me()}, {name = 'They', 'Ann'})");
    PersonalBattleData& duel = *GlobelValue::groupBattleData->fights[0].record;
    BattleSingleRound strike;
    strike.stepKind = strike.ByAttacker, strike.actionType = strike.Skill;  // a skill without a target
    strike.launchPos = duel.attacker.generals[0].pos;
    duel.rounds.insert(duel.rounds.begin(), 10'000, strike);
    const std::clock_t before = std::clock();
    EXPECT_TRUE(comesWithin(16, "veteran holds the field"));  // as soon as without these strikes
    EXPECT_LT((std::clock() - before) / CLOCKS_PER_SEC, 10);  // seconds of computing time
}

TEST_F(GroupViewer, SingleDuelsCanBeWatchedAfterSkippingTheBattle) {
    watch(BeatsTwo);
    tap("Skip");
    stage.run(1);
    tap("Duels");
    stage.run(1.2f);  // until the list has slid in
    const CCPoint firstDuel{60, 460};
    stage.tap(firstDuel);
    stage.run(0.2f);
    EXPECT_TRUE(stage.shows("CCPersonerBattleLayer"));  // the replay of this duel
}

TEST_F(GroupViewer, LeavingTheReplayFreesItsReportAndItsPictures) {
    CCScene* below = stage.scene();
    watch(BeatsTwo);
    const char* const waitingTeam = "TZBB_1.png";
    EXPECT_TRUE(SpriteFrameCache::shared().find(waitingTeam));
    tap("Skip");
    stage.run(1);
    tap("Leave");
    EXPECT_EQ(stage.scene(), below);
    EXPECT_FALSE(GlobelValue::groupBattleData);
    EXPECT_FALSE(MyThread::isInGroupBattle);
    EXPECT_FALSE(SpriteFrameCache::shared().find(waitingTeam));
}

TEST_F(GroupViewer, ReplaysInTheNewFormatShowTheServerAndTheWaitingTeams) {
    watchNewer(AnnBeatsThree);
    // Cid and Dan wait, while Ann fights against Bob. Up to 30 teams can take part on each side.
    expect({"[s1]We 0/30", "2/30 They"});
}

TEST_F(GroupViewer, TheRankingShowsHowManyDuelsATeamHasWon) {
    watchNewer(AnnBeatsThree);
    tap(Ranking);
    ASSERT_TRUE(comesWithin(14, "1x"));  // after Ann's first duel
    tap("Skip");
    expect({"3x"});
}

TEST_F(GroupViewer, TheListOfDuelsReplacesTheRankingAndNamesTheWinners) {
    // Ann beats Bob and Cid, and loses to the player.
    watchNewer("newerGroupBattle({name = 'They', 'Ann'}, {name = 'We', 'Bob', 'Cid', me()})");
    tap(Ranking);
    tap("Skip");
    stage.run(1);
    expect({"2x"});  // Ann's victories in the ranking
    tap("Duels");
    stage.run(1.2f);  // until the list has slid in
    expect({"[Ann]-[Cid] won", "[Ann]-[veteran] lost"});
    EXPECT_FALSE(stage.shows("2x"));
}

TEST_F(GroupViewer, EachVictoryLowersTheInspirationOfATeamBy5UntilItIsZero) {
    const struct { const char *inspiration, *afterVictory; } cases[] = {{"25", "20"}, {"3", "0"}};
    for (const auto& [inspiration, afterVictory] : cases) {
        watchNewer("newerGroupBattle({name = 'We', 'Ann'}, {name = 'They', 'Bob', 'Cid'}, {inspiration = " +
                   std::string(inspiration) + "})");
        expect({inspiration});
        ASSERT_TRUE(comesWithin(14, "Ann holds the field"));
        expect({afterVictory});
        tap("Skip");
        stage.run(1);
        tap("Leave");
    }
}

TEST_F(GroupViewer, ABattleAtSeaShowsShipsInsteadOfSoldiers) {
    const char *const sea = "tzdu_02.png", *const land = "tzdu.png";
    const char *const waitingShip = "TZ07_1_2_01.png", *const waitingSoldiers = "TZBH_2.png";
    const char* const sailingShip = "TZ06_2_1_01.png";
    watch("groupBattle({name = 'We', 'Ann'}, {name = 'They', 'Bob', 'Cid'}, {atSea = true})");
    expect({sea, waitingShip});
    for (const char* unused : {land, waitingSoldiers}) EXPECT_FALSE(SpriteFrameCache::shared().find(unused));
    stage.until([&] { return stage.shows(sailingShip); });
    expect({sailingShip, "Ann marches in"});
}

TEST_F(GroupViewer, TheReplayScreenCanBeLeftEvenIfTheReportIsBroken) {
    const char* files[] = {
        "''",  // empty
        // Two teams without members, and an unknown result
        "u8(0) .. u8(1) .. counted('We') .. u8(0) .. counted('They') .. u8(0) .. u8(9)",
        // A duel between members who don't exist
        "u8(1) .. u8(4) .. counted('We') .. u8(0) .. counted('They') .. u8(0) .. u8(7) .. u8(7) .. u64(1) .. u8(3)",
    };
    CCScene* below = stage.scene();
    for (const char* file : files) {
        watch(file, ReportKind::GroupBattle, "Leave");  // waits for this button, because the replay ends at once
        tap("Leave");
        EXPECT_EQ(stage.scene(), below) << file;
    }
}

// The replay has five lanes. Older reports use only three of them. Lanes contain indexes of duels.
using Lanes = std::array<std::vector<int>, 5>;
Lanes lanesOf(std::vector<BattleReport> duels) {
    auto battle = std::make_shared<GroupBattleData>();
    battle->attackerTeams.resize(4), battle->defenderTeams.resize(4);
    battle->fights = std::move(duels);
    return GroupReplay(battle).battleArrage();
}
BattleReport duel(uint8_t attacker, uint8_t defender) {
    constexpr int reportId = 1;
    return {attacker, defender, reportId, std::make_shared<PersonalBattleData>()};
}

TEST(ReplayLanes, SuccessiveDuelsOfTheSameTeamAreShownInOneLane) {
    // The attackers' team 0 stays for the duel 2. Its opponent there stays for the duel 3.
    EXPECT_EQ(lanesOf({duel(0, 0), duel(1, 1), duel(0, 2), duel(3, 2)}), (Lanes{{{0, 2, 3}, {1}, {}, {}, {}}}));
}

TEST(ReplayLanes, ThePairAfterSuccessiveDuelsIsShownInTheNextLane) {
    // The attackers' team 0 fights the duels 0 and 1. The duel 2 is between two other teams.
    EXPECT_EQ(lanesOf({duel(0, 0), duel(0, 1), duel(1, 2)}), (Lanes{{{0, 1}, {2}, {}, {}, {}}}));
}

TEST(ReplayLanes, TheFourthPairOfTeamsIsShownInTheFirstLaneAgain) {
    // Reports in the older format only use three of the five lanes.
    EXPECT_EQ(lanesOf({duel(0, 0), duel(1, 1), duel(2, 2), duel(3, 3)}), (Lanes{{{0, 3}, {1}, {2}, {}, {}}}));
}

TEST(ReplayLanes, ADuelWithoutARecordIsLeftOut) {
    BattleReport withoutRecord = duel(0, 1);
    withoutRecord.record = nullptr;
    EXPECT_EQ(lanesOf({duel(0, 0), withoutRecord}), (Lanes{{{0}, {}, {}, {}, {}}}));
}

struct NewerReplay : testing::Test {
    std::shared_ptr<GroupBattleDataNew> battle = std::make_shared<GroupBattleDataNew>();
    std::shared_ptr<PersonalBattleData> record = std::make_shared<PersonalBattleData>();
    NewerReplay() {
        battle->attackerTeams = battle->defenderTeams = {{3, {}}, {8, {}}};  // teams in the slots 3 and 8
        record->result = GroupReplay::AttackerWon;
    }
    BattleReportNew duelInSlot(int8_t slot, bool isSwapped = false) {
        return {.attackerTeam = slot, .defenderTeam = slot, .isSwapped = isSwapped, .reportId = 1, .record = record};
    }
};

TEST_F(NewerReplay, TheSlotOfATeamDecidesItsLane) {
    battle->fights = {duelInSlot(3), duelInSlot(8)};
    // Each lane serves every fifth slot, so the slots 3 and 8 share the lane 3.
    EXPECT_EQ(GroupReplay(battle).battleArrage(), (Lanes{{{}, {}, {}, {0, 1}, {}}}));
}

TEST_F(NewerReplay, TheDefendersWinADuelInWhichTheirTeamAttacksAndWins) {
    constexpr bool isSwapped = true;  // the defenders' team attacks
    battle->fights = {duelInSlot(3), duelInSlot(3, isSwapped)};
    const GroupReplay replay(battle);
    EXPECT_EQ(replay.duels[0].winner(), GroupReplay::Attackers);
    EXPECT_EQ(replay.duels[1].winner(), GroupReplay::Defenders);
}

TEST(GroupDuel, NineSoldiersAreDrawnForAFullArmyAndNoneForABeatenOne) {
    const struct {
        int soldiers, full, drawn;
    } cases[] = {
        {900, 900, 9}, {101, 900, 2}, {100, 900, 1}, {0, 900, 0},
        {-5, 900, 0},  {1, 8, 9}};  // until it is beaten, an army of fewer than nine soldiers is always drawn with nine
    for (const auto& [soldiers, full, drawn] : cases)
        EXPECT_EQ(CCGroupBattleFight::shownSoldiers(soldiers, full), drawn);
}

TEST_F(GroupViewer, TheRankingShowsTheFiveLongestWinningStreaks) {
    auto* ranking = addToScene(make<BattleWinNumLayer>(nullptr));
    const struct { int team, streak; } victories[] = {{0, 3}, {1, 1}, {2, 3}, {3, 2}, {4, 2}, {1, 4}, {5, 1}};
    for (const auto& [team, streak] : victories)
        ranking->resetItemInfo({.key = team, .side = 0, .name = "T" + to_str(team), .run = streak, .country = 0});
    std::vector<std::string> names = stage.texts();
    std::erase_if(names, [](const std::string& text) { return !text.starts_with("T"); });
    // Of equal streaks, the latest is first.
    EXPECT_EQ(names, (std::vector<std::string>{"T1", "T2", "T0", "T4", "T3"}));
}

}  // namespace
