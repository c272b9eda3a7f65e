#include "state/cup_tournament.h"

#include "engine/Notifications.h"
#include "features/cup_tournament/CCCompetitionDialog.h"
#include "net/messages/character.h"
#include "net/messages/city.h"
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

// The configuration contains the prices and the rewards.
const std::string repliesWithEmptyConfig =
    on(C_2_S_COMPETITION_GET_CONFIG, "send(S_2_C_COMPETITION_CONFIG, u8(0), counted('{}'))");

// Tells the game that this player now strikes first, because he has bid the most.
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
    // Up to `Top64`, the screen shows one fight at a time. From `Top32` on, it shows a bracket.
    enum Round : uint8_t { Heats = 1, Top128, Top64, Top32, Top16, Top8, Semis, Final };
    // The server still replies with a single fight when the bracket should begin.
    const std::string repliesWithoutBracket = on(C_2_S_COMPETITION_GET_FIGHT_PAIR, sendsEmptyFight(Top64));

    // The steps of the server's schedule. Add `BetweenServers` for the tournament between servers.
    static constexpr int SignUp = 1, BetweenServers = 18;
    static constexpr int before(Round round) { return 2 * round; }
    static constexpr int during(Round round) { return 2 * round + 1; }

    static constexpr const char* Menu = "f71.png";
    static constexpr const char *OwnServersTitle = "d896_3.png", *AllServersTitle = "d896_4.png";
    // Opens the list of the three tournaments for different levels: the captains, the generals and the marshals. The
    // player is a marshal.
    static constexpr CCPoint Levels{400, 405};
    static constexpr CCPoint SignUpButton{400, 30};
    static constexpr uint32_t PriceOfCheer = 20 * 200;  // silver: 20 for each level of the player
    static constexpr CCPoint CheerForQianBo{190, 130};
    // A script that lets the time of one whole tournament pass on the server: 1140 seconds. Then the other kind of
    // tournament runs.
    static constexpr const char* SkipOneTournament = "player.began.competition = player.began.competition - 1140 ";

    // Moves only the clock by which the game calculates the tournament's stage.
    static void passTime(int seconds) { G::s_competitionFixServerTimeDelta += seconds; }
    // Lets the game's countdown end. A step before or during a round takes at most a minute.
    void endCountdown() {
        passTime(61);
        stage.run(2);
    }
    void beginNextStep() {
        stage.server(
            "local step, secondsLeft = competition.now() "
            "player.began.competition = player.began.competition - secondsLeft");
        endCountdown();
    }
    // Opens the tournament at a step of the server's schedule. The player has signed up, and is so strong that he wins
    // his fights.
    void openAt(int step, const std::string& before = "") {
        arrives(
            "player.generals[1].leaderLearnt = 9000 "
            "asks(C_2_S_COMPETITION_SIGNUP) competition.begin(" +
            to_str((step - 1) % BetweenServers + 1) + ")");
        if (step > BetweenServers) arrives(SkipOneTournament);
        arrives("asks(C_2_S_COMPETITION_GET_SERVER_TIME)");
        open("CCCompetitionDialog", before);
        stage.run(0.3f);
    }
    // Opens a fight between two others, because the player can't cheer in his own: Qian Bo, who will win, and Chu
    // Ming.
    void openFightOfQianBo(const std::string& before = "") {
        openAt(CupTournament::before(Top128), before);
        tap("Other pair");
    }
    // How often the player has inspired his army: the attack, and the defence.
    using Inspirations = std::array<uint8_t, 2>;
    static Inspirations& inspirations() { return G::s_competitionFightPair.players[0].inspireCounts; }
};

// Times are in seconds after the beginning of the first round, at 17:00 on the day after the sign-up began.
struct CupCalendar : testing::Test {
    using Stage = Competition::Stage;
    static constexpr int RoundOf128 = 4;  // number of this stage, which includes the wait for the round
    static constexpr int64_t Minute = 60, Hour = 60 * Minute, Day = 24 * Hour;
    static int64_t timeIn2026(int month, int day, int hour, int minute = 0) {
        return CCDataUitls::getTimeStampByDay(2026 - 1900, month - 1, day, hour, minute, 0);
    }
    const int64_t signUp = timeIn2026(1, 5, 9), firstRound = timeIn2026(1, 6, 17);

    Stage at(int64_t time, uint32_t players = 128, bool isLocal = true) const {
        return Stage::at(firstRound + time, signUp, players, isLocal);
    }
    // Checks which match begins when the countdown on the screen ends, and when this is.
    void expectCountdown(const Stage& stage, int match, int64_t end) {
        EXPECT_EQ(stage.match, match);
        EXPECT_EQ(stage.refreshTime - firstRound, end);
    }

    struct Round {
        int64_t begins;
        int matches;
        int64_t interval;  // from one match to the next
    };
    // Checks the rounds after the qualifying ones. After each round, the wait for the next one is a stage of its own.
    void expectRounds(const std::vector<Round>& rounds, bool isLocal) {
        const auto during = [&](int64_t time) { return at(time, 128, isLocal); };
        int number = RoundOf128;
        int64_t ends = 0;
        for (const auto& [begins, matches, interval] : rounds) {
            SCOPED_TRACE(number);
            ends = begins + matches * interval;
            expectCountdown(during(begins - 1), 1, begins);
            EXPECT_EQ(during(begins).number, number);
            expectCountdown(during(begins), 2, begins + interval);
            EXPECT_EQ(during(ends - 1).number, number);
            expectCountdown(during(ends - 1), matches + 1, ends);
            EXPECT_EQ(during(ends).number, number + 1);
            number += 2;
        }
        EXPECT_EQ(during(ends).number, Stage::Over);
        EXPECT_EQ(during(ends).refreshTime, -1);  // no countdown
    }
};

TEST_F(CupCalendar, BeforeTheSignUpTheCountdownRunsToTheRoundOf128) {
    const Stage before = at(signUp - 1 - firstRound);
    EXPECT_EQ(before.number, RoundOf128);
    expectCountdown(before, 1, Hour);  // this round begins an hour after `firstRound`
}

TEST_F(CupCalendar, TheSignUpEndsAfterADay) {
    const int64_t ends = signUp + Day - firstRound;
    EXPECT_EQ(at(ends - 1).number, Stage::SignUp);
    EXPECT_EQ(at(ends).number, Stage::SignUp + 1);  // the wait for the first round
    expectCountdown(at(ends), 1, 0);                // to match 1 of this round, at the time 0
}

// A qualifying round halves the number of players. At most 128 may be left.
TEST_F(CupCalendar, MoreThan256PlayersNeedASecondQualifyingRound) {
    constexpr int64_t firstRoundEnds = 20 * Minute;
    EXPECT_EQ(at(firstRoundEnds, 256).number, RoundOf128);
    EXPECT_EQ(at(firstRoundEnds, 257).number, Stage::Qualifying);
}

TEST_F(CupCalendar, AQualifyingRoundWithTwoMatchesBeginsEachHour) {
    constexpr uint32_t playersForThreeRounds = 1024;
    const struct {
        int64_t time;
        int round, nextMatch;
        int64_t endOfCountdown;
    } cases[] = {{0, 1, 2, 10 * Minute},
                 {20 * Minute - 1, 1, 3, 20 * Minute},  // 3 stands for the end of the round
                 {20 * Minute, 2, 1, Hour},
                 {2 * Hour, 3, 2, 2 * Hour + 10 * Minute}};
    for (const auto& one : cases) {
        SCOPED_TRACE(one.time);
        const Stage stage = at(one.time, playersForThreeRounds);
        EXPECT_EQ(stage.number, Stage::Qualifying);
        EXPECT_EQ(stage.round, one.round);
        expectCountdown(stage, one.nextMatch, one.endOfCountdown);
    }
}

TEST_F(CupCalendar, ALocalTournamentHasItsFinalOnTheThirdDayOfFights) {
    constexpr bool isLocal = true;
    expectRounds({{.begins = Hour, .matches = 2, .interval = 10 * Minute},  // the round of 128
                  {2 * Hour, 2, 10 * Minute},
                  {Day, 2, 10 * Minute},
                  {Day + Hour, 2, 10 * Minute},
                  {Day + 2 * Hour, 1, Hour},
                  {2 * Day, 2, Hour},
                  {2 * Day + 3 * Hour, 2, Hour}},  // the final
                 isLocal);
}

TEST_F(CupCalendar, ATournamentBetweenServersHasItsFinalOnTheSixthDayOfFights) {
    constexpr bool isLocal = false;
    expectRounds({{.begins = Day, .matches = 2, .interval = 10 * Minute},  // the round of 128
                  {Day + Hour, 2, 10 * Minute},
                  {2 * Day, 2, 10 * Minute},
                  {2 * Day + Hour, 2, 10 * Minute},
                  {3 * Day, 2, Hour},
                  {4 * Day, 4, Hour},
                  {5 * Day, 4, Hour}},  // the final
                 isLocal);
}

TEST_F(CupCalendar, TheTournamentStartsAtTheRightHourEvenIfSummerTimeBegins) {
    const Zone newYork(Zone::NewYork);               // where summer time begins on March 8, 2026
    const int64_t start = timeIn2026(3, 7, 23, 30);  // 24 hours later, it's already March 9.
    constexpr uint32_t players = 128;
    constexpr bool isLocal = true;
    EXPECT_EQ(Stage::at(start, start, players, isLocal).refreshTime, timeIn2026(3, 8, 17));  // the next day at 17:00
}

TEST_F(CupTournament, ThreeRangesOfLevelsHaveTournamentsOfTheirOwn) {
    const struct {
        uint8_t level;
        const char *text, *tournament;
    } cases[] = {{150, "At level 150 you fight among the captains", "The captains"},
                 {151, "At level 151 you fight among the generals", "The generals"},
                 {180, "At level 180 you fight among the generals", "The generals"},
                 {181, "At level 181 you fight among the marshals", "The marshals"}};
    for (const auto& [level, text, tournament] : cases) {
        G::buildings[0]->level = level;
        open("CCCompetitionDialog");
        expect({text, tournament});
        tap(ClosePanel);
    }
}

TEST_F(CupTournament, TheScheduleShowsTheDatesOfTheRounds) {
    const auto firstDay = uint32_t(CCDataUitls::getTimeStampByDay(2026 - 1900, 0, 5, 9, 30, 0));  // January 5, 9:30
    const Packet_S2C_CompetitionStatus signUpIsOpen{.kind = 1, .state = 1, .startTime = firstDay};
    open("CCCompetitionDialog",
         on(C_2_S_COMPETITION_GET_SERVER_TIME,
            sends(S_2_C_COMPETITION_STATUS, signUpIsOpen) +
                sends(S_2_C_COMPETITION_SERVER_TIME, Packet_S2C_CompetitionServerTime{firstDay + 60})));
    const std::vector<std::string> texts = stage.texts();  // also those beyond the edges of a small screen
    for (const char* text :
         {"Monday", "1-5(9:30)", "Tuesday", "1-6(17:00)", "Wednesday", "1-7(17:00)", "Thursday", "1-8(17:00)"})
        EXPECT_EQ(std::ranges::count(texts, text), 1) << text;
}

TEST_F(CupTournament, TheBestPlayersAreInvitedToTheTournamentBetweenServers) {
    arrives("competition.begin(1) " + std::string(SkipOneTournament) + "asks(C_2_S_COMPETITION_GET_SERVER_TIME)");
    open("CCCompetitionDialog");
    expect({AllServersTitle, "The best of the levels 181-210 are invited"});
    EXPECT_EQ(std::ranges::count(stage.texts(), "Sign up"), 1);  // the schedule has this text, but there is no button
}

TEST_F(CupTournament, TheScreenShowsTheTimeUntilTheNextStage) {
    openAt(SignUp);
    passTime(int(CCCompetitionDialog::Self()->stage().refreshTime - Competition::now()) - 45);
    stage.run(1);
    const auto texts = stage.texts();  // a small screen doesn't show this label
    EXPECT_TRUE(std::ranges::count(texts, "00:00:45") || std::ranges::count(texts, "00:00:44"));
}

TEST_F(CupTournament, APlayerCanSignUpOnlyForTheTournamentOfHisLevel) {
    open("CCCompetitionDialog");
    tap(Levels), tap("The captains");  // their levels are lower than the player's
    tap(SignUpButton);
    expect({"You can only sign up for your own levels"});
    EXPECT_FALSE(stage.hasSent<Packet_C2S_CompetitionSignup>());
    tap(Levels), tap("The marshals");  // the player is one of them
    tap(SignUpButton);
    expect({"You have signed up"});
}

TEST_F(CupTournament, ASignUpRaisesTheNumberOfPlayersAndDisablesTheButton) {
    open("CCCompetitionDialog");
    expect({"Signed up so far: 199"});  // the other players
    tap(SignUpButton);
    expect({"Signed up so far: 200", "Signed up"});
    tap(SignUpButton);
    EXPECT_EQ(stage.timesSent<Packet_C2S_CompetitionSignup>(), 1);
}

TEST_F(CupTournament, TheFightsCanBeShownOnlyAfterTheSignUp) {
    openAt(SignUp);
    EXPECT_FALSE(stage.shows(PreviousPage));  // this arrow switches between the schedule and the fights
    tap(ClosePanel);
    openAt(before(Top128));
    expect({"Other pair", "History"});  // the fights
    EXPECT_FALSE(stage.shows("Schedule"));
    tap(PreviousPage);
    expect({"Schedule"});
    EXPECT_FALSE(stage.shows("Other pair"));
}

TEST_F(CupTournament, ASignUpCountsEvenIfThePlayerClosesTheScreenBeforeTheReply) {
    open("CCCompetitionDialog");
    stage.moveServer(Timeout + 2);  // so the player can close the screen before the reply arrives
    stage.tap(SignUpButton);
    stage.run(Timeout);  // until then, the wait indicator covers the close button
    stage.tap(ClosePanel);
    ASSERT_FALSE(stage.shows("CCCompetitionDialog"));
    stage.run(3);  // until the reply has arrived
    stage.moveServer(Distance);
    // From now on, the server only sends the time, but not that the player has signed up. So the game can know it only
    // from the late reply.
    const Packet_S2C_CompetitionServerTime time{uint32_t(Competition::now())};
    stage.server(on(C_2_S_COMPETITION_GET_SERVER_TIME, sends(S_2_C_COMPETITION_SERVER_TIME, time)));
    open("CCCompetitionDialog");
    expect({"Signed up"});
}

TEST_F(CupTournament, AnInspirationCostsTwoGoldAndStrengthensTheAttackOrTheDefence) {
    openAt(before(Top128));
    const uint32_t gold = G::charInfo.gold;
    const auto labelsWith1 = [this] { return std::ranges::count(stage.texts(), "1"); };
    const auto before = labelsWith1();
    tap("Inspire");  // strengthens the attack
    expect({"Your army is inspired"});
    EXPECT_EQ(labelsWith1(), before + 1);  // the screen shows how often the attack has been inspired
    tap("Inspire");                        // strengthens the defence
    EXPECT_EQ(G::charInfo.gold, gold - 2 * 2);
    EXPECT_EQ(inspirations(), (Inspirations{1, 1}));
}

TEST_F(CupTournament, APlayerNeedsTwoGoldToInspireHisArmy) {
    openAt(before(Top128));
    G::charInfo.gold = 1;  // inspiring costs 2
    tap("Inspire");
    expect({"Not enough gold"});
    EXPECT_FALSE(stage.hasSent<Packet_C2S_CompetitionInspire>());
    G::charInfo.gold = 2;
    tap("Inspire");
    EXPECT_TRUE(stage.hasSent<Packet_C2S_CompetitionInspire>());
}

TEST_F(CupTournament, AFailedInspirationShowsAMessage) {
    openAt(before(Top128));
    const Packet_S2C_CompetitionInspireRes failure{.result = 2};  // 0 stands for the attack, and 1 for the defence
    stage.server(on(C_2_S_COMPETITION_INSPIRE, sends(S_2_C_COMPETITION_INSPIRE_RES, failure)));
    tap("Inspire");
    expect({"Inspiring has failed"});
    EXPECT_EQ(inspirations(), (Inspirations{0, 0}));
}

TEST_F(CupTournament, AnArmyCanBeInspiredOnlyUpToALimit) {
    openAt(before(Top128));
    inspirations() = {10, 10};  // the limits for the attack and the defence
    tap("Inspire");
    expect({"Your army cannot be inspired any further"});
    EXPECT_FALSE(stage.hasSent<Packet_C2S_CompetitionInspire>());
}

// The player who bids the most strikes first. Each bid is 5% higher than the last one, and weakens the bidder's army.
struct CupBids : CupTournament {
    using Bid = Packet_C2S_CompetitionRobAttackSide;
    CupBids() { openAt(before(Top128)); }
    void bid(const char* question) {
        tap("Strike first");
        expect({question});
        tap("OK");
    }
    // The labels beside the opponent reach beyond the screen, so `expect` doesn't find them.
    bool isShown(const char* percentage) { return std::ranges::count(stage.texts(), percentage) == 1; }
    void opponentBids() {
        arrives(sendsAttacker(G::s_competitionFightPair.players[1].name));
        stage.run(0.1f);
    }
};

TEST_F(CupBids, ABidWeakensTheArmyBy5Percent) {
    bid("Give up 5% to strike first?");
    expect({"Attacking", "-5%"});
    EXPECT_TRUE(isShown("00:30"));  // until the player can bid again
    stage.run(10);
    EXPECT_TRUE(isShown("00:20"));
}

TEST_F(CupBids, AHigherBidOfTheOpponentEndsThePlayersBid) {
    bid("Give up 5% to strike first?");
    opponentBids();
    expect({"+0%"});               // the strength of the player's army is back to normal
    EXPECT_TRUE(isShown("-10%"));  // beside the opponent's name
}

TEST_F(CupBids, ThePlayerCanBidAgainAfter30Seconds) {
    bid("Give up 5% to strike first?");
    opponentBids();
    tap("Strike first");
    expect({"Wait until your last bid has run out"});
    stage.run(30);
    bid("Give up 15% to strike first?");  // 5% more than the opponent
}

TEST_F(CupBids, NobodyCanBidMoreThan60Percent) {
    G::s_competitionFightPair.players[0].robValue = 58;  // the player's bid in percent
    opponentBids();                                      // 5% more would be 63%
    EXPECT_TRUE(isShown("-60%"));
    tap("Strike first");
    expect({"The bid cannot go any higher"});
}

TEST_F(CupBids, ThePlayerMustConfirmAHigherBidIfTheOpponentBidsFirst) {
    tap("Strike first");
    expect({"Give up 5% to strike first?"});
    opponentBids();
    tap("OK");
    EXPECT_FALSE(stage.hasSent<Bid>());
    stage.run(0.4f);
    expect({"Give up 10% to strike first?"});
    tap("OK");
    EXPECT_TRUE(stage.hasSent<Bid>());
}

TEST_F(CupTournament, AFightOfOthersShowsTheirStrengthAndTheResultOfEachGame) {
    Packet_S2C_CompetitionFightPair fight{.round = Top128, .roundCount = 8};
    const uint8_t winsFirstTwo = 0b110, winsLast = 0b001;
    fight.players = {{{.name = "Li", .rowValue1 = 187, .rowValue2 = 4321, .resultBits = winsFirstTwo, .resultCount = 3},
                      {.name = "Gan", .rowValue1 = 190, .rowValue2 = 5432, .resultBits = winsLast, .resultCount = 3}}};
    openAt(during(Top128), on(C_2_S_COMPETITION_GET_FIGHT_PAIR, sends(S_2_C_COMPETITION_FIGHT_PAIR, fight)));
    expect({"Li", "Level", "187", "Force", "4321"});
    expect({"Gan", "190", "5432"});
    std::string games;  // the three games of Li, and then those of Gan
    for (const std::string& text : stage.texts())
        if (text == "W" || text == "L") games += text;
    EXPECT_EQ(games, "WWLLLW");
}

TEST_F(CupTournament, ACheerCostsSilver) {
    openFightOfQianBo();
    const uint32_t silver = G::charInfo.silver;
    tap(CheerForQianBo);
    expect({("Cheering costs Silver*" + to_str(PriceOfCheer) + ". Go on?").c_str()});
    tap("OK");
    expect({"Your cheer has been heard"});
    EXPECT_EQ(G::charInfo.silver, silver - PriceOfCheer);
    EXPECT_FALSE(stage.shows("Cheer"));  // the player can cheer only once in each round
}

TEST_F(CupTournament, APlayerWithTooLittleSilverCannotCheer) {
    openFightOfQianBo();
    G::charInfo.silver = PriceOfCheer - 1;
    tap(CheerForQianBo);
    tap("OK");
    expect({"Not enough Silver"});
    EXPECT_FALSE(stage.hasSent<Packet_C2S_CompetitionCheer>());
}

TEST_F(CupTournament, ACheerForTheWinnerPaysBackTwiceItsCost) {
    openFightOfQianBo();
    const uint32_t silver = G::charInfo.silver;
    tap(CheerForQianBo);
    tap("OK");
    stage.server("competition.begin(" + to_str(before(Top64)) + ")");  // Qian Bo has won.
    tap(Menu);
    tap("My cheers");
    // He gets back twice the price, so he has won the price once.
    expect({("You cheered for Qian Bo and won Silver*" + to_str(PriceOfCheer)).c_str(), "Cheers: 1"});
    EXPECT_EQ(G::charInfo.silver, silver - PriceOfCheer + 2 * PriceOfCheer);
}

TEST_F(CupTournament, TheCheerButtonStaysAfterARefusedCheer) {
    const std::string refusal = "send(S_2_C_COMPETITION_CHEER_RES, u8(0))";
    openFightOfQianBo(on(C_2_S_COMPETITION_CHEER, refusal));
    tap(CheerForQianBo);
    tap("OK");
    expect({"You cannot cheer now", "Cheer"});
}

TEST_F(CupTournament, ThePlayerCanCheerEvenIfTheServerSendsNoPrices) {
    openFightOfQianBo(repliesWithEmptyConfig);
    tap(CheerForQianBo);
    expect({"Cheering costs . Go on?"});  // the price is missing
    tap("OK");
    EXPECT_TRUE(stage.hasSent<Packet_C2S_CompetitionCheer>());
}

// Both kinds of tournaments have the same stages, but messages and titles of their own.
struct CupStages : CupTournament {
    void expectAllStages(int firstStep) {
        openAt(firstStep);
        std::vector<int> seen{CCCompetitionDialog::Self()->stage().number};
        constexpr int lastStep = 18;
        for (int step = before(Heats); step < lastStep; ++step) {
            beginNextStep();
            seen.push_back(CCCompetitionDialog::Self()->stage().number);
        }
        // Stage 3 doesn't exist. Stage 4 lasts for two steps: the wait for the round of 128, and the round itself.
        EXPECT_EQ(seen, (std::vector{1, 2, 4, 4, 5, 6, 7, 8, 9, 10, 11, 12, 13, 14, 15, 16, 17}));
    }
    bool asksForFightsBetweenServers() {
        return stage.hasSent<CrossServerCompetition<Packet_C2S_CompetitionGetFightPair>>();
    }
};

TEST_F(CupStages, TheOpenScreenShowsEachStageOfTheTournamentOnThePlayersServer) {
    expectAllStages(before(Heats));
    expect({OwnServersTitle});
    EXPECT_FALSE(asksForFightsBetweenServers());
}

TEST_F(CupStages, TheOpenScreenShowsEachStageOfTheTournamentBetweenServers) {
    expectAllStages(BetweenServers + before(Heats));
    expect({AllServersTitle});
    EXPECT_TRUE(asksForFightsBetweenServers());
}

TEST_F(CupStages, TheMenuClosesWhenTheNextStageBegins) {
    openAt(before(Heats));
    tap(Menu);
    expect({"CCCompetitionExpandDialog"});
    beginNextStep();
    EXPECT_FALSE(stage.shows("CCCompetitionExpandDialog"));
}

// Opens the bracket of an earlier round: among the top 32, the player has beaten Qian Bo.
struct CupBracket : CupTournament {
    static constexpr CCPoint Top32Tab{67, 121}, FightWithQianBo{700, 330}, SecondGame{235, 180};
    CupBracket() {
        openAt(BetweenServers + before(Top8));
        tap(Top32Tab);
    }
};

TEST_F(CupTournament, TheBracketShowsThePairsOfTheChosenRound) {
    // Among the top 32, Li and Gan have won their fights, and Xu and Yan had no opponents. Now Li meets Gan, and Xu
    // meets Yan.
    const Packet_S2C_CompetitionFightPlayers bracket{
        .round = Top16,
        .roundCount = Final,
        .players = {{.name = "Li", .serialNo = 1, .round = Top16},
                    {.name = "Bo", .serialNo = 2, .round = Top32, .pairFlag = 1},
                    {.name = "Wu", .serialNo = 3, .round = Top32, .pairFlag = 1},
                    {.name = "Gan", .serialNo = 4, .round = Top16},
                    {.name = "Xu", .serialNo = 5, .round = Top16},
                    {.name = "Yan", .serialNo = 7, .round = Top16}}};
    const CCPoint top32Tab{67, 121}, top16Tab{67, 177};
    const auto fights = [this] { return std::ranges::count(stage.texts(), "View"); };
    openAt(before(Top16), on(C_2_S_COMPETITION_GET_FIGHT_PAIR, sends(S_2_C_COMPETITION_FIGHT_PLAYERS, bracket) +
                                                                   "send(S_2_C_COMPETITION_FIGHT_PLAYERS_END)"));
    expect({"Li", "Gan", "Xu", "Yan"});
    EXPECT_FALSE(stage.shows("Bo") || stage.shows("Wu") || stage.shows("Bye"));
    EXPECT_EQ(fights(), 2);
    tap(top32Tab);
    expect({"Bo", "Wu", "Bye"});
    EXPECT_EQ(fights(), 2);
    tap(top16Tab);
    EXPECT_FALSE(stage.shows("Bo"));
}

TEST_F(CupBracket, ShowsTheResultOfATappedFight) {
    tap(FightWithQianBo);
    expect({"Result", "Top 32", "Qian Bo"});
    // The server replies with the last fight of the requested player. This must be the loser, because the winner has
    // fought again since.
    constexpr int placeOfQianBo = 2;
    EXPECT_EQ(stage.lastSent<CrossServerCompetition<Packet_C2S_CompetitionGetCheerPair>>().fields.serialNo,
              placeOfQianBo);
}

TEST_F(CupBracket, AReplayIsFoundEvenIfItsRecordNamesThePlayersServerByItsId) {
    tap(FightWithQianBo);
    constexpr int betweenServers = 1;
    G::s_competitionStatus[betweenServers].reportHost = "cup.example";
    constexpr uint64_t reportNo = 5;
    const auto& [id, name] = G::localServerId;
    for (const std::string& server : {name, id}) {
        G::s_competitionBattleRecords.clear();
        arrives(sendsRecords({{.round = Top32,
                               .fightNo = 2,  // `SecondGame`
                               .name1 = G::accinfo.roleName.str().c_str(),
                               .serverId1 = server,
                               .reportNo = reportNo}}));
        stage.tap(SecondGame);
        EXPECT_EQ(G::reportId, CCDataUitls::convertReportIdToStr(reportNo)) << server;
        EXPECT_TRUE(stage.asked.back().url.starts_with("http://cup.example:"));
        CCDirector::shared().popScene();  // leaves the replay
        stage.run(0.4f);
        G::reportId.clear();
    }
}

TEST_F(CupTournament, AFightCanBeReplayedRightAfterItEnds) {
    openAt(during(Top128));
    tap("Other pair");                      // shows two other players, who have already fought their first game
    G::s_competitionBattleRecords.clear();  // as if the server had sent the records before this battle
    G::reportId.clear();
    const CCPoint resultOfFirstGame{190, 180};
    tap(resultOfFirstGame);
    const char* const replay = "CCPersonerBattleScene";
    expect({replay});
    EXPECT_NE(G::reportId.find_first_not_of('0'), std::string::npos) << G::reportId;  // only zeros mean "no report"
}

// Opens a history of 15 fights. A1 to A14 have won theirs in the semi-finals, and A15 has won the final. A1 had no
// opponent, so his fight has no report.
struct CupHistory : CupTournament {
    static constexpr const char* Last = "Final 1st, A15 beats B and wins the cup";
    static constexpr uint64_t ReportOfLast = 15;
    // The server sends `more` after the records.
    void openHistory(const std::string& more = "") {
        std::vector<Record> records;
        for (uint8_t i = 1; i <= 15; ++i)
            records.push_back({.round = i < 15 ? Semis : Final,
                               .fightNo = 1,
                               .isWin = 1,
                               .name1 = ("A" + to_str(int(i))).c_str(),
                               .serverId1 = "s2",
                               .name2 = "B",
                               .reportNo = i == 1 ? 0u : i});
        openAt(during(Final), on(C_2_S_COMPETITION_GET_BATTLE_RECORD,
                                 sendsRecords(records, more) + "send(S_2_C_COMPETITION_BATTLE_RECORD_END)"));
        tap(Levels), tap("The generals");
        tap("History");
    }
};

TEST_F(CupHistory, TellsTheResultOfEachFight) {
    openHistory();
    expect({"Semis, A1 has a bye into the Final"});           // he had no opponent
    expect({"Semis 1st, A2 beats B and reaches the Final"});  // in the first game of the semi-finals
}

TEST_F(CupHistory, ShowsTheTournamentOfTheSelectedLevels) {
    openHistory();  // selects the tournament of the generals
    constexpr int generals = 1;
    EXPECT_EQ(stage.lastSent<Packet_C2S_CompetitionGetBattleRecord>().lvlRangeType, generals);
}

TEST_F(CupHistory, CanBeClosed) {
    openHistory();
    tap("Close");
    EXPECT_FALSE(stage.shows("CCCompetitionBattleHistoryDialog"));
}

TEST_F(CupHistory, AnIncompleteRecordIsLeftOut) {
    // The final, game 1, won. The name should have 900 bytes, but the message ends after 30.
    openHistory("\x08\x01\x01\x84\x03" + std::string(30, 'x'));
    EXPECT_EQ(G::s_competitionBattleRecords.at(0).records.size(), 15u);  // the complete ones
}

TEST_F(CupHistory, ATypedPageNumberThatIsTooHighOpensTheLastPage) {
    openHistory();
    tap("Previous");  // from the first page to the last
    expect({Last});
    tap("Next");
    EXPECT_FALSE(stage.shows(Last));
    const CCPoint pageNumber{400, 30}, besideTheKeyboard{60, 240};
    tap(pageNumber);
    stage.type("99");
    tap(besideTheKeyboard);
    expect({Last, "2"});  // 14 fights fill the first page
}

TEST_F(CupHistory, AReplayIsLoadedFromTheTournamentsOwnServer) {
    openHistory();
    tap("Last round");                            // hides the semi-finals
    expect({Last, "1"});                          // now on the first page
    MyThread::REPORT_SEA_IP = "earlier.example";  // as if the player had watched a battle of another server before
    stage.tap("Replay");
    EXPECT_EQ(G::reportId, CCDataUitls::convertReportIdToStr(ReportOfLast));
    EXPECT_FALSE(stage.asked.back().url.starts_with("http://earlier.example"));
}

// Opens the player's own battles before the round of the top 16. The server only lists a fight against Lu Su among the
// top 128. The player had no opponent in the other rounds, and each of them has three games with "Bye".
struct OwnCupBattles : CupTournament {
    using History = Packet_S2C_CompetitionFightHistory;
    static constexpr uint8_t Won = History::Battle::Won, Lost = History::Battle::Lost;
    static constexpr int64_t ReportOfSecondGame = 2;
    void openBattles(uint8_t lastResult) {
        openAt(before(Top16));
        tap(Menu);
        // The last two of five games didn't take place, so they have no report.
        const History::FightRecord fight{
            .round = Top128,
            .name = "Lu Su",
            .battles = {{{Won, 1}, {Lost, ReportOfSecondGame}, {lastResult, 3}, {Won, -1}, {Lost, -1}}}};
        stage.server(on(C_2_S_COMPETITION_GET_SELF_FIGHT_HISTORY,
                        sends(S_2_C_COMPETITION_FIGHT_HISTORY, History{.roundCount = 8, .records = {fight}})));
        tap("My battles");
    }
};

TEST_F(OwnCupBattles, AWinnerAlsoSeesTheRoundsWithoutAnOpponent) {
    openBattles(Won);
    expect({"Heats 1", "Opponent", "Lu Su", "Score", "2:1"});
    expect({"W", "L"});
    EXPECT_FALSE(stage.shows("D"));                              // would stand for a draw
    EXPECT_EQ(std::ranges::count(stage.texts(), "Bye"), 3 * 3);  // three games each: heats, top 64 and top 32
    EXPECT_FALSE(stage.shows("Out of the tournament"));
}

TEST_F(OwnCupBattles, ALoserSeesNoLaterRounds) {
    openBattles(Lost);
    expect({"Lu Su", "1:2", "Out of the tournament"});
    EXPECT_EQ(std::ranges::count(stage.texts(), "Bye"), 3);  // the three games of the heats
}

TEST_F(OwnCupBattles, ATapOnAGameReplaysIt) {
    openBattles(Won);
    const CCPoint secondGame{535, 296};
    stage.tap(secondGame);
    EXPECT_EQ(G::reportId, CCDataUitls::convertReportIdToStr(ReportOfSecondGame));
}

TEST_F(CupTournament, TheListShowsTheFightsOfThePlayerTappedLast) {
    openFightOfQianBo();
    // Taps a player who has fought against `opponent`.
    const auto tapPlayer = [&](const char* player, const char* opponent) {
        const Packet_S2C_CompetitionFightHistory fights{.roundCount = 8,
                                                        .records = {{.round = Heats, .name = opponent}}};
        stage.server(on(C_2_S_COMPETITION_GET_FIGHT_HISTORY, sends(S_2_C_COMPETITION_FIGHT_HISTORY, fights)));
        stage.tap(player);
    };
    stage.moveServer(3);
    tapPlayer("Qian Bo", "Opponent of Qian Bo");
    stage.run(1);
    Notifications::shared().post(Competition::StageEnded);  // closes the list of Qian Bo
    stage.run(0.1f);
    tapPlayer("Chu Ming", "Opponent of Chu Ming");
    stage.run(9);  // until both replies have arrived
    expect({"Opponent of Chu Ming"});
}

// The list "My battles" leaves out the round in progress. A tournament with more players needs more heats, so it
// reaches each round later. The list must follow the player's own tournament, even if the screen shows another one.
TEST_F(CupTournament, AllFightsOfThePlayerAreListedEvenIfTheScreenShowsABiggerTournament) {
    openAt(during(Top64));
    constexpr int lengthOfRound = 20 * 60;
    const Packet_S2C_CompetitionServerTime afterThisRound{uint32_t(Competition::now() + lengthOfRound)};
    const Packet_S2C_CompetitionSignupNum manyPlayers{1000};  // the player's own tournament has 200
    stage.server(on(C_2_S_COMPETITION_GET_SERVER_TIME, sends(S_2_C_COMPETITION_SERVER_TIME, afterThisRound)) +
                 on(C_2_S_COMPETITION_GET_SIGNUP_NUM, sends(S_2_C_COMPETITION_SIGNUP_NUM, manyPlayers)));
    tap(Levels), tap("The captains");  // the bigger tournament
    tap(Menu);
    tap("My battles");
    // The round of 64 has just ended, so the list also contains the player's opponent in that round.
    const auto& lastFight = G::s_competitionFightHistory.records.back();
    ASSERT_EQ(lastFight.round, Top64);
    expect({"Heats 1", "Top 128", lastFight.name.str().c_str()});
}

// Opens the menu during the sign-up for the tournament between servers.
struct CupMenu : CupTournament {
    CupMenu() {
        openAt(BetweenServers + SignUp);
        tap(Menu);
    }
};

TEST_F(CupMenu, TheRulesShowTheRewards) {
    // Entry 8 contains the rewards of the winner: 700 silver for each of the player's 200 levels, and 650 merit. Entry
    // 7 contains the reward of the other player in the final.
    const std::string rewards = R"({"8": ["1x700x1", "4x650x0"], "7": ["4x320x0"]})";
    arrives(R"(send(S_2_C_COMPETITION_CONFIG, u8(0), counted('{"roundReward":)" + rewards + "}'))");
    tap("Rules");
    for (const char* text : {"Winner", "140000", "650", "320"})
        EXPECT_EQ(std::ranges::count(stage.texts(), text), 1) << text;
}

TEST_F(CupMenu, EachOfItsWindowsCanBeClosed) {
    for (const char* window : {"Rules", "My battles", "My cheers"}) {
        tap(window);
        tap("Close");
        EXPECT_FALSE(stage.shows("Close")) << window;
    }
}

TEST_F(CupMenu, ThePlayerCanSaveHisPresentArmyForTheTournament) {
    const char* const saveArmy = "d904.png";
    tap(saveArmy);
    expect({"Fight with your present army from now on?"});
    tap("OK");
    expect({"Your army has been saved"});
}

TEST_F(CupMenu, TheFormationsCloseWhenTheNextStageBegins) {
    const char* const formations = "d900.png";
    tap(formations);
    expect({"CCFormationDialog"});
    passTime(1000);   // more than the rest of the sign-up
    stage.run(1.3f);  // the screen looks at the time every second
    EXPECT_FALSE(stage.shows("CCFormationDialog"));
}

TEST_F(CupMenu, TheLeaveButtonClosesTheTournament) {
    tap("Leave");
    EXPECT_FALSE(stage.shows("CCCompetitionDialog"));
}

TEST_F(CupTournament, TheInspireButtonIgnoresTapsWhileAMenuCoversIt) {
    openAt(before(Top128));
    tap(Menu);
    arrives(sendsAttacker(G::accinfo.roleName));  // creates the button again, below the menu
    stage.run(0.1f);
    tap("Inspire");
    EXPECT_FALSE(stage.hasSent<Packet_C2S_CompetitionInspire>());
}

TEST_F(CupTournament, TwoInspirationsBothStrengthenTheArmyEvenIfTheRepliesAreLate) {
    openAt(before(Top128));
    passTime(-200);                 // keeps the game in the same stage during this test
    stage.moveServer(Timeout + 5);  // so the player can tap again before the first reply arrives
    stage.tap("Inspire");
    stage.run(Timeout);
    stage.tap("Inspire");
    stage.run(Timeout + 15);                          // until both replies have arrived
    EXPECT_EQ(inspirations(), (Inspirations{1, 1}));  // the server strengthens the weaker of attack and defence
}

TEST_F(CupTournament, TheScreenSwitchesToTheTournamentBetweenServersWhenItBegins) {
    openAt(SignUp);
    expect({OwnServersTitle});
    // After a tournament on the player's own server comes one between servers.
    arrives(std::string(SkipOneTournament) + "asks(C_2_S_COMPETITION_GET_SERVER_TIME)");
    stage.run(1.5f);  // the screen looks at the time every second
    expect({AllServersTitle});
}

TEST_F(CupTournament, AMissingBracketIsRequestedOnlyEveryFiveSeconds) {
    openAt(before(Top32), repliesWithoutBracket);
    stage.sent.clear();
    stage.run(22);
    EXPECT_EQ(stage.timesSent<Packet_C2S_CompetitionGetFightPair>(), 22 / 5);
}

TEST_F(CupTournament, TheScreenCanBeClosedEvenIfTheServerHasNoBracketYet) {
    openAt(before(Top32), repliesWithoutBracket);
    tap(ClosePanel);
    EXPECT_FALSE(stage.shows("CCCompetitionDialog"));
}

TEST_F(CupTournament, TheHistoryListsAFightOnceEvenIfItsRecordArrivesTwice) {
    const std::string once =
        sendsRecords({{.round = Semis, .fightNo = 1, .isWin = 1, .name1 = "A", .name2 = "B", .reportNo = 5}}) +
        "send(S_2_C_COMPETITION_BATTLE_RECORD_END)";
    openAt(before(Final), on(C_2_S_COMPETITION_GET_BATTLE_RECORD, once + once));
    tap("History");
    tap("Last round");  // builds the list again, now that both records have arrived
    EXPECT_EQ(std::ranges::count(stage.texts(), "Replay"), 1);
}

TEST_F(CupTournament, TheNextStageIsRequestedAgainIfTheReplyIsLost) {
    openAt(before(Top128));
    stage.server("unanswered(C_2_S_COMPETITION_GET_CONFIG)");  // the screen needs this reply to show the next stage
    endCountdown();
    EXPECT_EQ(CCCompetitionDialog::Self()->stage().refreshTime, -1);  // the end of the next stage is still unknown
    stage.server(repliesWithEmptyConfig);
    stage.run(Timeout);
    EXPECT_NE(CCCompetitionDialog::Self()->stage().refreshTime, -1);
}

TEST_F(CupTournament, TheFightsAreRequestedAgainIfTheReplyIsLost) {
    const Packet_S2C_CompetitionFightPlayers withoutPlayers{.round = Top32, .roundCount = 8};
    const struct {
        int step;
        std::string answer;
        const char* shown;
    } cases[] = {{before(Top128), sendsEmptyFight(Top128), "Other pair"},  // a button that only a single fight has
                 {before(Top32),
                  sends(S_2_C_COMPETITION_FIGHT_PLAYERS, withoutPlayers) + "send(S_2_C_COMPETITION_FIGHT_PLAYERS_END)",
                  "c293_1.png"}};  // the tab of a round
    for (const auto& one : cases) {
        openAt(one.step, "unanswered(C_2_S_COMPETITION_GET_FIGHT_PAIR)");
        EXPECT_FALSE(stage.shows(one.shown));
        stage.server(on(C_2_S_COMPETITION_GET_FIGHT_PAIR, one.answer));
        stage.run(Timeout);
        expect({one.shown});
        tap(ClosePanel);
    }
}

TEST_F(CupTournament, ClosesByItselfIfAReplyIsLost) {
    open("CCCompetitionDialog", "unanswered(C_2_S_COMPETITION_GET_CONFIG)");
    EXPECT_FALSE(stage.shows("Schedule"));  // The screen is still empty.
    stage.run(Timeout);
    EXPECT_FALSE(stage.shows("CCCompetitionDialog"));
}

}  // namespace
