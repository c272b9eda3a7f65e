// Compares requests to the web services with the expected texts.

#include <functional>

#include "net/messages/character.h"
#include "state/GlobelValue.h"
#include "web/editions.h"
#include "web/Web.h"

namespace {

using Lines = std::vector<std::string>;

// Exact signatures can be compared here because the tests run at a fixed time, 1699952400, which
// also appears in the timestamp line. Header lines are compared with their order, so moving one in
// the request code breaks these checks even if its value is right.
TEST_F(Web, GetAndPostRequestsNameTheDeviceAndAreSigned) {
    // The commas separate header lines, and the empty piece between two commas must not become a
    // line of its own. The result is "gameCode:a" and "regFrom:b", placed after the "serverid:1"
    // from s_http_tempinfo.
    CCGameHttp::s_http_gameCode = "gameCode:a,,regFrom:b";
    CCGameHttp::s_http_tempinfo = "serverid:1";
    const WebRequest get = httpGet("/a b", {.user = "zhao", .password = "pass"});
    // httpGet turns the space in a path into a dash, so "/a b" is requested as "/a-b". httpGetFB,
    // tested further down, leaves the space as it is.
    EXPECT_EQ(get.url, Settings::get("web_address") + "/a-b");
    EXPECT_EQ(get.headers, (Lines{"content-type:application/x-www-form-urlencoded", "Authorization:Basic emhhbzpwYXNz",
                                  "devicename:Tablet 9", "sysversion:13", "serverid:1", "gameCode:a", "regFrom:b",
                                  "signature:NzlkZGYxZDJjZTZjYTdlYTI0OTZiNmRjZGEwYTkzZGU1MjBkMjVlNQ=="}));
    // The game code is a static member that adds lines to later requests. The form below is
    // expected without a gameCode line, so it has to be emptied first.
    CCGameHttp::s_http_gameCode = "";

    // The "&" inside the token must be escaped as %26. Otherwise the service would read "t&1" as
    // the end of one field and the start of another.
    const WebRequest form = postForm("/bind", {{"name", "zhao"}, {"token", "t&1"}});
    EXPECT_EQ(form.body, "name=zhao&token=t%261");
    EXPECT_EQ(form.headers,
              (Lines{"content-type:application/x-www-form-urlencoded", "devicename:Tablet 9", "sysversion:13",
                     "timestamp:1699952400", "signature:MTA1ODk0MGM2MGRkOWExZTA0YjMxOTcxZmRhODAzYjZlNDFjMzhjMQ=="}));
    // A form without fields is signed as well, and the signature is its last header line. The
    // guest request to the same path in a later test must give the same text.
    EXPECT_EQ(postForm("/check", {}).headers.back(),
              "signature:NzM2N2JiNDE4NzBhY2ZkODA5NjI1MmI1OTYxNmZhYjI5OGQ4ZTBlMQ==");

    // httpPut sends either the sign-in line or a signature, never both in these two cases. With a
    // password it sends Authorization; with an empty one, as below, it leaves that out and signs
    // the request.
    EXPECT_EQ(httpPut("/a", "b=c", "zhao", "pass").headers,
              (Lines{"content-type:application/x-www-form-urlencoded", "Authorization:Basic emhhbzpwYXNz"}));
    EXPECT_EQ(httpPut("/a", "b=c", "zhao", "").headers,
              (Lines{"content-type:application/x-www-form-urlencoded",
                     "signature:NjJiZTUxZjM4Y2QwYmJlNTYxZDA2Y2Q4ZTNhZWU5MTdmODhmYTUwMA=="}));
}

// Starts each call of the table once and compares the first request it causes. In the expected
// texts, the part after "as" is the sign-in text from the Authorization line, and the part after
// the line break is the body. Calls that take no names fill them in from the globals set here, so
// a changed value here changes many expected texts and their signatures.
TEST_F(Web, RequestsToTheWebServicesHaveTheExpectedPathAndBody) {
    GameUserData::s_vornId = "zhao";
    GameUserData::s_vornPw = "pass";
    GameUserData::s_loginname = "zhaologin";
    // This differs from s_vornId only in its capital letter, which shows which name a call uses:
    // recordLastLoginServer_quolta must send "Zhao", while checkBindPhone must send "zhao".
    GameUserData::s_quoltaId = "Zhao";
    // Used as the aid of registGame_quolta. It also replaces an empty advertising id, so
    // sendEquipInfoQuolta with "" sends ad_id=7.
    GlobelValue::s_quolta_aid = "7";
    GlobelValue::s_imei = "imei";
    GlobelValue::accinfo.roleName = "Feng";
    const GameServerInfo server{{"1", "Red Cliffs", "10.0.0.1"}};
    // Calls without a server argument, such as bindPhoneNum and shareNode, take the id 1 from
    // here.
    GameUserData::s_serverInfo = server;
    // The quolta calls send these texts in place of the passwords "pass" and "fresh". The /restnew
    // calls put the passwords into the body as they are, with escapes where needed: "a&b=c+d"
    // becomes "a%26b=c%2Bd", and the "=" stays.
    const std::string secret = "1ae6950fdd5c12ede41e84e10518e70b", fresh = "766bb374d2b6f10020408dac0f634302";
    const std::string name = "bb158904ca73006dd7721546871b2820";  // the signature of "zhao"
    // The advertising ids aren't always passed on unchanged, and the change depends on the call.
    // sendRegistInfoExt turns "zarvotg" into "kepzarvo" but keeps "omsket", whereas
    // sendCreatRoleInfo sends "kepquesk" for the same "omsket". sendEquipInfo keeps "kepx". Two
    // cases for sendRegistInfoExt are needed to cover both of its outcomes.
    const struct {
        std::function<void()> start;
        std::string asked;
    } cases[] = {
        {[&] { http.loginGame("zhao", "pass"); },
         "GET /restnew/player/zhao?version=1.7.4.0&agent=kepx&flag=kep,android&oauth=0&sign=" + name +
             "&is_full=1 as emhhbzpwYXNz"},
        {[&] { http.loginGame_quolta("zhao", "pass"); },
         "POST /mobileapi/login?appid=1&gameid=1&time=1699952400&sign=0bfcdc32fef8d8d8af13cfcaa8386fcc\n"
         "username=zhao&password=" +
             secret},
        {[&] { http.registGame("zhao", "a&b=c+d"); },
         "POST /restnew/player?agent=kepx&regfrom=android&ad_key=kepx\nname=zhao&password=a%26b=c%2Bd"},
        {[&] { http.registGame_quolta("zhao", "pass"); },
         "POST /mobileapi/register?appid=1&time=1699952400&sign=0bfcdc32fef8d8d8af13cfcaa8386fcc&regfrom=android"
         "&aid=7&machineid=imei\nusername=zhao&password=" +
             secret},
        {[&] { http.mobileRegistGame("139", "pass", "1234"); },
         "POST /mobileapi/register as MTM5OnBhc3M=\n"
         "username=139&password=pass&regfrom=android&agent=kepx&mobilecode=1234"},
        {[&] { http.modifyAccPwd("zhao", "pass", "fresh"); },
         "PUT /restnew/player/zhao/agent/kepx as emhhbzpwYXNz\npassword=fresh&oldpwd=pass&agent=kepx"},
        {[&] { http.modifyAccPwd_quolta("zhao", "pass", "fresh"); },
         "GET /mobileapi/password?appid=1&username=zhao&oldpwd=" + secret + "&newpwd=" + fresh +
             "&time=1699952400&sign=a4539ada6754bfd449e01774e068682c"},
        {[&] { http.bindGameAcc("zhao", "pass", "zhaologin", server); },
         "PUT /restnew/server/1/agent/kepx/oauth/0/sign/" + name + " as emhhbzpwYXNz\nlogin_name=zhaologin"},
        {[&] { http.deleteGameRole("zhao", "zhaologin", "1"); },
         "GET /restnew/unbindrole/gamekey/kep/username/zhao/serverid/1/login_name/zhaologin/sign/"
         "8a4a26460f06040c0d8a865ccfc4a3f9"},
        {[&] { http.changeName_quolta("guest7", "zhao"); },
         "GET /mobileapi/changename?appid=1&tmpname=guest7&username=zhao&serverid=1&time=1699952400&sign="
         "7323110d2429cdc86b24719e126533e9"},
        {[&] { http.bindGame_http("zhao", "token"); }, "POST /bind\nname=zhao&token=token"},
        {[&] { http.deleteRole(); }, "POST /unregister"},
        {[&] { http.checkBindPhone(); }, "GET /restnew/checkBindPhone/username/zhao/gameid/kep"},
        {[&] { http.getBindPhoneCaptcha("13912345678"); },
         "GET /restnew/getPhoneCode/username/zhao/mobile/13912345678"},
        {[&] { http.bindPhoneNum("13912345678", "1234", "7"); },
         "GET /restnew/bindPhone/username/zhao/gameid/kep/login_name/zhaologin/server_id/1/sign/"
         "b65ef360cbcb6fd2f4edd8b4a099a0de/mobile/13912345678/vdcode/1234/smsid/7"},
        {[&] { http.getPhoneCaptcha("13912345678"); }, "GET /mobileapi/getSmsCode/?mobile=13912345678"},
        {[&] { http.certificationNameCardId("赵 风", "110101199001011234"); },
         "GET /mobileapi/idcard?idcard=110101199001011234&uid=zhao&truename=赵-风&sign="
         "43258cf71745eb5d51bc6d8caee65f28&time=1699952400&appid=1"},
        {[&] { http.loadGameServer_quolta(""); },
         "GET /mobileapi/servers?appid=1&gameid=1&username=newcomerqq&time=1699952400&sign="
         "86d41034cf3ef1149fae474682b5c74b&version=1.7.4.0"},
        {[&] { http.recordLastLoginServer(server); },
         "GET /mobile/enterMobileServer?serverid=1&gameid=1 as emhhbzpwYXNz"},
        {[&] { http.recordLastLoginServer_quolta(server); },
         "GET /mobileapi/history?appid=1&gameid=1&username=Zhao&serverid=1&time=1699952400&sign="
         "9ca4524a9a21348020da0397ac1df3ec"},
        {[&] { http.recordLastLoginServer_http(server); }, "POST /history\nserverid=1"},
        {[&] { http.getServerPlayers(server); },
         "GET /restnew/server?fcm=1&timestamp=1699952400&server_id=1&flag=kep,android&agent=kepx&oauth=0&sign=" + name +
             " as emhhbzpwYXNz"},
        {[&] { http.getGameActivityNoticeContent(0); },
         "GET /mobileapi/getBulletinInfo/type=0&gamekey=kep&num=1&encode=utf-8&striptag=1"},
        {[&] { http.sendRegistInfoExt("zhao", "device", "10.0.0.2", "zarvotg"); },
         "GET /mobile/register?account=zhao&eq_num=device&ip=10.0.0.2&ad_id=kepzarvo&sign="
         "91e78e607d1c8b472e4b0dd9d745c222"},
        {[&] { http.sendRegistInfoExt("zhao", "device", "10.0.0.2", "omsket"); },
         "GET /mobile/register?account=zhao&eq_num=device&ip=10.0.0.2&ad_id=omsket&sign="
         "9f103a21f67eb4281c3c5dff50845fb5"},
        {[&] { http.sendCreatRoleInfo("ZhaoFeng", "zhao", "1", "10.0.0.2", "device", "omsket"); },
         "GET /mobile/createaccount?account=zhao&nickname=ZhaoFeng&serverid=1&eq_num=device&ip=10.0.0.2"
         "&ad_id=kepquesk&sign=f27fc3be0d2cddbee0ec0eb89bccd225"},
        {[&] { http.sendEquipInfo("device", "10.0.0.2", "kepx"); },
         "GET /mobile/equipment?eq_num=device&ip=10.0.0.2&ad_id=kepx&sign=78939c816b3149ac69b68fd8a0fa21eb"},
        {[&] { http.getTopInfo(); }, "POST /api/newstop.php"},
        {[&] { http.getQuoltaUseOurPay("1"); }, "GET /mobileapi/getServerInfo/?serverid=1&gameid=9"},
        {[&] { http.getCreateRoleTime("zhaologin", "1"); },
         "GET /restnew/getCreateTime?loginname=zhaologin&server_id=1"},
        {[&] { http.getQuolta_Questionnare("Zhao"); }, "GET /Kepwjdc/submit/uid/Zhao"},
        {[&] { http.sendCreatRoleInfoQuolta("zhao", "Feng", "5", "1", "10.0.0.2", "device", ""); },
         "GET "
         "/mobileapi/"
         "createrole?username=zhao&uid=5&role=Feng&serverid=1&eq_num=device&gameid=9&ip=10.0.0.2&ad_id=7&sign="
         "6c3891a4d7ed2b581c49a9411e175378"},
        {[&] { http.sendEquipInfoQuolta("device", "10.0.0.2", ""); },
         "GET "
         "/mobileapi/"
         "equipment?eq_num=device&ip=10.0.0.2&gameid=9&apptype=android&ad_id=7&sign=a84354c8dcd3c58c2ba9b266349a5a90"},
        {[&] { http.sendTaskMsg("3"); },
         "POST /task\nadID=17&IMEI=imei&taskID=3&code=18de92592b537a8988c8e5bc9eb0deee"},
        {[&] { http.shareNode(3); },
         "GET "
         "/restnew/shareawardssystem/login_name/zhaologin/gameid/kep/server_id/1/share_ident/3/sign/"
         "66493bed5fb09b93a12481b343d01b66"},
        {[&] { http.bindWeiboReward("sina"); },
         "GET "
         "/restnew/shareawards/login_name/zhaologin/gameid/kep/server_id/1/share_agent/sina/sign/"
         "01fd3c4a868f635bc7ecfe73e3e94dfc"},
        {[&] { http.getReward(); },
         "GET "
         "/restnew/"
         "payAwardsByJp?login_name=zhaologin&gameid=kep&server_id=1&role_name=Feng&sign="
         "46ede840bcc806dc2a48699488f09754&type=2"},
        {[&] { http.lookupReport("4"); },
         "GET /plugin.php?id=enjoy:send&action=lookup&id=4&sign=ab11dbba88e8209fa3bbe163ab04973e"},
        {[&] { http.replyReport("4", "2"); },
         "GET /plugin.php?id=enjoy:send&action=reply&tid=4&fid=2&sign=f0f80cb82d1fc034e9fd954354d40774"},
        {[&] { http.getReportData("77", "1"); },
         "GET /plugin.php?id=enjoy:send&action=getform&npcid=77&country=1&sign=cd4787a1f86afed044bad1190dd33e90"},
        {[&] { http.getTempAccount_http(); }, "POST /tempaccount"},
    };
    // The calls share one http object and the same globals. Each round therefore waits until the
    // game is no longer busy, since a request that is still running could make the next call
    // refuse to start.
    for (const auto& [start, asked] : cases) {
        // A reply may cause further requests, so the one to compare is the first after this count,
        // not the last one sent.
        const size_t before = stage.asked.size();
        start();
        stage.frame();
        // This must be an ASSERT, because the next line would read past the end of the list if
        // nothing had been sent. It ends the test, so the cases after a silent call aren't run.
        ASSERT_GT(stage.asked.size(), before) << asked;
        EXPECT_EQ(brief(stage.asked[before]), asked);
        while (CCGameHttp::isBusy()) stage.frame();
    }
}

// Four reports are started one after the other without running the stage between them. None may
// mark the game as busy, or the next call of the player would have to wait, and a single frame
// must be enough to send all four.
TEST_F(Web, StatisticsAreSentWithoutDelayingOtherRequests) {
    GameUserData::s_vornId = "zhao", GameUserData::s_vornPw = "pass";
    const GameServerInfo server{{"1"}};
    http.sendEquipInfo("device", "10.0.0.2", "kepx");
    http.sendRegistInfoExt("zhao", "device", "10.0.0.2", "kepx");
    http.sendCreatRoleInfo("Feng", "zhao", "1", "10.0.0.2", "device", "kepx");
    http.recordLastLoginServer(server);
    EXPECT_FALSE(CCGameHttp::isBusy());
    stage.frame();
    EXPECT_EQ(stage.asked.size(), 4u);
}

// Checks mainly which header lines are sent and in what order, since the functions differ in the
// lines they add or leave out. Values are compared only where a function replaces or signs
// something in a way of its own.
TEST_F(Web, EachEditionOfTheGameSendsItsOwnHeaderLines) {
    // Reduces each header line to the name before its first colon and puts a space after it, so
    // "gameCode:a" becomes "gameCode ". The expected texts therefore end with a space.
    const auto lines = [](const WebRequest& request) {
        std::string all;
        for (const std::string& line : request.headers) all += line.substr(0, line.find(':')) + " ";
        return all;
    };
    GlobelValue::currend_android_deviceId = "device";
    const WebRequest social = httpGetFB("/a b", "zhao", "pass");
    EXPECT_EQ(social.url, Settings::get("web_address") + "/a b");
    EXPECT_EQ(lines(social), "content-type Authorization devicename sysversion signature ");
    // Set only after the first request, which is expected without a gameCode line. The requests
    // below must all contain one.
    CCGameHttp::s_http_gameCode = "gameCode:a";
    EXPECT_EQ(lines(httpGetFBNeedEmail("/a", "x")), "content-type gameCode timestamp signature ");
    EXPECT_EQ(lines(httpPost_forTaiWanYHChangePwd("/a", "b")),
              "content-type devicename sysversion gameCode timestamp signature ");
    const WebRequest list = httpGet_forTaiWanYHListServer("/check");
    EXPECT_EQ(lines(list), "content-type devicename sysversion gameCode timestamp mobileFrom signature ");
    // The list of servers has its own game code: the value "gameCode:a" set above must not appear
    // here.
    EXPECT_EQ(list.headers[3], "gameCode:oskokep_osko");
    const WebRequest guest = httpPostTaiwanTemp("/check", "zhao", "pass");
    EXPECT_EQ(lines(guest), "content-type machineid gameCode regFrom timestamp signature Authorization ");
    // The signature equals that of the empty form sent to /check in the first test. So neither the
    // name and password nor the machineid and regFrom lines may influence it. Here it isn't the
    // last line, as Authorization follows.
    EXPECT_EQ(guest.headers[5], "signature:NzM2N2JiNDE4NzBhY2ZkODA5NjI1MmI1OTYxNmZhYjI5OGQ4ZTBlMQ==");
    // Passes the same arguments for every method, so that differences in the URL come from the
    // method alone. guessLogin leaves out the name and password, guessBind leaves out regfrom, and
    // an unknown method gives an empty URL.
    const auto guess = [](const char* method) {
        return httpGetTaiwanTemp("/a", method, "kep", "device", "android", "zhao", "pass").url;
    };
    const std::string base = Settings::get("web_address");
    EXPECT_EQ(guess("guessLogin"), base + "/a?method=guessLogin&machineid=device&gamecode=kep&regfrom=android");
    EXPECT_EQ(guess("guessBind"),
              base + "/a?method=guessBind&username=zhao&password=pass&machineid=device&gamecode=kep");
    EXPECT_EQ(guess("else"), "");

    // The page builds the login name from the id it receives, so "zhao1" proves both that "zhao"
    // was sent and that the reply was stored.
    answer(
        "page('/sociallogin', function(request) return { loginname = request.query.loginId .. '1' }, { ErrorCode = "
        "1000 } end)");
    ASSERT_TRUE(http.taiwanFb_http("zhao"));
    stage.run(0.1f);
    EXPECT_EQ(GameUserData::s_loginname, "zhao1");
    EXPECT_TRUE(GameUserData::s_taiwanfaced);
    // The new game code holds two header lines separated by a comma, so later requests would also
    // name fb as the origin.
    EXPECT_EQ(CCGameHttp::s_http_gameCode, "gameCode:aandroid,regFrom:fb");
    // Both are static members and would otherwise change the requests of the tests that follow.
    CCGameHttp::s_http_gameCode = "";
    GameUserData::s_taiwanfaced = false;
}

}  // namespace
