/*
 * Checks how the game loads the list of servers, the player's roles on a server and the state of
 * the web service. Scripted pages supply good, damaged or missing replies, and the tests compare
 * the result code, the stored lists and the number of requests. Lists stay in static members of
 * GameUserData and are reused, so a test that wants a new request has to clear them or ask for
 * another server.
 */
#include <algorithm>

#include "state/GlobelValue.h"
#include "web/Web.h"

namespace {

using Http = CCGameHttp;
using User = GameUserData;

// Asks for a list and records what the callback receives, so that a test can tell an empty list
// from a callback that never ran.
struct ServerLists : Web {
    int32_t status = -1;
    std::vector<GameServerInfo> answered;

    bool ask(bool recommended, bool last) {
        // No reply in these tests gives -1, so a status that is still -1 means that the callback
        // wasn't called.
        status = -1;
        const bool isStarted = http.getGameServers(recommended, last, [this](int32_t code, const auto& servers) {
            status = code;
            answered = servers;
        });
        stage.run(0.1f);
        return isStarted;
    }
    std::string names() const {
        std::string all;
        for (const GameServerInfo& server : answered) all += server[GameServerInfo::Id] + " ";
        return all;
    }
    void list(const std::string& rows, const std::string& recommended = "{ '9', 'Nine' }") {
        // Lua's "and ... or" works as a choice here because a table counts as true, even an empty
        // one. By default the recommended reply is a single server's row, not a list of rows.
        answer("page('/restnew/mobileserverex', function(request) return request.query.recommond == '1' and " +
               recommended + " or { " + rows + " } end)");
    }
    static std::string row(const std::string& id, const std::string& version) {
        // The version is the eighth field of a row, after the id and six empty texts.
        return "{ '" + id + "', '', '', '', '', '', '', '" + version + "' },";
    }
};

TEST_F(ServerLists, AServerIsNotListedIfItsVersionIsAlphabeticallyBelowThatOfTheGame) {
    GlobelValue::gameVersionName = "1.2";
    // Versions are compared as text, so "1.10" is below "1.2" because its third character is
    // smaller, and server 1 is left out. An equal version stays. The bare 7 isn't a row and the
    // last row has no version, so both are skipped without spoiling the rest.
    list(row("1", "1.10") + row("2", "1.2") + "7," + row("3", "1.3") + "{ '4' }");
    User::s_serverId = "3";
    EXPECT_TRUE(ask(false, false));
    EXPECT_EQ(status, 200);
    EXPECT_EQ(names(), "2 3 ");
    EXPECT_EQ(lastAsked(),
              "GET /restnew/mobileserverex?fcm=1&timestamp=1699952400&login_name=&recommond=0&flag=kep,android"
              "&agent=kepx&version=1.2&is_full=1");
    EXPECT_EQ(User::s_serverInfo[0], "3");
    // The second call uses the list that is already loaded.
    ask(false, false);
    EXPECT_EQ(names(), "2 3 ");
    EXPECT_EQ(stage.asked.size(), 1u);
}

TEST_F(ServerLists, AServerThatHasMovedIsFoundAtItsNewAddress) {
    User::s_serverId = "3";
    for (const std::string address : {"10.0.0.1", "10.0.0.2"}) {
        list("{ '3', 'Three', '" + address + "', '', '', '', '', '9' }");
        // Without this, the second round would reuse the loaded list and never see the new
        // address.
        User::s_gameServerList.clear();
        ask(false, false);
        EXPECT_EQ(User::s_serverInfo[GameServerInfo::Address], address);
    }
}

TEST_F(ServerLists, APlayerWhoseServerNoLongerExistsGetsARecommendedServer) {
    list(row("1", "9") + row("2", "9"));
    // Neither row has this id, so a second request, with recommond=1, must follow the first.
    User::s_serverId = "5";
    ask(false, true);
    EXPECT_EQ(names(), "9 ");
    EXPECT_EQ(lastAsked(),
              "GET /restnew/mobileserverex?fcm=1&timestamp=1699952400&login_name=&recommond=1&flag=kep,android"
              "&agent=kepx&version=1.7.4.0");

    // The player's server has gone, and no recommended one is known. So the game loads both lists again. It must not
    // list a server twice.
    User::s_serverInfo = {};
    User::s_recommondServerList.clear();
    ask(false, true);
    EXPECT_EQ(names(), "9 ");
    // The list was loaded twice with the same two servers, so a size of 4 would mean that the rows
    // were added again.
    EXPECT_EQ(User::s_gameServerList.size(), 2u);
    EXPECT_EQ(stage.asked.size(), 4u);

    User::s_serverInfo = {};
    // Without a known server id, the first server of the list is offered. Both lists are in memory
    // by now, so the number of requests stays at 4 to the end.
    User::s_serverId = "";
    ask(false, true);
    EXPECT_EQ(names(), "1 ");
    ask(true, false);
    EXPECT_EQ(names(), "9 ");
    EXPECT_EQ(stage.asked.size(), 4u);
}

TEST_F(ServerLists, LoadingTheListOfServersFailsIfTheReplyIsMissingOrDamaged) {
    answer("page('/restnew/mobileserverex', function() return '', {}, -1 end)");
    EXPECT_TRUE(ask(false, false));
    EXPECT_EQ(status, 0);
    EXPECT_EQ(names(), "");
    // The reply has code 200 but its JSON is cut off. The callback must still get 0, so 200 means
    // that the list could also be read.
    answer("page('/restnew/mobileserverex', function() return '[[', {}, 200 end)");
    ask(true, false);
    EXPECT_EQ(status, 0);
    EXPECT_EQ(names(), "");
    // While the login is running, a request for the list is refused: the call returns false and
    // the callback doesn't run.
    ASSERT_TRUE(http.loginGame("newcomer", "welcome"));
    EXPECT_FALSE(ask(false, false));
    EXPECT_EQ(status, -1);
}

struct Roles : Web {
    // Loads the roles of one server and checks the result code: 5005 if the reply could be used,
    // even without any roles, and 5006 if it couldn't.
    void load(const std::string& id, const std::string& address = "10.0.0.1", int32_t code = 5005) {
        // Cleared first, so that the check below also proves that a load answered from memory
        // reports its end.
        Http::s_isGetPlayerDataEnd = false;
        ASSERT_TRUE(http.getServerPlayers({{id, "", address}}));
        stage.run(0.1f);
        EXPECT_TRUE(Http::s_isGetPlayerDataEnd);
        EXPECT_EQ(Http::s_getPlayerDataErrorCode, code);
    }
};

TEST_F(Roles, OnlyTheThreeRolesWithTheHighestLevelsAreListed) {
    User::s_vornId = "newcomer";
    User::s_vornPw = "welcome";
    // Levels come as text and as numbers and must be compared by value, since as text "9" would be
    // above "100". The role with level 99 has five fields instead of six and is ignored. Of the
    // other four, the one with level 3 is dropped, which leaves 100, 12 and 9.
    answer(R"(page("/restnew/server", function()
        local function role(level) return { "1", "login", "name", level, 2, "0" } end
        return { role("9"), role(12), { "1", "five", "name", "99", "2" }, role("3"), role("100") }, { ErrorCode = 1000 }
    end))");
    load("1");
    const auto& roles = User::s_bindServerInfo["1"];
    ASSERT_EQ(roles.size(), 3u);
    EXPECT_EQ(roles[0][GameBindPlayerInfo::Level], "100");
    EXPECT_EQ(roles[1][GameBindPlayerInfo::Level], "12");
    EXPECT_EQ(roles[2][GameBindPlayerInfo::Level], "9");
    const size_t before = stage.asked.size();
    // The roles of server 1 are already known, so no new request may be sent.
    load("1");
    EXPECT_EQ(stage.asked.size(), before);
    answer("page('/restnew/server', function() return {}, { ErrorCode = 1000 } end)");
    load("2");
    EXPECT_TRUE(User::s_bindServerInfo["2"].empty());
}

TEST_F(Roles, TheRoleOfAPlayerWithoutAnAccountIsLoadedFromTheGameServer) {
    User::s_loginname = "zhao";
    // The first field of the row is the server id. Server 1 must therefore show no role, while
    // server 2 shows this one with all six fields unchanged.
    answer("table.insert(guestRoles, { '2', 'zhao', 'Yun', '12', '3', '1' })");
    load("1", stage.atServer("addressOf(1)"));
    EXPECT_EQ(stage.asked.back().url, "http://127.0.0.1:5280/public/account_query/loginname?name=zhao");
    EXPECT_TRUE(stage.asked.back().headers.empty());
    EXPECT_TRUE(User::s_bindServerInfo["1"].empty());
    load("2", stage.atServer("addressOf(2)"));
    ASSERT_EQ(User::s_bindServerInfo["2"].size(), 1u);
    EXPECT_EQ(User::s_bindServerInfo["2"][0].fields, (std::vector<std::string>{"2", "zhao", "Yun", "12", "3", "1"}));
    answer("page('/public/account_query', function() return '{}' end)");
    answer("page('/public/account_query/loginname', function() return { account_info = {} } end)");
    load("5");
    EXPECT_TRUE(User::s_bindServerInfo["5"].empty());
    // No reply, cut JSON and a web page are failures with code 5006, unlike the empty account_info
    // above, which is a valid answer.
    for (const char* bad : {"'', {}, -1", "'{\"account_info\":[{'", "'<html></html>'"}) {
        answer("page('/public/account_query/loginname', function() return " + std::string(bad) + " end)");
        load("6", "10.0.0.1", 5006);
    }
}

TEST_F(Web, TheGameKnowsWhyAWebServiceIsClosed) {
    const auto check = [this] {
        http.checkServer();
        // The call must clear the previous outcome at once, or a screen that waits for it would
        // take the old one for the new.
        EXPECT_EQ(Http::checkServerEnd, "");
        stage.run(0.1f);
        return Http::checkServerEnd;
    };
    EXPECT_EQ(check(), "true");
    EXPECT_EQ(User::s_gift_message, "A gift for you");
    EXPECT_EQ(User::s_activeUrl, Settings::get("forum_page"));
    // A successful check is followed by another request, so the last one sent isn't /check.
    EXPECT_EQ(lastAsked(), "POST /event_alive\nid=10000");
    // The ErrorMessage header takes precedence over the error in the body. If neither gives a
    // reason, or no reply arrives, the outcome is "false".
    const struct {
        const char *values, *end;
    } cases[] = {{"{ result = 1, error = 'Closed' }", "Closed"},
                 {"{ result = 1, error = 'Closed' }, { ErrorMessage = 'Maintenance' }", "Maintenance"},
                 {"{}", "false"},
                 {"'', {}, -1", "false"}};
    for (const auto& [values, end] : cases) {
        answer("page('/check', function() return " + std::string(values) + " end)");
        EXPECT_EQ(check(), end) << values;
    }
}

}  // namespace
