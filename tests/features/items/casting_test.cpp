// Tests the casting of equipment, and the utensils, which help the whole army.
#include <algorithm>

#include "config/lookups/entries.h"
#include "engine/Clock.h"
#include "features/items/CCItemCastDialog.h"
#include "net/messages/character.h"
#include "net/messages/generals.h"
#include "SampleItems.h"
#include "state/GlobelValue.h"
#include "state/ItemStore.h"
#include "state/smithy.h"
#include "support/PlayerTest.h"

namespace {

namespace G = GlobelValue;
using namespace Protocol;
using Items = std::vector<ItemData*>;

struct DraggedItems : PlayerTest {
    // Returns the unique id of an item that the player has, or 0.
    static uint32_t idOf(int itemId) {
        const auto found = std::ranges::find(G::itemList, itemId, &ItemData::itemId);
        return found == G::itemList.end() ? 0 : (*found)->uniqueId;
    }
    // Returns the position of an item in a list with three items in a row.
    static CCPoint placeIn(const Items& items, int itemId, CCPoint firstItem, float columnWidth) {
        const int place = int(std::ranges::find(items, itemId, &ItemData::itemId) - items.begin());
        const float rowHeight = 90;
        return {firstItem.x + columnWidth * float(place % 3), firstItem.y - rowHeight * float(place / 3)};
    }
    void drag(CCPoint from, CCPoint to) {
        const float sideways = to.x > from.x ? 22.f : -22.f;  // a finger that moves up or down would scroll the list
        dragVia(from, {from.x + sideways, from.y}, to);
    }
};

// To cast a piece of equipment, the player taps it in the list, or drags it onto the slot `Source`. The dialog then
// fills the two slots for the materials by itself, if he has them. The bronze sword and the steel glaive both need a
// jade stone and a soul shard. The player has only one of each.
struct Casting : DraggedItems {
    static constexpr CCPoint Result{359, 321}, Source{506, 331}, FirstMaterial{596, 331}, List{200, 100};
    static constexpr float Animation = 1.5f;  // seconds. After it, the dialog lists the new items.

    CCPoint listed(int itemId) const { return placeIn(G::getCanCastItems(), itemId, {63, 360}, 78); }
    enum Lock : uint8_t { Plain = 1, Full };
    void lock(int itemId, Lock kind) {
        const int untilUnlocked = -1;
        const Packet_S2C_EquipBind locked{.uniqueId = idOf(itemId), .lockSeconds = untilUnlocked, .bindType = kind};
        arrives(fillText("local item = findItem({0}) item.lock, item.bind = {1}, {2} ",
                         {to_str(locked.uniqueId), to_str(untilUnlocked), to_str(int(kind))}) +
                sends(S_2_C_EQUIP_BIND, locked));
    }
    // Returns the level of the new piece `to` if the old piece `from` has this `level`.
    static int levelAfter(SampleItem from, SampleItem to, int level) {
        return CCItemCastDialog::levelAfter(CCDataTools::getItemInfo(from), CCDataTools::getItemInfo(to), level);
    }
};

// The player has opened the casting dialog from the smithy, to cast his steel glaive into a dragon halberd. He has 60
// purple and 230 orange jades.
struct CastingFromTheSmithy : Casting {
    uint32_t glaive = 0;

    CastingFromTheSmithy() {
        open("CCIntensifyDialog", "player.jades = { 60, 230 } sendJades()");
        glaive = idOf(SteelGlaive);
        auto* smithy = dynamic_cast<CCDialogBase1*>(stage.scene()->getChildren().back());
        addToScene(make<CCItemCastDialog>(glaive, smithy));
        stage.settle();
    }
};

TEST_F(CastingFromTheSmithy, TheDialogShowsTheMaterialsAndThePriceInJades) {
    expect({"Steel glaive", "Jade stone", "Soul shard"});
    expect({"40"});         // the price in orange jades
    expect({"60", "230"});  // the player's purple and orange jades
}

TEST_F(CastingFromTheSmithy, AFingerOnTheResultShowsTheNewPiece) {
    stage.touchDown(Result);
    stage.run(0.1f);
    expect({"Dragon halberd", "+12", "+5"});  // with the extra attributes of the glaive
    stage.touchUp(Result);
    stage.run(0.1f);
    EXPECT_FALSE(stage.shows("Dragon halberd"));
}

TEST_F(CastingFromTheSmithy, TheNewPieceKeepsTheWearerAndTheExtraAttributesButLosesLevels) {
    const uint32_t wearer = ItemStore::find(glaive)->generalId;
    const ItemStore::Details old = *ItemStore::findDetails(glaive);
    tap("Cast");
    const ItemData& newest = **std::ranges::max_element(G::itemList, {}, &ItemData::uniqueId);
    EXPECT_EQ(newest.itemId, DragonHalberd);
    EXPECT_EQ(newest.generalId, wearer);
    const ItemStore::Details& details = *ItemStore::findDetails(newest.uniqueId);
    EXPECT_EQ(details.attrValues, old.attrValues);
    EXPECT_LT(details.strengthenLevel, old.strengthenLevel);
    EXPECT_EQ(details.strengthenLevel, levelAfter(SteelGlaive, DragonHalberd, old.strengthenLevel));
}

TEST_F(CastingFromTheSmithy, TheNewPieceMakesItsWearerStronger) {
    const auto& wearer = G::generalMap.at(ItemStore::find(glaive)->generalId);
    const int attack = wearer.combatAttrs[0];
    tap("Cast");
    EXPECT_GT(wearer.combatAttrs[0], attack);
}

TEST_F(CastingFromTheSmithy, ACastingUsesUpThePieceTheMaterialsAndTheJades) {
    tap("Cast");
    EXPECT_FALSE(ItemStore::find(glaive) || idOf(JadeStone) || idOf(SoulShard));
    stage.run(Animation);
    expect({"190"});  // 230 orange jades, less the price of 40
    EXPECT_FALSE(stage.shows("Jade stone"));
}

TEST_F(CastingFromTheSmithy, TheOldPieceDisappearsFromTheSmithy) {
    tap("Cast");
    stage.run(Animation);
    tap(CloseDialog);
    expect({"CCIntensifyDialog"});
    EXPECT_FALSE(stage.shows("CCItemCastDialog") || stage.shows("Image/Item/steel_glaive.png"));
}

TEST_F(CastingFromTheSmithy, TheOldPieceDisappearsFromTheSmithyEvenIfTheCastingDialogClosesBeforeTheReply) {
    stage.tap("Cast");
    stage.tap(CloseDialog);
    stage.settle();
    EXPECT_FALSE(stage.shows("CCItemCastDialog") || stage.shows("Image/Item/steel_glaive.png"));
}

TEST_F(Casting, AMaterialIsOnlyAcceptedForAPieceThatNeedsIt) {
    open("CCItemCastDialog");
    drag(listed(JadeStone), FirstMaterial);
    expect({"Choose a piece first"});
    drag(listed(BronzeSword), Source);
    drag(listed(TrainingOrder), FirstMaterial);  // the sword needs a jade stone
    expect({"It takes another material"});
}

TEST_F(Casting, AMaterialLeavesItsSlotOnlyIfItIsDraggedBackOntoTheList) {
    open("CCItemCastDialog");
    drag(listed(BronzeSword), Source);
    const CCPoint besideTheList{700, 100};
    drag(FirstMaterial, besideTheList);
    expect({"Drag it back onto the list"});
    drag(FirstMaterial, List);
    tap("Cast");
    expect({"You lack materials"});
    EXPECT_FALSE(stage.hasSent<Packet_C2S_EtchedHouseCasting>());
}

TEST_F(Casting, ASwordCosts20PurpleJadesAndAGlaive40OrangeJades) {
    arrives(gives(JadeStone) + gives(SoulShard));  // so he has the materials for both
    open("CCItemCastDialog");
    const std::tuple<SampleItem, int, int&> cases[] = {{BronzeSword, 20, G::clientPurpleNum},
                                                       {SteelGlaive, 40, G::clientOrangeNum}};
    for (const auto& [piece, price, jades] : cases) {
        tap(listed(piece));
        expect({std::to_string(price).c_str()});
        G::clientPurpleNum = G::clientOrangeNum = 0;
        jades = price - 1;
        tap("Cast");
        expect({"Not enough jades"});
        EXPECT_FALSE(stage.hasSent<Packet_C2S_EtchedHouseCasting>());
        jades = price;
        tap("Cast");
        EXPECT_TRUE(stage.hasSent<Packet_C2S_EtchedHouseCasting>());
        stage.run(Animation);
        stage.sent.clear();
    }
}

TEST_F(Casting, ThePlayerCanAskWhereToFindAMissingMaterial) {
    open("CCItemCastDialog");
    tap(listed(LongSpear));
    tap("Where from?");
    expect({"Star iron is won from"});  // above a list of campaigns
}

TEST_F(Casting, TheCastButtonAsksForAPieceIfItsSlotIsEmpty) {
    open("CCItemCastDialog");
    drag(listed(BronzeSword), Source);
    drag(Source, List);
    tap("Cast");
    expect({"Choose a piece to cast"});
}

TEST_F(Casting, ALockedMaterialIsNeitherUsedByItselfNorWhenDraggedIntoItsSlot) {
    open("CCItemCastDialog");
    lock(JadeStone, Plain);
    drag(listed(BronzeSword), Source);
    tap("Cast");
    expect({"You lack materials"});
    drag(listed(JadeStone), FirstMaterial);
    expect({"The piece is locked"});
    tap("Cast");
    EXPECT_FALSE(stage.hasSent<Packet_C2S_EtchedHouseCasting>());
}

TEST_F(Casting, AFullyLockedPieceCannotBeCast) {
    open("CCItemCastDialog");
    drag(listed(BronzeSword), Source);
    lock(BronzeSword, Full);
    tap("Cast");
    expect({"A fully locked piece can't be recast"});
    EXPECT_FALSE(stage.hasSent<Packet_C2S_EtchedHouseCasting>());
    lock(BronzeSword, Plain);  // the plain lock only forbids selling it or using it up
    tap("Cast");
    EXPECT_TRUE(stage.hasSent<Packet_C2S_EtchedHouseCasting>());
}

TEST_F(Casting, AMaterialCanBeUsedAfterItsUnlockingEvenIfItsCardWasNeverOpened) {
    const int unlocking = 2 * 3600;
    for (const int untilLogin : {unlocking / 2, unlocking}) {  // the player logs in during the unlocking, or after it
        SCOPED_TRACE(untilLogin);
        stage.server(fillText("local item = rowOf(player.items, {0}, 'itemId') item.lock, item.bind = now() + {1}, 1",
                              {to_str(int(JadeStone)), to_str(unlocking)}));
        Clock::advance(untilLogin);
        logIn("newcomer");
        Clock::advance(unlocking - untilLogin);
        stage.sent.clear();
        open("CCItemCastDialog", "unanswered(C_2_S_ETCHED_HOUSE_CASTING)");
        drag(listed(BronzeSword), Source);
        tap("Cast");
        EXPECT_TRUE(stage.hasSent<Packet_C2S_EtchedHouseCasting>());
        closeScreens();
    }
}

// The player chooses the glaive while the details of the sword are still on their way.
TEST_F(Casting, ThePieceChosenLastStaysInTheSlotEvenIfAnotherLoadsLater) {
    open("CCItemCastDialog");
    drag(listed(SteelGlaive), Source);  // loads the details of the glaive, so that it needs no loading below
    for (const int itemId : {BronzeSword, SteelGlaive}) {
        // Unlike `drag`, these touches don't wait for the server.
        const CCPoint from = listed(itemId);
        stage.touchDown(from);
        stage.touchMove({from.x + 22, from.y});
        stage.touchMove(Source);
        stage.touchUp(Source);
    }
    stage.settle();
    expect({"Steel glaive"});
    EXPECT_FALSE(stage.shows("Bronze sword"));
}

// While the glaive is being cast, the player chooses the sword, which needs the same materials.
TEST_F(Casting, AMaterialUsedInOneCastingCannotBeUsedInTheNext) {
    open("CCItemCastDialog");
    drag(listed(BronzeSword), Source);  // loads the details of the sword, so that it needs no loading below
    drag(listed(SteelGlaive), Source);
    stage.tap("Cast");
    drag(listed(BronzeSword), Source);
    EXPECT_FALSE(idOf(JadeStone));  // the first casting has used up the only one
    tap("Cast");
    expect({"You lack materials"});
    EXPECT_EQ(stage.timesSent<Packet_C2S_EtchedHouseCasting>(), 1);
    stage.run(Animation);
    EXPECT_FALSE(stage.shows("Image/Item/jade_stone.png"));  // its slot is empty now
}

TEST_F(Casting, ASecondTapOnCastSendsNothingDuringTheAnimation) {
    open("CCItemCastDialog");
    drag(listed(SteelGlaive), Source);
    tap("Cast");
    stage.sent.clear();
    tap("Cast");
    expect({"Choose a piece to cast"});  // the old piece is already gone
    EXPECT_FALSE(stage.hasSent<Packet_C2S_EtchedHouseCasting>());
}

TEST_F(Casting, APieceChosenDuringTheAnimationStaysInTheSlot) {
    open("CCItemCastDialog");
    const CCPoint sword = listed(BronzeSword);  // the list stays as it is until the animation ends
    drag(listed(SteelGlaive), Source);
    tap("Cast");
    drag(sword, Source);
    stage.run(Animation);
    expect({"Bronze sword"});
}

TEST_F(Casting, APieceKeepsItsLevelIfCastIntoOneOfTheSameTypeAndQuality) {
    EXPECT_EQ(levelAfter(SteelGlaive, SteelGlaive, 90), 90);
    EXPECT_EQ(levelAfter(SteelGlaive, SteelGlaive, 0), 0);
}

// The silver spent on the levels of the old piece pays for levels of the new one.
TEST_F(Casting, APieceLosesLevelsIfCastIntoAnotherTypeOrQuality) {
    EXPECT_EQ(levelAfter(SteelGlaive, DragonHalberd, 2), 1);
    // Each level of a cloak costs a third more, so the silver for level 50 of a glaive is only enough for level 46.
    EXPECT_EQ(levelAfter(SteelGlaive, WarCloak, 50), 46);
    EXPECT_EQ(levelAfter(DragonHalberd, SteelGlaive, 50), 49);  // a glaive is cheaper, but one level is always lost
    EXPECT_LT(levelAfter(SteelGlaive, DragonHalberd, 50), 46);  // a halberd is far more expensive than a cloak
}

TEST_F(Casting, APieceCastIntoAnotherTypeOrQualityHasAtLeastLevel1) {
    EXPECT_EQ(levelAfter(BronzeSword, ScaleArmour, 1), 1);  // although a level is lost
    EXPECT_EQ(levelAfter(BronzeSword, LongSpear, 0), 1);    // although the sword has never been strengthened
}

// The player has three war drums, a signal horn and a golden banner.
struct Utensils : DraggedItems {
    Utensils() { open("CCGenralFightEq"); }
    CCPoint listed(int itemId) const { return placeIn(G::getUtensilsItems(), itemId, {85, 365}, 85); }
    static auto count(int itemId) { return std::ranges::count(G::itemList, itemId, &ItemData::itemId); }

    // The slots on the page "Use". A utensil in one of them helps the army.
    static constexpr CCPoint InUse{492, 300}, SecondInUse{425, 190}, OutsideTheSlots{500, 150};
    // The page on which two utensils are combined into a better one
    static constexpr CCPoint ComposeTab{512, 418}, Left{425, 230}, Right{563, 230}, ComposeButton{430, 34};
    // The ids of the utensils in these slots, 0 for an empty slot
    const uint32_t &left = G::charInfo.wornItems[0], &right = G::charInfo.wornItems[1],
                   &inUse = G::charInfo.wornItems[2], &secondInUse = G::charInfo.wornItems[3];
};

TEST_F(Utensils, AUtensilLeavesTheStorageWhenItIsDraggedIntoASlot) {
    const uint32_t stored = G::charInfo.storageUsed;
    drag(listed(SignalHorn), OutsideTheSlots);
    EXPECT_EQ(inUse, 0u);
    drag(listed(SignalHorn), InUse);
    EXPECT_EQ(inUse, idOf(SignalHorn));
    EXPECT_EQ(G::charInfo.storageUsed, stored - 1);
}

TEST_F(Utensils, TheTakeOffButtonReturnsTheSelectedUtensilToTheStorage) {
    drag(listed(SignalHorn), InUse);
    drag(listed(GoldenBanner), SecondInUse);
    stage.tap(InUse);
    tap("Take off");
    expect({"It is back in the store"});
    EXPECT_EQ(inUse, 0u);
    EXPECT_EQ(secondInUse, idOf(GoldenBanner));
    const int firstSlot = 0;
    EXPECT_EQ(stage.lastSent<Packet_C2S_UnEquipGFItem>().slot, firstSlot);
}

TEST_F(Utensils, AUtensilDraggedOntoAnotherReplacesIt) {
    const uint32_t stored = G::charInfo.storageUsed;
    drag(listed(SignalHorn), InUse);
    drag(listed(GoldenBanner), InUse);
    EXPECT_EQ(inUse, idOf(GoldenBanner));
    EXPECT_EQ(G::charInfo.storageUsed, stored - 1);  // the horn is back in the storage
}

TEST_F(Utensils, AUtensilDraggedOffItsSlotReturnsToTheStorageWhereverItIsDropped) {
    const uint32_t stored = G::charInfo.storageUsed;
    for (const CCPoint target : {OutsideTheSlots, InUse}) {  // even if it is dropped on its own slot
        drag(listed(SignalHorn), InUse);
        drag(InUse, target);
        EXPECT_EQ(inUse, 0u);
        EXPECT_EQ(G::charInfo.storageUsed, stored);
    }
}

TEST_F(Utensils, AUtensilStaysInItsSlotIfTheStorageIsFull) {
    drag(listed(SignalHorn), InUse);
    G::charInfo.storageSize = G::charInfo.storageUsed;
    drag(InUse, OutsideTheSlots);
    expect({"The store is full"});
    EXPECT_EQ(inUse, idOf(SignalHorn));
}

// Once the only utensil is in use, the list is empty. The second "Use" must not do anything.
TEST_F(Utensils, TheLastUtensilCannotBeUsedInTwoSlots) {
    arrives(takesAll(WarDrum) + takesAll(SignalHorn));  // leaves only the golden banner
    stage.tap(InUse);
    tap("Use");
    ASSERT_EQ(inUse, idOf(GoldenBanner));
    stage.tap(SecondInUse);
    tap("Use");
    EXPECT_EQ(secondInUse, 0u);
}

// Checks the sample server, on which other tests rely.
// The golden banner has the effect 60.7, which means 6.07 percent.
TEST_F(Utensils, AGoldenBannerInUseMakesTheArmySixPercentStronger) {
    const auto beatsArmyThatIsSixPercentStronger = [this] {
        return stage.atServer("tostring(isStronger(me(), { name = 'Guards', force = playerForce() * 1.06 }))");
    };
    EXPECT_EQ(beatsArmyThatIsSixPercentStronger(), "false");
    drag(listed(GoldenBanner), InUse);
    EXPECT_EQ(beatsArmyThatIsSixPercentStronger(), "true");
}

TEST_F(Utensils, TwoEqualUtensilsCombineIntoABetterOne) {
    stage.tap(ComposeTab);
    drag(listed(WarDrum), Left);
    stage.tap(Right);
    tap(listed(WarDrum));  // another drum
    expect({"War drum"});  // on the card
    tap("Put in");         // does the same as dragging
    EXPECT_NE(right, 0u);
    tap(ComposeButton);
    EXPECT_EQ(ItemStore::find(left)->itemId, SignalHorn);
    EXPECT_EQ(right, 0u);
    EXPECT_EQ(count(WarDrum), 1);  // he had three
    tap(Left);
    expect({"Signal horn"});
}

TEST_F(Utensils, TheReturnButtonTakesAUtensilOutAgainInsteadOfCombiningIt) {
    stage.tap(ComposeTab);
    drag(listed(WarDrum), Left);
    stage.tap(Left);
    tap("Return");
    EXPECT_EQ(left, 0u);
}

TEST_F(Utensils, UtensilsOfDifferentKindsCannotBeCombined) {
    stage.tap(ComposeTab);
    drag(listed(WarDrum), Left);
    drag(listed(SignalHorn), Right);
    expect({"They must be of one kind"});
    EXPECT_EQ(right, 0u);
}

TEST_F(Utensils, ALockedUtensilCannotBeCombined) {
    stage.tap(ComposeTab);
    drag(listed(WarDrum), Left);
    drag(listed(WarDrum), Right);
    G::itemMap.at(left).bindType = 1;  // locked
    tap(ComposeButton);
    expect({"The piece is locked"});
    EXPECT_FALSE(stage.hasSent<Packet_C2S_CompositeItem>());
}

TEST_F(Utensils, TheJoinAllButtonCombinesAllPairsOfEqualUtensils) {
    closeScreens();
    open("CCGenralFightEq", takesAll(WarDrum) + takesAll(SignalHorn));
    for (int drums = 0; drums < 5; ++drums) arrives(gives(WarDrum));
    tap("Join all");
    tap("OK");
    expect({"Image/Item/signal_horn.png"});
    EXPECT_EQ(count(WarDrum), 1);  // two pairs have been combined, and one drum is left over
    EXPECT_EQ(count(SignalHorn), 2);
}

}  // namespace
