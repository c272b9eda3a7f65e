/*
 * Exercises the account requests of the web client (registration, login, passwords, binding of
 * roles, guests) against a server scripted in Lua. Most tests start a request, let the stage run
 * briefly and then read an end flag and a result code from static fields of the client. Where a
 * test needs a certain answer, it replaces the page for one path; otherwise the server answers
 * from its own accounts, so earlier requests in a test affect later ones. Details of a login, such
 * as the list of servers, are left in `User` and may be read after the request has ended.
 */
#include "state/GlobelValue.h"
#include "state/web.h"
#include "support/BadWeb.h"
#include "web/Web.h"

namespace {

using Http = CCGameHttp;
using User = GameUserData;

struct Accounts : Web {
    // Answers requests for this path. `values` are Lua values: the body, the header lines and the status.
    void reply(const std::string& path, const std::string& values) {
        // The values are pasted into the script as they are, so a text needs its own Lua quotes.
        // They become the return values of the page, which answers in the same way however often
        // it is asked.
        answer("page(\"" + path + "\", function() return " + values + " end)");
    }
    // The request has already been started when this function is entered, because it is an
    // argument. `end` and `result` refer to the client's static fields: clearing `end` here proves
    // that the request finishes during `run`, and `result` must stay a reference, since a copy
    // would still hold the code of the previous request.
    int32_t code(bool isStarted, bool& end, const int32_t& result) {
        EXPECT_TRUE(isStarted);
        end = false;
        stage.run(0.1f);
        EXPECT_TRUE(end);
        return result;
    }
    int32_t login(const std::string& name, const std::string& password) {
        return code(http.loginGame(name, password), Http::s_isLoginEnd, Http::s_loginErrorCode);
    }
};

TEST_F(Accounts, APasswordCanBeChangedOnlyWithTheOldOne) {
    // The password contains characters with a meaning in forms. If `&` ended the value, the stored
    // password would be `a`, and the login with `a` below would succeed instead of giving 1010.
    EXPECT_EQ(code(http.registGame("zhao", "a&b=c+d%41"), Http::s_isRegistEnd, Http::s_registErrorCode), 2005);
    EXPECT_EQ(code(http.registGame("zhao", "other"), Http::s_isRegistEnd, Http::s_registErrorCode), 2008);
    EXPECT_EQ(login("zhao", "a"), 1010);
    EXPECT_EQ(login("zhao", "a&b=c+d%41"), 1005);
    // The login succeeds although the account has no role yet. The list gets its first entry after
    // the binding below.
    EXPECT_TRUE(User::s_lastLoginData.empty());
    EXPECT_EQ(code(http.modifyAccPwd("zhao", "wrong", "new"), Http::s_isModifyPwdEnd, Http::s_modifyPwdErrorCode),
              4006);
    EXPECT_EQ(code(http.modifyAccPwd("zhao", "a&b=c+d%41", "new"), Http::s_isModifyPwdEnd, Http::s_modifyPwdErrorCode),
              4005);
    // The binding needs an existing role. The first two values of this row are the server id and
    // the login name that `bindGameAcc` passes.
    answer("table.insert(guestRoles, { '2', 'zhaologin', 'Zhao', '1', '1', '0' })");
    User::s_vornId = "zhao";
    // The binding already uses the new password, so it also depends on the change above.
    EXPECT_EQ(code(http.bindGameAcc("zhao", "new", "zhaologin", {{"2"}}), Http::s_isBindEnd, Http::s_bindErrorCode),
              6005);
    ASSERT_EQ(User::s_bindServerInfo["2"].size(), 1u);
    EXPECT_EQ(User::s_bindServerInfo["2"][0][GameBindPlayerInfo::LoginName], "zhaologin");
    EXPECT_EQ(login("zhao", "new"), 1005);
    ASSERT_EQ(User::s_lastLoginData.size(), 1u);
    EXPECT_EQ(User::s_lastLoginData[0][GameServerInfo::Name], "Yellow River");
}

TEST_F(Accounts, RegisteringTheSameNameAgainSucceedsIfTheFirstReplyWasLost) {
    const auto make = [this] {
        return code(http.registGame("zhao", "first"), Http::s_isRegistEnd, Http::s_registErrorCode);
    };
    const auto change = [this] {
        return code(http.modifyAccPwd("zhao", "first", "second"), Http::s_isModifyPwdEnd, Http::s_modifyPwdErrorCode);
    };
    for (const auto& [kind, name] : BadWeb::kinds) {
        SCOPED_TRACE(name);
        // Each round needs a free name. Otherwise the account of the previous round, whose
        // password is now `second`, would make the first registration fail.
        answer("accounts.zhao = nil");
        {
            // The inner block limits the damage to the first registration, so the second one gets
            // a proper reply.
            const BadWeb registration("/restnew/player?", kind);
            // If only the body is damaged, the header lines still arrive, and one of them contains the result.
            const bool hasOutcome = kind == BadWeb::Empty || kind == BadWeb::Half;
            EXPECT_EQ(make(), hasOutcome ? 2005 : 2010);
        }
        // The account may exist already, but with this same password, so the repetition counts as
        // a success. A different password gives 2008, as in the test above.
        EXPECT_EQ(make(), 2005);
        // This damage lasts until the end of the round, and the change must still report 4005 at
        // the first call.
        const BadWeb passwords("/agent/", kind);
        EXPECT_EQ(change(), 4005);
    }
}

TEST_F(Accounts, ThePlayerCannotRegisterWhileALoginIsRunning) {
    // This test does not use `code`, so it clears the flag itself. A value left by an earlier
    // login would make the later check meaningless.
    Http::s_isLoginEnd = false;
    EXPECT_TRUE(http.loginGame("newcomer", "welcome"));
    // Unlike the requests below, these two are refused at once and return false, so the caller has
    // to try again later.
    EXPECT_FALSE(http.registGame("zhao", "pass"));
    EXPECT_FALSE(http.checkBindPhone());
    // The client queues these requests while it is busy.
    http.getGameActivityNoticeContent(0);
    http.checkServer();
    http.getCanPayMsg("1");
    http.deleteGameRole("zhao", "zhaologin", "1");
    stage.run(0.1f);
    EXPECT_TRUE(Http::s_isLoginEnd);
    EXPECT_TRUE(Http::s_getGameNoticeReponse);
    EXPECT_EQ(Http::checkServerEnd, "true");
    EXPECT_TRUE(Http::s_canPayResponse && Http::s_deleteReponse);
    EXPECT_EQ(stage.asked.size(), 6u);
    // Registration is accepted again as soon as the login and the queued requests are done.
    EXPECT_TRUE(http.registGame("zhao", "pass"));
    stage.run(0.1f);
}

TEST_F(Accounts, AWrongPasswordAndAFailedServiceHaveDifferentResultCodes) {
    // `this->` is necessary: inside the lambda, the plain name would mean the variable that is
    // being declared, not the method of the fixture.
    const auto login = [this] { return this->login("newcomer", "welcome"); };
    const auto publisher = [this] {
        return code(http.loginGame_quolta("newcomer", "welcome"), Http::s_isLoginEnd, Http::s_loginErrorCode);
    };
    const auto phone = [this] {
        return code(http.mobileRegistGame("139", "pass", "1234"), Http::s_isRegistEnd, Http::s_registErrorCode);
    };
    const auto publisherRegister = [this] {
        return code(http.registGame_quolta("zhao", "pass"), Http::s_isRegistEnd, Http::s_registErrorCode);
    };
    const auto publisherPassword = [this] {
        return code(http.modifyAccPwd_quolta("a", "b", "c"), Http::s_isModifyPwdEnd, Http::s_modifyPwdErrorCode);
    };
    const auto bind = [this] {
        return code(http.bindGameAcc("a", "b", "c", {{"1"}}), Http::s_isBindEnd, Http::s_bindErrorCode);
    };
    const auto name = [this] {
        return code(http.changeName_quolta("guest", "zhao"), Http::s_isChangeNameEnd, Http::s_changeNameErrorCode);
    };
    const auto guest = [this] { return code(http.getTempAccount_http(), Http::s_isGetTempAcc, Http::s_GetTempError); };
    const auto bindPhone = [this] {
        return code(http.getBindPhoneCaptcha("139"), Http::s_BindResponse, Http::s_BindStatus);
    };
    // Each row has a request, the path it uses, the answer and the expected code. Neighbouring
    // rows differ in one detail: `ErrorCode` 1002 gives 1010 with the message about authorization,
    // but 1006 without it, and a status of 500 or -1 spoils even `ErrorCode` 1000. The text '1' is
    // as good as a number, whereas a missing `status` must not be read as 0, so `{ state = 0 }`
    // gives 2006 and not 2005.
    const struct {
        std::function<int32_t()> ask;
        const char *path, *values;
        int32_t code;
    } cases[] = {
        {login, "/restnew/player", "'', { ErrorCode = 1002, ErrorMessage = 'Basic Auth Failed' }", 1010},
        {login, "/restnew/player", "'', { ErrorCode = 1002 }", 1006},
        {login, "/restnew/player", "'', { ErrorCode = 1000 }, 500", 1006},
        {login, "/restnew/player", "'', { ErrorCode = 1000 }, -1", 1006},
        {publisher, "/mobileapi/login", "{ status = 31 }", 1011},
        {publisher, "/mobileapi/login", "{ status = '1' }", 1005},
        {publisher, "/mobileapi/login", "'no JSON'", 1006},
        {publisherRegister, "/mobileapi/register", "{ status = 22 }", 2008},
        {phone, "/mobileapi/register", "{ status = 0 }", 2005},
        {phone, "/mobileapi/register", "{ status = 3 }", 2009},
        {phone, "/mobileapi/register", "{ state = 0 }", 2006},
        {publisherPassword, "/mobileapi/password", "{ status = 32 }", 4007},
        {bind, "/restnew/server", "{ status = 1 }, { ErrorCode = 1001 }", 6006},
        {name, "/mobileapi/changename", "{ status = 44, data = 4 }", 7007},
        {name, "/mobileapi/changename", "{ status = 44, data = 3 }", 7006},
        {guest, "/tempaccount", "{ account_name = 'guest' }, { ErrorCode = 1000 }", 8005},
        {guest, "/tempaccount", "'[]', { ErrorCode = 1000 }", 8006},
        {bindPhone, "/restnew/getPhoneCode", "{ status = 0, data = {} }", 0},
        {bindPhone, "/restnew/getPhoneCode", "{}", -1},
    };
    for (const auto& one : cases) {
        reply(one.path, one.values);
        // The rows share one test, so the message names the path and the answer of the row that
        // failed.
        EXPECT_EQ(one.ask(), one.code) << one.path << " answers " << one.values;
    }
}

TEST_F(Accounts, EachRecentlyUsedServerIsListedOnlyOnce) {
    // Of the five elements, 7 is skipped because it is not a list, and the second entry for server
    // 1 is dropped, which leaves three. The first entry of a server wins, so its second field is
    // `a` and not `c`.
    reply("/restnew/player", R"('[["1","a"],7,["2","b"],["1","c"],[3,"d",null,4]]', { ErrorCode = 1000 })");
    EXPECT_EQ(login("newcomer", "welcome"), 1005);
    ASSERT_EQ(User::s_lastLoginData.size(), 3u);
    EXPECT_EQ(User::s_lastLoginData[0][1], "a");
    // Numbers become texts and null is left out, so the 4 moves from the fourth place to the
    // third.
    EXPECT_EQ(User::s_lastLoginData[2].fields, (std::vector<std::string>{"3", "d", "4"}));

    // In one channel, the answer begins with a flag. It tells whether the player must still give his real name.
    GlobelValue::current_chanel_flag = "tamselSEM";
    // The flag is a JSON object directly before the list, so the body as a whole is not one JSON
    // value. Here 0 leads to state 1.
    reply("/restnew/player", R"('{"fcm":0}[["1","a"]]', { ErrorCode = 1000 })");
    EXPECT_EQ(login("newcomer", "welcome"), 1005);
    EXPECT_EQ(User::s_lastLoginData.size(), 1u);
    EXPECT_EQ(GlobelValue::s_certificationNameState, 1);
    // An answer without the flag must also reset the state of the previous login, and an empty
    // list must replace the old one.
    reply("/restnew/player", "'[]', { ErrorCode = 1000 }");
    EXPECT_EQ(login("newcomer", "welcome"), 1005);
    EXPECT_TRUE(User::s_lastLoginData.empty());
    EXPECT_EQ(GlobelValue::s_certificationNameState, 0);
}

TEST_F(Accounts, AMicroblogUserCanBeLoggedInEvenIfHisRoleIsNotLinkedToHisAccount) {
    const auto bind = [this] {
        return code(http.bindGameAcc("a", "b", "c", {{"1"}}), Http::s_isBindEnd, Http::s_bindErrorCode);
    };
    reply("/restnew/server", "{ status = 2, info = 'known' }, { ErrorCode = 1001 }");
    User::s_vornId = "a", User::s_vornPw = "pass";
    EXPECT_EQ(bind(), 6006);
    EXPECT_EQ(Http::s_loginGameInfo, "known");
    EXPECT_EQ(User::s_vornPw, "pass");
    EXPECT_FALSE(User::s_isLogined);
    // The server's answer and the result code stay the same. With login type 3, however, the user
    // counts as logged in, and his password is replaced by the one from the settings.
    User::s_loginType = 3;
    EXPECT_EQ(bind(), 6006);
    EXPECT_EQ(User::s_vornPw, Settings::get("microblog_password"));
    EXPECT_TRUE(User::s_isLogined);
}

TEST_F(Accounts, AGuestGetsATemporaryAccount) {
    EXPECT_EQ(code(http.getTempAccount_http(), Http::s_isGetTempAcc, Http::s_GetTempError), 8005);
    EXPECT_EQ(User::s_loginname, "guest1");
    ASSERT_EQ(User::s_lastLoginData.size(), 5u);
    User::s_serverInfo = User::s_lastLoginData[0];
    EXPECT_EQ(User::s_serverInfo.fields.size(), 11u);
    User::s_tempAccname = "guest1";
    // A copy, so that both bindings send the same token even if the field changes in between.
    const std::string token = User::s_loginToken;
    const auto bind = [&] {
        return code(http.bindGame_http("guest1", token), Http::s_isChangeNameEnd, Http::s_changeNameErrorCode);
    };
    EXPECT_EQ(bind(), 7005);
    // A successful binding ends the temporary account, so its name is cleared.
    EXPECT_EQ(User::s_tempAccname, "");
    // Counts the header instead of searching for it, so that a repeated `serverid` line is noticed
    // too.
    EXPECT_EQ(std::ranges::count(stage.asked.back().headers, "serverid:1"), 1);
    reply("/bind", "'', { ErrorCode = 1002, ErrorMessage = 'Unknown token' }");
    EXPECT_EQ(bind(), 7006);
    EXPECT_EQ(User::s_lastinfo, "Unknown token");
}

}  // namespace
