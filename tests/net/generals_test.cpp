/*
 * Checks how the generals of a player arrive from the test server and what the game works out from
 * them. Each test passes a script to the server, which changes the player's data or sends a
 * message directly, then runs frames so that the game handles the answer, and finally reads the
 * global state in GlobelValue. That state outlives a single load, which lets the tests compare the
 * objects before and after a second one.
 */
#include "net/messages/generals.h"

#include "app/GlobelValue.h"
#include "app/Relogin.h"
#include "config/lookups/entries.h"
#include "config/lookups/fightForce.h"
#include "net/CCCmdManager.h"
#include "support/PlayerTest.h"

namespace {

using G = GlobelValue;

struct Generals : ServerTest {
    // The script runs before the request is sent, so the answer already contains its changes. The
    // 0.1 seconds give the answer time to arrive.
    void load(const std::string& before = "") {
        stage.server(before);
        Protocol::send(Protocol::Packet_C2S_AllGeneralInfo());
        stage.run(0.1f);
    }
};

TEST_F(Generals, AreOrderedByQualityAndStayTheSameObjectsWhenLoadedAgain) {
    load();
    ASSERT_TRUE(G::isloadGenerals);
    ASSERT_EQ(G::generalList.size(), 14u);
    EXPECT_EQ(G::generalList[0]->generalId, 12u);
    EXPECT_EQ(G::generalList[1]->generalId, 8u);
    const Protocol::SGeneralInfo* const meiLan = G::generalMap.at(3);
    // Both pointers are kept across the second load, so a reload must update the existing objects
    // and must not free the one of a removed general.
    const Protocol::SGeneralInfo* const gone = G::generalMap.at(14);
    EXPECT_EQ(meiLan->name.str(), "Mei Lan");
    EXPECT_EQ(meiLan->soldierLimit, 0);  // the last field

    load("player.generals[3].level = 60 player.generals[14] = nil");
    EXPECT_EQ(G::generalList.size(), 13u);
    EXPECT_EQ(G::generalMap.at(3), meiLan);
    EXPECT_EQ(meiLan->level, 60);
    EXPECT_EQ(gone->generalId, 14u);  // a screen may still show him
}

TEST_F(Generals, ComeInPieces) {
    // The byte before the rows tells whether the list is complete: after 0 the game keeps waiting,
    // after 255 it counts as loaded. The second piece adds to the first, so the list ends with two
    // generals.
    stage.server("send(2207, u8(0), u32(0):rep(3), u8(0), rows(u8, { player.generals[1] }, general))");
    stage.frame();
    EXPECT_FALSE(G::isloadGenerals);
    stage.server("send(2207, u8(0), u32(0):rep(3), u8(255), rows(u8, { player.generals[2] }, general))");
    stage.frame();
    EXPECT_TRUE(G::isloadGenerals);
    EXPECT_EQ(G::generalList.size(), 2u);
}

TEST_F(Generals, TheGameComesToTheSameFightForceAsTheServer) {
    load("sendCity()");
    const int32_t told = G::rankPowerAtriInfo.totalForce;
    EXPECT_GT(told, 1000);
    EXPECT_EQ(CCDataTools::resetFormationPower(), told);
}

TEST_F(Generals, FightForceOfTheFormationIsWorkedOutWhereTheServerHasNone) {
    load();
    Protocol::Formation_Info formation;
    // Place 2 names general 99, who gets no entry in the worked out list. That is why only general
    // 3 is expected below.
    formation.places = {{1, 3}, {2, 99}};
    // The global map holds the address of a local variable, so this entry must be removed before
    // the test returns.
    G::formations[0] = &formation;
    const auto force = [&](const std::string& powers) {
        stage.server("send(2450, u32(70), u32(0):rep(8), ('\\0'):rep(32), " + powers + ")");
        stage.frame();
        EXPECT_EQ(G::rankPowerAtriInfo.totalForce, 70);
        return G::rankPowerAtriInfo.generalPowers;
    };
    // Two pairs of general and force follow the count here, and the game takes them as they are.
    // With a count of 0 it fills the list from the formation.
    EXPECT_EQ(force("i16(2), u32(1), u32(50), u32(2), u32(20)").size(), 2u);
    const auto workedOut = force("i16(0)");
    ASSERT_EQ(workedOut.size(), 1u);
    EXPECT_EQ(workedOut[0].generalId, 3u);
    EXPECT_GT(workedOut[0].force, 0);
    EXPECT_TRUE(G::s2c_msg[2450]);
    G::formations.clear();
}

TEST_F(Generals, AreCalledAsTheServerSays) {
    load("player.generals[4].name = 'Han the Bold'");
    EXPECT_EQ(CCDataTools::getGeneralInfo(4).text("name"), "Han the Bold");
    // The new name must not affect the picture, which still belongs to Han Duo.
    EXPECT_EQ(CCDataTools::getGeneralInfo(4).text("icon"), "General/handuo.png");
    load("player.generals[4].name = 'Han Duo'");
    EXPECT_EQ(CCDataTools::getGeneralInfo(4).text("name"), "Han Duo");
}

}  // namespace
