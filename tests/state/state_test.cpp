/*
 * Checks the rules that the global game state and its helpers apply: sort orders, item lists,
 * prices, progress, a chat limit, stored settings and payment calls. A test fills the globals
 * directly, from a small XML table or through a server message, then compares the results with
 * values written out by hand. The globals outlive a test, so several tests put them back at the
 * end. Time comes from `Clock`, which the tests set and advance themselves, so waiting periods
 * pass at once.
 */
#include <gtest/gtest.h>

#include <algorithm>
#include <numeric>

#include "config/CCDataTools.h"
#include "engine/Clock.h"
#include "engine/Json.h"
#include "net/CCCmdManager.h"
#include "net/messages/city.h"
#include "net/messages/generals.h"
#include "net/messages/items.h"
#include "net/messages/server.h"
#include "net/messages/war_fight.h"
#include "net/MyThread.h"
#include "state/activities.h"
#include "state/assistant.h"
#include "state/campaign.h"
#include "state/character.h"
#include "state/chat.h"
#include "state/daily_tasks.h"
#include "state/event_details.h"
#include "state/events.h"
#include "state/GameConfig.h"
#include "state/GameUserData.h"
#include "state/GlobelValue.h"
#include "state/harem.h"
#include "state/income_finder.h"
#include "state/login_rewards.h"
#include "state/npc_team.h"
#include "state/patrol.h"
#include "state/recharge.h"
#include "state/serverSettings.h"
#include "state/tavern.h"
#include "state/towers_prison.h"
#include "support/Stage.h"
#include "support/tables.h"

namespace {

TEST(SortOrder, FinishedTasksComeFirst) {
    // Tasks 3 and 2 have a 1 in the second field and must come first. Their third fields then read
    // 2, 1, whereas those of the remaining tasks 5, 1 and 4 rise: 1, 2, 7.
    std::vector<Protocol::TaskInfo> tasks{{1, 0, 2}, {2, 1, 1}, {3, 1, 2}, {4, 0, 7}, {5, 0, 1}};
    std::stable_sort(tasks.begin(), tasks.end(), GlobelValue::taskCmp);
    std::string order;
    for (const auto& task : tasks) order += char('0' + task.taskId);
    EXPECT_EQ(order, "32514");
}

TEST(SortOrder, TeamsOfThePlayerAndHisLegionComeFirst) {
    GlobelValue::localServerId.serverId = "home";
    GlobelValue::charInfo.legionId = 7;
    // Team 5 has a foreign legion and a foreign server. It can lead both lists only because its id
    // equals these two values.
    GlobelValue::createId = 5;
    GlobelValue::myCreateKnightId = 5;
    const auto team = [](uint64_t id, uint32_t legion, const char* server) {
        Protocol::NpcMutiBattleTeamInfo info;
        info.teamId = id, info.legionId = legion, info.serverId = server;
        return info;
    };
    const std::vector<Protocol::NpcMutiBattleTeamInfo> teams{team(1, 8, "far"), team(2, 8, "home"), team(3, 7, "far"),
                                                             team(4, 7, "home"), team(5, 9, "far")};
    const auto order = [&](auto before) {
        auto sorted = teams;
        // A stable sort keeps teams that compare as equal in the order of `teams`, so that the
        // expected strings are unambiguous.
        std::stable_sort(sorted.begin(), sorted.end(), before);
        std::string ids;
        for (const auto& one : sorted) ids += char('0' + one.teamId);
        return ids;
    };
    // Teams 3 and 4 both belong to legion 7. This comparison leaves them in their original order,
    // although only 4 is from the home server, while the next one puts 4 first. In both, team 2
    // beats team 1 through its server.
    EXPECT_EQ(order(GlobelValue::battleTeamComp), "53421");
    EXPECT_EQ(order(GlobelValue::KnightTeamComp), "54321");
}

TEST(SortOrder, GeneralsAreSortedByQualityButInTheHandbookByName) {
    setTable(XML_NAME::General, R"(<Generals>
        <General ident="1" qualityType="2" nameSpell="a"/> <General ident="2" qualityType="5" nameSpell="b"/>
        <General ident="3" qualityType="2" nameSpell="b"/>
    </Generals>)");
    // The vector gets its full size first, because `sorted` keeps pointers to its elements.
    std::vector<Protocol::SGeneralInfo> generals(3);
    std::vector<Protocol::SGeneralInfo*> sorted;
    std::vector<CCXMLData> book = CCDataTools::getXMLRootData(XML_NAME::General).children();
    for (uint32_t id = 1; id <= 3; ++id) {
        generals[id - 1].generalId = id;
        sorted.push_back(&generals[id - 1]);
    }
    // `std::sort` doesn't promise to keep equal elements in order, so the comparisons themselves
    // must settle ties. Generals 1 and 3 share quality 2, and generals 2 and 3 share the name "b".
    std::sort(sorted.begin(), sorted.end(), GlobelValue::generalCmp);
    std::sort(book.begin(), book.end(), GlobelValue::generalXMLCmp);
    std::string list, handbook;
    for (const auto* general : sorted) list += std::to_string(general->generalId);
    for (const CCXMLData general : book) handbook += general.text("ident");
    EXPECT_EQ(list, "231");
    EXPECT_EQ(handbook, "132");
}

// Gives each test the same nine items, covering the reasons for which a list leaves an item out:
// 102 belongs to general 55, 107 is worn by the player, 106 still has 60 seconds to run, and 109
// has no row in the table.
class Items : public testing::Test {
protected:
    void SetUp() override {
        Clock::set(1000);
        setTable(XML_NAME::Items, R"(<Items>
            <Item ident="1" type="3" qualityType="2" needLevel="5"/> <Item ident="2" type="7" qualityType="4"/>
            <Item ident="3" type="9" hasNotch="1" needLevel="1"/> <Item ident="4" type="30" boxType="1"/>
            <Item ident="5" type="102"/> <Item ident="6" type="3" qualityType="2" needLevel="9"/>
        </Items>)");
        setTable(XML_NAME::ItemCast, R"(<Casts><Cast ident="9" oriItemId="2"/></Casts>)");
        GlobelValue::charInfo.wornItems = {107, 0, 0, 0, 0};
        add(101, 1);
        add(102, 2, 55);
        add(103, 3);
        add(104, 4);
        add(105, 5);
        add(106, 6, 0, 60);
        add(107, 3);
        add(108, 4);
        add(109, 999);
        // The global list points into `items`, so it is filled only after the last `add`: a
        // growing vector may move its elements. For the same reason, `TearDown` must empty the
        // list before the fixture is destroyed.
        for (ItemData& item : items) GlobelValue::itemList.push_back(&item);
    }
    void TearDown() override {
        GlobelValue::itemList.clear();
        GlobelValue::charInfo = {};
        Clock::set(0);
    }
    void add(uint32_t id, uint16_t itemId, uint16_t general = 0, int32_t seconds = 0) {
        items.push_back({id, itemId, general, {seconds, {Arrived::now()}}, 0, 0});
    }
    static std::vector<uint32_t> ids(const std::vector<ItemData*>& found) {
        std::vector<uint32_t> all;
        for (const ItemData* item : found) all.push_back(item->uniqueId);
        return all;
    }
    using Ids = std::vector<uint32_t>;
    std::vector<ItemData> items;
};

TEST_F(Items, AnItemWornByAGeneralIsNotOfferedToOtherGenerals) {
    EXPECT_EQ(ids(GlobelValue::getEqItems()), (Ids{101}));
    // Unlike the list above, this one keeps 102 although a general wears it. Likewise, the next
    // list keeps 107, which the player wears, and `getUtensilsItems` doesn't.
    EXPECT_EQ(ids(GlobelValue::getIntensifyItems()), (Ids{101, 102}));
    EXPECT_EQ(ids(GlobelValue::getEtchedHouseItems()), (Ids{103, 107}));
    // Item 102 gets in through the row of the ItemCast table whose `oriItemId` is 2. Item 105 has
    // no such row.
    EXPECT_EQ(ids(GlobelValue::getCanCastItems()), (Ids{102, 105}));
    EXPECT_EQ(ids(GlobelValue::getUtensilsItems()), (Ids{103}));
    // The storage leaves out what is worn, 102 and 107, and the unknown 109. The two boxes come
    // first, the newer id 108 before 104.
    EXPECT_EQ(ids(GlobelValue::getStorageItems()), (Ids{108, 104, 101, 103, 105, 106}));
    EXPECT_EQ(ids(GlobelValue::getGeneralItems(55)), (Ids{102}));
    // Two items have the item id 3, but 107 is worn, so only 103 counts.
    EXPECT_EQ(GlobelValue::getStorageItemsNumById(3), 1);
    // The 60 seconds of item 106 are now over, so it joins 101, the other item of type 3.
    Clock::advance(60);
    EXPECT_EQ(ids(GlobelValue::getEqItemsSameType(3)), (Ids{101, 106}));
}

TEST_F(Items, TheSmithysListCanLeaveOutFullyLockedItems) {
    // The global list holds pointers, so it sees this change to item 102. Item 101 is missing from
    // both results because its id is passed as the second argument.
    items[1].bindType = 2;
    EXPECT_EQ(ids(GlobelValue::getIntensifyItemsWithoutRebuild(0, 101, false)), (Ids{102}));
    EXPECT_EQ(ids(GlobelValue::getIntensifyItemsWithoutRebuild(0, 101, true)), Ids{});
}

TEST_F(Items, AreSortedByQualityThenTypeThenLevel) {
    // Only the first six items are sorted, and all three keys run downwards. 102 leads with
    // quality 4. 106 and 101 tie on quality and type, so level 9 beats level 5. 105, 104 and 103
    // have no quality and follow by type: 102, 30, 9.
    std::stable_sort(GlobelValue::itemList.begin(), GlobelValue::itemList.begin() + 6, GlobelValue::eqComp);
    EXPECT_EQ(ids(GlobelValue::itemList), (Ids{102, 106, 101, 105, 104, 103, 107, 108, 109}));
}

TEST(Prices, TheVipLevelLimitsHowManyMilitaryOrdersCanBeBought) {
    const struct {
        uint8_t vip;
        uint32_t bought;
        bool canBuy;
        // The limit doesn't simply rise with the VIP level: level 10 may still buy after 30
        // orders, but level 11 is refused after 25. The cost is also checked where buying is
        // refused, since it depends on the orders bought and is returned anyway.
        int32_t cost;
    } cases[] = {{0, 0, true, 0},      {0, 1, true, 50},    {0, 2, true, 50},     {0, 3, false, 50},
                 {9, 4, true, 100},    {10, 30, true, 500}, {10, 31, false, 500}, {11, 24, true, 400},
                 {11, 25, false, 450}, {15, 28, true, 500}};
    for (const auto& one : cases) {
        GlobelValue::charInfo.vipLevel = one.vip;
        GlobelValue::charInfo.ordersBought = one.bought;
        EXPECT_EQ(GlobelValue::isCanBuyOrder(), one.canBuy) << one.bought;
        EXPECT_EQ(GlobelValue::getBuyOrderCost(), one.cost) << one.bought;
    }
    GlobelValue::charInfo = {};
}

TEST(Prices, ADiscountAppliesOnlyWhileItsEventRuns) {
    // Only event 7 is marked as running, so Prayer and Training below keep the full price of 99
    // even after the general switch is on.
    GlobelValue::s_activityIdAndDiscount = {{7, {true, 80}}, {8, {false, 50}}};
    EXPECT_EQ(GlobelValue::s_getDiscountedValue(Discount::Production, 99), 99);
    GlobelValue::s_isDiscountActivity = true;
    // 99 * 80 / 100 is 79.2, and the fraction is dropped. The next price is larger than 32 bits
    // can hold, so the calculation needs a wider type.
    EXPECT_EQ(GlobelValue::s_getDiscountedValue(Discount::Production, 99), 79);
    EXPECT_EQ(GlobelValue::s_getDiscountedValue(Discount::Production, 5'000'000'000), 4'000'000'000);
    EXPECT_EQ(GlobelValue::s_getDiscountedValue(Discount::Prayer, 99), 99);
    EXPECT_EQ(GlobelValue::s_getDiscountedValue(Discount::Training, 99), 99);
    GlobelValue::s_activityIdAndDiscount.clear();
    GlobelValue::s_isDiscountActivity = false;
}

TEST(Campaigns, ACampaignCountsAsPassedOnceTheNextOneIsOpen) {
    setTable(XML_NAME::CampaignCfg, R"(<Campaigns>
        <Campaign ident="1" type="1"/> <Campaign ident="2" type="1" parentId="1"/> <Campaign ident="3" type="4"/>
        <Campaign ident="4" type="1" parentId="2" bindObjectId="9"/> <Campaign ident="5" type="4"/>
    </Campaigns>)");
    // Campaign 1 is passed because its successor 2 is open. Campaign 4 names 2 as its parent and
    // is open too, but it has a `bindObjectId`, and 2 doesn't count as passed. Campaigns of type 4
    // need no successor: 3 is open and therefore passed, 5 isn't open.
    GlobelValue::charInfo.campaigns = {1, 2, 3, 4};
    const struct {
        int32_t id;
        bool passed;
    } cases[] = {{1, true}, {2, false}, {3, true}, {4, false}, {5, false}};
    for (const auto& one : cases) EXPECT_EQ(GlobelValue::isPassInstance(one.id), one.passed) << one.id;
    // An entry in this map is enough by itself: campaign 4 has no successor.
    GlobelValue::isPassCampagin[4] = true;
    EXPECT_TRUE(GlobelValue::isPassInstance(4));
    GlobelValue::charInfo = {};
}

TEST(IncomeFinder, HidesAnOfferThatThePlayerHasAlreadyUsed) {
    using GlobelValue::Findable;
    GlobelValue::s_incomeFind.seen = 1;
    std::fill(std::begin(GlobelValue::s_findInfoState), std::end(GlobelValue::s_findInfoState), 0);
    EXPECT_FALSE(GlobelValue::getInComeFindNeedShow());
    GlobelValue::s_findInfoState[Findable::DailyTask] = 1;
    EXPECT_TRUE(GlobelValue::getInComeFindNeedShow());
    EXPECT_TRUE(GlobelValue::s_findInfoShowState[Findable::DailyTask]);
    // Remaining daily tasks hide the offer, although the server's state for it is still 1.
    GlobelValue::dayTask.remainingTimes = 2;
    EXPECT_FALSE(GlobelValue::getInComeFindNeedShow());
    GlobelValue::dayTask.remainingTimes = 0;
    GlobelValue::setInComeFindState(11);
    EXPECT_FALSE(GlobelValue::getInComeFindNeedShow());
    // `DailyTask` still has the state 1 here. The value 40 must keep that offer hidden, or the
    // check at level 175 below couldn't be false.
    GlobelValue::setInComeFindState(40);

    // There is one offer for both elite maps. Below level 175, only the first map matters. From level 175 on,
    // the income finder doesn't make it until the server has also sent the state of the second map.
    GlobelValue::s_findInfoState[Findable::EliteMaps] = 1;
    EXPECT_TRUE(GlobelValue::getInComeFindNeedShow());
    BuildingInfo main{0, 0, 175};
    GlobelValue::buildings[0] = main;
    EXPECT_FALSE(GlobelValue::getInComeFindNeedShow());
    GlobelValue::s_findInfoState[Findable::SecondEliteMap] = 1;
    EXPECT_TRUE(GlobelValue::getInComeFindNeedShow());
    GlobelValue::buildings[0].reset();
}

TEST(FloodGuard, AfterSharingTenThingsInTheChatThePlayerMustWaitThreeMinutes) {
    Clock::set(1000);
    GlobelValue::g_showTimes = GlobelValue::g_showCdTime = 0;
    for (int show = 0; show < 10; ++show) EXPECT_FALSE(GlobelValue::g_isShowCd());
    EXPECT_TRUE(GlobelValue::g_isShowCd());
    // The times 179 and 181 seconds enclose the limit of 180.
    Clock::advance(179);
    EXPECT_TRUE(GlobelValue::g_isShowCd());
    Clock::advance(2);
    EXPECT_FALSE(GlobelValue::g_isShowCd());
    // Together with the call just before, these make ten, as many as brought on the wait above.
    // After a pause of 91 seconds the next one is allowed all the same, so only sharing in quick
    // succession leads to a wait.
    for (int show = 0; show < 9; ++show) GlobelValue::g_isShowCd();
    Clock::advance(91);
    EXPECT_FALSE(GlobelValue::g_isShowCd());
    Clock::set(0);
}

TEST(GameConfig, SavedSettingsAreReadBackUnchanged) {
    GlobelValue::s_autoTavernConfigInfo = {};
    GlobelValue::s_confidantConfig = {};
    GlobelValue::s_autoPatrolConfig.clear();
    // Without a confidant configuration and with an empty patrol map, both sections are left out,
    // while the tavern section is written even with default values. Single values are written as
    // strings, and list elements as numbers.
    EXPECT_EQ(GlobelValue::getGameConfigStr(),
              "{\"tavern\":{\"count\":\"0\",\"gList\":[],\"isDrink\":\"0\",\"isGeneral\":\"0\",\"isNpc\":\"0\","
              "\"nNpc\":[]}}\n");

    GlobelValue::s_autoTavernConfigInfo = {1, 0, 1, 5, {12, 13}, {}};
    GlobelValue::s_confidantConfig = {true, 1, 0, 3, {4}, {}};
    // Only "area" is set. The other three patrol values must appear in the text as "0".
    GlobelValue::s_autoPatrolConfig = {{"area", 2}};
    const std::string text = GlobelValue::getGameConfigStr();
    EXPECT_EQ(text,
              "{\"confidant\":{\"cList\":[4],\"count\":\"3\",\"isConfidant\":\"1\",\"isNpc\":\"0\"},"
              "\"patrol\":{\"area\":\"2\",\"count\":\"0\",\"location\":\"0\",\"person\":\"0\"},"
              "\"tavern\":{\"count\":\"5\",\"gList\":[12,13],\"isDrink\":\"1\",\"isGeneral\":\"0\",\"isNpc\":\"1\","
              "\"nNpc\":[]}}\n");
    // Builds the message as the server sends it: a 4-byte id, a 2-byte length and the text. The
    // length field limits the text to 65535 bytes.
    const auto receive = [](const std::string& settings) {
        Rorize::Buffer message;
        const uint32_t id = S_2_C_GAME_CONFIG;
        const uint16_t length = uint16_t(settings.size());
        message.copyIn(&id, 4);
        message.copyIn(&length, 2);
        message.copyIn(settings.data(), settings.size());
        CCCmdManager::processCmd(message);
    };
    // Members of the wrong type must not crash the game, and the confidant configuration stays
    // present.
    receive("{\"tavern\":[1],\"confidant\":3}");
    EXPECT_TRUE(GlobelValue::s_confidantConfig.hasConfig);
    // Thousands of open brackets test deep nesting in unfinished JSON. This text resets the
    // settings, so the values compared below can only come from the message received next.
    receive(std::string(3000, '['));
    EXPECT_FALSE(GlobelValue::s_confidantConfig.hasConfig);
    EXPECT_EQ(GlobelValue::s_autoTavernConfigInfo.count, 0);
    receive(text);
    EXPECT_EQ(GlobelValue::getGameConfigStr(), text);
    EXPECT_EQ(GlobelValue::s_autoTavernConfigInfo.gList, (std::vector{12, 13}));
}

TEST(ServerSettings, TheAssistantsSettingsAreStoredAsOneJsonText) {
    std::string& text = GlobelValue::assistantSetting_sendData;
    text.clear();
    EXPECT_EQ(CCDataTools::getAssistantSettingIsOpen(3, false), 0);
    CCDataTools::setAssistantSettingConfigById(3, 2, 5, false);
    EXPECT_EQ(text, R"({"3":{"cfg":{"s2":5}}})"
                    "\n");
    CCDataTools::setAssistantSettingIsOpen(3, 1, false);
    EXPECT_EQ(CCDataTools::getAssistantSettingIsOpen(3, false), 1);
    // The last argument selects separate settings: what was stored with false isn't found with
    // true.
    EXPECT_EQ(CCDataTools::getAssistantSettingIsOpen(3, true), 0);

    // Features 5 and 6 hold the same list of strings, but only for 6 are the strings turned into
    // numbers. A missing setting, a feature that isn't an object and an unknown feature all give
    // null.
    text = R"({"5":{"cfg":{"s1":["1","2"]}},"6":{"cfg":{"s1":["1","2"],"s2":"12"}},"7":[1]})";
    const struct {
        int feature, setting;
        const char* json;
    } cases[] = {{6, 1, "[1,2]"}, {5, 1, R"(["1","2"])"}, {6, 2, "12"}, {6, 3, "null"}, {7, 1, "null"}, {8, 1, "null"}};
    for (const auto& one : cases)
        EXPECT_EQ(writeJson(CCDataTools::getAssistantSettingConfigById(one.feature, one.setting, false)), one.json);

    text = "damaged";
    // Text that can't be parsed is replaced by a new object that holds only this setting.
    CCDataTools::setAssistantSettingIsOpen(3, 1, false);
    EXPECT_EQ(text, R"({"3":{"open":1}})"
                    "\n");
    text.clear();
}

TEST(ServerSettings, TheSettingsOfEventsAreReadFromJson) {
    using Rows = std::vector<std::vector<int32_t>>;
    CCDataTools::setIntegateExchangeList("[[1,2],7,[3]]");
    EXPECT_EQ(GlobelValue::s_integateExchangeList, (Rows{{1, 2}, {3}}));
    // Fractions are cut off towards zero, so -2.9 becomes -2. Booleans become 1 and 0, and 1e30,
    // which doesn't fit into 32 bits, becomes 0.
    CCDataTools::setIntegateExchangeList("[[1.5,-2.9,true,false,1e30]]");
    EXPECT_EQ(GlobelValue::s_integateExchangeList, (Rows{{1, -2, 1, 0, 0}}));
    CCDataTools::setIntegateExchangeList("damaged");
    EXPECT_TRUE(GlobelValue::s_integateExchangeList.empty());

    CCDataTools::setSignInActivityReawrdInfo(R"({"vipLv":3,"vipGold":100,"sginDay":7,"1":[[1,2,3],[4,5]],"2":"x"})");
    EXPECT_EQ(GlobelValue::g_activitySignInNeedLvl, 3);
    EXPECT_EQ(GlobelValue::g_activitySignInNeedGold, 100);
    EXPECT_EQ(GlobelValue::g_activitySignInSginDay, 7);
    // Rows are filled up with zeros to three numbers, so [4,5] becomes 4, 5, 0. A value that isn't
    // a list gives no rows.
    EXPECT_EQ(GlobelValue::g_signInActivityRewardInfo["1"], (Rows{{1, 2, 3}, {4, 5, 0}}));
    EXPECT_EQ(GlobelValue::g_signInActivityRewardInfo["2"], Rows{});

    // A list of lists gives one string per inner list, but a flat list gives a single string. The
    // numbers are joined by commas without the spaces of the JSON text.
    const std::map<std::string, std::vector<std::string>> members{
        {"a", {"5,100", "6,20"}}, {"b", {"1,2"}}, {"c", {"7"}}, {"d", {}}};
    EXPECT_EQ(CCDataTools::parseJson(R"({"a":[[5, 100],[6, 20]],"b":[1, 2],"c":7,"d":[]})"), members);
    EXPECT_TRUE(CCDataTools::parseJson("[1").empty());
}

TEST(Payments, StartingAPaymentTellsJavaTheAccountAndTheServer) {
    Stage stage;
    GameUserData::s_vornId = "77";
    GameUserData::s_loginname = "login";
    MyThread::username = "account";
    MyThread::SERVER_ID = "5";
    GlobelValue::accinfo.roleName = "role";
    // This amount is larger than a signed 32-bit number can hold, and must still reach Java
    // unchanged.
    GlobelValue::charInfo.gold = 4000000000;
    CCGameSysTools::payFromSdk("card", "30");
    CCGameSysTools::payTamselSdk();
    CCGameSysTools::paySDKPassInfo("");
    CCGameSysTools::paySDKPassInfo("more");
    CCGameSysTools::toPayYuenan();
    // An empty text passed to `paySDKPassInfo` isn't handed on as an argument, or the record would
    // end in ", )". The parentheses in "toPayYuenan()" mean one argument that is shown as empty
    // text, because `Device` records a call without arguments by its bare name.
    EXPECT_EQ(stage.device.calls,
              (std::vector<std::string>{"payFromSdk(77, 5, login, role, card, 30)", "pay_tamselSdk(account, 5, login)",
                                        "pay3sdk(account, 5)", "pay3sdk(account, 5, more)", "setKepLoginName(login)",
                                        "setKepRoleName(role)", "setKepServerId(5)", "setKepGoldenCoins(4000000000)",
                                        "toPayYuenan()"}));
    // The 33 characters include the slash after "raroziza", which tells this class from its
    // namesake in "rarozizaBV".
    EXPECT_EQ(stage.device.signatures[1].substr(0, 33), "com/vorn/pasko/raroziza/Kep_Vorn.");

    GameUserData::s_vornId.clear();  // a guest has no account
    CCGameSysTools::payFromSdk("card", "30");
    // For a guest, the login name takes the place of the missing id.
    EXPECT_EQ(stage.device.calls.back(), "payFromSdk(login, 5, login, role, card, 30)");
}

}  // namespace
