// Tests messages of the arena. Their bytes are written by hand, so the tests also check the layout of the message
// structs.

#include "state/arena.h"

#include <gtest/gtest.h>

#include "engine/Clock.h"
#include "net/CCCmdManager.h"
#include "net/Until.h"
#include "state/CCDataUitls.h"
#include "state/chat.h"
#include "state/GlobelValue.h"

namespace {

// Copies the memory of the value as it is, so the type of the argument fixes the width of the
// field: 1234u gives four bytes, uint16_t(3) gives two.
template <class T>
std::string bytes(T value) {
    return {reinterpret_cast<const char*>(&value), sizeof value};
}
// Writes a two-byte length and then a fixed area padded with zero bytes, so text("Zhao", 36) takes
// 38 bytes. The length must be taken before resize, which would otherwise make it 36.
std::string text(std::string words, size_t area) {
    const std::string length = bytes(uint16_t(words.size()));
    words.resize(area);
    return length + words;
}
void arrive(uint32_t id, const std::string& fields) {
    // Cleared first, so that the check below can't pass because of an earlier message with the
    // same id.
    GlobelValue::s2c_msg[id] = false;
    Rorize::Buffer message(bytes(id) + fields);
    CCCmdManager::processCmd(message);
    EXPECT_TRUE(GlobelValue::s2c_msg[id]) << id;
}

// One opponent takes 103 bytes. Only the rank varies; the test reads 7 back as headId and -5 as
// statB.
std::string rankedPlayer(uint32_t rank) {
    return text("s1", 48) + text("Zhao", 36) + bytes(1234u) + bytes(rank) + bytes(uint16_t(3)) + bytes(int16_t(7)) +
           '\2' + bytes(int16_t(-5));
}
// The four single bytes in the literal contain no zero, because a zero would end the literal early
// and shift the fields after it.
std::string battle(int32_t rankChange) {
    return bytes(1000u) + bytes(int16_t(9)) + bytes(rankChange) + "\1\1\3\1" + bytes(uint64_t(11)) +
           bytes(uint64_t(12)) + text("s2", 48) + text("Qian", 36);
}

TEST(Arena, EnteringTheArenaListsOpponentsAndBattles) {
    const std::string head =
        bytes(int16_t(1)) + bytes(int16_t(2)) + bytes(34u) + bytes(5600u) + bytes(700) + bytes(8) + bytes(90);
    // The message has four opponents, but the arena has room for only three.
    arrive(S_2_C_ENTER_ATHLETICS, head + bytes(int16_t(4)) + rankedPlayer(1) + rankedPlayer(2) + rankedPlayer(3) +
                                      rankedPlayer(4) + bytes(int16_t(2)) + battle(-3) + battle(4));
    // A reference, so the checks after the second message see the new state too.
    const auto& info = GlobelValue::s_loadAthleticsInfo;
    EXPECT_EQ(info.usedTimes, 2);
    EXPECT_EQ(info.coolDownEnd, 5600u);
    EXPECT_EQ(info.powerBonus, 90);
    ASSERT_EQ(info.players.size(), 3u);
    EXPECT_EQ(info.players[2].rank, 3u);
    EXPECT_EQ(info.players[2].player.name, "Zhao");
    EXPECT_EQ(info.players[2].headId, 7);
    EXPECT_EQ(info.players[2].statB, -5);
    // The battles come after the fourth opponent. His bytes must be read even though he isn't
    // kept, or the number of battles would be taken from the middle of his record.
    ASSERT_EQ(info.battles.size(), 2u);
    EXPECT_EQ(info.battles[0].rankChange, -3);
    EXPECT_EQ(info.battles[1].battleReportId, 12u);
    EXPECT_EQ(info.battles[1].opponent.serverId, "s2");

    // A negative number of opponents counts as none, and the number of battles follows it at once.
    // Both lists must be emptied, not kept from the first message.
    arrive(S_2_C_ENTER_ATHLETICS, head + bytes(int16_t(-1)) + bytes(int16_t(0)));
    EXPECT_TRUE(info.players.empty() && info.battles.empty());
}

TEST(Arena, TheArenaOfThePlayersServerTakesPrecedenceWhileItIsOpen) {
    // Kind 1 is the arena of the player's server, and flag 0 means open. A kind1 of 0 stands for
    // no first message. The arena across servers is chosen if the local one isn't open and the
    // second message has kind 0 and flag 0, as in the first and third rows.
    const struct {
        int kind1, flag1, kind2, flag2;
        bool local;
    } cases[] = {{0, 0, 0, 0, false}, {1, 0, 0, 0, true}, {1, 1, 0, 0, false}, {1, 1, 2, 0, true}, {1, 1, 0, 1, true}};
    for (const auto& [kind1, flag1, kind2, flag2, local] : cases) {
        // Only the first entry needs a reset, since the second message overwrites the other entry
        // in each round.
        GlobelValue::s_athleticsStatus[0] = {};
        // The braces build the string from single characters, so zero bytes are kept.
        if (kind1) arrive(S_2_C_ATHLETICS_STATUS, std::string{char(kind1), char(flag1)} + text("", 60));
        arrive(S_2_C_ATHLETICS_STATUS, std::string{char(kind2), char(flag2)} + text("far", 60));
        EXPECT_EQ(CCDataUitls::isLocalArena(), local) << kind1 << flag1 << kind2 << flag2;
        EXPECT_EQ(GlobelValue::s_athleticsStatus[1].address, "far");
    }
}

TEST(Arena, AfterAReconnectionTheArenaAcrossServersStartsAsClosed) {
    for (auto& arena : GlobelValue::s_athleticsStatus) arena = {};
    arrive(S_2_C_ATHLETICS_STATUS, "\1\1" + text("", 60));
    EXPECT_FALSE(CCDataUitls::isLocalArena());
    // The same message arrives before and after this call, so only the login can change the
    // answer.
    Until::reached(EachLogin);
    arrive(S_2_C_ATHLETICS_STATUS, "\1\1" + text("", 60));
    EXPECT_TRUE(CCDataUitls::isLocalArena());
}

TEST(Arena, TheCountdownToTheRewardsEndsAtHalfPastNineInTheEvening) {
    const int32_t reward = CCDataUitls::getTimeStampByDay(126, 2, 5, 21, 30, 0);
    Clock::set(1000);
    // The last time, 22:40, is already past 21:30, yet the result stays on the same day and
    // doesn't move to the next.
    for (const int hour : {0, 10, 22}) {
        const int32_t now = CCDataUitls::getTimeStampByDay(126, 2, 5, hour, 40, 0);
        arrive(S_2_C_ATHLETICS_GET_SERVER_TIME, bytes(now));
        EXPECT_EQ(GlobelValue::s_rewardEndTimestamp, reward) << hour;
        EXPECT_EQ(GlobelValue::s_athleticsFixServerTimeDelta, now - 1000);
    }
    // The clock is shared, so it is put back for the tests that follow.
    Clock::set(0);
}

TEST(Arena, ABattleOfTwoOtherPlayersIsAnnouncedInTheChat) {
    GlobelValue::chatMsgs.clear();
    arrive(S_2_C_ATHLETICS_BATTLE_RESULT, bytes(uint64_t(1)) + bytes(uint64_t(2)) + bytes(3u) + bytes(1000u) +
                                              text("Ann", 36) + text("s1", 48) + text("Bob", 36) + text("s2", 48));
    ASSERT_EQ(GlobelValue::chatMsgs.size(), 1u);
    // The ids appear in the reverse of their order in the message, but the names keep theirs.
    EXPECT_EQ(GlobelValue::chatMsgs.back().content.text, "/0000000000002,/0000000000001,Ann,Bob,3");
}

TEST(Arena, RequestsToTheArenaAcrossServersHaveTheirOwnMessageIds) {
    Rorize::Buffer local, across;
    const Protocol::Packet_C2S_LoadAthleticsRank request{7};
    request >> local;
    // Built from the local request, so both carry the same field and differ only in the id in
    // front.
    Protocol::Packet_C2S_LoadCrossServerAthleticsRank{request} >> across;
    EXPECT_EQ(local.data, bytes(1370u) + bytes(uint16_t(7)));
    EXPECT_EQ(across.data, bytes(1400u) + bytes(uint16_t(7)));
}

}  // namespace
