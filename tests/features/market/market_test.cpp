#include "net/messages/market.h"

#include <algorithm>

#include "config/game_str.h"
#include "engine/Clock.h"
#include "engine/Screen.h"
#include "net/messages/character.h"
#include "state/GlobelValue.h"
#include "support/PlayerTest.h"
#include "ui/Openable.h"

using namespace Protocol;

namespace {

struct Player {
    int silver = 250000, food = 90000;
    int traded = 0;  // units of food that count towards today's limit
};

// The dialog has a panel to buy food, one to sell it, and the black market, where food costs twice the price.
struct Market : PlayerTest {
    static constexpr double Price = 1.5, BlackPrice = 3;  // silver for one unit of food
    static constexpr int DailyLimit = 100000;  // units that the player may buy and sell outside the black market
    static constexpr int GranaryHolds = 300000, TreasuryHolds = 2450000;

    static std::string has(const Player& player) {
        return "player.silver, player.food, player.market.traded = " + to_str(player.silver) + ", " +
               to_str(player.food) + ", " + to_str(player.traded) + " sendStocks() ";
    }
    void openMarket(const Player& player = {}) { open("CCMarketDialog", has(player)); }

    // The three panels, by the y position of their lower edges
    enum Panel { Black = 20, Sale = 145, Buy = 270 };
    // `More` and `Less` change the amount by 1000. `Most` selects as much as the player can trade, and `None` nothing.
    enum Button { None = 98, Less = 195, More = 577, Most = 688, Order = 691 };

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
    struct Amount {
        int food;
        double silver;
    };
    // Fails if no panel shows this selected amount and what it costs or brings.
    void expectSelected(Amount amount, std::source_location line = std::source_location::current()) {
        expect({to_str(amount.food).c_str(), to_str(int(amount.silver)).c_str()}, line);
    }
    // Orders as much as possible. Returns false if the game sends no order.
    bool ordersMost(Panel panel) {
        stage.sent.clear();
        tapIn(panel, Most);
        tapIn(panel, Order);
        return !stage.sent.empty();
    }
};

TEST_F(Market, ThePricesAndTheDailyLimitAreShown) {
    openMarket({.traded = 20000});
    expect({"1.50(up)", "3.00"});  // today's price, which has risen, and the price on the black market
    expect({"Limit", "20000/100000"});
    expect({"Food", "Costs"});                                  // the captions of the selected amount and its price
    EXPECT_EQ(std::ranges::count(stage.texts(), "Brings"), 1);  // in the panel that sells food
}

TEST_F(Market, FoodIsBoughtAtTheDailyPrice) {
    openMarket({.silver = 250000, .food = 90000});
    tapIn(Buy, More);
    tapIn(Buy, More);
    expectSelected({.food = 2000, .silver = 2000 * Price});
    tapIn(Buy, Order);
    EXPECT_EQ(stage.lastSent<Packet_C2S_BuyFood>().amount, 2000);
    expect({"You have bought food.", "2000/100000"});
    EXPECT_EQ(GlobelValue::charInfo.food, 90000 + 2000);
    EXPECT_EQ(GlobelValue::charInfo.silver, 250000 - 2000 * Price);
}

TEST_F(Market, FoodIsSoldAtTheDailyPrice) {
    openMarket({.silver = 250000, .food = 90000});
    tapIn(Sale, Most);
    expectSelected({.food = 90000, .silver = 90000 * Price});
    tapIn(Sale, Order);
    EXPECT_EQ(stage.lastSent<Packet_C2S_SaleFood>().amount, 90000);
    expect({"You have sold food.", "90000/100000"});
    EXPECT_EQ(GlobelValue::charInfo.food, 0u);
    EXPECT_EQ(GlobelValue::charInfo.silver, 250000 + 90000 * Price);
}

TEST_F(Market, AfterTheDailyLimitOnlyTheBlackMarketSellsFood) {
    openMarket({.traded = DailyLimit});
    EXPECT_FALSE(ordersMost(Sale));
    EXPECT_FALSE(ordersMost(Buy));
    tapIn(Black, More);
    expectSelected({.food = 1000, .silver = 1000 * BlackPrice});
    tapIn(Black, Order);
    EXPECT_EQ(stage.lastSent<Packet_C2S_BuyIllegalMarketFood>().amount, 1000);
    expect({"100000/100000"});  // food from the black market doesn't count
}

TEST_F(Market, TheRoomInTheGranaryLimitsAPurchase) {
    openMarket({.food = GranaryHolds - 1500});
    tapIn(Buy, Most);
    expectSelected({.food = 1500, .silver = 1500 * Price});
    tapIn(Black, More);
    expectSelected({.food = 1000, .silver = 1000 * BlackPrice});
    tapIn(Black, More);
    expectSelected({.food = 1500, .silver = 1500 * BlackPrice});
}

TEST_F(Market, TheSilverLimitsAPurchase) {
    openMarket({.silver = 9000});
    tapIn(Buy, Most);
    expectSelected({.food = 6000, .silver = 6000 * Price});
}

TEST_F(Market, TheLessButtonStopsAtZero) {
    openMarket({.food = GranaryHolds - 1500});
    tapIn(Black, Most);
    expect({"1500"});
    tapIn(Black, Less);
    expect({"500"});
    tapIn(Black, Less);
    tapIn(Black, Order);
    EXPECT_FALSE(stage.hasSent<Packet_C2S_BuyIllegalMarketFood>());  // the amount is 0
}

TEST_F(Market, TheNoneButtonSetsTheAmountToZero) {
    openMarket();
    tapIn(Buy, Most);
    tapIn(Buy, None);
    tapIn(Buy, Order);
    EXPECT_FALSE(stage.hasSent<Packet_C2S_BuyFood>());
}

TEST_F(Market, TheCostOfTheSelectedAmountAppearsWhenThePriceArrives) {
    arrives(has({.silver = 9000}));
    Openable::open("CCMarketDialog");  // unlike `open`, this doesn't wait for the price
    tapIn(Buy, Most);                  // waits until the price has arrived
    expectSelected({.food = 6000, .silver = 6000 * Price});
}

TEST_F(Market, ASecondPurchaseIsReducedToTheRestOfTheDailyLimit) {
    openMarket({.traded = DailyLimit - 5000});
    for (int tap = 0; tap < 3; ++tap) tapIn(Buy, More);
    tapIn(Buy, Order);
    EXPECT_EQ(stage.lastSent<Packet_C2S_BuyFood>().amount, 3000);
    tapIn(Buy, Order);
    EXPECT_EQ(stage.lastSent<Packet_C2S_BuyFood>().amount, 5000 - 3000);
    expect({"100000/100000", "You have bought food."});
}

TEST_F(Market, TheSliderReturnsToZeroWhenAPurchaseUsesUpTheSilver) {
    openMarket({.silver = 90000});
    const auto knob = [this] { return Stage::find("d387.png").middle.x; };  // the knob of the black market's slider
    const float start = knob();
    tapIn(Black, Most);
    EXPECT_GT(knob(), start);
    tapIn(Black, Order);
    EXPECT_EQ(knob(), start);
}

TEST_F(Market, AnotherAmountCanBeOrderedBeforeTheReplyToTheFirstOrder) {
    stage.server("unanswered(C_2_S_BUY_FOOD)");
    openMarket();
    tapIn(Buy, More);
    tapIn(Buy, More);
    tapIn(Buy, Order);
    EXPECT_EQ(stage.lastSent<Packet_C2S_BuyFood>().amount, 2000);
    tapIn(Buy, Less);
    tapIn(Buy, Order);
    EXPECT_EQ(stage.lastSent<Packet_C2S_BuyFood>().amount, 1000);
}

TEST_F(Market, ASecondTapOnTheBuyButtonDoesNotFillTheRestOfTheGranary) {
    stage.server("unanswered(C_2_S_BUY_FOOD)");
    openMarket({.food = GranaryHolds - 4500});
    for (int tap = 0; tap < 3; ++tap) tapIn(Buy, More);
    tapIn(Buy, Order);
    EXPECT_EQ(stage.lastSent<Packet_C2S_BuyFood>().amount, 3000);
    arrives(has({.food = GranaryHolds - 4500 + 3000}));  // the food arrives before the reply to the order
    stage.sent.clear();
    tapIn(Buy, Order);  // must not buy another 1500
    EXPECT_TRUE(stage.sent.empty());
}

TEST_F(Market, AnotherOrderBeforeTheReplyIsReducedToTheRoomInTheGranary) {
    stage.server("unanswered(C_2_S_BUY_FOOD)");
    openMarket({.food = GranaryHolds - 4500});
    for (int tap = 0; tap < 3; ++tap) tapIn(Buy, More);
    tapIn(Buy, Order);                                   // 3000 units
    arrives(has({.food = GranaryHolds - 4500 + 3000}));  // they arrive before the reply
    tapIn(Buy, Less);                                    // selects 2000, although only 1500 fit
    tapIn(Buy, Order);
    EXPECT_EQ(stage.lastSent<Packet_C2S_BuyFood>().amount, 1500);
}

TEST_F(Market, TheBuyButtonShowsNoSuccessMessageWithoutSilver) {
    openMarket({.silver = 3000});
    tapIn(Buy, Most);
    tapIn(Buy, Order);
    expect({"You have bought food."});
    EXPECT_EQ(GlobelValue::charInfo.silver, 0u);
    stage.run(5);  // until the message has disappeared
    tapIn(Buy, Order);
    EXPECT_FALSE(stage.shows("You have bought food."));
}

TEST_F(Market, TheBlackMarketSellsExactlyTheShownAmountOfFood) {
    openMarket({.silver = 9000});
    tapIn(Black, Most);
    expectSelected({.food = 3000, .silver = 3000 * BlackPrice});
    tapIn(Black, Order);
    EXPECT_EQ(stage.lastSent<Packet_C2S_BuyIllegalMarketFood>().amount, 3000);
    expect({"You have bought food."});
}

TEST_F(Market, TheBlackMarketSellsNothingWithoutSilver) {
    openMarket({.silver = 9000});
    tapIn(Black, Most);
    expect({"3000"});  // units of food for 9000 silver
    tapIn(Black, Order);
    stage.run(5);                       // until the message "You have bought food." has disappeared
    EXPECT_FALSE(stage.shows("3000"));  // the amount is 0 again
    stage.sent.clear();
    tapIn(Black, Order);
    EXPECT_TRUE(stage.sent.empty());
    EXPECT_FALSE(ordersMost(Black));
    EXPECT_FALSE(stage.shows("You have bought food."));
}

TEST_F(Market, TheBlackMarketSellsNoFoodWhenTheGranaryIsFull) {
    openMarket({.food = GranaryHolds - 1000});
    EXPECT_TRUE(ordersMost(Black));
    EXPECT_EQ(GlobelValue::charInfo.food, GranaryHolds);
    EXPECT_FALSE(ordersMost(Black));
}

TEST_F(Market, TradingIsPossibleAgainOnceThereIsRoomForFoodOrSilver) {
    openMarket({.silver = TreasuryHolds, .food = GranaryHolds - 30000});
    EXPECT_FALSE(ordersMost(Sale));   // the treasury is full
    EXPECT_TRUE(ordersMost(Buy));     // fills the granary, and makes room in the treasury
    EXPECT_FALSE(ordersMost(Black));  // the granary is full
    EXPECT_TRUE(ordersMost(Sale));    // makes room in the granary
    EXPECT_TRUE(ordersMost(Black));
}

TEST_F(Market, TheDailyLimitStartsAgainOnTheNextDay) {
    openMarket({.traded = DailyLimit});
    EXPECT_FALSE(ordersMost(Buy));
    Clock::advance(24 * 3600);
    stage.run(1);
    stage.settle();
    expect({"0/100000"});
    EXPECT_TRUE(ordersMost(Buy));
}

TEST_F(Market, DraggingTheSlidersKnobChangesTheAmount) {
    const float least = 292, half = 411, end = 530;  // positions of the knob
    openMarket({.food = 80000});
    dragSlider(Sale, least, half);  // the whole slider stands for 100000 units
    expectSelected({.food = 50000, .silver = 50000 * Price});
    dragSlider(Sale, half, end);
    expectSelected({.food = 80000, .silver = 80000 * Price});  // the player has no more to sell
    dragSlider(Sale, end, least);
    tapIn(Sale, Order);
    EXPECT_FALSE(stage.hasSent<Packet_C2S_SaleFood>());  // the amount is 0
}

TEST_F(Market, ADragThatBeginsBesideTheSlidersKnobChangesNothing) {
    const float end = 530, besideIt = 600, start = 292;
    openMarket({.food = DailyLimit});
    tapIn(Sale, Most);  // moves the knob to the end of the slider
    dragSlider(Sale, besideIt, start);
    expect({"100000"});
    dragSlider(Sale, end, start);
    EXPECT_FALSE(stage.shows("100000"));
}

// To buy, the player needs the silver for 1000 units and 100 more.
TEST_F(Market, TheButtonsForImpossibleTradesDoNothing) {
    const struct {
        Player player;
        bool buys, sells, buysBlack;
    } cases[] = {
        {{.silver = 1599}, false, true, false},         {{.silver = 1600}, true, true, false},
        {{.silver = 3100}, true, true, true},           {{.food = GranaryHolds}, false, true, false},
        {{.silver = TreasuryHolds}, true, false, true}, {{.traded = DailyLimit}, false, false, true},
    };
    stage.server("unanswered { C_2_S_BUY_FOOD, C_2_S_SALE_FOOD, C_2_S_BUY_ILLEGALMARK_FOOD }");
    for (const auto& [player, buys, sells, buysBlack] : cases) {
        openMarket(player);
        EXPECT_EQ(ordersMost(Buy), buys) << has(player);
        EXPECT_EQ(ordersMost(Sale), sells) << has(player);
        EXPECT_EQ(ordersMost(Black), buysBlack) << has(player);
        tap(CloseDialog);
    }
}

}  // namespace
