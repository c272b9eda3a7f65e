// Tests `UserHttp`, also the payments with phone cards.
#include "web/UserHttp.h"
#include "web/Web.h"

namespace {

// Provides the callbacks for the requests and the fields in which they leave their results. The
// answers arrive while the stage runs, so a test calls `run` before it reads them. The callbacks
// store `this` and are valid as long as the fixture exists.
struct OlderWebClient : Web {
    UserHttp client;
    int32_t code = -1;
    std::string body;
    const UserHttp::Then then = [this](int32_t itsCode, const std::string& itsBody) {
        code = itsCode;
        body = itsBody;
    };
    std::vector<ServerData> servers;
    const UserHttp::ServersThen serversThen = [this](int32_t itsCode, const auto& list) {
        code = itsCode;
        servers = list;
    };
    bool isTaken = false;
    const Callback<bool> takenThen = [this](bool taken) { isTaken = taken; };
    // Writes to the same `code` as the other callbacks, so the field shows the latest answer of
    // any request.
    const Callback<int32_t> orderedThen = [this](int32_t answered) { code = answered; };
    void run() { stage.run(0.05f); }
};

TEST_F(OlderWebClient, AWrongPasswordAndATakenNameHaveDifferentResultCodes) {
    // `values` are the Lua return values of the page: body, header lines and status. With the same
    // `ErrorCode`, the message decides between a wrong password, a taken name and a plain failure.
    // A reply without any `ErrorCode` is unclear, even if it has a body.
    const struct {
        const char* values;
        int32_t code;
    } cases[] = {{"'yes', { ErrorCode = 1000 }", UserHttp::Done},
                 {"'', { ErrorCode = 7, ErrorMessage = 'Basic Auth Failed' }", UserHttp::WrongPassword},
                 {"'', { ErrorCode = 7, ErrorMessage = 'username exists' }", UserHttp::NameTaken},
                 {"'', { ErrorCode = 7 }", UserHttp::Failed},
                 {"'yes'", UserHttp::Unclear},
                 {"'', {}, 500", UserHttp::Failed},
                 {"'', {}, -1", UserHttp::Failed}};
    for (const auto& [values, expected] : cases) {
        answer("page('/rest/player', function() return " + std::string(values) + " end)");
        client.httpGet("/rest/player/zhao", then);
        // A request without a callback must work too. It cannot change `code`, so the check below
        // sees the result of the GET.
        client.httpPut("/rest/player/zhao", "a=b", nullptr);
        run();
        EXPECT_EQ(code, expected) << values;
    }
    client.setBasic("zhao", "pass");
    client.httpPost("/rest/player", "a=b", then);
    run();
    // Compares the complete list, so the order of the headers counts as well. The authorization is
    // the Base64 form of `zhao:pass`.
    EXPECT_EQ(
        stage.asked.back().headers,
        (std::vector<std::string>{"content-type:application/x-www-form-urlencoded", "Authorization:Basic emhhbzpwYXNz",
                                  "signature:NWU0NzNiZjA5MzBjZTMxNTliNTgxOTIwMmE2ZTYyNGViNWI0ZDYyNg=="}));
}

TEST_F(OlderWebClient, AServerOfAnAccountIsListedWithTheLoginNameThere) {
    client.setBasic("newcomer", "welcome");
    client.getServerList(serversThen);
    run();
    EXPECT_EQ(lastAsked(),
              "GET /rest/server?fcm=1&timestamp=1699952400&flag=kep,android&agent=kepx as bmV3Y29tZXI6d2VsY29tZQ==");
    ASSERT_EQ(servers.size(), 1u);
    EXPECT_EQ(servers[0].login_name, "newcomer");
    EXPECT_EQ(servers[0].address, "127.0.0.1");
    EXPECT_EQ(servers[0].version, "9.9");

    client.getMobileServer("newcomer", serversThen);
    run();
    // Compares the first 71 characters, up to the beginning of the next parameter. The rest of the
    // address is not checked here.
    EXPECT_EQ(lastAsked().substr(0, 71), "GET /rest/mobileserver?fcm=1&timestamp=1699952400&login_name=newcomer&f");
    ASSERT_EQ(servers.size(), 5u);
    EXPECT_EQ(servers[1].address, "127.100.0.1");
    // This list also contains servers for which the account has no login name. The field is then
    // empty.
    EXPECT_EQ(servers[1].login_name, "");

    // One entry is too short and the other is not a list. Both are skipped, but the request itself
    // counts as done. The five servers of the previous answer must be gone, so the callback really
    // received an empty list.
    answer("page('/rest/server', function() return '[[\"1\",\"a\"],7]', { ErrorCode = 1000 } end)");
    client.getServerList(serversThen);
    run();
    EXPECT_EQ(code, UserHttp::Done);
    EXPECT_TRUE(servers.empty());
}

TEST_F(OlderWebClient, ARoleIsLoadedFromTheGameServerOnlyOnce) {
    // The loaded roles are kept in a static container. Roles left by another test would be found
    // there, and the number of requests below would be wrong.
    UserHttp::vPlayerData.clear();
    std::string name;
    const auto ask = [&](const std::string& login) {
        // Distinguishes three outcomes: `none` remains if the callback was not called, an empty
        // text means that there is no role, and anything else is its name.
        name = "none";
        UserHttp::getPlayerData("10.0.0.1", login, [&](const PlayerData* role) { name = role ? role->acc_name : ""; });
        run();
        return name;
    };
    answer(R"(page("/public/account_query", function(request)
        if request.query.name ~= "zhao" then return {} end
        return { account_info = { { acc_name = "Zhao, Feng", level = 7, country_id = 1 } } }
    end) page("/public/account_query/loginname", nil))");
    EXPECT_EQ(ask("zhao"), "Zhao, Feng");
    EXPECT_EQ(ask("zhao"), "Zhao, Feng");
    EXPECT_EQ(ask(""), "");
    // The second question for `zhao` was answered from memory, and an empty login name was not
    // sent at all.
    EXPECT_EQ(stage.asked.size(), 1u);
    EXPECT_EQ(ask("nobody"), "");
}

TEST_F(OlderWebClient, PaymentsByPhoneCardAreSigned) {
    std::string account;
    const auto find = [&] {
        UserHttp::getVornId("session", "1", [&](const std::string& found) { account = found; });
        run();
    };
    // The answer contains data, but its status is not 1, so the data must not be taken for an
    // account.
    answer("page('/mobilepay/logincheck', function() return { status = 2, data = 'x' } end)");
    find();
    EXPECT_EQ(account, "");
    answer("page('/mobilepay/logincheck', function() return { status = 1, data = 'zhao' } end)");
    find();
    find();
    EXPECT_EQ(account, "zhao");
    // One request for the refused session and one for the accepted session. The third call is
    // answered from memory, while the failure before was not remembered.
    ASSERT_EQ(stage.asked.size(), 2u);
    EXPECT_EQ(
        lastAsked(),
        "POST "
        "/mobilepay/logincheck\nagent=vorn&game=kep&server_id=1&sid=session&sign=6021454cf9f8286292e0c21c7f853d96");

    // If the list of amounts can't be loaded, the next call requests it again. After that, the game remembers it.
    answer("page('/mobilepay/amountlist', function() return '', {}, -1 end)");
    UserHttp::payMoneyList("szfmobile", "1", then);
    run();
    EXPECT_EQ(code, UserHttp::Failed);
    answer("page('/mobilepay/amountlist', function() return '[\"30\",\"300\"]' end)");
    for (int i = 0; i < 2; ++i) UserHttp::payMoneyList("szfmobile", "1", then), run();
    EXPECT_EQ(code, UserHttp::Done);
    EXPECT_EQ(body, "[\"30\",\"300\"]");
    EXPECT_EQ(
        lastAsked(),
        "POST /mobilepay/amountlist\ngame=kep&paytype=szfmobile&cardtype=1&sign=ca2588fd8fe8a2ba39d30cdd0252f8c2");
    // Two requests checked the session, one failed to load the amounts and one loaded them. The
    // last call for the amounts sent nothing.
    ASSERT_EQ(stage.asked.size(), 4u);

    answer("enter('zhao') player.link = 0");  // the service refuses orders for unknown players. He is offline.
    // The amount is passed as text and keeps its leading zero. In `cardinfo`, `@` separates the
    // parts, so the `&` of the card is sent as `%26`; unencoded, it would begin a new field.
    UserHttp::payMobile("1", "zhao", "zhao", "030", 2, "1234", "56&78", orderedThen);
    run();
    EXPECT_EQ(code, UserHttp::Done);
    EXPECT_EQ(lastAsked(),
              "POST /mobilepay/order\nagent=kepx&game=kep&server_id=1&username=zhao&login_name=zhao&amount=030"
              "&paytype=szfmobile&cardtype=2&cardinfo=50@1234@56%2678&sign=b5798fa2192a872d297e62953f860f9b");
    // An explicit refusal is a failure, but after a lost, cut or unreadable reply the order may
    // still have been accepted, so the result is unclear. This differs from the plain requests
    // above, where a status of -1 is a failure.
    const struct {
        const char* reply;
        int32_t code;
    } failures[] = {{"{ status = 12 }", UserHttp::Failed},
                    {"'', { ErrorCode = 1002 }", UserHttp::Failed},
                    {"'', {}, -1", UserHttp::Unclear},
                    {"'{\"stat'", UserHttp::Unclear},
                    {"'<html></html>'", UserHttp::Unclear}};
    for (const auto& one : failures) {
        answer("page('/mobilepay/order', function() return " + std::string(one.reply) + " end)");
        UserHttp::payMobile("1", "zhao", "zhao", "30", 2, "1234", "5678", orderedThen);
        run();
        EXPECT_EQ(code, one.code) << one.reply;
    }
}

TEST_F(OlderWebClient, SpecialCharactersInABugReportAreEncoded) {
    answer("page('/SendFeedBack', function(request) report = request.form  return '' end)");
    // Covers the characters that would break the form or its encoding: `%`, `?`, `&` and the line
    // break are replaced. Spaces and `=` are sent as they are.
    UserHttp::sendBug(3, "1", "Zhao", "50% off?", "a=1&b=2\nand more", takenThen);
    run();
    EXPECT_TRUE(isTaken);
    EXPECT_EQ(lastAsked(),
              "POST /SendFeedBack\ngroup=3&serverid=1&rolename=Zhao&title=50%25 off%3F&content=a=1%26b=2%0Aand more");
    // The body is empty as before, so the status alone makes the difference. `isTaken` is still
    // true from the first report, so the callback has to run to clear it.
    answer("page('/SendFeedBack', function() return '', {}, 500 end)");
    UserHttp::sendBug(3, "1", "Zhao", "", "", takenThen);
    run();
    EXPECT_FALSE(isTaken);
}

}  // namespace
