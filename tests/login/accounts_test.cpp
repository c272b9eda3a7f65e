/*
 * Checks the login and registration dialogs from the player's side, with a fixture of its own that
 * opens a dialog, types into fields, taps buttons and closes message boxes. The account lives in
 * static fields of User: open() sets it to a known name and password, the dialogs change it on
 * success, and expectOldAccount() checks that a failure left it alone. The simulated device,
 * server and clock supply the answers, so a test can bring about a refusal or the end of a waiting
 * time at once.
 */
#include "app/Settings.h"
#include "engine/Screen.h"
#include "login/CCLoginAccountDialog.h"
#include "login/CCNewLoginScene.h"
#include "login/LoginTest.h"
#include "ui/CCProgress.h"
#include "ui/Openable.h"

namespace {

struct Accounts : LoginTest {
    void open(const char* dialog) {
        show<CCLayer>();
        // The account must be in place before the dialog opens, so that the dialog and the later
        // checks start from the same values.
        User::s_vornId = "zhao";
        User::s_vornPw = "before";
        EXPECT_TRUE(Openable::open(dialog));
        stage.run(0.5f);
    }
    void fill(CCPoint field, const std::string& text) {
        stage.tap(field);
        stage.type(text);
    }
    void tap(const std::string& name) {
        stage.tap(name.c_str());
        // Lets the dialog react and short requests finish before the test looks at the screen.
        stage.run(0.2f);
    }
    // Closes the box that says this.
    void expectBox(const char* key) {
        // Takes a key and looks up the text itself, unlike tap(), which needs the finished text.
        // The count must go from 1 to 0, so a second box with the same text would be noticed, and
        // no wait indicator may be left.
        EXPECT_EQ(shown(game_str(key)), 1) << key;
        tap("OK");
        EXPECT_EQ(shown(game_str(key)), 0) << key;
        EXPECT_FALSE(CCProgress::isOpen());
    }
    void expectOldAccount() {
        // The name and the password repeat the values from open(), so change them in both places.
        EXPECT_EQ(User::s_vornId, "zhao");
        EXPECT_EQ(User::s_vornPw, "before");
        EXPECT_EQ(User::s_loginType, 1);
    }
};

TEST_F(Accounts, AWrongPasswordIsToldAndARightOneLeadsToTheServers) {
    open("CCLoginAccountDialog");
    // Spaces are dropped and capitals lowered, so the account is "newcomer". The password below
    // loses its space too: "wel come" logs in as "welcome".
    fill({500, 300}, " New Comer ");
    fill({500, 225}, "wrong one");
    tap(game_str("newlogin.entergame"));
    EXPECT_TRUE(stage.shows("newcomer"));
    EXPECT_TRUE(stage.shows("*********"));
    expectBox("newlogin.loginfaith");
    EXPECT_FALSE(stage.shows("*********"));
    expectOldAccount();

    // Leaves a role entry of zhao in place. The list must still come to show Newcomer, the role of
    // the account that has just logged in.
    User::s_bindServerInfo["1"] = {{{"1", "zhao"}}};
    fill({500, 225}, "wel come");
    tap(game_str("newlogin.entergame"));
    EXPECT_EQ(User::s_vornId, "newcomer");
    EXPECT_EQ(User::s_vornPw, "welcome");
    EXPECT_FALSE(stage.shows("CCLoginAccountDialog"));
    // The role's name may take some time to arrive, so the test waits for it instead of looking
    // once.
    EXPECT_TRUE(stage.until([this] { return stage.shows("Newcomer"); }));
}

TEST_F(Accounts, TheFirstFaultOfANewAccountIsTold) {
    open("CCRegisterDialog");
    // These answers apply to one argument each, so names and passwords other than "li" and
    // "secret?" are not affected.
    stage.device.answers["isUserNameRight(li)"] = false;
    stage.device.answers["isPassWordRight(secret?)"] = false;
    const auto expectFault = [&](const char* name, const char* password, const char* repeated, const char* key) {
        fill({500, 305}, name);
        fill({500, 235}, password);
        fill({500, 165}, repeated);
        tap(game_str("newlogin.registeraccount"));
        expectBox(key);
    };
    // The cases follow the order of the checks: the empty name, the name, the password, its
    // repetition, the comparison and at last the name that is taken. Two spaces count as an empty
    // name.
    expectFault("  ", "", "", "newlogin.kepexittext");
    expectFault("L i", "", "", "newlogin.login.text1");
    expectFault("libai", "12345", "", "newlogin.login.text2");
    expectFault("libai", "secret?", "secret", "newlogin.login.text2");
    expectFault("libai", "secret", "12345", "newlogin.login.text3");
    expectFault("libai", "secret", "secret1", "newlogin.notthesameps");
    // Without its space "sec ret" equals "secret", so the passwords match and only the taken name
    // is left to complain about.
    expectFault("beginner", "sec ret", "secret", "newlogin.registersameacc");
    expectOldAccount();
}

TEST_F(Accounts, ANewAccountStartsTheGame) {
    stage.device.answers["getVornId"] = "";
    CCDirector::shared().replaceScene(CCNewLoginScene::scene());
    stage.run(0.5f);
    tap(game_str("newlogin.exchangeaccount"));
    stage.run(0.5f);
    tap(game_str("newlogin.register"));
    stage.run(0.5f);
    fill({500, 305}, "Li Bai");
    fill({500, 235}, "secret");
    fill({500, 165}, "secret");
    tap(game_str("newlogin.registeraccount"));
    expectBox("newlogin.registersuccess");
    // The device must store the cleaned name: "Li Bai" is saved as "libai", and the welcome text
    // shows the same form.
    EXPECT_TRUE(stage.device.wasCalled("setVornId(libai)"));
    EXPECT_TRUE(stage.device.wasCalled("setVornPw(secret)"));
    EXPECT_TRUE(stage.shows(game_str("newlogin.welcome") + "libai"));

    tap(game_str("newlogin.startgame"));
    server.welcome();
    EXPECT_TRUE(stage.until([this] { return stage.shows("CCGameResLoading"); }));
}

TEST_F(Accounts, APhoneNumberIsAnAccountWithTheCodeOfItsMinute) {
    // Makes sure that no wait from an earlier request is running when the first code is requested.
    GlobelValue::s_mobileBindTimeCountBegin = 0;
    open("CCMobileRegisterDialog");
    const std::string enter = game_str("newlogin.registeraccount"), getCode = game_str("newlogin.text6");
    tap(enter);
    expectBox("newlogin.error.text5");
    tap(getCode);
    expectBox("newlogin.error.text3");
    fill({500, 375}, "555 0123");
    tap(getCode);
    // Comes within a minute of the first request and must bring the notice about waiting.
    tap(getCode);
    EXPECT_EQ(shown(game_str("newlogin.error.text7")), 1);

    fill({500, 235}, "secret");
    fill({500, 165}, "secret");
    tap(enter);
    expectBox("newlogin.error.text1");
    fill({500, 305}, "999");
    tap(enter);
    expectBox("newlogin.error.text10");
    expectOldAccount();

    // One second more than a minute. The player may request a code again, and must do so, because
    // 1234 is not accepted before that.
    Clock::advance(61);
    fill({500, 305}, "1234");
    tap(enter);
    EXPECT_EQ(shown(game_str("newlogin.error.text9")), 1);
    tap(getCode);
    tap(enter);
    expectBox("newlogin.registersuccess");
    // The phone number without its space becomes the account name.
    EXPECT_EQ(User::s_vornId, "5550123");
    EXPECT_EQ(User::s_vornPw, "secret");
    EXPECT_TRUE(stage.shows("CCExchangeServiverDialog"));
}

TEST_F(Accounts, ARefusedCodeBlocksTheNextForAMinute) {
    GlobelValue::s_mobileBindTimeCountBegin = 0;
    answer("page('/mobileapi/getSmsCode/', function() return { status = 1 } end)");
    open("CCMobileRegisterDialog");
    fill({500, 375}, "5550123");
    tap(game_str("newlogin.text6"));
    EXPECT_EQ(shown(game_str("newlogin.error.text6")), 1);
    // The request was refused, yet the wait has begun, so the answer is now the notice about
    // waiting.
    tap(game_str("newlogin.text6"));
    EXPECT_EQ(shown(game_str("newlogin.error.text7")), 1);
    tap(game_str("newlogin.registeraccount"));
    expectBox("newlogin.error.text5");
}

TEST_F(Accounts, AnOutsidePlatformLogsIn) {
    open("CCLoginAccountDialog");
    auto* dialog = static_cast<CCLoginAccountDialog*>(Screen::find("CCLoginAccountDialog").node);
    // Only the exact text "true" ends the wait for the platform. With "True" the old account must
    // remain.
    stage.device.answers["isGetYoxOpenEnd"] = "True";
    stage.device.answers["getYoxOpenIdString"] = "abc";
    dialog->menuOtherLoginCallback(1);
    stage.run(0.2f);
    expectOldAccount();
    stage.device.answers["isGetYoxOpenEnd"] = "true";
    stage.run(0.3f);
    EXPECT_EQ(User::s_vornId, "yoxabc");
    EXPECT_EQ(User::s_vornPw, Settings::get("messenger_password"));
    EXPECT_EQ(User::s_loginType, 2);
    EXPECT_TRUE(stage.shows("CCExchangeServiverDialog"));
}

}  // namespace
