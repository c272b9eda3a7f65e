// Tests the replay of a duel between two generals.
#include <gtest/gtest.h>

#include "engine/CCDirector.h"
#include "engine/Notifications.h"
#include "features/arena/Arena.h"
#include "features/campaign_battles/CChallengeBattleSence.h"
#include "state/battles.h"
#include "support/PlayerTest.h"

namespace {

struct Duel : PlayerTest {
    int closed = 0;

    Duel() {
        GlobelValue::reportId = "12ab34567890123";
        Notifications::shared().add(stage.scene(), "closed", [this] { ++closed; });
    }
    ~Duel() override { Notifications::shared().removeAll(stage.scene()); }

    static constexpr const char *Close = "d629.png", *Skip = "d611.png", *Replay = "d628.png", *Share = "d714.png";
    // Banners at the end, and what the generals do then
    static constexpr const char *AttackerWins = "TZTX002", *DefenderWins = "TZTX003", *Draw = "QT124";
    static constexpr int Thrust = 5;  // a kind of strike
    static constexpr const char *Stands = "DT02_01.png", *HasFallen = "DT08_13.png", *HasFallenByThrust = "DT09_16.png";

    // Opens the replay of a duel. The arguments are the health of the attacker and of the defender, then the kind and
    // the damage of each strike. The two strike in turn, and the attacker begins.
    void watch(int attacker, int defender, std::initializer_list<std::pair<int, int>> strikes) {
        const auto side = [](const char* name, int general, int health) {
            return "counted('" + std::string(name) + "') .. u32(45) .. u32(" + std::to_string(general) +
                   ") .. u32(60) .. u32(92) .. u32(" + std::to_string(health) + ")";
        };
        std::string record = side("Ann", 1, attacker) + " .. " + side("Bob", 2, defender);
        for (const auto& [kind, harm] : strikes)
            record += " .. u8(" + std::to_string(kind) + ") .. u32(" + std::to_string(harm) + ")";
        stage.server("page('/BattleReport/', function() return " + record + " .. u8(3) end)");
        CChallengeBattleSence::openChallengeBattleLayer("Morale rises", "closed", "0x00ff00", "UI/a/a370.png");
        stage.run(0.5f);
    }
    bool ends(const std::string& banner) {
        for (int i = 0; i < 1200 && !stage.shows(Replay); ++i) stage.frame();
        stage.run(0.8f);
        return stage.shows(banner + "_09.png") || stage.shows(banner + "_10.png");
    }
};

TEST_F(Duel, TheReplayShowsEachStrikeUntilAGeneralFalls) {
    watch(500, 300, {{0, 100}, {1, 50}, {2, 250}});
    expect({"Ann Lv45", "Bob Lv45", "Zhao Li Lv60 Str 92", "500/500", "300/300", "0", Skip});
    EXPECT_FALSE(stage.shows(Replay));
    stage.run(1.2f);
    expect({"1", "-100", "500/500", "200/300"});  // "1" is the number of the round
    stage.run(0.6f);
    expect({"-50", "450/500", "200/300"});
    EXPECT_TRUE(ends(AttackerWins));
    expect({"2", "450/500", "0/300", HasFallen, Stands, "Morale rises", Share});
    EXPECT_FALSE(stage.shows(Skip));

    tap(Share);
    expect({"Show it to"});
    tap(Replay);
    expect({"500/500", "300/300", Skip});
    EXPECT_FALSE(stage.shows("Show it to"));
    EXPECT_TRUE(ends(AttackerWins));
    EXPECT_EQ(closed, 0);
    tap(Close);
    EXPECT_EQ(closed, 1);
    EXPECT_FALSE(stage.shows("CChallengeBattleSence"));
    EXPECT_FALSE(CChallengeBattleSence::challengeBattleLayer);
}

TEST_F(Duel, TheGeneralWithMoreHealthLeftWins) {
    const struct {
        int attacker, defender;
        std::initializer_list<std::pair<int, int>> strikes;
        const char *banner, *pose;
    } cases[] = {
        {100, 100, {{Thrust, 100}}, AttackerWins, HasFallenByThrust},
        {100, 100, {{0, 10}, {8, 200}}, DefenderWins, HasFallen},
        {100, 100, {{255, 10}, {3, 20}}, DefenderWins, Stands},  // an unknown kind of strike
        {100, 50, {}, AttackerWins, Stands},
        {0, 0, {}, Draw, Replay},  // both have fallen before
    };
    for (const auto& [attacker, defender, strikes, banner, pose] : cases) {
        for (const bool skips : {false, true}) {
            watch(attacker, defender, strikes);
            if (skips) tap(Skip);
            EXPECT_TRUE(ends(banner)) << banner << " " << pose << " " << skips;
            EXPECT_TRUE(stage.shows(pose)) << banner << " " << pose << " " << skips;
        }
    }
    EXPECT_EQ(closed, 0);  // `closed` doesn't count a duel that the next one has replaced
}

TEST_F(Duel, TheSkipButtonShowsTheSameResultAtAnyTime) {
    for (const float after : {0.f, 0.8f, 1.f, 1.15f, 1.3f, 1.6f, 2.f}) {
        watch(500, 300, {{0, 100}, {1, 50}, {2, 250}});
        stage.run(after);
        tap(Skip);
        stage.run(2);
        expect({"2", "450/500", "0/300", HasFallen, Stands, Replay});
    }
}

TEST_F(Duel, TheReplayClosesIfItsPicturesCannotBeLoaded) {
    stage.server("page('/', function() return 'gone', nil, 404 end)");
    CChallengeBattleSence::openChallengeBattleLayer("", "closed", "", "UI/a/nowhere.png");
    stage.run(1);
    expect({"Some pictures could not be fetched."});
    EXPECT_FALSE(stage.shows("CChallengeBattleSence"));
    EXPECT_EQ(closed, 0);
}

TEST_F(Duel, TheReplayClosesIfItsReportCannotBeLoaded) {
    stage.server("page('/BattleReport/', function() return 'gone', nil, 404 end)");
    CChallengeBattleSence::openChallengeBattleLayer("", "closed");
    stage.run(0.5f);
    expect({"The report cannot be had", "CChallengeBattleSence"});
    tap("OK");
    EXPECT_FALSE(stage.shows("CChallengeBattleSence"));
    EXPECT_EQ(closed, 0);
}

TEST_F(Duel, TheReplayOfTheBattleOpensAfterTheDuelEvenIfTheDuelHasNoReport) {
    CCScene* below = stage.scene();
    const auto replayOn = [&](const std::string& duel) {
        auto* screen = make<CCLayer>();
        below->addChild(screen);
        Arena::replay(screen, "", duel, CCDataUitls::convertReportIdToStr(8), "");
        stage.run(0.5f);
    };
    stage.server("page('/BattleReport/404', function() return 'gone', nil, 404 end)");
    replayOn("404");
    tap("OK");
    expect({"CCPersonerBattleScene"});  // the battle opens even if its duel has no record
    CCDirector::shared().popScene();
    stage.run(0.3f);
    replayOn(CCDataUitls::convertReportIdToStr(9));
    tap(Close);
    stage.run(0.3f);
    expect({"CCPersonerBattleScene"});
    CCDirector::shared().popScene();
    stage.run(0.3f);
    EXPECT_EQ(stage.scene(), below);
}

}  // namespace
