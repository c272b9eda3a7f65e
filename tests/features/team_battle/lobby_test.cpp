#include "app/CCDataUitls.h"
#include "config/lookups/fightForce.h"
#include "config/lookups/generals.h"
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
#include "state/event_details.h"
#include "state/GlobelValue.h"
#include "state/team_battle.h"
#include "support/PlayerTest.h"
#include "ui/Crowding.h"

namespace {

using namespace Protocol;
namespace G = GlobelValue;

struct TeamLobby : VeteranTest {
    void openLobby(const std::string& before = "") { open("CCMultiBattleDialog", before); }
    // Opens the lobby as the leader of a team. The event has been in this state for `ago` seconds.
    void openWithTeam(int state, int ago = 0) {
        arrives("received(player.link, u32(C_2_S_CROSS_SERVER_CORPS_CREATE) .. u32(0) .. u32(0))");
        openLobby("teamBattle.course.begin(" + to_str(state) + "," + to_str(ago) + ")");
    }
    static const LobbyModel& model() { return CCMultiBattleDialog::pThis->model(); }
    bool says(int text) { return stage.shows(game_str("multibattle.text" + to_str(text))); }
    void hear(const std::string& script) {
        arrives(script);
        stage.run(0.3f);
    }
    void search(const std::string& name) {
        tap({447, 114});
        stage.type(name);
        tap({130, 400});
        tap("Search");
    }
    static constexpr CCPoint CountryBox{300, 153}, ServerBox{625, 153}, Previous{455, 153}, Next{583, 153};
};

TEST_F(TeamLobby, TheArrowsRequestTheNextAndThePreviousPageOfTeams) {
    openLobby();
    expect({"1/2", "Qian Bo's team", "d945_1.png", "You are in no team"});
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
    const std::string leaves = "send(S_2_C_CROSS_SERVER_CORPS_PLAYER_LEAVE, u32(3), i64(5), text(30))";
    hear(leaves);
    expect({"2/2"});
    search("an B");
    hear(leaves);
    EXPECT_EQ(model().page.size(), 1u);
}

TEST_F(TeamLobby, TheJoinButtonAppearsAsSoonAsThePlayerIsStrongEnough) {
    const int32_t force = CCDataTools::resetFormationPower();
    openLobby(fillText(R"(on(C_2_S_CROSS_SERVER_ALL_CORPS_INFO, function()
            send(S_2_C_CROSS_SERVER_ALL_CORPS_INFO, i32(-1), u32(1), u64(0), u32(77), text(36, "Zhao"), text(48), text(30), u32(1), u32({0}), u32(5),
                u32(player.country), u32(3), u32(0), u32(0))
            send(S_2_C_CROSS_SERVER_CORPS_PLAYER_STATE, u32(0), u32(1))
        end))",
                       {to_str(force + 5)}));
    EXPECT_FALSE(says(30));
    G::generalMap.at(CCDataTools::getFormationInUse()->places[0].generalId).leader += 5;
    stage.run(0.3f);
    EXPECT_TRUE(says(30));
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
    tap({447, 114});
    stage.type("an");
    for (const char* team : {"77", "78"})
        hear(std::string("send(S_2_C_CROSS_SERVER_CORPS_INFO, u64(0), u32(") + team +
             R"(), text(36, "Zhao"), text(48), text(30), u32(0), u32(0), u32(5), u32(1), u32(3), u32(0), u32(0)))");
    expect({"an"});
    Keyboard::shared().insert(" B");
    tap({130, 400});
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
        openLobby(fillText(R"(on(C_2_S_CROSS_SERVER_ALL_CORPS_INFO, function()
            send(S_2_C_CROSS_SERVER_ALL_CORPS_INFO, i32(-1), u32(1), u64(0), u32(77), text(36, "Zhao"), text(48), text(30), u32({1}),
                u32({2}), u32(5),
                u32({0}), u32({3}), u32(0), u32(0))
            send(S_2_C_CROSS_SERVER_CORPS_PLAYER_STATE, u32(0), u32(1))
        end))",
                           {to_str(one.country), to_str(one.level), to_str(one.power), to_str(one.members)}));
        EXPECT_EQ(says(30), one.isOffered) << &one - cases;
        if (one.isOffered) {
            tap("Join");
            EXPECT_EQ(stage.lastSent<Packet_C2S_CrossServerCorpsPlayerJion>().teamIndex, 77);
            EXPECT_TRUE(says(35));
            EXPECT_FALSE(says(34));
        }
        tap("Close");
    }
}

TEST_F(TeamLobby, TheWaitBeforeJoiningAnotherTeamShowsMinutesAndSecondsButNoHours) {
    openLobby();
    tap(CountryBox);
    const CorpsInfo team = model().page.at(0);
    tap({683, 330});
    EXPECT_TRUE(says(34) && says(21));
    EXPECT_FALSE(says(30) || says(20));
    EXPECT_EQ(model().signedInfo->teamId, team.teamId);
    EXPECT_EQ(model().signedInfo->memberCount, team.memberCount + 1);
    EXPECT_EQ(crowdedTexts(), "");

    hear(
        "received(player.link, u32(C_2_S_CROSS_SERVER_CORPS_PLAYER_LEAVE) .. u32(0)) "
        "send(S_2_C_CROSS_SERVER_CORPS_PLAYER_LEAVE, u32(0), i64(0), text(30))");
    EXPECT_TRUE(says(29) && says(20));
    hear("send(S_2_C_CROSS_SERVER_CORPS_CD_INFO, u32(1), u32(3725), u32(0))");
    expect({"You can join a team again in 2 min 5 s"});
}

TEST_F(TeamLobby, ATeamFoundedByThePlayerIsShownAsHisOwnUntilItIsDissolved) {
    openLobby();
    tap("c290_1.png");
    EXPECT_TRUE(says(32));
    hear("received(player.link, u32(C_2_S_CROSS_SERVER_CORPS_CREATE) .. u32(0) .. u32(0))");
    expect({"6/30", "900", "Details"});
    tap("c290_1.png");
    EXPECT_TRUE(says(31));
    hear("send(S_2_C_CROSS_SERVER_CORPS_DISS, u32(1))");
    EXPECT_FALSE(stage.shows("Qian Bo's team") || says(37));
    hear("received(player.link, u32(C_2_S_CROSS_SERVER_CORPS_DISS) .. u32(900))");
    EXPECT_TRUE(says(37) && says(28));
}

TEST_F(TeamLobby, ATeamIsListedOnlyOnceAfterAMemberLeaves) {
    openWithTeam(1);
    hear(
        "send(S_2_C_CROSS_SERVER_CORPS_PLAYER_LEAVE, u32(900), i64(5), text(30)) "
        "send(S_2_C_CROSS_SERVER_CORPS_INFO, teamBattle.teamRecord(player.team))");
    tap(Next);
    expect({"2/2", "6/30"});
    // This server has 15 teams: the player's own and 14 others. The second page shows the last 5.
    EXPECT_EQ(model().page.size(), 5u);
}

TEST_F(TeamLobby, TheTeamListStaysOnItsPageWhenATeamChangesOrIsDissolved) {
    openLobby();
    tap(Next);
    hear("send(S_2_C_CROSS_SERVER_CORPS_INFO, teamBattle.teamRecord(teamBattle.teams[3]))");
    expect({"2/2"});
    hear("send(S_2_C_CROSS_SERVER_CORPS_DISS, u32(3))");
    expect({"2/2"});
}

TEST_F(TeamLobby, TheSecondPageOfTeamsOpensEvenIfThereAreNoTeamsOfOtherServers) {
    openLobby(
        "on(C_2_S_CROSS_SERVER_CORPS_OTHER, function(message) "
        "send(S_2_C_CROSS_SERVER_CORPS_OTHER, message:u8() and u8(0), u32(message:u32()), u32(0), u32(0)) end)");
    tap(Next);
    expect({"2/2"});
}

TEST_F(TeamLobby, TheLobbyShowsTheNextPhaseOfTheEventEvenIfAReplyIsLost) {
    openLobby(
        "on(C_2_S_CROSS_SERVER_ALL_CORPS_INFO, function() asked = (asked or 0) + 1 "
        "send(S_2_C_CROSS_SERVER_ALL_CORPS_INFO, i32(-1), u32(0)) "
        "send(S_2_C_CROSS_SERVER_CORPS_PLAYER_STATE, u32(0), u32(2)) "
        "send(S_2_C_CROSS_SERVER_CORPS_BATTLE_DOWN_TIME, u32(2), u32(2)) end)");
    stage.server("unanswered(C_2_S_CROSS_SERVER_ALL_CORPS_INFO)");
    stage.run(4);
    stage.server(
        "teamBattle.course.begin(3) on(C_2_S_CROSS_SERVER_ALL_CORPS_INFO, function() "
        "send(S_2_C_CROSS_SERVER_ALL_CORPS_INFO, i32(-1), u32(0)) "
        "send(S_2_C_CROSS_SERVER_CORPS_PLAYER_STATE, u32(0), u32(3)) end)");
    stage.run(31);
    expect({"d945_2.png"});
}

TEST_F(TeamLobby, TheLobbyOpensEvenIfSomebodyLeavesATeamMeanwhile) {
    stage.moveServer(0);  // all messages arrive in one frame
    openLobby(R"(on(C_2_S_CROSS_SERVER_ALL_CORPS_INFO, function()
        send(S_2_C_CROSS_SERVER_ALL_CORPS_INFO, i32(-1), u32(0)) send(S_2_C_CROSS_SERVER_CORPS_PLAYER_STATE, u32(0), u32(1))
        if not hasLeft then hasLeft = true send(S_2_C_CROSS_SERVER_CORPS_PLAYER_LEAVE, u32(5), i64(5), text(30)) end
    end))");
    expect({"d945_1.png"});
}

TEST_F(TeamLobby, TheLobbyOpensEvenIfTheMessageAboutThePlayersTeamIsMissing) {
    openLobby(
        "on(C_2_S_CROSS_SERVER_ALL_CORPS_INFO, function() asked = (asked or 0) + 1 "
        "send(S_2_C_CROSS_SERVER_ALL_CORPS_INFO, i32(-1), u32(0)) "
        "send(S_2_C_CROSS_SERVER_CORPS_BATTLE_DOWN_TIME, u32(1), u32(7200)) end)");
    stage.run(32);
    EXPECT_EQ(stage.atServer("asked"), "1");
    expect({"d945_1.png"});
}

TEST_F(TeamLobby, TheTeamsAreListedWhenTheLastPartOfTheListHasArrived) {
    openLobby(
        "on(C_2_S_CROSS_SERVER_ALL_CORPS_INFO, function() asked = (asked or 0) + 1 "
        "send(S_2_C_CROSS_SERVER_ALL_CORPS_INFO, i32(0), u32(1), "
        "teamBattle.teamRecord(teamBattle.teams[1])) end)");
    hear("send(S_2_C_CROSS_SERVER_CORPS_PLAYER_STATE, u32(2), u32(1))");
    hear("send(S_2_C_CROSS_SERVER_CORPS_BATTLE_DOWN_TIME, u32(1), u32(360001))");
    EXPECT_TRUE(model().page.empty());
    hear(
        "assert(asked == 1) send(S_2_C_CROSS_SERVER_ALL_CORPS_INFO, i32(-1), u32(1), "
        "teamBattle.teamRecord(teamBattle.teams[2]))");
    EXPECT_EQ(model().page.size(), 2u);
    EXPECT_TRUE(says(21));
}

TEST_F(TeamLobby, TheTeamsAreListedOnlyOnceEvenIfTheListArrivesTwice) {
    openLobby();
    hear("received(player.link, u32(C_2_S_CROSS_SERVER_ALL_CORPS_INFO))");
    expect({"1/2"});
}

TEST_F(TeamLobby, ThePlayerDoesNotJoinAnotherTeamByMistakeWhenTheListChanges) {
    openLobby();
    tap(CountryBox);
    const auto joined = [&] {
        stage.tap({683, 210});
        return stage.lastSent<Packet_C2S_CrossServerCorpsPlayerJion>().teamIndex;
    };
    stage.server("on(C_2_S_CROSS_SERVER_CORPS_PLAYER_JION, function() end)");
    dragVia({520, 220}, {520, 260}, {520, 390});
    stage.run(1);  // waits until the list has stopped
    const int32_t before = joined();
    stage.run(31);
    hear(
        "teamBattle.teams[1].needLevel = 3 "
        "send(S_2_C_CROSS_SERVER_CORPS_INFO, teamBattle.teamRecord(teamBattle.teams[1]))");
    EXPECT_EQ(joined(), before);
    EXPECT_NE(before, model().page.at(1).teamId);
}

TEST_F(TeamLobby, ATeamIsListedOnlyOnceEvenIfItChangesWhileTheListLoads) {
    openLobby(R"(local record, teams = teamBattle.teamRecord, teamBattle.teams
        on(C_2_S_CROSS_SERVER_ALL_CORPS_INFO, function()
            send(S_2_C_CROSS_SERVER_ALL_CORPS_INFO, i32(0), u32(1), record(teams[1]))
            send(S_2_C_CROSS_SERVER_CORPS_INFO, record(teams[2]))
            send(S_2_C_CROSS_SERVER_ALL_CORPS_INFO, i32(-1), u32(1), record(teams[2]))
            send(S_2_C_CROSS_SERVER_CORPS_PLAYER_STATE, u32(0), u32(1))
        end))");
    EXPECT_EQ(model().page.size(), 2u);

    // A team of another server must also be listed only once. The last page shows whether the list has grown.
    tap(ServerBox);
    stage.settle();
    ASSERT_EQ(model().totalPage, 2);
    tap(Next);
    EXPECT_EQ(model().page.size(), 4u);
    hear("send(S_2_C_CROSS_SERVER_CORPS_INFO, teamBattle.teamRecord(teamBattle.teams[15]))");
    EXPECT_EQ(model().page.size(), 4u);
    hear("send(S_2_C_CROSS_SERVER_CORPS_DISS, u32(15))");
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
    tap(CountryBox);
    stage.moveServer(1);
    for (int i = 0; i < 2; ++i) {
        stage.tap({683, 330});
        stage.run(0.5f);
    }
    stage.settle();
    EXPECT_TRUE(says(34));
    EXPECT_FALSE(says(35));
    for (int i = 0; i < 2; ++i) {
        stage.tap("c290_1.png");
        stage.run(0.5f);
    }
    stage.settle();
    EXPECT_TRUE(says(31));
    EXPECT_FALSE(stage.shows(game_str("multibattle.text40", 0, 59)) ||
                 stage.shows(game_str("multibattle.text40", 1, 0)));
}

TEST_F(TeamLobby, TheMatchScheduleNamesTheOpponentEvenIfThePlayersTeamLoadsLater) {
    openWithTeam(3);
    hear(R"(send(S_2_C_CROSS_SERVER_CORPS_PLAYER_STATE, u32(0), u32(3))
        send(S_2_C_CROSS_SERVER_CORPS_MATCH_LIST, i32(-1), u32(1), u64(0), u32(8), u32(0), u32(9), u32(0), u32(3), u32(900), text(36, "Zhao"),
            text(48, "Jade Gate"), text(36, "Me"), text(48, "Home")))");
    hear("send(S_2_C_CROSS_SERVER_CORPS_PLAYER_STATE, u32(900), u32(3))");
    EXPECT_EQ(model().schedule.at(0).opponent, "[Jade Gate]Zhao");
}

TEST_F(TeamLobby, TheTypedSearchTextStaysWhenATeamChanges) {
    openLobby();
    tap({447, 114});
    stage.type("an B");
    tap({130, 400});
    hear("send(S_2_C_CROSS_SERVER_CORPS_INFO, teamBattle.teamRecord(teamBattle.teams[1]))");
    tap("Search");
    EXPECT_EQ(model().page.size(), 1u);
}

TEST_F(TeamLobby, TheLobbyIgnoresTapsOnADialogAboveItEvenIfATeamChanges) {
    openLobby();
    tap("c286_1.png");
    hear("send(S_2_C_CROSS_SERVER_CORPS_INFO, teamBattle.teamRecord(teamBattle.teams[1]))");
    tap({760, 452});
    EXPECT_NE(CCMultiBattleDialog::pThis, nullptr);
}

TEST_F(TeamLobby, NewTeamsThatAppearInQuickSuccessionAreAllListed) {
    openLobby();
    tap(Next);
    hear("for id = 15, 17 do send(S_2_C_CROSS_SERVER_CORPS_INFO, teamBattle.teamRecord(teamBattle.teams[id])) end");
    EXPECT_EQ(model().page.size(), 7u);
    hear("for id = 1, 3 do send(S_2_C_CROSS_SERVER_CORPS_DISS, u32(id)) end");
    EXPECT_EQ(model().page.size(), 4u);
}

TEST_F(TeamLobby, TheLobbyClosesIfTheServerDoesNotReply) {
    openLobby("unanswered(C_2_S_CROSS_SERVER_ALL_CORPS_INFO)");
    expect({"CCProgress"});
    stage.run(31);
    EXPECT_EQ(CCMultiBattleDialog::pThis, nullptr);

    const struct {
        int elapsed, reason;
        const char* banner;
    } cases[] = {{172790, 6, "d945_1.png"}, {172800, 6, "d945_2.png"}, {1036800, 7, "d945_5.png"}};
    openLobby();
    for (const auto& one : cases) {
        G::s_crossServerCorpsInfoStu.startTime = CCDataUitls::serverTime() - one.elapsed;
        hear("send(S_2_C_BATTLE_FAILED, u8(" + to_str(one.reason) + "))");
        expect({one.banner});
        EXPECT_TRUE(says(43));
        tap("OK");
        EXPECT_EQ(CCMultiBattleDialog::pThis == nullptr, one.reason == 7);
    }
}

TEST_F(TeamLobby, TheBannerShowsEachPhaseOfTheEvent) {
    openWithTeam(1, 597);
    EXPECT_EQ(G::s_crossServerCorpsPlayerState.state, 1);
    stage.run(5);
    EXPECT_EQ(G::s_crossServerCorpsPlayerState.state, 2);
    expect({"d945_1.png", "00:59:58"});
    Clock::advance(3590);
    stage.run(10);
    expect({"d945_2.png", "Ranking"});
    EXPECT_EQ(model().countdownTimestampReal - model().countdownTimestamp, 2400);
    stage.run(60);
    expect({"d945_4.png"});
    stage.server("teamBattle.course.begin(4)");
    hear("send(S_2_C_CROSS_SERVER_CORPS_BATTLE_DOWN_TIME, u32(3), u32(0))");
    stage.run(1.5f);
    expect({"d945_5.png"});
    EXPECT_EQ(model().rankList.size(), 10u);
}

TEST_F(TeamLobby, TheMatchScheduleContainsPastAndPlannedMatches) {
    openWithTeam(3);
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
    hear(R"(send(S_2_C_CROSS_SERVER_CORPS_MATCH_LIST, i32(-1), u32(1), u64(0), u32(8), u32(0), u32()" +
         to_str(CCDataUitls::getTimeStampByDay(125, 2, 7, 9, 5, 0)) +
         R"(), u32(0), u32(3), u32(900), text(36, "Zhao"), text(48, "Jade Gate"), text(36, "Me"), text(48, "Home")))");
    EXPECT_EQ(slots[0].opponent, "[Jade Gate]Zhao");
    EXPECT_EQ(slots[0].beginTime, "3-7 09:05");
}

TEST_F(TeamLobby, TheRankingShowsATeamsServerAndPowerWhileAFingerTouchesIt) {
    openWithTeam(3);
    hear(
        "send(S_2_C_CROSS_SERVER_CORPS_BATTLE_RANK, rows(u32, { teamBattle.teams[7], teamBattle.teams[15] }, "
        "teamBattle.teamRecord))");
    const CorpsInfo second = G::s_crossServerCorpsBattleRank.teams.at(1);
    ASSERT_EQ(model().rankList.size(), 2u);
    tap("Ranking");
    expect({(to_str(second.rank) + "." + second.leaderName.str()).c_str()});
    stage.touchDown({300, 320});
    expect({second.serverName.str().c_str(), to_str(second.power).c_str()});
    stage.touchUp({300, 320});
    EXPECT_FALSE(stage.shows("Server: "));
    stage.touchDown({300, 290});
    EXPECT_FALSE(stage.shows("Server: "));
    stage.touchUp({300, 290});
}

TEST_F(TeamLobby, TheOpenRankingShowsTeamsThatTheServerSendsLater) {
    openLobby(
        "on(C_2_S_CROSS_SERVER_ALL_CORPS_INFO, function() "
        "send(S_2_C_CROSS_SERVER_ALL_CORPS_INFO, i32(-1), u32(0)) "
        "send(S_2_C_CROSS_SERVER_CORPS_PLAYER_STATE, u32(0), u32(3)) end)");
    tap("Ranking");
    hear("send(S_2_C_CROSS_SERVER_CORPS_BATTLE_RANK, rows(u32, { teamBattle.teams[7] }, teamBattle.teamRecord))");
    const CorpsInfo& first = G::s_crossServerCorpsBattleRank.teams.at(0);
    expect({(to_str(first.rank) + "." + first.leaderName.str()).c_str()});
}

TEST_F(TeamLobby, ATeamGetsTheRewardOfTheTierThatContainsItsRank) {
    G::s_crossServerCorpsInfoStu.text =
        R"({"10": [{"33": 1, "37": 2}, {"33": 3, "37": 4}], "3": [{}, {"33": 30}], "top": 5, "20": []})";
    for (const auto& [rank, merit] : {std::pair{0, 0}, {1, 30}, {3, 30}, {4, 3}, {10, 3}, {11, 0}, {21, 0}})
        EXPECT_EQ(TeamBattle::rewardOf(rank).teamMerit, merit) << rank;
    CCMultiBattleRewardDialog::addDialogToScene(nullptr, readJson(R"({"rank": 5, "score": 9})"));
    EXPECT_TRUE(stage.shows(game_str("multibattle.reward2", 9, 5, 3, 4)));
    G::s_crossServerCorpsInfoStu.text = "[1]";
    EXPECT_TRUE(TeamBattle::rewardTiers().empty());
}

TEST_F(TeamLobby, TheRulesShowTheRewardForTheRankOfThePlayersTeam) {
    openWithTeam(3);
    G::s_crossServerCorpsInfoStu.text =
        R"({"1": [{}, {"33": 9, "37": 8}], "50": [{"33": 1, "37": 2}, {"33": 3, "37": 4}]})";
    tap("Rules");
    EXPECT_TRUE(stage.shows(game_str("multibattle.instruction.text2", 6, model().signedInfo->rank, 3, 4, 1, 2) +
                            "Rank 1: 9 defence points, 8 feats\nRanks 2 to 50: 3 defence points, 4 feats"));
}

TEST_F(TeamLobby, TheRewardCanBeTakenOnlyOnce) {
    stage.server("player.teamReward = nil before = owned(Feats)");
    openWithTeam(4);
    tap("Close");
    stage.scene()->addChild(make<CCGamePublicWidget>(true), 0, CCGamePublicWidget::Tag);
    stage.run(2);
    tap("f215.png");
    expect({"d945_5.png"});
    tap("Close");
    tap("f219.png");
    EXPECT_TRUE(stage.shows(game_str("multibattle.reward1", 9, 8, 400, 200, 200, 100)));
    tap("Take");
    stage.run(2);
    EXPECT_FALSE(stage.shows("f219.png"));
    arrives(
        "received(player.link, u32(C_2_S_CROSS_SERVER_CORPS_BATTLE_REWARD) .. u32(1)) assert(owned(Feats) == before + "
        "300)");
}

TEST_F(TeamLobby, TheShortcutForStrengtheningEquipmentNeedsLevel110) {
    openLobby();
    G::buildings[0]->level = 99;
    tap("c289_1.png");
    EXPECT_TRUE(stage.shows(game_str("targettask.tips100")));
    tap("OK");
    G::buildings[0]->level = 109;
    tap("c287_1.png");
    EXPECT_TRUE(stage.shows(game_str("fight.force.text21")));
    G::buildings[0]->level = 110;
    tap("c287_1.png");
    expect({"CCIntensifyDialog"});
}

TEST_F(TeamLobby, TheShortcutToTheSoulBeastsNeedsLevel120) {
    openLobby();
    G::buildings[0]->level = 119;
    tap("c288_1.png");
    EXPECT_TRUE(stage.shows(game_str("fight.force.text21")));
    G::buildings[0]->level = 120;
    tap("c288_1.png");
    expect({"CCNewGeneralSoulDialog"});
}

}  // namespace
