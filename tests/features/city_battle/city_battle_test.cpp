#include "state/city_battle.h"

#include "engine/Clock.h"
#include "features/city_battle/CityBattle.h"
#include "features/city_battle/CityEnterScene.h"
#include "net/messages/character.h"
#include "net/messages/chat.h"
#include "net/messages/city.h"
#include "net/messages/city_life.h"
#include "net/messages/server.h"
#include "state/CCDataUitls.h"
#include "state/chat.h"
#include "state/GlobelValue.h"
#include "state/Reward.h"
#include "support/lose.h"
#include "support/PlayerTest.h"

using namespace Protocol;
namespace G = GlobelValue;

using Fight = Packet_S2C_CityDefenseBattleFightResult;
static int score() { return G::s_cityBattleShowCredit.score; }
static bool& isAutomatic = G::s_isStartCityBattleHangUp;  // true while the game plays for the player
static std::string sendsScore(int32_t score) {
    return sends(S_2_C_CITY_DEFENSE_BATTLE_SHOW_CREDIT, Packet_S2C_CityDefenseBattleShowCredit{score});
}
// The player has booked a battlefield. Nobody else waits there.
static const std::string confirmsBooking =
    sends(S_2_C_CITY_DEFENSE_BATTLE_WAIT_LIST, Packet_S2C_CityDefenseBattleWaitList{});
static const std::string refuses = "send(S_2_C_CITY_DEFENSE_BATTLE_ERROR_MESSAGE, u8(1))";

struct CityDefence : VeteranTest {
    // These variables outlive the test, so reset them here.
    ~CityDefence() override {
        isAutomatic = G::s_isAutoEnterCityBattle = false;
        G::s_cityBattleFightNeedCoolDown5S = 0;
        G::s_cityBattleMyBattles.clear();
    }

    static constexpr const char *Lobby = "CityEnterScene", *WaitingRoom = "BattleTeamDialog",
                                *Battlefield = "CityBattleFightLayer", *Result = "CityBattleResultDialog",
                                *City = "CCMainCtiyScene", *Question = "CCOKDialog", *WaitIndicator = "CCProgress";

    // In the lobby, and in its shop
    static constexpr CCPoint Ranking{760, 410}, BuyGoods{700, 30};
    // In the dialog that shows the player's reward
    static constexpr CCPoint RaiseReward{430, 180}, RaiseRewardGreatly{550, 180};
    // On the battlefield
    static constexpr CCPoint FirstSlot{480, 95}, BuyItem{640, 230}, ReturnToCamp{760, 95}, PromoteSoldiers{230, 160};
    static constexpr CCPoint Draft{45, 395}, InspireForCoins{45, 335}, InspireForGold{130, 335};

    // What the game buys first while it plays for the player
    enum Purchase { BuyNothing = -1, BuyPromotions, BuySwords };
};

struct CityDefenceLobby : CityDefence {
    static constexpr float UntilBattle = 16;                   // seconds from the booking until the battle begins
    static constexpr char ButtonWithoutBooking[] = "Collect";  // the lobby hides it from players with a booking

    CityDefenceLobby() { openLobby(); }
    void openLobby() {
        open(Lobby);
        stage.run(1.5f);
    }
    // Taps "Book" on one of the three battlefields. `OwnField` fits the player's level. For the others, the game first
    // asks whether he really wants them.
    enum Field : uint8_t { LowField = 1, MiddleField, OwnField };
    void tapBook(Field field) {
        stage.tap({200.f * float(field), 157});
        stage.run(0.2f);
    }
    // The player withdraws, but the server ignores it, because the battle is about to begin.
    void withdrawTooLate() {
        stage.server("unanswered(C_2_S_CITY_DEFENSE_BATTLE_QUIT)");
        tap("Withdraw");
        stage.run(1);
    }
    void beginBattle() {
        stage.server("player.defence.waiting.count = 16 player.defence.waiting.begins = now()");
        stage.run(2);
    }
};

TEST_F(CityDefenceLobby, TheLobbyShowsHowManyPlayersHaveBookedEachBattlefield) {
    const Packet_S2C_CityDefenseBattleSignupStatus booked{.players = {5, 8, 12}};
    stage.server(
        on(C_2_S_CITY_DEFENSE_BATTLE_LOAD_SIGNUP_STATUS, sends(S_2_C_CITY_DEFENSE_BATTLE_SIGNUP_STATUS, booked)));
    stage.run(2);  // until the lobby has requested the numbers again
    expect({"Booked 5/20", "Booked 8/20", "Booked 12/20"});
}

TEST_F(CityDefenceLobby, TheHighestBattlefieldIsBookedWithoutAQuestion) {
    G::buildings[0]->level = 181;  // it opens at this level
    openLobby();
    tapBook(OwnField);
    EXPECT_EQ(stage.lastSent<Packet_C2S_CityDefenseBattleAttend>().entryLevel, OwnField);
}

TEST_F(CityDefenceLobby, AtLevel180TheMiddleBattlefieldIsTheHighest) {
    G::buildings[0]->level = 180;
    openLobby();
    tapBook(OwnField);  // the highest battlefield is still closed
    EXPECT_FALSE(stage.hasSent<Packet_C2S_CityDefenseBattleAttend>());
    tapBook(MiddleField);
    EXPECT_EQ(stage.lastSent<Packet_C2S_CityDefenseBattleAttend>().entryLevel, MiddleField);
}

TEST_F(CityDefenceLobby, ABattlefieldBelowThePlayersLevelIsBookedOnlyAfterAQuestion) {
    tapBook(LowField);
    EXPECT_FALSE(stage.hasSent<Packet_C2S_CityDefenseBattleAttend>());
    expect({"This field is far below your level, and so is its reward. Book it all the same?"});
    tap("OK");
    EXPECT_EQ(stage.lastSent<Packet_C2S_CityDefenseBattleAttend>().entryLevel, LowField);
}

TEST_F(CityDefenceLobby, APlayerLearnsThatASecondBattleBringsNoReward) {
    stage.server("player.defence.battles = 1");  // today
    openLobby();
    tapBook(OwnField);
    expect({"You have had today's reward, and this battle brings none. Go on?"});
    tap("OK");
    expect({WaitingRoom});
}

TEST_F(CityDefenceLobby, TheWaitingRoomHidesTheNamesOfTheOtherPlayers) {
    tapBook(OwnField);
    expect({"veteran", "Ally 2", "Enemy 6"});  // the others have numbers instead of names
}

TEST_F(CityDefenceLobby, TheWaitingRoomCountsThePlayersWhoJoin) {
    tapBook(OwnField);
    stage.run(4);  // a player joins every second, until 16 are waiting
    expect({"16/20", "Ally 8", "Enemy 8"});
}

TEST_F(CityDefenceLobby, AnInvitationLinksToTheBookedBattlefield) {
    tapBook(OwnField);
    stage.run(4);  // now 16 of 20 players are waiting
    tap("Invite");
    expect({"The invitation has been sent."});
    // The chat shows the text from `link` on as a link "Attack".
    const std::string cityDefence = "20", battlefield = to_str(int(OwnField)), unusedFields = "1,1";
    const std::string link = "multibattle.label.attackLink" + cityDefence + "," + battlefield + "," + unusedFields;
    EXPECT_EQ(stage.lastSent<Packet_C2S_ChatMsg>().content.text.str(),
              "Come and defend the city! There is room for 4 more." + link);
}

TEST_F(CityDefenceLobby, AnInvitationFromTheChatBooksItsBattlefield) {
    G::buildings[0]->level = 181;  // the highest battlefield opens at this level
    // The chat stores the fields of the link that the player has tapped.
    G::m_chatAutoJoinTeam = true;
    G::m_chatAutoJoinTeamStr = {InvitationTo::CityBattle, to_str(int(OwnField)), "1", "1"};
    openLobby();
    EXPECT_EQ(stage.lastSent<Packet_C2S_CityDefenseBattleAttend>().entryLevel, OwnField);
}

// The player has followed an invitation to a campaign, but left it before he could join the team.
TEST_F(CityDefenceLobby, AnInvitationToACampaignBooksNoBattlefield) {
    G::m_chatAutoJoinTeam = true;
    G::m_chatAutoJoinTeamStr = {InvitationTo::CampaignTeam, to_str(int(OwnField)), "s1", "78", "2", "0", "0", "0"};
    openLobby();
    EXPECT_FALSE(stage.hasSent<Packet_C2S_CityDefenseBattleAttend>());
}

TEST_F(CityDefenceLobby, ThePlayerCannotInviteTwiceWithinTenSeconds) {
    tapBook(OwnField);
    tap("Invite");
    tap("Invite");
    expect({"Wait a little before you invite again"});
    EXPECT_EQ(stage.timesSent<Packet_C2S_ChatMsg>(), 1);
    stage.run(10);
    tap("Invite");
    EXPECT_EQ(stage.timesSent<Packet_C2S_ChatMsg>(), 2);
}

TEST_F(CityDefenceLobby, ThePlayerEntersTheBattleFromTheWaitingRoom) {
    tapBook(OwnField);
    stage.run(UntilBattle);
    tap("To the walls");
    stage.run(0.2f);
    expect({Battlefield});
    EXPECT_EQ(CityEnterScene::getBattleMenu(), nullptr);  // the lobby and its buttons no longer exist
}

TEST_F(CityDefenceLobby, APlayerWhoHasWithdrawnCannotBookAgainForAMinute) {
    tapBook(OwnField);
    tap("Withdraw");
    stage.run(1.1f);  // after a second, the booking is cancelled
    EXPECT_TRUE(G::s_cityBattleWaitPlayerList.players.empty());
    stage.sent.clear();
    tapBook(OwnField);
    EXPECT_FALSE(stage.hasSent<Packet_C2S_CityDefenseBattleAttend>());
    EXPECT_TRUE(stage.mentions("You may book again in "));
    tap("OK");
    stage.run(60);
    tapBook(OwnField);
    EXPECT_TRUE(stage.hasSent<Packet_C2S_CityDefenseBattleAttend>());
    expect({WaitingRoom});
}

TEST_F(CityDefenceLobby, TheCountdownToTheClosingTimeStartsAgainOnTheNextDay) {
    Clock::advance(24 * 3600);
    stage.run(1.1f);
    stage.settle();
    const int32_t left = G::s_cityDefenseBattleStatus.left(Packet_S2C_CityDefenseBattleStatus::UntilClosed);
    EXPECT_GT(left, 0);
    expect({CCDataUitls::getTimeHourStr(left).c_str()});
}

TEST_F(CityDefenceLobby, ARefusedBookingShowsAnErrorAndClosesTheWaitingRoom) {
    stage.server(on(C_2_S_CITY_DEFENSE_BATTLE_ATTEND, refuses));
    tapBook(OwnField);
    stage.run(1);
    expect({"That did not work"});
    EXPECT_FALSE(stage.shows(WaitingRoom) || stage.shows("Withdraw"));
    expect({ButtonWithoutBooking});
}

TEST_F(CityDefenceLobby, ThePlayerCanBookAnotherBattlefieldAfterARefusal) {
    stage.server(on(C_2_S_CITY_DEFENSE_BATTLE_ATTEND, refuses));
    tapBook(OwnField);
    stage.run(1);
    stage.server(on(C_2_S_CITY_DEFENSE_BATTLE_ATTEND, confirmsBooking));
    tapBook(MiddleField);
    expect({"A higher field with a better reward is open to you. Book this one all the same?"});
    tap("OK");
    expect({WaitingRoom, "1/20"});  // only he waits there
    EXPECT_FALSE(stage.shows(WaitIndicator));
}

TEST_F(CityDefenceLobby, ABookingIsSentAgainIfTheRequestIsLost) {
    lose(stage, C_2_S_CITY_DEFENSE_BATTLE_ATTEND);
    tapBook(OwnField);
    stage.run(Timeout);
    EXPECT_EQ(stage.timesSent<Packet_C2S_CityDefenseBattleAttend>(), 2);
    expect({"veteran"});  // the waiting room lists him
}

TEST_F(CityDefenceLobby, APlayerWhoWithdrawsTooLateIsStillCalledToTheBattle) {
    tapBook(OwnField);
    withdrawTooLate();
    beginBattle();
    tap("To the walls");
    stage.run(0.2f);
    expect({Battlefield});
}

TEST_F(CityDefenceLobby, TheCallToBattleWaitsUntilThePlayerClosesTheShop) {
    tapBook(OwnField);
    withdrawTooLate();  // closes the waiting room, so that he can open the shop
    tap("Exchange");
    beginBattle();
    EXPECT_FALSE(stage.shows(WaitingRoom) || stage.shows("To the walls"));
    stage.tap(CloseDialog);
    stage.run(0.4f);
    expect({"To the walls"});
}

TEST_F(CityDefenceLobby, TapsOnTheChatDoNotReachTheLobbyBelowEvenAfterAReplay) {
    tap("Chat");
    CCDirector::shared().pushScene(make<CCScene>());  // as if the player watched a replay
    stage.run(0.1f);
    CCDirector::shared().popScene();
    stage.run(0.4f);
    tap("Send");  // covers the lobby's button "Leave"
    expect({"CCChatDialog", Lobby});
}

TEST_F(CityDefenceLobby, ClosingTheChatUncoversTheLobbysButtons) {
    tap("Chat");
    EXPECT_FALSE(stage.shows("Leave"));
    stage.tap(CloseDialog);
    expect({"Leave"});
}

TEST_F(CityDefenceLobby, TapsOnTheRankingDoNotBookTheBattlefieldBelow) {
    stage.tap(Ranking);
    tapBook(OwnField);
    EXPECT_FALSE(stage.hasSent<Packet_C2S_CityDefenseBattleAttend>());
}

TEST_F(CityDefenceLobby, ThePlayerIsCalledToTheBattleAgainIfHisRequestIsLost) {
    tapBook(OwnField);
    stage.run(UntilBattle);
    lose(stage, C_2_S_CITY_DEFENSE_BATTLE_RE_ENTER);
    stage.tap("To the walls");
    stage.run(Timeout + 0.4f);  // until the player has seen that he is called again
    tap("To the walls");
    stage.run(0.2f);
    expect({Battlefield});
}

TEST_F(CityDefenceLobby, APlayerWhoEntersTooLateReturnsToTheLobby) {
    tapBook(OwnField);
    stage.run(UntilBattle);
    stage.server("player.defence.battle = nil player.defence.battles = 1");  // the battle has just ended
    stage.tap("To the walls");
    stage.run(3);
    expect({ButtonWithoutBooking});
    EXPECT_FALSE(stage.shows(WaitingRoom));
}

TEST_F(CityDefenceLobby, TheCallToBattleDisappearsWhenTheBattleEnds) {
    tapBook(OwnField);
    stage.run(UntilBattle);
    expect({"To the walls"});
    stage.server("player.defence.battle.began = 0");  // so long ago that the battle ends at once
    stage.run(2);
    EXPECT_FALSE(stage.shows("To the walls") || stage.shows(WaitingRoom));
    expect({ButtonWithoutBooking});
}

TEST_F(CityDefenceLobby, AutomaticPlayBooksTheHighestBattlefieldOfThePlayersLevelAndEntersTheBattle) {
    G::buildings[0]->level = 180;                 // the highest battlefield opens at level 181
    const CCPoint enterWithoutQuestion{596, 52};  // an option in the settings
    tap("Automatic");
    stage.tap(enterWithoutQuestion);
    tap("Start");
    EXPECT_EQ(stage.lastSent<Packet_C2S_CityDefenseBattleAttend>().entryLevel, MiddleField);
    stage.run(UntilBattle);
    expect({Battlefield});
    EXPECT_TRUE(isAutomatic);
    EXPECT_FALSE(G::s_isAutoStartCityBattleHangUp);  // "Start" was for this battle only
}

TEST_F(CityDefenceLobby, TapsOnTheCallToBattleDoNotChangeTheSettingsBelow) {
    const CCPoint buyShields{598, 280};  // an option in the settings. Later, the call to battle covers it
    tap("Automatic");
    tap("Start");  // books a battlefield. The settings stay open
    G::s_firstBuy = BuyNothing;
    tap(buyShields);
    EXPECT_NE(G::s_firstBuy, BuyNothing);
    G::s_firstBuy = BuyNothing;
    stage.run(UntilBattle);
    expect({"The city is under attack. Defend it?"});
    tap(buyShields);
    EXPECT_EQ(G::s_firstBuy, BuyNothing);
}

// Each day, the player can collect a reward without a battle. It costs gold below VIP level 8 and city level 150.
struct DailyDefenceReward : CityDefenceLobby {
    void collect() {
        tap("Collect");
        tap("OK");
    }
};

TEST_F(DailyDefenceReward, APlayerOfALowLevelNeeds20GoldForTheReward) {
    G::charInfo.gold = 19;
    G::charInfo.vipLevel = 7;      // from VIP level 8, the reward is free
    G::buildings[0]->level = 149;  // from level 150, too
    tap("Collect");
    expect({"20 gold"});
    tap("OK");
    expect({"You do not have enough gold"});
    G::charInfo.gold = 20;
    collect();
    EXPECT_TRUE(stage.hasSent<Packet_C2S_CityDefenseBattleDrawRewardOnce>());
}

TEST_F(DailyDefenceReward, TheRewardIsFreeFromVipLevel8OrCityLevel150) {
    const struct { uint8_t vipLevel, cityLevel; } players[] = {{8, 149}, {7, 150}};
    for (const auto& [vipLevel, cityLevel] : players) {
        G::charInfo.vipLevel = vipLevel;
        G::buildings[0]->level = cityLevel;
        tap("Collect");
        expect({"Collect the reward without a battle?", "This counts as today's battle."});
        tap("Cancel");
    }
}

TEST_F(DailyDefenceReward, ARefusedRewardShowsAnError) {
    stage.server(on(C_2_S_CITY_DEFENSE_BATTLE_DRAW_REWARD_ONCE, refuses));
    collect();
    expect({"That did not work"});
    EXPECT_FALSE(stage.shows(WaitIndicator));
}

TEST_F(DailyDefenceReward, TheRewardCanBeRaisedGreatlyFor100Gold) {
    const int before = score();
    const uint32_t gold = G::charInfo.gold;
    collect();
    expect({VictoryTitle, "200", "1.0"});  // as after a victory: a title, the reward and its factor
    stage.tap(RaiseRewardGreatly);
    stage.run(0.1f);
    expect({"Raise it greatly for at most 200 gold?"});  // names twice the real price
    G::charInfo.gold = 100;
    tap("OK");
    expect({"600", "3.0"});
    EXPECT_EQ(score(), before + 600);
    EXPECT_EQ(G::charInfo.gold, gold - 100);
}

TEST_F(DailyDefenceReward, TheSmallRaiseIsNotOfferedAfterTheGreatOne) {
    collect();
    stage.tap(RaiseRewardGreatly);
    stage.run(0.1f);
    tap("OK");
    stage.tap(RaiseReward);
    stage.run(0.1f);
    EXPECT_FALSE(stage.shows(Question));
}

TEST_F(DailyDefenceReward, BothKindsOfRaisesHaveALimit) {
    const struct {
        CCPoint offer;
        std::vector<const char*> factors;  // after each raise
    } cases[] = {{RaiseReward, {"1.5", "2.0", "2.5"}}, {RaiseRewardGreatly, {"4.5", "5.0"}}};
    collect();
    for (const auto& [offer, factors] : cases) {
        for (const char* factor : factors) {
            tap(offer), tap("OK");
            expect({factor});
        }
        tap(offer);
        EXPECT_FALSE(stage.shows(Question));
    }
}

TEST_F(DailyDefenceReward, TheRewardCannotBeCollectedAfterABattle) {
    stage.server("player.defence.battles = 1");
    openLobby();
    tap("Collect");
    expect({"You have had today's reward"});
}

TEST_F(DailyDefenceReward, TheRewardCanOnlyBeCollectedOnceADay) {
    collect();
    tap("OK");  // closes the reward
    tap("Collect");
    expect({"You have had today's reward"});
}

// The player pays with the points of his score.
struct CityDefenceShop : CityDefenceLobby {
    CityDefenceShop() {
        setScore(2400);
        tap("Exchange");
    }
    void setScore(int points) {
        arrives("local score = 33 charge(score, owned(score) - " + to_str(points) + ") " + sendsScore(points));
        stage.run(0.2f);
    }
};

TEST_F(CityDefenceShop, EquipmentCannotBeBoughtIfTheStorageIsFull) {
    G::charInfo.storageUsed = G::charInfo.storageSize;
    stage.tap(BuyGoods);
    expect({"The storage is full"});
}

TEST_F(CityDefenceShop, EquipmentIsPaidWithPoints) {
    stage.tap(BuyGoods);
    expect({"Give 30 points for Jade stone?"});
    tap("OK");
    expect({"You receive Jade stone", "2370"});  // 2400 - 30
}

TEST_F(CityDefenceShop, EachPointBuys100Silver) {
    const uint32_t silver = G::charInfo.silver;
    tap("Supplies");
    expect({"Silver", "1:100"});
    expect({"2400", "240000"});  // all points, and the silver that they can buy
    stage.tap(BuyGoods);
    tap(Plus);  // two points instead of one
    tap("OK");
    expect({"2 points for 200 x Silver"});
    tap("OK");
    expect({"You receive 200 Silver"});
    EXPECT_EQ(G::charInfo.silver, silver + 200);
}

TEST_F(CityDefenceShop, TheShopShowsTheNewScoreEvenIfItArrivesAfterTheReply) {
    const Packet_S2C_CityDefenseBattleExchangeResourceRes silver{.goodsType = Reward::Silver, .score = 1};
    stage.server(on(C_2_S_CITY_DEFENSE_BATTLE_EXCHANGE_RESOURCE,
                    sends(S_2_C_CITY_DEFENSE_BATTLE_EXCHANGE_RESOURCE_RES, silver) + sendsScore(2400 - 1)));
    tap("Supplies");
    stage.tap(BuyGoods);
    tap("OK");
    tap("OK");  // confirms the purchase
    stage.run(0.5f);
    expect({"2399", "239900"});  // the score, and the silver that it can buy
}

TEST_F(CityDefenceShop, TheLargestPurchaseCostsNoMoreThanTheRemainingScore) {
    tap("Supplies");
    stage.tap(BuyGoods);
    setScore(30);
    tap("Most");
    expect({"30 points for 3000 x Silver"});
}

TEST_F(CityDefenceShop, TheLargestPurchaseOfEtchingsCostsAMultipleOfTheirPrice) {
    setScore(2370);
    tap("Etching");
    stage.tap(BuyGoods);
    tap("Most");
    tap("OK");
    const uint32_t price = 200, spent = 11 * price;  // 2370 points are too few for twelve
    EXPECT_EQ(stage.lastSent<Packet_C2S_CityDefenseBattleExchangeEtched>().score, spent);
    expect({"You receive Wolf etching 1", to_str(2370 - spent).c_str()});
}

TEST_F(CityDefenceShop, TheSingerCosts300Points) {
    tap("People");
    expect({"Singer", "100", "300"});  // her name, effect and price
    setScore(300);
    stage.tap(BuyGoods);
    tap("OK");
    expect({"You receive Singer"});
}

TEST_F(CityDefenceShop, AFamousPersonCannotBeBoughtWithTooFewPoints) {
    setScore(299);
    tap("People");
    stage.tap(BuyGoods);  // the singer, who costs 300 points
    expect({"Not enough points"});
}

TEST_F(CityDefenceShop, ARefusedPurchaseIsNotAnnounced) {
    const Packet_S2C_CityDefenseBattleExchangeResourceRes refused{.result = 1};
    stage.server(on(C_2_S_CITY_DEFENSE_BATTLE_EXCHANGE_RESOURCE,
                    sends(S_2_C_CITY_DEFENSE_BATTLE_EXCHANGE_RESOURCE_RES, refused)));
    tap("People");
    stage.tap(BuyGoods);  // the singer
    tap("OK");
    const uint32_t singer = 2;
    EXPECT_EQ(stage.lastSent<Packet_C2S_CityDefenseBattleExchangeResource>().goodsId, singer);
    EXPECT_FALSE(stage.shows("You receive Singer"));
}

TEST_F(CityDefenceShop, TheLobbysButtonsAreHiddenWhileTheShopIsOpen) {
    tap("Supplies");  // opens another tab, which must not show the lobby's buttons again
    EXPECT_FALSE(CityEnterScene::getBattleMenu()->isVisible());
    stage.tap(CloseDialog);
    EXPECT_TRUE(CityEnterScene::getBattleMenu()->isVisible());
}

// If the game doesn't know the score yet, the shop must request the weekly ranking. The server then also sends the
// score.
TEST_F(CityDefence, TheShopShowsTheScoreEvenIfTheLobbyWasNeverOpened) {
    const int veteransScore = std::exchange(G::s_cityBattleShowCredit.score, 0);
    open("CCCrossPlunderDialog");  // another dialog with a button to this shop
    stage.run(0.3f);
    tap("Exchange");
    ASSERT_GT(veteransScore, 0);
    expect({to_str(veteransScore).c_str()});
}

TEST_F(CityDefence, TheOpenRankingShowsThePlayersWhenTheReplyArrives) {
    stage.server("unanswered(C_2_S_CITY_DEFENSE_BATTLE_LOAD_TOTAL_CREDIT_RANK)");
    open(Lobby);
    stage.run(1.5f);
    stage.tap(Ranking);
    tap("All time");
    const Packet_S2C_CityDefenseBattleTotalCreditRank ranking{.places = {{.credit = 4321, .name = "Latecomer"}}};
    arrives(sends(S_2_C_CITY_DEFENSE_BATTLE_TOTAL_CREDIT_RANK, ranking));
    stage.run(0.2f);
    expect({"Latecomer"});
}

TEST_F(CityDefenceLobby, TheRankingShowsThePlayersScoreOfTheWeekAndOfAllTime) {
    const char *ofTheWeek = "900", *ofAllTime = "5200";  // what the sample player has earned
    stage.tap(Ranking);
    expect({ofTheWeek});
    tap("All time");
    expect({ofAllTime});
    EXPECT_FALSE(stage.shows(ofTheWeek));
}

TEST_F(CityDefenceLobby, TapsOnTheChatDoNotChangeTheTabOfTheRankingBelow) {
    const Packet_S2C_CityDefenseBattleWeekCreditRank week{.places = {{.credit = 777, .name = "Li"}}};
    arrives(sends(S_2_C_CITY_DEFENSE_BATTLE_WEEK_CREDIT_RANK, week));
    stage.tap(Ranking);
    expect({"777"});
    tap("Chat");
    tap({670, 405});  // the tab "All time" is below this point of the chat
    expect({"777"});
}

TEST_F(CityDefence, EnteringABattleThatHasJustEndedLeavesNoWaitIndicator) {
    open("CityBattleFightScene", "player.defence.battles = 1");  // today's only battle is over
    stage.run(2);
    EXPECT_FALSE(stage.shows(WaitIndicator));
    EXPECT_FALSE(stage.shows(Battlefield));
}

// A battlefield on which the other lords do nothing until they lose a fight. The player's side has its camp in the
// west.
struct CityDefenceField : CityDefence {
    // The lords take turns on the seats: the player and his allies have the odd ones, and his enemies the even ones.
    enum Seat { Own = 1, Enemy, Ally, OtherEnemy };
    struct Gate {
        int id;
        Tile tile;
    };
    static constexpr Tile Camp{1, 7}, BesideCamp{2, 6}, FarFromCamp{8, 8}, EnemysCamp{26, 7}, BesideEnemysCamp{25, 6},
        Robbers{3, 9};
    static constexpr Gate FriendlyGate{4, {10, 7}}, EnemysGate{8, {17, 2}};
    static constexpr char Guards[] = "ZD102_dj_1_01.png";  // the player's army after its first promotion

    CityDefenceField() {
        open("CityBattleFightScene");
        stage.server("battle = player.defence.battle for i = 2, 16 do battle.lords[i].restsUntil = now() + 9999 end");
        stage.run(1);
    }
    // Puts an army on any tile, however far away.
    void put(Seat seat, Tile tile) {
        arrives("local one = battle.lords[" + to_str(int(seat)) + "] one.tile = '" + tile.key() +
                "' send(S_2_C_CITY_DEFENSE_BATTLE_PLAYER_MOVED, u64(one.id), text(48, one.server), u32(" +
                to_str(tile.x) + "), u32(" + to_str(tile.y) + "))");
        stage.run(0.7f);
    }
    static const Player& armyOf(Seat seat) { return G::s_cityBattleFormation.players[size_t(seat) - 1]; }
    static Tile here() { return CityBattle::tileOf(armyOf(Own)); }
    void tapTile(Tile tile) {
        const CCNode* map = stage.scene()->getChildren()[0]->getChildren()[0];
        stage.tap(Stage::toPoints(map->convertToScreen(CityBattle::Grid.positionOf(tile))));
        stage.run(0.2f);
    }
    void winBattle() {
        stage.server("local enemysCamp = 2 battle.camps[enemysCamp] = 0");
        stage.run(2);
    }
    // Gives the player coins in the game, but not on the server. He gains one more each second, so a test of too few
    // coins must leave room for one.
    static void setCoins(int coins) { G::s_cityBattleField.coins += coins - int(CityBattle::currentBattleCoins()); }
    int coinsAtServer() { return std::stoi(stage.atServer("battle.lords[1].coins")); }

    // From now on, the game plays for the player. This is what it buys.
    static void playAutomatically(Purchase purchase) {
        G::s_firstBuy = purchase;
        isAutomatic = true;
    }
    uint32_t battleOfLastDraft() { return stage.lastSent<Packet_C2S_Draft>().unknown2; }
};

TEST_F(CityDefenceField, AnArmyMovesToANeighbouringTile) {
    tapTile(BesideCamp);
    EXPECT_EQ(here(), BesideCamp);
}

TEST_F(CityDefenceField, AnArmyCannotMoveTwoTilesAtOnce) {
    const Tile twoTilesFromCamp{3, 7};
    tapTile(twoTilesFromCamp);
    EXPECT_FALSE(stage.hasSent<Packet_C2S_CityDefenseBattleMove>());
}

TEST_F(CityDefenceField, AnArmyCannotEnterAWall) {
    const Tile wall{5, 4}, besideWall{4, 5};
    put(Own, besideWall);
    tapTile(wall);
    EXPECT_FALSE(stage.hasSent<Packet_C2S_CityDefenseBattleMove>());
}

TEST_F(CityDefenceField, AnArmyMustRestBetweenMoves) {
    expect({"ready"});
    tapTile(BesideCamp);
    stage.run(0.5f);
    EXPECT_TRUE(stage.shows("00:01") || stage.shows("00:02"));  // what is left of the two seconds
    EXPECT_FALSE(stage.shows("ready"));
    const Tile nextTile{3, 5};
    tapTile(nextTile);
    expect({"The army is still resting"});
    EXPECT_EQ(stage.timesSent<Packet_C2S_CityDefenseBattleMove>(), 1);
}

TEST_F(CityDefenceField, TheArmyCanMoveAgainAfter30SecondsWithoutAReply) {
    stage.server("unanswered(C_2_S_CITY_DEFENSE_BATTLE_MOVE)");
    tapTile(BesideCamp);
    tapTile(BesideCamp);  // too early, because the game still waits for the reply
    EXPECT_EQ(stage.timesSent<Packet_C2S_CityDefenseBattleMove>(), 1);
    stage.run(Timeout);
    tapTile(BesideCamp);
    EXPECT_EQ(stage.timesSent<Packet_C2S_CityDefenseBattleMove>(), 2);
}

TEST_F(CityDefenceField, AnArmyCanReturnToItsCampFromAnyTile) {
    put(Own, FarFromCamp);
    tap(ReturnToCamp);
    setCoins(18);
    tap("OK");
    expect({"The way back costs 20 coins."});
    tap("OK");
    setCoins(20);
    tap(ReturnToCamp);
    expect({"Return to the camp for 20 coins?"});
    tap("OK");
    EXPECT_EQ(here(), Camp);
}

TEST_F(CityDefenceField, AnArmyInItsCampCannotReturnThere) {
    tap(ReturnToCamp);
    expect({"You are in your camp already"});
}

TEST_F(CityDefenceField, NothingIsPaidIfTheArmyReturnsToTheCampBeforeThePlayerConfirms) {
    const Tile afterDefeat{0, 5};  // near the camp, where the server puts beaten armies
    put(Own, FarFromCamp);
    stage.tap(ReturnToCamp);
    stage.run(0.4f);
    put(Own, afterDefeat);
    tap("OK");
    EXPECT_FALSE(stage.hasSent<Packet_C2S_CityDefenseBattleReturnCamp>());
}

// The player sees the tiles around his army, his allies and the friendly gates.
struct CityDefenceSight : CityDefenceField {
    static constexpr char EnemysArmy[] = "ZD203_dj_2_01.png";

    CityDefenceSight() {
        put(Own, {9, 7});     // the screen follows the player's army
        put(Enemy, {11, 7});  // two tiles from the army, but only one from the friendly gate
    }
    void destroyFriendlyGate() {
        const Packet_S2C_CityDefenseBattleGateUpdated fallen{.gateId = uint32_t(FriendlyGate.id), .health = 0};
        arrives(sends(S_2_C_CITY_DEFENSE_BATTLE_GATE_UPDATED, fallen));
        stage.frame();
    }
};

TEST_F(CityDefenceSight, AnEnemyDisappearsWhenTheFriendlyGateBesideHimFalls) {
    EXPECT_TRUE(stage.shows(EnemysArmy));
    destroyFriendlyGate();
    EXPECT_FALSE(stage.shows(EnemysArmy));
}

TEST_F(CityDefenceSight, AnEnemyAppearsWhenAnAllyComesNearHim) {
    destroyFriendlyGate();  // otherwise the player would see the enemy, who is beside this gate
    EXPECT_FALSE(stage.shows(EnemysArmy));
    const Tile besideEnemy{12, 7};
    put(Ally, besideEnemy);
    EXPECT_TRUE(stage.shows(EnemysArmy));
}

// The player's army stands beside an enemy's gate, which falls after one assault.
struct CityDefenceGate : CityDefenceField {
    CityDefenceGate() {
        stage.server("battle.gates[" + to_str(EnemysGate.id) + "] = 20");
        put(Own, {16, 2});
        G::charInfo.soldiers = CityBattle::SoldiersForAssault;
    }
};

TEST_F(CityDefenceGate, AnAssaultNeeds20000Soldiers) {
    G::charInfo.soldiers = 19999;
    tapTile(EnemysGate.tile);
    expect({"An assault takes 20000 soldiers"});
    G::charInfo.soldiers = 20000;
    tapTile(EnemysGate.tile);
    expect({"You deal 20 damage"});
}

TEST_F(CityDefenceGate, PromotedSoldiersDealMoreDamage) {
    const Packet_S2C_CityDefenseBattleShapeChanged promoted{
        .playerId = armyOf(Own).id, .serverId = armyOf(Own).serverId, .soldierLevel = 2};
    arrives(sends(S_2_C_CITY_DEFENSE_BATTLE_SHAPE_CHANGED, promoted));
    tapTile(EnemysGate.tile);
    expect({"You deal 30 damage"});  // instead of 20
}

TEST_F(CityDefenceGate, EachAssaultBrings10Coins) {
    tapTile(EnemysGate.tile);
    expect({"You gain 10 coins"});
}

TEST_F(CityDefenceGate, AnAssaultShowsTheWonCoinsEvenIfTheServerSendsThemAfterTheReply) {
    const Packet_S2C_CityDefenseBattleCreditCoinUpdated won{.coinGain = 10};
    const std::string reply = "send(S_2_C_CITY_DEFENSE_BATTLE_MOVE_TO_GATE_RESPONSE, u8(0)) ";
    stage.server(
        on(C_2_S_CITY_DEFENSE_BATTLE_MOVE_TO_GATE, reply + sends(S_2_C_CITY_DEFENSE_BATTLE_CREDIT_COIN_UPDATED, won)));
    tapTile(EnemysGate.tile);
    stage.run(0.5f);
    expect({"You gain 10 coins"});
}

TEST_F(CityDefenceGate, ADestroyedGateGivesABonusAndLetsTheArmyPass) {
    tapTile(EnemysGate.tile);  // one assault destroys it
    expect({"+2%"});           // the bonus
    stage.run(5);              // the army rests after the assault
    tapTile(EnemysGate.tile);
    EXPECT_EQ(here(), EnemysGate.tile);
}

TEST_F(CityDefenceGate, TheGatesHealthStaysCurrentEvenIfManyMessagesArriveAtOnce) {
    stage.moveServer(0);
    for (uint32_t frame = 1; frame <= 120; ++frame) {  // in each frame, six messages arrive
        const Packet_S2C_CityDefenseBattleGateUpdated gate{.gateId = uint32_t(EnemysGate.id), .health = 500 - frame};
        std::string messages;
        for (const Seat seat : {Enemy, Ally, OtherEnemy}) {
            const Packet_S2C_CityDefenseBattlePlayerMoved moved{.playerId = armyOf(seat).id,
                                                                .serverId = armyOf(seat).serverId,
                                                                .x = 5 + frame % 2,
                                                                .y = uint32_t(seat)};
            messages += sends(S_2_C_CITY_DEFENSE_BATTLE_PLAYER_MOVED, moved) +
                        sends(S_2_C_CITY_DEFENSE_BATTLE_GATE_UPDATED, gate);
        }
        stage.server(messages);
        stage.frame();
        ASSERT_EQ(CityBattle::gateHealth(EnemysGate.id), int(gate.health));
    }
    expect({"380/500"});  // each of the 120 frames has taken 1
}

TEST_F(CityDefenceField, AnAssaultOnTheEnemysCampShowsTheDamageAndTheWonCoins) {
    stage.server("for i = 2, 16, 2 do battle.lords[i].tile = '27,0' end");  // so that nobody defends the camp
    put(Own, BesideEnemysCamp);
    G::charInfo.soldiers = CityBattle::SoldiersForAssault;
    tapTile(EnemysCamp);
    expect({"You deal 20 damage", "You gain 10 coins", "1480/1500"});
}

TEST_F(CityDefenceField, BeatingAnArmyInTheEnemysCampIsNotAnnouncedAsDamageToTheCamp) {
    put(Own, BesideEnemysCamp);
    put(Enemy, EnemysCamp);
    const Player& enemy = armyOf(Enemy);
    const Fight won{
        .opponentId = enemy.id, .opponentServer = enemy.serverId, .outcome = Fight::AttackerWon, .isAttacker = 1};
    const std::string reply = "send(S_2_C_CITY_DEFENSE_BATTLE_MOVE_TO_ENEMY_CAMP_RESPONSE, u8(0)) ",
                      unrelated = sends(S_2_C_CITY_DEFENSE_BATTLE_ALLIANCE_CREDIT_UPDATED,
                                        Packet_S2C_CityDefenseBattleAllianceCreditUpdated{.side = 1, .credit = 3}),
                      result = sends(S_2_C_CITY_DEFENSE_BATTLE_FIGHT_RESULT, won);
    // Only the result tells that the player has fought an army. One message arrives in a frame, so the game must wait
    // for the result for four frames after the reply.
    stage.server(on(C_2_S_CITY_DEFENSE_BATTLE_MOVE_TO_ENEMY_CAMP, reply + unrelated + unrelated + unrelated + result));
    tapTile(EnemysCamp);
    stage.run(0.5f);
    expect({("You have beaten " + enemy.name.str()).c_str()});
    EXPECT_FALSE(stage.shows("You deal 20 damage"));  // appears after an assault on the camp itself
}

// The player's general is so strong that he wins each fight.
struct CityDefenceFights : CityDefenceField {
    CityDefenceFights() { stage.server("local general = player.generals[1] general.leaderLearnt = 9000"); }
    void beatEnemy() {
        put(Own, {2, 8});
        put(Enemy, {3, 7});
        tapTile({3, 7});
        stage.run(0.2f);
    }
    static std::string victory() { return "You have beaten " + armyOf(Enemy).name.str(); }
};

TEST_F(CityDefenceFights, BeatenRobbersBringCoins) {
    const Tile besideRobbers{2, 8};
    put(Own, besideRobbers);
    tapTile(Robbers);
    stage.run(0.2f);
    expect({"You have beaten the robbers", "You gain 60 coins"});
}

// Checks the sample server, on which other tests rely.
TEST_F(CityDefenceFights, APlayerWhoChangesHisNameDuringTheBattleCanStillFight) {
    stage.server("player.name = 'Renamed'");
    beatEnemy();
    expect({victory().c_str()});
}

TEST_F(CityDefenceFights, ArmiesMoveOnWhileThePlayerWatchesAReplay) {
    beatEnemy();
    tap("Reports");
    tap("Watch");
    stage.run(0.5f);
    ASSERT_FALSE(stage.shows(Battlefield));
    put(OtherEnemy, {8, 8});
    put(OtherEnemy, {8, 9});  // would have to wait if the map still had to show the first move
    EXPECT_EQ(CityBattle::tileOf(armyOf(OtherEnemy)), (Tile{8, 9}));
}

struct CityDefenceGear : CityDefenceField {
    enum Item : uint8_t {
        IronSword = 11,
        SteelSword,
        IronShield = 21,
        IronBoots = 31,
        IronSaddle = 41,
        IronBanner = 51,
        IronSeal = 61
    };
    // Items in the shop
    static constexpr CCPoint Shield{240, 290}, Boots{330, 290}, Saddle{150, 195}, Seal{330, 195};

    static std::vector<uint8_t> held() { return G::s_cityBattleField.items; }

    // The player has four slots for his gear. Tapping one opens the shop. It has selected the item in this slot, or a
    // sword if the slot is empty.
    void openShop(int slot) {
        stage.tap(FirstSlot + CCPoint{70.f * float(slot), 0});
        stage.run(0.1f);
    }
    void tapBuy() {
        stage.tap(BuyItem);
        stage.run(0.4f);
    }
    void letAutomaticPlayBuyASword() {
        playAutomatically(BuySwords);
        for (int tenth = 0; tenth < 30 && held().empty(); ++tenth) stage.run(0.1f);
        isAutomatic = false;
        stage.run(0.4f);
    }
    void buyFourItems() {
        openShop(0);
        tapBuy();
        tap("OK");
        for (const CCPoint item : {Shield, Boots, Saddle}) {
            openShop(3);  // the last slot, which is still empty
            stage.tap(item);
            tapBuy();
            tap("OK");
        }
    }
};

TEST_F(CityDefenceGear, ASwordIsBoughtImprovedAndSold) {
    openShop(0);
    expect({"Iron sword", "+5%", "50", "Buy"});
    tapBuy();
    expect({"Pay 50 coins for Iron sword?"});
    tap("OK");
    EXPECT_EQ(held(), std::vector<uint8_t>{IronSword});
    openShop(1);  // an empty slot, so the shop offers the next level of the sword
    expect({"Steel sword", "+12%", "120", "Improve"});
    tapBuy();
    expect({"Pay 120 coins to get Steel sword?"});
    tap("OK");
    EXPECT_EQ(held(), std::vector<uint8_t>{SteelSword});
    openShop(0);  // the slot of the sword, so the shop offers to sell it
    expect({"136", "Sell"});
    tapBuy();
    expect({"Sell Steel sword for 136 coins?"});  // 80% of 50 + 120
    tap("OK");
    EXPECT_TRUE(held().empty());
}

TEST_F(CityDefenceGear, ANewItemReplacesTheTappedOneIfAllSlotsAreFull) {
    buyFourItems();
    openShop(1);  // taps the slot with the shield
    stage.tap(Seal);
    tapBuy();
    expect({"Your slots are full. Sell Iron shield for 40 coins and pay 50 for Iron seal?"});  // 80% of 50
    tap("OK");
    EXPECT_EQ(held(), (std::vector<uint8_t>{IronSword, IronBoots, IronSaddle, IronSeal}));
}

TEST_F(CityDefenceGear, RepliesThatDoNotFitTheGearDoNotChangeIt) {
    buyFourItems();
    const Packet_S2C_CityDefenseBattleUpgradeEquipRes refused{.result = 1, .itemId = IronSword};
    const Packet_S2C_CityDefenseBattleSellEquipRes notOwned{.itemId = IronSeal};
    const Packet_S2C_CityDefenseBattleBuyEquipRes withoutSlot{.itemId = IronBanner};
    arrives(sends(S_2_C_CITY_DEFENSE_BATTLE_UPGRADE_EQUIP_RES, refused) +
            sends(S_2_C_CITY_DEFENSE_BATTLE_SELL_EQUIP_RES, notOwned) +
            sends(S_2_C_CITY_DEFENSE_BATTLE_BUY_EQUIP_RES, withoutSlot));
    EXPECT_EQ(held(), (std::vector<uint8_t>{IronSword, IronShield, IronBoots, IronSaddle}));
}

TEST_F(CityDefenceGear, GearCannotBeTradedOutsideTheCamp) {
    put(Own, FarFromCamp);
    stage.tap(FirstSlot);
    expect({"Gear is traded in your camp only"});
}

TEST_F(CityDefenceGear, TheOpenShopOffersTheNextLevelAfterAutomaticPlayHasBoughtGear) {
    openShop(0);
    letAutomaticPlayBuyASword();
    tapBuy();
    expect({"Pay 120 coins to get Steel sword?"});
}

TEST_F(CityDefenceGear, NothingIsBoughtIfAutomaticPlayBuysTheSwordBeforeThePlayerConfirms) {
    openShop(0);
    tapBuy();
    expect({"Pay 50 coins for Iron sword?"});
    letAutomaticPlayBuyASword();
    tap("OK");
    EXPECT_EQ(held(), std::vector<uint8_t>{IronSword});
}

TEST_F(CityDefenceField, ThePromotionDialogShowsTheBonusesOfTheNextLevel) {
    tap("Promote");
    expect({"Guards", "Attack +12%", "Siege damage +10"});
}

TEST_F(CityDefenceField, APromotionOfTheSoldiersCosts100Coins) {
    tap("Promote");
    setCoins(98);
    stage.tap(PromoteSoldiers);
    expect({"Not enough coins"});
    EXPECT_FALSE(stage.shows(Question));
    setCoins(100);
    stage.tap(PromoteSoldiers);
    stage.run(0.4f);
    expect({"Promote the soldiers for 100 coins?"});
    tap("OK");
    EXPECT_EQ(armyOf(Own).soldierLevel, 2);
    expect({Guards});
    EXPECT_FALSE(stage.shows("The next level"));  // the dialog has closed
}

TEST_F(CityDefenceField, SoldiersCannotBePromotedOutsideTheCamp) {
    put(Own, FarFromCamp);
    tap("Promote");
    expect({"Soldiers are promoted in your camp only"});
}

TEST_F(CityDefenceField, SoldiersOfTheHighestLevelCannotBePromoted) {
    G::s_cityBattleFormation.players[0].soldierLevel = 5;  // the player himself
    tap("Promote");
    expect({"Your soldiers are of the highest level"});
}

TEST_F(CityDefenceField, NothingIsPaidIfTheArmyIsPromotedBeforeThePlayerConfirms) {
    const char* veterans = "Image/Soldier/bz2110.png";  // the next soldiers after the guards
    tap("Promote");
    stage.tap(PromoteSoldiers);
    stage.run(0.4f);
    const Packet_S2C_CityDefenseBattleShapeChanged promoted{
        .playerId = armyOf(Own).id, .serverId = armyOf(Own).serverId, .soldierLevel = 2};
    arrives(sends(S_2_C_CITY_DEFENSE_BATTLE_SHAPE_CHANGED, promoted));
    stage.run(0.4f);
    expect({Guards, veterans});  // the army, and the offer in the dialog
    tap("OK");
    EXPECT_FALSE(stage.hasSent<Packet_C2S_CityDefenseBattleChangeShape>());
}

TEST_F(CityDefenceField, PlayerAndAutomaticPlayTogetherPayForOnlyOnePromotion) {
    const int noRoad = -1;
    stage.moveServer(1.5);
    tap("Promote");
    stage.tap(PromoteSoldiers);
    stage.run(0.4f);
    G::s_selectWay = noRoad;  // the army stays in the camp, where it can be promoted
    playAutomatically(BuyPromotions);
    stage.run(1);         // automatic play orders the promotion, and the reply is on its way
    isAutomatic = false;  // otherwise it would soon order the next promotion
    tap("OK");            // the player orders it, too
    stage.run(6);         // until all replies have arrived
    EXPECT_EQ(armyOf(Own).soldierLevel, 2);
}

TEST_F(CityDefenceField, CoinsInspireTheArmy) {
    stage.tap(InspireForCoins);
    stage.run(0.2f);
    expect({"The coins inspire the army", "+1"});  // "+1" is the level of the inspiration
}

TEST_F(CityDefenceField, ARefusedInspirationIsNotAnnounced) {
    stage.server("player.gold = 0");  // the game doesn't know this yet, so the server must refuse
    stage.tap(InspireForGold);
    stage.run(0.2f);
    EXPECT_TRUE(stage.hasSent<Packet_C2S_CityDefenseBattleInspire>());
    EXPECT_FALSE(stage.shows("The gold inspires the army"));
}

TEST_F(CityDefenceField, InspiringNeeds2GoldOr70Coins) {
    G::charInfo.gold = 1;
    stage.tap(InspireForGold);
    expect({"Inspiring costs 2 gold"});
    G::charInfo.gold = 2;
    tap(InspireForGold);
    expect({"The gold inspires the army", "+1"});  // "+1" is the level of the inspiration
    setCoins(68);
    stage.tap(InspireForCoins);
    expect({"Inspiring costs 70 coins"});
    setCoins(70);
    tap(InspireForCoins);
    expect({"The coins inspire the army"});
}

TEST_F(CityDefenceField, GoldStillInspiresTheArmyIfCoinsHaveInspiredItToLevel5) {
    G::s_cityBattleField.coinInspireLevel = 5;
    tap(InspireForGold);
    expect({"The gold inspires the army"});
}

TEST_F(CityDefenceField, AnArmyCannotBeInspiredAboveLevel5) {
    G::s_cityBattleField.coinInspireLevel = G::s_cityBattleField.goldInspireLevel = 5;
    stage.tap(InspireForCoins);
    expect({"The army cannot be inspired any further"});
}

TEST_F(CityDefenceField, SoldiersCanBeDraftedInTheCampButNotOnTheWay) {
    const char* const draft = "Studies";  // another tab of the dialog in which soldiers are drafted
    put(Own, FarFromCamp);
    tap(Draft);
    EXPECT_FALSE(stage.shows(draft));
    put(Own, Camp);
    tap(Draft);
    expect({draft});
}

TEST_F(CityDefenceField, ADraftRequestContainsTheBattlesIdEvenIfAnotherTabWasOpenBefore) {
    const CCPoint draftThem{687, 235};
    stage.tap(Draft);  // opens a dialog with the tabs "Draft" and "Studies"
    stage.run(0.4f);
    tap("Studies");
    tap("Draft");  // opens a new page, which must know the battle, too
    tap("All");
    stage.tap(draftThem);
    stage.run(0.2f);
    EXPECT_EQ(battleOfLastDraft(), G::s_cityBattleFormation.battleId);
}

TEST_F(CityDefenceField, ThePlayerIsListedOnlyOnHisOwnSideOfTheSituation) {
    stage.server("battle.lords[1].credit = 4321");  // the player's score
    tap("Situation");
    expect({"veteran", "Score", "4321", "Soldiers"});
    tap("East");  // the other side
    EXPECT_FALSE(stage.shows("veteran") || stage.shows("4321"));
}

TEST_F(CityDefenceField, TheBattlefieldShowsTheRemainingTimeSoldiersAndCoins) {
    G::s_cityBattleField.end.start(90);
    G::charInfo.soldiers = 12345;
    setCoins(8880);
    stage.run(0.2f);
    EXPECT_TRUE(stage.mentions("00:01:"));  // a minute, and some seconds
    EXPECT_TRUE(stage.mentions("12345/"));
    EXPECT_TRUE(stage.mentions("888"));  // he gains a coin each second
}

TEST_F(CityDefenceField, TheBattlefieldShowsTheScoreOfThePlayersSide) {
    const Packet_S2C_CityDefenseBattleAllianceCreditUpdated own{.side = 1, .credit = 345},
        enemys{.side = 2, .credit = 678};
    arrives(sends(S_2_C_CITY_DEFENSE_BATTLE_ALLIANCE_CREDIT_UPDATED, own) +
            sends(S_2_C_CITY_DEFENSE_BATTLE_ALLIANCE_CREDIT_UPDATED, enemys));
    stage.run(0.2f);
    expect({"345"});
}

TEST_F(CityDefenceField, VictoriesInARowAreAnnouncedWithATitle) {
    const struct {
        uint16_t victories;
        const char* text;
    } cases[] = {{5, "veteran is on the rampage: 5 victories in a row"},
                 {20, "veteran is a legend: 20 victories in a row"},
                 {25, "veteran is beyond compare: 25 victories in a row"}};
    for (const auto& [victories, text] : cases) {
        const Packet_S2C_CityDefenseBattleWinningStreak streak{
            .wins = victories, .playerId = armyOf(Own).id, .serverId = armyOf(Own).serverId.str()};
        arrives(sends(S_2_C_CITY_DEFENSE_BATTLE_WINNING_STREAK, streak));
        stage.run(0.2f);
        expect({text});
    }
}

TEST_F(CityDefenceField, TheEndOfAStreakIsAnnouncedWithTheNameOfItsEnder) {
    const Player &ender = armyOf(Enemy), &beaten = armyOf(Own);
    const uint16_t victories = 10;
    const Packet_S2C_CityDefenseBattleEndWinningStreak end{victories, ender.id, ender.serverId.str(), beaten.id,
                                                           beaten.serverId.str()};
    arrives(sends(S_2_C_CITY_DEFENSE_BATTLE_END_WINNING_STREAK, end));
    stage.run(0.2f);
    expect({(ender.name.str() + " has stopped veteran, who was unstoppable").c_str()});
}

struct AutomaticCityDefence : CityDefenceGear {};

TEST_F(AutomaticCityDefence, TheArmyConquersTheEnemysCamp) {
    // Weakens the enemy's camp and the gates on the way to it, and moves the enemies out of the way.
    stage.server("for _, id in ipairs { 8, 12, 10 } do battle.gates[id] = 20 end battle.camps[2] = 20");
    stage.server("for i = 2, 16, 2 do battle.lords[i].tile = '27,0' end");
    const int north = 0;
    G::s_selectWay = north;
    G::s_firstBuy = BuyNothing;
    tap("Auto");
    tap("Start");
    stage.tap(CloseDialog);
    for (int second = 0; second < 120 && !stage.shows(Result); ++second) stage.run(1);
    expect({VictoryTitle, "Damage: ", "80"});  // 20 damage for each of the three gates, and for the camp
    expect({"308"});                           // the reward: 300 for the victory, and 2 for each of these four assaults
}

TEST_F(AutomaticCityDefence, TheGameBuysTheChosenGearAndImprovesIt) {
    playAutomatically(BuySwords);
    stage.run(10);
    EXPECT_EQ(held(), std::vector<uint8_t>{SteelSword});  // it was an iron sword
}

TEST_F(AutomaticCityDefence, TheGameDraftsSoldiersForThisBattle) {
    playAutomatically(BuyNothing);
    stage.run(2);
    EXPECT_EQ(battleOfLastDraft(), G::s_cityBattleFormation.battleId);
}

TEST_F(AutomaticCityDefence, TheGamePaysForASwordOnlyOnceEvenIfTheServerIsSlow) {
    const int before = coinsAtServer();
    stage.moveServer(1.5);
    playAutomatically(BuySwords);
    stage.run(10);
    EXPECT_EQ(held(), std::vector<uint8_t>{SteelSword});
    EXPECT_EQ(coinsAtServer(), before - 50 - 120);  // the iron sword, and its improvement
}

TEST_F(AutomaticCityDefence, AWeakArmyPaysForItsReturnOnlyOnceEvenIfTheServerIsSlow) {
    put(Own, FarFromCamp);
    const int before = coinsAtServer();
    stage.moveServer(1.5);
    G::charInfo.soldiers = 100;  // so few that the game sends the army back to its camp
    playAutomatically(BuyNothing);
    stage.run(5);
    EXPECT_EQ(coinsAtServer(), before - 20);  // the price of one return
}

TEST_F(AutomaticCityDefence, TheArmyMarchesEvenIfTheServerDoesNotReplyToADraft) {
    stage.server("unanswered(C_2_S_DRAFT)");
    playAutomatically(BuyNothing);
    stage.run(10);
    EXPECT_EQ(here(), Camp);  // the game still waits for the reply
    stage.run(Timeout);
    EXPECT_NE(here(), Camp);
}

TEST_F(AutomaticCityDefence, TheGameStopsPlayingWhenTheBattleEnds) {
    playAutomatically(BuyNothing);
    winBattle();
    EXPECT_FALSE(isAutomatic);
}

TEST_F(AutomaticCityDefence, TheSettingsCloseWhenTheBattleEnds) {
    const char* const settings = "CCBattleHangUpLayer";
    tap("Auto");
    expect({settings});
    winBattle();
    expect({Result});
    EXPECT_FALSE(stage.shows(settings));
}

TEST_F(CityDefenceField, APlayerWhoLogsInAgainFindsHisArmyOnItsOldTile) {
    put(Own, FarFromCamp);
    logIn("veteran");
    open(City);  // calls the player back to the battle
    stage.run(1);
    tap("To the walls");
    stage.run(0.2f);
    expect({Battlefield});
    EXPECT_EQ(here(), FarFromCamp);
}

TEST_F(CityDefenceField, APlayerWhoOpensTheLobbyDuringTheBattleIsCalledBack) {
    arrives(confirmsBooking);  // he had booked this battle
    CityEnterScene::enter();   // as after an invitation in the chat
    stage.run(1);
    tap("To the walls");
    stage.run(0.2f);
    expect({Battlefield});
}

TEST_F(CityDefenceField, ThePlayerCanStillLeaveAfterInvalidMessagesFromTheServer) {
    put(Own, {200, 90});  // outside the map
    const Packet_S2C_CityDefenseBattleShapeChanged unknownLevel{
        .playerId = armyOf(Own).id, .serverId = armyOf(Own).serverId, .soldierLevel = 99};
    const Packet_S2C_CityDefenseBattleRobberStatus unknownRobber{.robberId = 77, .isAlive = 1};
    const Packet_S2C_CityDefenseBattleFormation withoutPlayers{.battleId = 1};
    arrives(sends(S_2_C_CITY_DEFENSE_BATTLE_SHAPE_CHANGED, unknownLevel) +
            sends(S_2_C_CITY_DEFENSE_BATTLE_ROBBER_STATUS, unknownRobber) +
            sends(S_2_C_CITY_DEFENSE_BATTLE_FORMATION, withoutPlayers));
    put(Enemy, {3, 3});  // an army that the game no longer knows
    tap("Promote");      // must not crash, although the game no longer knows the player's own army either
    tap("Leave");
    stage.run(1);
    expect({City});
}

TEST_F(CityDefenceGear, TheBattlefieldIsUpdatedWhenTheServerAnnouncesTheBattleAgain) {
    // Meanwhile, the player's camp was damaged, and the player has bought a sword and moved.
    stage.server("battle.camps[1] = 777 battle.lords[1].tile = '3,7' battle.lords[1].items = { " +
                 to_str(int(IronSword)) + " }");
    const Packet_S2C_CityDefenseBattleStatus running{.state = Packet_S2C_CityDefenseBattleStatus::InBattle};
    arrives(sends(S_2_C_CITY_DEFENSE_BATTLE_STATUS, running));
    stage.run(1);
    expect({"777/1500"});
    EXPECT_EQ(held(), std::vector<uint8_t>{IronSword});
    tapTile({4, 7});  // can only be reached from the new tile
    EXPECT_TRUE(stage.hasSent<Packet_C2S_CityDefenseBattleMove>());
}

struct CityDefenceResult : CityDefenceField {
    void tapOffer(CCPoint offer) {
        stage.tap(offer);
        stage.run(0.4f);
    }
};

TEST_F(CityDefenceResult, AVictoryRaisesTheScoreByTheShownReward) {
    const int before = score();
    winBattle();
    expect({VictoryTitle, "300"});
    EXPECT_EQ(score(), before + 300);
}

TEST_F(CityDefenceResult, ThePlayerLosesIfHisCampFalls) {
    stage.server("local ownCamp = 1 battle.camps[ownCamp] = 0");
    stage.run(2);
    expect({DefeatTitle});
}

TEST_F(CityDefenceResult, TheSecondVictoryOfADayBringsNoRewardThatCouldBeRaised) {
    const int before = score();
    stage.server("player.defence.battles = 1");
    winBattle();
    expect({VictoryTitle});
    EXPECT_FALSE(stage.shows("300"));  // the reward for the first victory
    EXPECT_EQ(score(), before);
    tapOffer(RaiseReward);
    EXPECT_FALSE(stage.shows(Question));
}

TEST_F(CityDefenceResult, TheQuestionAboutARaiseCoversTheOtherOffer) {
    const CCPoint besideCancel{590, 180};  // the other offer is below this point of the question
    winBattle();
    tapOffer(RaiseReward);
    stage.tap(besideCancel);
    stage.run(0.4f);
    tap("OK");
    EXPECT_FALSE(stage.shows(Question));  // the other offer has asked nothing
}

TEST_F(CityDefenceResult, TheRewardCannotBeRaisedAgainBeforeTheReply) {
    stage.server("unanswered(C_2_S_CITY_DEFENSE_BATTLE_CHANGE_REWARD)");
    winBattle();
    tapOffer(RaiseReward);
    tap("OK");
    tapOffer(RaiseRewardGreatly);
    EXPECT_FALSE(stage.shows(Question));
}

TEST_F(CityDefenceResult, RaisingTheRewardCanBeTriedAgainAfterARefusal) {
    stage.server(on(C_2_S_CITY_DEFENSE_BATTLE_CHANGE_REWARD, refuses));
    winBattle();
    tapOffer(RaiseReward);
    tap("OK");
    expect({"That did not work"});
    stage.run(0.4f);
    tapOffer(RaiseRewardGreatly);
    expect({Question});
}

TEST_F(CityDefenceResult, RaisingTheRewardGreatlyNeedsHalfOfTheNamedGold) {
    winBattle();
    tapOffer(RaiseRewardGreatly);
    expect({"Raise it greatly for at most 200 gold?"});
    G::charInfo.gold = 99;  // the real price is 100
    tap("OK");
    expect({"You do not have enough gold"});
}

TEST_F(CityDefenceResult, ClosingTheResultReturnsToTheCity) {
    winBattle();
    tap("OK");
    stage.run(2);
    expect({City});
    EXPECT_FALSE(stage.shows(Result));
    EXPECT_FALSE(G::s_cityBattleIsIn);  // otherwise, messages would wait until the battlefield has shown them
}

struct CityDefenceMessages : ServerTest {
    static constexpr uint64_t OwnId = 6;

    CityDefenceMessages() {
        G::accinfo.roleName = "Zhao";
        G::localServerId = {"s1", "Red Cliffs"};
    }
    // A battle in which only the player takes part.
    static std::string sendsBattle(uint32_t battleId, uint8_t soldierLevel = 1) {
        const Player own{
            .id = OwnId, .name = "Zhao", .serverId = "Red Cliffs", .side = 1, .soldierLevel = soldierLevel};
        return sends(S_2_C_CITY_DEFENSE_BATTLE_FORMATION,
                     Packet_S2C_CityDefenseBattleFormation{.battleId = battleId, .players = {own}});
    }
    static uint32_t secondsOfRest() { return G::s_cityBattleMoveCDTimes.rest.value; }
};

struct CityDefenceRests : CityDefenceMessages {
    static constexpr uint8_t InvalidLevel = 0;  // the levels of soldiers are 1 to 5

    // Describes the battle, which also ends the army's rest.
    static std::string hasSoldiersOfLevel(uint8_t level) { return sendsBattle(1, level); }
    // The best soldiers rest for one second after a move, and for two after an assault.
    const std::string hasBestSoldiers = hasSoldiersOfLevel(5);
    static std::string sendsFight(Fight::Outcome outcome, bool isAttacker) {
        return sends(S_2_C_CITY_DEFENSE_BATTLE_FIGHT_RESULT,
                     Fight{.opponentServer = "x", .outcome = outcome, .isAttacker = isAttacker});
    }
    const std::string moves = "send(S_2_C_CITY_DEFENSE_BATTLE_MOVE_RESPONSE, u8(0)) ",
                      cannotMove = "send(S_2_C_CITY_DEFENSE_BATTLE_MOVE_RESPONSE, u8(1)) ",
                      attacksGate = "send(S_2_C_CITY_DEFENSE_BATTLE_MOVE_TO_GATE_RESPONSE, u8(0)) ",
                      attacksCamp = "send(S_2_C_CITY_DEFENSE_BATTLE_MOVE_TO_ENEMY_CAMP_RESPONSE, u8(0)) ",
                      attacksRobbers = "send(S_2_C_CITY_DEFENSE_BATTLE_MOVE_TO_ROBBER_RESPONSE, u8(0)) ",
                      cannotAttackRobbers = "send(S_2_C_CITY_DEFENSE_BATTLE_MOVE_TO_ROBBER_RESPONSE, u8(1)) ",
                      losesItsAttack = sendsFight(Fight::AttackerLost, true),
                      isBeaten = sendsFight(Fight::AttackerWon, false),
                      repelsAnAttack = sendsFight(Fight::AttackerLost, false);
};

TEST_F(CityDefenceRests, BetterSoldiersRestForAShorterTime) {
    const struct {
        std::string action;
        uint8_t soldierLevel;
        uint32_t rest;
    } cases[] = {{moves, 3, 2},       {moves, 4, 1},       {attacksGate, 2, 5},    {attacksGate, 4, 3},
                 {attacksCamp, 3, 4}, {attacksCamp, 5, 2}, {attacksRobbers, 5, 2}, {attacksGate, InvalidLevel, 0}};
    for (const auto& one : cases) {
        arrives(hasSoldiersOfLevel(one.soldierLevel) + one.action);
        EXPECT_EQ(secondsOfRest(), one.rest) << "row " << &one - cases;
    }
}

TEST_F(CityDefenceRests, ARefusedMoveCostsTimeButARefusedAttackOnRobbersDoesNot) {
    arrives(hasSoldiersOfLevel(3) + cannotMove);
    EXPECT_EQ(secondsOfRest(), 2u);  // as after a successful move
    arrives(hasSoldiersOfLevel(3) + cannotAttackRobbers);
    EXPECT_EQ(secondsOfRest(), 0u);
}

TEST_F(CityDefenceRests, AnArmyRestsFor5SecondsAfterALostFight) {
    for (const std::string& fight : {losesItsAttack, isBeaten}) {
        arrives(hasBestSoldiers + fight);
        EXPECT_EQ(secondsOfRest(), 5u);
    }
}

TEST_F(CityDefenceRests, AnArmyThatRepelsAnAttackNeedsNoRestAnyMore) {
    arrives(hasBestSoldiers + attacksGate);
    EXPECT_EQ(secondsOfRest(), 2u);
    arrives(repelsAnAttack);
    EXPECT_EQ(secondsOfRest(), 0u);
}

TEST_F(CityDefenceRests, AMoveDoesNotShortenTheRestAfterAFight) {
    for (const std::string& messages : {losesItsAttack + moves, moves + losesItsAttack, isBeaten + moves}) {
        arrives(hasBestSoldiers + messages);
        EXPECT_EQ(secondsOfRest(), 5u);
        Clock::advance(5);
        arrives(moves);
        EXPECT_EQ(secondsOfRest(), 1u);  // the rest after the fight is over, so the next move counts
    }
}

// As soon as at least ten players wait, and both sides have equally many, the battle begins in ten seconds.
struct CityDefenceWaitingList : CityDefenceMessages {
    static constexpr uint64_t LiId = 70;

    static int64_t secondsToBattle() { return G::s_cityBattleMoveCDTimes.beginning.left(); }
    void waitWith(int others) {
        Packet_S2C_CityDefenseBattleWaitList list;
        for (int i = 1; i <= others; ++i) list.players.push_back({uint64_t(i), "x", "Lord " + to_str(i)});
        arrives(sends(S_2_C_CITY_DEFENSE_BATTLE_WAIT_LIST, list));
    }
    void liJoins() {
        const Packet_S2C_CityDefenseBattlePlayerAttendNotice li{.playerId = LiId, .name = "Li", .serverId = "x"};
        arrives(sends(S_2_C_CITY_DEFENSE_BATTLE_PLAYER_ATTEND_NOTICE, li));
    }
};

TEST_F(CityDefenceWaitingList, ThePlayerIsOnTheListEvenIfTheServerDoesNotNameHim) {
    waitWith(9);
    EXPECT_TRUE(G::s_cityBattleWaitPlayerList.players.back().isOwn());
}

TEST_F(CityDefenceWaitingList, TheCountdownToTheBattleStopsWhileTheNumberOfPlayersIsOdd) {
    waitWith(9);  // and the player, so ten are waiting
    EXPECT_EQ(secondsToBattle(), 10);
    liJoins();
    EXPECT_EQ(secondsToBattle(), 0);
    const Packet_S2C_CityDefenseBattlePlayerQuitNotice liLeaves{.playerId = LiId, .serverId = "x"};
    arrives(sends(S_2_C_CITY_DEFENSE_BATTLE_PLAYER_QUIT_NOTICE, liLeaves));
    EXPECT_EQ(secondsToBattle(), 10);
}

TEST_F(CityDefenceWaitingList, APlayerWhoIsAnnouncedTwiceCountsOnce) {
    waitWith(9);
    liJoins();
    liJoins();
    EXPECT_EQ(G::s_cityBattleWaitPlayerList.players.size(), 11u);  // the player, nine others and Li
}

TEST_F(CityDefenceMessages, AutomaticPlayStopsWhenANewBattleBegins) {
    arrives(sendsBattle(7));
    isAutomatic = true;
    arrives(sendsBattle(7));  // the same battle again
    EXPECT_TRUE(isAutomatic);
    arrives(sendsBattle(8));
    EXPECT_FALSE(isAutomatic);
}

TEST_F(CityDefenceMessages, TheReportsOfABattleDisappearWhenANewOneBegins) {
    const Fight fight{.opponentServer = "x", .outcome = Fight::AttackerLost};
    arrives(sendsBattle(7));
    arrives(sends(S_2_C_CITY_DEFENSE_BATTLE_FIGHT_RESULT, fight));
    arrives(sendsBattle(7));  // the same battle again
    EXPECT_EQ(G::s_cityBattleMyBattles.size(), 1u);
    arrives(sendsBattle(8));
    EXPECT_TRUE(G::s_cityBattleMyBattles.empty());
}
