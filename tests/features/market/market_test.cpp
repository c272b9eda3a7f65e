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
    enum Panel { Black = 20, Sale = 145, Buy = 270 };  // the y position of each panel's lower edge
    enum Button { Least = 97, Less = 195, More = 577, Most = 688, Order = 691 };

    void press(Panel panel, Button button) {
        stage.tap({25.f + float(button), float(panel) + (button == Order ? 28.f : 86.f)});
        stage.settle();
    }
    void drag(Panel panel, float from, float to) {
        const float y = float(panel) + 87;
        stage.touchDown({from, y});
        stage.touchMove({to, y});
        stage.touchUp({to, y});
    }
    bool sends(Panel panel) {
        stage.sent.clear();
        press(panel, Most);
        press(panel, Order);
        return !stage.sent.empty();
    }
};

TEST_F(Market, FoodIsBoughtAndSoldAtTheDailyPrice) {
    open("CCMarketDialog");
    expect({"1.50(up)", "3.00", "20000/100000"});

    press(Buy, More);
    press(Buy, More);
    expect({"2000", "3000"});
    press(Buy, Order);
    EXPECT_EQ(stage.lastSent<Packet_C2S_BuyFood>().amount, 2000);
    expect({"You have bought food.", "22000/100000"});
    EXPECT_EQ(GlobelValue::charInfo.food, 92000u);

    press(Sale, Most);
    expect({"78000", "117000"});
    press(Sale, Order);
    EXPECT_EQ(stage.lastSent<Packet_C2S_SaleFood>().amount, 78000);
    expect({"You have sold food.", "100000/100000", "0"});
    EXPECT_EQ(GlobelValue::charInfo.silver, 250000u - 3000 + 117000);
    EXPECT_FALSE(sends(Sale));
    EXPECT_FALSE(sends(Buy));

    press(Black, More);
    expect({"1000", "3000"});
    press(Black, Order);
    EXPECT_EQ(stage.lastSent<Packet_C2S_BuyIllegalMarketFood>().amount, 1000);
    expect({"100000/100000"});
}

TEST_F(Market, ShowsThePriceOfTheSelectedAmount) {
    open("CCMarketDialog", "player.food, player.silver, player.market.price = 298500, 10000, 2.5 sendStocks()");
    press(Buy, Most);
    expect({"1500", "3750"});  // as much as fits into the granary
    press(Black, More);
    expect({"1000", "5000"});
    press(Black, More);
    expect({"1500", "7500"});
    press(Black, Less);
    expect({"500", "2500"});
    press(Black, Less);
    expect({"0"});

    GlobelValue::charInfo.food = 0;
    press(Buy, Most);
    expect({"4000", "10000"});  // as much as the silver pays for
}

TEST_F(Market, TheCostOfTheSelectedAmountAppearsWhenThePriceArrives) {
    Openable::open("CCMarketDialog");
    stage.tap({25.f + float(Most), float(Buy) + 86.f});
    stage.settle();
    expect({"20000/100000", "80000", "120000"});
}

TEST_F(Market, ASecondPurchaseIsReducedToTheRestOfTheDailyLimit) {
    open("CCMarketDialog");
    for (int i = 0; i < 50; ++i) press(Buy, More);
    for (const int amount : {50000, 30000}) {
        press(Buy, Order);
        EXPECT_EQ(stage.lastSent<Packet_C2S_BuyFood>().amount, amount);
    }
    expect({"100000/100000", "You have bought food."});
}
TEST_F(Market, TheSliderReturnsToZeroWhenAPurchaseUsesUpTheSilver) {
    open("CCMarketDialog");
    const auto knob = [this] { return Screen::find("d387.png").middle.x; };  // the knob of the black market's slider
    const float start = knob();
    press(Black, Most);
    EXPECT_GT(knob(), start);
    press(Black, Order);
    EXPECT_EQ(knob(), start);
}
TEST_F(Market, AnotherAmountCanBeOrderedBeforeTheReplyToTheFirstOrder) {
    open("CCMarketDialog", "on(C_2_S_BUY_FOOD, function() end)");
    press(Buy, Most);
    press(Buy, Order);
    stage.server("player.food = 250000 sendStocks()");  // now the granary only has room for 50000
    stage.settle();
    stage.sent.clear();
    press(Buy, Order);
    EXPECT_TRUE(stage.sent.empty());  // the chosen amount no longer fits
    press(Buy, Less);
    press(Buy, Order);
    EXPECT_EQ(stage.lastSent<Packet_C2S_BuyFood>().amount, 50000);
}
TEST_F(Market, TheBuyButtonShowsNoSuccessMessageWithoutSilver) {
    open("CCMarketDialog", "player.silver = 3000 sendStocks()");
    press(Buy, Most);
    press(Buy, Order);
    expect({"22000/100000", "You have bought food."});
    stage.run(5);
    press(Buy, Order);
    EXPECT_FALSE(stage.shows("You have bought food."));
}

TEST_F(Market, TheBlackMarketSellsExactlyTheShownAmountOfFood) {
    open("CCMarketDialog", "player.silver = 9000 sendStocks()");
    press(Black, Most);
    expect({"3000", "9000"});
    press(Black, Order);
    EXPECT_EQ(stage.lastSent<Packet_C2S_BuyIllegalMarketFood>().amount, 3000);
    expect({"You have bought food."});
    stage.run(5);
    EXPECT_FALSE(stage.shows("3000"));
    stage.sent.clear();
    press(Black, Order);
    press(Black, Most);
    press(Black, Order);
    EXPECT_TRUE(stage.sent.empty());
    EXPECT_FALSE(stage.shows("You have bought food."));
}

TEST_F(Market, TheBlackMarketSellsNoFoodWhenTheGranaryIsFull) {
    stage.server("on(C_2_S_BUY_ILLEGALMARK_FOOD, function() send(S_2_C_BUY_ILLEGALMARK_FOOD, u8(0)) end)");
    open("CCMarketDialog", "player.food = 299000 sendStocks()");
    EXPECT_TRUE(sends(Black));
    EXPECT_TRUE(sends(Black));
    arrives("player.food = 300000 sendStocks()");
    stage.run(0.2f);
    EXPECT_FALSE(sends(Black));
}

TEST_F(Market, TradingIsPossibleAgainOnceThereIsRoomForFoodOrSilver) {
    open("CCMarketDialog", "player.silver, player.food = 2450000, 270000 sendStocks()");
    EXPECT_FALSE(sends(Sale));
    EXPECT_TRUE(sends(Buy));
    stage.run(0.2f);
    EXPECT_FALSE(sends(Black));  // the granary is full
    EXPECT_TRUE(sends(Sale));
    stage.run(0.2f);
    EXPECT_TRUE(sends(Black));
}

TEST_F(Market, TheDailyLimitStartsAgainOnTheNextDay) {
    open("CCMarketDialog", "player.market.traded = 100000");
    EXPECT_FALSE(sends(Buy));
    Clock::advance(24 * 3600);
    stage.run(1);
    stage.settle();
    expect({"0/100000"});
    EXPECT_TRUE(sends(Buy));
}

TEST_F(Market, TheSliderMovesOnlyIfTheDragBeginsOnItsKnob) {
    open("CCMarketDialog");
    drag(Sale, 292, 411);
    expect({"50000", "75000"});
    drag(Sale, 411, 800);
    expect({"80000", "120000"});
    drag(Sale, 600, 300);  // begins beside the knob, so nothing moves
    expect({"80000"});
    drag(Sale, 530, 0);
    expect({"0"});
    press(Sale, Order);
    EXPECT_FALSE(stage.hasSent<Packet_C2S_SaleFood>());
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
    stage.server("on({ C_2_S_BUY_FOOD, C_2_S_SALE_FOOD, C_2_S_BUY_ILLEGALMARK_FOOD }, function() end)");
    for (const auto& [before, buys, sells, buysBlack] : cases) {
        stage.server("player.silver, player.food, player.market.traded = 250000, 90000, 0");
        open("CCMarketDialog", std::string(before) + " sendStocks()");
        EXPECT_EQ(sends(Buy), buys) << before;
        EXPECT_EQ(sends(Sale), sells) << before;
        EXPECT_EQ(sends(Black), buysBlack) << before;
        tap(CloseDialog);
    }
}

}  // namespace
