#include "state/city_battle_league.h"

#include <cmath>
#include <cstdio>
#include <limits>

#include "config/game_str.h"
#include "engine/Clock.h"
#include "engine/Screen.h"
#include "net/messages/character.h"
#include "net/messages/generals.h"
#include "net/MyThread.h"
#include "net/send.h"
#include "net/Until.h"
#include "state/arena.h"
#include "state/battles.h"
#include "state/CCDataUitls.h"
#include "state/GlobelValue.h"
#include "support/lose.h"
#include "support/PlayerTest.h"

namespace {

using namespace Protocol;
namespace G = GlobelValue;

// In the league, the player searches for an opponent, arranges his generals, and fights one battle.
struct CityBattleLeague : VeteranTest {
    static constexpr const char *Leave = "d667.png", *Rules = "d668_1.png", *SaveFormation = "d904.png",
                                *Formations = "d900.png";

    void openLeague(const std::string& before = "") {
        open("NewCityBattle", before);
        stage.run(0.3f);
    }

    // The player saves his formation for the league. Without one, he can't search for an opponent.
    const std::string savesFormation = "asks(C_2_S_TOURNAMENT_SAVE_FORMATION, u32(1)) ";
    // The server is looking for an opponent, and finds one after this number of seconds.
    static std::string findsMatchIn(int seconds) {
        return "player.league.state, player.league.due = 1, now() + " + to_str(seconds) + " ";
    }
    // The player is already searching for a match, and finds none during the test.
    const std::string isSearching = findsMatchIn(99);
    const std::string endsSearch = "player.league.state = 0";
    // From now on, the server says that it stops matching players after this number of seconds.
    static std::string matchesFor(int seconds) {
        return on(C_2_S_TOURNAMENT_LOAD,
                  sends(S_2_C_TOURNAMENT_LOAD, Packet_S2C_TournamentLoad{.secondsLeft = {seconds}}));
    }
    // With this argument of `matchesFor`, the dialog shows an hour, because searches end half a minute earlier.
    static constexpr int ShownAsAnHour = 3600 + 30;
    static constexpr int Saturday = 6, Sunday = 7, Monday = 8;  // in January 2024
    static void setServerTime(int day, int hour, int minute, int second = 0) {
        G::s_athleticsFixServerTimeDelta =
            int32_t(CCDataUitls::getTimeStampByDay(124, 0, day, hour, minute, second) - Arrived::now());
    }
    ~CityBattleLeague() override { G::s_athleticsFixServerTimeDelta = 0; }

    // Use this instead of `expect` for texts whose boxes are so wide that their middle lies outside the screen.
    bool isWritten(const std::string& text) { return std::ranges::count(stage.texts(), text) > 0; }
    // Waits until the game shows the battle, and closes it.
    void watchBattle() {
        ASSERT_TRUE(stage.until([&] { return stage.shows("CCPersonerBattleScene"); }));
        CCDirector::shared().popScene();
        stage.run(2);
    }
};

TEST_F(CityBattleLeague, ThePlayersClassDependsOnHisPoints) {
    openLeague("player.league.points = 1290");
    expect({"Soldier", "1290"});
    expect({"2000"});  // the next class begins here
}

TEST_F(CityBattleLeague, ShowsTheRewardsForThePlayersClassAndRank) {
    openLeague("player.league.points = 1290");
    EXPECT_TRUE(isWritten("1500"));                     // silver for a soldier
    EXPECT_TRUE(isWritten("1000") && isWritten("20"));  // silver and gold for rank 9
}

TEST_F(CityBattleLeague, TheMeritOfASeasonIsLimited) {
    openLeague("player.league.gained = 700");
    expect({"700/320000"});  // 2000 for each of the player's 160 levels above 40
}

TEST_F(CityBattleLeague, TheLatestBattlesShowHowLongAgoTheyTookPlace) {
    openLeague(
        "local newer, older = unpack(player.league.log) "
        "newer.time, older.time = now() - 2 * 3600, now() - 25 * 3600");
    expect({"2h ago", "1d ago"});
}

TEST_F(CityBattleLeague, TheLatestBattlesShowTheOpponentAndWhatTheBattleBrought) {
    openLeague();  // the latest battle brought 30 points and 200 merit
    const std::string name = stage.atServer("lords[player.league.log[1].lord].name"),
                      server = stage.atServer("realms[lords[player.league.log[1].lord].realm].tag");
    EXPECT_TRUE(isWritten("[" + server + "]" + name + "\nwas beaten\n30 pt,200 merit"));
}

TEST_F(CityBattleLeague, ASearchForAMatchNeedsASavedFormation) {
    openLeague();
    tap("Find a match");
    expect({"Save a formation first"});
    tap(SaveFormation);
    expect({"Your formation is saved for the league"});
    tap("Find a match");
    expect({"Stop looking"});
}

TEST_F(CityBattleLeague, TheDialogCannotBeLeftDuringASearchForAMatch) {
    openLeague(isSearching);
    tap(Leave);
    expect({"Not while a match is being found", "NewCityBattle"});
}

TEST_F(CityBattleLeague, NoReplayStartsDuringASearchForAMatch) {
    openLeague(isSearching);
    tap("View");  // would replay an earlier battle
    expect({"No replays while a match is being found"});
}

TEST_F(CityBattleLeague, TheFormationDialogShowsTheOpponentAsSoonAsAMatchIsFound) {
    openLeague(savesFormation);
    tap("Find a match");
    stage.run(10.5f);  // four seconds until a match is found, and six for the animation
    expect({"NewCityBattleFormation"});
    EXPECT_TRUE(isWritten(stage.atServer("lords[player.league.opponent].name")));
}

TEST_F(CityBattleLeague, AWonMatchBringsPointsAndMerit) {
    const uint32_t merit = G::charInfo.merit;
    arrives(savesFormation + findsMatchIn(0) + "player.league.points = 1290 player.league.log = {}");
    stage.run(1.1f);  // until the server has found the match
    openLeague();
    tap("Confirm");  // the formation, which starts the battle
    watchBattle();
    EXPECT_EQ(G::charInfo.merit, merit + 200);            // a victory brings 200 merit and 30 points
    expect({"1320", "200/320000"});                       // the points, and the merit of this season with its limit
    EXPECT_EQ(G::s_tournamentLoadLog.logs.size(), 1u);    // the list of the latest battles
    EXPECT_FALSE(stage.shows("NewCityBattleFormation"));  // has closed with the battle
}

// Checks the sample server, on which other tests rely.
TEST_F(CityBattleLeague, TheRewardOfASeasonArrivesInOneLetter) {
    arrives("player.league.seasonEnd = now() + 1 player.league.gained = 700 letters = #player.mails");
    stage.run(121);  // the server looks for the end of the season each minute, so this is long enough for two letters
    EXPECT_EQ(stage.atServer("#player.mails - letters"), "1");
    EXPECT_EQ(stage.atServer("player.mails[1].goods['1']"), "2500");  // silver: 1500 for a soldier, and 1000 for rank 9
    EXPECT_EQ(stage.atServer("player.league.gained"), "0");           // the merit gained in the new season
}

TEST_F(CityBattleLeague, TheOpenDialogResetsTheGainedMeritWhenANewSeasonBegins) {
    tm endOfSaturday = CCDataUitls::localDate(Clock::now());
    endOfSaturday.tm_mday += 6 - endOfSaturday.tm_wday;
    endOfSaturday.tm_hour = 23, endOfSaturday.tm_min = 59, endOfSaturday.tm_sec = 50;
    Clock::set(double(mktime(&endOfSaturday)));
    openLeague("player.league.gained = 700");
    expect({"700/320000"});  // the gained merit, and the limit for a season
    stage.run(20);           // into Sunday
    expect({"0/320000"});
}

TEST_F(CityBattleLeague, AFormationCanBeSavedBeforeTheServerHasConfirmedItsUse) {
    const char* const craneWings = "UI/a/a211_2.png";  // the second formation
    openLeague("player.formations[2].places[5] = 1");
    tap(Formations);
    tap(craneWings);
    stage.moveServer(0.5);
    stage.tap("Use");
    stage.tap(CloseDialog);
    stage.run(0.1f);
    tap(SaveFormation);
    expect({"Your formation is saved for the league"});
    EXPECT_EQ(stage.atServer("player.league.formation.id"), "2");
}

TEST_F(CityBattleLeague, ARefusedFormationShowsNoSuccessMessage) {
    const Packet_S2C_TournamentSaveFormation refusal{.result = 1};
    openLeague(on(C_2_S_TOURNAMENT_SAVE_FORMATION, sends(S_2_C_TOURNAMENT_SAVE_FORMATION, refusal)));
    tap(SaveFormation);
    EXPECT_TRUE(stage.hasSent<Packet_C2S_TournamentSaveFormation>());
    EXPECT_FALSE(stage.shows("Your formation is saved for the league"));
}

TEST_F(CityBattleLeague, ARefusedSearchForAMatchIsNotShownAsRunning) {
    const Packet_S2C_TournamentEnterMatch refusal{.result = 1};
    openLeague(savesFormation + on(C_2_S_TOURNAMENT_ENTER_MATCH, sends(S_2_C_TOURNAMENT_ENTER_MATCH, refusal)));
    tap("Find a match");
    EXPECT_TRUE(stage.hasSent<Packet_C2S_TournamentEnterMatch>());
    EXPECT_FALSE(stage.shows("Stop looking"));
}

TEST_F(CityBattleLeague, ASearchForAMatchContinuesIfTheServerRefusesToStopIt) {
    const PackeT_S2C_TournamentCancelMatch refusal{.result = 1};
    openLeague(isSearching + on(C_2_S_TOURNAMENT_CANCEL_MATCH, sends(S_2_C_TOURNAMENT_CANCEL_MATCH, refusal)));
    tap("Stop looking");
    EXPECT_TRUE(stage.hasSent<Packet_C2S_TournamentCancelMatch>());
    expect({"Stop looking"});
}

TEST_F(CityBattleLeague, ASearchForAMatchCanBeStoppedEvenIfTheServerHasEndedIt) {
    const PackeT_S2C_TournamentCancelMatch refusal{.result = 1};
    openLeague(isSearching + on(C_2_S_TOURNAMENT_CANCEL_MATCH, sends(S_2_C_TOURNAMENT_CANCEL_MATCH, refusal)));
    stage.server(endsSearch);
    tap("Stop looking");
    expect({"Find a match"});
}

TEST_F(CityBattleLeague, AStoppedSearchForAMatchStaysStoppedWhenTheDialogReopens) {
    openLeague(isSearching);
    tap("Stop looking");
    tap(Leave);
    ASSERT_FALSE(stage.shows("NewCityBattle"));
    openLeague();
    expect({"Find a match"});
}

TEST_F(CityBattleLeague, ASearchForAMatchThatEndedWithTheConnectionIsNoLongerShown) {
    openLeague(isSearching);
    expect({"Stop looking"});
    Until::reached(EachLogin);  // the connection was lost, and the game logs in again
    closeScreens();
    openLeague(endsSearch);
    expect({"Find a match"});
}

TEST_F(CityBattleLeague, ADoubleTapDoesNotStopTheSearchForAMatchAgain) {
    openLeague(savesFormation);
    const CCPoint button = stage.placeOf("Find a match");
    stage.tap(button);
    stage.run(0.4f);
    expect({"Stop looking"});  // the new text of this button
    stage.tap(button);
    stage.run(1);
    expect({"Stop looking"});
}

// On each day, the league begins to match players at noon and at half past nine in the evening. The season ends when
// Sunday begins.
TEST_F(CityBattleLeague, ShowsTheTimeToTheNextMatchesAndTheEndOfTheSeason) {
    open("NewCityBattle", matchesFor(0));
    const struct {
        int day, hour, minute;
        const char* matches;  // minutes and seconds until the next matches of this day begin
        int season;           // seconds until the season ends, or 0 on Sundays
    } cases[] = {{Saturday, 5, 0, "420:00", 19 * 3600}, {Saturday, 12, 1, "569:00", 12 * 3600 - 60},
                 {Saturday, 21, 30, "00:00", 9000},     {Saturday, 23, 0, "--:--", 3600},
                 {Sunday, 11, 0, "60:00", 0},           {Monday, 0, 0, "720:00", 6 * 86400}};
    for (const auto& one : cases) {
        // Stops the server's clock until the dialog has updated its texts, which takes a second.
        for (int frame = 0; frame < 70; ++frame) {
            setServerTime(one.day, one.hour, one.minute);
            stage.frame();
        }
        EXPECT_TRUE(stage.shows(one.matches) &&
                    std::ranges::count(stage.texts(), CCDataUitls::getTimeDayStr(one.season)) == 2)
            << one.matches;
    }
}

TEST_F(CityBattleLeague, NoSearchForAMatchCanStartInTheLastHalfMinuteOfTheMatchHours) {
    openLeague(savesFormation + matchesFor(30));
    tap("Find a match");
    expect({"No matches are made at this time"});
}
TEST_F(CityBattleLeague, NoSearchStartsIfTheMatchHoursEndedWhileThePlayerWasAway) {
    openLeague(savesFormation + matchesFor(3600));
    stage.server(matchesFor(0));
    Clock::advance(3600);
    tap("Find a match");
    expect({"No matches are made at this time"});
}
TEST_F(CityBattleLeague, ASearchForAMatchCanStartAsSoonAsTheMatchHoursBegin) {
    openLeague(savesFormation + matchesFor(0));
    tap("Find a match");
    expect({"No matches are made at this time"});
    stage.run(0.5f);  // so that the next tap doesn't count as part of a double tap
    stage.server(matchesFor(3600));
    tap("Find a match");
    expect({"Stop looking"});
}

// The match hours begin at noon.
TEST_F(CityBattleLeague, TheTimeLeftToFindAMatchAppearsWhenTheMatchHoursBegin) {
    // Must already be Saturday when the dialog opens. Otherwise the new day would make it load its data again.
    setServerTime(Saturday, 11, 59, 50);
    open("NewCityBattle", matchesFor(0));
    stage.server(matchesFor(ShownAsAnHour));
    setServerTime(Saturday, 11, 59, 57);
    stage.run(6);
    EXPECT_TRUE(stage.mentions("59:5"));  // a few seconds less than an hour
}
// The server's clock may be slightly behind the game's clock. Then the server starts the matches a little later.
TEST_F(CityBattleLeague, TheCountdownShowsZeroUntilTheServerOpensTheMatchHours) {
    open("NewCityBattle", matchesFor(0));
    setServerTime(Saturday, 11, 59, 57);
    stage.run(6);
    expect({"00:00"});
    stage.server(matchesFor(ShownAsAnHour));
    stage.run(3);
    EXPECT_TRUE(stage.mentions("59:5"));  // a few seconds less than an hour
}

TEST_F(CityBattleLeague, ASearchForAMatchCanStartEvenIfTheFormationFailedToLoad) {
    loseReply(stage, S_2_C_TOURNAMENT_MY_FORMATION);
    openLeague(savesFormation);
    stage.run(Timeout);
    tap("Find a match");  // first requests the formation again
    expect({"Stop looking"});
}

TEST_F(CityBattleLeague, ASearchForAMatchCanStartRightAfterTheFormationIsSaved) {
    openLeague();
    stage.tap(SaveFormation);
    stage.until([this] { return stage.shows("Your formation is saved for the league"); });
    stage.tap("Find a match");
    stage.run(1);
    expect({"Stop looking"});
    EXPECT_FALSE(stage.shows("Save a formation first"));
}

TEST_F(CityBattleLeague, TheFormationDialogStaysClosedIfTheBattleIsAlreadyOver) {
    openLeague(savesFormation);
    tap("Find a match");
    stage.run(7);                               // the match is found, but the formation dialog is not open yet
    stage.server("player.league.due = now()");  // the battle takes place now
    stage.run(2);
    watchBattle();
    stage.run(6);  // until the animation has ended, after which the formation dialog would open
    EXPECT_FALSE(stage.shows("NewCityBattleFormation"));
    expect({"Find a match"});
}

TEST_F(CityBattleLeague, AReplayWithoutAnAddressIsNotLoadedFromTheHostOfThePreviousReplay) {
    openLeague("player.league.log[2] = nil");  // leaves one battle, which has no address
    MyThread::REPORT_SEA_IP = "elsewhere";     // as after a replay from another host
    tap("View");
    ASSERT_TRUE(stage.until([&] { return stage.shows("CCPersonerBattleScene"); }));
    EXPECT_FALSE(stage.asked.back().url.starts_with("http://elsewhere"));
}

TEST_F(CityBattleLeague, ATapReplaysTheTouchedBattleEvenIfANewOneIsAddedToTheList) {
    openLeague("player.league.log[2] = nil");  // leaves one battle, with one "View" button
    const std::string touched = CCDataUitls::convertReportIdToStr(G::s_tournamentLoadLog.logs[0].reportId);
    const CCPoint link = Stage::find("View").middle;
    stage.touchDown(link);
    arrives(
        "table.insert(player.league.log, 1, { lord = 3, won = true, points = 1, merit = 1, time = now() })"
        "asks(C_2_S_TOURNAMENT_LOAD_LOG)");
    stage.run(0.3f);
    stage.touchUp(link);
    EXPECT_EQ(G::reportId, touched);  // the battle that is replayed
}

// After a match has been found, the player arranges his generals on nine places: 1 to 3 are in the first row, and 7 to
// 9 in the last.
struct LeagueFormation : CityBattleLeague {
    static constexpr const char* CraneWings = "UI/a/a211_2.png";  // the second formation

    // Opens the formation for a match that has been found. Normally the generals are on their `UsualPlaces`.
    void openFormation(const std::string& before = "") {
        arrives(savesFormation + before + " " + findsMatchIn(0));
        stage.run(1.1f);  // until the server has found the match
        std::ranges::sort(G::generalList, {}, &SGeneralInfo::generalId);
        open("NewCityBattle");
        stage.run(0.5f);
        ASSERT_TRUE(stage.shows("NewCityBattleFormation"));
    }
    // Returns a script that sets the level of the technology of the player's formation.
    static std::string setsWildGeese(int level) {
        return "local wildGeese = 3 player.technologies[wildGeese] = " + to_str(level) + " asks(C_2_S_FORMATION_INFO) ";
    }
    const std::string OnlyGeneral2OnPlace5 = "player.league.formation.generals = {{id = 2, place = 5, items = {}}} ";

    static CCPoint slot(int place) {
        return {float(270 + 90 * ((place - 1) % 3)), float(365 - 85 * ((place - 1) / 3))};
    }
    // In the list of generals at the left. The first one is general 1.
    static constexpr CCPoint General1{100, 410};
    // The finger first moves by `first`. This decides whether it drags a general or scrolls the list.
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
    // Returns the picture of the general that the dialog shows on a place, or "".
    static std::string figureOn(int place) {
        for (const Screen::Item& item : Screen::items()) {
            const CCPoint distance = Stage::toPoints(item.middle) - slot(place);
            const std::string picture = item.node->pictureName();
            if (item.visible && std::hypot(distance.x, distance.y) < 10 && picture.starts_with("Image/"))
                return picture;
        }
        return "";
    }
    static constexpr const char* UsualPlaces = "2@2 1@5 3@8 4@4 5@6 ";
    // Returns the seconds until the battle that the dialog shows, or -1.
    int countdown() {
        int seconds = -1;
        for (const std::string& text : stage.texts()) std::sscanf(text.c_str(), "Battle in %d s", &seconds);
        return seconds;
    }
};

TEST_F(LeagueFormation, ADraggedGeneralChangesPlacesWithAnother) {
    openFormation();
    EXPECT_EQ(places(), UsualPlaces);
    const std::string general2 = figureOn(2), general3 = figureOn(8);
    EXPECT_NE(general2, general3);
    drag(slot(2), slot(8));
    EXPECT_EQ(places(), "3@2 1@5 2@8 4@4 5@6 ");
    EXPECT_EQ(figureOn(2), general3);
    EXPECT_EQ(figureOn(8), general2);
    tap("Confirm");
    EXPECT_EQ(stage.lastSent<Packet_C2S_TournamentUpdateFormation>().generals[0].generalId, 3u);
}

TEST_F(LeagueFormation, CannotBeChangedAfterThePlayerHasConfirmedIt) {
    openFormation();
    tap("Confirm");
    expect({"Confirmed"});
    drag(slot(2), slot(8));
    tap(CraneWings);
    EXPECT_EQ(places(), UsualPlaces);
}

TEST_F(LeagueFormation, ConfirmingItTellsTheOpponentThatThePlayerIsReady) {
    openFormation();
    tap("Confirm");
    EXPECT_TRUE(stage.hasSent<Packet_C2S_TournamentReadyNotift>());
}

TEST_F(LeagueFormation, ShowsWhenTheOpponentIsReady) {
    openFormation();
    EXPECT_FALSE(isWritten("He is ready"));
    arrives("send(S_2_C_TOURNAMENT_READY_NOTIFY)");
    stage.run(0.2f);
    EXPECT_TRUE(isWritten("He is ready"));
}

TEST_F(LeagueFormation, StaysAsConfirmedEvenIfThePlayerIsStillDraggingAGeneral) {
    openFormation("unanswered(C_2_S_TOURNAMENT_UPDATE_FORMATION)");
    const CCPoint confirm = stage.placeOf("Confirm");
    stage.touchDown(slot(2));
    stage.touchMove(slot(5));
    stage.touchDown(confirm, 1), stage.touchUp(confirm, 1);  // with a second finger
    stage.touchUp(slot(8));
    EXPECT_EQ(places(), "3@2 1@5 2@8 4@4 5@6 ");
    const Packt_S2C_TournamentUpdateFormation accepted{.result = 0};
    arrives(sends(S_2_C_TOURNAMENT_UPDATE_FORMATION, accepted));
    stage.run(0.3f);
    EXPECT_EQ(places(), UsualPlaces);  // the formation that he has confirmed
}

TEST_F(LeagueFormation, CanBeConfirmedAgainIfTheServerRefusesIt) {
    const Packt_S2C_TournamentUpdateFormation refusal{.result = 1};
    openFormation(on(C_2_S_TOURNAMENT_UPDATE_FORMATION, sends(S_2_C_TOURNAMENT_UPDATE_FORMATION, refusal)));
    tap("Confirm");
    expect({"Confirm"});                                              // otherwise the button would say "Confirmed"
    EXPECT_FALSE(stage.hasSent<Packet_C2S_TournamentReadyNotift>());  // would report that the player is ready
}

TEST_F(LeagueFormation, DraggingAPlacedGeneralAgainMovesHimInsteadOfCopyingHim) {
    openFormation(OnlyGeneral2OnPlace5);
    drag(General1, slot(2));
    EXPECT_EQ(places(), "1@2 2@5 ");
    drag(General1, slot(4));
    EXPECT_EQ(places(), "2@5 1@4 ");
}

TEST_F(LeagueFormation, AGeneralStaysOnHisPlaceIfHeIsDraggedToTheList) {
    openFormation(OnlyGeneral2OnPlace5);
    drag(slot(5), General1);
    EXPECT_EQ(places(), "2@5 ");
}

TEST_F(LeagueFormation, AnEmptyPlaceCannotBeDragged) {
    openFormation(OnlyGeneral2OnPlace5);
    drag(slot(8), slot(5));
    EXPECT_EQ(places(), "2@5 ");
}

TEST_F(LeagueFormation, ScrollingTheListDragsNoGeneral) {
    openFormation(OnlyGeneral2OnPlace5);
    const CCPoint mostlyUp{25, 31};
    drag(General1, slot(2), mostlyUp);
    EXPECT_EQ(places(), "2@5 ");
}

TEST_F(LeagueFormation, APlaceThatIsNotOpenYetTakesNoGeneral) {
    // Place 6 of this formation opens when its technology reaches level 10.
    openFormation(OnlyGeneral2OnPlace5 + setsWildGeese(9));
    drag(General1, slot(6));
    EXPECT_EQ(places(), "2@5 ");
}

TEST_F(LeagueFormation, ShowsTheEffectOfItsTechnology) {
    openFormation(setsWildGeese(10));
    expect({"Wild geese", "0.250"});  // 0.05, and 0.02 for each of its 10 levels
}

TEST_F(LeagueFormation, OnlyFormationsThatThePlayerHasLearntAreOffered) {
    const char* const notLearnt = "UI/a/a211_9.png";  // the ninth formation
    openFormation();
    expect({CraneWings});
    EXPECT_FALSE(stage.shows(notLearnt));
}

TEST_F(LeagueFormation, AnotherFormationPutsTheGeneralsOnItsOwnPlaces) {
    openFormation(
        "player.league.formation.generals = {{id = 2, place = 5, items = {}}, {id = 1, place = 4, items = {}}}");
    tap(CraneWings);
    EXPECT_EQ(places(), "2@1 1@3 ");  // the first two places of this formation
    EXPECT_NE(figureOn(1), "");
    EXPECT_EQ(figureOn(5), "");  // where general 2 stood before
    tap("Confirm");
    const auto sent = stage.lastSent<Packet_C2S_TournamentUpdateFormation>();
    EXPECT_EQ(sent.formationId, 2u);  // the crane wings
    EXPECT_EQ(sent.generals[1].position, 3);
    EXPECT_EQ(sent.generals[2].generalId, 0u);  // there are only two generals
}

TEST_F(LeagueFormation, EquipmentAboveTheNewGeneralsLevelIsRemovedOnlyAfterAConfirmation) {
    constexpr uint64_t glaive = 5001;  // for generals of level 20
    openFormation(
        "local glaive, halberdForLevel60 = 5001, 5003 "
        "player.league.formation.generals = {{id = 2, place = 5, items = {glaive, halberdForLevel60}}}");
    G::generalMap.at(1).level = 20;
    drag(General1, slot(5));
    tap("Cancel");
    EXPECT_EQ(places(), "2@5 ");
    drag(General1, slot(5));
    tap("OK");
    EXPECT_EQ(places(), "1@5 ");
    EXPECT_EQ(G::s_tournamentMyFormation.generals[0].items, (std::array<uint64_t, 9>{glaive}));
}

TEST_F(LeagueFormation, NoGeneralCanBeDraggedFromTheListIfTheOpponentsGeneralsAreHidden) {
    openFormation("player.league.matches = 2");  // in every third match, the opponent's generals are hidden
    expect({"UI/suiji001.png", "d1054.png"});    // a hidden general, and the sign for such a match
    drag(General1, slot(2));
    EXPECT_EQ(places(), UsualPlaces);
    drag(slot(4), slot(6));
    EXPECT_EQ(places(), "2@2 1@5 3@8 5@4 4@6 ");  // those in the formation can still change places
}

TEST_F(LeagueFormation, ADismissedGeneralIsMissing) {
    openFormation("local general = 3 asks(C_2_S_DISMISSGENERAL, u32(general))");
    EXPECT_EQ(places(), "2@2 1@5 4@4 5@6 ");
    tap("Confirm");
    expect({"Confirmed"});  // four generals are enough
}

TEST_F(LeagueFormation, AnInvalidFormationFromTheServerLeavesTheDialogOpen) {
    openFormation();
    const Packet_S2C_TournamentMyFormation invalid{.formationId = 77,
                                                   .generals = {{.generalId = 9999, .position = 300}}};
    arrives(sends(S_2_C_TOURNAMENT_MY_FORMATION, invalid));
    stage.run(0.3f);
    expect({"Confirm"});
}

TEST_F(LeagueFormation, IsRequestedAgainIfTheServerDoesNotReply) {
    openFormation("unanswered(C_2_S_TOURNAMENT_MY_FORMATION)");
    const Packet_S2C_TournamentMyFormation empty{.formationId = 1};
    stage.server(on(C_2_S_TOURNAMENT_MY_FORMATION, sends(S_2_C_TOURNAMENT_MY_FORMATION, empty)));
    stage.run(Timeout);
    drag(General1, slot(2));  // the places are closed until the formation has arrived
    EXPECT_EQ(places(), "1@2 ");
}

TEST_F(LeagueFormation, CanBeClosedIfTheBattleDoesNotStart) {
    openFormation();
    G::s_tournamentMatchNotify.countdown.start(2);
    stage.run(13);
    expect({"Battle in 1 s"});  // the countdown stays there, although the battle is ten seconds overdue
    tap(ClosePanel);
    EXPECT_FALSE(stage.shows("NewCityBattleFormation"));
}

TEST_F(LeagueFormation, TheCountdownBeginsWhenTheMatchIsFoundNotWhenTheDialogOpens) {
    arrives(savesFormation + findsMatchIn(0));
    stage.run(20);
    open("NewCityBattle");
    stage.run(1.1f);
    EXPECT_NEAR(countdown(), 60 - 20, 2);  // a battle begins a minute after the match is found
}

TEST_F(LeagueFormation, TheCountdownToTheBattleContinuesInTheBackground) {
    openFormation();
    const int before = countdown();
    Clock::advance(20);  // the game is in the background, and draws no frames
    stage.run(1.1f);     // until the dialog has updated the countdown
    EXPECT_NEAR(countdown(), before - 21, 1);
}

TEST_F(LeagueFormation, TheCountdownIsRightEvenIfTheMatchWasFoundInTheBackground) {
    open("NewCityBattle", savesFormation + findsMatchIn(5));
    for (int seconds = 0; seconds < 25; ++seconds) {  // the game draws no frames in this time
        Clock::advance(1);
        stage.answer();
    }
    stage.run(7);  // until the animation has ended
    ASSERT_TRUE(stage.shows("NewCityBattleFormation"));
    EXPECT_NEAR(countdown(), std::stoi(stage.atServer("player.league.due - now()")), 2);
}

TEST_F(LeagueFormation, ShowsTheOpponentEvenIfHisDetailsArriveLate) {
    // A match has been found, but the server doesn't send the opponent's details yet.
    open("NewCityBattle",
         savesFormation +
             "local matched, lord = 2, 5 "
             "player.league.state, player.league.due, player.league.opponent = matched, now() + 99, lord");
    stage.run(5);
    ASSERT_TRUE(stage.shows("NewCityBattleFormation"));
    const Packet_S2C_TournamentMatchNotify match{.countdown = {40}, .name = "Lu Su", .level = 50, .fightForce = 4321};
    arrives(sends(S_2_C_TOURNAMENT_MATCH_NOTIFY, match));
    stage.run(12);
    EXPECT_TRUE(isWritten("Lu Su"));
    EXPECT_TRUE(isWritten("Lv:50"));
    EXPECT_TRUE(isWritten("4321"));
    // The countdown has arrived, too. Without it, the battle would seem overdue, and the dialog could be closed after
    // ten seconds.
    EXPECT_FALSE(stage.shows(ClosePanel));
}

struct LeagueRanking : CityBattleLeague {
    // The server sends the ranking in several messages: its begin, parts with some of the players, and its end.
    const std::string beginsRanking = "send(S_2_C_TOURNAMENT_LOAD_RANK_BEGIN) ";
    const std::string endsRanking = sends(S_2_C_TOURNAMENT_LOAD_RANK_END, Packet_S2C_TournamentLoadRankEnd{});
    // Sends a part with the players of these ranks.
    static std::string sendsRanks(std::initializer_list<int16_t> ranks) {
        Packet_S2C_TournamentLoadRank part;
        for (const int16_t rank : ranks) part.players.push_back({.rank = rank});
        return sends(S_2_C_TOURNAMENT_LOAD_RANK, part) + " ";
    }
    // The ranks of all players that the game knows
    static std::vector<int> ranks() {
        std::vector<int> all;
        for (const TournamentPlayer& player : G::s_tournamentLoadRank.players) all.push_back(player.rank);
        return all;
    }
};

TEST_F(LeagueRanking, ShowsTheBestPlayersAndThePlayerHimself) {
    openLeague("player.league.points = 1290");
    tap("Ranking");
    expect({"Qian Bo", "[Yellow River]Sun Xiu"});  // the second comes from another server
    EXPECT_TRUE(isWritten("1475p"));               // the points of the first
    expect({"9", "veteran"});                      // the player's rank
    EXPECT_TRUE(isWritten("1290p"));
}

TEST_F(CityBattleLeague, TheRankingAndTheRulesCanBeClosed) {
    openLeague();
    tap("Ranking");
    tap(CloseDialog);
    EXPECT_FALSE(stage.shows("NewCityBattleRank"));
    tap(Rules);
    tap(ClosePanel);
    EXPECT_FALSE(stage.shows("NewCityBattleHelp"));
}

TEST_F(LeagueRanking, EndsAtTheLastPage) {
    openLeague();
    tap("Ranking");
    tap(PreviousPage);
    expect({"1 / 5"});
    for (int page = 1; page <= 6; ++page) tap(NextPage);
    expect({"5 / 5", "23"});  // the last player has this rank
}

TEST_F(LeagueRanking, ShowsThePlayersWhenTheReplyArrives) {
    openLeague();
    arrives("send(S_2_C_TOURNAMENT_LOAD_RANK_BEGIN)");  // the game forgets the old ranking
    tap("Ranking");
    expect({"1 / 0"});  // page 1, but there are no pages yet
    arrives("asks(C_2_S_TOURNAMENT_LOAD_RANK)");
    stage.run(0.3f);
    expect({"1 / 5", "Qian Bo"});
}

TEST_F(LeagueRanking, TheOpenRulesShowThePlayersNewRank) {
    openLeague();
    arrives(sends(S_2_C_TOURNAMENT_LOAD_RANK_END, Packet_S2C_TournamentLoadRankEnd{.ownRank = 0}));
    tap(Rules);
    expect({"Your rank, 0, brings: "});
    send(Packet_C2S_TournamentLoad{});  // the server replies with the player's new rank, 9
    stage.settle();
    expect({"Your rank, 9, brings: Silver1000 Gold20 "});
}

TEST_F(LeagueRanking, IsSortedEvenIfItArrivesInParts) {
    arrives(beginsRanking + sendsRanks({1, 3, 5}) + sendsRanks({2, 4}) + endsRanking);
    EXPECT_EQ(ranks(), (std::vector{1, 2, 3, 4, 5}));
}
TEST_F(LeagueRanking, ANewRankingReplacesTheOldOne) {
    arrives(beginsRanking + sendsRanks({50}) + endsRanking);
    arrives(beginsRanking + sendsRanks({1, 2}) + endsRanking);
    EXPECT_EQ(ranks(), (std::vector{1, 2}));
}
// The server sends at most ten players in a message. The game ignores further ones.
TEST_F(LeagueRanking, TheEleventhPlayerInAMessageIsIgnored) {
    arrives(beginsRanking + sendsRanks({1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11}) + endsRanking);
    EXPECT_EQ(ranks(), (std::vector{1, 2, 3, 4, 5, 6, 7, 8, 9, 10}));
}

struct LeagueMessages : ServerTest {};

TEST_F(LeagueMessages, TheLatestBattlesComeFirstEvenIfATimeIsInvalid) {
    constexpr int32_t invalid = std::numeric_limits<int32_t>::min();
    const Packet_S2C_TournamentLoadLog battles{{{.battleTime = 100}, {.battleTime = invalid}, {.battleTime = 300}}};
    arrives(sends(S_2_C_TOURNAMENT_LOAD_LOG, battles));
    const auto& logs = G::s_tournamentLoadLog.logs;
    ASSERT_EQ(logs.size(), 3u);
    EXPECT_EQ(logs[0].battleTime, 300);
    EXPECT_EQ(logs[1].battleTime, 100);
}

TEST_F(LeagueMessages, ANameWithAnInvalidLengthIsCutOrEmpty) {
    const std::string longest(36, 'x');  // fills the field
    TournamentLog tooLong{.name = longest}, negative = tooLong;
    tooLong.name.length = 40;
    negative.name.length = -1;
    arrives(sends(S_2_C_TOURNAMENT_LOAD_LOG, Packet_S2C_TournamentLoadLog{{tooLong, negative}}));
    const auto& logs = G::s_tournamentLoadLog.logs;
    ASSERT_EQ(logs.size(), 2u);
    EXPECT_EQ(logs[0].name.str(), longest);
    EXPECT_EQ(logs[1].name.str(), "");
}

TEST_F(LeagueMessages, ATooShortMessageReplacesTheBattlesOfTheLastOne) {
    arrives(
        "local one, sizeOfABattle = 1, 232 send(S_2_C_TOURNAMENT_LOAD_LOG, u16(one), chars(sizeOfABattle)) "
        "local announced, sent = 4, 3 "
        "send(S_2_C_TOURNAMENT_LOAD_LOG, u16(announced), chars(sent * sizeOfABattle))");
    EXPECT_EQ(G::s_tournamentLoadLog.logs.size(), 3u);
}

TEST_F(LeagueMessages, AFormationHasAtMostFiveGenerals) {
    arrives(
        "local generals, sizeOfAGeneral, formation = 7, 78, 1 "
        "send(S_2_C_TOURNAMENT_MY_FORMATION, u32(formation), u16(generals), chars(generals * sizeOfAGeneral))");
    EXPECT_EQ(G::s_tournamentMyFormation.generals.size(), 5u);
}

// One handler serves a range of messages, which ends with this one.
TEST_F(LeagueMessages, TheLastMessageOfTheLeagueIsMarkedAsArrived) {
    arrives("send(S_2_C_TOURNAMENT_LAST)");
    EXPECT_TRUE(G::s2c_msg[S_2_C_TOURNAMENT_LAST]);
}

}  // namespace
