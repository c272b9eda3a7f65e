// Tests the arena against the answers in peer/answers/arena.lua. The player begins at rank 18.
#include "state/arena.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <numeric>

#include "engine/Clock.h"
#include "engine/Screen.h"
#include "features/arena/CCAthleticsTipsDialog.h"
#include "net/messages/character.h"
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

struct Arena : PlayerTest {
    // Gives the player rank 18, and makes him strong enough to beat the opponents near that rank.
    Arena() { stage.server("player.arena.rank, player.generals[1].leaderLearnt = 18, 30000"); }
    // Runs a script on the server, then opens a dialog of the arena: enter("arena.used = 5").
    void enter(const std::string& changes = "", const char* dialog = "CCAthleticsDialog") {
        open(dialog, "local arena = player.arena " + changes);
    }
    // The server's next message with this id gets lost.
    void loseReply(int message) {
        stage.server("local told, lost = transmit, " + to_str(message) + R"(
            function transmit(link, bytes)
                if bytes:sub(1, 4) ~= u32(lost) then return told(link, bytes) end
                transmit = told
            end)");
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
    static constexpr const char *EndCoolDown = "c295_1.png", *SaveDefender = "d904.png", *Shop = "c315_1.png",
                                *History = "c09_1.png", *CloseHistory = "c316_1.png";
};

TEST_F(Arena, ShowsThePlayerAndThreeOpponents) {
    enter();
    // The player's rank, points and points of the next reward, his defender's force, the challenges that are left, and
    // the time until the reward
    expect({"18", "850", "+400", "246", "4", "12:30:00"});
    expect({"Wu He", "Li Ming", "Qian Xiu", "16", "104", "13046"});
    tap("Change");
    expect({"Sun Wan", "15"});
    EXPECT_FALSE(stage.shows("Wu He"));
    tap("Close");
    EXPECT_FALSE(stage.shows("CCAthleticsDialog"));
}

TEST_F(Arena, TheShownOpponentIsChallengedEvenIfANewListOfOpponentsArrives) {
    enter();
    const Packet_S2C_LoadAthleticsInfo withoutOpponents{.rank = 1, .defenceGeneralId = 2};
    arrives(sends(S_2_C_ENTER_ATHLETICS, withoutOpponents));
    tap("Fight");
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
    expect({"Wu He", "Li Ming", "Qian Xiu", "850", "12:30:00"});
}

TEST_F(Arena, HoldingAFingerOnANewOpponentShowsHisOwnDetails) {
    enter();
    stage.moveServer(0.5);
    stage.tap("Change");
    stage.run(0.8f);  // the new opponents have arrived, but not the details about them
    announceBattle();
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

TEST_F(Arena, TheRankingNamesTheServerOfAPlayerFromAnotherServer) {
    openFarArena();
    const Packet_S2C_PeerLocalServerId ownServer{.serverId = "s2", .serverName = "Yellow River"};
    arrives(sends(S_2_C_PEER_LOCAL_SERVERID, ownServer));
    enter();
    expect({"Wu He"});
    EXPECT_TRUE(stage.hasSent<Packet_C2S_EnterCrossServerAthletics>());
    EXPECT_FALSE(stage.hasSent<Packet_C2S_EnterAthletics>());
    tap("Ranking");
    expect({"[Red Cliffs] Qian Bo"});  // players from other servers have a prefix
}

TEST_F(Arena, APlayerAtRank1IsNotOfferedHimselfAsAnOpponent) {
    enter("arena.rank = 1");
    expect({"Sun Xiu", "Li Wan", "Wu Chen"});
    EXPECT_EQ(std::ranges::count(stage.texts(), "newcomer"), 0);
}

TEST_F(Arena, AfterAChallengeTheReplayAndTheNewRankAreShown) {
    enter();
    tap("Fight");  // against the last of the three opponents
    stage.run(0.5f);
    EXPECT_EQ(stage.lastSent<Packet_C2S_AthleticsChallengePlayer>().player.name, "Qian Xiu");
    leaveDuel();
    const AthleticsBattleInfo& battle = GlobelValue::s_AthleticsBattleData.battle;
    EXPECT_EQ(GlobelValue::reportId, CCDataUitls::convertReportIdToStr(battle.battleReportId));
    EXPECT_EQ(GlobelValue::s_athleticsReportIdMap[GlobelValue::reportId],
              CCDataUitls::convertReportIdToStr(battle.duelReportId));
    leaveBattle();
    expect({"12", "870", "3"});  // the new rank and points, and the challenges that are left
    EXPECT_TRUE(std::ranges::any_of(stage.texts(), [](const auto& text) { return text.starts_with("9 min 5"); }));
}

TEST_F(Arena, TheBattleIsReplayedEvenIfItsRecordArrivesAfterTheReply) {
    // The server holds the battle's record back until it has sent the next message.
    enter(R"(
        local told, held = transmit
        function transmit(link, bytes)
            if bytes:sub(1, 4) == u32(S_2_C_ATHLETICS_BATTLE_DATA) then held = bytes return end
            told(link, bytes)
            if held then told(link, held) held = nil end
        end)");
    tap("Fight");
    leaveDuel();
    EXPECT_EQ(GlobelValue::reportId,
              CCDataUitls::convertReportIdToStr(GlobelValue::s_AthleticsBattleData.battle.battleReportId));
    leaveBattle();
    expect({"12", "3"});
}

TEST_F(Arena, TheBattleIsReplayedEvenIfTheRecordOfTheDuelIsMissing) {
    enter(R"(
        function duelReport() return 0 end
        page('/BattleReport/000000/0000000000000.dat', function() return '', nil, 404 end))");
    tap("Fight");
    stage.run(0.5f);
    expect({game_str("battle.download.error").c_str()});
    tap(game_str("comfirm").c_str());
    stage.run(0.3f);
    leaveBattle();
    expect({"12", "3"});
}

TEST_F(Arena, TheNewRankIsShownEvenIfTheRecordOfTheBattleNeverArrives) {
    enter();
    loseReply(S_2_C_ATHLETICS_BATTLE_DATA);
    tap("Fight");
    stage.run(3);
    expect({"12", "870", "3"});
}

TEST_F(Arena, NoChallengeIsSentWhileAConfirmationDialogIsOpen) {
    const struct {
        const char *changes, *question;
        bool isUnsaved;
        uint32_t bought;  // number of challenges that are bought when the player agrees
    } cases[] = {{"arena.defence = 1", "Your defence is not saved. Go on?", true, 0},
                 {"arena.defence = 0", "No general defends you. Do you want to fight all the same?", false, 0},
                 {"arena.used = 5", "Do you want to buy a challenge for 10 gold? You have bought 0 today.", false, 1},
                 {"arena.coolDown = now() + 60", "Ending the cool-down costs ", false, 0}};
    for (const auto& [changes, question, isUnsaved, bought] : cases) {
        stage.sent.clear();
        GlobelValue::s_isAthleticsNeedSave = isUnsaved;
        enter("arena.used, arena.coolDown, arena.defence = 1, 0, 2 " + std::string(changes));
        tap("Fight");
        expect({question});
        EXPECT_FALSE(stage.hasSent<Packet_C2S_AthleticsChallengePlayer>()) << question;
        tap("OK");
        EXPECT_EQ(stage.hasSent<Packet_C2S_AthleticsBuyTimes>(), bought) << question;
        EXPECT_NE(stage.hasSent<Packet_C2S_AthleticsChallengePlayer>(), bought) << question;
        GlobelValue::s_isAthleticsNeedSave = false;
        if (!bought) leaveDuel(), leaveBattle();
        tap("Close");
    }
}

TEST_F(Arena, TheVipLevelLimitsHowManyChallengesCanBeBought) {
    const struct {
        uint8_t vip;
        int bought;
        uint32_t gold;
        const char* answer;
    } cases[] = {{0, 0, 500, "Your VIP level allows no more challenges today"},
                 {3, 3, 500, "Your VIP level allows no more challenges today"},
                 {3, 2, 29, "Not enough gold"},
                 {3, 2, 30, "You have one more challenge"},
                 {12, 9, 50, "You have one more challenge"}};
    for (const auto& [vip, bought, gold, answer] : cases) {
        enter("arena.used, arena.bought = 5, " + to_str(bought));
        GlobelValue::charInfo.vipLevel = vip;
        GlobelValue::charInfo.gold = gold;
        tap("Fight");
        tap("OK");
        EXPECT_TRUE(stage.shows(answer)) << int(vip) << " " << bought << " " << gold;
        tap("Close");
        stage.run(4);  // until the toast has disappeared
    }
}

TEST_F(Arena, TheDialogForBuyingAChallengeClosesWhenANewDayBegins) {
    enter("arena.used = 5");
    tap("Fight");
    expect({"CCOKDialog"});
    Clock::advance(19.1 * 3600);  // a new day begins at four in the morning
    stage.run(3);
    EXPECT_FALSE(stage.shows("CCOKDialog"));
}

TEST_F(Arena, ARefusedPurchaseOfAChallengeShowsNoSuccessMessage) {
    const Packet_S2C_AthleticsBuyTimes refused{.usedTimes = 5};
    enter("arena.used = 5 " + on(C_2_S_ATHLETICS_BUY_TIMES, sends(S_2_C_ATHLETICS_BUY_TIMES, refused)));
    GlobelValue::charInfo.vipLevel = 3;
    tap("Fight");
    tap("OK");
    EXPECT_TRUE(stage.hasSent<Packet_C2S_AthleticsBuyTimes>());
    EXPECT_FALSE(stage.shows("You have one more challenge"));
}

TEST_F(Arena, TheOptionDontAskAgainSkipsTheConfirmationBeforeEndingACoolDown) {
    enter("arena.coolDown = now() + 3725");
    expect({"2 min 5 s"});
    tap(EndCoolDown);
    tap(CheckBox);
    tap("OK");
    EXPECT_TRUE(stage.hasSent<Packet_C2S_AthleticsCoolDown>());
    EXPECT_FALSE(stage.hasSent<Packet_C2S_AthleticsChallengePlayer>());
    stage.run(0.5f);
    EXPECT_FALSE(stage.shows(EndCoolDown));

    stage.sent.clear();
    tap("Close");
    enter("arena.coolDown = now() + 59");
    expect({"59 s"});
    GlobelValue::charInfo.gold = 9;
    tap(EndCoolDown);
    expect({"Not enough gold"});
    GlobelValue::charInfo.gold = 10;
    tap(EndCoolDown);
    EXPECT_TRUE(stage.hasSent<Packet_C2S_AthleticsCoolDown>());
}

TEST_F(Arena, ThePlayerCanFightAfterBuyingAChallengeEvenIfTheReplyIsLost) {
    enter();
    loseReply(S_2_C_ATHLETICS_COOL_DOWN);
    stage.server("player.arena.used, player.arena.coolDown = 5, now() + 600");
    announceBattle();
    stage.settle();
    tap(EndCoolDown);
    tap("OK");
    stage.run(Timeout);
    EXPECT_FALSE(stage.shows(EndCoolDown));

    loseReply(S_2_C_ATHLETICS_BUY_TIMES);
    GlobelValue::charInfo.vipLevel = 3;
    tap("Fight");
    tap("OK");
    stage.run(30);
    stage.sent.clear();
    tap("Fight");
    EXPECT_TRUE(stage.hasSent<Packet_C2S_AthleticsChallengePlayer>());
}

TEST_F(Arena, ACoolDownThatEndsBeforeThePlayerAgreesToPayCostsNothing) {
    enter("arena.coolDown = now() + 3");
    tap("Fight");
    stage.run(5);
    tap("OK");
    EXPECT_FALSE(stage.hasSent<Packet_C2S_AthleticsCoolDown>());
    leaveDuel();
}

TEST_F(Arena, ARefusedChallengeOffersToReloadTheArena) {
    enter();
    const Packet_S2C_AthleticsChallengePlayer refused{.usedTimes = 1, .failureKind = 1};
    stage.server(on(C_2_S_ATHLETICS_CHALLENGE_PLAYER, sends(S_2_C_ATHLETICS_CHALLENGE_PLAYER, refused)));
    tap("Fight");
    expect({"The ranking has changed. Reload?"});
    stage.sent.clear();
    tap("OK");
    EXPECT_TRUE(stage.hasSent<Packet_C2S_EnterAthletics>());
}

TEST_F(Arena, TheNextRewardIsOfferedInTheEvening) {
    enter();
    EXPECT_FALSE(stage.shows("Rewards"));
    tap("Claim");
    expect({"Rank 85: Gold*80,Silver*12000, 400 pts?"});
    tap("OK");
    expect({"arena points", "*400", "Silver", "*12000", "Gold", "*80", "1250", "Rewards"});
    EXPECT_FALSE(stage.shows("Claim"));

    // In the evening, the next reward arrives. The server adds the points of the unclaimed reward, and sends the rest
    // by mail.
    stage.server("player.arena.reward = '12,100:5,1,0'");
    Clock::advance(double(GlobelValue::s_rewardEndTimestamp - Clock::now()) + 1);
    stage.run(1);
    expect({"Claim", "23:59:58", "1350"});
    EXPECT_EQ(stage.atServer("player.mails[1].title"), "Arena");
}

TEST_F(Arena, TheConfirmationDialogListsTheRewardsBeforeTheyAreClaimed) {
    // For rank 12: 100 points, 5 materials, and 2 silver for each of the player's 30 levels
    enter("player.arena.reward = '12,100:24,5,0;1,2,1'");
    tap("Claim");
    expect({"Rank 12: Materials*5,Silver*60, 100 pts?"});
}

TEST_F(Arena, TheNextRewardArrivesAtTheSameHourEvenIfSummerTimeBegins) {
    const Zone newYork(Zone::NewYork);
    const int in2026 = 126, march = 2;
    Clock::set(CCDataUitls::getTimeStampByDay(in2026, march, 7, 21, 29, 58));
    enter();
    stage.run(4);  // The rewards have arrived at 21:30. The next night is an hour shorter.
    expect({"22:59:58"});
    const std::string letters = stage.atServer("#player.mails");
    Clock::advance(23 * 3600 - 60);
    stage.run(1.1f);
    EXPECT_EQ(stage.atServer("#player.mails"), letters);
    Clock::advance(120);
    stage.run(1.1f);
    EXPECT_NE(stage.atServer("#player.mails"), letters);
}

TEST_F(Arena, TheClaimButtonDisappearsAtTheSecondTapIfTheFirstReplyIsLost) {
    enter();
    loseReply(S_2_C_ATHLETICS_DRAW_REWARD);
    tap("Claim");
    tap("OK");
    expect({"1250"});
    stage.run(Timeout);
    tap("Claim");
    tap("OK");
    expect({"Rewards"});
    EXPECT_FALSE(stage.shows("Claim"));
}

TEST_F(Arena, LoadsItsDataAgainAtFourInTheMorning) {
    enter();
    stage.sent.clear();
    const double untilReward = double(GlobelValue::s_rewardEndTimestamp - Clock::now());  // it comes at 21:30
    Clock::advance(untilReward + 6.5 * 3600 - 10);
    stage.run(5);
    EXPECT_FALSE(stage.hasSent<Packet_C2S_EnterAthletics>());
    stage.run(10);
    EXPECT_EQ(stage.timesSent<Packet_C2S_EnterAthletics>(), 1);
}

TEST_F(Arena, TheOpenHistoryShowsANewBattle) {
    enter();
    open("CCAthleticsHistoryDialog");
    expect({"1 d ago", "2 h ago"});
    Clock::advance(3600);
    stage.run(0.3f);
    expect({"3 h ago"});
    arrives(R"(player.arena.battles[3] =
            { time = now() - 600, change = 2, attacks = false, won = true, duel = 4, name = lords[3].name }
        received(player.link, u32(C_2_S_ENTER_ATHLETICS)))");
    stage.run(0.3f);
    expect({"10 min ago"});
}

TEST_F(Arena, LeavingWithAnUnsavedDefenderAsksForConfirmation) {
    Formation_Info formation{.id = 1, .level = 1, .places = {{.position = 2, .generalId = 3}}};
    GlobelValue::allFormationInfo.activeId = formation.id;
    GlobelValue::formations[formation.id] = &formation;
    enter();
    tap("Choose");
    tap("Mei Lan");
    tap("Choose");  // the button in the list of generals
    expect({"He stands in your formation. Do you want to take him out of it?"});
    tap("OK");
    EXPECT_EQ(stage.lastSent<Packet_C2S_FormationRemoveGenaral>().generalId, 3u);
    tap(ClosePanel);
    tap("Close");
    expect({"Your defence is not saved. Leave?"});
    tap("Cancel");
    tap(SaveDefender);
    tap("OK");
    EXPECT_EQ(stage.lastSent<Packet_C2S_AthleticsSave>().generalId, 3u);
    expect({"Your defence is saved"});
    tap("Close");
    EXPECT_FALSE(stage.shows("CCAthleticsDialog"));
}

TEST_F(Arena, TheConfirmedDefenderIsSavedEvenIfTheSelectionChangesBeforeTheReply) {
    const auto choose = [this](const char* general) {
        stage.tap("Choose");
        stage.run(0.4f);
        stage.tap(general);
        stage.tap("Choose");
        stage.tap(ClosePanel);
        stage.run(0.4f);
    };
    enter();
    choose("Gao Lin");
    stage.moveServer(32);
    stage.tap(SaveDefender);
    stage.run(0.4f);
    stage.tap("OK");
    stage.run(Timeout);
    choose("Nobody");
    stage.run(3);  // until the reply has arrived
    choose("Gao Lin");
    stage.tap("Close");  // asks nothing, because Gao Lin is saved
    stage.run(0.1f);
    EXPECT_FALSE(stage.shows("CCAthleticsDialog"));
}

TEST_F(Arena, TheOpenArenaShowsThePointsLeftAfterAPurchaseInTheShop) {
    enter("arena.points = 850");
    tap(Shop);
    tap("Exchange");
    tap(ClosePanel);
    stage.run(0.6f);
    expect({"750"});
}

TEST_F(Arena, TheOpenArenaShowsTheNewForceOfTheDefender) {
    enter();
    expect({"246"});
    const uint32_t defender = 2;
    GlobelValue::generalMap[defender].strength += 100;
    stage.run(0.6f);
    expect({"346"});
    const Packet_S2C_LoadAthleticsInfo strongerBy100{.defenceGeneralId = defender, .powerBonus = 250};
    stage.server(on(C_2_S_ENTER_ATHLETICS, sends(S_2_C_ENTER_ATHLETICS, strongerBy100)));
    announceBattle();
    stage.settle();
    stage.run(0.6f);
    expect({"446"});
}

TEST_F(Arena, TheRightArrowOpensTheNextPageOfDefenders) {
    addGeneral(15);
    addGeneral(16);
    GlobelValue::s_loadAthleticsInfo.powerBonus = 150;
    enter("", "CCAthleticsChooseDialog");
    expect({"Nobody", "1/2", "Pang Su"});
    tap(PreviousPage);
    expect({"1/2"});
    tap(NextPage);
    expect({"2/2", "250"});  // the first general of this page is selected
    EXPECT_FALSE(stage.shows("Nobody"));
    tap(NextPage);
    expect({"2/2"});
}

TEST_F(Arena, TheServersTimeIsRequestedAgainIfTheReplyIsLost) {
    loseReply(S_2_C_ATHLETICS_GET_SERVER_TIME);
    enter();
    EXPECT_FALSE(stage.shows("Wu He"));
    stage.run(Timeout);
    expect({"Wu He", "12:29:29"});
}

TEST_F(Arena, HoldingAFingerOnAnOpponentShowsHisDetails) {
    enter();
    stage.touchDown(Opponents[2]);
    stage.frame();
    expect({"CCAthleticsTipsDialog", "13974"});
    stage.touchUp(Opponents[2]);
    stage.touchDown(Insignia);
    stage.frame();
    EXPECT_FALSE(stage.shows("CCAthleticsTipsDialog"));
    expect({"150 force from your insignia"});
    stage.touchUp(Insignia);
    stage.frame();
    EXPECT_FALSE(stage.shows("150 force from your insignia"));
}

TEST_F(Arena, TheDetailsOfAnOpponentCloseWithTheArena) {
    enter();
    stage.touchDown(Opponents[2], 1);
    stage.frame();
    expect({"CCAthleticsTipsDialog"});
    tap("Close");
    EXPECT_FALSE(stage.shows("CCAthleticsTipsDialog"));
}

TEST_F(Arena, TwoOpponentsWithTheSameNameShowTheirOwnDetails) {
    openFarArena();
    const auto twin = [](const char* server) {
        return AthleticsPlayerInfo{.player = {server, "Twin"}, .rank = 3, .headId = 2, .country = 1, .statB = 9};
    };
    const Packet_S2C_LoadAthleticsInfo twins{.rank = 1, .defenceGeneralId = 2, .players = {twin("s1"), twin("s2")}};
    stage.server(on(Packet_C2S_EnterCrossServerAthletics::cmdId, sends(S_2_C_ENTER_ATHLETICS, twins)));
    stage.server(on(Packet_C2S_CrossServerAthleticsLoadRankPlayerInfo::cmdId, R"(
        local server, rank, general, formation, force, level = message:text(48), 3, 2, 1, 0, 9
        send(S_2_C_ATHLETICS_LOAD_RANK_PLAYER_INFO, text(30, 'Best of ' .. server), text(48, server), text(36, 'Twin'),
            u32(rank), u32(general), u32(formation), u32(force), i16(level), i16(0), u8(0)))"));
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
    player.formationId = 2;  // this formation uses the places 1, 3, 5, 7 and 9
    player.slots = {{.position = 1, .generalId = 2}, {.position = 5, .generalId = 3}};
    const struct {
        uint32_t rank;
        bool isOwn;
        int secret, portraits, empty;
    } cases[] = {{50, false, 5, 0, 0}, {50, true, 0, 2, 3}, {51, false, 0, 2, 3}};
    for (const auto& [rank, isOwn, secret, portraits, empty] : cases) {
        player.rank = rank;
        const Ref<CCNode> dialog = addToScene(make<CCAthleticsTipsDialog>(player, true, isOwn));
        const auto items = Screen::items();
        const auto count = [&](const char* start) {
            return std::ranges::count_if(items,
                                         [&](auto& item) { return item.node->pictureName().starts_with(start); });
        };
        EXPECT_EQ(count("UI/suiji001.png"), secret) << rank;
        EXPECT_EQ(count("Image/General/"), portraits) << rank;
        EXPECT_EQ(count("c202_1.png"), empty) << rank;
        dialog->removeFromParent();
    }
}

TEST_F(Arena, TheLastPageOfTheRankingAlsoShowsThePlayerHimself) {
    enter("", "CCAthleticsRankDialog");
    expect({"1/20", "Qian Bo", "Force 16691", "18", "newcomer"});
    tap(PreviousPage);
    expect({"1/20", "Qian Bo"});
    for (int page = 2; page <= 21; ++page) tap(NextPage);
    expect({"20/20", "96", "99", "newcomer"});
    EXPECT_FALSE(stage.shows("95"));
    EXPECT_EQ(stage.lastSent<Packet_C2S_LoadAthleticsRank>().blockNumber, 10);
    tap("View");  // details about the player himself, which the game already has
    expect({"CCAthleticsTipsDialog"});
}

TEST_F(Arena, TheRankingOpensEvenIfThePlayersOwnDetailsNeverArrive) {
    enter("unanswered(C_2_S_ATHLETICS_LOAD_RANK_PLAYER_INFO)", "CCAthleticsRankDialog");
    expect({"1/20", "Qian Bo"});
}

TEST_F(Arena, AnEmptyRankingStillShowsThePlayer) {
    const Packet_S2C_LoadAthleticsRank nobody;
    enter(on(C_2_S_LOAD_ATHLETICS_RANK, sends(S_2_C_LOAD_ATHLETIC_RANK, nobody)), "CCAthleticsRankDialog");
    expect({"1/1", "newcomer"});
}

TEST_F(Arena, TheHistoryListsTheLatestBattleFirst) {
    enter();
    tap(History);
    const auto texts = stage.texts();
    const auto place = [&](const std::string& text) {
        const auto found = std::ranges::find_if(texts, [&](auto& shown) { return shown.find(text) != shown.npos; });
        EXPECT_NE(found, texts.end()) << text;
        return found - texts.begin();
    };
    EXPECT_LT(place("You challenged "), place(" challenged you"));
    EXPECT_LT(place("You won the battle for 20"), place("You lost the battle and fell"));
    expect({"+5", "2 h ago", "-2", "1 d ago", "Play"});
    tap("Replay");  // replays a battle of one of the three best players
    leaveDuel();
    leaveBattle();
    EXPECT_EQ(GlobelValue::s_athleticsReportIdMap.count(GlobelValue::reportId), 1u);
    tap(CloseHistory);
    expect({History});
}

TEST_F(Arena, APastBattleWithoutADuelHasOnlyOneReplayButton) {
    enter(
        "for i, age in ipairs({ 59 * 60, 50 }) do arena.battles[i] = "
        "{ time = now() - age, change = 0, attacks = true, won = false, duel = 5, name = 'Li' } end");
    tap(History);
    const auto texts = stage.texts();
    EXPECT_EQ(std::ranges::count(texts, "Play"), 2);  // one for each battle
    const std::string lines = std::accumulate(texts.begin(), texts.end(), std::string());
    EXPECT_NE(lines.find("You lost the battle for 5 points and kept your rank."), lines.npos);
    EXPECT_NE(lines.find(" s ago"), lines.npos);
    expect({"same rank", "59 min ago"});
}

TEST_F(Arena, TheShopAllowsThreeExchangesADay) {
    enter("arena.points = 700", "CCAthleticsExchangeDialog");
    expect({"700", "100", "Exchanges: 0/3", "From level 60 of your main building"});
    tap("Exchange");
    expect({"You get Silver *20000", "600", "Exchanges: 1/3"});
    tap("Image/General/songyi.png");
    tap("Exchange");
    expect({"Do you want to spend 500 points on Song Yi?"});
    tap("OK");
    expect({"100", "Exchanges: 2/3"});
    stage.sent.clear();
    tap("Exchange");  // the player can get this general only once
    tap("Image/Item/training_order.png");
    tap("Exchange");
    expect({"Not enough points"});
    GlobelValue::s_athleticsGetIntegral.exchangeCount = 3;
    tap("Exchange");
    expect({"You can exchange no more today"});
    EXPECT_TRUE(stage.sent.empty());
}

TEST_F(Arena, TheOpenShopShowsThePointsEarnedOvernight) {
    enter("arena.points, arena.exchanges = 700, 3", "CCAthleticsExchangeDialog");
    expect({"700", "Exchanges: 3/3"});
    stage.moveServer(0);  // otherwise only one message per frame would arrive, and the night brings many
    Clock::advance(20 * 3600);
    stage.run(1);
    const std::string points = stage.atServer("player.arena.points");
    EXPECT_NE(points, "700") << "his rank brings some every evening";
    expect({points.c_str(), "Exchanges: 0/3"});
}

TEST_F(Arena, TheShopRequestsItsDataAgainIfTheFirstRequestIsLost) {
    lose(stage, C_2_S_ATHLETICS_GET_INTEGRAL);
    enter("", "CCAthleticsExchangeDialog");
    stage.run(Timeout + 1);
    expect({"Exchanges: 0/3", "From level 60 of your main building"});
}

// A second finger rests on another item, and lifts while the question is open.
TEST_F(Arena, TheShopSellsTheGeneralInItsQuestionEvenIfAnotherItemIsSelectedBehindIt) {
    enter("arena.points = 1100", "CCAthleticsExchangeDialog");
    tap("Image/General/songyi.png");
    const CCPoint other = stage.placeOf("Image/Item/training_order.png");
    stage.touchDown(other, 1);
    tap("Exchange");
    stage.touchUp(other, 1);
    expect({"Do you want to spend 500 points on Song Yi?"});
    tap("OK");
    expect({"600"});
}

TEST_F(Arena, OnlyTheBoughtGeneralIsSoldOutEvenIfAnotherItemIsSelectedMeanwhile) {
    enter("arena.points = 1100", "CCAthleticsExchangeDialog");
    stage.moveServer(32);
    stage.tap("Image/General/songyi.png");
    stage.tap("Exchange");
    stage.tap("OK");
    stage.run(Timeout);
    stage.tap("Image/Item/training_order.png");
    stage.run(3);
    expect({"Exchanges: 1/3"});
    stage.tap("Image/General/songyi.png");
    stage.tap("Exchange");
    EXPECT_FALSE(stage.shows("OK")) << "asks whether he wants to buy the same general again";
    stage.tap("Image/Item/training_order.png");
    stage.sent.clear();
    stage.tap("Exchange");
    EXPECT_TRUE(stage.hasSent<Packet_C2S_AthleticsExchangeItem>());
}

TEST_F(Arena, TheRulesShowTheRewardsForRank1AndForThePlayersRank) {
    enter();
    tap("Rules");
    expect({"Your rank is ", "Rank 1: ", "Gold*120", ",Silver*18000", "Gold*80"});
}

}  // namespace
