#include "login/LoginTest.h"
#include "login/road/CCNewLoginScene.h"
#include "state/Identity.h"
#include "support/BadWeb.h"

namespace {

struct LoginScene : LoginTest {
    CCNewLoginScene* scene = nullptr;
    void open(const std::string& account = "", const std::string& lastServer = "") {
        stage.device.answers["getAccountInfo"] = stage.device.answers["getVornId"] = account.c_str();
        stage.device.answers["getVornPw"] = "welcome";
        stage.device.answers["getServerId"] = lastServer.c_str();
        scene = show<CCNewLoginScene>();
        stage.run(0.1f);
    }
    std::string start() {
        stage.tap(game_str("newlogin.startgame").c_str());
        stage.run(0.5f);
        return User::s_serverInfo[GameServerInfo::Name];
    }
};

TEST_F(LoginScene, ANewPlayerStartsOnTheRecommendedServer) {
    const std::string all = "{ " + record("1", "Red Cliffs") + ", " + record("2", "Yellow River") + " }";
    answer("local all = " + all + " page('/restnew/mobileserverex', function(request) " +
           "return request.query.recommond == '1' and all[2] or all end)");
    open();
    EXPECT_TRUE(stage.shows(game_str("newlogin.welcome") + game_str("newlogin.welcome1")));
    EXPECT_TRUE(stage.shows(game_str("newlogin.lastlogin1")));
    EXPECT_EQ(start(), "Yellow River");
    server.accept();
    EXPECT_TRUE(stage.until([this] { return stage.shows("CCGameResLoading"); }));
}

TEST_F(LoginScene, ANewPlayerCanStartEvenIfTheAppStoreHasItsOwnLogin) {
    GlobelValue::current_chanel_flag = "KEPdumalzarvo";
    open();
    EXPECT_EQ(start(), "Red Cliffs");
}

TEST_F(LoginScene, AReturningPlayerEntersTheLastServerWithHisRole) {
    listServers(record("1", "Red Cliffs"), record("2", "Yellow River"));
    answer(
        "accounts.newcomer.roles = { { '2', 'role.1', 'Qian', '1', '1', '0' }, "
        "{ '2', 'role.2', 'Zhao', '1', '1', '0' } }");
    open("newcomer", "2");
    stage.device.answers["getAccountInfo"] = "role.2";  // the login name of his last role
    EXPECT_TRUE(stage.shows(game_str("newlogin.welcome") + "newcomer"));
    EXPECT_TRUE(stage.shows(game_str("newlogin.lastlogin")));
    EXPECT_EQ(start(), "Yellow River");
    EXPECT_EQ(User::s_loginname, "role.2");
    server.accept();
    EXPECT_TRUE(stage.until([this] { return stage.shows("CCGameResLoading"); }));

    // Below the cover picture, the login begins without a tap on the start button.
    User::s_serverInfo = {};
    show<CCNewLoginScene>();
    LoginRoad::cover(stage.scene());
    stage.run(0.5f);
    EXPECT_EQ(User::s_serverInfo[GameServerInfo::Name], "Yellow River");
}

TEST_F(LoginScene, AReturningPlayerFindsTheRoleInTheListOfServers) {
    User::s_vornPw.clear();
    open("newcomer", "1");
    stage.tap("Red Cliffs");
    stage.run(1);
    stage.tap("Close");  // closes a bulletin
    EXPECT_TRUE(stage.shows("Newcomer"));
    stage.tap("c54_1.png");
    EXPECT_EQ(User::s_loginname, "newcomer");
    EXPECT_EQ(User::s_vornPw, "welcome");  // the device saves this password for the next start
}

TEST_F(LoginScene, AnotherAccountDoesNotStartOnThePreviousAccountsServer) {
    User::s_vornPw.clear();
    listServers(record("1", "Red Cliffs"), record("2", "Yellow River") + ", " + record("3", "White Peak"));
    answer("accounts.newcomer.roles = { { '3', 'newcomer', 'Newcomer', '30', '1', '0' } }");
    open("beginner", "2");
    EXPECT_TRUE(stage.shows("Yellow River"));
    const auto tap = [this](const std::string& name) { stage.tap(name.c_str()), stage.run(0.5f); };
    tap(game_str("newlogin.exchangeaccount"));
    stage.tap(CCPoint{500, 300}), stage.type("newcomer");
    stage.tap(CCPoint{500, 225}), stage.type("welcome");
    tap(game_str("newlogin.entergame"));
    for (const char* name : {"Close", "c52_1.png"}) tap(name);  // closes a bulletin and the list of servers
    EXPECT_FALSE(stage.shows("Yellow River"));
    EXPECT_EQ(start(), "White Peak");
    EXPECT_EQ(User::s_loginname, "newcomer");
}

TEST_F(LoginScene, ThePlayerCanChangeHisAccountEvenIfTheServersCannotBeLoadedAgain) {
    open();  // loads only the recommended server
    const BadWeb servers("/mobileserverex", BadWeb::Error);
    Identity::use("newcomer", "welcome");
    User::s_lastLoginData = {{{"1", "Red Cliffs"}}};
    scene->welcome("newcomer");
    stage.run(0.5f);
    EXPECT_FALSE(stage.shows("CCComfirmDialog"));  // Its button would end the game.
    EXPECT_EQ(start(), "Red Cliffs");
}

TEST_F(LoginScene, ANewAccountStaysOnTheRecommendedServer) {
    const std::string all = "{ " + record("1", "Red Cliffs") + ", " + record("2", "Yellow River") + " }";
    answer("local all = " + all + " page('/restnew/mobileserverex', function(request) " +
           "return request.query.recommond == '1' and all[2] or all end)");
    open();
    EXPECT_TRUE(stage.shows("Yellow River"));
    manager.loadAllGameServer([](int32_t, const std::vector<GameServerInfo>&) {});
    stage.run(0.1f);
    Identity::use("wen", "secret");
    scene->welcome("wen");
    stage.run(0.1f);
    EXPECT_TRUE(stage.shows("Yellow River"));
}

TEST_F(LoginScene, TheListOfServersCannotBeOpenedBeforeTheServersHaveLoaded) {
    User::s_vornPw.clear();
    stage.device.answers["getVornId"] = "newcomer";
    stage.device.answers["getVornPw"] = "welcome";
    show<CCNewLoginScene>();
    stage.touchDown({351, 217}), stage.touchUp({351, 217});  // taps the place where the server's name will appear
    stage.run(0.5f);
    EXPECT_TRUE(stage.shows("Red Cliffs"));
    EXPECT_FALSE(stage.shows("CCExchangeServiverDialog") || stage.shows("CCProgress"));
}

TEST_F(LoginScene, IfTheRolesCannotBeLoadedTheGameDoesNotStart) {
    answer(
        "isDown = true page('/restnew/server', function() return isDown and '' or accounts.newcomer.roles, "
        "{ ErrorCode = 1000 }, isDown and 500 end)");
    open("newcomer", "1");
    start();
    EXPECT_TRUE(stage.shows(game_str("newlogin.linkerror")));
    EXPECT_FALSE(MyThread::isConnecting);
    answer("isDown = false");
    stage.tap("OK");
    start();
    EXPECT_EQ(User::s_loginname, "newcomer");
}

TEST_F(LoginScene, AWrongPasswordOpensTheAccountDialog) {
    open("beginner", "7");
    EXPECT_TRUE(stage.shows(game_str("newlogin.lastlogin1")));  // the list no longer has his last server
    User::s_vornPw = "old";
    start();
    EXPECT_TRUE(stage.shows(game_str("newlogin.relogin")));
    EXPECT_FALSE(stage.shows("CCProgress"));
    stage.tap("OK");
    stage.run(0.5f);
    EXPECT_TRUE(stage.shows("CCLoginAccountDialog"));
}

TEST_F(LoginScene, AServerThatNeedsAnotherVersionCannotBeEntered) {
    listServers(record("1", "Red Cliffs", "2", "0"));
    open();
    EXPECT_EQ(start(), "Red Cliffs");  // the server is shown, but can't be entered
    EXPECT_TRUE(stage.shows(game_str("newlogin.login.error.text1")));
    EXPECT_FALSE(stage.shows("CCProgress"));
    stage.tap("OK");
    EXPECT_TRUE(stage.shows("CCNewLoginScene"));
    EXPECT_FALSE(CCDirector::shared().hasEnded());
}

TEST_F(LoginScene, AServerCanBeEnteredAfterItHasReopened) {
    listServers(record("1", "Red Cliffs", "2"));
    open();
    start();
    EXPECT_TRUE(stage.shows(game_str("newlogin.login.error.text3")));
    stage.tap("OK");
    listServers(record("1", "Red Cliffs"));
    start();
    stage.tap("OK");  // the game has now learnt that the server is open
    EXPECT_EQ(start(), "Red Cliffs");
    server.accept();
    EXPECT_TRUE(stage.until([this] { return stage.shows("CCGameResLoading"); }));
}

TEST_F(LoginScene, TheMessageAboutAClosedServerIsNotHiddenByTheCoverPicture) {
    listServers(record("1", "Red Cliffs", "2"));
    stage.device.answers["getVornId"] = "newcomer";
    stage.device.answers["getVornPw"] = User::s_vornPw = "welcome";
    show<CCNewLoginScene>();
    LoginRoad::cover(stage.scene());
    stage.run(0.5f);
    EXPECT_TRUE(stage.shows(game_str("newlogin.login.error.text3")));
    EXPECT_FALSE(LoginRoad::isCovered());
}

TEST_F(LoginScene, TheGameEndsIfThereAreNoServers) {
    answer("page('/restnew/mobileserverex', function() return {} end)");
    open();
    EXPECT_TRUE(stage.shows(game_str("pretext.login.text12")));
    stage.tap("OK");
    EXPECT_TRUE(CCDirector::shared().hasEnded());
}

TEST_F(LoginScene, APlayerWithAPlatformAccountIsGreetedByHisNickname) {
    open();
    stage.device.answers["getAccountInfo"] = "zhao";
    stage.device.answers["getNickName"] = "Zilong";
    stage.device.answers["getIsPeltoLoginEnd"] = "true";
    scene->schedule(&CCNewLoginScene::waitOtherSdkLoginRes);
    EXPECT_TRUE(stage.until([this] { return stage.shows(game_str("newlogin.welcome") + "Zilong"); }));
    server.accept();
    EXPECT_TRUE(stage.until([this] { return stage.shows("CCGameResLoading"); }));
    EXPECT_EQ(MyThread::username, "zhao");
    EXPECT_EQ(GameUserData::s_pelto_userid, "zhao");
}

}  // namespace
