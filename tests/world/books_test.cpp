// Tests that the sample server pays and charges the right amounts. Many amounts depend on the player's level, which is
// 30 for the sample player "newcomer".
#include "engine/Clock.h"
#include "net/messages/character.h"
#include "state/daily_tasks.h"
#include "state/fightForce.h"
#include "state/general_growth.h"
#include "state/generals.h"
#include "state/GlobelValue.h"
#include "state/hunting.h"
#include "state/items.h"
#include "state/recruiting.h"
#include "state/smithy.h"
#include "support/PlayerTest.h"

namespace G = GlobelValue;

namespace {

// If an `assert` in a script fails, the test fails, too.
struct RewardsAndPrices : PlayerTest {
    RewardsAndPrices() {
        arrives(
            R"(function same(is, wanted) assert(is == wanted, tostring(is) .. " instead of " .. tostring(wanted)) end
                   asks(C_2_S_EQUIPMENT_LOADALL))");
    }
    // The player's silver, gold, merit, food and orders in the game's state.
    using Stocks = std::array<int64_t, 5>;
    static Stocks stocks() {
        const auto& own = G::charInfo;
        return {own.silver, own.gold, own.merit, own.food, own.orders};
    }
    Stocks changeBy(const std::string& script) {
        const Stocks before = stocks();
        arrives(script);
        Stocks change = stocks();
        for (size_t i = 0; i < change.size(); ++i) change[i] -= before[i];
        return change;
    }
};

TEST_F(RewardsAndPrices, ARewardIsPaidOnlyOnceEvenIfThePlayerClaimsItTwice) {
    const std::pair<const char*, Stocks> cases[] = {
        {"grant('1x1x100,2x0x7,10x50')", {3000, 7, 0, 50, 0}},
        {"grant { { Merit, 5 }, { Orders, 0, 2 } }", {0, 0, 5, 0, 2}},
        {"assert(charge(Gold, 10))", {0, -10, 0, 0, 0}},
        {"assert(not trade({ { Silver, 1 }, { Gold, 1e9 } }, { Food, 1 })) sendStocks()", {}},
        {"assert(not charge { { Gold, player.gold }, { Gold, 1 } }) sendStocks()", {}},
        {"assert(not pcall(charge, Gold, -5)) sendStocks()", {}},
        // the gift that everybody gets, but only once
        {"asks(C_2_S_GLOBAL_COMPENSATION_DRAW) asks(C_2_S_GLOBAL_COMPENSATION_DRAW)", {1000, 20, 0, 3000, 0}},
        // the gifts of three VIP levels
        {"asks(C_2_S_DRAW_VIP_REWARD) asks(C_2_S_DRAW_VIP_REWARD)", {0, 10 + 20 + 40, 0, 0, 0}},
        {"asks(C_2_S_TAVERN_TALK_WITH_NPC, u8(1), u32(1))", {100 * 30, 0, 0, 0, 0}},  // a talk with the innkeeper
        // 12 hours of hard training
        {"asks(C_2_S_ADD_TRAIN_GENERAL, u32(1), u8(0), u8(3), u8(4))", {-1000, -5, 0, 0, 0}},
        // 48 hours of merciless training. The time is free from VIP level 10 on, and the intensity from 11 on.
        {"player.vip = 9 asks(C_2_S_ADD_TRAIN_GENERAL, u32(1), u8(0), u8(5), u8(6))", {0, -20 - 20, 0, 0, 0}},
        {"player.vip = 10 asks(C_2_S_ADD_TRAIN_GENERAL, u32(1), u8(0), u8(5), u8(6))", {0, -20, 0, 0, 0}},
        {"player.vip = 11 asks(C_2_S_ADD_TRAIN_GENERAL, u32(1), u8(0), u8(5), u8(6)) player.vip = 3", {}},
        // At this player's level, a quick hunt is free from VIP level 2 on. The first hunt of a day also brings food.
        {"asks(C_2_S_HUNTING_START, u8(1))", {4000, 0, 300, 300, 1}},
        {"player.vip = 1 asks(C_2_S_HUNTING_START, u8(1))", {4000, -10, 300, 0, 1}},
        // a tiger is shot
        {"asks(C_2_S_HUNTING_START, u8(0)) asks(C_2_S_HUNTING_ANIMAL_KILL, u32(3))", {0, 0, 10 * 30, 0, 1}},
        // the arena's reward
        {"asks(C_2_S_ATHLETICS_DRAW_REWARD) asks(C_2_S_ATHLETICS_DRAW_REWARD)", {400 * 30, 80, 0, 0, 0}},
        // bought in the arena's shop
        {"asks(C_2_S_ATHLETICS_EXCHANGE_ITEM, u32(1))", {20000, 0, 0, 0, 0}},
    };
    for (const auto& [script, change] : cases) EXPECT_EQ(changeBy(script), change) << script;
}

// Each search for guests after the free ones costs 10 gold, and each round of drinks 50.
TEST_F(RewardsAndPrices, TheTavernHasMoreFreeTurnsAtHigherLevels) {
    const struct {
        int level, searches, drinks;
    } cases[] = {{209, 3, 1}, {210, 6, 1}, {239, 6, 1}, {240, 6, 2}, {289, 6, 2}, {290, 6, 3}};
    for (const auto& [level, searches, drinks] : cases) {
        const std::string tenTurnsEach =
            "building(0).level = " + std::to_string(level) +
            " player.tavern.searches, player.tavern.drinks = 0, 0 for i = 1, 10 do "
            "asks(C_2_S_TAVERN_LOOK_FOR_OTHER_CITY) asks(C_2_S_TAVERN_INVITE_FOR_DRINK) end";
        EXPECT_EQ(changeBy(tenTurnsEach)[1], -(10 - searches) * 10 - (10 - drinks) * 50) << level;
    }
}

TEST_F(RewardsAndPrices, RewardedItemsArriveInTheStorage) {
    const auto swords = G::getStorageItemsNumById(1), chests = G::getStorageItemsNumById(14);
    arrives("asks(C_2_S_TAVERN_TALK_WITH_NPC, u8(1), u32(2))");     // a sword from the smith
    arrives("asks(C_2_S_REQUEST_BATLE_PVP, text(36, 'Ma Chao'))");  // a sword won from a neighbour
    EXPECT_EQ(G::getStorageItemsNumById(1), swords + 2);
    arrives("asks(C_2_S_DRAW_VIP_REWARD)");
    EXPECT_EQ(G::getStorageItemsNumById(14), chests + 2);
    arrives("assert(not charge(Item, 1, 4)) assert(charge(Item, 1, 3))");
    EXPECT_EQ(G::getStorageItemsNumById(1), swords - 1);

    arrives("grant('15x0x5,26x0x2,34x20x4,7x1597x1,29x2x3,18x0x9') same(owned(29, 2), 3) same(owned(18), 9)");
    EXPECT_EQ(G::clientPurpleNum, 60 + 5);
    EXPECT_EQ(G::g_RewardGeneralResourceInfo.counts[0], 25u + 2);
    EXPECT_EQ(G::shipMaterialMap[20], 3 + 4);
    EXPECT_EQ(G::addres.generalId, 1597u);
    arrives("asks(C_2_S_GENERAL_INFOS, u32(1597)) asks(C_2_S_RECRUIT_GENRAL, u32(1597))");
    EXPECT_EQ(G::generalList.size(), 15u);
}

TEST_F(RewardsAndPrices, ChanceDecidesWhetherABeatenArmyDropsAnItem) {
    arrives(
        "function attack(map, army) "
        "asks(C_2_S_REQUEST_BATTLE_PVE, u8(0), u32(map), u32(army), u8(1), u8(0)) end");
    const auto glaives = G::getStorageItemsNumById(2), boots = G::getStorageItemsNumById(7);
    arrives("luck = 0 math.random = function() return luck end attack(1, 3) attack(1, 4) same(owned(Material, 1), 41)");
    EXPECT_EQ(G::getStorageItemsNumById(7), boots + 1);
    arrives("luck = 0.999 attack(1, 4) attack(1, 83) attack(1, 83)");
    EXPECT_EQ(G::getStorageItemsNumById(7), boots + 1);
    EXPECT_EQ(G::getStorageItemsNumById(2), glaives + 1);
    arrives("for army = 1, 5 do attack(2, army) end");
    EXPECT_EQ(G::clientPurpleNum, 60 + 5 * 30);
}

TEST_F(RewardsAndPrices, TheServerCountsWhatThePlayerSpendsAndGains) {
    arrives(R"(before, ofToday = done(spending(Gold)), done(spending(Gold), 'today')
               charge(Gold, 10)
               countAnew('voyage')
               assert(trade({ { Gold, 7 }, { Item, 25, 2 } }, { { Merit, 5 }, { Merit, 6 } }, Task.Hunt))
               chargeUntold(Gold, 1)
               assert(not charge { { Gold, 1 }, { Silver, 1e12 } })
               for deed, times in pairs { [spending(Gold)] = 8, [spending(Item)] = 2, [gaining(Merit)] = 11, [Task.Hunt] = 1 } do
                   same(done(deed, 'voyage'), times)
               end
               same(done(spending(Gold)), before + 18) same(done(spending(Gold), 'today'), ofToday + 18))");
    Clock::advance(86400);
    stage.run(0.1f);
    arrives(R"(same(done(spending(Gold)), before + 18) same(done(spending(Gold), 'today'), 0))");
}

TEST_F(RewardsAndPrices, TheRewardOfADailyTaskIsPaidOnlyAfterTheTaskIsDone) {
    const char* const claim = "asks(C_2_S_DRAW_NEW_DAY_TASK_REWARD, u32(10))";
    EXPECT_EQ(changeBy(claim), Stocks{});
    arrives("asks(C_2_S_ADD_TRAIN_GENERAL, u32(1), u8(0), u8(1), u8(3))");
    EXPECT_EQ(changeBy(claim)[0], 3000);
    EXPECT_EQ(changeBy(claim), Stocks{});

    arrives("asks(C_2_S_EQUIPMENT_ACTION, u32(5001), u8(1)) asks(C_2_S_LOAD_DAY_TASK)");
    EXPECT_EQ(G::dayTask.progress, 2);
    arrives(
        "asks(C_2_S_COLLECTION) asks(C_2_S_REQUEST_BATTLE_PVE, u8(0), u32(1), u32(1), u8(1), u8(0)) "
        "asks(C_2_S_TALK_2_NPC) asks(C_2_S_LOAD_NEW_DAY_TASK)");
    std::map<uint32_t, uint32_t> progress;
    for (const auto& task : G::s_LoadNewDayTask.tasks) progress[task.taskType] = task.progress;
    EXPECT_EQ(progress, (std::map<uint32_t, uint32_t>{{1, 3}, {6, 4}, {7, 5}, {20, 1}, {62, 0}, {63, 0}}));
}

TEST_F(RewardsAndPrices, SoldiersOfTheFourthRankNeedAGeneralOfLevel100) {
    const char* const cases[] = {
        // The third levy that the player buys in a day costs 30 gold. Every third levy brings 1 gold. Answer 1 to a
        // person in the streets brings 100 silver per level of the player.
        "local gold = player.gold asks(C_2_S_FORCE_COLLECTION) "
        "asks(C_2_S_FORCE_COLLECTION) local price = gold - player.gold "
        "asks(C_2_S_FORCE_COLLECTION) same(gold - "
        "player.gold, price + 29)",
        "local silver = player.silver "
        "asks(C_2_S_PATROL_NPC_REWARD, u32(1), u32(1)) same(player.silver - silver, 3000)",
        // The player can recruit general 1050 from the start, and still can after the first campaign.
        "player.orders = 50 for army = 1, 5 do "
        "asks(C_2_S_REQUEST_BATTLE_PVE, u8(0), u32(1), u32(army), u8(1), u8(0)) end "
        "asks(C_2_S_GENERAL_INFOS, "
        "u32(1050))"
        "asks(C_2_S_RECRUIT_GENRAL, u32(1050)) assert(player.generals[1050])",
        // The campaign's table marks this army with `inTavern`. So its general can be recruited after its defeat.
        "player.generals[6] = nil "
        "asks(C_2_S_REQUEST_BATTLE_PVE, u8(0), u32(2), u32(4), u8(1), u8(0)) assert(isKnown(6))",
        // The fourth rank of soldiers needs a general of level 100 and five orders. Message 187 can't raise soldiers
        // above this rank.
        "local one = player.generals[2] one.kind, one.second, one.leads, one.level = 3, 6, 6, 99 "
        "asks(C_2_S_TRANSFER_SOLDIER, u32(2)) "
        "same(one.kind, 3)"
        "one.level, player.orders = 100, 12 asks(C_2_S_TRANSFER_SOLDIER, u32(2)) "
        "asks(C_2_S_TRANSFER_SOLDIER, u32(2)) same(one.kind, 12) same(one.leads, 16) "
        "same(player.orders, 7)",
        // The player can limit the soldiers of a general. 0 removes the limit.
        "local one = player.generals[1] "
        "asks(C_2_S_GENERAL_LIMIT_SOLDIER_NUM, u32(1), i32(150)) same(soldiersOf(one), 150) "
        "asks(C_2_S_GENERAL_LIMIT_SOLDIER_NUM, u32(1), i32(0)) same(soldiersOf(one), mostSoldiers(one))",
        // If the player beats an army with a team, he gets the merit that the team lobby shows, whatever his level is.
        "building(0).level = 6 same(select(2, campaignArmy(2, 2)), 80) building(0).level = 30",
        // After casting, a piece of equipment has the strength of its new type and level.
        "local one = newItem(1, { level = 40 }) for i = 1, 2 do newItem(20) end grant(PurpleJade, 20)"
        "asks(C_2_S_ETCHED_HOUSE_CASTING, u32(one.uniqueId), u32(one.uniqueId + 1), u32(one.uniqueId + 2))"
        "local first, second = effectsOf(one) same(one.itemId, 2)"
        "same(first, 6000 + 110 * (one.level - 1)) same(second, 2000 + 3 * (one.level - 1))",
        // At VIP level 8, one masterly recasting a day is free. During the event "Discounts", the next one costs half.
        "player.vip = 8 asks(C_2_S_REBUILD_EQUIPMENT_CHANGE_TYPE, u8(3)) local gold = player.gold for i = 1, 2 do "
        "asks(C_2_S_REBUILD_EQUIPMENT_REBUILD, u64(5003), u8(0), u64(0), "
        "u32(0), u32(0)) end "
        "same(gold - player.gold, 50)",
        // The server adds up what the player has given to his legion.
        "player.guild = nil player.silver = 5000 asks(C_2_S_CREATE_CROPS, text(30, 'We'), text(108, '')) "
        "asks(C_2_S_CONTRIBUTE, u32(19), u32(0), "
        "u32(900)) same(player.given, 900)",
    };
    for (const char* script : cases) {
        SCOPED_TRACE(script);
        arrives(script);
    }
}

TEST_F(RewardsAndPrices, ANormalHuntHasEnoughAnimalsForAllShots) {
    arrives("asks(C_2_S_HUNTING_START, u8(0))");
    constexpr int hitPoints[] = {0, 1, 3, 6, 5, 1, 2};
    int shots = 0;
    for (const uint32_t animal : G::animalIds) shots += hitPoints[animal];
    EXPECT_GE(shots, 70);
}

TEST_F(RewardsAndPrices, ThePlayersFightForceIsTheSumOfTheGeneralsInHisFormation) {
    arrives(
        "player.account = 'newcomer' asks(C_2_S_CITY_LVLUP, u32(0)) "
        "asks(C_2_S_RANK_POWER_SELF_INFO) same(roleOf('1', 'newcomer')[4], '31')");
    EXPECT_EQ(G::s_loadMasterExp.level, 31);
    const auto& powers = G::rankPowerAtriInfo.generalPowers;
    ASSERT_EQ(powers.size(), 3u);
    EXPECT_NE(powers[0].force, powers[1].force);
    int32_t total = 0;
    for (const auto& [id, force] : powers) {
        EXPECT_EQ(force, CCDataTools::getGeneralForceById(id)) << id;
        total += force;
    }
    EXPECT_EQ(G::selfRankPowerInfo.power, total);
    arrives("same(me().level, 31) same(me().force, " + std::to_string(total) + ")");
}

TEST_F(RewardsAndPrices, TheNextStageOfAContestBeginsWhenTheTimeIsUp) {
    arrives(R"(told, beats = {}, 0
               course = stages('test', { 5, 4, 3 }, function(stage, _, round) told[#told + 1] = round .. '.' .. stage end)
               course.begin(2, 1)
               every(2, function() beats = beats + 1 end)
               local stage, left = course.now()
               same(stage, 2) same(left, 3) same(course.timeOf(3), now() + 3))");
    stage.run(9);
    arrives("same(table.concat(told, ' '), '1.3 2.1') same(beats, 4)");
    arrives("course.begin(1, 12 * 100 + 6) same(table.concat({ course.now() }, ' '), '2 3 101')");
}

TEST_F(RewardsAndPrices, TheRankingIsSortedByFightForce) {
    arrives(R"(local list, place = ranking(100)
               same(list[place].name, player.name)
               for i, lord in ipairs(list) do
                   same(lordNamed(lord.name).id, lord.id)
                   assert(i == 1 or list[i - 1].force >= lord.force)
               end)");
}

TEST_F(RewardsAndPrices, ABattleReportNamesBothOpponents) {
    arrives(
        R"(local file = browse('GET', '/BattleReport/' .. reportName(battleReport(me(), lords[3], false)) .. '.dat', '', '')
               local function side(name, level) return file:find(counted(name) .. u16(level), 1, true) end
               assert(side(player.name, 30) < side('Li Wan', 117)))");
}

}  // namespace
