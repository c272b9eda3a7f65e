#include "engine/Clock.h"
#include "engine/Screen.h"
#include "features/chat/ChatChannel.h"
#include "features/towers/CCMilleniumPrisonLayer.h"
#include "features/towers/CRiderLayer.h"
#include "hud/AutoRuns.h"
#include "net/messages/character.h"
#include "net/messages/city.h"
#include "net/messages/server.h"
#include "net/messages/trials_tower_entry.h"
#include "net/MyThread.h"
#include "net/Until.h"
#include "scenes/battle/CCPersonerBattleScene.h"
#include "scenes/battle/ReportLink.h"
#include "scenes/maps/CWorldScene.h"
#include "state/chat.h"
#include "state/events.h"
#include "state/GlobelValue.h"
#include "state/Reward.h"
#include "state/towers_floors.h"
#include "state/towers_prison.h"
#include "state/towers_rider.h"
#include "support/lose.h"
#include "support/PlayerTest.h"
#include "ui/Openable.h"

namespace {

using namespace Protocol;
namespace G = GlobelValue;

struct TowerTest : VeteranTest {
    // Resets choices that outlive a login. Otherwise the next test would begin with them.
    ~TowerTest() override {
        CCMilleniumPrisonLayer::preBossIdent = 1;
        G::curTowerLayerId = -1;
        G::curTowerPoint = {-1, -1};
        G::s_isAutoRider = false;
        G::s_autoRiderTimes = 0;
    }
    void tapAndWait(CCPoint at, float seconds) {
        tap(at);
        stage.run(seconds);
    }
    // Taps this entry in the list of battles. Returns the address from which the game downloads the battle's report.
    std::string watch(const char* line) {
        stage.asked.clear();
        tap(line);
        stage.run(1);
        EXPECT_TRUE(dynamic_cast<CCPersonerBattleScene*>(stage.scene()));
        return stage.asked.empty() ? "" : stage.asked[0].url;
    }
    void stopWatching() {
        CCDirector::shared().popScene();
        stage.run(0.5f);
    }
};

// In the prison, a team of players fights a boss. The first boss is the gate keeper. He has 800 soldiers, and the team
// wins three tower orders for beating him.
struct Prison : TowerTest {
    enum Boss { GateKeeper = 1, TwinBlades };
    static constexpr char FightScreen[] = "CCKnightTowersFightLayer";

    void enterPrison() {
        open("CCMilleniumPrisonScene");
        stage.run(0.3f);
    }
    void enterLobby() {
        enterPrison();
        tap("Attack");
        stage.run(0.2f);
    }
    void enterFight() {
        enterLobby();
        tap("Create");
        stage.run(3.2f);  // a fight needs four members
        tap("Start");
        stage.run(0.5f);
    }
    void enterFromWorldMap() {
        CWorldScene::enter();
        stage.run(1.5f);
        auto* place = dynamic_cast<CCMenuItem*>(Screen::findText("Prison").node->getParent());
        ASSERT_TRUE(place && place->isVisible());
        place->activate();
        stage.run(0.5f);
    }

    const std::string sendsNoTeams = sends(S_2_C_KNIGHT_TOWER_TEAM_INFO, Packet_S2C_KnightTowerTeamInfo{});
};

TEST_F(Prison, ThePrisonOnTheWorldMapLeadsToTheFirstBoss) {
    G::buildings[0]->level = 100;  // the level from which the player can fight here
    enterFromWorldMap();
    expect({"Gate keeper Lv30", "Orders needed:1"});
}

TEST_F(Prison, TheArrowsLeadToTheNextAndThePreviousBoss) {
    enterPrison();
    tap(NextPage);
    expect({"Twin blades Lv50"});
    tap(PreviousPage);
    expect({"Gate keeper Lv30"});
    tap(PreviousPage);  // does nothing, because he is the first
    expect({"Gate keeper Lv30"});
}

TEST_F(Prison, BelowLevel100ThePlayerSeesNoBossAndCannotAttack) {
    G::buildings[0]->level = 99;
    enterPrison();
    EXPECT_FALSE(stage.shows("Gate keeper Lv30"));
    tap("Attack");
    EXPECT_FALSE(stage.hasSent<Packet_C2S_KnightTowerTeamNumInfo>());  // the lobby would request its teams
}

TEST_F(Prison, TheSpoilsOfABossAreListed) {
    enterPrison();
    tap("Spoils");
    expect({"Gate keeper - spoils", "Tower orders*3"});
}

TEST_F(Prison, AFightThatCostsTooManyMilitaryOrdersIsRefused) {
    open("CCMilleniumPrisonScene", "player.prisonFights = player.orders");  // each fight costs one order more
    tap("Attack");
    expect({"You have not enough orders"});
    EXPECT_FALSE(stage.hasSent<Packet_C2S_KnightTowerTeamNumInfo>());  // the lobby would request its teams
}

TEST_F(Prison, TheAttackButtonSelectsTheShownBossEvenIfTheNextOneFailsToLoad) {
    enterPrison();
    stage.server("unanswered(C_2_S_KNIGHT_TOWER_TEAM_NUM)");
    stage.tap(NextPage);
    stage.run(Timeout);
    expect({"Gate keeper Lv30"});
    tap("Attack");
    EXPECT_EQ(stage.lastSent<Packet_C2S_KnightTowerTeamNumInfo>().bossId, GateKeeper);
}

TEST_F(Prison, TheFirstBossIsSelectedWhenAnotherCharacterLogsIn) {
    CCMilleniumPrisonLayer::preBossIdent = TwinBlades;
    Until::reached(AnotherRole);  // resets what belongs to the previous character
    EXPECT_EQ(CCMilleniumPrisonLayer::preBossIdent, GateKeeper);
}

// In the lobby, the player joins a team or creates his own.
struct PrisonLobby : Prison {
    // Creates a team, and waits until four lords have joined it.
    void createTeam() {
        enterLobby();
        tap("Create");
        stage.run(4.5f);  // each second, another member joins
    }
    // The player is now in a team whose leader is Bo.
    const std::string joinsTeamOfBo =
        sends(S_2_C_KNIGHT_TOWER_PLAYER_INFO,
              Packet_S2C_KnightTowerPlayerInfo{
                  .serverId = "s1", .teamId = 5, .members = {{.name = "Bo", .level = 99, .serverId = "s9"}}});

    // The first rows in the list of teams. Each team admits only some players.
    enum ListedTeam { OfOwnCountry, OfAnotherCountry, OfLegion2 };
    static CCPoint joinButton(int row) { return {452, 403 - 94 * float(row)}; }
    static CCPoint member(int index) { return {655, 408 - 42 * float(index)}; }
};

TEST_F(PrisonLobby, AFightCannotStartWithTwoMembers) {
    enterLobby();
    tap("Create");
    stage.run(1.2f);  // one more member joins
    tap("Start");
    expect({"A team needs four members"});
}

TEST_F(PrisonLobby, ThePlayerCannotJoinTeamsForAnotherCountryOrLegion) {
    enterLobby();
    tap(joinButton(OfAnotherCountry));
    expect({"This team is for another country"});
    tap(joinButton(OfLegion2));
    expect({"This team is for another legion"});
    EXPECT_FALSE(stage.hasSent<Packet_C2S_KnightTowerTeamJion>());
}

TEST_F(PrisonLobby, TheListOfTeamsShowsWhoLeadsThemAndWhoCanJoin) {
    constexpr uint32_t shu = 1;
    const NpcMutiBattleTeamInfo ofShu{.leaderName = "Bo", .teamId = 1, .country = shu, .memberCount = 2};
    const NpcMutiBattleTeamInfo ofLegion{
        .leaderName = "Li", .teamId = 2, .legionId = 7, .memberCount = 5, .legionName = "Iron Wolves"};
    stage.server(on(C_2_S_KNIGHT_TOWER_TEAM_NUM_INFO,
                    sends(S_2_C_KNIGHT_TOWER_TEAM_INFO, Packet_S2C_KnightTowerTeamInfo{.teams = {ofShu, ofLegion}})));
    enterLobby();
    expect({"Bo", "2/8", "Shu"});
    expect({"Li", "5/8", "Iron Wolves"});
    arrives(sends(S_2_C_KNIGHT_TOWER_PLAYER_COUNT, Packet_S2C_KnightTowerPlayerCount{.teamId = 1, .memberCount = 3}));
    expect({"3/8", "5/8"});  // another player has joined the first team
}

TEST_F(PrisonLobby, TheArrowsShowTheNextAndThePreviousTeams) {
    Packet_S2C_KnightTowerTeamInfo fiveTeams;
    for (const char* leader : {"An", "Bo", "Chu", "Du", "Er"})
        fiveTeams.teams.push_back({.leaderName = leader, .teamId = fiveTeams.teams.size() + 1, .country = 1});
    stage.server(on(C_2_S_KNIGHT_TOWER_TEAM_NUM_INFO, sends(S_2_C_KNIGHT_TOWER_TEAM_INFO, fiveTeams)));
    enterLobby();
    expect({"An", "Bo", "Chu", "1/2"});
    tap(NextPage);
    expect({"Du", "Er", "2/2"});
    EXPECT_FALSE(stage.shows("Chu"));
    tap(PreviousPage);
    expect({"An", "1/2"});
}

TEST_F(PrisonLobby, TheExitButtonLeadsBackToTheBosses) {
    enterLobby();
    tap("Exit");
    expect({"Gate keeper Lv30", "Attack"});
    EXPECT_FALSE(stage.shows("Create"));  // a button of the lobby
}

TEST_F(PrisonLobby, ThePlayerStaysInHisTeamWhenAnotherIsDismissed) {
    createTeam();
    const NpcMutiBattleTeamInfo other = G::knightTowerTeamVec[1];  // his own team is the first
    expect({other.leaderName.str().c_str()});
    arrives(sends(S_2_C_KNIGHT_TOWER_TEAM_DISMISS, Packet_S2C_KnightTowerTeamDismiss{.teamId = other.teamId}));
    EXPECT_FALSE(stage.shows(other.leaderName.str()));
    expect({"Dismiss"});  // the button of a leader
}

TEST_F(PrisonLobby, APlayerCanCreateATeamForHisLegion) {
    enterLobby();
    tap("Land");  // changes who can join, from the player's country to his legion
    expect({"Legion"});
    tap("Create");
    const uint32_t legion = 3;
    EXPECT_EQ(stage.lastSent<Packet_C2S_KnightTowerTeamCreate>().limitType, legion);
}

TEST_F(PrisonLobby, APlayerWithoutALegionCannotCreateATeamForIt) {
    G::charInfo.legionState = 0;
    enterLobby();
    tap("Land");  // changes who can join, from the player's country to his legion
    tap("Create");
    expect({"You belong to no legion"});
    EXPECT_FALSE(stage.hasSent<Packet_C2S_KnightTowerTeamCreate>());
}

TEST_F(PrisonLobby, APlayerCanCreateATeamForHisOwnServer) {
    enterLobby();
    tap("Off");  // switches "Local" on
    expect({"On"});
    tap("Create");
    EXPECT_EQ(stage.lastSent<Packet_C2S_KnightTowerTeamCreate>().serverLimit, 1);
}

TEST_F(PrisonLobby, TheLeaderCanDismissHisTeam) {
    createTeam();
    EXPECT_FALSE(stage.shows("Create"));
    tap("Dismiss");
    expect({"Create"});
    EXPECT_FALSE(stage.shows("Dismiss"));
}

TEST_F(PrisonLobby, ThePlayerCanLeaveATeamThatHeHasJoined) {
    enterLobby();
    tap(joinButton(OfOwnCountry));
    EXPECT_EQ(stage.lastSent<Packet_C2S_KnightTowerTeamJion>().teamId, G::knightTowerTeamVec[0].teamId);
    expect({"4/8"});  // this team had three members
    tap("Leave");
    expect({"Create"});  // without a team, he can create one
    EXPECT_FALSE(stage.shows("Leave"));
}

TEST_F(PrisonLobby, APlayerWhoJoinsATeamEntersTheFight) {
    // The lobby begins with the teams that the player can join: now one of his country, and one of his legion.
    arrives("player.legionId = 2 sendCharacter()");
    for (const int row : {0, 1}) {
        enterLobby();
        tapAndWait(joinButton(row), 7);  // until the leader of the team starts the fight
        EXPECT_TRUE(stage.shows(FightScreen)) << row;
    }
}

TEST_F(PrisonLobby, TheLeaderCanRemoveMembersFromTheTeam) {
    createTeam();
    ASSERT_EQ(G::knightTeamPlayerVec.size(), 5u);
    tap("Remove");
    EXPECT_EQ(G::knightTeamPlayerVec.size(), 4u);
    tap("Remove");  // comes too early to be meant for the next member
    EXPECT_EQ(G::knightTeamPlayerVec.size(), 4u);
    stage.run(0.5f);
    tap("Remove");
    EXPECT_EQ(G::knightTeamPlayerVec.size(), 3u);
}

TEST_F(PrisonLobby, ADoubleTapOnTheRemoveButtonRemovesOnlyOneMember) {
    createTeam();
    stage.moveServer(1);
    stage.tap("Remove");
    // Pretend that a message about another team arrives. It removes the wait indicator, which blocks the screen.
    G::s2c_msg[S_2_C_KNIGHT_TOWER_TEAM_INFO] = true;
    stage.run(0.4f);
    stage.tap("Remove");
    stage.run(3);
    EXPECT_EQ(G::knightTeamPlayerVec.size(), 4u);  // of five
}

TEST_F(PrisonLobby, TheSelectedMemberStaysSelectedWhenAnotherLeaves) {
    createTeam();
    tap(member(2));
    const std::string selected = G::knightTeamPlayerVec[2].name.str();
    Packet_S2C_KnightTowerPlayerInfo team{.serverId = "s1", .teamId = uint64_t(G::myCreateKnightId)};
    for (const size_t stays : {0, 2, 3, 4}) team.members.push_back(G::knightTeamPlayerVec[stays]);  // all but number 1
    arrives(sends(S_2_C_KNIGHT_TOWER_PLAYER_INFO, team));
    tap("Remove");
    EXPECT_EQ(stage.lastSent<Packet_C2S_KnightTowerTeamKick>().name.str(), selected);
}

TEST_F(PrisonLobby, TheInviteButtonBringsAnotherMember) {
    createTeam();
    ASSERT_EQ(G::knightTeamPlayerVec.size(), 5u);
    EXPECT_EQ(G::knightTowerTeamVec[0].country, G::charInfo.country);  // his team is for his country
    tap("Invite");
    expect({"The invitation has been sent."});
    const auto invitation = stage.lastSent<Packet_C2S_ChatMsg>();
    EXPECT_EQ(invitation.channel, ChatChannel::Country);  // invites his whole country
    EXPECT_NE(invitation.content.text.str().find("who comes along? 5 so far."), std::string::npos);
    stage.run(3);  // until somebody has followed the invitation
    EXPECT_EQ(G::knightTeamPlayerVec.size(), 6u);
}

TEST_F(PrisonLobby, ThePlayerCanInviteAgainAfterFiveSeconds) {
    createTeam();
    tap("Invite");
    tap("Invite");
    EXPECT_EQ(stage.timesSent<Packet_C2S_ChatMsg>(), 1);  // the invitation is a message in the chat
    stage.run(5);
    tap("Invite");
    EXPECT_EQ(stage.timesSent<Packet_C2S_ChatMsg>(), 2);
}

TEST_F(PrisonLobby, ATeamIsListedOnceEvenIfTheServerSendsItAgain) {
    enterLobby();
    const size_t teams = G::knightTowerTeamVec.size();
    ASSERT_GT(teams, 0u);
    send(Packet_C2S_KnightTowerTeamNumInfo{GateKeeper});  // requests the same teams again
    stage.settle();
    EXPECT_EQ(G::knightTowerTeamVec.size(), teams);
}

TEST_F(PrisonLobby, ThePlayersTeamIsShownEvenIfItLoadsRightAfterTheListOfTeams) {
    stage.server(on(C_2_S_KNIGHT_TOWER_TEAM_NUM_INFO, sendsNoTeams + joinsTeamOfBo));
    enterLobby();
    expect({"Bo  Lv99"});
}

TEST_F(PrisonLobby, ATeamIsForgottenWhenThePlayerLeavesThePrison) {
    enterPrison();
    arrives("unanswered(C_2_S_KNIGHT_TOWER_TEAM_LEAVE) " + joinsTeamOfBo);
    tap("Exit");      // the game must forget the team without a reply
    stage.run(1.5f);  // until the world map has opened
    EXPECT_TRUE(stage.hasSent<Packet_C2S_KnightTowerTeamLeave>());
    enterLobby();
    expect({"Create"});  // without a team, he can create one
}

// In the chat, players invite others to their teams.
struct PrisonInvitations : Prison {
    static constexpr int OpenTeam = 801, DissolvedTeam = 77;  // ids of teams. The sample server has the first one
    void followInvitation(Boss boss, int team) {
        G::chatMsgs.clear();
        enterPrison();
        Packet_C2S_ChatMsg call;
        call.channel = ChatChannel::Country;
        call.contentCount = 1;
        // The game shows the second part as the link "Join".
        call.content = {1, "Come! multibattle.label.attackLink19," + to_str(boss) + ",s1," + to_str(team)};
        send(call);
        stage.run(0.1f);
        tap("Chat");
        tap("Join");
        stage.run(0.5f);
    }
};

TEST_F(PrisonInvitations, TappingAnInvitationInTheChatJoinsTheTeam) {
    followInvitation(TwinBlades, OpenTeam);
    const auto joined = stage.lastSent<Packet_C2S_KnightTowerTeamJion>();
    EXPECT_EQ(joined.bossId, TwinBlades);
    EXPECT_EQ(joined.teamId, OpenTeam);
    EXPECT_EQ(joined.serverId.str(), "s1");
    expect({"Leave"});                    // he is in the team, and can leave it
    EXPECT_FALSE(G::m_chatAutoJoinTeam);  // the next visit to the lobby must not follow the invitation again
}

TEST_F(PrisonInvitations, AnInvitedPlayerReachesTheBossEvenIfHisLevelIsTooLow) {
    G::buildings[0]->level = 60;  // the player's level. The prison needs level 100
    followInvitation(TwinBlades, OpenTeam);
    stage.run(5.5f);  // until the leader of the team has started the fight
    expect({"Twin blades     Lv50      1500/1500"});
}

TEST_F(PrisonInvitations, AnInvitationToADissolvedTeamOpensTheLobbyIfThereAreOtherTeams) {
    followInvitation(TwinBlades, DissolvedTeam);
    expect({"There is no such campaign"});  // the game uses this text for all outdated invitations
    expect({"Create"});                     // a button of the lobby
    EXPECT_FALSE(stage.hasSent<Packet_C2S_KnightTowerTeamJion>());
    EXPECT_FALSE(G::m_chatAutoJoinTeam);  // the next visit to the lobby must not follow the invitation again
}

TEST_F(PrisonInvitations, AnInvitationToADissolvedTeamShowsItsBossIfThereAreNoOtherTeams) {
    stage.server(on(C_2_S_KNIGHT_TOWER_TEAM_NUM_INFO, sendsNoTeams));
    followInvitation(TwinBlades, DissolvedTeam);
    expect({"There is no such campaign", "Twin blades Lv50", "Attack"});
    EXPECT_FALSE(G::m_chatAutoJoinTeam);  // the next visit to the lobby must not follow the invitation again
}

TEST_F(PrisonInvitations, AnInvitationIsForgottenWhenThePlayerLeavesThePrison) {
    lose(stage, C_2_S_KNIGHT_TOWER_TEAM_NUM_INFO);  // the game requests the teams before it joins one
    followInvitation(GateKeeper, OpenTeam);
    stage.run(Timeout);
    tap("Exit");
    stage.run(1.5f);  // until the world map has opened
    enterPrison();
    EXPECT_FALSE(stage.hasSent<Packet_C2S_KnightTowerTeamJion>());
    expect({"Attack"});  // the lobby hasn't opened
}

// The player has followed an invitation to a campaign, but left it before he could join the team.
TEST_F(PrisonInvitations, AnInvitationToACampaignDoesNotOpenTheLobby) {
    G::m_chatAutoJoinTeam = true;
    G::m_chatAutoJoinTeamStr = {InvitationTo::CampaignTeam, "1", "s1", "78", "2", "0", "0", "0"};
    enterPrison();
    expect({"Attack"});  // the lobby hasn't opened
}

struct PrisonFight : Prison {
    // Two gaps through which soldiers reach the boss. A tap on a gap sends the player's soldier to attack him.
    static constexpr CCPoint SendSoldier{275, 175}, SendSoldierRight{340, 135};
    // Seconds until all soldiers of the team have reached the boss and hit him
    static constexpr float AttackTime = 5.5f;
    static constexpr char AttackBegins[] = "Your soldier sets out";

    void useUpFreeAttacks() {
        const Packet_S2C_KnightTowerReconnect fight{.secondsLeft = {200}, .attacksDone = 3};
        arrives("player.prisonTeam.attacks = 3 " + sends(S_2_C_KNIGHT_TOWER_TEAM_RECONNECT, fight));
    }
    // `bossDamage` is the damage of this attack and all earlier ones.
    static std::string sendsHit(const Packet_S2C_KnightTowerPlayerAttack& hit) {
        return sends(S_2_C_KNIGHT_TOWER_PLAYER_ATTACK, hit);
    }
    // The server reports that this member is back after a lost connection.
    static std::string sendsReturnOf(const KnightPlayer& member) {
        return sends(S_2_C_KNIGHT_TOWER_TEAM_RECONNECT_NOTICE, member);
    }
};

TEST_F(PrisonFight, TheFirstFightOfADayCostsAMilitaryOrder) {
    const uint32_t orders = G::charInfo.orders;
    enterFight();
    EXPECT_EQ(G::charInfo.orders, orders - 1);
}

TEST_F(PrisonFight, ANewFightBeginsWithAFreeAttackEvenIfItsStateArrivesLate) {
    G::knightTowerReconnectInfo.attacksDone = 3;  // as after an earlier fight
    loseReply(stage, S_2_C_KNIGHT_TOWER_TEAM_RECONNECT);
    enterFight();
    const Packet_S2C_KnightTowerReconnect newFight{.secondsLeft = {300}, .attacksDone = 0};
    arrives(sends(S_2_C_KNIGHT_TOWER_TEAM_RECONNECT, newFight));
    tap(SendSoldier);
    EXPECT_FALSE(stage.shows("Attack again for 5 gold?"));
    expect({AttackBegins});
}

TEST_F(PrisonFight, TheFourthAttackOnTheBossCosts5Gold) {
    enterFight();
    for (int free = 0; free < 3; ++free) tapAndWait(SendSoldier, AttackTime);
    arrives("player.gold = 5 sendCharacter()");
    tap(SendSoldier);
    expect({"Attack again for 5 gold?"});
    tap("OK");
    expect({AttackBegins});
    EXPECT_EQ(G::charInfo.gold, 0u);
}

TEST_F(PrisonFight, AnAttackThatCostsGoldShowsAnErrorIfThePlayerHasTooLittle) {
    enterFight();
    useUpFreeAttacks();
    arrives("player.gold = 4 sendCharacter()");
    tap(SendSoldier);
    tap("OK");
    expect({"You do not have enough gold"});
}

TEST_F(PrisonFight, TappingAgainDuringAPaidAttackDoesNotAskForGoldAgain) {
    enterFight();
    useUpFreeAttacks();
    stage.moveServer(5);
    stage.tap(SendSoldier);
    stage.run(0.4f);
    expect({"Attack again for 5 gold?"});
    stage.tap("OK");
    stage.run(3.5f);
    stage.tap(SendSoldier);  // before the reply
    stage.run(0.4f);
    EXPECT_FALSE(stage.shows("Attack again for 5 gold?"));
}

TEST_F(PrisonFight, TheTeamIsRewardedWithTowerOrdersWhenTheBossIsBeaten) {
    const uint32_t orders = G::charInfo.towerOrders;
    enterFight();
    stage.server("player.prisonTeam.damage = 799");  // the boss has one soldier left
    tapAndWait(SendSoldier, AttackTime);
    expect({VictoryTitle, "Gate keeper     Lv30      0/800", "Tower orders * 3"});
    EXPECT_EQ(G::charInfo.towerOrders, orders + 3);  // the reward for the gate keeper
}

TEST_F(PrisonFight, TheResultListsEachReward) {
    const uint32_t trainingOrder = 16;  // an item
    const Packet_S2C_KnightTowerResult victory{.result = 2,
                                               .rewards = {{Reward::Silver, 300},
                                                           {Reward::Prestige, 20},
                                                           {Reward::Merit, 50},
                                                           {Reward::PurpleJade, 6},
                                                           {Reward::Item, trainingOrder},
                                                           {Reward::TowerOrders, 3}}};
    enterFight();
    arrives(sends(S_2_C_KNIGHT_TOWER_RESULT, victory));
    expect({"Silver * 300", "Prestige * 20", "Merit * 50", "Purple jade * 6", "Training order", "Tower orders * 3"});
}

TEST_F(PrisonFight, ShowsTheTimeLeft) {
    enterFight();
    arrives(sends(S_2_C_KNIGHT_TOWER_TEAM_RECONNECT, Packet_S2C_KnightTowerReconnect{.secondsLeft = {200}}));
    expect({"03:20"});
    stage.run(2);
    EXPECT_FALSE(stage.shows("03:20"));
}

TEST_F(PrisonFight, TheExitButtonLeadsToTheWorldMap) {
    enterFight();
    tap("Exit");
    stage.run(1.5f);
    expect({"CWorldLayer"});
}

TEST_F(PrisonFight, AfterTheFightThePlayerReturnsToTheWorldMap) {
    enterFight();
    stage.server("player.prisonTeam.damage = 799");  // the boss has one soldier left
    tapAndWait(SendSoldier, AttackTime);
    tap("OK");
    stage.run(1.5f);
    expect({"CWorldLayer"});
    EXPECT_FALSE(G::s_isInKnight);  // messages no longer wait for the screen of the fight
}

TEST_F(PrisonFight, APlayerWhoReturnsFromTheWorldMapContinuesTheFight) {
    enterFight();
    stage.server("player.prisonTeam.damage, player.prisonTeam.attacks = 300, 3");
    enterFromWorldMap();
    expect({"Gate keeper     Lv30      500/800"});
    tap(SendSoldier);
    expect({"Attack again for 5 gold?"});  // after three attacks
}

TEST_F(PrisonFight, APlayerWhoseSoldierIsOnHisWayCannotSendAnotherEvenIfAMemberReturns) {
    enterFight();
    tap(SendSoldier);
    stage.server(sendsReturnOf({.name = "Bo", .serverId = "s1"}));
    stage.settle();
    tap(SendSoldierRight);
    expect({"Your soldier is on his way"});
}

TEST_F(PrisonFight, ThePlayerCanAttackTheBossAgainIfHisRequestIsLost) {
    enterFight();
    lose(stage, C_2_S_KNIGHT_TOWER_TEAM_ATTACK);
    tapAndWait(SendSoldier, AttackTime);
    tap(SendSoldier);
    expect({"Your soldier is on his way"});
    stage.run(Timeout);
    EXPECT_FALSE(stage.shows(AttackBegins));  // no earlier notice is left
    tap(SendSoldier);
    expect({AttackBegins});
}

TEST_F(PrisonFight, APlayerAloneInHisTeamCanAttackAgainIfHisRequestIsLost) {
    enterFight();
    // Otherwise the game could take a message about another member's soldier for the reply.
    stage.server("local thePlayer = 0 player.prisonTeam.members = { thePlayer }");
    for (const int request : {C_2_S_KNIGHT_TOWER_TEAM_PLAYER_MOVE, C_2_S_KNIGHT_TOWER_TEAM_ATTACK}) {
        lose(stage, request);
        tapAndWait(SendSoldier, AttackTime + Timeout);
        EXPECT_FALSE(stage.shows(AttackBegins));  // no earlier notice is left
        tap(SendSoldier);
        EXPECT_TRUE(stage.shows(AttackBegins)) << request;
        stage.run(AttackTime);
    }
}

TEST_F(PrisonFight, ThePlayersSoldierAttacksTheBossWhileThePlayerWatchesAReplay) {
    enterFight();
    // Another member attacks, so that there is a replay to watch.
    arrives(sendsHit({.name = "Bo", .serverId = "s2", .reportServerId = "s1", .bossDamage = 10, .reportId = 7}));
    tapAndWait(SendSoldier, 0.5f);
    watch("Bo hits Gate keeper for 10. View");
    stage.run(AttackTime);
    EXPECT_TRUE(stage.hasSent<Packet_C2S_KnightTowerTeamAttack>());
    stopWatching();
    tap(SendSoldier);
    EXPECT_FALSE(stage.shows("Your soldier is on his way"));  // he has come back from his first attack
}

TEST_F(PrisonFight, AMemberWhoReturnsToTheFightIsShownWhenHeAttacks) {
    enterFight();
    const auto sendsAttackBy = [](const char* name, const char* server) {
        const uint8_t firstGap = 1;
        const KnightMoveInfo attacker{.name = name, .serverId = server, .moveSeconds = 9, .aperture = firstGap};
        return sends(S_2_C_KNIGHT_TOWER_PLAYER_MOVE, Packet_S2C_KnightTowerPlayerMove{.players = {attacker}});
    };
    // The player's soldier sets out, and Bo returns at once. The game must notice Bo, although the number of members
    // who wait for their attack stays the same.
    stage.server(sendsAttackBy("veteran", "s1") + sendsReturnOf({.name = "Bo", .serverId = "s2"}));
    stage.run(0.5f);
    stage.server(sendsAttackBy("Bo", "s2"));
    stage.run(0.5f);
    expect({"Bo"});  // the name above his soldier
}

// Each attack on the boss is listed. A tap on it plays its replay, which the server of the attacking player keeps.
struct ListOfAttacks : PrisonFight {
    void enterFightWithBo() {
        enterFight();
        const Packet_S2C_PeerState south{
            .kind = 1, .serverId = "s2", .serverName = "South", .reportAddress = "10.0.0.2"};
        arrives(sends(S_2_C_PEER_STATE, south) + sendsReturnOf({.name = "Bo", .serverId = "s2"}));
    }
    // `totalDamage` is the damage of this attack and all earlier ones.
    void hits(const char* name, const char* reportServer, int totalDamage, uint64_t report = 1) {
        arrives(sendsHit({.name = name,
                          .serverId = "s1",
                          .reportServerId = reportServer,
                          .bossDamage = totalDamage,
                          .reportId = report}));
    }
};

TEST_F(ListOfAttacks, AMemberIsShownWithTheNameOfHisServer) {
    enterFightWithBo();
    stage.run(0.3f);          // until the list of members shows him
    expect({"[ South ]Bo"});  // the name of the server s2
}

TEST_F(ListOfAttacks, ShowsTheDamageOfEachAttack) {
    enterFightWithBo();
    hits("Bo", "s2", 10);
    hits("Li", "s2", 10 + 20);
    expect({"Bo hits Gate keeper for 10. View", "Li hits Gate keeper for 20. View"});
    expect({"Gate keeper     Lv30      770/800"});  // 800 - 10 - 20
}

TEST_F(ListOfAttacks, ManyAttacksInQuickSuccessionAreAllListedWithTheirDamage) {
    enterFight();
    for (int i = 1; i <= 120; ++i) {
        const int totalDamage = 3 * i;  // of all attacks so far
        stage.server(sendsHit({.name = "Bo",
                               .serverId = "s2",
                               .reportServerId = "s2",
                               .bossDamage = totalDamage,
                               .reportId = uint64_t(i)}));
    }
    stage.run(5);  // until all these messages have arrived
    EXPECT_EQ(std::ranges::count(stage.texts(), "Bo hits Gate keeper for 3. View"), 120);
    expect({"Gate keeper     Lv30      440/800"});  // 800 - 120 * 3
}

TEST_F(ListOfAttacks, TappingAnEarlierAttackPlaysTheReplayOfThatAttack) {
    enterFightWithBo();
    const uint64_t replayOfBo = 7, replayOfLi = 8;
    hits("Bo", "s2", 10, replayOfBo);
    hits("Li", "s2", 10 + 20, replayOfLi);
    // The server s2 has the address 10.0.0.2.
    EXPECT_EQ(watch("Bo hits Gate keeper for 10. View"), "http://10.0.0.2:5280/BattleReport/000000/0000000000007.dat");
}

TEST_F(ListOfAttacks, AReplayOfAnUnknownServerIsDownloadedFromThePlayersOwnServer) {
    enterFightWithBo();
    const uint64_t replay = 8;
    hits("Li", "s3", 20, replay);
    EXPECT_EQ(watch("Li hits Gate keeper for 20. View"),
              "http://" + MyThread::REPORT_IP + ":5280/BattleReport/000000/0000000000008.dat");
}

TEST_F(ListOfAttacks, TappingAnAttackWithoutAReplayDoesNothing) {
    enterFightWithBo();
    constexpr uint64_t noReplay = 0;
    hits("Ma", "s2", 40, noReplay);
    tap("Ma hits Gate keeper for 40. View");
    expect({FightScreen});  // a replay would hide it
}

TEST_F(ListOfAttacks, AttacksDuringAReplayAreListedAfterwards) {
    enterFightWithBo();
    hits("Bo", "s2", 10);
    watch("Bo hits Gate keeper for 10. View");
    hits("Wu", "s2", 10 + 30);
    stopWatching();
    expect({"Wu hits Gate keeper for 30. View"});
    expect({"Gate keeper     Lv30      760/800"});  // 800 - 10 - 30
}

// Each floor of the trials tower has two guards. The last one is its master. Their level is the number of the floor.
struct TowerFloors : TowerTest {
    void enterSelectedFloor() {
        tap("Enter");
        tap("OK");
        stage.run(0.3f);
    }
    // Enters a floor as if the player had passed all those below. `before` changes something else on the server.
    void enterFloor(int floor, const std::string& before = "") {
        open("CCTowerFightDialog", "player.tower.layer = " + to_str(floor - 1) + " " + before);
        enterSelectedFloor();
    }
    void restartServerAndEnterAgain() {
        stage.restartServer();
        logIn("veteran");
        open("CCTowerFightDialog");
        enterSelectedFloor();
    }
    // The player beats the guards of the easy floor. Those of the hard floor are too strong for him.
    static constexpr int EasyFloor = 3, HardFloor = 241;

    static constexpr CCPoint Guard1{215, 75}, Guard2{270, 111};
    static constexpr float FightTime = 3;  // seconds until the result is shown
    void beatBothGuards() {
        tapAndWait(Guard1, FightTime);
        tapAndWait(Guard2, FightTime);
    }
    static constexpr char FallenMaster[] = "slt_boss_sw.png";  // the picture of the beaten last guard
    static constexpr CCPoint AutoWalk{300, 40}, AutoReplay{450, 40}, LeaveFloor{670, 40}, Chat{750, 40};
    static constexpr CCPoint InspireForGold{150, 270};
};

TEST_F(TowerFloors, WithAutoWalkThePlayerFightsTheNextGuardByHimself) {
    enterFloor(EasyFloor);
    expect({"Auto walk", "Watch battles"});
    stage.tap(AutoWalk);
    tapAndWait(Guard1, 2 * FightTime);
    EXPECT_EQ(stage.lastSent<Packet_C2S_AttackTrialsTowerNpc>().floor, uint32_t(EasyFloor));  // still the same floor
    expect({"Fight [Guard 2] won. View", FallenMaster, "CTowerFinishedDialog"});
}

TEST_F(TowerFloors, ThePlayerStaysOnAPassedFloorUntilHeLeavesIt) {
    enterFloor(EasyFloor);
    beatBothGuards();
    EXPECT_FALSE(stage.hasSent<Packet_C2S_LeaveTrialsTower>());
    tap("Leave");
    EXPECT_TRUE(stage.hasSent<Packet_C2S_LeaveTrialsTower>());
}

TEST_F(TowerFloors, PassingTheThirdFloorBrings300Silver) {
    enterFloor(3);
    const uint32_t silver = G::charInfo.silver;
    beatBothGuards();
    EXPECT_EQ(G::charInfo.silver, silver + 300);
    expect({"Silver", "300"});
    EXPECT_FALSE(stage.shows("Go on"));  // this button is only for a player who has lost
}

TEST_F(TowerFloors, ADoubleTapOnAGuardStartsOnlyOneFight) {
    enterFloor(EasyFloor);
    stage.tap(Guard1);
    stage.run(0.2f);
    tapAndWait(Guard1, FightTime);
    EXPECT_EQ(stage.timesSent<Packet_C2S_AttackTrialsTowerNpc>(), 1);
}

TEST_F(TowerFloors, TheSecondGuardCannotBeFoughtBeforeTheFirst) {
    enterFloor(EasyFloor);
    tapAndWait(Guard2, FightTime);
    EXPECT_FALSE(stage.hasSent<Packet_C2S_AttackTrialsTowerNpc>());
}

TEST_F(TowerFloors, PassingAFloorUnlocksTheNextOne) {
    enterFloor(3);
    beatBothGuards();
    tap("Leave");
    expect({"Floor 4"});
    enterSelectedFloor();
    EXPECT_EQ(stage.lastSent<Packet_C2S_EnterTrialsTower>().floor, 4u);
}

TEST_F(TowerFloors, EnteringAFloorCostsThreeOrders) {
    enterFloor(EasyFloor, "player.towerOrders = 9 sendCharacter()");
    EXPECT_EQ(G::charInfo.towerOrders, 9u - 3);
}

// Checks the sample server, on which other tests rely.
TEST_F(TowerFloors, AfterABrokenConnectionThePlayerReturnsToTheFloorForFree) {
    enterFloor(EasyFloor, "player.towerOrders = 9");
    restartServerAndEnterAgain();
    EXPECT_EQ(stage.atServer("player.towerOrders"), "6");  // he has paid three orders once
}

// Checks the sample server, on which other tests rely.
TEST_F(TowerFloors, AfterABrokenConnectionThePlayerPaysTheFloorAgainIfHeHadBeatenAGuard) {
    enterFloor(EasyFloor, "player.towerOrders = 9");
    tapAndWait(Guard1, FightTime);
    restartServerAndEnterAgain();
    EXPECT_EQ(stage.atServer("player.towerOrders"), "3");  // he has paid three orders twice
}

TEST_F(TowerFloors, TheNextFloorIsUnlockedEvenIfThePlayerLeavesDuringTheLastFight) {
    enterFloor(3);
    tapAndWait(Guard1, FightTime);
    tapAndWait(Guard2, FightTime / 2);
    tap(LeaveFloor);
    tap("OK");
    expect({"Floor 4"});
}

TEST_F(TowerFloors, TheNextFloorIsUnlockedEvenIfTheLastResultArrivesAfterThePlayerLeft) {
    enterFloor(3);
    tapAndWait(Guard1, FightTime);
    stage.moveServer(1);
    stage.tap(Guard2);
    stage.run(1.1f);  // until the player has reached the guard, and the fight begins
    stage.tap(LeaveFloor);
    stage.run(0.4f);
    stage.tap("OK");
    stage.run(0.2f);
    expect({"Floor 3"});
    EXPECT_FALSE(stage.shows("Floor 4"));
    stage.settle();  // until the result arrives
    expect({"Floor 4"});
}

TEST_F(TowerFloors, AGuardWhoWonCanBeFoughtAgain) {
    enterFloor(HardFloor);
    tapAndWait(Guard1, FightTime);
    expect({"Fight [Guard 1] lost. View"});
    tap("Go on");  // closes the result
    tapAndWait(Guard1, FightTime);
    EXPECT_EQ(stage.timesSent<Packet_C2S_AttackTrialsTowerNpc>(), 2);
    EXPECT_EQ(stage.lastSent<Packet_C2S_AttackTrialsTowerNpc>().npcIdent, 1u);  // the first guard
}

TEST_F(TowerFloors, TheScreenShowsWhetherTheServerHasAcceptedAnInspiration) {
    enterFloor(EasyFloor, "player.gold = 5");
    tap(InspireForGold);
    expect({"Your army takes heart"});
    tap(InspireForGold);  // The player has no gold left.
    expect({"Your army is not moved"});
}

TEST_F(TowerFloors, AnInspirationShowsTheNewAttackAndDefence) {
    enterFloor(EasyFloor,
               on(C_2_S_TOWER_INSPIRE, sends(S_2_C_TOWER_INSPIRE, Packet_S2C_TowerInspire{.level1 = 5, .level2 = 4})));
    tap("Merit");                                                  // the price
    EXPECT_EQ(stage.lastSent<Packet_C2S_TowerInspire>().kind, 0);  // not for gold
    expect({"Atk", "5", "Def", "4"});
}

TEST_F(TowerFloors, AnArmyWithFullAttackAndDefenceCannotBeInspiredFurther) {
    enterFloor(EasyFloor,
               on(C_2_S_TOWER_INSPIRE, sends(S_2_C_TOWER_INSPIRE, Packet_S2C_TowerInspire{.level1 = 5, .level2 = 5})));
    tap(InspireForGold);
    tap(InspireForGold);
    expect({"Your army cannot be inspired further"});
    EXPECT_EQ(stage.timesSent<Packet_C2S_TowerInspire>(), 1);
}

TEST_F(TowerFloors, ReplaysAreDownloadedFromTheServerForBattlesOnLand) {
    enterFloor(EasyFloor);
    tapAndWait(Guard1, FightTime);
    MyThread::REPORT_SEA_IP = "10.0.0.2";  // the server for battles at sea
    EXPECT_TRUE(watch("Fight [Guard 1] won. View").starts_with("http://" + MyThread::REPORT_IP + ":5280/"));
}

TEST_F(TowerFloors, WatchingAReplayDoesNotMakeThePlayerLeaveTheFloor) {
    enterFloor(EasyFloor);
    tapAndWait(Guard1, FightTime);
    watch("Fight [Guard 1] won. View");
    stopWatching();
    EXPECT_FALSE(stage.hasSent<Packet_C2S_LeaveTrialsTower>());
    tapAndWait(Guard2, FightTime);
    expect({FallenMaster});
}

TEST_F(TowerFloors, ThePlayerCanLeaveTheFloorAfterAReplayThatStartedByItself) {
    enterFloor(HardFloor);  // The player loses the first fight, and can then leave.
    stage.tap(AutoReplay);
    tapAndWait(Guard1, FightTime);
    ASSERT_TRUE(dynamic_cast<CCPersonerBattleScene*>(stage.scene()));  // the replay
    stopWatching();
    EXPECT_FALSE(stage.hasSent<Packet_C2S_LeaveTrialsTower>());
    tap("Leave");
    EXPECT_TRUE(stage.hasSent<Packet_C2S_LeaveTrialsTower>());
}

TEST_F(TowerFloors, ARefusedFightHasNoReplay) {
    const Packet_S2C_AttackTrialsTowerNpc refused{.result = 1};
    enterFloor(EasyFloor, on(C_2_S_ATTACK_TRIALS_TOWER_NPC, sends(S_2_C_ATTACK_TRIALS_TOWER_NPC, refused)));
    stage.tap(AutoReplay);
    tapAndWait(Guard1, FightTime);
    expect({"CTowerFinishedDialog"});  // the replay would hide this dialog
}

TEST_F(TowerFloors, TheResultOfAFloorAppearsAboveTheOpenChat) {
    enterFloor(EasyFloor);
    stage.tap(AutoWalk);  // the player also fights the second guard, while the chat is open
    tapAndWait(Guard1, 1);
    tap(Chat);
    stage.run(2 * FightTime);
    const auto* chat = Screen::find("CCChatDialog").node;
    const auto* result = Screen::find("CTowerFinishedDialog").node;
    ASSERT_TRUE(chat && result);
    EXPECT_EQ(chat->getParent(), result->getParent());  // otherwise their z-orders couldn't be compared
    EXPECT_GT(result->getZOrder(), chat->getZOrder());
    tap("Leave");  // the chat doesn't take this tap
    EXPECT_TRUE(stage.hasSent<Packet_C2S_LeaveTrialsTower>());
}

TEST_F(TowerFloors, APlayerWhoWatchesABattleFromTheChatStaysOnTheFloor) {
    enterFloor(EasyFloor);
    tapAndWait(Guard1, FightTime);
    const ReportLink linkInTheChat("12ab34567890123");  // the id of the battle's report
    linkInTheChat.play(ReportKind::Battle);
    stage.run(0.5f);
    stopWatching();
    EXPECT_FALSE(stage.hasSent<Packet_C2S_LeaveTrialsTower>());
    tapAndWait(Guard2, FightTime);
    expect({FallenMaster});
    tap("Leave");
    EXPECT_TRUE(stage.hasSent<Packet_C2S_LeaveTrialsTower>());
}

TEST_F(TowerFloors, AttackingAGuardTwiceBeforeTheReplyDoesNotShowADefeat) {
    enterFloor(EasyFloor);
    tapAndWait(Guard1, FightTime);
    stage.moveServer(40);
    stage.tap(Guard2);
    stage.run(1 + Timeout);  // the player needs a second to reach the guard. Only then does the fight begin
    stage.tap(Guard2);
    stage.run(12);  // until the first reply is shown: the player has won
    expect({FallenMaster});
    stage.run(33);  // until the second reply: a refusal, because the guard is already beaten
    EXPECT_EQ(stage.timesSent<Packet_C2S_AttackTrialsTowerNpc>(), 1 + 2);  // guard 1 once, and guard 2 twice
    EXPECT_FALSE(stage.shows("Fight [Guard 2] lost. View"));
}

TEST_F(TowerFloors, TheReopenedListOfFloorsShowsTheSameFloorsAsBefore) {
    open("CCTowerFightDialog", "player.tower.layer = 120");
    const float wayToFloor100 = 900;  // in points
    dragVia({90, 350}, {90, 300}, {90, 350 - wayToFloor100});
    stage.run(3);  // until the list has stopped
    const CCPoint before = stage.placeOf("Floor 100");
    tap(CloseDialog);
    open("CCTowerFightDialog");
    EXPECT_EQ(stage.placeOf("Floor 100").y, before.y);
}

TEST_F(TowerFloors, TheListOfFloorsKeepsItsScrollPositionEvenIfTheDialogClosesBeforeTheReply) {
    G::curTowerPoint = {0, -1000};  // the scroll position
    stage.moveServer(1);
    Openable::open("CCTowerFightDialog");
    stage.run(0.3f);
    stage.tap(CloseDialog);
    stage.run(0.3f);
    EXPECT_EQ(G::curTowerPoint.y, -1000);
}

TEST_F(TowerFloors, TheScrollPositionOfTheFloorsIsForgottenWhenAnotherCharacterLogsIn) {
    G::curTowerPoint = {0, -1000};
    Until::reached(AnotherRole);        // resets what belongs to the previous character
    EXPECT_EQ(G::curTowerPoint.y, -1);  // unknown
}

TEST_F(TowerFloors, TheHighestUnlockedFloorIsSelectedWhenTheDialogFirstOpens) {
    open("CCTowerFightDialog", "player.tower.layer = 2");  // he has passed two floors
    EXPECT_EQ(G::curTowerLayerId, 3);
}

TEST_F(TowerFloors, TheRankingShowsTheBestPlayersAndTheirFloors) {
    const Packet_S2C_LoadTrialsTowerInfo info{.topFloor = 2, .ranking = {{120, "Li", 3}, {90, "Bo", 1}}};
    open("CCTowerFightDialog", on(C_2_S_LOAD_TRIALS_TOWER_INFO, sends(S_2_C_LOAD_TRIALS_TOWER_INFO, info)));
    expect({"120", "Li", "E"});  // "E" and "S" are the abbreviations of the countries 3 and 1
    expect({"90", "Bo", "S"});
}

TEST_F(TowerFloors, ATapOnAPassedFloorSelectsIt) {
    open("CCTowerFightDialog", "player.tower.layer = 2");  // he has passed two floors
    tap("Floor 2");
    EXPECT_EQ(G::curTowerLayerId, 2);
    expect({"Inf", "Cav", "Arc"});  // the troops on this floor: infantry, cavalry and archers
}

// Three shakes a day are free. The next ones cost 10 gold, 15, 20 and so on.
struct RiderSlotMachine : TowerTest {
    void openRider(const std::string& before = "") {
        G::s_RiderState = 1;  // the event has begun
        stage.server(before + " sendCharacter()");
        send(Packet_C2S_LOAD_ACTIVITY_SHAKE_INFO{});
        stage.settle();
        open("CRiderLayer");
    }
    static constexpr const char* NoFreeShakesLeft = "player.shakes = 3 ";
    static constexpr float Animation = 3.5f;
};

TEST_F(RiderSlotMachine, AShakeBringsTheShownReward) {
    const Packet_S2C_ActivityShake twelveTimes100Food{.type1 = Reward::Food, .value1 = 100, .multiple = 12};
    const std::string twoShakesDone = "player.shakes = 2 ";
    openRider(twoShakesDone + on(C_2_S_ACTIVITY_SHAKE, sends(S_2_C_ACTIVITY_SHAKE, twelveTimes100Food)));
    expect({"Free shakes: 1/3", "Each shake brings two rewards, times the multiple."});
    tap("Shake");
    stage.run(Animation);
    expect({"Free shakes: 0/3", "Food*100", "The rider brings you Food*1200"});
}

TEST_F(RiderSlotMachine, TheNextShakeAlsoShowsItsReward) {
    openRider();
    for (const int food : {100, 200}) {
        const Packet_S2C_ActivityShake won{.type1 = Reward::Food, .value1 = food, .multiple = 1};
        stage.server(on(C_2_S_ACTIVITY_SHAKE, sends(S_2_C_ACTIVITY_SHAKE, won)));
        tap("Shake");
        stage.run(Animation);
        expect({("The rider brings you Food*" + to_str(food)).c_str()});
    }
}

TEST_F(RiderSlotMachine, TheStopButtonEndsTheAutomaticShakes) {
    openRider();
    tap("Auto");
    tap("OK");
    tap("Stop");
    expect({"Auto"});  // replaces the caption "Stop"
    stage.run(2 * Animation);
    EXPECT_EQ(stage.timesSent<Packet_C2S_ACTIVITY_SHAKE>(), 1);
}

TEST_F(RiderSlotMachine, ASecondTapDuringTheAnimationIsIgnored) {
    openRider();
    tap("Shake");
    tap("Shake");
    EXPECT_EQ(stage.timesSent<Packet_C2S_ACTIVITY_SHAKE>(), 1);
}

TEST_F(RiderSlotMachine, AShakeCostsGoldWhenTheFreeOnesAreUsedUp) {
    openRider(std::string(NoFreeShakesLeft) + "player.gold = 10");
    tap("Shake");
    expect({"10 gold"});
    tap("OK");
    EXPECT_EQ(G::charInfo.gold, 0u);
}

TEST_F(RiderSlotMachine, ARefusedShakeShowsThatThePlayerLacksGold) {
    openRider(std::string(NoFreeShakesLeft) + "player.gold = 100");
    stage.server("player.gold = 0");  // the game doesn't know it yet
    tap("Shake");
    tap("OK");
    expect({"You do not have enough gold"});
}

TEST_F(RiderSlotMachine, TheCountdownToTheEventsEndContinuesWhileTheGameIsInTheBackground) {
    openRider();
    // The countdown has a picture for each digit: three for the hours and two for the minutes.
    const auto shownMinutes = [this] {
        stage.run(1.1f);  // the countdown changes once a second
        std::string digits;
        for (const Screen::Item& item : Screen::items())
            if (const std::string name = item.node->pictureName(); name.starts_with("d871_"))
                digits += name[6];  // "7" in "d871_07.png", and "0" in "d871_10.png"
        return std::stoi(digits.substr(0, 3)) * 60 + std::stoi(digits.substr(3, 2));
    };
    const int before = shownMinutes();
    Clock::advance(10 * 60);
    EXPECT_NEAR(before - shownMinutes(), 10, 1);
}

TEST_F(RiderSlotMachine, TheShakeButtonWorksAgainIfTheReplyIsLost) {
    openRider();
    loseReply(stage, S_2_C_ACTIVITY_SHAKE);
    stage.tap("Shake");
    stage.run(Timeout);
    stage.tap("Shake");
    stage.run(0.2f);
    EXPECT_EQ(stage.timesSent<Packet_C2S_ACTIVITY_SHAKE>(), 2);
}

TEST_F(RiderSlotMachine, AutomaticShakingStopsIfAReplyIsLost) {
    openRider();
    stage.server("unanswered(C_2_S_ACTIVITY_SHAKE)");
    tap("Auto");
    tap("OK");
    expect({"Stop"});
    stage.run(Timeout);
    expect({"Auto"});                // replaces the caption "Stop"
    EXPECT_FALSE(G::s_isAutoRider);  // the maps must not continue the shakes, either
}

TEST_F(RiderSlotMachine, TheMostButtonChoosesAsManyShakesAsThePlayerCanPay) {
    openRider("player.gold = 44");
    tap("Auto");
    tap("Most");
    expect({"5 shakes cost 25 gold"});  // three are free, and the others cost 10 and 15. The next one would cost 20
}

TEST_F(RiderSlotMachine, AutomaticShakingStopsAfterTheChosenNumber) {
    openRider("player.gold = 10");
    tap("Auto");
    tap("Most");
    expect({"4 shakes cost 10 gold"});  // three are free
    tap("OK");
    stage.run(5 * Animation);
    EXPECT_EQ(stage.timesSent<Packet_C2S_ACTIVITY_SHAKE>(), 4);
    expect({"Auto"});  // replaces the caption "Stop"
}

TEST_F(RiderSlotMachine, AutomaticShakingReachesTheChosenNumberEvenIfTheDialogIsClosed) {
    openRider("player.gold = 25");
    tap("Auto");
    tap("Most");
    expect({"5 shakes cost 25 gold"});  // three are free, and the others cost 10 and 15
    tap("OK");
    tap(CloseDialog);
    addToScene(make<AutoRuns>());  // A map contains this node, which continues the shakes.
    stage.run(2);
    EXPECT_EQ(G::charInfo.gold, 0u);
}

}  // namespace
