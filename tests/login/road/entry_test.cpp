/*
 * Starts the game against a fake device and a scripted account service, and checks which screen
 * follows CCGameEnter: the city, the server chooser, the login scene or the end of the game. Lua
 * snippets given to `answer` change what the service replies, and `stage.device.answers` holds
 * what the device remembers. `stage.run` lets time pass, so what depends on a reply can't be
 * checked before it. ReturningPlayer adds an account with roles and fills the saved values before
 * it opens the scene.
 */
#include "engine/Screen.h"
#include "login/accounts/CCLoginAccountDialog.h"
#include "login/LoginTest.h"
#include "login/road/CCGameEnter.h"
#include "login/road/CCGameResLoading.h"
#include "login/road/CCGameVersionManager.h"
#include "login/road/CCNewLoginScene.h"
#include "scenes/CCMainCtiyScene.h"
#include "state/GlobelValue.h"
#include "support/BadWeb.h"

namespace {

using GameStart = LoginTest;

TEST_F(GameStart, ANewPlayerReachesTheCityAndTheAccountIsSaved) {
    show<CCGameEnter>();
    stage.run(0.5f);
    const std::string secret = "zhao" + Settings::get("channel_password_suffix");
    const auto registered = std::ranges::find_if(stage.asked, [](const WebRequest& request) {
        return request.url.find("regfrom=android") != std::string::npos;
    });
    ASSERT_NE(registered, stage.asked.end());
    EXPECT_EQ(registered->body, "name=zhao&password=" + secret);

    stage.tap("Close");  // closes a bulletin
    stage.tap("d446.png");
    server.welcome();
    admit(1);
    loadCharacter();
    ASSERT_TRUE(reaches<CCMainCtiyScene>());
    // These are the keys that ReturningPlayer::come fills for a later start. The password is the
    // account name with the channel's suffix, the same text that went out with the registration.
    const std::pair<const char*, std::string> kept[] = {
        {"getAccountInfo", "zhao"}, {"getVornId", "zhao"}, {"getVornPw", secret}, {"getServerId", "1"}};
    for (const auto& [name, value] : kept) EXPECT_EQ(std::get<std::string>(stage.device.answers[name]), value) << name;
}

// The player returns on the next day. `login` is the login name of his last role, or the name of his new account at the
// platform that delivers the game.
struct ReturningPlayer : GameStart {
    // Prepares the service and the device first, because the scene uses both as soon as it runs.
    // Each role in `roles` is a Lua table that begins with server id, login name and role name,
    // such as '2', 'new7', 'Wen Yi'.
    void come(const char* account, const std::string& password, const char* login, const std::string& roles) {
        listServers(record("1", "Red Cliffs"), record("2", "Yellow River"));
        answer(std::string("accounts.") + account + " = { secret = md5('" + password + "'), roles = { " + roles +
               " } }");
        stage.device.answers["getVornId"] = account;
        stage.device.answers["getVornPw"] = password.c_str();
        stage.device.answers["getAccountInfo"] = login;
        stage.device.answers["getServerId"] = "2";
        show<CCGameEnter>();
        stage.run(0.7f);
        // The comparison yields 1 for "li" and 0 otherwise: the service doesn't know li, so one
        // registration is sent, while a known account must not be registered again.
        EXPECT_EQ(std::ranges::count(stage.asked, "POST", &WebRequest::method), login == std::string("li"));
    }
    void tapAll(std::initializer_list<const char*> names) {
        for (const char* name : names) stage.tap(name), stage.run(0.5f);
    }
    const std::string suffix = Settings::get("channel_password_suffix"), start = game_str("newlogin.startgame");
};

TEST_F(ReturningPlayer, FindsTheRolesOnAllServers) {
    // The device remembers server 2, so Wen Yi is shown first, and Wen appears only after a tap on
    // Red Cliffs. There is no New, as the account has a role on both servers.
    come("wen", "secret", "new7", "{ '1', 'wen', 'Wen', '200', '1', '0' }, { '2', 'new7', 'Wen Yi', '1', '2', '0' }");
    EXPECT_TRUE(stage.shows("CCGameStateNotice"));
    tapAll({"Close"});
    EXPECT_TRUE(stage.shows("Wen Yi"));
    tapAll({"Red Cliffs"});
    EXPECT_TRUE(stage.shows("Wen"));
    EXPECT_FALSE(stage.shows("New"));
}

TEST_F(ReturningPlayer, SeesBothRolesOnTheSameServer) {
    come("zhao", "zhao" + suffix, "zhao2",
         "{ '2', 'zhao', 'Zhao', '9', '1', '0' }, { '2', 'zhao2', 'Yun', '7', '1', '0' }");
    tapAll({"Close"});
    EXPECT_TRUE(stage.shows(game_str("newlogin.servicer.preservicer") + "Yellow River"));
    EXPECT_TRUE(stage.shows("Zhao") && stage.shows("Yun"));
}

// If the player's roles can't be loaded, the game must not take this for an empty list.
TEST_F(ReturningPlayer, KeepsTheAccountEvenIfTheRolesCannotBeLoaded) {
    for (const auto& [kind, name] : BadWeb::kinds) {
        if (kind == BadWeb::Empty) continue;  // means that he has no roles
        SCOPED_TRACE(name);
        {
            const BadWeb roles("/restnew/server?", kind);
            come("wen", "secret", "new7", "{ '2', 'new7', 'Wen Yi', '1', '2', '0' }");
            EXPECT_TRUE(stage.shows(game_str("newlogin.linkerror")));
        }
        tapAll({"OK", "Close", "c52_1.png", start.c_str()});
        server.welcome();
        admit(1);
        loadCharacter();
        ASSERT_TRUE(reaches<CCMainCtiyScene>());
        for (const auto& [key, value] :
             {std::pair("getVornId", "wen"), {"getVornPw", "secret"}, {"getAccountInfo", "new7"}})
            EXPECT_EQ(std::get<std::string>(stage.device.answers[key]), value);
        // The next pass runs in the same process. Without these two calls it would begin with this
        // pass's connection and login.
        MyThread::disConnectSocket();
        LoginRoad::forgetLogin();
    }
}

TEST_F(ReturningPlayer, KeepsTheAccountEvenIfTheServerWasMerged) {
    // Stores new7 on server 2 as the last role. The service then lists it on server 1, so the
    // saved pair matches no role, yet the account must remain.
    User::s_vornId = "wen";
    User::s_loginname = "new7";
    User::s_serverInfo = {{"2"}};
    LoginRoad::keepAccount();
    come("wen", "secret", "new7", "{ '1', 'new7', 'Wen Yi', '1', '2', '0' }");
    EXPECT_EQ(User::s_vornId, "wen");
}

TEST_F(ReturningPlayer, UsesANewAppStoreAccountInsteadOfTheSavedOne) {
    come("zhao", "zhao" + suffix, "li", "{ '2', 'zhao', 'Zhao', '9', '1', '0' }");
    tapAll({"Close", "Yellow River"});
    EXPECT_EQ(User::s_vornId, "li");
    EXPECT_TRUE(stage.shows("New"));
}

TEST_F(GameStart, TheGameEndsIfTheVersionCannotBeChecked) {
    answer("page('/Updol', function() return '', {}, 503 end)");
    show<CCGameEnter>();
    stage.run(0.2f);
    EXPECT_TRUE(stage.device.wasCalled("showMsg(" + game_str("pretext.entergame.text7") + ")"));
    // 0.2 + 4.5 = 4.7 is still too early for the end and 5.2 is late enough, so the player has
    // time to read the message.
    stage.run(4.5f);
    EXPECT_FALSE(CCDirector::shared().hasEnded());
    stage.run(0.5f);
    EXPECT_TRUE(CCDirector::shared().hasEnded());
}

TEST_F(GameStart, TheVersionIsCheckedEvenIfTheWebClientIsBusy) {
    std::vector<int32_t> codes;
    http.getTopInfo();
    // Without this, the test could pass with an idle client and prove nothing. The comparison
    // below also demands that the callback runs exactly once.
    ASSERT_TRUE(http.isBusy());
    CCGameVersionManager::sharedVersionManager()->checkGameVersion(
        [&](int32_t code, bool, const UpdateInfo&) { codes.push_back(code); });
    stage.run(0.2f);
    EXPECT_EQ(codes, std::vector<int32_t>{200});
}

TEST_F(GameStart, DecliningAnUpdateLeadsToTheLoginScreen) {
    answer("latest.version = '9.9'");
    auto* entry = show<CCGameEnter>();
    stage.run(0.2f);
    EXPECT_TRUE(stage.shows("CCGameUpdateInfoDialog"));
    EXPECT_FALSE(stage.shows("CCExchangeServiverDialog"));
    entry->onSkip();
    stage.frame();
    EXPECT_TRUE(stage.shows("CCNewLoginScene"));
}

TEST_F(GameStart, IfTheAccountCannotBeRegisteredTheLoginScreenOpens) {
    answer("page('/restnew/player', function() return '', { ErrorCode = 1003 } end)");
    show<CCGameEnter>();
    stage.run(0.5f);
    EXPECT_TRUE(stage.shows("CCNewLoginScene"));
}

TEST_F(GameStart, IfTheAccountsNameIsTakenThePlayerIsAGuest) {
    // 'another' is no MD5 value, so no password fits this account.
    answer("accounts.zhao = { secret = 'another', roles = {} }");
    show<CCGameEnter>();
    stage.run(0.5f);
    EXPECT_TRUE(stage.shows("CCExchangeServiverDialog"));
    EXPECT_EQ(User::s_vornId, "");
}

TEST_F(GameStart, TheBackKeyAsksBeforeLeavingTheGame) {
    GlobelValue::current_chanel_flag = "zarvotg";
    show<CCGameEnter>();
    EXPECT_EQ(stage.texts(), std::vector<std::string>());
    // Two presses before the next frame must still open just one question.
    CCDirector::shared().backKey();
    CCDirector::shared().backKey();
    stage.frame();
    EXPECT_EQ(shown(game_str("pretext.login.exit")), 1);
    // The game has reported the back key to the app store.
    EXPECT_TRUE(std::ranges::any_of(stage.device.calls, [](const std::string& call) {
        return call.starts_with("sendExtInfoToServer(") && call.ends_with(", 4)");
    }));
    stage.tap("Cancel");
    EXPECT_FALSE(CCDirector::shared().hasEnded());
    CCDirector::shared().backKey();
    stage.frame();
    stage.tap("OK");
    EXPECT_TRUE(CCDirector::shared().hasEnded());
}

TEST_F(GameStart, InOneEditionTheLoginAsksForAServerOnlyIfNoneIsSaved) {
    auto& answers = stage.device.answers;
    auto* entry = show<CCGameEnter>();
    answers["getIsPeltoLoginEnd"] = answers["get_surpport_tourist"] = "true";
    entry->schedule(&CCGameEnter::waitPeltoLoginRes);
    EXPECT_TRUE(stage.until([this] { return stage.shows("CCNewLoginScene"); }));
    EXPECT_TRUE(LoginRoad::isCovered());

    // In a regional edition, the login leads to the server chooser only if the device remembers no server.
    answers["getIsSessionValid"] = "true";
    User::s_isVNSdkLogined = true;
    for (const char* server : {"", "1"}) {
        answers["getServerId"] = server;
        // A failed version check keeps the usual start from opening a screen of its own, so what
        // appears comes from vnLoginListener. The 0.1 that follows is far shorter than the time
        // until the game ends.
        answer("page('/Updol', function() return '', {}, 503 end)");
        show<CCGameEnter>()->schedule(&CCGameEnter::vnLoginListener);
        stage.run(0.1f);
        EXPECT_EQ(stage.shows("CCNewLoginScene"), *server != 0);
        EXPECT_EQ(stage.shows("CCExchangeServiverDialog"), *server == 0);
    }
    // The flag is static and would otherwise reach later tests. The checks in the loop are
    // EXPECTs, so a failure there doesn't skip this line.
    User::s_isVNSdkLogined = false;
}

}  // namespace
