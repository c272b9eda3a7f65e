// Tests which counters the player's actions change. For example, a levy must change "levies today".
#include <algorithm>
#include <map>

#include "state/activities.h"
#include "state/daily_tasks.h"
#include "state/decompose.h"
#include "state/event_states.h"
#include "state/events.h"
#include "state/GlobelValue.h"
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
    {"gold spent", "asks(C_2_S_ACTIVITY_INFO, u32(19))",
     [] { return int64_t(G::g_activityLoadConsumeReward.cost_coins); }},
    {"gold for the dial", "asks(C_2_S_ACTIVITY_ROTARY_DRAW_LOAD, u32(7))",
     [] { return int64_t(G::spinRotaryDrawLoad.spent); }},
    {"gold for farewells", "asks(C_2_S_REBUILD_GENERAL_INFO)",
     [] { return int64_t(G::s_rebuildGeneralInfo.spentGold); }},
    {"recharged for farewells", "asks(C_2_S_REBUILD_GENERAL_INFO)",
     [] { return int64_t(G::s_rebuildGeneralInfo.paidGold); }},
    {"orders spent", "asks(C_2_S_ACTIVITY_INFO, u32(53))",
     [] { return int64_t(G::g_activityOrderConsume.status & 0xff); }},
    {"smelted", "asks(C_2_S_ACTIVITY_INFO, u32(33))", [] { return int64_t(G::s_smeltInfo1.progress); }},
    {"festival points", "asks(C_2_S_LOAD_FESTIVAL_INFO)", [] { return int64_t(G::loadFestivalInfo.points); }},
    {"city level", "asks(C_2_S_ACTIVITY_INFO, u32(10))", steps<10>},
    {"renown", "asks(C_2_S_ACTIVITY_INFO, u32(11))", steps<11>},
    {"campaigns today", "asks(C_2_S_LOAD_NEW_DAY_TASK)", ofTheDay<1>},
    {"strengthened today", "asks(C_2_S_LOAD_NEW_DAY_TASK)", ofTheDay<6>},
    {"levies today", "asks(C_2_S_LOAD_NEW_DAY_TASK)", ofTheDay<7>},
    {"training today", "asks(C_2_S_LOAD_NEW_DAY_TASK)", ofTheDay<10>},
    {"tavern today", "asks(C_2_S_LOAD_NEW_DAY_TASK)", ofTheDay<20>},
    {"ancient city today", "asks(C_2_S_LOAD_NEW_DAY_TASK)", ofTheDay<62>},
    {"family today", "asks(C_2_S_LOAD_NEW_DAY_TASK)", ofTheDay<63>},
    {"vitality: strengthened", "asks(C_2_S_VITALITY_LOAD)", vitality<2>},
    {"vitality: hunts", "asks(C_2_S_VITALITY_LOAD)", vitality<3>},
    {"vitality: campaigns", "asks(C_2_S_VITALITY_LOAD)", vitality<4>},
    {"vitality: levies", "asks(C_2_S_VITALITY_LOAD)", vitality<5>},
    {"vitality: training", "asks(C_2_S_VITALITY_LOAD)", vitality<6>},
    {"vitality: tavern", "asks(C_2_S_VITALITY_LOAD)", vitality<7>},
    {"vitality: patrols", "asks(C_2_S_VITALITY_LOAD)", vitality<8>},
    {"vitality: silk", "asks(C_2_S_VITALITY_LOAD)", vitality<9>},
    {"vitality: smelted", "asks(C_2_S_VITALITY_LOAD)", vitality<10>},
    {"vitality: jars", "asks(C_2_S_VITALITY_LOAD)", vitality<11>},
    {"vitality: throws", "asks(C_2_S_VITALITY_LOAD)", vitality<12>},
    {"vitality: caravans", "asks(C_2_S_VITALITY_LOAD)", vitality<13>},
    {"comeback: levies", "asks(C_2_S_BACK_ACTIVITY_INFO)", comeback<2>},
    {"comeback: training", "asks(C_2_S_BACK_ACTIVITY_INFO)", comeback<3>},
    {"comeback: tavern", "asks(C_2_S_BACK_ACTIVITY_INFO)", comeback<4>},
    {"comeback: trade", "asks(C_2_S_BACK_ACTIVITY_INFO)", comeback<5>},
    {"comeback: victories", "asks(C_2_S_BACK_ACTIVITY_INFO)", comeback<1>},
    {"medal for generals", "asks(C_2_S_MEDAL_INFO)", medal<5>},
    {"medal for victories", "asks(C_2_S_MEDAL_INFO)", medal<3>},
    {"medal for the arena", "asks(C_2_S_MEDAL_INFO)", medal<4>},
    {"ranking of victories", "asks(C_2_S_LOAD_RANK_INFO, u8(0), u8(1))",
     [] { return int64_t(G::selfRankInfo.second); }},
    {"vitality: arena", "asks(C_2_S_VITALITY_LOAD)", vitality<1>},
    {"team battles", "", [] { return int64_t(G::m_mutiNpcAttackInfo.allowed); }},
};
using Numbers = std::map<std::string, int64_t>;

const struct {
    const char* script;
    Numbers counted;
} deeds[] = {
    {"asks(C_2_S_SHOP_ITEM_REFRESH)", {{"gold spent", 10}, {"gold for the dial", 10}, {"gold for farewells", 10}}},
    {"countRecharge(100)", {{"recharged for farewells", 100}}},
    {"grant(Prestige, 1000000)", {{"renown", 1}}},
    {"building(0).level = 220", {{"city level", 1}}},
    {"asks(C_2_S_REQUEST_BATTLE_PVE, u8(0), u32(1), u32(1), u8(1), u8(0))",
     {{"orders spent", 1},
      {"campaigns today", 1},
      {"vitality: campaigns", 1},
      {"comeback: victories", 1},
      {"medal for victories", 1},
      {"ranking of victories", 1}}},
    {"asks(C_2_S_MUTI_NPC_BATTLE_SHOW, u32(1), u32(1)) "
     "asks(C_2_S_MUTI_NPC_BATTLE_CREATE, u32(0):rep(4), u8(0)) asks(C_2_S_MUTI_NPC_BATTLE_START)",
     {{"orders spent", 1},
      {"campaigns today", 1},
      {"vitality: campaigns", 1},
      {"comeback: victories", 1},
      {"medal for victories", 1},
      {"ranking of victories", 1},
      {"team battles", 1}}},
    {"asks(C_2_S_ATHLETICS_CHALLENGE_PLAYER, text(48, ''), text(36, lords[90].name))",
     {{"vitality: arena", 1},
      {"medal for the arena", 1},
      {"comeback: victories", 1},
      {"medal for victories", 1},
      {"ranking of victories", 1}}},
    {"asks(C_2_S_EQUIPMENT_ACTION, u32(5001), u8(1))", {{"strengthened today", 1}, {"vitality: strengthened", 1}}},
    {"asks(C_2_S_COLLECTION)", {{"levies today", 1}, {"vitality: levies", 1}, {"comeback: levies", 1}}},
    {"asks(C_2_S_ADD_TRAIN_GENERAL, u32(1), u8(0), u8(1), u8(3))",
     {{"training today", 1}, {"vitality: training", 1}, {"comeback: training", 1}}},
    {"asks(C_2_S_TALK_2_NPC)", {{"tavern today", 1}, {"vitality: tavern", 1}, {"comeback: tavern", 1}}},
    {"asks(C_2_S_ANCIENT_CITY_ENTER_SCENE, u16(1), u8(1), u8(0))", {{"orders spent", 6}, {"ancient city today", 1}}},
    {"asks(C_2_S_BOSOM_FRIEND_NPC_REWARD, u32(player.harem.found[2]))", {{"family today", 1}}},
    {"asks(C_2_S_HUNTING_START, u8(0))", {{"vitality: hunts", 1}}},
    {"asks(C_2_S_PATROL_OK)", {{"vitality: patrols", 1}}},
    {"asks(C_2_S_PRODUCT, u8(3), u8(0))", {{"vitality: silk", 1}}},
    {"asks(C_2_S_DO_SMELT)", {{"smelted", 1}, {"vitality: smelted", 1}}},
    {"asks(C_2_S_PLAY_JAR_HIT, u32(0), u32(0))", {{"vitality: jars", 1}}},
    {"asks(C_2_S_PLAY_DICE)", {{"vitality: throws", 1}}},
    {"asks(C_2_S_ETCHED_HOUSE_CARAVAN_DISPATCH)", {{"vitality: caravans", 1}}},
    {"asks(C_2_S_BUY_FOOD, u32(10))", {{"comeback: trade", 1}}},
    {"asks(C_2_S_RECRUIT_GENRAL, u32(21))", {{"medal for generals", 1}}},
    {"asks(C_2_S_CITY_LVLUP, u32(0))", {}},
    {"asks(C_2_S_APPOINT_ITEM, u32(1), u32(0))", {}},
    {"asks(C_2_S_TECHNOLOGY_INTERSIFY, u16(1))", {}},
    {"asks(C_2_S_CROSS_SERVER_WORLD_BOSS_ATTACK)", {}},
};

struct Counters : VeteranTest {
    Counters() {
        arrives(R"(for period in pairs(player.counts) do countAnew(period) end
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

TEST_F(Counters, TrainingAGeneralRaisesOnlyTheCountersOfTraining) {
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
