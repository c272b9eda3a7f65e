#include "state/sea_trade.h"

#include "engine/Screen.h"
#include "features/sea_trade/Cargo.h"
#include "net/messages/character.h"
#include "net/messages/generals.h"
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
    void press(CCPoint at) {
        stage.tap(at);
        stage.run(0.2f);
    }
    // Opens the wharf in the player's port, and loads linen.
    void loadLinen(const std::string& before = "") {
        open("CCSeaTradeSence", before);
        stage.run(2);
        press({42, 220});
        tap("Linen*1");
    }
};

TEST_F(SeaTrade, ThePartlyFilledHoldOfAShipComesFirst) {
    Cargo cargo(60);
    cargo.load(0, 25);
    ASSERT_EQ(cargo.holds.size(), 3u);
    EXPECT_EQ(cargo.holds[0].units, 5);
    EXPECT_EQ(cargo.mostToLoad(1), 10);
    EXPECT_EQ(cargo.idOf(3), 8u);
    EXPECT_EQ(Cargo(100).idOf(3), 7u);
}
TEST_F(SeaTrade, AVoyageCostsSilverAndBringsProceedsOnArrival) {
    open("CCSeaTradeSence");
    stage.run(2);
    const auto silver = G::charInfo.silver;
    press({42, 220});
    tap("Linen*1");
    stage.tap("Sail");
    stage.run(0.5f);
    EXPECT_EQ(G::charInfo.silver, silver - 200);
    expect({"Arrival"});
    press({42, 220});
    expect({"Your ship is at sea already"});
    stage.server("player.voyage.ends = now()");
    stage.run(2);
    EXPECT_EQ(G::charInfo.silver, silver + 60);
}
TEST_F(SeaTrade, AVoyagesProceedsArriveByMailIfThePlayerHasLeftTheSeaMap) {
    loadLinen();
    tap("Sail");
    const auto silver = G::charInfo.silver;
    tap({730, 45});
    stage.run(3);
    stage.server("player.voyage.ends = now()");
    stage.run(2);
    EXPECT_EQ(G::charInfo.silver, silver);
    EXPECT_EQ(stage.atServer("player.mails[1].title"), "Ship");
    EXPECT_EQ(stage.atServer("player.mails[1].goods['1']"), "260");
}
// A script that sends the state of the player's own ship. It also tells the game that the player's id is 9.
const std::string ownState = "send(S_2_C_SEA_TRADE_LOAD_SELF_INFO, u64(9), u32(60), u32(5):rep(3), u32(0))";
TEST_F(SeaTrade, TheOwnShipIsMarkedEvenIfItsDataArrivesBeforeThePlayersId) {
    open("CCSeaTradeSence",
         "on(C_2_S_SEA_TRADE_LOAD_SELF_INFO, function() send(S_2_C_SEA_TRADE_LOAD_SHIPS_BEGIN) "
         "send(S_2_C_SEA_TRADE_LOAD_SHIPS, text(1920, u64(9) .. u32(60) .. u32(410) .. u8(1) .. u8(2) .. u8(0))) "
         "send(S_2_C_SEA_TRADE_LOAD_SHIPS_END) " +
             ownState + " end)");
    EXPECT_TRUE(stage.until([this] { return stage.shows("GZTX_01.png"); }));
}
struct TwoShipsAtSea : SeaTrade {
    void openWithTwoShips() {
        open("CCSeaTradeSence", "on(C_2_S_SEA_TRADE_LOAD_SELF_INFO, function() " + ownState + " end)");
        stage.run(2);
        stage.server(
            "for id = 4, 5 do send(S_2_C_SEA_TRADE_SHIP_INFO, u64(id), u32(5000), u32(410), u8(1), u8(id - 2), u8(0)) "
            "end");
    }
};
TEST_F(TwoShipsAtSea, IfTwoShipsAreTappedTheDetailsFromTheLastReplyAreShown) {
    openWithTwoShips();
    stage.run(0.5f);
    stage.moveServer(0.5);
    stage.tap({440, 225});
    stage.run(0.4f);
    stage.tap({440, 175});
    stage.settle();
    expect({stage.atServer("lords[5].name").c_str()});
}
TEST_F(SeaTrade, ThePlayersShipArrivesWhileHeWatchesABattle) {
    open("CCSeaTradeSence",
         "player.protectedUntil, player.voyage = now() + 600, { port = 0, ends = now() + 10, proceeds = {} }");
    stage.run(2);
    expect({"Arrival"});
    CCDirector::shared().pushScene(make<CCScene>());
    stage.run(15);
    CCDirector::shared().popScene();
    stage.run(2);
    EXPECT_FALSE(stage.shows("Arrival"));
    press({42, 220});
    expect({"GoodWharfDialog"});
}
struct ShipAtSea : SeaTrade {
    void openScene() {
        open("CCSeaTradeSence", "on(C_2_S_SEA_TRADE_LOAD_SELF_INFO, function() " + ownState + " end)");
        stage.run(2);
    }
    void tellShip(int seconds, int progress) {
        stage.server("send(S_2_C_SEA_TRADE_SHIP_INFO, u64(4), u32(" + std::to_string(seconds) + "), u32(" +
                     std::to_string(progress) + "), u8(1), u8(2), u8(0))");
        stage.run(0.2f);
    }
    // Waits until the ship is drawn with this picture. Returns its x position, or -1 if the picture doesn't appear.
    float placeOf(const char* picture) {
        return stage.until([=, this] { return stage.shows(picture); }) ? Screen::find(picture).middle.x : -1;
    }
};
TEST_F(ShipAtSea, TheSailingAnimationIncludesItsLastPicture) {
    openScene();
    tellShip(500, 410);
    EXPECT_GT(placeOf("haiganghy_1_0015.png"), 0);
}
TEST_F(ShipAtSea, AShipIsShownAsSpedUpWhenItWillArriveEarlierThanBefore) {
    openScene();
    for (int i = 0; i < 2; ++i) tellShip(500, 410);
    EXPECT_GT(placeOf("haiganghy_1_0001.png"), 0);
    tellShip(50, 410);
    EXPECT_GT(placeOf("haiganghy_2_0001.png"), 0);
}
TEST_F(ShipAtSea, AShipThatSetsOutAgainStartsAtTheLeftEndOfItsLane) {
    openScene();
    tellShip(5, 800);
    tellShip(500, 0);
    EXPECT_NEAR(placeOf("haiganghy_1_0001.png"), 130, 3);
}
TEST_F(SeaTrade, TheTimeUntilArrivalPassesWhileTheGameIsInTheBackground) {
    open("CCSeaTradeSence",
         "player.protectedUntil, player.voyage = now() + 600, { port = 0, ends = now() + 60, proceeds = {} }");
    stage.run(2);
    expect({"Arrival"});
    CCDirector::shared().pause();
    stage.run(65);
    CCDirector::shared().resume();
    stage.run(2);
    EXPECT_FALSE(stage.shows("Arrival"));
}
TEST_F(ShipAtSea, AShipsProtectionTimePassesWhileTheGameIsInTheBackground) {
    openScene();
    stage.server("send(S_2_C_SEA_TRADE_SHIP_INFO, u64(2), u32(5000), u32(410), u8(1), u8(2), u8(0))");
    stage.run(0.5f);
    tap({440, 225});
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
    stage.server("for i = 1, 2 do send(S_2_C_CITY_LVLUP, u8(0), u16(195 + i), u16(0), u32(19 + 2 * i), u8(0)) end");
    stage.run(0.3f);
    expect({"Lv196", "Lv197"});
}
TEST_F(SeaTrade, ARefusedVoyageShowsAnErrorEvenIfTheWharfDialogIsClosed) {
    loadLinen("on(C_2_S_SEA_TRADE_START, function() send(S_2_C_SEA_TRADE_START, u8(1)) end)");
    stage.moveServer(1);
    stage.tap("Sail");
    stage.run(0.5f);
    stage.tap({730, 440});
    ASSERT_FALSE(stage.shows("GoodWharfDialog"));
    EXPECT_TRUE(stage.until([this] { return stage.shows("Your ship cannot sail now"); }));
}
TEST_F(SeaTrade, ARobbedPlayerLosesHisProtectionWhenHeRobsAShipHimself) {
    open("CCSeaTradeSence", "on(C_2_S_SEA_TRADE_LOAD_SELF_INFO, function() " + ownState + " end)");
    stage.run(2);
    stage.server("send(S_2_C_SEA_TRADE_ROB_BATTLE, u8(0), text(36, 'Rival'), text(36, player.name), u64(0))");
    stage.run(3);
    expect({"Safe for", "09 : 57"});
    stage.server("send(S_2_C_SEA_TRADE_ROB_BATTLE, u8(0), text(36, player.name), text(36, 'Rival'), u64(0))");
    stage.run(3);
    EXPECT_FALSE(stage.shows("Safe for"));
}
TEST_F(TwoShipsAtSea, TheRaidersAppearAtTheRobbedShipEvenIfAnotherIsTapped) {
    openWithTwoShips();
    stage.run(0.5f);
    stage.moveServer(1);
    stage.tap({440, 225});
    stage.tap("Rob");
    stage.run(0.4f);
    stage.tap({440, 175});
    stage.tap("Rob");
    ASSERT_TRUE(stage.until([this] { return stage.shows("haiganghy_7_0001.png"); }));
    EXPECT_NEAR(Screen::find("haiganghy_7_0001.png").middle.y, 225, 1);
}
TEST_F(SeaTrade, AVoyageReducesTheNumberOfVoyagesLeft) {
    loadLinen(
        "on(C_2_S_SEA_TRADE_START, function() player.sea.voyages = 4 "
        "send(S_2_C_SEA_TRADE_START, u8(0)) end)");
    tap("Sail");
    expect({"4"});
}
TEST_F(SeaTrade, ARobbedShipBringsLessSilver) {
    open("CCSeaTradeSence");
    stage.run(2);
    const auto silver = G::charInfo.silver;
    press({42, 220});
    tap("Linen*1");
    tap("Sail");
    EXPECT_FALSE(G::isLoadWorkShop) << "the workshop would keep the stock from before the voyage";
    EXPECT_FALSE(stage.shows("Safe for"));
    stage.server("player.voyage.ends = now() + 30");
    ASSERT_TRUE(stage.until([this] { return stage.shows("haiganghy_7_0001.png"); }));
    expect({("Alarm! " + G::robShipInfo.name.str() + " has taken your Linen, worth Silver*26").c_str()});
    stage.server("player.voyage.ends = now()");
    stage.run(2);
    expect({"Safe for", "Ready to rob"});
    EXPECT_EQ(G::charInfo.silver, silver - 200 + 260 - 26);
}
TEST_F(SeaTrade, ThePlayersShipIsNotRobbedWhileItIsProtected) {
    const auto sail = [this](const char* safeUntil) {
        arrives(std::string("player.voyage = nil player.protectedUntil = ") + safeUntil +
                " received(player.link, u32(C_2_S_SEA_TRADE_START) .. u16(0) .. u8(0) .. u16(2) .. u32(4) .. u32(1) .. "
                "u32(5) .. u32(1)) "
                "player.voyage.ends = now() + 30");
        stage.run(2);
        return G::robShipInfo.goods;
    };
    const auto before = G::robShipInfo.goods;
    EXPECT_EQ(sail("now() + 600"), before);
    EXPECT_EQ(sail("0"), 4);
}
TEST_F(SeaTrade, ARobberyIsReportedOnceWhenThePlayerReturnsToTheSea) {
    arrives("send(S_2_C_SEA_TRADE_ROB, u8(0), u8(1), u32(0), text(36, 'Rival'), u64(0), i32(-1), u32(0):rep(2))");
    for (const bool isNews : {true, false}) {
        open("CCSeaTradeSence");
        stage.run(2);
        EXPECT_EQ(stage.shows("Alarm! Rival has found your ship empty"), isNews);
    }
}
TEST_F(SeaTrade, AShipyardButtonIgnoresTapsOnItsHiddenPart) {
    open("CCSeaShipBuildingDilaog");
    press({505, 17});
    EXPECT_FALSE(stage.shows("CCOKDialog"));
    press({505, 41});
    expect({"CCOKDialog", "level 0+"});  // the first ship is still selected
}
TEST_F(SeaTrade, ADamagedShipCanBeRepairedAndGivenToAGeneral) {
    open("CCSeaShipBuildingDilaog", "player.ships = { { 3, 1000 }, { 1, 2000 } }");
    expect({"50%"});
    press({505, 348});
    EXPECT_FALSE(stage.shows("50%"));
    open("CCSeaShipFormationDialog");
    stage.run(0.5f);
    tap("Rafts");
    press({270, 355});
    EXPECT_EQ(G::shipFormationChooseShip.shipId, 3u);
}
TEST_F(SeaTrade, RobbingAndSpeedingUpShipsEachHaveACoolDown) {
    open("CCSeaTradeSence",
         "on(C_2_S_SEA_TRADE_LOAD_SELF_INFO, function() "
         "send(S_2_C_SEA_TRADE_LOAD_SELF_INFO, u64(9), u32(0), u32(5):rep(3), u32(0)) end)");
    stage.run(2);
    stage.server("send(S_2_C_SEA_TRADE_SHIP_INFO, u64(4), u32(500), u32(410), u8(1), u8(2), u8(0))");
    stage.run(0.2f);
    const auto silver = G::charInfo.silver;
    press({440, 225});
    for (const char* button : {"Rob", "Rob", "Speed up", "Speed up"}) tap(button);
    EXPECT_EQ(G::charInfo.silver, silver + 2 * 100 * 200);
    expect({"Your raiders are still resting", "Your rowers are still resting"});
}
TEST_F(SeaTrade, ADoubleTapDoesNotUnloadTwoHoldsOfTheShip) {
    open("GoodWharfDialog");
    tap("Linen*1");
    stage.tap("Pottery*12");
    stage.run(0.3f);
    stage.tap({517, 300});
    stage.run(0.15f);
    stage.tap({517, 300});
    stage.run(0.3f);
    expect({"Pottery*1"});
    EXPECT_EQ(std::ranges::count(stage.texts(), "Linen*1"), 1);  // only the one for sale
}
TEST_F(SeaTrade, DraggingGoodsToTheShipLoadsAllOfThem) {
    open("GoodWharfDialog");
    stage.touchDown({328, 335});
    stage.touchMove({500, 250});
    stage.touchUp({500, 250});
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
    stage.touchDown({517, 300});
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
    stage.tap({730, 440});
    stage.run(0.4f);
    stage.tap({42, 220});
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
    press({505, 348});  // uses 5 of the 20 oak beams that are left
    stage.run(0.5f);
    press({505, 171});
    expect({"Pay 11 gold for the Junks?"});  // half of the oak beams are missing
    tap("OK");
    stage.run(0.2f);
    ASSERT_EQ(G::shipInfos.size(), 2u);
    EXPECT_EQ(G::shipInfos[1].shipId, 2u);
    EXPECT_EQ(G::charInfo.gold, gold - 11);
}
TEST_F(SeaTrade, BuildingAShipWithTooLittleSilverShowsAnError) {
    open("CCSeaShipBuildingDilaog", "player.ships = {} player.silver = 10 sendCharacter()");
    press({505, 218});
    expect({"Not enough silver"});
}
TEST_F(SeaTrade, ADoubleTapInTheShipyardBuildsOnlyOneShip) {
    open("CCSeaShipBuildingDilaog", "player.ships = { { 3, 2000 } }");
    stage.tap({505, 88});
    stage.run(0.3f);
    stage.tap({505, 88});
    stage.settle();
    EXPECT_EQ(G::shipInfos.size(), 2u);
}
TEST_F(SeaTrade, TheOpenShipyardShowsNewAmountsOfMaterials) {
    open("CCSeaShipBuildingDilaog", "player.ships = {}");
    expect({"40/30"});
    stage.server("send(S_2_C_MATERIALS_COUNT, u16(1), u16(1), u32(7))");
    stage.run(0.3f);
    expect({"7/30"});
}
TEST_F(SeaTrade, AMaterialShowsItsNameOnlyWhileAFingerRestsOnIt) {
    open("CCSeaShipBuildingDilaog", "player.ships = {}");
    const auto isNamed = [this] { return stage.shows("Oak beam") || stage.shows("Iron nails"); };
    dragVia({100, 100}, {100, 150}, {100, 360});
    stage.run(1);
    EXPECT_FALSE(isNamed());
    stage.touchDown({255, 227});
    EXPECT_TRUE(isNamed());
    stage.touchMove({332, 227});
    stage.touchUp({332, 227});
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
    stage.touchDown({240, 350});
    stage.touchMove({380, 220});
    stage.touchUp({380, 220});
    stage.run(0.2f);
    EXPECT_EQ(G::shipFormationItemInfos.at(0).position, 5);
    EXPECT_EQ(G::shipFormationItemInfos.at(2).position, 1);
}
TEST_F(SeaTrade, ADraggedGeneralKeepsHisNewPlaceEvenIfTheFleetsDataArrivesBeforeTheReply) {
    open("CCSeaShipFormationDialog");
    stage.run(0.5f);
    stage.server(
        "on(C_2_S_SHIP_FORMATION_EXCHANGE_GENERAL, function() "
        "send(S_2_C_SHIP_FORMATION_LOAD_INFO, u8(0), u16(1), u8(5), u32(" +
        std::to_string(G::shipFormationItemInfos.at(0).generalId) +
        "), u32(1)) send(S_2_C_SHIP_FORMATION_EXCHANGE_GENERAL, u8(0)) end)");
    stage.touchDown({240, 350});
    stage.touchMove({380, 220});
    stage.touchUp({380, 220});
    stage.run(0.5f);
    EXPECT_EQ(G::shipFormationItemInfos.at(0).position, 5);
}
TEST_F(SeaTrade, AGeneralGetsTheShipChosenForHimEvenIfHisPlaceChangesMeanwhile) {
    open("CCSeaShipFormationDialog", "player.ships = { { 1, 2000 }, { 4, 2000 } }");
    stage.run(0.5f);
    const uint32_t general = G::shipFormationItemInfos.at(0).generalId;
    for (const ShipFormationPosInfo& one : G::shipFormationItemInfos) G::generalMap.at(one.generalId).level = 100;
    stage.moveServer(33);
    stage.touchDown({240, 350});
    stage.touchMove({380, 220});
    stage.touchUp({380, 220});
    stage.run(31);
    press({285, 278});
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
    press({240, 350});
    expect({"c223_1.png"});
    EXPECT_FALSE(stage.shows("c299_1.png"));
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
    expect({"0/20000", "Power at sea 2.0%", "1666"});
    EXPECT_EQ(G::charInfo.merit, merit - 10 - 416);
}
TEST_F(SeaTrade, TheReopenedTechnologyDialogShowsTheNextPriceAfterALateReply) {
    G::techIndex = 0;
    open("CCSeaTechDialog");
    stage.moveServer(32);
    stage.tap("Study");
    stage.run(31);
    stage.tap({769, 449});
    stage.run(0.4f);
    Openable::open("CCSeaTechDialog");
    stage.settle();
    expect({"20 merit"});
}
TEST_F(SeaTrade, TheScoreAgainstPiratesIsNotResetAfterTheRaid) {
    open("CCKjhdScene");
    stage.run(4);
    tap("ZC001_1.png");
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
    tap("ZC001_1.png");
    EXPECT_EQ(std::ranges::count(stage.texts(), "[" + G::accinfo.roleName.str() + "] sank [Looters]."), 1);
}
TEST_F(SeaTrade, ThePlayerNeeds200PrestigeToInspireHisCrewsWithoutGold) {
    open("CCKjhdScene");
    stage.run(4);
    G::charInfo.prestige = 199;
    tap({30, 170});
    EXPECT_EQ(G::seaMainInfo.inspire1, 0u);
    G::charInfo.prestige = 200;
    tap({30, 170});
    EXPECT_EQ(G::seaMainInfo.inspire1, 1u);
}
TEST_F(SeaTrade, OnePieceOfGoldIsEnoughToInspireTheCrewsAgainstPirates) {
    open("CCKjhdScene", "player.gold = 1");
    stage.run(4);
    tap({120, 170});
    EXPECT_EQ(G::seaMainInfo.inspire1, 1u);
    stage.settle();
    tap({120, 170});
    expect({"Not enough gold"});
}
TEST_F(SeaTrade, AnAttackOnPiratesConfirmedAfterTheRaidHasEndedCostsNoGold) {
    open("CCKjhdScene");
    stage.run(7);
    const auto gold = G::charInfo.gold;
    tap("ZC001_1.png");
    stage.run(1.2f);
    tap("ZC002_1.png");
    stage.server("player.raid.ends = now() player.raidAgain = now() + 60");
    ASSERT_TRUE(stage.until([this] { return stage.shows("Coast held "); }));
    tap("OK");
    stage.run(1);
    EXPECT_EQ(G::charInfo.gold, gold);
}
TEST_F(SeaTrade, TheResultOfAPirateRaidAppearsEvenIfItEndsDuringAReplay) {
    open("CCKjhdScene");
    stage.run(4);
    tap("ZC001_1.png");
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
    tap("ZC001_1.png");
    MyThread::REPORT_SEA_IP = "elsewhere";  // as if the player had watched a battle of another server before
    tap(("[" + G::accinfo.roleName.str() + "] sank [Looters].").c_str());
    ASSERT_TRUE(stage.until([this] { return stage.shows("CCPersonerBattleScene"); }));
    EXPECT_EQ(stage.asked.back().url.find("elsewhere"), std::string::npos);
    EXPECT_FALSE(G::seaIsInAggression);
    CCDirector::shared().popScene();
    stage.run(6);
    tap("ZC002_1.png");
    EXPECT_EQ(G::seaMainInfo.ownScore, 40u);
}
}  // namespace
