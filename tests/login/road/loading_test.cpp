#include <algorithm>

#include "config/CCGameXmlConfig.h"
#include "engine/Clock.h"
#include "engine/Files.h"
#include "engine/Log.h"
#include "engine/Screen.h"
#include "login/creation/CCreateCharacterScene.h"
#include "login/LoginTest.h"
#include "login/road/CCGameChanglePlayerSence.h"
#include "login/road/CCGameResLoading.h"
#include "login/road/CCReloginLayer.h"
#include "login/road/CCSocketErrorLayer.h"
#include "login/servers/CCMultiLoginDialog.h"
#include "net/CCCmdManager.h"
#include "scenes/CCMainCtiyScene.h"
#include "state/GlobelValue.h"
#include "state/login.h"
#include "web/GetFile.h"

namespace {

struct Loading : LoginTest {
    Loading() {
        User::s_serverInfo = {{"1", "Red Cliffs", "127.0.0.1", std::to_string(server.port)}};
        User::s_loginname = "zhao";
    }
    ~Loading() override {
        CCGameXmlConfig::loadSteps = 100;
        xml_load_status = 99;
    }
    // Opens a scene that waits for a login.
    void begin(bool isRelogin) {
        if (isRelogin)
            CCGameChanglePlayerSence::enter();
        else
            show<CCGameResLoading>();
    }
    static float barWidth() {
        return static_cast<CCSprite*>(Screen::find("b21.png").node)->getTextureRect().size.width;
    }
    static void arrive(uint32_t message) { GlobelValue::s2c_msg[message] = true; }
};

TEST_F(Loading, TheProgressBarGrowsWithTheLoadedTables) {
    CCGameXmlConfig::loadSteps = 19;
    show<CCGameResLoading>();
    stage.run(0.5f);
    const float empty = barWidth();
    CCGameXmlConfig::loadSteps = 50;
    stage.run(0.25f);
    const float rising = barWidth();
    EXPECT_GT(rising, empty);
    stage.run(1);
    const float half = barWidth();
    EXPECT_GT(half, rising);
    stage.run(0.5f);
    EXPECT_EQ(barWidth(), half);
}

TEST_F(Loading, TheLoginLeadsToTheCityOrToTheCreationOfACharacter) {
    show<CCGameResLoading>();
    arrive(S_2_C_LOGIN_RESULT);
    EXPECT_TRUE(reaches<CCreateCharacterScene>());
    EXPECT_TRUE(stage.device.wasCalled("setIsNeedCheck(1.7.4.0)"));

    show<CCGameResLoading>();
    arrive(S_2_C_CHAR_LOAD_END);
    EXPECT_TRUE(reaches<CCMainCtiyScene>());

    LoginRoad::forgetLogin();
    show<CCGameResLoading>();
    arrive(S_2_C_ACCOUNT_MULTI_INFO);
    stage.run(0.1f);
    EXPECT_TRUE(stage.shows("CCMultiLoginDialog"));
}

TEST_F(Loading, AConnectionLostWhileLoadingIsRestored) {
    show<CCGameResLoading>();
    CCCmdManager::setConnected(false);
    xml_load_status = 1;
    stage.run(0.1f);
    server.welcome();
    admit(1);
    loadCharacter();
    EXPECT_TRUE(reaches<CCMainCtiyScene>());

    LoginRoad::forgetLogin();
    MyThread::disConnectSocket();
    User::s_serverInfo = {{"1", "Gone", ""}};
    show<CCGameResLoading>();
    xml_load_status = 1;
    EXPECT_TRUE(stage.until([this] { return stage.shows(game_str("pretext.login.text13")); }));
    EXPECT_EQ(shown(game_str("notice.socket.error")), 1);
}

TEST_F(Loading, ThePlayerCanQuitWithTheBackKeyWhileTheServerIsSilent) {
    for (const bool isRelogin : {false, true}) {
        begin(isRelogin);
        stage.run(10);
        EXPECT_EQ(shown(game_str("pretext.login.exit")), 0);
        CCDirector::shared().backKey();
        stage.frame();
        stage.tap("OK");
        EXPECT_TRUE(CCDirector::shared().hasEnded());
        CCDirector::shared().purge();
    }
}

TEST_F(Loading, TheGameEndsIfTheTablesCannotBeLoaded) {
    CCGameXmlConfig::s_isDownloadFailed = true;
    show<CCGameResLoading>();
    stage.run(0.1f);
    CCGameXmlConfig::s_isDownloadFailed = false;
    stage.tap("OK");
    EXPECT_TRUE(CCDirector::shared().hasEnded());
}

TEST_F(Loading, ThePlayerCanReconnectAfterALostConnection) {
    show<CCSocketErrorLayer>();
    arrive(S_2_C_CHAR_LOAD_END);  // the login is complete before the connection breaks
    stage.run(1);
    EXPECT_EQ(stage.texts().size(), 0u);
    CCCmdManager::setConnected(false);
    stage.run(2);
    EXPECT_EQ(shown(game_str("notice.socket.error")), 1);
    stage.tap("OK");
    EXPECT_TRUE(dynamic_cast<CCGameChanglePlayerSence*>(stage.scene()));
    stage.run(0.2f);
    server.welcome();
    admit(1);
    EXPECT_TRUE(dynamic_cast<CCGameChanglePlayerSence*>(stage.scene()));
    loadCharacter();
    EXPECT_TRUE(reaches<CCMainCtiyScene>());

    MyThread::disConnectSocket();
    show<CCSocketErrorLayer>();
    stage.run(0.6f);
    stage.tap("Cancel");
    EXPECT_TRUE(CCDirector::shared().hasEnded());
}

TEST_F(Loading, InSomeEditionsLoggingInAgainReturnsToTheStartScreen) {
    for (const auto& [channel, layer] : {std::pair("kepmorl", "CCGameEnter"), {"kepselbar", "CCGameLanch"}}) {
        GlobelValue::current_chanel_flag = channel;
        CCGameChanglePlayerSence::enter();
        EXPECT_TRUE(stage.until([this, layer = layer] { return stage.shows(layer); })) << channel;
    }
}

// In a special edition, the city hides some icons. So the game must know the edition before the city opens.
TEST_F(Loading, TheGameLearnsItsEditionFromAWebServiceWhileItLoads) {
    answer("page('/restnew/mobserverinfo', function() return { status = 0, data = { is_audi = 1 } } end)");
    show<CCGameResLoading>();
    EXPECT_TRUE(stage.until([] { return GlobelValue::s_isSpecialVersion; }));
    GlobelValue::s_isSpecialVersion = false;
}

TEST_F(Loading, LoggingInToAClassicServerSwitchesToTheClassicVersion) {
    User::s_serverInfo.fields.resize(15);
    User::s_serverInfo.fields[GameServerInfo::Classic] = "1";
    const auto isAboutPayments = [](const WebRequest& request) {
        return request.url.find("/mobserverinfo/server_id/1/") != std::string::npos;
    };
    for (const uint32_t end : {S_2_C_ACCOUNT_MULTI_INFO, S_2_C_LOGIN_RESULT, S_2_C_CHAR_LOAD_END}) {
        stage.asked.clear();
        CCGameChanglePlayerSence::enter();
        stage.run(0.3f);
        EXPECT_FALSE(std::ranges::any_of(stage.asked, isAboutPayments));  // there may be no network yet
        arrive(end);
        stage.run(0.3f);
        EXPECT_FALSE(stage.shows("CCGameChangePlayer") && end != S_2_C_ACCOUNT_MULTI_INFO);
        EXPECT_TRUE(std::exchange(GlobelValue::s_isClassicVersion, false)) << end;
        EXPECT_TRUE(std::ranges::any_of(stage.asked, isAboutPayments)) << end;
    }
}

TEST_F(Loading, IfPicturesOfTheRoleChoiceAreMissingTheLoginRestarts) {
    answer("page('/android/', function() return '', {}, 404 end)");
    show<CCGameResLoading>();
    const std::string package = Files::package();
    GetFile::downloadFile.clear();
    Files::setPackage(package + "nowhere/");
    addToScene(make<CCMultiLoginDialog>("UI/a/a416_2.png"), 56);
    Files::setPackage(package);
    EXPECT_TRUE(stage.until([this] { return stage.shows(game_str("download.texttext1")); }));
    stage.tap(CCPoint{400, 240});  // closes the engine's own message box
    stage.tap("OK");
    EXPECT_TRUE(dynamic_cast<CCGameChanglePlayerSence*>(stage.scene()));
}

TEST_F(Loading, IfTheServerIsGoneThePlayerCanTryAgainOrQuit) {
    User::s_serverInfo = {};
    CCGameChanglePlayerSence::enter();
    for (const char* answer : {"OK", "Cancel"}) {
        EXPECT_TRUE(stage.until([this] { return stage.shows(game_str("pretext.entergame.text3")); }));
        stage.tap(answer);
        EXPECT_FALSE(stage.shows(game_str("pretext.entergame.text3")));
    }
    EXPECT_TRUE(CCDirector::shared().hasEnded());
}

TEST_F(Loading, HalfAMinuteOfSilenceCountsAsALostConnection) {
    xml_load_status = 99;
    for (const bool isRelogin : {false, true}) {
        begin(isRelogin);
        stage.run(25);
        answer("send(S_2_C_ATHLETICS_GET_SERVER_TIME)");
        stage.run(25);
        EXPECT_EQ(shown(game_str("notice.socket.error")), 0);
        stage.run(6);
        EXPECT_EQ(shown(game_str("notice.socket.error")), 1);
    }
}

TEST_F(Loading, TimeInTheBackgroundDoesNotCountAsSilence) {
    xml_load_status = 99;
    begin(false);
    stage.run(5);
    Clock::advance(60);
    stage.run(20);
    EXPECT_EQ(shown(game_str("notice.socket.error")), 0);
    stage.run(10);
    EXPECT_EQ(shown(game_str("notice.socket.error")), 1);
}

TEST_F(Loading, ARefusedPlayerCanChooseAnotherServer) {
    xml_load_status = 99;
    for (const bool isRelogin : {false, true}) {
        begin(isRelogin);
        stage.run(0.3f);
        answer("send(S_2_C_LOGIN_RESULT, u8(1), u8(0), chars(38))");
        stage.run(0.6f);
        EXPECT_EQ(shown(game_str("notice.socket.error")), 0);
        EXPECT_EQ(shown(game_str("newlogin.loginfaith")), 1);
        stage.tap("OK");
        EXPECT_TRUE(stage.until([this] { return stage.shows("CCExchangeServiverDialog"); }));
        show<CCGameResLoading>();
        stage.run(1);
        EXPECT_EQ(shown(game_str("newlogin.loginfaith")), 0);  // the refusal of the previous login isn't shown again
    }
}

TEST_F(Loading, AnUnansweredOrRefusedLoginAppearsInTheLog) {
    static std::string logged;
    watchLogLines([](const std::string& line) { logged += line + '\n'; });
    xml_load_status = 99;
    begin(false);
    stage.run(32);
    EXPECT_EQ(logged, "the game server has not answered the login for 30 seconds\n");
    logged.clear();
    answer("send(S_2_C_LOGIN_RESULT, u8(3), u8(0), chars(38))");
    stage.run(0.3f);
    EXPECT_TRUE(logged.starts_with("the game server has refused the login with the result 3.")) << logged;
}

TEST_F(Loading, TheDialogAboutReconnectingClosesIfTheServerRepliesAgain) {
    xml_load_status = 99;
    for (const bool isRelogin : {false, true}) {
        LoginRoad::forgetLogin();
        begin(isRelogin);
        stage.run(32);
        EXPECT_EQ(shown(game_str("notice.socket.error")), 1);
        answer("enter('merged') asks(C_2_S_LOAD_MULTI_ACCOUNT)");
        stage.run(1);
        EXPECT_TRUE(stage.shows("CCMultiLoginDialog"));
        EXPECT_EQ(shown(game_str("notice.socket.error")), 0);
    }
}

TEST_F(Loading, ReconnectingAlsoClosesTheScenesBelowTheVisibleOne) {
    auto* city = make<CCScene>();
    const Weak<CCScene> below = city;
    CCDirector::shared().replaceScene(city);
    stage.frame();
    auto* board = make<CCScene>();
    board->addChild(make<CCSocketErrorLayer>());
    CCDirector::shared().pushScene(board);
    CCCmdManager::setConnected(false);
    stage.run(0.6f);
    stage.tap("OK");
    stage.frame();
    EXPECT_FALSE(below);
}

TEST_F(Loading, ChangingTheAccountBreaksOffALoginThatIsStillRunning) {
    manager.connectServer(nullptr);
    EXPECT_TRUE(MyThread::isConnecting);
    CCGameChanglePlayerSence::enter(true);
    EXPECT_FALSE(MyThread::isConnecting);
}

TEST_F(Loading, TheOlderLoginScreenForgetsThePreviousAccountsRoles) {
    MyThread::SERVER_IP = "127.0.0.1";
    MyThread::SERVER_PORT = server.port;
    arrive(S_2_C_CHAR_LOAD_END);
    User::s_bindServerInfo["1"].emplace_back();  // a role of the previous account
    show<CCReloginLayer>();
    EXPECT_TRUE(User::s_bindServerInfo.empty());
    stage.run(0.2f);
    server.welcome();
    admit(0);
    EXPECT_TRUE(reaches<CCreateCharacterScene>());

    show<CCReloginLayer>();
    stage.run(0.2f);
    arrive(S_2_C_ACCOUNT_MULTI_INFO);
    stage.run(0.2f);
    EXPECT_TRUE(stage.shows("CCMultiLoginDialog"));
}

}  // namespace
