#include "state/npc_team.h"

#include <algorithm>

#include "engine/Clock.h"
#include "features/campaign_battles/npc_team/ArmyGroupMember.h"
#include "features/chat/ChatChannel.h"
#include "net/messages/character.h"
#include "start/Crowding.h"
#include "state/battles.h"
#include "state/campaign.h"
#include "state/chat.h"
#include "state/GlobelValue.h"
#include "support/PlayerTest.h"
#include "ui/Openable.h"
#include "web/CCReourceManager.h"

namespace {

using namespace Protocol;

// Teams of up to three players attack the army "Rope bridge", which is the second army in the second campaign. The
// lobby lists five teams on two pages. They have the ids 77 to 81: the first two are open to all, 79 is for another
// country, 80 for another legion, and 81 for players of the server "s2". If the player forms a team, other players join
// it one by one.
struct TeamLobby : VeteranTest {
    TeamLobby() {
        CCReourceManager::s_waitBattleTime = 4;  // skips the pause after an earlier battle
        open("CCArmyGroupFightDialog");
    }
    // Forms a team, and waits until it has so many members.
    void formTeam(size_t members) {
        tap("New team");
        for (int i = 0; i < 20 && GlobelValue::battlePlayerInfo.members.size() < members; ++i) stage.run(0.5f);
        stage.run(0.1f);
        EXPECT_EQ(GlobelValue::battlePlayerInfo.members.size(), members);
    }
    static constexpr const char* NextTeams = "d359_1.png";  // the button for the next page of the list
    static constexpr uint64_t TeamInFirstRow = 77;
    static CCPoint joinButton(int row) { return {472, float(396 - 94 * row)}; }
    void joinRow(int row) {
        stage.tap(joinButton(row));
        stage.run(0.1f);
    }
    // Drags the last of three members one place up.
    void moveLastMemberUp() {
        stage.touchDown({669, 311});
        stage.touchMove({669, 360});
        stage.touchUp({669, 360});
    }
    bool appears(const char* name) {
        return stage.until([&] { return stage.shows(name); });
    }
    bool replayOpens() { return appears("Skip"); }  // a button of the replay
    // From now on, the game shows the results of battles as texts.
    static void switchReplaysOff() { GlobelValue::isSeeReport = false; }
    // The id of the team to which the player belongs, or 0
    static uint64_t ownTeam() { return uint64_t(GlobelValue::createId); }
    // The link in an invitation: the kind of invitation, the campaign, the server, the team and the army. The last
    // three fields are 0 in an ordinary campaign.
    static std::string linkTo(uint64_t team) {
        return "multibattle.label.attackLink18,2,s1," + std::to_string(team) + ",2,0,0,0";
    }
    static std::string dissolvesTeam(const char* server, uint64_t team) {
        return sends(S_2_C_MUTI_NPC_BATTLE_DISMISS,
                     Packet_S2C_DismissNpcMutiBattle{.serverId = server, .teamId = team});
    }
};

TEST_F(TeamLobby, ShowsTheTeamSizeAndTheRewardsForTheArmy) {
    expect({"Rope bridge", "2-3", "80"});  // the team size and the merit
    expect({"Iron nails", "Common"});      // the material that the army may drop, and its chance
    expect({"1/2"});                       // the page of the list of teams
    EXPECT_EQ(crowdedTexts(), "");         // no text overlaps another
}

TEST_F(TeamLobby, ListsTheLeaderLevelAndSizeOfEachTeam) {
    expect({"Zhao Ning", "109", "2/3"});
    expect({"Sun Wan(free)", "107", "1/3"});  // this team fights without a military order
    EXPECT_FALSE(stage.shows("No team has been formed yet."));
}

TEST_F(TeamLobby, TheLeaderDecidesWhoMayJoinHisTeam) {
    tap("All");
    expect({"Land"});  // only players of his own country
    tap("No");         // switches "Local" on: only players of his own server
    expect({"Yes"});
    formTeam(1);
    const auto team = stage.lastSent<Packet_C2S_CreateNpcMutiBattle>();
    const uint32_t ownCountry = 2;
    EXPECT_EQ(team.teamType, ownCountry);
    EXPECT_EQ(team.optionFlag, 1);
}

TEST_F(TeamLobby, ATeamOfOneCannotStartTheBattle) {
    formTeam(1);
    tap("Start");
    expect({"The team is too small."});
}

TEST_F(TeamLobby, CannotBeClosedWhileThePlayerIsInATeam) {
    expect({CloseDialog});
    formTeam(1);
    EXPECT_FALSE(stage.shows(CloseDialog));
    tap("Dissolve");
    expect({CloseDialog, "New team"});
}

TEST_F(TeamLobby, TheInviteButtonPostsALinkToTheTeamInTheChat) {
    formTeam(1);
    tap("Invite");
    const auto invitation = stage.lastSent<Packet_C2S_ChatMsg>();
    EXPECT_EQ(invitation.channel, ChatChannel::World);
    EXPECT_EQ(invitation.content.text.str(), "Rope bridge - who comes along? 1 so far. " + linkTo(ownTeam()));
    expect({"The invitation has been sent."});
}

TEST_F(TeamLobby, ASecondTapOnTheInviteButtonIsRefused) {
    formTeam(1);
    tap("Invite");
    tap("Invite");
    expect({"You have only just invited."});
}

TEST_F(TeamLobby, TheLeaderCanMoveAMemberUp) {
    formTeam(3);
    const auto& members = GlobelValue::battlePlayerInfo.members;
    const std::string last = members[2].name.str();
    moveLastMemberUp();
    stage.settle();
    EXPECT_EQ(members[1].name.str(), last);
}

TEST_F(TeamLobby, TheDismissButtonDismissesTheFirstMemberAfterTheLeader) {
    formTeam(3);
    const std::string first = GlobelValue::battlePlayerInfo.members[1].name.str();
    tap("Dismiss");
    EXPECT_EQ(stage.lastSent<Packet_C2S_KickMutiNpcBattlePlayer>().name.str(), first);
    EXPECT_EQ(GlobelValue::battlePlayerInfo.members.size(), 2u);
}

TEST_F(TeamLobby, AVictoryBrings80MeritForOneMilitaryOrder) {
    formTeam(2);
    const uint32_t merit = GlobelValue::charInfo.merit, orders = GlobelValue::charInfo.orders;
    tap("Start");
    EXPECT_TRUE(replayOpens());
    EXPECT_EQ(GlobelValue::charInfo.merit, merit + 80);
    EXPECT_EQ(GlobelValue::charInfo.orders, orders - 1);
}

TEST_F(TeamLobby, TheStartButtonTellsTheServerThatTheBattleBelongsToACampaign) {
    formTeam(2);
    tap("Start");
    constexpr uint32_t inCampaign = 8;
    EXPECT_EQ(stage.lastSent<Packet_C2S_StartMutiNpcBattle>().mode, inCampaign);
}

TEST_F(TeamLobby, ClosesWhenTheBattleBegins) {
    formTeam(2);
    tap("Start");
    EXPECT_TRUE(replayOpens());
    EXPECT_TRUE(stage.hasSent<Packet_C2S_CloseMutiNpcBattle>());  // tells the server that the lobby is closed
    EXPECT_TRUE(GlobelValue::teamInfoList.empty());               // the teams in the lobby
    CCDirector::shared().popScene();                              // closes the replay
    stage.run(0.3f);
    EXPECT_FALSE(stage.shows("CCArmyGroupFightDialog"));
}

TEST_F(TeamLobby, AMemberWithAWideSpaceInTheNameCanBeDismissed) {
    stage.server("lords[21].name = 'Li\u3000Bai'");  // the first lord who joins a new team
    formTeam(2);
    tap("Dismiss");  // the server only finds him if the game sends the wide space unchanged
    EXPECT_EQ(GlobelValue::battlePlayerInfo.members.size(), 1u);
}

TEST_F(TeamLobby, AVictoryIsShownAsTextIfReplaysAreSwitchedOff) {
    switchReplaysOff();
    formTeam(3);
    const uint32_t soldiers = GlobelValue::charInfo.soldiers;
    tap("Start");
    ASSERT_TRUE(appears("You have beaten ["));
    const uint32_t lost = soldiers - GlobelValue::charInfo.soldiers;
    // Each victory over this army brings 80 merit.
    expect({("Result: Merit*80  Soldiers*-" + std::to_string(lost) + " ").c_str()});
    EXPECT_FALSE(stage.shows("CCProgress"));
}

TEST_F(TeamLobby, AnotherTeamCanFightAfterAVictoryShownAsText) {
    switchReplaysOff();
    for (int battle = 0; battle < 2; ++battle) {
        formTeam(2);
        tap("Start");
        ASSERT_TRUE(appears("You have beaten [")) << battle;
        tap("OK");
    }
}

TEST_F(TeamLobby, ADefeatCanBeWatchedEvenIfReplaysAreSwitchedOff) {
    switchReplaysOff();
    formTeam(2);
    stage.server("forceAt = function() return 99999 end");  // makes the army too strong for the team
    tap("Start");
    ASSERT_TRUE(appears("Your team has not beaten [Rope bridge].\nWatch the battle?"));
    const size_t downloads = stage.asked.size();
    tap("OK");
    EXPECT_TRUE(replayOpens());
    EXPECT_EQ(stage.asked.size(), downloads);  // the game already has the report
}

// The player leaves the lobby before the server has answered his request to join a team, and then returns. If the
// team's battle begins all the same, the game shows it.
TEST_F(TeamLobby, TheBattleOfTheJoinedTeamOpensEvenIfThePlayerHasReopenedTheLobby) {
    stage.tap(joinButton(0));
    stage.tap(CloseDialog);
    stage.settle();
    open("CCArmyGroupFightDialog");
    const char* const teamFights = "sendBattle(true, groupReport({ name = 'We', me() }, { name = 'They', 'Ann' }))";
    arrives(teamFights);
    EXPECT_TRUE(replayOpens());
}

TEST_F(TeamLobby, ATeamReservedForAnotherCountryLegionOrServerCannotBeJoined) {
    const int forAnotherCountry = 2, forAnotherLegion = 3, forAnotherServer = 0;  // rows in the list of teams
    expect({"Everybody", "Wei", "Iron Wolves"});                                  // a country and a legion
    joinRow(forAnotherCountry);
    expect({"This team is for another country."});
    joinRow(forAnotherLegion);
    expect({"This team is for another legion."});
    tap(NextTeams);
    expect({"Its server"});
    joinRow(forAnotherServer);
    expect({"This team is for its own server."});
    EXPECT_FALSE(stage.hasSent<Packet_C2S_JionMutiNpcBattle>());
}

TEST_F(TeamLobby, ATeamReservedForItsOwnServerCanBeJoinedFromThatServer) {
    GlobelValue::teamInfoList.front().sameServerOnly = 1;  // this team is from the player's server
    joinRow(0);
    stage.settle();
    expect({"Leave"});  // the button of a member
}

TEST_F(TeamLobby, ADissolvedTeamDisappearsFromTheList) {
    tap(NextTeams);
    expect({"2/2"});  // the second page has only the fifth team
    EXPECT_EQ(std::ranges::count(stage.texts(), "Join"), 1);
    const uint64_t fifthTeam = 81;
    arrives(dissolvesTeam("s2", fifthTeam));
    expect({"1/1"});  // the other four teams fit on one page
}

TEST_F(TeamLobby, APlayerWithoutAMilitaryOrderIsAskedToBuyOneBeforeFormingATeam) {
    const char* const beaten = "2";  // only the first victory over an army needs no order
    GlobelValue::army.overwrite("passStatus", beaten);
    GlobelValue::charInfo.orders = 0;
    tap("New team");
    expect({"You have too few military orders."});
    EXPECT_FALSE(stage.hasSent<Packet_C2S_CreateNpcMutiBattle>());
    tap("OK");
    EXPECT_TRUE(stage.hasSent<Packet_C2S_CreateNpcMutiBattle>());
}

TEST_F(TeamLobby, APlayerWithoutAMilitaryOrderIsAskedToBuyOneBeforeJoiningATeam) {
    GlobelValue::charInfo.orders = 0;
    joinRow(0);
    expect({"You have too few military orders."});
    EXPECT_FALSE(stage.hasSent<Packet_C2S_JionMutiNpcBattle>());
    tap("OK");
    EXPECT_EQ(stage.lastSent<Packet_C2S_JionMutiNpcBattle>().teamId, TeamInFirstRow);
}

TEST_F(TeamLobby, APlayerWithoutSoldiersCanDraftSomeInsteadOfFormingATeam) {
    GlobelValue::charInfo.soldiers = 0;
    tap("New team");
    expect({"You have no soldiers. Go on all the same?"});
    tap("Cancel");
    expect({"CCDraftDialog"});
    EXPECT_FALSE(stage.hasSent<Packet_C2S_CreateNpcMutiBattle>());
}

TEST_F(TeamLobby, AMemberCanLeaveHisTeam) {
    joinRow(0);
    stage.settle();
    expect({"3/3"});  // the members of this team
    tap("Leave");
    expect({"New team", "2/3"});
}

TEST_F(TeamLobby, AMemberCannotStartTheBattleEvenIfHeTriedToFormHisOwnTeamBefore) {
    stage.server("unanswered(C_2_S_MUTI_NPC_BATTLE_CREATE)");
    tap("New team");
    joinRow(0);
    stage.settle();
    expect({"Leave"});
    EXPECT_FALSE(stage.shows("Start"));
}

// Checks the sample server, on which other tests rely.
TEST_F(TeamLobby, AMemberWhoHadToLogInAgainGetsTheTeamsRewardByMail) {
    joinRow(0);
    logIn("veteran");
    stage.run(9);                                                       // until the team has fought
    EXPECT_EQ(stage.atServer("player.mails[1].title"), "Team");         // the newest mail
    EXPECT_EQ(stage.atServer("player.mails[1].goods ~= nil"), "true");  // the mail contains a reward
}

TEST_F(TeamLobby, TheStartButtonCanBeTappedAgainAfterARefusal) {
    formTeam(2);
    stage.server("player.soldiers = 0");
    tap("Start");
    expect({"You have too few soldiers."});
    tap("OK");
    stage.server("player.soldiers = 9000");
    tap("Start");
    EXPECT_TRUE(replayOpens());
}

// In the lobby, several buttons appear in the place of another one.
struct QuickTapsInTheLobby : TeamLobby {
    // "New team" appears in the place of "Leave", and "Start" in the place of "New team".
    static constexpr CCPoint LeaveOrNewTeam{705, 39}, Dismiss{590, 39};
    void tapQuickly(CCPoint at, int times) {
        for (int i = 0; i < times; ++i) {
            stage.tap(at);
            stage.run(0.25f);
        }
        stage.settle();
    }
};

TEST_F(QuickTapsInTheLobby, ADoubleTapOnTheLeaveButtonDoesNotFormANewTeam) {
    joinRow(0);
    stage.settle();
    tapQuickly(LeaveOrNewTeam, 2);
    expect({"New team"});
    EXPECT_EQ(ownTeam(), 0u);
}

TEST_F(QuickTapsInTheLobby, ADoubleTapOnTheNewTeamButtonDoesNotStartTheBattle) {
    tapQuickly(LeaveOrNewTeam, 2);
    expect({"Start"});
    EXPECT_FALSE(stage.shows("The team is too small."));  // "Start" would show this to a single player
}

TEST_F(QuickTapsInTheLobby, ThreeTapsOnTheDismissButtonDismissOnlyOneMember) {
    formTeam(3);
    tapQuickly(Dismiss, 3);
    EXPECT_EQ(GlobelValue::battlePlayerInfo.members.size(), 2u);
}

TEST_F(TeamLobby, TheDismissButtonDoesNothingWhileMembersChangePlaces) {
    formTeam(3);
    stage.moveServer(1);
    moveLastMemberUp();
    stage.run(0.2f);
    ASSERT_TRUE(stage.hasSent<Packet_C2S_ChangeMutiNpcBattle>());
    stage.tap("Dismiss");
    stage.settle();
    EXPECT_FALSE(stage.hasSent<Packet_C2S_KickMutiNpcBattlePlayer>());
}

TEST_F(TeamLobby, ANewTeamIsFormedEvenIfThePlayerTapsAnotherTeamMeanwhile) {
    stage.moveServer(1);
    stage.tap("New team");
    stage.tap(joinButton(0));
    stage.settle();
    expect({"You are in a battle already."});  // the refusal of the other team
    tap("OK");
    EXPECT_TRUE(stage.shows("Start"));
}

TEST_F(TeamLobby, ASecondTapOnTheNewTeamButtonIsIgnoredUntilTheReply) {
    stage.moveServer(1);
    stage.tap("New team");
    stage.run(0.6f);
    stage.tap("New team");
    EXPECT_EQ(stage.timesSent<Packet_C2S_CreateNpcMutiBattle>(), 1);
}

TEST_F(TeamLobby, NoTeamIsJoinedIfTheTappedOneDisappearsDuringTheTap) {
    stage.touchDown(joinButton(0));
    arrives(dissolvesTeam("s1", TeamInFirstRow));
    stage.touchUp(joinButton(0));
    stage.settle();
    EXPECT_FALSE(stage.hasSent<Packet_C2S_JionMutiNpcBattle>());
}

TEST_F(TeamLobby, TheStartButtonCanBeTappedAgainIfTheServerDoesNotReply) {
    formTeam(2);
    stage.server("unanswered(C_2_S_MUTI_NPC_BATTLE_START)");
    tap("Start");
    tap("Start");  // is ignored, because the game still waits for the reply
    stage.run(Timeout);
    tap("Start");
    EXPECT_EQ(stage.timesSent<Packet_C2S_StartMutiNpcBattle>(), 2);
}

TEST_F(TeamLobby, IfAllAttacksAreUsedUpANewTeamCanBeFormedOnTheNextDay) {
    const std::string usesUpAllAttacks = "player.attacks['2/2'] = 5 ",
                      sendsAttacksLeft = "asks(C_2_S_LOOKUP_INSTANCE_NPC_INFO, u32(2), u32(2))";
    tap(CloseDialog);
    arrives(usesUpAllAttacks + sendsAttacksLeft);
    open("CCArmyGroupFightDialog");
    tap("New team");
    expect({"You cannot attack this army any more today."});
    Clock::advance(24 * 3600);
    stage.settle();
    formTeam(1);
    EXPECT_TRUE(stage.shows("Start"));
}

// The player has followed an invitation in the chat before the lobby opens.
struct InvitedToTeam78 : TeamLobby {
    InvitedToTeam78() {
        tap(CloseDialog);
        GlobelValue::m_chatAutoJoinTeam = true;
        const char *kind = "18", *campaign = "2", *server = "s1", *team = "78", *army = "2";
        GlobelValue::m_chatAutoJoinTeamStr = {kind, campaign, server, team, army};
    }
    void reopen() {
        open("CCArmyGroupFightDialog");
        stage.run(0.1f);
    }
};

TEST_F(InvitedToTeam78, TheLobbyJoinsTheTeamAndListsItFirst) {
    reopen();
    EXPECT_EQ(ownTeam(), 78u);
    EXPECT_EQ(GlobelValue::teamInfoList.front().teamId, 78u);
}

TEST_F(InvitedToTeam78, TheTeamIsJoinedEvenIfThePlayerHasUsedUpHisAttacksOnAnotherArmy) {
    GlobelValue::npcInfo.limitFlag = 1;  // the last reply about an army said that no attack on it is left
    reopen();
    EXPECT_EQ(ownTeam(), 78u);
}

TEST_F(InvitedToTeam78, AfterLeavingTheTeamThePlayerCanFormHisOwn) {
    reopen();
    tap("Leave");
    formTeam(1);
    EXPECT_TRUE(stage.shows("Start"));
    EXPECT_EQ(stage.timesSent<Packet_C2S_JionMutiNpcBattle>(), 1);  // he hasn't joined the other team again
}

TEST_F(InvitedToTeam78, TheNextVisitDoesNotRejoinTheTeam) {
    reopen();
    tap("Leave");
    tap(CloseDialog);
    reopen();
    EXPECT_EQ(ownTeam(), 0u);
}

TEST_F(TeamLobby, AChatInvitationAcceptedInTheLobbyJoinsTheTeam) {
    Packet_S2C_ChatMsg invitation;
    invitation.channel = ChatChannel::Country;
    invitation.senderName = "Zhao";
    invitation.content.text = "Come! " + linkTo(77);
    CCDataUitls::addChatMsg(invitation);
    tap("Chat");
    tap("Join");
    stage.run(3);  // until the campaign's map has opened, and the lobby on it
    EXPECT_EQ(ownTeam(), 77u);
    expect({"Leave"});  // the button of a member
}

TEST_F(TeamLobby, TheGameForgetsThePlayersTeamWhenAnotherScreenReplacesTheLobby) {
    stage.server("unanswered(C_2_S_MUTI_NPC__BATTLE_CLOSE)");  // it doesn't report that the team is dissolved
    formTeam(1);
    closeScreens();
    stage.settle();
    EXPECT_EQ(ownTeam(), 0u);
}

TEST_F(TeamLobby, TheNewTeamButtonAppearsIfTheTeamEndedWhileThePlayerWasAway) {
    // When the lobby closes, the server dissolves the team without a message.
    stage.server("unanswered(C_2_S_MUTI_NPC__BATTLE_CLOSE, function() player.npcLobby = nil end)");
    formTeam(1);
    CCDirector::shared().pushScene(make<CCScene>());  // covers the lobby, for example with a replay
    stage.settle();
    CCDirector::shared().popScene();
    stage.settle();
    expect({"New team", CloseDialog});  // a player in a team has neither button
}

TEST_F(TeamLobby, ReopeningTheLobbyDoesNotListTeamsTwice) {
    constexpr size_t allTeams = 5;  // on the sample server
    stage.moveServer(0.5);
    for (const float secondsAway : {0.1f, 1.5f}) {  // the player returns before or after the list has arrived
        stage.tap(CloseDialog);
        Openable::open("CCArmyGroupFightDialog");  // without waiting for the list
        stage.run(0.1f);
        stage.tap(CloseDialog);
        stage.run(secondsAway);
        open("CCArmyGroupFightDialog");
        EXPECT_EQ(GlobelValue::teamInfoList.size(), allTeams) << secondsAway;
    }
}

constexpr float RowHeight = 42;  // of a member in the list

TEST(TeamOrder, ADraggedMemberStaysBetweenTheLeaderAndTheEndOfTheList) {
    const struct {
        int place, rowsUp, members, newPlace;  // The leader has the place 0. Negative rows mean down.
    } cases[] = {{3, 2, 4, 1}, {2, 7, 4, 1}, {1, -1, 4, 2}, {1, -4, 3, 2}};
    for (const auto& [place, rowsUp, members, newPlace] : cases)
        EXPECT_EQ(ArmyGroupMember::placeAfterDrag(place, float(rowsUp) * RowHeight, members), newPlace);
}

TEST(TeamOrder, AMemberDraggedByLessThanARowKeepsHisPlace) {
    const int place = 2, members = 8;
    EXPECT_EQ(ArmyGroupMember::placeAfterDrag(place, -(RowHeight - 1), members), place);
}

}  // namespace
