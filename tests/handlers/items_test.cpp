// Tests messages that change the player's items. In the table, the items 1, 2 and 3 are weapons for the levels 1, 20
// and 60.
#include "state/items.h"

#include <cmath>

#include "engine/Clock.h"
#include "net/messages/character.h"
#include "net/messages/generals.h"
#include "state/equipment.h"
#include "state/GlobelValue.h"
#include "state/ItemStore.h"
#include "support/PlayerTest.h"

namespace {

namespace G = GlobelValue;
using Ids = std::vector<uint32_t>;

// The fixture sets the storage to 5 used cells out of 10. Sending a list of items leaves that
// number alone, so the counts that the tests expect are 5 plus the cells filled and minus the
// cells freed by later messages, however many items a list holds.
struct Items : ServerTest {
    Items() {
        G::charInfo = {};
        G::charInfo.storageSize = 10;
        G::charInfo.storageUsed = 5;
        // A record from item() takes 4 + 2 + 2 + 4 + 1 + 2 = 15 bytes, and list() sends the number
        // of bytes, not of records: two items give 30. The values 3, 0 and 9 in details() end up
        // in attrValues and 4, 5 and 6 in etchIds. Several tests below calculate with these
        // numbers, so changing them here breaks those tests.
        arrives(R"(
            function item(id, kind, general, seconds)
                return u32(id) .. u16(kind) .. u16(general or 0) .. u32(seconds or 0) .. u8(0) .. u16(0)
            end
            function list(...)
                local records = table.concat { ... }
                send(S_2_C_EQUIPMENT_LOADALL_BEGIN) send(S_2_C_EQUIPMENT_LOADALL, u16(#records), chars(1800, records))
                    send(S_2_C_EQUIPMENT_LOADALL_END)
            end
            function details(id, level, lock)
                send(S_2_C_LOAD_SINGLE_EQUIPMENT_INFO, u32(id), u16(level), f64(100), u32(7), f64(3), f64(0), f64(9), i32(lock or 0),
                    u32(4), u32(5), u32(6), u8(1))
            end)");
    }
    ~Items() override { G::charInfo = {}; }
    static Ids listed() {
        Ids ids;
        // Keeps the order of the list, so a comparison with listed() also checks the sorting.
        for (const ItemData* item : G::itemList) ids.push_back(item->uniqueId);
        return ids;
    }
    static uint32_t used() { return G::charInfo.storageUsed; }
};

TEST_F(Items, ANewListOfItemsReplacesTheOldOne) {
    arrives("list(item(8, 1))");
    arrives("list(item(1, 1), item(2, 9999), item(3, 3, 7), item(4, 2)) details(3, 5)");
    EXPECT_EQ(listed(), (Ids{3, 4, 1}));  // sorted by quality; the table doesn't have the item 9999
    // Item 8 was only in the first list. Item 1 is listed but has no details, because these come
    // in a message of their own, which was sent for item 3 alone.
    EXPECT_TRUE(G::isLoadItems && !ItemStore::find(8) && !ItemStore::findDetails(1));
    EXPECT_EQ(ItemStore::find(3)->generalId, 7);
    EXPECT_EQ(ItemStore::findDetails(3)->strengthenLevel, 5);
    EXPECT_EQ(ItemStore::findDetails(3)->etchIds[2], 6u);
    // The message claims to be longer than it is, and its last record is cut off. Only the whole record may be used.
    arrives(
        "send(S_2_C_EQUIPMENT_LOADALL_BEGIN) "
        "send(S_2_C_EQUIPMENT_LOADALL, u16(65535), item(5, 1), item(6, 1):sub(1, 9)) "
        "send(S_2_C_EQUIPMENT_LOADALL_END)");
    // Item 5 fills the first 15 bytes. Only 9 bytes of item 6 follow, so it must be dropped
    // although the announced length of 65535 would cover it.
    EXPECT_EQ(listed(), Ids{5});
}

TEST_F(Items, ANewItemFillsOneCellOfTheStorage) {
    const std::string added =
        "send(S_2_C_ADD_NEW_EQUIPMENT, u32(9), u32(3), u16(4), f64(1.5), u32(2), f64(1), f64(2), f64(3), u32(0), "
        "u32(60), u32(7), "
        "u32(8), u32(9))";
    arrives(added);
    EXPECT_TRUE(G::itemList.empty());  // the list of items hasn't arrived yet; it will contain this item
    // The cell is counted even though the item isn't listed yet: 5 + 1 = 6.
    EXPECT_EQ(used(), 6u);

    arrives("list(item(1, 1), item(2, 1))" + added);
    // Item 9 is of kind 3, which ranks above the two items of kind 1, so it must be sorted to the
    // front and not just appended.
    EXPECT_EQ(listed().front(), 9u);
    EXPECT_EQ(ItemStore::find(9)->countdown.left(), 60);
    EXPECT_EQ(ItemStore::findDetails(9)->mainValue, 1.5);
    EXPECT_EQ(ItemStore::findDetails(9)->etchIds[1], 8u);

    // Leaves one free cell, so that the first successful purchase fills the storage and the second
    // one meets the limit.
    G::charInfo.storageUsed = 9;
    const auto buy = [&](const char* result, int id) {
        arrives(std::string("send(S_2_C_BUY_EQUIPMENT, u8(") + result + "), u8(0), u32(" + std::to_string(id) +
                "), u32(2), f64(1), f64(0), f64(0))");
    };
    // A result other than 0 means that nothing was bought, so neither the list nor the number of
    // cells may change.
    buy("1", 20);
    EXPECT_FALSE(ItemStore::find(20));
    buy("0", 21);
    buy("0", 22);
    arrives("send(S_2_C_BUY_EQUIPMENT, u8(0), u8(0), u32(23), u32(9999), f64(1), f64(0), f64(0))");
    EXPECT_FALSE(ItemStore::find(23));  // the table doesn't have the item 9999
    EXPECT_EQ(used(), 10u);             // a new item doesn't raise the number above the size of the storage
    // The message about a purchase carries no main or sub value. Both must therefore come from the
    // table, here from its entry for kind 2.
    EXPECT_EQ(ItemStore::findDetails(22)->mainValue, 6000);
    EXPECT_EQ(ItemStore::findDetails(22)->subValue, 2000u);
}

TEST_F(Items, DeletingAnItemOutsideTheStorageFreesNoCell) {
    // Item 3 has 60 seconds left on its countdown. Such an item lies outside the storage, which is
    // why deleting it leaves 5 cells in use.
    arrives("list(item(1, 1), item(2, 1), item(3, 1, 0, 60)) details(1, 1)");
    arrives("send(S_2_C_EQUIPMENT_DELETE, u32(3))");
    EXPECT_EQ(used(), 5u);
    arrives(
        "send(S_2_C_EQUIPMENT_DELETE, u32(1)) send(S_2_C_EQUIPMENT_DELETE, u32(1)) "
        "send(S_2_C_EQUIPMENT_DELETE, u32(77)) "
        "send(S_2_C_SALE_EQUIPMENT_FROM_WAREHOUSE, u8(1), u32(2))");
    // Only the first deletion of item 1 frees a cell, 5 - 1 = 4. The repeated deletion and the
    // unknown item 77 must not be counted, and the sale with result 1 has failed, so item 2 stays.
    EXPECT_EQ(used(), 4u);
    EXPECT_FALSE(ItemStore::findDetails(1) || G::saleEqRes);
    EXPECT_EQ(listed(), Ids{2});
    // With the number already at 0, the sale must remove the item without taking the number below
    // zero, where an unsigned value would wrap around to a huge one.
    G::charInfo.storageUsed = 0;
    arrives("send(S_2_C_SALE_EQUIPMENT_FROM_WAREHOUSE, u8(0), u32(2))");
    EXPECT_TRUE(G::saleEqRes && G::itemList.empty());
    EXPECT_EQ(used(), 0u);
}

TEST_F(Items, CombiningTwoItemsCreatesABetterOne) {
    // The answer to the combination names only the new item, 9. The two items that it replaces
    // must already be known to the game, and they are the ones in wornItems.
    G::charInfo.wornItems = {1, 2};
    arrives(
        "list(item(1, 1), item(2, 1), item(3, 1), item(4, 1)) "
        "send(S_2_C_COMPOSITE_ITEM, u8(0), u32(9))");
    EXPECT_EQ(listed(), (Ids{9, 3, 4}));
    EXPECT_EQ(ItemStore::find(9)->itemId, 2);
    // The new item takes the first of the two places and the second becomes empty. The number of
    // used cells stays at 5.
    EXPECT_EQ(G::charInfo.wornItems[0], 9u);
    EXPECT_EQ(G::charInfo.wornItems[1], 0u);
    EXPECT_EQ(used(), 5u);

    // The answer to "combine all" has several parts. Screens may only react to the last one.
    G::g_oneKeyCompositeItemMsg.clear();
    // The parts only make sense when joined, since an entry may be split between two of them:
    // "3,4;30,3,31". The ids before the semicolon, 3 and 4, are used up. After it come pairs of id
    // and kind: item 30 is of kind 3, and 31 has no kind, so it is left out. The part numbered 255
    // is the last one.
    arrives(
        "send(S_2_C_UPDATE_ONE_KEY_COMPOSITE_ITEM, u8(0), counted('3,')) "
        "send(S_2_C_UPDATE_ONE_KEY_COMPOSITE_ITEM, u8(1), counted('4;30,'))");
    // Until the last part arrives, the items must stay as they are and the message must not be
    // marked as received.
    EXPECT_TRUE(ItemStore::find(3) && !G::s2c_msg[S_2_C_UPDATE_ONE_KEY_COMPOSITE_ITEM]);
    arrives("send(S_2_C_UPDATE_ONE_KEY_COMPOSITE_ITEM, u8(255), counted('3,31'))");
    EXPECT_TRUE(G::s2c_msg[S_2_C_UPDATE_ONE_KEY_COMPOSITE_ITEM]);
    EXPECT_EQ(listed(), (Ids{30, 9}));
    // Two items are used up and one is created: 5 - 2 + 1 = 4.
    EXPECT_EQ(used(), 4u);
}

TEST_F(Items, ABoughtItemIsListedOnceEvenIfTheServerReportsItTwice) {
    arrives("list(item(1, 1))");
    // Both messages report item 21. The first adds it and fills a cell, 5 + 1 = 6; the second must
    // find it by its id and change neither the list nor the number.
    arrives(
        "send(S_2_C_ADD_NEW_EQUIPMENT, u32(21), u32(2), u16(0), f64(1), u32(2), f64(1), f64(0), f64(0), u32(0):rep(5)) "
        "send(S_2_C_BUY_EQUIPMENT, u8(0), u8(0), u32(21), u32(2), f64(1), f64(0), f64(0))");
    EXPECT_EQ(used(), 6u);
    EXPECT_EQ(listed().size(), 2u);
}

TEST_F(Items, ANewItemCastFromAnOldOneKeepsItsExtraAttributes) {
    arrives("list(item(1, 2, 7), item(2, 18), item(3, 20)) details(1, 9)");
    // Items 1, 2 and 3 are used up, and item 9 of kind 3 and level 4 replaces them. It takes over
    // the wearer, the extra attributes and the etchings of item 1, but not its level 9.
    arrives("send(S_2_C_ETCHED_HOUSE_CASTING, u32(1), u32(2), u32(3), u32(9), u32(3), u16(4))");
    EXPECT_EQ(listed(), Ids{9});
    EXPECT_EQ(ItemStore::find(9)->generalId, 7);
    const ItemStore::Details& details = *ItemStore::findDetails(9);
    EXPECT_EQ(details.attrValues[2], 9);
    EXPECT_EQ(details.etchIds[0], 4u);
    // Level 4 is three steps above level 1. Rounding at each step gives 3 * 122 = 366; rounding 3
    // * 122.5 once at the end would give 367.
    EXPECT_EQ(details.mainValue, 21000 + 122 * 3);  // each level adds 122.5, rounded down
    EXPECT_EQ(details.subValue, 7000u + 10 * 3);
    // Items 2 and 3 free a cell each, 5 - 2 = 3. Item 1 was worn by general 7 and so took no cell,
    // and item 9 goes straight to that general.
    EXPECT_EQ(used(), 3u);
}

TEST_F(Items, GivingAnItemToAGeneralFreesItsCellInTheStorage) {
    arrives("list(item(1, 1), item(2, 2), item(3, 4, 7))");
    // The fields are the result, the general, the item to put on, a byte, the item to take off and
    // another byte. An item of -1 means none.
    const auto change = [&](const char* fields) { arrives("send(S_2_C_ITEM_CHAGE_RES, " + std::string(fields) + ")"); };
    change("u8(0), u32(7), u32(1), u8(0), i32(-1), u8(0)");
    EXPECT_EQ(used(), 4u);
    // Item 2 replaces item 1, so one cell is freed and another is filled, and the number stays at
    // 4.
    change("u8(0), u32(7), u32(2), u8(0), u32(1), u8(0)");
    EXPECT_EQ(ItemStore::find(1)->generalId, 0);
    EXPECT_EQ(ItemStore::find(2)->generalId, 7);
    EXPECT_EQ(used(), 4u);
    change("u8(3), u32(7), u32(2), u8(0), i32(-1), u8(0)");
    EXPECT_EQ(ItemStore::find(2)->generalId, 7);
    // Result 2 without any item takes everything off the general. Items 2 and 3 return to the
    // storage: 4 + 2 = 6.
    change("u8(2), u32(7), i32(-1), u8(0), i32(-1), u8(0)");
    EXPECT_TRUE(G::getGeneralItems(7).empty());
    EXPECT_EQ(used(), 6u);
    EXPECT_EQ(G::eqChangeRes, 2);
}

TEST_F(Items, GeneralsSwapOnlyTheItemsTheyCanWear) {
    Protocol::SGeneralInfo strong, weak;
    strong.level = 70, weak.level = 10;
    // The message holds only a result, so the game must work out the swap itself from the two
    // chosen generals, their levels and the items they wear.
    G::generalMap = {{7, strong}, {8, weak}};
    G::epGeneralLeft = 7, G::epGeneralRight = 8;
    // General 8 has too low a level for the halberd and the cloak, so general 7 keeps them. The generals exchange their
    // coats, and general 7 gets the boots.
    arrives(
        "list(item(1, 3, 7), item(2, 1, 8), item(3, 4, 7), item(4, 4, 8), item(5, 7, 8), item(6, 11, 7)) "
        "send(S_2_C_EXCHANGE_ITEM, "
        "u8(0))");
    // The conversion to int makes the vector of wearers the same type as the expected vector of
    // plain numbers.
    const auto wearerOf = [](uint32_t id) { return int(ItemStore::find(id)->generalId); };
    // Item 2 stays with general 8, because general 7 keeps the halberd, item 1, and the place for
    // the weapon isn't free.
    EXPECT_EQ((std::vector{wearerOf(1), wearerOf(2), wearerOf(3), wearerOf(4), wearerOf(5), wearerOf(6)}),
              (std::vector{7, 8, 8, 7, 7, 7}));
    EXPECT_FALSE(G::isExchangeSucess || G::epGeneralLeft || G::epGeneralRight);
    G::generalMap.clear();
}

TEST_F(Items, StrengtheningAnItemRaisesOneAttributeOfItsWearer) {
    // Pairs a kind of item with the index of the attribute that it raises.
    const std::pair<const char*, size_t> places[] = {{"1", 0}, {"4", 1}, {"7", 4}, {"9", 2}, {"11", 5}, {"12", 3}};
    for (const auto& [itemId, place] : places) {
        // The assignment returns the array itself, so this sets all attributes to zero and keeps a
        // reference for the checks. Without the reset, the values of earlier rounds would remain.
        auto& attributes = G::generalMap[7].combatAttrs = {};
        arrives("list(item(1, " + std::string(itemId) +
                ", 7)) details(1, 1) send(S_2_C_EQUIPMENT_ACTION, u8(0), u32(1), u8(1), u32(0), u32(3), u32(0))");
        EXPECT_GT(attributes[place], 0) << itemId;
        // The other eleven attributes must still be zero, so the gain from level 1 to level 3 went
        // to a single place.
        EXPECT_EQ(std::ranges::count(attributes, 0), 11) << itemId;
    }
    G::generalMap.clear();
}

TEST_F(Items, AcceptingRecastValuesChangesTheWearersAttributes) {
    Protocol::SGeneralInfo& general = G::generalMap[7];
    // The values at 0 and 2 in attrValues act on the wearer's attributes 6 and 8. These numbers
    // are chosen to show rounding at the one and the lower limit of zero at the other.
    general.combatAttrs[6] = 50, general.combatAttrs[8] = 1;
    // Item 1 is to be recast with item 2 as the material. A result of -100 means that there is no
    // new value.
    arrives(
        "list(item(1, 2, 7), item(2, 1)) details(1, 9) "
        "send(S_2_C_REBUILD_EQUIPMENT_LOAD_INFO, u64(1), u8(4), u64(2), f64(-100):rep(3), u32(0), "
        "u32(0))");
    arrives("send(S_2_C_REBUILD_EQUIPMENT_UPDATE_RET, u8(0))");  // there are no new values that the player could accept
    EXPECT_EQ(ItemStore::findDetails(1)->attrValues[0], 3);

    arrives("send(S_2_C_REBUILD_EQUIPMENT_REBUILD_RET, u8(0), f64(2.5), f64(-100), f64(-20), u32(0), u32(0), u32(6))");
    EXPECT_FALSE(ItemStore::find(2));  // the recasting has used up its material, item 2
    EXPECT_EQ(G::rebuildEqInfo.freeUsed, 6u);
    arrives("send(S_2_C_REBUILD_EQUIPMENT_UPDATE_RET, u8(0))");
    // The results are changes, not new totals: 3 + 2.5 = 5.5, the -100 leaves 0 as it is, and 9 -
    // 20 stops at 0.
    EXPECT_EQ(ItemStore::findDetails(1)->attrValues, (std::array{5.5, 0., 0.}));
    // 50 + 2.5 = 52.5 loses its fraction.
    EXPECT_EQ(general.combatAttrs[6], 52);
    EXPECT_EQ(general.combatAttrs[8], 0);
    // Accepting the values resets the results, so accepting twice can't add them twice.
    EXPECT_EQ(G::rebuildEqInfo.results[0], -100);
    G::generalMap.clear();
}

TEST_F(Items, StrengtheningAnItemStartsACoolDown) {
    arrives("list(item(1, 13), item(2, 1, 0, 60)) details(1, 9, 0)");
    // The reference is used until the end of the test, so the messages below must change these
    // details in place.
    ItemStore::Details& book = *ItemStore::findDetails(1);
    arrives("send(S_2_C_EQUIPMENT_ACTION, u8(0), u32(1), u8(1), u32(90), u32(3), u32(0))");
    EXPECT_EQ(book.strengthenLevel, 3);
    EXPECT_EQ(book.subValue, uint32_t(book.mainValue));  // strengthening gives both effects of a book the same value
    EXPECT_EQ(G::charTimeInfo[Protocol::Packet_S2C_CharTimeInfo::Strengthening].left(), 90);

    for (const char* kind : {"30", "54"}) {
        // Clears the etching from the round before; otherwise the second kind would pass without
        // doing anything.
        book.etchIds = {};
        arrives("send(S_2_C_ETCHED_HOUSE_STAMP_UPGRADE, u32(1), u32(" + std::string(kind) + "), u32(17))");
        EXPECT_EQ(book.etchIds, (std::array{0u, 17u, 0u})) << kind;
    }
    // Kinds 32 and 0 must leave the etchings alone, so 99 may not appear at any place.
    arrives(
        "send(S_2_C_ETCHED_HOUSE_STAMP_UPGRADE, u32(1), u32(32), u32(99)) "
        "send(S_2_C_ETCHED_HOUSE_STAMP_UPGRADE, u32(1), u32(0), u32(99))");
    EXPECT_EQ(book.etchIds, (std::array{0u, 17u, 0u}));

    // The 600 seconds must count from the arrival of S_2_C_EQUIP_BIND, not from the arrival of the item's details. So
    // let 10 seconds pass between the two arrivals.
    stage.run(10);
    arrives(
        "send(S_2_C_EQUIP_BIND, u32(1), i32(600), u8(2)) "
        "send(S_2_C_EQUIP_BIND, u32(77), i32(-1), u8(1))");
    EXPECT_EQ(book.lockSeconds, 600);
    EXPECT_EQ(book.arrived.at, Arrived::now());
    EXPECT_EQ(ItemStore::find(1)->bindType, 2);

    arrives("send(S_2_C_DRAW_EQUIPMENT, u8(0), u32(2))");
    EXPECT_TRUE(G::drawItemRet);
    EXPECT_EQ(ItemStore::find(2)->countdown.left(), 0);
    // Drawing item 2 ends its countdown and moves it into the storage: 5 + 1 = 6.
    EXPECT_EQ(used(), 6u);
}

}  // namespace
