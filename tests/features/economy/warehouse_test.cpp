// Tests the warehouse of items, and the merchants who bring new ones.

#include "state/warehouse.h"

#include "features/economy/AppointPanels.h"
#include "net/messages/character.h"
#include "net/messages/equipment_draw.h"
#include "state/GlobelValue.h"
#include "state/items.h"
#include "state/PlayerQueries.h"
#include "support/PlayerTest.h"

namespace {

using namespace Protocol;
namespace G = GlobelValue;

struct ItemWarehouse : VeteranTest {
    // Opens the warehouse with only those items that the script creates.
    void openWith(const std::string& items) {
        G::storageIndex = 0;
        G::isLoadItems = false;
        open("CCStorageDialog", "player.items = {} " + items + " sendCharacter()");
        stage.run(0.2f);
    }
};

TEST_F(ItemWarehouse, ThePlayerCanPayGoldToUnlockTheNextSlotWithoutWaiting) {
    openWith("");
    const uint32_t gold = std::exchange(G::charInfo.gold, 49);
    expect({"0/60", "50 gold"});
    tap("Enlarge");
    tap("OK");
    expect({"You do not have enough gold"});
    G::charInfo.gold = gold;
    tap("Enlarge");
    tap("OK");
    expect({"0 gold", "The place can be unlocked"});
    EXPECT_EQ(G::charInfo.gold, gold - 50);
    tap("Enlarge");
    tap("OK");
    expect({"0/61", "50 gold"});
    EXPECT_EQ(G::s_loadWarehouseCellInfo.cellId, 11u);

    G::s_loadWarehouseCellInfo.cellId = 0;  // without a countdown, the next slot is added as soon as it is paid
    G::charInfo.gold = 49;
    tap("Enlarge");
    tap("OK");
    expect({"You do not have enough gold"});
    G::charInfo.gold = gold - 50;
    tap("Enlarge");
    tap("OK");
    expect({"0/62", "The warehouse has grown"});
    EXPECT_EQ(G::charInfo.gold, gold - 100);
}

TEST_F(ItemWarehouse, AReopenedWarehouseShowsASlotThatWasJustUnlocked) {
    const char* const emptySlot = "UI/a/a634.png";
    openWith("newItem(1) player.storage = { size = 1, cell = 1, since = 0 }");
    G::s_loadWarehouseCellInfo = {.cellId = 1, .elapsed = 300, .price = 5, .arrived = {Arrived::now()}};
    stage.run(1.1f);
    EXPECT_FALSE(stage.shows(emptySlot));
    tap("Enlarge");
    stage.moveServer(1);
    stage.tap("OK");
    stage.run(0.4f);
    stage.tap(CloseDialog);
    stage.run(0.1f);
    open("CCStorageDialog");
    stage.run(0.3f);
    expect({"1/2", emptySlot});
}

TEST_F(ItemWarehouse, OpeningAGiftNeedsThreeFreeSlots) {
    openWith("newItem(29) player.storage.size, changesLast = 3, true");  // the gift itself fills one of the slots
    tap("Open");
    expect({"There is no room in the warehouse"});
    G::charInfo.storageSize = 4;
    const uint32_t silver = G::charInfo.silver;
    tap("Open");
    expect({"Opens from level 20"});
    const CCPoint firstGift{175, 295};
    stage.touchDown(firstGift);
    stage.run(0.1f);
    const auto showsTip = [&] {
        return std::ranges::any_of(stage.texts(), [](const std::string& text) { return text.ends_with("*8000"); });
    };
    EXPECT_TRUE(showsTip());
    stage.touchUp(firstGift);
    EXPECT_FALSE(showsTip());
    tap("Unpack");
    EXPECT_EQ(G::charInfo.silver, silver + 8000);
    expect({"Cloud boots"});
}

TEST_F(ItemWarehouse, TheTakeInAllButtonStopsWhenTheWarehouseIsFull) {
    openWith("newItem(1) for i = 1, 3 do newItem(1, { ready = now() + 600 }) end player.storage.size = 3");
    tap("Take in all");
    stage.run(0.5f);
    expect({"3/3", "There is no room in the warehouse"});

    G::charInfo.storageSize = 9;
    tap("Take in all");
    expect({"It could not be taken in"});
    stage.sent.clear();
    stage.run(0.5f);
    EXPECT_FALSE(stage.hasSent<Packet_C2S_DrawEquipment>());
}

TEST_F(ItemWarehouse, APieceOfEquipmentCanBeSoldOnlyAtLevel1) {
    openWith("newItem(8, { level = 2 }) player.silver = 0");
    tap("Sell");
    tap("OK");
    expect({"Take it down to level 1 first"});
    tap("To level 1");
    tap("OK");
    const uint32_t silver = G::charInfo.silver;
    tap("Sell");
    tap("OK");
    EXPECT_EQ(G::charInfo.silver, silver + 1600);
    expect({"0/60"});
}

TEST_F(ItemWarehouse, LockedEquipmentCannotBeSold) {
    openWith("newItem(8, { level = 3, lock = -1 })");
    for (const char* button : {"Sell", "To level 1"}) {
        tap(button);
        expect({"The piece is locked"});
        EXPECT_FALSE(stage.shows("CCOKDialog"));
        stage.run(3);
    }
}

TEST_F(ItemWarehouse, EquipmentCannotBeSoldIfThereIsNoRoomForTheSilver) {
    for (const auto& [room, isSold] : {std::pair{1599, false}, {1600, true}}) {
        openWith("newItem(8)");
        G::charInfo.silver += uint32_t(silverRoom() - room);
        stage.sent.clear();
        tap("Sell");
        tap("OK");
        EXPECT_EQ(stage.hasSent<Packet_C2S_SaleEquipmentFromWareHouse>(), isSold) << room;
    }
}

TEST_F(ItemWarehouse, UnlockingASlotAtOnceCostsLessTheLongerThePlayerHasWaited) {
    openWith("");
    const struct {
        // `elapsed` is in seconds. Opening the fifth place takes 1500 seconds, and each place from the 28th on takes
        // 43200.
        uint32_t cell, elapsed;
        const char* price;
    } cases[] = {{5, 7, "100 gold"},  {5, 757, "50 gold"},    {5, 1490, "1 gold"},
                 {5, 1600, "0 gold"}, {28, 21700, "50 gold"}, {50, 43000, "1 gold"}};
    for (const auto& [cell, elapsed, price] : cases) {
        auto& next = G::s_loadWarehouseCellInfo;
        next = {};
        next.cellId = cell;
        next.elapsed = elapsed;
        next.price = 100;
        next.arrived = {Arrived::now()};
        stage.run(1.1f);
        expect({price});
    }
}

struct Merchants : VeteranTest {};

TEST_F(Merchants, AnItemCannotBeSoldWithoutRoomForTheSilver) {
    open("CCAppointDialog", "player.silver = 500 sendStocks()");
    G::charInfo.silver = 0;
    tap("Appoint");
    expect({"You do not have enough silver"});
    G::charInfo.silver = 500;
    tap("Appoint");
    expect({"Bronze sword"});
    const auto room = uint32_t(silverRoom());
    G::charInfo.silver += room;
    tap("Sell");
    expect({"There is no room for the silver"});
    G::charInfo.silver -= room;
    tap("Sell");
    EXPECT_EQ(G::charInfo.silver, 600u);
}

TEST_F(Merchants, ItemsOfTheChosenQualityAreSoldAtOnce) {
    open("CCAppointDialog", "player.silver = 600 sendStocks()");
    // Turns the automatic sale of an item's quality on or off.
    const auto chooseRow = [&](float y) {
        tap("Selling");
        stage.tap({330, y});
        tap("OK");
    };
    chooseRow(310);
    tap("Appoint");
    stage.run(0.1f);
    EXPECT_EQ(G::charInfo.silver, 700u);

    stage.server(on(C_2_S_APPOINT_ITEM, sends(S_2_C_APPOINT_ITEM, Packet_S2C_AppointItem_Result{})));  // brings nothing
    stage.sent.clear();
    tap("Appoint");
    EXPECT_FALSE(stage.hasSent<Packet_C2S_SaleEquipmentFromWareHouse>());
    chooseRow(360);
}

TEST_F(Merchants, ThirtyCollectedItemsBringOneReward) {
    Appointing::shared().collected[5] = 30;
    open("CCAppointDialog");
    const CCPoint sixthItem{448, 373};
    constexpr int craneCloak = 122;
    tap(sixthItem);
    tap(sixthItem);
    EXPECT_EQ(stage.lastSent<Packet_C2S_StoreReward>().number, 6u);
    EXPECT_EQ(G::getStorageItemsNumById(craneCloak), 1);
    expect({"Collect thirty of them first"});
}

}  // namespace
