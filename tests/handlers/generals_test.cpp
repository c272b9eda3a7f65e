/*
 * Checks how messages change the player's generals, which the game keeps as records in generalMap,
 * with sorted pointers to them in generalList. load asks the test server for the whole list, and
 * arrives delivers single messages on top of it. CCDataTools combines the records with the game's
 * tables, the formations and the server's total to give names, skills and the fight force. The
 * addresses of records must survive a reload, and the list must follow when a record is added or
 * replaced.
 */
#include "state/generals.h"

#include <algorithm>

#include "config/lookups/entries.h"
#include "net/CCCmdManager.h"
#include "net/messages/character.h"
#include "net/messages/items.h"
#include "state/fightForce.h"
#include "state/formations.h"
#include "state/GlobelValue.h"
#include "state/ItemStore.h"
#include "state/recruiting.h"
#include "support/PlayerTest.h"

namespace {

namespace G = GlobelValue;

struct Generals : ServerTest {
    // The script in before runs at the server first, so it can change the data that the answer is
    // made from. Another call loads the list again over the old one.
    void load(const std::string& before = "") {
        stage.server(before);
        Protocol::send(Protocol::Packet_C2S_AllGeneralInfo());
        stage.run(0.1f);
    }
};

TEST_F(Generals, ScreensCanStillReadAGeneralsRecordAfterTheListIsReloaded) {
    load();
    ASSERT_TRUE(G::isloadGenerals);
    ASSERT_EQ(G::generalList.size(), 14u);
    EXPECT_EQ(G::generalList[0]->generalId, 12u);
    EXPECT_EQ(G::generalList[1]->generalId, 8u);
    // The addresses are taken before the reload. Comparing them afterwards shows that the record
    // of general 3 was overwritten in place and not built anew elsewhere.
    const Protocol::SGeneralInfo* const meiLan = &G::generalMap.at(3);
    const Protocol::SGeneralInfo* const gone = &G::generalMap.at(14);
    EXPECT_EQ(meiLan->name.str(), "Mei Lan");
    // Checks the last field of the record. The game would misread it if a field before it had the wrong size.
    EXPECT_EQ(meiLan->soldierLimit, 0);

    load("player.generals[3].level = 60 player.generals[14] = nil");
    EXPECT_EQ(G::generalList.size(), 13u);
    EXPECT_EQ(&G::generalMap.at(3), meiLan);
    EXPECT_EQ(meiLan->level, 60);
    EXPECT_EQ(gone->generalId, 14u);  // the old record must stay readable, because a screen may still show this general
}

TEST_F(Generals, GeneralsInSeveralMessagesBecomeOneList) {
    // The byte before the rows tells whether more follows: with 0 the list is not finished, and
    // 255 ends it. Both messages bring one general, so the list has 2 in the end.
    stage.server("send(S_2_C_ALLGENERAL_INFO, u8(0), u32(0):rep(3), u8(0), rows(u8, { player.generals[1] }, general))");
    stage.frame();
    EXPECT_FALSE(G::isloadGenerals);
    stage.server(
        "send(S_2_C_ALLGENERAL_INFO, u8(0), u32(0):rep(3), u8(255), rows(u8, { player.generals[2] }, general))");
    stage.frame();
    EXPECT_TRUE(G::isloadGenerals);
    EXPECT_EQ(G::generalList.size(), 2u);
}

TEST_F(Generals, TheServersFightForceIsUsedBeforeTheFormationsHaveLoaded) {
    load("sendCity()");
    EXPECT_GT(G::rankPowerAtriInfo.totalForce, 0);
    EXPECT_EQ(std::to_string(CCDataTools::resetFormationPower()), stage.atServer("playerForce()"));
}

// Bonds with other generals make general 1 stronger. The server counts them in the fight force from the beginning, but
// may send them later. Until they arrive, the game must show the server's number.
TEST_F(Generals, TheFightForceIncludesBondsBetweenGeneralsBeforeTheServerSendsThem) {
    // The server's sendBonds becomes a function that does nothing, and tellLinks keeps the real
    // one, so the bonds wait until the test calls tellLinks. The assert makes sure that general 1
    // has bonds, as the test would show nothing without them.
    stage.server("tellLinks, sendBonds = sendBonds, function() end assert(bondsOf(player.generals[1]) > 0)");
    const auto expectTheServers = [this](const char* when) {
        EXPECT_EQ(std::to_string(CCDataTools::resetFormationPower()), stage.atServer("playerForce()")) << when;
    };
    const char* total = "send(S_2_C_RANK_POWER_ATTRI_INFO, u32(5000), u32(0):rep(8), ('\\0'):rep(32), i16(0))";
    arrives(total + std::string(" asks(C_2_S_FORMATION_INFO)"));
    EXPECT_EQ(CCDataTools::resetFormationPower(), 5000);  // until the generals arrive, the server's total is used
    load("sendCity()");
    expectTheServers("from the beginning");
    const int32_t before = CCDataTools::getGeneralForceById(1), all = CCDataTools::resetFormationPower();
    // His record changes here without a message. The total must rise by as much as his own force,
    // so it cannot just repeat the server's number. The change is undone because the server does
    // not know of it.
    G::generalMap.at(1).leader += 50;
    EXPECT_EQ(CCDataTools::resetFormationPower() - all, CCDataTools::getGeneralForceById(1) - before);
    G::generalMap.at(1).leader -= 50;

    const char* withoutHim =
        "local places = player.formations[1].places for place, id in pairs(places) do"
        " if id == 1 then places[place] = nil end end asks(C_2_S_FORMATION_INFO)";
    arrives(withoutHim);
    // Subtracting before takes away only his own force. The total must fall below that, because
    // his bonds, which are not in before yet, leave with him.
    EXPECT_LT(CCDataTools::resetFormationPower(), all - before);
    expectTheServers("after he has left");
    arrives("player.formations[1].places[9] = 1 asks(C_2_S_FORMATION_INFO)");
    expectTheServers("after he has come back");
    arrives("tellLinks(player.generals[1])");
    EXPECT_GT(CCDataTools::getGeneralForceById(1), before);
    expectTheServers("after his links are told");
}

TEST_F(Generals, TheServersNameForAGeneralReplacesTheOneInTheTable) {
    load("player.generals[4].name = 'Han the Bold'");
    EXPECT_EQ(CCDataTools::getGeneralInfo(4).text("name"), "Han the Bold");
    EXPECT_EQ(CCDataTools::getGeneralInfo(4).text("icon"), "General/handuo.png");
    load("player.generals[4].name = 'Han Duo'");
    EXPECT_EQ(CCDataTools::getGeneralInfo(4).text("name"), "Han Duo");
}

TEST_F(Generals, AGeneralJoinsThePlayersListOnlyAfterHisRecruitment) {
    load("player.generals[8] = nil");
    arrives(
        "local one = newGeneral(13, 2) one.skill = 3 send(S_2_C_GENERALINFOS, u8(0), general(one))"
        "send(S_2_C_GENERALINFOS, u8(0), general(newGeneral(21, 1)))");
    EXPECT_EQ(G::generalMap.at(13).level, 2);
    EXPECT_EQ(CCDataTools::getGeneralInfo(13).number("skillId"), 3);
    EXPECT_EQ(G::generalList.size(), 13u);
    // The result 1 is a refusal and leaves 13 generals. Two messages of success for the same
    // general add him once, which gives 14.
    arrives("send(S_2_C_CRUITEGENERAL_RES, u8(1), u32(21))");
    EXPECT_EQ(G::generalList.size(), 13u);
    arrives("send(S_2_C_CRUITEGENERAL_RES, u8(0), u32(21)) send(S_2_C_CRUITEGENERAL_RES, u8(0), u32(21))");
    ASSERT_EQ(G::generalList.size(), 14u);
    EXPECT_TRUE(std::ranges::is_sorted(G::generalList, G::generalCmp));
}

TEST_F(Generals, TheServerCanChangeAGeneralsLevelAndSoldiers) {
    load();
    const Protocol::SGeneralInfo& general = G::generalMap.at(3);
    // Each change is a general, a kind and a value: kind 1 is the level and kind 6 the maximum of
    // soldiers. The change for general 99 must not touch general 3, whose level stays 77.
    arrives(
        "send(S_2_C_UPDATE_GENARALINFO, u8(4), u32(3), u8(1), u32(77), u32(3), u8(6), u32(900), u32(99), u8(1), "
        "u32(5), u32(3), u8(10), "
        "u32(5))");
    EXPECT_EQ(general.level, 77);
    EXPECT_EQ(general.maxSoldiers, 900);
    EXPECT_EQ(G::updateGeneralTag, 1);
    arrives(
        "send(S_2_C_UPDATE_GENARALINFO, u8(3), u32(3), u8(5), u32(850), u32(3), u8(9), u32(12), u32(3), u8(8), "
        "u32(34))");
    EXPECT_EQ(G::updateGeneralTag, 0);
    EXPECT_EQ(general.curSoldiers, 850);
    EXPECT_EQ(general.seaLevel, 12);
    EXPECT_EQ(general.seaExp, 34);
    arrives("send(S_2_C_GENERAL_SKILL_LEVEL_UP, u32(3), u32(4), u8(0))");
    EXPECT_EQ(general.skillLevel, 4);
}

TEST_F(Generals, AReincarnationRaisesAGeneralsAttributes) {
    load();
    // The general's attributes are 88, 91 and 64. Each reincarnation adds 1.4, 1.3 and 1.3 to them.
    const Protocol::SGeneralInfo& general = G::generalMap.at(1);
    // Kind 0 leaves him at level 1. With kinds 1 and 3 he is at 85, the nextLevel of the first
    // message, and not at the 90 or 95 of their own.
    const struct { int count, nextLevel, kind, level; } cases[] = {{1, 85, 0, 1}, {2, 90, 1, 85}, {3, 95, 3, 85}};
    for (const auto& [count, nextLevel, kind, level] : cases) {
        const std::string reborn = "send(S_2_CREINCARNATION_RES, u32(1), u8(" + std::to_string(count) + "), u16(" +
                                   std::to_string(nextLevel) + "), u8(" + std::to_string(kind) + ")) ";
        arrives(reborn + reborn);  // the second message must change nothing
        EXPECT_EQ(general.level, level);
        EXPECT_EQ(general.reincarnationCount, count);
    }
    // 88 + 3 * 1.4 = 92.2 is cut to 92, 91 + 3.9 = 94.9 to 94, and 64 + 3.9 = 67.9 to 67. Cutting
    // after each reincarnation would give 91 for the first.
    EXPECT_EQ(general.leader, 92);
    EXPECT_EQ(general.strength, 94);
    EXPECT_EQ(general.intellect, 67);
    EXPECT_EQ(general.exp, 0);
}

TEST_F(Generals, AnAwakenedGeneralKeepsHisItems) {
    load();
    ItemStore::add({5, 1, 13, {}, 0, 0});
    // The awakening must clear this flag, since the loaded formations may still name the old
    // general.
    G::isloadFormationInfo = true;
    arrives("send(S_2_C_GENERAL_EPIPHANY, u32(13), u32(9), general(newGeneral(21, 1)))");
    EXPECT_FALSE(G::generalMap.contains(13));
    EXPECT_EQ(G::generalMap.at(21).name.str(), "Bao Ning");
    EXPECT_EQ(G::generalList.size(), 14u);
    EXPECT_EQ(ItemStore::find(5)->generalId, 21);
    EXPECT_EQ(G::allGeneralInfo.mainGeneralId, 9u);

    // If another general has the new id already, the awakened one replaces him.
    arrives("send(S_2_C_GENERAL_EPIPHANY, u32(21), u32(9), general(newGeneral(3, 1)))");
    EXPECT_EQ(G::generalMap.at(3).level, 1);
    EXPECT_EQ(G::generalList.size(), 13u);
    // The list must point into the map. A pointer to a record that was replaced would show up
    // here.
    for (const Protocol::SGeneralInfo* general : G::generalList)
        EXPECT_EQ(general, &G::generalMap.at(general->generalId));
    EXPECT_FALSE(G::isloadFormationInfo);
}

TEST_F(Generals, ATrainingsCountdownStartsWhenTheServerConfirmsIt) {
    load();
    Protocol::SGeneralInfo& general = G::generalMap.at(2);
    general.startsTraining = true;
    // Without a start time the countdown does not run, and left() gives 0. The confirmation starts
    // it with the full 3600.
    general.trainTimeLeft = {3600, {}};
    EXPECT_EQ(general.trainTimeLeft.left(), 0);
    arrives(
        "send(S_2_C_ADD_GENERAL_RES, u32(2), u8(0), u8(0), u8(2)) "
        "send(S_2_C_ADD_GENERAL_RES, u32(2), u8(0), u8(0), u8(2))");
    EXPECT_FALSE(general.startsTraining);
    EXPECT_EQ(general.trainTimeLeft.left(), 3600);
    EXPECT_EQ(G::charInfo.landTrainCount, 2);
    // The last byte is the result: 1 is a refusal and changes nothing, 0 ends the training and
    // lowers the count by one.
    arrives("send(S_2_C_OVER_GENERAL_RES, u32(2), u8(0), u8(1))");
    EXPECT_EQ(G::charInfo.landTrainCount, 2);
    arrives("send(S_2_C_OVER_GENERAL_RES, u32(2), u8(0), u8(0))");
    EXPECT_EQ(general.trainTimeLeft.left(), 0);
    EXPECT_EQ(G::charInfo.landTrainCount, 1);
}

TEST_F(Generals, AGeneralsTypeOfSoldiersChangesOnlyIfTheServerAgrees) {
    load();
    const Protocol::SGeneralInfo& general = G::generalMap.at(1);
    const auto leads = [&] {
        return std::vector{general.soldierType1, general.soldierType2, general.battleSoldierType};
    };
    // The cases build on one another. A transfer sets both types, a reinforcement replaces 5 by 6,
    // and the new ids for a rebuild are only an offer until the result 0 accepts them. The type
    // for battle follows the first type, from 4 to 7.
    const struct {
        const char* message;
        std::vector<uint32_t> types;
    } cases[] = {{"S_2_C_TRANSFER_SOLDIER_RES, u8(0), u8(7), u32(1), u32(4), u32(5)", {4, 5, 4}},
                 {"S_2_C_TRANSFER_SOLDIER_RES, u8(1), u8(7), u32(1), u32(8), u32(9)", {4, 5, 4}},
                 {"S_2_C_REINFORCED_SOLDIER, u32(1), u32(5), u32(6)", {4, 6, 4}},
                 {"S_2_C_REBUILD_SOLDIER_IDS, u32(1), u16(7), u16(8)", {4, 6, 4}},
                 {"S_2_C_REBUILD_SOLDIER_RES, u32(1), u8(0), u16(7), u16(8)", {7, 8, 7}}};
    for (const auto& [message, types] : cases) {
        arrives(std::string("send(") + message + ")");
        EXPECT_EQ(leads(), types) << message;
    }
    EXPECT_EQ(G::transferRes, 7);
    EXPECT_EQ(general.rebuildType1, 0u);
    EXPECT_EQ(G::allGeneralInfo.freeRebuildUsed, 1);
    EXPECT_EQ(G::allGeneralInfo.paidRebuildCount, 0u);
}

TEST_F(Generals, ThePlayersChildHasItsOwnNameInTheRecruitmentList) {
    load();
    arrives(
        "send(S_2_C_GENERAL_SCHOOL_CHILDREN_INFO, u32(1), text(36, 'Little Wen'), u8(0), u8(1), u32(0):rep(3), "
        "f64(12.36), f64(20), f64(30), "
        "f64(1):rep(3),"
        "u32(0):rep(2), u32(13), u32(2), u32(6), u32(0):rep(5))"
        "send(S_2_C_CRUITEGENRALIDS, u32(3), u32(13), u32(998), u32(65536 + 12))");
    // 998 is left out, and 65536 + 12 counts as 12, which is its low 16 bits.
    EXPECT_EQ(G::recruitGeneralList, (std::vector<uint32_t>{13, 12}));
    const CCXMLData row = CCDataTools::getGeneralInfo(13);
    EXPECT_EQ(row.text("name"), "Little Wen");
    // 12.36 is cut after one decimal, not rounded to 12.4.
    EXPECT_EQ(row.text("leader"), "12.3");
    EXPECT_EQ(row.text("strength"), "20.0");
    EXPECT_EQ(row.number("skillId"), 6);
}

}  // namespace
