// Tests messages of the war for the world.
#include "state/war_fight.h"

#include <ctime>

#include "config/ChatCont.h"
#include "config/game_str.h"
#include "config/lookups/worldMap.h"
#include "engine/Clock.h"
#include "state/chat.h"
#include "support/PlayerTest.h"

namespace {

namespace G = GlobelValue;

// The player belongs to lord 1, while city 1 belongs to lord 2. The tests play the server's part
// and send the war's messages themselves.
struct WarMessages : ServerTest {
    WarMessages() {
        // Without answers to these requests, only the messages of the tests change the city.
        stage.server("unanswered({C_2_S_WORLD_CITY_ARMY_INFO, C_2_S_WORLD_CITY_BATTLE_APPLY_INFO})");
        G::s_worldCityPlayerInfo = {};
        G::s_worldCityPlayerInfo.lordId = 1;
        G::s_worldCityList.cities = {{.cityId = 1, .ownerLord = 2}};
    }
    // The player's data is global and would leak into later tests. The list of cities needs no
    // reset here, because the constructor replaces it.
    ~WarMessages() override { G::s_worldCityPlayerInfo = {}; }
    Protocol::WorldCityInfo& city() { return G::s_worldCityList.cities[0]; }
};

// A repair adds 5 points and a fire takes 5, but the wall stays between 2000 and 10000 points:
// 9996 rises only to 10000, and 2004 falls only to 2000. The start of the peace adds the 400
// points that the message names, with the same upper limit. The end of a battle restores the whole
// wall, even from 1 point.
TEST_F(WarMessages, FireLeavesACityWallAtLeastAFifthOfItsStrength) {
    const char *const repair = "send(S_2_C_WORLD_CITY_USE_PLOT_SYNC, u32(0), u32(2), u32(0), u32(1))",
                      *const fire = "send(S_2_C_WORLD_CITY_USE_PLOT_SYNC, u32(0), u32(5), u32(0), u32(1))",
                      *const peace =
                          "send(S_2_C_WORLD_CITY_BATTLE_START, u8(0), u32(0), u16(1), u16(1), u16(400), u16(0))",
                      *const over = "send(S_2_C_WORLD_CITY_BATTLE_OVER, u32(0), u32(1), u32(12000))";
    // The undamaged wall of city 1 has 10000 points.
    const struct {
        const char* message;
        uint16_t before, after;
    } cases[] = {{repair, 9994, 9999}, {repair, 9996, 10000}, {fire, 2006, 2001}, {fire, 2004, 2000},
                 {peace, 9000, 9400},  {peace, 9700, 10000},  {over, 1, 10000}};
    for (const auto& [message, before, after] : cases) {
        // Sets the wall anew, so no case depends on the result of the one before it.
        city().defence = before;
        arrives(message);
        EXPECT_EQ(city().defence, after) << message << " at " << before;
    }
}

// Both endings name city 1, the first message in its first number and the second in its second
// number. City 2 stands first in the list, so removing simply the first entry would fail.
TEST_F(WarMessages, AnEndedBattleDisappearsFromTheList) {
    for (const char* end : {"send(S_2_C_WORLD_CITY_CHANGE_MASTER, u32(1), u32(3), u32(0), u32(900), u32(0))",
                            "send(S_2_C_WORLD_CITY_BATTLE_OVER, u32(2), u32(1), u32(900))"}) {
        // The list is sent again in each round, because the ending before it has already removed
        // city 1.
        arrives(
            "send(S_2_C_WORLD_CITY_BATTLE_FIELD_INFO, rows(u16, {2, 1}, function(id) return u16(id) .. u16(3) .. "
            "u16(9) .. u32(0) end))");
        arrives(end);
        const auto& left = G::s_worldCityFightBattleFieldInfo.fields;
        ASSERT_EQ(left.size(), 1u) << end;
        EXPECT_EQ(left[0].cityId, 2) << end;
    }
}

TEST_F(WarMessages, MarkupInAPlayersNameIsShownAsText) {
    arrives("send(S_2_C_WORLD_CITY_BETRAYAL_MASTER, u32(0), u32(2), text(36, \"A&B<a href='x'>{1}\"), text(30, ''))");
    std::string news;
    // The parser may split the message into several runs. Joined, they have to give the text that
    // game_str makes of the raw name, and no run may carry a link, although the name contains an
    // anchor tag.
    for (const ChatCont& run : CCDataTools::getChatXmlData(G::chatMsgs.back().content.text.str())) {
        EXPECT_EQ(run.link, "");
        news += run.text;
    }
    const std::string lord = CCDataTools::getWorldFightType(2).text("name");
    EXPECT_EQ(news, game_str("worldfight.label.text283", "A&B<a href='x'>{1}", lord, lord));
}

// The list of cities arrives twice if the player leaves the war and enters it again before the first answer.
TEST_F(WarMessages, ACityIsListedOnceEvenIfTheServersListArrivesTwice) {
    for (int i = 0; i < 2; ++i)
        arrives(R"(send(S_2_C_WORLD_CITY_LIST, u16(0), rows(u16, { 1, 2 }, function(id)
            return u16(id) .. u16(900) .. u8(id) .. u8(0) .. u32(0) .. u32(0) .. u32(0) .. u8(0) .. u8(0) end)))");
    ASSERT_EQ(G::s_worldCityList.cities.size(), 2u);
    // The fixture gave city 1 to lord 2. The new list replaces that entry instead of adding a
    // second one, so both the owner and the wall are those of the message.
    EXPECT_EQ(city().ownerLord, 1);
    EXPECT_EQ(city().defence, 900);
}

// The field plotUses counts the earlier uses, so 3 stands for the fourth use. With the factor 2
// the gain is 60 times the earlier uses less one, where the multiplier stays between 1 and 6: 3
// uses give 120, 6 give 300, and 20 give no more than 7, which is 360.
TEST_F(WarMessages, TheFameForWarPlotsRisesFromTheFourthToTheEighthUse) {
    G::s_worldCityAssizesCritical.factor = 2;
    for (const auto& [uses, gain] : {std::pair{0, 60}, {2, 60}, {3, 120}, {6, 300}, {7, 360}, {20, 360}}) {
        G::s_worldCityPlayerInfo.plotUses = uses;
        G::s_worldCityPlayerInfo.contribution = 0;
        arrives("send(S_2_C_WORLD_CITY_USE_PLOT, u32(0), u32(0), u32(2), u32(0), u32(1))");
        EXPECT_EQ(G::s_worldCityPlayerInfo.contribution, gain) << uses;
        EXPECT_EQ(G::s_worldCityPlayerInfo.plotUses, uses + 1);
    }
    // The fixture doesn't reset this global factor, so the test does it.
    G::s_worldCityAssizesCritical = {};
}

// A plot ends others when its end time becomes 0. For example, plot 21 ends 11 and 20, while 24
// ends none.
TEST_F(WarMessages, AStrongerWarPlotEndsTheWeakerOnesUnlessItIsRefused) {
    const std::pair<int, std::vector<uint32_t>> cases[] = {{19, {14}},     {20, {11}}, {21, {11, 20}}, {22, {17}},
                                                           {23, {17, 22}}, {24, {}},   {25, {15}},     {26, {15, 25}}};
    for (const auto& [plot, weaker] : cases) {
        G::s_worldCityPlotlist.plots.clear();
        for (const uint32_t id : {11, 14, 15, 17, 20, 22, 25}) G::s_worldCityPlotlist.plots.push_back({id, 99, 0});
        // The refusal comes first, while all plots still run. After the accepted use some have
        // ended, and an unchanged list could no longer be checked.
        for (const int refused : {1, 0}) {
            arrives("send(S_2_C_WORLD_CITY_USE_PLOT, u32(" + std::to_string(refused) + "), u32(0), u32(" +
                    std::to_string(plot) + "), u32(0), u32(0))");
            std::vector<uint32_t> ended;
            for (const auto& one : G::s_worldCityPlotlist.plots)
                if (!one.endTime) ended.push_back(one.plotId);
            EXPECT_EQ(ended, refused ? std::vector<uint32_t>{} : weaker) << plot;
        }
    }
}

// Ninety minutes are 5400 seconds, so the battle still runs after 5399 and is over at 5400. With
// lord 2, the owner of the city in the fixture, even a start ten seconds ago leaves the city at
// peace.
TEST_F(WarMessages, ABattleForACityLastsNinetyMinutes) {
    const struct {
        int lord, secondsAgo;
        bool inBattle;
    } cases[] = {{1, 5399, true}, {1, 5400, false}, {2, 10, false}};
    for (const auto& [lord, secondsAgo, inBattle] : cases) {
        Clock::set(1'700'000'000);
        arrives("send(S_2_C_WORLD_CITY_BATTLE_APPLY_INFO, u32(1), i16(1), u32(" + std::to_string(lord) +
                "), u32(now() - " + std::to_string(secondsAgo) + "))");
        EXPECT_EQ(city().inBattle, inBattle) << lord << " " << secondsAgo;
    }
}

// The end is 90 minutes after the start: 20:15 gives 21:45. From 20:31 it would be 22:01, so it is
// cut to 22:00, shown as 22:0 because minutes get no leading zero. A start after ten shows no end
// at all.
TEST_F(WarMessages, TheAnnouncedEndOfABattleIsTenInTheEveningAtTheLatest) {
    const struct {
        int hour, minute;
        const char* span;
    } cases[] = {{20, 15, " at 20:15————21:45"}, {20, 31, " at 20:31————22:0"}, {22, 10, " at 22:10 "}};
    for (const auto& [hour, minute, span] : cases) {
        tm time{};
        // The year counts from 1900, and -1 lets mktime find out whether daylight saving time
        // applies. The hour is therefore local time.
        time.tm_year = 120, time.tm_mday = 1, time.tm_hour = hour, time.tm_min = minute, time.tm_isdst = -1;
        arrives("send(S_2_C_WORLD_CITY_BATTLE_APPLY_NOTIFY, u32(1), u32(1), u32(" + std::to_string(mktime(&time)) +
                "))");
        ASSERT_GE(G::chatMsgs.size(), 2u);
        // The announcement is the last message but one, hence the check for at least two messages
        // before it.
        const std::string text = std::prev(G::chatMsgs.end(), 2)->content.text.str();
        EXPECT_TRUE(text.ends_with(span)) << text;
    }
}

}  // namespace
