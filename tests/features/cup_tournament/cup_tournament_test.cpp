#include "state/cup_tournament.h"

#include "engine/Notifications.h"
#include "features/cup_tournament/CCCompetitionDialog.h"
#include "net/messages/character.h"
#include "net/messages/server.h"
#include "net/MyThread.h"
#include "state/battles.h"
#include "state/CCDataUitls.h"
#include "state/event_states.h"
#include "state/GlobelValue.h"
#include "support/PlayerTest.h"
#include "support/Zone.h"

namespace {

using namespace Protocol;
namespace G = GlobelValue;

const std::string repliesWithEmptyConfig =
    on(C_2_S_COMPETITION_GET_CONFIG, "send(S_2_C_COMPETITION_CONFIG, u8(0), counted('{}'))");

// This player strikes first, unless his opponent bids more.
std::string sendsAttacker(const Text<36>& name) {
    return sends(S_2_C_COMPETITION_ROB_ATTACK_SIDE_NOTICE, Packet_S2C_CompetitionRobAttackSideNotice{name});
}
// A fight without players
std::string sendsEmptyFight(uint8_t round) {
    return sends(S_2_C_COMPETITION_FIGHT_PAIR, Packet_S2C_CompetitionFightPair{.round = round, .roundCount = 8});
}
// Fights that have already taken place. The message contains all records in one text. `more` follows them.
using Record = Packet_S2C_CompetitionBattleRecord::BattleRecord;
std::string sendsRecords(const std::vector<Record>& records, const std::string& more = "") {
    struct {
        uint8_t roundCount = 8;
        std::string records;
    } message;
    for (Record record : records) {
        Rorize::Buffer buffer;
        Writer writer(buffer);
        writer(record);
        message.records.append(buffer.data.begin(), buffer.data.end());
    }
    message.records += more;
    return sends(S_2_C_COMPETITION_BATTLE_RECORD, message);
}

struct CupTournament : VeteranTest {
    // The steps of the server's schedule. Add `BetweenServers` for the tournament between servers.
    static constexpr int SignUp = 1, BetweenServers = 18;
    static constexpr int before(int round) { return 2 * round; }
    static constexpr int during(int round) { return 2 * round + 1; }

    static constexpr const char *Menu = "f71.png", *Close = "c272_1.png";
    static constexpr const char *OwnServersTitle = "d896_3.png", *AllServersTitle = "d896_4.png";
    static constexpr CCPoint SignUpButton{400, 30};
    static constexpr CCPoint FirstCheer{190, 130};  // the button "Cheer" below the first player
    // A script that lets the time of one whole tournament pass on the server. Then the other kind of tournament runs.
    static constexpr const char* SkipOneTournament = "player.began.competition = player.began.competition - 1140 ";

    // Moves only the clock by which the game calculates the tournament's stage.
    static void passTime(int seconds) { G::s_competitionFixServerTimeDelta += seconds; }
    // Opens the tournament at a step of the server's schedule.
    void openAt(int step, const std::string& before = "") {
        arrives(
            "player.generals[1].leaderLearnt = 9000 "
            "received(player.link, u32(C_2_S_COMPETITION_SIGNUP)) competition.begin(" +
            to_str((step - 1) % BetweenServers + 1) + ")");
        if (step > BetweenServers) arrives(SkipOneTournament);
        arrives("received(player.link, u32(C_2_S_COMPETITION_GET_SERVER_TIME))");
        open("CCCompetitionDialog", before);
        stage.run(0.3f);
    }
};

TEST(CupCalendar, MoreThan256PlayersNeedASecondQualifyingRound) {
    tm date{};
    date.tm_year = 126, date.tm_mon = 0, date.tm_mday = 5, date.tm_hour = 9, date.tm_isdst = -1;
    const int64_t start = mktime(&date), first = start + 32 * 3600;  // the first round begins at 17:00 on the next day
    const struct {
        int64_t time;  // seconds since the first round began
        uint32_t players;
        bool isLocal;  // false for the tournament between servers
        int stage, match, round;
        int64_t next;  // when the screen must be updated, also in seconds since the first round began
    } cases[] = {
        // The third case is a time before the sign-up. The calendar then already shows stage 4.
        {-8 * 3600 - 1, 0, true, 0, 0, 0, 0},      {-8 * 3600, 0, true, 1, 1, 1, 0},
        {-33 * 3600, 0, true, 4, 1, 1, 3600},      {0, 0, true, 2, 2, 1, 600},
        {1199, 256, true, 2, 3, 1, 1200},          {1200, 256, true, 4, 1, 1, 3600},
        {1200, 257, true, 2, 1, 2, 3600},          {7200, 1024, true, 2, 2, 3, 7800},
        {4200, 128, true, 4, 3, 1, 4800},          {4800, 128, true, 5, 1, 1, 7200},
        {8400, 128, true, 7, 1, 1, 86400},         {93600, 128, true, 12, 2, 1, 97200},
        {176400, 128, true, 14, 3, 1, 180000},     {180000, 128, true, 15, 1, 1, 183600},
        {190800, 128, true, 17, 1, 1, -1 - first}, {1200, 128, false, 4, 1, 1, 86400},
        {262800, 128, false, 12, 3, 1, 266400},    {446399, 128, false, 16, 5, 1, 446400},
    };
    for (const auto& one : cases) {
        const auto is = Competition::Stage::at(first + one.time, start, one.players, one.isLocal);
        EXPECT_EQ(std::tuple(is.number, is.match, is.round, is.refreshTime - first),
                  std::tuple(one.stage, one.match, one.round, one.next))
            << one.time;
    }
}

TEST(CupCalendar, TheTournamentStartsAtTheRightHourEvenIfSummerTimeBegins) {
    using CCDataUitls::getTimeStampByDay;
    const Zone newYork(Zone::NewYork);  // where summer time begins on March 8, 2026
    const int64_t start = getTimeStampByDay(126, 2, 7, 23, 30, 0);
    EXPECT_EQ(Competition::Stage::at(start, start, 0, true).refreshTime, getTimeStampByDay(126, 2, 8, 17, 0, 0));
}

TEST_F(CupTournament, APlayerCanSignUpOnlyForTheTournamentOfHisLevel) {
    open("CCCompetitionDialog");
    EXPECT_FALSE(stage.shows(PreviousPage));
    tap("The marshals");
    tap("The captains");
    tap(SignUpButton);
    expect({"You can only sign up for your own levels"});
    EXPECT_FALSE(stage.hasSent<Packet_C2S_CompetitionSignup>());
    tap("The captains");
    tap("The marshals");
    tap(SignUpButton);
    expect({"You have signed up", "Signed up so far: 200", "Signed up"});
    stage.sent.clear();
    tap(SignUpButton);
    EXPECT_FALSE(stage.hasSent<Packet_C2S_CompetitionSignup>());
}

TEST_F(CupTournament, AReopenedScreenShowsThatThePlayerHasSignedUp) {
    open("CCCompetitionDialog");
    stage.moveServer(17);
    stage.tap(SignUpButton);
    stage.run(Timeout);
    stage.tap(Close);
    stage.run(5);
    stage.moveServer(Distance);
    open("CCCompetitionDialog");
    expect({"Signed up"});
}

TEST_F(CupTournament, AnArmyCanBeInspiredOnlyUpToALimit) {
    openAt(before(2));
    const uint32_t gold = std::exchange(G::charInfo.gold, 1);
    tap("Inspire");
    expect({"Not enough gold"});
    G::charInfo.gold = gold;
    tap("Inspire");
    tap("Inspire");
    EXPECT_EQ(G::charInfo.gold, gold - 4);
    const Packet_S2C_CompetitionInspireRes failure{.result = 7};
    stage.server(on(C_2_S_COMPETITION_INSPIRE, sends(S_2_C_COMPETITION_INSPIRE_RES, failure)));
    tap("Inspire");
    expect({"Inspiring has failed"});
    // Each inspiration raises one of the two counts.
    EXPECT_EQ(G::s_competitionFightPair.players[0].inspireCounts, (std::array<uint8_t, 2>{1, 1}));
    G::s_competitionFightPair.players[0].inspireCounts = {10, 10};
    tap("Inspire");
    expect({"Your army cannot be inspired any further"});
}

TEST_F(CupTournament, ABidToStrikeFirstWeakensTheArmyByUpTo60Percent) {
    openAt(before(2));
    tap("Strike first");
    expect({"Give up 5% to strike first?"});
    tap("OK");
    expect({"Attacking", "-5%"});
    G::s_competitionFightPair.players[0].robValue = 58;
    arrives(sendsAttacker(G::s_competitionFightPair.players[1].name));
    stage.run(0.1f);
    expect({"+0%"});
    EXPECT_EQ(std::ranges::count(stage.texts(), "-60%"), 1);
    tap("Strike first");
    expect({"Wait until your last bid has run out"});
    stage.run(30);
    tap("Strike first");
    expect({"The bid cannot go any higher"});
}

TEST_F(CupTournament, ACheerForTheWinnerPaysBackTwiceItsCost) {
    openAt(before(2));
    tap("Other pair");
    const uint32_t silver = std::exchange(G::charInfo.silver, 3999);
    tap(FirstCheer);
    expect({"Cheering costs Silver*4000. Go on?"});
    tap("OK");
    expect({"Not enough Silver"});
    EXPECT_FALSE(stage.hasSent<Packet_C2S_CompetitionCheer>());
    G::charInfo.silver = silver;
    tap(FirstCheer);
    tap("OK");
    EXPECT_EQ(G::charInfo.silver, silver - 4000);
    EXPECT_FALSE(stage.shows("Cheer"));
    stage.server("competition.begin(" + to_str(before(3)) + ")");
    tap(Menu);
    tap("My cheers");
    expect({"You cheered for Qian Bo and won Silver*4000", "Cheers: 1"});
    EXPECT_EQ(G::charInfo.silver, silver + 4000);
}

TEST_F(CupTournament, TheCheerButtonStaysAfterARefusedCheer) {
    openAt(before(2), repliesWithEmptyConfig + on(C_2_S_COMPETITION_CHEER, "send(S_2_C_COMPETITION_CHEER_RES, u8(0))"));
    tap("Other pair");
    tap(FirstCheer);
    expect({"Cheering costs . Go on?"});
    tap("OK");
    expect({"You cannot cheer now", "Cheer"});
}

TEST_F(CupTournament, TheOpenScreenSwitchesToEachNewStageOfTheTournament) {
    for (int edition : {0, BetweenServers}) {
        openAt(edition + before(1));
        std::vector<int> seen;
        for (int step = 2; step < 18; ++step) {
            seen.push_back(CCCompetitionDialog::Self()->stage().number);
            tap(Menu);
            // The server goes on to its next step. The game notices it within a minute.
            stage.server("player.began.competition = player.began.competition - select(2, competition.now())");
            passTime(61);
            stage.run(1.3f);
            EXPECT_FALSE(stage.shows("CCCompetitionExpandDialog"));
        }
        // The stage 3 doesn't exist, and the stage 4 lasts for two steps.
        EXPECT_EQ(seen, (std::vector{1, 2, 4, 4, 5, 6, 7, 8, 9, 10, 11, 12, 13, 14, 15, 16}));
        EXPECT_EQ(CCCompetitionDialog::Self()->stage().number, 17);
        expect({edition ? AllServersTitle : OwnServersTitle});
        EXPECT_EQ(stage.hasSent<CrossServerCompetition<Packet_C2S_CompetitionGetFightPair>>(), edition != 0);
        tap(Close);
    }
}

TEST_F(CupTournament, AFightOfAnEarlierRoundCanBeReplayed) {
    constexpr CCPoint SecondReplay{235, 180};
    openAt(BetweenServers + before(6));
    tap({67, 121});  // the round of the top 32
    tap("History");
    tap("Close");
    tap({700, 330});  // the second fight
    expect({"Result", "Top 32"});
    EXPECT_EQ(stage.lastSent<CrossServerCompetition<Packet_C2S_CompetitionGetCheerPair>>().fields.serialNo, 2);
    const Text<36>& player = G::accinfo.roleName;
    arrives(sendsRecords({{.round = 4,
                           .fightNo = 2,
                           .name1 = player.str().c_str(),
                           .serverId1 = "Red Cliffs",
                           .reportNo = 0x141a04010c1e0007}}));
    // Keeps only this record.
    G::s_competitionBattleRecords.erase(G::s_competitionBattleRecords.begin(), G::s_competitionBattleRecords.end() - 1);
    G::s_competitionStatus[1].reportHost = "cup.example";
    stage.tap(SecondReplay);
    EXPECT_EQ(G::reportId, "201a040112307");  // `reportNo`, as the address of the report spells it
    EXPECT_TRUE(stage.asked.back().url.starts_with("http://cup.example:"));

    // The records may contain the id of the player's server instead of its name.
    CCDirector::shared().popScene();
    stage.run(0.4f);
    auto& server = G::s_competitionBattleRecords.back().records.front().serverId1;
    const auto& [id, name] = G::localServerId;
    ASSERT_EQ(server, name);
    server = id;
    G::reportId.clear();
    stage.tap(SecondReplay);
    EXPECT_EQ(G::reportId, "201a040112307");
}

TEST_F(CupTournament, AFightCanBeReplayedRightAfterItEnds) {
    openAt(during(2));
    tap("Other pair");
    G::s_competitionBattleRecords.clear();  // as if the server had sent the records before this battle
    G::reportId.clear();
    tap({190, 180});  // the replay of the first game
    expect({"CCPersonerBattleScene"});
    EXPECT_GT(std::ranges::count_if(G::reportId, [](char digit) { return digit != '0'; }), 0) << G::reportId;
}

// Opens a history of 15 fights. A1 to A14 have won theirs in round 7, and A15 has won the cup in round 8.
struct CupHistory : CupTournament {
    static constexpr const char* Last = "Final 1st, A15 beats B and wins the cup";
    void openHistory(const std::string& more = "");
};
void CupHistory::openHistory(const std::string& more) {
    std::vector<Record> records;
    for (uint8_t i = 1; i <= 15; ++i)
        records.push_back({.round = uint8_t(i < 15 ? 7 : 8),
                           .fightNo = 1,
                           .isWin = 1,
                           .name1 = ("A" + to_str(int(i))).c_str(),
                           .serverId1 = "s2",
                           .name2 = "B",
                           .reportNo = i - 1u});
    openAt(before(4), on(C_2_S_COMPETITION_GET_BATTLE_RECORD,
                         sendsRecords(records, more) + "send(S_2_C_COMPETITION_BATTLE_RECORD_END)"));
    tap("The marshals");
    tap("The generals");
    tap("History");
}

TEST_F(CupHistory, AnIncompleteRecordIsLeftOut) {
    // Round 8, game 1, won. The name should have 900 bytes, but the message ends after 30.
    openHistory("\x08\x01\x01\x84\x03" + std::string(30, 'x'));
    EXPECT_EQ(stage.lastSent<Packet_C2S_CompetitionGetBattleRecord>().lvlRangeType, 1);
    EXPECT_EQ(G::s_competitionBattleRecords.at(0).records.size(), 15u);
    expect({"Semis, A1 has a bye into the Final", "Semis 1st, A2 beats B and reaches the Final"});
}

TEST_F(CupHistory, ATypedPageNumberThatIsTooHighOpensTheLastPage) {
    openHistory();
    tap("Previous");  // from the first page to the last
    expect({Last});
    tap("Next");
    EXPECT_FALSE(stage.shows(Last));
    tap({400, 30});  // the number of the page
    stage.type("99");
    tap({60, 240});  // ends the typing
    expect({Last, "2"});
}

TEST_F(CupHistory, AReplayIsLoadedFromTheTournamentsOwnServer) {
    openHistory();
    tap("Last round");
    expect({Last, "1"});
    MyThread::REPORT_SEA_IP = "earlier.example";  // as if the player had watched a battle of another server before
    stage.tap("Replay");
    EXPECT_EQ(G::reportId, "00000000000014");
    EXPECT_FALSE(stage.asked.back().url.starts_with("http://earlier.example"));
}

TEST_F(CupTournament, ThePlayersOwnBattlesIncludeRoundsWithoutAnOpponent) {
    openAt(before(5));
    tap(Menu);
    using History = Packet_S2C_CompetitionFightHistory;
    constexpr uint8_t Won = History::Battle::Won, Lost = History::Battle::Lost;
    // A round without an opponent has three games with "Bye". If the player has won round 2, these are the rounds 1, 3
    // and 4. If he has lost it, this is only round 1.
    for (const auto& [lastResult, byes] : {std::pair{Won, 9}, {Lost, 3}}) {
        // Three games have taken place. The reports of the others are missing.
        const History::FightRecord fight{
            .round = 2, .name = "Lu Su", .battles = {{{Won, 1}, {Lost, 2}, {lastResult, 3}, {Won, -1}, {Lost, -1}}}};
        stage.server(on(C_2_S_COMPETITION_GET_SELF_FIGHT_HISTORY,
                        sends(S_2_C_COMPETITION_FIGHT_HISTORY, History{.roundCount = 8, .records = {fight}})));
        tap("My battles");
        expect({"Heats 1", "Lu Su", lastResult == Won ? "2:1" : "1:2"});
        EXPECT_EQ(std::ranges::count(stage.texts(), "Bye"), byes);
        EXPECT_EQ(stage.shows("Out of the tournament"), lastResult == Lost);
        tap("Close");
    }
    tap("My battles");
    stage.tap(CCPoint{535, 296});  // replays the second game
    EXPECT_EQ(G::reportId, "0000000000002");
}

TEST_F(CupTournament, TheListShowsTheFightsOfThePlayerTappedLast) {
    openAt(before(2), R"(on(C_2_S_COMPETITION_GET_FIGHT_HISTORY, function(message)
        local server, name = message:text(48), message:text(36)
        local rounds, fights, round, fiveVictories = 8, 1, 1, (u8(3) .. i64(1)):rep(5)
        send(S_2_C_COMPETITION_FIGHT_HISTORY, u8(rounds), u8(fights), u8(round), text(36, "Foe of " .. name), text(48), u32(0), fiveVictories)
    end))");
    tap("Other pair");
    const auto players = G::s_competitionFightPair.players;
    stage.moveServer(3);
    stage.tap(players[0].name.str().c_str());
    stage.run(1);
    Notifications::shared().post(Competition::StageEnded);  // closes the first player's list
    stage.run(0.1f);
    stage.tap(players[1].name.str().c_str());
    stage.run(9);
    EXPECT_TRUE(stage.shows("Foe of " + players[1].name.str()));
}

// The main dialog shows the tournament of other levels, which has more players and so more qualifying rounds. The list
// "My battles" must still follow the player's own tournament. Otherwise one of his rounds would be missing.
TEST_F(CupTournament, ThePlayersOwnBattlesAreListedEvenIfTheScreenShowsAnotherTournament) {
    openAt(during(3));
    const Packet_S2C_CompetitionServerTime afterRound3{uint32_t(Competition::now() + 1230)};
    stage.server(on(C_2_S_COMPETITION_GET_SERVER_TIME, sends(S_2_C_COMPETITION_SERVER_TIME, afterRound3)) +
                 on(C_2_S_COMPETITION_GET_SIGNUP_NUM,
                    "local Marshals = 2 "
                    "send(S_2_C_COMPETITION_SIGNUP_NUM, u32(message:u8() == Marshals and 200 or 1000))"));
    tap("The marshals");
    tap("The captains");
    tap(Menu);
    tap("My battles");
    EXPECT_EQ(std::ranges::count(stage.texts(), "2:0"), 2);
}

TEST_F(CupTournament, ThePlayerCanSaveHisPresentArmyForTheTournament) {
    openAt(BetweenServers + SignUp);
    tap(Menu);
    tap("Rules");
    for (const char* text : {"Winner", "180000", "450"}) EXPECT_EQ(std::ranges::count(stage.texts(), text), 1) << text;
    tap("Close");
    tap("d904.png");  // saves the army
    tap("OK");
    expect({"Your army has been saved"});
    tap("d900.png");  // opens the formations
    expect({"CCFormationDialog"});
    passTime(1000);
    stage.run(1.3f);
    EXPECT_FALSE(stage.shows("CCFormationDialog"));
    tap(Menu);
    tap("Leave");
    EXPECT_FALSE(stage.shows("CCCompetitionDialog"));
}

TEST_F(CupTournament, ThePlayerMustConfirmAHigherBidIfTheOpponentBidsFirst) {
    openAt(before(2));
    tap("Strike first");
    expect({"Give up 5% to strike first?"});
    arrives(sendsAttacker(G::s_competitionFightPair.players[1].name));
    tap("OK");
    EXPECT_FALSE(stage.hasSent<Packet_C2S_CompetitionRobAttackSide>());
    stage.run(0.4f);
    expect({"Give up 10% to strike first?"});
    tap("OK");
    EXPECT_TRUE(stage.hasSent<Packet_C2S_CompetitionRobAttackSide>());
}

TEST_F(CupTournament, TheInspireButtonIgnoresTapsWhileAMenuCoversIt) {
    openAt(before(2));
    tap(Menu);
    arrives(sendsAttacker(G::accinfo.roleName));
    stage.run(0.1f);
    tap("Inspire");
    EXPECT_FALSE(stage.hasSent<Packet_C2S_CompetitionInspire>());
}

TEST_F(CupTournament, TwoInspirationsBothStrengthenTheArmyEvenIfTheRepliesAreLate) {
    openAt(before(2));
    passTime(-200);  // keeps the game in the same stage during this test
    stage.moveServer(36);
    stage.tap("Inspire");
    stage.run(Timeout);
    stage.tap("Inspire");
    stage.run(45);
    // Each inspiration raises one of the two counts.
    EXPECT_EQ(G::s_competitionFightPair.players[0].inspireCounts, (std::array<uint8_t, 2>{1, 1}));
}

TEST_F(CupTournament, TheScreenSwitchesToTheTournamentBetweenServersWhenItBegins) {
    openAt(SignUp);
    expect({OwnServersTitle});
    arrives(std::string(SkipOneTournament) + "received(player.link, u32(C_2_S_COMPETITION_GET_SERVER_TIME))");
    stage.run(1.5f);
    expect({AllServersTitle});
}

TEST_F(CupTournament, TheScreenCanBeClosedEvenIfTheServerHasNoBracketYet) {
    openAt(before(4), "timesAsked = 0 " +
                          on(C_2_S_COMPETITION_GET_FIGHT_PAIR, "timesAsked = timesAsked + 1 " + sendsEmptyFight(3)));
    stage.run(5);
    EXPECT_LE(std::stoi(stage.atServer("timesAsked")), 3);
    tap(Close);
    EXPECT_FALSE(stage.shows("CCCompetitionDialog"));
}

TEST_F(CupTournament, TheHistoryListsAFightOnceEvenIfItsRecordArrivesTwice) {
    const std::string once =
        sendsRecords({{.round = 7, .fightNo = 1, .isWin = 1, .name1 = "A", .name2 = "B", .reportNo = 5}}) +
        "send(S_2_C_COMPETITION_BATTLE_RECORD_END)";
    openAt(before(4), on(C_2_S_COMPETITION_GET_BATTLE_RECORD, once + once));
    tap("History");
    tap("Last round");
    EXPECT_EQ(std::ranges::count(stage.texts(), "Replay"), 1);
}

TEST_F(CupTournament, TheNextStageIsRequestedAgainIfTheReplyIsLost) {
    openAt(before(2));
    stage.server("unanswered(C_2_S_COMPETITION_GET_CONFIG)");
    passTime(61);
    stage.run(2);
    EXPECT_EQ(CCCompetitionDialog::Self()->stage().refreshTime, -1);
    stage.server(repliesWithEmptyConfig);
    stage.run(Timeout);
    EXPECT_NE(CCCompetitionDialog::Self()->stage().refreshTime, -1);
}

TEST_F(CupTournament, TheFightsAreRequestedAgainIfTheReplyIsLost) {
    const Packet_S2C_CompetitionFightPlayers withoutPlayers{.round = 4, .roundCount = 8};
    const struct {
        int step;
        std::string answer;
        const char* shown;
    } cases[] = {{before(2), sendsEmptyFight(2), "Other pair"},
                 {before(4),
                  sends(S_2_C_COMPETITION_FIGHT_PLAYERS, withoutPlayers) + "send(S_2_C_COMPETITION_FIGHT_PLAYERS_END)",
                  "c293_1.png"}};  // the tab of a round
    for (const auto& one : cases) {
        openAt(one.step, "unanswered(C_2_S_COMPETITION_GET_FIGHT_PAIR)");
        EXPECT_FALSE(stage.shows(one.shown));
        stage.server(on(C_2_S_COMPETITION_GET_FIGHT_PAIR, one.answer));
        stage.run(Timeout + 1);
        expect({one.shown});
        tap(Close);
    }
}

TEST_F(CupTournament, ClosesByItselfIfAReplyIsLost) {
    open("CCCompetitionDialog", "unanswered(C_2_S_COMPETITION_GET_CONFIG)");
    EXPECT_FALSE(stage.shows("Schedule"));
    stage.run(Timeout);
    EXPECT_FALSE(stage.shows("CCCompetitionDialog"));
}

}  // namespace
