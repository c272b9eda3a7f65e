// Tests messages about campaigns and the area map.

#include "state/campaign.h"

#include "config/XML_NAME.h"
#include "net/messages/character.h"
#include "net/messages/events.h"
#include "state/area.h"
#include "state/event_states.h"
#include "state/GlobelValue.h"
#include "support/PlayerTest.h"
#include "support/tables.h"

namespace {

namespace G = GlobelValue;

struct CampaignMessages : ServerTest {};

TEST_F(CampaignMessages, ARequestForACampaignBattleHasTheBytesThatTheServerExpects) {
    // Works for any message that can be written to a buffer with >>.
    const auto bytesOf = [](const auto& message) {
        Rorize::Buffer out;
        message >> out;
        return out.data;
    };
    using namespace std::string_literals;
    // The suffix s keeps the zero bytes. Numbers are little-endian: 3401 is 0x0d49 and is written
    // as 49 0d 00 00. The first field and the last two take one byte each, so the message has 15
    // bytes.
    EXPECT_EQ(bytesOf(Protocol::Packet_C2S_RequestBattle_PVE{0, 12, 3401, 1, 0}),
              "\xf5\0\0\0\0\x0c\0\0\0\x49\x0d\0\0\1\0"s);
    EXPECT_EQ(bytesOf(Protocol::Packet_C2S_LookUpInstanceNpcInfo{12, 3401}), "\x2c\1\0\0\x0c\0\0\0\x49\x0d\0\0"s);
    EXPECT_EQ(bytesOf(Protocol::Packet_C2S_LookUpInstanceNpcReset{12, 3401}), "\x30\1\0\0\x0c\0\0\0\x49\x0d\0\0"s);
    EXPECT_EQ(bytesOf(Protocol::Packet_C2S_RequestBattleHard_PVE{12, 3401, 1}), "\x31\1\0\0\x0c\0\0\0\x49\x0d\0\0\1"s);
    EXPECT_EQ(bytesOf(Protocol::Packet_C2S_EliteInstanceAttack{7, 1}), "\xe8\3\0\0\7\0\0\0\1"s);
}

TEST_F(CampaignMessages, ACampaignCountsAsPassedAfterItsLastStage) {
    // The table gives campaign 3 the type 2, which is why its id goes to seaCampaignId below and
    // campaignId stays 1.
    setTable(XML_NAME::CampaignCfg, R"(<Campaigns><Campaign ident="3" type="2"/></Campaigns>)");
    G::charInfo.campaignId = 1;
    // The fields are the campaign, the number of passed stages and then the stages themselves.
    arrives("send(S_2_C_INSTANCE_INFO, u32(3), u8(1), u32(1))");
    EXPECT_EQ(G::charInfo.campaignId, 1u);
    EXPECT_EQ(G::charInfo.seaCampaignId, 3u);
    EXPECT_FALSE(G::isPassCampagin[3]);
    // the player is in another campaign, so this stage isn't added
    arrives("send(S_2_C_ADD_PASS_NPCID, u32(4), u32(2))");
    EXPECT_EQ(G::instanceinfo.passed.size(), 1u);
    // A repeated stage must neither be listed twice nor count as the end of the campaign.
    arrives("send(S_2_C_ADD_PASS_NPCID, u32(3), u32(1))");  // this stage was already passed
    EXPECT_FALSE(G::isPassCampagin[3]);
    arrives("send(S_2_C_ADD_PASS_NPCID, u32(3), u32(2))");
    EXPECT_EQ(G::instanceinfo.passed, (std::vector<uint32_t>{1, 2}));
    EXPECT_TRUE(G::isPassCampagin[3]);
    arrives("send(S_2_C_INSTANCE_INFO, u32(999), u8(0))");  // the tables don't have this campaign
    EXPECT_EQ(G::charInfo.campaignId, 999u);
    EXPECT_FALSE(G::isPassCampagin[999]);
}

TEST_F(CampaignMessages, TheGameStoresAtMost64PassedStagesOfAnEventCampaign) {
    // Loads campaign 1 first, so that the later stages of campaign 70 belong only to the event
    // campaign. That one starts with 63 stages, one below the limit.
    arrives(
        "send(S_2_C_INSTANCE_INFO, u32(1), u8(0)) "
        "send(S_2_C_ACTIVITY_INSTANCE_INFO, u32(70), u8(63), string.rep(u32(5), 63))");
    // Stage 8 takes the 64th place, and stage 9 is dropped without pushing out an earlier one.
    arrives("send(S_2_C_ADD_PASS_NPCID, u32(70), u32(8)) send(S_2_C_ADD_PASS_NPCID, u32(70), u32(9))");
    ASSERT_EQ(G::activity_cam_info.passed.size(), 64u);
    EXPECT_EQ(G::activity_cam_info.passed.back(), 8u);
}

TEST_F(CampaignMessages, ALoadedPageOfTheAreaMapGainsNewCitiesAndLosesRemovedOnes) {
    G::currWorldId = 1, G::areaPage = 4;
    // Returns script text, not bytes. The backslash is doubled so that the script, and not C++,
    // turns it into a zero byte.
    const auto city = [](int slot, const char* owner) {
        return "u8(" + std::to_string(slot) + "), text(36, '" + owner + "'), text(9), string.rep('\\0', 20)";
    };
    // Joins the owners in the order of the list, so each comparison also checks the positions.
    const auto shown = [] {
        std::string owners;
        for (const auto& one : G::areaPartInfo.cities) owners += one.owner.str() + " ";
        return owners;
    };
    // ignored, because the game hasn't loaded this page
    arrives("send(S_2_C_AREA_ZONE_ADD, u8(1), u32(4), " + city(1, "Wu") + ")");
    EXPECT_EQ(shown(), "");
    arrives("send(S_2_C_AREA_PARTINFO, u8(1), u32(4), u8(2), " + city(1, "Wu") + ", " + city(2, "Li") + ")");
    // Additions have to set the flag of the whole page again, as the check below expects.
    G::s2c_msg[S_2_C_AREA_PARTINFO] = false;
    // Slot 2 is already taken, so Qian replaces Li in place; slot 3 is new and goes to the end.
    arrives("send(S_2_C_AREA_ZONE_ADD, u8(1), u32(4), " + city(2, "Qian") +
            ") send(S_2_C_AREA_ZONE_ADD, u8(1), u32(4), " + city(3, "Sun") + ")");
    EXPECT_EQ(shown(), "Wu Qian Sun ");
    EXPECT_TRUE(G::s2c_msg[S_2_C_AREA_PARTINFO]);
    G::areaIndex = 0;  // the player has touched Wu's city
    // Cities are removed by slot, not by position. No city has slot 9, so the second message
    // changes nothing.
    arrives(
        "send(S_2_C_AREA_PLAYER_DEL, u8(1), u32(4), u8(1)) "
        "send(S_2_C_AREA_PLAYER_DEL, u8(1), u32(4), u8(9))");
    EXPECT_EQ(shown(), "Qian Sun ");
    arrives("send(S_2_C_AREA_ZONE_ADD, u8(1), u32(4), " + city(5, "Mi") + ")");
    // Without a reset, the index 0 would now point to Qian. The cast turns a negative index into a
    // huge number, so -1 passes too.
    EXPECT_GE(size_t(G::areaIndex), G::areaPartInfo.cities.size());  // he hasn't touched Mi's city
    // The player now looks at another page. The removal then changes the stored page 4, which goes
    // from three cities to two, but not the separate copy in areaPartInfo.
    G::areaPage = 5;
    arrives("send(S_2_C_AREA_PLAYER_DEL, u8(1), u32(4), u8(2))");
    EXPECT_EQ(shown(), "Qian Sun Mi ");
    EXPECT_EQ(G::areaPartInfos[1][4].cities.size(), 2u);
}

}  // namespace
