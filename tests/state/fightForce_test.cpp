/*
 * Checks how the fight force of a general and of the player is calculated from the global state of
 * the game. The tests put generals, medals, technologies, formations or horses into the globals,
 * call a function and compare its result. Bonuses for all generals pass through rankPowerAtriInfo:
 * functions such as medalAboutFightForce() write them there, and getGeneralForce() combines them
 * with a general's own attributes. The globals outlive a test, so they must be emptied after it.
 */
#include "state/fightForce.h"

#include "net/messages/items.h"
#include "state/family.h"
#include "state/formations.h"
#include "state/generals.h"
#include "state/GlobelValue.h"
#include "state/horses.h"
#include "state/medals.h"
#include "support/Lookups.h"

namespace {
using namespace CCDataTools;
namespace G = GlobelValue;
using Protocol::Packet_S2C_RankPowerAttriInfo;
using Protocol::SGeneralInfo;

// Builds a record within an expression, so a row of a table names only the fields that differ from
// the defaults. The lambdas can become a function pointer because they capture nothing.
template <class Record>
Record with(void (*set)(Record&)) {
    Record record;
    set(record);
    return record;
}

class FightForce : public Lookups {
protected:
    void SetUp() override {
        Lookups::SetUp();
        G::rankPowerAtriInfo = {};
        for (const uint32_t id : {4, 5, 6}) {  // each of these generals has a fight force of 100
            G::generalMap[id].generalId = id;
            G::generalMap[id].leader = 100;
        }
    }
    // This doesn't cover all globals. A test that fills others, such as newMedalPos or
    // s_horseInfo, must reset them itself.
    void TearDown() override {
        G::generalMap.clear();
        G::medalMap.clear();
        G::techMap.clear();
        G::itemMap.clear();
        G::formations.clear();
        G::rankPowerAtriInfo = {};
        G::isloadGenerals = false;
        Lookups::TearDown();
    }
};

TEST_F(FightForce, AGeneralsForceIncludesBonusesThatAllGeneralsShare) {
    using Shared = Packet_S2C_RankPowerAttriInfo;
    const struct {
        SGeneralInfo general;
        Packet_S2C_RankPowerAttriInfo shared;
        // The level goes to grow(), and the force is the exact whole number expected. The last row
        // combines a negative attribute with a rate of 1e300, far beyond what an int can hold, and
        // must give 0.
        int level, force;
    } cases[] = {
        {{}, {}, 0, 0},
        {with<SGeneralInfo>([](auto& one) { one.skillLevel = 9; }), {}, 100, 180},
        {with<SGeneralInfo>([](auto& one) { one.skillLevel = 10; }), {}, 0, 280},
        {with<SGeneralInfo>([](auto& one) { one.skillLevel = 25; }), {}, 0, 660},
        {with<SGeneralInfo>([](auto& one) { one.maxSoldiers = 250; }), {}, 0, 1},
        {with<SGeneralInfo>([](auto& one) { one.leader = one.strength = one.intellect = 10, one.addLeader = 70; }),
         {},
         100,
         150},
        {with<SGeneralInfo>([](auto& one) { one.addStrength = 60, one.addIntellect = 40, one.transferCount = 1; }),
         {},
         0,
         120},
        {with<SGeneralInfo>([](auto& one) { one.combatAttrs = {100, 40, 40, 40, 40, 40, 4, 2, 2, 999, 999, 999}; }),
         {},
         0,
         4},
        {{}, with<Shared>([](auto& all) { all.medalRate = 0.5, all.extraRate = 0.25; }), 0, 26},
        {{}, with<Shared>([](auto& all) { all.medalRate = 2, all.bosomFriendRate = all.bonusRate = 0.5; }), 0, 140},
        {{},
         with<Shared>([](auto& all) { all.medalValue = 300, all.bosomFriendValue = 100, all.generalSoulValue = 50; }),
         0,
         3},
        {{},
         with<Shared>([](auto& all) {
             all.horseEffect27 = 1, all.horseEffect28 = 2, all.horseEffect29 = 4, all.horseAttrSum = 1200,
             all.horseEffect8To10 = 64;
         }),
         0,
         31},
        {with<SGeneralInfo>([](auto& one) { one.addLeader = -1; }),
         with<Shared>([](auto& all) { all.medalRate = 1e300; }), 0, 0},
    };
    for (const auto& one : cases) {
        grow(one.level);
        // The whole record is replaced, so no bonus from the previous row remains.
        G::rankPowerAtriInfo = one.shared;
        EXPECT_EQ(getGeneralForce(one.general), one.force) << "case " << &one - cases;
    }
    // No general has this id, which gives 0 and not an error.
    EXPECT_EQ(getGeneralForceById(99), 0);
}

TEST_F(FightForce, ABondWithOtherGeneralsStrengthensAGeneralIfItsConditionsAreMet) {
    using Power = std::array<int32_t, 7>;
    EXPECT_EQ(getGeneralLinkAddPower(1), Power{});
    // The second number of a pair is how far the condition has been reached, for example 5 for
    // condition 12, as the lookup below shows. Before this line, the bond adds nothing.
    G::s_sAllGeneralLinkData[1].conditions = {{11, 1}, {12, 5}};
    EXPECT_EQ(getGeneralLinkAddPower(1), (Power{120, 0, 0, 0, 120, 0, 0}));
    EXPECT_EQ(getGeneralLinkAddPower(99), Power{});
    EXPECT_EQ(getSwornConditionByIdAndIdent(1, 12)->reached, 5u);
    // A condition that the bond doesn't have gives null, and so does a bond without data. Callers
    // must check for it.
    EXPECT_EQ(getSwornConditionByIdAndIdent(1, 13), nullptr);
    EXPECT_EQ(getSwornConditionByIdAndIdent(2, 12), nullptr);
    SGeneralInfo general;
    general.generalId = 1;
    // This general has no attributes of his own, so the force comes from the bond alone. It is 120
    // and not 240, although the bond gives 120 in two places.
    EXPECT_EQ(getGeneralForce(general), 120);
    G::s_sAllGeneralLinkData.clear();
}

TEST_F(FightForce, MedalsRaiseTheFightForceOnlyFromMainBuildingLevel80) {
    Protocol::MedalInfo plain, senior{.level = 25};
    G::medalMap = {{1, &plain}, {3, &plain}, {1002, &senior}};
    // A 0 stands for an empty place. Medals 1, 3 and 1002 count.
    const uint32_t worn[7] = {1, 0, 3, 1002, 2};  // the player doesn't own medal 2
    std::ranges::copy(worn, G::newMedalPos);
    Protocol::TechnologyInfo drill{1, 10}, column{3, 5}, unknown{7, 99};
    G::techMap = {{1, drill}, {3, column}, {7, unknown}};

    grow(80);
    EXPECT_NEAR(resetForceMedalRate(), 0.05 + 0.08, 1e-7);
    EXPECT_EQ(resetForceMadalVal(), 15 + 200 + 1 + 2);
    // Technology 7 is in the map but adds nothing, in spite of its 99.
    EXPECT_NEAR(resetForceTechRate(), 0.1 + 0.1, 1e-7);
    medalAboutFightForce();
    // This is the sum from above, 15 + 200 + 1 + 2 = 218, now stored for all generals.
    EXPECT_EQ(G::rankPowerAtriInfo.medalValue, 218);
    grow(79);
    EXPECT_EQ(resetForceMedalRate(), 0);
    EXPECT_EQ(resetForceMadalVal(), 0);
    // The bonus of the technologies depends on the level too: it exists at 80 and is gone at 8.
    grow(8);
    EXPECT_EQ(resetForceTechRate(), 0);
    std::ranges::fill(G::newMedalPos, 0);
}

TEST_F(FightForce, ThePlayersForceIsTheSumOfTheGeneralsInTheFormation) {
    G::rankPowerAtriInfo.totalForce = 70;
    // Until both the formations and the generals are loaded, the number already in totalForce is
    // returned.
    EXPECT_EQ(resetFormationPower(), 70);
    Protocol::Formation_Info used{.id = 2, .places = {{1, 6}, {2, 4}, {3, 99}}}, other{.id = 3, .places = {{1, 5}}};
    G::formations = {{2, &used}, {3, &other}};
    G::allFormationInfo.activeId = 2;
    EXPECT_EQ(resetFormationPower(), 70);
    G::isloadGenerals = true;
    // Generals 6 and 4 give 100 each. General 99 isn't in the map and gives 0.
    EXPECT_EQ(resetFormationPower(), 200);
    G::generalMap[4].leader = 130;
    EXPECT_EQ(resetFormationPower(), 230);
    G::allFormationInfo.activeId = 3;
    // Only the active formation counts, and general 5 is alone in this one.
    EXPECT_EQ(resetFormationPower(), 100);
    G::formations.clear();  // while the formations are loaded again, the force stays the same
    EXPECT_EQ(resetFormationPower(), 100);
}

// The player's wife strengthens his army, but her details may arrive late. Until then, the game must keep the bonus
// that the server has sent.
TEST_F(FightForce, TheBonusOfThePlayersWifeIsKeptEvenIfHerDataArrivesLate) {
    grow(120);
    G::rankPowerAtriInfo.bosomFriendRate = 0.5;
    G::bosomFriendSysInfo.wifeId = 4;
    bosomFriendAboutForce();
    EXPECT_EQ(G::rankPowerAtriInfo.bosomFriendRate, 0.5);
    G::s_idBosomFriendPersonalInfo[4].level = 10;
    bosomFriendAboutForce();
    EXPECT_EQ(G::rankPowerAtriInfo.bosomFriendRate, resetForceBosomFriendRate());
    G::s_idBosomFriendPersonalInfo.clear();
    G::bosomFriendSysInfo = {};
    bosomFriendAboutForce();
    // Having no wife is different from not knowing her details yet: here the bonus must drop to 0
    // at once.
    EXPECT_EQ(G::rankPowerAtriInfo.bosomFriendRate, 0);
}

TEST_F(FightForce, AHorsesAttributesBecomeABonusForAllGenerals) {
    G::s_horseInfo.horses.emplace_back().horseId = 22;
    // The horse has nothing but an id. This call has to find its attributes and fill both
    // s_horseSumAttrs and horseAttrSum.
    horseAboutForce();
    int sum = 0;
    for (const int attribute : G::s_horseSumAttrs) sum += attribute;
    // The comparison below would also succeed if both sums were 0.
    EXPECT_GT(sum, 0);
    EXPECT_EQ(G::rankPowerAtriInfo.horseAttrSum, sum);
    G::s_horseInfo = {};
}
}  // namespace
