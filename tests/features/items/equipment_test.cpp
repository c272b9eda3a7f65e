// Tests the grids of items, and the dialog in which generals put on equipment.
#include "net/messages/equipment.h"

#include <algorithm>

#include "config/lookups/entries.h"
#include "engine/Clock.h"
#include "engine/Screen.h"
#include "features/economy/ItemScroll1.h"
#include "features/items/CCEquipmentDialog.h"
#include "features/items/CCExchangeEp.h"
#include "features/items/IntensifyItemScroll.h"
#include "features/items/ItemInfoPanel.h"
#include "net/messages/character.h"
#include "net/messages/generals.h"
#include "net/messages/login.h"
#include "net/Until.h"
#include "SampleItems.h"
#include "state/fightForce.h"
#include "state/GlobelValue.h"
#include "state/items.h"
#include "state/ItemStore.h"
#include "support/lose.h"
#include "support/PlayerTest.h"

namespace {

namespace G = GlobelValue;

struct ItemGrids : PlayerTest {
    // The grids belong to the scene, so nothing scales them.
    ItemGrids() : PlayerTest("newcomer", {800, 480}) {
        stage.run(0.1f);  // waits for the items
    }

    template <class Grid>
    Grid* put(CCPoint at, int selectedIndex) {
        auto* grid = addToScene(make<Grid>(at, selectedIndex));
        grid->setPosition(at);
        return grid;
    }
    static int placeOf(const std::vector<ItemData*>& items, int itemId) {
        return int(std::ranges::find(items, itemId, &ItemData::itemId) - items.begin());
    }
    // Returns the position of the cell with this index in the grid of the storage.
    static CCPoint storageCell(int index) { return {57 + 85 * float(index % 6), 369 - 90 * float(index / 6)}; }
};

// The grid of the storage, with a card that shows the selected item
struct StorageGrid : ItemGrids {
    static constexpr int BeyondTheEnd = 1000;  // selects the last cell
    static constexpr const char* ClosedCell = "c307_1.png";
    ItemScroll1* grid = put<ItemScroll1>({12, 60}, BeyondTheEnd);
    ItemInfoPanel* card = addToScene(make<ItemInfoPanel>());

    // The storage has two free cells. A closed one follows them, which the player can buy.
    StorageGrid() {
        grid->setItemInfoPanel(card);
        G::charInfo.storageUsed = 0;
        G::charInfo.storageSize = 2;
    }
    static ItemData* own(int itemId) { return *std::ranges::find(G::itemList, itemId, &ItemData::itemId); }
    // Shows only this item of the player in the grid, and selects it.
    void choose(int itemId) {
        grid->updateItemList({own(itemId)});
        tap(storageCell(0));
    }
};

TEST_F(StorageGrid, TheLastCellEnlargesTheStorageOnlyWhenItIsTapped) {
    int enlarged = 0;
    grid->setOpenCell([&] { ++enlarged; });
    grid->updateItemList({});
    EXPECT_EQ(grid->getSelectedIndex(), 2);  // the closed cell is selected
    EXPECT_EQ(enlarged, 0);
    tap(ClosedCell);
    EXPECT_EQ(enlarged, 1);
}

TEST_F(StorageGrid, TheCardIsHiddenWhileAFreeCellIsSelected) {
    choose(CloudBoots);
    EXPECT_TRUE(card->isVisible());
    tap(storageCell(1));
    EXPECT_FALSE(card->isVisible());
}

TEST_F(StorageGrid, AnItemWithACountdownShowsWhenItIsReady) {
    choose(WarCloak);  // the newcomer can use it in two hours
    expect({"War cloak", "Ready in", "02:00:00"});
    choose(CloudBoots);
    EXPECT_FALSE(stage.shows("Ready in"));
}

TEST_F(StorageGrid, OnlyStrengthenedEquipmentCanBeLoweredToLevel1) {
    const Ref<CCMenuItem> lowerButton = make<CCMenuItem>();
    grid->setActionButton(lowerButton.get());
    // The newcomer's cloud boots have level 3.
    const std::pair<SampleItem, bool> cases[] = {{WarCloak, false}, {CloudBoots, true}, {JadeStone, false}};
    for (const auto& [item, isStrengthened] : cases) {
        choose(item);
        EXPECT_EQ(lowerButton->isEnabled(), isStrengthened) << item;
    }
}

// The newcomer can use his war cloak in two hours, or at once if he taps "Take in".
TEST_F(ItemGrids, TheTakeInButtonDisappearsWhenTheItemsCountdownEnds) {
    const char* const countdownMark = "CloseNormal.png";
    open("CCStorageDialog");
    tap("Image/Item/war_cloak.png");
    expect({"War cloak", "Take in", countdownMark});
    Clock::advance(2 * 3600);
    stage.run(1);
    EXPECT_FALSE(stage.shows("Take in") || stage.shows(countdownMark));
}

TEST_F(ItemGrids, TheSelectedItemStaysSelectedWhenANewOneArrives) {
    open("CCStorageDialog");
    const int place = 8;  // behind the place of the new blade below
    const uint32_t chosen = G::getStorageItems()[place]->uniqueId;
    const std::string name = CCDataTools::getItemInfo(ItemStore::find(chosen)->itemId).text("name");
    tap(storageCell(place));
    expect({name.c_str()});
    arrives(gives(HeavensBlade));
    stage.run(0.5f);
    ASSERT_EQ(G::getStorageItems()[place + 1]->uniqueId, chosen);
    expect({name.c_str()});
}

TEST_F(ItemGrids, TheCardStopsShowingAnItemAsSoonAsAnotherIsTapped) {
    open("CCStorageDialog");
    const auto tapItem = [&](int itemId) { stage.tap(storageCell(placeOf(G::getStorageItems(), itemId))); };
    tapItem(HeavensBlade);
    stage.settle();
    expect({"Heaven's blade", "Lock"});
    // The details of the boots must load first.
    G::itemEquipmentInfoMap.erase(G::getStorageItems()[size_t(placeOf(G::getStorageItems(), CloudBoots))]->uniqueId);
    tapItem(CloudBoots);
    stage.frame();
    EXPECT_FALSE(stage.shows("Heaven's blade") || stage.shows("Lock"));
}

TEST_F(ItemGrids, LateDetailsOfADeselectedItemDoNotOpenItsCard) {
    ItemData* item = G::itemList.front();
    G::itemEquipmentInfoMap.clear();  // so the game must load the details
    auto* grid = put<ItemScroll1>({12, 60}, 0);
    auto* card = addToScene(make<ItemInfoPanel>());
    grid->setItemInfoPanel(card);
    grid->updateItemList({item});
    ASSERT_EQ(grid->getSelected(), item->uniqueId);
    grid->updateItemList({});
    stage.run(0.3f);
    EXPECT_TRUE(G::itemEquipmentInfoMap.contains(item->uniqueId));
    EXPECT_FALSE(card->isVisible());
}

TEST_F(ItemGrids, AStorageOfAbsurdSizeShowsAtMost1000FreeCells) {
    G::charInfo.storageSize = UINT32_MAX;
    const int lastCell = 1'000'000;  // selects the last one that exists
    auto* grid = put<ItemScroll1>({12, 60}, lastCell);
    grid->updateItemList({});
    EXPECT_LE(grid->getSelectedIndex(), 1000);
}

// The grid of the smithy. It is empty until a test calls `updateItemList`.
struct SmithyGrid : ItemGrids {
    const std::vector<ItemData*> items = G::getIntensifyItems();
    IntensifyItemScroll* grid = put<IntensifyItemScroll>({12, 10}, 0);  // selects the first item
};

TEST_F(SmithyGrid, TheSelectedItemIsReportedWhenItsDetailsArrive) {
    uint32_t reported = 0;
    grid->setFollower([&](uint32_t uniqueId) { reported = uniqueId; });
    grid->updateItemList(items);
    EXPECT_TRUE(grid->isLoading());
    EXPECT_EQ(reported, 0u);
    stage.settle();
    EXPECT_FALSE(grid->isLoading());
    EXPECT_EQ(reported, items[0]->uniqueId);
}

TEST_F(SmithyGrid, ItemsThatAGeneralWearsHaveHisNameBelowThem) {
    grid->updateItemList(items);
    expect({"Zhao Li"});  // wears the steel glaive
}

TEST_F(SmithyGrid, TheLastItemIsSelectedIfTheSelectedOneDisappears) {
    grid->updateItemList(items);
    const CCPoint firstOfSecondRow{69, 276};
    stage.tap(firstOfSecondRow);
    ASSERT_EQ(grid->getSelected(), items[4]->uniqueId);  // a row has four items
    grid->updateItemList({items[0], items[1], items[2]});
    EXPECT_EQ(grid->getSelected(), items[2]->uniqueId);
    grid->updateItemList({});
    EXPECT_EQ(grid->getSelected(), 0u);
}

// The general `general` is selected. Neither he nor `secondGeneral` wears anything.
struct EquipmentDialog : ItemGrids {
    uint32_t general = 0, secondGeneral = 0;

    EquipmentDialog() {
        // The generals have different levels, by which a test can tell them apart. All can wear the cloud boots, which
        // need level 40.
        open("CCEquipmentDialog",
             "for i, one in ipairs(player.generals) do one.level = 40 + i end "
             "asks(C_2_S_ALLGENERAL_INFO)");
        general = G::generalList[0]->generalId;
        secondGeneral = G::generalList[1]->generalId;
    }
    // Returns the position of a piece in the list of equipment that nobody wears.
    CCPoint inStore(int itemId) const {
        const int place = placeOf(G::getEqItems(), itemId);
        return {565 + 90 * float(place % 3), 342 - 90 * float(place / 3)};
    }
    void drag(CCPoint from, CCPoint to) {
        const float sideways = to.x > from.x ? 20.f : -20.f;  // a finger that moves up or down would scroll the list
        dragVia(from, {from.x + sideways, from.y}, to);
    }
    int piecesWorn() const { return int(G::getGeneralItems(general).size()); }
    // Puts the general into the formation. Otherwise his equipment would not change the player's fight force.
    void letGeneralFight() {
        arrives("local place = 5 player.formations[1].places[place] = " + std::to_string(general) +
                " asks(C_2_S_FORMATION_INFO)");
    }
    // From now on, the new attributes of a general arrive one second after the change of his equipment.
    void delayAttributes() {
        stage.server(
            "local sendNow = sendGeneral "
            "function sendGeneral(id) after(1, function() sendNow(id) end) end");
    }
    // In the dialog that swaps equipment: chooses the second general, and taps the button. True if the game has sent a
    // request.
    bool trySwap() {
        stage.tap(SwapPartner);
        stage.sent.clear();
        stage.tap(SwapNow);
        stage.run(0.1f);
        return stage.hasSent<Protocol::Packet_C2S_ExchangeItem>();
    }
    static constexpr CCPoint FirstGeneral{71, 360}, SecondGeneral{71, 270};
    // The slots for the equipment of the selected general. A piece can be dropped anywhere on `Slots`.
    static constexpr CCPoint Slots{400, 150}, BootsSlot{360, 216}, CoatSlot{450, 216}, OutsideTheSlots{200, 300};
    static constexpr CCPoint SwapPartner{697, 286}, SwapNow{270, 48};  // in the dialog that swaps equipment
};

TEST_F(EquipmentDialog, EquipmentCanBeDraggedOntoAGeneralAndOffAgain) {
    drag(inStore(CloudBoots), Slots);
    EXPECT_EQ(piecesWorn(), 1);
    expect({"Put on"});  // the message that it has worked
    drag(BootsSlot, OutsideTheSlots);
    EXPECT_EQ(piecesWorn(), 0);
}

TEST_F(EquipmentDialog, APieceDroppedOnTheGeneralWhoWearsItStaysOn) {
    drag(inStore(CloudBoots), Slots);
    drag(BootsSlot, Slots);
    EXPECT_EQ(piecesWorn(), 1);
}

TEST_F(EquipmentDialog, AGeneralCannotWearAPieceForAHigherLevel) {
    G::generalMap.at(general).level = 79;
    drag(inStore(HeavensBlade), Slots);  // needs level 80
    expect({"His level is too low"});
    EXPECT_EQ(piecesWorn(), 0);
    G::generalMap.at(general).level = 80;
    drag(inStore(HeavensBlade), Slots);
    EXPECT_EQ(piecesWorn(), 1);
}

TEST_F(EquipmentDialog, ASecondFingerDoesNotDisturbADrag) {
    const CCPoint boots = inStore(CloudBoots);
    const int secondFinger = 1;
    stage.touchDown(boots);
    stage.touchMove(boots + CCPoint{40, 0});
    stage.touchMove(Slots);
    // Before the boots are dropped, the second finger drags, too.
    stage.touchDown(OutsideTheSlots, secondFinger);
    stage.touchMove(OutsideTheSlots + CCPoint{30, 0}, secondFinger);
    stage.touchUp(OutsideTheSlots, secondFinger);
    stage.touchUp(Slots);
    stage.settle();
    EXPECT_EQ(piecesWorn(), 1);
    // Now the second finger only rests on the screen.
    stage.touchDown(OutsideTheSlots, secondFinger);
    drag(BootsSlot, OutsideTheSlots);
    EXPECT_EQ(piecesWorn(), 0);
    stage.touchUp(OutsideTheSlots, secondFinger);
}

TEST_F(EquipmentDialog, ADoubleTapPutsAPieceOn) {
    stage.tapTwice(inStore(CloudBoots));
    stage.settle();
    EXPECT_EQ(piecesWorn(), 1);
}

TEST_F(EquipmentDialog, TwoSlowTapsOrTapsOnTwoPiecesAreNoDoubleTap) {
    const CCPoint boots = inStore(CloudBoots), coat = inStore(LeatherCoat);
    stage.tap(boots);
    stage.run(0.5f);
    stage.tap(boots);
    stage.tap(coat);
    stage.settle();
    EXPECT_EQ(piecesWorn(), 0);
}

TEST_F(EquipmentDialog, TheStripAllButtonTakesOffAllPieces) {
    for (const int itemId : {CloudBoots, LeatherCoat}) {
        stage.tap(inStore(itemId));
        tap("Wear");
    }
    EXPECT_EQ(piecesWorn(), 2);
    tap("Strip all");
    EXPECT_EQ(piecesWorn(), 0);
    EXPECT_EQ(stage.timesSent<Protocol::Packet_C2S_UnEquitItem>(), 1);  // one request for all pieces
}

TEST_F(EquipmentDialog, QuickTapsOnTheWearButtonPutOnOnlyOnePiece) {
    stage.tap(inStore(CloudBoots));
    stage.run(0.5f);
    for (int i = 0; i < 3; ++i) {
        stage.tap("Wear");  // the second and third tap must not put on the next piece
        stage.run(0.25f);
    }
    stage.settle();
    EXPECT_EQ(piecesWorn(), 1);
}

TEST_F(EquipmentDialog, TheSelectedPieceStaysSelectedWhenNewItemsArrive) {
    const CCPoint boots = inStore(CloudBoots);
    stage.tap(boots);
    stage.run(0.5f);
    arrives(gives(HeavensBlade));
    stage.run(0.5f);
    ASSERT_FALSE(inStore(CloudBoots) == boots);  // they have moved down the list
    expect({"Cloud boots"});                     // on the card
    tap("Wear");
    ASSERT_EQ(piecesWorn(), 1);
    EXPECT_EQ(G::getGeneralItems(general).front()->itemId, CloudBoots);
}

TEST_F(EquipmentDialog, TappingASlotListsOnlyPiecesThatFitIt) {
    const char* const coat = "Image/Item/leather_coat.png";
    stage.tap(BootsSlot);
    stage.run(0.1f);
    expect({"Image/Item/cloud_boots.png"});
    EXPECT_FALSE(stage.shows(coat));
    tap("Wear");
    EXPECT_FALSE(stage.shows(coat));  // the list still contains only boots
    tap("All");
    expect({coat});
}

TEST_F(EquipmentDialog, TheSelectedGeneralStaysSelectedUntilTheDialogIsClosed) {
    const auto levelOf = [](uint32_t id) { return std::to_string(G::generalMap.at(id).level) + " lv"; };
    const std::string first = levelOf(general), second = levelOf(secondGeneral);
    expect({first.c_str()});
    stage.tap(SecondGeneral);
    stage.run(0.1f);
    expect({second.c_str()});
    stage.scene()->getChildren().back()->removeFromParent();  // as if the player opened another tab
    open("CCEquipmentDialog");
    expect({second.c_str()});
    tap(CloseDialog);
    open("CCEquipmentDialog");
    expect({first.c_str()});
}

TEST_F(EquipmentDialog, PuttingOnAPieceRaisesTheFightForceEvenIfTheGeneralsAttributesArriveLate) {
    letGeneralFight();
    delayAttributes();
    const int32_t before = CCDataTools::resetFormationPower();
    drag(inStore(CloudBoots), Slots);
    ASSERT_EQ(piecesWorn(), 1);
    stage.run(2);  // meanwhile, the attributes arrive
    EXPECT_GT(CCDataTools::resetFormationPower(), before);
    expect({ForceArrow});
}

TEST_F(EquipmentDialog, ASecondSwapIsImpossibleWhileTheFirstIsUnderWay) {
    lose(stage, C_2_S_EXCHANGE_ITEM);
    tap("Swap");
    EXPECT_TRUE(trySwap());
    tap("Close");
    tap("Swap");
    EXPECT_FALSE(trySwap());
    expect({"The last swap is still under way"});
    tap("Close");
    stage.run(Timeout);
    tap("Swap");
    EXPECT_TRUE(trySwap());
}

TEST_F(EquipmentDialog, ASwapInterruptedByALostConnectionCanBeRepeated) {
    lose(stage, C_2_S_EXCHANGE_ITEM);
    open("CCExchangeEp");
    EXPECT_TRUE(trySwap());
    // The connection breaks, and the same role logs in again. `logIn` would simulate another role.
    Until::reached(EachLogin);
    arrives(sends(S_2_C_LOGIN_RESULT, Protocol::Packet_S2C_LoginResult{.characters = 1}) +
            " asks(C_2_S_LOAD_CHAR_INFO) asks(C_2_S_ALLGENERAL_INFO)");
    open("CCExchangeEp");
    EXPECT_TRUE(trySwap());
}

TEST_F(EquipmentDialog, AReopenedDialogShowsTheResultOfALateReply) {
    stage.moveServer(1);
    stage.tap(inStore(CloudBoots));
    stage.tap("Wear");
    stage.run(0.1f);
    stage.scene()->getChildren().back()->removeFromParent();  // as if the player opened another tab
    Openable::open("CCEquipmentDialog");                      // unlike `open`, this doesn't wait for the reply
    stage.settle();
    EXPECT_EQ(piecesWorn(), 1);
    stage.tap(BootsSlot);
    stage.run(0.3f);
    tap("Take off");
    EXPECT_EQ(piecesWorn(), 0);
}

TEST_F(EquipmentDialog, ASwappedPieceCannotBeTakenOffItsFormerWearerEvenIfTheSwapDialogClosedBeforeTheReply) {
    drag(inStore(CloudBoots), Slots);
    stage.moveServer(1);
    tap("Swap");
    EXPECT_TRUE(trySwap());
    stage.tap("Close");
    stage.settle();
    ASSERT_EQ(G::getGeneralItems(secondGeneral).size(), 1u);  // the boots
    stage.tap(BootsSlot);
    tap("Take off");
    EXPECT_FALSE(stage.hasSent<Protocol::Packet_C2S_UnEquitItem>());
}

TEST_F(EquipmentDialog, TwoGeneralsCanSwapTheirEquipment) {
    drag(inStore(CloudBoots), Slots);
    stage.tap(SecondGeneral);
    drag(inStore(LeatherCoat), Slots);
    stage.tap(FirstGeneral);
    tap("Swap");
    EXPECT_TRUE(trySwap());
    stage.settle();
    expect({"They have swapped"});
    EXPECT_FALSE(stage.shows("CCExchangeEp"));  // the dialog has closed
    ASSERT_TRUE(piecesWorn() == 1 && G::getGeneralItems(secondGeneral).size() == 1);
    EXPECT_EQ(G::getGeneralItems(general).front()->itemId, LeatherCoat);
    EXPECT_EQ(G::getGeneralItems(secondGeneral).front()->itemId, CloudBoots);
}

TEST_F(EquipmentDialog, AGeneralCannotSwapWithHimself) {
    tap("Swap");
    stage.tap(SwapNow);  // at first, the same general is selected on both sides
    expect({"He can't swap with himself"});
}

// The tap also selects the felt boots in the storage. When their details arrive, the card must still show the boots
// that the general wears.
TEST_F(EquipmentDialog, TheCardShowsTheTappedPieceEvenIfDetailsOfAnotherArrive) {
    arrives(gives(FeltBoots));
    drag(inStore(CloudBoots), Slots);
    G::itemEquipmentInfoMap.clear();
    stage.tap(BootsSlot);
    stage.settle();
    expect({"Cloud boots"});
    EXPECT_FALSE(stage.shows("Felt boots"));
}

TEST_F(EquipmentDialog, TheSlotTappedLastStaysSelectedWhenTheReplyForAnotherArrives) {
    arrives(gives(ScaleArmour));  // another coat, which must not replace his own on the card
    drag(inStore(CloudBoots), Slots);
    drag(inStore(LeatherCoat), Slots);
    stage.moveServer(0.5);
    stage.tap(BootsSlot);
    stage.run(0.1f);
    stage.tap("Take off");
    stage.run(0.2f);
    stage.tap(CoatSlot);
    stage.settle();
    EXPECT_EQ(piecesWorn(), 1);  // the boots are off
    expect({"Leather coat"});
}

TEST_F(EquipmentDialog, TheSelectedSlotStaysSelectedWhenANewItemArrives) {
    drag(inStore(CloudBoots), Slots);
    drag(inStore(LeatherCoat), Slots);
    stage.tap(CoatSlot);
    stage.run(0.3f);
    arrives(gives(HeavensBlade));
    stage.run(0.3f);
    tap("Take off");
    ASSERT_EQ(piecesWorn(), 1);
    EXPECT_EQ(G::getGeneralItems(general).front()->itemId, CloudBoots);
}

TEST_F(EquipmentDialog, ASecondPieceCanBeTakenOffBeforeTheFirstReply) {
    drag(inStore(CloudBoots), Slots);
    drag(inStore(LeatherCoat), Slots);
    ASSERT_EQ(piecesWorn(), 2);
    stage.moveServer(0.5);
    for (const CCPoint slot : {BootsSlot, CoatSlot}) {
        stage.tap(slot);
        stage.run(0.2f);
        stage.tap("Take off");
        stage.run(0.2f);
    }
    stage.settle();
    EXPECT_EQ(piecesWorn(), 0);
}

// The player taps "Wear". Before the reply, he begins to drag the same boots, and drops them after it.
TEST_F(EquipmentDialog, DroppingAPieceOntoAGeneralWhoAlreadyWearsItSendsNothing) {
    const CCPoint boots = inStore(CloudBoots);
    stage.moveServer(0.2);
    stage.tap(boots);
    stage.run(0.4f);
    stage.tap("Wear");
    stage.touchDown(boots);
    stage.frame();
    stage.touchMove({boots.x - 20, boots.y});
    stage.settle();
    ASSERT_EQ(piecesWorn(), 1);
    stage.sent.clear();
    stage.touchMove(Slots);
    stage.touchUp(Slots);
    stage.settle();
    EXPECT_FALSE(stage.hasSent<Protocol::Packet_C2S_EquipItem>());
}

// If a general puts on a piece that he already wears, the server names the same piece as the replaced one.
TEST_F(EquipmentDialog, APieceThatReplacesItselfStaysOn) {
    drag(inStore(CloudBoots), Slots);
    const uint32_t boots = G::getGeneralItems(general).front()->uniqueId;
    const Protocol::Packet_S2C_ItemChangeRes putOnAgain{.generalId = general, .uniqueId = boots, .replacedId = boots};
    arrives(sends(S_2_C_ITEM_CHAGE_RES, putOnAgain));
    EXPECT_EQ(piecesWorn(), 1);
}

TEST_F(EquipmentDialog, TheOpenSwapDialogShowsANewPieceAsSoonAsTheGeneralWearsIt) {
    // True if this node, or one inside it, has the picture. `stage.shows` would also find the boots in the dialog
    // behind.
    const auto shows = [](const auto& self, const CCNode* node, const char* picture) -> bool {
        return node->pictureName() == picture || std::ranges::any_of(node->getChildren(), [&](const CCNode* child) {
                   return self(self, child, picture);
               });
    };
    const CCPoint boots = inStore(CloudBoots);
    stage.tap(boots);
    stage.run(0.4f);
    stage.moveServer(0.5);
    stage.tap("Wear");
    stage.run(0.1f);
    stage.tap("Swap");
    stage.settle();
    ASSERT_EQ(piecesWorn(), 1);
    const auto& open = stage.scene()->getChildren();
    const auto swap = std::ranges::find_if(open, [](CCNode* node) { return dynamic_cast<CCExchangeEp*>(node); });
    ASSERT_NE(swap, open.end());
    EXPECT_TRUE(shows(shows, *swap, "Image/Item/cloud_boots.png"));
}

TEST_F(EquipmentDialog, PuttingOnAPieceRaisesTheFightForceEvenIfTheDialogClosesFirst) {
    letGeneralFight();
    delayAttributes();
    const int32_t before = CCDataTools::resetFormationPower();
    stage.tap(inStore(CloudBoots));
    stage.tap("Wear");
    stage.run(0.05f);
    stage.tap(CloseDialog);
    stage.run(2);  // meanwhile, the reply and the attributes arrive
    EXPECT_GT(CCDataTools::resetFormationPower(), before);
}

TEST_F(EquipmentDialog, ASwapChangesTheFightForceOfBothGeneralsEvenIfTheirAttributesArriveLate) {
    drag(inStore(CloudBoots), Slots);
    delayAttributes();
    const int32_t first = CCDataTools::getGeneralForceById(general);
    const int32_t second = CCDataTools::getGeneralForceById(secondGeneral);
    tap("Swap");
    EXPECT_TRUE(trySwap());
    stage.run(2);  // meanwhile, the reply and the attributes arrive
    EXPECT_LT(CCDataTools::getGeneralForceById(general), first);
    EXPECT_GT(CCDataTools::getGeneralForceById(secondGeneral), second);
}

struct EquipmentOnAWideScreen : PhoneTest {};

TEST_F(EquipmentOnAWideScreen, AFingerThatScrollsTheStorageDoesNotStartToDragAPiece) {
    const char* boots = "Image/Item/cloud_boots.png";
    const auto pictures = [&] {
        return std::ranges::count(Screen::items(), boots,
                                  [](const Screen::Item& item) { return item.node->pictureName(); });
    };
    open("CCEquipmentDialog");
    const auto before = pictures();
    const CCPoint piece = stage.placeOf(boots);
    stage.touchDown(piece);
    stage.touchMove(piece + CCPoint{7, 22});  // mostly upwards, so the list scrolls
    const CCPoint outsideTheList = piece + CCPoint{-200, 22};
    stage.touchMove(outsideTheList);
    EXPECT_EQ(pictures(), before);  // otherwise the finger would drag a picture of the piece along
    stage.touchUp(outsideTheList);
}

}  // namespace
