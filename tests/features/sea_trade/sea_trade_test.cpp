#include "state/sea_trade.h"

#include "config/game_str.h"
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
#include "support/lose.h"
#include "support/PlayerTest.h"
#include "ui/Openable.h"

namespace {

using namespace Protocol;
namespace G = GlobelValue;

// A reply that takes this many seconds arrives when the game no longer waits for it.
constexpr float TooLate = PlayerTest::Timeout + 1;

// A ship has four holds for 10 units each.
struct ShipCargo : VeteranTest {};

TEST_F(ShipCargo, ThePartlyFilledHoldOfAShipComesFirst) {
    const int levelOfTradingHouse = 1;  // already sells linen
    const int linen = 0;                // its place in the list of goods
    Cargo cargo(levelOfTradingHouse);
    cargo.load(linen, 25);
    ASSERT_EQ(cargo.holds.size(), 3u);
    EXPECT_EQ(cargo.holds[0].units, 5);  // the other two have 10
}

TEST_F(ShipCargo, APartlyFilledHoldHasNoRoomForOtherGoods) {
    const int levelOfTradingHouse = 20;  // sells rice wine from this level on, and linen from the beginning
    const int linen = 0, riceWine = 1;   // their places in the list of goods
    Cargo cargo(levelOfTradingHouse);
    cargo.load(linen, 25);
    EXPECT_EQ(cargo.mostToLoad(riceWine), 10);  // in the fourth hold, the only empty one
}

TEST_F(ShipCargo, ThePlayerIsOnlyOfferedAsManyGoodsAsHeCanPay) {
    G::charInfo.silver = 5 * 200 + 199;  // linen costs 200
    const int linen = 0;                 // its place in the list of goods
    EXPECT_EQ(Cargo(1).mostToLoad(linen), 5);
}

TEST_F(ShipCargo, AHigherTradingHouseSellsOtherGoodsInTheFourthPlace) {
    const uint32_t jade = 7, paper = 8;
    const int fourthPlace = 3;
    EXPECT_EQ(Cargo(60).idOf(fourthPlace), paper);  // 60 is the level of the trading house
    EXPECT_EQ(Cargo(100).idOf(fourthPlace), jade);
}

TEST_F(ShipCargo, TheLargestTradingHouseSellsNineKindsOfGoods) {
    const int lastGoodsAppear = 140;  // the level of the trading house
    const Cargo cargo(lastGoodsAppear);
    const std::vector<uint32_t> ids{4, 5, 6, 7, 8, 11, 12, 13, 14};  // of the goods, in the order of the list
    ASSERT_EQ(cargo.forSale.size(), ids.size());
    for (size_t place = 0; place < ids.size(); ++place) EXPECT_EQ(cargo.idOf(int(place)), ids[place]);
}

struct Harbour : VeteranTest {};

// The map on which the player chooses one of five ports
TEST_F(Harbour, APortLeadsToItsVoyages) {
    open("CCSeaBusiEnterDialog", "player.sea.voyages = 3");
    tap("Reed Bay");
    expect({"Voyages left", "3"});
    EXPECT_EQ(G::portId, 1);
}

TEST_F(Harbour, TheHarbourShowsBothNewLevelsIfTwoBuildingsAreUpgradedAtOnce) {
    open("CCSeaCityScene");
    stage.moveServer(0);  // so that both messages arrive in the same frame
    const uint32_t navalSchool = 21, tradingHouse = 23;
    stage.server(sends(S_2_C_CITY_LVLUP, Packet_S2C_CityLvlUp{.level = 196, .type = navalSchool}) +
                 sends(S_2_C_CITY_LVLUP, Packet_S2C_CityLvlUp{.level = 197, .type = tradingHouse}));
    stage.run(0.3f);
    expect({"Lv196", "Lv197"});
}

// The dialog in which the player loads his ship. He can buy any amount of linen and jade, which are offered as
// "Linen*1" and "Jade*1". A tap loads one unit. Pottery comes from his own workshop, which has 12 units, so it shows
// "Pottery*12".
struct WharfDialog : VeteranTest {
    static constexpr CCPoint FirstHold{517, 300};

    WharfDialog() { open("GoodWharfDialog", "player.pottery = 12"); }
};

TEST_F(WharfDialog, ADoubleTapDoesNotUnloadTwoHoldsOfTheShip) {
    tap("Linen*1");
    stage.tap("Pottery*12");
    stage.run(0.3f);
    stage.tap(FirstHold);  // unloads the linen, so the pottery moves up into this hold
    stage.run(0.15f);
    stage.tap(FirstHold);
    stage.run(0.3f);
    expect({"Pottery*1"});                                       // still on the ship
    EXPECT_EQ(std::ranges::count(stage.texts(), "Linen*1"), 1);  // only the one for sale
}

TEST_F(WharfDialog, DraggingGoodsToTheShipLoadsAllOfThem) {
    ASSERT_TRUE(stage.shows("Pottery*12"));
    const CCPoint pottery{328, 335}, holds{500, 250};
    stage.touchDown(pottery);
    stage.touchMove(holds);
    stage.touchUp(holds);
    stage.run(0.1f);
    tap("OK");                            // in the dialog for the amount
    expect({"Pottery*2", "Pottery*10"});  // two holds, because each has room for 10
    EXPECT_FALSE(stage.shows("Pottery*12"));
}

TEST_F(WharfDialog, ATapOnAHoldReturnsOneUnit) {
    tap("Pottery*12"), tap("Pottery*11");
    expect({"Pottery*10", "Pottery*2"});  // in the workshop, and on the ship
    tap(FirstHold);
    expect({"Pottery*11", "Pottery*1"});
}

TEST_F(WharfDialog, AFingerOnGoodsShowsWhatTheyCostAndBring) {
    stage.touchDown(stage.placeOf("Linen*1"));
    expect({"Costs Silver*200 each, brings Silver*260"});
}

TEST_F(WharfDialog, GoodsAreLoadedOnlyWhileThePlayerCanPayThem) {
    G::charInfo.silver = 3 * 200 + 199;
    G::charInfo.gold = 3 * 2 + 1;
    G::charInfo.food = 3 * 150 + 149;
    const struct {
        const char *forSale, *loaded, *refusal;
    } goods[] = {{"Linen*1", "Linen*3", "Not enough silver"},         // costs 200 silver
                 {"Jade*1", "Jade*3", "Not enough gold"},             // costs 2 gold
                 {"Rice wine*1", "Rice wine*3", "Not enough food"}};  // costs 150 food
    for (const auto& [forSale, loaded, refusal] : goods) {
        for (int i = 0; i < 3; ++i) tap(forSale);
        EXPECT_FALSE(stage.shows(refusal));
        tap(forSale);
        expect({loaded, refusal});
    }
}

TEST_F(WharfDialog, AFullShipTakesNoMoreGoods) {
    const char* const refusal = "All holds are taken";
    const int holds = 4, unitsPerHold = 10;
    for (int i = 0; i < holds * unitsPerHold; ++i) tap("Linen*1");
    EXPECT_FALSE(stage.shows(refusal));
    tap("Linen*1");
    expect({refusal});
}

TEST_F(WharfDialog, TheDialogForTheAmountOfGoodsClosesWhenTheShipSails) {
    tap("Linen*1");
    stage.moveServer(1);
    stage.tap("Sail");
    stage.run(0.3f);
    const CCPoint shore{300, 250};
    stage.touchDown(FirstHold);
    stage.touchMove(shore);
    stage.touchUp(shore);
    ASSERT_TRUE(stage.shows("CCAssistantShipDialog"));  // asks how many goods to unload
    ASSERT_TRUE(stage.until([this] { return !stage.shows("GoodWharfDialog"); }));
    EXPECT_FALSE(stage.shows("CCAssistantShipDialog"));
}

TEST_F(WharfDialog, AFairWindCosts5Gold) {
    tap("Linen*1");
    G::charInfo.gold = 4;
    tap("With wind");
    expect({"Pay 5 gold for a fair wind?"});
    tap("OK");
    expect({"Not enough gold"});
    G::charInfo.gold = 5;
    tap("With wind"), tap("OK");
    EXPECT_TRUE(stage.hasSent<Packet_C2S_SeaTradeStart>());
}

TEST_F(WharfDialog, TheConfirmationToPayForAFairWindClosesWhenTheShipSails) {
    tap("Linen*1");
    stage.moveServer(1);
    stage.tap("Sail");
    stage.run(0.4f);
    stage.tap("With wind");
    ASSERT_TRUE(stage.shows("CCOKDialog"));
    stage.settle();
    EXPECT_FALSE(stage.shows("CCOKDialog"));
}

struct WharfDialogOnAPhone : PhoneTest {};

TEST_F(WharfDialogOnAPhone, ATapThatMovesALittleStillLoadsGoodsOntoTheShip) {
    stage.hasFinger = true;
    open("GoodWharfDialog");
    for (int i = 0; i < 2; ++i) tap("Linen*1");
    expect({"Linen*2"});
}

// The map of the sea, on which the ships of all players sail
struct SeaMap : VeteranTest {
    // The first pictures of the animations of ships
    static constexpr char Sailing[] = "haiganghy_1_0001.png", SpedUp[] = "haiganghy_2_0001.png",
                          Raiders[] = "haiganghy_7_0001.png";

    static constexpr char TimeToArrival[] = "Arrival";  // the caption of a clock that appears while his ship is at sea

    void openSea(const std::string& before = "") {
        open("CCSeaTradeSence", before);
        stage.run(2);
    }
    bool appears(const std::string& name) {
        return stage.until([&] { return stage.shows(name); });
    }
    static std::string sendsPlayersIdAndVoyage(int secondsToArrival) {
        const uint64_t playersId = 1'000'000;  // on the sample server
        const Packet_S2C_SeaTradeLoadSelfInfo state{.ownPlayerId = playersId,
                                                    .secondsToArrival = {secondsToArrival},
                                                    .accelerationsLeft = 5,
                                                    .robsLeft = 5,
                                                    .voyagesLeft = 5};
        return sends(S_2_C_SEA_TRADE_LOAD_SELF_INFO, state);
    }
};

// The voyages of the player's own ship
struct Voyages : SeaMap {
    static constexpr CCPoint Wharf{42, 220}, CloseWharf{730, 440};
    static constexpr int LinenCosts = 200, LinenBrings = 260;  // silver

    void loadLinen() {
        tap(Wharf);
        tap("Linen*1");
    }
    // Scripts for `openSea`: the ship will return after so many seconds, with the proceeds of one unit of linen.
    // Robbers only attack it if it isn't protected.
    static std::string voyageOf(int seconds) {
        return "local linen = 4 player.voyage = {port = 0, ends = now() + " + to_str(seconds) +
               ", first = linen, proceeds = {{Silver, " + to_str(LinenBrings) + "}}} ";
    }
    const std::string isProtected = "player.protectedUntil = now() + 600 ",
                      isUnprotected = "player.protectedUntil = 0 ";
};

TEST_F(Voyages, AVoyageCostsSilverAndBringsProceedsOnArrival) {
    openSea("player.silver = 1000 sendStocks()");
    EXPECT_FALSE(stage.shows(TimeToArrival));
    loadLinen();
    tap("Sail");
    expect({TimeToArrival, to_str(1000 - LinenCosts).c_str()});
    stage.server("player.voyage.ends = now()");
    stage.run(2);
    expect({to_str(1000 - LinenCosts + LinenBrings).c_str()});
}

TEST_F(Voyages, TheSeaMapShowsWhatThePlayerOwns) {
    openSea("player.gold, player.food, player.souls = 11111, 22222, 33333 sendStocks()");
    expect({"11111", "22222", "33333"});
}

TEST_F(Voyages, AVoyageReducesTheNumberOfVoyagesLeft) {
    // The reply doesn't contain the number, so the game must request it.
    const std::string letsShipSail = "send(S_2_C_SEA_TRADE_START, u8(0))";
    openSea("player.sea.voyages = 5 " + on(C_2_S_SEA_TRADE_START, "player.sea.voyages = 4 " + letsShipSail));
    expect({"5"});
    loadLinen();
    tap("Sail");
    expect({"4"});
}

TEST_F(Voyages, TheWharfIsClosedWhileTheShipIsAtSea) {
    openSea(voyageOf(60) + isProtected);
    tap(Wharf);
    expect({"Your ship is at sea already"});
}

TEST_F(Voyages, AReopenedWharfDialogClosesWhenTheShipSails) {
    openSea();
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

TEST_F(Voyages, ARefusedVoyageShowsAnErrorEvenIfTheWharfDialogIsClosed) {
    for (const auto& [reply, error] : {std::pair{1, "Your ship cannot sail now"}, {2, "The cargo cannot be paid"}}) {
        openSea(on(C_2_S_SEA_TRADE_START, "send(S_2_C_SEA_TRADE_START, u8(" + to_str(reply) + "))"));
        loadLinen();
        stage.moveServer(1);
        stage.tap("Sail");
        stage.run(0.5f);
        stage.tap(CloseWharf);
        ASSERT_FALSE(stage.shows("GoodWharfDialog"));
        EXPECT_TRUE(appears(error));
        stage.moveServer(Distance);
    }
}

TEST_F(Voyages, AVoyagesProceedsArriveByMailIfThePlayerHasLeftTheSeaMap) {
    openSea(voyageOf(60) + isProtected);
    const auto silver = G::charInfo.silver;
    tap("Leave");
    expect({"CCSeaCityScene"});  // the harbour
    stage.server("player.voyage.ends = now()");
    stage.run(2);
    EXPECT_EQ(G::charInfo.silver, silver);
    EXPECT_EQ(stage.atServer("player.mails[1].title"), "Ship");
    EXPECT_EQ(stage.atServer("player.mails[1].goods[tostring(Silver)]"), to_str(LinenBrings));
}

TEST_F(Voyages, ThePlayersShipArrivesWhileHeWatchesABattle) {
    openSea(voyageOf(10) + isProtected);
    expect({TimeToArrival});
    CCDirector::shared().pushScene(make<CCScene>());  // as if a battle covered the sea
    stage.run(15);
    CCDirector::shared().popScene();
    stage.run(2);
    EXPECT_FALSE(stage.shows(TimeToArrival));
    tap(Wharf);
    expect({"GoodWharfDialog"});
}

TEST_F(Voyages, TheTimeUntilArrivalPassesWhileTheGameIsInTheBackground) {
    openSea(voyageOf(60) + isProtected);
    expect({TimeToArrival});
    CCDirector::shared().pause();
    stage.run(65);
    CCDirector::shared().resume();
    stage.run(2);
    EXPECT_FALSE(stage.shows(TimeToArrival));
}

TEST_F(Voyages, TheOwnShipIsMarkedEvenIfItsDataArrivesBeforeThePlayersId) {
    loseReply(stage, S_2_C_SEA_TRADE_LOAD_SELF_INFO);  // contains the player's id
    openSea(voyageOf(60) + isProtected);
    const char* const mark = "GZTX_01.png";
    arrives(sendsPlayersIdAndVoyage(60));
    expect({mark});
}

TEST_F(Voyages, WorkshopProductsBringTheShownSilverWhenTheShipArrives) {
    openSea("player.workshop.silk = 1 player.workshop.level = 9");
    const int silkBrings = 90 + 10 * 9;  // depends on the level of the workshop
    const auto silver = G::charInfo.silver;
    tap(Wharf);
    expect({("Silver*" + to_str(silkBrings)).c_str()});
    tap("Silk*1");
    tap("Sail");
    stage.server("player.voyage.ends = now()");
    stage.run(2);
    EXPECT_EQ(G::charInfo.silver, silver + silkBrings);
}

TEST_F(Voyages, TheStockOfTheWorkshopIsLoadedAgainAfterAVoyage) {
    openSea();
    loadLinen();
    EXPECT_TRUE(G::isLoadWorkShop);  // the wharf has loaded the stock
    tap("Sail");
    EXPECT_FALSE(G::isLoadWorkShop);  // so the next dialog that needs the stock will request it
}

struct Robberies : Voyages {
    static constexpr int RobbersCome = 40;           // seconds before the player's ship arrives
    static constexpr int Stolen = LinenBrings / 10;  // silver. Robbers take a tenth of the proceeds

    void openSeaBeforeRobbery() { openSea(voyageOf(RobbersCome + 5) + isUnprotected); }
};

TEST_F(Robberies, ARobberyIsReportedWithTheStolenGoods) {
    openSeaBeforeRobbery();
    ASSERT_TRUE(appears(Raiders));
    const std::string robber = G::robShipInfo.name.str(), loot = "Silver*" + to_str(Stolen);
    expect({("Alarm! " + robber + " has taken your Linen, worth " + loot).c_str()});
}

// Checks the sample server, on which other tests rely.
TEST_F(Robberies, ARobbedShipBringsATenthLessSilver) {
    openSeaBeforeRobbery();
    const auto silver = G::charInfo.silver;
    ASSERT_TRUE(appears(Raiders));
    stage.server("player.voyage.ends = now()");
    stage.run(2);
    EXPECT_EQ(G::charInfo.silver, silver + LinenBrings - Stolen);
}

TEST_F(Robberies, ARobbedPlayerIsSafeAndCanStillRobOthers) {
    openSeaBeforeRobbery();
    EXPECT_FALSE(stage.shows("Safe for"));
    ASSERT_TRUE(appears(Raiders));
    expect({"Safe for", "Ready to rob"});
}

TEST_F(Robberies, ThePlayersShipIsNotRobbedWhileItIsProtected) {
    openSea(voyageOf(RobbersCome - 1) + isProtected);  // robbers would have come by now
    stage.run(3);
    EXPECT_FALSE(stage.shows(Raiders));
    stage.server(isUnprotected);
    EXPECT_TRUE(appears(Raiders));
}

TEST_F(Robberies, ARobberyIsReportedOnceWhenThePlayerReturnsToTheSea) {
    const int nothing = -1;
    const Packet_S2C_SeaTradeRob robbery{.kind = robbery.WasRobbed, .name = "Rival", .goods = nothing};
    arrives(sends(S_2_C_SEA_TRADE_ROB, robbery));  // while the player is elsewhere
    for (const bool isNews : {true, false}) {
        openSea();
        EXPECT_EQ(stage.shows("Alarm! Rival has found your ship empty"), isNews);
    }
}

// How far a ship is on its way. Its progress is 820 at the destination.
struct Way {
    int32_t secondsToArrival = 500;
    uint32_t progress = 410;
};

// The sea has no ships until the server announces one.
struct OtherPlayersShips : SeaMap {
    void openEmptySea() {
        const int inPort = 0;  // the player's own ship, too
        openSea(on(C_2_S_SEA_TRADE_LOAD_SELF_INFO, sendsPlayersIdAndVoyage(inPort)));
    }
    // The server tells where the ship of another player is.
    enum Lane : uint8_t { UpperLane = 2, LowerLane };
    void announceShip(Lane lane, Way way = {}) {
        stage.server(sends(S_2_C_SEA_TRADE_SHIP_INFO, SeaShip{.playerId = ownerOf(lane),
                                                              .secondsToArrival = {way.secondsToArrival},
                                                              .progress = way.progress,
                                                              .model = 1,
                                                              .lane = lane}));
        stage.run(0.5f);
    }
    static uint64_t ownerOf(Lane lane) { return lane == UpperLane ? 4 : 5; }
    static constexpr CCPoint UpperShip{440, 225}, LowerShip{440, 175};  // halfway
};

TEST_F(OtherPlayersShips, TheSailingAnimationIncludesItsLastPicture) {
    openEmptySea();
    announceShip(UpperLane);
    const char* const lastPicture = "haiganghy_1_0015.png";
    EXPECT_TRUE(appears(lastPicture));
}

TEST_F(OtherPlayersShips, AShipIsShownAsSpedUpWhenItWillArriveEarlierThanBefore) {
    openEmptySea();
    announceShip(UpperLane, {.secondsToArrival = 500});
    announceShip(UpperLane, {.secondsToArrival = 500});  // no earlier than before
    EXPECT_TRUE(appears(Sailing));
    announceShip(UpperLane, {.secondsToArrival = 50});
    EXPECT_TRUE(appears(SpedUp));
}

TEST_F(OtherPlayersShips, AShipThatSetsOutAgainStartsAtTheLeftEndOfItsLane) {
    openEmptySea();
    announceShip(UpperLane, {.secondsToArrival = 5, .progress = 800});
    announceShip(UpperLane, {.secondsToArrival = 500, .progress = 0});
    ASSERT_TRUE(appears(Sailing));
    const float leftEnd = 130;
    EXPECT_NEAR(Stage::find(Sailing).middle.x, leftEnd, 3);
}

TEST_F(OtherPlayersShips, IfTwoShipsAreTappedTheDetailsFromTheLastReplyAreShown) {
    openEmptySea();
    announceShip(UpperLane);
    announceShip(LowerLane);
    stage.moveServer(0.5);
    stage.tap(UpperShip);
    stage.run(0.4f);
    stage.tap(LowerShip);
    stage.settle();
    EXPECT_TRUE(stage.shows(stage.atServer("lords[" + to_str(ownerOf(LowerLane)) + "].name")));
}

TEST_F(OtherPlayersShips, AShipsProtectionTimePassesWhileTheGameIsInTheBackground) {
    openEmptySea();
    const Packet_S2C_SeaTradeOtherInfo details{.name = "Wu", .protectionSeconds = {300}};
    stage.server(on(C_2_S_SEA_TRADE_OTHER_INFO, sends(S_2_C_SEA_TRADE_OTHER_INFO, details)));
    announceShip(UpperLane);
    tap(UpperShip);
    expect({"05 : 00"});
    CCDirector::shared().pause();
    stage.run(100);
    CCDirector::shared().resume();
    stage.run(0.5f);
    expect({"03 : 20"});
}

// Checks the sample server, on which other tests rely.
TEST_F(OtherPlayersShips, RobbingAndSpeedingUpShipsEachBring100SilverPerLevel) {
    const int level = 200;  // that of the veteran
    for (const char* button : {"Rob", "Speed up"}) {
        openEmptySea();
        announceShip(UpperLane);
        const auto silver = G::charInfo.silver;
        tap(UpperShip);
        tap(button);
        EXPECT_EQ(G::charInfo.silver, silver + 100 * level) << button;
        expect({"4"});  // one of five robberies or tows is used up
    }
    expect({"Silver for your help: 20000"});
}

TEST_F(OtherPlayersShips, RobbingAndSpeedingUpShipsEachHaveACoolDown) {
    openEmptySea();
    announceShip(UpperLane);
    tap(UpperShip);
    expect({"Ready to rob", "Ready to tow"});
    for (const auto& [button, rest, refusal] : {std::tuple{"Rob", "01 : 00", "Your raiders are still resting"},
                                                {"Speed up", "00 : 30", "Your rowers are still resting"}}) {
        tap(button);
        expect({rest});
        EXPECT_FALSE(stage.shows(refusal));
        const auto silver = G::charInfo.silver;
        tap(button);
        expect({refusal});
        EXPECT_EQ(G::charInfo.silver, silver);  // no second reward
    }
}

TEST_F(OtherPlayersShips, TheRaidersAppearAtTheRobbedShipEvenIfAnotherIsTapped) {
    openEmptySea();
    announceShip(UpperLane);
    announceShip(LowerLane);
    stage.moveServer(1);
    stage.tap(UpperShip);
    stage.tap("Rob");
    stage.run(0.4f);
    stage.tap(LowerShip);
    stage.tap("Rob");  // is refused, because the raiders need a rest after each robbery
    ASSERT_TRUE(appears(Raiders));
    EXPECT_NEAR(Stage::find(Raiders).middle.y, UpperShip.y, 1);
}

TEST_F(OtherPlayersShips, ARobbedPlayerLosesHisProtectionWhenHeRobsAShipHimself) {
    openEmptySea();
    const std::string player = G::accinfo.roleName.str();
    const auto sendsBattle = [](const std::string& attacker, const std::string& defender) {
        const Packet_S2C_SeaTradeRobBattle battle{.attackerName = attacker, .defenderName = defender};
        return sends(S_2_C_SEA_TRADE_ROB_BATTLE, battle);
    };
    stage.server(sendsBattle("Rival", player));
    stage.run(3);
    expect({"Safe for", "09 : 57"});  // the protection lasts ten minutes, and three seconds have passed
    stage.server(sendsBattle(player, "Rival"));
    stage.run(3);
    EXPECT_FALSE(stage.shows("Safe for"));
}

enum ShipId : uint32_t { Rafts = 1, Junks, Galleys, Scouts, Dragons = 9 };

struct Shipyard : VeteranTest {
    // Returns a script that sets the player's oak beams. A ship of the kind `Junks` needs 30.
    static std::string ownsOakBeams(int count) {
        return "local oakBeams = 1 charge {{Material, oakBeams, owned(Material, oakBeams) - " + to_str(count) + "}} ";
    }
    // The list begins with the player's own ships. Below, there are rafts, junks and all others that he can build. Each
    // row has two buttons.
    static constexpr int JunksRow = 1;  // if he has no ships
    static CCPoint buildButton(int row) { return {505, 348 - 130.f * float(row)}; }
    static CCPoint repairButton(int row) { return buildButton(row); }  // for the player's own ships
    static CCPoint forGoldButton(int row) { return {505, 301 - 130.f * float(row)}; }
};

TEST_F(Shipyard, TheJunksAreBuiltFor8000Silver) {
    open("CCSeaShipBuildingDilaog", "player.ships = {} " + ownsOakBeams(30));
    expect({"Silver 8000", "30/30"});
    G::charInfo.silver = 7999;
    tap(buildButton(JunksRow));
    expect({"Not enough silver"});
    G::charInfo.silver = 8000;
    tap(buildButton(JunksRow));
    expect({"The ship is launched"});
    ASSERT_EQ(G::shipInfos.size(), 1u);
    EXPECT_EQ(G::shipInfos[0].shipId, Junks);
}

TEST_F(Shipyard, AllNineShipsAreOffered) {
    open("CCSeaShipBuildingDilaog", "player.ships = {}");
    EXPECT_EQ(std::ranges::count(stage.texts(), "For gold"), 9);  // a button in each row
}

TEST_F(Shipyard, AShipCannotBeBuiltWithoutItsBlueprint) {
    const std::string withoutBlueprint = "local ofJunks = 2 charge {{Material, ofJunks, owned(Material, ofJunks)}} ";
    open("CCSeaShipBuildingDilaog", "player.ships = {} " + ownsOakBeams(30) + withoutBlueprint);
    expect({"30/30"});
    tap(buildButton(JunksRow));
    EXPECT_FALSE(stage.hasSent<Packet_C2S_ShipManufacture>());
}

// A new ship moves to the top of the list. So the second tap hits the button of another ship.
TEST_F(Shipyard, ADoubleTapInTheShipyardBuildsOnlyOneShip) {
    open("CCSeaShipBuildingDilaog", "player.ships = {}");
    stage.tap(buildButton(JunksRow));
    stage.run(0.3f);
    stage.tap(buildButton(JunksRow));
    stage.settle();
    EXPECT_EQ(G::shipInfos.size(), 1u);
}

TEST_F(Shipyard, GoldReplacesMissingMaterialsOfAShip) {
    open("CCSeaShipBuildingDilaog", "player.ships = {} " + ownsOakBeams(15));
    expect({"15/30"});
    tap(buildButton(JunksRow));  // is disabled
    EXPECT_FALSE(stage.hasSent<Packet_C2S_ShipManufacture>());
    const auto gold = G::charInfo.gold;
    tap(forGoldButton(JunksRow));
    // The Junks cost up to 20 gold: 2 gold in any case, and half of the other 18, because half of the beams are
    // missing.
    expect({"Pay 11 gold for the Junks?"});
    G::charInfo.gold = 10;
    tap("OK");
    expect({"Not enough gold"});
    G::charInfo.gold = 11;
    tap(forGoldButton(JunksRow)), tap("OK");
    ASSERT_EQ(G::shipInfos.size(), 1u);
    EXPECT_EQ(G::shipInfos[0].shipId, Junks);
    EXPECT_EQ(G::charInfo.gold, gold - 11);
}

// New galleys cost 40,000 silver. Each level of the shipyard makes repairs cheaper by 0.25%.
TEST_F(Shipyard, ARepairFromHalfOfTheDurabilityCostsHalfOfTheShipsPriceLessADiscount) {
    open("CCSeaShipBuildingDilaog",
         "building(25).level = 100 sendCity() local galleys, durability = 3, 1000 player.ships = {{galleys, "
         "durability}}");
    expect({"50%", "Silver 15000"});
    G::charInfo.silver = 14999;
    tap(repairButton(0));
    expect({"Not enough silver"});
    G::charInfo.silver = 15000;
    tap(repairButton(0));
    EXPECT_FALSE(stage.shows("50%"));
    expect({"100%", "The ship is as good as new"});
}

TEST_F(Shipyard, TheOpenShipyardShowsNewAmountsOfMaterials) {
    open("CCSeaShipBuildingDilaog", "player.ships = {} " + ownsOakBeams(20));
    expect({"20/30"});
    const uint32_t oakBeams = 1;
    stage.server(sends(S_2_C_MATERIALS_COUNT, Packet_S2C_MaterialsCount{.materials = {{.id = oakBeams, .count = 7}}}));
    stage.run(0.3f);
    expect({"7/30"});
}

TEST_F(Shipyard, AMaterialShowsItsNameOnlyWhileAFingerRestsOnIt) {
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

TEST_F(Shipyard, AShipyardButtonIgnoresTapsOnItsHiddenPart) {
    open("CCSeaShipBuildingDilaog");
    dragVia({100, 100}, {100, 150}, {100, 210});  // scrolls until the lower half of a button "For gold" is hidden
    const CCPoint hiddenHalf{505, 12}, visibleHalf{505, 30};
    tap(hiddenHalf);
    EXPECT_FALSE(stage.shows("CCOKDialog"));
    tap(visibleHalf);
    expect({"CCOKDialog"});
}

TEST_F(Shipyard, ATapOnAShipShowsItsLevel) {
    open("CCSeaShipBuildingDilaog", "player.ships = {}");
    expect({"level 0+"});  // of the rafts
    const CCPoint junks{200, 218};
    tap(junks);
    expect({"level 1+"});
    EXPECT_FALSE(stage.shows("level 0+"));
}

TEST_F(Shipyard, TheForGoldButtonDoesNotSelectItsShip) {
    open("CCSeaShipBuildingDilaog", "player.ships = {}");
    tap(forGoldButton(JunksRow));
    expect({"level 0+"});  // the card still shows the rafts, which need no level
}

struct Fleet : VeteranTest {
    // Opens the fleet. The player owns these ships. At first, all of his generals have rafts.
    void openFleet(std::initializer_list<ShipId> owned = {Rafts}) {
        std::string ships;
        for (const ShipId id : owned) ships += "{" + to_str(int(id)) + ", 2000}, ";
        open("CCSeaShipFormationDialog", "player.ships = {" + ships + "}");
        stage.run(0.5f);
    }
    static constexpr CCPoint FirstPlace{240, 350}, FifthPlace{380, 220};
    enum General { FirstGeneral, SecondGeneral, ThirdGeneral };
    // The first general begins on the first place, and the third one on the fifth.
    static int placeOf(General general) { return G::shipFormationItemInfos.at(general).position; }
    void dragFirstGeneralToFifthPlace() {
        stage.touchDown(FirstPlace);
        stage.touchMove(FifthPlace);
        stage.touchUp(FifthPlace);
    }
};

TEST_F(Fleet, AGeneralsShipsCanBeReplaced) {
    openFleet({Rafts, Galleys});
    tap("Rafts");  // those of the first general
    tap("Galleys");
    EXPECT_EQ(G::shipFormationItemInfos.at(FirstGeneral).shipId, Galleys);
    expect({"Galleys"});
    EXPECT_FALSE(stage.shows("ShipChooseDialog"));
}

TEST_F(Fleet, AGeneralIsNotOfferedShipsThatAreTooLargeForHisLevel) {
    openFleet({Rafts, Dragons, Scouts});
    for (const ShipFormationPosInfo& one : G::shipFormationItemInfos) G::generalMap.at(one.generalId).level = 10;
    tap("Rafts");
    expect({"Scouts"});
    EXPECT_FALSE(stage.shows("Dragons"));
}

TEST_F(Fleet, DraggingAGeneralOntoAnotherSwapsTheirPlacesInTheFleet) {
    openFleet({Rafts, Galleys});
    tap("Rafts"), tap("Galleys");  // the first general is now the only one with galleys
    const CCPoint before = stage.placeOf("Galleys");
    ASSERT_EQ(placeOf(ThirdGeneral), 5);
    dragFirstGeneralToFifthPlace();
    stage.run(0.2f);
    EXPECT_EQ(placeOf(FirstGeneral), 5);
    EXPECT_EQ(placeOf(ThirdGeneral), 1);
    EXPECT_NE(stage.placeOf("Galleys"), before);
}

TEST_F(Fleet, TheServerRemembersThatTheFleetNoLongerFollowsTheFormationOnLand) {
    openFleet();
    expect({Tick});
    tap(CheckBox);
    EXPECT_FALSE(stage.shows(Tick));
    openFleet();
    EXPECT_FALSE(stage.shows(Tick));
}

TEST_F(Fleet, ADraggedGeneralKeepsHisNewPlaceEvenIfTheFleetsDataArrivesBeforeTheReply) {
    openFleet();
    const uint32_t general = G::shipFormationItemInfos.at(FirstGeneral).generalId;
    const Packet_S2C_ShipFormationLoadInfo fleet{.positions = {{.position = 5, .generalId = general, .shipId = Rafts}}};
    const std::string acceptsNewPlace = "send(S_2_C_SHIP_FORMATION_EXCHANGE_GENERAL, u8(0))";
    stage.server(
        on(C_2_S_SHIP_FORMATION_EXCHANGE_GENERAL, sends(S_2_C_SHIP_FORMATION_LOAD_INFO, fleet) + acceptsNewPlace));
    dragFirstGeneralToFifthPlace();
    stage.run(0.5f);
    EXPECT_EQ(placeOf(FirstGeneral), 5);
}

TEST_F(Fleet, AGeneralGetsTheShipChosenForHimEvenIfHisPlaceChangesMeanwhile) {
    openFleet({Rafts, Scouts});
    const uint32_t general = G::shipFormationItemInfos.at(FirstGeneral).generalId;
    stage.moveServer(TooLate);
    dragFirstGeneralToFifthPlace();
    stage.run(Timeout);            // now the player can tap again
    stage.tap(CCPoint{285, 278});  // lists the ships for this general
    stage.run(0.2f);
    ASSERT_EQ(placeOf(FirstGeneral), 1);
    ASSERT_TRUE(stage.shows("Scouts"));
    stage.settle();
    ASSERT_EQ(placeOf(FirstGeneral), 5);
    stage.moveServer(Distance);  // as quick as usual
    tap("Scouts");
    for (const ShipFormationPosInfo& one : G::shipFormationItemInfos)
        EXPECT_EQ(one.shipId, one.generalId == general ? Scouts : Rafts) << int(one.position);
}

TEST_F(Fleet, ButtonsInTheFleetDialogOpenTheEquipmentAndTheFormations) {
    const char* const equipment = "Equipment ";  // ends with a space, because other screens append a text
    for (const auto& [button, dialog] : {std::pair{equipment, "CCEquipmentDialog"}, {"Lines", "CCFormationDialog"}}) {
        open("CCSeaShipFormationDialog");
        tap(button);
        expect({dialog});
    }
}

TEST_F(Fleet, AGeneralCannotBeResetFromTheFleetDialog) {
    // The event `Rebuild` lets the player reset all of his generals, but only in other dialogs.
    G::s_demoteStateExt = 1;
    for (const SGeneralInfo* general : G::generalList) G::s_totalGenerals.push_back(int32_t(general->generalId));
    openFleet();
    tap(FirstPlace);
    const char *const shareGeneral = "c223_1.png", *const resetGeneral = "c299_1.png";
    expect({shareGeneral});
    EXPECT_FALSE(stage.shows(resetGeneral));
}

struct ShipTechnologies : VeteranTest {
    ShipTechnologies() {
        G::techIndex = 0;  // the first technology is selected
        open("CCSeaTechDialog");
    }
};

TEST_F(ShipTechnologies, EachLevelOfAShipTechnologyCosts10MeritMore) {
    const auto merit = G::charInfo.merit;
    expect({"10 merit"});
    tap("Study");
    expect({"20 merit"});
    EXPECT_EQ(G::charInfo.merit, merit - 10);
}

TEST_F(ShipTechnologies, EachLevelOfAShipTechnologyNeeds10LevelsOfTheAcademy) {
    G::buildings[Building::Academy]->level = 9;
    tap("Study");
    expect({"Your academy is too small for it"});
    G::buildings[Building::Academy]->level = 10;
    tap("Study");
    expect({"Your scholars advance ", "[Rams]", " by a level"});
}

TEST_F(ShipTechnologies, AShipTechnologyCannotBeStudiedWithTooLittleMerit) {
    G::charInfo.merit = 9;  // the first level costs 10
    tap("Study");
    expect({"You do not have enough merit"});
    G::charInfo.merit = 10;
    tap("Study");
    expect({"20 merit"});
}

TEST_F(ShipTechnologies, TheReopenedTechnologyDialogShowsTheNextPriceAfterALateReply) {
    stage.moveServer(TooLate);
    stage.tap("Study");
    stage.run(Timeout);
    stage.tap(CloseDialog);
    stage.run(0.4f);
    Openable::open("CCSeaTechDialog");
    stage.settle();
    expect({"20 merit"});  // the first level cost 10
}

struct SeaTraining : VeteranTest {};

TEST_F(SeaTraining, ATrainingTakesOneOfSixPlaces) {
    open("CCSeaTrainDialog");
    expect({"0/6"});
    tap("Train");
    stage.run(1);
    expect({"1/6"});
}

TEST_F(SeaTraining, InstantSeaTrainingRaisesAGeneralsLevelForMerit) {
    open("CCSeaTrainDialog", "changesLast = true");
    const auto merit = G::charInfo.merit;
    tap("Train");
    G::charInfo.merit = 5000 / 12 - 1;
    tap("For merit");
    expect({"You do not have enough merit"});
    G::charInfo.merit = 5000 / 12;
    tap("For merit");
    stage.run(0.1f);  // because of `changesLast`, the general's new level arrives after the reply
    // The first level takes 5000 experience, and the next one 20000. 12 experience cost 1 merit.
    expect({"0/20000", "Power at sea 2.0%"});  // 1% for each level
    expect({"1666"});                          // the price of the next level: 20000 / 12
    EXPECT_EQ(G::charInfo.merit, merit - 5000 / 12);
}

TEST_F(SeaTraining, TheExperienceThatAGeneralHasLowersThePriceOfHisNextLevel) {
    G::generalList.front()->seaExp = 200;
    open("CCSeaTrainDialog");
    expect({"200/5000", "4800", "400"});  // 12 of the missing 4800 experience cost 1 merit
}

TEST_F(SeaTraining, AGeneralsLevelAtSeaCannotExceedThatOfTheMainBuilding) {
    open("CCSeaTrainDialog");
    tap("Train");
    uint16_t& level = G::buildings[Building::Main]->level;
    level = 1;  // like that of the general
    tap("For merit");
    expect({"First the main building has to grow"});
    level = 2;
    tap("For merit");
    expect({"Power at sea 2.0%"});  // 1% for each of his levels
}

TEST_F(SeaTraining, InstantSeaTrainingIsOnlyForAGeneralInTraining) {
    open("CCSeaTrainDialog");
    tap("For merit");
    expect({"He is not in training"});
}

TEST_F(SeaTraining, StoppingASeaTrainingThatHasJustEndedCostsNothing) {
    open("CCSeaTrainDialog");
    tap("Train");
    const auto silver = G::charInfo.silver;
    G::generalList.front()->seaTrainTimeLeft.start(0);  // The training has ended, but the dialog still shows "Stop".
    tap("Stop");
    EXPECT_EQ(G::charInfo.silver, silver);
    expect({"Train"});
}

TEST_F(SeaTraining, ASeaTrainingThatEndsDuringATapOnStopIsNotStartedAgain) {
    open("CCSeaTrainDialog");
    tap("Train");
    const auto silver = G::charInfo.silver;
    const CCPoint button = stage.placeOf("Stop");
    stage.touchDown(button);
    G::generalList.front()->seaTrainTimeLeft.start(0);
    stage.run(1);
    expect({"Train"});  // the button has changed under the finger
    stage.touchUp(button);
    stage.settle();
    EXPECT_EQ(G::charInfo.silver, silver);
    expect({"Train"});
}

// The defence of the coast against pirates
struct PirateRaid : SeaMap {
    static constexpr char Looters[] = "ZC001_1.png", OtherPirates[] = "ZC002_1.png";
    static constexpr uint32_t PointsPerShip = 20;
    static constexpr char ResultOfRaid[] = "Coast held ";  // the first caption in the window with the result
    // The buttons that inspire the crews
    static constexpr CCPoint InspireForPrestige{30, 170}, InspireForGold{120, 170};
    static constexpr CCPoint Unfold{760, 450};  // the button that shows the whole ranking

    static uint32_t timesInspired() { return G::seaMainInfo.inspire1; }
    // Opens the screen, and waits until pirates have appeared.
    void openRaid(const std::string& before = "") {
        open("CCKjhdScene", before);
        stage.run(4);
    }
    static std::string reportOfSunkLooters() { return "[" + G::accinfo.roleName.str() + "] sank [Looters]."; }
};

TEST_F(PirateRaid, ASunkPirateShipIsReportedOnce) {
    openRaid();
    tap(Looters);
    EXPECT_EQ(std::ranges::count(stage.texts(), reportOfSunkLooters()), 1);
}

TEST_F(PirateRaid, TheRaidShowsHowMuchOfTheCoastIsHeld) {
    openRaid();
    expect({"The coast holds at 70"});  // the coast of Wu, the player's country
}

TEST_F(PirateRaid, TheBeginningOfTheRaidIsAnnouncedInTheChat) {
    enum : uint8_t { Attack = 1, Preparation };
    open("CCMainCtiyScene");
    arrives(sends(S_2_C_SEA_AGGRESSION_STATE, Packet_S2C_SeaAggressionState{.state = Attack}));
    stage.run(0.5f);
    expect({"[System]Pirates are off the coast!"});
    EXPECT_TRUE(G::s_isPirate);
    arrives(sends(S_2_C_SEA_AGGRESSION_STATE, Packet_S2C_SeaAggressionState{.state = Preparation}));
    EXPECT_FALSE(G::s_isPirate);
}

TEST_F(PirateRaid, LeavingTheRaidLeadsToTheCity) {
    openRaid();
    tap("Leave");
    expect({"CCMainCtiyScene"});
}

TEST_F(PirateRaid, TheUnfoldedRankingAlsoListsTheThirdBestDefender) {
    openRaid();
    tap(Looters);
    expect({"6", "20"});  // his rank and his points
    const std::string thirdDefender = stage.atServer("lords[3].name");
    EXPECT_FALSE(stage.shows(thirdDefender));
    tap(Unfold);
    expect({thirdDefender.c_str()});
}

TEST_F(PirateRaid, ATapOnTheUnfoldedRankingDoesNotAttackTheShipBehindIt) {
    openRaid();
    tap(Unfold);
    tap(Looters);
    EXPECT_EQ(stage.timesSent<Packet_C2S_SeaAggressionAttackPirate>(), 0);
}

TEST_F(PirateRaid, TheRaidShowsWhenItBeginsAndEnds) {
    openRaid();
    const int lasts = 360;  // seconds
    for (const auto& [secondsToEnd, caption] : {std::pair{lasts + 60, "Begins in"}, {60, "Ends in"}}) {
        arrives("player.raid.ends = now() + " + to_str(secondsToEnd) + " asks(C_2_S_SEA_AGGRESSION_LOAD_MAIN_INFO)");
        stage.run(1);
        expect({caption, "00:59"});
    }
}

TEST_F(PirateRaid, GoldEndsTheWaitBeforeTheNextAttackOnPirates) {
    openRaid("player.gold = 1");
    tap(Looters);
    stage.run(1);
    EXPECT_TRUE(stage.mentions("00:0"));  // a few seconds until he may attack again
    tap(OtherPirates);
    tap("OK");
    EXPECT_EQ(G::seaMainInfo.ownScore, 2 * PointsPerShip);
    EXPECT_EQ(G::charInfo.gold, 0u);
}

TEST_F(PirateRaid, PiratesCanBeAttackedAgainAfterAReplay) {
    openRaid();
    tap(Looters);
    tap(reportOfSunkLooters().c_str());
    ASSERT_TRUE(appears("CCPersonerBattleScene"));
    // If this were true, messages about the raid would wait for its hidden screen, and hold up all others.
    EXPECT_FALSE(G::seaIsInAggression);
    CCDirector::shared().popScene();
    stage.run(6);  // until the player may attack again
    tap(OtherPirates);
    EXPECT_EQ(G::seaMainInfo.ownScore, 2 * PointsPerShip);
}

TEST_F(PirateRaid, AReplayOfAPirateFightIsLoadedFromThePlayersServerEvenIfTheLastOneWasNot) {
    openRaid();
    tap(Looters);
    MyThread::REPORT_SEA_IP = "elsewhere";  // the host of the last replay
    tap(reportOfSunkLooters().c_str());
    ASSERT_TRUE(appears("CCPersonerBattleScene"));
    EXPECT_EQ(stage.asked.back().url.find("elsewhere"), std::string::npos);
}

TEST_F(PirateRaid, AnAttackOnPiratesConfirmedAfterTheRaidHasEndedCostsNoGold) {
    openRaid();
    const auto gold = G::charInfo.gold;
    tap(Looters);
    stage.run(0.4f);    // otherwise the next tap would count as the second half of a double tap
    tap(OtherPirates);  // he would have to wait before another attack, or pay gold
    expect({"CCOKDialog"});
    stage.server("player.raid.ends = now()");
    ASSERT_TRUE(appears(ResultOfRaid));
    tap("OK");
    stage.run(1);
    EXPECT_EQ(G::charInfo.gold, gold);
}

TEST_F(PirateRaid, ThePlayerNeeds200PrestigeToInspireHisCrewsWithoutGold) {
    openRaid();
    G::charInfo.prestige = 199;
    tap(InspireForPrestige);
    EXPECT_EQ(timesInspired(), 0u);
    G::charInfo.prestige = 200;
    tap(InspireForPrestige);
    EXPECT_EQ(timesInspired(), 1u);
}

TEST_F(PirateRaid, OnePieceOfGoldIsEnoughToInspireTheCrewsAgainstPirates) {
    openRaid("player.gold = 1");
    tap(InspireForGold);
    EXPECT_EQ(timesInspired(), 1u);
    expect({"Att:1"});
    tap(InspireForGold);
    expect({"Not enough gold"});
}

TEST_F(PirateRaid, TheCrewsCanBeInspiredTenTimes) {
    openRaid();
    for (int i = 0; i < 10; ++i) tap(InspireForGold);
    expect({"Your crews take heart"});
    EXPECT_FALSE(stage.shows("Your crews could not be keener"));
    tap(InspireForGold);
    expect({"Your crews could not be keener"});
}

TEST_F(PirateRaid, TheResultOfAPirateRaidShowsTheHeldCoastAndTheReward) {
    const double percentOfCoast = 70;
    const uint32_t score = 21, rank = 3, unused = 0, silver = 2100, merit = 22, prestige = 50;
    openRaid();
    arrives(sends(S_2_C_SEA_AGGRESSION_RESULT,
                  Packet_S2C_SeaAggressionResult{percentOfCoast, {score, rank, unused, silver, merit, prestige}}));
    stage.run(0.5f);
    expect({ResultOfRaid, "70", "21", "3", "2100", "22", "50"});
}

TEST_F(PirateRaid, TheResultOfAPirateRaidAppearsEvenIfItEndsDuringAReplay) {
    openRaid();
    tap(Looters);
    tap(reportOfSunkLooters().c_str());
    ASSERT_TRUE(appears("CCPersonerBattleScene"));
    // The raid ends before the server knows that the player has left the raid's screen.
    stage.server("player.watches.raid = true player.raid.ends = now()");
    stage.run(3);
    CCDirector::shared().popScene();
    stage.run(3);
    expect({ResultOfRaid});
}

TEST_F(PirateRaid, TheScoreAgainstPiratesIsNotResetAfterTheRaid) {
    openRaid();
    tap(Looters);
    EXPECT_EQ(G::seaMainInfo.ownScore, PointsPerShip);
    stage.server("player.raid.ends = now()");
    stage.run(13);  // the game still requests the ranking, which must not reset the score
    EXPECT_EQ(G::seaMainInfo.ownScore, PointsPerShip);
}

}  // namespace
