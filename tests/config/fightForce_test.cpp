#include "config/lookups/fightForce.h"

#include "app/GlobelValue.h"
#include "config/lookups/horses.h"
#include "net/messages/items.h"
#include "state/formations.h"
#include "state/generals.h"
#include "state/horses.h"
#include "support/Lookups.h"

namespace {
using namespace CCDataTools;
using Numbers = std::vector<int>;
namespace G = GlobelValue;
using Protocol::Packet_S2C_RankPowerAttriInfo;
using Protocol::SGeneralInfo;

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
        for (const uint32_t id : {4, 5, 6}) {  // with a force of 100 each
            G::generalMap[id].generalId = id;
            G::generalMap[id].leader = 100;
        }
    }
    void TearDown() override {
        G::generalMap.clear();
        G::medalMap.clear();
        G::techMap.clear();
        G::itemMap.clear();
        G::formations.clear();
        G::rankPowerAtriInfo = {};
        Lookups::TearDown();
    }
    static void list(std::initializer_list<Protocol::GeneralPowerInfo> powers, int total) {
        G::rankPowerAtriInfo.generalPowers.assign(powers);
        G::rankPowerAtriInfo.totalForce = total;
    }
    // General and force, one after the other.
    static Numbers listed() {
        Numbers all;
        for (const auto& one : G::rankPowerAtriInfo.generalPowers) {
            all.push_back(int(one.generalId));
            all.push_back(one.force);
        }
        return all;
    }
};

TEST_F(FightForce, IsMadeOfTheGeneralAndWhatAllShare) {
    using Shared = Packet_S2C_RankPowerAttriInfo;
    const struct {
        SGeneralInfo general;
        Packet_S2C_RankPowerAttriInfo shared;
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
        G::rankPowerAtriInfo = one.shared;
        EXPECT_EQ(getGeneralForce(one.general), one.force) << "case " << &one - cases;
    }
    EXPECT_EQ(getGeneralForceById(99), 0);
}

TEST_F(FightForce, LinkedGeneralsStrengthenEachOther) {
    using Power = std::array<int32_t, 7>;
    EXPECT_EQ(getGeneralLinkAddPower(1), Power{});
    G::s_sAllGeneralLinkData[1].conditions = {{11, 1}, {12, 5}};
    EXPECT_EQ(getGeneralLinkAddPower(1), (Power{120, 0, 0, 0, 120, 0, 0}));
    EXPECT_EQ(getGeneralLinkAddPower(99), Power{});
    EXPECT_EQ(getSwornConditionByIdAndIdent(1, 12)->reached, 5u);
    EXPECT_EQ(getSwornConditionByIdAndIdent(1, 13), nullptr);
    EXPECT_EQ(getSwornConditionByIdAndIdent(2, 12), nullptr);
    SGeneralInfo general;
    general.generalId = 1;
    EXPECT_EQ(getGeneralForce(general), 120);
    G::s_sAllGeneralLinkData.clear();
}

TEST_F(FightForce, MedalsAndTechnologies) {
    Protocol::MedalInfo plain, senior{.level = 25};
    G::medalMap = {{1, &plain}, {3, &plain}, {102, &senior}};
    const uint32_t worn[7] = {1, 0, 3, 102, 2};  // the last one is not his
    std::ranges::copy(worn, G::newMedalPos);
    Protocol::TechnologyInfo drill{1, 10}, column{3, 5}, unknown{7, 99};
    G::techMap = {{1, drill}, {3, column}, {7, unknown}};

    grow(80);
    EXPECT_NEAR(resetForceMedalRate(), 0.05 + 0.08, 1e-7);
    EXPECT_EQ(resetForceMadalVal(), 15 + 200 + 1 + 2);
    EXPECT_NEAR(resetForceTechRate(), 0.1 + 0.1, 1e-7);
    list({{4, 0}}, 90);
    EXPECT_EQ(medalAboutFightForce(), 148 - 90);
    EXPECT_EQ(G::rankPowerAtriInfo.medalValue, 218);
    grow(79);
    EXPECT_EQ(resetForceMedalRate(), 0);
    EXPECT_EQ(resetForceMadalVal(), 0);
    grow(8);
    EXPECT_EQ(resetForceTechRate(), 0);
    std::ranges::fill(G::newMedalPos, 0);
}

TEST_F(FightForce, ChangesOfOneGeneral) {
    list({{4, 70}, {5, 100}, {99, 30}}, 200);
    EXPECT_EQ(equipAboutFightForce(4), 30);
    EXPECT_EQ(equipAboutFightForce(4), 0);
    EXPECT_EQ(equipAboutFightForce(99), 0);  // listed, but no longer his
    EXPECT_EQ(equipAboutFightForce(6), 0);
    EXPECT_EQ(listed(), (Numbers{4, 100, 5, 100, 99, 30}));

    EXPECT_EQ(resetGeneralEpiphqnyPower(99, 6), 70);
    EXPECT_EQ(resetGeneralEpiphqnyPower(99, 6), 0);
    EXPECT_EQ(listed(), (Numbers{4, 100, 5, 100, 6, 100}));
    EXPECT_EQ(resetFormationPower(), 300);
}

TEST_F(FightForce, ChangesOfTheFormation) {
    list({{4, 100}}, 100);
    EXPECT_EQ(formationAboutFightForce(5, 1), 100);
    EXPECT_EQ(formationAboutFightForce(5, 3), 0);
    EXPECT_EQ(formationAboutFightForce(5, 2), -100);
    EXPECT_EQ(formationAboutFightForce(5, 2), 0);
    EXPECT_EQ(changeFormationAboutForce(), 0);  // there is none yet
    EXPECT_EQ(listed(), (Numbers{4, 100}));

    list({{4, 70}, {5, 100}}, 170);
    Protocol::Formation_Info formation;
    formation.places = {{1, 6}, {2, 4}, {3, 99}};
    G::formations[2] = &formation;
    G::allFormationInfo.activeId = 2;
    EXPECT_EQ(changeFormationAboutForce(), 0);
    EXPECT_EQ(listed(), (Numbers{6, 100, 4, 70}));
}

TEST_F(FightForce, ChangesOfWhatAllShare) {
    grow(0);
    list({{4, 100}, {5, 100}}, 200);
    EXPECT_EQ(resetGeneralSoulValue(150), 2);
    EXPECT_EQ(resetGeneralSoulValue(150), 0);
    EXPECT_EQ(bosomFriendAboutForce(), 0);
    G::rankPowerAtriInfo.bosomFriendRate = 0.5;  // he has no wife any more
    G::rankPowerAtriInfo.bosomFriendValue = 150;
    EXPECT_EQ(wifeAboutForce(), 4);
    EXPECT_EQ(marryAboutForce(), 2);
    G::rankPowerAtriInfo.horseEffect27 = 50;
    EXPECT_EQ(horseAboutForce(), 2);
    EXPECT_EQ(listed(), (Numbers{4, 101, 5, 101}));

    G::s_horseInfo.horses.emplace_back().horseId = 22;
    horseAboutForce();
    int sum = 0;
    for (const int attribute : G::s_horseSumAttrs) sum += attribute;
    EXPECT_GT(sum, 0);
    EXPECT_EQ(G::rankPowerAtriInfo.horseAttrSum, sum);
    G::s_horseInfo = {};
}
}  // namespace
