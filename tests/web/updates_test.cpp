/*
 * Checks how versions are compared and what the game takes from the web replies about updates,
 * notices and payment. A test changes the sample web server with Lua scripts passed to `answer`,
 * whose effects add up, then starts a request and runs the stage for 0.1 seconds so that the reply
 * can arrive. Update results come through a callback, the others through static variables. These
 * keep their values between requests, so the order of the steps matters: several checks look at
 * what a failed request leaves behind or resets.
 */
#include "net/messages/character.h"
#include "state/GlobelValue.h"
#include "state/UpdateInfo.h"
#include "state/web.h"
#include "web/Web.h"

namespace {

namespace G = GlobelValue;

TEST(Versions, AreComparedByTheirNumbers) {
    // The parts are compared as numbers, so 1.10 is newer than 1.9. If all common parts are equal,
    // the version with more parts is newer. An empty part is skipped: "1..3" counts as 1.3, since
    // a zero in the middle would make it older than 1.2.
    const struct {
        const char *version, *than;
        bool isNewer;
    } cases[] = {{"1.3", "1.2.9", true},        {"1.9", "1.10", false}, {"1.2.0", "1.2", true}, {"1.2", "1.2.0", false},
                 {"1.7.4.0", "1.7.4.0", false}, {"1", "", true},        {"", "", false},        {"1..3", "1.2", true}};
    for (const auto& [version, than, isNewer] : cases)
        EXPECT_EQ(CCGameHttp::isNewer(version, than), isNewer) << version << " after " << than;
}

struct Updates : Web {
    int32_t status = -1;
    bool isNeeded = false;
    UpdateInfo info;

    void check() {
        // A failed ASSERT leaves only `check`, not the test that called it. The values of the
        // previous check would then remain.
        ASSERT_TRUE(http.getGameUpdateInfo([this](int32_t code, bool needed, const UpdateInfo& update) {
            status = code;
            isNeeded = needed;
            info = update;
        }));
        stage.run(0.1f);
    }
};

TEST_F(Updates, TheDetailsOfANewerVersionAreLoaded) {
    check();
    EXPECT_EQ(status, 200);
    EXPECT_FALSE(isNeeded);
    // No second request follows, because the offered version isn't newer than the installed one.
    EXPECT_EQ(lastAsked(), "GET /Updol?curVersion=1.7.4.0&agent=kepx");

    G::current_chanel_flag = "omsket";
    answer("latest.version = '1.10'  latest.is_force = '1'  latest.addtime = '1700000000'");
    answer("latest.update_c = 'One\\r\\nTwo\\r\\n'  latest.correct_c = ''  latest.file_md5 = 'abc'");
    G::gameVersionName = "1.9";
    check();
    EXPECT_TRUE(isNeeded);
    // The details are asked for with the new version, 1.10, not with the installed 1.9. The
    // channel "omsket" is sent under another agent name.
    EXPECT_EQ(lastAsked(), "GET /Updol/download?curVersion=1.10&agent=kepquesk");
    EXPECT_TRUE(info.is_force);
    EXPECT_EQ(info.file_md5, "abc");
    EXPECT_EQ(info.addtime, 1700000000);
    // The text is split at each "\r\n", so the break at its end leaves an empty last entry. An
    // empty text gives no entries at all.
    EXPECT_EQ(info.update_c, (std::vector<std::string>{"One", "Two", ""}));
    EXPECT_TRUE(info.correct_c.empty());

    // If the details can't be loaded, the earlier ones stay.
    answer("page('/Updol/download', function() return '', {}, 500 end)");
    check();
    EXPECT_EQ(status, 500);
    EXPECT_TRUE(isNeeded);
    EXPECT_EQ(info.file_md5, "abc");
    answer("page('/Updol', function() return 'no JSON' end)");
    check();
    // The status is that of the HTTP reply, which did succeed. Without readable JSON, no update is
    // reported.
    EXPECT_EQ(status, 200);
    EXPECT_FALSE(isNeeded);
}

TEST_F(Updates, AnUpdateRequestNamesTheSubchannelThatDeliveredTheGame) {
    G::current_chanel_flag = "quolta";
    G::s_quolta_aid = "7";
    check();
    EXPECT_EQ(lastAsked(), "GET /Updol?curVersion=1.7.4.0&agent=quolta&aid=7");
    G::current_chanel_flag = "keptobrun";
    G::tobrun_channel = "shop";
    check();
    EXPECT_EQ(lastAsked(), "GET /Updol?curVersion=1.7.4.0&agent=keptobrun&flag=shop");
}

TEST_F(Web, ANewNoticeDoesNotReplaceTheNewsAboutEvents) {
    // The flag goes down when the request starts and comes up again once it is over, even if it
    // has failed.
    const auto load = [this] {
        http.getGameActivityNoticeContent(0);
        EXPECT_FALSE(CCGameHttp::s_getGameNoticeReponse);
        stage.run(0.1f);
        EXPECT_TRUE(CCGameHttp::s_getGameNoticeReponse);
    };
    answer(
        "page('/mobileapi/getBulletinInfo', function() return { code = 0, data = { { classid = '1', content = "
        "'The harvest festival has begun.' }, { classid = '2', content = 'Welcome!' } } } end)");
    load();
    EXPECT_EQ(G::s_getGameActivityContent, "The harvest festival has begun.");
    EXPECT_EQ(G::s_getGameNoticeContent, "Welcome!");
    answer(
        "page('/mobileapi/getBulletinInfo', function() return { code = 0, data = { classid = '2', content = 'a b\\n' } "
        "} end)");
    // This time `data` is a single notice instead of a list. Its blank and its line break are
    // removed, while the news text above has kept its blanks.
    load();
    EXPECT_EQ(G::s_getGameActivityContent, "The harvest festival has begun.");
    EXPECT_EQ(G::s_getGameNoticeContent, "ab");
    EXPECT_EQ(G::s_isGetGameNoticeOver, 0);
    answer("page('/mobileapi/getBulletinInfo', function() return { code = 3 } end)");
    load();
    EXPECT_EQ(G::s_isGetGameNoticeOver, 3);
    answer("page('/mobileapi/getBulletinInfo', function() return '', {}, -1 end)");
    load();
    EXPECT_EQ(G::s_getGameNoticeContent, "ab");
}

TEST_F(Web, TheGameLearnsWhetherThePlayerCanPayOnHisServer) {
    GameServerInfo server;
    // The levels and times in the expected address come from these values, so they are set to zero
    // first.
    G::onlineTime = 0;
    G::charInfo = {};
    const auto ask = [this] {
        EXPECT_TRUE(http.getCanPayMsg("1"));
        EXPECT_FALSE(CCGameHttp::s_canPayResponse);
        stage.run(0.1f);
        EXPECT_TRUE(CCGameHttp::s_canPayResponse);
        return CCGameHttp::s_canPayStatus;
    };
    EXPECT_EQ(ask(), 0);
    EXPECT_EQ(lastAsked(), "GET /restnew/mobserverinfo/server_id/1/rolelevel/0/viplevel/0/countdateline/0/dateline/0");
    answer(
        "page('/restnew/mobserverinfo', function() return { status = 0, data = { is_pay = 1, is_bvpay = 1, is_audi = 1 "
        "} } end)");
    EXPECT_EQ(ask(), 1);
    EXPECT_TRUE(G::s_isSpecialVersion);
    EXPECT_EQ(G::s_isUserOurPay_to_OtherSDKState, 1);
    G::s_isUserOurPay_to_OtherSDKState = 0;
    answer("page('/restnew/mobserverinfo', function() return '', {}, -1 end)");
    // A failed request takes back both the permission to pay and the special version.
    EXPECT_EQ(ask(), 0);
    EXPECT_FALSE(G::s_isSpecialVersion);
}

}  // namespace
