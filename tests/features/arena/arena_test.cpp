// Tests the arena against the answers in peer/answers/arena.lua.
#include "state/arena.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <numeric>

#include "config/lookups/entries.h"
#include "engine/Clock.h"
#include "engine/Screen.h"
#include "features/arena/CCAthleticsTipsDialog.h"
#include "net/messages/character.h"
#include "net/messages/chat.h"
#include "net/messages/city.h"
#include "net/messages/generals.h"
#include "net/messages/server.h"
#include "scenes/battle/CCPersonerBattleScene.h"
#include "state/battles.h"
#include "state/CCDataUitls.h"
#include "state/formations.h"
#include "state/GlobelValue.h"
#include "support/lose.h"
#include "support/PlayerTest.h"
#include "support/Zone.h"

using namespace Protocol;

namespace {

// It is nine in the morning. The player has level 30, rank 18 and 850 points, and four of his five daily challenges are
// left. His defender has a force of 246: 96 from his own strength, and 150 from the player's insignia.
struct Arena : PlayerTest {
    Arena() {
        stage.server(
            "player.arena.rank, player.arena.points, player.arena.used = 18, 850, 1 "
            "player.generals[1].leaderLearnt = 30000");  // makes the player strong enough to beat his opponents
    }
    // Runs a script on the server, then opens a dialog of the arena: enter(NoChallengesLeft).
    void enter(const std::string& changes = "", const char* dialog = "CCAthleticsDialog") {
        open(dialog, "local arena = player.arena " + changes);
    }
    // Closes the replay of a duel. Then the replay of the battle begins on a scene of its own.
    void leaveDuel() {
        expect({"CChallengeBattleSence"});
        tap("d629.png");  // the button "Close"
        stage.run(0.3f);
    }
    void leaveBattle() {
        expect({"CCPersonerBattleScene"});
        CCPersonerBattleScene::leave();
        stage.run(0.3f);
    }
    // Each of the three opponents has a button "Fight". This taps the last one, which belongs to Qian Xiu at rank 12.
    void challengeQianXiu() { tap("Fight"); }
    // Fights against Qian Xiu, and closes the replays.
    void beatQianXiu() {
        challengeQianXiu();
        leaveDuel();
        leaveBattle();
    }
    // Fails unless the player has beaten Qian Xiu: he has rank 12 now, 20 more points, and one challenge less.
    void expectVictory(std::source_location line = std::source_location::current()) {
        expect({"12", "870", "3"}, line);
        EXPECT_FALSE(stage.shows("Qian Xiu")) << "is still an opponent, so the 12 can be his rank";
    }
    // What the sample server knows about the player at this rank: atRank(12, "name") is Qian Xiu.
    std::string atRank(int rank, const char* what) { return stage.atServer("lords[" + to_str(rank) + "]." + what); }
    void chooseDefender(const char* general) {
        stage.tap("Choose");
        stage.run(0.4f);
        stage.tap(general);
        stage.tap("Choose");  // the button in the list of generals
        stage.tap(ClosePanel);
        stage.run(0.4f);
    }
    enum Duel { Won = 3, Lost, NoDuel };  // how the duel before a battle ended
    // A battle in the player's history
    struct Battle {
        int secondsAgo;
        int ranksWon = 0;
        bool isAttacker = true, isVictory = false;
        Duel duel = NoDuel;
    };
    // Returns a script for `enter`. After it, the player has fought only these battles.
    static std::string hasFought(std::initializer_list<Battle> battles) {
        std::string list;
        for (const Battle& one : battles)
            list +=
                fillText("{ time = now() - {0}, change = {1}, attacks = {2}, won = {3}, duel = {4}, name = 'Li' }, ",
                         {to_str(one.secondsAgo), to_str(one.ranksWon), one.isAttacker ? "true" : "false",
                          one.isVictory ? "true" : "false", to_str(int(one.duel))});
        return "arena.battles = { " + list + "} ";
    }
    static constexpr float UntilShown = 0.6f;  // the arena updates its numbers every half a second
    // All texts on the screen in one string. Use it for sentences that are longer than a line.
    std::string allTexts() const {
        const auto texts = stage.texts();
        return std::accumulate(texts.begin(), texts.end(), std::string());
    }
    // Seconds until the next reward, which comes at 21:30.
    static double untilReward() { return double(GlobelValue::s_rewardEndTimestamp - Clock::now()); }
    // The player can see only the arena across servers.
    void openFarArena() {
        const Packet_S2C_AthleticsStatus ownIsClosed{.kind = 1, .flag = 1}, farIsOpen{.address = "far"};
        arrives(sends(S_2_C_ATHLETICS_STATUS, ownIsClosed) + sends(S_2_C_ATHLETICS_STATUS, farIsOpen));
    }
    // Somebody has challenged the player. The open arena loads its data again.
    void announceBattle() { arrives(sends(S_2_C_ATHLETICS_BATTLE_DATA, Packet_S2C_AthleticsBattleData{})); }

    // The portraits of the three opponents, from left to right
    static constexpr CCPoint Opponents[] = {{340, 390}, {520, 390}, {700, 390}};
    static constexpr CCPoint Insignia{60, 230};
    static constexpr uint32_t Defender = 2;                        // the id of the general who defends the player
    static constexpr uint32_t AnyGeneral = 2;                      // for messages that need a portrait
    static constexpr char NoChallengesLeft[] = "arena.used = 5 ";  // a script for `enter`
    // The player can claim a reward for rank 85: 400 points, 80 gold and 12000 silver.
    static constexpr char UnclaimedReward[] = "arena.reward = '85,400:2,80,0;1,12000,0' ";
    static constexpr const char *EndCoolDown = "c295_1.png", *SaveDefender = "d904.png", *Shop = "c315_1.png",
                                *History = "c09_1.png", *CloseHistory = "c316_1.png";
    // Things in the arena's shop
    static constexpr const char *SongYi = "Image/General/songyi.png", *TrainingOrder = "Image/Item/training_order.png";
};

TEST_F(Arena, ShowsThePlayersRankRewardAndChallenges) {
    enter();
    expect({"18", "850"});  // his rank and points
    expect({"+400"});       // the points of his next reward. The ranks from 11 to 100 get as many.
    expect({"12:30:00"});   // the time until this reward, which comes at 21:30
    expect({"246"});        // his defender's force
    expect({"4"});          // the challenges that are left
}

TEST_F(Arena, ShowsThreeOpponentsWithRankLevelAndForce) {
    enter();
    expect({"Wu He", "Li Ming", "Qian Xiu"});
    expect({"16", atRank(16, "level").c_str(), atRank(16, "force").c_str()});  // Wu He has rank 16
}

TEST_F(Arena, TheChangeButtonShowsOtherOpponents) {
    enter();
    expect({"Wu He"});
    tap("Change");
    expect({"Sun Wan"});  // a new opponent
    EXPECT_FALSE(stage.shows("Wu He"));
}

TEST_F(Arena, TheShownOpponentIsChallengedEvenIfAnEmptyListOfOpponentsArrives) {
    enter();
    const Packet_S2C_LoadAthleticsInfo withoutOpponents{.defenceGeneralId = Defender};
    arrives(sends(S_2_C_ENTER_ATHLETICS, withoutOpponents));
    challengeQianXiu();  // the arena still shows the old opponents
    EXPECT_EQ(stage.lastSent<Packet_C2S_AthleticsChallengePlayer>().player.name, "Qian Xiu");
}

TEST_F(Arena, NewOpponentsCanBeRequestedEvenIfNoneWereFoundBefore) {
    const Packet_S2C_AthleticsChangePlayer nobody;
    enter(on(C_2_S_ATHLETICS_CHANGE_PLAYER, sends(S_2_C_ATHLETICS_CHANGE_PLAYER, nobody)));
    tap("Change");
    EXPECT_FALSE(stage.shows("Fight"));
    stage.sent.clear();
    tap("Change");
    EXPECT_TRUE(stage.hasSent<Packet_C2S_AthleticsChangePlayer>());
}

TEST_F(Arena, OpponentsAreShownEvenIfTheirDetailsNeverArrive) {
    enter("unanswered(C_2_S_ATHLETICS_LOAD_RANK_PLAYER_INFO)");
    expect({"Wu He", "Li Ming", "Qian Xiu"});
    expect({"850", "12:30:00"});  // the player's points, and the time until his next reward
}

TEST_F(Arena, HoldingAFingerOnANewOpponentShowsHisOwnDetails) {
    enter();
    stage.moveServer(0.5);
    stage.tap("Change");
    stage.run(0.8f);   // the new opponents have arrived, but not the details about them
    announceBattle();  // the arena loads its data again before they arrive
    stage.settle();
    for (const auto& [opponent, name] :
         {std::pair{Opponents[0], "Zhou Chen"}, {Opponents[1], "Sun Wan"}, {Opponents[2], "Zhao Ning"}}) {
        stage.touchDown(opponent);
        stage.frame();
        expect({"CCAthleticsTipsDialog"});
        EXPECT_EQ(std::ranges::count(stage.texts(), name), 2) << name;  // below the portrait and in the details
        stage.touchUp(opponent);
        stage.frame();
    }
}

TEST_F(Arena, TheArenaAcrossServersIsLoadedIfThePlayersOwnArenaIsClosed) {
    openFarArena();
    enter();
    expect({"Wu He"});
    EXPECT_TRUE(stage.hasSent<Packet_C2S_EnterCrossServerAthletics>());
    EXPECT_FALSE(stage.hasSent<Packet_C2S_EnterAthletics>());
}

TEST_F(Arena, TheRankingNamesTheServerOfAPlayerFromAnotherServer) {
    openFarArena();
    // On the sample server, the player is on Red Cliffs, like the best player. Here, he is on another server.
    const Packet_S2C_PeerLocalServerId ownServer{.serverId = "s2", .serverName = "Yellow River"};
    arrives(sends(S_2_C_PEER_LOCAL_SERVERID, ownServer));
    enter();
    tap("Ranking");
    expect({"[Red Cliffs] Qian Bo"});  // the best player
}

// Checks the sample server, on which other tests rely.
TEST_F(Arena, APlayerAtRank1IsNotOfferedHimselfAsAnOpponent) {
    enter("arena.rank = 1");
    EXPECT_EQ(std::ranges::count(stage.texts(), "Fight"), 3);  // each opponent has this button
    EXPECT_EQ(std::ranges::count(stage.texts(), "newcomer"), 0);
}

TEST_F(Arena, AfterAChallengeTheDuelAndTheBattleAreReplayed) {
    enter();
    tap("Fight");
    tap("d611.png");  // the button "Skip"
    expect({"Your general wins the duel: morale +12"});
    leaveDuel();
    const AthleticsBattleInfo& battle = GlobelValue::s_AthleticsBattleData.battle;
    const std::string& replayed = GlobelValue::reportId;
    EXPECT_EQ(replayed, CCDataUitls::convertReportIdToStr(battle.battleReportId));
    // The game remembers the duel before this battle. Otherwise the player couldn't share it.
    EXPECT_EQ(GlobelValue::s_athleticsReportIdMap[replayed], CCDataUitls::convertReportIdToStr(battle.duelReportId));
    leaveBattle();
}

TEST_F(Arena, ThePlayerIsToldThatHisGeneralHasLostTheDuel) {
    enter("player.generals[1].leaderLearnt = 0");  // makes the player weaker than his opponents
    challengeQianXiu();
    tap("d611.png");  // the button "Skip"
    expect({"Your general loses the duel"});
}

TEST_F(Arena, AVictoryBringsTheOpponentsRankAndPoints) {
    enter();
    beatQianXiu();
    expectVictory();
}

TEST_F(Arena, AfterAChallengeThePlayerMustRestForTenMinutes) {
    enter();
    beatQianXiu();
    // The replays have taken a few seconds.
    EXPECT_TRUE(stage.mentions("9 min 5"));
}

TEST_F(Arena, TheBattleIsReplayedEvenIfItsRecordArrivesAfterTheReply) {
    // The server holds the battle's record back until it has sent the next message.
    enter(R"(
        local sendNow, held = transmit
        function transmit(link, bytes)
            if bytes:sub(1, 4) == u32(S_2_C_ATHLETICS_BATTLE_DATA) then held = bytes return end
            sendNow(link, bytes)
            if held then sendNow(link, held) held = nil end
        end)");
    challengeQianXiu();
    leaveDuel();
    const std::string& replayed = GlobelValue::reportId;
    EXPECT_EQ(replayed, CCDataUitls::convertReportIdToStr(GlobelValue::s_AthleticsBattleData.battle.battleReportId));
    leaveBattle();
    expectVictory();
}

TEST_F(Arena, TheBattleIsReplayedEvenIfTheRecordOfTheDuelIsMissing) {
    // The duel's record has the number 0, and the download of this file fails.
    enter(R"(
        function duelReport() return 0 end
        page('/BattleReport/000000/0000000000000.dat', function() return '', nil, 404 end))");
    challengeQianXiu();
    expect({"The report cannot be had"});
    tap("OK");
    leaveBattle();
    expectVictory();
}

TEST_F(Arena, TheNewRankIsShownEvenIfTheRecordOfTheBattleNeverArrives) {
    enter();
    loseReply(stage, S_2_C_ATHLETICS_BATTLE_DATA);
    challengeQianXiu();
    stage.run(3);  // the arena waits two seconds for the record
    expectVictory();
}

TEST_F(Arena, NoChallengeIsSentWhileAConfirmationDialogIsOpen) {
    const struct {
        const char *changes, *question;
        bool isDefenceUnsaved = false;
    } cases[] = {{"", "Your defence is not saved. Go on?", true},
                 {"arena.defence = 0", "No general defends you. Do you want to fight all the same?"},
                 {"arena.coolDown = now() + 60", "Ending the cool-down costs "}};
    for (const auto& [changes, question, isDefenceUnsaved] : cases) {
        const std::string readyToFight = "arena.coolDown, arena.defence = 0, 2 ";
        enter(readyToFight + changes);
        stage.sent.clear();
        GlobelValue::s_isAthleticsNeedSave = isDefenceUnsaved;
        tap("Fight");
        expect({question});
        EXPECT_FALSE(stage.hasSent<Packet_C2S_AthleticsChallengePlayer>()) << question;
        tap("OK");
        EXPECT_TRUE(stage.hasSent<Packet_C2S_AthleticsChallengePlayer>()) << question;
        GlobelValue::s_isAthleticsNeedSave = false;
        leaveDuel(), leaveBattle();
        tap("Close");
    }
}

TEST_F(Arena, BuyingAChallengeDoesNotStartTheFight) {
    enter(NoChallengesLeft);
    tap("Fight");
    expect({"Do you want to buy a challenge for 10 gold? You have bought 0 today."});
    EXPECT_FALSE(stage.hasSent<Packet_C2S_AthleticsBuyTimes>());
    tap("OK");
    EXPECT_TRUE(stage.hasSent<Packet_C2S_AthleticsBuyTimes>());
    expect({"1"});  // the challenges that are left
    EXPECT_FALSE(stage.hasSent<Packet_C2S_AthleticsChallengePlayer>());
}

TEST_F(Arena, TheVipLevelLimitsHowManyChallengesCanBeBought) {
    const char* const limit = "Your VIP level allows no more challenges today";
    const char* const success = "You have one more challenge";
    // VIP level 0 allows no purchase a day, level 3 allows three, and level 12 allows ten.
    const struct {
        uint8_t vip;
        int bought;  // today, before this one
        const char* answer;
    } cases[] = {{0, 0, limit}, {3, 2, success}, {3, 3, limit}, {12, 9, success}, {12, 10, limit}};
    for (const auto& [vip, bought, answer] : cases) {
        enter(NoChallengesLeft + ("arena.bought = " + to_str(bought)));
        GlobelValue::charInfo.vipLevel = vip;
        tap("Fight");
        tap("OK");
        EXPECT_TRUE(stage.shows(answer)) << int(vip) << " " << bought;
        tap("Close");
        stage.run(4);  // until the toast has disappeared
    }
}

TEST_F(Arena, EachBoughtChallengeCosts10GoldMoreUpTo50) {
    for (const auto& [bought, price] : {std::pair{2, 30u}, {9, 50u}}) {
        enter(NoChallengesLeft + ("arena.bought = " + to_str(bought)));
        GlobelValue::charInfo.vipLevel = 12;  // high enough to buy ten a day
        GlobelValue::charInfo.gold = price - 1;
        tap("Fight");
        tap("OK");
        expect({"Not enough gold"});
        GlobelValue::charInfo.gold = price;
        tap("Fight");
        tap("OK");
        expect({"You have one more challenge"});
        tap("Close");
        stage.run(4);  // until the toasts have disappeared
    }
}

TEST_F(Arena, TheDialogForBuyingAChallengeClosesWhenANewDayBegins) {
    enter(NoChallengesLeft);
    tap("Fight");
    expect({"CCOKDialog"});
    Clock::advance(19.1 * 3600);  // from nine in the morning to four, when a new day begins
    stage.run(3);
    EXPECT_FALSE(stage.shows("CCOKDialog"));
}

TEST_F(Arena, ARefusedPurchaseOfAChallengeShowsNoSuccessMessage) {
    const Packet_S2C_AthleticsBuyTimes refused{.usedTimes = 5};  // all five challenges are still used up
    enter(NoChallengesLeft + on(C_2_S_ATHLETICS_BUY_TIMES, sends(S_2_C_ATHLETICS_BUY_TIMES, refused)));
    tap("Fight");
    tap("OK");
    EXPECT_TRUE(stage.hasSent<Packet_C2S_AthleticsBuyTimes>());
    EXPECT_FALSE(stage.shows("You have one more challenge"));
}

// Normally, a cool-down lasts only ten minutes.
TEST_F(Arena, ACoolDownIsShownWithoutItsHours) {
    enter("arena.coolDown = now() + 3600 + 2 * 60 + 5");
    expect({"2 min 5 s"});
}

TEST_F(Arena, ACoolDownOfLessThanAMinuteIsShownInSeconds) {
    enter("arena.coolDown = now() + 59");
    expect({"59 s"});
}

TEST_F(Arena, EndingACoolDownCosts10Gold) {
    enter("arena.coolDown = now() + 600");
    GlobelValue::charInfo.gold = 9;
    tap(EndCoolDown);
    tap("OK");
    expect({"Not enough gold"});
    GlobelValue::charInfo.gold = 10;
    tap(EndCoolDown);
    tap("OK");
    stage.run(UntilShown);
    EXPECT_FALSE(stage.shows(EndCoolDown));
    EXPECT_FALSE(stage.hasSent<Packet_C2S_AthleticsChallengePlayer>());  // the player hasn't tapped "Fight"
}

TEST_F(Arena, TheOptionDontAskAgainSkipsTheConfirmationBeforeEndingACoolDown) {
    enter("arena.coolDown = now() + 600");
    tap(EndCoolDown);
    tap(CheckBox);
    tap("OK");
    tap("Close");
    enter("arena.coolDown = now() + 600");
    stage.sent.clear();
    tap(EndCoolDown);
    EXPECT_TRUE(stage.hasSent<Packet_C2S_AthleticsCoolDown>());
}

TEST_F(Arena, TheCoolDownEndsEvenIfTheReplyToThePaymentIsLost) {
    enter("arena.coolDown = now() + 600");
    loseReply(stage, S_2_C_ATHLETICS_COOL_DOWN);
    tap(EndCoolDown);
    tap("OK");
    stage.run(Timeout);
    EXPECT_FALSE(stage.shows(EndCoolDown));
}

TEST_F(Arena, ThePlayerCanFightAfterBuyingAChallengeEvenIfTheReplyIsLost) {
    enter(NoChallengesLeft);
    loseReply(stage, S_2_C_ATHLETICS_BUY_TIMES);
    tap("Fight");
    tap("OK");
    stage.run(Timeout);
    tap("Fight");
    EXPECT_TRUE(stage.hasSent<Packet_C2S_AthleticsChallengePlayer>());
}

TEST_F(Arena, ACoolDownThatEndsBeforeThePlayerAgreesToPayCostsNothing) {
    enter("arena.coolDown = now() + 3");
    tap("Fight");
    expect({"Ending the cool-down costs "});
    stage.run(5);
    tap("OK");
    EXPECT_FALSE(stage.hasSent<Packet_C2S_AthleticsCoolDown>());  // this request would cost gold
    leaveDuel();                                                  // the fight has begun
}

TEST_F(Arena, ARefusedChallengeOffersToReloadTheArena) {
    enter();
    const Packet_S2C_AthleticsChallengePlayer refused{.usedTimes = 1, .failureKind = 1};  // still only one is used up
    stage.server(on(C_2_S_ATHLETICS_CHALLENGE_PLAYER, sends(S_2_C_ATHLETICS_CHALLENGE_PLAYER, refused)));
    tap("Fight");
    expect({"The ranking has changed. Reload?"});
    stage.sent.clear();
    tap("OK");
    EXPECT_TRUE(stage.hasSent<Packet_C2S_EnterAthletics>());
}

TEST_F(Arena, TheClaimedRewardIsListedAndItsPointsAreAdded) {
    enter(UnclaimedReward);
    EXPECT_FALSE(stage.shows("Rewards"));
    tap("Claim");
    expect({"Rank 85: Gold*80,Silver*12000, 400 pts?"});
    tap("OK");
    expect({"arena points", "*400", "Silver", "*12000", "Gold", "*80"});
    expect({"1250"});     // 850 + 400 points
    expect({"Rewards"});  // a button in place of "Claim"
    EXPECT_FALSE(stage.shows("Claim"));
}

TEST_F(Arena, TheNextRewardIsOfferedInTheEvening) {
    enter("arena.reward = ''");
    EXPECT_FALSE(stage.shows("Claim"));
    Clock::advance(untilReward() + 1);
    stage.run(1);
    expect({"Claim", "23:59:58"});  // the time until the one after that
}

TEST_F(Arena, AnUnclaimedRewardIsPaidOutInTheEvening) {
    enter(UnclaimedReward);
    expect({"850"});
    Clock::advance(untilReward() + 1);
    stage.run(1);
    expect({"1250"});                                             // the 400 points are added at once
    EXPECT_EQ(stage.atServer("player.mails[1].title"), "Arena");  // the rest comes by letter
}

TEST_F(Arena, TheConfirmationDialogListsTheRewardsBeforeTheyAreClaimed) {
    // For rank 12: 100 points, 5 materials, and 2 silver for each of the player's 30 levels
    enter("player.arena.reward = '12,100:24,5,0;1,2,1'");
    tap("Claim");
    expect({"Rank 12: Materials*5,Silver*60, 100 pts?"});
}

TEST_F(Arena, TheNextRewardArrivesAtTheSameHourEvenIfSummerTimeBegins) {
    const Zone newYork(Zone::NewYork);
    const int in2026 = 126, march = 2;  // years count from 1900, and months from 0
    Clock::set(CCDataUitls::getTimeStampByDay(in2026, march, 7, 21, 29, 58));
    enter();
    stage.run(4);  // The rewards have arrived at 21:30. The next night is an hour shorter.
    expect({"22:59:58"});
    const std::string letters = stage.atServer("#player.mails");  // the next reward brings one more
    Clock::advance(23 * 3600 - 60);                               // to a minute before the next reward
    stage.run(1.1f);
    EXPECT_EQ(stage.atServer("#player.mails"), letters);
    Clock::advance(120);
    stage.run(1.1f);
    EXPECT_NE(stage.atServer("#player.mails"), letters);
}

TEST_F(Arena, TheClaimButtonDisappearsAtTheSecondTapIfTheFirstReplyIsLost) {
    enter(UnclaimedReward);
    loseReply(stage, S_2_C_ATHLETICS_DRAW_REWARD);
    tap("Claim");
    tap("OK");
    expect({"1250"});  // the player had 850 points, and the reward has brought 400
    stage.run(Timeout);
    tap("Claim");
    tap("OK");
    expect({"Rewards"});  // the button for a player who has nothing to claim
    EXPECT_FALSE(stage.shows("Claim"));
}

TEST_F(Arena, LoadsItsDataAgainAtFourInTheMorning) {
    enter();
    stage.sent.clear();
    Clock::advance(untilReward() + 6.5 * 3600 - 10);  // from 21:30 to ten seconds before four
    stage.run(5);
    EXPECT_FALSE(stage.hasSent<Packet_C2S_EnterAthletics>());
    stage.run(10);
    EXPECT_EQ(stage.timesSent<Packet_C2S_EnterAthletics>(), 1);
}

TEST_F(Arena, TheOpenHistoryShowsANewBattle) {
    enter();
    tap(History);
    stage.server("local arena = player.arena " + hasFought({{.secondsAgo = 10 * 60}}));
    announceBattle();
    stage.settle();
    expect({"10 min ago"});
}

TEST_F(Arena, TheOpenHistoryShowsThatTimePasses) {
    enter(hasFought({{.secondsAgo = 7 * 3600}}));
    tap(History);
    expect({"7 h ago"});
    Clock::advance(3600);
    stage.run(0.3f);
    expect({"8 h ago"});
}

TEST_F(Arena, ADefenderFromTheFormationMustLeaveIt) {
    enter();
    tap("Choose");
    tap("Mei Lan");  // stands in the newcomer's formation
    tap("Choose");   // the button in the list of generals
    expect({"He stands in your formation. Do you want to take him out of it?"});
    tap("OK");
    const uint32_t meiLan = 3;
    EXPECT_EQ(stage.lastSent<Packet_C2S_FormationRemoveGenaral>().generalId, meiLan);
    tap(ClosePanel);
    tap(SaveDefender), tap("OK");
    EXPECT_EQ(stage.lastSent<Packet_C2S_AthleticsSave>().generalId, meiLan);
}

TEST_F(Arena, LeavingWithAnUnsavedDefenderAsksForConfirmation) {
    enter();
    chooseDefender("Gao Lin");
    tap("Close");
    expect({"Your defence is not saved. Leave?"});
    tap("Cancel");
    expect({"CCAthleticsDialog"});
    tap("Close");
    tap("OK");
    EXPECT_FALSE(stage.shows("CCAthleticsDialog"));
}

TEST_F(Arena, LeavingWithASavedDefenderAsksNothing) {
    enter();
    chooseDefender("Gao Lin");
    tap(SaveDefender);
    tap("OK");
    const uint32_t saved = stage.lastSent<Packet_C2S_AthleticsSave>().generalId;
    EXPECT_EQ(CCDataTools::getGeneralInfo(int(saved)).text("name"), "Gao Lin");
    expect({"Your defence is saved"});
    tap("Close");
    EXPECT_FALSE(stage.shows("CCAthleticsDialog"));
}

TEST_F(Arena, AFightNeedsNoConfirmationAfterAChangedFormationIsSaved) {
    enter();
    const std::string movesGeneral =
                          "local place, general = next(player.formations[1].places) "
                          "asks(C_2_S_FORMATION_GENARAL_BATTLE, u32(1), u32(general), u8(place + 1))",
                      usesAnotherFormation = "asks(C_2_S_SET_DEFAULTFORMATION, u32(2))";
    for (const std::string& change : {movesGeneral, usesAnotherFormation}) {
        arrives(change);
        tap("Fight");
        expect({"Your defence is not saved. Go on?"});
        tap("Cancel");
        tap(SaveDefender);
        tap("OK");
    }
    tap("Fight");
    leaveDuel();
}

TEST_F(Arena, TheConfirmedDefenderIsSavedEvenIfTheSelectionChangesBeforeTheReply) {
    enter();
    chooseDefender("Gao Lin");
    stage.moveServer(Timeout + 1);  // the reply arrives after the game has stopped waiting for it
    stage.tap(SaveDefender);
    stage.run(0.4f);
    stage.tap("OK");
    stage.run(Timeout);
    chooseDefender("Nobody");
    stage.run(3);  // until the reply has arrived
    chooseDefender("Gao Lin");
    stage.tap("Close");
    stage.run(0.1f);
    EXPECT_FALSE(stage.shows("CCAthleticsDialog")) << "asks a question, as if Gao Lin weren't saved";
}

TEST_F(Arena, TheOpenArenaShowsThePointsLeftAfterAPurchaseInTheShop) {
    enter("arena.points = 850");
    tap(Shop);
    tap("Exchange");  // the first item costs 100 points
    tap(ClosePanel);
    stage.run(UntilShown);
    expect({"750"});
}

TEST_F(Arena, TheOpenArenaShowsTheNewForceOfTheDefender) {
    enter();
    expect({"246"});
    GlobelValue::generalMap[Defender].strength += 100;
    GlobelValue::generalMap[Defender].addStrength += 20;  // from the tavern
    stage.run(UntilShown);
    expect({"366"});
}

TEST_F(Arena, TheOpenArenaShowsTheForceFromBetterInsignia) {
    enter();
    expect({"246"});  // his own 96, and 150 from the insignia
    const Packet_S2C_LoadAthleticsInfo better{.defenceGeneralId = Defender, .powerBonus = 250};
    stage.server(on(C_2_S_ENTER_ATHLETICS, sends(S_2_C_ENTER_ATHLETICS, better)));
    announceBattle();
    stage.settle();
    stage.run(UntilShown);
    expect({"346"});  // 96 + 250
}

TEST_F(Arena, TheRightArrowOpensTheNextPageOfDefenders) {
    for (const uint32_t id : {21, 22}) addGeneral(id);  // with them, there are too many generals for one page
    enter("", "CCAthleticsChooseDialog");
    expect({"1/2", "Nobody", "Pang Su"});  // the first choice, and a general
    tap(PreviousPage);
    expect({"1/2"});
    tap(NextPage);
    expect({"2/2"});
    EXPECT_FALSE(stage.shows("Nobody"));
    tap(NextPage);
    expect({"2/2"});
}

TEST_F(Arena, TheFirstGeneralOfAnOpenedPageIsSelected) {
    for (const uint32_t id : {21, 22}) addGeneral(id);  // these two are on the second page. Their strength is 100.
    GlobelValue::s_loadAthleticsInfo.powerBonus = 150;  // from the insignia
    enter("", "CCAthleticsChooseDialog");
    tap(NextPage);
    expect({"Chu Mo", "250"});  // the selected general, and his force: 100 + 150
    EXPECT_TRUE(stage.mentions("Lv 62"));
}

TEST_F(Arena, TheServersTimeIsRequestedAgainIfTheReplyIsLost) {
    loseReply(stage, S_2_C_ATHLETICS_GET_SERVER_TIME);
    enter();
    EXPECT_FALSE(stage.shows("Wu He"));  // the arena needs the time before it shows the opponents
    stage.run(Timeout);
    expect({"Wu He", "12:29:29"});  // the time until the next reward was 12:30:00 before the wait of 31 seconds
}

TEST_F(Arena, HoldingAFingerOnAnOpponentShowsHisDetails) {
    enter();
    stage.touchDown(Opponents[2]);
    stage.frame();
    expect({"CCAthleticsTipsDialog", atRank(12, "force").c_str()});  // the last opponent has rank 12
    EXPECT_FALSE(stage.mentions("from your insignia"));
    stage.touchUp(Opponents[2]);
    stage.frame();
    EXPECT_FALSE(stage.shows("CCAthleticsTipsDialog"));
}

TEST_F(Arena, HoldingAFingerOnTheInsigniaShowsTheirForce) {
    enter();
    stage.touchDown(Insignia);
    stage.frame();
    expect({"150 force from your insignia"});
    stage.touchUp(Insignia);
    stage.frame();
    EXPECT_FALSE(stage.shows("150 force from your insignia"));
}

TEST_F(Arena, TheDetailsOfAnOpponentCloseWithTheArena) {
    enter();
    const int secondFinger = 1;
    stage.touchDown(Opponents[2], secondFinger);
    stage.frame();
    expect({"CCAthleticsTipsDialog"});
    tap("Close");
    EXPECT_FALSE(stage.shows("CCAthleticsTipsDialog"));
}

TEST_F(Arena, TwoOpponentsWithTheSameNameShowTheirOwnDetails) {
    openFarArena();
    const AthleticsPlayer first{"s1", "Twin"}, second{"s2", "Twin"};  // on different servers
    const Packet_S2C_LoadAthleticsInfo twins{
        .rank = 1,
        .defenceGeneralId = Defender,
        .players = {{.player = first, .headId = AnyGeneral}, {.player = second, .headId = AnyGeneral}}};
    const auto details = [](const AthleticsPlayer& player, const char* title) {
        return sends(S_2_C_ATHLETICS_LOAD_RANK_PLAYER_INFO,
                     Packet_S2C_LoadAthleticsRankPlayerInfo{
                         .caption = title, .player = player, .generalId = AnyGeneral, .formationId = 1});
    };
    stage.server(on(Packet_C2S_EnterCrossServerAthletics::cmdId, sends(S_2_C_ENTER_ATHLETICS, twins)));
    stage.server(on(Packet_C2S_CrossServerAthleticsLoadRankPlayerInfo::cmdId,
                    "local server = message:text(48) "  // 48 is the length of this field
                    "if server == 's1' then " +
                        details(first, "Best of s1") + " else " + details(second, "Best of s2") + " end"));
    enter();
    for (const auto& [opponent, title] : {std::pair{Opponents[0], "Best of s1"}, {Opponents[1], "Best of s2"}}) {
        stage.touchDown(opponent);
        stage.frame();
        expect({title});
        stage.touchUp(opponent);
    }
}

TEST_F(Arena, TheGeneralsOfTheBest50PlayersAreHiddenFromOthers) {
    CCAthleticsTipsDialog::Player player;
    player.formationId = 2;  // has five places: 1, 3, 5, 7 and 9
    player.slots = {{.position = 1, .generalId = 2}, {.position = 5, .generalId = 3}};
    const struct {
        uint32_t rank;
        bool isOwn;                    // if the player looks at himself
        int hidden, portraits, empty;  // how many of the five places look like this
    } cases[] = {{50, false, 5, 0, 0}, {50, true, 0, 2, 3}, {51, false, 0, 2, 3}};
    for (const auto& [rank, isOwn, hidden, portraits, empty] : cases) {
        player.rank = rank;
        const bool isModal = true;
        const Ref<CCNode> dialog = addToScene(make<CCAthleticsTipsDialog>(player, isModal, isOwn));
        const auto items = Screen::items();
        const auto count = [&](const char* start) {
            return std::ranges::count_if(items,
                                         [&](auto& item) { return item.node->pictureName().starts_with(start); });
        };
        const char *const questionMark = "UI/suiji001.png", *const portrait = "Image/General/",
                          *const emptyPlace = "c202_1.png";
        EXPECT_EQ(count(questionMark), hidden) << rank;
        EXPECT_EQ(count(portrait), portraits) << rank;
        EXPECT_EQ(count(emptyPlace), empty) << rank;
        dialog->removeFromParent();
    }
}

TEST_F(Arena, TheRankingListsFivePlayersOnAPage) {
    enter("", "CCAthleticsRankDialog");
    expect({"1/20"});  // the arena has 99 players
    expect({"Qian Bo", ("Force " + atRank(1, "force")).c_str()});
    expect({"5"});  // the last rank on this page
    tap(PreviousPage);
    expect({"1/20"});
    tap(NextPage);
    expect({"2/20", "6", "10"});  // the first and the last rank on the second page
    EXPECT_FALSE(stage.shows("5"));
}

TEST_F(Arena, TheLastPageOfTheRankingAlsoShowsThePlayerHimself) {
    enter("", "CCAthleticsRankDialog");
    expect({"18", "newcomer"});
    for (int page = 2; page <= 21; ++page) tap(NextPage);  // one tap more than there are pages
    expect({"20/20", "96", "99"});                         // the arena has 99 players
    EXPECT_FALSE(stage.shows("95"));
    expect({"18", "newcomer"});
}

TEST_F(Arena, TheRankingShowsThePlayersOwnDetails) {
    enter("", "CCAthleticsRankDialog");
    tap("View");  // the button beside his own rank
    expect({"CCAthleticsTipsDialog"});
    EXPECT_EQ(std::ranges::count(stage.texts(), "newcomer"), 2);  // in the ranking and in the details
}

TEST_F(Arena, TheRankingShowsTheDetailsOfAnotherPlayer) {
    enter("", "CCAthleticsRankDialog");
    const CCPoint viewBestPlayer{688, 371};
    tap(viewBestPlayer);
    expect({"CCAthleticsTipsDialog", "Champion"});  // his title
    expect({"1", atRank(1, "level").c_str(), atRank(1, "force").c_str()});
    expect({"Guan Lie"});  // the general who fights his duels
}

TEST_F(Arena, TheRankingOpensEvenIfThePlayersOwnDetailsNeverArrive) {
    enter("unanswered(C_2_S_ATHLETICS_LOAD_RANK_PLAYER_INFO)", "CCAthleticsRankDialog");
    expect({"1/20", "Qian Bo"});  // the first page, and the best player
}

TEST_F(Arena, AnEmptyRankingStillShowsThePlayer) {
    const Packet_S2C_LoadAthleticsRank nobody;
    enter(on(C_2_S_LOAD_ATHLETICS_RANK, sends(S_2_C_LOAD_ATHLETIC_RANK, nobody)), "CCAthleticsRankDialog");
    expect({"1/1", "newcomer"});
}

TEST_F(Arena, TheHistoryListsTheLatestBattleFirst) {
    enter(hasFought({{.secondsAgo = 25 * 3600, .ranksWon = -2, .isAttacker = false},
                     {.secondsAgo = 7 * 3600, .ranksWon = 5, .isVictory = true}}));
    tap(History);
    expect({"7 h ago", "+5", "1 d ago", "-2"});  // the ranks that the player has gained and lost
    const auto texts = stage.texts();
    const auto place = [&](const std::string& text) {
        const auto found = std::ranges::find_if(texts, [&](auto& shown) { return shown.find(text) != shown.npos; });
        EXPECT_NE(found, texts.end()) << text;
        return found - texts.begin();
    };
    EXPECT_LT(place("7 h ago"), place("1 d ago"));
    EXPECT_LT(place("You challenged "), place(" challenged you"));
    EXPECT_LT(place("You won the battle for 20"), place("You lost the battle and fell"));  // a victory brings 20 points
}

TEST_F(Arena, TheHistoryReplaysBattlesOfTheBestPlayers) {
    enter();
    tap(History);
    expect({"1 h ago"});
    tap("Replay");
    leaveDuel();
    leaveBattle();
    // Otherwise the player couldn't share the duel after the battle.
    EXPECT_TRUE(GlobelValue::s_athleticsReportIdMap.contains(GlobelValue::reportId));
}

TEST_F(Arena, APastBattleCanBeShownInTheChat) {
    enter(hasFought({{.secondsAgo = 60, .isAttacker = false}}));
    tap(History);
    tap("Post");
    expect({"Show this battle"});
    tap("Area");  // a chat channel
    const std::string message = stage.lastSent<Packet_C2S_ChatMsg>().content.text.str();
    EXPECT_TRUE(message.ends_with(",Li,newcomer")) << message;  // first the attacker, then the defender
}

TEST_F(Arena, TheHistoryButtonReturnsWhenTheHistoryCloses) {
    enter();
    tap(History);
    EXPECT_FALSE(stage.shows(History));
    tap(CloseHistory);
    EXPECT_FALSE(stage.shows("CCAthleticsHistoryDialog"));
    expect({History});
}

TEST_F(Arena, APastBattleWithoutADuelHasOnlyOneReplayButton) {
    for (const auto& [duel, buttons] : {std::pair{Won, 2}, {NoDuel, 1}}) {
        enter(hasFought({{.secondsAgo = 60, .duel = duel}}));
        tap(History);
        EXPECT_EQ(std::ranges::count(stage.texts(), "Play"), buttons);
        tap(CloseHistory);
        tap("Close");
    }
}

TEST_F(Arena, TheHistoryTellsHowTheDuelBeforeABattleEnded) {
    for (const auto& [duel, sentence] : {std::pair{Won, "You challenged Li, won with 12 morale."},
                                         {Lost, "You challenged Li, lost the duel."},
                                         {NoDuel, "You challenged Li without a duel."}}) {
        enter(hasFought({{.secondsAgo = 60, .duel = duel}}));
        tap(History);
        EXPECT_NE(allTexts().find(sentence), std::string::npos) << sentence;
        closeScreens();
    }
}

TEST_F(Arena, TheHistoryShowsTheAgeOfABattleInSecondsOrMinutes) {
    enter(hasFought({{.secondsAgo = 59 * 60}, {.secondsAgo = 50}}));
    tap(History);
    expect({"59 min ago"});
    EXPECT_TRUE(stage.mentions(" s ago"));
}

TEST_F(Arena, TheHistoryShowsThatALostBattleHasNotChangedTheRank) {
    enter(hasFought({{.secondsAgo = 60, .ranksWon = 0}}));
    tap(History);
    expect({"same rank"});
    // A lost challenge still brings 5 points.
    EXPECT_NE(allTexts().find("You lost the battle for 5 points and kept your rank."), std::string::npos);
}

TEST_F(Arena, AnExchangeInTheShopCostsPoints) {
    enter("arena.points = 700", "CCAthleticsExchangeDialog");
    expect({"700", "100", "Exchanges: 0/3"});  // the player's points, and the price
    tap("Exchange");
    expect({"You get Silver *20000", "600", "Exchanges: 1/3"});  // the first item is silver
}

TEST_F(Arena, AGeneralCanBeExchangedOnlyOnce) {
    enter("arena.points = 1100", "CCAthleticsExchangeDialog");
    tap(SongYi);
    expect({"Song Yi1 lv"});  // his details beside the list
    tap("Exchange");
    expect({"Do you want to spend 500 points on Song Yi?"});
    tap("OK");
    expect({"600", "Exchanges: 1/3"});  // enough points for a second exchange
    stage.sent.clear();
    tap("Exchange");
    EXPECT_FALSE(stage.shows("Do you want to spend 500 points on Song Yi?"));
    EXPECT_TRUE(stage.sent.empty());
}

// No other shop sells these stones, which the smithy sets into equipment.
TEST_F(Arena, TheShopHasAStoneForEachExtraAttribute) {
    GlobelValue::buildings[0]->level = 100;  // the lowest level at which the smithy can use them
    enter("arena.points = 600 player.stones = {}", "CCAthleticsExchangeDialog");
    dragVia({300, 150}, {300, 200}, {300, 390});  // scrolls down
    stage.run(1);
    for (const auto& [picture, notice] : {std::pair{"Image/AttStone/stone_1.png", "You get Small ruby *10"},
                                          {"Image/AttStone/stone_2.png", "You get Small opal *10"},
                                          {"Image/AttStone/stone_3.png", "You get Small topaz *10"}}) {
        tap(picture);
        tap("Exchange");
        expect({notice});
    }
    const std::string smallRubyOpalTopaz = "player.stones[1] .. ' ' .. player.stones[8] .. ' ' .. player.stones[15]";
    EXPECT_EQ(stage.atServer(smallRubyOpalTopaz), "10 10 10");
}

TEST_F(Arena, AnExchangeWithoutEnoughPointsIsRefused) {
    enter("arena.points = 149", "CCAthleticsExchangeDialog");
    tap(TrainingOrder);
    expect({"Training order", "150"});  // the selected item, and its price in points
    tap("Exchange");
    expect({"Not enough points"});
    EXPECT_FALSE(stage.hasSent<Packet_C2S_AthleticsExchangeItem>());
    GlobelValue::s_athleticsGetIntegral.points = 150;
    tap("Exchange");
    EXPECT_TRUE(stage.hasSent<Packet_C2S_AthleticsExchangeItem>());
}

TEST_F(Arena, AnItemFromLevel60CannotBeExchangedAtALowerLevel) {
    for (const uint16_t level : {59, 60}) {
        GlobelValue::buildings[0]->level = level;
        enter("arena.points = 600", "CCAthleticsExchangeDialog");
        dragVia({300, 150}, {300, 200}, {300, 390});  // scrolls down
        stage.run(1);
        tap("Image/Item/dragon_halberd.png");  // costs 600 points
        tap("Exchange");
        EXPECT_EQ(stage.hasSent<Packet_C2S_AthleticsExchangeItem>(), level == 60);
        closeScreens();
    }
}

TEST_F(Arena, TheShopAllowsThreeExchangesADayUpToVipLevel12) {
    enter("arena.exchanges = 3", "CCAthleticsExchangeDialog");
    GlobelValue::charInfo.vipLevel = 12;
    tap("Exchange");
    expect({"You can exchange no more today"});
    EXPECT_FALSE(stage.hasSent<Packet_C2S_AthleticsExchangeItem>());
    GlobelValue::charInfo.vipLevel = 13;  // allows six
    tap("Exchange");
    EXPECT_TRUE(stage.hasSent<Packet_C2S_AthleticsExchangeItem>());
}

TEST_F(Arena, TheOpenShopShowsThePointsEarnedOvernight) {
    enter(UnclaimedReward + std::string("arena.points, arena.exchanges = 700, 3"), "CCAthleticsExchangeDialog");
    expect({"700", "Exchanges: 3/3"});
    Clock::advance(20 * 3600);  // from nine in the morning to five
    stage.settle();
    expect({"1100"});            // the evening has brought the 400 points of the unclaimed reward
    expect({"Exchanges: 0/3"});  // the player can exchange three things on each day, which begins at four
}

TEST_F(Arena, TheShopRequestsItsDataAgainIfTheFirstRequestIsLost) {
    lose(stage, C_2_S_ATHLETICS_GET_INTEGRAL);
    enter("", "CCAthleticsExchangeDialog");
    stage.run(Timeout);
    stage.settle();
    expect({"Exchanges: 0/3"});
    expect({"From level 60 of your main building"});  // a title in the list of items
}

TEST_F(Arena, TheShopSellsTheGeneralInItsQuestionEvenIfAnotherItemIsSelectedBehindIt) {
    enter("arena.points = 1100", "CCAthleticsExchangeDialog");
    tap(SongYi);
    const CCPoint other = stage.placeOf(TrainingOrder);
    const int secondFinger = 1;
    stage.touchDown(other, secondFinger);
    tap("Exchange");
    stage.touchUp(other, secondFinger);  // selects the other item while the question is open
    expect({"Do you want to spend 500 points on Song Yi?"});
    tap("OK");
    expect({"600"});
}

TEST_F(Arena, OnlyTheBoughtGeneralIsSoldOutEvenIfAnotherItemIsSelectedMeanwhile) {
    enter("arena.points = 1100", "CCAthleticsExchangeDialog");
    stage.moveServer(Timeout + 1);  // the reply arrives after the game has stopped waiting for it
    stage.tap(SongYi);
    stage.tap("Exchange");
    stage.tap("OK");
    stage.run(Timeout);
    stage.tap(TrainingOrder);
    stage.run(3);  // until the reply has arrived
    expect({"Exchanges: 1/3"});
    stage.tap(SongYi);
    stage.tap("Exchange");
    EXPECT_FALSE(stage.shows("Do you want to spend 500 points on Song Yi?"));
    stage.tap(TrainingOrder);
    stage.sent.clear();
    stage.tap("Exchange");  // buys it at once. Only generals need a confirmation.
    EXPECT_TRUE(stage.hasSent<Packet_C2S_AthleticsExchangeItem>());
}

TEST_F(Arena, TheRulesShowTheRewardsForRank1AndForThePlayersRank) {
    enter();
    tap("Rules");
    expect({"Rank 1: ", "Gold*120", ",Silver*18000"});  // 600 silver for each of the player's 30 levels
    expect({"Rank 7: "});                               // the lowest rank with a row of its own
    expect({"Your rank is ", "Gold*80"});               // the ranks from 11 to 100 get as much
    EXPECT_TRUE(stage.mentions("You have five challenges a day"));
}

}  // namespace
