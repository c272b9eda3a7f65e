// Tests the market against peer/answers/market.lua. A unit of food costs 1.5 silver. Today the player may trade 100000
// units, and has already traded 20000. He has 250000 silver and 90000 food, and room for 2450000 silver and 300000
// food.
#include "net/messages/market.h"

#include "engine/Clock.h"
#include "engine/Screen.h"
#include "net/messages/character.h"
#include "state/GlobelValue.h"
#include "support/PlayerTest.h"
#include "ui/Openable.h"

using namespace Protocol;

namespace {

struct Market : PlayerTest {
    // The three panels, by the y position of their lower edges. In the black market, food costs twice the price.
    enum Panel { Black = 20, Sale = 145, Buy = 270 };
    // `More` and `Less` change the amount by 1000.
    enum Button { Least = 97, Less = 195, More = 577, Most = 688, Order = 691 };

    const uint32_t silver = GlobelValue::charInfo.silver, food = GlobelValue::charInfo.food;  // before the test

    void tapIn(Panel panel, Button button) {
        stage.tap({25.f + float(button), float(panel) + (button == Order ? 28.f : 86.f)});
        stage.settle();
    }
    void dragSlider(Panel panel, float from, float to) {
        const float y = float(panel) + 87;
        stage.touchDown({from, y});
        stage.touchMove({to, y});
        stage.touchUp({to, y});
    }
    // Orders as much as possible. Returns false if the game sends no order.
    bool canOrder(Panel panel) {
        stage.sent.clear();
        tapIn(panel, Most);
        tapIn(panel, Order);
        return !stage.sent.empty();
    }
};

TEST_F(Market, ThePricesAndTheDailyLimitAreShown) {
    open("CCMarketDialog");
    expect({"1.50(up)", "3.00"});  // the second one is for the black market
    expect({"20000/100000"});
}

TEST_F(Market, FoodIsBoughtAtTheDailyPrice) {
    open("CCMarketDialog");
    tapIn(Buy, More);
    tapIn(Buy, More);
    expect({"2000", "3000"});  // the amount, and what it costs
    tapIn(Buy, Order);
    EXPECT_EQ(stage.lastSent<Packet_C2S_BuyFood>().amount, 2000);
    expect({"You have bought food.", "22000/100000"});
    EXPECT_EQ(GlobelValue::charInfo.food, food + 2000);
    EXPECT_EQ(GlobelValue::charInfo.silver, silver - 3000);
}

TEST_F(Market, FoodIsSoldAtTheDailyPrice) {
    open("CCMarketDialog");
    tapIn(Sale, Most);
    expect({"80000", "120000"});  // as much as the daily limit allows
    tapIn(Sale, Order);
    EXPECT_EQ(stage.lastSent<Packet_C2S_SaleFood>().amount, 80000);
    expect({"You have sold food.", "100000/100000"});
    EXPECT_EQ(GlobelValue::charInfo.food, food - 80000);
    EXPECT_EQ(GlobelValue::charInfo.silver, silver + 120000);
}

TEST_F(Market, AfterTheDailyLimitOnlyTheBlackMarketSellsFood) {
    open("CCMarketDialog", "player.market.traded = 100000");
    EXPECT_FALSE(canOrder(Sale));
    EXPECT_FALSE(canOrder(Buy));
    tapIn(Black, More);
    expect({"1000", "3000"});
    tapIn(Black, Order);
    EXPECT_EQ(stage.lastSent<Packet_C2S_BuyIllegalMarketFood>().amount, 1000);
    expect({"100000/100000"});
}

TEST_F(Market, TheRoomInTheGranaryLimitsAPurchase) {
    open("CCMarketDialog", "player.food = 298500 sendStocks()");
    tapIn(Buy, Most);
    expect({"1500", "2250"});
    tapIn(Black, More);
    expect({"1000", "3000"});
    tapIn(Black, More);
    expect({"1500", "4500"});
}

TEST_F(Market, TheSilverLimitsAPurchase) {
    open("CCMarketDialog", "player.silver, player.market.price = 10000, 2.5 sendStocks()");
    tapIn(Buy, Most);
    expect({"4000", "10000"});
}

TEST_F(Market, TheLessButtonStopsAtZero) {
    open("CCMarketDialog", "player.food = 298500 sendStocks()");
    tapIn(Black, Most);
    expect({"1500"});
    tapIn(Black, Less);
    expect({"500"});
    tapIn(Black, Less);
    expect({"0"});
}

TEST_F(Market, TheCostOfTheSelectedAmountAppearsWhenThePriceArrives) {
    Openable::open("CCMarketDialog");  // unlike `open`, this doesn't wait for the price
    tapIn(Buy, Most);
    expect({"20000/100000", "80000", "120000"});
}

TEST_F(Market, ASecondPurchaseIsReducedToTheRestOfTheDailyLimit) {
    open("CCMarketDialog");
    for (int tap = 0; tap < 50; ++tap) tapIn(Buy, More);
    tapIn(Buy, Order);
    EXPECT_EQ(stage.lastSent<Packet_C2S_BuyFood>().amount, 50000);
    tapIn(Buy, Order);
    EXPECT_EQ(stage.lastSent<Packet_C2S_BuyFood>().amount, 30000);
    expect({"100000/100000", "You have bought food."});
}

TEST_F(Market, TheSliderReturnsToZeroWhenAPurchaseUsesUpTheSilver) {
    open("CCMarketDialog");
    const auto knob = [this] { return Screen::find("d387.png").middle.x; };  // the knob of the black market's slider
    const float start = knob();
    tapIn(Black, Most);
    EXPECT_GT(knob(), start);
    tapIn(Black, Order);
    EXPECT_EQ(knob(), start);
}

TEST_F(Market, AnotherAmountCanBeOrderedBeforeTheReplyToTheFirstOrder) {
    open("CCMarketDialog", "unanswered(C_2_S_BUY_FOOD)");
    tapIn(Buy, Most);
    tapIn(Buy, Order);
    EXPECT_EQ(stage.lastSent<Packet_C2S_BuyFood>().amount, 80000);
    tapIn(Buy, Less);
    tapIn(Buy, Order);
    EXPECT_EQ(stage.lastSent<Packet_C2S_BuyFood>().amount, 79000);
}

TEST_F(Market, ASecondTapOnTheBuyButtonDoesNotFillTheRestOfTheGranary) {
    open("CCMarketDialog", "unanswered(C_2_S_BUY_FOOD)");
    tapIn(Buy, Most);  // 80000
    tapIn(Buy, Order);
    stage.server("player.food = 250000 sendStocks()");  // now the granary only has room for 50000
    stage.settle();
    stage.sent.clear();
    tapIn(Buy, Order);
    EXPECT_TRUE(stage.sent.empty());
    tapIn(Buy, Less);  // reduces the amount to what the granary can hold
    tapIn(Buy, Order);
    EXPECT_EQ(stage.lastSent<Packet_C2S_BuyFood>().amount, 50000);
}

TEST_F(Market, TheBuyButtonShowsNoSuccessMessageWithoutSilver) {
    open("CCMarketDialog", "player.silver = 3000 sendStocks()");
    tapIn(Buy, Most);
    tapIn(Buy, Order);
    expect({"22000/100000", "You have bought food."});
    stage.run(5);  // until the message has disappeared
    tapIn(Buy, Order);
    EXPECT_FALSE(stage.shows("You have bought food."));
}

TEST_F(Market, TheBlackMarketSellsExactlyTheShownAmountOfFood) {
    open("CCMarketDialog", "player.silver = 9000 sendStocks()");
    tapIn(Black, Most);
    expect({"3000", "9000"});
    tapIn(Black, Order);
    EXPECT_EQ(stage.lastSent<Packet_C2S_BuyIllegalMarketFood>().amount, 3000);
    expect({"You have bought food."});
}

TEST_F(Market, TheBlackMarketSellsNothingWithoutSilver) {
    open("CCMarketDialog", "player.silver = 9000 sendStocks()");
    tapIn(Black, Most);
    tapIn(Black, Order);
    stage.run(5);  // until the message has disappeared
    EXPECT_FALSE(stage.shows("3000"));
    stage.sent.clear();
    tapIn(Black, Order);
    EXPECT_TRUE(stage.sent.empty());
    EXPECT_FALSE(canOrder(Black));
    EXPECT_FALSE(stage.shows("You have bought food."));
}

TEST_F(Market, TheBlackMarketSellsNoFoodWhenTheGranaryIsFull) {
    open("CCMarketDialog", "player.food = 299000 sendStocks()");
    EXPECT_TRUE(canOrder(Black));
    stage.run(0.2f);
    EXPECT_EQ(GlobelValue::charInfo.food, 300000u);
    EXPECT_FALSE(canOrder(Black));
}

TEST_F(Market, TradingIsPossibleAgainOnceThereIsRoomForFoodOrSilver) {
    open("CCMarketDialog", "player.silver, player.food = 2450000, 270000 sendStocks()");
    EXPECT_FALSE(canOrder(Sale));  // the treasury is full
    EXPECT_TRUE(canOrder(Buy));
    stage.run(0.2f);
    EXPECT_FALSE(canOrder(Black));  // the granary is full
    EXPECT_TRUE(canOrder(Sale));
    stage.run(0.2f);
    EXPECT_TRUE(canOrder(Black));
}

TEST_F(Market, TheDailyLimitStartsAgainOnTheNextDay) {
    open("CCMarketDialog", "player.market.traded = 100000");
    EXPECT_FALSE(canOrder(Buy));
    Clock::advance(24 * 3600);
    stage.run(1);
    stage.settle();
    expect({"0/100000"});
    EXPECT_TRUE(canOrder(Buy));
}

TEST_F(Market, DraggingTheSlidersKnobChangesTheAmount) {
    const float least = 292, half = 411, end = 530;  // positions of the knob
    open("CCMarketDialog");
    dragSlider(Sale, least, half);
    expect({"50000", "75000"});
    dragSlider(Sale, half, 800);
    expect({"80000", "120000"});  // the end of the slider stands for 100000, but the player may only trade 80000
    dragSlider(Sale, end, 0);
    expect({"0"});
    tapIn(Sale, Order);
    EXPECT_FALSE(stage.hasSent<Packet_C2S_SaleFood>());
}

TEST_F(Market, ADragThatBeginsBesideTheSlidersKnobChangesNothing) {
    open("CCMarketDialog");
    tapIn(Sale, Most);
    dragSlider(Sale, 600, 300);
    expect({"80000"});
}

// To buy, the player needs the silver for 1000 units and 100 more. The black market takes twice the price.
TEST_F(Market, TheButtonsForImpossibleTradesDoNothing) {
    const struct {
        const char* before;
        bool buys, sells, buysBlack;
    } cases[] = {
        {"player.silver = 1599", false, true, false},   {"player.silver = 1600", true, true, false},
        {"player.silver = 3100", true, true, true},     {"player.food = 300000", false, true, false},
        {"player.silver = 2450000", true, false, true}, {"player.market.traded = 100000", false, false, true},
    };
    stage.server("unanswered { C_2_S_BUY_FOOD, C_2_S_SALE_FOOD, C_2_S_BUY_ILLEGALMARK_FOOD }");
    for (const auto& [before, buys, sells, buysBlack] : cases) {
        stage.server("player.silver, player.food, player.market.traded = 250000, 90000, 0");
        open("CCMarketDialog", std::string(before) + " sendStocks()");
        EXPECT_EQ(canOrder(Buy), buys) << before;
        EXPECT_EQ(canOrder(Sale), sells) << before;
        EXPECT_EQ(canOrder(Black), buysBlack) << before;
        tap(CloseDialog);
    }
}

}  // namespace
