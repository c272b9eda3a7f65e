// Tests the cards of items, their locks and their buttons.
#include <algorithm>

#include "engine/CCTextNode.h"
#include "features/chat/ChatChannel.h"
#include "features/items/CCEtchInfoPanel.h"
#include "features/items/ItemInfoPanel.h"
#include "net/messages/character.h"
#include "SampleItems.h"
#include "state/campaign.h"
#include "state/equipment.h"
#include "state/GlobelValue.h"
#include "state/ItemStore.h"
#include "state/smithy.h"
#include "support/PlayerTest.h"

namespace {

namespace G = GlobelValue;

struct ItemCards : PlayerTest {
    ItemInfoPanel* panel;
    static constexpr char EtchingSlot[] = "d787.png", Padlock[] = "d362.png", CastButton[] = "c244_1.png";
    static constexpr char Change[] = "d748.png";  // the picture between an old value and its change
    static constexpr double NoResult = Protocol::Packet_S2C_LoadRebuildInfo::NoResult;

    ItemCards() {
        stage.run(0.1f);  // waits for the items
        panel = addToScene(make<ItemInfoPanel>());
    }
    static uint32_t own(int itemId) {
        for (const ItemData* item : G::itemList)
            if (item->itemId == itemId) return item->uniqueId;
        ADD_FAILURE() << itemId;
        return 0;
    }
    void showOwn(int itemId) {
        panel->showItem(own(itemId), {100, 50});
        stage.run(0.3f);
    }
    void hides(std::initializer_list<const char*> names) {
        for (const char* name : names) EXPECT_FALSE(stage.shows(name)) << name;
    }
};

TEST_F(ItemCards, TheCardOfAWeaponShowsItsLevelAndAttack) {
    showOwn(HeavensBlade);
    // The numbers are the effects of the blade, and two of its extra attributes.
    expect({"Heaven's blade", "5 lv", "from 80 lv", "Attack", "+32500", "11064", "+40", "0", EtchingSlot});
    showOwn(WarDrum);
    expect({"War drum", "Morale", "+25", "Player only"});
    hides({EtchingSlot, "Cmd"});
    showOwn(Level20Gift);
    expect({"Level 20 gift", "level 20", "Silver, food and a rare piece of equipment."});
    showOwn(JadeStone);
    expect({"Jade stone", "Not to wear"});

    panel->showItem({.itemId = DragonHalberd, .level = 3, .attrValues = {2, 0, -1}, .etchIds = {1, 0, 0}});
    expect({"Dragon halberd", "3 lv", "+21244", "7020", "+2", "-1", "Image/Item/etched_29_1.png"});
    panel->showItem({.itemId = Level20Gift});  // only a gift that the player owns shows the level at which it opens
    hides({"level 20"});
    panel->showItem({.itemId = GoldenBanner});  // the banner has the value 60.7
    expect({"Golden banner", "+61"});
    // The second effect begins at 7000 and grows by 10. The card must show the 10, not the 7000.
    panel->updateLocalInfos(DragonHalberd);
    expect({"Dragon halberd", "1 lv", "+21000", "10"});
    hides({"7000"});
    panel->showItem("Image/Item/jade_stone.png", "Jade", 12, true);
    expect({"Jade", "12", "Price"});
    panel->updateInfos(424242);
    hides({"Jade", "Lock"});
}

TEST_F(ItemCards, LateDetailsDoNotReopenAClosedCard) {
    panel->showItem(own(HeavensBlade), {100, 50});
    stage.server("on(C_2_S_LOAD_SINGLE_EQUIPMENT_INFO, function() end)");
    expect({"Heaven's blade"});
    stage.run(0.3f);
    hides({"Attack"});
    panel->close();
    const Protocol::Packet_S2C_LoadSingleEquipmentInfo details{
        .uniqueId = own(HeavensBlade), .strengthenLevel = 5, .mainValue = 356, .subValue = 1};
    stage.server(sends(S_2_C_LOAD_SINGLE_EQUIPMENT_INFO, details));
    stage.run(0.3f);
    EXPECT_FALSE(panel->isVisible());  // the finger has left the item before the details arrived
    panel->setVisible(true);
    expect({"+356"});
}

TEST_F(ItemCards, TheFloatingCardOfAnItemHasNoButtonsToLockOrShareIt) {
    ItemInfoPanel* shared = ItemInfoPanel::sharedItemInfoPanel();
    EXPECT_EQ(shared, ItemInfoPanel::sharedItemInfoPanel());
    panel->removeFromParent();
    shared->showItem(own(DragonHalberd), {100, 50});
    stage.run(0.3f);
    expect({"Dragon halberd"});
    hides({"Locked", "Show"});  // the floating card has no buttons for the lock and the chat
}

TEST_F(ItemCards, UnlockingAnItemTakesTwoHours) {
    showOwn(HeavensBlade);
    tap("Lock");
    stage.tap({455, 250});  // selects "Full lock", the stricter of the two kinds
    tap("OK");
    tap("Cancel");
    EXPECT_FALSE(stage.hasSent<Protocol::Packet_C2S_EquipBind>());
    tap("Cancel");  // closes the choice of locks
    tap("Lock");
    tap("OK");  // "Full lock" is still selected
    tap("OK");
    EXPECT_EQ(stage.lastSent<Protocol::Packet_C2S_EquipBind>().bindType, 2);
    expect({"Locked", Padlock});

    tap("Locked");
    tap("OK");
    expect({"Freeing"});
    const bool hasTicked = !stage.shows("02:00:00");  // a second may have passed since the answer
    stage.run(2);
    expect({hasTicked ? "01:59:57" : "01:59:58"});
    tap("Freeing");
    tap("OK");
    expect({"Locked"});
    hides({"Freeing"});
    G::s_selectEquipBindType = 1;
}

TEST_F(ItemCards, AnItemIsNotShownAsLockedBeforeTheServerConfirmsIt) {
    stage.server("on(C_2_S_EQUIP_BIND, function() end)");
    showOwn(JadeStone);
    tap("Lock");
    tap("OK");  // without selecting a kind of lock
    EXPECT_EQ(stage.lastSent<Protocol::Packet_C2S_EquipBind>().bindType, 1);
    expect({"Lock"});
}

TEST_F(ItemCards, EquipmentOfALowQualityCannotBeLocked) {
    showOwn(SteelGlaive);
    hides({"Lock"});
}

// The server gets the same message to lock a piece and to unlock it. So a second one would undo the first.
TEST_F(ItemCards, LockingAnItemTwiceDoesNotUnlockIt) {
    showOwn(HeavensBlade);
    stage.moveServer(2.5);
    // Taps "Lock", chooses the kind of lock, and confirms twice. Stops if the game doesn't ask.
    const auto lock = [&](CCPoint kind) {
        stage.tap("Lock");
        stage.run(0.1f);
        for (const char* step : {"", "OK", "OK"}) {
            if (!stage.shows("Cancel")) return;
            *step ? stage.tap(step) : stage.tap(kind);
            stage.run(0.1f);
        }
    };
    const auto asked = [&] { return stage.timesSent<Protocol::Packet_C2S_EquipBind>(); };
    constexpr CCPoint plain{258, 250}, full{455, 250};
    lock(plain);
    lock(full);
    EXPECT_EQ(asked(), 1);
    panel->removeFromParent();
    panel = addToScene(make<ItemInfoPanel>());
    panel->showItem(own(HeavensBlade), {100, 50});
    stage.run(0.1f);
    lock(plain);
    EXPECT_EQ(asked(), 1);
    stage.settle();
    const std::string locked = "-1";
    EXPECT_EQ(stage.atServer("findItem(" + std::to_string(own(HeavensBlade)) + ").lock"), locked);
    G::s_selectEquipBindType = 1;
}

TEST_F(ItemCards, AnItemThatIsUnlockedBeforeThePlayerConfirmsStaysUnlocked) {
    showOwn(HeavensBlade);
    for (const char* button : {"Lock", "OK", "OK"}) tap(button);
    stage.tap("Locked");
    stage.run(0.1f);
    const Protocol::Packet_S2C_EquipBind unlocked{.uniqueId = own(HeavensBlade), .lockSeconds = 0, .bindType = 1};
    arrives("findItem(" + std::to_string(unlocked.uniqueId) + ").lock = 0 " + sends(S_2_C_EQUIP_BIND, unlocked));
    stage.sent.clear();
    stage.tap("OK");
    stage.run(0.1f);
    EXPECT_FALSE(stage.hasSent<Protocol::Packet_C2S_EquipBind>());
}

// The server has locked the piece, but its answer is lost. If the game repeated the request, the server would begin to
// unlock the piece.
TEST_F(ItemCards, AnItemIsShownAsLockedEvenIfTheReplyIsLost) {
    showOwn(HeavensBlade);
    stage.server("on(C_2_S_EQUIP_BIND, function(message) findItem(message:u32()).lock = -1 end)");
    tap("Lock");
    tap("OK");
    tap("OK");
    expect({"Locked"});
    stage.server("on(C_2_S_EQUIP_BIND, function(message) findItem(message:u32()).lock = now() + 7200 end)");
    tap("Locked");
    tap("OK");
    expect({"Freeing"});
}

TEST_F(ItemCards, AnItemIsUnlockedWhenTheUnlockingCountdownEnds) {
    showOwn(TigerSeal);
    expect({"Freeing"});
    ItemStore::findDetails(own(TigerSeal))->lockSeconds = 2;
    stage.run(3);
    expect({"Lock"});
    hides({Padlock});
}

TEST_F(ItemCards, TheShowButtonSendsTheItemToTheChosenChatChannel) {
    G::charInfo.legionState = 2;
    panel = addToScene(make<ItemInfoPanel>());
    showOwn(DragonHalberd);
    tap("Show");
    tap("Legion");
    EXPECT_EQ(stage.lastSent<Protocol::Packet_C2S_ShowEquipment>().channel, ChatChannel::Legion);
    EXPECT_EQ(stage.lastSent<Protocol::Packet_C2S_ShowEquipment>().uniqueId, own(DragonHalberd));
    hides({"Legion"});
}

TEST_F(ItemCards, TheListOfChatChannelsClosesWhenAnotherItemIsShown) {
    showOwn(DragonHalberd);
    tap("Show");
    expect({"Area"});
    showOwn(HeavensBlade);
    hides({"Area"});
}

TEST_F(ItemCards, TappingAnEtchingOnTheCardShowsItsNameAndEffect) {
    showOwn(DragonHalberd);
    tap("Image/Item/etched_30_1.png");
    expect({"2 def etching", "Defence +20"});
    CCEtchInfoPanel::sharedEtchInfoPanel(true)->showEtchInfo(29, 999);
    hides({"Defence +20"});
    panel->removeFromParent();
    EXPECT_FALSE(CCEtchInfoPanel::sharedEtchInfoPanel(true)->isVisible());
}

TEST_F(ItemCards, TheResultOfRecastingShowsTheChangeOfEachAttribute) {
    G::charInfo.vipLevel = 7;  // so the player can't choose attributes to keep
    G::rebuildEqInfo.results = {0, NoResult, -4};
    showOwn(DragonHalberd);
    panel->updateInfos(own(DragonHalberd), true, true);
    expect({"+30", "+0", "+25", "+18", "-4", Change});
    hides({CheckBox});
    const size_t parts = panel->getChildren().size();
    panel->runRebuildAction();  // adds an animation that removes itself
    stage.run(0.5f);
    EXPECT_EQ(panel->getChildren().size(), parts + 1);
    stage.run(0.7f);
    EXPECT_EQ(panel->getChildren().size(), parts);
    G::rebuildEqInfo = {};
}

TEST_F(ItemCards, AtMostTwoAttributesCanBeKeptWhenRecasting) {
    G::charInfo.vipLevel = 8;  // so the player can choose attributes to keep
    G::rebuildEqInfo.results = {0, NoResult, -4};
    showOwn(DragonHalberd);
    panel->updateInfos(own(DragonHalberd), true, true);
    const auto tapRow = [&](int row) {
        stage.tap({panel->getPosition().x + 130, panel->getPosition().y + 133 - 27 * float(row)});
    };
    const auto kept = [] { return std::array{G::s_isLockAttri1, G::s_isLockAttri2, G::s_isLockAttri3}; };
    hides({Tick});
    for (int row : {1, 2, 3}) tapRow(row);
    expect({Tick});
    EXPECT_EQ(kept(), (std::array{true, true, false}));
    tapRow(1);
    tapRow(3);
    EXPECT_EQ(kept(), (std::array{false, true, true}));
    G::s_isLockAttri2 = G::s_isLockAttri3 = false;
    G::rebuildEqInfo = {};
}

TEST_F(ItemCards, TheCastButtonAppearsAfterCampaign17) {
    showOwn(BronzeSword);
    hides({CastButton});
    G::charInfo.campaigns = {17};
    G::isPassCampagin[17] = true;
    showOwn(BronzeSword);
    expect({CastButton});
    showOwn(HeavensBlade);  // no better piece can be made of this one
    hides({CastButton});
    panel->setIsShopUse(true);
    showOwn(BronzeSword);
    hides({CastButton});
    G::isPassCampagin.clear();
}

}  // namespace
