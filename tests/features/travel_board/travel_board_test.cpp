#include "state/travel_board.h"

#include "engine/Clock.h"
#include "engine/Sound.h"
#include "features/travel_board/Board.h"
#include "features/travel_board/CTravelButtonLayer.h"
#include "features/travel_board/CTravelScene.h"
#include "net/messages/battles.h"
#include "net/messages/character.h"
#include "scenes/battle/CCPersonerBattleScene.h"
#include "start/Crowding.h"
#include "state/GlobelValue.h"
#include "state/Reward.h"
#include "support/PlayerTest.h"
#include "support/tables.h"

namespace {

using namespace Protocol;
namespace G = GlobelValue;

// Steps from the start of the sample board to these squares
enum Place {
    Treasure = 1,
    Inn,
    Robber,
    Adventure,
    Relay,
    Buff,
    Orders,
    BlackInn,
    Animal,
    Casino,
    FreeInn = 14,
    OtherBlackInn = 20,
    LastSquare = 23
};
constexpr int idOf(Place place) { return place + 1; }

// The player has reached this inn, and has paid its owner.
std::string sendsToll(Place inn, int32_t toll, int32_t timesBought = 1) {
    const Packet_S2C_PayTaxes message{.taxKind = inn == BlackInn,
                                      .squareId = uint32_t(idOf(inn)),
                                      .buyTimes = timesBought,
                                      .taxMoney = -toll,
                                      .name = "Quan"};
    return sends(S_2_C_PAY_TAXES, message);
}
std::string sendsOwner(int squareId, const std::string& owner) {
    return sends(S_2_C_TRAVEL_CHANGE_OWNER, Packet_S2C_TravelChangeOwner{uint32_t(squareId), owner});
}
std::string sendsDice(GambleSide thrower, std::array<uint8_t, 3> dice) {
    return sends(S_2_C_GAMBLE, Packet_S2C_Gamble{thrower, dice});
}
const std::string sendsAOne = sends(S_2_C_PLAY_DICE, Packet_S2C_PlayDice{.diceNumber = 1});
const std::string sends77Silver = sends(S_2_C_MEET_TREASURE, Packet_S2C_MeetTreasure{{Reward::Silver, 77}});
const std::string sendsLapReward = sends(S_2_C_ARRIVE_TERMINAL, Packet_S2C_ArriveTerminal{{{Reward::RewardOrders, 7}}});

struct TravelBoard : VeteranTest {
    // Opens the board. In the script `before`, `t` stands for `player.travel` on the server.
    void openBoard(const std::string& before = "") {
        open("CTravelScene", "local t = player.travel player.silver = 1000000 " + before + " sendStocks()");
        stage.run(0.2f);
    }
    void openOn(int place, const std::string& before = "") { openBoard("t.step = " + to_str(place) + " " + before); }
    // When the board opens, the game waits up to three seconds for the outcome of an interrupted turn.
    void waitUntilIdle() { stage.run(3.1f); }
    // Sets the next numbers that the server's dice show.
    void load(const std::string& dice) {
        stage.server("local dice = {" + dice + "} function travelDie() return table.remove(dice, 1) or 1 end");
    }
    void walk(int steps, const std::string& furtherDice = "") {
        load(to_str(steps) + "," + furtherDice);
        tap("Throw");
        stage.run(1.4f + 0.54f * float(steps));
    }
    // Opens the board one step before this square, and throws a one. `dice` are the numbers after that.
    void stepOn(int place, const std::string& before = "", const std::string& dice = "") {
        openOn(place - 1, before);
        waitUntilIdle();
        walk(1, dice);
    }
    void watchBattle() {
        ASSERT_TRUE(stage.until([&] { return stage.shows("CCPersonerBattleLayer"); }));
        CCPersonerBattleScene::leave();
        stage.run(0.2f);
    }
    void comeBack() {
        CCDirector::shared().replaceScene(make<CCScene>());
        stage.run(0.1f);
        open("CTravelScene");
        stage.run(0.2f);
    }
    // True if the turn is over, and the player can throw again.
    bool isIdle() { return dynamic_cast<CTravelScene&>(*stage.scene()).buttonLayer->panelEnabled; }
    static bool isOwn(Place inn) { return Board::isOwnInn(idOf(inn)); }
    long shown(const std::string& text) { return std::ranges::count(stage.texts(), text); }
    void expectReadable() { EXPECT_EQ(crowdedTexts(), ""); }
    static constexpr CCPoint Outside{700, 420};       // a tap here closes a window
    static constexpr const char* One = "c276_1.png";  // chooses the number that the next throw shows
    static constexpr const char *InnPicture = "1020003_1.png", *RobberPicture = "1020019_1.png";
};

TEST(BoardGeometry, TheBoardFindsThePositionOfATileAndTheDirectionOfAStep) {
    EXPECT_EQ(Board::getTileXYByPos({0, 0}), CCPoint(60, 840));
    EXPECT_EQ(Board::getTileXYByPos({5.9f, 3.9f}), CCPoint(545, 903));
    for (const auto& [to, direction] :
         {std::pair{CCPoint{100, 100}, 1}, {{100, 90}, 2}, {{90, 100}, 3}, {{90, 110}, 4}})
        EXPECT_EQ(Board::getDirectByPoint({100, 100}, to), direction);
    const auto path = Board::readPath("1,2,3,4||5,6|7,8,9,10");
    ASSERT_EQ(path.size(), 2u);
    EXPECT_EQ(std::pair(path[1].squareId, path[1].squareKind), std::pair(9, 10));
}

TEST_F(ServerTest, TheMessageOfTheTravelBoardIsReadWithAndWithoutInns) {
    // Writes the fields one by one. Otherwise a wrong order of the fields wouldn't be noticed.
    const std::string board = "u32(7), u32(8), u8(0), u32(0x010203), u32(0), u32(9), u8(1), u8(0)";
    const std::string inn = "u32(4), u32(100), u32(5), u16(2), text(36, 'Zhao')";
    arrives("send(S_2_C_ENTER_TRAVEL_WORLD, u16(5), u32(1), i16(-1), u16(2), " + board + ", " + inn + ", " + inn + ")");
    const auto& told = G::s_enterTravelWorld;
    EXPECT_EQ(std::tuple(told.leftTimes, told.forceDiceTimes, told.gambleCash, told.isGambling),
              std::tuple(-1, 8, 9, 1));
    ASSERT_EQ(told.hotelList.size(), 2u);
    EXPECT_EQ(told.hotelList[1].ownerName.str(), "Zhao");
    arrives("send(S_2_C_ENTER_TRAVEL_WORLD, u16(5), u32(1), i16(3), u16(0), " + board + ")");
    EXPECT_TRUE(told.hotelList.empty());
}

TEST_F(ServerTest, TheTravelDiceAreMarkedAsReadyUntilTheirCoolDownExceedsAnHour) {
    MarkedCoolDown& coolDown = G::charTimeInfo[Packet_S2C_CharTimeInfo::Dice];
    G::s_enterTravelWorld.leftTimes = 1;
    coolDown.start(3300);
    const auto arrivedAt = coolDown.arrived.at -= 1000;
    for (const bool isAllowed : {true, false}) {  // each throw lengthens the cool-down by 300 seconds
        arrives(sends(S_2_C_PLAY_DICE, Packet_S2C_PlayDice{.diceNumber = 4}));
        EXPECT_EQ(coolDown.allowed(), isAllowed);
        EXPECT_EQ(coolDown.arrived.at, arrivedAt);
        EXPECT_EQ(G::s_enterTravelWorld.leftTimes, 0);
    }
}

TEST_F(TravelBoard, CompletingALapOfTheBoardBringsSilver) {
    openBoard();
    expectReadable();
    walk(1);
    expect({"You receive 20000 silver", "Throws left: 35/36"});
    walk(3, "1");
    expect({"A fortune teller", "You receive Silver x40000"});
    expectReadable();
    tap("OK");
    walk(1);
    expect({"Fresh horses: 2 more throws", "Throws left: 35/36"});
    walk(1, "2");
    stage.run(1.3f);
    expect({"20"});  // the number of steps for which the buff lasts
    walk(1);
    expect({"You receive 50 reward orders", "19"});
    for (const int steps : {5, 6, 3}) walk(steps);
    EXPECT_EQ(stage.timesSent(C_2_S_GET_TERMINAL_REWARD), 0);
    load("3");
    tap("Throw");
    stage.run(2.1f);  // the figure is still walking
    expect({"You receive 100000 silver", "You receive 10 reward orders"});
    EXPECT_FALSE(isIdle());
    expectReadable();
    tap("OK");
    stage.run(0.5f);
    EXPECT_EQ(G::charInfo.silver, 1160000u);
    tap("Leave");
    stage.run(1);
    expect({"CCMainCtiyScene"});
}

TEST_F(TravelBoard, ThePlayerCannotThrowAgainOrLeaveDuringAThrow) {
    openBoard();
    load("1");
    for (const char* button : {"Throw", "Throw", "Choose", "Leave", "Black inns"}) tap(button);
    stage.run(3);
    EXPECT_EQ(stage.timesSent(C_2_S_PLAY_DICE), 1);
    EXPECT_EQ(stage.timesSent(C_2_S_BLACK_SHOP_MSG), 0);
    EXPECT_TRUE(isIdle());
}

TEST_F(TravelBoard, ChoosingTheNumberOfABoughtThrowCostsExtraGold) {
    openBoard("t.throws = 0 t.forced = 1 t.bought = 7 player.gold = 31");
    tap("Choose");
    stage.tap(Outside);
    EXPECT_TRUE(isIdle());
    tap("Choose");
    tap(One);
    tap("Cancel");
    EXPECT_TRUE(isIdle());
    tap("Choose");
    tap(One);
    expect({"10 gold"});  // for the choice
    tap("OK");
    expect({"20 gold"});  // for the throw
    tap("OK");
    stage.run(2.2f);
    EXPECT_EQ(G::charInfo.gold, 1u);
    expect({"You receive 20000 silver", "Throws left: 0/36"});
    dontAskAgain(CostNotice::BoughtThrow);
    tap("Throw");
    expect({"The throw could not be bought"});
    EXPECT_EQ(stage.timesSent(C_2_S_PLAY_DICE), 0);
    EXPECT_TRUE(isIdle());
}

TEST_F(TravelBoard, ABoughtThrowIsKeptIfThePlayerLacksTheGoldToChooseItsNumber) {
    openBoard("t.throws = 0 t.forced = 1 t.bought = 7 player.gold = 21");
    tap("Choose");
    tap(One);
    tap("OK");
    tap("OK");  // buys the throw, which leaves too little gold to choose the number
    stage.run(1.5f);
    EXPECT_EQ(G::charInfo.gold, 1u);
    expect({"You do not have enough gold", "Throws left: 1/36"});
    walk(1);
    expect({"You receive 20000 silver", "Throws left: 0/36"});
}

TEST_F(TravelBoard, AThrowOfTheDiceCannotBeBoughtIfItCostsAllOfThePlayersGold) {
    openBoard("t.throws = 0 player.gold = 5");
    tap("Throw");
    expect({"You do not have enough gold"});
    EXPECT_TRUE(isIdle());
}

TEST_F(TravelBoard, ThePlayerPaysATollAtAnInnAndCanBuyIt) {
    // The fourth buff is bad luck, which doubles the toll.
    stepOn(Inn, "t.inns[1].owner = 'Quan' t.inns[1].times = 3 t.buff = 4");
    expect({"Bad luck: Quan takes double, 100000 silver", "Q"});
    tap("Buy");
    expect({"160000 silver "});
    tap("OK");
    EXPECT_EQ(G::charInfo.silver, 740000u);
    EXPECT_TRUE(isOwn(Inn));
    EXPECT_FALSE(stage.shows("Q") || stage.shows("Buy"));
    tap(InnPicture);
    expect({"Small inn", "50000", "320000"});
    stage.tap(Outside);
    EXPECT_FALSE(stage.shows("Small inn"));
    const int asked = stage.timesSent(C_2_S_GET_TRAVEL_RESULT);
    comeBack();
    EXPECT_EQ(stage.timesSent(C_2_S_GET_TRAVEL_RESULT), asked);
    EXPECT_TRUE(isIdle());
}

TEST_F(TravelBoard, ThePriceOfAnInnIsResetWhenItsOwnershipExpires) {
    openBoard("t.inns[1].times, t.inns[1].ends = 3, now() + 60");
    Clock::advance(1200);
    stage.run(1);
    const auto& inn = G::s_enterTravelWorld.hotelList.front();
    EXPECT_NE(inn.buyTimes, 3);
    EXPECT_EQ(to_str(inn.buyTimes), stage.atServer("player.travel.inns[1].times"));
}

TEST_F(TravelBoard, ARefusedPurchaseOfAnInnShowsAnError) {
    stepOn(FreeInn, "player.silver = 20000");
    tap("Buy");
    expect({"You do not have enough silver"});
    arrives("grant(Silver, 1) on(C_2_S_BUY_HOTEL, function() send(S_2_C_BUY_HOTEL, u8(0)) end)");
    tap("Buy");
    tap("OK");
    expect({"The inn could not be bought"});
    EXPECT_FALSE(isOwn(FreeInn));
}

TEST_F(TravelBoard, BuyingAnInnAsksAgainIfItsPriceHasRisen) {
    stepOn(FreeInn);
    tap("Buy");
    expect({"20000 silver "});
    arrives("player.travel.inns[4] = {id = 15, owner = 'Quan', times = 1, income = 0, ends = now() + Day} " +
            sendsOwner(idOf(FreeInn), "Quan"));
    const uint32_t silver = G::charInfo.silver;
    tap("OK");
    EXPECT_EQ(G::charInfo.silver, silver);
    expect({"40000 silver "});
    tap("OK");
    EXPECT_EQ(G::charInfo.silver, silver - 40000);
    EXPECT_TRUE(isOwn(FreeInn));
}

TEST_F(TravelBoard, ABoughtInnIsNoLongerForSaleEvenIfItsTollIsReportedLater) {
    openOn(FreeInn, "t.mayTake = true unanswered(C_2_S_GET_TRAVEL_RESULT)");
    tap("Buy");
    tap("OK");
    ASSERT_TRUE(isOwn(FreeInn));
    arrives(sendsToll(FreeInn, 500));
    EXPECT_FALSE(stage.shows("Buy"));
    EXPECT_EQ(crowdedTexts(), "");
    EXPECT_TRUE(isIdle());
}

TEST_F(TravelBoard, AnInnThatWasBoughtElevenTimesIsNoLongerForSale) {
    openOn(Inn, "t.isDone = false t.inns[1].times = 11");
    stage.run(0.5f);
    EXPECT_FALSE(stage.shows("Buy"));
}

TEST_F(TravelBoard, TheNextInnCanBeBoughtEvenIfTheReplyToTheLastPurchaseIsLost) {
    stepOn(Inn, "on(C_2_S_BUY_HOTEL, function() end)");
    tap("Buy");
    stage.tap("OK");
    for (int i = 0; i < 2; ++i) {
        load("6");
        stage.tap("Throw");
        stage.run(6);
    }
    stage.tap("Buy");
    stage.run(0.4f);
    expect({"The server does not answer.", "Buy"});
    stage.run(30);
    stage.tap("Buy");
    stage.run(0.4f);
    stage.tap("OK");
    EXPECT_EQ(stage.timesSent(C_2_S_BUY_HOTEL), 2);
}

TEST_F(TravelBoard, ALateMessageAboutAnEarlierInnDoesNotEndTheTurn) {
    openOn(Inn, "unanswered(C_2_S_GET_TRAVEL_RESULT)");
    waitUntilIdle();
    walk(6);
    arrives(sendsToll(Inn, 50000));
    EXPECT_FALSE(isIdle());
    arrives(sendsToll(BlackInn, 700, 2));
    EXPECT_TRUE(isIdle());
    expect({"Occupy"});
}

TEST_F(TravelBoard, ConqueringABlackInnReplacesThePlayersOldOne) {
    stepOn(BlackInn, "t.inns[3].owner = player.name t.inns[2].owner = 'Nobody'");
    tap("Occupy");
    tap("OK");
    watchBattle();
    EXPECT_TRUE(isOwn(BlackInn));
    EXPECT_FALSE(isOwn(OtherBlackInn));
    EXPECT_EQ(stage.timesSent(C_2_S_GAMBLE), 0);
    tap("Black inns");
    expect({"You took the black inn of The innkeeper"});
    expectReadable();
    tap("View");
    watchBattle();
    stage.tap({386, 137});  // closes the list
    EXPECT_FALSE(stage.shows("CTravelPromptLayer"));
}

TEST_F(TravelBoard, ACancelledAttackOnABlackInnIsNotCarriedOutLater) {
    stepOn(BlackInn, "t.inns[3].owner = player.name");
    tap("Occupy");
    tap("Cancel");
    walk(2, "3,3,4, 4,5,6");
    stage.run(1.5f);
    expect({"The banker has 10. Will you stake 100000 silver?"});
    const uint32_t silver = G::charInfo.silver;
    tap("Play");
    stage.run(1.5f);
    expect({"15 beats the banker's 10. You win 1550000 silver."});
    EXPECT_FALSE(isIdle());
    tap("OK");
    EXPECT_EQ(G::charInfo.silver, silver + 1550000);
    EXPECT_EQ(stage.timesSent(C_2_S_TRAVEL_BATTLE), 0);
    EXPECT_TRUE(isIdle());
}

TEST_F(TravelBoard, AnInterruptedGameOfDiceContinuesWhenThePlayerReturns) {
    stepOn(Casino, "", "2,5,6, 6,6,1");
    comeBack();
    stage.run(1.5f);
    expect({"The banker has 13. Will you stake 100000 silver?"});
    tap("Play");
    stage.run(1.5f);
    expect({"13 does not beat the banker's 13. You lose 100000 silver."});
    EXPECT_EQ(stage.timesSent(C_2_S_GET_GAMBLE_CASH), 0);
    EXPECT_EQ(G::charInfo.silver, 900000u);
}

TEST_F(TravelBoard, TheCasinosOfferWaitsUntilThePlayerHasClosedTheChoiceOfANumber) {
    openOn(Casino, "unanswered(C_2_S_GAMBLE)");
    waitUntilIdle();
    tap("Choose");
    arrives(sendsDice(BankerThrows, {3, 3, 4}));
    stage.run(2);
    const char* const offer = "The banker has 10. Will you stake 100000 silver?";
    EXPECT_FALSE(stage.shows(offer));
    stage.tap(Outside);  // closes the choice
    stage.run(1.5f);
    expect({offer});
}

TEST_F(TravelBoard, TheRewardForALapAppearsEvenIfTheReplyForThePreviousLapWasLost) {
    openBoard("t.step = 18 unanswered(C_2_S_GET_TERMINAL_REWARD)");
    waitUntilIdle();
    for (int i = 0; i < 5; ++i) walk(6);
    EXPECT_TRUE(isIdle());
    arrives("player.travel.hasLap = true " + on(C_2_S_GET_TERMINAL_REWARD, sendsLapReward));
    stage.run(15);
    expect({"You receive 7 reward orders"});
}

TEST_F(TravelBoard, BuffsAndExtraThrowsCountEvenIfTheServerSendsThemAfterTheNextThrow) {
    const std::tuple<int, const char*, const char*> cases[]{
        {Buff, "send(S_2_C_MEET_BUFF, u8(4))", "19"},  // the buff lasts for 20 steps
        {Relay, "send(S_2_C_ARRIVE_STAGE, u32(2))", "Throws left: 37/36"}};
    for (const auto& [place, told, shown] : cases) {
        openOn(place, "t.throws = 36 unanswered(C_2_S_GET_TRAVEL_RESULT)");
        waitUntilIdle();
        walk(1);
        arrives(told);
        stage.run(1.3f);
        expect({shown});
    }
}

TEST_F(TravelBoard, ThreeOnesInTheCasinoWinOnlyIfTheServerReportsAWin) {
    for (const bool isTold : {true, false}) {
        openOn(Casino, "t.banker = {4, 4, 2} unanswered(C_2_S_GAMBLE)");
        stage.run(1.5f);
        tap("Play");
        arrives(sendsDice(PlayerThrows, {1, 1, 1}));
        stage.run(2);
        const Packet_S2C_WinGamble threeOfAKind{.resultKind = 1, .gambleAmount = 1700000};
        if (isTold) arrives(sends(S_2_C_WIN_GAMBLE, threeOfAKind));
        stage.run(isTold ? 0.2f : 3);
        expect({isTold ? "Three of a kind! You win 1700000 silver."
                       : "3 does not beat the banker's 10. You lose 100000 silver."});
        tap("OK");
        EXPECT_TRUE(isIdle());
    }
}

TEST_F(TravelBoard, TheAmountOfACasinoWinIsCalculatedIfTheServerDoesNotSendIt) {
    G::s_winGamble = {1, 0};  // the result of an earlier game, in which the player threw three equal dice
    openOn(Casino, "t.banker = {1, 1, 2} t.dice = {1, 2, 2}");
    expect({"5 beats the banker's 4. You win 850000 silver."});
    EXPECT_EQ(stage.timesSent(C_2_S_GET_GAMBLE_CASH), 1);
}

TEST_F(TravelBoard, EarlierWinningsCanBeCollectedInTheCasino) {
    openOn(Casino, "t.banker = {1, 1, 2} t.cash = 250000");
    stage.run(1.5f);
    tap("Cash in");
    expect({"The banker pays you 250000 silver."});
    EXPECT_EQ(G::charInfo.silver, 1250000u);
}

TEST_F(TravelBoard, TheRewardForABeatenRobberOrAnimalIsShown) {
    stepOn(Robber);
    watchBattle();
    EXPECT_EQ(shown("The robber leaves you 10000 merit"), 1);
    walk(6);
    watchBattle();
    EXPECT_EQ(shown("You take 5 meat"), 1);
    EXPECT_TRUE(isIdle());
}

TEST_F(TravelBoard, TheBoardsMusicContinuesAfterABattle) {
    const std::string music = "Sound/zhucheng.mp3";
    Sound::playMusic(music);
    stepOn(Robber);
    ASSERT_TRUE(stage.until([&] { return Sound::music() != music; }));
    watchBattle();
    EXPECT_EQ(Sound::music(), music);
}

TEST_F(TravelBoard, ABlackInnCanBeAttackedAgainAfterARefusalForTooFewSoldiers) {
    const char* lacking = "You have too few soldiers.";
    const std::string refuses = "on(C_2_S_TRAVEL_BATTLE, function() send(S_2_C_BATTLE_FAILED, u8(0)) end)";
    for (const int place : {Robber, BlackInn}) {
        stepOn(place, refuses);
        if (place == BlackInn) tap("Occupy");
        expect({lacking});
        tap("OK");
        EXPECT_TRUE(isIdle());
    }
    tap("Occupy");
    EXPECT_EQ(stage.timesSent(C_2_S_TRAVEL_BATTLE), 3);
}

TEST_F(TravelBoard, AnInterruptedTurnIsCompletedOnceWhenThePlayerReturns) {
    openOn(LastSquare);
    waitUntilIdle();
    load("2");
    tap("Throw");
    comeBack();
    expect({"You receive 20000 silver", "You receive 100000 silver"});
    comeBack();
    EXPECT_FALSE(isIdle());
    stage.run(3);
    EXPECT_TRUE(isIdle());
    EXPECT_EQ(G::charInfo.silver, 1120000u);
}

TEST_F(TravelBoard, AnAdventureShowsItsReward) {
    const struct {
        Reward::Type type;
        std::string value;
        const char* text;
    } cases[]{{Reward::Silver, "value='500' multiplyLv='1'", "You receive Silver x100000"},
              {Reward::Material, "value='3'", "You receive Materials x3"},
              {Reward::Item, "value='14'", "You receive Small grain chest"}};
    for (const auto& [type, value, text] : cases) {
        setTable(XML_NAME::RichNPC, "<A><Adventure ident='1'><Talk/><Reward costType='" + to_str(int(type)) + "' " +
                                        value + "/></Adventure></A>");
        stepOn(Adventure, "t.isDone = true " + on(C_2_S_GET_TRAVEL_RESULT, "send(S_2_C_MEET_ADVENTURE, u32(1))"));
        expect({text});
    }
}

TEST_F(TravelBoard, InvalidRepliesFromTheServerDoNotBlockTheBoard) {
    const std::pair<int, std::string> cases[]{
        {Robber, on(C_2_S_TRAVEL_BATTLE, sends(S_2_C_BATTLE_RES, Packet_S2C_BattleRes{.result = 2}))},
        {Adventure, on(C_2_S_GET_TRAVEL_RESULT, sends(S_2_C_MEET_ADVENTURE, Packet_S2C_MeetAdventrue{.npcId = 77}))},
        {Buff, on(C_2_S_GET_TRAVEL_RESULT, sends(S_2_C_MEET_BUFF, Packet_S2C_MeetBuff{.buffKind = 9}))},
        {Casino, on(C_2_S_GAMBLE, sendsDice(GambleSide(2), {1, 1, 1}))},
        {Casino, on(C_2_S_GAMBLE, sendsDice(PlayerThrows, {0, 9, 0}) +
                                      sends(S_2_C_WIN_GAMBLE, Packet_S2C_WinGamble{.resultKind = 2}))},
        {Treasure, on(C_2_S_PLAY_DICE, sends(S_2_C_PLAY_DICE, Packet_S2C_PlayDice{.diceNumber = 200}))}};
    for (const auto& [place, answer] : cases) {
        SCOPED_TRACE(place);
        stepOn(place, "t.isDone = true " + answer);
        stage.run(1.5f);
        EXPECT_TRUE(isIdle());
    }
}

TEST_F(TravelBoard, WithoutAReplyThePlayerCanLeaveButNotThrowAgain) {
    const std::pair<int, std::string> cases[]{
        {Treasure, "unanswered(C_2_S_PLAY_DICE)"},
        {Inn, "t.throws = 0 player.gold = 50 unanswered(C_2_S_TRAVEL_BUY_TIMES)"},
        {Robber, "t.throws = 5 " + on(C_2_S_PLAY_DICE, sendsAOne) + "unanswered(C_2_S_TRAVEL_BATTLE)"},
        {Casino, "unanswered(C_2_S_GAMBLE)"}};
    dontAskAgain(CostNotice::BoughtThrow);
    for (const auto& [place, silence] : cases) {
        SCOPED_TRACE(silence);
        stepOn(place, silence);
        tap("Leave");
        stage.run(10);
        expect({"CTravelButtonLayer", "The server does not answer."});
        const int asked = stage.timesSent(C_2_S_PLAY_DICE) + stage.timesSent(C_2_S_TRAVEL_BUY_TIMES);
        tap("Throw");
        EXPECT_EQ(stage.timesSent(C_2_S_PLAY_DICE) + stage.timesSent(C_2_S_TRAVEL_BUY_TIMES), asked);
        tap("Leave");
        stage.run(1);
        expect({"CCMainCtiyScene"});
    }
}

TEST_F(TravelBoard, ThePlayerStillReceivesHisRewardIfTheReplyToAThrowIsLate) {
    stepOn(Treasure, "unanswered(C_2_S_PLAY_DICE)");
    stage.run(10);
    arrives("player.travel.step, player.travel.isDone = 1, false " + sendsAOne);
    stage.run(0.2f);
    tap("Leave");
    stage.run(2);
    expect({"You receive 20000 silver"});
    EXPECT_TRUE(isIdle());
}

TEST_F(TravelBoard, TheButtonsStayDisabledDuringTheFirstThrowAfterTheBoardOpens) {
    openOn(Treasure, "t.hasLap = true");
    tap("OK");
    load("6");
    tap("Throw");
    stage.run(3.2f);
    EXPECT_EQ(stage.timesSent(C_2_S_PLAY_DICE), 1);
    EXPECT_FALSE(isIdle());
}

TEST_F(TravelBoard, ATurnEndsOnlyWhenTheServerSendsItsOutcome) {
    for (const bool completesLap : {false, true}) {
        openOn(completesLap ? LastSquare : 0,
               "t.isDone = true unanswered(C_2_S_GET_TRAVEL_RESULT) unanswered(C_2_S_GET_TERMINAL_REWARD)");
        waitUntilIdle();
        walk(completesLap ? 2 : 1);
        if (completesLap) arrives(sendsLapReward);
        stage.run(3.5f);
        EXPECT_FALSE(isIdle()) << completesLap;
        arrives(sends77Silver);
        expect({"You receive 77 silver"});
        EXPECT_TRUE(isIdle());
    }
}

TEST_F(TravelBoard, TheOutcomeOfAnInterruptedTurnIsShownEvenIfItArrivesLate) {
    openOn(Treasure, "unanswered(C_2_S_GET_TRAVEL_RESULT)");
    waitUntilIdle();
    EXPECT_TRUE(isIdle());
    arrives(sends77Silver);
    expect({"You receive 77 silver"});
}

TEST_F(TravelBoard, AllInnsThatChangeHandsDuringABattleGetTheirNewOwners) {
    openBoard();
    CCDirector::shared().pushScene(make<CCScene>());
    stage.run(0.2f);
    constexpr int Unknown = 77777;
    arrives(sendsOwner(idOf(BlackInn), G::accinfo.roleName.str()) + sendsOwner(idOf(Inn), "Yuan") +
            sendsOwner(idOf(OtherBlackInn), "") + sendsOwner(Unknown, "Quan"));
    CCDirector::shared().popScene();
    stage.run(0.2f);
    EXPECT_TRUE(isOwn(BlackInn));
    EXPECT_EQ(Board::findHotel(idOf(BlackInn))->buyTimes, 3);
    EXPECT_EQ(Board::ownerOf(*Board::findHotel(idOf(Inn))), "Yuan");
    EXPECT_EQ(Board::ownerOf(*Board::findHotel(idOf(OtherBlackInn))), "");
    EXPECT_FALSE(Board::findHotel(Unknown));
    expect({"Y"});
}

TEST_F(TravelBoard, TheInnStaysForSaleIfThePlayerDeclinesToBuyAThrow) {
    stepOn(FreeInn, "t.throws = 1 player.gold = 50");
    tap("Throw");
    tap("Cancel");
    expect({"Buy"});
}

TEST_F(TravelBoard, TheInnStaysForSaleIfTheServerRefusesAThrow) {
    stepOn(FreeInn, "t.throws = 5");
    arrives("unanswered(C_2_S_PLAY_DICE)");
    tap("Throw");
    EXPECT_FALSE(stage.shows("Buy"));
    const Packet_S2C_PlayDice refusal{.diceNumber = 0};
    arrives(sends(S_2_C_PLAY_DICE, refusal));
    stage.run(1.5f);
    expect({"Buy"});
}

TEST_F(TravelBoard, AnInnIsNotOfferedForSaleWhileTheDiceAreThrown) {
    openOn(FreeInn, "unanswered(C_2_S_GET_TRAVEL_RESULT) unanswered(C_2_S_PLAY_DICE)");
    waitUntilIdle();
    tap("Throw");
    const Packet_S2C_PayTaxes freeInn{.squareId = uint32_t(idOf(FreeInn))};
    arrives(sends(S_2_C_PAY_TAXES, freeInn));
    EXPECT_FALSE(stage.shows("Buy"));
}

TEST_F(TravelBoard, NoThrowIsBoughtIfExtraThrowsArriveWhileThePlayerIsAsked) {
    openOn(Relay, "t.throws = 0 player.gold = 50 unanswered(C_2_S_GET_TRAVEL_RESULT)");
    waitUntilIdle();
    tap("Throw");
    expect({"5 gold"});
    arrives("send(S_2_C_ARRIVE_STAGE, u32(2))");
    tap("OK");
    EXPECT_EQ(stage.timesSent(C_2_S_TRAVEL_BUY_TIMES), 0);
    EXPECT_EQ(stage.timesSent(C_2_S_PLAY_DICE), 1);
}

TEST_F(TravelBoard, TheOpenDetailsOfAnInnShowItsNewOwner) {
    openBoard();
    tap(InnPicture);
    expect({"Small inn"});
    arrives(sendsOwner(idOf(Inn), "Newman"));
    expect({"Small inn", "Newman"});
}

TEST_F(TravelBoard, LeavingTheBoardReleasesItsPictures) {
    stepOn(Buff);
    stage.run(1.5f);
    std::vector<Weak<CCTexture>> textures;
    for (const char* name : {"YLCZ01.png", "QT026_01.png", "sy_1_0001.png", "QT038_01.png"})
        ASSERT_TRUE(textures.emplace_back(SpriteFrameCache::shared().find(name)->texture.get())) << name;
    tap("Leave");
    stage.run(1);
    for (const auto& texture : textures) EXPECT_FALSE(texture);
}

TEST_F(TravelBoard, ABoughtThrowIsStillCountedIfTheReplyToTheThrowIsLost) {
    openBoard("t.throws = 0 player.gold = 50 unanswered(C_2_S_PLAY_DICE)");
    tap(RobberPicture);
    const char* tip = "Beat the robber for 10000 merit";
    expect({tip});
    tap("Throw");
    tap("OK");
    stage.run(0.5f);
    expect({"Throws left: 1/36"});
    EXPECT_FALSE(stage.shows(tip));  // the throw closes the tip
}

TEST_F(TravelBoard, ATapOnASquareExplainsIt) {
    openBoard();
    for (const auto& [picture, tip] : {std::pair{RobberPicture, "Beat the robber for 10000 merit"},
                                       {"1020013_1.png", "A treasure of 200 souls"},
                                       {"1020009_1.png", "A treasure of 20000 food"},
                                       {"1020005_1.png", "Earns 2250 at most"}}) {
        tap(picture);
        expect({tip});
        stage.tap({20, 460});  // closes the tip
        EXPECT_FALSE(stage.shows(tip));
        stage.run(1);
    }
    tap("Explain");
    expect({"7. A black inn is not for sale: it is taken in battle."});
    expectReadable();
}

}  // namespace
