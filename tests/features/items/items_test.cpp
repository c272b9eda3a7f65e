// Tests the cards of items, their locks and their buttons.
#include <algorithm>

#include "engine/CCTextNode.h"
#include "features/items/CCEtchInfoPanel.h"
#include "features/items/ItemInfoPanel.h"
#include "net/messages/character.h"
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
    showOwn(24);
    expect({"Heaven's blade", "5 lv", "from 80 lv", "Attack", "+32500", "11064", "+40", "0", "d787.png"});
    showOwn(25);
    expect({"War drum", "Morale", "+25", "Player only"});
    hides({"d787.png", "Cmd"});
    showOwn(29);
    expect({"Level 20 gift", "level 20", "Silver, food and a rare piece of equipment."});
    showOwn(18);
    expect({"Jade stone", "Not to wear"});

    panel->showItem({.itemId = 3, .level = 3, .attrValues = {2, 0, -1}, .etchIds = {1, 0, 0}});
    expect({"Dragon halberd", "3 lv", "+21244", "7020", "+2", "-1", "Image/Item/etched_29_1.png"});
    panel->showItem({.itemId = 29});  // only a gift that the player owns shows the level at which it opens
    hides({"level 20"});
    panel->showItem({.itemId = 27});  // the banner has the value 60.7
    expect({"Golden banner", "+61"});
    // The second effect begins at 7000 and grows by 10. The card must show the 10, not the 7000.
    panel->updateLocalInfos(3);
    expect({"Dragon halberd", "1 lv", "+21000", "10"});
    hides({"7000"});
    panel->showItem("Image/Item/jade_stone.png", "Jade", 12, true);
    expect({"Jade", "12", "Price"});
    panel->updateInfos(424242);
    hides({"Jade", "Lock"});
}

TEST_F(ItemCards, LateDetailsDoNotReopenAClosedCard) {
    panel->showItem(own(24), {100, 50});
    stage.server("on(C_2_S_LOAD_SINGLE_EQUIPMENT_INFO, function() end)");
    expect({"Heaven's blade"});
    stage.run(0.3f);
    hides({"Attack"});
    panel->close();
    stage.server("send(S_2_C_LOAD_SINGLE_EQUIPMENT_INFO, u32(" + std::to_string(own(24)) +
                 "), u16(5), f64(356), u32(1), f64(0), f64(0), f64(0), i32(0), u32(0), u32(0), u32(0), u8(0))");
    stage.run(0.3f);
    EXPECT_FALSE(panel->isVisible());  // the finger has left the item before the details arrived
    panel->setVisible(true);
    expect({"+356"});
}

TEST_F(ItemCards, TheFloatingCardOfAnItemHasNoButtonsToLockOrShareIt) {
    ItemInfoPanel* shared = ItemInfoPanel::sharedItemInfoPanel();
    EXPECT_EQ(shared, ItemInfoPanel::sharedItemInfoPanel());
    panel->removeFromParent();
    shared->showItem(own(3), {100, 50});
    stage.run(0.3f);
    expect({"Dragon halberd"});
    hides({"Locked", "Show"});  // the floating card has no buttons for the lock and the chat
}

TEST_F(ItemCards, UnlockingAnItemTakesTwoHours) {
    showOwn(24);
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
    expect({"Locked", "d362.png"});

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

    // The item is not locked before the server confirms it.
    stage.server("on(C_2_S_EQUIP_BIND, function() end)");
    showOwn(18);
    tap("Lock");
    tap("OK");  // without selecting a kind of lock
    EXPECT_EQ(stage.lastSent<Protocol::Packet_C2S_EquipBind>().bindType, 1);
    expect({"Lock"});

    showOwn(2);  // equipment of a low quality can't be locked
    hides({"Lock"});
}

// The server gets the same message to lock a piece and to unlock it. So a second one would undo the first.
TEST_F(ItemCards, LockingAnItemTwiceDoesNotUnlockIt) {
    showOwn(24);
    stage.moveServer(2.5);
    const auto lock = [&](CCPoint kind) {
        stage.tap("Lock");
        stage.run(0.1f);
        for (const char* step : {"", "OK", "OK"}) {
            if (!stage.shows("Cancel")) return;
            *step ? stage.tap(step) : stage.tap(kind);
            stage.run(0.1f);
        }
    };
    const auto asked = [&] {
        return std::ranges::count_if(stage.sent, [](const Rorize::Buffer& message) {
            uint32_t id = 0;
            message.get(&id, 0, 4);
            return id == Protocol::Packet_C2S_EquipBind::cmdId;
        });
    };
    constexpr CCPoint plain{258, 250}, full{455, 250};
    lock(plain);
    lock(full);
    EXPECT_EQ(asked(), 1);
    panel->removeFromParent();
    panel = addToScene(make<ItemInfoPanel>());
    panel->showItem(own(24), {100, 50});
    stage.run(0.1f);
    lock(plain);
    EXPECT_EQ(asked(), 1);
    stage.settle();
    EXPECT_EQ(stage.atServer("findItem(" + std::to_string(own(24)) + ").lock"), "-1");

    panel->showItem(own(24), {100, 50});
    stage.run(0.1f);
    stage.tap("Locked");
    stage.run(0.1f);
    arrives("findItem(" + std::to_string(own(24)) + ").lock = 0 send(S_2_C_EQUIP_BIND, u32(" + std::to_string(own(24)) +
            "), i32(0), u8(1))");  // the piece is unlocked before the player confirms
    stage.sent.clear();
    stage.tap("OK");
    stage.run(0.1f);
    EXPECT_FALSE(stage.hasSent<Protocol::Packet_C2S_EquipBind>());
    G::s_selectEquipBindType = 1;
}

// The server has locked the piece, but its answer is lost. If the game repeated the request, the server would begin to
// unlock the piece.
TEST_F(ItemCards, AnItemIsShownAsLockedEvenIfTheReplyIsLost) {
    showOwn(24);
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
    showOwn(12);
    expect({"Freeing"});
    ItemStore::findDetails(own(12))->lockSeconds = 2;
    stage.run(3);
    expect({"Lock"});
    hides({"d362.png"});
}

TEST_F(ItemCards, TheShowButtonSendsTheItemToTheChosenChatChannel) {
    G::charInfo.legionState = 2;
    panel = addToScene(make<ItemInfoPanel>());
    showOwn(3);
    tap("Show");
    tap("Legion");
    EXPECT_EQ(stage.lastSent<Protocol::Packet_C2S_ShowEquipment>().channel, 3);
    EXPECT_EQ(stage.lastSent<Protocol::Packet_C2S_ShowEquipment>().uniqueId, own(3));
    hides({"Legion"});
}

TEST_F(ItemCards, TheListOfChatChannelsClosesWhenAnotherItemIsShown) {
    showOwn(3);
    tap("Show");
    expect({"Area"});
    showOwn(24);
    hides({"Area"});
}

TEST_F(ItemCards, TappingAnEtchingOnTheCardShowsItsNameAndEffect) {
    showOwn(3);
    tap("Image/Item/etched_30_1.png");
    expect({"2 def etching", "Defence +20"});
    CCEtchInfoPanel::sharedEtchInfoPanel(true)->showEtchInfo(29, 999);
    hides({"Defence +20"});
    panel->removeFromParent();
    EXPECT_FALSE(CCEtchInfoPanel::sharedEtchInfoPanel(true)->isVisible());
}

TEST_F(ItemCards, AtMostTwoAttributesCanBeKeptWhenRecasting) {
    G::charInfo.vipLevel = 7;
    G::rebuildEqInfo.results = {0, -100, -4};
    showOwn(3);
    panel->updateInfos(own(3), true, true);
    expect({"+30", "+0", "+25", "+18", "-4", "d748.png"});
    hides({"c206_1.png"});
    const size_t parts = panel->getChildren().size();
    panel->runRebuildAction();
    stage.run(0.5f);
    EXPECT_EQ(panel->getChildren().size(), parts + 1);
    stage.run(0.7f);
    EXPECT_EQ(panel->getChildren().size(), parts);

    G::charInfo.vipLevel = 8;
    panel->updateInfos(own(3), true, true);
    const auto tapRow = [&](int row) {
        stage.tap({panel->getPosition().x + 130, panel->getPosition().y + 133 - 27 * float(row)});
    };
    const auto kept = [] { return std::array{G::s_isLockAttri1, G::s_isLockAttri2, G::s_isLockAttri3}; };
    hides({"d603.png"});
    for (int row : {1, 2, 3}) tapRow(row);
    expect({"d603.png"});
    EXPECT_EQ(kept(), (std::array{true, true, false}));
    tapRow(1);
    tapRow(3);
    EXPECT_EQ(kept(), (std::array{false, true, true}));
    G::s_isLockAttri2 = G::s_isLockAttri3 = false;
    G::rebuildEqInfo = {};
}

TEST_F(ItemCards, TheCastButtonAppearsAfterCampaign17) {
    showOwn(1);
    hides({"c244_1.png"});
    G::charInfo.campaigns = {17};
    G::isPassCampagin[17] = true;
    showOwn(1);
    expect({"c244_1.png"});
    showOwn(24);  // no better piece can be made of this one
    hides({"c244_1.png"});
    panel->setIsShopUse(true);
    showOwn(1);
    hides({"c244_1.png"});
    G::isPassCampagin.clear();
}

}  // namespace
