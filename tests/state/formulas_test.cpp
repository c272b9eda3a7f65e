/*
 * Checks how levels, buildings, times and reports become limits, prices and texts. Much of the
 * code under test reads global state, so a test first sets up the table, building, settings or
 * time zone it needs and then compares plain numbers or strings. The tests of the server's day
 * share a fixture that loads a setting from a temporary file, collects the log and undoes both
 * afterwards. The chat tests find their results in GlobelValue or in the outgoing message queue,
 * not in a return value.
 */
#include <gtest/gtest.h>

#include <filesystem>

#include "app/Settings.h"
#include "config/CCDataTools.h"
#include "engine/Files.h"
#include "engine/Log.h"
#include "net/CCCmdManager.h"
#include "net/messages/city.h"
#include "net/MyThread.h"
#include "state/arena.h"
#include "state/CCDataUitls.h"
#include "state/chat.h"
#include "state/GlobelValue.h"
#include "state/newDay.h"
#include "support/tables.h"
#include "support/Zone.h"

namespace {

// Supplies the rows that the limit and price tests count on, so each of them calls this first. The
// expected numbers follow from these values: with 7 in row 11 and 30 in row 12, argument 4 gives
// 28 for promotion and 120 for merit.
void setLimits() {
    setTable(XML_NAME::Types, R"(<Types>
        <MaxLimit><Type ident="1" value="1000"/><Type ident="2" value="50"/><Type ident="11" value="7"/>
            <Type ident="12" value="30"/><Type ident="13" value="3"/><Type ident="16" value="200"/>
            <Type ident="17" value="500"/><Type ident="19" value="10"/><Type ident="20" value="20"/></MaxLimit>
        <CDGold><Type ident="1" value="1"/><Type ident="2" value="5"/><Type ident="3" value="0"/></CDGold>
    </Types>)");
}

TEST(Formulas, AHigherVipLevelBringsMoreBuilders) {
    setLimits();
    using namespace CCDataUitls;
    const struct {
        const char* name;
        // All formulas in the table share this signature, so one loop can run them. Pairs such as
        // 639999 and 640000 sit on both sides of a step. For 25, the coins are 1000 + 10 * 50 + 10
        // * 100 + 5 * 150 = 3250.
        int32_t (*formula)(int32_t);
        int32_t argument, result;
    } cases[] = {
        {"experience", getGeneralLvlUpExp, 10, 300},
        {"merit", StrideNeedExploit, 4, 120},
        {"promotion", StrideGainExperience, 4, 28},
        {"soldiers", getMaxArmyCount, 9, 5000},
        {"food", getMaxFood, 3, 600},
        {"coins", getMaxCoin, 0, 1000},
        {"coins", getMaxCoin, 9, 1450},
        {"coins", getMaxCoin, 10, 1500},
        {"coins", getMaxCoin, 25, 1000 + 500 + 1000 + 750},
        {"storage", getEnlargeStoreCost, 10, 5},
        {"storage", getEnlargeStoreCost, 20, 50},
        {"recruits", getRecruitNums, -5, 0},
        {"recruits", getRecruitNums, -1, 2},
        {"recruits", getRecruitNums, 0, 3},
        {"recruits", getRecruitNums, 100, 4},
        {"recruits", getRecruitNums, 639999, 9},
        {"recruits", getRecruitNums, 640000, 10},
        {"vassals", getVassalNums, -5, 0},
        {"vassals", getVassalNums, -1, 0},
        {"vassals", getVassalNums, 2999, 1},
        {"vassals", getVassalNums, 360000, 5},
        {"fields", getFieldNums, -1, 0},
        {"fields", getFieldNums, 67999, 1},
        {"fields", getFieldNums, 68000, 2},
        {"ore", getOreNums, -1, 0},
        {"ore", getOreNums, 180000, 2},
        {"builders", getVipBuildTeamNum, -1, 0},
        {"builders", getVipBuildTeamNum, 1, 4},
        {"builders", getVipBuildTeamNum, 11, 8},
    };
    for (const auto& one : cases) EXPECT_EQ(one.formula(one.argument), one.result) << one.name << " " << one.argument;
}

TEST(Formulas, AVaultRaisesTheLimitsForCoinsAndFood) {
    setLimits();
    BuildingInfo vault{22, 0, 6};
    // Without a vault the results would be 1000 coins and 200 food, so this one adds 60 and 120.
    GlobelValue::buildings[Building::Vault] = vault;
    EXPECT_EQ(CCDataUitls::getMaxCoin(0), 1060);
    EXPECT_EQ(CCDataUitls::getMaxFood(1), 320);
    // The buildings are global: a vault left here would raise the limits in later tests. EXPECT_EQ
    // doesn't end the test, so this line runs even after a failed check.
    GlobelValue::buildings[Building::Vault].reset();
}

TEST(Formulas, ThePriceOfSkippingACoolDownIsRoundedUpToWholeGold) {
    setLimits();
    // Type 1 costs one gold for each minute begun, so 61 seconds cost 2. Type 2 has the value 5
    // and gets five minutes for one gold. Type 3 has the value 0 and type 99 has no row; both are
    // charged like type 1. A negative time costs nothing.
    const struct {
        int32_t type, seconds, gold;
    } cases[] = {{1, 0, 0}, {1, 60, 1}, {1, 61, 2}, {1, -30, 0}, {2, 300, 1}, {2, 301, 2}, {3, 90, 2}, {99, 90, 2}};
    for (const auto& one : cases) EXPECT_EQ(CCDataUitls::killCDGold(one.type, one.seconds), one.gold) << one.type;
}

TEST(Times, ADurationCanBeWrittenInHoursOrInMinutes) {
    using namespace CCDataUitls;
    const int32_t long_ = 86400 + 3600 + 60 + 1;
    // Hours don't wrap at 24: one day and one hour are 25 hours. With false, the seconds are
    // dropped and not rounded.
    EXPECT_EQ(getTimeHourStr(long_, true), "25:01:01");
    EXPECT_EQ(getTimeHourStr(long_, false), "25:01");
    EXPECT_EQ(getTimeMiniteStr(3725), "62:05");
    for (const char* unit : {"day", "hour", "minute", "second"})
        CCDataTools::setGameString(std::string("dialog.activity.activityleft.") + unit, std::string(1, unit[0]));
    // The loop above sets each unit's text to its first letter. Units that are 0 are still
    // written, as the next check shows.
    EXPECT_EQ(getTimeDayStr(long_), "1d1h1m1s");
    EXPECT_EQ(getTimeDayStr(59), "0d0h0m59s");
    // As in struct tm, the year counts from 1900 and month 0 is January. The text leaves out the
    // 59 seconds and pads the hour and minute, but not the month.
    const int32_t time = getTimeStampByDay(126, 0, 31, 7, 5, 59);
    EXPECT_EQ(getTimeYearStr(time), "2026-1-31 07:05");
}

// The three times are four o'clock on an ordinary day, on the day when summer time begins, and on the day when it ends.
TEST(Times, ANewGameDayBeginsAtFourEvenWhenSummerTimeChanges) {
    const Zone berlin(Zone::Berlin);
    for (const int64_t four : {1768014000, 1774749600, 1792897200}) {
        EXPECT_EQ(CCDataUitls::localDate(four).tm_hour, 4);
        EXPECT_EQ(gameDay(four), gameDay(four - 1) + 1);
        // This is the last second of a day of only 23 hours, so the check doesn't depend on the
        // full 24.
        EXPECT_EQ(gameDay(four), gameDay(four + 86399 - 3600));
    }
}

// The constructor and destructor run around each test, so neither the log watcher nor the
// day_begins setting reaches the next one.
struct ServersDay : testing::Test {
    // Static, so that the watcher, a lambda without captures, can append to it. It therefore
    // outlives a test and has to be cleared.
    static inline std::string logged;

    static void set(const std::string& settings) {
        const std::string file = testing::TempDir() + "servers_day.ini";
        Files::write(file, settings);
        Settings::load(file);
        std::filesystem::remove(file);
    }
    ServersDay() {
        logged.clear();
        watchLogLines([](const std::string& line) { logged += line + '\n'; });
    }
    ~ServersDay() override {
        watchLogLines(nullptr);
        Settings::load();
    }
};

TEST_F(ServersDay, BeginsAtTheSameMomentInAllTimeZones) {
    set("day_begins = 22:30");
    for (const char* rules : {Zone::Berlin, Zone::NewYork, Zone::Auckland}) {
        const Zone there(rules);
        // 22:30 UTC on an ordinary day, and on the two days when Berlin changes its clocks
        for (const int64_t begins : {1768084200, 1774737000, 1792881000}) {
            EXPECT_EQ(gameDay(begins), gameDay(begins - 1) + 1) << rules << " " << begins;
            // The beginning is fixed in UTC, which has no summer time, so the day lasts the full
            // 86400 seconds even when the local clocks change.
            EXPECT_EQ(gameDay(begins), gameDay(begins + 86399)) << rules << " " << begins;
        }
    }
    EXPECT_EQ(logged, "");
}

TEST_F(ServersDay, AnUnreadableTimeIsLoggedOnceAndIgnored) {
    const Zone berlin(Zone::Berlin);
    // This is 04:00 in Berlin on 10 January 2026. When the setting can't be read, the day has to
    // begin at four local time again.
    constexpr int64_t four = 1768014000;
    for (const std::string time : {"24:00", "22", "22:60", "22:30 UTC", "half past ten"}) {
        logged.clear();
        set("day_begins = " + time);
        EXPECT_EQ(gameDay(four), gameDay(four - 1) + 1) << time;
        // The whole log is compared, so a second line from the second call of gameDay would fail
        // here.
        EXPECT_EQ(logged, "the setting day_begins is no time like 20:00: " + time + "\n");
    }
}

TEST(Times, ADateInSummerIsReadAsSummerTime) {
    const Zone newYork(Zone::NewYork);
    // 21:30 in New York is 01:30 UTC on the next day in July, but 02:30 UTC in January.
    EXPECT_EQ(CCDataUitls::getTimeStampByDay(126, 6, 15, 21, 30, 0), 1784165400);
    EXPECT_EQ(CCDataUitls::getTimeStampByDay(126, 0, 15, 21, 30, 0), 1768530600);
}

TEST(BattleReports, AnIdIsWrittenInDecimalButItsSecondByteInHexadecimal) {
    // The first six bytes take two digits each, and the last two form one decimal number: 0x0708
    // is 1800. In the next id, 0x0b becomes 11, the second byte stays 1a, and 0x1011 becomes 4113.
    EXPECT_EQ(CCDataUitls::convertReportIdToStr(0x0102030405060708), "0102030405061800");
    EXPECT_EQ(CCDataUitls::convertReportIdToStr(0x0b1a0c0d0e0f1011), "111a121314154113");
}

TEST(ChatLines, OnlyTheNewest25LinesAreKept) {
    GlobelValue::s2c_msg[S_2_C_CHAT_MSG] = false;
    for (int line = 0; line < 26; ++line) CCDataUitls::addSystemChatMsg("%d of " + std::to_string(line));
    EXPECT_EQ(GlobelValue::chatMsgs.size(), 25u);
    EXPECT_EQ(GlobelValue::chatMsgs.front().content.text.str(), "%d of 1");
    EXPECT_EQ(GlobelValue::chatMsg.content.text.str(), "%d of 25");
    EXPECT_TRUE(GlobelValue::s2c_msg[S_2_C_CHAT_MSG]);

    Protocol::Packet_S2C_AthleticsBattleResult arena;
    arena.result = {1, 0x0102030405060708, 3, 0, "Ann", "s1", "Bob", "s2"};
    CCDataUitls::addAthleticsChatMsg(arena);
    EXPECT_EQ(GlobelValue::chatMsg.content.text.str(), "/0102030405061800,/0000000000001,Ann,Bob,3");
    EXPECT_EQ(GlobelValue::chatMsg.content.type, 27);
}

TEST(ReportLinks, ASharedLinkNamesTheServerUnlessTheReportIsFromTheLocalArena) {
    CCDataTools::setGameString("chat.no_athletics_general", "nobody");
    CCDataTools::setGameString("dialog.pvp.text19", "'s team");
    MyThread::REPORT_SEA_IP = "sea:5280";
    GlobelValue::s_athleticsReportIdMap["r1"] = "a1";
    auto& [own, across] = GlobelValue::s_athleticsStatus;
    own = {1, 1, {}};
    across = {0, 0, "far"};
    // Sends a report and reads the message back from the outgoing queue as "type text". The four
    // bytes before the message have to be skipped, or the fields would be read from the wrong
    // place.
    const auto sent = [](int type, bool arena, const char* second) {
        GlobelValue::s_isAthleticsReportSending = arena;
        CCCmdManager::setConnected(true);
        CCDataUitls::sendReportChat(2, type, "r1", "Ann", second);
        std::optional<Rorize::Buffer> buffer = CCCmdManager::nextToSend(0);
        CCCmdManager::setConnected(false);
        Protocol::Packet_C2S_ChatMsg message;
        buffer->consume(4);
        message << *buffer;
        return std::to_string(message.content.type) + " " + message.content.text.str();
    };
    // An empty second name is replaced by the text for nobody. Type 28 adds the team text to both
    // names.
    EXPECT_EQ(sent(6, false, ""), "6 http://sea:5280/BattleReport/r1,Ann,nobody");
    EXPECT_EQ(sent(28, false, "Bob"), "28 http://sea:5280/BattleReport/r1,Ann's team,Bob's team");
    // An arena report turns type 6 into 27 and carries two links, the mapped id first. Both name
    // the server from `across`. Once own.flag is 0, the links have no server.
    EXPECT_EQ(sent(6, true, "Bob"), "27 http://far:5280/BattleReport/a1,http://far:5280/BattleReport/r1,Ann,Bob");
    own.flag = 0;
    EXPECT_EQ(sent(6, true, "Bob"), "27 /a1,/r1,Ann,Bob");
    GlobelValue::s_isAthleticsReportSending = false;
}

}  // namespace
