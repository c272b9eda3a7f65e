// Tests the smithy: strengthening, recasting and stones.

#include "state/smithy.h"

#include <algorithm>

#include "config/game_str.h"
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
#include "support/lose.h"
#include "support/PlayerTest.h"

namespace {

namespace G = GlobelValue;
using namespace Protocol;

// The player has 45 small rubies and 7 small opals, stones that raise extra attributes.
struct Smithy : PlayerTest {
    using Three = std::array<double, 3>;

    // Opens the smithy in a city whose main building has this level. Recasting has its full price.
    void openAtLevel(int level) {
        arrives("player.events[Activity.Discounts] = nil player.buildings[1].level = " + std::to_string(level) +
                " sendCity()");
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
        return {57 + ColumnWidth * float(place % 4), 381 - 90 * float(place / 4)};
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
    // From now on, recasting changes the extra attributes by these numbers, if the player accepts the result.
    void setResult(const Three& changes) {
        std::string list;
        for (const double change : changes) list += std::to_string(int(change)) + ",";
        stage.server(on(C_2_S_REBUILD_EQUIPMENT_REBUILD,
                        "player.recast.results = { " + list + " } " +
                            sends(S_2_C_REBUILD_EQUIPMENT_REBUILD_RET, Packet_S2C_RebuildResult{.results = changes})));
    }
    static constexpr int LevelForRecasting = 100;  // from this level on, the tabs "Recast" and "Stones" are there
    static constexpr float ColumnWidth = 84;       // of the grid at the left
    static constexpr CCPoint List{200, 300}, CloseButton{769, 449};
    static constexpr CCPoint RecastPlace{445, 270}, MaterialPlace{555, 270}, StonePlace{480, 325};
};

TEST_F(Smithy, TheTabsForRecastingAndStonesAppearAtLevel100) {
    for (const int level : {99, 100}) {
        openAtLevel(level);
        EXPECT_EQ(stage.shows("Recast"), level == 100);
        EXPECT_EQ(stage.shows("Stones"), level == 100);
    }
}

// The tab "Levels". The player has selected his steel glaive, which has level 12.
struct SmithyLevels : Smithy {
    SmithyLevels() {
        openAtLevel(30);  // too low for the other tabs
        choose(SteelGlaive);
    }
    // Taps a button that must only show this text.
    void refuses(const char* button, const char* text) {
        tap(button);
        EXPECT_TRUE(stage.shows(text)) << text;
        EXPECT_FALSE(stage.hasSent<Packet_C2S_EquipmentAction>());
    }
};

TEST_F(SmithyLevels, TheTabShowsThePriceOfTheNextLevelAndTheRefundForTheLastOne) {
    // In silver. Lowering the piece refunds what its last level has cost.
    const char *price = "25", *refund = "21";
    expect({"12 lv", price, refund});
    tap("Strengthen");
    price = "29", refund = "25";
    expect({"13 lv", price, refund});
}

// Up to quality 5, a piece refunds the price of its last level. A better one refunds 80 percent of the next price.
TEST_F(SmithyLevels, DivinePiecesRefundLessThanTheyHaveCost) {
    const char *price = "521", *refund = "475";
    choose(DragonHalberd);  // of quality 5
    expect({"30 lv", price, refund});
    price = "22", refund = "17";
    choose(HeavensBlade);  // of quality 6
    expect({"5 lv", price, refund});
}

TEST_F(SmithyLevels, StrengtheningAPieceCostsSilver) {
    const uint32_t silver = G::charInfo.silver;
    tap("Strengthen");
    expect({"Strengthening ", "[Steel glaive]", " worked", "13 lv", ForceArrow});
    EXPECT_EQ(G::charInfo.silver, silver - 25);  // the price from level 12 to 13
}

TEST_F(SmithyLevels, LoweringAPiecesLevelRefundsTheSilverForStrengthening) {
    const uint32_t silver = G::charInfo.silver;
    tap("Strengthen");
    tap("Level down");
    expect({"It brought ", "12 lv"});
    EXPECT_EQ(G::charInfo.silver, silver);
}

TEST_F(SmithyLevels, APieceAtLevel1CannotBeLoweredFurther) {
    tap("To level 1");
    tap("OK");
    expect({"1 lv"});
    stage.sent.clear();
    tap("Level down");
    EXPECT_FALSE(stage.hasSent<Packet_C2S_EquipmentAction>());
}

// A second finger rests on another piece, and lifts while the question is open.
TEST_F(SmithyLevels, OnlyThePieceForWhichThePlayerWasAskedFallsToLevel1) {
    const CCPoint other = placeOf(HeavensBlade);
    const int secondFinger = 1;
    stage.touchDown(other, secondFinger);
    tap("To level 1");
    stage.touchUp(other, secondFinger);
    stage.run(0.3f);
    tap("OK");
    EXPECT_EQ(stage.lastSent<Packet_C2S_EquipmentAction>().uniqueId, idOf(SteelGlaive));
}

TEST_F(SmithyLevels, IfLoweringAPiecesLevelFailsNoRefundIsAnnounced) {
    const uint8_t refused = 1, lower = 2;
    const Packet_S2C_EquipmentAction answer{.result = refused, .uniqueId = idOf(SteelGlaive), .action = lower};
    stage.server(on(C_2_S_EQUIPMENT_ACTION, sends(S_2_C_EQUIPMENT_ACTION, answer)));
    tap("Level down");
    expect({" has failed", "12 lv"});
    EXPECT_FALSE(stage.shows("It brought "));
}

TEST_F(SmithyLevels, StrengtheningRaisesTheAttackEvenIfTheSmithyIsClosedBeforeTheReply) {
    const uint8_t strengthen = 1;
    const uint32_t levels = 200;  // many at once, so that the fight force certainly rises
    const Packet_S2C_EquipmentAction answer{
        .uniqueId = idOf(SteelGlaive), .action = strengthen, .newLevel = 12 + levels};
    stage.server(on(C_2_S_EQUIPMENT_ACTION, sends(S_2_C_EQUIPMENT_ACTION, answer)));
    const auto attackOfWearer = [] { return G::generalMap.at(1).combatAttrs[0]; };
    const int force = CCDataTools::resetFormationPower(), attack = attackOfWearer();
    stage.tap("Strengthen");
    stage.run(0.05f);
    stage.tap(CloseButton);
    stage.settle();
    EXPECT_EQ(attackOfWearer(), attack + levels * 110);  // each level of a glaive brings 110
    EXPECT_GT(CCDataTools::resetFormationPower(), force);
}

TEST_F(SmithyLevels, StrengtheningNeedsEnoughSilver) {
    G::charInfo.silver = 24;  // it costs 25
    refuses("Strengthen", "Not enough silver");
    G::charInfo.silver = 25;
    tap("Strengthen");
    EXPECT_TRUE(stage.hasSent<Packet_C2S_EquipmentAction>());
}

TEST_F(SmithyLevels, LoweringALevelNeedsRoomForTheRefund) {
    G::charInfo.silver = 2'000'000'000;  // more than the treasury can hold
    refuses("Level down", "There is no room for the silver");
}

TEST_F(SmithyLevels, APieceCannotRiseAboveTheLevelOfTheStorehouse) {
    detailsOf(SteelGlaive).strengthenLevel = 25;  // the level of the newcomer's storehouse
    refuses("Strengthen", "The storehouse must be raised first");
}

TEST_F(SmithyLevels, ALockedPieceCannotBeLoweredUntilItsLockEnds) {
    ItemStore::Details& piece = detailsOf(SteelGlaive);
    const int fullLock = 2, untilUnlocked = -1;
    ItemStore::find(piece.uniqueId)->bindType = fullLock;
    piece.lockSeconds = untilUnlocked;
    refuses("Level down", "The piece is locked");
    piece.lockSeconds = 60;
    piece.arrived.at = Arrived::now() - 61;  // so the lock ended a second ago
    tap("Level down");
    expect({"11 lv"});
    EXPECT_EQ(piece.lockSeconds, 0);
}

TEST_F(Smithy, StrengtheningAboveLevel200CostsAsManyOrangeJadesAsTheNewLevel) {
    // Raises all buildings, because the piece can't rise above the level of the storehouse.
    arrives("for _, building in ipairs(player.buildings) do building.level = 201 end rowOf(player.items, " +
            std::to_string(SteelGlaive) + ", 'itemId').level = 200");
    openAtLevel(201);
    choose(SteelGlaive);
    expect({"201"});  // the price in orange jades
    G::clientOrangeNum = 200;
    tap("Strengthen");
    expect({"Not enough orange jades"});
    G::clientOrangeNum = 201;
    tap("Strengthen");
    expect({"This costs 121399 silver and 201 orange jades"});
    tap("OK");
    EXPECT_EQ(stage.lastSent<Packet_C2S_EquipmentAction>().count, 1u);  // raises the piece by one level
}

// The tab "Recast". Heaven's blade, with the extra attributes 40, 0 and 0, is in the slot.
struct Recasting : Smithy {
    static constexpr double None = Packet_S2C_LoadRebuildInfo::NoResult;

    Recasting() {
        openAtLevel(LevelForRecasting);
        tap("Recast");
        drag(placeOf(HeavensBlade), RecastPlace);
    }
    static const Three& attributes() { return detailsOf(HeavensBlade).attrValues; }
    static constexpr Three AtFirst{40, 0, 0};
    void chooseCarefulWay() {
        tap("Way");
        tap("Careful 20 gold ");
    }
};

TEST_F(Recasting, OnlyDivinePiecesCanBeRecast) {
    drag(RecastPlace, List);  // takes the blade out
    ASSERT_EQ(G::rebuildEqInfo.equipId, 0u);
    arrives(gives(TigerPlate));  // of the quality just below
    drag(placeOf(TigerPlate), RecastPlace);
    expect({"Only divine pieces can be recast"});
    EXPECT_EQ(G::rebuildEqInfo.equipId, 0u);
}

TEST_F(Recasting, Costs5000Silver) {
    G::charInfo.silver = 4999;
    tap("Change");
    expect({"Plain 5000 silver ", "Not enough silver"});
    G::charInfo.silver = 5000;
    tap("Change");
    EXPECT_TRUE(stage.hasSent<Packet_C2S_RebuildEquip>());
}

TEST_F(Recasting, AnAcceptedResultChangesTheExtraAttributes) {
    setResult({-2, 1, 4});
    tap("Change");
    expect({"-2", "+1", "+4"});
    EXPECT_FALSE(stage.shows("Change") || stage.shows("It can't grow any further"));
    EXPECT_EQ(attributes(), AtFirst);
    tap("Accept");
    EXPECT_EQ(attributes(), (Three{40 - 2, 0 + 1, 0 + 4}));
}

TEST_F(Recasting, IsRefusedIfAllAttributesHaveReachedTheLimitOfTheMainBuilding) {
    constexpr double limit = LevelForRecasting - 90;  // 90 less than the level of the main building
    detailsOf(HeavensBlade).attrValues = {limit, limit, limit};
    tap("Change");
    expect({"It can't grow any further"});
    EXPECT_FALSE(stage.hasSent<Packet_C2S_RebuildEquip>());
    detailsOf(HeavensBlade).attrValues = {limit, limit, limit - 1};
    tap("Change");
    EXPECT_TRUE(stage.hasSent<Packet_C2S_RebuildEquip>());
}

TEST_F(Recasting, ARejectedResultChangesNothing) {
    setResult({-2, 1, 4});
    tap("Change");
    tap("Keep");
    EXPECT_EQ(attributes(), AtFirst);
    expect({"Change"});
}

TEST_F(Recasting, AResultThatOnlyImprovesThePieceCannotBeRejected) {
    setResult({2, 1, 5});
    tap("Change");
    expect({"Accept"});
    EXPECT_FALSE(stage.shows("Keep"));
}

TEST_F(Recasting, ThePieceStaysInTheSlotUntilThePlayerAcceptsOrRejectsTheResult) {
    expect({"Take out"});
    tap("Change");
    EXPECT_FALSE(stage.shows("Take out"));
    stage.tap(RecastPlace);  // selects the piece again
    EXPECT_FALSE(stage.shows("Take out"));
    drag(RecastPlace, List);
    EXPECT_EQ(G::rebuildEqInfo.equipId, idOf(HeavensBlade));
    EXPECT_FALSE(stage.hasSent<Packet_C2S_RebuildEquipUnload>());
}

TEST_F(Recasting, ThePieceStaysInTheSlotEvenIfOnlyOneAttributeHasAResult) {
    G::rebuildEqInfo.results = {1, None, None};
    drag(RecastPlace, List);
    expect({"A change still waits for you"});
    EXPECT_FALSE(stage.hasSent<Packet_C2S_RebuildEquipUnload>());
}

TEST_F(Recasting, AnUndecidedResultStaysWhenThePlayerChoosesAnotherWay) {
    setResult({-2, 1, 4});
    tap("Change");
    chooseCarefulWay();
    expect({"Keep", "Accept"});
}

TEST_F(Recasting, TheStonesTabStaysClosedUntilThePlayerAcceptsOrRejectsTheResult) {
    tap("Change");
    tap("Stones");
    expect({"Accept the recasting first, or keep what the piece has"});
    expect({"Accept"});  // a button of the tab "Recast", which is still open
}

TEST_F(Smithy, TheStonesTabStaysClosedIfARecastingOfThePreviousVisitIsUndecided) {
    openAtLevel(LevelForRecasting);
    stage.server("local none = -100 player.recast.results = { none, 3, none }");
    tap("Stones");
    expect({"Accept the recasting first, or keep what the piece has"});
    expect({"Strengthen"});  // a button of the tab "Levels", which is still open
}

TEST_F(Recasting, LockedAttributesAreSentToTheServer) {
    G::s_isLockAttri1 = G::s_isLockAttri3 = true;
    tap("Change");
    const uint32_t firstAttribute = 8, thirdAttribute = 10;
    EXPECT_EQ(stage.lastSent<Packet_C2S_RebuildEquip>().lockedAttrs, (std::array{firstAttribute, thirdAttribute}));
}

TEST_F(Recasting, EachLockedAttributeAddsTheFullPrice) {
    G::s_isLockAttri1 = G::s_isLockAttri3 = true;
    stage.run(0.3f);
    expect({"Plain 15000 silver "});        // 5000 without a lock
    EXPECT_FALSE(stage.shows("Material"));  // the player can't pay with another piece now
    chooseCarefulWay();
    G::charInfo.gold = 59;  // the price is 60, three times 20
    tap("Change");
    expect({"Careful 60 gold ", "Not enough gold"});
    G::charInfo.gold = 60;
    tap("Change");
    expect({"60 gold"});  // in the question whether he wants to pay
}

TEST_F(Recasting, TheMasterlyWayCanBeChosenFromVipLevel5On) {
    const char* const masterly = "Masterly 100 gold ";
    G::charInfo.vipLevel = 4;
    tap("Way");
    EXPECT_FALSE(stage.shows(masterly));
    tap("Way");  // closes the list
    G::charInfo.vipLevel = 5;
    tap("Way");
    tap(masterly);
    expect({masterly});
    EXPECT_FALSE(stage.shows("CCRebuildEqType"));  // the list has closed
}

TEST_F(Recasting, VipLevels8And10And13HaveOneTwoAndThreeFreeRecastsADay) {
    const int masterly = 3;
    G::rebuildEqInfo.kind = masterly;
    for (const auto& [vipLevel, freeRecasts] : {std::pair{8, 1u}, {10, 2u}, {13, 3u}}) {
        G::charInfo.vipLevel = uint8_t(vipLevel);
        G::rebuildEqInfo.freeUsed = freeRecasts - 1;
        stage.run(0.1f);
        expect({"Masterly 100 gold  (free)"});
        G::rebuildEqInfo.freeUsed = freeRecasts;
        stage.run(0.1f);
        expect({"Masterly 100 gold "});
    }
}

// The player taps "Change" before the server has confirmed the new way of recasting.
TEST_F(Recasting, QuickTapsDoNotSkipTheConfirmationOfAPriceInGold) {
    const uint32_t gold = G::charInfo.gold;
    stage.moveServer(0.5);
    for (const char* name : {"Way", "Careful 20 gold ", "Change"}) {
        stage.tap(name);
        stage.run(0.2f);
    }
    stage.settle();
    EXPECT_EQ(G::charInfo.gold, gold);
    tap("Change");
    tap("OK");
    EXPECT_EQ(G::charInfo.gold, gold - 20);
    const int careful = 2;
    EXPECT_EQ(stage.lastSent<Packet_C2S_RebuildEquip>().kind, careful);
}

TEST_F(Recasting, TheOpenListOfWaysDoesNotCoverAnotherTab) {
    tap("Way");
    tap("Levels");
    choose(SteelGlaive);  // lies where the list was
    expect({"Steel glaive"});
}

TEST_F(Recasting, AsksAgainIfADiscountEndsBeforeTheConfirmation) {
    chooseCarefulWay();
    const double halfPrice = 50;
    G::s_activityIdAndDiscount[int(Discount::Recasting)] = {true, halfPrice};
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

// At VIP level 8, one recast a day is free in the way "Masterly". The player has already used it today.
TEST_F(Smithy, TheOpenRecastTabOffersTheFreeRecastOfANewDay) {
    arrives(
        "local masterly, usedToday = 3, 1 "
        "player.vip, player.recast.kind, player.recast.free = 8, masterly, usedToday "
        "sendCharacter()");
    openAtLevel(LevelForRecasting);
    tap("Recast");
    drag(placeOf(HeavensBlade), RecastPlace);
    const uint32_t gold = G::charInfo.gold;
    tap("Change");
    expect({"100 gold"});
    tap("Cancel");
    Clock::advance(24 * 3600);
    stage.settle();
    tap("Change");
    EXPECT_EQ(G::charInfo.gold, gold);
    expect({"Accept"});
}

// The server has changed the piece, but its answer got lost, so it refuses the second request. Then the page must load
// the server's state.
TEST_F(Recasting, AnAcceptedResultIsShownEvenIfTheFirstReplyIsLost) {
    setResult({-2, 1, 4});
    tap("Change");
    loseReply(stage, S_2_C_REBUILD_EQUIPMENT_UPDATE_RET);
    tap("Accept");
    stage.run(Timeout);
    tap("Accept");
    expect({"Change", "+38"});  // 40 - 2
}

// Several buttons appear in the same place, one after the other. The second tap of a double tap must not press the next
// one.
struct SmithyDoubleTaps : Recasting {
    void tapTwice(CCPoint at) {
        stage.tap(at);
        stage.run(0.25f);
        stage.tap(at);
        stage.settle();
    }
    static constexpr CCPoint ChangeButton{498, 40}, ChangeButtonForStones{500, 60};
};

TEST_F(SmithyDoubleTaps, ADoubleTapOnChangeDoesNotAcceptTheResult) {
    setResult({2, 1, 5});
    tapTwice(ChangeButton);
    expect({"Accept"});
}

TEST_F(SmithyDoubleTaps, ADoubleTapOnAcceptDoesNotRecastThePieceAgain) {
    setResult({2, 1, 5});
    tap("Change");
    stage.run(0.5f);  // so that the next tap isn't ignored as a double tap
    stage.sent.clear();
    tapTwice(ChangeButton);  // is called "Accept" now
    expect({"Change"});
    EXPECT_FALSE(stage.hasSent<Packet_C2S_RebuildEquip>());
}

TEST_F(SmithyDoubleTaps, ADoubleTapOnAcceptDoesNotUseAnotherStone) {
    tap("Stones");
    tap("Small opal  7");  // chooses the stone
    tap("Change");
    stage.run(0.5f);                  // so that the next tap isn't ignored as a double tap
    tapTwice(ChangeButtonForStones);  // is called "Accept" now
    expect({"Small opal  6", "Change"});
}

TEST_F(Smithy, ADoubleTapOnThePutInButtonLeavesThePieceInTheSlot) {
    openAtLevel(LevelForRecasting);
    arrives(gives(HeavensBlade));  // a second blade, which the second tap must not put in
    tap("Recast");
    choose(HeavensBlade);
    const uint32_t first = idOf(HeavensBlade);
    // The button must change even before the list has loaded the details of the other pieces.
    for (const ItemData* item : G::itemList)
        if (item->uniqueId != first) G::itemEquipmentInfoMap.erase(item->uniqueId);
    stage.moveServer(0.2);
    stage.tap("Put in");
    stage.run(0.25f);
    stage.tap({710, 30});  // where the button "Put in" was
    stage.settle();
    EXPECT_EQ(G::rebuildEqInfo.equipId, first);
}

TEST_F(Recasting, APieceStaysInTheSlotIfItIsDraggedWhileTheStonesTabOpens) {
    stage.moveServer(0.5);
    stage.tap("Stones");
    stage.run(0.2f);
    dragAtOnce(RecastPlace, List, 1.2f);  // meanwhile, the tab opens
    stage.settle();
    expect({"Small opal  7"});  // the tab "Stones" is open
    EXPECT_FALSE(stage.hasSent<Packet_C2S_RebuildEquipUnload>());
}

// The player taps "Change" while the stones tab is still loading.
struct SmithySwitchingToStones : Recasting {
    void tapStonesAndChange() {
        stage.moveServer(0.3);
        stage.tap("Stones");
        stage.run(0.1f);
        stage.tap("Change");
        stage.run(1.5f);
    }
};

TEST_F(SmithySwitchingToStones, TheRecastTabStaysOpenIfAResultArrives) {
    setResult({-2, 1, 4});
    tapStonesAndChange();
    expect({"Material", "Keep", "Accept"});  // buttons of the tab "Recast"
}

TEST_F(SmithySwitchingToStones, ThePieceIsNotRecastIfTheStonesTabOpensBeforeThePriceIsConfirmed) {
    chooseCarefulWay();  // costs gold, so the game asks
    tapStonesAndChange();
    tap("OK");
    expect({"Small opal  7"});  // the tab "Stones" is open
    EXPECT_FALSE(stage.hasSent<Packet_C2S_RebuildEquip>());
}

TEST_F(Smithy, ALateReplyForTheRecastTabDoesNotChangeTheLevelsTab) {
    openAtLevel(LevelForRecasting);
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
    choose(HeavensBlade);  // the grid of this tab still contains the blade
    expect({"Heaven's blade", "5 lv"});
}

TEST_F(Smithy, TheTabTappedLastOpensEvenIfTheStonesArriveLater) {
    openAtLevel(LevelForRecasting);
    stage.moveServer(1);
    stage.tap("Stones");
    stage.run(0.1f);
    stage.tap("Recast");
    stage.settle();
    expect({"Material"});  // a button of the recast tab
}

// On the server, the pages "Stones" and "Recast" use the same slot. While a piece is on its way there, neither page may
// use the slot.
TEST_F(Smithy, TheSlotCannotChangeUntilTheServerHasConfirmedTheNewPiece) {
    openAtLevel(LevelForRecasting);
    arrives(gives(HeavensBlade) + gives(HeavensBlade));
    tap("Stones");
    tap("Opals");  // the attribute for which the player has stones
    choose(HeavensBlade);
    tap("Put in");
    const CCPoint second = placeOf(HeavensBlade), third{second.x + ColumnWidth, second.y};  // neighbours in the grid
    stage.moveServer(1);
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

// The player has two blades. One is in the slot for recasting, and he can use up the other one as material.
struct SmithyMaterial : Smithy {
    uint32_t material = 0;

    SmithyMaterial() {
        openAtLevel(LevelForRecasting);
        arrives(gives(HeavensBlade));
        tap("Recast");
        choose(HeavensBlade);
        tap("Put in");
        for (const ItemData* item : G::itemList)
            if (item->itemId == HeavensBlade && item->uniqueId != G::rebuildEqInfo.equipId) material = item->uniqueId;
        tap("Material");  // he wants to pay with a piece instead of silver
    }
    enum Lock : uint8_t { Plain = 1, Full };
    void lock(uint32_t id, Lock kind) {
        const int untilUnlocked = -1;
        const Packet_S2C_EquipBind locked{.uniqueId = id, .lockSeconds = untilUnlocked, .bindType = kind};
        arrives(fillText("local item = findItem({0}) item.lock, item.bind = {1}, {2} ",
                         {to_str(id), to_str(untilUnlocked), to_str(int(kind))}) +
                sends(S_2_C_EQUIP_BIND, locked));
    }
};

TEST_F(SmithyMaterial, IsUsedUpByTheRecasting) {
    drag(placeOf(HeavensBlade), MaterialPlace);
    EXPECT_EQ(G::rebuildEqInfo.materialId, material);
    tap("Change");
    EXPECT_FALSE(ItemStore::find(material));
    EXPECT_EQ(G::rebuildEqInfo.materialId, 0u);
}

TEST_F(SmithyMaterial, HasNoSlotUnlessThePlayerPaysWithAPiece) {
    tap("Way");
    tap("Plain 5000 silver ");
    drag(placeOf(HeavensBlade), MaterialPlace);
    EXPECT_EQ(G::rebuildEqInfo.materialId, 0u);
}

TEST_F(SmithyMaterial, MustHaveLevel1) {
    drag(placeOf(SteelGlaive), MaterialPlace);  // has level 12
    expect({"The material must be on the first level"});
    EXPECT_EQ(G::rebuildEqInfo.materialId, 0u);
}

TEST_F(SmithyMaterial, IsNotUsedIfStrengthenedInItsSlotEvenAfterALogin) {
    drag(placeOf(HeavensBlade), MaterialPlace);
    arrives("findItem(" + to_str(material) + ").level = 2");
    G::itemEquipmentInfoMap.erase(material);  // after a login, the game doesn't know its level
    tap("Change");
    expect({"The material must be on the first level"});
    EXPECT_FALSE(stage.hasSent<Packet_C2S_RebuildEquip>());
}

TEST_F(SmithyMaterial, IsNotUsedIfDraggedWhileTheWayOfRecastingChanges) {
    tap("Way");
    const CCPoint from = placeOf(HeavensBlade);
    stage.moveServer(0.5);
    stage.tap("Plain 5000 silver ");  // in this way, the player pays with silver instead of a material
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
    // While an attribute is locked, nobody can pay with a piece. But this player has already tapped "Change".
    G::s_isLockAttri1 = true;
    stage.settle();
    EXPECT_FALSE(ItemStore::find(material));
}

TEST_F(SmithyMaterial, CannotBeALockedPiece) {
    lock(material, Plain);
    drag(placeOf(HeavensBlade), MaterialPlace);
    expect({"The piece is locked"});
    EXPECT_EQ(G::rebuildEqInfo.materialId, 0u);
}

TEST_F(SmithyMaterial, IsNotUsedForAFullyLockedPiece) {
    drag(placeOf(HeavensBlade), MaterialPlace);
    lock(uint32_t(G::rebuildEqInfo.equipId), Full);
    tap("Change");
    expect({"A fully locked piece can't be recast"});
    EXPECT_FALSE(stage.hasSent<Packet_C2S_RebuildEquip>());
}

// If two attributes are locked, the game offers only one of the buttons "Keep" and "Accept". The locks of an earlier
// recasting must not have this effect.
TEST_F(SmithyMaterial, TheResultCanBeRejectedEvenIfAttributesWereLockedInThePreviousRecasting) {
    G::s_isLockAttri1 = G::s_isLockAttri3 = true;
    stage.run(0.3f);
    setResult({0, 1, 0});  // only the second attribute isn't locked
    tap("Change");
    tap("Accept");
    G::s_isLockAttri1 = G::s_isLockAttri3 = false;
    stage.run(0.4f);
    tap("Material");  // the locks have ended this way of payment, so the player chooses it again
    drag(placeOf(HeavensBlade), MaterialPlace);
    setResult({-2, 1, 4});
    tap("Change");
    expect({"Keep", "Accept"});
}

// The tab "Stones". Heaven's blade, with the extra attributes 40, 0 and 0, is in the slot.
struct AttributeStones : Smithy {
    static constexpr int Level = 200, Limit = Level - 90;  // the main building limits the extra attributes

    AttributeStones() {
        openAtLevel(Level);
        tap("Stones");
        drag(placeOf(HeavensBlade), StonePlace);
    }
    static const Three& attributes() { return detailsOf(HeavensBlade).attrValues; }
    static constexpr Three AfterOneOpal{40, 1, 0};  // a small opal raises the second attribute by one
    // Chooses the second attribute, which needs small opals. The player has seven of them.
    void chooseOpals() { tap("Small opal  7"); }
};

TEST_F(AttributeStones, AHigherAttributeNeedsALargerStone) {
    // The number behind a stone is how many the player has.
    expect({"Large ruby  0"});  // for the first attribute, which is 40
    expect({"Small opal  7"});  // for the second, which is 0
}

TEST_F(AttributeStones, AStoneRaisesItsAttributeByOneAndIsUsedUp) {
    arrives("local largeRuby = 4 grant(AttributeStone, largeRuby, 1)");
    const std::pair<const char*, const char*> stones[] = {
        {"Large ruby  1", "Large ruby  0"}, {"Small opal  7", "Small opal  6"}, {"Small topaz  19", "Small topaz  18"}};
    for (const auto& [before, after] : stones) {
        tap(before);
        tap("Change");
        expect({after});
        tap("Accept");
    }
    EXPECT_EQ(attributes(), (Three{40 + 1, 0 + 1, 0 + 1}));
}

TEST_F(AttributeStones, AnAttributeCannotBeRaisedWithoutAStone) {
    tap("Change");  // of the first attribute, which needs a large ruby
    expect({"You have no Large ruby"});
    EXPECT_FALSE(stage.hasSent<Packet_C2S_RebuildEqAttStone>());
}

TEST_F(Smithy, AStoneNeedsAPieceInTheSlot) {
    openAtLevel(LevelForRecasting);
    tap("Stones");
    tap("Change");
    expect({"Put a piece in first"});
}

TEST_F(AttributeStones, ThePieceCannotBeTakenOutBeforeTheChangeIsAccepted) {
    chooseOpals();
    tap("Change");
    tap("Take out");
    expect({"Accept the change first"});
}

TEST_F(AttributeStones, LeavingTheTabAcceptsTheChange) {
    chooseOpals();
    tap("Change");
    tap("Recast");
    EXPECT_EQ(attributes(), AfterOneOpal);
}

TEST_F(AttributeStones, NewStonesAppearInTheOpenTab) {
    arrives("local smallOpal = 8 grant(AttributeStone, smallOpal, 10)");
    expect({"Small opal  17"});  // 7 + 10
}

TEST_F(AttributeStones, AnAttributeCannotExceedTheLimitOfTheMainBuilding) {
    chooseOpals();
    detailsOf(HeavensBlade).attrValues[1] = Limit;
    tap("Change");
    expect({"It can't grow any further"});
}

// The player left the piece in the slot at his last visit, so its details are not loaded yet.
TEST_F(Smithy, TheStonesTabListsTheStonesOnceThePiecesDetailsArrive) {
    openAtLevel(LevelForRecasting);
    const uint32_t piece = idOf(HeavensBlade);
    G::itemEquipmentInfoMap.erase(piece);
    stage.server("player.recast.equip = " + std::to_string(piece));
    tap("Stones");
    expect({"Heaven's blade", "Large ruby  0", "Small opal  7"});
}

// The server has used the stone, but its answer got lost. The second tap only loads the new state.
TEST_F(AttributeStones, OnlyOneStoneIsUsedEvenIfTheReplyIsLost) {
    chooseOpals();
    loseReply(stage, S_2_C_REBUILD_EQUIPMENT_ATT_STONE);
    stage.tap("Change");
    stage.run(Timeout);
    stage.sent.clear();
    tap("Change");
    EXPECT_FALSE(stage.hasSent<Packet_C2S_RebuildEqAttStone>());
    EXPECT_EQ(attributes(), AfterOneOpal);
    expect({"Small opal  6"});
}

TEST_F(AttributeStones, AStoneRaisesTheAttributeEvenIfItsTabIsLeftBeforeTheReply) {
    chooseOpals();
    stage.moveServer(Timeout + 4);  // the game stops waiting before the reply arrives
    stage.tap("Change");
    stage.run(Timeout);
    stage.tap("Recast");
    stage.run(80);  // until the replies to this tap have arrived, too
    EXPECT_EQ(attributes(), AfterOneOpal);
    EXPECT_FALSE(stage.shows("Keep") || stage.shows("Accept"));  // leaving the tab has accepted the change
}

struct StoneSynthesis : Smithy {
    static constexpr CCPoint MakeRubies{557, 319}, MakeOpals{557, 232};

    StoneSynthesis() {
        openAtLevel(LevelForRecasting);
        tap("Stones");
        tap("Combine");
    }
    // Gives the player further small opals. He already has seven.
    void grantOpals(int count) {
        arrives("local smallOpal = 8 grant(AttributeStone, smallOpal, " + std::to_string(count) + ")");
    }
    // Opens the box in which the player chooses how many stones to make.
    void chooseAmount(CCPoint button) {
        stage.tap(button);
        stage.run(0.4f);
    }
};

TEST_F(StoneSynthesis, TwentyStonesCombineIntoOneOfTheNextSize) {
    grantOpals(20 - 7);
    chooseAmount(MakeOpals);
    expect({"Small opal 20 owned", "20 Small opal make 1 Opal"});
    tap("OK");
    expect({"The stones are made", "Owned: 0"});
    EXPECT_FALSE(stage.shows("CCStoneSynthesis"));  // the box has closed
}

TEST_F(StoneSynthesis, LargerStonesCanBeChosenFromAList) {
    tap("Small opal");
    tap("Opal");
    expect({"Owned: 20"});
    chooseAmount(MakeOpals);
    expect({"20 Opal make 1 Clear opal"});
}

TEST_F(StoneSynthesis, FewerThanTwentyStonesCannotBeCombined) {
    grantOpals(19 - 7);
    chooseAmount(MakeOpals);
    expect({"It takes 20 of them"});
    EXPECT_FALSE(stage.shows("CCStoneSynthesis"));  // the box for the amount
}

TEST_F(StoneSynthesis, TheAmountRisesToItsMaximumWhileThePlusButtonIsHeld) {
    arrives("local smallRuby = 1 grant(AttributeStone, smallRuby, 60)");  // he has 105 now, enough for 5 rubies
    chooseAmount(MakeRubies);
    const CCPoint plusButton{450, 275};
    stage.touchDown(plusButton);
    stage.run(1);
    stage.touchUp(plusButton);
    expect({"100 Small ruby make 5 Ruby"});
    tap("OK");
    expect({"Owned: 5"});  // 105 - 100
}

TEST_F(StoneSynthesis, AnAmountOfZeroIsNotSent) {
    chooseAmount(MakeRubies);
    tap("-");  // from 1 to 0
    tap("OK");
    EXPECT_FALSE(stage.hasSent<Packet_C2S_AttStone>());
}

TEST_F(StoneSynthesis, NoSuccessMessageAppearsIfTheServerRefuses) {
    chooseAmount(MakeRubies);
    stage.server("local smallRuby = 1 player.stones[smallRuby] = 5");  // too few, but the game doesn't know it yet
    tap("OK");
    EXPECT_FALSE(stage.shows("The stones are made"));
    expect({"Owned: 5"});
}

// The server has combined the stones, but its answer got lost. The second tap only loads the new numbers.
TEST_F(StoneSynthesis, StonesAreNotMadeTwiceIfTheReplyIsLost) {
    chooseAmount(MakeRubies);
    loseReply(stage, S_2_C_BUY_BUSSINESS_MAN);  // contains the numbers of all stones
    stage.tap("OK");
    stage.run(Timeout);
    stage.sent.clear();
    tap("OK");
    EXPECT_FALSE(stage.hasSent<Packet_C2S_AttStone>());
    expect({"The stones are made", "Owned: 25"});  // 45, less the 20 for one ruby
}

}  // namespace
