// Tests the grids of items, and the dialog in which generals put on equipment.
#include "net/messages/equipment.h"

#include <algorithm>

#include "config/lookups/entries.h"
#include "engine/Clock.h"
#include "engine/Screen.h"
#include "features/items/CCEquipmentDialog.h"
#include "features/items/CCExchangeEp.h"
#include "features/items/IntensifyItemScroll.h"
#include "features/items/ItemInfoPanel.h"
#include "features/items/ItemScroll1.h"
#include "net/messages/character.h"
#include "net/messages/generals.h"
#include "net/Until.h"
#include "SampleItems.h"
#include "state/fightForce.h"
#include "state/GlobelValue.h"
#include "state/items.h"
#include "state/ItemStore.h"
#include "support/PlayerTest.h"

namespace {

namespace G = GlobelValue;

struct ItemGrids : PlayerTest {
    ItemGrids() { stage.run(0.1f); }  // waits for the items

    template <class Grid>
    Grid* put(CCPoint at, int selectedIndex) {
        auto* grid = addToScene(make<Grid>(at, selectedIndex));
        grid->setPosition(at);
        return grid;
    }
    static int placeOf(const std::vector<ItemData*>& items, int itemId) {
        return int(std::ranges::find(items, itemId, &ItemData::itemId) - items.begin());
    }
    static constexpr CCPoint FirstItem{57, 369}, NinthItem{227, 279};  // in the storage
};

TEST_F(ItemGrids, TheLastCellOffersToEnlargeTheStorageOnlyWhenTapped) {
    const std::vector<ItemData*> items = G::getStorageItems();
    G::charInfo.storageUsed = uint32_t(items.size());
    G::charInfo.storageSize = uint32_t(items.size()) + 2;
    auto* grid = put<ItemScroll1>({12, 60}, 1000);  // selects the last cell, because there are fewer than 1000
    auto* card = addToScene(make<ItemInfoPanel>());
    auto* action = make<CCMenuItem>();
    const Ref<CCMenuItem> keep = action;
    int opened = 0;
    grid->setItemInfoPanel(card);
    grid->setActionButton(action);
    grid->setOpenCell([&] { ++opened; });
    grid->updateItemList(items);
    EXPECT_EQ(grid->getSelectedIndex(), int(items.size()) + 2);
    EXPECT_FALSE(card->isVisible());
    grid->updateItemList({});
    EXPECT_EQ(opened, 0);  // only a tap opens the next cell of the storage
    tap("c307_1.png");     // a closed cell
    EXPECT_EQ(opened, 1);

    const auto list = [&](int itemId) {
        grid->updateItemList({items[size_t(placeOf(items, itemId))]});
        tap(FirstItem);
    };
    list(WarCloak);
    expect({"War cloak", "02:00:00", "Ready in"});
    EXPECT_FALSE(action->isEnabled());
    list(CloudBoots);  // boots that have been strengthened
    EXPECT_TRUE(card->isVisible() && action->isEnabled());
    EXPECT_FALSE(stage.shows("Ready in"));
    list(JadeStone);
    EXPECT_FALSE(action->isEnabled());
}

TEST_F(ItemGrids, TheTakeInButtonDisappearsWhenTheItemsCountdownEnds) {
    arrives(
        "local warCloak = 11 "
        "for _, item in ipairs { unpack(player.items) } do if item.itemId ~= warCloak then takeItem(item.uniqueId) end "
        "end");
    open("CCStorageDialog");
    expect({"War cloak", "Take in"});
    Clock::advance(7200);  // the length of the countdown
    stage.run(1);
    EXPECT_FALSE(stage.shows("Take in") || stage.shows("CloseNormal.png"));  // the mark of a countdown
}

TEST_F(ItemGrids, TheSelectedItemStaysSelectedWhenANewOneArrives) {
    open("CCStorageDialog");
    const uint32_t chosen = G::getStorageItems()[8]->uniqueId;
    const std::string name = CCDataTools::getItemInfo(ItemStore::find(chosen)->itemId).text("name");
    tap(NinthItem);
    expect({name.c_str()});
    arrives(gives(HeavensBlade));
    stage.run(0.5f);
    ASSERT_EQ(G::getStorageItems()[9]->uniqueId, chosen);
    expect({name.c_str()});
}

TEST_F(ItemGrids, LateDetailsOfADeselectedItemDoNotOpenItsCard) {
    ItemData* item = G::itemList.front();
    G::itemEquipmentInfoMap.clear();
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
    auto* grid = put<ItemScroll1>({12, 60}, 1'000'000);
    grid->updateItemList({});
    EXPECT_LE(grid->getSelectedIndex(), 1000);
}

TEST_F(ItemGrids, TheSmithyGridReportsTheSelectedItemWhenItsDetailsArrive) {
    const std::vector<ItemData*> items = G::getIntensifyItems();
    ASSERT_GT(items.size(), 6u);
    auto* grid = put<IntensifyItemScroll>({12, 10}, 0);
    uint32_t followed = 0;
    grid->setFollower([&](uint32_t uniqueId) { followed = uniqueId; });
    grid->updateItemList(items);
    EXPECT_TRUE(grid->isLoading());
    EXPECT_EQ(followed, 0u);
    stage.run(0.3f);
    EXPECT_EQ(followed, items[0]->uniqueId);
    EXPECT_FALSE(grid->isLoading());
    stage.tap({69, 276});  // the first item of the second row
    EXPECT_EQ(grid->getSelectedIndex(), 4);
    expect({"Zhao Li"});  // the name of a general, below the items that he wears

    grid->updateItemList({items.begin(), items.begin() + 3});
    EXPECT_EQ(grid->getSelected(), items[2]->uniqueId);
    grid->updateItemList({});
    EXPECT_EQ(grid->getOnSelectItem(), 0u);
}

struct EquipmentDialog : ItemGrids {
    uint32_t general = 0;

    EquipmentDialog() {
        open("CCEquipmentDialog",
             "for id, one in ipairs(player.generals) do one.level = 40 + id end "
             "received(player.link, u32(C_2_S_ALLGENERAL_INFO))");
        general = G::generalList.front()->generalId;
    }
    // Returns the position of a piece in the list of equipment that nobody wears.
    CCPoint inStore(int itemId) const {
        const int place = placeOf(G::getEqItems(), itemId);
        return {510 + 10 + 45 + 90 * float(place % 3), 59 + 10 + 318 - 45 - 90 * float(place / 3)};
    }
    void drag(CCPoint from, CCPoint to) {
        const float way = to.x > from.x ? 20.f : -20.f;
        dragVia(from, {from.x + way, from.y}, to);
    }
    int worn() const { return int(G::getGeneralItems(general).size()); }
    // Defines `sendStronger` on the server. It sends the record of a general, whose attack is now 3000.
    static constexpr const char* DefinesSendStronger = R"(
        function sendStronger(id)
            local record = general(player.generals[id])
            local beforeAttack, afterAttack = record:sub(1, -34), record:sub(-31)
            send(S_2_C_GENERALINFOS, u8(0), beforeAttack .. u16(3000) .. afterAttack)
        end )";
    // For each general that `sendStronger` sends, the fight force of the formation rises at least by this.
    static constexpr int32_t Rise = 20;
    // From now on, the server first confirms that a general wears a piece, and then sends his record.
    void tellWearerLast() {
        arrives("player.formations[1].places[5] = " + std::to_string(general) +
                " received(player.link, u32(C_2_S_FORMATION_INFO))");
        stage.server(DefinesSendStronger + on(C_2_S_EQUIP_ITEM, R"(
            local id, item, replaced = message:u32(), message:u32(), 2 ^ 32 - 1
            send(S_2_C_ITEM_CHAGE_RES, u8(0), u32(id), u32(item), u8(0), u32(replaced), u8(0))
            sendStronger(id))"));
    }
    // Swaps equipment with the second general. True if the game has sent a request.
    bool swapWithTheSecond() {
        stage.tap(TheSecond);
        stage.sent.clear();
        stage.tap(SwapNow);
        stage.run(0.1f);
        return stage.hasSent<Protocol::Packet_C2S_ExchangeItem>();
    }
    static constexpr CCPoint Slots{400, 150}, Boots{360, 216}, Outside{200, 300};
    static constexpr CCPoint SecondGeneral{71, 270};                 // in the dialog
    static constexpr CCPoint TheSecond{697, 286}, SwapNow{270, 48};  // in the dialog that swaps
};

TEST_F(EquipmentDialog, EquipmentCanBeDraggedOntoAGeneralAndOff) {
    drag(inStore(HeavensBlade), Slots);
    expect({"His level is too low"});  // this piece needs a higher level
    EXPECT_EQ(worn(), 0);
    drag(inStore(CloudBoots), Slots);
    EXPECT_EQ(worn(), 1);
    expect({"Put on"});
    const uint32_t boots = G::getGeneralItems(general).front()->uniqueId;

    drag(Boots, Slots);
    EXPECT_EQ(worn(), 1);
    drag(Boots, Outside);
    EXPECT_EQ(worn(), 0);
    EXPECT_EQ(stage.lastSent<Protocol::Packet_C2S_UnEquitItem>().uniqueId, boots);
}

TEST_F(EquipmentDialog, ASecondFingerDoesNotDisturbADrag) {
    const CCPoint boots = inStore(CloudBoots);
    stage.touchDown(boots);
    stage.touchMove(boots + CCPoint{40, 0});
    stage.touchMove(Slots);
    stage.touchDown(Outside, 1);
    stage.touchMove(Outside + CCPoint{30, 0}, 1);
    stage.touchUp(Outside, 1);
    stage.touchUp(Slots);
    stage.settle();
    EXPECT_EQ(worn(), 1);
    // A second finger that only rests must not disturb the drag.
    stage.touchDown(Outside, 1);
    drag(Boots, Outside);
    EXPECT_EQ(worn(), 0);
    stage.touchUp(Outside, 1);
}

TEST_F(EquipmentDialog, ADoubleTapPutsAPieceOnLikeTheWearButton) {
    const CCPoint boots = inStore(CloudBoots), coat = inStore(LeatherCoat);
    stage.tap(boots);
    stage.run(0.5f);
    stage.tap(boots);
    stage.tap(coat);
    stage.run(0.3f);
    // No double tap: half a second between two taps is too long, and the third tap is on another piece.
    EXPECT_EQ(worn(), 0);
    stage.run(0.5f);
    stage.tapTwice(boots);
    stage.run(0.3f);
    EXPECT_EQ(worn(), 1);

    stage.tap(inStore(LeatherCoat));
    tap("Wear");
    EXPECT_EQ(worn(), 2);
    tap("Strip all");
    EXPECT_EQ(stage.lastSent<Protocol::Packet_C2S_UnEquitItem>().uniqueId, uint32_t(-1));
    EXPECT_EQ(worn(), 0);
}

TEST_F(EquipmentDialog, QuickTapsOnTheWearButtonPutOnOnlyOnePiece) {
    stage.tap(inStore(CloudBoots));
    stage.run(0.5f);
    for (int i = 0; i < 3; ++i) {
        stage.tap("Wear");  // the second and third tap must not put on the next piece
        stage.run(0.25f);
    }
    stage.settle();
    EXPECT_EQ(worn(), 1);
}

TEST_F(EquipmentDialog, TheSelectedPieceStaysSelectedWhenNewItemsArrive) {
    const CCPoint boots = inStore(CloudBoots);
    stage.tap(boots);
    stage.run(0.5f);
    for (int i = 0; i < 3; ++i) arrives(gives(HeavensBlade));
    stage.run(0.5f);
    ASSERT_FALSE(inStore(CloudBoots) == boots);
    tap("Wear");
    ASSERT_EQ(worn(), 1);
    EXPECT_EQ(G::getGeneralItems(general).front()->itemId, CloudBoots);
}

TEST_F(EquipmentDialog, TappingASlotListsOnlyPiecesThatFitIt) {
    stage.tap(Boots);
    stage.run(0.1f);
    expect({"Image/Item/cloud_boots.png"});
    EXPECT_FALSE(stage.shows("Image/Item/leather_coat.png"));
    tap("Wear");
    EXPECT_FALSE(stage.shows("Image/Item/leather_coat.png"));
    tap("All");
    expect({"Image/Item/leather_coat.png"});
}

TEST_F(EquipmentDialog, TheSelectedGeneralStaysSelectedUntilTheDialogIsClosed) {
    const auto levelOf = [](size_t i) { return std::to_string(G::generalList[i]->level) + " lv"; };
    const auto reopen = [&](const std::string& level) {
        open("CCEquipmentDialog");
        expect({level.c_str()});
    };
    expect({levelOf(0).c_str()});
    stage.tap(SecondGeneral);
    stage.run(0.1f);
    expect({levelOf(1).c_str()});
    stage.scene()->getChildren().back()->removeFromParent();  // as if the player opened another tab
    reopen(levelOf(1));
    tap(CloseDialog);
    reopen(levelOf(0));
}

TEST_F(EquipmentDialog, PuttingOnAPieceRaisesTheFightForceEvenIfTheGeneralsDataAreLate) {
    tellWearerLast();
    const int32_t before = CCDataTools::resetFormationPower();
    drag(inStore(CloudBoots), Slots);
    EXPECT_GE(CCDataTools::resetFormationPower(), before + Rise);
    expect({ForceArrow});
}

TEST_F(EquipmentDialog, ASecondSwapIsImpossibleWhileTheFirstIsUnderWay) {
    stage.server("on(C_2_S_EXCHANGE_ITEM, function() end)");
    for (int i = 0; i < 2; ++i) {
        tap("Swap");
        EXPECT_EQ(swapWithTheSecond(), i == 0);
        EXPECT_EQ(stage.shows("The last swap is still under way"), i == 1);
        tap("Close");
    }
    stage.run(Timeout);
    tap("Swap");
    EXPECT_TRUE(swapWithTheSecond());
}

TEST_F(EquipmentDialog, ASwapInterruptedByALostConnectionCanBeRepeated) {
    stage.server("on(C_2_S_EXCHANGE_ITEM, function() end)");
    for (int i = 0; i < 2; ++i) {
        open("CCExchangeEp");
        EXPECT_TRUE(swapWithTheSecond()) << i;
        // The connection breaks, and the player logs in again.
        Until::reached(EachLogin);
        arrives(
            "send(S_2_C_LOGIN_RESULT, u8(0), u8(1), chars(38)) received(player.link, u32(C_2_S_LOAD_CHAR_INFO)) "
            "received(player.link, u32(C_2_S_ALLGENERAL_INFO))");
    }
}

TEST_F(PhoneTest, AFingerThatScrollsTheStorageDoesNotStartToDragAPiece) {
    const char* boots = "Image/Item/cloud_boots.png";
    const auto pictures = [&] {
        return std::ranges::count(Screen::items(), boots,
                                  [](const Screen::Item& item) { return item.node->pictureName(); });
    };
    open("CCEquipmentDialog");
    const auto before = pictures();
    const CCPoint piece = stage.placeOf(boots);
    stage.touchDown(piece);
    stage.touchMove(piece + CCPoint{20, 50});
    stage.touchMove(piece + CCPoint{-600, 50});
    EXPECT_EQ(pictures(), before);  // the finger must not drag the piece along
    stage.touchUp(piece + CCPoint{-600, 50});
}

TEST_F(EquipmentDialog, AReopenedDialogShowsTheResultOfALateReply) {
    stage.moveServer(1);
    stage.tap(inStore(CloudBoots));
    stage.tap("Wear");
    stage.run(0.1f);
    stage.scene()->getChildren().back()->removeFromParent();
    Openable::open("CCEquipmentDialog");
    stage.settle();
    EXPECT_EQ(worn(), 1);
    stage.tap(Boots);
    stage.run(0.3f);
    tap("Take off");
    EXPECT_EQ(worn(), 0);

    stage.moveServer(0.1);
    drag(inStore(CloudBoots), Slots);
    stage.moveServer(1);
    tap("Swap");
    stage.tap(TheSecond);
    stage.tap(SwapNow);
    stage.run(0.1f);
    stage.tap("Close");
    stage.settle();
    ASSERT_EQ(worn(), 0);
    stage.sent.clear();
    stage.tap(Boots);  // now the other general wears the boots
    tap("Take off");
    EXPECT_FALSE(stage.hasSent<Protocol::Packet_C2S_UnEquitItem>());
}

TEST_F(EquipmentDialog, TwoGeneralsCanSwapTheirEquipment) {
    const uint32_t other = G::generalList[1]->generalId;
    arrives("received(player.link, u32(C_2_S_EQUIP_ITEM) .. u32(" + std::to_string(other) +
            ") .. u32(rowOf(player.items, 4, 'itemId').uniqueId))");  // the other general puts on a coat
    drag(inStore(CloudBoots), Slots);
    tap("Swap");
    stage.tap(SwapNow);
    stage.run(0.1f);
    expect({"He can't swap with himself"});
    stage.tap(TheSecond);
    stage.run(0.1f);
    tap(SwapNow);
    expect({"They have swapped"});
    ASSERT_TRUE(worn() == 1 && G::getGeneralItems(other).size() == 1);
    EXPECT_EQ(G::getGeneralItems(general).front()->itemId, LeatherCoat);
    EXPECT_EQ(G::getGeneralItems(other).front()->itemId, CloudBoots);
}

// The tap also selects the felt boots in the storage. When their details arrive, the card must still show the boots
// that the general wears.
TEST_F(EquipmentDialog, TheCardShowsTheTappedPieceEvenIfDetailsOfAnotherArrive) {
    arrives(gives(FeltBoots));
    drag(inStore(CloudBoots), Slots);
    G::itemEquipmentInfoMap.clear();
    stage.tap(Boots);
    stage.settle();
    expect({"Cloud boots"});
    EXPECT_FALSE(stage.shows("Felt boots"));
}

TEST_F(EquipmentDialog, TheSlotTappedLastStaysSelectedWhenTheReplyForAnotherArrives) {
    const CCPoint coat{450, 216};
    drag(inStore(CloudBoots), Slots);
    drag(inStore(LeatherCoat), Slots);
    ASSERT_EQ(worn(), 2);
    stage.moveServer(0.5);
    stage.tap(Boots);
    stage.run(0.1f);
    stage.tap("Take off");
    stage.run(0.2f);
    stage.tap(coat);
    stage.settle();
    EXPECT_EQ(worn(), 1);
    expect({"Leather coat"});
    arrives(gives(HeavensBlade));
    stage.run(0.3f);
    stage.tap("Take off");
    stage.settle();
    EXPECT_EQ(worn(), 0);
}

TEST_F(EquipmentDialog, ASecondPieceCanBeTakenOffBeforeTheFirstReply) {
    const CCPoint coat{450, 216};
    drag(inStore(CloudBoots), Slots);
    drag(inStore(LeatherCoat), Slots);
    stage.moveServer(0.5);
    for (const CCPoint place : {Boots, coat}) {
        stage.tap(place);
        stage.run(0.2f);
        stage.tap("Take off");
        stage.run(0.2f);
    }
    stage.settle();
    EXPECT_EQ(worn(), 0);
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
    ASSERT_EQ(worn(), 1);
    const uint32_t piece = G::getGeneralItems(general).front()->uniqueId;
    stage.sent.clear();
    stage.touchMove(Slots);
    stage.touchUp(Slots);
    stage.settle();
    EXPECT_FALSE(stage.hasSent<Protocol::Packet_C2S_EquipItem>());
    // If the server still answers such a request, it names the same piece as the replaced one.
    const Protocol::Packet_S2C_ItemChangeRes again{.generalId = general, .uniqueId = piece, .replacedId = piece};
    arrives(sends(S_2_C_ITEM_CHAGE_RES, again));
    EXPECT_EQ(worn(), 1);
}

TEST_F(EquipmentDialog, TheOpenSwapDialogShowsANewPieceAsSoonAsTheGeneralWearsIt) {
    // True if this node, or one inside it, has the picture.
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
    ASSERT_EQ(worn(), 1);
    const auto& open = stage.scene()->getChildren();
    const auto swap = std::ranges::find_if(open, [](CCNode* node) { return dynamic_cast<CCExchangeEp*>(node); });
    ASSERT_NE(swap, open.end());
    EXPECT_TRUE(shows(shows, *swap, "Image/Item/cloud_boots.png"));
}

TEST_F(EquipmentDialog, PuttingOnAPieceRaisesTheFightForceEvenIfTheDialogClosesFirst) {
    tellWearerLast();
    const int32_t before = CCDataTools::resetFormationPower();
    stage.tap(inStore(CloudBoots));
    stage.tap("Wear");
    stage.run(0.05f);
    stage.tap(CloseDialog);
    stage.settle();
    stage.run(2);
    EXPECT_GE(CCDataTools::resetFormationPower(), before + Rise);
}

TEST_F(EquipmentDialog, ASwapChangesTheFightForceOfBothGenerals) {
    const uint32_t other = G::generalList[1]->generalId;
    arrives("player.formations[1].places[5] = " + std::to_string(general) + " player.formations[1].places[4] = " +
            std::to_string(other) + " received(player.link, u32(C_2_S_FORMATION_INFO))");
    stage.server(DefinesSendStronger + on(C_2_S_EXCHANGE_ITEM,
                                          "send(S_2_C_EXCHANGE_ITEM, u8(0)) "
                                          "sendStronger(message:u16()) sendStronger(message:u16())"));
    const int32_t before = CCDataTools::resetFormationPower();
    tap("Swap");
    stage.tap(TheSecond);
    stage.run(0.1f);
    stage.tap(SwapNow);
    stage.settle();
    stage.run(2);
    EXPECT_GE(CCDataTools::resetFormationPower(), before + 2 * Rise);
}

TEST_F(ItemGrids, TheCardStopsShowingAnItemAsSoonAsAnotherIsTapped) {
    open("CCStorageDialog");
    const auto placeOfItem = [&](int itemId) {
        const int place = placeOf(G::getStorageItems(), itemId);
        return CCPoint{12 + 27 - 10 + 28 + 85 * float(place % 6), 60 + 70 + 335 - 68 - 28 - 90 * float(place / 6)};
    };
    tap(placeOfItem(HeavensBlade));
    expect({"Heaven's blade"});
    // The details of the boots must load first.
    G::itemEquipmentInfoMap.erase(G::getStorageItems()[size_t(placeOf(G::getStorageItems(), CloudBoots))]->uniqueId);
    stage.tap(placeOfItem(CloudBoots));
    stage.frame();
    EXPECT_FALSE(stage.shows("Heaven's blade"));
    EXPECT_FALSE(stage.shows("Lock"));
}

}  // namespace
