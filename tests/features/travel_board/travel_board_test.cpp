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
    GreatBeast,
    OtherBlackInn = 20,
    LastSquare = 23,
    SmallBeast = LastSquare
};
constexpr int idOf(Place place) { return place + 1; }

// The player has reached this inn, and has paid its owner.
std::string sendsToll(Place inn, int32_t toll) {
    const Packet_S2C_PayTaxes message{
        .taxKind = inn == BlackInn, .squareId = uint32_t(idOf(inn)), .buyTimes = 1, .taxMoney = -toll, .name = "Quan"};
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
    static constexpr uint32_t Silver = 1000000;  // the player's silver when the board opens
    // Opens the board. In the script `before`, `t` stands for `player.travel` on the server:
    //     t.throws            the number of throws that are left
    //     t.bought, t.forced  how many throws the player has bought today, and how often he has chosen the number
    //     t.isDone            true if he has already received what his square brings, or has paid the toll there
    //     t.hasLap            true if he hasn't received the reward for his last lap yet
    //     t.banker, t.dice    in a game in the casino, the dice of the banker and of the player
    //     t.cash              what he has won there, but not collected yet
    // The inns on the squares `Inn`, `BlackInn` and `OtherBlackInn` are `inn`, `blackInn` and `otherBlackInn`.
    void openBoard(const std::string& before = "") {
        open("CTravelScene",
             "local t = player.travel local inn, blackInn, otherBlackInn = unpack(t.inns) player.silver = " +
                 to_str(Silver) + " " + before + " sendStocks()");
        stage.run(0.2f);
    }
    // Opens the board while the player stands on this square.
    void openOn(int place, const std::string& before = "") { openBoard("t.step = " + to_str(place) + " " + before); }
    // A script for `openBoard`: the server doesn't tell what the player receives or must pay on his square.
    const std::string NoOutcome = "unanswered(C_2_S_GET_TRAVEL_RESULT) ";
    // When the board opens, the game waits up to three seconds for the outcome of an interrupted turn.
    void waitUntilIdle() { stage.run(3.1f); }
    // Sets the next numbers that the server's dice show.
    void loadDice(const std::string& dice) {
        stage.server("local dice = {" + dice + "} function travelDie() return table.remove(dice, 1) or 1 end");
    }
    // Throws this number. `furtherDice` are the next numbers.
    void walk(int steps, const std::string& furtherDice = "") {
        loadDice(to_str(steps) + "," + furtherDice);
        tap("Throw");
        stage.run(1.4f + 0.54f * float(steps));
    }
    // Opens the board one step before this square, and throws a one. `dice` are the numbers after that.
    void stepOn(int place, const std::string& before = "", const std::string& dice = "") {
        openOn(place - 1, "t.isDone = true " + before);
        waitUntilIdle();
        walk(1, dice);
    }
    void watchBattle() {
        ASSERT_TRUE(stage.until([&] { return stage.shows("CCPersonerBattleLayer"); }));
        CCPersonerBattleScene::leave();
        stage.run(0.2f);
    }
    void leaveAndReturn() {
        closeScreens();
        open("CTravelScene");
        stage.run(0.2f);
    }
    // True if the turn is over, and the player can throw again.
    bool isIdle() { return dynamic_cast<CTravelScene&>(*stage.scene()).buttonLayer->panelEnabled; }
    static bool isOwn(Place inn) { return Board::isOwnInn(idOf(inn)); }
    long timesShown(const std::string& text) { return std::ranges::count(stage.texts(), text); }
    // The question before the purchase of an inn must name this price.
    void expectPrice(int silver) { expect({(to_str(silver) + " silver ").c_str()}); }
    // Fails if two texts overlap, or if a text is too long for its button.
    void expectReadable() { EXPECT_EQ(crowdedTexts(), ""); }
    static constexpr CCPoint Outside{700, 420};                            // a tap here closes a window
    static constexpr const char *One = "c276_1.png", *Six = "c276_6.png";  // choose the number of the next throw
    static constexpr const char *InnPicture = "1020003_1.png", *RobberPicture = "1020019_1.png",
                                *BlackInnPicture = "1020005_1.png", *GreatInnPicture = "1020001_1.png";
};

TEST(BoardGeometry, TheGridOfTilesIsDrawnAtAnAngle) {
    const CCPoint first{60, 840}, nextColumn{61, 30}, nextRow{60, -29};
    EXPECT_EQ(Board::getTileXYByPos({0, 0}), first);
    EXPECT_EQ(Board::getTileXYByPos({1, 0}), first + nextColumn);
    EXPECT_EQ(Board::getTileXYByPos({0, 1}), first + nextRow);
    const CCPoint fiveColumnsAndThreeRows{5 * 61 + 3 * 60, 5 * 30 - 3 * 29};
    EXPECT_EQ(Board::getTileXYByPos({5.9f, 3.9f}), first + fiveColumnsAndThreeRows);  // ignores fractions
}

TEST(BoardGeometry, AStepHasOneOfFourDirections) {
    const CCPoint from{100, 100};
    EXPECT_EQ(Board::getDirectByPoint(from, {100, 110}), Board::UpRight);
    EXPECT_EQ(Board::getDirectByPoint(from, from), Board::UpRight);  // the default, if there is no step
    EXPECT_EQ(Board::getDirectByPoint(from, {100, 90}), Board::DownRight);
    EXPECT_EQ(Board::getDirectByPoint(from, {90, 100}), Board::DownLeft);
    EXPECT_EQ(Board::getDirectByPoint(from, {90, 110}), Board::UpLeft);
}

TEST(BoardGeometry, ThePathOfTheTravellerLeavesOutIncompleteSquares) {
    const auto path = Board::readPath("1,2,3,4||5,6|7,8,9,10");  // column, row, id and kind of each square
    ASSERT_EQ(path.size(), 2u);
    EXPECT_EQ(path[1].squareId, 9);
    EXPECT_EQ(path[1].squareKind, 10);
}

TEST_F(ServerTest, TheMessageOfTheTravelBoardIsReadWithAndWithoutInns) {
    // Writes the fields one by one. Otherwise a wrong order of the fields wouldn't be noticed.
    const std::string board =
        "local bought, forced, isDone, banker, dice, cash, isGambling, hasLap = 7, 8, 0, 0x010203, 0, 9, 1, 0 "
        "local board = u32(bought) .. u32(forced) .. u8(isDone) .. u32(banker) .. u32(dice) .. u32(cash) .. "
        "u8(isGambling) .. u8(hasLap) "
        "local id, ends, income, times = 4, 100, 5, 2 "
        "local inn = u32(id) .. u32(ends) .. u32(income) .. u16(times) .. text(36, 'Zhao') "
        "local step, buff, throws = 5, 1, -1 ";
    const auto& received = G::s_enterTravelWorld;
    arrives(board + "send(S_2_C_ENTER_TRAVEL_WORLD, u16(step), u32(buff), i16(throws), u16(2), board, inn, inn)");
    EXPECT_EQ(received.leftTimes, -1);
    EXPECT_EQ(received.forceDiceTimes, 8);
    EXPECT_EQ(received.gambleCash, 9);
    EXPECT_EQ(received.isGambling, 1);
    ASSERT_EQ(received.hotelList.size(), 2u);
    EXPECT_EQ(received.hotelList[1].ownerName.str(), "Zhao");
    arrives(board + "send(S_2_C_ENTER_TRAVEL_WORLD, u16(step), u32(buff), i16(throws), u16(0), board)");
    EXPECT_TRUE(received.hotelList.empty());
}

TEST_F(ServerTest, TheTravelDiceAreMarkedAsReadyUntilTheirCoolDownExceedsAnHour) {
    MarkedCoolDown& coolDown = G::charTimeInfo[Packet_S2C_CharTimeInfo::Dice];
    coolDown.start(55 * 60);
    arrives(sendsAOne);  // adds five minutes
    EXPECT_TRUE(coolDown.allowed());
    arrives(sendsAOne);
    EXPECT_FALSE(coolDown.allowed());
}

TEST_F(ServerTest, AThrowOfTheTravelDiceLengthensTheCoolDownWithoutRestartingIt) {
    MarkedCoolDown& coolDown = G::charTimeInfo[Packet_S2C_CharTimeInfo::Dice];
    coolDown.start(600);
    Clock::advance(100);
    arrives(sendsAOne);
    EXPECT_NEAR(coolDown.left(), 600 - 100 + 300, 1);  // a throw adds 300 seconds
}

TEST_F(ServerTest, TheNumberOfThrowsLeftNeverFallsBelowZero) {
    G::s_enterTravelWorld.leftTimes = 1;
    for (int i = 0; i < 2; ++i) {
        arrives(sendsAOne);
        EXPECT_EQ(G::s_enterTravelWorld.leftTimes, 0);
    }
}

TEST_F(TravelBoard, NoTextsOverlapOnTheBoardAndInItsWindows) {
    openBoard();
    expectReadable();
    tap("Explain");
    expectReadable();
    openBoard();
    tap("Black inns");
    expectReadable();
    stepOn(Adventure);
    expectReadable();
    openBoard("t.hasLap = true");  // shows the reward for a lap
    expectReadable();
}

TEST_F(TravelBoard, ATreasureBringsSilver) {
    stepOn(Treasure);
    expect({"You receive 20000 silver"});
    EXPECT_EQ(G::charInfo.silver, Silver + 20000);
}

TEST_F(TravelBoard, EachThrowIsCounted) {
    openBoard("t.throws = 36");
    expect({"Throws left: 36/36"});
    walk(1);
    expect({"Throws left: 35/36"});
}

TEST_F(TravelBoard, ARelayBringsTwoMoreThrows) {
    stepOn(Relay, "t.throws = 30");
    expect({"Fresh horses: 2 more throws"});
    expect({"Throws left: 31/36"});  // he has used one to come here
}

TEST_F(TravelBoard, ABuffLastsForTwentySteps) {
    const std::string kindOfBuff = "2";
    stepOn(Buff, "", kindOfBuff);
    stage.run(1.3f);
    expect({"20"});  // steps left
    walk(1);
    expect({"19"});
    leaveAndReturn();
    expect({"19"});
}

TEST_F(TravelBoard, ASquareWithRewardOrdersBringsFiftyOfThem) {
    stepOn(Orders);
    expect({"You receive 50 reward orders"});
}

TEST_F(TravelBoard, CompletingALapOfTheBoardBringsSilver) {
    openOn(LastSquare);
    waitUntilIdle();
    loadDice("3");
    tap("Throw");
    stage.run(2.1f);  // the figure has passed the start, and is still walking
    expect({"You receive 100000 silver", "You receive 10 reward orders"});
    EXPECT_FALSE(isIdle());
    EXPECT_EQ(G::charInfo.silver, Silver + 100000);
}

TEST_F(TravelBoard, TheRewardForALapIsNotRequestedBeforeItsEnd) {
    openBoard();
    walk(6);
    EXPECT_EQ(stage.timesSent(C_2_S_GET_TERMINAL_REWARD), 0);
}

TEST_F(TravelBoard, ThePlayerCannotThrowAgainOrLeaveDuringAThrow) {
    openBoard();
    loadDice("1");
    tap("Throw");
    for (const char* disabled : {"Throw", "Choose", "Leave", "Black inns"}) tap(disabled);
    stage.run(3);
    EXPECT_EQ(stage.timesSent(C_2_S_PLAY_DICE), 1);
    EXPECT_EQ(stage.timesSent(C_2_S_BLACK_SHOP_MSG), 0);
    EXPECT_TRUE(isIdle());  // he is still on the board, and nothing waits for his choice
}

TEST_F(TravelBoard, ChoosingTheNumberOfABoughtThrowCostsExtraGold) {
    // The prices rise with each purchase, from 5 to 20 gold. The player needs more gold than the price.
    openBoard("t.throws = 0 t.forced = 1 t.bought = 7 player.gold = 10 + 20 + 1");
    tap("Choose");
    tap(One);
    expect({"10 gold"});  // for the choice
    tap("OK");
    expect({"20 gold"});  // for the throw
    tap("OK");
    stage.run(2.2f);
    EXPECT_EQ(G::charInfo.gold, 1u);
    expect({"You receive 20000 silver", "Throws left: 0/36"});  // One step leads to the treasure.
}

TEST_F(TravelBoard, ThePlayerCanCancelTheChoiceOfANumber) {
    openBoard();
    tap("Choose");
    expect({One, Six});
    stage.tap(Outside);
    EXPECT_FALSE(stage.shows(Six));
    EXPECT_TRUE(isIdle());
    tap("Choose");
    tap(One);
    EXPECT_FALSE(stage.shows(Six));  // The question about the price replaces the numbers.
    tap("Cancel");
    EXPECT_TRUE(isIdle());
    EXPECT_EQ(stage.timesSent(C_2_S_FORCE_FORWARD), 0);
}

TEST_F(TravelBoard, ARefusedPurchaseOfAThrowShowsAnError) {
    openBoard(
        "t.throws = 0 player.gold = 50 local refused = 0 "
        "on(C_2_S_TRAVEL_BUY_TIMES, function() send(S_2_C_TRAVEL_BUY_TIMES, u8(refused)) end)");
    tap("Throw");
    tap("OK");
    expect({"The throw could not be bought"});
    EXPECT_EQ(stage.timesSent(C_2_S_PLAY_DICE), 0);
    EXPECT_TRUE(isIdle());
}

TEST_F(TravelBoard, ABoughtThrowIsKeptIfThePlayerLacksTheGoldToChooseItsNumber) {
    openBoard("t.throws = 0 t.bought = 7 player.gold = 20 + 1");  // he needs more gold than the price
    tap("Choose");
    tap(One);
    tap("OK");
    tap("OK");  // buys the throw for 20 gold, which leaves too little to choose the number
    stage.run(1.5f);
    EXPECT_EQ(G::charInfo.gold, 1u);
    expect({"You do not have enough gold", "Throws left: 1/36"});
    walk(1);
    expect({"You receive 20000 silver", "Throws left: 0/36"});  // One step leads to the treasure.
}

TEST_F(TravelBoard, AThrowOfTheDiceCannotBeBoughtIfItCostsAllOfThePlayersGold) {
    openBoard("t.throws = 0 player.gold = 5");  // the price of the first throw
    tap("Throw");
    expect({"You do not have enough gold"});
    EXPECT_FALSE(stage.shows("OK"));  // no question whether he wants to buy it
    EXPECT_TRUE(isIdle());
}

TEST_F(TravelBoard, BadLuckDoublesTheTollOfAnInn) {
    const uint32_t toll = 50000;
    stepOn(Inn, "local BadLuck = 4 t.buff = BadLuck inn.owner = 'Quan'");
    expect({"Bad luck: Quan takes double, 100000 silver"});
    EXPECT_EQ(G::charInfo.silver, Silver - 2 * toll);
}

TEST_F(TravelBoard, GoodLuckSavesTheTollOfAnInn) {
    stepOn(Inn, "local GoodLuck = 3 t.buff = GoodLuck inn.owner = 'Quan'");
    expect({"Luck is with you: Quan takes no toll"});
    EXPECT_EQ(G::charInfo.silver, Silver);
}

TEST_F(TravelBoard, ThePlayerCanBuyTheInnOnWhichHeStands) {
    stepOn(Inn, "inn.owner = 'Quan' inn.times = 3");
    expect({"Q"});  // the flag at the inn shows the first letter of its owner
    const uint32_t silver = G::charInfo.silver, price = 20000 * 2 * 2 * 2;  // each of three purchases has doubled it
    tap("Buy");
    expectPrice(price);
    tap("OK");
    EXPECT_EQ(G::charInfo.silver, silver - price);
    EXPECT_TRUE(isOwn(Inn));
    EXPECT_FALSE(stage.shows("Q") || stage.shows("Buy"));
    tap(InnPicture);
    expect({to_str(2 * price).c_str()});  // for the next buyer
}

TEST_F(TravelBoard, ATapOnAnInnShowsItsTollAndItsPrice) {
    openBoard("inn.times, inn.income, inn.ends = 3, 7700, now() + 2 * 3600 + 30");
    tap(InnPicture);
    const char* const toll = "50000";    // the same in all small inns
    const char* const price = "160000";  // each of three purchases has doubled the 20000
    expect({"Small inn", toll, price});
    expect({"7700"});                      // the income of its owner so far
    EXPECT_TRUE(stage.mentions("2:00:"));  // He owns it for two more hours, and some seconds.
    stage.tap(Outside);
    EXPECT_FALSE(stage.shows("Small inn"));
    openOn(FreeInn);
    tap(GreatInnPicture);
    expect({"Great inn", "150000"});  // its toll is three times as high
}

TEST_F(TravelBoard, ATapOnABlackInnShowsItsOwnerAndHisShare) {
    openBoard("blackInn.owner = 'Quan'");
    tap(BlackInnPicture);
    expect({"Small black inn", "Quan", "1.5", "Toll: up to 2250"});
    expect({"Varies"});  // the toll
}

TEST_F(TravelBoard, TheTollIsNotRequestedAgainWhenThePlayerReturnsToHisInn) {
    stepOn(Inn);
    tap("Buy");
    tap("OK");
    const auto tollRequests = [&] { return stage.timesSent(C_2_S_GET_TRAVEL_RESULT); };
    const int before = tollRequests();
    leaveAndReturn();
    EXPECT_EQ(tollRequests(), before);
    EXPECT_TRUE(isIdle());
}

TEST_F(TravelBoard, ThePriceOfAnInnIsResetWhenItsOwnershipExpires) {
    openBoard("inn.times, inn.ends = 3, now() + 60");
    Clock::advance(1200);  // the server gives expired inns to other lords every ten minutes
    stage.run(1);
    tap(InnPicture);
    expect({"40000"});  // Only the new owner has bought it, which has doubled the price of 20000.
    EXPECT_EQ(stage.atServer("player.travel.inns[1].times"), "1");
}

TEST_F(TravelBoard, AnInnCannotBeBoughtIfItCostsAllOfThePlayersSilver) {
    stepOn(FreeInn, "player.silver = 20000");  // the price of an inn that nobody has bought yet
    tap("Buy");
    expect({"You do not have enough silver"});
}

TEST_F(TravelBoard, ARefusedPurchaseOfAnInnShowsAnError) {
    stepOn(FreeInn, "local refused = 0 on(C_2_S_BUY_HOTEL, function() send(S_2_C_BUY_HOTEL, u8(refused)) end)");
    tap("Buy");
    tap("OK");
    expect({"The inn could not be bought"});
    EXPECT_FALSE(isOwn(FreeInn));
}

TEST_F(TravelBoard, BuyingAnInnAsksAgainIfItsPriceHasRisen) {
    stepOn(FreeInn);
    tap("Buy");
    expectPrice(20000);
    // Meanwhile, Quan buys the inn. This doubles its price.
    arrives("table.insert(player.travel.inns, { id = " + to_str(idOf(FreeInn)) +
            ", owner = 'Quan', times = 1, income = 0, ends = now() + Day }) " + sendsOwner(idOf(FreeInn), "Quan"));
    const uint32_t silver = G::charInfo.silver;
    tap("OK");
    EXPECT_EQ(G::charInfo.silver, silver);
    expectPrice(40000);
    tap("OK");
    EXPECT_EQ(G::charInfo.silver, silver - 40000);
    EXPECT_TRUE(isOwn(FreeInn));
}

TEST_F(TravelBoard, ABoughtInnIsNoLongerForSaleEvenIfItsTollIsReportedLater) {
    openOn(FreeInn, "t.mayTake = true " + NoOutcome);  // he may buy the inn
    tap("Buy");
    tap("OK");
    ASSERT_TRUE(isOwn(FreeInn));
    arrives(sendsToll(FreeInn, 500));
    EXPECT_FALSE(stage.shows("Buy"));
    expectReadable();  // also the message about the toll
    EXPECT_TRUE(isIdle());
}

TEST_F(TravelBoard, AnInnThatWasBoughtElevenTimesIsNoLongerForSale) {
    stepOn(Inn, "inn.times = 10");
    expect({"Buy"});
    stepOn(Inn, "inn.times = 11");
    EXPECT_FALSE(stage.shows("Buy"));
}

TEST_F(TravelBoard, TheNextInnCanBeBoughtEvenIfTheLastPurchaseGotNoReply) {
    stepOn(Inn, "unanswered(C_2_S_BUY_HOTEL)");
    tap("Buy");
    stage.tap("OK");
    for (int i = 0; i < 2; ++i) {  // the next inn is twelve steps away
        loadDice("6");
        stage.tap("Throw");
        stage.run(6);
    }
    stage.tap("Buy");
    stage.run(0.4f);
    expect({"The server does not answer.", "Buy"});  // the game still waits for the first reply
    stage.run(Timeout);
    stage.tap("Buy");
    stage.run(0.4f);
    stage.tap("OK");
    EXPECT_EQ(stage.timesSent(C_2_S_BUY_HOTEL), 2);
}

TEST_F(TravelBoard, ALateMessageAboutAnEarlierInnDoesNotEndTheTurn) {
    openOn(Inn, NoOutcome);
    waitUntilIdle();
    walk(BlackInn - Inn);
    arrives(sendsToll(Inn, 50000));
    EXPECT_FALSE(isIdle());
    arrives(sendsToll(BlackInn, 700));
    EXPECT_TRUE(isIdle());
    expect({"Occupy"});
}

TEST_F(TravelBoard, ConqueringABlackInnReplacesThePlayersOldOne) {
    stepOn(BlackInn, "otherBlackInn.owner = player.name");
    EXPECT_TRUE(isOwn(OtherBlackInn));
    tap("Occupy");
    expect({"If you win, you give up the black inn that you hold. Attack?"});
    tap("OK");
    watchBattle();
    EXPECT_TRUE(isOwn(BlackInn));
    EXPECT_FALSE(isOwn(OtherBlackInn));
}

TEST_F(TravelBoard, ThePlayerCanWatchHisBattlesForBlackInnsAgain) {
    stepOn(BlackInn);
    const std::string owner = Board::ownerOf(*Board::findHotel(idOf(BlackInn)));
    tap("Occupy");
    watchBattle();
    tap("Black inns");
    expect({("You took the black inn of " + owner).c_str()});
    tap("View");
    watchBattle();
    const CCPoint closeList{386, 137};
    stage.tap(closeList);
    EXPECT_FALSE(stage.shows("CTravelPromptLayer"));
}

TEST_F(TravelBoard, TheNewsOfBlackInnsTellsWhoWonEachBattle) {
    constexpr uint8_t attacked = 0, defended = 1, won = 0, lost = 1;
    const Packet_S2C_TravelBlackShopMsg news{
        {{"Quan", attacked, won}, {"Yuan", attacked, lost}, {"Zhao", defended, won}, {"Meng", defended, lost, 300}}};
    openBoard(on(C_2_S_BLACK_SHOP_MSG, sends(S_2_C_TRAVEL_BLACKSHOP_MSG, news)));
    tap("Black inns");
    expect({"You took the black inn of Quan", "Yuan beat off your attack", "You held your black inn against Zhao",
            "Meng took your black inn and 300 silver"});
}

TEST_F(TravelBoard, ACancelledAttackOnABlackInnIsNotCarriedOutLater) {
    stepOn(BlackInn, "otherBlackInn.owner = player.name");
    tap("Occupy");
    expect({"If you win, you give up the black inn that you hold. Attack?"});
    tap("Cancel");
    walk(Casino - BlackInn, "3,3,4, 4,5,6");  // the banker's dice, and the player's
    stage.run(1.5f);
    tap("Play");
    stage.run(1.5f);
    tap("OK");  // closes the result of the game, but must not confirm the attack
    EXPECT_EQ(stage.timesSent(C_2_S_TRAVEL_BATTLE), 0);
    EXPECT_TRUE(isIdle());
}

TEST_F(TravelBoard, AHigherThrowThanTheBankersWinsSilver) {
    stepOn(Casino, "", "3,3,4, 4,5,6");  // the banker's dice, and the player's
    stage.run(1.5f);
    expect({"The banker has 10. Will you stake 100000 silver?"});
    tap("Play");
    stage.run(1.5f);
    // 100000 for each point of the banker, 50000 for each point that the player has more, and 300000
    expect({"15 beats the banker's 10. You win 1550000 silver."});
    EXPECT_FALSE(isIdle());
    tap("OK");
    EXPECT_EQ(G::charInfo.silver, Silver + 1550000);
    EXPECT_TRUE(isIdle());
}

TEST_F(TravelBoard, AnInterruptedGameOfDiceContinuesWhenThePlayerReturns) {
    stepOn(Casino, "", "2,5,6, 6,6,1");  // the banker's dice, and the player's
    leaveAndReturn();
    stage.run(1.5f);
    expect({"The banker has 13. Will you stake 100000 silver?"});
    tap("Play");
    stage.run(1.5f);
    expect({"13 does not beat the banker's 13. You lose 100000 silver."});
    EXPECT_EQ(stage.timesSent(C_2_S_GET_GAMBLE_CASH), 0);  // there is nothing to collect
    EXPECT_EQ(G::charInfo.silver, Silver - 100000);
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

TEST_F(TravelBoard, TheRewardForALapAppearsEvenIfThePreviousRequestGotNoReply) {
    openBoard("t.step = 18 unanswered(C_2_S_GET_TERMINAL_REWARD)");
    waitUntilIdle();
    for (int i = 0; i < 5; ++i) walk(6);  // passes the start twice. A lap has 24 squares
    EXPECT_TRUE(isIdle());
    stage.server(on(C_2_S_GET_TERMINAL_REWARD, sendsLapReward));
    stage.run(15);  // until the game gives up the first request, and asks again
    expect({"You receive 7 reward orders"});
}

TEST_F(TravelBoard, BuffsAndExtraThrowsCountEvenIfTheServerSendsThemAfterTheNextThrow) {
    const struct {
        Place place;
        std::string outcome;
        const char* shown;
    } cases[]{
        {Buff, "local BadLuck = 4 send(S_2_C_MEET_BUFF, u8(BadLuck))", "19"},  // of 20 steps
        {Relay, "local moreThrows = 2 send(S_2_C_ARRIVE_STAGE, u32(moreThrows))", "Throws left: 31/36"}};  // 30 - 1 + 2
    for (const auto& one : cases) {
        openOn(one.place, "t.throws = 30 " + NoOutcome);
        waitUntilIdle();
        walk(1);
        arrives(one.outcome);
        stage.run(1.3f);
        expect({one.shown});
    }
}

TEST_F(TravelBoard, ThreeOnesInTheCasinoWinOnlyIfTheServerReportsAWin) {
    const Packet_S2C_WinGamble threeOfAKind{.resultKind = 1, .gambleAmount = 1700000};
    const std::pair<std::string, const char*> cases[]{
        {sends(S_2_C_WIN_GAMBLE, threeOfAKind), "Three of a kind! You win 1700000 silver."},
        {"", "3 does not beat the banker's 10. You lose 100000 silver."}};
    for (const auto& [report, result] : cases) {
        openOn(Casino, "t.banker = {4, 4, 2} unanswered(C_2_S_GAMBLE)");
        stage.run(1.5f);
        tap("Play");
        arrives(sendsDice(PlayerThrows, {1, 1, 1}));
        stage.run(2);
        arrives(report);
        stage.run(3);  // the game waits this long for a report
        expect({result});
        tap("OK");
        EXPECT_TRUE(isIdle());
    }
}

TEST_F(TravelBoard, TheAmountOfACasinoWinIsCalculatedIfTheServerDoesNotSendIt) {
    // The result of an earlier game, in which the player threw three equal dice. It must not count in this one.
    G::s_winGamble = {.resultKind = 1, .gambleAmount = 0};
    openOn(Casino, "t.banker = {1, 1, 2} t.dice = {1, 2, 2}");
    // A player of level 200 wins 300000, 100000 for each of the banker's points, and 50000 for each point more than
    // that. But a banker with fewer than 6 points counts as if he had 6: 300000 + 6 * 100000 + (5 - 6) * 50000.
    expect({"5 beats the banker's 4. You win 850000 silver."});
    EXPECT_EQ(stage.timesSent(C_2_S_GET_GAMBLE_CASH), 1);  // the game collects the silver
}

TEST_F(TravelBoard, EarlierWinningsCanBeCollectedInTheCasino) {
    openOn(Casino, "t.banker = {1, 1, 2} t.cash = 250000");
    stage.run(1.5f);  // the banker's dice appear, and the player can play or cash in
    tap("Cash in");
    expect({"The banker pays you 250000 silver."});
    EXPECT_EQ(G::charInfo.silver, Silver + 250000);
    EXPECT_TRUE(isIdle());
}

TEST_F(TravelBoard, TheRewardForABeatenRobberOrAnimalIsShownOnce) {
    for (const auto& [place, reward] : {std::pair{Robber, "The robber leaves you 10000 merit"},
                                        {SmallBeast, "You take 5 buns"},
                                        {Animal, "You take 5 meat"},
                                        {GreatBeast, "You take 5 wine"}}) {
        stepOn(place);
        watchBattle();
        EXPECT_EQ(timesShown(reward), 1) << reward;
        EXPECT_TRUE(isIdle());
    }
}

TEST_F(TravelBoard, TheBoardsMusicContinuesAfterABattle) {
    const std::string music = "Sound/zhucheng.mp3";
    Sound::playMusic(music);
    stepOn(Robber);
    ASSERT_TRUE(stage.until([&] { return Sound::music() != music; }));
    watchBattle();
    EXPECT_EQ(Sound::music(), music);
}

const std::string refusesBattles =
    "local tooFewSoldiers = 0 "
    "on(C_2_S_TRAVEL_BATTLE, function() send(S_2_C_BATTLE_FAILED, u8(tooFewSoldiers)) end)";

TEST_F(TravelBoard, TheTurnEndsIfThePlayerHasTooFewSoldiersToFightARobber) {
    stepOn(Robber, refusesBattles);
    expect({"You have too few soldiers."});
    tap("OK");
    EXPECT_TRUE(isIdle());
}

TEST_F(TravelBoard, ABlackInnCanBeAttackedAgainAfterARefusalForTooFewSoldiers) {
    stepOn(BlackInn, refusesBattles);
    tap("Occupy");
    expect({"You have too few soldiers."});
    tap("OK");
    EXPECT_TRUE(isIdle());
    tap("Occupy");
    EXPECT_EQ(stage.timesSent(C_2_S_TRAVEL_BATTLE), 2);
}

TEST_F(TravelBoard, AnInterruptedTurnIsCompletedOnceWhenThePlayerReturns) {
    openOn(LastSquare);
    waitUntilIdle();
    loadDice("2");  // leads past the start to the treasure
    tap("Throw");
    leaveAndReturn();
    expect({"You receive 20000 silver", "You receive 100000 silver"});  // for the treasure, and for the lap
    leaveAndReturn();
    EXPECT_FALSE(isIdle());  // the game waits for an outcome, but there is none
    waitUntilIdle();
    EXPECT_TRUE(isIdle());
    EXPECT_EQ(G::charInfo.silver, Silver + 20000 + 100000);
}

TEST_F(TravelBoard, AnAdventureShowsItsReward) {
    const struct {
        Reward::Type type;
        std::string value;
        const char* text;
    } cases[]{{Reward::Silver, "value='500' multiplyLv='1'", "You receive Silver x100000"},  // level 200
              {Reward::Material, "value='3'", "You receive Materials x3"},
              {Reward::Item, "value='14'", "You receive Small grain chest"}};
    for (const auto& [type, value, text] : cases) {
        setTable(XML_NAME::RichNPC,
                 "<A><Adventure ident='1' name='A fortune teller' icon='RichNPC/teller.png'><Talk>I see gold.</Talk>"
                 "<Reward costType='" +
                     to_str(int(type)) + "' " + value + "/></Adventure></A>");
        stepOn(Adventure, on(C_2_S_GET_TRAVEL_RESULT, "send(S_2_C_MEET_ADVENTURE, u32(1))"));
        expect({"A fortune teller", "I see gold.", text});
        tap("OK");
        EXPECT_FALSE(stage.shows("A fortune teller"));
    }
}

TEST_F(TravelBoard, InvalidRepliesFromTheServerDoNotBlockTheBoard) {
    const Packet_S2C_BattleRes neitherWonNorLost{.result = 2};
    const Packet_S2C_MeetAdventrue unknownPerson{.npcId = 77};
    const Packet_S2C_MeetBuff unknownBuff{.buffKind = 9};
    const Packet_S2C_WinGamble unknownResult{.resultKind = 2};
    const Packet_S2C_PlayDice tooManySteps{.diceNumber = 200};
    const auto unknownThrower = GambleSide(2);
    const std::pair<int, std::string> cases[]{
        {Robber, on(C_2_S_TRAVEL_BATTLE, sends(S_2_C_BATTLE_RES, neitherWonNorLost))},
        {Adventure, on(C_2_S_GET_TRAVEL_RESULT, sends(S_2_C_MEET_ADVENTURE, unknownPerson))},
        {Buff, on(C_2_S_GET_TRAVEL_RESULT, sends(S_2_C_MEET_BUFF, unknownBuff))},
        {Casino, on(C_2_S_GAMBLE, sendsDice(unknownThrower, {1, 1, 1}))},
        {Casino, on(C_2_S_GAMBLE, sendsDice(PlayerThrows, {0, 9, 0}) + sends(S_2_C_WIN_GAMBLE, unknownResult))},
        {Treasure, on(C_2_S_PLAY_DICE, sends(S_2_C_PLAY_DICE, tooManySteps))}};
    for (const auto& [place, reply] : cases) {
        SCOPED_TRACE(place);
        stepOn(place, reply);
        stage.run(1.5f);
        EXPECT_TRUE(isIdle());
    }
}

TEST_F(TravelBoard, WithoutAReplyThePlayerCanLeaveButNotThrowAgain) {
    const std::pair<Place, std::string> cases[]{
        {Robber, "unanswered(C_2_S_TRAVEL_BATTLE)"},
        {Casino, "unanswered(C_2_S_GAMBLE)"},
        // Here, buying or making the throw gets no reply, so the player never reaches the treasure.
        {Treasure, "t.throws = 0 player.gold = 50 unanswered(C_2_S_TRAVEL_BUY_TIMES)"},
        {Treasure, "t.throws = 9 unanswered(C_2_S_PLAY_DICE)"}};
    const auto throws = [&] { return stage.timesSent(C_2_S_PLAY_DICE) + stage.timesSent(C_2_S_TRAVEL_BUY_TIMES); };
    const char *const board = "CTravelButtonLayer", *const city = "CCMainCtiyScene";
    dontAskAgain(CostNotice::BoughtThrow);
    for (const auto& [place, silence] : cases) {
        SCOPED_TRACE(silence);
        stepOn(place, silence);
        tap("Leave");   // is ignored while the game waits for the reply
        stage.run(10);  // until the game stops waiting for the reply
        expect({board, "The server does not answer."});
        const int before = throws();
        tap("Throw");
        EXPECT_EQ(throws(), before);
        tap("Leave");
        stage.run(1);
        expect({city});
    }
}

TEST_F(TravelBoard, ThePlayerStillReceivesHisRewardIfTheReplyToAThrowIsLate) {
    openBoard("unanswered(C_2_S_PLAY_DICE)");
    tap("Throw");
    stage.run(10);
    arrives("player.travel.step, player.travel.isDone = 1, false " + sendsAOne);  // leads to the treasure
    stage.run(0.2f);
    tap("Leave");  // is ignored, because the figure walks again
    stage.run(2);
    expect({"You receive 20000 silver"});
    EXPECT_TRUE(isIdle());
}

TEST_F(TravelBoard, TheButtonsStayDisabledDuringTheFirstThrowAfterTheBoardOpens) {
    // When the board opens, the game waits up to three seconds for the outcome of an interrupted turn. The reward for a
    // lap ends this wait, so the player can throw at once.
    openOn(Treasure, "t.hasLap = true");
    tap("OK");  // takes the reward
    loadDice("6");
    tap("Throw");
    stage.run(3.2f);  // After three seconds, the game gives up an interrupted turn, but not this one.
    EXPECT_EQ(stage.timesSent(C_2_S_PLAY_DICE), 1);
    EXPECT_FALSE(isIdle());
}

TEST_F(TravelBoard, ATurnEndsOnlyWhenTheServerSendsItsOutcome) {
    openBoard(NoOutcome);
    walk(Treasure);
    stage.run(3.5f);  // After three seconds, the game gives up an interrupted turn, but not this one.
    EXPECT_FALSE(isIdle());
    arrives(sends77Silver);
    expect({"You receive 77 silver"});
    EXPECT_TRUE(isIdle());
}

TEST_F(TravelBoard, TheRewardForALapDoesNotEndTheTurn) {
    openOn(LastSquare, NoOutcome + "unanswered(C_2_S_GET_TERMINAL_REWARD)");
    waitUntilIdle();
    walk(2);  // past the start to the treasure
    arrives(sendsLapReward);
    stage.run(3.5f);  // After three seconds, the game gives up an interrupted turn, but not this one.
    EXPECT_FALSE(isIdle());
    arrives(sends77Silver);
    EXPECT_TRUE(isIdle());
}

TEST_F(TravelBoard, TheOutcomeOfAnInterruptedTurnIsShownEvenIfItArrivesLate) {
    openOn(Treasure, NoOutcome);
    waitUntilIdle();
    EXPECT_TRUE(isIdle());
    arrives(sends77Silver);
    expect({"You receive 77 silver"});
}

TEST_F(TravelBoard, AllInnsThatChangeHandsDuringABattleGetTheirNewOwners) {
    constexpr int Unknown = 77777;
    openBoard("blackInn.times = 2");
    CCDirector::shared().pushScene(make<CCScene>());  // covers the board, like a battle
    stage.run(0.2f);
    arrives(sendsOwner(idOf(BlackInn), G::accinfo.roleName.str()) + sendsOwner(idOf(Inn), "Yuan") +
            sendsOwner(idOf(OtherBlackInn), "") + sendsOwner(Unknown, "Quan"));
    CCDirector::shared().popScene();
    stage.run(0.2f);
    EXPECT_TRUE(isOwn(BlackInn));
    EXPECT_EQ(Board::findHotel(idOf(BlackInn))->buyTimes, 2 + 1);
    EXPECT_EQ(Board::ownerOf(*Board::findHotel(idOf(Inn))), "Yuan");
    EXPECT_EQ(Board::ownerOf(*Board::findHotel(idOf(OtherBlackInn))), "");
    EXPECT_FALSE(Board::findHotel(Unknown));
    expect({"Y"});  // the flag of Yuan's inn
}

TEST_F(TravelBoard, TheInnStaysForSaleIfThePlayerDeclinesToBuyAThrow) {
    stepOn(FreeInn, "t.throws = 1 player.gold = 50");  // the last throw brings him here
    tap("Throw");
    tap("Cancel");
    expect({"Buy"});
}

TEST_F(TravelBoard, TheInnStaysForSaleIfTheServerRefusesAThrow) {
    stepOn(FreeInn);
    arrives("unanswered(C_2_S_PLAY_DICE)");
    tap("Throw");
    EXPECT_FALSE(stage.shows("Buy"));
    const Packet_S2C_PlayDice refusal{.diceNumber = 0};
    arrives(sends(S_2_C_PLAY_DICE, refusal));
    stage.run(1.5f);
    expect({"Buy"});
}

TEST_F(TravelBoard, AnInnIsNotOfferedForSaleWhileTheDiceAreThrown) {
    openOn(FreeInn, NoOutcome + "unanswered(C_2_S_PLAY_DICE)");
    waitUntilIdle();
    tap("Throw");
    const Packet_S2C_PayTaxes freeInn{.squareId = uint32_t(idOf(FreeInn))};
    arrives(sends(S_2_C_PAY_TAXES, freeInn));
    EXPECT_FALSE(stage.shows("Buy"));
}

TEST_F(TravelBoard, NoThrowIsBoughtIfExtraThrowsArriveWhileThePlayerIsAsked) {
    openOn(Relay, "t.throws = 0 player.gold = 50 " + NoOutcome);
    waitUntilIdle();
    tap("Throw");
    expect({"5 gold"});
    arrives("local moreThrows = 2 send(S_2_C_ARRIVE_STAGE, u32(moreThrows))");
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
    stepOn(Buff);  // the figure now has a glow
    stage.run(1.5f);
    std::vector<Weak<CCTexture>> textures;
    const char *map = "YLCZ01.png", *shakenCup = "QT026_01.png", *die = "sy_1_0001.png", *glow = "QT038_01.png";
    for (const char* name : {map, shakenCup, die, glow})
        ASSERT_TRUE(textures.emplace_back(SpriteFrameCache::shared().find(name)->texture.get())) << name;
    tap("Leave");
    stage.run(1);
    for (const auto& texture : textures) EXPECT_FALSE(texture);
}

TEST_F(TravelBoard, ABoughtThrowIsStillCountedIfTheServerDoesNotReplyToTheThrow) {
    openBoard("t.throws = 0 player.gold = 50 unanswered(C_2_S_PLAY_DICE)");
    tap("Throw");
    tap("OK");
    stage.run(0.5f);
    expect({"Throws left: 1/36"});
}

TEST_F(TravelBoard, AThrowClosesTheTipAboutASquare) {
    const char* tip = "Beat the robber for 10000 merit";
    openBoard();
    tap(RobberPicture);
    expect({tip});
    tap("Throw");
    EXPECT_FALSE(stage.shows(tip));
}

TEST_F(TravelBoard, ATapOnASquareExplainsIt) {
    const char *soulsPicture = "1020013_1.png", *foodPicture = "1020009_1.png";
    openBoard();
    for (const auto& [picture, tip] : {std::pair{RobberPicture, "Beat the robber for 10000 merit"},
                                       {soulsPicture, "A treasure of 200 souls"},
                                       {foodPicture, "A treasure of 20000 food"},
                                       {"1020018_1.png", "Somebody waits by the road"},
                                       {"1020021_1.png", "A wild beast: beat it for meat"},
                                       {"1020025_1.png", "A relay: 2 more throws"},
                                       {"1020028_1.png", "50 reward orders"},
                                       {"1020029_1.png", "Luck, good or bad, for 20 steps"}}) {
        tap(picture);
        expect({tip});
        stage.tap({20, 460});  // closes the tip
        EXPECT_FALSE(stage.shows(tip));
        stage.run(1);  // otherwise the next tap would count as the second half of a double tap, which zooms the map
    }
}

TEST_F(TravelBoard, TheRulesExplainBlackInns) {
    openBoard();
    tap("Explain");
    expect({"7. A black inn is not for sale: it is taken in battle."});
}

}  // namespace
