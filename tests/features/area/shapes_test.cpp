#include "config/game_str.h"
#include "net/messages/area.h"
#include "net/messages/character.h"
#include "state/area.h"
#include "state/event_details.h"
#include "state/events.h"
#include "state/GlobelValue.h"
#include "support/PlayerTest.h"

namespace {

namespace G = GlobelValue;

// The player can change how his city looks on the area map. He owns the shape "Border town" from the beginning. The
// shape "Lantern city" costs 200 gold, comes with a gift, and expires.
struct CityShapes : VeteranTest {
    static constexpr uint32_t NoShape = 0, BorderTown = 1;
    static constexpr uint32_t OwnPage = 1, OtherPage = 3;  // of the area map. The player's city is on the first one.

    CityShapes() {
        G::currWorldId = G::charInfo.worldId;
        G::areaPage = OwnPage;
        loadMap(OwnPage);
    }
    ~CityShapes() override { G::currWorldId = 0; }
    void loadMap(uint32_t page) { arrives("asks(C_2_S_AREA_PARTLOAD, u32(player.world), u32(" + to_str(page) + "))"); }
    // Returns the shape of the city in the player's slot on this page.
    static uint32_t shapeOn(uint32_t page) {
        const uint8_t ownSlot = 5;
        const auto& cities = G::areaPartInfos.at(G::charInfo.worldId).at(page).cities;
        return std::ranges::find(cities, ownSlot, &Protocol::AreaInfo_S2C::slot)->appearance;
    }
    // Returns a script that gives the player the shape "Lantern city" for this time.
    static std::string ownsLanternCity(int seconds) {
        return "local lanternCity = 2 player.shapes[lanternCity] = now() + " + to_str(seconds);
    }
};

TEST_F(CityShapes, AShapeCanBePutOnAndTakenOff) {
    open("CCCityShapeChange");
    tap("Border town");
    tap("Put on");
    EXPECT_EQ(shapeOn(OwnPage), BorderTown);
    EXPECT_FALSE(stage.shows("Put on"));
    tap("Take off");
    EXPECT_EQ(shapeOn(OwnPage), NoShape);
    tap(CloseDialog);
    EXPECT_FALSE(stage.shows("CCCityShapeChange"));
}

TEST_F(CityShapes, AShapeCosts200GoldAndComesWithAGift) {
    open("CCCityShapeChange");
    tap("Lantern city");
    expect({"Not yours", "200 gold"});
    const uint32_t gold = std::exchange(G::charInfo.gold, 199);
    tap("Buy");
    expect({"You do not have enough gold."});
    G::charInfo.gold = 200;
    tap("Buy");
    tap("OK");
    expect({"The shape is yours.", "You get Silver*5000", "Yours", "Time left:"});
    EXPECT_EQ(G::charInfo.gold, gold - 200);  // the server knows the player's real gold
}

TEST_F(CityShapes, TheShapeInUseStaysOnTheCityWhenAnotherIsBought) {
    open("CCCityShapeChange");
    tap("Border town");
    tap("Put on");
    tap("Lantern city");
    tap("Buy");
    tap("OK");
    EXPECT_EQ(shapeOn(OwnPage), BorderTown);
    expect({"Put on"});  // the button for the lantern city
    tap("Border town");
    expect({"Take off"});
}

TEST_F(CityShapes, TheDialogRequestsThePricesIfTheyAreMissing) {
    G::s_cityShapeActivityInfo = {};
    open("CCCityShapeChange");
    tap("Lantern city");
    tap("Buy");
    expect({"CCOKDialog"});  // asks whether to buy it
}

// A second finger can turn the map's page behind the dialog.
TEST_F(CityShapes, ANewShapeAppearsOnThePlayersCityEvenIfTheMapShowsAnotherPage) {
    G::areaPage = OtherPage;
    loadMap(OtherPage);
    open("CCCityShapeChange");
    tap("Border town");
    tap("Put on");
    EXPECT_EQ(shapeOn(OwnPage), BorderTown);
    EXPECT_EQ(shapeOn(OtherPage), NoShape);
}

TEST_F(CityShapes, TheGiftsThatComeWithAShapeAreListedByName) {
    G::s_cityShapeActivityInfo = {};  // so that the dialog requests the changed event
    // The shape 2, "Lantern city", comes with 5000 silver ("1") and the item 28 ("6").
    open("CCCityShapeChange",
         R"(eventDetails[Activity.CityShapes] = '{"2":{"cost_gold":200,"keep_time":9,"1":5000,"6":28}}')");
    tap("Lantern city");
    expect({"It comes with:\nSilver*5000\nRed gem*1\n"});
}

TEST_F(CityShapes, AShapeIsNotShownAsPutOnIfTheServerRefusesIt) {
    open("CCCityShapeChange", ownsLanternCity(60));
    stage.server("player.shapes = {}");  // the server refuses shapes that the player doesn't own
    tap("Lantern city");
    tap("Put on");
    expect({"Put on"});  // otherwise "Take off" would replace this button
}

TEST_F(CityShapes, AnExpiredShapeIsForSaleAgain) {
    open("CCCityShapeChange", ownsLanternCity(2));
    tap("Lantern city");
    expect({"Put on"});
    stage.run(4);  // the dialog notices the end, and loads all shapes again
    tap("Lantern city");
    expect({"Buy"});
}

// The player sells wares. At first, he has 3 of tea, 1 of china and none of salt. The prices of these wares are 125,
// 100 and 75 percent of 800 silver. Each sale lowers the price by an eighth.
struct AreaMarket : PlayerTest {
    enum Ware { Tea, China, Salt };
    void sell(Ware ware) { tap(CCPoint{640, float(310 - 70 * ware)}); }
    // Returns a script that changes how much china the player has.
    static std::string ownsChina(int count) {
        return "local china = 2 player.wares[china].count = " + to_str(count) + " ";
    }
    int timesSent() { return stage.timesSent<Protocol::Packet_C2S_WorkHourseSaleItem>(); }
};

TEST_F(AreaMarket, EachWareHasItsOwnPrice) {
    open("CAreaBusinessDialog");
    expect({"Tea", "125%", "China", "100%", "Salt", "75%", "Silk"});
}

TEST_F(AreaMarket, ASaleLowersThePriceAndTheStock) {
    open("CAreaBusinessDialog", ownsChina(57));
    expect({"100%", "57"});  // the price in percent of 800 silver, and the stock
    sell(China);
    expect({"Silver earned: 800", "87%", "56"});  // the price falls by 12.5%, from 100%
}

TEST_F(AreaMarket, WaresThatAreOutOfStockCannotBeSold) {
    open("CAreaBusinessDialog", ownsChina(1));
    sell(Salt);
    EXPECT_EQ(timesSent(), 0);
    sell(China);
    sell(China);  // the only piece is sold
    EXPECT_EQ(timesSent(), 1);
}

TEST_F(AreaMarket, WaresCanStillBeSoldAfterARefusedSale) {
    open("CAreaBusinessDialog", ownsChina(1));
    stage.server(ownsChina(0));
    sell(China);  // the game still shows one piece, but the server refuses the sale
    EXPECT_FALSE(stage.shows("Silver earned: 0"));
    stage.server(ownsChina(1));
    sell(China);
    expect({"Silver earned: 800"});  // the price of one piece
}

TEST_F(AreaMarket, ASaleCanBeRepeatedAfter30SecondsWithoutAReply) {
    open("CAreaBusinessDialog", "unanswered(C_2_S_SALEITEM_2_PLAYER)");
    sell(Tea);
    sell(Tea);
    EXPECT_EQ(timesSent(), 1);
    stage.run(Timeout);
    sell(Tea);
    EXPECT_EQ(timesSent(), 2);
}

}  // namespace
