/*
 * Sends team battle messages and checks how the client stores them, besides the layout of the
 * records. The lists arrive in parts: each message appends one part to a global list, and a mark
 * of -1 completes it. The lists are global and outlive a test, so the tests clear them before the
 * first message.
 */
#include "state/team_battle.h"

#include "support/PlayerTest.h"

namespace {

using namespace Protocol;
namespace G = GlobelValue;

struct TeamBattleMessages : ServerTest {};

TEST_F(TeamBattleMessages, TheRecordsOfTeamsAndPlayersHaveTheSizesThatTheServerExpects) {
    EXPECT_EQ(wireSize<CorpsInfo>, 160u);
    EXPECT_EQ(wireSize<CorpsMatchInfo>, 208u);
    EXPECT_EQ(wireSize<CorpsPlayerInfo>, 148u);
    EXPECT_EQ(wireSize<CorpsBattlePlayerInfo>, 100u);
    EXPECT_EQ(wireSize<Packet_S2C_CrossServerCorpsBattleTitle>, 204u);
    EXPECT_EQ(wireSize<Packet_C2S_CrossServerCorpsPlayerKick>, 44u);

    Rorize::Buffer out;
    Packet_C2S_CrossServerCorpsPlayerPos{513, 7, 12, "s3"} >> out;
    // Numbers have their low byte first: 513 is 0x0201, so its eight bytes begin with 1 and 2. The
    // text follows its two-byte length, and 28 zeros fill it up to 30 bytes.
    EXPECT_EQ(out.data, std::string("\xB1\5\0\0\1\2\0\0\0\0\0\0\7\0\0\0\x0C\0\0\0\2\0s3", 24) + std::string(28, '\0'));
}

TEST_F(TeamBattleMessages, AFinishedListOfMembersIgnoresFurtherParts) {
    G::s_crossServerAllCorpsPlayerInfo.clear();
    // The index serves as the account's id and the listed number as the mark. The third part ends
    // the list with -1, so the part with id 4 is dropped.
    arrives(R"(for id, mark in ipairs { 5, 5, -1, 3 } do
        send(S_2_C_CROSS_SERVER_ALL_CORPS_PLAYER_INFO, i32(mark), u32(1), i64(id), u32(7), u32(90), text(36, "Zhao"),
            text(48, "Red Cliffs"), text(30, "s1"),
            u32(5000), i32(-1), u32(2))
    end)");
    ASSERT_EQ(G::s_crossServerAllCorpsPlayerInfo.size(), 3u);
    const CorpsPlayerInfo& last = G::s_crossServerAllCorpsPlayerInfo.back().players.at(0);
    EXPECT_EQ(std::tuple(last.accId, last.teamId, last.level, last.efficiency, last.pos, last.office),
              std::tuple(3, 7, 90, 5000, -1, 2));
    EXPECT_EQ(last.serverId.str(), "s1");
}

TEST_F(TeamBattleMessages, TheFirstTeamsPlayersStayListedWhenTheSecondTeamsListArrives) {
    G::s_crossServerCorpsBattlePlayerInfo.clear();
    arrives(
        R"(send(S_2_C_CROSS_SERVER_CORPS_BATTLE_PlAYER_INFO, u32(1), i32(0), u32(1), i64(4), text(36, "Zhao"), text(48, "s1"), u32(17))
               send(S_2_C_CROSS_SERVER_CORPS_BATTLE_PlAYER_INFO, u32(2), i32(-1), i32(-1)))");
    const auto& parts = G::s_crossServerCorpsBattlePlayerInfo;
    ASSERT_EQ(parts.size(), 2u);
    EXPECT_EQ(parts[0].records.at(0).slot, 17);
    // Both other numbers of the second message are -1 and no record follows, yet it adds an empty
    // part and completes the list.
    EXPECT_EQ(parts[1].teamKey, 2);
    EXPECT_TRUE(parts[1].records.empty());
    EXPECT_TRUE(isComplete(parts));
}

}  // namespace
