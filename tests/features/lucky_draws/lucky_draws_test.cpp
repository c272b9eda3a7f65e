#include "state/lucky_draws.h"

#include <algorithm>

#include "engine/Clock.h"
#include "features/lucky_draws/BoxCounts.h"
#include "hud/AutoRuns.h"
#include "net/messages/activities.h"
#include "net/messages/character.h"
#include "net/messages/events.h"
#include "net/messages/lucky_draws.h"
#include "net/messages/shops.h"
#include "net/messages/special_battle.h"
#include "net/Until.h"
#include "state/Activity.h"
#include "state/event_states.h"
#include "state/events.h"
#include "state/GlobelValue.h"
#include "state/shops.h"
#include "state/towers_rider.h"
#include "support/lose.h"
#include "support/PlayerTest.h"

namespace {

using namespace Protocol;
namespace G = GlobelValue;

// The player has three boxes. Each draw costs one.
struct LuckyDraws : VeteranTest {
    // Opens the dialog in which the player opens his boxes. `LucyDialDialog` also shows the dial of another event.
    void openBoxes(const std::string& before = "") {
        G::g_activitySpinWin.type = Activity::LuckyBox;
        open("LucyDialDialog", before);
    }
    void openTwoAutomatically() {
        tap("Automatic");
        tap("+");  // two boxes instead of one
        stage.tap("OK");
    }
    // Makes the map continue the automatic opening while no dialog of a draw is open.
    void openOnMap(int boxes) {
        stage.scene()->addChild(make<AutoRuns>());
        G::s_isAutoOpenBox = true;
        G::s_autoOpenBoxTimes = boxes;
    }
    static size_t timesWon() { return G::spinRewardTextVector.size(); }

    // The reply when a box is opened or the dial is turned: the player wins the 300 food in the slot 7.
    static inline const std::string sends300Food =
        sends(S_2_C_ACTIVITY_ROTARY_DRAW, Packet_S2C_ActivityRotaryDraw{.slot = 7});
    static std::string wins300Food() { return on(C_2_S_ACTIVITY_ROTARY_DRAW, sends300Food); }
    // The first chest contains a box. It is open because the player has spent enough gold.
    static constexpr CCPoint Chest{220, 80};
    // A slot of the wheel, and a reward that he can choose for it
    static constexpr CCPoint Slot{350, 360}, SecondReward{350, 340};
    static constexpr char Turn[] = "c300_1.png";
    static constexpr float TurnTime = 6.2f;  // seconds until the wheel or the dial stops
};

TEST_F(LuckyDraws, EachBoxCostsMoreThanTheOneBeforeUpToALimit) {
    G::costgolden = 10, G::costgoldenincrease = 5, G::costlimit = 30;
    const auto priceOf = [](int boxes, uint32_t boughtBefore) {
        return make<CCBuyBox>(boughtBefore, nullptr)->getTotalPrices(boxes);
    };
    EXPECT_EQ(priceOf(6, 0), 10 + 15 + 20 + 25 + 30 + 30);
    EXPECT_EQ(priceOf(1, 4), 30);
}

TEST_F(LuckyDraws, ThePlayersGoldLimitsTheNumberOfBoxes) {
    const uint32_t boughtBefore = 0;
    const auto most = [&] { return make<CCBuyBox>(boughtBefore, nullptr)->getMaxBox(); };
    G::costgolden = 10, G::costgoldenincrease = 5, G::costlimit = 30;  // prices: 10, 15, 20, 25, then always 30
    G::charInfo.gold = 10 + 15 + 20;
    EXPECT_EQ(most(), 3);
    G::charInfo.gold = 10 + 15 + 19;
    EXPECT_EQ(most(), 2);
    G::costgolden = G::costgoldenincrease = 0;  // boxes cost nothing
    const int highestNumber = 60000;            // the dialog accepts no more
    EXPECT_EQ(most(), highestNumber);
}

TEST_F(LuckyDraws, ABoxFromAChestIsCountedEvenIfAPurchaseIsUnderWay) {
    const uint32_t gold = G::charInfo.gold;
    openBoxes("player.counts.events[spending(Gold)] = 1500");  // just enough for the second chest
    expect({"X 3", "Spend ", "1000"});  // three boxes, and the gold to spend until the next chest opens
    tap("Buy boxes");
    stage.tap("OK");
    const CCPoint secondChest{325, 80};
    tap(secondChest);  // before the reply to the purchase
    EXPECT_EQ(G::charInfo.gold, gold - 10);
    const uint32_t chestForSpentGold = 0;  // 1 would be a chest for recharged gold
    EXPECT_EQ(stage.lastSent<Packet_C2S_ActivityRotaryOpenChest>().kind, chestForSpentGold);
    expect({"X 6", "990"});  // he has bought one box, and the chest contained two
}

TEST_F(LuckyDraws, WithoutABoxNothingCanBeOpened) {
    openBoxes("player.boxes = 0");
    for (const char* button : {"Open", "Automatic"}) {
        tap(button);
        expect({"You have no box left"});
        stage.run(5);  // until the message has disappeared
    }
    EXPECT_FALSE(stage.hasSent<Packet_C2S_ActivityRotaryDraw>());
}

TEST_F(LuckyDraws, HoldingTheBoxShowsItsPossibleRewards) {
    openBoxes();
    const CCPoint box{280, 270};
    stage.touchDown(box);
    expect({"One of these", "Food*300"});
    stage.touchUp(box);
    EXPECT_FALSE(stage.shows("One of these"));
}

TEST_F(LuckyDraws, TheRulesListTheBoxesInTheChests) {
    const char* const eachBox = "Each box holds one of ten rewards.";
    const std::pair<const char*, const char*> draws[] = {{"LucyDialDialog", eachBox},
                                                         {"SevenSpinWinDialog", eachBox},
                                                         {"NewSevenSpinWinDialog", "With every draw: Merit*50"}};
    for (const auto& [draw, reward] : draws) {
        open(draw);
        tap("Rules");
        EXPECT_TRUE(stage.mentions(reward)) << draw;
        expect({"Gold that you spend fills chests with more boxes.", "1000 gold", "1 x"});
        closeScreens();
    }
}

TEST_F(LuckyDraws, AutomaticOpeningStopsAfterTheChosenNumberOfBoxes) {
    openBoxes();
    openTwoAutomatically();
    expect({"Stop"});
    stage.run(3);
    expect({"X 1", "Automatic"});  // one of the three boxes is left
    EXPECT_EQ(timesWon(), 2u);
}

TEST_F(LuckyDraws, TheStopButtonEndsTheAutomaticOpening) {
    openBoxes();
    openTwoAutomatically();
    tap("Stop");
    stage.run(3);
    expect({"X 2", "Automatic"});  // only one of the three boxes has been opened
}

TEST_F(LuckyDraws, AutomaticOpeningOnTheMapStopsAfterTheChosenNumberOfBoxes) {
    openBoxes();  // loads the possible rewards
    tap(CloseDialog);
    openOnMap(2);
    stage.run(1);
    EXPECT_EQ(timesWon(), 2u);
}

TEST_F(LuckyDraws, TheOpenButtonRequestsTheNumberOfBoxesAgainIfTheReplyWasLost) {
    loseReply(stage, S_2_C_ACTIVITY_ROTARY_DRAW_LOAD);
    openBoxes();
    stage.run(Timeout);
    EXPECT_FALSE(stage.shows("X 3"));  // his three boxes
    tap("Open");
    EXPECT_FALSE(stage.shows("You have no box left"));
    expect({"X 3"});
}

TEST_F(LuckyDraws, AutomaticOpeningDoesNotOpenTheBoxesOfAnotherDraw) {
    open("SevenSpinWinDialog");
    openTwoAutomatically();
    stage.run(0.1f);
    tap(CloseDialog);
    stage.sent.clear();
    open("NewSevenSpinWinDialog");
    stage.run(1);
    EXPECT_FALSE(stage.hasSent<Packet_C2S_activity_rotary_draw_info>());  // would open one of its boxes
}

// On the map, boxes are opened and the slot machine "Rider" plays automatically, but never while their dialog is open.
TEST_F(LuckyDraws, AfterALostRequestAutomaticDrawsResumeWhenTheirDialogCloses) {
    const struct {
        const char* draw;
        uint32_t request;
        bool &isAutomatic, &isDialogOpen;
        int32_t& timesLeft;
    } cases[] = {
        {"box", C_2_S_ACTIVITY_ROTARY_DRAW, G::s_isAutoOpenBox, G::s_isInLucyDialog, G::s_autoOpenBoxTimes},
        {"rider", C_2_S_ACTIVITY_SHAKE, G::s_isAutoRider, G::s_isInRiderDialog, G::s_autoRiderTimes},
    };
    stage.scene()->addChild(make<AutoRuns>());  // a map contains this node
    for (const auto& [draw, request, isAutomatic, isDialogOpen, timesLeft] : cases) {
        lose(stage, int(request));
        isAutomatic = true;
        timesLeft = 5;       // more than the game draws in this test
        stage.run(Timeout);  // until the game no longer waits for the reply to its first draw
        stage.sent.clear();
        isDialogOpen = true;
        stage.run(0.1f);
        EXPECT_EQ(stage.timesSent(request), 0) << draw;
        isDialogOpen = false;
        stage.run(0.1f);
        EXPECT_EQ(stage.timesSent(request), 1) << draw;
    }
}

TEST_F(LuckyDraws, ClosingTheDialogDuringAutomaticOpeningOpensNoExtraBox) {
    stage.scene()->addChild(make<AutoRuns>());  // A map contains this node, which continues the opening.
    openBoxes();
    openTwoAutomatically();
    stage.run(0.05f);  // the reply to the first opening is still on its way
    stage.tap(CloseDialog);
    stage.run(2);
    EXPECT_EQ(timesWon(), 2u);
}

// The server also reports events that are over. They must not change which draw a dialog opens.
TEST_F(LuckyDraws, EachDialogLoadsTheRunningDrawEvenIfAnotherHasEnded) {
    const auto isOver = uint32_t(-1);
    for (const uint8_t otherDraw : {Activity::LuckyWheel, Activity::SpecialBattle})
        arrives(sends(S_2_C_ACTIVITY_DAY, Packet_S2C_ActivityDay{.type = otherDraw, .name = "Over", .status = isOver}));
    const std::pair<const char*, uint32_t> draws[] = {{"LucyDialDialog", Activity::LuckyBox},
                                                      {"SevenSpinWinDialog", Activity::SevenDayWheel},
                                                      {"NewSevenSpinWinDialog", Activity::NewSevenDayWheel}};
    for (const auto& [dialog, event] : draws) {
        open(dialog);
        EXPECT_EQ(stage.lastSent<Packet_C2S_ActivityRotaryDrawLoad>().type, event);
        tap(CloseDialog);
    }
}

TEST_F(LuckyDraws, BoxesCannotBeBoughtAgainBeforeTheNewPriceArrives) {
    openBoxes();
    tap("Buy boxes");
    expect({"CCBuyBox", "10 gold for 1"});  // the dialog in which he chooses how many
    stage.tap("OK");
    stage.tap("Buy boxes");
    EXPECT_FALSE(stage.shows("CCBuyBox"));
    stage.settle();
    tap("Buy boxes");
    expect({"15 gold for 1"});
}

TEST_F(LuckyDraws, BoughtBoxesAreAddedEvenIfABoxIsOpenedAtTheSameTime) {
    // Before the reply, the server sends the number of the remaining boxes.
    openBoxes(on(C_2_S_ACTIVITY_ROTARY_DRAW,
                 "player.boxes = player.boxes - 1 luckyDraw.tell(Activity.LuckyBox) " + sends300Food));
    stage.tap("Open");
    stage.tap("Buy boxes");
    stage.tap("OK");
    stage.settle();
    expect({"X 3"});  // one of the three is opened, and one is bought
}

TEST_F(LuckyDraws, ADoubleTapWhileBuyingBoxesDoesNotOpenOne) {
    openBoxes();
    G::charInfo.gold = 10;  // enough for one box
    stage.tap("Buy boxes");
    const CCPoint confirm = stage.placeOf("OK");
    stage.tap(confirm);
    stage.run(0.2f);
    stage.tap(confirm);  // lands on the button "Open", but must not press it
    stage.settle();
    expect({"X 4"});  // the three boxes, and the bought one
}

TEST_F(LuckyDraws, ABoxOpenedAutomaticallyOnTheMapAnnouncesOnlyItsOwnReward) {
    openBoxes(wins300Food());  // loads the possible rewards
    tap(CloseDialog);
    open("NewSevenSpinWinDialog");  // this draw brings an extra reward each time, but the boxes don't
    tap(CloseDialog);
    Reward earlier;
    earlier.name = "Medal", earlier.count = 1;
    G::spinRewardTextVector = {earlier};
    openOnMap(1);
    stage.settle();
    expect({"You obtain Food * 300"});
    EXPECT_FALSE(stage.shows("You obtain Medal * 1"));
    EXPECT_EQ(G::spinRotaryDrawLoad.unopened, 2);  // of the three boxes
}

TEST_F(LuckyDraws, AutomaticTurnsOfAWheelEndTheAutomaticOpeningOfBoxes) {
    G::s_isAutoOpenBox = true;
    open("NewSevenSpinWinDialog");
    tap("Automatic");
    stage.tap("OK");
    EXPECT_TRUE(G::s_isAutoOpenSevenBox);
    EXPECT_FALSE(G::s_isAutoOpenBox);
}

TEST_F(LuckyDraws, BoughtBoxesAppearEvenIfARewardIsChosenAtTheSameTime) {
    open("SevenSpinWinDialog");
    tap(Slot);
    stage.tap(SecondReward);
    stage.tap("Choose");
    stage.tap("Buy boxes");
    stage.tap("OK");
    stage.settle();
    expect({"X 4"});  // the three boxes, and the bought one
}

TEST_F(LuckyDraws, TheBoxOfAChestAppearsEvenIfARewardIsChosenAtTheSameTime) {
    open("SevenSpinWinDialog");
    tap(Slot);
    stage.tap(SecondReward);
    stage.tap("Choose");
    stage.tap(Chest);
    stage.settle();
    expect({"X 4"});  // the three boxes, and the one from the chest
}

TEST_F(LuckyDraws, NoRewardCanBeChosenBeforeTheReplyToAPurchase) {
    open("SevenSpinWinDialog");
    stage.tap("Buy boxes");
    stage.tap("OK");
    stage.run(0.05f);  // the reply is still on its way
    stage.tap(Slot);
    EXPECT_FALSE(stage.shows("Choose"));  // the button in the list of rewards
}

TEST_F(LuckyDraws, AutomaticBoxOpeningStillAnnouncesRewardsAfterANewLogin) {
    openBoxes(wins300Food());  // loads the possible rewards
    tap(CloseDialog);
    Until::reached(EachLogin);  // the player logs in again
    openOnMap(1);
    stage.settle();
    expect({"You obtain Food * 300"});
}

TEST_F(LuckyDraws, ASecondTapDoesNotTurnTheDialAgain) {
    const char *const dial = "c262_1.png", *const lightOfSlot7 = "d848_7_2.png";
    G::g_activitySpinWin.type = Activity::LuckyWheel;
    open("LucyDialDialog", wins300Food());
    tap(dial);
    tap(dial);
    stage.run(TurnTime);
    expect({"X 2", lightOfSlot7});                                  // one of the three boxes is used up
    EXPECT_EQ(std::ranges::count(stage.texts(), "Food * 300"), 2);  // in a message, and in the list of all rewards
}

TEST_F(LuckyDraws, AfterATurnTheWheelAnnouncesTheRewardThatThePlayerChose) {
    open("SevenSpinWinDialog");
    stage.tap(Slot);
    stage.run(0.4f);  // otherwise the next tap would count as the second half of a double tap
    stage.tap(SecondReward);
    tap("Choose");
    const uint32_t secondReward = 1;  // counted from 0
    EXPECT_EQ(stage.lastSent<Packet_C2S_ActivityRotaryDrawThirdCfg>().rows[0], secondReward);
    stage.server("math.random = function() return 1 end");  // the wheel stops at this slot
    tap(Turn);
    stage.run(TurnTime);
    // The second reward appears in a message, and in the list of all rewards. The first one would be silver.
    EXPECT_EQ(std::ranges::count(stage.texts(), "Food * 200"), 2);
}

TEST_F(LuckyDraws, TheFirstRewardOfASlotCanBeChosenInsteadOfTheSecond) {
    open("SevenSpinWinDialog");
    const CCPoint secondSlot{408, 345}, firstReward{230, 340};
    tap(secondSlot);  // At the beginning, its second reward is chosen.
    stage.run(0.4f);
    tap(firstReward);
    tap("Choose");
    EXPECT_EQ(stage.lastSent<Packet_C2S_ActivityRotaryDrawThirdCfg>().rows[1], 0u);  // counted from 0
}

TEST_F(LuckyDraws, TheWheelShowsHowLongItStays) {
    open("SevenSpinWinDialog");
    G::g_activitySevenSpinWin.endTime = uint32_t(Clock::now() + 3600);
    stage.run(1.1f);
    EXPECT_TRUE(stage.mentions("Ends in 0 d 0 h 59 min 5"));
}

TEST_F(LuckyDraws, TheShuffleButtonChoosesOtherRewards) {
    open("SevenSpinWinDialog");
    tap("Shuffle");
    expect({"The reward has been changed"});
    EXPECT_TRUE(stage.hasSent<Packet_C2S_ActivityRotaryDrawThirdCfg>());
}

TEST_F(LuckyDraws, ATurnOfTheWheelCostsABoxAndBringsTenPoints) {
    open("SevenSpinWinDialog", "player.drawPoints = 40");
    expect({"X 3", "X 40"});  // boxes and points
    tap(Turn);
    stage.run(TurnTime);
    expect({"X 2", "X 50"});
}

TEST_F(LuckyDraws, ASecondTapDoesNotExchangePointsAgain) {
    const char* const soldOut = "d915.png";
    open("SevenSpinWinDialog", "player.drawPoints = 55");
    tap("Points");  // opens the shop for points
    expect({"55"});
    tap("Exchange");
    expect({"Pay 20 points for Silver*5000?"});
    stage.tap("OK");
    stage.tap("Exchange");
    EXPECT_FALSE(stage.shows("CCOKDialog"));  // the question whether to exchange points
    stage.settle();
    expect({soldOut, "Bought", "35"});  // the exchange has cost 20 points
    tap(ClosePanel);
    expect({"X 35"});
}

TEST_F(LuckyDraws, NewGoodsInThePointsShopCost20Points) {
    open("CCIntegralShopDialog", "player.drawPoints = 20");
    tap("Renew");
    expect({"New goods cost ", "20 shop points"});
    G::s_shopItemIntegateInfo.points = 19;
    tap("OK");
    expect({"Not enough points"});
    stage.run(5);  // until the message has disappeared
    G::s_shopItemIntegateInfo.points = 20;
    tap("Renew"), tap("OK");
    EXPECT_FALSE(stage.shows("Not enough points"));
    expect({"0"});  // no points are left
    tap("Renew");
    expect({"30 shop points"});  // each renewal costs ten more
}

TEST_F(LuckyDraws, ARefusedExchangeOfPointsCanBeTriedAgain) {
    const Packet_S2C_ShopItemIntergateInfo stillForSale{.points = 500, .items = {{.ident = 1, .amount = 1}}};
    // The server refuses by sending the unchanged list of goods.
    open("CCIntegralShopDialog", "player.drawPoints = 500 " + on(C_2_S_SHOP_ITEM_INTERGATE_BUY,
                                                                 sends(S_2_C_SHOP_ITEM_INTERGATE_INFO, stillForSale)));
    for (int attempt = 1; attempt <= 2; ++attempt) {
        tap("Exchange");
        EXPECT_TRUE(stage.shows("CCOKDialog")) << attempt;  // the question whether to exchange points
        tap("OK");
    }
}

TEST_F(LuckyDraws, EachDrawOfTheNewWheelBringsAnExtraReward) {
    open("NewSevenSpinWinDialog", "math.random = function() return 1 end");  // chooses the first slot
    stage.tap(CCPoint{270, 355});                                            // the box in the middle
    stage.run(0.8f);
    expect({"Silver * 500", "Merit*50"});  // the extra reward is the merit
    expect({"X 2", "X 50"});               // the draw has cost a box, and brought ten points
}

TEST_F(LuckyDraws, EarlierRewardsAreListedInTheOrderInWhichTheyWereWon) {
    std::vector<std::string> won;
    for (const char* name : {"Medal", "Scroll", "Pearl"}) {
        Reward& reward = G::spinRewardTextVector.emplace_back();
        reward.name = name, reward.count = 1;
        won.push_back(reward.caption());
    }
    open("LucyDialDialog");
    const auto heightOf = [&](const std::string& reward) { return stage.placeOf(reward.c_str()).y; };
    for (size_t i = 1; i < won.size(); ++i) EXPECT_LT(heightOf(won[i]), heightOf(won[i - 1])) << won[i];
}

TEST_F(LuckyDraws, TheWheelCanBeTurnedAgainEvenIfTheServerNamesMissingRewards) {
    // Neither the reward that is chosen for the first slot exists, nor the one that the player wins.
    const std::string choosesMissingReward = "player.luckyDraws[Activity.SevenDayWheel].chosen[1] = 99 ";
    const Packet_S2C_ActivityRotaryDrawThird winsMissingReward{.slot = 77, .row = 88};
    open("SevenSpinWinDialog", choosesMissingReward + on(C_2_S_ACTIVITY_ROTARY_DRAW_INFO,
                                                         sends(S_2_C_ACTIVITY_ROTARY_DRAW_THIRD, winsMissingReward)));
    for (const char* boxesLeft : {"X 2", "X 1"}) {
        tap(Turn);
        stage.run(TurnTime);
        expect({boxesLeft});
    }
}

}  // namespace
