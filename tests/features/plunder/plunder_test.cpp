
#include "state/plunder.h"

#include "engine/Screen.h"
#include "features/plunder/CCCrossPlunderBattlefieldDialog.h"
#include "net/messages/character.h"
#include "net/messages/events.h"
#include "net/messages/nation.h"
#include "net/messages/server.h"
#include "start/Crowding.h"
#include "state/battles.h"
#include "state/GlobelValue.h"
#include "support/PlayerTest.h"

namespace {

using namespace Protocol;
namespace G = GlobelValue;
using Skill = Packet_C2S_CrossServerPlunderWarReleaseSkill;

struct Plunder : VeteranTest {
    void press(CCPoint at) {
        stage.tap(at);
        stage.run(0.25f);
    }
    long shown(const std::string& text) { return std::ranges::count(stage.texts(), text); }
    template <class Message>
    long sent() {
        return std::ranges::count_if(stage.sent, [](const Rorize::Buffer& message) {
            return message.data.starts_with(std::string_view(reinterpret_cast<const char*>(&Message::cmdId), 4));
        });
    }
    static CCPoint placeOf(const char* name) { return Screen::findText(name).node->getParent()->getPosition(); }
    Plunder() { stage.server("math.randomseed(1)"); }
};

struct CrossServerPlunder : Plunder {
    static constexpr char Won[] = "d950_1.png", Lost[] = "d950_2.png", DecimalPoint[] = "d871_11.png";
    static constexpr CCPoint SmallRaise{405, 200}, FullRaise{520, 200};  // these buttons raise the player's reward
    // Opens a battlefield on which only the test's own messages arrive. The player and Sun Xiu fight for side 1, Qian
    // Bo and Li Wan for side 2. The armies in `moving` are already on their way.
    void openQuietField(const std::string& moving = "", int seconds = 500) {
        open("CCCrossPlunderDialog", R"(
            veteran, qianBo, sunXiu, liWan, Robot = 0, 1, 2, 3, 1
            function who(id) return id == 0 and u64(player.id) .. text(48, "s1") or u64(id) .. text(48, "s2") end
            function side(id) return u8(id % 2 + 1) end
            -- `slot` is the place on the lane, and `stun` the number of seconds for which the army still stands there.
            function walker(id, lane, slot, stun) return u8(slot) .. side(id) .. u8(0) .. u8(lane) .. u8(stun or 0) .. u32(0) .. who(id) end
            function joins(id, lane, robot) send(S_2_C_CROSS_SERVER_PLUNDER_WAR_NEW_JOIN_PLAYER, u8(robot or 0), side(id), u8(lane), who(id)) end
            function beats(winner, loser, lane, id) send(S_2_C_CROSS_SERVER_PLUNDER_WAR_BATTLE_RES, u8(0), u16(1), side(winner), u8(lane),
                u64(id or 5), who(winner), who(loser)) end
            function ends(id, lane) send(S_2_C_CROSS_SERVER_PLUNDER_WAR_REACH_END_PLAYERS, u16(1), u8(lane), side(id), u8(0), who(id)) end
            function own(army) send(S_2_C_CROSS_SERVER_PLUNDER_WAR_SYN_CREDIT, u32(0):rep(6), u32(now() + (army.rest or 0)), u32(army.fury)) end
            function lists(walkers)
                local LastPiece, battle = 255, 77
                send(S_2_C_CROSS_SERVER_PLUNDER_WAR_SEND_ALL_PLAYER, u8(LastPiece), u32(battle), rows(u16, { me(), unpack(lords, 1, 49) }, function(lord, i)
                    return side(i - 1), u16(0), u64(lord.id), u16(0), text(36, lord.name), text(48, i == 1 and "s1" or "s2")
                end))
                send(S_2_C_CROSS_SERVER_PLUNDER_WAR_SEND_WAIT_LIST, u8(LastPiece), u16(0))
                send(S_2_C_CROSS_SERVER_PLUNDER_WAR_SEND_MOVE_LIST, u8(LastPiece), rows(u16, walkers, function(row) return row end))
            end
            on(C_2_S_CROSS_SERVER_PLUNDER_WAR_LOAD_STATUS, function() send(S_2_C_CROSS_SERVER_PLUNDER_WAR_STATUS, u8(0), u64(0)) end)
            on(C_2_S_CROSS_SERVER_PLUNDER_WAR_JOIN_BATTLE, function() send(S_2_C_CROSS_SERVER_PLUNDER_WAR_JOIN_BATTLE, u8(1)) end)
            on(C_2_S_CROSS_SERVER_PLUNDER_WAR_RELEASE_SKILL, function(message)
                send(S_2_C_CROSS_SERVER_PLUNDER_WAR_RELEASE_SKILL, u8(1), u32(message:u32()), u16(0), u32(7))
            end)
            on(C_2_S_CROSS_SERVER_PLUNDER_WAR_GET_SERVER_TIMER, function()
                send(S_2_C_CROSS_SERVER_PLUNDER_WAR_GET_SERVER_TIMER, u32(now()), u32(now() + )" +
                                         to_str(seconds) + R"()) end)
            on(C_2_S_CROSS_SERVER_PLUNDER_WAR_RE_ENTER, function()
                lists { )" + moving + R"( }
            end))");
        stage.run(0.4f);
    }
    // An army of `who` takes something from a resource point of the other side.
    static std::string plunders(const PlunderWarPlunderRes& plunder, uint8_t piece = LastPlunderPiece) {
        return sends(S_2_C_CROSS_SERVER_PLUNDER_WAR_PUNDER_RES,
                     Packet_S2C_CrossServerPlunderWarPlunderRes{.piece = piece, .rows = {plunder}});
    }
    static std::string sendsResult(const Packet_S2C_CrossServerPlunderWarFightResult& result) {
        return sends(S_2_C_CROSS_SERVER_PLUNDER_WAR_FIGHT_RESULT, result);
    }
    const PlunderWarId qianBo{1, "s2"}, sunXiu{2, "s2"};
    static constexpr CCPoint OwnCircle{275, 160}, EnemyCircle{600, 350}, Ram{650, 55}, Cry{710, 55}, Wind{770, 55};
};

TEST_F(CrossServerPlunder, ThePlayerCanSendHisArmyEvenIfHisServerIsGivenByNameNotById) {
    stage.server(sends(S_2_C_PEER_LOCAL_SERVERID, Packet_S2C_PeerLocalServerId{.serverId = "1", .serverName = "s1"}));
    openQuietField();
    press(OwnCircle);
    arrives("joins(veteran, 1)");
    press(OwnCircle);
    EXPECT_EQ(sent<Packet_C2S_CrossServerPlunderWarJoinBattle>(), 1);
}

TEST_F(CrossServerPlunder, ASignedUpPlayerFightsAndEarnsAReward) {
    G::s_crossServerPlunderWarFightResult = {};
    open("CCCrossPlunderDialog");
    stage.run(0.3f);
    expect({"Signed up: 15", "Signed up: 22"});
    EXPECT_EQ(crowdedTexts(), "");
    tap("Week");
    expect({"Qian Bo", "900"});
    EXPECT_EQ(crowdedTexts(), "");
    tap("Week");
    tap("Rules");
    EXPECT_EQ(crowdedTexts(), "");
    tap(ClosePanel);
    tap("Sign up");
    stage.run(0.3f);
    EXPECT_EQ(stage.lastSent<Packet_C2S_CrossServerPlunderWarApplyBattle>().battleType, 2);
    expect({"Signed up: 16"});
    tap("Last result");
    expect({"There is no report yet."});
    EXPECT_FALSE(stage.shows("CCCrossPlunderResultDialog"));
    stage.run(11);
    tap("OK");
    stage.run(0.5f);

    // Only Qian Bo is on the way.
    const Packet_S2C_CrossServerPlunderWarNewJoinPlayer qianBoJoins{.side = 2, .channel = 2, .who = {1, "s1"}};
    arrives(R"(local war = player.crossRaid.war
        war.queue, war.figures = {}, { { who = 2, side = 2, lane = 2, robot = 0, at = 9, heldUntil = 0 } }
        for i = 2, 16 do war.lords[i].restsUntil = now() + 30 end )" +
            sends(S_2_C_CROSS_SERVER_PLUNDER_WAR_NEW_JOIN_PLAYER, qianBoJoins));
    press(OwnCircle);
    press(Cry);
    expect({"30/100"});
    stage.run(34);
    expect({"veteran beat Qian Bo", "Rebel food 95/100", "Your points 35"});
    stage.run(25);
    tap("Ranks");
    stage.run(0.3f);
    expect({"1/2", "veteran", "35"});
    EXPECT_EQ(crowdedTexts(), "");
    tap(NextPage);
    expect({"2/2", "16"});
    tap(CloseDialog);

    const auto souls = G::charInfo.souls, gold = G::charInfo.gold;
    arrives("player.crossRaid.war.stores = { 90, 10 } player.crossRaid.nextAt = now()");
    stage.run(1.5f);
    expect({Won, "Han", "270"});  // twice the player's 35 points, and 200 for the victory
    EXPECT_EQ(stage.atServer("player.mails[1].text"), "Your side has won the raid across the servers. You have lost " +
                                                          stage.atServer("player.crossRaid.war.fallen") +
                                                          " soldiers. You have earned a score of 270 and 22 souls.");
    tap(SmallRaise);  // raises the reward by half for 20 gold
    tap("OK");
    expect({"405", DecimalPoint});
    EXPECT_EQ(crowdedTexts(), "");
    EXPECT_EQ(G::charInfo.gold, gold - 20);
    EXPECT_EQ(G::charInfo.souls, souls + 33);
    tap("Done");
    for (const char* dialog : {"CCCrossPlunderDialog", "CCCrossPlunderBattlefieldDialog", "CCCrossPlunderHistoryDialog",
                               "CCCrossPlunderInformationDialog"})
        EXPECT_FALSE(stage.shows(dialog)) << dialog;
    EXPECT_FALSE(SpriteFrameCache::shared().find("KFLD_01.png"));  // the ground has left the memory
}

TEST_F(CrossServerPlunder, TheSignUpDialogClosesIfTheServerDoesNotReply) {
    // A refusal leaves the dialog open.
    const Packet_S2C_CrossServerPlunderWarApplyRes refused{.unknown2 = 1, .result = 0, .unknown4 = 1};
    open("CCCrossPlunderDialog",
         on(C_2_S_CROSS_SERVER_PLUNDER_WAR_APPLY_BATTLE, sends(S_2_C_CROSS_SERVER_PLUNDER_WAR_APPLY_RES, refused)));
    stage.run(0.3f);
    tap("Sign up");
    expect({"Sign up", "Signed up: 15"});
    tap("Back");
    // From now on, the server sends nothing about this war.
    open("CCCrossPlunderDialog",
         "unanswered({ C_2_S_CROSS_SERVER_PLUNDER_WAR_LOAD_STATUS, C_2_S_CROSS_SERVER_PLUNDER_WAR_LOAD_CHALLENGE_NUM, "
         "C_2_S_CROSS_SERVER_PLUNDER_WAR_GET_SERVER_TIMER }) player.watches.crossLobby = nil");
    expect({"CCProgress"});
    stage.run(1);
    EXPECT_FALSE(stage.shows("CCCrossPlunderBattlefieldDialog"));
    stage.run(10);
    EXPECT_FALSE(stage.shows("CCCrossPlunderDialog") || stage.shows("CCProgress"));
    open("CCCrossPlunderBattlefieldDialog");
    stage.run(10);
    tap("Leave");
    EXPECT_FALSE(stage.shows("CCCrossPlunderBattlefieldDialog"));
}

TEST_F(CrossServerPlunder, ASkillCannotBeUsedWithoutEnoughFury) {
    openQuietField();
    press(Ram);
    expect({"You lack the fury."});
    arrives("own { fury = 100, rest = 30 }");
    press(Cry);
    press(EnemyCircle);
    press(OwnCircle);
    expect({"This works once in each march.", "Your army still rests."});
    stage.touchDown(Wind);
    stage.run(0.8f);
    arrives("own { fury = 99, rest = 30 }");
    expect({"Second wind (10 fury): Ends your rest at once."});
    stage.touchUp(Wind);
    EXPECT_EQ(sent<Skill>() + sent<Packet_C2S_CrossServerPlunderWarJoinBattle>(), 0);

    // Returns the number of the skill, the lane of the player's army, and the lane that he has chosen. 255 is no lane.
    const auto released = [&] {
        const auto skill = stage.lastSent<Skill>();
        return std::array<int, 3>{int(skill.skillId), skill.channel, skill.targetChannel};
    };
    press(Ram);
    press(OwnCircle);
    EXPECT_EQ(released(), (std::array{1, 255, 2}));
    press(Wind);
    EXPECT_EQ(released(), (std::array{3, 255, 255}));
    expect({"7/100", "over"});  // the fury that is left, and the army's rest

    press(OwnCircle);
    arrives("send(S_2_C_CROSS_SERVER_PLUNDER_WAR_JOIN_BATTLE, u8(0))");
    press({340, 120});  // the circle of another lane
    arrives("joins(veteran, 3) joins(qianBo, 0) own { fury = 100 }");
    press(OwnCircle);
    expect({"You are on your way already."});
    EXPECT_EQ(sent<Packet_C2S_CrossServerPlunderWarJoinBattle>(), 2);
    press(Cry);
    EXPECT_EQ(released(), (std::array{2, 3, 255}));
    press(Cry);
    EXPECT_EQ(sent<Skill>(), 3);
}

// The first tap chooses where the robot begins. The second must not send the player's own army after it.
TEST_F(CrossServerPlunder, ADoubleTapWhilePlacingTheRobotDoesNotSendTheArmyToo) {
    openQuietField();
    arrives("own { fury = 100 }");
    stage.tap(Ram);
    press(Ram);
    stage.tap(OwnCircle);
    press(OwnCircle);
    EXPECT_EQ(sent<Skill>(), 1);
    EXPECT_EQ(sent<Packet_C2S_CrossServerPlunderWarJoinBattle>(), 0);
    stage.run(1);
    press(OwnCircle);
    EXPECT_EQ(sent<Packet_C2S_CrossServerPlunderWarJoinBattle>(), 1);
}

TEST_F(CrossServerPlunder, TheArmyCanMarchAgainAfterALostReplyOrADefeat) {
    openQuietField();
    stage.server("unanswered(C_2_S_CROSS_SERVER_PLUNDER_WAR_JOIN_BATTLE)");
    press(OwnCircle);
    stage.run(Timeout);
    stage.server(
        on(C_2_S_CROSS_SERVER_PLUNDER_WAR_JOIN_BATTLE, "send(S_2_C_CROSS_SERVER_PLUNDER_WAR_JOIN_BATTLE, u8(1))"));
    press(OwnCircle);
    EXPECT_EQ(sent<Packet_C2S_CrossServerPlunderWarJoinBattle>(), 2) << "the first was never answered";
    // The player's army loses against an army that this field doesn't show.
    arrives("joins(veteran, 2)");
    stage.run(3);
    arrives("beats(qianBo, veteran, 2)");
    stage.run(25);
    expect({"Qian Bo beat veteran"});
    press(OwnCircle);
    EXPECT_EQ(sent<Packet_C2S_CrossServerPlunderWarJoinBattle>(), 3);
}

TEST_F(CrossServerPlunder, ABattleCryUsedBeforeTheMarchStillAffectsTheArmy) {
    openQuietField();
    arrives("own { fury = 100 }");
    press(OwnCircle);
    arrives("joins(veteran, 2)");
    press(Cry);
    EXPECT_EQ(sent<Skill>(), 1);
    stage.run(3);
    const auto isGlow = [](const Screen::Item& item) { return item.node->pictureName().starts_with("LD_FTXD_"); };
    EXPECT_TRUE(std::ranges::any_of(Screen::items(), isGlow));
}

TEST_F(CrossServerPlunder, TheArmyCanMarchAgainAfterThePlayerLeavesAndReturns) {
    openQuietField("walker(veteran, 1, 4)");
    tap("Leave");
    stage.run(0.5f);
    open("CCCrossPlunderDialog", "on(C_2_S_CROSS_SERVER_PLUNDER_WAR_RE_ENTER, function() end)");
    stage.run(2);
    press(OwnCircle);
    EXPECT_EQ(sent<Packet_C2S_CrossServerPlunderWarJoinBattle>(), 1);
}

TEST_F(CrossServerPlunder, TheArmiesAppearEvenIfTheListOfThemArrivesLate) {
    openQuietField("walker(liWan, 1, 4)");
    tap("Leave");
    stage.run(0.5f);
    G::s_crossServerPlunderWarSendAllPlayer = {};
    open("CCCrossPlunderDialog", "on(C_2_S_CROSS_SERVER_PLUNDER_WAR_RE_ENTER, function() end)");
    stage.run(0.4f);
    const PlunderWarBattleHistory fight{.order = 1, .winner = sunXiu, .loser = qianBo, .battleId = 9};
    arrives(sends(S_2_C_CROSS_SERVER_PLUNDER_WAR_LOAD_WAR_HISTORY,
                  Packet_S2C_CrossServerPlunderWarLoadWarHistory{.battles = {fight}}));
    stage.run(0.3f);
    Packet_S2C_CrossServerPlunderWarResState stores;
    for (auto& [sides] : stores.points) sides = {{{.state = 1}, {.state = 1}}};  // all stores are full
    arrives("lists { walker(sunXiu, 2, 4) } " + sends(S_2_C_CROSS_SERVER_PLUNDER_WAR_RES_STATE, stores));
    stage.run(0.5f);
    expect({"Sun Xiu", "Sun Xiu beat Qian Bo"});
    EXPECT_EQ(shown("Replay"), 1);
    const auto isFullStore = [](const Screen::Item& item) { return item.node->pictureName().starts_with("QT141_"); };
    EXPECT_EQ(std::ranges::count_if(Screen::items(), isFullStore), 10);
    EXPECT_FALSE(stage.shows("Li Wan"));
}

TEST_F(CrossServerPlunder, TheInvitationToTheWarClosesWhenTheBattlefieldOpens) {
    open("CCCrossPlunderDialog");
    stage.run(0.3f);
    arrives("send(S_2_C_CROSS_SERVER_PLUNDER_WAR_BATTLE_START)");
    stage.run(0.5f);
    arrives("send(S_2_C_CROSS_SERVER_PLUNDER_WAR_BATTLE_START)");
    stage.run(0.5f);
    EXPECT_EQ(shown("OK"), 1);
    const Packet_S2C_CrossServerPlunderWarStatus fighting{.status = fighting.Fighting};
    arrives(sends(S_2_C_CROSS_SERVER_PLUNDER_WAR_STATUS, fighting));
    stage.run(0.5f);
    EXPECT_TRUE(stage.shows("CCCrossPlunderBattlefieldDialog"));
    EXPECT_FALSE(stage.shows("OK"));
}

TEST_F(CrossServerPlunder, APlayerWhoDeclinesTheWarIsNotInvitedAgain) {
    open("CCMainCtiyScene");
    stage.run(2);
    open("CCCrossPlunderDialog");
    stage.run(0.3f);
    arrives("send(S_2_C_CROSS_SERVER_PLUNDER_WAR_BATTLE_START)");
    stage.run(0.5f);
    tap("Cancel");
    stage.run(1);
    EXPECT_FALSE(stage.shows("CCCrossPlunderDialog"));
    EXPECT_FALSE(stage.shows("CCOKDialog"));
}

TEST_F(CrossServerPlunder, TheCountdownToAWarDoesNotStayAtZeroIfThePlayerHasNotSignedUp) {
    open("CCCrossPlunderDialog", "player.crossRaid.nextAt = now() + 3");
    expect({"The war begins in 00:00:03"});
    stage.run(7);
    EXPECT_FALSE(stage.shows("The war begins in 00:00:00"));
}

TEST_F(CrossServerPlunder, APlayerWhoSignsUpAgainIsInvitedToTheNextWar) {
    open("CCMainCtiyScene");
    stage.run(2);
    for (int war = 1; war <= 2; ++war) {
        open("CCCrossPlunderDialog", "player.crossRaid.status, player.crossRaid.nextAt = 1, 0");
        stage.run(0.3f);
        tap("Sign up");
        tap("Back");
        stage.run(12);
        expect({"CCOKDialog"});
        tap("Cancel");
    }
}

TEST_F(CrossServerPlunder, AnInvitationAcceptedAfterTheWarDoesNotOpenTheBattlefield) {
    open("CCCrossPlunderDialog", "player.crossRaid.status = 2 player.crossRaid.nextAt = now() + 2");
    stage.run(4);
    expect({"CCOKDialog"});
    arrives("player.crossRaid.nextAt = now()");
    stage.run(2);
    tap("OK");
    stage.run(0.5f);
    expect({"CCCrossPlunderDialog", "Nobody can sign up now."});
    EXPECT_FALSE(stage.shows("CCCrossPlunderBattlefieldDialog"));
}

TEST_F(CrossServerPlunder, AfterAWarItsResultAppearsEvenIfAnOldResultWasOpenAtTheStart) {
    arrives(sendsResult({.alliance = 1,
                         .winSide = 2,
                         .credit = 11,
                         .integral = 4321,
                         .integralRank = 3,
                         .insignia = 13,
                         .insigniaRank = 4,
                         .soul = 5}));
    open("CCCrossPlunderDialog", "player.crossRaid.status = 2 player.crossRaid.nextAt = now() + 2");
    stage.run(0.3f);
    tap("Last result");
    expect({"4321"});
    stage.run(4);
    tap("OK");
    stage.run(1);
    arrives("player.crossRaid.nextAt = now()");
    stage.run(2);
    expect({"CCCrossPlunderResultDialog"});
    EXPECT_FALSE(stage.shows("4321"));
}

TEST_F(CrossServerPlunder, ARefusedSecondSignUpDoesNotCancelTheFirst) {
    open("CCCrossPlunderDialog", "on(C_2_S_CROSS_SERVER_PLUNDER_WAR_APPLY_BATTLE, function() end)");
    stage.run(0.3f);
    tap("Sign up");
    // The server accepts the first request (1) and refuses the second (0).
    arrives(
        "for result = 1, 0, -1 do "
        "send(S_2_C_CROSS_SERVER_PLUNDER_WAR_APPLY_RES, u32(0), u8(0), u8(result), u8(0)) end");
    stage.run(0.2f);
    expect({"Last result", "Signed up: 16"});
}

TEST_F(CrossServerPlunder, ArmiesFightOnTheirOwnLaneAndTheWinnerWalksOn) {
    // The last two armies are in places that don't exist.
    openQuietField(
        "walker(sunXiu, 2, 4, 3), walker(qianBo, 2, 5), walker(liWan, 1, 4), walker(5, 9, 4), walker(7, 0, 200)");
    stage.run(0.6f);
    EXPECT_FALSE(stage.shows("Sun Xiu") || stage.shows("Qian Bo"));  // no names are visible while they fight
    expect({"Li Wan"});
    stage.run(4);
    arrives("beats(sunXiu, qianBo, 2) beats(sunXiu, qianBo, 2)");
    stage.run(0.7f);
    EXPECT_EQ(shown("Sun Xiu beat Qian Bo"), 1);
    EXPECT_FALSE(stage.shows("Qian Bo"));
    const auto drawn = Screen::items();
    const auto firstOf = [&](const char* frames) {
        return std::ranges::find_if(drawn,
                                    [&](const auto& item) { return item.node->pictureName().starts_with(frames); });
    };
    EXPECT_TRUE(firstOf("LD_RED_2_4_") < firstOf("LD_CSZ_")) << "the fallen stay, and must not hide the circles";
    stage.run(9.5f);
    EXPECT_LT(placeOf("Sun Xiu").x, EnemyCircle.x - 1);
    stage.run(1.2f);
    EXPECT_EQ(placeOf("Sun Xiu"), EnemyCircle);  // the end of his lane
    arrives("ends(sunXiu, 2) ends(liWan, 1)");
    EXPECT_FALSE(stage.shows("Sun Xiu") || stage.shows("Li Wan"));
    tap("Replay");
    EXPECT_EQ(G::reportId, "0000000000005");
}

TEST_F(CrossServerPlunder, ARobotStopsAnEnemyForTenSeconds) {
    // New armies set out one by one, and only in the last 600 seconds of the war.
    openQuietField("walker(qianBo, 0, 1, 5)", 602);
    arrives("joins(veteran, 0, Robot) joins(liWan, 4)");
    stage.run(5);
    EXPECT_FALSE(stage.shows("Li Wan"));
    const CCPoint held = placeOf("Qian Bo");
    stage.run(7);
    EXPECT_EQ(placeOf("Qian Bo"), held);
    expect({"Li Wan"});
    stage.run(3.5f);
    EXPECT_LT(placeOf("Qian Bo").x, held.x);
}

TEST_F(CrossServerPlunder, APlunderedStorehouseShowsACountdownUntilItIsFullAgain) {
    openQuietField();
    const PlunderWarPlunderRes plunder{.noticeValue = 4, .side = 2, .point = 2, .who = qianBo};
    arrives(plunders(plunder, FirstPlunderPiece));
    EXPECT_FALSE(stage.shows("Qian Bo takes 4 from the Han"));
    arrives(plunders({.noticeValue = 6, .side = 1, .point = 9, .who = sunXiu}));  // this point doesn't exist
    expect({"Qian Bo takes 4 from the Han", "Sun Xiu takes 6 from the rebels"});
    stage.run(1);
    const auto counting = [&] {
        return std::ranges::count_if(stage.texts(), [](const std::string& text) { return text.starts_with("00:"); });
    };
    EXPECT_EQ(counting(), 1);
    const uint32_t plundered = 1 << plunder.point, unknown = 0b11100000;  // there are only five points
    const auto refill = [](uint32_t first, uint32_t second) {
        return sends(S_2_C_CROSS_SERVER_PLUNDER_WAR_RES_UPDATE,
                     Packet_S2C_CrossServerPlunderWarResUpdate{.masks = {first, second}});
    };
    arrives(refill(unknown, plundered));  // the point with the same number on the other side
    EXPECT_EQ(counting(), 1);
    arrives(refill(plundered, 0));
    EXPECT_EQ(counting(), 0);

    // The game goes to the background before it has handled this message.
    stage.moveServer(0);
    stage.server(plunders(plunder));
    Clock::advance(20);
    stage.run(1.1f);
    expect({"00:09"});  // the countdown began at 30 seconds
}

TEST_F(CrossServerPlunder, TheBattlefieldKeepsUpWithTwoHundredMessagesPerSecond) {
    stage.moveServer(0);
    std::string full;
    for (int id = 0; id < 50; ++id) full += "walker(" + to_str(id) + "," + to_str(id % 5) + "," + to_str(id / 5) + "),";
    openQuietField(full);
    stage.server(R"(n = 0 function burst()
        for i = 1, 4 do
            n = n + 1
            joins(n % 50, n % 5, n % 3 == 0 and Robot) beats(n % 50, (n + 7) % 50, n % 5, n) ends(n * 7 % 50, n % 5)
            send(S_2_C_CROSS_SERVER_PLUNDER_WAR_PUNDER_RES, u8(255), u16(1), u8(1), u8(n % 2 + 1), u8(n % 5), who(1)) own { fury = n }
        end end)");
    const auto flood = [&](int seconds) {
        for (int i = 0; i < 10 * seconds; ++i) {
            stage.server("burst()");
            stage.run(0.1f);
        }
        return Screen::items().size();
    };
    const size_t early = flood(10), late = flood(20);
    expect({"1200/100"});  // the fury that the last message contains
    // 4000 more messages must add fewer than 100 nodes to the screen.
    EXPECT_LT(late, early + 100);
    EXPECT_LE(CCCrossPlunderBattlefieldDialog::pThis->march().backlog(), 250u);
}

TEST_F(CrossServerPlunder, ALateRankingDoesNotAppearInAnotherTab) {
    open("CCCrossPlunderRankDialog", "unanswered(C_2_S_CROSS_SERVER_PLUNDER_WAR_LOAD_BATTLE_RANK)");
    expect({"0/0"});
    tap("By wins");
    EXPECT_EQ(stage.lastSent<Packet_C2S_CrossServerPlunderWarLoadBattleRank>().rankType, 1);
    const Packet_S2C_CrossServerPlunderWarLoadBattleRank byPoints{
        .piece = LastPlunderPiece, .rankType = 0, .rows = {{.value = 99, .who = {0, "old"}}}};
    arrives(sends(S_2_C_CROSS_SERVER_PLUNDER_WAR_LOAD_BATTLE_RANK, byPoints));
    stage.run(0.2f);
    EXPECT_FALSE(stage.shows("old"));
    const Packet_S2C_CrossServerPlunderWarLoadBattleRank byWins{.piece = LastPlunderPiece,
                                                                .rankType = 1,
                                                                .rows = {{.value = -1, .who = {0, "r4"}},
                                                                         {.value = 7, .who = {0, "r3"}},
                                                                         {.value = 9, .tieKey = 3, .who = {0, "r2"}},
                                                                         {.value = 9, .tieKey = 1, .who = {0, "r1"}}}};
    arrives(sends(S_2_C_CROSS_SERVER_PLUNDER_WAR_LOAD_BATTLE_RANK, byWins));
    stage.run(0.2f);
    auto realms = stage.texts();
    std::erase_if(realms, [](const std::string& text) { return !text.starts_with("r") && text != "old"; });
    EXPECT_EQ(realms, (std::vector<std::string>{"r1", "r2", "r3", "r4"}));
    expect({"Wins", "1/1"});
}

TEST_F(CrossServerPlunder, ASecondTapBeforeTheReplyDoesNotRaiseTheWarsRewardAgain) {
    dontAskAgain(CostNotice::PlunderRaise);
    arrives(sendsResult({.alliance = 2, .winSide = 1, .credit = 100}));
    open("CCCrossPlunderResultDialog", "unanswered(C_2_S_CROSS_SERVER_PLUNDER_WAR_CHANGE_REWARD)");
    expect({Lost, "Rebels"});
    tap(SmallRaise);
    tap(SmallRaise);
    EXPECT_EQ(sent<Packet_C2S_CrossServerPlunderWarChangeReward>(), 1);
    const Packet_S2C_CrossServerPlunderWarChangeReward raised{.newRate = 2.5, .creditGain = 30};
    arrives(sends(S_2_C_CROSS_SERVER_PLUNDER_WAR_CHANGE_REWARD, raised));
    stage.run(0.2f);
    expect({"130"});
    press(SmallRaise);
    EXPECT_EQ(sent<Packet_C2S_CrossServerPlunderWarChangeReward>(), 1);
    press(FullRaise);
    tap("OK");
    EXPECT_EQ(stage.lastSent<Packet_C2S_CrossServerPlunderWarChangeReward>().changeType, 1);
}

TEST_F(CrossServerPlunder, ARewardRaisedForGoldIsShownEvenIfTheReplyIsLate) {
    dontAskAgain(CostNotice::PlunderRaise);
    arrives(sendsResult({.alliance = 2, .winSide = 1, .credit = 100}));
    open("CCCrossPlunderResultDialog", "unanswered(C_2_S_CROSS_SERVER_PLUNDER_WAR_CHANGE_REWARD)");
    tap(SmallRaise);
    stage.run(6);
    press(SmallRaise);
    EXPECT_EQ(sent<Packet_C2S_CrossServerPlunderWarChangeReward>(), 1);
    tap("Done");
    const Packet_S2C_CrossServerPlunderWarChangeReward raised{.newRate = 1.5, .creditGain = 30, .integralGain = 7};
    arrives(sends(S_2_C_CROSS_SERVER_PLUNDER_WAR_CHANGE_REWARD, raised));
    open("CCCrossPlunderResultDialog");
    expect({"130", "7", DecimalPoint});  // of the factor 1.5
}

TEST_F(CrossServerPlunder, NoRankingStaysOpenAfterTheResultOfTheWarIsClosed) {
    openQuietField();
    tap("Ranks");
    arrives(sendsResult({.alliance = 1, .winSide = 1, .credit = 100}));
    stage.run(0.3f);
    tap("Done");
    stage.run(0.3f);
    EXPECT_FALSE(stage.shows("CCCrossPlunderRankDialog"));
}

TEST_F(CrossServerPlunder, ADoubleTapOnASkillDoesNotDeselectIt) {
    openQuietField();
    arrives("own { fury = 100 }");
    stage.tap(Ram);
    stage.run(0.1f);
    press(Ram);
    press(OwnCircle);
    EXPECT_EQ(sent<Skill>(), 1);
    EXPECT_EQ(sent<Packet_C2S_CrossServerPlunderWarJoinBattle>(), 0);
}

TEST_F(CrossServerPlunder, TheRankingShowsThePlayersNamesEvenIfTheyArriveAfterTheRanks) {
    G::s_crossServerPlunderWarSendAllPlayer = {};
    const Packet_S2C_CrossServerPlunderWarLoadBattleRank ranking{.piece = LastPlunderPiece,
                                                                 .rows = {{.value = 5, .who = {4, "s2"}}}};
    open("CCCrossPlunderRankDialog", on(C_2_S_CROSS_SERVER_PLUNDER_WAR_LOAD_BATTLE_RANK,
                                        sends(S_2_C_CROSS_SERVER_PLUNDER_WAR_LOAD_BATTLE_RANK, ranking)));
    const PlunderWarPlayer luXun{.side = 1, .unknown2 = 9, .accid = 4, .name = "Lu Xun", .serverId = "s2"};
    arrives(sends(S_2_C_CROSS_SERVER_PLUNDER_WAR_SEND_ALL_PLAYER,
                  Packet_S2C_CrossServerPlunderWarSendAllPlayer{LastPlunderPiece, 77, {luXun}}));
    stage.run(0.3f);
    expect({"Lu Xun"});
}

TEST_F(CrossServerPlunder, TheRankingShowsTheTabTappedLast) {
    openQuietField();
    stage.server(on(C_2_S_CROSS_SERVER_PLUNDER_WAR_LOAD_BATTLE_RANK,
                    "local LastPiece, tab, players = 255, message:u8(), 0 "
                    "send(S_2_C_CROSS_SERVER_PLUNDER_WAR_LOAD_BATTLE_RANK, u8(LastPiece), u8(tab), u16(players))"));
    tap("Ranks");
    tap("By wins");
    stage.moveServer(1);
    stage.tap("By points");
    stage.run(0.4f);
    stage.tap("By wins");
    for (int i = 0; i < 15; ++i) {
        stage.run(0.1f);
        EXPECT_TRUE(stage.shows("Wins"));
    }
}

struct PlunderWar : Plunder {
    static constexpr char LeaveField[] = "d667.png";
    static constexpr CCPoint MiddleLane{590, 350};  // a tap on this circle sends the player's army
    void enterField(size_t place = 0) {
        open("CCPlunderWarDialog");
        press({250.f + 150 * float(place), 250});
        stage.run(2.5f);
    }
    // Opens a battlefield on which only the test's own messages arrive. Wei attacks Wu, the player's country.
    void enterQuietField() {
        enterField();
        arrives("player.laneWars = {}");
        directField();
    }
    void directField() {
        arrives(R"(Wei, Wu, AttackerWins, DefenderWins, Shown, Hidden = 3, 2, 0, 1, 0, 1
            -- `attacker` and `defender` are the places of each side's foremost army. `name` returns the lord of a place.
            function lanes(attacker, defender, name)
                local all = {}
                for lane = 0, 4 do
                    all[#all + 1] = u8(attacker) .. u8(defender)
                    for slot = 0, 9 do all[#all + 1] = text(36, name(lane, slot)) end
                end
                send(S_2_C_LOAD_PLUNDER_WAR_INFO, u8(Wei), u8(Wu), table.concat(all))
            end
            function full() lanes(4, 5, function(lane, slot) return "h" .. lane .. slot end) end
            function battle(outcome, attacker, defender, id) send(S_2_C_PLUNDER_WAR_BATTLE, u8(Wei), u8(0), u8(outcome), text(36, attacker),
                text(36, defender), u64(id)) end
            function plunder(inLog, name) send(S_2_C_PLUNDER_WAR_RES, u8(Wei), u8(0), u8(inLog), text(36, name), u32(1)) end
            function score(country, points, taken) send(S_2_C_UPDATE_PLUNDER_WAR_INTEGAL, u8(Wei), u8(country), u32(points), u32(taken)) end)");
    }
};

TEST_F(PlunderWar, AtTheEndOfAWarThePlayerReceivesSouls) {
    enterField();
    expect({"Ready", "-0"});
    press(MiddleLane);
    EXPECT_EQ(stage.lastSent<Packet_C2S_JoinPlunderWar>().channelIndex, 2);
    expect({"Fighting", "Your army sets out."});
    stage.run(0.1f);  // otherwise the next tap would count as the second half of a double tap
    press(MiddleLane);
    expect({"You are on your way already."});
    arrives("player.laneWars[3].lords[2].lane = 2");  // an enemy enters the same lane
    stage.run(26);
    tap("d774.png");    // the list of battles
    press({400, 340});  // plays the first one
    ASSERT_TRUE(stage.until([&] { return stage.shows("CCPersonerBattleScene"); }));
    CCDirector::shared().popScene();
    stage.run(0.5f);
    tap(CloseDialog);

    const auto souls = G::charInfo.souls;
    // The war ends. The player has won three battles, and his country has lost 120 food.
    arrives(
        "local field = player.laneWars[3] "
        "field.endsAt, field.taken, field.points, field.lords[1].wins = now(), 120, { 1, 2 }, 3");
    stage.run(2.5f);
    expect({"-120", "16", VictoryTitle});
    EXPECT_EQ(G::charInfo.souls, souls + 16);
    tap("OK");
    stage.run(1.5f);
    expect({"CCMainCtiyScene"});
    EXPECT_EQ(sent<Packet_C2S_CloseWarWindow>(), 1);
}

TEST_F(PlunderWar, TheCountrysLossesAreStillShownAfterAVisitToAnotherWar) {
    enterField();
    arrives("player.laneWars[3].startsAt, player.laneWars[3].taken = now() + 600, 120");
    tap(LeaveField);
    stage.run(2.5f);
    const Packet_S2C_PlunderWarStart ownWar{.sponsor = 2, .target = 1, .dare = {300}};
    arrives("player.nation.war = { target = 1, beginsAt = now() } " + sends(S_2_C_PLUNDER_WAR_START, ownWar));
    enterField(1);
    expect({"+0"});
    tap(LeaveField);
    stage.run(2.5f);
    enterField();
    expect({"-120"});
}

TEST_F(PlunderWar, TheArmiesAppearEvenIfTheirPositionsArriveBeforeTheBattlefieldOpens) {
    directField();
    // Sends the positions before the reply that opens the battlefield.
    stage.server(R"(
        local plain = received
        function received(link, bytes)
            local isOpened = numberAt('u32', bytes, 1) == C_2_S_OPEN_WAR_WINDOW
            if isOpened then full() end
            local done = plain(link, bytes)
            if isOpened then player.laneWars = {} end
            return done
        end)");
    enterField();
    expect({"h04", "h45"});
    press(MiddleLane);
    EXPECT_TRUE(stage.hasSent<Packet_C2S_JoinPlunderWar>());
}

TEST_F(PlunderWar, SeveralBattlesInQuickSuccessionAllAppearInTheLog) {
    enterQuietField();
    press(MiddleLane);
    EXPECT_FALSE(stage.shows("Fighting"));
    arrives("full()");
    stage.run(0.1f);
    stage.moveServer(0);  // now all messages arrive in one frame, as after a while in the background
    arrives(R"(full()
        battle(AttackerWins, "h04", "h05", 1) battle(DefenderWins, "h14", "veteran", 2) battle(DefenderWins, "h14", "veteran", 2)
        plunder(Shown, "h24") plunder(Hidden, "h25") score(Wei, 41, 7) score(Wu, 42, 7) )" +
            sends(S_2_C_DELETE_WAR_PLAYER, Packet_S2C_DeleteWarPlayer{.cdTime = 90}));
    // Returns the first letters of the picture that shows this lord's army.
    const auto pictureOf = [](const char* name) {
        for (const Screen::Item& item : Screen::items())
            if (item.node->shownText() == name && !item.node->getParent()->pictureName().empty())
                return item.node->getParent()->pictureName().substr(0, 11);
        return std::string();
    };
    stage.frame();
    EXPECT_EQ(pictureOf("h05"), "LD_RED_2_4_");  // both armies fall
    EXPECT_EQ(pictureOf("h14"), "LD_BLUE_1_4");
    stage.run(0.5f);
    for (const char* gone : {"h05", "h14", "h24", "h25"}) EXPECT_EQ(pictureOf(gone), "") << gone;
    EXPECT_EQ(shown(" takes "), 1);
    EXPECT_EQ(shown(" beat "), 2);
    expect({"41", "42", "-7", "1"});
    press(MiddleLane);
    expect({"Your army still rests."});
    arrives("lanes(77, 200, function() return 'lost' end)");  // these places don't exist
    stage.run(0.1f);
    EXPECT_FALSE(stage.shows("lost"));
}

TEST_F(PlunderWar, OutdatedBattlesDoNotAppearWhenThePlayerReturnsToTheBattlefield) {
    enterQuietField();
    tap(LeaveField);
    stage.run(2.5f);
    arrives("full() battle(AttackerWins, 'veteran', 'h05', 1) plunder(Shown, 'h24')");
    enterField();
    EXPECT_FALSE(stage.shows("h04"));
    EXPECT_EQ(shown(" beat ") + shown(" takes "), 0);
    EXPECT_EQ(shown("1"), 0) << "a victory that the server has counted";
}

TEST_F(PlunderWar, AnArmyBeatenBeforeTheReplyToItsMarchCanMarchAgain) {
    enterQuietField();
    arrives("full() on(C_2_S_JOIN_PLUNDER_WAR, function() end)");
    press(MiddleLane);
    arrives(sends(S_2_C_DELETE_WAR_PLAYER, Packet_S2C_DeleteWarPlayer{.cdTime = 2}));
    stage.run(3);
    arrives("send(S_2_C_JOIN_PLUNDER_WAR, u8(Wei), u8(0))");
    press(MiddleLane);
    EXPECT_EQ(sent<Packet_C2S_JoinPlunderWar>(), 2);
}

TEST_F(PlunderWar, TheBattlefieldKeepsUpWithTwoHundredMessagesPerSecond) {
    stage.moveServer(0);
    enterQuietField();
    stage.server(R"(n = 0 function burst()
        for i = 1, 5 do
            n = n + 1
            battle(n % 2, "h" .. n % 5 .. 4, "h" .. n % 5 .. 5, n) plunder(Shown, "h00") full() score(Wei, n, 0)
        end end)");
    size_t early = 0;
    for (int i = 0; i < 100; ++i) {
        if (i == 20) early = Screen::items().size();
        stage.server("burst()");
        stage.run(0.1f);
    }
    expect({"500"});
    EXPECT_LE(Screen::items().size(), early + 10);
    EXPECT_EQ(shown(" beat "), 6);  // the log keeps only the newest lines
    EXPECT_LE(G::plunderBattleMap.size(), 1u);
    // An army has two actions, its way and its steps. More lists of the armies must not add others.
    EXPECT_EQ(Screen::findText("h33").node->getParent()->runningActions(), 2);
}

TEST_F(PlunderWar, TheResultAppearsAboveTheOpenChat) {
    enterField();
    tap("d668.png");  // the chat
    arrives("player.laneWars[3].endsAt = now()");
    stage.run(2.5f);
    const auto texts = stage.texts();
    EXPECT_GT(std::ranges::find(texts, "OK"), std::ranges::find(texts, "Send"));
    tap("OK");
    stage.run(1.5f);
    expect({"CCMainCtiyScene"});
}

}  // namespace
