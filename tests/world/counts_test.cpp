// Tests which counters the player's actions change. For example, a levy must change "levies today".
#include <algorithm>
#include <map>

#include "app/GlobelValue.h"
#include "state/activities.h"
#include "state/daily_tasks.h"
#include "state/decompose.h"
#include "state/event_states.h"
#include "state/events.h"
#include "state/hub_events.h"
#include "state/medals.h"
#include "state/profile.h"
#include "support/PlayerTest.h"

namespace G = GlobelValue;

namespace {

int64_t of(const auto& list, auto key, auto id, auto number) {
    const auto row = std::ranges::find(list, id, key);
    return row == list.end() ? 0 : int64_t((*row).*number);
}
template <uint32_t type>
int64_t ofTheDay() {
    return of(G::s_LoadNewDayTask.tasks, &Protocol::NewDayTask::taskType, type, &Protocol::NewDayTask::progress);
}
template <uint8_t id>
int64_t vitality() {
    return of(G::vitalityInfo.items, &Protocol::VitalityItem::id, id, &Protocol::VitalityItem::timesDone);
}
template <uint32_t ident>
int64_t comeback() {
    using Event = Protocol::Packet_S2C_BackActivityEventInfo::Event;
    return of(G::s_backActivityEventInfo.events, &Event::ident, ident, &Event::progress);
}
template <uint16_t id>
int64_t medal() {
    return of(G::medalList, &Protocol::MedalInfo::id, id, &Protocol::MedalInfo::progress);
}
template <int type>
int64_t steps() {
    return G::eventOf(type).steps->value & 0xff;
}

const struct {
    const char *name, *ask;  // `ask` sends the game's request for the number
    int64_t (*told)();
} numbers[] = {
    {"gold spent", "asks(722, u32(19))", [] { return int64_t(G::g_activityLoadConsumeReward.cost_coins); }},
    {"gold for the dial", "asks(716, u32(7))", [] { return int64_t(G::spinRotaryDrawLoad.spent); }},
    {"gold for farewells", "asks(234)", [] { return int64_t(G::s_rebuildGeneralInfo.spentGold); }},
    {"recharged for farewells", "asks(234)", [] { return int64_t(G::s_rebuildGeneralInfo.paidGold); }},
    {"orders spent", "asks(722, u32(53))", [] { return int64_t(G::g_activityOrderConsume.status & 0xff); }},
    {"smelted", "asks(722, u32(33))", [] { return int64_t(G::s_smeltInfo1.progress); }},
    {"festival points", "asks(599)", [] { return int64_t(G::loadFestivalInfo.points); }},
    {"city level", "asks(722, u32(10))", steps<10>},
    {"renown", "asks(722, u32(11))", steps<11>},
    {"campaigns today", "asks(388)", ofTheDay<1>},
    {"strengthened today", "asks(388)", ofTheDay<6>},
    {"levies today", "asks(388)", ofTheDay<7>},
    {"training today", "asks(388)", ofTheDay<10>},
    {"tavern today", "asks(388)", ofTheDay<20>},
    {"ancient city today", "asks(388)", ofTheDay<62>},
    {"family today", "asks(388)", ofTheDay<63>},
    {"vitality: strengthened", "asks(689)", vitality<2>},
    {"vitality: hunts", "asks(689)", vitality<3>},
    {"vitality: campaigns", "asks(689)", vitality<4>},
    {"vitality: levies", "asks(689)", vitality<5>},
    {"vitality: training", "asks(689)", vitality<6>},
    {"vitality: tavern", "asks(689)", vitality<7>},
    {"vitality: patrols", "asks(689)", vitality<8>},
    {"vitality: silk", "asks(689)", vitality<9>},
    {"vitality: smelted", "asks(689)", vitality<10>},
    {"vitality: jars", "asks(689)", vitality<11>},
    {"vitality: throws", "asks(689)", vitality<12>},
    {"vitality: caravans", "asks(689)", vitality<13>},
    {"comeback: levies", "asks(403)", comeback<2>},
    {"comeback: training", "asks(403)", comeback<3>},
    {"comeback: tavern", "asks(403)", comeback<4>},
    {"comeback: trade", "asks(403)", comeback<5>},
    {"comeback: victories", "asks(403)", comeback<1>},
    {"medal for generals", "asks(529)", medal<5>},
    {"medal for victories", "asks(529)", medal<3>},
    {"medal for the arena", "asks(529)", medal<4>},
    {"ranking of victories", "asks(429, u8(0), u8(1))", [] { return int64_t(G::selfRankInfo.second); }},
    {"vitality: arena", "asks(689)", vitality<1>},
    {"team battles", "", [] { return int64_t(G::m_mutiNpcAttackInfo.allowed); }},
};
using Numbers = std::map<std::string, int64_t>;

const struct {
    const char* script;
    Numbers counted;
} deeds[] = {
    {"asks(1300)", {{"gold spent", 10}, {"gold for the dial", 10}, {"gold for farewells", 10}}},
    {"countRecharge(100)", {{"recharged for farewells", 100}}},
    {"grant(Prestige, 1000000)", {{"renown", 1}}},
    {"building(0).level = 220", {{"city level", 1}}},
    {"asks(245, u8(0), u32(1), u32(1), u8(1), u8(0))",
     {{"orders spent", 1},
      {"campaigns today", 1},
      {"vitality: campaigns", 1},
      {"comeback: victories", 1},
      {"medal for victories", 1},
      {"ranking of victories", 1}}},
    {"asks(559, u32(1), u32(1)) asks(561, u32(0):rep(4), u8(0)) asks(566)",
     {{"orders spent", 1},
      {"campaigns today", 1},
      {"vitality: campaigns", 1},
      {"comeback: victories", 1},
      {"medal for victories", 1},
      {"ranking of victories", 1},
      {"team battles", 1}}},
    {"asks(1372, text(48, ''), text(36, lords[90].name))",
     {{"vitality: arena", 1},
      {"medal for the arena", 1},
      {"comeback: victories", 1},
      {"medal for victories", 1},
      {"ranking of victories", 1}}},
    {"asks(169, u32(5001), u8(1))", {{"strengthened today", 1}, {"vitality: strengthened", 1}}},
    {"asks(350)", {{"levies today", 1}, {"vitality: levies", 1}, {"comeback: levies", 1}}},
    {"asks(195, u32(1), u8(0), u8(1), u8(3))",
     {{"training today", 1}, {"vitality: training", 1}, {"comeback: training", 1}}},
    {"asks(420)", {{"tavern today", 1}, {"vitality: tavern", 1}, {"comeback: tavern", 1}}},
    {"asks(1201, u16(1), u8(1), u8(0))", {{"orders spent", 6}, {"ancient city today", 1}}},
    {"asks(941, u32(player.harem.found[2]))", {{"family today", 1}}},
    {"asks(619, u8(0))", {{"vitality: hunts", 1}}},
    {"asks(471)", {{"vitality: patrols", 1}}},
    {"asks(360, u8(3), u8(0))", {{"vitality: silk", 1}}},
    {"asks(1323)", {{"smelted", 1}, {"vitality: smelted", 1}}},
    {"asks(790, u32(0), u32(0))", {{"vitality: jars", 1}}},
    {"asks(1020)", {{"vitality: throws", 1}}},
    {"asks(869)", {{"vitality: caravans", 1}}},
    {"asks(330, u32(10))", {{"comeback: trade", 1}}},
    {"asks(190, u32(21))", {{"medal for generals", 1}}},
    {"asks(127, u32(0))", {}},
    {"asks(210, u32(1), u32(0))", {}},
    {"asks(260, u16(1))", {}},
    {"asks(1640)", {}},
};

struct Counts : VeteranTest {
    Counts() {
        arrives(R"(function asks(id, ...) received(player.link, u32(id) .. table.concat { ... }) end
                   for period in pairs(player.counts) do countAnew(period) end
                   player.ownMedals, player.medalsSince, seen = {}, {}, {}
                   sendLegionGifts()
                   local count = did
                   function did(task, times) seen[task] = true count(task, times) end)");
    }
    Numbers told() {
        Numbers told;
        std::string last;
        for (const auto& one : numbers) {
            if (last != one.ask) arrives(last = one.ask);
            told[one.name] = one.told();
        }
        return told;
    }
};

TEST_F(Counts, EveryDeedMovesWhatPromisesToCountIt) {
    Numbers before = told();
    for (const auto& [script, counted] : deeds) {
        arrives(script);
        Numbers now = told(), moved;
        for (const auto& [name, number] : now)
            if (number != before[name] && name != "festival points") moved[name] = number - before[name];
        EXPECT_EQ(moved, counted) << script;
        before = now;
    }
    EXPECT_GT(before["festival points"], 0);

    // The server must count every task that the tables contain.
    arrives(R"(local function check(rows, key)
                   for _, row in ipairs(rows) do
                       local task = row[key] or (childrenOf(row, "Condition")[1] or {})[key]
                       assert(not task or seen[task], "a table asks for this deed, but the server never counts it: " .. tostring(task))
                   end
               end
               check(tableOf("Task"), "taskType")
               check(tableOf("Liveness141", "ItemList"), "task")
               check(tableOf("BackActivity", "ItemList"), "task")
               check(tableOf("Medal_1403"), "task"))");
}

}  // namespace
