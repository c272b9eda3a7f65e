#include "state/sea_trade.h"

#include "engine/Screen.h"
#include "features/sea_trade/Cargo.h"
#include "net/messages/character.h"
#include "net/messages/city.h"
#include "net/messages/generals.h"
#include "net/messages/items.h"
#include "net/messages/sea_trade.h"
#include "net/MyThread.h"
#include "state/economy.h"
#include "state/event_details.h"
#include "state/events.h"
#include "state/GlobelValue.h"
#include "support/PlayerTest.h"
#include "ui/Openable.h"

namespace {
using namespace Protocol;
namespace G = GlobelValue;
struct SeaTrade : VeteranTest {
    // The first pictures of the animations of ships
    static constexpr char Sailing[] = "haiganghy_1_0001.png", SpedUp[] = "haiganghy_2_0001.png",
                          Raiders[] = "haiganghy_7_0001.png";

    void press(CCPoint at) {
        stage.tap(at);
        stage.run(0.2f);
    }
    void openSea(const std::string& before = "") {
        open("CCSeaTradeSence", before);
        stage.run(2);
    }
    // Opens the wharf in the player's port, and loads linen.
    void loadLinen(const std::string& before = "") {
        openSea(before);
        press(Wharf);
        tap("Linen*1");
    }
    static constexpr char Looters[] = "ZC001_1.png", OtherPirates[] = "ZC002_1.png";
    static constexpr CCPoint Wharf{42, 220}, CloseWharf{730, 440}, FirstHold{517, 300};

    // The ships of other players are in the middle of the sea, one below the other.
    static constexpr CCPoint UpperShip{440, 225}, LowerShip{440, 175};
    static std::string sendsShip(const SeaShip& ship) { return sends(S_2_C_SEA_TRADE_SHIP_INFO, ship); }
    static std::string sendsOwnState(uint32_t secondsToArrival) {
        const Packet_S2C_SeaTradeLoadSelfInfo state{.ownPlayerId = 9,
                                                    .secondsToArrival = {int32_t(secondsToArrival)},
                                                    .accelerationsLeft = 5,
                                                    .robsLeft = 5,
                                                    .voyagesLeft = 5};
        return sends(S_2_C_SEA_TRADE_LOAD_SELF_INFO, state);
    }
    // Opens a sea without ships. The player's own ship arrives in a minute.
    void openEmptySea(uint32_t secondsToArrival = 60) {
        openSea(on(C_2_S_SEA_TRADE_LOAD_SELF_INFO, sendsOwnState(secondsToArrival)));
    }

    // Each row of the shipyard has two buttons. For the player's own ships, the upper one repairs the ship.
    static CCPoint buildButton(int row) { return {505, 348 - 130.f * float(row)}; }
    static CCPoint forGoldButton(int row) { return {505, 301 - 130.f * float(row)}; }

    // Drags the general from the first place of the fleet to the fifth.
    static constexpr CCPoint FirstPlace{240, 350}, FifthPlace{380, 220};
    void dragGeneral() {
        stage.touchDown(FirstPlace);
        stage.touchMove(FifthPlace);
        stage.touchUp(FifthPlace);
    }

    // The buttons that inspire the crews against pirates
    static constexpr CCPoint InspireForPrestige{30, 170}, InspireForGold{120, 170};
};

TEST_F(SeaTrade, ThePartlyFilledHoldOfAShipComesFirst) {
    const int levelOfTradingHouse = 60, firstGoods = 0, secondGoods = 1;
    Cargo cargo(levelOfTradingHouse);
    cargo.load(firstGoods, 25);
    ASSERT_EQ(cargo.holds.size(), 3u);  // each hold has room for 10 units
    EXPECT_EQ(cargo.holds[0].units, 5);
    EXPECT_EQ(cargo.mostToLoad(secondGoods), 10);
}
TEST_F(SeaTrade, AHigherTradingHouseSellsOtherGoodsInTheFourthPlace) {
    const int fourth = 3;
    EXPECT_EQ(Cargo(60).idOf(fourth), 8u);
    EXPECT_EQ(Cargo(100).idOf(fourth), 7u);
}
TEST_F(SeaTrade, AVoyageCostsSilverAndBringsProceedsOnArrival) {
    openSea();
    const auto silver = G::charInfo.silver;
    press(Wharf);
    tap("Linen*1");
    stage.tap("Sail");
    stage.run(0.5f);
    EXPECT_EQ(G::charInfo.silver, silver - 200);
    expect({"Arrival"});
    press(Wharf);
    expect({"Your ship is at sea already"});
    stage.server("player.voyage.ends = now()");
    stage.run(2);
    EXPECT_EQ(G::charInfo.silver, silver - 200 + 260);
}
TEST_F(SeaTrade, AVoyagesProceedsArriveByMailIfThePlayerHasLeftTheSeaMap) {
    loadLinen();
    tap("Sail");
    const auto silver = G::charInfo.silver;
    tap("Leave");
    stage.run(3);
    stage.server("player.voyage.ends = now()");
    stage.run(2);
    EXPECT_EQ(G::charInfo.silver, silver);
    EXPECT_EQ(stage.atServer("player.mails[1].title"), "Ship");
    EXPECT_EQ(stage.atServer("player.mails[1].goods['1']"), "260");
}
TEST_F(SeaTrade, TheOwnShipIsMarkedEvenIfItsDataArrivesBeforeThePlayersId) {
    const std::string sendsShips =
        "local id, secondsToArrival, progress, model, lane, isFaster = 9, 60, 410, 1, 2, 0 "
        "local ship = u64(id) .. u32(secondsToArrival) .. u32(progress) .. u8(model) .. u8(lane) .. u8(isFaster) "
        "send(S_2_C_SEA_TRADE_LOAD_SHIPS_BEGIN) send(S_2_C_SEA_TRADE_LOAD_SHIPS, text(1920, ship)) "
        "send(S_2_C_SEA_TRADE_LOAD_SHIPS_END) ";
    open("CCSeaTradeSence", on(C_2_S_SEA_TRADE_LOAD_SELF_INFO, sendsShips + sendsOwnState(60)));
    const char* const mark = "GZTX_01.png";
    EXPECT_TRUE(stage.until([&] { return stage.shows(mark); }));
}
struct TwoShipsAtSea : SeaTrade {
    void openWithTwoShips() {
        openEmptySea();
        for (const uint8_t lane : {2, 3}) {
            const uint64_t player = lane + 2;
            stage.server(
                sendsShip({.playerId = player, .secondsToArrival = {5000}, .progress = 410, .model = 1, .lane = lane}));
        }
    }
};
TEST_F(TwoShipsAtSea, IfTwoShipsAreTappedTheDetailsFromTheLastReplyAreShown) {
    openWithTwoShips();
    stage.run(0.5f);
    stage.moveServer(0.5);
    stage.tap(UpperShip);
    stage.run(0.4f);
    stage.tap(LowerShip);
    stage.settle();
    expect({stage.atServer("lords[5].name").c_str()});
}
TEST_F(SeaTrade, ThePlayersShipArrivesWhileHeWatchesABattle) {
    openSea("player.protectedUntil, player.voyage = now() + 600, { port = 0, ends = now() + 10, proceeds = {} }");
    expect({"Arrival"});
    CCDirector::shared().pushScene(make<CCScene>());
    stage.run(15);
    CCDirector::shared().popScene();
    stage.run(2);
    EXPECT_FALSE(stage.shows("Arrival"));
    press(Wharf);
    expect({"GoodWharfDialog"});
}
struct ShipAtSea : SeaTrade {
    // The server announces where another player's ship is.
    void announceShip(int32_t secondsToArrival, uint32_t progress) {
        stage.server(sendsShip(
            {.playerId = 4, .secondsToArrival = {secondsToArrival}, .progress = progress, .model = 1, .lane = 2}));
        stage.run(0.2f);
    }
    // Waits until the ship is drawn with this picture. Returns its x position, or -1 if the picture doesn't appear.
    float placeOf(const char* picture) {
        return stage.until([=, this] { return stage.shows(picture); }) ? Screen::find(picture).middle.x : -1;
    }
};
TEST_F(ShipAtSea, TheSailingAnimationIncludesItsLastPicture) {
    openEmptySea();
    announceShip(500, 410);
    EXPECT_GT(placeOf("haiganghy_1_0015.png"), 0);
}
TEST_F(ShipAtSea, AShipIsShownAsSpedUpWhenItWillArriveEarlierThanBefore) {
    openEmptySea();
    for (int i = 0; i < 2; ++i) announceShip(500, 410);
    EXPECT_GT(placeOf(Sailing), 0);
    announceShip(50, 410);
    EXPECT_GT(placeOf(SpedUp), 0);
}
TEST_F(ShipAtSea, AShipThatSetsOutAgainStartsAtTheLeftEndOfItsLane) {
    openEmptySea();
    announceShip(5, 800);
    announceShip(500, 0);
    EXPECT_NEAR(placeOf(Sailing), 130, 3);
}
TEST_F(SeaTrade, TheTimeUntilArrivalPassesWhileTheGameIsInTheBackground) {
    openSea("player.protectedUntil, player.voyage = now() + 600, { port = 0, ends = now() + 60, proceeds = {} }");
    expect({"Arrival"});
    CCDirector::shared().pause();
    stage.run(65);
    CCDirector::shared().resume();
    stage.run(2);
    EXPECT_FALSE(stage.shows("Arrival"));
}
TEST_F(ShipAtSea, AShipsProtectionTimePassesWhileTheGameIsInTheBackground) {
    openEmptySea();
    stage.server(sendsShip({.playerId = 2, .secondsToArrival = {5000}, .progress = 410, .model = 1, .lane = 2}));
    stage.run(0.5f);
    tap(UpperShip);
    expect({"05 : 00"});
    CCDirector::shared().pause();
    stage.run(100);
    CCDirector::shared().resume();
    stage.run(0.5f);
    expect({"03 : 20"});
}
TEST_F(SeaTrade, TheHarbourShowsBothNewLevelsIfTwoBuildingsAreUpgradedAtOnce) {
    open("CCSeaCityScene");
    stage.run(2);
    stage.moveServer(0);
    const uint32_t navalSchool = 21, tradingHouse = 23;
    stage.server(sends(S_2_C_CITY_LVLUP, Packet_S2C_CityLvlUp{.level = 196, .type = navalSchool}) +
                 sends(S_2_C_CITY_LVLUP, Packet_S2C_CityLvlUp{.level = 197, .type = tradingHouse}));
    stage.run(0.3f);
    expect({"Lv196", "Lv197"});
}
TEST_F(SeaTrade, ARefusedVoyageShowsAnErrorEvenIfTheWharfDialogIsClosed) {
    loadLinen(on(C_2_S_SEA_TRADE_START, "send(S_2_C_SEA_TRADE_START, u8(1))"));
    stage.moveServer(1);
    stage.tap("Sail");
    stage.run(0.5f);
    stage.tap(CloseWharf);
    ASSERT_FALSE(stage.shows("GoodWharfDialog"));
    EXPECT_TRUE(stage.until([this] { return stage.shows("Your ship cannot sail now"); }));
}
TEST_F(SeaTrade, ARobbedPlayerLosesHisProtectionWhenHeRobsAShipHimself) {
    openEmptySea();
    const std::string player = G::accinfo.roleName.str();
    const auto sendsBattle = [](const std::string& attacker, const std::string& defender) {
        const Packet_S2C_SeaTradeRobBattle battle{.attackerName = attacker, .defenderName = defender};
        return sends(S_2_C_SEA_TRADE_ROB_BATTLE, battle);
    };
    stage.server(sendsBattle("Rival", player));
    stage.run(3);
    expect({"Safe for", "09 : 57"});
    stage.server(sendsBattle(player, "Rival"));
    stage.run(3);
    EXPECT_FALSE(stage.shows("Safe for"));
}
TEST_F(TwoShipsAtSea, TheRaidersAppearAtTheRobbedShipEvenIfAnotherIsTapped) {
    openWithTwoShips();
    stage.run(0.5f);
    stage.moveServer(1);
    stage.tap(UpperShip);
    stage.tap("Rob");
    stage.run(0.4f);
    stage.tap(LowerShip);
    stage.tap("Rob");
    ASSERT_TRUE(stage.until([this] { return stage.shows(Raiders); }));
    EXPECT_NEAR(Screen::find(Raiders).middle.y, 225, 1);
}
TEST_F(SeaTrade, AVoyageReducesTheNumberOfVoyagesLeft) {
    loadLinen(on(C_2_S_SEA_TRADE_START, "player.sea.voyages = 4 send(S_2_C_SEA_TRADE_START, u8(0))"));
    tap("Sail");
    expect({"4"});
}
TEST_F(SeaTrade, ARobbedShipBringsLessSilver) {
    openSea();
    const auto silver = G::charInfo.silver;
    press(Wharf);
    tap("Linen*1");
    tap("Sail");
    EXPECT_FALSE(G::isLoadWorkShop) << "the workshop would keep the stock from before the voyage";
    EXPECT_FALSE(stage.shows("Safe for"));
    stage.server("player.voyage.ends = now() + 30");
    ASSERT_TRUE(stage.until([this] { return stage.shows(Raiders); }));
    expect({("Alarm! " + G::robShipInfo.name.str() + " has taken your Linen, worth Silver*26").c_str()});
    stage.server("player.voyage.ends = now()");
    stage.run(2);
    expect({"Safe for", "Ready to rob"});
    EXPECT_EQ(G::charInfo.silver, silver - 200 + 260 - 26);
}
TEST_F(SeaTrade, ThePlayersShipIsNotRobbedWhileItIsProtected) {
    const auto sail = [this](const char* safeUntil) {
        // As if the game had sent the ship to port 0 without wind, with a unit of the goods 4 and 5.
        arrives(std::string("player.voyage = nil player.protectedUntil = ") + safeUntil +
                " received(player.link, u32(C_2_S_SEA_TRADE_START) .. u16(0) .. u8(0) .. rows(u16, { 4, 5 }, "
                "function(goods) return u32(goods), u32(1) end)) player.voyage.ends = now() + 30");
        stage.run(2);
        return G::robShipInfo.goods;
    };
    const auto before = G::robShipInfo.goods;
    EXPECT_EQ(sail("now() + 600"), before);
    EXPECT_EQ(sail("0"), 4);
}
TEST_F(SeaTrade, ARobberyIsReportedOnceWhenThePlayerReturnsToTheSea) {
    const Packet_S2C_SeaTradeRob robbery{.kind = robbery.WasRobbed, .name = "Rival", .goods = -1};
    arrives(sends(S_2_C_SEA_TRADE_ROB, robbery));
    for (const bool isNews : {true, false}) {
        openSea();
        EXPECT_EQ(stage.shows("Alarm! Rival has found your ship empty"), isNews);
    }
}
TEST_F(SeaTrade, AShipyardButtonIgnoresTapsOnItsHiddenPart) {
    open("CCSeaShipBuildingDilaog");
    press({505, 17});  // the lower half of the third "For gold" button, which lies outside the list
    EXPECT_FALSE(stage.shows("CCOKDialog"));
    press(forGoldButton(2));
    expect({"CCOKDialog", "level 0+"});  // the first ship is still selected
}
TEST_F(SeaTrade, ADamagedShipCanBeRepairedAndGivenToAGeneral) {
    open("CCSeaShipBuildingDilaog", "player.ships = { { 3, 1000 }, { 1, 2000 } }");
    expect({"50%"});
    press(buildButton(0));
    EXPECT_FALSE(stage.shows("50%"));
    open("CCSeaShipFormationDialog");
    stage.run(0.5f);
    tap("Rafts");
    tap("Galleys");
    EXPECT_EQ(G::shipFormationChooseShip.shipId, 3u);
}
TEST_F(SeaTrade, RobbingAndSpeedingUpShipsEachHaveACoolDown) {
    openEmptySea(0);
    stage.server(sendsShip({.playerId = 4, .secondsToArrival = {500}, .progress = 410, .model = 1, .lane = 2}));
    stage.run(0.2f);
    const auto silver = G::charInfo.silver;
    press(UpperShip);
    for (const char* button : {"Rob", "Rob", "Speed up", "Speed up"}) tap(button);
    EXPECT_EQ(G::charInfo.silver, silver + 2 * 100 * 200);
    expect({"Your raiders are still resting", "Your rowers are still resting"});
}
TEST_F(SeaTrade, ADoubleTapDoesNotUnloadTwoHoldsOfTheShip) {
    open("GoodWharfDialog");
    tap("Linen*1");
    stage.tap("Pottery*12");
    stage.run(0.3f);
    stage.tap(FirstHold);
    stage.run(0.15f);
    stage.tap(FirstHold);
    stage.run(0.3f);
    expect({"Pottery*1"});
    EXPECT_EQ(std::ranges::count(stage.texts(), "Linen*1"), 1);  // only the one for sale
}
TEST_F(SeaTrade, DraggingGoodsToTheShipLoadsAllOfThem) {
    open("GoodWharfDialog");
    const CCPoint pottery{328, 335}, holds{500, 250};
    stage.touchDown(pottery);
    stage.touchMove(holds);
    stage.touchUp(holds);
    stage.run(0.1f);
    tap("OK");
    expect({"Pottery*2", "Pottery*10"});
    EXPECT_FALSE(stage.shows("Pottery*12"));
}
TEST_F(SeaTrade, TheDialogForTheAmountOfGoodsClosesWhenTheShipSails) {
    open("GoodWharfDialog");
    tap("Linen*1");
    stage.moveServer(1);
    stage.tap("Sail");
    stage.run(0.3f);
    stage.touchDown(FirstHold);
    stage.touchMove({300, 250});
    stage.touchUp({300, 250});
    ASSERT_TRUE(stage.shows("CCAssistantShipDialog"));
    ASSERT_TRUE(stage.until([this] { return !stage.shows("GoodWharfDialog"); }));
    EXPECT_FALSE(stage.shows("CCAssistantShipDialog"));
}
TEST_F(SeaTrade, TheConfirmationToPayForAFairWindClosesWhenTheShipSails) {
    open("GoodWharfDialog");
    tap("Linen*1");
    stage.moveServer(1);
    stage.tap("Sail");
    stage.run(0.4f);
    stage.tap("With wind");
    ASSERT_TRUE(stage.shows("CCOKDialog"));
    stage.settle();
    EXPECT_FALSE(stage.shows("CCOKDialog"));
}
TEST_F(SeaTrade, AReopenedWharfDialogClosesWhenTheShipSails) {
    loadLinen();
    stage.moveServer(2);
    stage.tap("Sail");
    stage.run(0.3f);
    stage.tap(CloseWharf);
    stage.run(0.4f);
    stage.tap(Wharf);
    stage.run(0.2f);
    ASSERT_TRUE(stage.shows("GoodWharfDialog"));
    stage.settle();
    EXPECT_FALSE(stage.shows("GoodWharfDialog"));
}
TEST_F(PhoneTest, ATapThatMovesALittleStillLoadsGoodsOntoTheShip) {
    stage.hasFinger = true;
    open("GoodWharfDialog");
    for (int i = 0; i < 2; ++i) tap("Linen*1");
    expect({"Linen*2"});
}
TEST_F(SeaTrade, GoodsForGoldAreLoadedOnlyWhileTheGoldSuffices) {
    open("GoodWharfDialog");
    G::charInfo.gold = 5;
    for (int i = 0; i < 3; ++i) tap("Jade*1");
    expect({"Jade*2", "Not enough gold"});
}
TEST_F(SeaTrade, WorkshopProductsBringTheShownSilverWhenTheShipArrives) {
    open("GoodWharfDialog", "player.watches.sea, player.workshop.silk, player.workshop.level = true, 1, 9");
    const auto silver = G::charInfo.silver;
    expect({"Silver*180"});
    tap("Silk*1");
    stage.tap("Sail");
    stage.settle();
    EXPECT_FALSE(G::isLoadWorkShop);
    stage.server("player.voyage.ends = now()");
    stage.run(2);
    EXPECT_EQ(G::charInfo.silver, silver + 180);
}
TEST_F(SeaTrade, TheBuildButtonAndTheForGoldButtonEachBuildAShip) {
    open("CCSeaShipBuildingDilaog", "player.ships = {} charge { { Material, 1, 20 } }");
    const auto gold = G::charInfo.gold;
    press(buildButton(0));  // uses 5 of the 20 oak beams that are left
    stage.run(0.5f);
    press(forGoldButton(1));
    expect({"Pay 11 gold for the Junks?"});  // half of the oak beams are missing
    tap("OK");
    stage.run(0.2f);
    ASSERT_EQ(G::shipInfos.size(), 2u);
    EXPECT_EQ(G::shipInfos[1].shipId, 2u);
    EXPECT_EQ(G::charInfo.gold, gold - 11);
}
TEST_F(SeaTrade, BuildingAShipWithTooLittleSilverShowsAnError) {
    open("CCSeaShipBuildingDilaog", "player.ships = {} player.silver = 10 sendCharacter()");
    press(buildButton(1));
    expect({"Not enough silver"});
}
TEST_F(SeaTrade, ADoubleTapInTheShipyardBuildsOnlyOneShip) {
    open("CCSeaShipBuildingDilaog", "player.ships = { { 3, 2000 } }");
    stage.tap(buildButton(2));
    stage.run(0.3f);
    stage.tap(buildButton(2));
    stage.settle();
    EXPECT_EQ(G::shipInfos.size(), 2u);
}
TEST_F(SeaTrade, TheOpenShipyardShowsNewAmountsOfMaterials) {
    open("CCSeaShipBuildingDilaog", "player.ships = {}");
    expect({"40/30"});
    stage.server(sends(S_2_C_MATERIALS_COUNT, Packet_S2C_MaterialsCount{.materials = {{.id = 1, .count = 7}}}));
    stage.run(0.3f);
    expect({"7/30"});
}
TEST_F(SeaTrade, AMaterialShowsItsNameOnlyWhileAFingerRestsOnIt) {
    open("CCSeaShipBuildingDilaog", "player.ships = {}");
    const auto isNamed = [this] { return stage.shows("Oak beam") || stage.shows("Iron nails"); };
    dragVia({100, 100}, {100, 150}, {100, 360});  // scrolls to a ship that needs these materials
    stage.run(1);
    EXPECT_FALSE(isNamed());
    const CCPoint material{255, 227}, besideIt{332, 227};
    stage.touchDown(material);
    EXPECT_TRUE(isNamed());
    stage.touchMove(besideIt);
    stage.touchUp(besideIt);
    EXPECT_FALSE(isNamed());
}
TEST_F(SeaTrade, StoppingASeaTrainingThatHasJustEndedCostsNothing) {
    open("CCSeaTrainDialog");
    tap("Train");
    stage.run(1.5f);
    const auto silver = G::charInfo.silver;
    G::generalList.front()->seaTrainTimeLeft.value = 1;
    tap("Stop");
    EXPECT_EQ(G::charInfo.silver, silver);
    expect({"Train"});
}
TEST_F(SeaTrade, AGeneralIsNotOfferedShipsThatAreTooLargeForHisLevel) {
    open("CCSeaShipFormationDialog", "player.ships = { { 1, 2000 }, { 9, 2000 }, { 4, 2000 } }");
    stage.run(0.5f);
    for (const ShipFormationPosInfo& one : G::shipFormationItemInfos) G::generalMap.at(one.generalId).level = 10;
    tap("Rafts");
    expect({"Scouts"});
    EXPECT_FALSE(stage.shows("Dragons"));
}
TEST_F(SeaTrade, DraggingAGeneralOntoAnotherSwapsTheirPlacesInTheFleet) {
    open("CCSeaShipFormationDialog");
    stage.run(0.5f);
    dragGeneral();
    stage.run(0.2f);
    EXPECT_EQ(G::shipFormationItemInfos.at(0).position, 5);
    EXPECT_EQ(G::shipFormationItemInfos.at(2).position, 1);
}
TEST_F(SeaTrade, ADraggedGeneralKeepsHisNewPlaceEvenIfTheFleetsDataArrivesBeforeTheReply) {
    open("CCSeaShipFormationDialog");
    stage.run(0.5f);
    const uint32_t general = G::shipFormationItemInfos.at(0).generalId;
    const Packet_S2C_ShipFormationLoadInfo fleet{.positions = {{.position = 5, .generalId = general, .shipId = 1}}};
    stage.server(on(C_2_S_SHIP_FORMATION_EXCHANGE_GENERAL, sends(S_2_C_SHIP_FORMATION_LOAD_INFO, fleet) +
                                                               "send(S_2_C_SHIP_FORMATION_EXCHANGE_GENERAL, u8(0))"));
    dragGeneral();
    stage.run(0.5f);
    EXPECT_EQ(G::shipFormationItemInfos.at(0).position, 5);
}
TEST_F(SeaTrade, AGeneralGetsTheShipChosenForHimEvenIfHisPlaceChangesMeanwhile) {
    open("CCSeaShipFormationDialog", "player.ships = { { 1, 2000 }, { 4, 2000 } }");
    stage.run(0.5f);
    const uint32_t general = G::shipFormationItemInfos.at(0).generalId;
    for (const ShipFormationPosInfo& one : G::shipFormationItemInfos) G::generalMap.at(one.generalId).level = 100;
    stage.moveServer(33);
    dragGeneral();
    stage.run(Timeout);
    press({285, 278});  // lists the ships for the first general
    ASSERT_EQ(G::shipFormationItemInfos.at(0).position, 1);
    ASSERT_TRUE(stage.shows("Scouts"));
    stage.settle();
    ASSERT_EQ(G::shipFormationItemInfos.at(0).position, 5);
    stage.moveServer(0.1);
    tap("Scouts");
    for (const ShipFormationPosInfo& one : G::shipFormationItemInfos)
        EXPECT_EQ(one.shipId, one.generalId == general ? 4u : 1u) << int(one.position);
}
TEST_F(SeaTrade, ButtonsInTheFleetDialogOpenTheEquipmentAndTheFormations) {
    for (const auto& [button, dialog] :
         {std::pair{"Equipment ", "CCEquipmentDialog"}, {"Lines", "CCFormationDialog"}}) {
        open("CCSeaShipFormationDialog");
        tap(button);
        expect({dialog});
    }
}
TEST_F(SeaTrade, AGeneralCannotBeGivenUpFromTheFleetDialog) {
    G::s_demoteStateExt = 1;
    for (const SGeneralInfo* general : G::generalList) G::s_totalGenerals.push_back(int32_t(general->generalId));
    open("CCSeaShipFormationDialog");
    stage.run(0.5f);
    press(FirstPlace);
    const char *const shareGeneral = "c223_1.png", *const giveGeneralUp = "c299_1.png";
    expect({shareGeneral});
    EXPECT_FALSE(stage.shows(giveGeneralUp));
}
TEST_F(SeaTrade, ShipTechnologiesAndInstantSeaTrainingCostMerit) {
    G::techIndex = 0;
    const auto merit = G::charInfo.merit;
    open("CCSeaTechDialog", "changesLast = true");
    G::charInfo.merit = 9;
    tap("Study");
    expect({"You do not have enough merit"});
    G::charInfo.merit = merit;
    tap("Study");
    expect({"20 merit"});
    open("CCSeaTrainDialog");
    stage.run(0.2f);
    tap("For merit");
    expect({"He is not in training"});
    tap("Train");
    tap("For merit");
    stage.run(0.1f);  // the general's new level may arrive after the answer
    // The first level took 5000 experience, and the next one takes 20000. 12 experience cost 1 merit.
    expect({"0/20000", "Power at sea 2.0%", "1666"});
    EXPECT_EQ(G::charInfo.merit, merit - 10 - 416);
}
TEST_F(SeaTrade, TheReopenedTechnologyDialogShowsTheNextPriceAfterALateReply) {
    G::techIndex = 0;
    open("CCSeaTechDialog");
    stage.moveServer(32);
    stage.tap("Study");
    stage.run(Timeout);
    stage.tap(CloseDialog);
    stage.run(0.4f);
    Openable::open("CCSeaTechDialog");
    stage.settle();
    expect({"20 merit"});
}
TEST_F(SeaTrade, TheScoreAgainstPiratesIsNotResetAfterTheRaid) {
    open("CCKjhdScene");
    stage.run(4);
    tap(Looters);
    EXPECT_EQ(G::seaMainInfo.ownScore, 20u);
    stage.server("player.raid.ends = now()");
    stage.run(3);
    expect({"Coast held ", "2000", "70"});  // 70% of the coast, the same number as in the scene's log
    stage.run(10);
    EXPECT_EQ(G::seaMainInfo.ownScore, 20u);  // the game still requests the ranking, which must not reset the score
}
TEST_F(SeaTrade, ASunkPirateShipIsReportedOnce) {
    open("CCKjhdScene");
    stage.run(4);
    tap(Looters);
    EXPECT_EQ(std::ranges::count(stage.texts(), "[" + G::accinfo.roleName.str() + "] sank [Looters]."), 1);
}
TEST_F(SeaTrade, ThePlayerNeeds200PrestigeToInspireHisCrewsWithoutGold) {
    open("CCKjhdScene");
    stage.run(4);
    G::charInfo.prestige = 199;
    tap(InspireForPrestige);
    EXPECT_EQ(G::seaMainInfo.inspire1, 0u);
    G::charInfo.prestige = 200;
    tap(InspireForPrestige);
    EXPECT_EQ(G::seaMainInfo.inspire1, 1u);
}
TEST_F(SeaTrade, OnePieceOfGoldIsEnoughToInspireTheCrewsAgainstPirates) {
    open("CCKjhdScene", "player.gold = 1");
    stage.run(4);
    tap(InspireForGold);
    EXPECT_EQ(G::seaMainInfo.inspire1, 1u);
    stage.settle();
    tap(InspireForGold);
    expect({"Not enough gold"});
}
TEST_F(SeaTrade, AnAttackOnPiratesConfirmedAfterTheRaidHasEndedCostsNoGold) {
    open("CCKjhdScene");
    stage.run(7);
    const auto gold = G::charInfo.gold;
    tap(Looters);
    stage.run(1.2f);
    tap(OtherPirates);
    stage.server("player.raid.ends = now() player.raidAgain = now() + 60");
    ASSERT_TRUE(stage.until([this] { return stage.shows("Coast held "); }));
    tap("OK");
    stage.run(1);
    EXPECT_EQ(G::charInfo.gold, gold);
}
TEST_F(SeaTrade, TheResultOfAPirateRaidAppearsEvenIfItEndsDuringAReplay) {
    open("CCKjhdScene");
    stage.run(4);
    tap(Looters);
    tap(("[" + G::accinfo.roleName.str() + "] sank [Looters].").c_str());
    ASSERT_TRUE(stage.until([this] { return stage.shows("CCPersonerBattleScene"); }));
    // The raid ends before the server knows that the player has left the raid's screen.
    stage.server("player.watches.raid, player.raid.ends = true, now()");
    stage.run(3);
    CCDirector::shared().popScene();
    stage.run(3);
    expect({"Coast held ", "2000"});
}
TEST_F(SeaTrade, PiratesCanBeAttackedAgainAfterAReplay) {
    open("CCKjhdScene");
    stage.run(4);
    tap(Looters);
    MyThread::REPORT_SEA_IP = "elsewhere";  // as if the player had watched a battle of another server before
    tap(("[" + G::accinfo.roleName.str() + "] sank [Looters].").c_str());
    ASSERT_TRUE(stage.until([this] { return stage.shows("CCPersonerBattleScene"); }));
    EXPECT_EQ(stage.asked.back().url.find("elsewhere"), std::string::npos);
    EXPECT_FALSE(G::seaIsInAggression);
    CCDirector::shared().popScene();
    stage.run(6);
    tap(OtherPirates);
    EXPECT_EQ(G::seaMainInfo.ownScore, 40u);
}
}  // namespace
