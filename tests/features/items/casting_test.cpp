// Tests the casting of equipment, and the utensils, which help the whole army.
#include <algorithm>

#include "config/lookups/entries.h"
#include "features/items/CCItemCastDialog.h"
#include "net/messages/character.h"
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
    static uint32_t idOf(int itemId) {
        const auto found = std::ranges::find(G::itemList, itemId, &ItemData::itemId);
        return found == G::itemList.end() ? 0 : (*found)->uniqueId;
    }
    void locks(int itemId) {
        const Packet_S2C_EquipBind locked{.uniqueId = idOf(itemId), .lockSeconds = -1, .bindType = 1};
        arrives("local one = findItem(" + std::to_string(locked.uniqueId) + ") one.lock, one.bind = -1, 1 " +
                sends(S_2_C_EQUIP_BIND, locked));
    }
    static CCPoint placeIn(const Items& items, int itemId, CCPoint first, float step) {
        const int place = int(std::ranges::find(items, itemId, &ItemData::itemId) - items.begin());
        return {first.x + step * float(place % 3), first.y - 90 * float(place / 3)};
    }
    void drag(CCPoint from, CCPoint to) {
        const float way = to.x > from.x ? 22.f : -22.f;
        dragVia(from, {from.x + way, from.y}, to);
    }
};

struct Casting : DraggedItems {
    CCPoint listed(int itemId) const { return placeIn(G::getCanCastItems(), itemId, {63, 360}, 78); }
    static constexpr CCPoint Source{506, 331}, FirstMaterial{596, 331}, List{200, 100};
};

TEST_F(Casting, TheNewPieceKeepsTheExtraAttributesOfTheOldOne) {
    open("CCIntensifyDialog");
    auto* smithy = dynamic_cast<CCDialogBase1*>(stage.scene()->getChildren().back());
    ASSERT_TRUE(smithy);
    const uint32_t glaive = idOf(SteelGlaive);
    addToScene(make<CCItemCastDialog>(glaive, smithy));
    stage.run(0.3f);
    // The casting costs 40 orange jades. The player has 60 purple and 230 orange ones.
    expect({"Steel glaive", "Jade stone", "Soul shard", "40", "60", "230"});
    const uint32_t wearer = ItemStore::find(glaive)->generalId;
    const std::array extra = ItemStore::findDetails(glaive)->attrValues;
    const int oldLevel = 12, level = CCItemCastDialog::levelAfter(CCDataTools::getItemInfo(SteelGlaive),
                                                                  CCDataTools::getItemInfo(DragonHalberd), oldLevel);
    tap("Cast");
    tap("Cast");  // sends nothing, because the first tap has used up the piece
    EXPECT_FALSE(ItemStore::find(glaive) || idOf(JadeStone) || idOf(SoulShard));
    const ItemData* made = *std::ranges::max_element(G::itemList, {}, &ItemData::uniqueId);
    EXPECT_EQ(made->itemId, DragonHalberd);
    EXPECT_EQ(made->generalId, wearer);
    EXPECT_EQ(ItemStore::findDetails(made->uniqueId)->attrValues, extra);
    EXPECT_EQ(ItemStore::findDetails(made->uniqueId)->strengthenLevel, level);
    stage.run(1.5f);
    expect({"190"});  // the orange jades that are left
    EXPECT_FALSE(stage.shows("Jade stone"));
    tap(CloseDialog);
    stage.run(0.3f);
    EXPECT_TRUE(smithy->isRunning());
    EXPECT_FALSE(stage.shows("Image/Item/steel_glaive.png"));
}

TEST_F(Casting, APieceCannotBeCastIfAMaterialOrJadesAreMissing) {
    open("CCItemCastDialog");
    drag(listed(JadeStone), FirstMaterial);
    expect({"Choose a piece first"});
    drag(listed(BronzeSword), Source);
    expect({"Bronze sword", "20"});  // the price in purple jades
    drag(listed(TrainingOrder), FirstMaterial);
    expect({"It takes another material"});
    drag(FirstMaterial, {700, 100});
    expect({"Drag it back onto the list"});
    drag(FirstMaterial, List);
    tap("Cast");
    expect({"You lack materials"});
    drag(listed(JadeStone), FirstMaterial);
    G::clientPurpleNum = 19;
    tap("Cast");
    expect({"Not enough jades"});
    EXPECT_FALSE(stage.hasSent<Packet_C2S_EtchedHouseCasting>());
    drag(Source, List);
    tap("Cast");
    expect({"Choose a piece to cast"});
}

TEST_F(Casting, LockedMaterialsCannotBeUsed) {
    open("CCItemCastDialog");
    locks(JadeStone);
    drag(listed(BronzeSword), Source);
    tap("Cast");
    expect({"You lack materials"});
    drag(listed(JadeStone), FirstMaterial);
    expect({"The piece is locked"});
    tap("Cast");
    EXPECT_FALSE(stage.hasSent<Packet_C2S_EtchedHouseCasting>());
}

// The player chooses the glaive while the details of the sword are still on their way.
TEST_F(Casting, ThePieceChosenLastStaysInTheSlotEvenIfAnotherLoadsLater) {
    open("CCItemCastDialog");
    drag(listed(SteelGlaive), Source);
    for (const int itemId : {BronzeSword, SteelGlaive}) {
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

// The sword and the glaive need the same materials. While the glaive is being cast, the player chooses the sword.
TEST_F(Casting, AMaterialUsedInOneCastingCannotBeUsedInTheNext) {
    open("CCItemCastDialog");
    for (int itemId : {BronzeSword, SteelGlaive})
        drag(listed(itemId), Source), stage.settle();  // loads the details of both
    stage.tap("Cast");
    drag(listed(BronzeSword), Source);
    stage.settle();
    EXPECT_FALSE(idOf(JadeStone));
    tap("Cast");
    expect({"You lack materials"});
    EXPECT_EQ(stage.timesSent<Packet_C2S_EtchedHouseCasting>(), 1);
    stage.run(1.5f);
    EXPECT_FALSE(stage.shows("Image/Item/jade_stone.png"));
}

TEST_F(Casting, APieceAboveLevel1LosesLevelsWhenCastIntoAnotherTypeOrQuality) {
    const auto levelAfter = [](SampleItem from, SampleItem to, int level) {
        return CCItemCastDialog::levelAfter(CCDataTools::getItemInfo(from), CCDataTools::getItemInfo(to), level);
    };
    const struct {
        SampleItem from, to;
        int level, reached;
    } cases[] = {{BronzeSword, ScaleArmour, 1, 1},     {BronzeSword, LongSpear, 0, 1},
                 {SteelGlaive, SteelGlaive, 0, 0},     {SteelGlaive, SteelGlaive, 90, 90},
                 {DragonHalberd, SteelGlaive, 50, 49}, {SteelGlaive, DragonHalberd, 2, 1},
                 {SteelGlaive, WarCloak, 50, 46}};
    for (const auto& c : cases) EXPECT_EQ(levelAfter(c.from, c.to, c.level), c.reached) << c.from << " " << c.level;
    EXPECT_LT(levelAfter(SteelGlaive, DragonHalberd, 50), 45);
}

struct Utensils : DraggedItems {
    Utensils() { open("CCGenralFightEq"); }
    CCPoint listed(int itemId) const { return placeIn(G::getUtensilsItems(), itemId, {85, 365}, 85); }
    static constexpr CCPoint InUse{492, 300}, Left{425, 230}, Right{563, 230}, Outside{500, 150}, ComposeTab{512, 418},
        ComposeButton{430, 34};
    // The first two utensils are being combined. The other three are in use.
    const std::array<uint32_t, 5>& worn = G::charInfo.wornItems;
};

TEST_F(Utensils, CanBeDraggedIntoUseAndBackIntoTheStorage) {
    const uint32_t stored = G::charInfo.storageUsed;
    drag(listed(SignalHorn), Outside);
    EXPECT_EQ(worn[2], 0u);
    drag(listed(SignalHorn), InUse);
    EXPECT_EQ(worn[2], idOf(SignalHorn));
    EXPECT_EQ(G::charInfo.storageUsed, stored - 1);
    drag(listed(GoldenBanner), InUse);  // replaces the previous one
    EXPECT_EQ(worn[2], idOf(GoldenBanner));
    EXPECT_EQ(G::charInfo.storageUsed, stored - 1);
    const uint32_t size = std::exchange(G::charInfo.storageSize, stored - 1);
    drag(InUse, Outside);
    expect({"The store is full"});
    G::charInfo.storageSize = size;
    drag(InUse, InUse);  // takes the utensil out of use, wherever the player drops it
    EXPECT_EQ(worn[2], 0u);
    EXPECT_EQ(G::charInfo.storageUsed, stored);
}

// The player has only one utensil, so the list is empty once it is in use. The second "Use" must not do anything.
TEST_F(Utensils, TheLastUtensilCannotBeUsedInTwoSlots) {
    arrives(
        "local drum, horn = 25, 26 for _, item in ipairs { unpack(player.items) } do "
        "if item.itemId == drum or item.itemId == horn then takeItem(item.uniqueId) end end");
    open("CCGenralFightEq");
    stage.tap(InUse);
    tap("Use");
    ASSERT_EQ(worn[2], idOf(GoldenBanner));
    stage.tap({425, 190});  // the next slot
    tap("Use");
    EXPECT_EQ(worn[3], 0u);
}

TEST_F(Utensils, AUtensilInUseStrengthensTheArmy) {
    // The army fights against guards whose fight force is 6% higher.
    const auto beatsGuards = [this] {
        return stage.atServer("tostring(isStronger(me(), { name = 'Guards', force = playerForce() * 1.06 }))");
    };
    arrives("player.soldiers = 1000000 sendStocks()");
    EXPECT_EQ(beatsGuards(), "false");
    drag(listed(GoldenBanner), InUse);
    EXPECT_EQ(beatsGuards(), "true");
}

TEST_F(Utensils, TwoEqualUtensilsCombineIntoABetterOne) {
    stage.tap(ComposeTab);
    drag(listed(WarDrum), Left);
    drag(listed(SignalHorn), Right);
    expect({"They must be of one kind"});
    EXPECT_EQ(worn[1], 0u);
    stage.tap(Right);
    stage.tap(listed(WarDrum));
    tap("Put in");
    EXPECT_NE(worn[1], 0u);
    G::itemMap.at(worn[0]).bindType = 1;
    tap(ComposeButton);
    expect({"The piece is locked"});
    EXPECT_FALSE(stage.hasSent<Packet_C2S_CompositeItem>());
    G::itemMap.at(worn[0]).bindType = 0;
    stage.tap(ComposeButton);
    stage.run(0.3f);
    EXPECT_EQ(ItemStore::find(worn[0])->itemId, SignalHorn);
    EXPECT_EQ(worn[1], 0u);
}

TEST_F(Utensils, TheJoinAllButtonCombinesSeveralPairsOfEqualUtensils) {
    const auto count = [](int itemId) { return std::ranges::count(G::itemList, itemId, &ItemData::itemId); };
    arrives("local warDrum = 25 grant(Item, warDrum, 2)");
    EXPECT_EQ(count(WarDrum), 5);
    tap("Join all");
    tap("OK");
    EXPECT_EQ(count(WarDrum), 1);
    EXPECT_EQ(count(SignalHorn), 1 + 2);
}

TEST_F(Casting, TheNextPieceCanBeChosenDuringTheCastingAnimation) {
    open("CCItemCastDialog");
    const CCPoint sword = listed(BronzeSword);
    drag(listed(SteelGlaive), Source);
    tap("Cast");
    stage.sent.clear();
    tap("Cast");
    expect({"Choose a piece to cast"});
    EXPECT_FALSE(stage.hasSent<Packet_C2S_EtchedHouseCasting>());
    drag(sword, Source);
    stage.run(1.5f);
    expect({"Bronze sword"});
}

TEST_F(Casting, TheOldPieceDisappearsFromTheSmithyEvenIfTheCastingDialogClosesFirst) {
    open("CCIntensifyDialog");
    auto* smithy = dynamic_cast<CCDialogBase1*>(stage.scene()->getChildren().back());
    addToScene(make<CCItemCastDialog>(idOf(SteelGlaive), smithy));
    stage.settle();
    stage.tap("Cast");
    stage.tap(CloseDialog);
    stage.settle();
    EXPECT_FALSE(stage.shows("CCItemCastDialog") || stage.shows("Image/Item/steel_glaive.png"));
}

}  // namespace
