// Tests the smithy: strengthening, recasting and stones.

#include "state/smithy.h"

#include <algorithm>

#include "engine/Clock.h"
#include "net/messages/character.h"
#include "net/messages/generals.h"
#include "SampleItems.h"
#include "state/activities.h"
#include "state/Discount.h"
#include "state/equipment.h"
#include "state/events.h"
#include "state/fightForce.h"
#include "state/GlobelValue.h"
#include "state/items.h"
#include "state/ItemStore.h"
#include "support/PlayerTest.h"

namespace {

namespace G = GlobelValue;
using namespace Protocol;

struct Smithy : PlayerTest {
    void openAtLevel(int level) {
        // Ends the event that makes recasting cheaper.
        arrives("player.events[18] = nil player.buildings[1].level = " + std::to_string(level) + " sendCity()");
        open("CCIntensifyDialog");
        stage.run(0.3f);
    }
    static uint32_t idOf(int itemId) {
        const auto found = std::ranges::find(G::itemList, itemId, &ItemData::itemId);
        return found == G::itemList.end() ? 0 : (*found)->uniqueId;
    }
    static ItemStore::Details& detailsOf(int itemId) { return *ItemStore::findDetails(idOf(itemId)); }
    // Returns the position of an item in the grid at the left. On the pages "Recast" and "Stones", the grid leaves out
    // the items that are in the slots.
    CCPoint placeOf(int itemId) const {
        std::vector<ItemData*> items = G::getIntensifyItems();
        if (!stage.shows("Level down"))
            items = G::getIntensifyItemsWithoutRebuild(int(G::rebuildEqInfo.equipId), int(G::rebuildEqInfo.materialId),
                                                       true);
        const int place = int(std::ranges::find(items, itemId, &ItemData::itemId) - items.begin());
        return {12 + 27 - 10 + 28 + 84 * float(place % 4), 10 + 70 + 341 - 12 - 28 - 90 * float(place / 4)};
    }
    void choose(int itemId) {
        stage.tap(placeOf(itemId));
        stage.run(0.3f);
    }
    void drag(CCPoint from, CCPoint to) { dragVia(from, {from.x + 21, from.y}, to); }
    // Drags without waiting for answers that are still on their way.
    void dragAtOnce(CCPoint from, CCPoint to, float seconds = 0.1f) {
        stage.touchDown(from);
        stage.frame();
        stage.touchMove({from.x + 21, from.y});
        stage.touchMove(to);
        stage.run(seconds);
        stage.touchUp(to);
        stage.run(0.1f);
    }
    static constexpr CCPoint List{200, 300}, RecastPlace{445, 270}, MaterialPlace{555, 270}, StonePlace{480, 325};
};

TEST_F(Smithy, LoweringAPiecesLevelRefundsTheSilverForStrengthening) {
    openAtLevel(30);
    expect({"Levels"});
    EXPECT_FALSE(stage.shows("Recast"));  // appears at level 100
    choose(SteelGlaive);
    expect({"25", "21", "12 lv"});  // the price of level 13, and the refund for level 12
    const uint32_t silver = G::charInfo.silver;
    tap("Strengthen");
    expect({"[Steel glaive]", " worked", "13 lv", "29", "25"});
    EXPECT_EQ(G::charInfo.silver, silver - 25);
    tap("Level down");
    expect({"12 lv", "It brought "});
    EXPECT_EQ(G::charInfo.silver, silver);
    tap("To level 1");
    tap("OK");
    expect({"1 lv"});
    stage.sent.clear();
    tap("Level down");  // this button is disabled
    EXPECT_FALSE(stage.hasSent<Packet_C2S_EquipmentAction>());
}

// A second finger rests on another piece, and lifts while the question is open.
TEST_F(Smithy, OnlyThePieceForWhichThePlayerWasAskedFallsToLevel1) {
    openAtLevel(30);
    choose(SteelGlaive);
    const CCPoint other = placeOf(HeavensBlade);
    stage.touchDown(other, 1);
    tap("To level 1");
    stage.touchUp(other, 1);
    stage.run(0.3f);
    tap("OK");
    EXPECT_EQ(stage.lastSent<Packet_C2S_EquipmentAction>().uniqueId, idOf(SteelGlaive));
}

TEST_F(Smithy, IfLoweringAPiecesLevelFailsNoRefundIsAnnounced) {
    openAtLevel(30);
    choose(SteelGlaive);
    const Packet_S2C_EquipmentAction refusal{.result = 1, .uniqueId = idOf(SteelGlaive), .action = 2, .newLevel = 12};
    stage.server(on(C_2_S_EQUIPMENT_ACTION, sends(S_2_C_EQUIPMENT_ACTION, refusal)));
    tap("Level down");
    expect({" has failed", "12 lv"});
    EXPECT_FALSE(stage.shows("It brought "));
}

TEST_F(Smithy, StrengtheningRaisesTheAttackEvenIfTheSmithyIsClosedBeforeTheReply) {
    openAtLevel(30);
    choose(SteelGlaive);
    const Packet_S2C_EquipmentAction strengthened{.uniqueId = idOf(SteelGlaive), .action = 1, .newLevel = 212};
    stage.server(on(C_2_S_EQUIPMENT_ACTION, sends(S_2_C_EQUIPMENT_ACTION, strengthened)));
    const int force = CCDataTools::resetFormationPower(), attack = G::generalMap.at(1).combatAttrs[0];
    stage.tap("Strengthen");
    stage.run(0.05f);
    stage.tap({769, 449});  // closes the dialog
    stage.settle();
    EXPECT_EQ(G::generalMap.at(1).combatAttrs[0], attack + 200 * 110);  // 200 levels, which bring 110 each
    EXPECT_GT(CCDataTools::resetFormationPower(), force);
}

TEST_F(Smithy, ImpossibleLevelChangesShowTheReason) {
    openAtLevel(30);
    choose(SteelGlaive);
    ItemStore::Details& piece = detailsOf(SteelGlaive);
    const auto refuses = [&](const char* button, const char* text) {
        stage.sent.clear();
        tap(button);
        EXPECT_TRUE(stage.shows(text)) << text;
        EXPECT_FALSE(stage.hasSent<Packet_C2S_EquipmentAction>());
        stage.run(5);  // until the notices have disappeared
    };
    const uint32_t silver = std::exchange(G::charInfo.silver, 21);
    refuses("Strengthen", "Not enough silver");
    G::charInfo.silver = 2'000'000'000;
    refuses("Level down", "There is no room for the silver");
    G::charInfo.silver = silver;
    piece.lockSeconds = -1;
    refuses("Level down", "The piece is locked");
    piece.lockSeconds = 60;
    piece.arrived.at = Arrived::now() - 61;
    ItemStore::find(piece.uniqueId)->bindType = 2;  // the stricter kind of lock, which ended a second ago
    tap("Level down");
    expect({"11 lv"});
    EXPECT_EQ(piece.lockSeconds, 0);
    piece.strengthenLevel = 25;  // the storehouse has level 25, so the piece can't rise further
    refuses("Strengthen", "The storehouse must be raised first");
}

TEST_F(Smithy, StrengtheningAboveLevel200NeedsOrangeJades) {
    arrives("for _, one in ipairs(player.buildings) do one.level = 301 end");
    openAtLevel(301);
    stage.server("findItem(" + std::to_string(idOf(SteelGlaive)) + ").level = 200");
    choose(SteelGlaive);
    detailsOf(SteelGlaive).strengthenLevel = 200;
    G::charInfo.silver = 1'000'000;
    choose(DragonHalberd);
    choose(SteelGlaive);  // shows the glaive's new level and price
    expect({"201"});      // the price in orange jades
    G::clientOrangeNum = 200;
    tap("Strengthen");
    expect({"Not enough orange jades"});
    G::clientOrangeNum = 201;
    tap("Strengthen");
    tap("OK");
    EXPECT_EQ(stage.lastSent<Packet_C2S_EquipmentAction>().count, 1u);
}

TEST_F(Smithy, RecastValuesApplyOnlyAfterThePlayerAcceptsThem) {
    openAtLevel(130);
    tap("Recast");
    drag(placeOf(SteelGlaive), RecastPlace);
    expect({"Only divine pieces can be recast"});
    drag(placeOf(HeavensBlade), RecastPlace);
    EXPECT_EQ(G::rebuildEqInfo.equipId, idOf(HeavensBlade));
    expect({"Heaven's blade", "Take out"});
    const uint32_t silver = G::charInfo.silver;
    tap("Change");
    EXPECT_EQ(G::charInfo.silver, silver - 5000);
    expect({"Keep", "Accept", "-2", "+4"});
    EXPECT_FALSE(stage.shows("Take out") || stage.shows("Change"));
    drag(RecastPlace, List);
    tap("Stones");
    expect({"Accept the recasting first, or keep what the piece has"});
    EXPECT_EQ(G::rebuildEqInfo.equipId, idOf(HeavensBlade));
    tap("Keep");
    EXPECT_EQ(detailsOf(HeavensBlade).attrValues[0], 40);
    tap("Change");  // no value gets worse this time, so "Keep" is not offered
    EXPECT_FALSE(stage.shows("Keep"));
    tap("Accept");
    EXPECT_EQ(detailsOf(HeavensBlade).attrValues, (std::array{40. + 2, 0. + 1, 0. + 5}));
    drag(RecastPlace, List);
    EXPECT_EQ(G::rebuildEqInfo.equipId, 0u);
}

TEST_F(Smithy, APieceCannotBeTakenOutWhileItsRecastingIsUndecided) {
    openAtLevel(130);
    tap("Recast");
    drag(placeOf(HeavensBlade), RecastPlace);
    tap("Change");
    stage.tap(RecastPlace);
    EXPECT_FALSE(stage.shows("Take out"));
    constexpr double none = Packet_S2C_LoadRebuildInfo::NoResult;
    G::rebuildEqInfo.results = {1, none, none};
    drag(RecastPlace, List);
    expect({"A change still waits for you"});
    EXPECT_FALSE(stage.hasSent<Packet_C2S_RebuildEquipUnload>());
}

TEST_F(Smithy, RecastingUsesUpThePieceInTheMaterialSlot) {
    openAtLevel(130);
    arrives(gives(HeavensBlade));
    tap("Recast");
    choose(HeavensBlade);
    tap("Put in");
    drag(placeOf(HeavensBlade), MaterialPlace);
    // The slot for the material is disabled until the player taps "Material".
    EXPECT_EQ(G::rebuildEqInfo.materialId, 0u);
    tap("Material");
    drag(placeOf(SteelGlaive), MaterialPlace);
    expect({"The material must be on the first level"});
    drag(placeOf(HeavensBlade), MaterialPlace);
    const uint32_t material = uint32_t(G::rebuildEqInfo.materialId);
    EXPECT_NE(material, 0u);
    tap("Change");
    EXPECT_FALSE(ItemStore::find(material));
    EXPECT_EQ(G::rebuildEqInfo.materialId, 0u);
    tap("Accept");
    G::s_isLockAttri1 = G::s_isLockAttri3 = true;
    stage.run(0.3f);
    expect({"Plain 15000 silver "});
    EXPECT_FALSE(stage.shows("Material"));
    tap("Change");
    const uint32_t firstAttribute = 8, thirdAttribute = 10;
    EXPECT_EQ(stage.lastSent<Packet_C2S_RebuildEquip>().lockedAttrs, (std::array{firstAttribute, thirdAttribute}));
}

TEST_F(Smithy, AStoneRaisesOneAttributeAndIsUsedUp) {
    openAtLevel(200);
    tap("Stones");
    tap("Change");
    expect({"Put a piece in first"});
    drag(placeOf(HeavensBlade), StonePlace);
    expect({"Large ruby  0", "Small opal  7"});
    tap("Change");
    expect({"You have no Large ruby"});
    tap("Small opal  7");
    tap("Change");
    expect({"Small opal  6", "Accept"});
    tap("Take out");
    expect({"Accept the change first"});
    tap("Recast");  // leaving the page also accepts the change
    EXPECT_EQ(detailsOf(HeavensBlade).attrValues, (std::array{40., 1., 0.}));
    tap("Stones");
    // The player gets more stones while the page is open.
    arrives("local smallOpal = 8 grant(AttributeStone, smallOpal, 10)");
    expect({"Small opal  16"});
    detailsOf(HeavensBlade).attrValues[1] = 110;  // the main building allows no higher value
    tap("Change");
    expect({"It can't grow any further"});
}

TEST_F(Smithy, ALateReplyForOneTabDoesNotChangeAnotherTab) {
    openAtLevel(130);
    choose(HeavensBlade);
    tap("Recast");
    choose(HeavensBlade);
    stage.moveServer(1);
    stage.tap("Put in");
    stage.run(0.1f);
    stage.tap("Levels");
    stage.run(0.1f);
    choose(SteelGlaive);
    stage.settle();
    expect({"Steel glaive", "12 lv"});
    choose(HeavensBlade);  // the blade is still in the list
    expect({"Heaven's blade", "5 lv"});

    stage.tap("Stones");
    stage.run(0.1f);
    stage.tap("Recast");  // the player changes his mind
    stage.settle();
    expect({"Material"});
}

TEST_F(Smithy, TheStonesTabStaysClosedWhileARecastingIsUndecided) {
    openAtLevel(130);
    stage.server("local none = -100 player.recast.results = { none, 3, none }");
    tap("Stones");
    expect({"Accept the recasting first, or keep what the piece has", "Strengthen"});
}

// The player taps "Change" before the server has confirmed the new way of recasting.
TEST_F(Smithy, QuickTapsDoNotSkipTheConfirmationOfARecastingForGold) {
    openAtLevel(130);
    tap("Recast");
    drag(placeOf(HeavensBlade), RecastPlace);
    const uint32_t gold = G::charInfo.gold;
    stage.moveServer(0.5);
    for (const char* name : {"Way", "Careful 20 gold ", "Change"}) {
        stage.tap(name);
        stage.run(0.2f);
    }
    stage.settle();
    EXPECT_EQ(G::charInfo.gold, gold);  // the game must not pay gold without a question
    tap("Change");
    tap("OK");
    EXPECT_EQ(G::charInfo.gold, gold - 20);
    const int careful = 2;
    EXPECT_EQ(stage.lastSent<Packet_C2S_RebuildEquip>().kind, careful);
}

TEST_F(Smithy, TheOpenListOfRecastingWaysDoesNotCoverAnotherTab) {
    openAtLevel(130);
    tap("Recast");
    tap("Way");
    tap("Levels");
    choose(SteelGlaive);
    expect({"Steel glaive"});
}

TEST_F(Smithy, ADoubleTapOnThePutInButtonLeavesThePieceInTheSlot) {
    openAtLevel(130);
    arrives(gives(HeavensBlade));
    tap("Recast");
    choose(HeavensBlade);
    const uint32_t first = idOf(HeavensBlade);
    // The details of all other pieces must load first.
    for (const ItemData* item : G::itemList)
        if (item->uniqueId != first) G::itemEquipmentInfoMap.erase(item->uniqueId);
    stage.moveServer(0.2);
    stage.tap("Put in");
    stage.run(0.25f);
    stage.tap({710, 30});  // where the button "Put in" was
    stage.settle();
    EXPECT_EQ(G::rebuildEqInfo.equipId, first);
}

TEST_F(Smithy, APieceStaysInTheSlotIfItIsDraggedWhileTheStonesTabOpens) {
    openAtLevel(130);
    tap("Recast");
    drag(placeOf(HeavensBlade), RecastPlace);
    stage.moveServer(0.5);
    stage.tap("Stones");
    stage.run(0.2f);
    dragAtOnce(RecastPlace, List, 1.2f);
    stage.settle();
    expect({"Small opal  7"});
    EXPECT_FALSE(stage.hasSent<Packet_C2S_RebuildEquipUnload>());
}

// The player taps "Change" while the stones page is still loading. If a result arrives, the stones page must not open
// before he has accepted or rejected it.
TEST_F(Smithy, TheStonesTabDoesNotHideANewRecastingResult) {
    openAtLevel(130);
    tap("Recast");
    drag(placeOf(HeavensBlade), RecastPlace);
    const auto changeOnTheWay = [this](bool asks) {
        stage.moveServer(0.3);
        stage.tap("Stones");
        stage.run(0.1f);
        stage.tap("Change");
        stage.run(1.5f);
        if (asks) stage.tap("OK");
        stage.settle();
    };
    changeOnTheWay(false);
    expect({"Material", "Keep", "Accept"});
    tap("Keep");
    tap("Way");
    tap("Careful 20 gold ");
    stage.sent.clear();
    changeOnTheWay(true);  // this way costs gold, so the stones page opens while the game still asks
    expect({"Small opal  7"});
    EXPECT_FALSE(stage.hasSent<Packet_C2S_RebuildEquip>());
}

// On the server, the pages "Stones" and "Recast" use the same slot. While a piece is on its way there, neither page may
// use the slot.
TEST_F(Smithy, TheSlotCannotChangeUntilTheServerHasConfirmedTheNewPiece) {
    openAtLevel(130);
    arrives(gives(HeavensBlade) + gives(HeavensBlade));
    tap("Stones");
    tap("Opals");
    choose(HeavensBlade);
    tap("Put in");
    const CCPoint second = placeOf(HeavensBlade), third{second.x + 84, second.y};
    stage.moveServer(1);
    stage.sent.clear();
    dragAtOnce(second, StonePlace);
    const uint32_t wanted = uint32_t(stage.lastSent<Packet_C2S_RebuildPutEquipment>().uniqueId);
    stage.tap("Change");  // must do nothing, because the server hasn't confirmed the second piece yet
    stage.tap("Recast");
    stage.run(0.1f);
    dragAtOnce(third, RecastPlace);
    stage.settle();
    EXPECT_FALSE(stage.hasSent<Packet_C2S_RebuildEqAttStone>());
    EXPECT_EQ(stage.atServer("player.recast.equip"), std::to_string(wanted));
    EXPECT_EQ(G::rebuildEqInfo.equipId, wanted);
}

struct SmithyMaterial : Smithy {
    uint32_t material = 0;  // another piece of the same kind as the one in the slot

    SmithyMaterial() {
        openAtLevel(130);
        arrives(gives(HeavensBlade));
        tap("Recast");
        choose(HeavensBlade);
        tap("Put in");
        for (const ItemData* item : G::itemList)
            if (item->itemId == HeavensBlade && item->uniqueId != G::rebuildEqInfo.equipId) material = item->uniqueId;
        tap("Material");
    }
};

TEST_F(SmithyMaterial, IsNotUsedIfDraggedWhileTheWayOfRecastingChanges) {
    tap("Way");
    const CCPoint from = placeOf(HeavensBlade);
    stage.moveServer(0.5);
    stage.tap("Plain 5000 silver ");
    stage.run(0.1f);
    dragAtOnce(from, MaterialPlace);
    stage.settle();
    tap("Change");
    EXPECT_EQ(stage.lastSent<Packet_C2S_RebuildEquip>().materialId, 0u);
    EXPECT_TRUE(ItemStore::find(material));
}

TEST_F(SmithyMaterial, IsUsedUpEvenIfAnAttributeIsLockedBeforeTheReply) {
    drag(placeOf(HeavensBlade), MaterialPlace);
    stage.moveServer(0.5);
    stage.tap("Change");
    stage.run(0.1f);
    G::s_isLockAttri1 = true;  // the player locks an attribute before the answer arrives
    stage.settle();
    EXPECT_FALSE(ItemStore::find(material));
}

TEST_F(SmithyMaterial, ALockedPieceCannotBeUsedAsMaterial) {
    const auto lock = [this](uint32_t id, const char* how) {
        arrives("local one = findItem(" + std::to_string(id) + ") one.lock, one.bind = " + how +
                " send(S_2_C_EQUIP_BIND, u32(one.uniqueId), i32(one.lock), u8(one.bind))");
    };
    lock(material, "-1, 1");
    drag(placeOf(HeavensBlade), MaterialPlace);
    expect({"The piece is locked"});
    EXPECT_EQ(G::rebuildEqInfo.materialId, 0u);
    lock(material, "0, 0");
    drag(placeOf(HeavensBlade), MaterialPlace);
    lock(uint32_t(G::rebuildEqInfo.equipId), "-1, 2");
    tap("Change");
    expect({"A fully locked piece can't be recast"});
    EXPECT_FALSE(stage.hasSent<Packet_C2S_RebuildEquip>());
}

TEST_F(SmithyMaterial, TheKeepButtonAppearsEvenIfAttributesWereLockedBefore) {
    G::s_isLockAttri1 = G::s_isLockAttri3 = true;
    stage.run(0.3f);
    tap("Change");
    tap("Accept");
    G::s_isLockAttri1 = G::s_isLockAttri3 = false;
    stage.server("player.recast.rolls = 0");  // the next result makes an attribute worse, so "Keep" is offered
    stage.run(0.4f);
    tap("Material");
    drag(placeOf(HeavensBlade), MaterialPlace);
    tap("Change");
    expect({"Keep", "Accept"});
    tap("Way");
    tap("Plain 5000 silver ");
    expect({"Keep", "Accept"});
}

TEST_F(Smithy, EachLockedAttributeAddsTheFullPriceOfRecasting) {
    openAtLevel(130);
    tap("Recast");
    drag(placeOf(HeavensBlade), RecastPlace);
    tap("Way");
    tap("Careful 20 gold ");
    G::s_isLockAttri1 = G::s_isLockAttri3 = true;
    G::charInfo.gold = 59;
    tap("Change");
    expect({"Careful 60 gold ", "Not enough gold"});
    G::charInfo.gold = 60;
    tap("Change");
    expect({"60 gold"});
}

// The server has changed the piece, but its answer got lost, so it refuses the second request. Then the page must load
// the server's state.
TEST_F(Smithy, AnAcceptedRecastingShowsItsValuesEvenIfTheFirstReplyIsLost) {
    openAtLevel(130);
    tap("Recast");
    drag(placeOf(HeavensBlade), RecastPlace);
    tap("Change");
    stage.server(R"(
        on(C_2_S_REBUILD_EQUIPMENT_UPDATE, function()
            local item, results = findItem(player.recast.equip), player.recast.results
            if not results then return send(S_2_C_REBUILD_EQUIPMENT_UPDATE_RET, u8(1)) end
            for i = 1, 3 do item.extra[i] = item.extra[i] + results[i] end
            player.recast.results = nil
        end))");
    tap("Accept");
    stage.run(Timeout);
    tap("Accept");
    expect({"Change", "+38"});  // the first attribute was 40
}

// Several buttons appear in the same place, one after the other. The second tap of a double tap must not press the next
// one.
TEST_F(Smithy, ADoubleTapDoesNotPressTheButtonThatReplacesTheTappedOne) {
    openAtLevel(200);
    tap("Recast");
    drag(placeOf(HeavensBlade), RecastPlace);
    const auto tapTwice = [this](CCPoint at) {
        stage.tap(at);
        stage.run(0.25f);
        stage.tap(at);
        stage.settle();
        stage.run(0.5f);
    };
    constexpr CCPoint change{498, 40};
    tapTwice(change);
    expect({"Keep", "Accept"});
    tap("Keep");
    stage.run(0.5f);
    tap("Change");
    stage.run(0.5f);
    const uint32_t silver = G::charInfo.silver;
    tapTwice(change);  // accepts the result
    expect({"Change"});
    EXPECT_EQ(G::charInfo.silver, silver);

    tap("Stones");
    tap("Small opal  7");
    tap("Change");
    stage.run(0.5f);
    tapTwice({500, 60});  // accepts the change
    expect({"Small opal  6", "Change"});
}

TEST_F(Smithy, TwentyStonesCombineIntoOneOfTheNextSize) {
    openAtLevel(130);
    tap("Stones");
    open("CCAttStoneSynthesisDialog");
    constexpr CCPoint firstRow{557, 319}, secondRow{557, 232};
    const auto combine = [&](CCPoint row) {
        stage.tap(row);
        stage.run(0.1f);
    };
    combine(secondRow);
    expect({"It takes 20 of them"});
    combine(firstRow);
    expect({"Small ruby 45 owned", "20 Small ruby make 1 Ruby"});
    tap("-");
    stage.sent.clear();
    tap("OK");
    EXPECT_FALSE(stage.hasSent<Packet_C2S_AttStone>());
    combine(firstRow);
    stage.touchDown({450, 275});  // the number rises while the finger holds the button
    stage.run(1);
    stage.touchUp({450, 275});
    expect({"40 Small ruby make 2 Ruby"});
    tap("OK");
    expect({"The stones are made", "Owned: 5"});
}

struct StoneSynthesis : Smithy {
    StoneSynthesis() {
        openAtLevel(130);
        tap("Stones");
        open("CCAttStoneSynthesisDialog");
        openBox();
    }
    // Taps the first button that makes better stones out of small ones.
    void openBox() {
        stage.tap({557, 319});
        stage.run(0.4f);
    }
};

TEST_F(StoneSynthesis, NoSuccessMessageAppearsIfTheServerRefuses) {
    stage.server("local smallRuby = 1 player.stones[smallRuby] = 5");  // too few, but the game doesn't know it yet
    tap("OK");
    EXPECT_FALSE(stage.shows("The stones are made"));
    expect({"Owned: 5"});
}

TEST_F(StoneSynthesis, StonesAreNotMadeTwiceIfTheReplyIsLost) {
    stage.server(R"(
        on(C_2_S_ATT_STONE, function()
            local smallRuby, ruby = 1, 2
            player.stones[smallRuby], player.stones[ruby] = 25, player.stones[ruby] + 1
        end))");
    stage.tap("OK");
    stage.run(Timeout);
    stage.sent.clear();
    tap("OK");
    EXPECT_FALSE(stage.hasSent<Packet_C2S_AttStone>());
    expect({"The stones are made", "Owned: 25"});
}

// The player left the piece in the slot at his last visit, so its details are not loaded yet.
TEST_F(Smithy, TheStonesTabListsTheStonesOnceThePiecesDetailsArrive) {
    openAtLevel(200);
    const uint32_t piece = idOf(HeavensBlade);
    choose(SteelGlaive);
    G::itemEquipmentInfoMap.erase(piece);
    stage.server("player.recast.equip = " + std::to_string(piece));
    tap("Stones");
    expect({"Heaven's blade", "Large ruby  0", "Small opal  7"});
}

TEST_F(Smithy, RaisingAnAttributeUsesOnlyOneStoneEvenIfTheReplyIsLost) {
    openAtLevel(200);
    tap("Stones");
    drag(placeOf(HeavensBlade), StonePlace);
    tap("Small opal  7");
    stage.server(R"(
        on(C_2_S_REBUILD_EQUIPMENT_ATT_STONE, function()
            local smallOpal, item = 8, findItem(player.recast.equip)
            item.extra[2] = item.extra[2] + 1
            player.stones[smallOpal] = player.stones[smallOpal] - 1
        end))");
    const double value = detailsOf(HeavensBlade).attrValues[1];
    stage.tap("Change");
    stage.run(Timeout);
    stage.sent.clear();
    tap("Change");
    EXPECT_FALSE(stage.hasSent<Packet_C2S_RebuildEqAttStone>());
    EXPECT_EQ(detailsOf(HeavensBlade).attrValues[1], value + 1);
    expect({"Small opal  6"});
}

TEST_F(Smithy, AStoneRaisesTheAttributeEvenIfItsTabIsLeftBeforeTheReply) {
    openAtLevel(200);
    tap("Stones");
    drag(placeOf(HeavensBlade), StonePlace);
    tap("Small opal  7");
    const double value = detailsOf(HeavensBlade).attrValues[1];
    stage.moveServer(35);
    stage.tap("Change");
    stage.run(Timeout);
    stage.tap("Recast");
    stage.run(80);
    stage.settle();
    EXPECT_EQ(detailsOf(HeavensBlade).attrValues[1], value + 1);
    EXPECT_FALSE(stage.shows("Keep") || stage.shows("Accept"));
}

TEST_F(Smithy, RecastingAsksAgainIfADiscountEndsBeforeTheConfirmation) {
    openAtLevel(130);
    tap("Recast");
    drag(placeOf(HeavensBlade), RecastPlace);
    tap("Way");
    tap("Careful 20 gold ");
    G::s_activityIdAndDiscount[int(Discount::Recasting)] = {true, 50};
    G::activityIsOpen = G::s_isDiscountActivity = true;
    const uint32_t gold = G::charInfo.gold;
    tap("Change");
    expect({"10 gold"});
    G::s_isDiscountActivity = false;
    tap("OK");
    EXPECT_EQ(G::charInfo.gold, gold);
    expect({"20 gold"});
    tap("OK");
    EXPECT_EQ(G::charInfo.gold, gold - 20);
}

// At VIP level 8, one recast a day is free in the third way of recasting. The player has already used it today.
TEST_F(Smithy, TheOpenRecastTabOffersTheFreeRecastOfANewDay) {
    arrives("player.vip, player.recast.kind, player.recast.free = 8, 3, 1 sendCharacter()");
    openAtLevel(130);
    tap("Recast");
    drag(placeOf(HeavensBlade), RecastPlace);
    const uint32_t gold = G::charInfo.gold;
    tap("Change");
    expect({"100 gold"});
    tap("Cancel");
    Clock::advance(24 * 3600);
    stage.run(1);
    stage.settle();
    tap("Change");
    EXPECT_EQ(G::charInfo.gold, gold);
    expect({"Accept"});
}

}  // namespace
