#include "engine/Clock.h"
#include "engine/Json.h"
#include "engine/Keyboard.h"
#include "features/team_battle/CCMultiBattleDialog.h"
#include "features/team_battle/CCMultiBattleRewardDialog.h"
#include "features/team_battle/TeamBattle.h"
#include "hud/CCGamePublicWidget.h"
#include "net/messages/activities.h"
#include "net/messages/character.h"
#include "net/messages/city.h"
#include "net/messages/generals.h"
#include "start/Crowding.h"
#include "state/CCDataUitls.h"
#include "state/event_details.h"
#include "state/fightForce.h"
#include "state/generals.h"
#include "state/GlobelValue.h"
#include "state/team_battle.h"
#include "support/PlayerTest.h"

namespace {

using namespace Protocol;
namespace G = GlobelValue;

// A team of the sample server, as a Lua expression
const std::string OwnTeam = "player.team";
std::string team(int id) { return "teamBattle.teams[" + to_str(id) + "]"; }

// A team is new, or has changed.
std::string sendsTeam(const std::string& team) {
    return "send(S_2_C_CROSS_SERVER_CORPS_INFO, teamBattle.teamRecord(" + team + ")) ";
}
std::string sendsDissolved(int32_t teamId) {
    return sends(S_2_C_CROSS_SERVER_CORPS_DISS, Packet_S2C_CrossServerCorpsDiss{teamId});
}
// Another player has left his team.
std::string sendsLeaving(int32_t teamId) {
    return sends(S_2_C_CROSS_SERVER_CORPS_PLAYER_LEAVE,
                 Packet_S2C_CrossServerCorpsPlayerLeave{.unknown0 = teamId, .accId = 5});
}
std::string sendsState(CorpsBattleState state, int32_t ownTeam = 0) {
    return sends(S_2_C_CROSS_SERVER_CORPS_PLAYER_STATE, Packet_S2C_CrossServerCorpsPlayerState{ownTeam, state});
}
std::string sendsCountdown(CorpsBattleState state, int32_t seconds) {
    return sends(S_2_C_CROSS_SERVER_CORPS_BATTLE_DOWN_TIME, Packet_S2C_CrossServerCorpsBattleDownTime{state, seconds});
}
// All teams of the player's server
std::string sendsTeams(const Packet_S2C_CrossServerAllCorpsInfo& teams = {.endMark = -1}) {
    return sends(S_2_C_CROSS_SERVER_ALL_CORPS_INFO, teams);
}

struct TeamLobby : VeteranTest {
    void openLobby(const std::string& before = "") { open("CCMultiBattleDialog", before); }
    // Opens the lobby as the leader of a team. The event has been in this state for `ago` seconds.
    void openWithTeam(CorpsBattleState state, int ago = 0) {
        arrives(foundsTeam);
        openLobby(begins(state, ago));
    }
    static std::string begins(CorpsBattleState state, int ago = 0) {
        return "teamBattle.course.begin(" + to_str(int(state)) + "," + to_str(ago) + ") ";
    }
    static const LobbyModel& model() { return CCMultiBattleDialog::pThis->model(); }
    void hear(const std::string& script) {
        arrives(script);
        stage.run(0.3f);
    }
    void typeLeader(const std::string& name) {
        tap(SearchField);
        stage.type(name);
    }
    void search(const std::string& name) {
        typeLeader(name);
        tap(Outside);
        tap("Search");
    }
    // The player founds a team. Five other players join it at once.
    const std::string foundsTeam = "received(player.link, u32(C_2_S_CROSS_SERVER_CORPS_CREATE) .. u32(0) .. u32(0))";
    static constexpr int32_t FoundedTeam = 900;  // its id
    // Returns a script that sends a match of the founded team.
    static std::string sendsMatchAgainstZhao(int32_t beginTime);

    static constexpr CCPoint CountryBox{300, 153}, ServerBox{625, 153}, Previous{455, 153}, Next{583, 153};
    static constexpr CCPoint SearchField{447, 114}, Outside{130, 400};  // a tap outside the field ends the typing
    static constexpr CCPoint FirstJoinButton{683, 330};
    static constexpr const char *SignUpBanner = "d945_1.png", *BeforeMatchBanner = "d945_2.png",
                                *MatchBanner = "d945_4.png", *OverBanner = "d945_5.png";
    // The buttons at the lower edge
    static constexpr const char *Formations = "c286_1.png", *Strengthen = "c287_1.png", *Souls = "c288_1.png",
                                *Etchings = "c289_1.png", *RecordTroops = "c290_1.png";
};

TEST_F(TeamLobby, TheArrowsRequestTheNextAndThePreviousPageOfTeams) {
    openLobby();
    expect({"1/2", "Qian Bo's team", SignUpBanner, "You are in no team"});
    EXPECT_EQ(crowdedTexts(), "");
    tap(Next);
    EXPECT_EQ(stage.lastSent<Packet_C2S_CrossServerCorpsOther>().firstIndex, 10);
    expect({"2/2"});
    EXPECT_EQ(model().page.size(), 4u);
    tap(Previous);
    EXPECT_EQ(stage.lastSent<Packet_C2S_CrossServerCorpsOther>().firstIndex, 0);
}

TEST_F(TeamLobby, TheTeamsOfAllServersAreListedWhenTheFilterForThisServerIsOff) {
    openLobby();
    tap(ServerBox);
    stage.settle();
    for (int i = 0; i < 3; ++i) tap(Next);
    // The last page shows 6 of 26 teams. 14 teams belong to this server, and 12 to other servers.
    expect({"3/3"});
    EXPECT_EQ(model().page.size(), 6u);
    expect({("[" + model().page[0].serverName.str() + "]").c_str()});

    const std::string lord = model().page[5].leaderName.str();
    search(lord);
    ASSERT_EQ(model().page.size(), 1u);
    EXPECT_EQ(model().page[0].leaderName.str(), lord);
}

TEST_F(TeamLobby, TheTeamListKeepsItsPageAndSearchWhenAnotherPlayerLeavesATeam) {
    openLobby();
    tap(Next);
    hear(sendsLeaving(3));
    expect({"2/2"});
    search("an B");
    hear(sendsLeaving(3));
    EXPECT_EQ(model().page.size(), 1u);
}

TEST_F(TeamLobby, TheJoinButtonAppearsAsSoonAsThePlayerIsStrongEnough) {
    const CorpsInfo team{.teamId = 77,
                         .leaderName = "Zhao",
                         .needLevel = 1,
                         .needPower = CCDataTools::resetFormationPower() + 5,
                         .power = 5,
                         .country = G::charInfo.country,
                         .memberCount = 3};
    openLobby(on(C_2_S_CROSS_SERVER_ALL_CORPS_INFO, sendsTeams({-1, {team}}) + sendsState(CorpsSignUp)));
    EXPECT_FALSE(stage.shows("Join"));
    G::generalMap.at(CCDataTools::getFormationInUse()->places[0].generalId).leader += 5;
    stage.run(0.3f);
    expect({"Join"});
}

TEST_F(TeamLobby, TeamsCanBeFilteredByLeaderAndCountry) {
    openLobby();
    search("an B");
    ASSERT_EQ(model().page.size(), 1u);
    expect({"Qian Bo's team", "1/1"});
    search("qian");
    EXPECT_TRUE(model().page.empty());
    search("");
    expect({"1/2"});
    tap(CountryBox);
    EXPECT_FALSE(model().page.empty());
    for (const CorpsInfo& team : model().page) EXPECT_EQ(team.country, G::charInfo.country);
}

TEST_F(TeamLobby, ANewTeamInTheListDoesNotInterruptTypingIntoTheSearchField) {
    openLobby();
    typeLeader("an");
    for (const int32_t id : {77, 78}) {
        const CorpsInfo team{.teamId = id, .leaderName = "Zhao", .power = 5, .country = 1, .memberCount = 3};
        hear(sends(S_2_C_CROSS_SERVER_CORPS_INFO, Packet_S2C_CrossServerCorpsInfo{team}));
    }
    expect({"an"});
    Keyboard::shared().insert(" B");
    tap(Outside);
    tap("Search");
    EXPECT_EQ(model().page.size(), 1u);
}

TEST_F(TeamLobby, TheJoinButtonAppearsOnlyForTeamsThatAcceptThePlayer) {
    const int own = G::charInfo.country, level = G::mainLevel(), force = CCDataTools::resetFormationPower();
    const struct {
        int country, level, power, members;
        bool isOffered;
    } cases[] = {{own, level, force, 29, true}, {own % 3 + 1, 0, 0, 1, false}, {own, level + 1, 0, 1, false},
                 {own, 0, force + 1, 1, false}, {own, 0, 0, 30, false},        {9, 0, 0, 1, false}};
    for (const auto& one : cases) {
        const CorpsInfo team{.teamId = 77,
                             .leaderName = "Zhao",
                             .needLevel = one.level,
                             .needPower = one.power,
                             .power = 5,
                             .country = one.country,
                             .memberCount = one.members};
        openLobby(on(C_2_S_CROSS_SERVER_ALL_CORPS_INFO, sendsTeams({-1, {team}}) + sendsState(CorpsSignUp)));
        EXPECT_EQ(stage.shows("Join"), one.isOffered) << &one - cases;
        if (one.isOffered) {
            tap("Join");
            EXPECT_EQ(stage.lastSent<Packet_C2S_CrossServerCorpsPlayerJion>().teamIndex, 77);
            expect({"That is not possible now"});
            EXPECT_FALSE(stage.shows("You have joined the team"));
        }
        tap("Close");
    }
}

TEST_F(TeamLobby, APlayerWhoLeavesHisTeamCanFoundOne) {
    openLobby();
    tap(CountryBox);
    const CorpsInfo team = model().page.at(0);
    tap(FirstJoinButton);
    expect({"You have joined the team", "You have signed up"});
    EXPECT_FALSE(stage.shows("Join") || stage.shows("Found"));
    EXPECT_EQ(model().signedInfo->teamId, team.teamId);
    EXPECT_EQ(model().signedInfo->memberCount, team.memberCount + 1);
    EXPECT_EQ(crowdedTexts(), "");

    hear("received(player.link, u32(C_2_S_CROSS_SERVER_CORPS_PLAYER_LEAVE) .. u32(0)) " +
         sends(S_2_C_CROSS_SERVER_CORPS_PLAYER_LEAVE, Packet_S2C_CrossServerCorpsPlayerLeave{}));
    expect({"You have not signed up", "Found"});
}

TEST_F(TeamLobby, TheWaitBeforeJoiningAnotherTeamShowsMinutesAndSecondsButNoHours) {
    openLobby();
    const Packet_S2C_CrossServerCorpsCdInfo tooSoonToJoin{.kind = 1, .leftSeconds = 3600 + 125};
    hear(sends(S_2_C_CROSS_SERVER_CORPS_CD_INFO, tooSoonToJoin));
    expect({"You can join a team again in 2 min 5 s"});
}

TEST_F(TeamLobby, ATeamFoundedByThePlayerIsShownAsHisOwnUntilItIsDissolved) {
    openLobby();
    tap(RecordTroops);
    expect({"Your troops could not be recorded"});
    hear(foundsTeam);
    expect({"6/30", "900", "Details"});
    tap(RecordTroops);
    expect({"Your troops are on record"});
    hear(sendsDissolved(1));
    EXPECT_FALSE(stage.shows("Qian Bo's team") || stage.shows("Your team has been dissolved"));
    hear("received(player.link, u32(C_2_S_CROSS_SERVER_CORPS_DISS) .. u32(" + to_str(FoundedTeam) + "))");
    expect({"Your team has been dissolved", "You are in no team"});
}

TEST_F(TeamLobby, ATeamIsListedOnlyOnceAfterAMemberLeaves) {
    openWithTeam(CorpsSignUp);
    hear(sendsLeaving(FoundedTeam) + sendsTeam(OwnTeam));
    tap(Next);
    expect({"2/2", "6/30"});
    // This server has 15 teams: the player's own and 14 others. The second page shows the last 5.
    EXPECT_EQ(model().page.size(), 5u);
}

TEST_F(TeamLobby, TheTeamListStaysOnItsPageWhenATeamChangesOrIsDissolved) {
    openLobby();
    tap(Next);
    hear(sendsTeam(team(3)));
    expect({"2/2"});
    hear(sendsDissolved(3));
    expect({"2/2"});
}

TEST_F(TeamLobby, TheSecondPageOfTeamsOpensEvenIfThereAreNoTeamsOfOtherServers) {
    openLobby(on(C_2_S_CROSS_SERVER_CORPS_OTHER,
                 "local ownCountry, first, total, onThisPage = message:u8(), message:u32(), 0, 0 "
                 "send(S_2_C_CROSS_SERVER_CORPS_OTHER, u8(0), u32(first), u32(total), u32(onThisPage))"));
    tap(Next);
    expect({"2/2"});
}

TEST_F(TeamLobby, TheLobbyShowsTheNextPhaseOfTheEventEvenIfAReplyIsLost) {
    openLobby(on(C_2_S_CROSS_SERVER_ALL_CORPS_INFO,
                 sendsTeams() + sendsState(CorpsLastHour) + sendsCountdown(CorpsLastHour, 2)));
    stage.server("unanswered(C_2_S_CROSS_SERVER_ALL_CORPS_INFO)");
    stage.run(4);  // after 2 seconds, the lobby asks for the next phase
    stage.server(begins(CorpsMatches) + on(C_2_S_CROSS_SERVER_ALL_CORPS_INFO, sendsTeams() + sendsState(CorpsMatches)));
    stage.run(Timeout);
    expect({BeforeMatchBanner});
}

TEST_F(TeamLobby, TheLobbyOpensEvenIfSomebodyLeavesATeamMeanwhile) {
    stage.moveServer(0);  // all messages arrive in one frame
    openLobby(
        on(C_2_S_CROSS_SERVER_ALL_CORPS_INFO,
           sendsTeams() + sendsState(CorpsSignUp) + "if not hasLeft then hasLeft = true " + sendsLeaving(5) + " end"));
    expect({SignUpBanner});
}

TEST_F(TeamLobby, TheLobbyOpensEvenIfTheMessageAboutThePlayersTeamIsMissing) {
    openLobby(on(C_2_S_CROSS_SERVER_ALL_CORPS_INFO,
                 "timesAsked = (timesAsked or 0) + 1 " + sendsTeams() + sendsCountdown(CorpsSignUp, 7200)));
    stage.run(Timeout + 1);
    EXPECT_EQ(stage.atServer("timesAsked"), "1");
    expect({SignUpBanner});
}

// The server sends the list of teams in parts. This part contains one team.
enum Part { Last = -1, Earlier };
std::string sendsPart(Part part, int teamId) {
    return "send(S_2_C_CROSS_SERVER_ALL_CORPS_INFO, i32(" + to_str(int(part)) + "), u32(1), teamBattle.teamRecord(" +
           team(teamId) + ")) ";
}

TEST_F(TeamLobby, TheTeamsAreListedWhenTheLastPartOfTheListHasArrived) {
    openLobby(on(C_2_S_CROSS_SERVER_ALL_CORPS_INFO, "timesAsked = (timesAsked or 0) + 1 " + sendsPart(Earlier, 1)));
    hear(sendsState(CorpsSignUp, 2));
    hear(sendsCountdown(CorpsSignUp, 100 * 3600 + 1));
    EXPECT_TRUE(model().page.empty());
    hear("assert(timesAsked == 1) " + sendsPart(Last, 2));
    EXPECT_EQ(model().page.size(), 2u);
    expect({"You have signed up"});
}

TEST_F(TeamLobby, TheTeamsAreListedOnlyOnceEvenIfTheListArrivesTwice) {
    openLobby();
    hear("received(player.link, u32(C_2_S_CROSS_SERVER_ALL_CORPS_INFO))");
    expect({"1/2"});
}

TEST_F(TeamLobby, ThePlayerDoesNotJoinAnotherTeamByMistakeWhenTheListChanges) {
    openLobby();
    tap(CountryBox);
    // Taps a button "Join" in the middle of the list, and returns the id of its team.
    const auto joined = [&] {
        stage.tap({683, 210});
        return stage.lastSent<Packet_C2S_CrossServerCorpsPlayerJion>().teamIndex;
    };
    stage.server("on(C_2_S_CROSS_SERVER_CORPS_PLAYER_JION, function() end)");
    dragVia({520, 220}, {520, 260}, {520, 390});
    stage.run(1);  // waits until the list has stopped
    const int32_t before = joined();
    stage.run(Timeout);
    hear("teamBattle.teams[1].needLevel = 3 " + sendsTeam(team(1)));
    EXPECT_EQ(joined(), before);
    EXPECT_NE(before, model().page.at(1).teamId);  // this team would be there if the list had jumped to its top
}

TEST_F(TeamLobby, ATeamIsListedOnlyOnceEvenIfItChangesWhileTheListLoads) {
    openLobby(on(C_2_S_CROSS_SERVER_ALL_CORPS_INFO,
                 sendsPart(Earlier, 1) + sendsTeam(team(2)) + sendsPart(Last, 2) + sendsState(CorpsSignUp)));
    EXPECT_EQ(model().page.size(), 2u);

    // A team of another server must also be listed only once. The last page shows whether the list has grown.
    tap(ServerBox);
    stage.settle();
    ASSERT_EQ(model().totalPage, 2);
    tap(Next);
    EXPECT_EQ(model().page.size(), 4u);
    hear(sendsTeam(team(15)));
    EXPECT_EQ(model().page.size(), 4u);
    hear(sendsDissolved(15));
    EXPECT_EQ(model().page.size(), 3u);
}

TEST_F(TeamLobby, TheListOfAllTeamsOpensOnPageOneEvenIfAnotherPageWasStillLoading) {
    openLobby();
    stage.moveServer(1);
    stage.tap(Next);
    stage.run(0.4f);
    stage.tap(ServerBox);
    stage.settle();
    EXPECT_EQ(model().pageOrder, 1);
}

TEST_F(TeamLobby, ADoubleTapOnTheJoinButtonShowsNoError) {
    openLobby();
    tap(CountryBox);  // hides the teams of other countries
    stage.moveServer(1);
    for (int i = 0; i < 2; ++i) {
        stage.tap(FirstJoinButton);
        stage.run(0.5f);
    }
    stage.settle();
    expect({"You have joined the team"});
    EXPECT_FALSE(stage.shows("That is not possible now"));
}

TEST_F(TeamLobby, ADoubleTapRecordsThePlayersTroopsWithoutAnError) {
    openLobby();
    tap(CountryBox);
    tap(FirstJoinButton);
    stage.moveServer(1);
    for (int i = 0; i < 2; ++i) {
        stage.tap(RecordTroops);
        stage.run(0.5f);
    }
    stage.settle();
    expect({"Your troops are on record"});
    for (const char* refusal :
         {"You can record your troops again in 0 min 59 s", "You can record your troops again in 1 min 0 s"})
        EXPECT_FALSE(stage.shows(refusal));
}

std::string TeamLobby::sendsMatchAgainstZhao(int32_t beginTime) {
    const CorpsMatchInfo match{.matchIndex = 8,
                               .beginTime = beginTime,
                               .firstTeam = 3,
                               .secondTeam = FoundedTeam,
                               .firstLeader = "Zhao",
                               .firstServer = "Jade Gate",
                               .secondLeader = "Me",
                               .secondServer = "Home"};
    return sends(S_2_C_CROSS_SERVER_CORPS_MATCH_LIST, Packet_S2C_CrossServerCorpsMatchList{-1, {match}});
}

TEST_F(TeamLobby, TheMatchScheduleNamesTheOpponentEvenIfThePlayersTeamLoadsLater) {
    openWithTeam(CorpsMatches);
    hear(sendsState(CorpsMatches) + sendsMatchAgainstZhao(9));
    hear(sendsState(CorpsMatches, FoundedTeam));
    EXPECT_EQ(model().schedule.at(0).opponent, "[Jade Gate]Zhao");
}

TEST_F(TeamLobby, TheTypedSearchTextStaysWhenATeamChanges) {
    openLobby();
    typeLeader("an B");
    tap(Outside);
    hear(sendsTeam(team(1)));
    tap("Search");
    EXPECT_EQ(model().page.size(), 1u);
}

TEST_F(TeamLobby, TheLobbyIgnoresTapsOnADialogAboveItEvenIfATeamChanges) {
    openLobby();
    tap(Formations);
    hear(sendsTeam(team(1)));
    tap({760, 452});  // where the lobby has its button "Close"
    EXPECT_NE(CCMultiBattleDialog::pThis, nullptr);
}

TEST_F(TeamLobby, NewTeamsThatAppearInQuickSuccessionAreAllListed) {
    openLobby();
    tap(Next);  // to the last page, which has 4 teams
    hear(sendsTeam(team(15)) + sendsTeam(team(16)) + sendsTeam(team(17)));
    EXPECT_EQ(model().page.size(), 7u);
    hear(sendsDissolved(1) + sendsDissolved(2) + sendsDissolved(3));
    EXPECT_EQ(model().page.size(), 4u);
}

TEST_F(TeamLobby, TheLobbyClosesIfTheServerDoesNotReply) {
    openLobby("unanswered(C_2_S_CROSS_SERVER_ALL_CORPS_INFO)");
    expect({"CCProgress"});
    stage.run(Timeout);
    EXPECT_EQ(CCMultiBattleDialog::pThis, nullptr);
}

TEST_F(TeamLobby, TheBannerShowsTheRightPhaseEvenIfTheServerReportsAFailure) {
    constexpr int Day = 24 * 3600, ClosesLobby = 7;
    const struct {
        int elapsed, reason;
        const char* banner;
    } cases[] = {{2 * Day - 10, 6, SignUpBanner}, {2 * Day, 6, BeforeMatchBanner}, {12 * Day, ClosesLobby, OverBanner}};
    openLobby();
    for (const auto& one : cases) {
        G::s_crossServerCorpsInfoStu.startTime = CCDataUitls::serverTime() - one.elapsed;
        hear("send(S_2_C_BATTLE_FAILED, u8(" + to_str(one.reason) + "))");
        expect({one.banner, "The team battle cannot be reached. Try again later."});
        tap("OK");
        EXPECT_EQ(CCMultiBattleDialog::pThis == nullptr, one.reason == ClosesLobby);
    }
}

TEST_F(TeamLobby, TheBannerShowsEachPhaseOfTheEvent) {
    openWithTeam(CorpsSignUp, 597);  // on the sample server, the sign-up lasts for 600 seconds
    EXPECT_EQ(G::s_crossServerCorpsPlayerState.state, CorpsSignUp);
    stage.run(5);
    EXPECT_EQ(G::s_crossServerCorpsPlayerState.state, CorpsLastHour);
    expect({SignUpBanner, "00:59:58"});
    Clock::advance(3590);
    stage.run(10);
    expect({BeforeMatchBanner, "Ranking"});
    // The screen counts down to the beginning of the match, 40 minutes before its end.
    EXPECT_EQ(model().countdownTimestampReal - model().countdownTimestamp, 2400);
    stage.run(60);
    expect({MatchBanner});
    stage.server(begins(CorpsBattleOver));
    hear(sendsCountdown(CorpsMatches, 0));
    stage.run(1.5f);
    expect({OverBanner});
    EXPECT_EQ(model().rankList.size(), 10u);
}

TEST_F(TeamLobby, TheMatchScheduleContainsPastAndPlannedMatches) {
    openWithTeam(CorpsMatches);
    const auto& slots = model().schedule;
    ASSERT_EQ(slots.size(), 10u);
    using Slot = ScheduleSlot;
    const std::tuple<Slot::Stage, bool, bool, bool> expected[] = {// won, has a report, has an opponent
                                                                  {Slot::Decided, true, true, true},
                                                                  {Slot::Decided, false, true, true},
                                                                  {Slot::Decided, true, false, false},
                                                                  {Slot::Planned, false, false, true},
                                                                  {Slot::Unknown, false, false, false}};
    for (size_t i = 0; i < std::size(expected); ++i)
        EXPECT_EQ(std::tuple(slots[i].stage, slots[i].isWin, slots[i].reportId != 0, !slots[i].opponent.empty()),
                  expected[i])
            << i;
    EXPECT_EQ(slots[3].matchIndex, 4);

    G::s_crossServerCorpsMatchList.clear();
    const int in2025 = 125, march = 2;
    hear(sendsMatchAgainstZhao(int32_t(CCDataUitls::getTimeStampByDay(in2025, march, 7, 9, 5, 0))));
    EXPECT_EQ(slots[0].opponent, "[Jade Gate]Zhao");
    EXPECT_EQ(slots[0].beginTime, "3-7 09:05");
}

TEST_F(TeamLobby, TheRankingShowsATeamsServerAndPowerWhileAFingerTouchesIt) {
    openWithTeam(CorpsMatches);
    hear(
        "send(S_2_C_CROSS_SERVER_CORPS_BATTLE_RANK, rows(u32, { teamBattle.teams[7], teamBattle.teams[15] }, "
        "teamBattle.teamRecord))");
    const CorpsInfo second = G::s_crossServerCorpsBattleRank.teams.at(1);
    ASSERT_EQ(model().rankList.size(), 2u);
    tap("Ranking");
    expect({(to_str(second.rank) + "." + second.leaderName.str()).c_str()});
    stage.touchDown({300, 320});  // the second team
    expect({second.serverName.str().c_str(), to_str(second.power).c_str()});
    stage.touchUp({300, 320});
    EXPECT_FALSE(stage.shows("Server: "));
    stage.touchDown({300, 290});  // below the last team
    EXPECT_FALSE(stage.shows("Server: "));
    stage.touchUp({300, 290});
}

TEST_F(TeamLobby, TheOpenRankingShowsTeamsThatTheServerSendsLater) {
    openLobby(on(C_2_S_CROSS_SERVER_ALL_CORPS_INFO, sendsTeams() + sendsState(CorpsMatches)));
    tap("Ranking");
    hear("send(S_2_C_CROSS_SERVER_CORPS_BATTLE_RANK, rows(u32, { teamBattle.teams[7] }, teamBattle.teamRecord))");
    const CorpsInfo& first = G::s_crossServerCorpsBattleRank.teams.at(0);
    expect({(to_str(first.rank) + "." + first.leaderName.str()).c_str()});
}

// `s_crossServerCorpsInfoStu` contains the rewards by rank: "50" is for the ranks down to 50. First comes what only the
// leader gets, and then what all members get. "33" means defence points, and "37" means feats.
TEST_F(TeamLobby, ATeamGetsTheRewardOfTheTierThatContainsItsRank) {
    G::s_crossServerCorpsInfoStu.text =
        R"({"10": [{"33": 1, "37": 2}, {"33": 3, "37": 4}], "3": [{}, {"33": 30}], "top": 5, "20": []})";
    for (const auto& [rank, merit] : {std::pair{0, 0}, {1, 30}, {3, 30}, {4, 3}, {10, 3}, {11, 0}, {21, 0}})
        EXPECT_EQ(TeamBattle::rewardOf(rank).teamMerit, merit) << rank;
    CCMultiBattleRewardDialog::addDialogToScene(nullptr, readJson(R"({"rank": 5, "score": 9})"));
    expect({"Your team has scored 9 and reached rank 5.\nYou get 3 defence points and 4 feats."});
    G::s_crossServerCorpsInfoStu.text = "[1]";
    EXPECT_TRUE(TeamBattle::rewardTiers().empty());
}

TEST_F(TeamLobby, TheRulesShowTheRewardForTheRankOfThePlayersTeam) {
    openWithTeam(CorpsMatches);
    G::s_crossServerCorpsInfoStu.text =
        R"({"1": [{}, {"33": 9, "37": 8}], "50": [{"33": 1, "37": 2}, {"33": 3, "37": 4}]})";
    tap("Rules");
    // The team's score and rank, what each member gets, and what the leader gets in addition
    EXPECT_TRUE(stage.shows(game_str("multibattle.instruction.text2", 6, model().signedInfo->rank, 3, 4, 1, 2) +
                            "Rank 1: 9 defence points, 8 feats\nRanks 2 to 50: 3 defence points, 4 feats"));
}

TEST_F(TeamLobby, TheRewardCanBeTakenOnlyOnce) {
    stage.server("player.teamReward = nil before = owned(Feats)");
    openWithTeam(CorpsBattleOver);
    tap("Close");
    stage.scene()->addChild(make<CCGamePublicWidget>(true), 0, CCGamePublicWidget::Tag);
    stage.run(2);
    tap("f215.png");  // the icon of the event
    expect({OverBanner});
    tap("Close");
    const char* const rewardIcon = "f219.png";
    tap(rewardIcon);
    expect(
        {"Your team has scored 9 and reached rank 8.\nYou get 400 defence points and 200 feats,\n"
         "and as its leader 200 defence points and 100 feats more."});
    tap("Take");
    stage.run(2);
    EXPECT_FALSE(stage.shows(rewardIcon));
    arrives(
        "received(player.link, u32(C_2_S_CROSS_SERVER_CORPS_BATTLE_REWARD) .. u32(1)) assert(owned(Feats) == before + "
        "300)");
}

TEST_F(TeamLobby, TheShortcutForStrengtheningEquipmentNeedsLevel110) {
    openLobby();
    G::buildings[0]->level = 99;
    tap(Etchings);
    expect({"Needs level 100 and campaign 19"});
    tap("OK");
    G::buildings[0]->level = 109;
    tap(Strengthen);
    expect({"You have not come that far yet"});
    G::buildings[0]->level = 110;
    tap(Strengthen);
    expect({"CCIntensifyDialog"});
}

TEST_F(TeamLobby, TheShortcutToTheSoulBeastsNeedsLevel120) {
    openLobby();
    G::buildings[0]->level = 119;
    tap(Souls);
    expect({"You have not come that far yet"});
    G::buildings[0]->level = 120;
    tap(Souls);
    expect({"CCNewGeneralSoulDialog"});
}

}  // namespace
