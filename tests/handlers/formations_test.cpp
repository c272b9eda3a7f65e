/*
 * Plays messages of the server to the game and compares the formations, technologies and medals
 * that GlobelValue then holds. load sends a request and lets the stage run, so that the answer
 * fills the globals. arrives then delivers scripted messages, whose effects add up within a test.
 * One test needs no server and reads a medal message straight from bytes.
 */
#include "state/formations.h"

#include "engine/Clock.h"
#include "net/CCCmdManager.h"
#include "net/messages/character.h"
#include "state/GlobelValue.h"
#include "state/medals.h"
#include "support/PlayerTest.h"

namespace {

using namespace Protocol;
namespace G = GlobelValue;

struct Formations : ServerTest {
    template <class Request>
    void load() {
        send(Request());
        stage.run(0.1f);
    }
    // Returns the places of a formation. "2:2 5:1" means that general 2 is on place 2, and general 1 on place 5.
    static std::string places(uint32_t formation = 1) {
        std::string text;
        for (const auto& [position, general] : G::formations.at(formation)->places)
            text += (text.empty() ? "" : " ") + std::to_string(position) + ":" + std::to_string(general);
        return text;
    }
    static std::vector<uint32_t> worn() { return {std::begin(G::newMedalPos), std::end(G::newMedalPos)}; }
};

TEST_F(Formations, AGeneralMovesOnlyIfTheServerAgrees) {
    load<Packet_C2S_AllFormationInfo>();
    ASSERT_TRUE(G::isloadFormationInfo);
    ASSERT_EQ(places(), "2:2 5:1 8:3");
    // The fields of `change` are the formation, the result, a general and his new place, and then another general and
    // his new place. -1 stands for no other general.
    const struct {
        const char *change, *places;
        // The expected formationOpType: 0 if nothing changed, 1 if a general left, 2 if two
        // generals of the formation changed places, and 3 if a general came in from outside. The
        // cases build on one another, as the places are not reset.
        int kind;
    } cases[] = {
        {"u32(1), u8(1), u32(2), u8(9), i32(-1), u8(0)", "2:2 5:1 8:3", 0},
        {"u32(7), u8(0), u32(2), u8(9), i32(-1), u8(0)", "2:2 5:1 8:3", 0},
        {"u32(1), u8(0), u32(1), u8(255), i32(-1), u8(0)", "2:2 8:3", 1},
        {"u32(1), u8(0), u32(2), u8(8), i32(3), u8(2)", "8:2 2:3", 2},
        {"u32(1), u8(0), u32(4), u8(5), i32(-1), u8(0)", "8:2 2:3 5:4", 3},
        {"u32(1), u8(0), u32(5), u8(2), i32(3), u8(0)", "8:2 2:5 5:4", 3},
    };
    for (const auto& [change, now, kind] : cases) {
        // The last two cases both expect 3, so without this reset the second could pass on the old
        // value.
        G::formationOpType = 0;
        G::s2c_msg[S_2_C_FORMATION_GENARAL_CHANGE_RES] = false;
        arrives(std::string("send(S_2_C_FORMATION_GENARAL_CHANGE_RES, ") + change + ")");
        EXPECT_EQ(places(), now) << change;
        EXPECT_EQ(G::formationOpType, kind) << change;
    }
    // Three entries are left, and three more generals are sent, all to place 1. The count must
    // stop at 5 instead of reaching 6.
    for (int general = 6; general < 9; ++general)
        arrives("send(S_2_C_FORMATION_GENARAL_CHANGE_RES, u32(1), u8(0), u32(" + std::to_string(general) +
                "), u8(1), i32(-1), u8(0))");
    EXPECT_EQ(G::formations.at(1)->places.size(), 5u);
}

TEST_F(Formations, ARefusedMoveOfAGeneralIsNotMarkedAsSuccessful) {
    load<Packet_C2S_AllFormationInfo>();
    G::s2c_msg[S_2_C_FORMATION_GENARAL_CHANGE_RES] = false;
    arrives("send(S_2_C_FORMATION_GENARAL_CHANGE_RES, u32(1), u8(1), u32(2), u8(9), i32(-1), u8(0))");
    EXPECT_FALSE(G::s2c_msg[S_2_C_FORMATION_GENARAL_CHANGE_RES]);
    arrives("send(S_2_C_FORMATION_GENARAL_CHANGE_RES, u32(1), u8(0), u32(2), u8(9), i32(-1), u8(0))");
    EXPECT_TRUE(G::s2c_msg[S_2_C_FORMATION_GENARAL_CHANGE_RES]);
}

TEST_F(Formations, ANewFormationIsAddedToTheOthers) {
    load<Packet_C2S_AllFormationInfo>();
    // This lists formation 1 with general 7 on place 4, and formation 6 without generals.
    // Formation 2 is not in the message and must keep its place.
    arrives(
        "send(S_2_C_ALL_FORMATION_INFOS, u32(1), u8(2), u32(1), u16(0), u8(9), u8(1), u8(4), u32(7), u32(6), u16(0), "
        "u8(1), u8(0))");
    EXPECT_EQ(places(1), "4:7");
    EXPECT_EQ(places(2), "5:1");
    EXPECT_EQ(places(6), "");
}

TEST_F(Formations, OutdatedFormationsAreDiscardedWhenATechnologyRises) {
    load<Packet_C2S_AllFormationInfo>();
    load<Packet_C2S_TechnologyLoad>();
    EXPECT_EQ(G::techIdList, (std::vector<uint32_t>{1, 2, 3, 4}));
    arrives("send(S_2_C_TECHNOLOGY_INTERSIFY, u16(2), u16(5), u32(600))");
    EXPECT_EQ(G::techMap.at(2).techLevel, 5);
    EXPECT_EQ(G::charTimeInfo[Packet_S2C_CharTimeInfo::Technology].left(), 600);
    EXPECT_FALSE(G::isloadFormationInfo);
    EXPECT_TRUE(G::formations.empty());
    // Technologies 2 and 5 appear. Technology 2 is already known, so the list grows from 4 to 5
    // and its level stays 5.
    arrives("send(S_2_C_TECHNOLOGY_APPEAR, u16(2), u16(2), u16(5), chars(16))");
    EXPECT_EQ(G::techIdList.size(), 5u);
    EXPECT_EQ(G::techMap.at(2).techLevel, 5);
}

TEST(Medals, AtMost200PlainMedalsAreReadBeforeTheSeniorOnes) {
    // The message claims 250 plain medals (0xfa), but 200 records of 7 bytes follow. A 201st read
    // would swallow the 7 bytes of the senior list, whose only medal has the id 0x65 = 101.
    Rorize::Buffer in(std::string("\x04\0\0\0\xfa\0\0\0", 8) + std::string(200 * 7, '\x01') +
                      std::string("\x01\0\x65\0\x04\0\x02", 7));
    Protocol::Packet_S2C_MedalInfo medals;
    medals << in;
    EXPECT_EQ(medals.plain.size(), 200u);
    ASSERT_EQ(medals.senior.size(), 1u);
    EXPECT_EQ(medals.senior[0].id, 101);
}

TEST_F(Formations, AWornMedalSwapsPlacesWithTheOneInItsNewSlot) {
    arrives(
        "send(S_2_C_MEDAL_INFO, u32(4), u32(3), u16(1), u8(1), u32(0), u16(2), u8(3), u32(0), u16(3), u8(255), u32(7),"
        "u16(1), u16(101), u16(4), u8(0))");
    EXPECT_EQ(worn(), (std::vector<uint32_t>{1, 0, 2, 0, 0, 0, 0}));
    EXPECT_EQ(G::medalList.front().id, 101);
    EXPECT_EQ(G::medalList.back().id, 3);
    // Medal 1 moves from slot 1 to 3, so medal 2 goes to slot 1. Medal 101 was not worn, so medal
    // 1 is taken off when 101 takes slot 3. Slot 0 takes a medal off, and slot 8 is beyond the
    // last one and changes nothing.
    const struct {
        uint32_t medal, slot;
        std::vector<uint32_t> worn;
    } cases[] = {{1, 3, {2, 0, 1, 0, 0, 0, 0}},
                 {101, 3, {2, 0, 101, 0, 0, 0, 0}},
                 {2, 0, {0, 0, 101, 0, 0, 0, 0}},
                 {101, 8, {0, 0, 101, 0, 0, 0, 0}},
                 {2, 7, {0, 0, 101, 0, 0, 0, 2}}};
    for (const auto& [medal, slot, now] : cases) {
        arrives("send(S_2_C_MEDAL_HANDLE, u32(" + std::to_string(medal) + "), u32(" + std::to_string(slot) + "))");
        EXPECT_EQ(worn(), now) << medal << " " << slot;
    }
    EXPECT_EQ(G::medalMap.at(1)->slot, 0);
    EXPECT_EQ(G::medalMap.at(2)->slot, 7);

    // Medals 1 and 3 are used up for medal 102, so 4 medals become 3.
    arrives("send(S_2_C_MEDAL_COMBINE, u16(1), u16(3), u16(102))");
    EXPECT_EQ(G::medalList.size(), 3u);
    EXPECT_FALSE(G::medalMap.contains(1));
    EXPECT_EQ(G::medalMap.at(102)->level, 1);
}

}  // namespace
