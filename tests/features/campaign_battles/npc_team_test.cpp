
#include "state/npc_team.h"

#include "engine/Clock.h"
#include "features/campaign_battles/npc_team/ArmyGroupMember.h"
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

struct TeamLobby : VeteranTest {
    TeamLobby() {
        CCReourceManager::s_waitBattleTime = 4;  // skips the pause after an earlier battle
        GlobelValue::isSeeReport = true;
        open("CCArmyGroupFightDialog");
    }
    ~TeamLobby() override { GlobelValue::isSeeReport = true; }
    void gather(size_t members) {
        tap("New team");
        waitFor(members);
    }
    void waitFor(size_t members) {
        for (int i = 0; i < 20 && GlobelValue::battlePlayerInfo.members.size() < members; ++i) stage.run(0.5f);
        stage.run(0.1f);
    }
    static CCPoint joinButton(int row) { return {472, float(396 - 94 * row)}; }
    void joinRow(int row) {
        stage.tap(joinButton(row));
        stage.run(0.1f);
    }
    // Drags the last of three members one place up.
    void dragLastMember() {
        stage.touchDown({669, 311});
        stage.touchMove({669, 360});
        stage.touchUp({669, 360});
    }
    bool comes(const char* name) {
        return stage.until([&] { return stage.shows(name); });
    }
    static std::string sendsDismissal(const char* server, uint64_t team) {
        return sends(S_2_C_MUTI_NPC_BATTLE_DISMISS,
                     Packet_S2C_DismissNpcMutiBattle{.serverId = server, .teamId = team});
    }
};

TEST_F(TeamLobby, TheLeaderCanInviteAndDismissMembers) {
    expect({"Rope bridge", "2-3", "80", "Common", "1/2"});
    EXPECT_EQ(crowdedTexts(), "");
    GlobelValue::npcInfo.limitFlag = 1;
    tap("New team");
    expect({"You cannot attack this army any more today."});
    GlobelValue::npcInfo.limitFlag = 0;
    gather(1);
    EXPECT_FALSE(stage.shows(CloseDialog));
    tap("Start");
    expect({"The team is too small."});
    tap("Invite");
    EXPECT_TRUE(stage.lastSent<Packet_C2S_ChatMsg>().content.text.str().starts_with(
        "Rope bridge - who comes along? 1 so far. multibattle.label.attackLink18,2,s1,900,2,"));
    tap("Invite");
    expect({"You have only just invited."});

    stage.run(8);
    const auto& members = GlobelValue::battlePlayerInfo.members;
    ASSERT_EQ(members.size(), 3u);
    const std::string last = members[2].name.str();
    dragLastMember();
    stage.settle();
    EXPECT_EQ(members[1].name.str(), last);
    tap("Dismiss");
    EXPECT_EQ(stage.lastSent<Packet_C2S_KickMutiNpcBattlePlayer>().name.str(), last);
    stage.run(5);

    const uint32_t merit = GlobelValue::charInfo.merit, orders = GlobelValue::charInfo.orders;
    tap("Start");
    EXPECT_EQ(stage.lastSent<Packet_C2S_StartMutiNpcBattle>().mode, 8u);  // against an army of a campaign
    EXPECT_TRUE(comes("Skip"));
    EXPECT_EQ(GlobelValue::charInfo.merit, merit + 80);
    EXPECT_EQ(GlobelValue::charInfo.orders, orders - 1);
    EXPECT_TRUE(stage.hasSent<Packet_C2S_CloseMutiNpcBattle>());
    EXPECT_TRUE(GlobelValue::teamInfoList.empty());
}

TEST_F(TeamLobby, AMemberWithAWideSpaceInTheNameCanBeDismissed) {
    stage.server("lords[21].name = 'Li\u3000Bai'");  // the first lord who joins a new team
    gather(2);
    tap("Dismiss");
    EXPECT_EQ(GlobelValue::battlePlayerInfo.members.size(), 1u);
}

TEST_F(TeamLobby, TheReplayIsOfferedOnlyAfterADefeatIfReplaysAreSwitchedOff) {
    GlobelValue::isSeeReport = false;
    gather(3);
    const uint32_t soldiers = GlobelValue::charInfo.soldiers;
    tap("Start");
    ASSERT_TRUE(comes("You have beaten ["));
    const uint32_t lost = soldiers - GlobelValue::charInfo.soldiers;
    expect({("Result: Merit*80  Soldiers*-" + std::to_string(lost) + " ").c_str()});
    tap("OK");
    gather(2);
    stage.server("forceAt = function() return 99999 end");  // makes the army too strong for the team
    tap("Start");
    ASSERT_TRUE(comes("Your team has not beaten [Rope bridge].\nWatch the battle?"));
    const size_t downloads = stage.asked.size();
    tap("OK");
    EXPECT_TRUE(comes("Skip"));
    EXPECT_EQ(stage.asked.size(), downloads);  // the game already has the report
}

// The player leaves the lobby before the server has answered his request to join a team, and then returns. If the
// team's battle begins all the same, the game shows it.
TEST_F(TeamLobby, TheBattleOfTheJoinedTeamOpensEvenIfThePlayerHasReopenedTheLobby) {
    stage.tap(joinButton(0));
    stage.tap(CloseDialog);
    stage.settle();
    open("CCArmyGroupFightDialog");
    arrives(R"(
        local foes = { name = 'Rope bridge', { name = 'Boatmen', level = 1 } }
        sendBattle(true, groupReport({ name = 'Us', me() }, foes, { wins = 3, gains = {} })))");
    EXPECT_TRUE(comes("Skip"));
}

TEST_F(TeamLobby, ATeamReservedForAnotherLegionCannotBeJoined) {
    joinRow(2);
    expect({"This team is for another country."});
    joinRow(3);
    expect({"This team is for another legion."});
    tap("d359_1.png");  // the next page
    joinRow(0);
    expect({"2/2", "This team is for its own server."});
    EXPECT_FALSE(stage.hasSent<Packet_C2S_JionMutiNpcBattle>());
    arrives(sendsDismissal("s2", 81));
    stage.run(0.1f);
    expect({"1/1"});
}

TEST_F(TeamLobby, APlayerWithoutAMilitaryOrderIsAskedToBuyOneBeforeJoiningATeam) {
    stage.server("on(C_2_S_MUTI_NPC_BATTLE_CREATE, function() end)");
    tap("New team");
    GlobelValue::charInfo.orders = 0;
    joinRow(0);
    EXPECT_FALSE(stage.hasSent<Packet_C2S_JionMutiNpcBattle>());
    tap("OK");
    stage.run(0.1f);
    EXPECT_EQ(stage.lastSent<Packet_C2S_JionMutiNpcBattle>().teamId, 77);
    expect({"3/3", "Leave"});
    EXPECT_FALSE(stage.shows("Start"));
    tap("Leave");
    expect({"New team", "2/3"});
}

TEST_F(TeamLobby, AMemberWhoHadToLogInAgainGetsTheTeamsRewardByMail) {
    joinRow(0);
    stage.restartServer();
    enter("veteran");
    stage.run(9);
    EXPECT_EQ(stage.atServer("player.mails[1].title .. (player.mails[1].goods and ' with a reward' or '')"),
              "Team with a reward");
}

TEST_F(TeamLobby, TheStartButtonCanBeTappedAgainAfterARefusal) {
    gather(2);
    stage.server("player.orders = 0");
    tap("Start");
    expect({"You cannot attack this army any more today."});
    tap("OK");
    stage.server("player.orders = 9");
    tap("Start");
    EXPECT_TRUE(comes("Skip"));
}

TEST_F(TeamLobby, ADoubleTapOnTheLeaveButtonDoesNotFormANewTeam) {
    const auto tapTwice = [this](CCPoint at) {
        stage.tap(at);
        stage.run(0.25f);
        stage.tap(at);
        stage.settle();
    };
    constexpr CCPoint leaveOrCreate{705, 39}, dismiss{590, 39};
    joinRow(0);
    stage.settle();
    tapTwice(leaveOrCreate);  // the first tap leaves the team. The second must not start a new one.
    EXPECT_EQ(GlobelValue::createId, 0);
    stage.run(1);
    tapTwice(leaveOrCreate);
    EXPECT_FALSE(stage.shows("The team is too small."));
    waitFor(3);
    stage.tap(dismiss);
    stage.run(0.2f);
    tapTwice(dismiss);
    EXPECT_EQ(GlobelValue::battlePlayerInfo.members.size(), 2u);
}

TEST_F(TeamLobby, TheDismissButtonDoesNothingWhileMembersChangePlaces) {
    gather(3);
    stage.moveServer(1);
    dragLastMember();
    stage.run(0.2f);
    ASSERT_TRUE(stage.hasSent<Packet_C2S_ChangeMutiNpcBattle>());
    stage.tap("Dismiss");
    stage.settle();
    EXPECT_FALSE(stage.hasSent<Packet_C2S_KickMutiNpcBattlePlayer>());
}

TEST_F(TeamLobby, ANewTeamIsFormedEvenIfThePlayerTapsAnotherTeamMeanwhile) {
    stage.moveServer(1);
    stage.tap("New team");
    stage.run(0.6f);
    stage.tap("New team");
    stage.tap(joinButton(0));
    stage.settle();
    tap("OK");  // closes the message that the player can't join the other team
    EXPECT_TRUE(stage.shows("Start"));
    EXPECT_FALSE(stage.shows("OK"));
}

TEST_F(TeamLobby, NoTeamIsJoinedIfTheTappedOneDisappearsDuringTheTap) {
    stage.touchDown(joinButton(0));
    arrives(sendsDismissal("s1", GlobelValue::teamInfoList.front().teamId));
    stage.touchUp(joinButton(0));
    stage.settle();
    EXPECT_FALSE(stage.hasSent<Packet_C2S_JionMutiNpcBattle>());
}

TEST_F(TeamLobby, TheStartButtonCanBeTappedAgainIfTheReplyIsLost) {
    gather(2);
    stage.server("unanswered(C_2_S_MUTI_NPC_BATTLE_START)");
    tap("Start");
    tap("Start");
    stage.run(Timeout);
    tap("Start");
    EXPECT_EQ(stage.timesSent<Packet_C2S_StartMutiNpcBattle>(), 2);
}

TEST_F(TeamLobby, IfAllAttacksAreUsedUpANewTeamCanBeFormedOnTheNextDay) {
    stage.server("player.attacks['2/2'] = 5");
    tap(CloseDialog);
    // In the game, the army's dialog requests the remaining attacks before the lobby opens.
    send(Packet_C2S_LookUpInstanceNpcInfo{.campaignId = 2, .armyId = 2});
    stage.settle();
    open("CCArmyGroupFightDialog");
    tap("New team");
    expect({"You cannot attack this army any more today."});
    stage.moveServer(0);  // otherwise only one message per frame would arrive, and a new day brings many
    Clock::advance(20 * 3600);
    stage.run(1);
    gather(1);
    EXPECT_TRUE(stage.shows("Start"));
}

TEST_F(TeamLobby, AChatInvitationDoesNotRejoinATeamThatThePlayerHasLeft) {
    tap(CloseDialog);
    GlobelValue::npcInfo.limitFlag = 1;  // left over from another army, which can't be attacked any more
    GlobelValue::m_chatAutoJoinTeam = true;
    const char *campaign = "2", *team = "78", *army = "2";
    GlobelValue::m_chatAutoJoinTeamStr = {"18", campaign, "s1", team, army, "0", "0", "1"};
    open("CCArmyGroupFightDialog");
    stage.run(0.1f);
    EXPECT_EQ(GlobelValue::createId, 78);
    EXPECT_EQ(GlobelValue::teamInfoList.front().teamId, 78u);
    EXPECT_FALSE(GlobelValue::m_chatAutoJoinTeam);
    tap("Leave");
    stage.run(0.5f);
    gather(1);
    EXPECT_TRUE(stage.shows("Start"));
    EXPECT_EQ(stage.timesSent<Packet_C2S_JionMutiNpcBattle>(), 1);
}

TEST_F(TeamLobby, AChatInvitationAcceptedInTheLobbyJoinsTheTeam) {
    Packet_C2S_ChatMsg invitation;
    invitation.channel = 2;
    invitation.contentCount = 1;
    invitation.content = {1, "Come! multibattle.label.attackLink18,2,s1,77,2,0,0,1"};  // to the team 77
    send(invitation);
    stage.settle();
    tap("Chat");
    tap("Join");
    stage.run(3);  // until the map has faded in
    EXPECT_EQ(GlobelValue::createId, 77);
    expect({"3/3", "Leave"});
}

TEST_F(TeamLobby, TheGameForgetsThePlayersTeamWhenAnotherScreenReplacesTheLobby) {
    stage.server("unanswered(C_2_S_MUTI_NPC__BATTLE_CLOSE, function() end)");
    gather(1);
    CCDirector::shared().replaceScene(make<CCScene>());
    stage.settle();
    EXPECT_EQ(GlobelValue::createId, 0);
}

TEST_F(TeamLobby, TheNewTeamButtonAppearsIfTheTeamEndedWhileThePlayerWasAway) {
    stage.server("unanswered(C_2_S_MUTI_NPC__BATTLE_CLOSE, function() player.npcLobby = nil end)");
    gather(1);
    CCDirector::shared().pushScene(make<CCScene>());
    stage.settle();
    CCDirector::shared().popScene();
    stage.settle();
    expect({"New team", CloseDialog});
}

TEST_F(TeamLobby, ReopeningTheLobbyDoesNotListTeamsTwice) {
    for (const float away : {0.1f, 1.5f}) {
        stage.tap(CloseDialog);
        stage.moveServer(0.5);
        Openable::open("CCArmyGroupFightDialog");
        stage.run(0.1f);
        stage.tap(CloseDialog);
        stage.run(away);
        open("CCArmyGroupFightDialog");
        EXPECT_EQ(GlobelValue::teamInfoList.size(), 5u) << away;
    }
}

TEST(TeamOrder, ADraggedMemberCannotTakeTheLeadersPlace) {
    const int cases[][4] = {{3, 100, 4, 1}, {1, -200, 3, 2}, {2, 300, 4, 1}, {2, -41, 8, 2}};
    for (const auto& [from, dy, members, to] : cases)
        EXPECT_EQ(ArmyGroupMember::placeAfterDrag(from, float(dy), members), to);
}

}  // namespace
