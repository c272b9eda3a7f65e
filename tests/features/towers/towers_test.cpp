#include "config/game_str.h"
#include "engine/Clock.h"
#include "engine/Screen.h"
#include "features/towers/CCMilleniumPrisonLayer.h"
#include "features/towers/CRiderLayer.h"
#include "hud/AutoRuns.h"
#include "net/messages/character.h"
#include "net/messages/city.h"
#include "net/messages/trials_tower_entry.h"
#include "net/MyThread.h"
#include "scenes/battle/CCPersonerBattleScene.h"
#include "scenes/battle/ReportLink.h"
#include "scenes/maps/CWorldScene.h"
#include "state/chat.h"
#include "state/events.h"
#include "state/GlobelValue.h"
#include "state/towers_floors.h"
#include "state/towers_prison.h"
#include "state/towers_rider.h"
#include "state/Until.h"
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
    void press(const char* key) { tap(game_str(key).c_str()); }
    bool says(const char* key) { return stage.shows(game_str(key)); }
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
        press("milleniumprison.attack");
        stage.run(0.2f);
    }
    void enterFight() {
        enterLobby();
        press("milleniumprison.create");
        stage.run(1.2f);  // each second, another member joins; a fight needs four
        press("milleniumprison.fire");
        EXPECT_TRUE(says("milleniumprison.lackplayer"));
        stage.run(2);
        press("milleniumprison.fire");
        stage.run(0.5f);
    }
    // Follows an invitation in the chat. `team` has the ids of the boss, the server and the team: "2,s1,801".
    void followInvitation(const std::string& team) {
        G::chatMsgs.clear();
        open("CCMilleniumPrisonScene");
        stage.run(0.3f);
        Packet_C2S_ChatMsg call;
        call.channel = 2;
        call.contentCount = 1;
        call.content = {1, "Come! multibattle.label.attackLink19," + team};
        send(call);
        stage.run(0.1f);
        press("milleniumprison.chat");
        press("link.label.joinTeam");
        stage.run(0.5f);
    }
};

TEST_F(Prison, TheFourthAttackOnTheBossCostsGold) {
    const auto before = G::charInfo;
    enterFight();
    expect({"Gate keeper     Lv30      800/800"});
    EXPECT_EQ(G::charInfo.orders, before.orders - 1);
    for (int free = 0; free < 3; ++free) tapAndWait({275, 175}, 5.5f);
    tapAndWait({340, 135}, 0.1f);
    expect({"Attack again for 5 gold?"});
    tap("OK");
    stage.server("send(S_2_C_KNIGHT_TOWER_TEAM_RECONNECT_NOTICE, text(36, 'Bo'), text(30, 's1'))");
    stage.settle();
    tapAndWait({340, 135}, 0.1f);
    EXPECT_TRUE(says("milleniumprison.hasbeeninattack"));
    stage.run(5.5f);
    expect({"d778_1.png", "Gate keeper     Lv30      0/800"});
    EXPECT_EQ(G::charInfo.gold, before.gold - 5);
    EXPECT_EQ(G::charInfo.towerOrders, before.towerOrders + 3);
    tap("OK");
    stage.run(1.5f);
    expect({"CWorldLayer"});
    EXPECT_FALSE(G::s_isInKnight);
}
TEST_F(Prison, ManyAttacksInQuickSuccessionAreAllListedWithTheirDamage) {
    enterFight();
    stage.server(
        "for i = 1, 120 do send(S_2_C_KNIGHT_TOWER_PLAYER_ATTACK, u32(0), text(36, 'Bo'), text(30, 's2'), text(30, "
        "'s2'), u32(3 * i), u64(i)) end");
    stage.run(5);
    EXPECT_EQ(std::ranges::count(stage.texts(), "Bo hits Gate keeper for 3. View"), 120);
    expect({"Gate keeper     Lv30      440/800"});
}
TEST_F(Prison, ThePlayerCanAttackTheBossAgainIfTheReplyToHisAttackIsLost) {
    enterFight();
    stage.server("on(C_2_S_KNIGHT_TOWER_TEAM_ATTACK, function() end)");
    tapAndWait({275, 175}, 6);
    tapAndWait({275, 175}, 0.1f);
    EXPECT_TRUE(says("milleniumprison.hasbeeninattack"));
    stage.run(31);
    stage.sent.clear();
    tapAndWait({275, 175}, 0.1f);
    EXPECT_TRUE(stage.hasSent<Packet_C2S_KnightTowerTeamPlayerMove>());
}
TEST_F(Prison, APlayerAloneInHisTeamCanAttackAgainIfHisRequestIsLost) {
    enterFight();
    stage.server("player.prisonTeam.members = { 0 }");
    for (const int deed : {897, 899}) {  // loses the request that moves the soldier, then the one for his attack
        lose(stage, deed);
        tapAndWait({275, 175}, 36);
        stage.sent.clear();
        tapAndWait({275, 175}, 0.1f);
        EXPECT_TRUE(stage.hasSent<Packet_C2S_KnightTowerTeamPlayerMove>()) << deed;
    }
}
TEST_F(Prison, TappingAgainDuringAPaidAttackDoesNotAskForGoldAgain) {
    enterFight();
    stage.server(
        "player.prisonTeam.attacks = 3 "
        "send(S_2_C_KNIGHT_TOWER_TEAM_RECONNECT, u32(0), u32(200), u32(0), u32(3))");
    stage.settle();
    stage.moveServer(5);
    for (const bool isAsked : {true, false}) {
        stage.tap({275, 175});
        stage.run(0.4f);
        EXPECT_EQ(stage.shows("Attack again for 5 gold?"), isAsked);
        if (isAsked) stage.tap("OK");
        stage.run(3.5f);
    }
}
TEST_F(Prison, ThePlayersSoldierAttacksTheBossWhileThePlayerWatchesAReplay) {
    enterFight();
    stage.server(
        "send(S_2_C_KNIGHT_TOWER_PLAYER_ATTACK, u32(0), text(36, 'Bo'), text(30, 's2'), text(30, 's1'), u32(10), "
        "u64(7))");
    stage.run(0.3f);
    tapAndWait({275, 175}, 0.5f);
    watch("Bo hits Gate keeper for 10. View");
    stage.run(5);
    EXPECT_TRUE(stage.hasSent<Packet_C2S_KnightTowerTeamAttack>());
    stopWatching();
    tapAndWait({275, 175}, 0.5f);
    EXPECT_FALSE(says("milleniumprison.hasbeeninattack"));
}
TEST_F(Prison, AnAttackThatCostsGoldShowsAnErrorIfThePlayerHasTooLittle) {
    enterFight();
    stage.server(
        "player.prisonTeam.attacks = 3 "
        "send(S_2_C_KNIGHT_TOWER_TEAM_RECONNECT, u32(0), u32(200), u32(0), u32(3)) player.gold = 4 "
        "sendCharacter()");
    stage.settle();
    tap({275, 175});
    tap("OK");
    expect({"You do not have enough gold"});
    arrives("player.gold = 5 sendCharacter()");
    tap({275, 175});
    tap("OK");
    expect({"Your soldier sets out"});
    EXPECT_EQ(G::charInfo.gold, 0u);
}
TEST_F(Prison, AMemberWhoReturnsToTheFightIsShownWhenHeAttacks) {
    enterFight();
    stage.server(
        "send(S_2_C_KNIGHT_TOWER_PLAYER_MOVE, u32(1), text(36, player.name), text(30, 's1'), u32(9), u8(1))"
        " send(S_2_C_KNIGHT_TOWER_TEAM_RECONNECT_NOTICE, text(36, 'Bo'), text(30, 's2'))");
    stage.run(0.5f);
    stage.server("send(S_2_C_KNIGHT_TOWER_PLAYER_MOVE, u32(1), text(36, 'Bo'), text(30, 's2'), u32(9), u8(2))");
    stage.run(0.5f);
    expect({"Bo"});
}
TEST_F(Prison, AFightThatCostsTooManyMilitaryOrdersIsRefused) {
    open("CCMilleniumPrisonScene", "player.prisonFights = player.orders");
    stage.run(0.3f);
    press("milleniumprison.attack");
    EXPECT_TRUE(says("milleniumprison.militoryOrderlack"));
    EXPECT_FALSE(stage.hasSent<Packet_C2S_KnightTowerTeamNumInfo>());
}
TEST_F(Prison, ThePlayerCannotJoinTeamsForAnotherCountryOrLegion) {
    enterLobby();
    tapAndWait({452, 309}, 0.1f);
    EXPECT_TRUE(says("milleniumprison.countrylimit"));
    expect({"Iron Wolves"});
    tapAndWait({452, 215}, 0.1f);
    EXPECT_TRUE(says("milleniumprison.corpserrorlimit"));
    tapAndWait({452, 403}, 0.1f);
    EXPECT_EQ(stage.lastSent<Packet_C2S_KnightTowerTeamJion>().teamId, 801u);
    expect({"4/8"});
    press("milleniumprison.leaveteam");
    EXPECT_TRUE(says("milleniumprison.create"));
}
TEST_F(Prison, APlayerWhoJoinsATeamEntersTheFight) {
    open("CCMilleniumPrisonScene", "player.legionId = 2 sendCharacter()");
    for (const float row : {403, 309}) {
        open("CCMilleniumPrisonScene");
        stage.run(0.3f);
        press("milleniumprison.attack");
        tapAndWait({452, row}, 7);
        EXPECT_TRUE(G::s_isInKnight) << row;
    }
}
TEST_F(Prison, TheLeaderCanRemoveMembersFromTheTeam) {
    enterLobby();
    press("milleniumprison.create");
    stage.run(4.5f);
    for (size_t left : {4u, 3u}) {
        press("milleniumprison.kick");
        EXPECT_EQ(G::knightTeamPlayerVec.size(), left);
    }
    press("milleniumprison.invite");
    EXPECT_EQ(stage.lastSent<Packet_C2S_ChatMsg>().channel, 2);
    stage.sent.clear();
    press("milleniumprison.invite");
    EXPECT_FALSE(stage.hasSent<Packet_C2S_ChatMsg>());
    stage.run(3);
    EXPECT_EQ(G::knightTeamPlayerVec.size(), 4u);
}
TEST_F(Prison, TheSelectedMemberStaysSelectedWhenAnotherLeaves) {
    enterLobby();
    press("milleniumprison.create");
    stage.run(4.5f);
    auto& team = G::knightTeamPlayerVec;
    ASSERT_GT(team.size(), 3u);
    tapAndWait({655, 408 - 2 * 42}, 0.1f);
    const std::string marked = team[2].name.str();
    team.erase(team.begin() + 1);
    G::s2c_msg[S_2_C_KNIGHT_TOWER_PLAYER_INFO] = true;
    stage.run(0.6f);
    press("milleniumprison.kick");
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
    tapAndWait({275, 175}, 0.1f);
    expect({"Gate keeper     Lv30      500/800", "Attack again for 5 gold?"});
}
TEST_F(Prison, TappingAnInvitationInTheChatJoinsTheTeam) {
    followInvitation("2,s1,801");
    const auto joined = stage.lastSent<Packet_C2S_KnightTowerTeamJion>();
    EXPECT_EQ(joined.bossId, 2u);
    EXPECT_EQ(joined.teamId, 801u);
    EXPECT_EQ(joined.serverId.str(), "s1");
    EXPECT_TRUE(says("milleniumprison.leaveteam"));
    EXPECT_FALSE(G::m_chatAutoJoinTeam);
    stage.run(5.5f);
    expect({"Twin blades     Lv50      1500/1500"});
}
TEST_F(Prison, AnInvitedPlayerReachesTheBossEvenIfHisLevelIsTooLow) {
    G::buildings[0]->level = 60;
    followInvitation("2,s1,801");
    stage.run(5.5f);
    expect({"Twin blades     Lv50      1500/1500"});
}
TEST_F(Prison, AnInvitationToADissolvedTeamOpensTheLobbyOnlyIfOtherTeamsExist) {
    for (const bool hasOthers : {true, false}) {
        if (!hasOthers)
            stage.server(
                "on(C_2_S_KNIGHT_TOWER_TEAM_NUM_INFO, function() "
                "send(S_2_C_KNIGHT_TOWER_TEAM_INFO, u32(0)) end)");
        followInvitation("2,s1,77");
        EXPECT_TRUE(says("lk.campass.text6"));
        EXPECT_EQ(says("milleniumprison.create"), hasOthers);
        EXPECT_EQ(says("milleniumprison.attack"), !hasOthers);
        // If the player stays on the page of the bosses, the game requests the state of the boss that the invitation
        // names.
        EXPECT_EQ(stage.lastSent<Packet_C2S_KnightTowerTeamNum>().bossId, hasOthers ? 1u : 2u);
        EXPECT_FALSE(stage.hasSent<Packet_C2S_KnightTowerTeamJion>());
        EXPECT_FALSE(G::m_chatAutoJoinTeam);
    }
}
TEST_F(Prison, ATeamIsListedOnceEvenIfTheServerSendsItAgain) {
    enterLobby();
    const size_t teams = G::knightTowerTeamVec.size();
    ASSERT_GT(teams, 0u);
    send(Packet_C2S_KnightTowerTeamNumInfo{1});
    stage.settle();
    EXPECT_EQ(G::knightTowerTeamVec.size(), teams);
}
TEST_F(Prison, ThePlayersTeamIsShownEvenIfItLoadsRightAfterTheListOfTeams) {
    stage.server(
        "on(C_2_S_KNIGHT_TOWER_TEAM_NUM_INFO, function() send(S_2_C_KNIGHT_TOWER_TEAM_INFO, u32(0))"
        " send(S_2_C_KNIGHT_TOWER_PLAYER_INFO, text(30, 's1'), u64(5), u32(1), text(36, 'Bo'), u32(99), text(30, "
        "'s9')) end)");
    enterLobby();
    expect({"Bo  Lv99"});
}
TEST_F(Prison, TappingAnEarlierAttackInTheListPlaysTheReplayOfThatAttack) {
    const auto hits = [this](const std::string& name, const std::string& server, int total, int report) {
        stage.server("send(S_2_C_KNIGHT_TOWER_PLAYER_ATTACK, u32(0), text(36, '" + name +
                     "'), text(30, 's1'), text(30, '" + server + "'), u32(" + to_str(total) + "), u64(" +
                     to_str(report) + "))");
        stage.run(0.3f);
    };
    enterFight();
    stage.server(
        "send(S_2_C_PEER_STATE, u8(1), text(30, 's2'), text(48, 'South'), text(60, '10.0.0.2'))"
        " send(S_2_C_KNIGHT_TOWER_TEAM_RECONNECT_NOTICE, text(36, 'Bo'), text(30, 's2'))");
    hits("Bo", "s2", 10, 7);
    hits("Li", "s3", 30, 8);
    expect({"[ South ]Bo"});
    EXPECT_EQ(watch("Bo hits Gate keeper for 10. View"), "http://10.0.0.2:5280/BattleReport/000000/0000000000007.dat");
    hits("Wu", "s2", 60, 9);
    hits("Ma", "s2", 100, 0);
    stopWatching();
    expect({"Wu hits Gate keeper for 30. View", "Gate keeper     Lv30      700/800"});
    tap("Ma hits Gate keeper for 40. View");
    expect({"CCKnightTowersFightLayer"});
    EXPECT_EQ(watch("Li hits Gate keeper for 20. View"),
              "http://" + MyThread::REPORT_IP + ":5280/BattleReport/000000/0000000000008.dat");
}

TEST_F(Prison, ANewFightBeginsWithAFreeAttack) {
    G::knightTowerReconnectInfo.attacksDone = 3;  // as after an earlier fight
    stage.server(
        "local now = send send = function(id, ...) local all = {...} if id ~= S_2_C_KNIGHT_TOWER_TEAM_RECONNECT then "
        "return now(id, ...) end"
        " after(1, function() now(id, unpack(all)) end) end");
    enterFight();
    stage.run(1.5f);
    tapAndWait({275, 175}, 0.1f);
    EXPECT_FALSE(stage.shows("Attack again for 5 gold?"));
    EXPECT_TRUE(stage.hasSent<Packet_C2S_KnightTowerTeamPlayerMove>());
}
TEST_F(Prison, TheAttackButtonSelectsTheShownBossEvenIfTheNextOneFailsToLoad) {
    open("CCMilleniumPrisonScene");
    stage.run(0.3f);
    stage.server("on(C_2_S_KNIGHT_TOWER_TEAM_NUM, function() end)");
    stage.tap({635, 270});
    stage.run(31);
    expect({"Gate keeper Lv30"});
    press("milleniumprison.attack");
    EXPECT_EQ(stage.lastSent<Packet_C2S_KnightTowerTeamNumInfo>().bossId, 1u);
}

TEST_F(Prison, APlayerWhoLeavesThePrisonAlsoLeavesHisTeam) {
    stage.server("on(C_2_S_KNIGHT_TOWER_TEAM_NUM_INFO, function() end)");
    followInvitation("1,s1,801");
    stage.run(31);
    stage.server(
        "on(C_2_S_KNIGHT_TOWER_TEAM_LEAVE, function() end) "
        "send(S_2_C_KNIGHT_TOWER_PLAYER_INFO, text(30, 's1'), u64(5), u32(1), text(36, 'Bo'), u32(9), text(30, 's9'))");
    stage.run(0.2f);
    press("milleniumprison.exit");
    stage.run(1.5f);
    stage.server(
        "on(C_2_S_KNIGHT_TOWER_TEAM_NUM_INFO, function() "
        "send(S_2_C_KNIGHT_TOWER_TEAM_INFO, u32(0)) end)");
    enterLobby();
    EXPECT_TRUE(says("milleniumprison.create"));
    EXPECT_FALSE(stage.hasSent<Packet_C2S_KnightTowerTeamJion>());
}

TEST_F(Prison, TheFirstBossIsSelectedWhenAnotherCharacterLogsIn) {
    CCMilleniumPrisonLayer::preBossIdent = 2;
    Until::reached(AnotherRole);
    EXPECT_EQ(CCMilleniumPrisonLayer::preBossIdent, 1);
}

TEST_F(Prison, ADoubleTapOnTheRemoveButtonRemovesOnlyOneMember) {
    enterLobby();
    press("milleniumprison.create");
    stage.run(4.5f);
    stage.moveServer(1);
    stage.sent.clear();
    stage.tap(game_str("milleniumprison.kick").c_str());
    G::s2c_msg[S_2_C_KNIGHT_TOWER_TEAM_INFO] = true;
    stage.run(0.4f);
    stage.tap(game_str("milleniumprison.kick").c_str());
    stage.run(3);
    EXPECT_EQ(G::knightTeamPlayerVec.size(), 4u);
}

struct TowerFloors : TowerTest {
    void enterFloor(const std::string& before) {
        open("CCTowerFightDialog", before);
        tap("Enter");
        tap("OK");
        stage.run(0.3f);
    }
};

TEST_F(TowerFloors, AFloorIsFinishedAfterItsLastGuardIsBeaten) {
    enterFloor("player.tower.layer = 2");
    stage.tap({300, 40});
    tapAndWait({215, 75}, 6);
    EXPECT_EQ(stage.lastSent<Packet_C2S_AttackTrialsTowerNpc>().floor, 3u);
    expect({"CTowerFinishedDialog", "slt_boss_sw.png", "Fight [Guard 2] won. View"});
    EXPECT_FALSE(stage.hasSent<Packet_C2S_LeaveTrialsTower>());
    press("tower.enter.notice16");
    EXPECT_TRUE(stage.hasSent<Packet_C2S_LeaveTrialsTower>());
}
TEST_F(TowerFloors, PassingAFloorBringsSilverAndUnlocksTheNextFloor) {
    const uint32_t silver = G::charInfo.silver;
    enterFloor("player.tower.layer = 2 player.towerOrders = 7 sendCharacter()");
    tapAndWait({215, 75}, 3);
    tapAndWait({270, 111}, 3);
    press("tower.enter.notice16");
    stage.run(0.3f);
    EXPECT_EQ(std::pair(G::charInfo.towerOrders, G::charInfo.silver), std::pair(4u, silver + 300));
    expect({"Floor 4"});
    tap("Enter");
    tap("OK");
    EXPECT_EQ(stage.lastSent<Packet_C2S_EnterTrialsTower>().floor, 4u);
}
TEST_F(TowerFloors, ReenteringAFloorIsFreeIfTheConnectionBrokeBeforeAVictory) {
    enterFloor("player.towerOrders = 9");
    stage.restartServer();
    enter("veteran");
    enterFloor("");
    EXPECT_EQ(stage.atServer("player.towerOrders"), "6");
    tapAndWait({215, 75}, 3);
    stage.restartServer();
    enter("veteran");
    enterFloor("");
    EXPECT_EQ(stage.atServer("player.towerOrders"), "3");
}
TEST_F(TowerFloors, TheNextFloorIsUnlockedEvenIfThePlayerLeavesDuringTheLastFight) {
    enterFloor("player.tower.layer = 2");
    tapAndWait({215, 75}, 3);
    tapAndWait({270, 111}, 1.4f);
    tap({670, 40});
    tap("OK");
    stage.run(0.5f);
    expect({"Floor 4"});
}
TEST_F(TowerFloors, TheNextFloorIsUnlockedEvenIfTheLastResultArrivesAfterThePlayerLeft) {
    enterFloor("player.tower.layer = 2");
    tapAndWait({215, 75}, 3);
    stage.moveServer(1);
    stage.tap({270, 111});
    stage.run(0.6f);
    stage.tap({670, 40});
    stage.run(0.6f);
    stage.tap("OK");
    stage.run(0.2f);
    expect({"Floor 3"});
    EXPECT_FALSE(stage.shows("Floor 4"));
    stage.settle();
    expect({"Floor 4"});
}
TEST_F(TowerFloors, AGuardWhoWonCanBeFoughtAgain) {
    enterFloor("player.tower.layer = 240 player.gold = 5");
    tapAndWait({215, 75}, 2);
    press("tower.enter.notice27");
    stage.sent.clear();
    tapAndWait({150, 270}, 0.1f);
    EXPECT_TRUE(says("tower.enter.notice8"));
    tapAndWait({150, 270}, 0.1f);
    EXPECT_TRUE(says("tower.enter.notice9"));
    tapAndWait({215, 75}, 2);
    EXPECT_EQ(stage.lastSent<Packet_C2S_AttackTrialsTowerNpc>().npcIdent, 1u);
}
TEST_F(TowerFloors, WatchingAReplayDoesNotMakeThePlayerLeaveTheFloor) {
    enterFloor("player.tower.layer = 2");
    tapAndWait({215, 75}, 3);
    MyThread::REPORT_SEA_IP = "10.0.0.2";
    EXPECT_TRUE(watch("Fight [Guard 1] won. View").starts_with("http://" + MyThread::REPORT_IP + ":5280/"));
    stopWatching();
    EXPECT_FALSE(stage.hasSent<Packet_C2S_LeaveTrialsTower>());
    tapAndWait({270, 111}, 3);
    expect({"slt_boss_sw.png"});
}
TEST_F(TowerFloors, ThePlayerCanLeaveTheFloorAfterAReplayThatStartedByItself) {
    enterFloor("player.tower.layer = 240");
    stage.tap({450, 40});
    tapAndWait({215, 75}, 3);
    ASSERT_TRUE(dynamic_cast<CCPersonerBattleScene*>(stage.scene()));
    stopWatching();
    EXPECT_FALSE(stage.hasSent<Packet_C2S_LeaveTrialsTower>());
    press("tower.enter.notice16");
    EXPECT_TRUE(stage.hasSent<Packet_C2S_LeaveTrialsTower>());
}
TEST_F(TowerFloors, ARefusedFightHasNoReplay) {
    enterFloor(
        "player.tower.layer = 2 on(C_2_S_ATTACK_TRIALS_TOWER_NPC, function() "
        "send(S_2_C_ATTACK_TRIALS_TOWER_NPC, u8(1), u32(0), u64(0), u32(0):rep(4)) end)");
    stage.tap({450, 40});
    tapAndWait({215, 75}, 3);
    expect({"CTowerFinishedDialog"});
}
TEST_F(TowerFloors, TheResultOfAFloorAppearsAboveTheOpenChat) {
    enterFloor("player.tower.layer = 2");
    stage.tap({300, 40});
    tapAndWait({215, 75}, 1);
    tap({750, 40});
    stage.run(6);
    const auto* chat = Screen::find("CCChatDialog").node;
    const auto* end = Screen::find("CTowerFinishedDialog").node;
    ASSERT_TRUE(chat && end);
    EXPECT_EQ(chat->getParent(), end->getParent());
    EXPECT_GT(end->getZOrder(), chat->getZOrder());
    press("tower.enter.notice16");
    EXPECT_TRUE(stage.hasSent<Packet_C2S_LeaveTrialsTower>());
}
TEST_F(TowerFloors, APlayerWhoWatchesABattleFromTheChatStaysOnTheFloor) {
    enterFloor("player.tower.layer = 2");
    tapAndWait({215, 75}, 3);
    ReportLink("12ab34567890123").play(ReportLink::Battle);
    stage.run(0.5f);
    stopWatching();
    tapAndWait({270, 111}, 3);
    expect({"slt_boss_sw.png"});
    press("tower.enter.notice16");
    EXPECT_TRUE(stage.hasSent<Packet_C2S_LeaveTrialsTower>());
}
TEST_F(TowerFloors, AttackingAGuardTwiceBeforeTheReplyDoesNotShowADefeat) {
    enterFloor("player.tower.layer = 2");
    tapAndWait({215, 75}, 3);
    stage.moveServer(40);
    stage.tap({270, 111});
    stage.run(32);
    stage.tap({270, 111});
    stage.run(11);
    expect({"slt_boss_sw.png"});
    stage.run(33);
    EXPECT_FALSE(stage.shows("Fight [Guard 2] lost. View"));
}
TEST_F(TowerFloors, TheReopenedListOfFloorsShowsTheSameFloorsAsBefore) {
    open("CCTowerFightDialog", "player.tower.layer = 120");
    dragVia({90, 350}, {90, 300}, {90, -550});
    stage.run(3);
    const CCPoint before = stage.placeOf("Floor 100");
    tap("c52_1.png");
    open("CCTowerFightDialog");
    EXPECT_EQ(stage.placeOf("Floor 100").y, before.y);
}
TEST_F(TowerFloors, TheScrollPositionOfTheFloorsIsForgottenWhenAnotherCharacterLogsIn) {
    open("CCTowerFightDialog", "player.tower.layer = 120");
    G::curTowerPoint = {0, -1000};
    stage.moveServer(1);
    Openable::open("CCTowerFightDialog");
    stage.run(0.3f);
    stage.tap("c52_1.png");
    stage.run(0.3f);
    EXPECT_EQ(G::curTowerPoint.y, -1000);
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
    tap("Shake");
    stage.run(3.5f);
    expect({"Free shakes: 0/3", "The rider brings you Food*1200"});
    stage.server("player.gold = 0");
    tap("Shake");
    tap("OK");
    EXPECT_TRUE(says("rider.label.goldNotEnough"));
    stage.server("player.gold = 100");
    tap("Shake");
    tap("OK");
    EXPECT_EQ(G::charInfo.gold, 90u);
}
TEST_F(RiderSlotMachine, TheCountdownToTheEventsEndContinuesWhileTheGameIsInTheBackground) {
    openRider("player.shakes = 0");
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
    stage.run(31);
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
    stage.run(32);
    expect({"Auto"});
    EXPECT_FALSE(G::s_isAutoRider);
}
TEST_F(RiderSlotMachine, AutomaticShakingReachesTheChosenNumberEvenIfTheDialogIsClosed) {
    openRider("player.gold = 44");
    tap("Auto");
    press("seatrade.max");
    expect({"5 shakes cost 25 gold"});
    stage.server("player.gold = 1000");
    tap("OK");
    stage.run(4);
    tap("c52_1.png");
    addToScene(make<AutoRuns>());
    stage.run(2);
    EXPECT_EQ(G::charInfo.gold, 975u);
}

}  // namespace
