#include "net/messages/character.h"
#include "state/area.h"
#include "state/event_details.h"
#include "state/GlobelValue.h"
#include "support/PlayerTest.h"

namespace {

struct CityShapes : VeteranTest {
    CityShapes() {  // as if the player had opened his part of the area map
        GlobelValue::currWorldId = GlobelValue::charInfo.worldId;
        GlobelValue::areaPage = 1;
    }
    ~CityShapes() override { GlobelValue::currWorldId = 0; }
};

TEST_F(CityShapes, AShapeCanBePutOnAndTakenOff) {
    // Loads the player's part of the map.
    arrives("received(player.link, u32(C_2_S_AREA_PARTLOAD) .. u32(player.world) .. u32(1))");
    const auto worn = [] {
        const auto& cities = GlobelValue::areaPartInfo.cities;
        const uint8_t ownSlot = 5;
        return std::ranges::find(cities, ownSlot, &Protocol::AreaInfo_S2C::slot)->appearance;
    };
    GlobelValue::s_cityShapeActivityInfo = {};  // as if the server's details about the shapes had been lost
    open("CCCityShapeChange");
    tap("Border town");
    tap("Put on");
    EXPECT_EQ(worn(), 1u);
    tap("Lantern city");
    const uint32_t gold = std::exchange(GlobelValue::charInfo.gold, 199);
    tap("Buy");
    expect({"You do not have enough gold."});
    GlobelValue::charInfo.gold = 200;
    tap("Buy");
    tap("OK");
    EXPECT_EQ(GlobelValue::charInfo.gold, gold - 200);
    expect({"You get Silver*5000", "Time left:", "Put on"});
    tap("Border town");  // this shape is still in use
    tap("Take off");
    EXPECT_EQ(worn(), 0u);
}

// A second finger can turn the map's page behind the dialog.
TEST_F(CityShapes, ANewShapeAppearsOnThePlayersCityEvenIfTheMapShowsAnotherPage) {
    const auto& pages = GlobelValue::areaPartInfos[GlobelValue::charInfo.worldId];
    const auto shapeOn = [&](uint32_t page) {
        const uint8_t ownSlot = 5;
        return std::ranges::find(pages.at(page).cities, ownSlot, &Protocol::AreaInfo_S2C::slot)->appearance;
    };
    for (const int page : {1, 3}) {
        GlobelValue::areaPage = page;
        arrives("received(player.link, u32(C_2_S_AREA_PARTLOAD) .. u32(player.world) .. u32(" + to_str(page) + "))");
    }
    open("CCCityShapeChange");
    tap("Border town");
    tap("Put on");
    EXPECT_EQ(shapeOn(1), 1u);
    EXPECT_EQ(shapeOn(3), 0u);
}

TEST_F(CityShapes, TheGiftsThatComeWithAShapeAreListedByName) {
    GlobelValue::s_cityShapeActivityInfo = {};
    // The shape 2, "Lantern city", comes with 5000 silver ("1") and the item 28 ("6").
    open("CCCityShapeChange",
         R"(eventDetails[Activity.CityShapes] = '{"2":{"cost_gold":200,"keep_time":9,"1":5000,"6":28}}')");
    tap("Lantern city");
    expect({"It comes with:\nSilver*5000\nRed gem*1\n"});
}

TEST_F(CityShapes, AShapeIsNotShownAsPutOnIfTheServerRefusesIt) {
    open("CCCityShapeChange", "player.shapes[2] = now() + 60");
    stage.server("player.shapes = {}");
    tap("Lantern city");
    tap("Put on");
    EXPECT_FALSE(stage.shows("Take off"));
}
TEST_F(CityShapes, AnExpiredShapeIsForSaleAgain) {
    open("CCCityShapeChange", "player.shapes[2] = now() + 2");
    stage.run(4);
    tap("Lantern city");
    stage.run(2);
    tap("Lantern city");
    expect({"Buy"});
}

struct AreaMarket : PlayerTest {
    void sell(int goods) { tap(CCPoint{640, float(310 - 70 * goods)}); }
};

TEST_F(AreaMarket, GoodsCanStillBeSoldAfterARefusedSale) {
    open("CAreaBusinessDialog");
    expect({"125%", "100%", "75%"});
    stage.server("player.wares[2].count = 0");
    sell(1);
    EXPECT_FALSE(stage.shows("Silver earned: 0"));
    stage.server("player.wares[2].count = 1");
    sell(1);
    expect({"Silver earned: 800", "87%"});
    stage.sent.clear();
    sell(1);  // these two are out of stock now
    sell(2);
    EXPECT_FALSE(stage.hasSent<Protocol::Packet_C2S_WorkHourseSaleItem>());
}
TEST_F(AreaMarket, ASaleReducesTheStockByOne) {
    open("CAreaBusinessDialog", "player.wares[1].count = 57");
    sell(0);
    expect({"56"});
}
TEST_F(AreaMarket, ASaleCanBeRepeatedAfter30SecondsWithoutAReply) {
    open("CAreaBusinessDialog");
    stage.server(
        "player.wares[2].count = 5 requests = 0 "
        "unanswered(C_2_S_SALEITEM_2_PLAYER, function() requests = requests + 1 end)");
    sell(0);
    sell(0);
    stage.run(Timeout);
    sell(0);
    EXPECT_EQ(stage.atServer("requests"), "2");
}

}  // namespace
