// Tests messages about events, announced battles and plunder wars.
#include "net/messages/events.h"

#include "engine/Clock.h"
#include "net/messages/character.h"
#include "net/Until.h"
#include "state/activities.h"
#include "state/event_details.h"
#include "state/event_states.h"
#include "state/events.h"
#include "state/GlobelValue.h"
#include "support/PlayerTest.h"

namespace {

namespace G = GlobelValue;

struct Events : ServerTest {
    // Opens, updates or ends an event. The sent messages are cleared first, so a test sees only
    // what this call caused. The empty handler accepts the requests that the game may send in
    // reply. The end is an expression that the script works out, by default a minute from now.
    void day(int type, int64_t status, const std::string& end = "now() + 60") {
        stage.sent.clear();
        arrives(
            "on({C_2_S_ACTIVITY_INFO, C_2_S_ACTIVITY_ROTARY_DRAW_LOAD, C_2_S_REBUILD_GENERAL_INFO, "
            "C_2_S_ACTIVITY_DAILY_RECHARGE_INFO}, function() end) send(S_2_C_ACTIVITY_DAY, u8(" +
            std::to_string(type) + "), text(99, 'Feast'), i32(" + std::to_string(status) + "), i32(0), u32(" + end +
            "))");
    }
    // The JSON is put between single quotes in the script, so it can't contain any itself.
    void details(int type, const std::string& json) {
        arrives("send(S_2_C_ACTIVITY_INFO, u32(" + std::to_string(type) + "), i64(1), i64(2), text(1998, '" + json +
                "'))");
    }
};

TEST_F(Events, AnotherRoleDoesNotInheritTheEventsOfThePreviousOne) {
    for (const int type : {2, 5, 10, 18, 32, 35}) day(type, 65);
    G::s_activityIdAndDiscount[7] = {true, 50};
    // Makes sure that the discount works at all; otherwise the full price at the end would prove
    // nothing.
    ASSERT_EQ(G::s_getDiscountedValue(Discount::Production, 100), 50);
    Until::reached(AnotherRole);
    EXPECT_EQ(G::camActivity.status, 0u);
    EXPECT_EQ(G::s_firstPay.status, 0u);
    EXPECT_FALSE(G::upLevel || G::s_demoteState || G::g_sevenSpinWinState);
    // An event that opens for the new role must not bring back the discount of the previous one.
    day(10, 1);
    EXPECT_EQ(G::s_getDiscountedValue(Discount::Production, 100), 100);
}

TEST_F(Events, AnEventThatEndsWhileTheConnectionIsLostIsClosedAtTheNextLogin) {
    constexpr int legion = 17, exchange = 30, smelting = 33, specialBattle = 48, doubleSpoils = 55, countryBattle = 57;
    for (const int type : {exchange, specialBattle, doubleSpoils, countryBattle}) day(type, 1, "now() + 60");
    day(legion, 1, "now() + 3600");
    day(smelting, 1, "0");  // has no end
    // Four of the events end within this minute, while the legion's event lasts an hour. No
    // message announces the ends, so the login itself has to close what has run out.
    Clock::advance(60);
    Until::reached(EachLogin);
    EXPECT_FALSE(G::g_activityExchangeFlag || G::g_newSevenSpinWinState1 || G::g_HardArmyDoubleReward);
    EXPECT_EQ(G::s_activityCountriesJudegeBattleInfo.endTime, 0u);
    EXPECT_TRUE(G::g_cropActivityFlag && G::g_smeltingActivity);
}

TEST_F(Events, AnEventOpensEvenIfTheDevicesClockIsPastItsEnd) {
    // The end sent below is a minute ahead by the server's time but almost a day in the past by
    // the device's clock. Comparing it with the device's clock alone would close the event at
    // once.
    G::s_serverTimeDeltaT = -86400;  // the device's clock is a day ahead of the server's
    arrives("send(S_2_C_ACTIVITY_DAY, u8(55), text(99, 'Feast'), i32(1), i32(0), u32(now() - 86400 + 60))");
    EXPECT_TRUE(G::g_HardArmyDoubleReward);
}

TEST_F(Events, NewDiscountsReplaceTheEarlierOnes) {
    // The full price is 100, so the result is also the percentage to pay.
    const auto priceOf = [](int feature) { return G::s_getDiscountedValue(Discount(feature), 100); };
    day(18, 1);
    details(18, R"({"7": 50, "34": 50})");
    EXPECT_EQ(priceOf(7) + priceOf(34), 100);
    day(18, 1);
    // Feature 34 is missing from the new details, so it must return to the full price instead of
    // keeping its 50.
    details(18, R"({"7": 80})");
    EXPECT_EQ(priceOf(7), 80);
    EXPECT_EQ(priceOf(34), 100);
    // Removes the discounts, which are global and would otherwise stay for later tests.
    Until::reached(AnotherRole);
}

TEST_F(Events, TheStatusOfAnEventSwitchesItOnOrOff) {
    // Only the kind of request matters to the checks: none, one for details, or one of another
    // type.
    constexpr uint32_t nothing = 0, details = 722, wheel = 716;
    // The rows run in order and share the flags, so they can't be rearranged freely: the end of
    // event 7 must leave the wheel on that event 26 has just opened. For event 28, 4095 has all
    // twelve low bits set and switches it off, while 4094 lacks one and leaves it on. Event 53 is
    // off at -1 but on at -2. Rows without a flag expect false.
    const struct {
        int type, status;
        const uint8_t* flag;
        bool isSet;
        uint32_t asks;
    } cases[] = {
        {10, 0, &G::upLevel, true, nothing},
        {10, -1, &G::upLevel, false, nothing},
        {25, -1, &G::s_bOnlineRewardStatus, false, details},
        {27, 3, &G::s_investmentState, true, details},
        {27, -1, &G::s_investmentState, false, nothing},
        {35, 1, &G::g_sevenSpinWinState, true, wheel},
        {26, 1, &G::spinWinState, true, wheel},
        {7, -1, &G::spinWinState, true, nothing},  // the end of the other wheel
        {26, -1, &G::spinWinState, false, wheel},
        {28, 4094, &G::s_everyStepState, true, details},
        {28, 4095, &G::s_everyStepState, false, nothing},
        {28, -1, &G::s_everyStepState, false, nothing},
        {53, -1, &G::g_activityContunityStatus, false, nothing},
        {53, -2, &G::g_activityContunityStatus, true, nothing},
        {64, 1, nullptr, false, nothing},
        {65, -1, nullptr, false, details},
    };
    for (const auto& [type, status, flag, isSet, asks] : cases) {
        day(type, status);
        EXPECT_EQ(flag && *flag, isSet) << type << " " << status;
        // Checks the exact number, so a second request would fail the test too.
        ASSERT_EQ(stage.sent.size(), size_t(asks != nothing)) << type << " " << status;
        EXPECT_EQ(stage.hasSent<Protocol::Packet_C2S_ActivityInfo>(), asks == details) << type << " " << status;
    }
}

// The event 27 has the trait `KeepsOpenDay`: when it ends, its record keeps the last status. The event 46 doesn't have
// this trait.
TEST_F(Events, TheInvestmentEventKeepsItsLastStatusAfterItsEnd) {
    day(27, 5);
    day(46, 5);
    day(27, -1);
    day(46, -1);
    EXPECT_EQ(G::s_investment.status, 5u);
    // The status is unsigned, so it is cast before the comparison with -1.
    EXPECT_EQ(int32_t(G::skillBookCamActivity.status), -1);
}

TEST_F(Events, RewardsAndPricesAreReadFromAnEventsDetails) {
    // A reward comes in three shapes: a pair, a list of objects with id and level, and a list of
    // pairs. The pairs inside a list are stored the other way round, so [[100,7]] becomes 7 and
    // 100. Day 2 is empty and gets no entry.
    details(40, R"({"1":{"5":[100,7],"6":[{"id":12,"level":3}],"9":[[100,7]]},"2":{}})");
    const auto& days = G::s_activityMoreDayLoginRewardConfigInfo;
    ASSERT_EQ(days.size(), 1u);
    const auto& first = days.at(1);
    ASSERT_EQ(first.size(), 3u);
    EXPECT_EQ(std::pair(first[0].first, first[0].second), std::pair(100, 7));
    EXPECT_EQ(std::pair(first[1].first, first[1].second), std::pair(12, 3));
    EXPECT_EQ(std::pair(first[2].first, first[2].second), std::pair(7, 100));

    // The empty object still counts as an item, so the list has two.
    details(61, R"([{"name":"Box","price":30,"reward":["6,1","7,2"]},{}])");
    ASSERT_EQ(G::s_activityDiscountShopItems.size(), 2u);
    EXPECT_EQ(G::s_activityDiscountShopItems[0].price, 30);
    EXPECT_EQ(G::s_activityDiscountShopItems[0].reward, (std::vector<std::string>{"6,1", "7,2"}));

    // The generals are the keys of the objects; the values beside them aren't stored in the list.
    details(45, R"({"paygold":5,"generallist":[{"11":1,"12":1}]})");
    EXPECT_EQ(G::s_demoteNeedPayNum, 5);
    EXPECT_EQ(G::s_totalGenerals, (std::vector<int32_t>{11, 12}));

    // If the details of a sale aren't JSON, the list of its goods becomes empty.
    details(61, "Box");
    EXPECT_TRUE(G::s_activityDiscountShopItems.empty());
    details(12, "{}");
    EXPECT_EQ(G::activityInfo.type, 12u);
}

TEST_F(Events, ANewListOfBattlesForACityReplacesTheOldOne) {
    // The fields of one battle as script text; Wei comes before the defender, Shu.
    const std::string battle = "u32(1):rep(2) .. u8(0):rep(3) .. u32(0):rep(2) .. text(30, 'Wei') .. text(30, 'Shu')";
    arrives("send(S_2_C_MUTIL_BATTLE_MSG, u32(4), u16(1), " + battle +
            ") send(S_2_C_MUTIL_BATTLE_MSG, u32(5), u16(1), " + battle + ")");
    // The new list of city 4 takes the place of its old one, so it stays in front of city 5 and
    // the battles aren't added together.
    arrives("send(S_2_C_MUTIL_BATTLE_MSG, u32(4), u16(2), " + battle + ", " + battle + ")");
    ASSERT_EQ(G::mutiBattleMsgs.size(), 2u);
    EXPECT_EQ(G::mutiBattleMsgs[0].battles.size(), 2u);
    EXPECT_EQ(G::mutiBattleMsgs[0].battles[1].defender, "Shu");
    // The player has chosen city 4. Its empty list removes the entry and moves city 5 to position
    // 0, so the index must be reset or it would point to a city he didn't choose.
    G::multiBattleIndex = 0;
    arrives("send(S_2_C_MUTIL_BATTLE_MSG, u32(4), u16(0))");
    ASSERT_EQ(G::mutiBattleMsgs.size(), 1u);
    EXPECT_EQ(G::mutiBattleMsgs[0].worldId, 5u);
    EXPECT_EQ(G::multiBattleIndex, -1);
}

TEST_F(Events, ACountrysNewPlunderWarReplacesItsOldOne) {
    G::charInfo.country = 2;
    G::s2c_msg[S_2_C_PLUNDER_WAR_START] = false;
    // Both wars are started by country 1, so only the later one, against country 2, remains.
    // Neither sets the flag, although the player's country is the target of the second.
    arrives(
        "send(S_2_C_PLUNDER_WAR_START, u8(1), u8(3), u32(60), u32(600), u32(0)) "
        "send(S_2_C_PLUNDER_WAR_START, u8(1), u8(2), u32(0), u32(600), u32(0))");
    ASSERT_EQ(G::plunderWars.size(), 1u);
    EXPECT_EQ(G::plunderWars[0].target, 2);
    EXPECT_FALSE(G::s2c_msg[S_2_C_PLUNDER_WAR_START]);
    // Now the player's own country starts the war, which sets the flag and fills pluderwarStart.
    arrives("send(S_2_C_PLUNDER_WAR_START, u8(2), u8(3), u32(60), u32(600), u32(0))");
    EXPECT_TRUE(G::s2c_msg[S_2_C_PLUNDER_WAR_START]);
    EXPECT_EQ(G::pluderwarStart.target, 3);
}

}  // namespace
