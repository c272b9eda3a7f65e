#include "state/city_battle_league.h"

#include <cstdio>

#include "config/game_str.h"
#include "engine/Clock.h"
#include "engine/Screen.h"
#include "net/messages/character.h"
#include "net/messages/generals.h"
#include "net/MyThread.h"
#include "net/Until.h"
#include "state/arena.h"
#include "state/CCDataUitls.h"
#include "state/chooseReport.h"
#include "state/GlobelValue.h"
#include "support/PlayerTest.h"

namespace {

using namespace Protocol;
namespace G = GlobelValue;

struct CityBattleLeague : VeteranTest {
    static constexpr const char *Leave = "d667.png", *Rules = "d668_1.png", *SaveFormation = "d904.png",
                                *Close = "c272_1.png", *CraneWings = "UI/a/a211_2.png";  // the second formation
    // The player has saved a formation for the league.
    const std::string Saved = "received(player.link, u32(C_2_S_TOURNAMENT_SAVE_FORMATION) .. u32(1)) ";

    // The server is looking for an opponent, and finds one after this number of seconds.
    static std::string findsMatchIn(int seconds) {
        return "player.league.state, player.league.due = 1, now() + " + to_str(seconds) + " ";
    }
    const std::string foundMatch = "player.league.state, player.league.due = 1, 0 ",
                      endsSearch = "player.league.state = 0";
    // From now on, the server says that it stops matching players after this number of seconds.
    static std::string matchesFor(int seconds) {
        return on(C_2_S_TOURNAMENT_LOAD,
                  sends(S_2_C_TOURNAMENT_LOAD, Packet_S2C_TournamentLoad{.secondsLeft = {seconds}}));
    }
    // Sets the server's clock to a time in January 2024. The sixth is a Saturday.
    static void setServerTime(int day, int hour, int minute, int second = 0) {
        G::s_athleticsFixServerTimeDelta =
            int32_t(CCDataUitls::getTimeStampByDay(124, 0, day, hour, minute, second) - Arrived::now());
    }
    ~CityBattleLeague() override { G::s_athleticsFixServerTimeDelta = 0; }

    const std::string repliesWithEmptyFormation =
        on(C_2_S_TOURNAMENT_MY_FORMATION,
           sends(S_2_C_TOURNAMENT_MY_FORMATION, Packet_S2C_TournamentMyFormation{.formationId = 1}));

    // Opens the formation for a match that has been found. Normally the generals 2, 1, 3, 4 and 5 are on the places 2,
    // 5, 8, 4 and 6.
    void openMatch(const std::string& more = "") {
        arrives(Saved + more + " " + foundMatch);
        stage.run(1.1f);
        std::ranges::sort(G::generalList, {}, &SGeneralInfo::generalId);
        open("NewCityBattle");
        stage.run(0.5f);
        ASSERT_TRUE(stage.shows("NewCityBattleFormation"));
    }
    void press(const char* name) {
        tap(name);
        stage.run(0.3f);
    }
    static CCPoint slot(int place) {
        return {float(270 + 90 * ((place - 1) % 3)), float(365 - 85 * ((place - 1) / 3))};
    }
    static CCPoint card(int row) { return {100, float(410 - 100 * row)}; }
    void drag(CCPoint from, CCPoint to, CCPoint first = {25, 0}) {
        stage.touchDown(from);
        stage.touchMove(from + first);
        stage.touchMove(to);
        stage.touchUp(to);
        stage.run(1);  // if the list has scrolled with the finger, it springs back now
    }
    // The player's formation: "3@2 1@5 " has general 3 on place 2, and general 1 on place 5.
    static std::string places() {
        std::string all;
        for (const auto& one : G::s_tournamentMyFormation.generals)
            all += to_str(one.generalId) + "@" + to_str(one.position) + " ";
        return all;
    }
    // True if exactly one visible text is equal to `text`.
    bool writes(const char* text) { return std::ranges::count(stage.texts(), text) == 1; }
    // Returns the seconds that the formation dialog shows, or -1.
    int countdown() {
        int seconds = -1;
        for (const std::string& text : stage.texts()) std::sscanf(text.c_str(), "Battle in %d s", &seconds);
        return seconds;
    }
};

TEST_F(CityBattleLeague, AWonMatchBringsPointsAndMerit) {
    open("NewCityBattle");
    stage.run(0.3f);
    expect({"Soldier", "1290", "2000", "0/320000", "2h ago", "1d ago"});
    press("Find a match");
    expect({"Save a formation first"});
    press(SaveFormation);
    expect({"Your formation is saved for the league"});
    press("Find a match");
    press(Leave);
    expect({"Not while a match is being found", "NewCityBattle"});
    press("View");
    expect({"No replays while a match is being found"});
    stage.run(10.5f);
    expect({"NewCityBattleFormation", "Wild geese", "0.250"});
    EXPECT_TRUE(writes("Lv:21"));

    const uint32_t merit = G::charInfo.merit;
    drag(slot(2), slot(8));
    press("Confirm");
    EXPECT_EQ(stage.lastSent<Packet_C2S_TournamentUpdateFormation>().generals[0].generalId, 3u);
    EXPECT_TRUE(stage.shows("Confirmed") && writes("He is ready"));
    drag(slot(2), slot(8));
    press(CraneWings);
    EXPECT_EQ(places(), "3@2 1@5 2@8 4@4 5@6 ");
    stage.run(2);
    ASSERT_TRUE(stage.until([&] { return stage.shows("CCPersonerBattleScene"); }));
    CCDirector::shared().popScene();
    stage.run(2);
    EXPECT_FALSE(stage.shows("NewCityBattleFormation"));
    expect({"1320", "200/320000", "Find a match"});
    EXPECT_EQ(G::charInfo.merit, merit + 200);
    EXPECT_EQ(G::s_tournamentLoadLog.logs.size(), 3u);
}

TEST_F(CityBattleLeague, TheRewardOfASeasonArrivesInOneLetter) {
    arrives("player.league.seasonEnd, player.league.gained, letters = now() + 1, 700, #player.mails");
    stage.run(121);
    EXPECT_EQ(stage.atServer("#player.mails - letters"), "1");
    EXPECT_EQ(stage.atServer("player.mails[1].goods['1']"), "2500") << "a soldier of rank 9";
    open("NewCityBattle");
    stage.run(0.3f);
    expect({"0/320000"});
}

TEST_F(CityBattleLeague, TheOpenDialogResetsTheGainedMeritWhenANewSeasonBegins) {
    tm saturday = CCDataUitls::localDate(Clock::now());
    saturday.tm_mday += 6 - saturday.tm_wday;
    saturday.tm_hour = 23, saturday.tm_min = 59, saturday.tm_sec = 50;
    Clock::set(double(mktime(&saturday)));
    stage.run(1.1f);
    open("NewCityBattle", "player.league.gained = 700");
    stage.run(0.3f);
    expect({"700/320000"});
    stage.run(20);
    expect({"0/320000"});
}

TEST_F(CityBattleLeague, ARefusedSearchForAMatchIsNotShownAsRunning) {
    arrives(Saved);
    const Packet_S2C_TournamentEnterMatch refusal{.result = 1}, begins{.result = 0};
    open("NewCityBattle", on(C_2_S_TOURNAMENT_SAVE_FORMATION, "send(S_2_C_TOURNAMENT_SAVE_FORMATION, u16(1))") +
                              on(C_2_S_TOURNAMENT_ENTER_MATCH, sends(S_2_C_TOURNAMENT_ENTER_MATCH, refusal)) +
                              on(C_2_S_TOURNAMENT_CANCEL_MATCH, "send(S_2_C_TOURNAMENT_CANCEL_MATCH, u16(1))"));
    stage.run(0.3f);
    press(SaveFormation);
    EXPECT_FALSE(stage.shows("Your formation is saved for the league"));
    press("Find a match");
    EXPECT_FALSE(stage.shows("Stop looking"));
    arrives(on(C_2_S_TOURNAMENT_LOAD,
               "local secondsLeft = 30 "
               "send(S_2_C_TOURNAMENT_LOAD, u32(secondsLeft), u16(player.league.state), chars(18))") +
            "received(player.link, u32(C_2_S_TOURNAMENT_LOAD))");
    stage.run(0.2f);
    press("Find a match");
    expect({"No matches are made at this time"});
    arrives(findsMatchIn(99) + sends(S_2_C_TOURNAMENT_ENTER_MATCH, begins));
    stage.run(0.2f);
    press("Stop looking");
    EXPECT_TRUE(stage.hasSent<Packet_C2S_TournamentCancelMatch>() && stage.shows("Stop looking"));
}

TEST_F(CityBattleLeague, AStoppedSearchForAMatchStaysStoppedWhenTheDialogReopens) {
    open("NewCityBattle", findsMatchIn(99));
    stage.run(0.3f);
    press("Stop looking");
    press(Leave);
    ASSERT_FALSE(stage.shows("NewCityBattle"));
    open("NewCityBattle");
    stage.run(0.3f);
    expect({"Find a match"});
}

TEST_F(CityBattleLeague, ShowsTheTimeToTheNextMatchesAndTheEndOfTheSeason) {
    open("NewCityBattle", matchesFor(0));
    const struct {
        int day, hour, minute;  // the sixth is a Saturday
        const char* matches;    // the time until the next matches begin, or until they end
        int season;             // seconds until the season ends
    } cases[] = {{6, 5, 0, "420:00", 19 * 3600}, {6, 12, 1, "569:00", 12 * 3600 - 60},
                 {6, 21, 30, "00:00", 9000},     {6, 23, 0, "--:--", 3600},
                 {7, 11, 0, "60:00", 0},         {8, 0, 0, "720:00", 6 * 86400}};
    for (const auto& one : cases) {
        for (int frame = 0; frame < 70; ++frame) {
            setServerTime(one.day, one.hour, one.minute);
            stage.frame();
        }
        EXPECT_TRUE(stage.shows(one.matches) && stage.shows(CCDataUitls::getTimeDayStr(one.season))) << one.matches;
    }
}

TEST_F(CityBattleLeague, DraggingAPlacedGeneralAgainMovesHimInsteadOfCopyingHim) {
    // The level of this technology opens only some places of the formation.
    openMatch(
        "player.technologies[3] = 5 player.league.formation.generals = {{id = 2, place = 5, items = {}}}"
        "received(player.link, u32(C_2_S_FORMATION_INFO))");
    drag(card(0), slot(6));
    EXPECT_EQ(places(), "2@5 ") << "a closed place";
    drag(card(0), slot(2));
    EXPECT_EQ(places(), "1@2 2@5 ");
    drag(card(0), slot(4));
    EXPECT_EQ(places(), "2@5 1@4 ");
    drag(slot(5), card(0));
    drag(slot(8), slot(5));
    EXPECT_FALSE(stage.shows("UI/a/a211_9.png")) << "he has not learnt it";
    drag(card(0), slot(2), {25, 31});  // first moves up by 31 points, so it scrolls the list and drags no general
    EXPECT_EQ(places(), "2@5 1@4 ");
    press(CraneWings);
    EXPECT_EQ(places(), "2@1 1@3 ");
    press("Confirm");
    const auto sent = stage.lastSent<Packet_C2S_TournamentUpdateFormation>();
    EXPECT_EQ(sent.formationId, 2u);
    EXPECT_EQ(sent.generals[1].position, 3);
    EXPECT_EQ(sent.generals[2].generalId, 0u);
}

TEST_F(CityBattleLeague, EquipmentAboveTheNewGeneralsLevelIsRemovedOnlyAfterAConfirmation) {
    // The general carries a glaive for level 20 and a halberd for level 60.
    openMatch("player.league.formation.generals = {{id = 2, place = 5, items = {5001, 5003}}}");
    G::generalMap.at(1).level = 20;
    drag(card(0), slot(5));
    press("Cancel");
    EXPECT_EQ(places(), "2@5 ");
    drag(card(0), slot(5));
    press("OK");
    EXPECT_EQ(places(), "1@5 ");
    EXPECT_EQ(G::s_tournamentMyFormation.generals[0].items, (std::array<uint64_t, 9>{5001}));
}

TEST_F(CityBattleLeague, NoGeneralCanBeDraggedFromTheListIfTheOpponentsGeneralsAreHidden) {
    openMatch("player.league.matches = 2");    // in every third match, the opponent's generals are hidden
    expect({"UI/suiji001.png", "d1054.png"});  // the pictures of a hidden general
    drag(card(0), slot(2));
    drag(slot(4), slot(6));
    EXPECT_EQ(places(), "2@2 1@5 3@8 5@4 4@6 ");
}

TEST_F(CityBattleLeague, TheFormationDialogCanBeClosedIfTheBattleDoesNotStart) {
    openMatch(on(C_2_S_TOURNAMENT_UPDATE_FORMATION, "send(S_2_C_TOURNAMENT_UPDATE_FORMATION, u16(1))"));
    press("Confirm");
    EXPECT_TRUE(stage.shows("Confirm") && !stage.hasSent<Packet_C2S_TournamentReadyNotift>());
    const Packet_S2C_TournamentMyFormation invalid{77, {{.generalId = 9999, .position = 300}}};
    arrives(sends(S_2_C_TOURNAMENT_MY_FORMATION, invalid));
    // The countdown ends, but the server begins no battle.
    G::s_tournamentMatchNotify.countdown.start(2);
    stage.run(13);
    expect({"Battle in 1 s"});
    press(Close);
    EXPECT_FALSE(stage.shows("NewCityBattleFormation"));
}

TEST_F(CityBattleLeague, AReplayWithoutAnAddressIsNotLoadedFromTheHostOfThePreviousReplay) {
    open("NewCityBattle", "player.league.log[2] = nil");
    stage.run(0.3f);
    MyThread::REPORT_SEA_IP = "elsewhere";
    tap("View");
    ASSERT_TRUE(stage.until([&] { return stage.shows("CCPersonerBattleScene"); }));
    EXPECT_FALSE(stage.asked.back().url.starts_with("http://elsewhere"));
}

// The server of this test refuses a second search.
TEST_F(CityBattleLeague, ADoubleTapStartsOnlyOneSearchForAMatch) {
    arrives(Saved);
    open("NewCityBattle",
         "local isOn on(C_2_S_TOURNAMENT_ENTER_MATCH, function() "
         "send(S_2_C_TOURNAMENT_ENTER_MATCH, u8(isOn and 1 or 0), u32(0)) isOn = true end)");
    stage.run(0.3f);
    stage.hasFinger = true;
    stage.tapTwice(stage.placeOf("Find a match"));
    stage.tap(Leave);
    stage.run(1);
    EXPECT_TRUE(stage.shows("NewCityBattle") && stage.shows("Stop looking"));
}

TEST_F(CityBattleLeague, ASearchForAMatchCanBeStoppedEvenIfTheServerHasEndedIt) {
    arrives(Saved);
    open("NewCityBattle",
         "on(C_2_S_TOURNAMENT_CANCEL_MATCH, function() send(S_2_C_TOURNAMENT_CANCEL_MATCH, u16(1)) end)");
    stage.run(0.3f);
    press("Find a match");
    stage.server(endsSearch);
    press("Stop looking");
    stage.run(0.5f);
    expect({"Find a match"});
}

TEST_F(CityBattleLeague, ASearchForAMatchThatEndedWithTheConnectionIsNoLongerShown) {
    open("NewCityBattle", findsMatchIn(99));
    stage.run(0.3f);
    expect({"Stop looking"});
    Until::reached(EachLogin);
    CCDirector::shared().replaceScene(make<CCScene>());
    stage.run(1);
    open("NewCityBattle", endsSearch);
    stage.run(0.3f);
    expect({"Find a match"});
}

TEST_F(CityBattleLeague, TheFormationDialogStaysClosedIfTheBattleIsAlreadyOver) {
    arrives(Saved);
    open("NewCityBattle");
    stage.run(0.3f);
    press("Find a match");
    stage.run(7);  // the match is found, but its dialog is not open yet
    stage.server("player.league.due = now()");
    stage.run(2);
    ASSERT_TRUE(stage.until([&] { return stage.shows("CCPersonerBattleScene"); }));
    CCDirector::shared().popScene();
    stage.run(8);
    EXPECT_FALSE(stage.shows("NewCityBattleFormation"));
    expect({"1320", "Find a match"});
}

TEST_F(CityBattleLeague, ASearchForAMatchCanStartAsSoonAsTheMatchHoursBegin) {
    arrives(Saved);
    open("NewCityBattle", matchesFor(0));
    stage.run(0.3f);
    press("Find a match");
    expect({"No matches are made at this time"});
    stage.server(matchesFor(3600));
    press("Find a match");
    expect({"Stop looking"});
}
TEST_F(CityBattleLeague, TheTimeLeftToFindAMatchAppearsWhenTheMatchHoursBegin) {
    setServerTime(6, 11, 59, 50);
    open("NewCityBattle", matchesFor(0));
    stage.server(matchesFor(3630));
    setServerTime(6, 11, 59, 57);
    stage.run(6);
    EXPECT_TRUE(stage.shows("59:57") || stage.shows("59:58") || stage.shows("59:59"));
}

// The server's clock may be slightly behind the game's clock. Then the server starts the matches a little later.
TEST_F(CityBattleLeague, TheCountdownShowsZeroUntilTheServerOpensTheMatchHours) {
    open("NewCityBattle", matchesFor(0));
    setServerTime(6, 11, 59, 57);
    stage.run(6);
    expect({"00:00"});
    stage.server(matchesFor(3630));
    stage.run(3);
    EXPECT_TRUE(stage.shows("59:59") || stage.shows("59:58") || stage.shows("59:57"));
}

TEST_F(CityBattleLeague, ASearchForAMatchCanStartEvenIfTheFormationFailedToLoad) {
    arrives(Saved);
    open("NewCityBattle", "on(C_2_S_TOURNAMENT_MY_FORMATION, function() end)");
    stage.run(Timeout);
    stage.server(repliesWithEmptyFormation);
    press("Find a match");
    expect({"Stop looking"});
}

TEST_F(CityBattleLeague, ASearchForAMatchCanStartRightAfterTheFormationIsSaved) {
    open("NewCityBattle");
    stage.run(0.3f);
    stage.tap(SaveFormation);
    for (int frame = 0; frame < 60 && !stage.shows("Your formation is saved for the league"); ++frame) stage.frame();
    stage.tap("Find a match");
    stage.run(1);
    EXPECT_TRUE(stage.shows("Stop looking") && !stage.shows("Save a formation first"));
}

TEST_F(CityBattleLeague, NoSearchStartsIfTheMatchHoursEndedWhileThePlayerWasAway) {
    arrives(Saved);
    open("NewCityBattle");
    stage.run(0.3f);
    Clock::advance(9600);  // until 11:40
    press("Find a match");
    expect({"No matches are made at this time"});
}
TEST_F(CityBattleLeague, TheCountdownToTheBattleContinuesInTheBackground) {
    arrives(Saved + foundMatch);
    stage.run(20);  // the match is found long before the dialog opens
    open("NewCityBattle");
    stage.run(1.1f);
    const int before = countdown();
    EXPECT_LE(before, 42);
    Clock::advance(20);
    stage.run(1.1f);
    EXPECT_NEAR(countdown(), before - 21, 1);
}

TEST_F(CityBattleLeague, ADismissedGeneralIsRemovedFromTheSavedFormation) {
    openMatch("received(player.link, u32(C_2_S_DISMISSGENERAL) .. u32(3))");
    EXPECT_EQ(places(), "2@2 1@5 4@4 5@6 ");
    press("Confirm");
    expect({"Confirmed"});
}

TEST_F(CityBattleLeague, TheCountdownIsRightEvenIfTheMatchWasFoundInTheBackground) {
    open("NewCityBattle", Saved + findsMatchIn(5));
    for (int seconds = 0; seconds < 25; ++seconds) {  // the game draws no frames in this time
        Clock::advance(1);
        stage.answer();
    }
    stage.run(7);
    ASSERT_TRUE(stage.shows("NewCityBattleFormation"));
    EXPECT_NEAR(countdown(), std::stoi(stage.atServer("player.league.due - now()")), 2);
}

TEST_F(CityBattleLeague, TheOpponentIsShownEvenIfHisDetailsArriveLate) {
    open("NewCityBattle", Saved + "player.league.state, player.league.due, player.league.opponent = 2, now() + 99, 5");
    stage.run(5);
    ASSERT_TRUE(stage.shows("NewCityBattleFormation"));
    const Packet_S2C_TournamentMatchNotify match{
        .countdown = {40}, .key64 = 1, .name = "Lu Su", .level = 50, .country = 1, .fightForce = 900, .headId = 1};
    arrives(sends(S_2_C_TOURNAMENT_MATCH_NOTIFY, match));
    stage.run(12);
    EXPECT_TRUE(writes("Lu Su") && writes("Lv:50"));
    EXPECT_FALSE(stage.shows(Close)) << "the way out of a battle that is overdue";
}

TEST_F(CityBattleLeague, ATapReplaysTheTouchedBattleEvenIfANewOneIsAddedToTheList) {
    open("NewCityBattle", "player.league.log[2] = nil");
    stage.run(0.3f);
    chooseReport(G::s_tournamentLoadLog.logs[0].reportId);
    const std::string shown = std::exchange(G::reportId, "");
    const CCPoint link = Screen::find("View").middle;
    stage.touchDown(link);
    arrives(
        "table.insert(player.league.log, 1, { lord = 3, won = true, points = 1, merit = 1, time = now() })"
        "received(player.link, u32(C_2_S_TOURNAMENT_LOAD_LOG))");
    stage.run(0.3f);
    stage.touchUp(link);
    EXPECT_EQ(G::reportId, shown);
}

TEST_F(CityBattleLeague, TheFormationIsRequestedAgainIfTheReplyIsLost) {
    openMatch("on(C_2_S_TOURNAMENT_MY_FORMATION, function() end)");
    stage.server(repliesWithEmptyFormation);
    stage.run(Timeout + 1);
    drag(card(0), slot(2));
    EXPECT_EQ(places(), "1@2 ");
}

TEST_F(CityBattleLeague, TheFormationStaysAsConfirmedEvenIfThePlayerIsStillDraggingAGeneral) {
    openMatch(on(C_2_S_TOURNAMENT_UPDATE_FORMATION, "send(S_2_C_TOURNAMENT_STATE_NOTIFY, u32(0))"));
    const CCPoint confirm = stage.placeOf("Confirm");
    stage.touchDown(slot(2));
    stage.touchMove(slot(5));
    stage.touchDown(confirm, 1), stage.touchUp(confirm, 1);
    stage.touchUp(slot(8));
    EXPECT_EQ(places(), "3@2 1@5 2@8 4@4 5@6 ");
    arrives("send(S_2_C_TOURNAMENT_UPDATE_FORMATION, u16(0))");
    stage.run(0.3f);
    const auto sent = stage.lastSent<Packet_C2S_TournamentUpdateFormation>();
    EXPECT_EQ(sent.generals[0].generalId, G::s_tournamentMyFormation.generals[0].generalId) << places();
}

TEST_F(CityBattleLeague, TheOpenRankingShowsThePlayersWhenTheReplyArrives) {
    open("NewCityBattle");
    stage.run(0.3f);
    arrives("send(S_2_C_TOURNAMENT_LOAD_RANK_BEGIN)");
    press("Ranking");
    expect({"1 / 0"});
    arrives("received(player.link, u32(C_2_S_TOURNAMENT_LOAD_RANK))");
    stage.run(0.3f);
    expect({"1 / 5", "Qian Bo"});
}

TEST_F(CityBattleLeague, TheOpenRulesShowThePlayersNewRank) {
    open("NewCityBattle");
    stage.run(0.3f);
    press("Ranking");
    press(PreviousPage);  // there is none
    expect({"1 / 5", "Qian Bo", "[Yellow River]Sun Xiu", "9"});
    EXPECT_TRUE(writes("1475p") && writes("1290p"));
    for (int page = 0; page < 6; ++page) press(NextPage);
    expect({"5 / 5", "23"});
    press(CloseDialog);
    arrives(sends(S_2_C_TOURNAMENT_LOAD_RANK_END, Packet_S2C_TournamentLoadRankEnd{.ownRank = 0}));
    press(Rules);
    expect({"Your rank, 0, brings: "});
    arrives("received(player.link, u32(C_2_S_TOURNAMENT_LOAD))");
    stage.run(0.3f);
    EXPECT_TRUE(writes("Your rank, 9, brings: Silver1000 Gold20 "));
}

struct LeagueMessages : ServerTest {};

TEST_F(LeagueMessages, TheRankingIsSortedEvenIfItArrivesInParts) {
    // Sends players with the ranks `first`, `first` + 2, `first` + 4 and so on.
    const auto sendsRanks = [](int first, int count) {
        Packet_S2C_TournamentLoadRank part;
        for (int i = 0; i < count; ++i) part.players.push_back({.rank = int16_t(first + 2 * i)});
        return sends(S_2_C_TOURNAMENT_LOAD_RANK, part);
    };
    const Packet_S2C_TournamentLoadRankEnd end{.ownRank = 7, .ownFightForce = 900};
    arrives(sendsRanks(50, 1) + "send(S_2_C_TOURNAMENT_LOAD_RANK_BEGIN)" + sendsRanks(1, 12) + sendsRanks(2, 2) +
            sends(S_2_C_TOURNAMENT_LOAD_RANK_END, end));
    const auto& players = G::s_tournamentLoadRank.players;
    ASSERT_EQ(players.size(), 12u);  // at most ten from each part
    EXPECT_EQ(players[1].rank, 2);
    EXPECT_EQ(players.back().rank, 19);
    EXPECT_EQ(G::s_tournamentLoad.rank, 7);
}

TEST_F(LeagueMessages, TheLatestBattlesComeFirstEvenIfTheMessageIsTooShort) {
    arrives(R"(local function battle(time, lengthOfName)
                   return chars(58) .. i16(lengthOfName) .. ("x"):rep(36) .. chars(70) .. u32(time) .. chars(62)
               end
               send(S_2_C_TOURNAMENT_LOAD_LOG, u16(1), battle(900, 0))
               local announced = 4
               send(S_2_C_TOURNAMENT_LOAD_LOG, u16(announced), battle(100, 40), battle(2147483648, 1), battle(300, -1)))");
    const auto& logs = G::s_tournamentLoadLog.logs;
    ASSERT_EQ(logs.size(), 3u);
    EXPECT_EQ(logs[0].name.str(), "");
    EXPECT_EQ(logs[1].name.str(), std::string(36, 'x'));
    EXPECT_EQ(logs[2].name.str(), "x");
}

TEST_F(LeagueMessages, AFormationHasAtMostFiveGenerals) {
    arrives("local generals = 7 send(S_2_C_TOURNAMENT_MY_FORMATION, u32(1), u16(generals), chars(generals * 78))");
    EXPECT_EQ(G::s_tournamentMyFormation.generals.size(), 5u);
}

TEST_F(LeagueMessages, TheLastMessageOfTheLeagueIsMarkedAsArrived) {
    arrives("send(S_2_C_TOURNAMENT_LAST)");
    EXPECT_TRUE(G::s2c_msg[S_2_C_TOURNAMENT_LAST]);
}

}  // namespace
