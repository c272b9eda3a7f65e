/*
 * Plays the login and registration dialogs by tapping and typing on a simulated screen, then
 * checks the static account fields of User, the calls made to the device and the dialog that is
 * open. Most tests begin with open(), which puts a known account into User, so that
 * expectOldAccount() can show that a failed attempt changed nothing. Input fields are found by
 * their screen coordinates, so a changed layout of a dialog needs new points here.
 */
#include "app/Settings.h"
#include "engine/Screen.h"
#include "login/accounts/AccountTest.h"
#include "login/accounts/CCLoginAccountDialog.h"
#include "login/road/CCNewLoginScene.h"
#include "state/profile.h"

namespace {

struct Accounts : AccountTest {};

TEST_F(Accounts, ACorrectPasswordLeadsToTheListOfServers) {
    open("CCLoginAccountDialog", "zhao");
    // The name loses its spaces and capitals before it is used: " New Comer " becomes "newcomer",
    // which the field shows after the tap.
    fill({500, 300}, " New Comer ");
    fill({500, 225}, "wrong one");
    tap(game_str("newlogin.entergame"));
    EXPECT_TRUE(stage.shows("newcomer"));
    // Nine stars, one for each character of "wrong one" with its space. They must be gone once the
    // box is closed.
    EXPECT_TRUE(stage.shows("*********"));
    expectBox(game_str("newlogin.loginfaith"));
    EXPECT_FALSE(stage.shows("*********"));
    expectOldAccount("zhao");

    // An entry of the account zhao stays under server 1, so the last check passes only if the role
    // of the new account, Newcomer, is shown.
    User::s_bindServerInfo["1"] = {{{"1", "zhao"}}};
    fill({500, 225}, "wel come");
    tap(game_str("newlogin.entergame"));
    EXPECT_EQ(User::s_vornId, "newcomer");
    EXPECT_EQ(User::s_vornPw, "welcome");
    EXPECT_FALSE(stage.shows("CCLoginAccountDialog"));
    EXPECT_TRUE(stage.until([this] { return stage.shows("Newcomer"); }));
}

TEST_F(Accounts, RegisteringWithAMistakeShowsTheReason) {
    open("CCRegisterDialog");
    // The key holds the argument as well, so the device refuses just this name. It also shows that
    // "L i" reaches the device as "li".
    stage.device.answers["isUserNameRight(li)"] = false;
    stage.device.answers["isPassWordRight(secret?)"] = false;
    const auto expectFault = [&](const char* name, const char* password, const char* repeated, const char* key) {
        fill({500, 305}, name);
        fill({500, 235}, password);
        fill({500, 165}, repeated);
        tap(game_str("newlogin.registeraccount"));
        expectBox(game_str(key));
    };
    expectFault("  ", "", "", "newlogin.kepexittext");
    expectFault("L i", "", "", "newlogin.login.text1");
    expectFault("libai", "12345", "", "newlogin.login.text2");
    // The two passwords differ too, but the refusal by the device comes first. This fixes the
    // order of the checks.
    expectFault("libai", "secret?", "secret", "newlogin.login.text2");
    expectFault("libai", "secret", "12345", "newlogin.login.text3");
    expectFault("libai", "secret", "secret1", "newlogin.notthesameps");
    // "sec ret" and "secret" count as equal because the space is removed, so the check gets as far
    // as the name, which is taken.
    expectFault("beginner", "sec ret", "secret", "newlogin.registersameacc");
    expectOldAccount();
}

TEST_F(Accounts, ThePlayerCanStartTheGameWithANewlyRegisteredAccount) {
    stage.device.answers["getVornId"] = "";
    // Starts from the scene instead of open(), to follow the player's whole way through the
    // buttons to the registration.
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
    expectBox(game_str("newlogin.registersuccess"));
    EXPECT_TRUE(stage.device.wasCalled("setVornId(libai)"));
    EXPECT_TRUE(stage.device.wasCalled("setVornPw(secret)"));
    EXPECT_TRUE(stage.shows(game_str("newlogin.welcome") + "libai"));

    tap(game_str("newlogin.startgame"));
    server.welcome();
    EXPECT_TRUE(stage.until([this] { return stage.shows("CCGameResLoading"); }));
}

TEST_F(Accounts, RegisteringAPhoneNumberNeedsTheCodeSentToIt) {
    // Clears the time of the last request for a code, so that no earlier request makes this player
    // wait.
    GlobelValue::s_mobileBindTimeCountBegin = {};
    open("CCMobileRegisterDialog");
    const std::string enter = game_str("newlogin.registeraccount"), getCode = game_str("newlogin.text6");
    tap(enter);
    expectBox(game_str("newlogin.error.text5"));
    tap(getCode);
    expectBox(game_str("newlogin.error.text3"));
    fill({500, 375}, "555 0123");
    tap(getCode);
    // The second tap falls within the waiting time that the first one began, so it brings a notice
    // instead of a new code.
    tap(getCode);
    EXPECT_EQ(shown(game_str("newlogin.error.text7")), 1);

    fill({500, 235}, "secret");
    fill({500, 165}, "secret");
    tap(enter);
    expectBox(game_str("newlogin.error.text1"));
    fill({500, 305}, "999");
    tap(enter);
    expectBox(game_str("newlogin.error.text10"));
    expectOldAccount();

    // 61 seconds end the wait. The code 1234 is still refused until a new one has been requested;
    // then the same input succeeds.
    Clock::advance(61);
    fill({500, 305}, "1234");
    tap(enter);
    EXPECT_EQ(shown(game_str("newlogin.error.text9")), 1);
    tap(getCode);
    tap(enter);
    expectBox(game_str("newlogin.registersuccess"));
    EXPECT_EQ(User::s_vornId, "5550123");
    EXPECT_EQ(User::s_vornPw, "secret");
    EXPECT_TRUE(stage.shows("CCExchangeServiverDialog"));
}

TEST_F(Accounts, AfterARefusedRequestForASmsCodeThePlayerMustWait) {
    GlobelValue::s_mobileBindTimeCountBegin = {};
    answer("page('/mobileapi/getSmsCode/', function() return { status = 1 } end)");
    open("CCMobileRegisterDialog");
    fill({500, 375}, "5550123");
    tap(game_str("newlogin.text6"));
    EXPECT_EQ(shown(game_str("newlogin.error.text6")), 1);
    // A refused request starts the wait as well, so the second tap gets the notice about waiting
    // and not the refusal again.
    tap(game_str("newlogin.text6"));
    EXPECT_EQ(shown(game_str("newlogin.error.text7")), 1);
    tap(game_str("newlogin.registeraccount"));
    expectBox(game_str("newlogin.error.text5"));
}

TEST_F(Accounts, ThePlayerCanLogInWithAnAccountOfAnotherPlatform) {
    open("CCLoginAccountDialog");
    auto* dialog = static_cast<CCLoginAccountDialog*>(Screen::find("CCLoginAccountDialog").node);
    // "True" with a capital must not count as the end of the other platform's login. The account
    // changes only after the answer is exactly "true".
    stage.device.answers["isGetYoxOpenEnd"] = "True";
    stage.device.answers["getYoxOpenIdString"] = "abc";
    dialog->menuOtherLoginCallback(1);
    stage.run(0.2f);
    expectOldAccount();
    stage.device.answers["isGetYoxOpenEnd"] = "true";
    stage.run(0.3f);
    // The account name is "yox" followed by the id from the device, "abc".
    EXPECT_EQ(User::s_vornId, "yoxabc");
    EXPECT_EQ(User::s_vornPw, Settings::get("messenger_password"));
    EXPECT_EQ(User::s_loginType, 2);
    EXPECT_TRUE(stage.shows("CCExchangeServiverDialog"));
}

}  // namespace
