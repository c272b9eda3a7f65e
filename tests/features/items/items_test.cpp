// Tests the cards of items, their locks and their buttons.

#include "engine/CCTextNode.h"
#include "features/chat/ChatChannel.h"
#include "features/items/CCEtchInfoPanel.h"
#include "features/items/ItemInfoPanel.h"
#include "net/messages/character.h"
#include "net/messages/legion.h"
#include "SampleItems.h"
#include "state/campaign.h"
#include "state/equipment.h"
#include "state/GlobelValue.h"
#include "state/ItemStore.h"
#include "state/smithy.h"
#include "support/lose.h"
#include "support/PlayerTest.h"

namespace {

namespace G = GlobelValue;

struct ItemCards : PlayerTest {
    ItemInfoPanel* card = nullptr;
    static constexpr CCPoint Place{100, 50};
    static constexpr char EtchingSlot[] = "d787.png", Padlock[] = "d362.png";
    static constexpr char Command[] = "Cmd";  // one of the extra attributes

    // The card belongs to the scene, so nothing scales it.
    ItemCards() : PlayerTest("newcomer", {800, 480}) {
        stage.run(0.1f);  // waits for the items
        card = addToScene(make<ItemInfoPanel>());
    }
    // Returns the unique id of an item that the player has.
    static uint32_t own(int itemId) {
        for (const ItemData* item : G::itemList)
            if (item->itemId == itemId) return item->uniqueId;
        ADD_FAILURE() << itemId;
        return 0;
    }
    void showOwn(int itemId) {
        card->showItem(own(itemId), Place);
        stage.run(0.3f);
    }
    // Fails if one of these texts or pictures is visible.
    void expectHidden(std::initializer_list<const char*> names) {
        for (const char* name : names) EXPECT_FALSE(stage.shows(name)) << name;
    }
};

TEST_F(ItemCards, AWeaponShowsItsEffectsAtItsPresentLevel) {
    showOwn(HeavensBlade);
    expect({"Image/Item/heavens_blade.png", "Heaven's blade"});
    expect({"Level", "5 lv", "Wear", "from 80 lv"});  // its own level, and the level that its wearer needs
    // At level 1, the effects are 32000 and 11000. Each further level adds 125 and 16.
    expect({"Main", "Attack", "+32500", "Extra", "11064"});
    expect({Command, "+40", "0"});  // the extra attributes of the newcomer's blade are 40, 0 and 0
    expect({EtchingSlot});
}

TEST_F(ItemCards, AUtensilHasNeitherExtraAttributesNorSlotsForEtchings) {
    showOwn(WarDrum);
    expect({"War drum", "Main", "Morale", "+25"});
    expect({"Limit", "Player only"});  // no general can wear it
    expectHidden({Command, EtchingSlot});
}

TEST_F(ItemCards, TheLevelAtWhichAGiftOpensIsShownOnlyToItsOwner) {
    showOwn(Level20Gift);
    expect({"Level 20 gift", "From", "level 20", "Silver, food and a rare piece of equipment."});
    card->showItem({.itemId = Level20Gift});  // as if another player owned it
    expectHidden({"level 20"});
}

TEST_F(ItemCards, AMaterialShowsThatNobodyCanWearIt) {
    showOwn(JadeStone);
    expect({"Jade stone", "Not to wear"});
}

TEST_F(ItemCards, AnItemOfAnotherPlayerShowsHisLevelsAttributesAndEtchings) {
    card->showItem({.itemId = DragonHalberd, .level = 3, .attrValues = {2, 0, -1}, .etchIds = {1, 0, 0}});
    // At level 1, the effects are 21000 and 7000. Each further level adds 122 and 10.
    expect({"Dragon halberd", "3 lv", "+21244", "7020"});
    expect({"+2", "-1"});                    // the extra attributes
    expect({"Image/Item/etched_29_1.png"});  // the etching in the first slot
}

TEST_F(ItemCards, TheEtchingsOfThePreviousItemDisappearFromTheCard) {
    const char* const etching = "Image/Item/etched_29_1.png";
    showOwn(DragonHalberd);  // contains three etchings
    expect({etching});
    showOwn(HeavensBlade);  // contains none
    expectHidden({etching});
}

TEST_F(ItemCards, AnEffectWithAFractionIsRounded) {
    card->showItem({.itemId = GoldenBanner});  // has the effect 60.7
    expect({"Golden banner", "+61"});
}

TEST_F(ItemCards, AnItemForSaleShowsHowMuchEachLevelAddsToItsSecondEffect) {
    const char *firstEffect = "+21000", *secondEffect = "7000", *secondEffectPerLevel = "10";
    card->updateLocalInfos(DragonHalberd);  // as in a shop: the player doesn't own this item
    expect({"Dragon halberd", "1 lv", firstEffect, secondEffectPerLevel});
    expectHidden({secondEffect});
}

TEST_F(ItemCards, APriceIsShownLikeAnItem) {
    const bool isPrice = true;
    card->showItem("Image/Item/jade_stone.png", "Jade", 12, isPrice);
    expect({"Image/Item/jade_stone.png", "Jade", "Price", "12"});
}

TEST_F(ItemCards, AnItemThatThePlayerDoesNotHaveEmptiesTheCard) {
    showOwn(JadeStone);
    const uint32_t otherItem = 424242;  // the player has no item with this unique id
    card->updateInfos(otherItem);
    expectHidden({"Jade stone", "Lock"});
}

TEST_F(ItemCards, LateDetailsDoNotReopenAClosedCard) {
    stage.moveServer(1);
    card->showItem(own(HeavensBlade), Place);
    expect({"Heaven's blade"});
    expectHidden({"Attack"});  // one of the details
    card->close();
    stage.settle();
    EXPECT_FALSE(card->isVisible());
    card->setVisible(true);
    expect({"Attack"});  // so the details have arrived
}

TEST_F(ItemCards, TheFloatingCardHasNoButtonsToLockOrShareTheItem) {
    showOwn(DragonHalberd);  // is locked
    expect({"Locked", "Show"});
    card->removeFromParent();
    ItemInfoPanel::sharedItemInfoPanel()->showItem(own(DragonHalberd), Place);
    stage.run(0.3f);
    expect({"Dragon halberd"});
    expectHidden({"Locked", "Show"});
}

TEST_F(ItemCards, OnlyOneFloatingCardIsOpen) {
    ItemInfoPanel::sharedItemInfoPanel()->showItem(own(DragonHalberd), Place);
    ItemInfoPanel::sharedItemInfoPanel()->showItem(own(HeavensBlade), Place);
    expect({"Heaven's blade"});
    expectHidden({"Dragon halberd"});
}

TEST_F(ItemCards, TheShowButtonSendsTheItemToTheChosenChatChannel) {
    G::charInfo.legionState = Protocol::Packet_S2C_LoadCropsPersonInfo::Member;
    card = addToScene(make<ItemInfoPanel>());  // a card that is created now also offers the channel of the legion
    showOwn(DragonHalberd);
    tap("Show");
    tap("Legion");
    EXPECT_EQ(stage.lastSent<Protocol::Packet_C2S_ShowEquipment>().channel, ChatChannel::Legion);
    EXPECT_EQ(stage.lastSent<Protocol::Packet_C2S_ShowEquipment>().uniqueId, own(DragonHalberd));
    expectHidden({"Legion"});  // the list of channels has closed
}

TEST_F(ItemCards, TheListOfChatChannelsClosesWhenAnotherItemIsShown) {
    showOwn(DragonHalberd);
    tap("Show");
    expect({"Area"});  // one of the channels
    showOwn(HeavensBlade);
    expectHidden({"Area"});
}

// The player can choose between a plain lock and a full lock, which is stricter. Materials only have the plain lock.
struct ItemLocks : ItemCards {
    static constexpr int Plain = 1, Full = 2;
    static constexpr CCPoint FullLock{455, 250};  // the box in the dialog that opens after a tap on "Lock"

    ~ItemLocks() override { G::s_selectEquipBindType = Plain; }  // the game remembers the lock that was chosen last
    int timesSent() { return stage.timesSent<Protocol::Packet_C2S_EquipBind>(); }
    // Chooses the preselected lock, and confirms it.
    void lock() {
        for (const char* button : {"Lock", "OK", "OK"}) tap(button);
    }
};

TEST_F(ItemLocks, ALockedItemShowsAPadlock) {
    showOwn(HeavensBlade);
    expectHidden({Padlock});
    lock();
    expect({"Locked", Padlock});
}

TEST_F(ItemLocks, TheChosenLockStaysSelectedIfThePlayerDeclinesTheConfirmation) {
    showOwn(HeavensBlade);
    tap("Lock");
    stage.tap(FullLock);
    EXPECT_NEAR(stage.placeOf(Tick).x, FullLock.x, 5);  // the other box has lost its tick
    tap("OK");
    expect({"Lock this piece fully? It can't be recast either until it is unlocked."});
    tap("Cancel");  // declines the confirmation
    tap("Cancel");  // closes the dialog with the locks
    EXPECT_EQ(timesSent(), 0);
    lock();
    EXPECT_EQ(stage.lastSent<Protocol::Packet_C2S_EquipBind>().bindType, Full);
}

TEST_F(ItemLocks, UnlockingAnItemTakesTwoHours) {
    showOwn(HeavensBlade);
    lock();
    tap("Locked");
    expect({"Unlocking takes a while, and until it is done the item stays locked. Begin now?"});
    tap("OK");
    expect({"Freeing"});
    stage.run(2);
    EXPECT_TRUE(stage.mentions("01:59:5"));
}

TEST_F(ItemLocks, UnlockingAnItemCanBeCancelled) {
    showOwn(HeavensBlade);
    lock();
    for (const char* button : {"Locked", "OK", "Freeing", "OK"}) tap(button);
    expect({"Locked"});
    expectHidden({"Freeing"});
}

TEST_F(ItemLocks, AnItemIsNotShownAsLockedBeforeTheServerConfirmsIt) {
    lose(stage, C_2_S_EQUIP_BIND);
    showOwn(JadeStone);
    tap("Lock");
    tap("OK");  // there is no choice between locks, because the jade stone is a material
    EXPECT_EQ(stage.lastSent<Protocol::Packet_C2S_EquipBind>().bindType, Plain);  // this request gets lost
    expect({"Lock"});
}

TEST_F(ItemLocks, EquipmentOfALowQualityCannotBeLocked) {
    showOwn(SteelGlaive);  // of quality 3
    expectHidden({"Lock"});
}

// The server gets the same message to lock a piece and to unlock it. So a second one would undo the first.
TEST_F(ItemLocks, LockingAnItemTwiceDoesNotUnlockIt) {
    stage.moveServer(6);  // longer than all taps of this test take
    showOwn(HeavensBlade);
    stage.settle();
    const auto lockWithoutWaiting = [&] {
        for (const char* button : {"Lock", "OK", "OK"}) {
            if (stage.shows(button)) stage.tap(button);  // the second time, the game may not open these dialogs
            stage.run(0.5f);                             // longer than a double tap, but shorter than the server needs
        }
    };
    lockWithoutWaiting();
    EXPECT_EQ(timesSent(), 1);
    lockWithoutWaiting();
    card->removeFromParent();
    card = addToScene(make<ItemInfoPanel>());
    showOwn(HeavensBlade);
    lockWithoutWaiting();  // the new card must also know that a lock is under way
    stage.settle();
    EXPECT_EQ(timesSent(), 1);
    expect({"Locked"});
}

// The item is unlocked while the game asks whether to unlock it. The same message would lock it again.
TEST_F(ItemLocks, AnItemThatIsUnlockedBeforeThePlayerConfirmsStaysUnlocked) {
    showOwn(HeavensBlade);
    lock();
    tap("Locked");
    const Protocol::Packet_S2C_EquipBind unlocked{.uniqueId = own(HeavensBlade), .lockSeconds = 0, .bindType = Plain};
    arrives("findItem(" + std::to_string(unlocked.uniqueId) + ").lock = 0 " + sends(S_2_C_EQUIP_BIND, unlocked));
    stage.sent.clear();
    tap("OK");
    EXPECT_EQ(timesSent(), 0);
}

// The server has locked the piece, but its answer is lost. If the game repeated the request, the server would begin to
// unlock the piece.
TEST_F(ItemLocks, AnItemIsShownAsLockedEvenIfTheReplyIsLost) {
    showOwn(HeavensBlade);
    loseReply(stage, S_2_C_EQUIP_BIND);
    lock();
    expect({"Locked"});
}

TEST_F(ItemLocks, AnItemIsShownAsBeingUnlockedEvenIfTheReplyIsLost) {
    showOwn(HeavensBlade);
    lock();
    loseReply(stage, S_2_C_EQUIP_BIND);
    tap("Locked");
    tap("OK");
    expect({"Freeing"});
}

TEST_F(ItemLocks, AnItemIsUnlockedWhenTheUnlockingCountdownEnds) {
    showOwn(TigerSeal);  // the newcomer has begun to unlock it
    expect({"Freeing", Padlock});
    ItemStore::findDetails(own(TigerSeal))->lockSeconds = 2;
    stage.run(3);
    expect({"Lock"});
    expectHidden({Padlock});
}

struct EtchingCards : ItemCards {
    EtchingCards() {
        showOwn(DragonHalberd);
        tap("Image/Item/etched_30_1.png");  // an etching of level 2 in the halberd
    }
};

TEST_F(EtchingCards, ATapOnAnEtchingShowsItsNameAndEffect) { expect({"2 def etching", "Defence +20"}); }

TEST_F(EtchingCards, AnUnknownEtchingHasNoNameAndNoEffect) {
    const int attack = 29, unknownEtching = 999;
    const bool showsCloseButton = true;
    CCEtchInfoPanel::sharedEtchInfoPanel(showsCloseButton)->showEtchInfo(attack, unknownEtching);
    expectHidden({"2 def etching", "Defence +20"});
}

TEST_F(EtchingCards, TheCardOfAnEtchingClosesTogetherWithTheItemsCard) {
    card->removeFromParent();
    expectHidden({"2 def etching", "Defence +20"});
}

// A card in the smithy, for a dragon halberd with the extra attributes 30, 25 and 18
struct RecastItemCards : ItemCards {
    static constexpr char Change[] = "d748.png";  // the picture between an old value and its change

    void showHalberd() {
        showOwn(DragonHalberd);
        const bool showNewValues = true, showAttributeLocks = true;
        card->updateInfos(own(DragonHalberd), showNewValues, showAttributeLocks);
    }
};

TEST_F(RecastItemCards, TheCardShowsTheChangeOfEachAttribute) {
    constexpr double none = Protocol::Packet_S2C_LoadRebuildInfo::NoResult;
    G::rebuildEqInfo.results = {0, none, -4};
    showHalberd();
    expect({"+30", "+25", "+18"});  // the present values
    expect({Change, "+0", "-4"});
}

TEST_F(RecastItemCards, ThePlayerCanKeepAttributesFromVipLevel8On) {
    for (const int vipLevel : {7, 8}) {
        G::charInfo.vipLevel = uint8_t(vipLevel);
        showHalberd();
        EXPECT_EQ(stage.shows(CheckBox), vipLevel == 8);  // ticked for an attribute that he keeps
    }
}

TEST_F(RecastItemCards, ThePlayerCanKeepAtMostTwoAttributes) {
    G::charInfo.vipLevel = 8;
    showHalberd();
    const auto tapBox = [&](int row) { stage.tap(Place + CCPoint{130, 133 - 27 * float(row)}); };
    const auto kept = [] { return std::array{G::s_isLockAttri1, G::s_isLockAttri2, G::s_isLockAttri3}; };
    for (const int row : {1, 2, 3}) tapBox(row);
    expect({Tick});
    EXPECT_EQ(kept(), (std::array{true, true, false}));
    tapBox(1);  // removes this tick, so that there is room for another
    tapBox(3);
    EXPECT_EQ(kept(), (std::array{false, true, true}));
}

TEST_F(RecastItemCards, TheAnimationRemovesItselfWhenItHasEnded) {
    showHalberd();
    const size_t parts = card->getChildren().size();
    card->runRebuildAction();  // lasts one second
    stage.run(0.5f);
    EXPECT_EQ(card->getChildren().size(), parts + 1);
    stage.run(0.7f);
    EXPECT_EQ(card->getChildren().size(), parts);
}

struct CastButtonOnCards : ItemCards {
    static constexpr char CastButton[] = "c244_1.png";

    static void passCampaign17() {
        G::charInfo.campaigns = {17};
        G::isPassCampagin[17] = true;
    }
};

TEST_F(CastButtonOnCards, TheCastButtonAppearsAfterCampaign17) {
    showOwn(BronzeSword);
    expectHidden({CastButton});
    passCampaign17();
    showOwn(BronzeSword);
    expect({CastButton});
}

TEST_F(CastButtonOnCards, TheCastButtonOpensTheCastingDialogForThisPiece) {
    passCampaign17();
    showOwn(BronzeSword);
    tap(CastButton);
    expect({"CCItemCastDialog", "Jade stone", "Soul shard"});  // the materials for the sword
}

TEST_F(CastButtonOnCards, TheCastButtonIsHiddenForAPieceThatCannotBeCast) {
    passCampaign17();
    showOwn(HeavensBlade);
    expectHidden({CastButton});
}

TEST_F(CastButtonOnCards, TheCastButtonIsHiddenInAShop) {
    passCampaign17();
    card->setIsShopUse(true);
    showOwn(BronzeSword);
    expectHidden({CastButton});
}

}  // namespace
