/*
 * Runs the friend, gift, invitation, reward and forum calls of CCGameHttp against scripted web
 * pages, then checks the requests sent and the global state left behind. A call returns whether it
 * started and writes its outcome to a static member later, so the stage has to run before a test
 * reads it. The text outcomes are empty while the request runs and then hold "true", "false", a
 * name or an error message; the forum calls use plain flags. answer() swaps a page for Lua code,
 * which takes a test from a good reply to a refusal or to silence.
 */
#include "net/messages/character.h"
#include "state/generals.h"
#include "state/GlobelValue.h"
#include "state/web.h"
#include "support/BadWeb.h"
#include "web/Web.h"

namespace {

using Http = CCGameHttp;
using User = GameUserData;

struct Friends : Web {
    Friends() {
        User::s_loginname = "newcomer";
        User::s_serverInfo = {{"1"}};
        GlobelValue::accinfo.roleName = "Zhao Feng";
        GlobelValue::selfRankPowerInfo.power = 4321;
        User::s_pelto_userid = "70000000002";
        User::s_firendsJson =
            R"({"friends_info":[{"user_id":70000000001,"nickname":"Mei","profile_image_url":"http:\\/\\/a"},
                {"user_id":"9223372036854775807"}],"app_friends_info":7})";
    }
    // The outcome is taken by reference, because it changes while the stage runs; a copy would
    // still be empty at the return. The check for "" shows that starting a request clears the
    // outcome of the one before.
    std::string end(bool isStarted, const std::string& end) {
        EXPECT_TRUE(isStarted);
        EXPECT_EQ(end, "");
        stage.run(0.1f);
        return end;
    }
};

TEST_F(Friends, ThePlayersFightForceIsSentBeforeTheRankingLoads) {
    EXPECT_EQ(end(http.getPeltoRank(), Http::getPeltoRankEnd), "true");
    stage.lastSent<Protocol::Packet_C2S_LoadRankPowerSelfInfo>();
    EXPECT_EQ(brief(stage.asked[0]),
              "POST /player_info\nserverid=1&nickname=Zhao Feng&level=0&exp=0&fighting_power=4321&fame=1");
    EXPECT_EQ(lastAsked(), "POST /ranking");
    ASSERT_EQ(User::s_rank_data.size(), 2u);
    EXPECT_EQ(User::s_rank_data[1]["rank"], "2");
    EXPECT_EQ(User::s_rank_data[1]["name"], "Jun");
    EXPECT_EQ(User::s_gift_data[0]["gift_title"], "A basket of peaches");
    ASSERT_EQ(User::s_pelto_friends.size(), 2u);
    EXPECT_EQ(User::s_pelto_friends["70000000001"]["profile_image_url"], "http://a");
    EXPECT_TRUE(User::s_pelto_friends.contains("9223372036854775807"));
    EXPECT_TRUE(User::s_pelto_app_friends.empty());

    // A refusal of the first request, /player_info, fails the whole load. The ranking and friends
    // from the successful load above must go too, so that no old rows remain.
    answer("page('/player_info', function() return { result = 1001 } end)");
    EXPECT_EQ(end(http.getPeltoRank(), Http::getPeltoRankEnd), "false");
    EXPECT_TRUE(User::s_rank_data.empty());
    EXPECT_TRUE(User::s_pelto_friends.empty());
}

TEST_F(Friends, AnAcceptedGiftIsRemovedFromTheListOfGifts) {
    end(http.getPeltoRank(), Http::getPeltoRankEnd);
    EXPECT_EQ(end(http.messageBlock(true), Http::getMsgBlockEnd), "true");
    EXPECT_EQ(lastAsked(), "POST /message_block\nmessage_blocked=true");
    EXPECT_EQ(User::s_rank_data[1]["message_blocked"], "1");
    // The reply decides between the two states: blocked is stored as "1" and not blocked as "2".
    answer("page('/message_block', function() return { message_blocked = false } end)");
    EXPECT_EQ(end(http.messageBlock(false), Http::getMsgBlockEnd), "true");
    EXPECT_EQ(User::s_rank_data[1]["message_blocked"], "2");

    // The copy has the same user id as row 0. After the gift, row 0 reads "4" and the copy "3", so
    // the update must not treat both rows alike.
    User::s_rank_data.push_back(User::s_rank_data[0]);
    EXPECT_EQ(end(http.sendGift("70000000001"), Http::sendGiftEnd), "true");
    EXPECT_EQ(lastAsked(), "POST /send_gift\nuser_id=70000000001&serverid=1");
    EXPECT_EQ(User::s_rank_data[0]["message_blocked"], "4");
    EXPECT_EQ(User::s_rank_data[2]["message_blocked"], "3");

    // With the same gift listed twice, one acceptance must remove both entries. The outcome is
    // then the gift's name instead of "true".
    User::s_gift_data.push_back(User::s_gift_data[0]);
    EXPECT_EQ(end(http.reciveGift("5"), Http::getGiftRevEnd), "Peaches");
    EXPECT_EQ(lastAsked(), "POST /receive_gift\ngift_sid=5&serverid=1");
    EXPECT_TRUE(User::s_gift_data.empty());
    EXPECT_EQ(end(http.reciveGift("5"), Http::getGiftRevEnd), "false");
}

TEST_F(Friends, AnInvitedFriendIsMarkedAsInvited) {
    end(http.getPeltoRank(), Http::getPeltoRankEnd);
    EXPECT_EQ(end(http.invitedFriend("70000000001"), Http::invitedEnd), "Silver");
    EXPECT_EQ(lastAsked(), "POST /invite_friend\nuser_id=70000000001&serverid=1");
    EXPECT_EQ(User::s_invited_count_today, 1);
    EXPECT_EQ(User::s_pelto_friends["70000000001"]["hasinvited"], "true");
    // Erasing the mark shows that invitedFriendCheck sets it again from the service's list and
    // doesn't rely on what invitedFriend left behind.
    User::s_pelto_friends["70000000001"].erase("hasinvited");
    EXPECT_EQ(end(http.invitedFriendCheck(""), Http::invitedCheckEnd), "true");
    EXPECT_EQ(User::s_pelto_friends["70000000001"]["hasinvited"], "true");
    EXPECT_EQ(User::s_pelto_friends["9223372036854775807"]["hasinvited"], "false");
    // A refused invitation ends with the service's own error text and leaves today's count at 1.
    answer("page('/invite_friend', function() return { result = 5, error = 'Enough for today' } end)");
    EXPECT_EQ(end(http.invitedFriend("70000000001"), Http::invitedEnd), "Enough for today");
    EXPECT_EQ(User::s_invited_count_today, 1);
    answer("page('/invite_list', function() return '', {}, -1 end)");
    EXPECT_EQ(end(http.invitedFriendCheck(""), Http::invitedCheckEnd), "false");
}

TEST_F(Friends, TheSocialPlatformGetsThePlayersFightForceAfterTwoMinutes) {
    http.hanguoRankInfo();
    // The second call must not lead to a second report: one request is expected in total.
    http.hanguoRankInfo();
    stage.run(119);
    EXPECT_TRUE(stage.asked.empty());
    // The power changes after 119 seconds, and the report sent within the next two contains 5000.
    // So the value is read when the report is sent, not when it is requested.
    GlobelValue::selfRankPowerInfo.power = 5000;
    stage.run(2);
    ASSERT_EQ(stage.asked.size(), 1u);
    EXPECT_EQ(lastAsked(),
              "POST /player_info as bmV3Y29tZXI6\n"
              "serverid=1&nickname=Zhao Feng&level=0&exp=0&fighting_power=5000&fame=1");
    // This static member would otherwise last into the next test.
    Http::s_profileReports = nullptr;
}

TEST_F(Friends, TheGameKnowsWhyTheRewardForLinkingAMicroblogWasRefused) {
    GlobelValue::shareNodeMap[5] = 7;
    EXPECT_EQ(end(http.shareNode(3), Http::s_isShardEnd), "true");
    EXPECT_EQ(GlobelValue::shareNodeMap[3], 2);
    EXPECT_EQ(GlobelValue::shareNodeMap[5], 7);
    // Node 0 affects more than one entry: entry 5 drops from 7 to 0, while entry 3 keeps its 2.
    // The request for node 3 above left entry 5 alone.
    EXPECT_EQ(end(http.shareNode(0), Http::s_isShardEnd), "true");
    EXPECT_EQ(GlobelValue::shareNodeMap[3], 2);
    EXPECT_EQ(GlobelValue::shareNodeMap[5], 0);
    answer("page('/restnew/shareawardssystem', function() return { status = 2 } end)");
    EXPECT_EQ(end(http.shareNode(4), Http::s_isShardEnd), "false");

    EXPECT_EQ(end(http.bindWeiboReward("sina"), Http::bindRewardRes), "true");
    answer("page('/restnew/shareawards/', function() return { status = 1, info = 'Taken before' } end)");
    EXPECT_EQ(end(http.bindWeiboReward("sina"), Http::bindRewardRes), "Taken before");
    // An empty info text must become "false", because an empty outcome means that the request is
    // still running.
    answer("page('/restnew/shareawards/', function() return { status = 1, info = '' } end)");
    EXPECT_EQ(end(http.bindWeiboReward("sina"), Http::bindRewardRes), "false");
}

TEST_F(Friends, TheStatusOfARewardRequestStaysUnchangedIfNoReplyArrives) {
    GlobelValue::accinfo.roleName = "ZhaoFeng";
    // The -1 can't be mistaken for a result, so the 0 below must come from the reply.
    Http::s_rewardStatus = -1;
    EXPECT_EQ(end(http.getRewardStatus(), Http::s_requestRewardStatusEnd), "true");
    EXPECT_EQ(Http::s_rewardStatus, 0);
    EXPECT_EQ(stage.asked.back().headers.size(), 1u);
    answer("page('/restnew/payAwardsByJp', function() return '', {}, -1 end)");
    // The outcome "true" only says that the request has ended. Whether a status arrived shows in
    // this member, which keeps its 5 without a reply.
    Http::s_getRewardRequestStatus = 5;
    EXPECT_EQ(end(http.getReward(), Http::s_getRewardEnd), "true");
    EXPECT_EQ(Http::s_getRewardRequestStatus, 5);
}

TEST_F(Friends, ABattleCanBePublishedAndReadInTheForum) {
    const std::map<std::string, std::string> report = {
        {"subject", "I won & how"},
        {"name", "Zhao"},
        {"swordscore", "12"},
        {"npcid", "77"},
        {"playformation", R"({"serverName":"Red-Cliffs","headImgId":4,"generalInfo":[{"generalId":5,"pos":"2"}]})"}};
    {
        // The bad answer applies only until the end of this block, so the later requests reach the
        // normal forum page.
        const BadWeb forum("action=post", BadWeb::HotelPage);  // the real forum may also answer with a web page
        ASSERT_TRUE(http.getbattleShare(report));
        stage.run(0.1f);
        EXPECT_TRUE(Http::getbattleShareEnd);
    }
    EXPECT_EQ(lastAsked(),
              "GET /plugin.php?id=enjoy:send&action=post&subject=I-won-%26-how&name=Zhao&serverid=&formation="
              "&level=&country=&sword=&attack=&swordscore=12&attackhh=&warid=&warurl=&npcid=77&countryid="
              "&message=&sign=8e1c9fe75035c0b21c2a8083c423b96a&playformation="
              R"({"serverName":"Red-Cliffs","headImgId":4,"generalInfo":[{"generalId":5,"pos":"2"}]})");

    ASSERT_TRUE(http.getReportData("77", "1"));
    stage.run(0.1f);
    EXPECT_TRUE(Http::getReportDataEnd);
    ASSERT_EQ(User::s_report_data.size(), 1u);
    EXPECT_EQ(User::s_report_data[0]["score"], "12");
    EXPECT_EQ(User::s_report_data[0]["headImgId"], "4");
    // The position was sent as the text "2" and must be stored as a number, whereas headImgId goes
    // the other way, from 4 to "4".
    EXPECT_EQ(User::s_report_gen[1][0]["generalId"], 5);
    EXPECT_EQ(User::s_report_gen[1][0]["pos"], 2);
    EXPECT_TRUE(http.lookupReport("1"));
    stage.run(0.1f);

    // Both rows have id 3, one with empty data and one with an empty object. Each must still give
    // a row, but only one formation entry may remain, so the one from the first load has to go.
    answer(
        "page('/plugin.php', function() return '[{\"id\":\"3\",\"data\":\"\"},{\"id\":\"3\",\"data\":\"{}\"}]' end)");
    http.getReportData("77", "1");
    stage.run(0.1f);
    ASSERT_EQ(User::s_report_data.size(), 2u);
    EXPECT_EQ(User::s_report_data[0].size(), 3u);
    EXPECT_EQ(User::s_report_gen.size(), 1u);
    // Without a reply the flag becomes false, the game is free for other requests, and the two
    // rows loaded before stay.
    answer("page('/plugin.php', function() return '', {}, -1 end)");
    http.getReportData("77", "1");
    stage.run(0.1f);
    EXPECT_FALSE(Http::getReportDataEnd);
    EXPECT_FALSE(Http::isBusy());
    EXPECT_EQ(User::s_report_data.size(), 2u);
}

}  // namespace
