// Tests the warehouse of items, and the merchants who bring new ones.

#include "state/warehouse.h"

#include <algorithm>

#include "config/lookups/entries.h"
#include "features/economy/AppointPanels.h"
#include "net/messages/character.h"
#include "net/messages/city.h"
#include "net/messages/equipment_draw.h"
#include "state/GlobelValue.h"
#include "state/items.h"
#include "state/PlayerQueries.h"
#include "support/PlayerTest.h"

namespace {

using namespace Protocol;
namespace G = GlobelValue;

struct ItemWarehouse : VeteranTest {
    // Scripts for `openWith`
    static inline const std::string Sword = "newItem(1) ";
    // Holds 8000 silver and the "Cloud boots". The player can unpack it from level 20 on.
    static inline const std::string Gift = "newItem(29) ";
    static inline const std::string WaitingSword = "newItem(1, { ready = now() + 600 }) ";  // outside the warehouse
    static constexpr int BootsPrice = 1600;  // the silver for item 8, the boots

    // Opens the warehouse with only those items that the script creates. It has 60 slots. The next one opens after a
    // countdown.
    void openWith(const std::string& items) {
        G::storageIndex = 0;     // selects the first item
        G::isLoadItems = false;  // the game loads the items again
        open("CCStorageDialog", "player.items = {} " + items + " sendCharacter()");
        stage.run(0.2f);
    }
};

TEST_F(ItemWarehouse, ThePlayerCanPayGoldToUnlockTheNextSlotWithoutWaiting) {
    openWith("");
    const uint32_t gold = G::charInfo.gold;
    expect({"0/60", "50 gold"});
    G::charInfo.gold = 50;
    tap("Enlarge");
    tap("OK");  // pays to end the countdown
    expect({"0 gold", "The place can be unlocked"});
    EXPECT_EQ(G::charInfo.gold, gold - 50);
    tap("Enlarge");
    tap("OK");                    // unlocks the slot
    expect({"0/61", "50 gold"});  // the next slot has a countdown again
}

TEST_F(ItemWarehouse, ASlotWithoutACountdownIsAddedAsSoonAsItIsPaid) {
    openWith("");
    const uint32_t gold = G::charInfo.gold, price = 50;
    G::s_loadWarehouseCellInfo.cellId = 0;  // no slot has a countdown
    G::charInfo.gold = price;
    tap("Enlarge");
    tap("OK");
    expect({"0/61", "The warehouse has grown"});
    EXPECT_EQ(G::charInfo.gold, gold - price);
}

TEST_F(ItemWarehouse, ASlotCannotBePaidWithoutEnoughGold) {
    openWith("");
    G::charInfo.gold = 49;                                    // it costs 50
    const uint32_t withCountdown = 10, withoutCountdown = 0;  // the slot that opens next, or 0 if none has a countdown
    for (const uint32_t cell : {withCountdown, withoutCountdown}) {
        G::s_loadWarehouseCellInfo.cellId = cell;
        tap("Enlarge");
        tap("OK");
        expect({"You do not have enough gold"});
        stage.run(3);  // until the message has disappeared
    }
}

TEST_F(ItemWarehouse, ATapOnTheLockedSlotOffersToUnlockIt) {
    const char* const lockedSlot = "c307_1.png";
    openWith("player.storage.size = 1");  // otherwise the player would have to scroll to the locked slot
    tap(lockedSlot);
    tap("OK");
    EXPECT_TRUE(stage.hasSent<Packet_C2S_Accelerate_Warehouse_Cell>());
}

TEST_F(ItemWarehouse, AReopenedWarehouseShowsASlotThatWasJustUnlocked) {
    const char* const emptySlot = "UI/a/a634.png";
    // The only slot is full. The countdown for the second one took five minutes, and has ended. The game must be told,
    // too, because the server sends the countdown only at the login.
    openWith(Sword + "player.storage = { size = 1, cell = 1, since = now() - 5 * 60 }");
    G::s_loadWarehouseCellInfo = {.cellId = 1, .elapsed = 5 * 60, .arrived = {Arrived::now()}};
    stage.run(1.1f);  // the dialog checks the countdown each second
    EXPECT_FALSE(stage.shows(emptySlot));
    tap("Enlarge");
    stage.moveServer(1);
    stage.tap("OK");
    stage.run(0.4f);
    stage.tap(CloseDialog);
    stage.run(0.1f);
    open("CCStorageDialog");  // the reply arrives meanwhile
    expect({"1/2", emptySlot});
}

TEST_F(ItemWarehouse, OpeningAGiftNeedsThreeFreeSlots) {
    openWith(Gift + "player.storage.size = 3");  // the gift itself fills one of the slots
    tap("Open");
    expect({"There is no room in the warehouse"});
    G::charInfo.storageSize = 4;
    tap("Open");
    expect({"Unpack"});
}

TEST_F(ItemWarehouse, AnOpenGiftShowsFromWhichLevelItCanBeUnpacked) {
    openWith(Gift);
    tap("Open");
    expect({"Opens from level 20"});
}

TEST_F(ItemWarehouse, AnOpenGiftCanBeClosedWithoutUnpackingIt) {
    openWith(Gift);
    tap("Open");
    tap(ClosePanel);
    EXPECT_FALSE(stage.shows("Unpack"));
    expect({"Open"});  // the gift is still there
}

TEST_F(ItemWarehouse, AnOpenGiftShowsTheAmountOfTheSilverUnderAFinger) {
    openWith(Gift);
    tap("Open");
    const CCPoint silver{175, 295};
    stage.touchDown(silver);
    EXPECT_TRUE(stage.mentions("*8000"));
    stage.touchUp(silver);
    EXPECT_FALSE(stage.mentions("*8000"));
}

TEST_F(ItemWarehouse, UnpackingAGiftPutsItsContentsIntoTheWarehouse) {
    openWith(Gift + "player.storage.size = 4 changesLast = true");  // a gift needs three free slots
    const uint32_t silver = G::charInfo.silver;
    G::buildings[0]->level = 20;  // the lowest level for this gift
    tap("Open");
    tap("Unpack");
    EXPECT_EQ(G::charInfo.silver, silver + 8000);
    expect({"Cloud boots"});
    EXPECT_FALSE(stage.shows("Unpack"));
}

TEST_F(ItemWarehouse, AChestIsUsedWithoutOpeningItFirst) {
    const std::string silverPurse = "newItem(15) ";
    openWith(silverPurse);
    const uint32_t silver = G::charInfo.silver;
    tap("Use");
    EXPECT_EQ(G::charInfo.silver, silver + 5000);
    expect({"0/60"});  // the purse is gone
}

// When a chest is used up, the grid selects the next item.
TEST_F(ItemWarehouse, QuickTapsOpenOnlyEqualChests) {
    const std::string silverPurse = "newItem(15) ", grainChest = "newItem(14) ";
    openWith(silverPurse + silverPurse + silverPurse + grainChest);
    for (int i = 0; i < 4; ++i) {
        stage.tap("Use");
        stage.run(0.3f);
    }
    expect({"1/60"});
}

TEST_F(ItemWarehouse, ADemotionOrderOpensTheDialogThatDemotesAGeneral) {
    const std::string demotionOrder = "newItem(240) ";
    openWith(demotionOrder);
    tap("Use");
    expect({"CCGeneralDemoteDialog"});
    EXPECT_FALSE(stage.shows("CCStorageDialog"));
}

TEST_F(ItemWarehouse, AWaitingItemCanBeTakenInIfOneSlotIsFree) {
    openWith(WaitingSword + "player.storage.size = 1");
    expect({"0/1"});
    tap("Take in");
    expect({"1/1", "It is in the warehouse now"});
    EXPECT_FALSE(stage.shows("Take in"));
}

TEST_F(ItemWarehouse, TheTakeInAllButtonStopsWhenTheWarehouseIsFull) {
    openWith(Sword + WaitingSword + WaitingSword + WaitingSword + "player.storage.size = 3");
    tap("Take in all");
    expect({"3/3", "There is no room in the warehouse"});
}

TEST_F(ItemWarehouse, TheTakeInAllButtonStopsWhenTheServerRefusesAnItem) {
    openWith(Sword + WaitingSword + WaitingSword);
    stage.server("player.storage.size = 1");  // for the server, the warehouse is full
    tap("Take in all");
    expect({"It could not be taken in"});
    stage.run(0.5f);  // time enough to request the next item
    EXPECT_EQ(stage.timesSent<Packet_C2S_DrawEquipment>(), 1);
}

TEST_F(ItemWarehouse, APieceOfEquipmentCanBeSoldOnlyAtLevel1) {
    openWith("newItem(8, { level = 2 })");  // boots
    tap("Sell");
    tap("OK");
    expect({"Take it down to level 1 first"});
    tap("To level 1");
    tap("OK");
    expect({" worked", "1 lv"});
    const uint32_t silver = G::charInfo.silver;
    tap("Sell");
    expect({"Do you want to sell "});
    tap("OK");
    EXPECT_EQ(G::charInfo.silver, silver + BootsPrice);
    expect({"0/60", " has been sold"});  // the warehouse is empty
}

TEST_F(ItemWarehouse, TheQuestionBeforeASaleNamesTheJadeForEquipmentFromLevel120On) {
    const CCXMLData boots = CCDataTools::getItemInfo(8);
    for (const auto& [level, jade] :
         {std::pair{"120", "10"}, {"130", "20"}, {"140", "30"}, {"150", "50"}, {"160", "70"}, {"200", "70"}}) {
        boots.overwrite("needLevel", level);
        openWith("newItem(8)");
        tap("Sell");
        expect({(std::string("Jade that it gives back: ") + jade).c_str()});
        tap("Cancel");
        tap(CloseDialog);
    }
    boots.restore("needLevel");
}

TEST_F(ItemWarehouse, LockedEquipmentCannotBeSold) {
    openWith("newItem(8, { level = 3, lock = -1 })");  // -1 locks it until the player unlocks it
    for (const char* button : {"Sell", "To level 1"}) {
        tap(button);
        expect({"The piece is locked"});
        EXPECT_FALSE(stage.shows("CCOKDialog"));  // the game doesn't ask whether he is sure
        stage.run(3);                             // until the message has disappeared
    }
}

TEST_F(ItemWarehouse, EquipmentCannotBeSoldIfThereIsNoRoomForTheSilver) {
    for (const auto& [room, isSold] : {std::pair{BootsPrice - 1, false}, {BootsPrice, true}}) {
        openWith("newItem(8)");  // boots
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
        uint32_t cell, elapsed;  // `elapsed` is in seconds
        const char* price;       // 100 gold * time left / whole time, rounded up
    } cases[] = {
        // The fifth slot opens after 1500 seconds.
        {5, 7, "100 gold"},
        {5, 757, "50 gold"},
        {5, 1490, "1 gold"},
        {5, 1600, "0 gold"},
        // From the 28th slot on, each opens after 43200 seconds.
        {28, 21700, "50 gold"},
        {50, 43000, "1 gold"},
    };
    for (const auto& [cell, elapsed, price] : cases) {
        G::s_loadWarehouseCellInfo = {.cellId = cell, .elapsed = elapsed, .price = 100, .arrived = {Arrived::now()}};
        stage.run(1.1f);  // the dialog updates the price each second
        expect({price});
    }
}

// A merchant costs 500 silver, but the sample server sends the first three for free. The first brings a sword of
// quality 1.
struct Merchants : VeteranTest {
    static constexpr uint32_t SwordPrice = 100;  // the silver that the player gets for it

    Merchants() {
        G::charInfo.vipLevel = 3;  // needed for the button "Selling"
    }
    // From now on, the game sells such items as soon as a merchant has brought them.
    void sellUpToQuality2() {
        tap("Selling");
        tap({330, 310});  // the option "Up to quality 2"
        tap("OK");
    }
};

TEST_F(Merchants, AMerchantNeeds500Silver) {
    open("CCAppointDialog");
    G::charInfo.silver = 499;
    tap("Appoint");
    expect({"You do not have enough silver"});
    G::charInfo.silver = 500;
    tap("Appoint");
    expect({"Bronze sword", "For", "100"});  // the merchant brings it, and the player can sell it for 100 silver
}

TEST_F(Merchants, AHiredMerchantIsChosenForTheNextAppointment) {
    open("CCAppointDialog");
    expect({"<Pedlar>", "500"});
    G::charInfo.gold = 19;
    tap("Hire"), tap("OK");  // the lower one of two such buttons
    expect({"You do not have enough gold"});
    tap("OK");
    G::charInfo.gold = 20;
    tap("Hire"), tap("OK");
    expect({"<Horse dealer>", "5000"});                       // his name and his price in silver
    EXPECT_EQ(std::ranges::count(stage.texts(), "Hire"), 1);  // only in the upper row: the lower one is complete
}

TEST_F(Merchants, AnItemCannotBeSoldWithoutRoomForTheSilver) {
    open("CCAppointDialog");
    tap("Appoint");  // the merchant brings a sword
    const uint32_t silver = G::charInfo.silver;
    G::charInfo.silver += uint32_t(silverRoom()) - SwordPrice + 1;
    tap("Sell");
    expect({"There is no room for the silver"});
    G::charInfo.silver = silver;
    tap("Sell");
    EXPECT_EQ(G::charInfo.silver, silver + SwordPrice);
    expect({" has been sold"});
    EXPECT_FALSE(stage.shows("Sell"));
}

TEST_F(Merchants, ItemsOfTheChosenQualityAreSoldAtOnce) {
    open("CCAppointDialog");
    sellUpToQuality2();
    const uint32_t silver = G::charInfo.silver;
    tap("Appoint");  // the merchant brings a sword of quality 1
    EXPECT_EQ(G::charInfo.silver, silver + SwordPrice);
}

TEST_F(Merchants, NothingIsSoldIfTheMerchantBringsNothing) {
    const Packet_S2C_AppointItem_Result nothing;
    open("CCAppointDialog", on(C_2_S_APPOINT_ITEM, sends(S_2_C_APPOINT_ITEM, nothing)));
    sellUpToQuality2();
    tap("Appoint");
    EXPECT_FALSE(stage.hasSent<Packet_C2S_SaleEquipmentFromWareHouse>());
}

TEST_F(Merchants, ThirtyCollectedItemsBringOneReward) {
    Appointing::shared().collected[5] = 30;  // of the sixth item
    open("CCAppointDialog");
    const CCPoint sixthItem{448, 373};
    constexpr int craneCloak = 122;  // the reward for thirty of them
    expect({"30/30"});
    tap(sixthItem);
    EXPECT_FALSE(stage.shows("30/30"));
    EXPECT_EQ(G::getStorageItemsNumById(craneCloak), 1);
    tap(sixthItem);
    expect({"Collect thirty of them first"});
    EXPECT_EQ(G::getStorageItemsNumById(craneCloak), 1);
}

}  // namespace
