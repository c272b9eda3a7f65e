// Tests the older account dialogs and the dialog for bug reports. They open in the running game.
#include <algorithm>

#include "app/CCGameSysTools.h"
#include "login/older/DExitAlert.h"
#include "login/older/DLogin.h"
#include "login/older/DServer.h"
#include "login/road/LoginRoad.h"
#include "net/MyThread.h"
#include "state/GameUserData.h"
#include "state/GlobelValue.h"
#include "support/PlayerTest.h"
#include "ui/CCProgress.h"

namespace {

struct OlderAccountDialogs : PlayerTest {
    OlderAccountDialogs() {
        // These are static members, so they outlive a test. Without the reset, a login or a server
        // list from one test would decide which page the next one opens.
        MyThread::SERVER_ID = "1";
        MyThread::username = "zhao";
        UserHttp::vPlayerData.clear();
        DLogin::vServerData.clear();
        DLogin::islogined = DLogin::isBindRight = false;
        GlobelValue::current_chanel_flag = "kepx";
        GameUserData::s_vornId = GameUserData::s_vornPw = "";
        stage.server("table.insert(guestRoles, { '1', 'zhao', 'Zhao Yun', '30', '1', '0' })");
    }
    // Returns the account and the password that the device saves after a login.
    std::string remembered() {
        // Saving has to come first, because the two lines below read the device and not the game's
        // own variables.
        LoginRoad::keepAccount();
        return CCGameSysTools::getInfo("getVornId") + " " + CCGameSysTools::getInfo("getVornPw");
    }
    // Types into the field that lies the given distance below y = 440. The y axis points up, so
    // 111 leads to y = 329. New text replaces what an earlier call typed into the same field, as
    // the retry with "welcome" after "wrong" shows.
    void fill(float down, const std::string& text) {
        stage.tap(CCPoint{453, 440 - down});
        stage.type(text);
    }
    std::string asked(size_t fromEnd = 0) const {
        const WebRequest& request = stage.asked[stage.asked.size() - 1 - fromEnd];
        return request.method + " " + request.url.substr(request.url.find('/', 8)) + " " + request.body;
    }
    // Compares only the beginnings, so "PUT" alone matches a PUT request to any address. It looks
    // through everything since the list was last cleared, not just the latest step.
    bool wasAsked(const std::string& start) const {
        for (size_t i = 0; i < stage.asked.size(); ++i)
            if (asked(i).starts_with(start)) return true;
        return false;
    }
};

// The fields are filled one after the other, so each tap on the button meets exactly one fault: no
// name, no password, then a wrong password that only the server can notice.
TEST_F(OlderAccountDialogs, ALoginAddsTheCurrentRoleToTheAccount) {
    open("DLogin");
    tap("d442.png");
    expect({"Type the account's name"});
    fill(111, "newcomer");
    tap("d442.png");
    expect({"Type the password"});
    fill(176, "wrong");
    tap("d442.png");
    expect({"The name or the password is wrong"});
    EXPECT_FALSE(CCProgress::isOpen());
    EXPECT_FALSE(stage.device.wasCalled("setVornId(newcomer)"));

    fill(176, "welcome");
    tap("d442.png");
    // The account has to be told about the role: the login name "zhao" is put under server 1.
    // Without this request the page could not show Zhao Yun.
    EXPECT_TRUE(wasAsked("PUT /rest/server/1?agent=kepx login_name=zhao"));
    EXPECT_TRUE(stage.device.wasCalled("setVornId(newcomer)"));
    EXPECT_TRUE(stage.device.wasCalled("setVornPw(welcome)"));
    EXPECT_FALSE(stage.shows("DLogin"));
    expect({"DUserMsg", "Zhao Yun", "Level 30"});
    EXPECT_FALSE(stage.shows("OK"));  // no box with a message opens
    EXPECT_TRUE(DLogin::isBindRight);
    EXPECT_EQ(remembered(), "newcomer welcome");

    // The game now knows the account, so it opens the account's page at once.
    tap("c52_1.png");
    // The count is taken before the dialog opens again. It must stay the same, because
    // DLogin::islogined is still set and no new login is needed.
    const size_t before = stage.asked.size();
    open("DLogin");
    expect({"DUserMsg"});
    EXPECT_EQ(stage.asked.size(), before);
    // With the flag cleared, the dialog must log in again. The test types nothing this time, so
    // the name and the password have to come from the login before.
    DLogin::islogined = false;
    tap("c52_1.png");
    open("DLogin");
    expect({"DUserMsg"});
    EXPECT_TRUE(wasAsked("GET /rest/player/newcomer?agent=kepx"));
}

// The first number of a case is how many roles the account already has on this server. With 0 or 5
// the game tries to add the role and is refused. With 6 it does not even try, since the account is
// full.
TEST_F(OlderAccountDialogs, ThePlayerIsToldIfHisRoleCannotBeAddedToTheAccount) {
    struct Case {
        int logins;
        const char *notice, *panel;
        bool isBindingTried;
    };
    // The device already knows an account, so DLogin logs in by itself as soon as it opens.
    stage.device.answers["getVornId"] = "newcomer";
    stage.device.answers["getVornPw"] = "welcome";
    for (const auto& [logins, notice, panel, isBindingTried] :
         {Case{0, "Your role does not belong to this account yet", "DUserMsg2", true},
          Case{5, "Your role does not belong to this account yet", "DUserMsg", true},
          Case{6, "The account has too many roles on this server. Yours was not added", "DUserMsg", false}}) {
        SCOPED_TRACE(logins);
        // A PUT from the first two cases would otherwise still be found in the third, which
        // expects none.
        stage.asked.clear();
        DLogin::islogined = false;
        // The script refuses each PUT with code 1002 and answers other requests with as many rows
        // as the case wants. Their login names are n1, n2 and so on, never "zhao", so the current
        // role is always missing from the account.
        open("DLogin",
             "page('/rest/server', function(request)\n"
             "if request.method == 'PUT' then return '', { ErrorCode = 1002 } end\n"
             "local rows = {} for i = 1, " +
                 std::to_string(logins) +
                 " do rows[i] = { '1', 'One', 'n' .. i, "
                 "'127.0.0.1', '1', 'KEP', '1', '0', '9', '' } end return rows, { ErrorCode = 1000 } end)");
        expect({notice, panel});
        EXPECT_EQ(wasAsked("PUT"), isBindingTried);
        tap("OK");
        tap("c52_1.png");
    }
}

TEST_F(OlderAccountDialogs, RegisteringAnAccountAddsTheCurrentRoleToIt) {
    open("DRegist");
    const auto enter = [&](const char* name, const char* password, const char* repeated) {
        fill(111, name);
        fill(171, password);
        fill(231, repeated);
        tap("d440.png");
    };
    enter("li bai", "sec,ret", "secret");
    expect({"The passwords differ"});
    enter("newcomer", "sec,ret", "sec,ret");
    expect({"This name is taken"});
    // The device judges which signs a name may have. Only "li?" is refused here, so the other
    // cases fail for their own reasons.
    stage.device.answers["isUserNameRight(li?)"] = false;
    struct Case {
        const char *name, *password, *fault;
    };
    // Both long values have 21 characters, one more than allowed. Three spaces count as an empty
    // name, because spaces are removed before the length is checked.
    for (const auto& [name, password, fault] :
         {Case{"   ", "secret", "An account's name has 1 to 20 letters"},
          Case{"123456789012345678901", "secret", "An account's name has 1 to 20 letters"},
          Case{"libai", "123456789012345678901", "A password has 1 to 20 letters"},
          Case{"li?", "secret", "This name has signs that names cannot have"}}) {
        // These faults are found without the server, so the number of requests must not grow. A
        // taken name, as above, can only be noticed by asking.
        const size_t before = stage.asked.size();
        enter(name, password, password);
        expect({fault});
        EXPECT_EQ(stage.asked.size(), before);
        tap("OK");
    }

    // The space in the name disappears, so the account is called "libai", while the comma in the
    // password is kept.
    enter("li bai", "sec,ret", "sec,ret");
    EXPECT_TRUE(wasAsked("POST /rest/player?agent=kepx&regfrom=android name=libai&password=sec,ret"));
    EXPECT_TRUE(wasAsked("PUT /rest/server/1?agent=kepx login_name=zhao"));
    EXPECT_TRUE(stage.device.wasCalled("setVornId(libai)"));
    expect({"DUserMsg", "Zhao Yun"});

    tap("c52_1.png");
    // From here on the server refuses to add roles but still registers accounts, so the second
    // half of the registration fails alone.
    open("DRegist", "local old = page page('/rest/server', function() return '', { ErrorCode = 1002 } end)");
    enter("caocao", "secret", "secret");
    expect({"DUserMsg2", "The account is yours, but your role does not belong to it yet"});
}

TEST_F(OlderAccountDialogs, ChoosingAListedRoleLogsInToItsServer) {
    const auto server = [](const char* id, const char* name, const char* login) {
        return ServerData{id, name, login, "10.0.0." + std::string(id), "9000", "", "", "1", "", "", ""};
    };
    // The list has a row for each role, not for each server. Server 2 therefore occurs twice, for
    // "qian" and "sun", but its name may be shown only once. Server 3 has no role.
    DLogin::vServerData = {server("1", "One", "zhao"), server("2", "Two", "qian"), server("2", "Two", "sun"),
                           server("3", "Three", "")};
    DLogin::setServer(&ServerData::server_id, "2");
    open("DServer",
         "page('/public/account_query/loginname', function(request) if request.query.name == 'sun' then "
         "return {} end return { account_info = { { acc_name = 'Role of ' .. request.query.name, "
         "country_id = 2, level = 30 } } } end)");
    expect({"Role of qian", "d445.png"});
    EXPECT_EQ(std::ranges::count(stage.texts(), "Two"), 1);
    tap("Three");
    expect({"d446.png"});
    EXPECT_FALSE(stage.shows("Role of qian"));
    const size_t before = stage.asked.size();
    tap("Two");
    EXPECT_EQ(stage.asked.size(), before);  // the game already knows the roles on this server
    // A tap on the server that is already open closes it and hides its roles.
    tap("Two");
    EXPECT_FALSE(stage.shows("Role of qian"));

    tap("One");
    tap("d445.png");
    EXPECT_TRUE(stage.shows("DServer"));  // stays open, because the player already uses this role
    tap("Two");
    tap("d445.png");
    expect({"CCReloginLayer", "Logging in"});
    EXPECT_EQ(MyThread::username, "qian");
    EXPECT_EQ(MyThread::SERVER_IP, "10.0.0.2");
    EXPECT_TRUE(MyThread::isWalled);
    EXPECT_TRUE(stage.device.wasCalled("setServerPort(9000)"));
    // The login has started a connection, which must not go on into the next test.
    MyThread::disConnectSocket();
}

// This fixture doesn't share the constructor of OlderAccountDialogs, so it has to empty the static
// list itself, before and after its test.
struct ServerListOnAPhone : PhoneTest {
    ~ServerListOnAPhone() override { DLogin::vServerData.clear(); }
};

TEST_F(ServerListOnAPhone, ScrollsToTheOpenServer) {
    DLogin::vServerData.clear();
    // The list must be empty before this, because resize() would keep rows that are already there.
    DLogin::vServerData.resize(60);
    for (int i = 0; ServerData & server : DLogin::vServerData) {
        server.server_id = std::to_string(++i);
        server.server_name = "Server " + server.server_id;
    }
    DLogin::setServer(&ServerData::server_id, "25");
    open("DServer");
    // Server 25 of 60 is far down the list, so it can only be in this range if the dialog has
    // scrolled to it.
    const float y = stage.placeOf("Server 25").y;
    EXPECT_TRUE(y > 270 && y < 370) << y;  // on the first two lines of the list
}

TEST_F(OlderAccountDialogs, ThePasswordChangesOnlyIfTheOldOneIsCorrect) {
    stage.device.answers["getVornId"] = "newcomer";
    GameUserData::s_vornId = "newcomer";
    GameUserData::s_vornPw = "welcome";
    open("DEditPw");
    const auto change = [&](const char* old, const char* password, const char* repeated) {
        fill(111, old);
        fill(171, password);
        fill(231, repeated);
        tap("d425.png");
    };
    change("", "new&one", "new&one");
    expect({"Type the old password"});
    // The two new passwords differ only in the case of one letter, so the comparison must be
    // exact.
    change("welcome", "new&one", "New&one");
    expect({"The new passwords differ"});
    // This input has no fault that the dialog could see, so the refusal comes from the server. The
    // typed passwords stay in the fields, and the device must keep the old one.
    change("wrong", "new&one", "new&one");
    expect({"The password could not be changed", "*****"});
    EXPECT_FALSE(stage.device.wasCalled("setVornPw(new&one)"));
    change("welcome", "new&one", "new&one");
    // The sign & separates the values in a request, so it is sent as %26. Unchanged, it would end
    // the password after "new". The device gets the plain text.
    EXPECT_EQ(asked(), "PUT /rest/player/newcomer?agent=kepx password=new%26one&oldpwd=welcome");
    EXPECT_TRUE(stage.device.wasCalled("setVornPw(new&one)"));
    expect({"The new password holds from now on"});
    EXPECT_EQ(remembered(), "newcomer new&one");
    EXPECT_FALSE(stage.shows("*****"));
    tap("c52_1.png");
    expect({"DUserMsg2"});
}

TEST_F(OlderAccountDialogs, AfterAPlatformLoginTheAccountPageShowsThePlayersRole) {
    open("DExitAlert");
    tap("d428.png");
    EXPECT_FALSE(stage.shows("DExitAlert"));
    MyThread::SERVER_ID = "2";
    stage.server("table.insert(guestRoles, { '2', 'qian', 'Qian Yi', '12', '3', '0' })");
    // Calls the dialog directly in place of the platform's answer. The role on server 2 is
    // requested first, so the progress display stays until the reply arrives.
    addToScene(make<DExitAlert>())->loginOk("qian");
    EXPECT_TRUE(CCProgress::isOpen());
    stage.run(0.2f);
    expect({"DUserMsg", "Qian Yi", "Level 12"});
    EXPECT_FALSE(stage.shows("DExitAlert"));
    EXPECT_EQ(DLogin::vServerData.front().cur_server_id, "2");
    EXPECT_FALSE(CCProgress::isOpen());
    open("DExitAlert");
    tap("d425.png");
    EXPECT_TRUE(CCDirector::shared().hasEnded());

    DExitAlert::registOk("sun");
    // The change of scene takes effect with the next frame.
    stage.frame();
    expect({"CCReloginLayer"});
    EXPECT_EQ(MyThread::username, "sun");
}

TEST_F(OlderAccountDialogs, ABugReportNeedsATitleAndAText) {
    open("BugSubmit");
    tap("d660.png");
    expect({"The report needs a title"});
    stage.tap(CCPoint{303, 329});
    stage.type("Stuck");
    // A second choice replaces the first, so the report is sent with one group, that of "Wish".
    tap("Complaint");
    tap("Wish");
    tap("d660.png");
    expect({"What is it about?"});
    stage.tap(CCPoint{303, 185});
    stage.type("In the gate & behind it");
    tap("d660.png");
    EXPECT_NE(asked().find("group=3&"), std::string::npos) << asked();
    EXPECT_NE(asked().find("title=Stuck&content=In the gate %26 behind it"), std::string::npos) << asked();
    expect({"Thank you. We have your report"});
    // The form is emptied after sending, so the same report isn't sent again by another tap.
    EXPECT_FALSE(stage.shows("Stuck"));
}

}  // namespace
