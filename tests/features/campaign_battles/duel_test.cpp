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
    int closed = 0;  // how often a replay has reported that the player has closed it

    Duel() {
        GlobelValue::reportId = "7";  // any id, because the server answers each with the duel of `watch`
        Notifications::shared().add(stage.scene(), "closed", [this] { ++closed; });
    }
    ~Duel() override { Notifications::shared().removeAll(stage.scene()); }

    static constexpr const char *Close = "d629.png", *Skip = "d611.png", *Replay = "d628.png", *Share = "d714.png";
    // Banners at the end, and what the generals do then
    static constexpr const char *AttackerWins = "TZTX002", *DefenderWins = "TZTX003", *Draw = "QT124";
    static constexpr const char *Stands = "DT02_01.png", *HasFallen = "DT08_13.png", *HasFallenByThrust = "DT09_16.png";

    static constexpr int Slash = 0, Thrust = 5;  // kinds of strikes, which have the numbers from 0 to 8
    struct Strike {
        int kind, damage;
    };
    static constexpr const char* Reward = "Morale rises";
    static constexpr const char* DuelReplay = "CChallengeBattleSence";
    void openReplay(const std::string& background = "UI/a/a370.png") {
        CChallengeBattleSence::openChallengeBattleLayer(Reward, "closed", "0x00ff00", background);
        stage.run(0.5f);
    }
    // Opens the replay of a duel between the players Ann and Bob. Ann attacks with the general Zhao Li, and Bob defends
    // himself with Guan Lie. The two strike in turn, and Zhao Li begins. Both players have the level 45. Their generals
    // have the level 60 and the strength 92.
    void watch(int healthOfAnn, int healthOfBob, std::initializer_list<Strike> strikes) {
        // The player's name and level, then the id, level, name, strength and health of his general. An empty name
        // stands for the general's usual name.
        const auto side = [](const std::string& player, int general, int health) {
            return "counted('" + player + "') .. u32(45) .. u32(" + std::to_string(general) +
                   ") .. u16(60) .. counted('') .. u32(92) .. u32(" + std::to_string(health) + ")";
        };
        constexpr int zhaoLi = 1, guanLie = 2;
        std::string record = side("Ann", zhaoLi, healthOfAnn) + " .. " + side("Bob", guanLie, healthOfBob);
        for (const auto& [kind, damage] : strikes)
            record += " .. u8(" + std::to_string(kind) + ") .. u32(" + std::to_string(damage) + ")";
        const std::string annWins = " .. u8(3)";  // is ignored, because the replay compares the health of both
        stage.server("page('/BattleReport/', function() return " + record + annWins + " end)");
        openReplay();
    }
    void watchAnnWin() { watch(500, 300, {{Slash, 100}, {Slash, 50}, {Slash, 250}}); }
    // Waits for the end of the duel. Returns true if this banner is shown then.
    bool endsWith(const std::string& banner) {
        for (int i = 0; i < 1200 && !stage.shows(Replay); ++i) stage.frame();
        stage.run(0.8f);
        return stage.shows(banner + "_09.png") || stage.shows(banner + "_10.png");
    }
};

TEST_F(Duel, TheReplayIntroducesBothPlayersAndTheirGenerals) {
    watch(500, 300, {{Slash, 100}});
    expect({"Ann Lv45", "Zhao Li Lv60 Str 92", "500/500"});  // his strength and his health
    expect({"Bob Lv45", "Guan Lie Lv60 Str 92", "300/300"});
}

TEST_F(Duel, TheReplayShowsEachStrikeUntilAGeneralFalls) {
    watch(500, 300, {{Slash, 100}, {Slash, 50}, {Slash, 250}});
    stage.run(1.2f);  // until Ann's first strike
    expect({"-100", "500/500", "200/300"});
    stage.run(0.6f);  // until Bob's strike
    expect({"-50", "450/500", "200/300"});
    EXPECT_TRUE(endsWith(AttackerWins));
    expect({"450/500", Stands, "0/300", HasFallen});
}

TEST_F(Duel, TheNumberOfTheRoundGrowsWhenBothGeneralsHaveStruck) {
    watch(500, 300, {{Slash, 100}, {Slash, 50}, {Slash, 250}});
    expect({"0"});    // the first round hasn't begun
    stage.run(1.2f);  // until the first strike
    expect({"-100", "1"});
    stage.run(0.6f);  // until the second strike, which ends the round
    expect({"-50", "2"});
}

TEST_F(Duel, TheRewardAndTheShareButtonAppearAtTheEnd) {
    watchAnnWin();
    EXPECT_FALSE(stage.shows(Share));
    EXPECT_TRUE(endsWith(AttackerWins));
    expect({Reward, Share});
    EXPECT_FALSE(stage.shows(Skip));
}

TEST_F(Duel, TheReplayButtonShowsTheDuelAgainAndClosesTheShareMenu) {
    watchAnnWin();
    EXPECT_TRUE(endsWith(AttackerWins));
    tap(Share);
    expect({"Show it to"});
    tap(Replay);
    EXPECT_FALSE(stage.shows("Show it to"));
    expect({"500/500", "300/300", Skip});  // both generals have their full health again
    EXPECT_TRUE(endsWith(AttackerWins));
}

TEST_F(Duel, TheCloseButtonTellsTheScreenBelowThatTheReplayIsClosed) {
    watchAnnWin();
    EXPECT_EQ(closed, 0);
    tap(Close);
    EXPECT_EQ(closed, 1);
    EXPECT_FALSE(stage.shows(DuelReplay));
    EXPECT_FALSE(CChallengeBattleSence::challengeBattleLayer);  // it isn't just hidden
}

TEST_F(Duel, AReplayThatIsReplacedByAnotherDoesNotReportThatItIsClosed) {
    watchAnnWin();
    watchAnnWin();
    EXPECT_EQ(closed, 0);
}

TEST_F(Duel, TheGeneralWithMoreHealthLeftWins) {
    const struct {
        int healthOfAnn, healthOfBob;
        std::initializer_list<Strike> strikes;  // Ann strikes first, then Bob
        const char* banner;
    } cases[] = {
        {100, 100, {{Slash, 100}}, AttackerWins},
        {100, 100, {{Slash, 10}, {Slash, 200}}, DefenderWins},
        {100, 100, {{Slash, 10}, {Slash, 20}}, DefenderWins},
        {100, 50, {}, AttackerWins},
        {0, 0, {}, Draw},
    };
    for (const auto& [healthOfAnn, healthOfBob, strikes, banner] : cases) {
        for (const bool skips : {false, true}) {
            watch(healthOfAnn, healthOfBob, strikes);
            if (skips) tap(Skip);
            EXPECT_TRUE(endsWith(banner)) << healthOfAnn << " " << healthOfBob << " " << strikes.size() << " " << skips;
        }
    }
}

TEST_F(Duel, AThrustMakesTheLoserFallInAnotherWay) {
    const int unknown = 255;
    for (const int kind : {Slash, 1, 2, 3, 4, Thrust, 6, 7, 8, unknown}) {
        for (const bool skips : {false, true}) {
            watch(100, 100, {{Slash, 10}, {kind, 100}});
            if (skips) tap(Skip);
            EXPECT_TRUE(endsWith(DefenderWins));
            EXPECT_TRUE(stage.shows(kind == Thrust ? HasFallenByThrust : HasFallen)) << kind << " " << skips;
        }
    }
}

TEST_F(Duel, BothGeneralsStandAtTheEndOfADuelWithoutStrikes) {
    watch(100, 50, {});
    EXPECT_TRUE(endsWith(AttackerWins));  // Ann's general has more health
    expect({Stands});
    EXPECT_FALSE(stage.shows(HasFallen));
}

TEST_F(Duel, TheSkipButtonShowsTheSameResultAtAnyTime) {
    for (const float after : {0.f, 0.8f, 1.f, 1.15f, 1.3f, 1.6f, 2.f}) {
        watch(500, 300, {{Slash, 100}, {Slash, 50}, {Slash, 250}});
        stage.run(after);
        tap(Skip);
        stage.run(2);
        expect({"2", "450/500", Stands, "0/300", HasFallen, Replay});  // "2" is the number of the last round
    }
}

TEST_F(Duel, TheReplayClosesIfItsPicturesCannotBeLoaded) {
    const std::string missingPicture = "UI/a/nowhere.png";
    openReplay(missingPicture);
    stage.run(0.5f);
    expect({"Some pictures could not be fetched."});
    EXPECT_FALSE(stage.shows(DuelReplay));
    EXPECT_EQ(closed, 0);  // only the close button reports this
}

TEST_F(Duel, TheReplayClosesIfItsReportCannotBeLoaded) {
    stage.server("page('/BattleReport/', function() return 'gone', nil, 404 end)");
    openReplay();
    expect({"The report cannot be had", DuelReplay});
    tap("OK");
    EXPECT_FALSE(stage.shows(DuelReplay));
    EXPECT_EQ(closed, 0);  // only the close button reports this
}

// Many screens replay a duel and then the battle that followed it.
struct DuelBeforeBattle : Duel {
    static constexpr const char* BattleReplay = "CCPersonerBattleScene";
    CCScene* below = stage.scene();
    // The sample server stores these two reports.
    const std::string duel = CCDataUitls::convertReportIdToStr(9), battle = CCDataUitls::convertReportIdToStr(8);
    void watchBoth(const std::string& duelReport) {
        auto* screen = make<CCLayer>();
        below->addChild(screen);
        const std::string ownServer = "", noResult = "";
        Arena::replay(screen, ownServer, duelReport, battle, noResult);
        stage.run(0.5f);
    }
};

TEST_F(DuelBeforeBattle, TheReplayOfTheBattleOpensWhenTheDuelIsClosed) {
    watchBoth(duel);
    expect({DuelReplay});
    tap(Close);
    expect({BattleReplay});
    CCDirector::shared().popScene();  // closes the replay of the battle
    stage.run(0.3f);
    EXPECT_EQ(stage.scene(), below);  // the screen from which the player opened the replays
}

TEST_F(DuelBeforeBattle, TheReplayOfTheBattleOpensEvenIfTheDuelHasNoReport) {
    stage.server("page('/BattleReport/404', function() return 'gone', nil, 404 end)");
    watchBoth("404");
    tap("OK");  // closes the message that the report is missing
    expect({BattleReplay});
}

}  // namespace
