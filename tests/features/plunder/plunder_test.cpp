#include "state/plunder.h"

#include "engine/Clock.h"
#include "engine/Screen.h"
#include "features/plunder/CCCrossPlunderBattlefieldDialog.h"
#include "net/messages/character.h"
#include "net/messages/city.h"
#include "net/messages/events.h"
#include "net/messages/nation.h"
#include "net/messages/server.h"
#include "start/Crowding.h"
#include "state/battles.h"
#include "state/GlobelValue.h"
#include "state/nation_politics.h"
#include "support/PlayerTest.h"

namespace {

using namespace Protocol;
namespace G = GlobelValue;
using Skill = Packet_C2S_CrossServerPlunderWarReleaseSkill;
using March = Packet_C2S_CrossServerPlunderWarJoinBattle;

struct Plunder : VeteranTest {
    // Unlike `tap`, this doesn't wait until all replies have arrived. In a war, there are always messages on their way.
    void tapBriefly(CCPoint at) {
        stage.tap(at);
        stage.run(0.25f);
    }
    long timesShown(const std::string& text) { return std::ranges::count(stage.texts(), text); }
    static CCPoint placeOfArmy(const char* name) { return Screen::findText(name).node->getParent()->getPosition(); }
    // Finds visible nodes whose picture has a name that begins with `prefix`.
    static auto hasPicture(const std::string& prefix) {
        return [prefix](const Screen::Item& one) { return one.visible && one.node->pictureName().starts_with(prefix); };
    }
    // Sends ten bursts of messages per second. Returns how many nodes the screen has at the end.
    size_t flood(const std::function<void()>& sendBurst, int seconds) {
        for (int i = 0; i < 10 * seconds; ++i) {
            sendBurst();
            stage.run(0.1f);
        }
        return Screen::items().size();
    }
    Plunder() { stage.server("math.randomseed(1)"); }  // so that the other players always act in the same way
};

// The plunder war between servers. Its lobby is open between the wars.
struct CrossServerPlunder : Plunder {
    // The lobby counts the players above level 160 who have signed up. The others are 15 players of the sample server.
    static constexpr char OnlyOthers[] = "Signed up: 15", OthersAndPlayer[] = "Signed up: 16";
    // It counts the players up to level 160 separately: 22 players of the sample server.
    static constexpr char LowerLevels[] = "Signed up: 22";

    void openLobby(const std::string& before = "") {
        open("CCCrossPlunderDialog", before);
        stage.run(0.3f);
    }
    // Returns a script after which the player has signed up for a war that begins in this many seconds.
    static std::string signedUp(int seconds) {
        return "local SignedUp = 2 player.crossRaid.status, player.crossRaid.nextAt = SignedUp, now() + " +
               to_str(seconds) + " ";
    }
    const std::string endsWar = "player.crossRaid.nextAt = now() ";
    // An invitation to the war, which the player can accept or decline. The server sends it when the war begins.
    const std::string invites = "send(S_2_C_CROSS_SERVER_PLUNDER_WAR_BATTLE_START) ";
    static constexpr char Invitation[] = "A plunder war is on. Join it?";

    // Opens the battlefield of a running war. The player takes part in it.
    void openWar(const std::string& before = "") {
        stage.server(signedUp(0));
        stage.run(1.5f);
        openLobby(before);
    }
    // Lets the player's side win a war. He has earned 35 points, beaten one enemy, and lost 120 soldiers.
    void winWar() {
        openWar();
        arrives(R"(local war = player.crossRaid.war
            war.stores, war.fallen = { 90, 10 }, 120
            war.lords[1].points, war.lords[1].wins = 35, 1 )" +
                endsWar);
        stage.run(1.5f);
    }
    static constexpr char Won[] = "d950_1.png", Lost[] = "d950_2.png", DecimalPoint[] = "d871_11.png";
    static constexpr CCPoint SmallRaise{405, 200}, FullRaise{520, 200};  // these buttons raise the player's reward
    static std::string sendsResult(const Packet_S2C_CrossServerPlunderWarFightResult& result) {
        return sends(S_2_C_CROSS_SERVER_PLUNDER_WAR_FIGHT_RESULT, result);
    }
    static std::string sendsRanking(const Packet_S2C_CrossServerPlunderWarLoadBattleRank& ranking) {
        return sends(S_2_C_CROSS_SERVER_PLUNDER_WAR_LOAD_BATTLE_RANK, ranking);
    }

    // The circles are the ends of the lane 2. A tap on the own circle sends the player's army.
    static constexpr CCPoint OwnCircle{275, 160}, EnemyCircle{600, 350};
    // The buttons of the skills. A robot with a ram stops an enemy, a battle cry strengthens the player's army, and a
    // second wind ends its rest.
    static constexpr CCPoint Ram{650, 55}, Cry{710, 55}, Wind{770, 55};
};

// The lobby

TEST_F(CrossServerPlunder, APlayerWhoSignsUpIsCountedInTheGroupOfHisLevel) {
    openLobby();
    expect({OnlyOthers, LowerLevels});
    tap("Sign up");
    stage.run(0.3f);
    const uint8_t aboveLevel160 = 2;
    EXPECT_EQ(stage.lastSent<Packet_C2S_CrossServerPlunderWarApplyBattle>().battleType, aboveLevel160);
    expect({OthersAndPlayer, LowerLevels});
}

TEST_F(CrossServerPlunder, TheOpenLobbyCountsPlayersWhoSignUpLater) {
    openLobby();
    expect({OnlyOthers});
    const Packet_S2C_CrossServerPlunderWarLoadChallengeNum oneMore{.seniorNum = 22, .principalNum = 15 + 1};
    stage.server(on(C_2_S_CROSS_SERVER_PLUNDER_WAR_LOAD_CHALLENGE_NUM,
                    sends(S_2_C_CROSS_SERVER_PLUNDER_WAR_LOAD_CHALLENGE_NUM, oneMore)));
    stage.run(6);  // the lobby asks every five seconds
    expect({"Signed up: 16"});
}

TEST_F(CrossServerPlunder, APlayerOnLevel160SignsUpInTheLowerGroup) {
    G::buildings[Building::Main]->level = 160;
    openLobby();
    expect({LowerLevels});
    tap("Sign up");
    stage.run(0.3f);
    expect({"Signed up: 23", OnlyOthers});
}

TEST_F(CrossServerPlunder, ARefusedSignUpLeavesTheDialogOpen) {
    const Packet_S2C_CrossServerPlunderWarApplyRes refused{.result = 0};
    openLobby(
        on(C_2_S_CROSS_SERVER_PLUNDER_WAR_APPLY_BATTLE, sends(S_2_C_CROSS_SERVER_PLUNDER_WAR_APPLY_RES, refused)));
    tap("Sign up");
    expect({"Sign up", OnlyOthers});
}

TEST_F(CrossServerPlunder, ARefusedSecondSignUpDoesNotCancelTheFirst) {
    const auto replies = [](uint8_t result) {
        return sends(S_2_C_CROSS_SERVER_PLUNDER_WAR_APPLY_RES,
                     Packet_S2C_CrossServerPlunderWarApplyRes{.result = result});
    };
    const uint8_t accepted = 1, refused = 0;
    openLobby("unanswered(C_2_S_CROSS_SERVER_PLUNDER_WAR_APPLY_BATTLE)");
    tap("Sign up");
    arrives(replies(accepted) + replies(refused));
    stage.run(0.2f);
    expect({"Last result"});  // replaces the button "Sign up"
    expect({OthersAndPlayer});
}

TEST_F(CrossServerPlunder, TheWeeklyRankingShowsTheBestPlayers) {
    Packet_S2C_CrossServerPlunderWarLoadWeekCreditRank ranking;
    for (uint8_t rank = 1; rank <= 10; ++rank)
        ranking.rows.push_back({.rank = rank, .credit = 1000 - rank, .name = "Lord " + to_str(int(rank))});
    openLobby(on(C_2_S_CROSS_SERVER_PLUNDER_WAR_WEEK_CREDIT_RANK,
                 sends(S_2_C_CROSS_SERVER_PLUNDER_WAR_WEEK_CREDIT_RANK, ranking)));
    tap("Week");
    expect({"Lord 1", "999", "Lord 10", "990"});
    EXPECT_EQ(crowdedTexts(), "");
}

TEST_F(CrossServerPlunder, NoTextsOverlapInTheLobbyAndTheRules) {
    openLobby();
    EXPECT_EQ(crowdedTexts(), "");
    tap("Rules");
    EXPECT_EQ(crowdedTexts(), "");
}

TEST_F(CrossServerPlunder, TheLobbyLeadsToTheExchange) {
    openLobby();
    tap("Exchange");
    expect({"CCityBattleEqDialog"});  // where merit is spent
}

TEST_F(CrossServerPlunder, BeforeTheFirstWarThereIsNoLastResult) {
    G::s_crossServerPlunderWarFightResult = {};
    openLobby(signedUp(60));
    tap("Last result");  // only players who have signed up see this button
    expect({"There is no report yet."});
    EXPECT_FALSE(stage.shows("CCCrossPlunderResultDialog"));
}

// The server sends nothing about the war.
struct SilentPlunder : CrossServerPlunder {
    SilentPlunder() {
        stage.server(
            "unanswered({ C_2_S_CROSS_SERVER_PLUNDER_WAR_LOAD_STATUS, "
            "C_2_S_CROSS_SERVER_PLUNDER_WAR_LOAD_CHALLENGE_NUM, C_2_S_CROSS_SERVER_PLUNDER_WAR_GET_SERVER_TIMER })");
    }
};

TEST_F(SilentPlunder, TheLobbyClosesAfterTenSeconds) {
    const char* const waitIndicator = "CCProgress";
    open("CCCrossPlunderDialog");
    expect({waitIndicator});
    stage.run(11);
    EXPECT_FALSE(stage.shows("CCCrossPlunderDialog") || stage.shows(waitIndicator));
    EXPECT_FALSE(stage.shows("CCCrossPlunderBattlefieldDialog"));  // it would open if a war were running
}

TEST_F(SilentPlunder, ThePlayerCanLeaveTheEmptyBattlefieldAfterTenSeconds) {
    open("CCCrossPlunderBattlefieldDialog");
    stage.run(10);
    tap("Leave");
    EXPECT_FALSE(stage.shows("CCCrossPlunderBattlefieldDialog"));
}

// Invitations to a war

TEST_F(CrossServerPlunder, ThePlayerIsInvitedOnlyOnceEvenIfTheInvitationArrivesTwice) {
    openLobby();
    arrives(invites);
    stage.run(0.5f);
    arrives(invites);
    stage.run(0.5f);
    EXPECT_EQ(timesShown(Invitation), 1);
}

TEST_F(CrossServerPlunder, TheInvitationToTheWarClosesWhenTheBattlefieldOpens) {
    openLobby();
    arrives(invites);
    stage.run(0.5f);
    expect({Invitation});
    const Packet_S2C_CrossServerPlunderWarStatus fighting{.status = Packet_S2C_CrossServerPlunderWarStatus::Fighting};
    arrives(sends(S_2_C_CROSS_SERVER_PLUNDER_WAR_STATUS, fighting));
    stage.run(0.5f);
    expect({"CCCrossPlunderBattlefieldDialog"});
    EXPECT_FALSE(stage.shows(Invitation));
}

TEST_F(CrossServerPlunder, APlayerWhoDeclinesTheWarIsNotInvitedAgain) {
    open("CCMainCtiyScene");  // the city also invites players to the war
    stage.run(2);
    openLobby();
    arrives(invites);
    stage.run(0.5f);
    tap("Cancel");  // declines, which also closes the lobby
    stage.run(1);
    EXPECT_FALSE(stage.shows("CCCrossPlunderDialog"));
    EXPECT_FALSE(stage.shows(Invitation));
}

TEST_F(CrossServerPlunder, TheCountdownToAWarDoesNotStayAtZeroIfThePlayerHasNotSignedUp) {
    open("CCCrossPlunderDialog", "player.crossRaid.nextAt = now() + 3");
    expect({"The war begins in 00:00:03"});
    stage.run(7);  // meanwhile, the next sign-up has begun
    EXPECT_FALSE(stage.shows("The war begins in 00:00:00"));
}

TEST_F(CrossServerPlunder, APlayerWhoSignsUpAgainIsInvitedToTheNextWar) {
    open("CCMainCtiyScene");  // the city invites him when a war begins, because he has left the lobby by then
    stage.run(2);
    for (int war = 1; war <= 2; ++war) {
        openLobby("local SignUp = 1 player.crossRaid.status, player.crossRaid.nextAt = SignUp, now() + 10");
        tap("Sign up");
        tap("Back");
        stage.run(12);  // until the war begins
        expect({Invitation});
        tap("Cancel");
    }
}

TEST_F(CrossServerPlunder, AnInvitationAcceptedAfterTheWarDoesNotOpenTheBattlefield) {
    open("CCCrossPlunderDialog", signedUp(2));
    stage.run(4);  // until the war begins
    expect({Invitation});
    arrives(endsWar);
    stage.run(2);
    tap("OK");  // accepts the invitation
    stage.run(0.5f);
    expect({"CCCrossPlunderDialog", "Nobody can sign up now."});
    EXPECT_FALSE(stage.shows("CCCrossPlunderBattlefieldDialog"));
}

// A war on the sample server, and its result

TEST_F(CrossServerPlunder, AnArmyEarnsPointsWhenItBeatsAnEnemyAndPlundersAStore) {
    openWar();
    // Qian Bo begins at his end of the player's lane. Everybody else rests.
    arrives(R"(local war, QianBo, hisEnd = player.crossRaid.war, 2, 9
        war.queue, war.figures = {}, { { who = QianBo, side = 2, lane = 2, robot = 0, at = hisEnd, heldUntil = 0 } }
        for i = 2, 16 do war.lords[i].restsUntil = now() + 30 end )");
    tapBriefly(OwnCircle);
    stage.run(34);  // until the army has reached the other end of the lane
    expect({"veteran beat Qian Bo"});
    expect({"Rebel food 95/100"});  // the army has taken 5
    expect({"Your points 35"});     // 10 for the victory, and 25 for the store
}

TEST_F(CrossServerPlunder, ABattleCryCostsFury) {
    openWar("player.crossRaid.war.fury = 80");
    tapBriefly(OwnCircle);  // a battle cry needs an army on its way
    tapBriefly(Cry);
    expect({"30/100"});  // the battle cry costs 50
}

TEST_F(CrossServerPlunder, TheRankingOfARunningWarListsAllPlayers) {
    openWar("player.crossRaid.war.lords[1].points = 35");
    tap("Ranks");
    stage.run(0.3f);
    expect({"1/2", "veteran", "35"});
    EXPECT_EQ(crowdedTexts(), "");
    tap(NextPage);
    expect({"2/2", "16"});  // the rank of the last player
    tap(CloseDialog);
    EXPECT_FALSE(stage.shows("CCCrossPlunderRankDialog"));
}

TEST_F(CrossServerPlunder, ThePlayerReceivesMeritAndSoulsAfterAVictory) {
    const int souls = G::charInfo.souls;
    winWar();
    expect({Won, "Han"});                          // the Han are the player's side
    expect({"270"});                               // twice the player's 35 points, and 200 for the victory
    EXPECT_EQ(G::charInfo.souls, souls + 20 + 2);  // 20 for the victory, and 2 for the enemy whom he has beaten
}

// Checks the sample server, on which other tests rely.
TEST_F(CrossServerPlunder, ALetterRepeatsTheResultOfTheWar) {
    winWar();  // brings 270 merit, which the letter calls a score, and 22 souls
    EXPECT_EQ(stage.atServer("player.mails[1].text"),
              "Your side has won the raid across the servers. You have lost 120 soldiers. You have earned a score of "
              "270 and 22 souls.");
}

TEST_F(CrossServerPlunder, ThePlayerCanRaiseHisRewardByHalfForGold) {
    winWar();
    const int price = 20, souls = G::charInfo.souls, gold = G::charInfo.gold;
    expect({"270", "22"});  // merit and souls
    tap(SmallRaise);
    expect({"Raise the reward by half for 20 gold?"});
    tap("OK");
    expect({"405", "33"});  // half as much again
    const char *const one = "d871_01.png", *const five = "d871_05.png";
    expect({one, DecimalPoint, five});  // the factor 1.5
    EXPECT_EQ(crowdedTexts(), "");
    EXPECT_EQ(G::charInfo.gold, gold - price);
    EXPECT_EQ(G::charInfo.souls, souls + 33 - 22);
}

TEST_F(CrossServerPlunder, AfterTheResultAllDialogsOfTheWarClose) {
    winWar();
    tap("Done");
    for (const char* dialog : {"CCCrossPlunderDialog", "CCCrossPlunderBattlefieldDialog", "CCCrossPlunderHistoryDialog",
                               "CCCrossPlunderInformationDialog"})
        EXPECT_FALSE(stage.shows(dialog)) << dialog;
    EXPECT_FALSE(SpriteFrameCache::shared().find("KFLD_01.png"));  // the picture of the ground has left the memory
}

TEST_F(CrossServerPlunder, AfterAWarItsResultAppearsEvenIfAnOldResultWasOpenAtTheStart) {
    const char* oldPoints = "4321";
    arrives(sendsResult({.alliance = 1, .integral = 4321}));
    openLobby(signedUp(2));
    tap("Last result");
    expect({oldPoints});
    stage.run(4);  // until the war begins
    tap("OK");     // accepts the invitation to the war
    stage.run(1);
    arrives(endsWar);
    stage.run(2);
    expect({"CCCrossPlunderResultDialog"});
    EXPECT_FALSE(stage.shows(oldPoints));
}

// The result of a war that the player's side has lost. He gets 100 merit. The server doesn't reply when he raises this.
struct LostPlunder : CrossServerPlunder {
    LostPlunder() {
        dontAskAgain(CostNotice::PlunderRaise);
        arrives(sendsResult({.alliance = 2,
                             .winSide = 1,
                             .credit = 100,
                             .integral = 41,
                             .integralRank = 12,
                             .insignia = 3,
                             .insigniaRank = 13}));
        open("CCCrossPlunderResultDialog", "unanswered(C_2_S_CROSS_SERVER_PLUNDER_WAR_CHANGE_REWARD)");
    }
    using Raise = Packet_C2S_CrossServerPlunderWarChangeReward;
    static std::string sendsRaise(const Packet_S2C_CrossServerPlunderWarChangeReward& raise) {
        return sends(S_2_C_CROSS_SERVER_PLUNDER_WAR_CHANGE_REWARD, raise);
    }
};

TEST_F(LostPlunder, TheResultShowsTheDefeatOfThePlayersSide) {
    expect({Lost, "Rebels"});  // in this war, he has fought for the rebels
    expect({"100"});           // his merit
    expect({"41", "12"});      // his points, and his rank by points
    expect({"3", "13"});       // his victories, and his rank by victories
}

TEST_F(LostPlunder, ASecondTapBeforeTheReplyDoesNotRaiseTheRewardAgain) {
    tap(SmallRaise);
    tap(SmallRaise);
    stage.run(6);  // the button stays disabled until the reply
    tapBriefly(SmallRaise);
    EXPECT_EQ(stage.timesSent<Raise>(), 1);
    arrives(sendsRaise({.newRate = 1.5, .creditGain = 30}));
    stage.run(0.2f);
    expect({"130"});  // 100 merit, and 30 more
}

TEST_F(LostPlunder, ARewardRaisedToMoreThanDoubleCanOnlyBeRaisedToTheFullAmount) {
    tap(SmallRaise);
    arrives(sendsRaise({.newRate = 2.5}));
    stage.run(0.2f);
    tapBriefly(SmallRaise);
    EXPECT_EQ(stage.timesSent<Raise>(), 1);
    tapBriefly(FullRaise);
    expect({"Raise the reward to five times for 100 gold?"});  // unlike the small raise, this one still asks the player
    tap("OK");
    EXPECT_EQ(stage.timesSent<Raise>(), 2);
    const uint8_t fully = 1;
    EXPECT_EQ(stage.lastSent<Raise>().changeType, fully);
}

TEST_F(LostPlunder, ARaisedRewardIsShownEvenIfTheReplyArrivesAfterTheDialogHasClosed) {
    tap(SmallRaise);
    tap("Done");
    arrives(sendsRaise({.newRate = 1.5, .creditGain = 30, .integralGain = 7}));
    open("CCCrossPlunderResultDialog");
    expect({"130", "48"});   // 100 merit and 30 more, and 41 points and 7 more
    expect({DecimalPoint});  // of the factor 1.5
}

// Rankings

TEST_F(CrossServerPlunder, ALateRankingDoesNotAppearInAnotherTab) {
    const uint8_t points = 0, wins = 1;
    // Each ranking has one player. The column of the servers shows "late" or "right".
    open("CCCrossPlunderRankDialog", "unanswered(C_2_S_CROSS_SERVER_PLUNDER_WAR_LOAD_BATTLE_RANK)");
    expect({"0/0"});  // no page has arrived yet
    tap("By wins");
    EXPECT_EQ(stage.lastSent<Packet_C2S_CrossServerPlunderWarLoadBattleRank>().rankType, wins);
    arrives(sendsRanking({.piece = LastPlunderPiece, .rankType = points, .rows = {{.who = {0, "late"}}}}));
    stage.run(0.2f);
    EXPECT_FALSE(stage.shows("late"));
    arrives(sendsRanking({.piece = LastPlunderPiece, .rankType = wins, .rows = {{.who = {0, "right"}}}}));
    stage.run(0.2f);
    expect({"right", "Wins", "1/1"});
}

TEST_F(CrossServerPlunder, TheRankingIsSortedByTheValuesAndThenByTheTieKeys) {
    const Packet_S2C_CrossServerPlunderWarLoadBattleRank ranking{
        .piece = LastPlunderPiece,
        .rows = {{.value = -1, .who = {0, "server 4"}},
                 {.value = 7, .who = {0, "server 3"}},
                 {.value = 9, .tieKey = 3, .who = {0, "server 2"}},
                 {.value = 9, .tieKey = 1, .who = {0, "server 1"}}}};
    open("CCCrossPlunderRankDialog", on(C_2_S_CROSS_SERVER_PLUNDER_WAR_LOAD_BATTLE_RANK, sendsRanking(ranking)));
    auto servers = stage.texts();
    std::erase_if(servers, [](const std::string& text) { return !text.starts_with("server"); });
    EXPECT_EQ(servers, (std::vector<std::string>{"server 1", "server 2", "server 3", "server 4"}));
    expect({"1", "2", "3", "4"});  // their ranks
}

TEST_F(CrossServerPlunder, TheRankingShowsThePlayersNamesEvenIfTheyArriveAfterTheRanks) {
    G::s_crossServerPlunderWarSendAllPlayer = {};  // the game doesn't know the players' names yet
    open("CCCrossPlunderRankDialog",
         on(C_2_S_CROSS_SERVER_PLUNDER_WAR_LOAD_BATTLE_RANK,
            sendsRanking({.piece = LastPlunderPiece, .rows = {{.value = 5, .who = {4, "s2"}}}})));
    const PlunderWarPlayer luXun{.side = 1, .accid = 4, .name = "Lu Xun", .serverId = "s2"};
    arrives(sends(S_2_C_CROSS_SERVER_PLUNDER_WAR_SEND_ALL_PLAYER,
                  Packet_S2C_CrossServerPlunderWarSendAllPlayer{.piece = LastPlunderPiece, .rows = {luXun}}));
    stage.run(0.3f);
    expect({"Lu Xun"});
}

// The battlefield of the plunder war between servers. Only the test's own messages arrive. The player and Sun Xiu fight
// for side 1, the Han, and Qian Bo and Li Wan for side 2, the rebels.
struct PlunderBattlefield : CrossServerPlunder {
    struct Lord {
        PlunderWarId id;
        uint8_t side;
        const char* name;
    };
    const Lord veteran{{std::stoull(stage.atServer("player.id")), "s1"}, 1, "veteran"};
    const Lord qianBo{{1, "s2"}, 2, "Qian Bo"}, sunXiu{{2, "s2"}, 1, "Sun Xiu"}, liWan{{3, "s2"}, 2, "Li Wan"};
    std::vector<Lord> lords{veteran, qianBo, sunXiu, liWan};

    // An army on one of five lanes. Each lane has ten slots.
    struct Army {
        Lord of;
        uint8_t lane{}, slot{}, isRobot{};
    };

    // The armies in `marching` are already on their way. The server accepts each march and each skill. After a skill,
    // it leaves the player 7 fury.
    void openField(const std::vector<Army>& marching = {}, uint32_t secondsLeft = 500) {
        const auto replies = [this](uint32_t request, uint32_t id, const auto& message) {
            stage.server(on(request, sends(id, message)));
        };
        const uint32_t now = uint32_t(Clock::now());
        replies(C_2_S_CROSS_SERVER_PLUNDER_WAR_LOAD_STATUS, S_2_C_CROSS_SERVER_PLUNDER_WAR_STATUS,
                Packet_S2C_CrossServerPlunderWarStatus{.status = Packet_S2C_CrossServerPlunderWarStatus::Fighting});
        replies(C_2_S_CROSS_SERVER_PLUNDER_WAR_GET_SERVER_TIMER, S_2_C_CROSS_SERVER_PLUNDER_WAR_GET_SERVER_TIMER,
                Packet_S2C_CrossServerPlunderWarGetServerTimer{.serverTime = now, .endTime = now + secondsLeft});
        replies(C_2_S_CROSS_SERVER_PLUNDER_WAR_JOIN_BATTLE, S_2_C_CROSS_SERVER_PLUNDER_WAR_JOIN_BATTLE,
                Packet_S2C_CrossServerPlunderWarJoinBattle{.result = 1});
        stage.server(
            on(C_2_S_CROSS_SERVER_PLUNDER_WAR_RELEASE_SKILL,
               "local accepted, skill, furyLeft = 1, message:u32(), 7 send("
               "S_2_C_CROSS_SERVER_PLUNDER_WAR_RELEASE_SKILL, u8(accepted), u32(skill), u16(0), u32(furyLeft))"));
        stage.server(on(C_2_S_CROSS_SERVER_PLUNDER_WAR_RE_ENTER, sendsArmies(marching)));
        open("CCCrossPlunderDialog");
        stage.run(0.4f);
    }

    // The functions below return scripts that send a message.

    // The names of all lords, and the armies that are on their way
    std::string sendsArmies(const std::vector<Army>& armies) const {
        Packet_S2C_CrossServerPlunderWarSendAllPlayer players{.piece = LastPlunderPiece};
        for (const auto& [id, side, name] : lords)
            players.rows.push_back({.side = side, .accid = id.accid, .name = name, .serverId = id.serverId});
        Packet_S2C_CrossServerPlunderWarSendMoveList moving{.piece = LastPlunderPiece};
        for (const auto& [lord, lane, slot, isRobot] : armies)
            moving.rows.push_back(
                {.position = slot, .side = lord.side, .robot = isRobot, .channel = lane, .who = lord.id});
        return sends(S_2_C_CROSS_SERVER_PLUNDER_WAR_SEND_ALL_PLAYER, players) +
               sends(S_2_C_CROSS_SERVER_PLUNDER_WAR_SEND_WAIT_LIST,
                     Packet_S2C_CrossServerPlunderWarSendWaitList{.piece = LastPlunderPiece}) +
               sends(S_2_C_CROSS_SERVER_PLUNDER_WAR_SEND_MOVE_LIST, moving);
    }
    // An army is going to set out at the beginning of its lane.
    static std::string joins(const Army& army) {
        return sends(S_2_C_CROSS_SERVER_PLUNDER_WAR_NEW_JOIN_PLAYER,
                     Packet_S2C_CrossServerPlunderWarNewJoinPlayer{
                         .robot = army.isRobot, .side = army.of.side, .channel = army.lane, .who = army.of.id});
    }
    static std::string beats(const Lord& winner, const Lord& loser, uint8_t lane = 2, uint64_t report = 1) {
        const PlunderWarBattleRes fight{
            .winnerSide = winner.side, .channel = lane, .battleId = report, .winner = winner.id, .loser = loser.id};
        return sends(S_2_C_CROSS_SERVER_PLUNDER_WAR_BATTLE_RES,
                     Packet_S2C_CrossServerPlunderWarBattleRes{.rows = {fight}});
    }
    static std::string reachesEnd(const Army& army) {
        const PlunderWarEndPlayer arrived{.channel = army.lane, .side = army.of.side, .who = army.of.id};
        return sends(S_2_C_CROSS_SERVER_PLUNDER_WAR_REACH_END_PLAYERS,
                     Packet_S2C_CrossServerPlunderWarReachEndPlayers{.rows = {arrived}});
    }
    // An army takes something from a resource point of the other side.
    static std::string plunders(const PlunderWarPlunderRes& plunder, uint8_t piece = LastPlunderPiece) {
        return sends(S_2_C_CROSS_SERVER_PLUNDER_WAR_PUNDER_RES,
                     Packet_S2C_CrossServerPlunderWarPlunderRes{.piece = piece, .rows = {plunder}});
    }
    // The player's fury, and the number of seconds for which his army rests
    struct OwnState {
        int32_t fury{};
        uint32_t rest{};
    };
    static std::string ownState(const OwnState& own) {
        return sends(S_2_C_CROSS_SERVER_PLUNDER_WAR_SYN_CREDIT,
                     Packet_S2C_CrossServerPlunderWarSynCredit{.colddownTimestamp = uint32_t(Clock::now()) + own.rest,
                                                               .fury = own.fury});
    }

    // Describes the last skill that the game has sent, with the lanes that it names: "ram to 2", "cry in 3" or "wind".
    std::string lastSkill() {
        const char* const names[] = {"", "ram", "cry", "wind"};
        const auto skill = stage.lastSent<Skill>();
        std::string text = names[skill.skillId];
        if (skill.channel != NoPlunderChannel) text += " in " + to_str(int(skill.channel));
        if (skill.targetChannel != NoPlunderChannel) text += " to " + to_str(int(skill.targetChannel));
        return text;
    }
};

TEST_F(PlunderBattlefield, ThePlayersArmyIsRecognisedEvenIfItsServerIsGivenByNameNotById) {
    // The id of the player's server is "1", but the messages about his army contain its name, "s1".
    stage.server(sends(S_2_C_PEER_LOCAL_SERVERID, Packet_S2C_PeerLocalServerId{.serverId = "1", .serverName = "s1"}));
    openField();
    arrives(joins({.of = veteran, .lane = 2}));
    tapBriefly(OwnCircle);
    expect({"You are on your way already."});
    stage.run(4);  // the army sets out
    arrives(reachesEnd({.of = veteran, .lane = 2}));
    tapBriefly(OwnCircle);  // now the army can march again
    EXPECT_EQ(stage.timesSent<March>(), 1);
}

TEST_F(PlunderBattlefield, TheLogShowsBattlesFromBeforeThePlayersArrival) {
    openField();
    const PlunderWarBattleHistory fight{.order = 1, .winner = sunXiu.id, .loser = qianBo.id, .battleId = 9};
    arrives(sends(S_2_C_CROSS_SERVER_PLUNDER_WAR_LOAD_WAR_HISTORY,
                  Packet_S2C_CrossServerPlunderWarLoadWarHistory{.battles = {fight}}));
    stage.run(0.2f);
    expect({"Sun Xiu beat Qian Bo"});
}

TEST_F(PlunderBattlefield, ASkillCannotBeUsedWithoutEnoughFury) {
    openField();
    arrives(ownState({.fury = 19}));  // the ram costs 20
    tapBriefly(Ram);
    expect({"You lack the fury."});
    tapBriefly(OwnCircle);  // sends the army instead of the ram
    EXPECT_EQ(stage.timesSent<Skill>(), 0);
}

TEST_F(PlunderBattlefield, ARestingArmyCannotMarch) {
    openField();
    arrives(ownState({.fury = 0, .rest = 30}));
    tapBriefly(OwnCircle);
    expect({"Your army still rests."});
    EXPECT_EQ(stage.timesSent<March>(), 0);
}

TEST_F(PlunderBattlefield, AnArmyCannotBeginAtTheEnemysEndOfALane) {
    openField();
    tapBriefly(EnemyCircle);
    EXPECT_EQ(stage.timesSent<March>(), 0);
}

TEST_F(PlunderBattlefield, AFingerThatRestsOnASkillShowsItsDescriptionWithoutUsingIt) {
    openField();
    arrives(ownState({.fury = 100, .rest = 30}));
    stage.touchDown(Wind);
    stage.run(0.8f);
    arrives(ownState({.fury = 99, .rest = 30}));  // the description stays, even if the numbers change
    expect({"Second wind (10 fury): Ends your rest at once."});
    stage.touchUp(Wind);
    EXPECT_EQ(stage.timesSent<Skill>(), 0);
}

TEST_F(PlunderBattlefield, TheRamIsSentToTheTappedLane) {
    openField();
    arrives(ownState({.fury = 20}));  // the price of the ram
    tapBriefly(Ram);
    expect({"Choose one of your circles."});
    tapBriefly(OwnCircle);  // one end of the lane 2
    EXPECT_EQ(lastSkill(), "ram to 2");
}

TEST_F(PlunderBattlefield, TheSecondWindEndsTheRestOfTheArmy) {
    openField();
    arrives(ownState({.fury = 10, .rest = 30}));  // the second wind costs 10
    tapBriefly(Wind);
    EXPECT_EQ(lastSkill(), "wind");
    expect({"over"});   // replaces the countdown of the rest
    expect({"7/100"});  // In this fixture, the server leaves the player 7 fury after a skill.
}

TEST_F(PlunderBattlefield, ABattleCryNeedsAnArmyOnItsWay) {
    openField();
    arrives(ownState({.fury = 100}));
    tapBriefly(Cry);
    expect({"This works once in each march."});  // the army isn't marching
    EXPECT_EQ(stage.timesSent<Skill>(), 0);
}

TEST_F(PlunderBattlefield, ABattleCryWorksOnlyOnceInEachMarch) {
    openField();
    arrives(joins({.of = veteran, .lane = 3}) + joins({.of = qianBo, .lane = 0}) + ownState({.fury = 100}));
    tapBriefly(Cry);
    EXPECT_EQ(lastSkill(), "cry in 3");  // the lane of the player's army, and not of Qian Bo's
    stage.run(1);                        // otherwise the next tap would count as the second half of a double tap
    tapBriefly(Cry);
    expect({"This works once in each march."});
    EXPECT_EQ(stage.timesSent<Skill>(), 1);
}

TEST_F(PlunderBattlefield, AnArmyOnItsWayCannotMarchAgain) {
    openField();
    tapBriefly(OwnCircle);
    expect({"You ask for a place in the lane."});
    stage.run(1);  // otherwise the next tap would count as the second half of a double tap
    tapBriefly(OwnCircle);
    expect({"You are on your way already."});
    EXPECT_EQ(stage.timesSent<March>(), 1);
}

TEST_F(PlunderBattlefield, ADoubleTapSendsTheArmyWithoutAnError) {
    openField();
    stage.tapTwice(OwnCircle);
    expect({"You ask for a place in the lane."});
    EXPECT_FALSE(stage.shows("You are on your way already."));
}

TEST_F(PlunderBattlefield, TheArmyCanMarchAfterARefusal) {
    const Packet_S2C_CrossServerPlunderWarJoinBattle refused{.result = 0};
    openField();
    stage.server(
        on(C_2_S_CROSS_SERVER_PLUNDER_WAR_JOIN_BATTLE, sends(S_2_C_CROSS_SERVER_PLUNDER_WAR_JOIN_BATTLE, refused)));
    tapBriefly(OwnCircle);
    stage.run(0.5f);
    tapBriefly(OwnCircle);
    EXPECT_EQ(stage.timesSent<March>(), 2);
}

// The first tap chooses the lane for the ram. The others must not send the player's own army after it.
TEST_F(PlunderBattlefield, QuickTapsThatPlaceTheRamDoNotSendTheArmyToo) {
    openField();
    arrives(ownState({.fury = 100}));
    tapBriefly(Ram);
    for (int taps = 0; taps < 3; ++taps) stage.tap(OwnCircle), stage.run(0.1f);
    EXPECT_EQ(stage.timesSent<Skill>(), 1);
    EXPECT_EQ(stage.timesSent<March>(), 0);
    stage.run(0.3f);  // the next tap doesn't belong to the quick ones
    tapBriefly(OwnCircle);
    EXPECT_EQ(stage.timesSent<March>(), 1);
}

TEST_F(PlunderBattlefield, TheArmyCanMarchAgainIfTheServerDoesNotReply) {
    openField();
    stage.server("unanswered(C_2_S_CROSS_SERVER_PLUNDER_WAR_JOIN_BATTLE)");
    tapBriefly(OwnCircle);
    stage.run(Timeout);
    tapBriefly(OwnCircle);
    EXPECT_EQ(stage.timesSent<March>(), 2);
}

TEST_F(PlunderBattlefield, ABeatenArmyCanMarchAgainEvenIfItsEnemyWasNeverShown) {
    openField();
    arrives(joins({.of = veteran, .lane = 2}));
    stage.run(3);
    arrives(beats(qianBo, veteran));
    stage.run(25);  // the game waits for the enemy, but at most 20 seconds
    expect({"Qian Bo beat veteran"});
    tapBriefly(OwnCircle);
    EXPECT_EQ(stage.timesSent<March>(), 1);
}

TEST_F(PlunderBattlefield, ABattleCryUsedBeforeTheArmySetsOutStillStrengthensIt) {
    const auto isGlow = hasPicture("LD_FTXD_");  // a strengthened army glows
    openField();
    arrives(ownState({.fury = 100}));
    tapBriefly(OwnCircle);
    arrives(joins({.of = veteran, .lane = 2}));
    tapBriefly(Cry);
    EXPECT_EQ(stage.timesSent<Skill>(), 1);
    EXPECT_TRUE(std::ranges::none_of(Screen::items(), isGlow));
    stage.run(3);  // the army sets out
    EXPECT_TRUE(std::ranges::any_of(Screen::items(), isGlow));
}

TEST_F(PlunderBattlefield, TheArmyCanMarchAgainAfterThePlayerLeavesAndReturns) {
    openField({{.of = veteran, .lane = 1, .slot = 4}});
    tap("Leave");
    stage.run(0.5f);
    // The server sends no armies, because none is on its way any more.
    open("CCCrossPlunderDialog", "unanswered(C_2_S_CROSS_SERVER_PLUNDER_WAR_RE_ENTER)");
    stage.run(2);
    tapBriefly(OwnCircle);
    EXPECT_EQ(stage.timesSent<March>(), 1);
}

TEST_F(PlunderBattlefield, ADoubleTapOnASkillDoesNotDeselectIt) {
    openField();
    arrives(ownState({.fury = 100}));
    stage.tap(Ram);
    stage.run(0.1f);
    tapBriefly(Ram);
    tapBriefly(OwnCircle);
    EXPECT_EQ(stage.timesSent<Skill>(), 1);
    EXPECT_EQ(stage.timesSent<March>(), 0);
}

// Two armies have met in the middle of the lane 2.
struct PlunderFight : PlunderBattlefield {
    PlunderFight() {
        openField({{.of = sunXiu, .lane = 2, .slot = 4}, {.of = qianBo, .lane = 2, .slot = 5}});
        stage.run(0.6f);
    }
};

TEST_F(PlunderFight, TheNamesOfTheArmiesAreHiddenWhileTheyFight) {
    EXPECT_FALSE(stage.shows("Sun Xiu") || stage.shows("Qian Bo"));
}

TEST_F(PlunderFight, TheLoserDisappearsAndTheWinnerWalksToTheEndOfHisLane) {
    arrives(beats(sunXiu, qianBo));
    stage.run(0.7f);
    EXPECT_FALSE(stage.shows("Qian Bo"));
    // An army needs 19 seconds for the whole lane. The winner still has slightly more than half of it before him.
    stage.run(19 / 2.f);
    EXPECT_LT(placeOfArmy("Sun Xiu").x, EnemyCircle.x - 1);  // he is still at least a point away
    stage.run(1.2f);
    EXPECT_EQ(placeOfArmy("Sun Xiu"), EnemyCircle);
    arrives(reachesEnd({.of = sunXiu, .lane = 2}));
    EXPECT_FALSE(stage.shows("Sun Xiu"));
}

TEST_F(PlunderFight, AResultThatArrivesTwiceAppearsOnceInTheLog) {
    arrives(beats(sunXiu, qianBo) + beats(sunXiu, qianBo));
    stage.run(0.7f);
    EXPECT_EQ(timesShown("Sun Xiu beat Qian Bo"), 1);
}

TEST_F(PlunderFight, AFallenArmyDoesNotHideTheCirclesOfTheLanes) {
    arrives(beats(sunXiu, qianBo));
    stage.run(0.7f);
    const auto drawn = Screen::items();  // in drawing order
    const auto fallen = std::ranges::find_if(drawn, hasPicture("LD_RED_2_4_")),
               circle = std::ranges::find_if(drawn, hasPicture("LD_CSZ_"));
    EXPECT_TRUE(fallen < circle);
}

TEST_F(PlunderFight, TheLogReplaysAFight) {
    const uint8_t lane = 2;
    const uint64_t report = 5;
    arrives(beats(sunXiu, qianBo, lane, report));
    stage.run(0.7f);
    tap("Replay");
    EXPECT_EQ(G::reportId, "0000000000005");  // the name of the report's file
}

TEST_F(PlunderBattlefield, ArmiesOnDifferentLanesDoNotFight) {
    openField({{.of = sunXiu, .lane = 2, .slot = 4}, {.of = liWan, .lane = 1, .slot = 4}});
    stage.run(0.6f);
    expect({"Sun Xiu", "Li Wan"});  // during a fight, the names are hidden
}

TEST_F(PlunderBattlefield, ArmiesInPlacesThatDoNotExistAreNotShown) {
    openField({{.of = qianBo, .lane = 9, .slot = 4}, {.of = liWan, .lane = 0, .slot = 200}});
    EXPECT_FALSE(stage.shows("Qian Bo") || stage.shows("Li Wan"));
}

TEST_F(PlunderBattlefield, TheTimeUntilTheEndOfTheWarIsShown) {
    const uint32_t eightMinutesAndAHalf = 8 * 60 + 30;
    openField({}, eightMinutesAndAHalf);
    EXPECT_TRUE(stage.mentions("08:"));
    stage.run(60);
    EXPECT_TRUE(stage.mentions("07:"));
}

TEST_F(PlunderBattlefield, NoArmySetsOutBeforeTheLastTenMinutesOfTheWar) {
    const uint32_t tenMinutes = 600;
    openField({}, tenMinutes + 10);  // seconds until the end of the war
    arrives(joins({.of = liWan, .lane = 4}));
    stage.run(5);  // within the last ten minutes, this would be long enough for an army to set out
    EXPECT_FALSE(stage.shows("Li Wan"));
    stage.run(10);
    expect({"Li Wan"});
}

TEST_F(PlunderBattlefield, ARobotStopsAnEnemyForTenSeconds) {
    openField({{.of = qianBo, .lane = 0, .slot = 3}});
    arrives(joins({.of = veteran, .lane = 0, .isRobot = true}));
    stage.run(4);  // until they have met
    const CCPoint held = placeOfArmy("Qian Bo");
    stage.run(8);
    EXPECT_EQ(placeOfArmy("Qian Bo"), held);
    stage.run(3);
    EXPECT_LT(placeOfArmy("Qian Bo").x, held.x);
}

TEST_F(PlunderBattlefield, AMessageNamesThePlundererOfAStore) {
    openField();
    arrives(plunders({.noticeValue = 4, .side = 2, .who = qianBo.id}));
    expect({"Qian Bo takes 4 from the Han"});
    const uint8_t unknownStore = 9;  // must not suppress the message, which doesn't name the store
    arrives(plunders({.noticeValue = 6, .side = 1, .point = unknownStore, .who = sunXiu.id}));
    expect({"Sun Xiu takes 6 from the rebels"});
}

TEST_F(PlunderBattlefield, PlundersAreShownWhenTheLastPieceOfTheirListHasArrived) {
    const PlunderWarPlunderRes plunder{.noticeValue = 4, .side = 2, .who = qianBo.id};
    openField();
    arrives(plunders(plunder, FirstPlunderPiece));
    EXPECT_FALSE(stage.shows("Qian Bo takes 4 from the Han"));
    arrives(plunders(plunder, LastPlunderPiece));
    expect({"Qian Bo takes 4 from the Han"});
}

TEST_F(PlunderBattlefield, APlunderedStorehouseShowsACountdownUntilItIsFullAgain) {
    const auto countdowns = [&] {
        return std::ranges::count_if(stage.texts(), [](const std::string& text) { return text.starts_with("00:"); });
    };
    // Each mask has a bit for each storehouse of this side that is full again.
    const auto refill = [](uint32_t ofHan, uint32_t ofRebels) {
        return sends(S_2_C_CROSS_SERVER_PLUNDER_WAR_RES_UPDATE,
                     Packet_S2C_CrossServerPlunderWarResUpdate{.masks = {ofHan, ofRebels}});
    };
    const uint8_t storehouse = 2;
    const uint32_t others = ~(1u << storehouse);
    openField();
    arrives(plunders({.side = 2, .point = storehouse, .who = qianBo.id}));  // a rebel plunders the Han
    stage.run(1);
    EXPECT_EQ(countdowns(), 1);
    arrives(refill(others, 1 << storehouse));  // all others are full, also the one opposite
    EXPECT_EQ(countdowns(), 1);
    arrives(refill(1 << storehouse, 0));
    EXPECT_EQ(countdowns(), 0);
}

TEST_F(PlunderBattlefield, TheCountdownOfAPlunderedStorehouseIncludesTheTimeInTheBackground) {
    openField();
    stage.moveServer(0);
    stage.server(plunders({.side = 2, .point = 2, .who = qianBo.id}));
    Clock::advance(20);  // the game doesn't handle the message before the player returns
    stage.run(1.1f);
    // A storehouse is full again after 30 seconds. 20 of them have passed in the background.
    EXPECT_TRUE(stage.shows("00:10") || stage.shows("00:09"));
}

TEST_F(PlunderBattlefield, KeepsUpWithTwoHundredMessagesPerSecond) {
    lords = {veteran};
    for (uint64_t id = 1; id < 50; ++id) lords.push_back({{id, "s2"}, uint8_t(id % 2 + 1), "Somebody"});
    const auto lord = [this](int number) { return lords[size_t(number) % lords.size()]; };
    std::vector<Army> armies;
    for (int i = 0; i < 50; ++i) armies.push_back({lord(i), uint8_t(i % 5), uint8_t(i / 5)});
    stage.moveServer(0);
    openField(armies);
    int fury = 0;
    const auto sendBurst = [&] {
        std::string twentyMessages;
        for (int i = 0; i < 4; ++i) {
            ++fury;
            const uint8_t lane = uint8_t(fury % 5), side = uint8_t(fury % 2 + 1);
            twentyMessages +=
                joins({.of = lord(fury), .lane = lane, .isRobot = fury % 3 == 0}) +
                beats(lord(fury), lord(fury + 7), lane) + reachesEnd({.of = lord(7 * fury), .lane = lane}) +
                plunders({.noticeValue = 1, .side = side, .point = lane, .who = lord(1).id}) + ownState({.fury = fury});
        }
        stage.server(twentyMessages);
    };
    const size_t early = flood(sendBurst, 10), late = flood(sendBurst, 20);
    expect({(to_str(fury) + "/100").c_str()});  // the last message has been handled
    // 4000 more messages must add fewer than 100 nodes to the screen.
    EXPECT_LT(late, early + 100);
    // The armies and results that the battlefield hasn't shown yet must not pile up, either.
    EXPECT_LE(CCCrossPlunderBattlefieldDialog::pThis->march().backlog(), 250u);
}

TEST_F(PlunderBattlefield, TheRankingShowsTheTabTappedLast) {
    openField();
    tap("Ranks");
    tap("By wins");
    stage.moveServer(1);
    stage.tap("By points");
    stage.run(0.4f);
    stage.tap("By wins");
    for (int i = 0; i < 15; ++i) {  // until both replies have arrived
        stage.run(0.1f);
        EXPECT_TRUE(stage.shows("Wins"));  // the title of a column
    }
}

TEST_F(PlunderBattlefield, TheRankingClosesTogetherWithTheResultOfTheWar) {
    openField();
    tap("Ranks");
    arrives(sendsResult({.alliance = 1, .winSide = 1, .credit = 100}));
    stage.run(0.3f);
    tap("Done");
    stage.run(0.3f);
    EXPECT_FALSE(stage.shows("CCCrossPlunderRankDialog"));
}

// The player returns to the battlefield, and the server's messages about it are late.
struct LatePlunder : PlunderBattlefield {
    LatePlunder() {
        openField({{.of = liWan, .lane = 1, .slot = 4}});
        tap("Leave");
        stage.run(0.5f);
        G::s_crossServerPlunderWarSendAllPlayer = {};  // the game doesn't know the players' names yet
        open("CCCrossPlunderDialog", "unanswered(C_2_S_CROSS_SERVER_PLUNDER_WAR_RE_ENTER)");
        stage.run(0.4f);
    }
};

TEST_F(LatePlunder, OnlyTheArmiesOfTheNewListAppear) {
    arrives(sendsArmies({{.of = sunXiu, .lane = 2, .slot = 4}}));
    stage.run(0.5f);
    expect({"Sun Xiu"});
    EXPECT_FALSE(stage.shows("Li Wan"));  // he was there before the player left
}

TEST_F(LatePlunder, TheLogOfBattlesAppearsEvenIfItArrivesBeforeTheNamesOfThePlayers) {
    const PlunderWarBattleHistory fight{.order = 1, .winner = sunXiu.id, .loser = qianBo.id, .battleId = 9};
    arrives(sends(S_2_C_CROSS_SERVER_PLUNDER_WAR_LOAD_WAR_HISTORY,
                  Packet_S2C_CrossServerPlunderWarLoadWarHistory{.battles = {fight}}));
    arrives(sendsArmies({}));  // contains the names
    stage.run(0.5f);
    expect({"Sun Xiu beat Qian Bo"});
    EXPECT_EQ(timesShown("Replay"), 1);
}

TEST_F(LatePlunder, TheFullStoresOfBothSidesAppear) {
    const auto isFullStore = hasPicture("QT141_");
    Packet_S2C_CrossServerPlunderWarResState stores;
    for (auto& [sides] : stores.points) sides = {{{.state = 1}, {.state = 1}}};  // 1 means full
    arrives(sends(S_2_C_CROSS_SERVER_PLUNDER_WAR_RES_STATE, stores));
    stage.run(0.5f);
    EXPECT_EQ(std::ranges::count_if(Screen::items(), isFullStore), 10);  // two in each of the five lanes
}

// A plunder war between two countries. A neighbour, Wei, attacks Wu, the player's country.
struct PlunderWar : Plunder {
    static constexpr char LeaveField[] = "d667.png", Chat[] = "d668.png", ListOfBattles[] = "d774.png";
    static constexpr CCPoint MiddleLane{590, 350};  // a tap on this circle sends the player's army
    // Opens the battlefield of a war. `place` is the place of its button in the dialog.
    void enterField(size_t place = 0) {
        open("CCPlunderWarDialog");
        tapBriefly({250.f + 150 * float(place), 250});
        stage.run(2.5f);
    }
    void leaveField() {
        tap(LeaveField);
        stage.run(2.5f);
    }
    static constexpr uint8_t Shu = 1, Wu = 2, Wei = 3;
    // The attack of Wei on the server, as a Lua expression. It exists as soon as the player enters the battlefield.
    const std::string attack = "player.laneWars[" + to_str(int(Wei)) + "]";

    // Opens a battlefield whose war has ended on the server, so that only the test's own messages arrive.
    void enterQuietField() {
        enterField();
        arrives("player.laneWars = {}");
    }

    // The player's country attacks this one. He reaches the stores there once, and the war ends. Returns the food that
    // he gets.
    int foodFromWarAgainst(int enemy) {
        const int before = std::stoi(stage.atServer("owned(Food)"));
        stage.server("player.nation.war = { target = " + to_str(enemy) + R"(, beginsAt = now() - 10 }
            asks(C_2_S_OPEN_WAR_WINDOW, u8(player.country))
            local war = player.laneWars[player.country]
            local own, lastSlot = war.lords[1], 9
            war.lords, own.lane, own.slot = { own }, 0, lastSlot)");
        stage.run(2.5f);
        stage.server("player.laneWars[player.country].endsAt = now()");
        stage.run(2.5f);
        return std::stoi(stage.atServer("owned(Food)")) - before;
    }

    // The functions below return scripts that send a message about this war. In `isAtkWin` and `isAtk`, 0 means "yes".

    // An army stands on each slot, like "attacker24" on the slot 4 of the lane 2. The defenders begin at the slot 5.
    static std::string sendsFullLanes() {
        Packet_S2C_LoadPlunderWarInfo armies{.sponsorCountryId = Wei, .enemyCountryId = Wu};
        for (size_t lane = 0; lane < armies.channels.size(); ++lane) {
            auto& [foremostAttacker, foremostDefender, names] = armies.channels[lane];
            foremostAttacker = 4, foremostDefender = 5;
            for (size_t slot = 0; slot < names.size(); ++slot)
                names[slot] = (slot < 5 ? "attacker" : "defender") + to_str(lane) + to_str(slot);
        }
        return sends(S_2_C_LOAD_PLUNDER_WAR_INFO, armies);
    }
    enum Report : uint64_t { FirstBattle = 1, SecondBattle };  // ids of battles
    static std::string attackerWins(const std::string& attacker, const std::string& defender, uint64_t report) {
        const Packet_S2C_PlunderWarBattle fight{
            .sponsorCountryId = Wei, .isAtkWin = 0, .atkName = attacker, .defName = defender, .reportId = report};
        return sends(S_2_C_PLUNDER_WAR_BATTLE, fight);
    }
    static std::string defenderWins(const std::string& attacker, const std::string& defender, uint64_t report) {
        const Packet_S2C_PlunderWarBattle fight{
            .sponsorCountryId = Wei, .isAtkWin = 1, .atkName = attacker, .defName = defender, .reportId = report};
        return sends(S_2_C_PLUNDER_WAR_BATTLE, fight);
    }
    // An army has reached the stores. The log shows only those of the attackers.
    static std::string attackerPlunders(const char* name) {
        return sends(
            S_2_C_PLUNDER_WAR_RES,
            Packet_S2C_PlunderWarRes{.sponsorCountryId = Wei, .isAtk = 0, .playerName = name, .plunderResVal = 1});
    }
    static std::string defenderPlunders(const char* name) {
        return sends(
            S_2_C_PLUNDER_WAR_RES,
            Packet_S2C_PlunderWarRes{.sponsorCountryId = Wei, .isAtk = 1, .playerName = name, .plunderResVal = 1});
    }
    // The points of a country, and what the attackers have taken
    static std::string score(uint8_t country, int32_t points, int32_t taken = 0) {
        return sends(S_2_C_UPDATE_PLUNDER_WAR_INTEGAL,
                     Packet_S2C_UpdatePlunderWarIntegal{
                         .sponsorCountryId = Wei, .countryId = country, .integal = points, .resourceVal = taken});
    }
    static std::string armyReturns(uint32_t restSeconds) {
        return sends(S_2_C_DELETE_WAR_PLAYER, Packet_S2C_DeleteWarPlayer{.cdTime = restSeconds});
    }

    // Returns the name of the picture that shows this lord's army.
    static std::string pictureOf(const char* lord) {
        for (const Screen::Item& item : Screen::items())
            if (item.node->shownText() == lord && !item.node->getParent()->pictureName().empty())
                return item.node->getParent()->pictureName();
        return "";
    }
};

TEST_F(PlunderWar, AWarAgainstTheSecondEnemyBringsHalfTheFood) {
    for (const int country : {Shu, Wu, Wei}) {
        arrives("player.country = " + to_str(country) + " asks(C_2_S_LOAD_MILITARY)");
        ASSERT_FALSE(G::militaryCountryStatus);
        ASSERT_TRUE(G::militaryCountry1Status);  // the game warns: "This country yields only half."
        EXPECT_EQ(foodFromWarAgainst(G::militaryCountry), 100 + 50);  // 50 from the stores
        EXPECT_EQ(foodFromWarAgainst(G::militaryCountry1), 50 + 25);
    }
}

TEST_F(PlunderWar, ATapOnALaneSendsTheArmy) {
    enterField();
    expect({"Ready"});
    const int middle = 2;  // the lanes have the numbers 0 to 4
    tapBriefly(MiddleLane);
    EXPECT_EQ(stage.lastSent<Packet_C2S_JoinPlunderWar>().channelIndex, middle);
    expect({"Fighting", "Your army sets out."});
    stage.run(0.1f);  // otherwise the next tap would count as the second half of a double tap
    tapBriefly(MiddleLane);
    expect({"You are on your way already."});
}

TEST_F(PlunderWar, TheBattlesOfTheWarCanBeReplayed) {
    enterField();
    stage.run(26);  // until two armies have met
    tap(ListOfBattles);
    tapBriefly({400, 340});  // the first battle
    EXPECT_TRUE(stage.until([&] { return stage.shows("CCPersonerBattleScene"); }));
}

TEST_F(PlunderWar, AtTheEndOfAWarThePlayerReceivesSouls) {
    enterField();
    const int souls = G::charInfo.souls;
    // The player's country wins by 2 points to 1, and he has won three battles.
    arrives("local war = " + attack +
            " war.endsAt, war.points, war.lords[1].wins, war.taken = now(), { 1, 2 }, 3, 150");
    stage.run(2.5f);
    const int won = 10 + 2 * 3;  // 10 for the victory of his side, and 2 for each battle
    expect({VictoryTitle, to_str(won).c_str()});
    expect({"-150"});  // what the attackers have taken
    EXPECT_EQ(G::charInfo.souls, souls + won);
}

TEST_F(PlunderWar, TheResultLeadsBackToTheCity) {
    enterField();
    arrives(attack + ".endsAt = now()");
    stage.run(2.5f);
    tap("OK");
    stage.run(1.5f);
    expect({"CCMainCtiyScene"});
    EXPECT_EQ(stage.timesSent<Packet_C2S_CloseWarWindow>(), 1);  // tells the server that he has left the battlefield
}

TEST_F(PlunderWar, TheCountrysLossesAreStillShownAfterAVisitToAnotherWar) {
    enterField();
    expect({"-0"});  // what Wei has taken from the player's country
    arrives(attack + ".taken = 120 " + attack + ".startsAt = now() + 600");  // until then, Wei pauses
    leaveField();

    // The player's country attacks, too. This war lasts 300 seconds.
    const Packet_S2C_PlunderWarStart ownWar{.sponsor = Wu, .target = Shu, .dare = {300}};
    arrives("local Shu = 1 player.nation.war = { target = Shu, beginsAt = now() } " +
            sends(S_2_C_PLUNDER_WAR_START, ownWar));
    enterField(1);   // the second war in the dialog
    expect({"+0"});  // what the player's country has taken in its own war
    leaveField();

    enterField();
    expect({"-120"});
}

TEST_F(PlunderWar, TheArmiesAppearEvenIfTheirPositionsArriveBeforeTheBattlefieldOpens) {
    // The server sends the positions only once, before the reply that opens the battlefield.
    const uint8_t no = 1;  // the player's army isn't on its way
    const Packet_S2C_OpenWarWindow opensField{.sponsorCountryId = Wei, .isInWar = no};
    stage.server(on(C_2_S_OPEN_WAR_WINDOW, sendsFullLanes() + sends(S_2_C_OPEN_WAR_WINDOW, opensField)));
    enterField();
    expect({"attacker04", "defender45"});
    tapBriefly(MiddleLane);  // this button appears together with the armies
    EXPECT_TRUE(stage.hasSent<Packet_C2S_JoinPlunderWar>());
}

TEST_F(PlunderWar, ARefusedArmyStaysReady) {
    enterQuietField();
    tapBriefly(MiddleLane);  // the server refuses, because it has already ended the war
    EXPECT_TRUE(stage.hasSent<Packet_C2S_JoinPlunderWar>());
    expect({"Ready"});
}

TEST_F(PlunderWar, SeveralBattlesInQuickSuccessionAllAppearInTheLog) {
    enterQuietField();
    stage.moveServer(0);  // all messages arrive in one frame, as after a while in the background
    const std::string playersVictory = defenderWins("attacker14", "veteran", SecondBattle);
    arrives(attackerWins("attacker04", "defender05", FirstBattle) + playersVictory + playersVictory +
            attackerPlunders("attacker24") + defenderPlunders("defender25"));
    stage.run(0.5f);
    EXPECT_EQ(timesShown(" beat "), 2);   // the last battle has arrived twice
    EXPECT_EQ(timesShown(" takes "), 1);  // the log doesn't show what defenders take
    expect({"attacker24"});
    expect({"1"});  // the player's victories
}

TEST_F(PlunderWar, BeatenArmiesFallAndDisappear) {
    enterQuietField();
    arrives(sendsFullLanes());
    stage.run(0.1f);
    stage.moveServer(0);  // both results arrive in the same frame
    arrives(attackerWins("attacker04", "defender05", FirstBattle) +
            defenderWins("attacker14", "veteran", SecondBattle));
    stage.frame();
    using namespace Lanes;
    const int attackers = 1, defenders = 2;  // Wei's attackers are blue, and Wu's defenders are red
    EXPECT_TRUE(pictureOf("defender05").starts_with(framesOf(RedArmy, defenders, Falling)));
    EXPECT_TRUE(pictureOf("attacker14").starts_with(framesOf(BlueArmy, attackers, Falling)));
    stage.run(0.5f);
    EXPECT_EQ(pictureOf("defender05") + pictureOf("attacker14"), "");
}

TEST_F(PlunderWar, ABeatenArmyAppearsAgainOnItsNextMarch) {
    enterQuietField();
    arrives(sendsFullLanes());
    stage.run(0.1f);
    arrives(attackerWins("attacker04", "defender05", FirstBattle));
    stage.run(0.5f);
    EXPECT_EQ(pictureOf("defender05"), "");
    arrives(sendsFullLanes());
    stage.run(0.1f);
    EXPECT_NE(pictureOf("defender05"), "");
}

TEST_F(PlunderWar, ArmiesThatReachTheStoresDisappear) {
    enterQuietField();
    arrives(sendsFullLanes());
    stage.run(0.1f);
    EXPECT_NE(pictureOf("attacker24"), "");
    EXPECT_NE(pictureOf("defender25"), "");
    arrives(attackerPlunders("attacker24") + defenderPlunders("defender25"));
    stage.run(0.1f);
    EXPECT_EQ(pictureOf("attacker24") + pictureOf("defender25"), "");
}

TEST_F(PlunderWar, TheBattlefieldShowsThePointsOfBothCountriesAndTheLosses) {
    enterQuietField();
    const int32_t losses = 7;
    arrives(score(Wei, 41, losses) + score(Wu, 42, losses));
    stage.run(0.1f);
    expect({"41", "42", "-7"});
    EXPECT_LT(stage.placeOf("41").x, stage.placeOf("42").x);  // the points of the attackers are on the left
}

TEST_F(PlunderWar, ABeatenArmyRestsBeforeItCanMarchAgain) {
    enterQuietField();
    arrives(armyReturns(90));  // beaten, it must rest for 90 seconds
    stage.run(0.1f);
    expect({"01:30"});
    tapBriefly(MiddleLane);
    expect({"Your army still rests."});
    EXPECT_FALSE(stage.hasSent<Packet_C2S_JoinPlunderWar>());
    stage.run(90);
    expect({"Ready"});
}

TEST_F(PlunderWar, ArmiesOnSlotsThatDoNotExistAreNotShown) {
    enterQuietField();
    Packet_S2C_LoadPlunderWarInfo armies{.sponsorCountryId = Wei, .enemyCountryId = Wu};
    for (auto& [foremostAttacker, foremostDefender, names] : armies.channels) {
        foremostAttacker = 77, foremostDefender = 200;  // a lane has 10 slots
        names.fill("lost");
    }
    arrives(sends(S_2_C_LOAD_PLUNDER_WAR_INFO, armies));
    stage.run(0.1f);
    EXPECT_FALSE(stage.shows("lost"));
}

TEST_F(PlunderWar, OutdatedBattlesDoNotAppearWhenThePlayerReturnsToTheBattlefield) {
    enterQuietField();
    leaveField();
    arrives(defenderWins("attacker04", "veteran", FirstBattle) + attackerPlunders("attacker24"));
    enterField();
    EXPECT_EQ(timesShown(" beat ") + timesShown(" takes "), 0);
    EXPECT_FALSE(stage.shows("1"));  // The outdated battle must not count as his victory.
}

TEST_F(PlunderWar, AnArmyBeatenBeforeTheReplyToItsMarchCanMarchAgain) {
    enterQuietField();
    stage.server("unanswered(C_2_S_JOIN_PLUNDER_WAR)");
    tapBriefly(MiddleLane);
    arrives(armyReturns(2));  // beaten, it must rest for two seconds
    stage.run(3);
    // The late reply to the march
    arrives(sends(S_2_C_JOIN_PLUNDER_WAR, Packet_S2C_JoinPlunderWar{.sponsorCountryId = Wei}));
    tapBriefly(MiddleLane);
    EXPECT_EQ(stage.timesSent<Packet_C2S_JoinPlunderWar>(), 2);
}

TEST_F(PlunderWar, TheBattlefieldKeepsUpWithTwoHundredMessagesPerSecond) {
    stage.moveServer(0);
    enterQuietField();
    int32_t points = 0;
    const auto sendBurst = [&] {
        std::string twentyMessages;
        for (int i = 0; i < 5; ++i) {
            ++points;
            const std::string lane = to_str(points % 5), attacker = "attacker" + lane + "4",
                              defender = "defender" + lane + "5";
            twentyMessages += points % 2 == 0 ? attackerWins(attacker, defender, uint64_t(points))
                                              : defenderWins(attacker, defender, uint64_t(points));
            twentyMessages += attackerPlunders("attacker00") + sendsFullLanes() + score(Wei, points);
        }
        stage.server(twentyMessages);
    };
    const size_t early = flood(sendBurst, 2), late = flood(sendBurst, 8);
    expect({to_str(points).c_str()});  // the last message has been handled
    EXPECT_LE(late, early + 10);
    EXPECT_EQ(timesShown(" beat "), 6);         // the log keeps only the newest lines
    EXPECT_LE(G::plunderBattleMap.size(), 1u);  // the game forgets battles that it has shown
    // An army has two actions, its way and its steps. More lists of the armies must not add others.
    EXPECT_EQ(Screen::findText("attacker33").node->getParent()->runningActions(), 2);
}

TEST_F(PlunderWar, TheResultAppearsAboveTheOpenChat) {
    enterField();
    tap(Chat);
    arrives(attack + ".endsAt = now()");
    stage.run(2.5f);
    const auto texts = stage.texts();  // in drawing order
    const char *const buttonOfResult = "OK", *const buttonOfChat = "Send";
    EXPECT_GT(std::ranges::find(texts, buttonOfResult), std::ranges::find(texts, buttonOfChat));
    tap("OK");
    stage.run(1.5f);
    expect({"CCMainCtiyScene"});
}

}  // namespace
