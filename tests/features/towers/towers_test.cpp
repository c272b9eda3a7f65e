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

struct Prison : TowerTest {
    void enterLobby() {
        open("CCMilleniumPrisonScene");
        stage.run(0.3f);
        tap("Attack");
        stage.run(0.2f);
    }
    void createTeam() {
        enterLobby();
        tap("Create");
        stage.run(4.5f);  // each second, another member joins
    }
    void enterFight() {
        enterLobby();
        tap("Create");
        stage.run(3.2f);  // a fight needs four members
        tap("Start");
        stage.run(0.5f);
    }
    enum Boss { GateKeeper = 1, TwinBlades };
    static constexpr int OpenTeam = 801, DissolvedTeam = 77;
    // Follows an invitation in the chat.
    void followInvitation(Boss boss, int team) {
        G::chatMsgs.clear();
        open("CCMilleniumPrisonScene");
        stage.run(0.3f);
        Packet_C2S_ChatMsg call;
        call.channel = ChatChannel::Country;
        call.contentCount = 1;
        call.content = {1, "Come! multibattle.label.attackLink19," + to_str(boss) + ",s1," + to_str(team)};
        send(call);
        stage.run(0.1f);
        tap("Chat");
        tap("Join");
        stage.run(0.5f);
    }
    void useUpFreeAttacks() {
        const Packet_S2C_KnightTowerReconnect fight{.secondsLeft = {200}, .attacksDone = 3};
        arrives("player.prisonTeam.attacks = 3 " + sends(S_2_C_KNIGHT_TOWER_TEAM_RECONNECT, fight));
    }
    static std::string sendsHit(const Packet_S2C_KnightTowerPlayerAttack& hit) {
        return sends(S_2_C_KNIGHT_TOWER_PLAYER_ATTACK, hit);
    }
    static std::string sendsReturnOf(const KnightPlayer& member) {
        return sends(S_2_C_KNIGHT_TOWER_TEAM_RECONNECT_NOTICE, member);
    }
    const std::string sendsNoTeams = sends(S_2_C_KNIGHT_TOWER_TEAM_INFO, Packet_S2C_KnightTowerTeamInfo{});
    const std::string sendsTeamOfBo =
        sends(S_2_C_KNIGHT_TOWER_PLAYER_INFO,
              Packet_S2C_KnightTowerPlayerInfo{
                  .serverId = "s1", .teamId = 5, .members = {{.name = "Bo", .level = 99, .serverId = "s9"}}});

    // In the fight, the soldiers reach the boss through gaps. A tap on a gap sends the player's soldier.
    static constexpr CCPoint LeftGap{275, 175}, RightGap{340, 135};
    // In the lobby
    static CCPoint joinButton(int team) { return {452, 403 - 94 * float(team)}; }
    static CCPoint member(int index) { return {655, 408 - 42 * float(index)}; }
};

TEST_F(Prison, AFightCannotStartWithTwoMembers) {
    enterLobby();
    tap("Create");
    stage.run(1.2f);
    tap("Start");
    expect({"A team needs four members"});
}
TEST_F(Prison, TheFourthAttackOnTheBossCostsGold) {
    const auto before = G::charInfo;
    enterFight();
    expect({"Gate keeper     Lv30      800/800"});
    EXPECT_EQ(G::charInfo.orders, before.orders - 1);
    for (int free = 0; free < 3; ++free) tapAndWait(LeftGap, 5.5f);
    tapAndWait(RightGap, 0.1f);
    expect({"Attack again for 5 gold?"});
    tap("OK");
    // Meanwhile, another member returns to the fight.
    stage.server(sendsReturnOf({.name = "Bo", .serverId = "s1"}));
    stage.settle();
    tapAndWait(RightGap, 0.1f);
    expect({"Your soldier is on his way"});
    stage.run(5.5f);
    expect({VictoryTitle, "Gate keeper     Lv30      0/800"});
    EXPECT_EQ(G::charInfo.gold, before.gold - 5);
    EXPECT_EQ(G::charInfo.towerOrders, before.towerOrders + 3);
    tap("OK");
    stage.run(1.5f);
    expect({"CWorldLayer"});
    EXPECT_FALSE(G::s_isInKnight);
}
TEST_F(Prison, ManyAttacksInQuickSuccessionAreAllListedWithTheirDamage) {
    enterFight();
    for (int i = 1; i <= 120; ++i) {
        const int totalDamage = 3 * i;
        stage.server(sendsHit({.name = "Bo",
                               .serverId = "s2",
                               .reportServerId = "s2",
                               .bossDamage = totalDamage,
                               .reportId = uint64_t(i)}));
    }
    stage.run(5);
    EXPECT_EQ(std::ranges::count(stage.texts(), "Bo hits Gate keeper for 3. View"), 120);
    expect({"Gate keeper     Lv30      440/800"});
}
TEST_F(Prison, ThePlayerCanAttackTheBossAgainIfTheReplyToHisAttackIsLost) {
    enterFight();
    stage.server("on(C_2_S_KNIGHT_TOWER_TEAM_ATTACK, function() end)");
    tapAndWait(LeftGap, 6);
    tapAndWait(LeftGap, 0.1f);
    expect({"Your soldier is on his way"});
    stage.run(Timeout);
    stage.sent.clear();
    tapAndWait(LeftGap, 0.1f);
    EXPECT_TRUE(stage.hasSent<Packet_C2S_KnightTowerTeamPlayerMove>());
}
TEST_F(Prison, APlayerAloneInHisTeamCanAttackAgainIfHisRequestIsLost) {
    enterFight();
    stage.server("player.prisonTeam.members = { 0 }");
    for (const int request : {C_2_S_KNIGHT_TOWER_TEAM_PLAYER_MOVE, C_2_S_KNIGHT_TOWER_TEAM_ATTACK}) {
        lose(stage, request);
        tapAndWait(LeftGap, 36);
        stage.sent.clear();
        tapAndWait(LeftGap, 0.1f);
        EXPECT_TRUE(stage.hasSent<Packet_C2S_KnightTowerTeamPlayerMove>()) << request;
    }
}
TEST_F(Prison, TappingAgainDuringAPaidAttackDoesNotAskForGoldAgain) {
    enterFight();
    useUpFreeAttacks();
    stage.moveServer(5);
    for (const bool isAsked : {true, false}) {
        stage.tap(LeftGap);
        stage.run(0.4f);
        EXPECT_EQ(stage.shows("Attack again for 5 gold?"), isAsked);
        if (isAsked) stage.tap("OK");
        stage.run(3.5f);
    }
}
TEST_F(Prison, ThePlayersSoldierAttacksTheBossWhileThePlayerWatchesAReplay) {
    enterFight();
    stage.server(sendsHit({.name = "Bo", .serverId = "s2", .reportServerId = "s1", .bossDamage = 10, .reportId = 7}));
    stage.run(0.3f);
    tapAndWait(LeftGap, 0.5f);
    watch("Bo hits Gate keeper for 10. View");
    stage.run(5);
    EXPECT_TRUE(stage.hasSent<Packet_C2S_KnightTowerTeamAttack>());
    stopWatching();
    tapAndWait(LeftGap, 0.5f);
    EXPECT_FALSE(stage.shows("Your soldier is on his way"));
}
TEST_F(Prison, AnAttackThatCostsGoldShowsAnErrorIfThePlayerHasTooLittle) {
    enterFight();
    useUpFreeAttacks();
    arrives("player.gold = 4 sendCharacter()");
    tap(LeftGap);
    tap("OK");
    expect({"You do not have enough gold"});
    arrives("player.gold = 5 sendCharacter()");
    tap(LeftGap);
    tap("OK");
    expect({"Your soldier sets out"});
    EXPECT_EQ(G::charInfo.gold, 0u);
}
TEST_F(Prison, AMemberWhoReturnsToTheFightIsShownWhenHeAttacks) {
    enterFight();
    const auto sendsAttackBy = [](const char* name, const char* server, uint8_t gap) {
        return sends(S_2_C_KNIGHT_TOWER_PLAYER_MOVE,
                     Packet_S2C_KnightTowerPlayerMove{
                         .players = {{.name = name, .serverId = server, .moveSeconds = 9, .aperture = gap}}});
    };
    stage.server(sendsAttackBy("veteran", "s1", 1) + sendsReturnOf({.name = "Bo", .serverId = "s2"}));
    stage.run(0.5f);
    stage.server(sendsAttackBy("Bo", "s2", 2));
    stage.run(0.5f);
    expect({"Bo"});
}
TEST_F(Prison, AFightThatCostsTooManyMilitaryOrdersIsRefused) {
    open("CCMilleniumPrisonScene", "player.prisonFights = player.orders");  // each fight costs one order more
    stage.run(0.3f);
    tap("Attack");
    expect({"You have not enough orders"});
    EXPECT_FALSE(stage.hasSent<Packet_C2S_KnightTowerTeamNumInfo>());
}
TEST_F(Prison, ThePlayerCannotJoinTeamsForAnotherCountryOrLegion) {
    enterLobby();
    tapAndWait(joinButton(1), 0.1f);
    expect({"This team is for another country"});
    expect({"Iron Wolves"});
    tapAndWait(joinButton(2), 0.1f);
    expect({"This team is for another legion"});
    tapAndWait(joinButton(0), 0.1f);
    EXPECT_EQ(stage.lastSent<Packet_C2S_KnightTowerTeamJion>().teamId, OpenTeam);
    expect({"4/8"});
    tap("Leave");
    expect({"Create"});
}
TEST_F(Prison, APlayerWhoJoinsATeamEntersTheFight) {
    open("CCMilleniumPrisonScene", "player.legionId = 2 sendCharacter()");
    for (const int team : {0, 1}) {
        open("CCMilleniumPrisonScene");
        stage.run(0.3f);
        tap("Attack");
        tapAndWait(joinButton(team), 7);
        EXPECT_TRUE(G::s_isInKnight) << team;
    }
}
TEST_F(Prison, TheLeaderCanRemoveMembersFromTheTeam) {
    createTeam();
    for (size_t left : {4u, 3u}) {
        tap("Remove");
        EXPECT_EQ(G::knightTeamPlayerVec.size(), left);
    }
}
TEST_F(Prison, ASecondTapOnTheInviteButtonSendsNoSecondInvitation) {
    createTeam();
    ASSERT_EQ(G::knightTeamPlayerVec.size(), 5u);
    tap("Invite");
    EXPECT_EQ(stage.lastSent<Packet_C2S_ChatMsg>().channel, ChatChannel::Country);
    stage.sent.clear();
    tap("Invite");
    EXPECT_FALSE(stage.hasSent<Packet_C2S_ChatMsg>());
    stage.run(3);
    EXPECT_EQ(G::knightTeamPlayerVec.size(), 6u);
}
TEST_F(Prison, TheSelectedMemberStaysSelectedWhenAnotherLeaves) {
    createTeam();
    auto& team = G::knightTeamPlayerVec;
    ASSERT_GT(team.size(), 3u);
    tapAndWait(member(2), 0.1f);
    const std::string marked = team[2].name.str();
    team.erase(team.begin() + 1);
    G::s2c_msg[S_2_C_KNIGHT_TOWER_PLAYER_INFO] = true;
    stage.run(0.6f);
    tap("Remove");
    EXPECT_EQ(stage.lastSent<Packet_C2S_KnightTowerTeamKick>().name.str(), marked);
}
TEST_F(Prison, APlayerWhoReturnsFromTheWorldMapContinuesTheFight) {
    const auto comeFromMap = [this] {
        CWorldScene::enter();
        stage.run(1.5f);
        auto* place = dynamic_cast<CCMenuItem*>(Screen::findText("Prison").node->getParent());
        ASSERT_TRUE(place && place->isVisible());
        place->activate();
        stage.run(0.5f);
    };
    comeFromMap();
    expect({"Gate keeper Lv30"});
    enterFight();
    stage.server("player.prisonTeam.damage, player.prisonTeam.attacks = 300, 3");
    comeFromMap();
    tapAndWait(LeftGap, 0.1f);
    expect({"Gate keeper     Lv30      500/800", "Attack again for 5 gold?"});
}
TEST_F(Prison, TappingAnInvitationInTheChatJoinsTheTeam) {
    followInvitation(TwinBlades, OpenTeam);
    const auto joined = stage.lastSent<Packet_C2S_KnightTowerTeamJion>();
    EXPECT_EQ(joined.bossId, TwinBlades);
    EXPECT_EQ(joined.teamId, OpenTeam);
    EXPECT_EQ(joined.serverId.str(), "s1");
    expect({"Leave"});
    EXPECT_FALSE(G::m_chatAutoJoinTeam);
    stage.run(5.5f);
    expect({"Twin blades     Lv50      1500/1500"});
}
TEST_F(Prison, AnInvitedPlayerReachesTheBossEvenIfHisLevelIsTooLow) {
    G::buildings[0]->level = 60;  // the main building, whose level is the player's
    followInvitation(TwinBlades, OpenTeam);
    stage.run(5.5f);
    expect({"Twin blades     Lv50      1500/1500"});
}
TEST_F(Prison, AnInvitationToADissolvedTeamOpensTheLobbyOnlyIfOtherTeamsExist) {
    for (const bool hasOthers : {true, false}) {
        if (!hasOthers) stage.server(on(C_2_S_KNIGHT_TOWER_TEAM_NUM_INFO, sendsNoTeams));
        followInvitation(TwinBlades, DissolvedTeam);
        expect({"There is no such campaign"});  // the game uses this text for all outdated invitations
        EXPECT_EQ(stage.shows("Create"), hasOthers);
        EXPECT_EQ(stage.shows("Attack"), !hasOthers);
        // If the player stays on the page of the bosses, the game requests the state of the boss that the invitation
        // names.
        EXPECT_EQ(stage.lastSent<Packet_C2S_KnightTowerTeamNum>().bossId, hasOthers ? GateKeeper : TwinBlades);
        EXPECT_FALSE(stage.hasSent<Packet_C2S_KnightTowerTeamJion>());
        EXPECT_FALSE(G::m_chatAutoJoinTeam);
    }
}
TEST_F(Prison, ATeamIsListedOnceEvenIfTheServerSendsItAgain) {
    enterLobby();
    const size_t teams = G::knightTowerTeamVec.size();
    ASSERT_GT(teams, 0u);
    send(Packet_C2S_KnightTowerTeamNumInfo{GateKeeper});
    stage.settle();
    EXPECT_EQ(G::knightTowerTeamVec.size(), teams);
}
TEST_F(Prison, ThePlayersTeamIsShownEvenIfItLoadsRightAfterTheListOfTeams) {
    stage.server(on(C_2_S_KNIGHT_TOWER_TEAM_NUM_INFO, sendsNoTeams + sendsTeamOfBo));
    enterLobby();
    expect({"Bo  Lv99"});
}
TEST_F(Prison, TappingAnEarlierAttackInTheListPlaysTheReplayOfThatAttack) {
    const auto hits = [this](const char* name, const char* reportServer, int totalDamage, uint64_t report) {
        stage.server(sendsHit({.name = name,
                               .serverId = "s1",
                               .reportServerId = reportServer,
                               .bossDamage = totalDamage,
                               .reportId = report}));
        stage.run(0.3f);
    };
    enterFight();
    const Packet_S2C_PeerState south{.kind = 1, .serverId = "s2", .serverName = "South", .reportAddress = "10.0.0.2"};
    stage.server(sends(S_2_C_PEER_STATE, south) + sendsReturnOf({.name = "Bo", .serverId = "s2"}));
    hits("Bo", "s2", 10, 7);
    hits("Li", "s3", 30, 8);  // the game doesn't know this server
    expect({"[ South ]Bo"});
    EXPECT_EQ(watch("Bo hits Gate keeper for 10. View"), "http://10.0.0.2:5280/BattleReport/000000/0000000000007.dat");
    hits("Wu", "s2", 60, 9);
    hits("Ma", "s2", 100, 0);  // this attack has no replay
    stopWatching();
    expect({"Wu hits Gate keeper for 30. View", "Gate keeper     Lv30      700/800"});
    tap("Ma hits Gate keeper for 40. View");
    expect({"CCKnightTowersFightLayer"});
    EXPECT_EQ(watch("Li hits Gate keeper for 20. View"),
              "http://" + MyThread::REPORT_IP + ":5280/BattleReport/000000/0000000000008.dat");
}

TEST_F(Prison, ANewFightBeginsWithAFreeAttack) {
    G::knightTowerReconnectInfo.attacksDone = 3;  // as after an earlier fight
    // The server sends the state of the new fight a second late.
    stage.server(R"(
        local now = send
        function send(id, ...)
            if id ~= S_2_C_KNIGHT_TOWER_TEAM_RECONNECT then return now(id, ...) end
            local fields = {...}
            after(1, function() now(id, unpack(fields)) end)
        end)");
    enterFight();
    stage.run(1.5f);
    tapAndWait(LeftGap, 0.1f);
    EXPECT_FALSE(stage.shows("Attack again for 5 gold?"));
    EXPECT_TRUE(stage.hasSent<Packet_C2S_KnightTowerTeamPlayerMove>());
}
TEST_F(Prison, TheAttackButtonSelectsTheShownBossEvenIfTheNextOneFailsToLoad) {
    open("CCMilleniumPrisonScene");
    stage.run(0.3f);
    stage.server("on(C_2_S_KNIGHT_TOWER_TEAM_NUM, function() end)");
    stage.tap(NextPage);
    stage.run(Timeout);
    expect({"Gate keeper Lv30"});
    tap("Attack");
    EXPECT_EQ(stage.lastSent<Packet_C2S_KnightTowerTeamNumInfo>().bossId, GateKeeper);
}

// When he enters the lobby again, the game must show neither his old team nor follow the old invitation.
TEST_F(Prison, APlayerWhoLeavesThePrisonAlsoLeavesHisTeam) {
    stage.server("on(C_2_S_KNIGHT_TOWER_TEAM_NUM_INFO, function() end)");
    followInvitation(GateKeeper, OpenTeam);
    stage.run(Timeout);
    stage.server("on(C_2_S_KNIGHT_TOWER_TEAM_LEAVE, function() end) " + sendsTeamOfBo);
    stage.run(0.2f);
    tap("Exit");
    stage.run(1.5f);
    stage.server(on(C_2_S_KNIGHT_TOWER_TEAM_NUM_INFO, sendsNoTeams));
    enterLobby();
    expect({"Create"});
    EXPECT_FALSE(stage.hasSent<Packet_C2S_KnightTowerTeamJion>());
}

TEST_F(Prison, TheFirstBossIsSelectedWhenAnotherCharacterLogsIn) {
    CCMilleniumPrisonLayer::preBossIdent = TwinBlades;
    Until::reached(AnotherRole);
    EXPECT_EQ(CCMilleniumPrisonLayer::preBossIdent, GateKeeper);
}

TEST_F(Prison, ADoubleTapOnTheRemoveButtonRemovesOnlyOneMember) {
    createTeam();
    stage.moveServer(1);
    stage.sent.clear();
    stage.tap("Remove");
    G::s2c_msg[S_2_C_KNIGHT_TOWER_TEAM_INFO] = true;
    stage.run(0.4f);
    stage.tap("Remove");
    stage.run(3);
    EXPECT_EQ(G::knightTeamPlayerVec.size(), 4u);
}

struct TowerFloors : TowerTest {
    // Enters the lowest floor that the player hasn't passed. `player.tower.layer` is the highest that he has.
    void enterNextFloor(const std::string& before) {
        open("CCTowerFightDialog", before);
        tap("Enter");
        tap("OK");
        stage.run(0.3f);
    }

    static constexpr CCPoint Guard1{215, 75}, Guard2{270, 111};
    static constexpr char FallenMaster[] = "slt_boss_sw.png";  // the picture of the beaten last guard
    static constexpr CCPoint AutoWalk{300, 40}, AutoReplay{450, 40}, LeaveFloor{670, 40}, Chat{750, 40};
    static constexpr CCPoint InspireForGold{150, 270};
};

TEST_F(TowerFloors, AFloorIsFinishedAfterItsLastGuardIsBeaten) {
    enterNextFloor("player.tower.layer = 2");
    stage.tap(AutoWalk);
    tapAndWait(Guard1, 6);
    EXPECT_EQ(stage.lastSent<Packet_C2S_AttackTrialsTowerNpc>().floor, 3u);
    expect({"CTowerFinishedDialog", FallenMaster, "Fight [Guard 2] won. View"});
    EXPECT_FALSE(stage.hasSent<Packet_C2S_LeaveTrialsTower>());
    tap("Leave");
    EXPECT_TRUE(stage.hasSent<Packet_C2S_LeaveTrialsTower>());
}
// To enter a floor, the player pays three orders.
TEST_F(TowerFloors, PassingAFloorBringsSilverAndUnlocksTheNextFloor) {
    const uint32_t silver = G::charInfo.silver;
    enterNextFloor("player.tower.layer = 2 player.towerOrders = 7 sendCharacter()");
    tapAndWait(Guard1, 3);
    tapAndWait(Guard2, 3);
    tap("Leave");
    stage.run(0.3f);
    EXPECT_EQ(std::pair(G::charInfo.towerOrders, G::charInfo.silver), std::pair(4u, silver + 300));
    expect({"Floor 4"});
    tap("Enter");
    tap("OK");
    EXPECT_EQ(stage.lastSent<Packet_C2S_EnterTrialsTower>().floor, 4u);
}
TEST_F(TowerFloors, ReenteringAFloorIsFreeIfTheConnectionBrokeBeforeAVictory) {
    enterNextFloor("player.towerOrders = 9");
    stage.restartServer();
    enter("veteran");
    enterNextFloor("");
    EXPECT_EQ(stage.atServer("player.towerOrders"), "6");  // he has paid once for two visits
    tapAndWait(Guard1, 3);
    stage.restartServer();
    enter("veteran");
    enterNextFloor("");
    EXPECT_EQ(stage.atServer("player.towerOrders"), "3");
}
TEST_F(TowerFloors, TheNextFloorIsUnlockedEvenIfThePlayerLeavesDuringTheLastFight) {
    enterNextFloor("player.tower.layer = 2");
    tapAndWait(Guard1, 3);
    tapAndWait(Guard2, 1.4f);
    tap(LeaveFloor);
    tap("OK");
    stage.run(0.5f);
    expect({"Floor 4"});
}
TEST_F(TowerFloors, TheNextFloorIsUnlockedEvenIfTheLastResultArrivesAfterThePlayerLeft) {
    enterNextFloor("player.tower.layer = 2");
    tapAndWait(Guard1, 3);
    stage.moveServer(1);
    stage.tap(Guard2);
    stage.run(0.6f);
    stage.tap(LeaveFloor);
    stage.run(0.6f);
    stage.tap("OK");
    stage.run(0.2f);
    expect({"Floor 3"});
    EXPECT_FALSE(stage.shows("Floor 4"));
    stage.settle();
    expect({"Floor 4"});
}
TEST_F(TowerFloors, AGuardWhoWonCanBeFoughtAgain) {
    enterNextFloor("player.tower.layer = 240 player.gold = 5");
    tapAndWait(Guard1, 2);
    tap("Go on");
    stage.sent.clear();
    tapAndWait(InspireForGold, 0.1f);
    expect({"Your army takes heart"});
    tapAndWait(InspireForGold, 0.1f);
    expect({"Your army is not moved"});
    tapAndWait(Guard1, 2);
    EXPECT_EQ(stage.lastSent<Packet_C2S_AttackTrialsTowerNpc>().npcIdent, 1u);
}
TEST_F(TowerFloors, WatchingAReplayDoesNotMakeThePlayerLeaveTheFloor) {
    enterNextFloor("player.tower.layer = 2");
    tapAndWait(Guard1, 3);
    MyThread::REPORT_SEA_IP = "10.0.0.2";
    EXPECT_TRUE(watch("Fight [Guard 1] won. View").starts_with("http://" + MyThread::REPORT_IP + ":5280/"));
    stopWatching();
    EXPECT_FALSE(stage.hasSent<Packet_C2S_LeaveTrialsTower>());
    tapAndWait(Guard2, 3);
    expect({FallenMaster});
}
TEST_F(TowerFloors, ThePlayerCanLeaveTheFloorAfterAReplayThatStartedByItself) {
    enterNextFloor("player.tower.layer = 240");
    stage.tap(AutoReplay);
    tapAndWait(Guard1, 3);
    ASSERT_TRUE(dynamic_cast<CCPersonerBattleScene*>(stage.scene()));
    stopWatching();
    EXPECT_FALSE(stage.hasSent<Packet_C2S_LeaveTrialsTower>());
    tap("Leave");
    EXPECT_TRUE(stage.hasSent<Packet_C2S_LeaveTrialsTower>());
}
TEST_F(TowerFloors, ARefusedFightHasNoReplay) {
    const Packet_S2C_AttackTrialsTowerNpc refused{.result = 1};
    enterNextFloor("player.tower.layer = 2 " +
                   on(C_2_S_ATTACK_TRIALS_TOWER_NPC, sends(S_2_C_ATTACK_TRIALS_TOWER_NPC, refused)));
    stage.tap(AutoReplay);
    tapAndWait(Guard1, 3);
    expect({"CTowerFinishedDialog"});
}
TEST_F(TowerFloors, TheResultOfAFloorAppearsAboveTheOpenChat) {
    enterNextFloor("player.tower.layer = 2");
    stage.tap(AutoWalk);
    tapAndWait(Guard1, 1);
    tap(Chat);
    stage.run(6);
    const auto* chat = Screen::find("CCChatDialog").node;
    const auto* end = Screen::find("CTowerFinishedDialog").node;
    ASSERT_TRUE(chat && end);
    EXPECT_EQ(chat->getParent(), end->getParent());
    EXPECT_GT(end->getZOrder(), chat->getZOrder());
    tap("Leave");
    EXPECT_TRUE(stage.hasSent<Packet_C2S_LeaveTrialsTower>());
}
TEST_F(TowerFloors, APlayerWhoWatchesABattleFromTheChatStaysOnTheFloor) {
    enterNextFloor("player.tower.layer = 2");
    tapAndWait(Guard1, 3);
    ReportLink("12ab34567890123").play(ReportLink::Battle);
    stage.run(0.5f);
    stopWatching();
    tapAndWait(Guard2, 3);
    expect({FallenMaster});
    tap("Leave");
    EXPECT_TRUE(stage.hasSent<Packet_C2S_LeaveTrialsTower>());
}
TEST_F(TowerFloors, AttackingAGuardTwiceBeforeTheReplyDoesNotShowADefeat) {
    enterNextFloor("player.tower.layer = 2");
    tapAndWait(Guard1, 3);
    stage.moveServer(40);
    stage.tap(Guard2);
    stage.run(Timeout + 1);
    stage.tap(Guard2);
    stage.run(11);
    expect({FallenMaster});
    stage.run(33);
    EXPECT_FALSE(stage.shows("Fight [Guard 2] lost. View"));
}
TEST_F(TowerFloors, TheReopenedListOfFloorsShowsTheSameFloorsAsBefore) {
    open("CCTowerFightDialog", "player.tower.layer = 120");
    dragVia({90, 350}, {90, 300}, {90, -550});
    stage.run(3);
    const CCPoint before = stage.placeOf("Floor 100");
    tap(CloseDialog);
    open("CCTowerFightDialog");
    EXPECT_EQ(stage.placeOf("Floor 100").y, before.y);
}
TEST_F(TowerFloors, TheListOfFloorsKeepsItsScrollPositionEvenIfTheDialogClosesBeforeTheReply) {
    open("CCTowerFightDialog", "player.tower.layer = 120");
    G::curTowerPoint = {0, -1000};
    stage.moveServer(1);
    Openable::open("CCTowerFightDialog");
    stage.run(0.3f);
    stage.tap(CloseDialog);
    stage.run(0.3f);
    EXPECT_EQ(G::curTowerPoint.y, -1000);
}
TEST_F(TowerFloors, TheScrollPositionOfTheFloorsIsForgottenWhenAnotherCharacterLogsIn) {
    G::curTowerPoint = {0, -1000};
    Until::reached(AnotherRole);
    EXPECT_EQ(G::curTowerPoint.y, -1);
}
TEST_F(TowerFloors, TheHighestUnlockedFloorIsSelectedWhenTheDialogFirstOpens) {
    open("CCTowerFightDialog", "player.tower.layer = 2");
    EXPECT_EQ(G::curTowerLayerId, 3);
    tap("Floor 2");
    EXPECT_EQ(G::curTowerLayerId, 2);
}

struct RiderSlotMachine : TowerTest {
    void openRider(const std::string& before) {
        G::s_RiderState = 1;
        stage.server(before + " sendCharacter()");
        send(Packet_C2S_LOAD_ACTIVITY_SHAKE_INFO{});
        stage.settle();
        open("CRiderLayer");
    }
};

TEST_F(RiderSlotMachine, AShakeCostsGoldWhenTheFreeOnesAreUsedUp) {
    openRider("player.shakes = 2 player.gold = 100");
    expect({"Free shakes: 1/3"});
    tap("Shake");
    tap("Shake");  // does nothing during the animation of the first shake
    stage.run(3.5f);
    expect({"Free shakes: 0/3", "The rider brings you Food*1200"});
    stage.server("player.gold = 0");
    tap("Shake");
    tap("OK");
    expect({"You do not have enough gold"});
    stage.server("player.gold = 100");
    tap("Shake");
    tap("OK");
    EXPECT_EQ(G::charInfo.gold, 90u);
}
TEST_F(RiderSlotMachine, TheCountdownToTheEventsEndContinuesWhileTheGameIsInTheBackground) {
    openRider("player.shakes = 0");
    // The countdown has a picture for each digit: three for the hours and two for the minutes.
    const auto minutes = [this] {
        stage.run(1.1f);
        std::string digits;
        for (const Screen::Item& item : Screen::items())
            if (const std::string name = item.node->pictureName(); name.starts_with("d871_")) digits += name[6];
        return std::stoi(digits.substr(0, 3)) * 60 + std::stoi(digits.substr(3, 2));
    };
    const int before = minutes();
    Clock::advance(600);
    EXPECT_NEAR(before - minutes(), 10, 1);
}

TEST_F(RiderSlotMachine, TheShakeButtonWorksAgainIfTheReplyIsLost) {
    openRider("player.shakes = 0");
    stage.server("on(C_2_S_ACTIVITY_SHAKE, function() end)");
    stage.tap("Shake");
    stage.run(Timeout);
    stage.sent.clear();
    stage.tap("Shake");
    stage.run(0.2f);
    EXPECT_TRUE(stage.hasSent<Packet_C2S_ACTIVITY_SHAKE>());
}
TEST_F(RiderSlotMachine, AutomaticShakingStopsIfAReplyIsLost) {
    openRider("player.gold = 1000");
    stage.server("on(C_2_S_ACTIVITY_SHAKE, function() end)");
    tap("Auto");
    tap("OK");
    stage.run(Timeout + 1);
    expect({"Auto"});
    EXPECT_FALSE(G::s_isAutoRider);
}
TEST_F(RiderSlotMachine, AutomaticShakingReachesTheChosenNumberEvenIfTheDialogIsClosed) {
    openRider("player.gold = 44");
    tap("Auto");
    tap("Most");
    expect({"5 shakes cost 25 gold"});  // three are free, and the others cost 10 and 15
    stage.server("player.gold = 1000");
    tap("OK");
    stage.run(4);
    tap(CloseDialog);
    addToScene(make<AutoRuns>());
    stage.run(2);
    EXPECT_EQ(G::charInfo.gold, 975u);
}

}  // namespace
