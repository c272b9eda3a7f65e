#include <algorithm>

#include "engine/Json.h"
#include "engine/Keyboard.h"
#include "features/team_battle/CCMultiBattleDialog.h"
#include "features/team_battle/CCMultiBattleRewardDialog.h"
#include "features/team_battle/TeamBattle.h"
#include "hud/CCGamePublicWidget.h"
#include "net/messages/activities.h"
#include "net/messages/campaign.h"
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
constexpr int QianBosTeam = 1;  // the first team in the list

// A team is new, or has changed.
std::string sendsTeam(const std::string& team) {
    return "send(S_2_C_CROSS_SERVER_CORPS_INFO, teamBattle.teamRecord(" + team + ")) ";
}
std::string sendsDissolved(int32_t teamId) {
    return sends(S_2_C_CROSS_SERVER_CORPS_DISS, Packet_S2C_CrossServerCorpsDiss{teamId});
}
// Another player has left this team.
std::string sendsLeaving(int32_t teamId) {
    return sends(S_2_C_CROSS_SERVER_CORPS_PLAYER_LEAVE,
                 Packet_S2C_CrossServerCorpsPlayerLeave{.unknown0 = teamId, .accId = 5});
}
std::string sendsState(CorpsBattleState state, int32_t ownTeam = 0) {
    return sends(S_2_C_CROSS_SERVER_CORPS_PLAYER_STATE, Packet_S2C_CrossServerCorpsPlayerState{ownTeam, state});
}
// This phase of the event ends in this many seconds.
std::string sendsCountdown(CorpsBattleState state, int32_t seconds = 3600) {
    return sends(S_2_C_CROSS_SERVER_CORPS_BATTLE_DOWN_TIME, Packet_S2C_CrossServerCorpsBattleDownTime{state, seconds});
}
// A new team of the player's server, whose leader is called Zhao.
std::string sendsZhaosTeam(int32_t teamId) {
    return sends(S_2_C_CROSS_SERVER_CORPS_INFO,
                 Packet_S2C_CrossServerCorpsInfo{{.teamId = teamId, .leaderName = "Zhao"}});
}
// All teams of the player's server
std::string sendsTeams(const Packet_S2C_CrossServerAllCorpsInfo& teams = {.endMark = -1}) {
    return sends(S_2_C_CROSS_SERVER_ALL_CORPS_INFO, teams);
}

// `teams` is a list of Lua expressions.
std::string sendsRanking(const std::string& teams) {
    return "send(S_2_C_CROSS_SERVER_CORPS_BATTLE_RANK, rows(u32, { " + teams + " }, teamBattle.teamRecord))";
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
    // Also waits until the lobby shows what has arrived.
    void arrives(const std::string& script) {
        VeteranTest::arrives(script);
        stage.run(0.3f);
    }
    // Hides the teams of other countries, which the player can't join.
    void listOwnCountry() { tap(CountryBox); }
    // Joins the first team of the player's country.
    void joinTeam() {
        listOwnCountry();
        tap(FirstJoinButton);
    }
    // The level of the main city is the player's level.
    static void setLevel(int level) { G::buildings[0]->level = level; }
    // Shows the main screen's icons, among them those of the event and its reward.
    void showIcons() {
        stage.scene()->addChild(make<CCGamePublicWidget>(true), 0, CCGamePublicWidget::Tag);
        stage.run(2);
    }
    static constexpr const char *EventIcon = "f215.png", *RewardIcon = "f219.png";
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
    const std::string foundsTeam = "asks(C_2_S_CROSS_SERVER_CORPS_CREATE, u32(0), u32(0))";
    static constexpr int32_t FoundedTeam = 900;  // its id

    // Returns a script that makes the server list only this team, which isn't the player's own.
    static std::string listsOnly(const CorpsInfo& team) {
        return on(C_2_S_CROSS_SERVER_ALL_CORPS_INFO, sendsTeams({-1, {team}}) + sendsState(CorpsSignUp));
    }

    // The teams 1 to 14 belong to the player's server. The other 12 teams belong to other servers.
    static constexpr int TeamsOfThisServer = 14, AllTeams = 26, TeamsPerPage = 10;
    static int teamsOnPage() { return int(model().page.size()); }

    static constexpr CCPoint CountryBox{300, 153}, ServerBox{625, 153}, Previous{455, 153}, Next{583, 153};
    static constexpr CCPoint SearchField{447, 114}, Outside{130, 400};  // a tap outside the field ends the typing
    static constexpr CCPoint FirstJoinButton{683, 330};
    static constexpr const char *SignUpBanner = "d945_1.png", *BeforeMatchBanner = "d945_2.png",
                                *MatchBanner = "d945_4.png", *OverBanner = "d945_5.png";
    // The buttons at the lower edge
    static constexpr const char *Formations = "c286_1.png", *Strengthen = "c287_1.png", *Souls = "c288_1.png",
                                *Etchings = "c289_1.png", *RecordTroops = "c290_1.png";
};

TEST_F(TeamLobby, TheLobbyShowsTheTeamsAndThatThePlayerIsInNone) {
    openLobby();
    expect({SignUpBanner, "Qian Bo's team", "You are in no team", "Rules"});
}

TEST_F(TeamLobby, EachTeamInTheListShowsItsPowerAndWhatItNeeds) {
    openLobby(listsOnly({.needLevel = 90, .needPower = 5000, .power = 4711}));
    for (const char* number : {"90", "5000", "4711"}) EXPECT_TRUE(std::ranges::count(stage.texts(), number)) << number;
}

TEST_F(TeamLobby, TheTextsDoNotOverlapBeforeAndAfterThePlayerJoinsATeam) {
    openLobby();
    EXPECT_EQ(crowdedTexts(), "");
    joinTeam();
    EXPECT_EQ(crowdedTexts(), "");
}

TEST_F(TeamLobby, TheArrowsRequestTheNextAndThePreviousPageOfTeams) {
    openLobby();
    expect({"1/2"});
    tap(Next);
    EXPECT_EQ(stage.lastSent<Packet_C2S_CrossServerCorpsOther>().firstIndex, TeamsPerPage);
    expect({"2/2"});
    EXPECT_EQ(teamsOnPage(), TeamsOfThisServer - TeamsPerPage);
    tap(Previous);
    EXPECT_EQ(stage.lastSent<Packet_C2S_CrossServerCorpsOther>().firstIndex, 0);
}

TEST_F(TeamLobby, TheTeamsOfAllServersAreListedWhenTheFilterForThisServerIsOff) {
    openLobby();
    expect({Tick});
    tap(ServerBox);
    EXPECT_FALSE(stage.shows(Tick));
    for (int i = 0; i < 3; ++i) tap(Next);  // the last tap does nothing, because there are only three pages
    expect({"3/3"});
    EXPECT_EQ(teamsOnPage(), AllTeams - 2 * TeamsPerPage);
    // The names of other servers are shown in brackets.
    expect({("[" + model().page[0].serverName.str() + "]").c_str()});
}

TEST_F(TeamLobby, TheSearchAlsoFindsTeamsOfOtherServers) {
    openLobby();
    tap(ServerBox);
    tap(Next), tap(Next);  // to the last page, which has only teams of other servers
    const std::string lord = model().page[5].leaderName.str();  // any of them
    search(lord);
    ASSERT_EQ(teamsOnPage(), 1);
    EXPECT_EQ(model().page[0].leaderName.str(), lord);
}

TEST_F(TeamLobby, TheTeamListKeepsItsPageAndSearchWhenAnotherPlayerLeavesATeam) {
    const std::string somebodyLeaves = sendsLeaving(3);
    openLobby();
    tap(Next);
    arrives(somebodyLeaves);
    expect({"2/2"});
    search("Qian Bo");
    arrives(somebodyLeaves);
    EXPECT_EQ(teamsOnPage(), 1);  // only his team
}

TEST_F(TeamLobby, TheJoinButtonAppearsAsSoonAsThePlayerIsStrongEnough) {
    const int power = CCDataTools::resetFormationPower();  // of the player
    openLobby(listsOnly({.needPower = power + 5, .country = G::charInfo.country}));
    EXPECT_FALSE(stage.shows("Join"));
    // Each point of leadership makes a general stronger by one.
    G::generalMap.at(CCDataTools::getFormationInUse()->places[0].generalId).leader += 5;
    stage.run(0.3f);
    expect({"Join"});
}

TEST_F(TeamLobby, TheSearchFindsTeamsByAPartOfTheLeadersName) {
    openLobby();
    search("an B");  // a part of "Qian Bo"
    ASSERT_EQ(teamsOnPage(), 1);
    expect({"Qian Bo's team", "1/1"});
    search("qian");  // small letters don't match capital ones
    EXPECT_EQ(teamsOnPage(), 0);
    search("");
    expect({"1/2"});
}

TEST_F(TeamLobby, TheCountryFilterHidesTheTeamsOfOtherCountries) {
    openLobby();
    tap(CountryBox);
    EXPECT_FALSE(model().page.empty());
    for (const CorpsInfo& team : model().page) EXPECT_EQ(team.country, G::charInfo.country);
}

TEST_F(TeamLobby, NewTeamsInTheListDoNotInterruptTypingIntoTheSearchField) {
    openLobby();
    typeLeader("Qian");
    arrives(sendsZhaosTeam(77));
    arrives(sendsZhaosTeam(78));
    expect({"Qian"});
    Keyboard::shared().insert(" Bo");
    tap(Outside);
    tap("Search");
    EXPECT_EQ(teamsOnPage(), 1);  // only Qian Bo's team
}

TEST_F(TeamLobby, TheJoinButtonAppearsOnlyForTeamsThatAcceptThePlayer) {
    const int own = G::charInfo.country, other = own % 3 + 1, unknown = 9;  // there are three countries
    const int level = G::mainLevel(), power = CCDataTools::resetFormationPower(), full = CorpsInfo::MostMembers;
    const struct {
        const char* team;
        int country, needLevel, needPower, members;
        bool isOffered;
    } cases[] = {{"accepts him, and has one free place", own, level, power, full - 1, true},
                 {"belongs to another country", other, 0, 0, 1, false},
                 {"belongs to an unknown country", unknown, 0, 0, 1, false},
                 {"needs a higher level", own, level + 1, 0, 1, false},
                 {"needs more power", own, 0, power + 1, 1, false},
                 {"is full", own, 0, 0, full, false}};
    for (const auto& one : cases) {
        openLobby(listsOnly({.needLevel = one.needLevel,
                             .needPower = one.needPower,
                             .country = one.country,
                             .memberCount = one.members}));
        EXPECT_EQ(stage.shows("Join"), one.isOffered) << "The team " << one.team;
        tap("Close");
    }
}

TEST_F(TeamLobby, ARefusedRequestToJoinATeamShowsAnError) {
    const int32_t unknownToServer = 77;
    openLobby(listsOnly({.teamId = unknownToServer, .country = G::charInfo.country}));
    tap("Join");
    EXPECT_EQ(stage.lastSent<Packet_C2S_CrossServerCorpsPlayerJion>().teamIndex, unknownToServer);
    expect({"That is not possible now"});
    EXPECT_FALSE(stage.shows("You have joined the team"));
}

TEST_F(TeamLobby, APlayerWhoHasJoinedATeamCanNeitherJoinNorFoundAnother) {
    openLobby();
    joinTeam();
    expect({"You have joined the team", "You have signed up"});
    EXPECT_FALSE(stage.shows("Join") || stage.shows("Found"));
}

TEST_F(TeamLobby, JoiningATeamRaisesItsNumberOfMembers) {
    openLobby();
    listOwnCountry();
    const CorpsInfo team = model().page.at(0);
    tap(FirstJoinButton);
    EXPECT_EQ(model().signedInfo->teamId, team.teamId);
    EXPECT_EQ(model().signedInfo->memberCount, team.memberCount + 1);
}

TEST_F(TeamLobby, APlayerWhoLeavesHisTeamCanFoundOne) {
    openLobby();
    joinTeam();
    tap("Details");
    tap("Leave");
    tap("OK");
    expect({"You have left the team", "You have not signed up", "Found"});
}

TEST_F(TeamLobby, TheWaitBeforeJoiningAnotherTeamShowsMinutesAndSecondsButNoHours) {
    openLobby();
    constexpr int Minute = 60, Hour = 60 * Minute;
    const Packet_S2C_CrossServerCorpsCdInfo tooSoonToJoin{.kind = 1, .leftSeconds = Hour + 2 * Minute + 5};
    arrives(sends(S_2_C_CROSS_SERVER_CORPS_CD_INFO, tooSoonToJoin));
    expect({"You can join a team again in 2 min 5 s"});  // this text has no place for hours
}

TEST_F(TeamLobby, OnlyAMemberOfATeamCanRecordHisTroops) {
    openLobby();
    tap(RecordTroops);
    expect({"Your troops could not be recorded"});
    arrives(foundsTeam);
    tap(RecordTroops);
    expect({"Your troops are on record"});
}

TEST_F(TeamLobby, ATeamFoundedByThePlayerIsShownAsHisOwn) {
    openLobby();
    arrives(foundsTeam);
    expect({"Details"});                            // only his own team has this button
    expect({to_str(FoundedTeam).c_str(), "6/30"});  // its id, and its members: the player and five others
}

TEST_F(TeamLobby, ThePlayersTeamShowsItsLeaderPowerScoreAndRank) {
    openWithTeam(CorpsMatches);
    const CorpsInfo team{.teamId = FoundedTeam, .leaderName = "Zhao", .power = 4711, .score = 24, .rank = 7};
    arrives(sends(S_2_C_CROSS_SERVER_CORPS_INFO, Packet_S2C_CrossServerCorpsInfo{team}));
    expect({"Zhao", "4711", "24", "7"});
}

TEST_F(TeamLobby, OnlyTheDissolutionOfHisOwnTeamIsAnnouncedToThePlayer) {
    openWithTeam(CorpsSignUp);
    expect({"Qian Bo's team"});
    arrives(sendsDissolved(QianBosTeam));
    EXPECT_FALSE(stage.shows("Qian Bo's team") || stage.shows("Your team has been dissolved"));
    arrives(sendsDissolved(FoundedTeam));
    expect({"Your team has been dissolved", "You are in no team"});
}

TEST_F(TeamLobby, ATeamIsListedOnlyOnceAfterAMemberLeaves) {
    openWithTeam(CorpsSignUp);
    arrives("table.remove(player.team.members) " + sendsLeaving(FoundedTeam) + sendsTeam(OwnTeam));
    expect({"5/30"});  // the team had six members
    tap(Next);
    expect({"2/2"});
    EXPECT_EQ(teamsOnPage(), TeamsOfThisServer + 1 - TeamsPerPage);  // the founded team is the additional one
}

TEST_F(TeamLobby, TheTeamListStaysOnItsPageWhenATeamChangesOrIsDissolved) {
    openLobby();
    tap(Next);
    arrives(sendsTeam(team(QianBosTeam)));
    expect({"2/2"});
    arrives(sendsDissolved(QianBosTeam));
    expect({"2/2"});
}

TEST_F(TeamLobby, TheSecondPageOfTeamsOpensEvenIfThereAreNoTeamsOfOtherServers) {
    const Packet_S2C_CrossServerCorpsOther noTeams{.firstIndex = TeamsPerPage};
    openLobby(on(C_2_S_CROSS_SERVER_CORPS_OTHER, sends(S_2_C_CROSS_SERVER_CORPS_OTHER, noTeams)));
    tap(Next);
    expect({"2/2"});
}

TEST_F(TeamLobby, TheLobbyShowsTheNextPhaseOfTheEventEvenIfAReplyIsLost) {
    openLobby(on(C_2_S_CROSS_SERVER_ALL_CORPS_INFO,
                 sendsTeams() + sendsState(CorpsLastHour) + sendsCountdown(CorpsLastHour, 2)));
    stage.server("unanswered(C_2_S_CROSS_SERVER_ALL_CORPS_INFO)");
    stage.run(4);  // after 2 seconds, the lobby asks for the next phase
    stage.server(on(C_2_S_CROSS_SERVER_ALL_CORPS_INFO, sendsTeams() + sendsState(CorpsMatches)));
    stage.run(Timeout);           // then it asks again
    expect({BeforeMatchBanner});  // the phase `CorpsMatches` begins with a break
}

TEST_F(TeamLobby, TheLobbyOpensEvenIfSomebodyLeavesATeamMeanwhile) {
    stage.moveServer(0);  // all messages arrive in one frame
    // The lobby loads the teams again when somebody has left. The second time, nobody does.
    openLobby(
        on(C_2_S_CROSS_SERVER_ALL_CORPS_INFO,
           sendsTeams() + sendsState(CorpsSignUp) + "if not hasLeft then hasLeft = true " + sendsLeaving(5) + " end"));
    expect({SignUpBanner});
}

TEST_F(TeamLobby, TheLobbyOpensEvenIfTheMessageAboutThePlayersTeamIsMissing) {
    openLobby(on(C_2_S_CROSS_SERVER_ALL_CORPS_INFO, sendsTeams() + sendsCountdown(CorpsSignUp)));
    expect({SignUpBanner});
    stage.run(Timeout);
    // The lobby doesn't wait for the message. Otherwise it would now have requested the teams again.
    EXPECT_EQ(stage.timesSent<Packet_C2S_CrossServerAllCorpsInfo>(), 1);
}

// The server sends the list of teams in parts. This part contains one team.
enum Part { Last = -1, Earlier };
std::string sendsPart(Part part, int teamId) {
    return "send(S_2_C_CROSS_SERVER_ALL_CORPS_INFO, i32(" + to_str(int(part)) + "), u32(1), teamBattle.teamRecord(" +
           team(teamId) + ")) ";
}

TEST_F(TeamLobby, TheTeamsAreListedWhenTheLastPartOfTheListHasArrived) {
    openLobby(on(C_2_S_CROSS_SERVER_ALL_CORPS_INFO, sendsPart(Earlier, 1) + sendsState(CorpsSignUp)));
    EXPECT_EQ(teamsOnPage(), 0);
    arrives(sendsPart(Last, 2));
    EXPECT_EQ(teamsOnPage(), 2);
}

TEST_F(TeamLobby, ThePlayersTeamIsShownEvenIfItsIdArrivesBeforeTheTeam) {
    const int ownTeam = 2;
    openLobby(on(C_2_S_CROSS_SERVER_ALL_CORPS_INFO, sendsPart(Earlier, 1) + sendsState(CorpsSignUp, ownTeam)));
    arrives(sendsPart(Last, ownTeam));
    expect({"You have signed up"});                                       // only members of a team see this text
    EXPECT_EQ(stage.timesSent<Packet_C2S_CrossServerAllCorpsInfo>(), 1);  // it wasn't necessary to load the teams again
}

TEST_F(TeamLobby, TheTeamsAreListedOnlyOnceEvenIfTheListArrivesTwice) {
    openLobby();
    arrives("asks(C_2_S_CROSS_SERVER_ALL_CORPS_INFO)");
    expect({"1/2"});  // twice as many teams would need three pages
}

TEST_F(TeamLobby, ThePlayerDoesNotJoinAnotherTeamByMistakeWhenTheListChanges) {
    stage.server("unanswered(C_2_S_CROSS_SERVER_CORPS_PLAYER_JION)");  // so he doesn't join at the first tap
    openLobby();
    listOwnCountry();
    dragVia({520, 220}, {520, 260}, {520, 390});  // scrolls down
    stage.run(1);                                 // waits until the list has stopped
    const auto tapJoin = [&] {
        stage.sent.clear();
        stage.tap({683, 210});  // in the middle of the list
        return stage.lastSent<Packet_C2S_CrossServerCorpsPlayerJion>().teamIndex;
    };
    const int32_t chosen = tapJoin();
    stage.run(Timeout);  // until he can tap again
    arrives(sendsTeam(team(QianBosTeam)));
    EXPECT_EQ(tapJoin(), chosen);
    EXPECT_NE(chosen, model().page.at(1).teamId);  // this team would be there if the list had jumped to its top
}

TEST_F(TeamLobby, ATeamIsListedOnlyOnceEvenIfItChangesWhileTheListLoads) {
    openLobby(on(C_2_S_CROSS_SERVER_ALL_CORPS_INFO,
                 sendsPart(Earlier, 1) + sendsTeam(team(2)) + sendsPart(Last, 2) + sendsState(CorpsSignUp)));
    EXPECT_EQ(teamsOnPage(), 2);
}

TEST_F(TeamLobby, ATeamOfAnotherServerIsListedOnlyOnceEvenIfItChanges) {
    constexpr int OtherServersTeam = TeamsOfThisServer + 1, OnLastPage = AllTeams - 2 * TeamsPerPage;
    openLobby();
    tap(ServerBox);        // also lists the teams of other servers
    tap(Next), tap(Next);  // the last page shows whether the list has grown
    EXPECT_EQ(teamsOnPage(), OnLastPage);
    arrives(sendsTeam(team(OtherServersTeam)));
    EXPECT_EQ(teamsOnPage(), OnLastPage);
    arrives(sendsDissolved(OtherServersTeam));
    EXPECT_EQ(teamsOnPage(), OnLastPage - 1);
}

TEST_F(TeamLobby, TheListOfAllTeamsOpensOnPageOneEvenIfAnotherPageWasStillLoading) {
    openLobby();
    stage.moveServer(1);
    stage.tap(Next);
    stage.run(0.4f);
    stage.tap(ServerBox);  // lists the teams of all servers
    stage.settle();
    EXPECT_EQ(model().pageOrder, 1);
}

TEST_F(TeamLobby, ADoubleTapOnTheJoinButtonShowsNoError) {
    openLobby();
    listOwnCountry();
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
    joinTeam();
    stage.moveServer(1);
    for (int i = 0; i < 2; ++i) {
        stage.tap(RecordTroops);
        stage.run(0.5f);
    }
    stage.settle();
    expect({"Your troops are on record"});
    // The server refuses to record them twice in a minute.
    for (const char* refusal :
         {"You can record your troops again in 0 min 59 s", "You can record your troops again in 1 min 0 s"})
        EXPECT_FALSE(stage.shows(refusal));
}

TEST_F(TeamLobby, TheTypedSearchTextStaysWhenATeamChanges) {
    openLobby();
    typeLeader("Qian Bo");
    tap(Outside);
    arrives(sendsTeam(team(QianBosTeam)));
    tap("Search");
    EXPECT_EQ(teamsOnPage(), 1);  // only Qian Bo's team
}

TEST_F(TeamLobby, TheLobbyIgnoresTapsOnADialogAboveItEvenIfATeamChanges) {
    openLobby();
    tap(Formations);  // opens a dialog above the lobby
    arrives(sendsTeam(team(QianBosTeam)));
    tap({760, 452});  // where the lobby has its button "Close"
    EXPECT_NE(CCMultiBattleDialog::pThis, nullptr);
}

TEST_F(TeamLobby, TeamsThatAppearInQuickSuccessionAreAllListed) {
    openLobby();
    tap(Next);  // the last page grows with the list
    const int before = teamsOnPage();
    arrives(sendsZhaosTeam(77) + sendsZhaosTeam(78) + sendsZhaosTeam(79));
    EXPECT_EQ(teamsOnPage(), before + 3);
}

TEST_F(TeamLobby, TeamsThatAreDissolvedInQuickSuccessionAllDisappear) {
    openLobby();
    tap(Next);  // the last page shrinks with the list
    const int before = teamsOnPage();
    arrives(sendsDissolved(1) + sendsDissolved(2) + sendsDissolved(3));
    EXPECT_EQ(teamsOnPage(), before - 3);
}

TEST_F(TeamLobby, TheLobbyClosesIfTheServerDoesNotReply) {
    openLobby("unanswered(C_2_S_CROSS_SERVER_ALL_CORPS_INFO)");
    expect({"CCProgress"});  // the wait indicator
    stage.run(Timeout);
    EXPECT_EQ(CCMultiBattleDialog::pThis, nullptr);
}

// The server can't reach the event. After the second reason, the lobby closes.
enum FailureReason : uint8_t { KeepsLobbyOpen = 6, ClosesLobby = 7 };
std::string sendsFailure(FailureReason reason) { return sends(S_2_C_BATTLE_FAILED, Packet_S2C_BattleFaield{reason}); }

TEST_F(TeamLobby, TheBannerShowsTheRightPhaseEvenIfTheServerReportsAFailure) {
    // The message of the failure lacks the phase. But the sign-up always lasts 2 days, and the matches 10 days.
    constexpr int Day = 24 * 3600;
    const struct {
        int sinceBegin;
        const char* banner;
    } cases[] = {{2 * Day - 10, SignUpBanner}, {2 * Day, BeforeMatchBanner}, {12 * Day, OverBanner}};
    openLobby();
    for (const auto& one : cases) {
        G::s_crossServerCorpsInfoStu.startTime = CCDataUitls::serverTime() - one.sinceBegin;
        arrives(sendsFailure(KeepsLobbyOpen));
        expect({one.banner, "The team battle cannot be reached. Try again later."});
        tap("OK");
    }
}

TEST_F(TeamLobby, OnlySomeFailuresCloseTheLobby) {
    openLobby();
    for (const FailureReason reason : {KeepsLobbyOpen, ClosesLobby}) {
        arrives(sendsFailure(reason));
        EXPECT_TRUE(CCMultiBattleDialog::pThis);
        tap("OK");  // closes the notice about the failure
        EXPECT_EQ(CCMultiBattleDialog::pThis == nullptr, reason == ClosesLobby);
    }
}

TEST_F(TeamLobby, TheLastHourOfTheSignUpBeginsWhileTheLobbyIsOpen) {
    constexpr int SignUpSeconds = 600;  // until the last hour begins on the sample server
    openLobby(begins(CorpsSignUp, SignUpSeconds - 3));
    EXPECT_EQ(G::s_crossServerCorpsPlayerState.state, CorpsSignUp);
    stage.run(5);
    EXPECT_EQ(G::s_crossServerCorpsPlayerState.state, CorpsLastHour);
    expect({SignUpBanner, "00:59:58"});  // two seconds of this hour have passed
}

TEST_F(TeamLobby, TheBannerChangesWhenTheNextPhaseBegins) {
    constexpr int WaitForMatch = 60, Match = 40 * 60;  // the matches begin a minute after the sign-up
    const struct {
        CorpsBattleState state;
        int lasts;
        const char *banner, *nextBanner;
    } phases[] = {{CorpsLastHour, 3600, SignUpBanner, BeforeMatchBanner},
                  {CorpsMatches, WaitForMatch, BeforeMatchBanner, MatchBanner},
                  {CorpsMatches, WaitForMatch + Match, MatchBanner, OverBanner}};
    for (const auto& phase : phases) {
        openLobby(begins(phase.state, phase.lasts - 3));
        expect({phase.banner});
        stage.run(5);
        expect({phase.nextBanner});
        tap("Close");
    }
}

TEST_F(TeamLobby, BeforeAMatchTheLobbyCountsDownToItsBeginning) {
    openLobby(begins(CorpsMatches, 10));
    expect({"00:00:50"});  // the match begins a minute after the sign-up
}

TEST_F(TeamLobby, TheTenBestTeamsAreRankedAfterTheSignUp) {
    openLobby(begins(CorpsMatches));
    expect({"Ranking"});
    EXPECT_EQ(model().rankList.size(), 10u);
}

TEST_F(TeamLobby, TheMatchScheduleContainsPastAndPlannedMatches) {
    using Slot = ScheduleSlot;
    // On the sample server, the player's team has already had three matches, and the fourth is planned.
    const struct {
        Slot::Stage stage;
        bool isWin, hasReport, hasOpponent;
    } expected[] = {{.stage = Slot::Decided, .isWin = true, .hasReport = true, .hasOpponent = true},
                    {.stage = Slot::Decided, .isWin = false, .hasReport = true, .hasOpponent = true},
                    {.stage = Slot::Decided, .isWin = true},  // without an opponent, the team wins
                    {.stage = Slot::Planned, .hasOpponent = true},
                    {.stage = Slot::Unknown}};
    openWithTeam(CorpsMatches);
    const auto& slots = model().schedule;
    ASSERT_EQ(slots.size(), 10u);  // the places for later matches are empty
    for (size_t i = 0; i < std::size(expected); ++i) {
        EXPECT_EQ(slots[i].stage, expected[i].stage) << i;
        EXPECT_EQ(slots[i].isWin, expected[i].isWin) << i;
        EXPECT_EQ(slots[i].reportId != 0, expected[i].hasReport) << i;
        EXPECT_EQ(!slots[i].opponent.empty(), expected[i].hasOpponent) << i;
    }
    EXPECT_EQ(slots[3].matchIndex, 4);
    expect({"Walkover", (slots[0].opponent + "'s team").c_str()});
    // Each past match shows which team has won, and which has lost.
    for (const char* result : {"Won", "Lost"}) EXPECT_EQ(std::ranges::count(stage.texts(), result), 3) << result;
}

// The founded team has only this match.
std::string sendsMatchAgainstZhao(int64_t beginTime) {
    const CorpsMatchInfo match{.matchIndex = 8,
                               .beginTime = int32_t(beginTime),
                               .firstTeam = 3,
                               .secondTeam = TeamLobby::FoundedTeam,
                               .firstLeader = "Zhao",
                               .firstServer = "Jade Gate",
                               .secondLeader = "Me",
                               .secondServer = "Home"};
    return sends(S_2_C_CROSS_SERVER_CORPS_MATCH_LIST, Packet_S2C_CrossServerCorpsMatchList{-1, {match}});
}

TEST_F(TeamLobby, APlannedMatchShowsTheOpponentWithHisServerAndTheTime) {
    openWithTeam(CorpsMatches);
    const int year2025 = 125, march = 2;  // counted from 1900, and from January
    arrives(sendsMatchAgainstZhao(CCDataUitls::getTimeStampByDay(year2025, march, 7, 9, 5, 0)));
    expect({"[Jade Gate]Zhao's team", "3-7 09:05"});
}

TEST_F(TeamLobby, TheMatchScheduleNamesTheOpponentEvenIfTheIdOfThePlayersTeamArrivesLater) {
    openWithTeam(CorpsMatches);
    const int32_t noTeam = 0;
    arrives(sendsState(CorpsMatches, noTeam) + sendsMatchAgainstZhao(CCDataUitls::serverTime()));
    arrives(sendsState(CorpsMatches, FoundedTeam));
    expect({"[Jade Gate]Zhao's team"});
}

TEST_F(TeamLobby, TheRankingShowsATeamsServerAndPowerWhileAFingerTouchesIt) {
    openWithTeam(CorpsMatches);
    arrives(sendsRanking(team(7) + ", " + team(15)));  // any two teams
    ASSERT_EQ(model().rankList.size(), 2u);
    const CorpsInfo& second = model().rankList[1];
    tap("Ranking");
    expect({(to_str(second.rank) + "." + second.leaderName.str()).c_str()});
    constexpr CCPoint SecondTeam{300, 320}, BelowTheLastTeam{300, 290};
    stage.touchDown(SecondTeam);
    expect({"Server: ", second.serverName.str().c_str(), to_str(second.power).c_str()});
    stage.touchUp(SecondTeam);
    EXPECT_FALSE(stage.shows("Server: "));
    stage.touchDown(BelowTheLastTeam);
    EXPECT_FALSE(stage.shows("Server: "));
    stage.touchUp(BelowTheLastTeam);
}

TEST_F(TeamLobby, TheOpenRankingShowsTeamsThatTheServerSendsLater) {
    openLobby(on(C_2_S_CROSS_SERVER_ALL_CORPS_INFO, sendsTeams() + sendsState(CorpsMatches)));
    tap("Ranking");
    arrives(sendsRanking(team(7)));  // any team
    const CorpsInfo& first = G::s_crossServerCorpsBattleRank.teams.at(0);
    expect({(to_str(first.rank) + "." + first.leaderName.str()).c_str()});
}

struct Reward {
    int defencePoints = 0, feats = 0;
};
int defencePointsOf(int rank) { return TeamBattle::rewardOf(rank).teamMerit; }
// Returns the rewards of teams up to this rank, as a part of the event's details. The leader gets both rewards. In
// these details, "33" stands for defence points, and "37" for feats.
std::string rewardsUpTo(int rank, Reward ofMember, Reward ofLeader = {}) {
    const auto json = [](Reward reward) {
        return "{\"33\": " + to_str(reward.defencePoints) + ", \"37\": " + to_str(reward.feats) + "}";
    };
    return "\"" + to_str(rank) + "\": [" + json(ofLeader) + ", " + json(ofMember) + "]";
}

TEST_F(TeamLobby, ATeamGetsTheRewardOfTheTierThatContainsItsRank) {
    G::s_crossServerCorpsInfoStu.text =
        "{" + rewardsUpTo(3, {.defencePoints = 300}) + "," + rewardsUpTo(10, {.defencePoints = 100}) + "}";
    for (const auto& [rank, points] : {std::pair{0, 0}, {1, 300}, {3, 300}, {4, 100}, {10, 100}, {11, 0}})
        EXPECT_EQ(defencePointsOf(rank), points) << rank;
}

TEST_F(TeamLobby, UnreadableRewardsCountAsNone) {
    G::s_crossServerCorpsInfoStu.text = R"({"top": 5, "20": [], )" + rewardsUpTo(3, {.defencePoints = 300}) + "}";
    EXPECT_EQ(defencePointsOf(3), 300);
    EXPECT_EQ(defencePointsOf(20), 0);
    G::s_crossServerCorpsInfoStu.text = "[1]";
    EXPECT_TRUE(TeamBattle::rewardTiers().empty());
}

TEST_F(TeamLobby, TheRewardOfAMemberDoesNotIncludeTheLeadersPart) {
    G::s_crossServerCorpsInfoStu.text =
        "{" + rewardsUpTo(10, {.defencePoints = 3, .feats = 4}, {.defencePoints = 1, .feats = 2}) + "}";
    CCMultiBattleRewardDialog::addDialogToScene(nullptr, readJson(R"({"is_leader": false, "rank": 5, "score": 9})"));
    expect({"Your team has scored 9 and reached rank 5.\nYou get 3 defence points and 4 feats."});
}

TEST_F(TeamLobby, TheRulesShowTheRewardForTheRankOfThePlayersTeam) {
    openWithTeam(CorpsMatches);
    G::s_crossServerCorpsInfoStu.text =
        "{" + rewardsUpTo(1, {.defencePoints = 9, .feats = 8}) + "," +
        rewardsUpTo(50, {.defencePoints = 3, .feats = 4}, {.defencePoints = 1, .feats = 2}) + "}";
    tap("Rules");
    // The team is not the best one, so the second reward is for its rank.
    const CorpsInfo& own = *model().signedInfo;
    EXPECT_TRUE(stage.shows(
        "Your team has scored " + to_str(own.score) + " and holds rank " + to_str(own.rank) +
        ".\nThat earns each member 3 defence points and 4 feats, and its leader 1 defence points and 2 feats more.\n"
        "Rank 1: 9 defence points, 8 feats\nRanks 2 to 50: 3 defence points, 4 feats"));
}

TEST_F(TeamLobby, TheIconOfTheEventOpensTheLobby) {
    showIcons();
    tap(EventIcon);
    expect({"CCMultiBattleDialog"});
}

TEST_F(TeamLobby, TheLeaderOfATeamGetsMoreThanItsMembers) {
    stage.server("player.teamReward = { rank = 8, score = 9, isLeader = 1 }");
    showIcons();
    G::s_crossServerCorpsInfoStu.text =
        "{" + rewardsUpTo(10, {.defencePoints = 400, .feats = 200}, {.defencePoints = 200, .feats = 100}) + "}";
    tap(RewardIcon);
    expect(
        {"Your team has scored 9 and reached rank 8.\nYou get 400 defence points and 200 feats,\n"
         "and as its leader 200 defence points and 100 feats more."});
}

TEST_F(TeamLobby, TheRewardCanBeTakenOnlyOnce) {
    stage.server("player.teamReward = { rank = 8, score = 9, isLeader = 1 }");
    const auto feats = [this] { return std::stoi(stage.atServer("owned(Feats)")); };
    // On the sample server, each member of a team with rank 8 gets 200 feats, and its leader gets an additional 100.
    const int before = feats(), reward = 200 + 100;
    showIcons();
    tap(RewardIcon);
    tap("Take");
    EXPECT_EQ(feats(), before + reward);
    EXPECT_FALSE(stage.shows(RewardIcon));
    // Even if the game asked for the reward again, the player would get nothing.
    const int take = Packet_C2S_CrossServerCorpsBattleReward::Take;
    arrives("asks(C_2_S_CROSS_SERVER_CORPS_BATTLE_REWARD, u32(" + to_str(take) + "))");
    EXPECT_EQ(feats(), before + reward);
}

TEST_F(TeamLobby, TheShortcutToTheEtchingsNeedsLevel100) {
    openLobby();
    setLevel(99);
    tap(Etchings);
    expect({"Needs level 100 and campaign 19"});
    tap("OK");
    setLevel(100);  // he has already finished the campaign
    tap(Etchings);
    expect({"CEtchItemDialog"});
}

TEST_F(TeamLobby, TheShortcutForStrengtheningEquipmentNeedsLevel110) {
    openLobby();
    setLevel(109);
    tap(Strengthen);
    expect({"You have not come that far yet"});
    setLevel(110);
    tap(Strengthen);
    expect({"CCIntensifyDialog"});
}

TEST_F(TeamLobby, TheShortcutToTheSoulBeastsNeedsLevel120) {
    openLobby();
    setLevel(119);
    tap(Souls);
    expect({"You have not come that far yet"});
    setLevel(120);
    tap(Souls);
    expect({"CCNewGeneralSoulDialog"});
}

}  // namespace
