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
    static constexpr const char* FirstLoss = "-6300";  // soldiers that the first hit costs

    void watch(const std::string& file, int kind = ReportLink::GroupBattle, const char* ready = "Skip") {
        stage.server("reports['100000000001'] = " + file);
        ReportLink("100000000001").play(kind);
        ASSERT_TRUE(stage.until([&] { return stage.shows(ready); }));
        stage.run(2.5f);
    }
    bool comesWithin(int seconds, const char* shown) {
        for (int i = 0; i < seconds * 4 && !stage.shows(shown); ++i) stage.run(0.25f);
        return stage.shows(shown);
    }
};

TEST_F(GroupViewer, AWinnerRetiresAfterTheAllowedNumberOfVictories) {
    watch("groupBattle({name = 'We', me()}, {name = 'They', 'Ann', 'Bob'}, {wins = 2, gains = {{Silver, 70}}})");
    expect({"We 0/1", "They 1/2", "veteran marches in", "Ann marches in", "Bob"});
    EXPECT_TRUE(comesWithin(6, FirstLoss));
    ASSERT_TRUE(comesWithin(10, "veteran holds the field"));
    EXPECT_FALSE(stage.shows("Ann"));
    ASSERT_TRUE(comesWithin(2, "Bob marches in"));
    EXPECT_FALSE(stage.shows("veteran marches in"));
    ASSERT_TRUE(comesWithin(14, "veteran retires unbeaten"));
    ASSERT_TRUE(comesWithin(6, "Replay"));
    EXPECT_TRUE(std::ranges::any_of(
        stage.texts(), [](const std::string& text) { return text.starts_with("Result: Silver*70  Soldiers*-"); }));

    tap("Replay");
    expect({"We 1/1", "They 2/2"});
    EXPECT_TRUE(comesWithin(14, "veteran holds the field"));
}

TEST_F(GroupViewer, TenThousandStrikesWithoutAHitDoNotFreezeTheReplay) {
    watch("groupBattle({name = 'We', me()}, {name = 'They', 'Ann'})");
    PersonalBattleData& duel = *GlobelValue::groupBattleData->fights[0].record;
    BattleSingleRound strike;
    strike.stepKind = strike.ByAttacker, strike.actionType = strike.Skill;
    strike.launchPos = duel.attacker.generals[0].pos;
    duel.rounds.insert(duel.rounds.begin(), 10'000, strike);
    const std::clock_t before = std::clock();
    EXPECT_TRUE(comesWithin(6, FirstLoss));
    EXPECT_LT((std::clock() - before) / CLOCKS_PER_SEC, 10);
}

TEST_F(GroupViewer, SingleDuelsCanBeWatchedAfterSkippingTheBattle) {
    CCScene* below = stage.scene();
    watch("groupBattle(famousSides())");
    stage.run(5);
    tap("Skip");
    stage.run(1);
    tap("Duels");
    stage.run(1.2f);
    stage.tap({60, 460});  // the first duel of the list
    stage.run(0.2f);
    EXPECT_TRUE(stage.shows("CCPersonerBattleLayer"));
    CCDirector::shared().popScene();
    stage.run(0.2f);
    tap("Leave");
    EXPECT_EQ(stage.scene(), below);
    EXPECT_FALSE(GlobelValue::groupBattleData);
    EXPECT_FALSE(MyThread::isInGroupBattle);
    EXPECT_FALSE(SpriteFrameCache::shared().find("TZBB_1.png"));
}

TEST_F(GroupViewer, ReplaysInTheNewFormatShowHowManyDuelsATeamHasWon) {
    watch("newerGroupBattle({name = 'We,s1', 'Ann'}, {name = 'They', 'Bob', 'Cid', 'Dan'})",
          ReportLink::NewerGroupBattle);
    expect({"[s1]We 0/30", "2/30 They"});
    tap("c316_2.png");  // opens the ranking of winning streaks
    ASSERT_TRUE(comesWithin(14, "1x"));
    expect({"20"});  // Each victory lowers a team's inspiration by five. It was 25.
    tap("Skip");
    expect({"3x"});
    stage.run(1);
    tap("Duels");
    stage.run(1.2f);
    expect({"[Ann]-[Dan] won"});
    EXPECT_FALSE(stage.shows("3x"));
}

TEST_F(GroupViewer, TheShownInspirationOfATeamNeverFallsBelowZero) {
    watch("newerGroupBattle({name = 'We', 'Ann'}, {name = 'They', 'Bob', 'Cid'}, {inspiration = 3})",
          ReportLink::NewerGroupBattle);
    expect({"3"});
    ASSERT_TRUE(comesWithin(14, "Ann holds the field"));
    expect({"0"});
    EXPECT_FALSE(stage.shows("-2"));
}

TEST_F(GroupViewer, ABattleAtSeaShowsShipsInsteadOfSoldiers) {
    watch("groupBattle({name = 'We', 'Ann'}, {name = 'They', 'Bob', 'Cid'}, {atSea = true})");
    expect({"tzdu_02.png", "TZ07_1_2_01.png"});
    for (const char* ofLand : {"tzdu.png", "TZBH_2.png"}) EXPECT_FALSE(SpriteFrameCache::shared().find(ofLand));
    // In the name of a ship's picture, "_2_1" stands for sailing. In the names of soldiers' pictures, it stands for an
    // attack.
    stage.until([&] { return stage.shows("TZ06_2_1_01.png"); });
    expect({"TZ06_2_1_01.png", "Ann marches in"});
}

TEST_F(GroupViewer, TheReplayScreenCanBeLeftEvenIfTheReportIsBroken) {
    const char* files[] = {
        "''",
        // Two teams without members, and an unknown result
        "u8(0) .. u8(1) .. counted('We') .. u8(0) .. counted('They') .. u8(0) .. u8(9)",
        // A duel between members who don't exist
        "u8(1) .. u8(4) .. counted('We') .. u8(0) .. counted('They') .. u8(0) .. u8(7) .. u8(7) .. u64(1) .. u8(3)",
    };
    CCScene* below = stage.scene();
    for (const char* file : files) {
        watch(file, ReportLink::GroupBattle, "Leave");
        tap("Leave");
        EXPECT_EQ(stage.scene(), below) << file;
    }
}

TEST_F(GroupViewer, SuccessiveDuelsOfTheSameTeamAreShownInOneLane) {
    using Lanes = std::array<std::vector<int>, 5>;  // which fights are shown in each lane
    const auto fought = std::make_shared<PersonalBattleData>();
    auto older = std::make_shared<GroupBattleData>();
    older->attackerTeams.resize(5), older->defenderTeams.resize(6);
    // The numbers are the attacking team, the defending team, and the id of the report.
    older->fights = {{0, 0, 1, fought}, {1, 1, 1, fought}, {0, 2, 1, fought}, {2, 3, 1, fought},
                     {3, 2, 1, fought}, {4, 4, 1, fought}, {4, 5, 1, nullptr}};
    EXPECT_EQ(GroupReplay(older).battleArrage(), (Lanes{{{0, 2, 4, 5}, {1}, {3}, {}, {}}}));

    auto newer = std::make_shared<GroupBattleDataNew>();
    newer->attackerTeams = newer->defenderTeams = {{3, {}}, {8, {}}};
    fought->result = 3;  // the record's attacker has won
    newer->fights = {{.attackerTeam = 3, .defenderTeam = 3, .isSwapped = 0, .reportId = 1, .record = fought},
                     {.attackerTeam = 8, .defenderTeam = 8, .isSwapped = 1, .reportId = 1, .record = fought}};
    const GroupReplay replay(newer);
    EXPECT_EQ(replay.battleArrage(), (Lanes{{{}, {}, {}, {0, 1}, {}}}));
    EXPECT_EQ(replay.duels[0].winner(), GroupReplay::Attackers);
    EXPECT_EQ(replay.duels[1].winner(), GroupReplay::Defenders);
}

TEST(GroupDuel, NineSoldiersAreDrawnForAFullArmyAndNoneForABeatenOne) {
    const int cases[][3] = {{900, 900, 9}, {101, 900, 2}, {100, 900, 1}, {0, 900, 0}, {-5, 900, 0}, {1, 8, 9}};
    for (const auto& [soldiers, full, shown] : cases)
        EXPECT_EQ(CCGroupBattleFight::shownSoldiers(soldiers, full), shown);
}

TEST_F(GroupViewer, TheRankingShowsTheFiveLongestWinningStreaks) {
    auto* board = addToScene(make<BattleWinNumLayer>(nullptr));
    const int entries[][2] = {{0, 3}, {1, 1}, {2, 3}, {3, 2}, {4, 2}, {1, 4}, {5, 1}};
    for (const auto& [key, run] : entries) board->resetItemInfo({key, 0, "T" + to_str(key), run, 9});
    std::vector<std::string> names = stage.texts();
    std::erase_if(names, [](const std::string& text) { return !text.starts_with("T"); });
    EXPECT_EQ(names, (std::vector<std::string>{"T1", "T2", "T0", "T4", "T3"}));
}

}  // namespace
