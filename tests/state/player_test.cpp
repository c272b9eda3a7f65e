// Tests look-ups, most of which depend on the player's data.
#include <gtest/gtest.h>

#include "config/lookups/campaigns.h"
#include "engine/Clock.h"
#include "net/messages/character.h"
#include "net/messages/city.h"
#include "state/activities.h"
#include "state/auctions.h"
#include "state/campaign.h"
#include "state/CCDataUitls.h"
#include "state/event_details.h"
#include "state/family.h"
#include "state/fightForce.h"
#include "state/formations.h"
#include "state/general_training.h"
#include "state/generals.h"
#include "state/GlobelValue.h"
#include "state/horses.h"
#include "state/items.h"
#include "state/newbie_guides.h"
#include "state/newDay.h"
#include "state/patrol.h"
#include "state/rewards.h"
#include "state/war_fight.h"
#include "state/world.h"
#include "state/world_boss.h"
#include "state/WorldWar.h"
#include "support/Lookups.h"

namespace {
using namespace CCDataTools;
using Numbers = std::vector<int>;
namespace G = GlobelValue;

class PlayerLookups : public Lookups {
protected:
    // Fills the list and the map together, because look-ups may use either. Clearing the map first
    // removes the campaigns of an earlier call, so pass({}) resets both.
    static void pass(std::initializer_list<uint16_t> campaigns) {
        G::charInfo.campaigns.assign(campaigns);
        G::isPassCampagin.clear();
        for (const uint16_t id : campaigns) G::isPassCampagin[id] = true;
    }
    // Sets the clock to a local time on this day of March 2026.
    static void setTime(int day, int hour, int minute, int second = 0) {
        // Months count from 0, so 2 is March, and the year 126 is 2026.
        Clock::set(CCDataUitls::getTimeStampByDay(126, 2, day, hour, minute, second));
    }
};

TEST_F(PlayerLookups, RewardsOfOneKindAreAddedUp) {
    using Rewards = std::vector<std::string>;
    // Amounts given per level are multiplied while merging: at level 10, 100 and 100 become 2000.
    // The results keep the order in which each kind first appears. Different idents of type 32
    // stay apart, but the two-part texts 2x5 and 2x7 are added up to 12.
    grow(10);
    const struct {
        Rewards given, merged;
    } cases[] = {
        {{"3x0x100", "3x0x50", "6x1001x2", "6x1002x1", "6x1001x3"}, {"3x0x150", "6x1001x5", "6x1002x1"}},
        {{"1x1x100", "1x1x100"}, {"1x1x2000"}},
        {{"32x3x1", "32x4x1"}, {"32x3x1", "32x4x1"}},
        {{"2x5", "2x7"}, {"2x5x12"}},
        {{"", "4"}, {"xx0", "4xx0"}},
        {{}, {}},
    };
    for (const auto& one : cases) EXPECT_EQ(spliteRepeatReward(one.given), one.merged);
}

TEST_F(PlayerLookups, DevelopingTheCityCostsMoreAtHigherLevels) {
    // The cast assigns only the stocks and leaves the rest of charInfo as it is. Each stock has a
    // different number, so a cost type that reads the wrong one is noticed.
    static_cast<Protocol::CharStocks&>(G::charInfo) = {.silver = 1, .gold = 2, .food = 3, .merit = 5, .prestige = 6};
    EXPECT_EQ((Numbers{int(getCostValueByCostType(1)), int(getCostValueByCostType(10)), int(getCostValueByCostType(3)),
                       int(getCostValueByCostType(4)), int(getCostValueByCostType(2))}),
              (Numbers{1, 3, 5, 6, 2}));
    // The counts are found by position. The fourth, 99, belongs to none of the ids asked for
    // below, and an unknown id gives -1, not 0.
    G::g_RewardGeneralResourceInfo.counts = {26, 27, 28, 99, 39, 40, 41, 55, 56, 57};
    for (const int id : {26, 27, 28, 39, 40, 41, 55, 56, 57}) EXPECT_EQ(getEpiphanyMaterialNumById(id), id);
    for (const int id : {0, 29, 99}) EXPECT_EQ(getEpiphanyMaterialNumById(id), -1);
    // The pair 80 and 81 shows that the price changes just above level 80. The player stays at
    // level 181 for the checks after the loop.
    for (const auto& [level, price] : std::map<int, int>{{80, 50000}, {81, 100000}, {151, 200000}, {181, 500000}}) {
        grow(level);
        EXPECT_EQ(CalCityDevelopMoney(0), price) << level;
    }
    EXPECT_EQ(CalCityDevelopMoney(1), 100);
    // The kind of the activity decides which rewards are doubled: kind 3 doubles types 3 and 24
    // but not 15, while kind 2 doubles 15 but not 3.
    G::ActInfo.kind = 3;
    EXPECT_EQ((Numbers{getBuildRewardValue(3, 5), getBuildRewardValue(24, 5), getBuildRewardValue(15, 5)}),
              (Numbers{10, 10, 5}));
    G::ActInfo.kind = 2;
    EXPECT_EQ((Numbers{getBuildRewardValue(3, 5), getBuildRewardValue(15, 5)}), (Numbers{5, 10}));
    EXPECT_EQ((Numbers{isNeedMultiply(1), isNeedMultiply(5), isNeedMultiply(57), isNeedMultiply(58)}),
              (Numbers{1, 0, 1, 0}));
}

TEST_F(PlayerLookups, ARoundOfRedEnvelopesEndsAfterTenMinutes) {
    setTime(5, 12, 0);
    const int now = int(CCDataUitls::serverTime());
    const struct {
        std::vector<int> starts;  // when the rounds start, in seconds from now; each has 10 envelopes
        // For each round, how many envelopes are taken, and what the player has won. Missing numbers mean 0.
        std::vector<uint32_t> taken, won;
        // In these cases, 0 means that no rounds are set, 1 that a round is awaited, 2 that one is
        // open, and 4 that none is left, with round -1. State 3 follows a win while the next round
        // is still 300 seconds away; at 120 seconds it is 1 and names the next round.
        int state, round;
    } cases[] = {
        {{}, {}, {}, 0, 7},
        {{60}, {}, {}, 1, 0},
        {{-30}, {3}, {}, 2, 0},
        {{-599}, {3}, {}, 2, 0},
        {{-600}, {3}, {}, 4, -1},
        {{-30}, {10}, {}, 4, -1},
        {{-30}, {3}, {5}, 4, -1},
        {{-30, 300}, {3, 0}, {5}, 3, 0},
        {{-30, 120}, {3, 0}, {5}, 1, 1},
        {{-30, 300}, {10, 0}, {}, 1, 1},
        {{-700, -30}, {10, 9}, {5}, 2, 1},
    };
    for (const auto& one : cases) {
        G::s_redPacketsConfigInfo.clear();
        // The start time is the key, so a round's index is its place in time order. The taken
        // numbers and the rewards refer to the rounds by that index.
        for (const int start : one.starts) G::s_redPacketsConfigInfo[now + start] = {2, 100, 10};
        G::s_redPacketsInfo.rounds.clear();
        for (const uint32_t taken : one.taken) G::s_redPacketsInfo.rounds.push_back({taken});
        G::s_redPacketsRewardInfo.rewards.clear();
        for (uint32_t round = 0; round < one.won.size(); ++round)
            G::s_redPacketsRewardInfo.rewards.push_back({round, one.won[round]});
        // No case has a round 7, so the first one can show that the argument is left alone when
        // there are no rounds.
        int round = 7;
        EXPECT_EQ(int(getRedEnvelopeState(round)), one.state) << "case " << &one - cases;
        EXPECT_EQ(round, one.round) << "case " << &one - cases;
    }
    // These checks use the rounds of the last case. The fourth number is the time until the start,
    // here negative because the round began 30 seconds ago. An index outside the rounds gives an
    // empty list or 0.
    EXPECT_EQ(getRedEnvelopeConfigByIndex(1), (Numbers{2, 100, 10, -30}));
    EXPECT_EQ(getRedEnvelopeConfigByIndex(2), Numbers{});
    EXPECT_EQ((Numbers{getRedEnvelopeInfoNumByIndex(1), getRedEnvelopeInfoNumByIndex(-1)}), (Numbers{9, 0}));
}

TEST_F(PlayerLookups, AGameDayEndsEarlyInTheMorningNotAtMidnight) {
    const auto at = [](int month, int day, int hour) {
        return CCDataUitls::getTimeStampByDay(126, month - 1, day, hour, 0, 0);
    };
    // At three in the morning of 1 March, the game day of 28 February is still running, so 20:00
    // on that evening counts as the same day and 20:00 on 1 March doesn't. By five o'clock this is
    // reversed.
    setTime(1, 3, 0);
    EXPECT_TRUE(getStateIsHaveOneDay(at(2, 28, 20)));
    EXPECT_TRUE(getStateIsHaveOneDay(at(3, 1, 2)));
    EXPECT_FALSE(getStateIsHaveOneDay(at(3, 1, 20)));
    setTime(1, 5, 0);
    EXPECT_FALSE(getStateIsHaveOneDay(at(2, 28, 20)));
    EXPECT_FALSE(getStateIsHaveOneDay(at(3, 1, 3)));
    EXPECT_TRUE(getStateIsHaveOneDay(at(3, 1, 20)));

    // Each pair of neighbouring minutes surrounds a change: the state becomes 1 at 8:00 and 3 at
    // 23:55, and it is 0 again at midnight.
    const struct { int hour, minute, state; } cases[] = {{7, 59, 0}, {8, 0, 1}, {23, 54, 1}, {23, 55, 3}, {0, 0, 0}};
    for (const auto& one : cases) {
        setTime(5, one.hour, one.minute);
        EXPECT_EQ(getWorldBossState(), one.state) << one.hour;
    }
}

TEST_F(PlayerLookups, TheBonusesOfAllHorsesAreAddedUp) {
    G::s_horseInfo.horses = {{12, 250, 0}, {31, 900, 0}, {99, 900, 0}};
    // The result needn't be one of the player's horses: blood 2 gives 20, which isn't in his list.
    // Blood 9 gives 0.
    EXPECT_EQ((Numbers{getHorseIdentByBlood(1), getHorseIdentByBlood(2), getHorseIdentByBlood(9)}),
              (Numbers{12, 20, 0}));
    EXPECT_EQ(getHorseInfoByIdent(31)->exp, 900u);
    EXPECT_TRUE(isHaveHorse(12));
    EXPECT_FALSE(isHaveHorse(11));
    // The effects of the horses 12 and 31 are added up: the first one has two stars, and the second one all its five.
    // The table has no horse 99. The second call must not add the effects again.
    setHorseEffectValue();
    setHorseEffectValue();
    EXPECT_EQ(Numbers(G::s_horseSumAttrs, std::end(G::s_horseSumAttrs)), (Numbers{67, 47, 37, 32, 59, 42}));
    EXPECT_EQ(G::s_horseSumEffect, (std::map<int32_t, int32_t>{{12, 5}, {27, 25}}));
    G::s_horseInfo = {};
}

TEST_F(PlayerLookups, OnlyGeneralsInThePlayersListBelongToHim) {
    // `generalMap` gets the data of a new general before he joins `generalList`. So only the list tells whom the player
    // has.
    for (const uint32_t id : {8, 9}) G::generalMap[id].generalId = id;
    // The list holds pointers into the map, so it has to be emptied before the map is cleared
    // below.
    G::generalList = {&G::generalMap[8]};
    EXPECT_EQ((Numbers{judegeIsHaveGeneral("8"), judegeIsHaveGeneral("9")}), (Numbers{8, -1}));
    G::generalList.clear();
    G::generalMap.clear();
    // Only the active formation counts. General 6 is in formation 2, the active one; general 8 is
    // in formation 1 and so isn't found.
    Protocol::Formation_Info used{2, 0, 1, {{1, 5}, {4, 6}}}, other{1, 0, 1, {{1, 8}}};
    G::formations = {{1, &other}, {2, &used}};
    G::allFormationInfo.activeId = 2;
    EXPECT_EQ((Numbers{isGeneralIdOnFormation(6), isGeneralIdOnFormation(8)}), (Numbers{1, 0}));
    // The map points to the two local formations, so it has to be emptied before they go out of
    // scope. The active id is still 2, which makes the next check cover an id without a formation.
    G::formations.clear();
    EXPECT_FALSE(isGeneralIdOnFormation(6));

    // The items 1 and 2 improve the attack, and 4 the defence.
    for (const uint16_t itemId : {1, 2, 4}) G::itemMap[1000u + itemId].itemId = itemId;
    // The worn items are keys of itemMap, not item ids: 1001 leads to item 1. The same key may
    // fill several places and counts each time, so the attack is three times item 1 plus item 2.
    G::charInfo.wornItems = {1001, 1001, 1001, 1002, 1004};
    EXPECT_EQ(
        (Numbers{int(getGeneralEquipAddition(1)), int(getGeneralEquipAddition(2)), int(getGeneralEquipAddition(3))}),
        (Numbers{7200, 1000, 0}));
    G::charInfo.wornItems = {};
    EXPECT_EQ(getGeneralEquipAddition(0), 0);
    G::itemMap.clear();

    G::s_swornConditionInfo = {1, {{11, 2}}};
    EXPECT_EQ(getSwornCondition(11)->reached, 2u);
    EXPECT_EQ(getSwornCondition(12), nullptr);
    G::s_crossServerWorldBossPlayerInfo.takenIdents = {3};
    EXPECT_EQ((Numbers{judgeIsGetAchieveRewardByIdent(3), judgeIsGetAchieveRewardByIdent(2)}), (Numbers{1, 0}));
    // The bid is stored only in the player's own list, so the look-up in the other list has to
    // return a null pointer.
    G::s_crossServerShopAuctionSelfInfo.bids = {{5, 100}};
    EXPECT_EQ(getAuctionSelfInfoById(5)->gold, 100u);
    EXPECT_EQ(getAuctionOtherInfoById(5), nullptr);
}

TEST_F(PlayerLookups, ThePassedCampaignsDecideTheLevelLimit) {
    // An empty row has the ident 0, so a 0 in the results below means that no campaign was found.
    const auto idents = [](const std::vector<CCXMLData>& campaigns) {
        Numbers ids;
        for (const CCXMLData& campaign : campaigns) ids.push_back(campaign.number("ident"));
        return ids;
    };
    // Campaign 2 follows campaign 1, and 3 follows 2. The hard versions of 1 and 2 are 10001 and 10002.
    EXPECT_EQ(idents(getNextCampagins(1)), (Numbers{2}));
    EXPECT_EQ(idents(getNextCampagins(99)), Numbers{});
    EXPECT_EQ(idents(getNextHardCampagins(10001)), (Numbers{10002}));
    EXPECT_EQ(idents(getNextHardCampagins(10002)), Numbers{});
    // The chains of ordinary and hard campaigns are separate: asking for the hard successor of the
    // ordinary campaign 1 finds nothing.
    EXPECT_EQ(idents(getNextHardCampagins(1)), Numbers{});
    EXPECT_EQ(idents({getPreCampagins(2), getPreCampagins(1), getPreCampagins(10002), getPreCampagins(10001),
                      getPreCampagins(999)}),
              (Numbers{1, 0, 10001, 0, 0}));

    // The limit depends on which campaigns are passed, not on how many. Adding 32 turns the limit
    // 100 into 0, and adding 40 as well gives 120.
    const struct {
        std::initializer_list<uint16_t> passed;
        int limit;
    } cases[] = {{{}, 10},
                 {{1}, 20},
                 {{1, 2, 4}, 60},
                 {{1, 2, 4, 9, 13}, 100},
                 {{1, 2, 4, 9, 13, 32}, 0},
                 {{1, 2, 4, 9, 13, 32, 40}, 120},
                 {{1, 2, 4, 9, 13, 32, 40, 52, 64, 94, 98}, 0}};
    for (const auto& one : cases) {
        pass(one.passed);
        EXPECT_EQ(getCurMaxLvl(), one.limit) << one.passed.size();
    }
    pass({});
}

TEST_F(PlayerLookups, ArmiesCanMarchToAnotherLordsCityOnlyDuringABattleThere) {
    G::s_worldCityPlayerInfo.lordId = 1;
    const auto city = [](uint16_t id, uint8_t owner, uint8_t inBattle) {
        return Protocol::WorldCityInfo{.cityId = id, .ownerLord = owner, .inBattle = inBattle};
    };
    // Lord 1 owns cities 1 and 4. Of the two foreign cities, only 2 has a battle, so 3 is never a
    // destination. The starting city is left out, and the city with the battle comes before the
    // lord's own.
    G::s_worldCityList.cities = {city(1, 1, 0), city(2, 2, 1), city(3, 2, 0), city(4, 1, 0)};
    EXPECT_EQ(getCanMovetoCities(1), (Numbers{2, 4}));
    EXPECT_EQ(getCanMovetoCities(4), (Numbers{2, 1}));
    EXPECT_EQ(getWorldCityInfo(4).ownerLord, 1);
    // The id is unsigned, so the -1 of an unknown city shows only after the cast to a signed
    // number.
    EXPECT_EQ(int16_t(getWorldCityInfo(9).cityId), -1);
    G::s_worldCityList = {};
    EXPECT_EQ(getCanMovetoCities(1), Numbers{});
}

TEST_F(PlayerLookups, ConfidantsStrengthenTheArmyFromMainBuildingLevel120) {
    // Confidants 1 and 2 each add 10 * (level + 1) + (happiness + 1) points. A level or happiness below 0 counts as 0,
    // and one above 120 counts as 120.
    G::bosomFriendInfo.friends = {{1, 2, uint32_t(-3)}, {2, 130, 1}, {99, 1, 1}};
    G::bosomFriendSysInfo.wifeId = 1;
    G::s_idBosomFriendPersonalInfo[1].level = 1000;
    grow(119);
    EXPECT_EQ(resetForceBosomFriendVal(), 0);
    EXPECT_EQ(resetForceBosomFriendRate(), 0);
    grow(120);
    EXPECT_EQ(resetForceBosomFriendVal(), 30 + 1 + 1210 + 2);
    EXPECT_FLOAT_EQ(float(resetForceBosomFriendRate()), 7);
    // The rate depends only on the wife's own record. Confidant 2 has none yet, so it falls to 0,
    // although the record of confidant 1 is still there; with a record it becomes 5.
    G::bosomFriendSysInfo.wifeId = 2;
    EXPECT_EQ(resetForceBosomFriendRate(), 0);
    G::s_idBosomFriendPersonalInfo[2].level = 1000;
    EXPECT_FLOAT_EQ(float(resetForceBosomFriendRate()), 5);
    G::s_idBosomFriendPersonalInfo.clear();
    G::bosomFriendInfo = {};
    G::bosomFriendSysInfo = {};
}

// Cities 1 and 4 aren't neighbours. Cities 2 and 3 are neighbours of both.
TEST_F(PlayerLookups, AnArmyMarchesOnlyThroughCitiesOfItsLord) {
    G::s_worldCityPlayerInfo.lordId = 1;
    const struct {
        // The owners of cities 1 to 4, in this order. Only the cities between the two ends must
        // belong to lord 1: the route 1, 3, 4 is found even if both ends are foreign. If 2 and 3
        // are both free to pass, the route goes through 2. No way, or an unknown city, gives an
        // empty route.
        uint8_t owners[4];
        int from, to;
        Numbers route;
    } cases[] = {
        {{1, 1, 1, 1}, 1, 1, {1}},       {{1, 1, 1, 1}, 1, 2, {1, 2}},    {{1, 1, 1, 1}, 1, 4, {1, 2, 4}},
        {{1, 2, 1, 1}, 1, 4, {1, 3, 4}}, {{1, 2, 1, 2}, 1, 4, {1, 3, 4}}, {{2, 2, 1, 2}, 1, 4, {1, 3, 4}},
        {{1, 2, 2, 1}, 1, 4, {}},        {{1, 1, 1, 1}, 1, 9, {}},        {{1, 1, 1, 1}, 9, 1, {}},
    };
    for (const auto& one : cases) {
        G::s_worldCityList.cities.clear();
        for (uint16_t id = 1; id <= 4; ++id) {
            Protocol::WorldCityInfo& city = G::s_worldCityList.cities.emplace_back();
            city.cityId = id;
            city.ownerLord = one.owners[id - 1];
        }
        EXPECT_EQ(getWorldBattlePath(one.from, one.to), one.route) << "case " << &one - cases;
    }
}

TEST_F(PlayerLookups, AtVipLevel3MoreWarPlotsAreOfferedThanAtLevel0) {
    G::charInfo.vipLevel = 0;
    // The order is not that of the idents and has to stay the same at both levels. Level 3 adds 7
    // to 10, 15, 17 and 18 among the others.
    EXPECT_EQ(all(getWorldMapPlots()), "6 1 2 5 16 3 4 11 13 14");
    G::charInfo.vipLevel = 3;
    EXPECT_EQ(all(getWorldMapPlots()), "6 1 2 5 16 3 4 7 8 9 10 11 13 14 15 17 18");
}

TEST_F(PlayerLookups, SomeKindsOfTrainingAreFreeForHighVipLevels) {
    const struct {
        // Both look-ups have this signature and share the table. Most pairs test the last level
        // that pays and the first that doesn't: training type 5 costs 20 at VIP level 10 and
        // nothing at 11. Type 3 still costs something at level 12.
        CCXMLData (*find)(int);
        int type, vipLevel;
        const char* cost;
    } cases[] = {{getTrainTypeInfo, 5, 11, "0"},     {getTrainTypeInfo, 5, 10, "20"},
                 {getTrainTypeInfo, 3, 12, "5"},     {getTrainTimeTypeInfo, 5, 7, "0"},
                 {getTrainTimeTypeInfo, 5, 6, "10"}, {getTrainTimeTypeInfo, 6, 10, "0"},
                 {getTrainTimeTypeInfo, 6, 9, "20"}, {getTrainTimeTypeInfo, 3, 12, "500"}};
    for (const auto& one : cases) {
        G::charInfo.vipLevel = uint8_t(one.vipLevel);
        EXPECT_EQ(one.find(one.type).text("cost"), one.cost) << "case " << &one - cases;
    }
}

TEST_F(PlayerLookups, ForeignCitiesAreNoDestinationsForAMove) {
    // The country decides which cities are foreign. The argument is a city level, and only cities
    // of the next higher level are offered: 60 after 40, and 100 after 80.
    G::charInfo.country = 2;
    check({
        {all(getNextCityInfos(40)), "2"},   // the other cities of level 60 are foreign, or can be attacked
        {all(getNextCityInfos(80)), "17"},  // city 4 has level 100, too, but is left out because it can be attacked
        {all(getNextCityInfos(100)), ""},   // there are no cities of a higher level
        {all(getNextCityInfos(30)), ""},
    });
}

TEST_F(PlayerLookups, SomePatrolsBringASpecialReward) {
    std::vector<std::string> patrols;
    for (const PatrolCombie& one : getPatrolCombInfos())
        patrols.push_back(one.person + ": " + one.area + ", " + one.location + ", " + one.reward + " " + one.detail);
    EXPECT_EQ(patrols, (std::vector<std::string>{"Smuggler: Harbour, Gate, Silver  7200",
                                                 "Sentry: Rampart, Teahouse, Steel glaive 0x3399ff"}));
}

TEST_F(PlayerLookups, ALessonAfterTheLastOneHasOneEmptyStep) {
    EXPECT_TRUE(getStepXmlInfo("2", 1).at(0));
    // The look-up also stores the number of steps in G::lessonSize. The unknown lesson 99 leaves
    // it unchanged, so the last check expects the 1 from the call for lesson 1.
    EXPECT_EQ(G::lessonSize, 2);
    EXPECT_EQ(getStepXmlInfo("1", 1), std::vector{CCXMLData()});
    EXPECT_EQ(G::lessonSize, 1);
    EXPECT_TRUE(getStepXmlInfo("99", 0).empty());
    EXPECT_EQ(G::lessonSize, 1);
}

}  // namespace
