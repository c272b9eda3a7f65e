#include "app/GlobelValue.h"
#include "features/sea_trade/Cargo.h"
#include "net/messages/character.h"
#include "net/messages/sea.h"
#include "support/PlayerTest.h"

namespace {
using namespace Protocol;
using G = GlobelValue;
struct Sea : VeteranTest {
    void press(CCPoint at) {
        stage.tap(at);
        stage.run(0.2f);
    }
};

TEST_F(Sea, HoldsAreFilledRemainderFirst) {
    Cargo cargo(60);
    cargo.load(0, 25);
    ASSERT_EQ(cargo.holds.size(), 3u);
    EXPECT_EQ(cargo.holds[0].units, 5);
    EXPECT_EQ(cargo.mostToLoad(1), 10);
    EXPECT_EQ(cargo.idOf(3), 8u);
    EXPECT_EQ(Cargo(100).idOf(3), 7u);
}
TEST_F(Sea, AVoyageIsPaidOnceAndBringsItsProceeds) {
    open("CCSeaTradeSence");
    stage.run(2);
    const auto silver = G::charInfo.silver;
    press({42, 220});
    tap("Linen*1");
    stage.tap("Sail");
    stage.run(0.5f);
    EXPECT_EQ(G::charInfo.silver, silver - 200);
    expect({"Arrival"});
    stage.server("player.voyage.ends = now()");
    stage.run(2);
    EXPECT_EQ(G::charInfo.silver, silver + 60);
}
TEST_F(Sea, AShipIsRepairedAndManned) {
    open("CCSeaShipBuildingDilaog", "player.ships = { { 3, 1000 }, { 1, 2000 } }");
    expect({"50%"});
    press({505, 348});
    EXPECT_FALSE(stage.shows("50%"));
    open("CCSeaShipFormationDialog");
    stage.run(0.5f);
    tap("Junks");
    press({270, 355});
    EXPECT_EQ(G::shipFormationChooseShip.shipId, 3u);
}
TEST_F(Sea, PiratesAreSunkUntilTheResult) {
    open("CCKjhdScene");
    stage.run(4);
    tap("ZC001_1.png");
    EXPECT_EQ(G::seaMainInfo.ownScore, 20u);
    stage.server("player.raid.ends = now()");
    stage.run(3);
    expect({"Coast held", "2000"});
}
}  // namespace
