// Tests the records of the player's character and his generals, cool-downs and elite campaigns. The bytes are written
// by hand, so the tests also check the layout of the structs.
#include <gtest/gtest.h>

#include "engine/Clock.h"
#include "net/CCCmdManager.h"
#include "net/messages/campaign.h"
#include "net/messages/character.h"
#include "net/messages/generals.h"
#include "state/elite_campaign.h"
#include "state/GlobelValue.h"
#include "state/income_finder.h"

namespace {

// Copies the value as it lies in memory, so offsets needn't be aligned. The string doesn't grow:
// the offset plus the size of the value must stay within it.
template <class T>
void put(std::string& bytes, size_t offset, T value) {
    std::memcpy(bytes.data() + offset, &value, sizeof value);
}

TEST(Records, TheFieldsOfACharacterAreReadFromTheirPositionsInTheMessage) {
    // 371 bytes up to and including the count of the campaigns, and 4 more for two campaigns of 2
    // bytes each.
    std::string bytes(371 + 4, '\0');
    put<uint64_t>(bytes, 0, 77);
    put<uint8_t>(bytes, 8, 3);
    put<uint32_t>(bytes, 29, 1234);
    put<uint32_t>(bytes, 46, 99);
    put<uint32_t>(bytes, 74, 5);
    put<uint8_t>(bytes, 83, 10);
    put<uint8_t>(bytes, 106, 6);
    // The guides start at 122 and take 2 bytes each, so number 99 is at 320. The low byte comes
    // first: 7 is the value and 2 the guide.
    put<uint16_t>(bytes, 122 + 2 * 99, 0x0207);
    put<uint32_t>(bytes, 328 + 4 * 4, 42);
    put<uint32_t>(bytes, 348, 8);
    put<uint32_t>(bytes, 361, 9);
    put<uint16_t>(bytes, 369, 2);
    // The second campaign. The count at 369 takes 2 bytes, so the first one is at 371 and stays 0.
    put<uint16_t>(bytes, 373, 31);
    Rorize::Buffer in(bytes);
    Protocol::Packet_S2C_CharInfo info;
    info << in;
    EXPECT_EQ(info.characterId, 77u);
    EXPECT_EQ(info.country, 3);
    EXPECT_EQ(info.legionId, 1234u);
    EXPECT_EQ(info.gold, 99u);
    EXPECT_EQ(info.ordersBought, 5u);
    EXPECT_EQ(info.vipLevel, 10);
    EXPECT_EQ(info.tavernCount, 6);
    EXPECT_EQ(info.guides[99].value, 7);
    EXPECT_EQ(info.guides[99].guideId, 2);
    EXPECT_EQ(info.wornItems[4], 42u);
    EXPECT_EQ(info.feats, 8u);
    EXPECT_EQ(info.investment, 9u);
    ASSERT_EQ(info.campaigns.size(), 2u);
    EXPECT_EQ(info.campaigns[1], 31);
    // No byte may be left, so the fields together take exactly these 375 bytes.
    EXPECT_FALSE(in.isReadAble());
}

TEST(Records, AGeneralsTrainingTimeCountsFromTheArrivalOfHisRecord) {
    // The clock must be set before the record is read, because the countdown starts at that
    // moment: 60 seconds less the 20 that pass leave 40.
    Clock::set(5000);
    std::string bytes(161, '\0');
    put<uint32_t>(bytes, 40, 60);
    Rorize::Buffer in(bytes);
    Protocol::SGeneralInfo general;
    general << in;
    Clock::advance(20);
    EXPECT_EQ(general.trainTimeLeft.left(), 40);
    EXPECT_EQ(general.seaTrainTimeLeft.left(), 0);
    // The clock is shared by all tests, so it is set back.
    Clock::set(0);
}

TEST(Records, ANegativeCoolDownCountsAsEnded) {
    Clock::set(1000);
    MarkedCoolDown coolDown;
    // The mark is a bit in the same number as the seconds. `left` must not count it: 30 less 10
    // gives 20.
    coolDown.start(30 | MarkedCoolDown::AllowedMark);
    Clock::advance(10);
    EXPECT_TRUE(coolDown.allowed());
    EXPECT_EQ(coolDown.left(), 20);
    Clock::advance(30);
    EXPECT_EQ(coolDown.left(), 0);
    coolDown.start(uint32_t(-5));  // this countdown had already ended when the server sent it
    EXPECT_EQ(coolDown.left(), 0);
    coolDown.start(INT32_MAX);  // the longest possible countdown
    // The clock stands at 1040 here, so the end of this countdown is too large for a signed 32-bit
    // number. The sum must be worked out in a wider type.
    EXPECT_EQ(coolDown.left(), INT32_MAX);
    // The cool-down without a mark must keep to the same limits.
    CoolDown plain;
    plain.start(INT32_MAX);
    EXPECT_EQ(plain.left(), INT32_MAX);
    plain.start(-5);
    EXPECT_EQ(plain.left(), 0);
    Clock::set(0);
}

TEST(Records, TheSecondEliteMapKeepsItsNumberOfAttacksWhenAnotherMapLoads) {
    using GlobelValue::Findable;
    // These states are global and may still be set by an earlier test.
    GlobelValue::s_findInfoState[Findable::EliteMaps] = GlobelValue::s_findInfoState[Findable::SecondEliteMap] = 0;
    // Map 2 arrives first with 20 attacks, then map 6 with 60. Map 2 has a record of its own,
    // which the message for map 6 must not overwrite.
    for (const uint32_t map : {2u, 6u}) {
        Rorize::Buffer message(std::string(20, '\0'));
        // The number of the message comes first, then the map and the attacks left. The other
        // bytes stay 0.
        put<uint32_t>(message.data, 0, S_2_C_ELITE_INSTANCE_INFO);
        put<uint32_t>(message.data, 4, map);
        put<uint32_t>(message.data, 8, 10 * map);
        CCCmdManager::processCmd(message);
    }
    EXPECT_EQ(GlobelValue::s_eliteInstaceInfo_id2.attackLeft, 20);
    EXPECT_EQ(GlobelValue::s_eliteInstanceInfo.attackLeft, 60);
    EXPECT_EQ(GlobelValue::s_findInfoState[Findable::SecondEliteMap], 1);
    // Loading map 6 doesn't set this state, although its attacks are stored.
    EXPECT_EQ(GlobelValue::s_findInfoState[Findable::EliteMaps], 0);
    EXPECT_TRUE(GlobelValue::s2c_msg[S_2_C_ELITE_INSTANCE_INFO]);
}

}  // namespace
