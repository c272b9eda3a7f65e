/*
 * Starts the game through DebugStartScene and plays the game server in the same process. A test
 * first shows the scene, which makes the game connect, then sends the server's replies and lets
 * frames run until the expected scene or message appears. The number of characters in the login's
 * reply decides where the player goes: to the city or to the creation of a character. The other
 * tests cover updates, the choice of a server by its saved address, and lost or impossible
 * connections.
 */
#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>

#include "app/Settings.h"
#include "config/game_str.h"
#include "engine/Files.h"
#include "login/creation/CCreateCharacterScene.h"
#include "login/road/DebugStartScene.h"
#include "net/MyThread.h"
#include "net/ServerConnection.h"
#include "scenes/CCMainCtiyScene.h"
#include "state/GlobelValue.h"
#include "support/GameServer.h"
#include "support/projectFolder.h"
#include "support/Stage.h"
#include "support/tables.h"

namespace {

struct DebugStart : testing::Test {
    Stage stage;
    GameServer server;

    // Adds the debug entries to a copy of the real settings. The process id in the file's name
    // keeps tests that run at the same time from overwriting each other's copy.
    void start(int port) {
        const std::string file = std::filesystem::temp_directory_path() / ("settings" + std::to_string(getpid()));
        std::ofstream(file) << *Files::read(projectFolder() / "content/settings.ini")
                            << "\ndebug_server = 127.0.0.1\ndebug_account = abc\ndebug_port = " << port << '\n';
        Settings::load(file);
        std::filesystem::remove(file);
        show(DebugStartScene::scene);
    }
    void show(CCScene* (*scene)()) {
        // Short waits let a lost connection be noticed and repeated within a test. The messages of
        // an earlier start are dropped, since they would count as replies to this one.
        ServerConnection::betweenAttempts = ServerConnection::beforeRelogin = 0.01;
        GlobelValue::s2c_msg.clear();
        CCDirector::shared().replaceScene(scene());
    }
    // Loads the usual settings again, so that the debug server doesn't remain for other tests.
    ~DebugStart() override {
        MyThread::disConnectSocket();
        Settings::load();
    }
    void answerLogin(int characters) {
        server.welcome();
        // After the message's number come a zero byte, the number of characters and 38 more zeros.
        // The braces matter: with parentheses, the string would be made of zero copies of a
        // character and be empty.
        server.writeFrame(GameServer::number(S_2_C_LOGIN_RESULT) + std::string{'\0', char(characters)} +
                          std::string(38, '\0'));
    }
};

TEST_F(DebugStart, LeadsToTheCityOrToTheCreationOfACharacter) {
    start(server.port);
    answerLogin(1);
    EXPECT_TRUE(stage.until([&] { return !server.isSilent(); }));
    // Skips the first 20 bytes of the frame and compares the rest, which must be the request for
    // the character's data.
    EXPECT_EQ(server.readFrame().substr(20), GameServer::number(C_2_S_LOAD_CHAR_INFO));
    server.writeFrame(GameServer::number(S_2_C_CHAR_LOAD_END));
    EXPECT_TRUE(stage.until([&] { return dynamic_cast<CCMainCtiyScene*>(stage.scene()); }));

    start(server.port);
    answerLogin(0);
    EXPECT_TRUE(stage.until([&] { return dynamic_cast<CCreateCharacterScene*>(stage.scene()); }));

    start(server.port);
    server.welcome();
    // Sets the mark by hand as if the message had arrived. It must follow start(), which clears
    // the marks.
    GlobelValue::s2c_msg[S_2_C_ACCOUNT_MULTI_INFO] = true;
    EXPECT_TRUE(stage.until([&] { return stage.shows("CCMultiLoginDialog"); }));
    server.hangUp();
    EXPECT_TRUE(stage.until([&] { return stage.shows(game_str("notice.socket.error")); }));
}

TEST_F(DebugStart, RenewsTheFilesOfTheSmallEditionFirst) {
    setTable(XML_NAME::XmlFiles, "<Files/>");
    setTable(XML_NAME::ResourceFiles, "<Files><File name='UI/absent.png'/></Files>");
    GlobelValue::s_gameIsSamll = "true";
    start(server.port);
    EXPECT_TRUE(stage.until([&] { return stage.shows("CCResourceCheck"); }));
    // The game must not connect before the check of the files is over, even though one listed
    // picture is absent.
    EXPECT_FALSE(server.isCalled());
    EXPECT_TRUE(stage.until([&] { return server.isCalled(); }));
    answerLogin(0);
    GlobelValue::s_gameIsSamll = "false";
    EXPECT_TRUE(stage.until([&] { return dynamic_cast<CCreateCharacterScene*>(stage.scene()); }));
}

TEST_F(DebugStart, ConnectsToTheServerWithTheSavedAddress) {
    GlobelValue::gameVersionName = "1.2.3";
    stage.device.answers["getAccountInfo"] = "zhao";
    stage.device.answers["getServerIp"] = "127.0.0.1";
    // The saved address belongs to the second row, so the game must choose server 6, although
    // server 5 comes first.
    stage.server(
        "page('/Updol', function() return { version = '1.2.3.1' } end)\n"
        "page('/rest/mobileserver', function() return { { '5', 'Far', '10.0.0.5', '1', '', '', '1', '', '' }, "
        "{ '6', 'Near', '127.0.0.1', '" +
        std::to_string(server.port) + "', '', '', '0', '', '' } }, { ErrorCode = 1000 } end)");
    show(DebugStartScene::accountScene);
    stage.run(0.1f);
    stage.tap(game_str("pretext.updategame.skip").c_str());
    answerLogin(0);
    EXPECT_TRUE(stage.until([&] { return dynamic_cast<CCreateCharacterScene*>(stage.scene()); }));
    EXPECT_EQ(MyThread::SERVER_ID, "6");
    EXPECT_EQ(MyThread::username, "zhao");
    EXPECT_TRUE(stage.device.wasCalled("setServerName(Near)"));

    MyThread::disConnectSocket();
    // Now the list is empty and no server has the saved address. The game ends once the player
    // confirms the message.
    stage.server(
        "page('/Updol', function() return { version = '1.2.2' } end)\n"
        "page('/rest/mobileserver', function() return {}, { ErrorCode = 1000 } end)");
    show(DebugStartScene::accountScene);
    stage.run(0.1f);
    stage.tap("确 定");
    EXPECT_TRUE(CCDirector::shared().hasEnded());
}

TEST_F(DebugStart, AfterALostConnectionThePlayerCanReconnect) {
    start(server.port);
    server.welcome();
    server.hangUp();
    ASSERT_TRUE(stage.until([&] { return stage.shows("当前网络状况不稳定，是否尝试重连？"); }));
    GlobelValue::s2c_msg[S_2_C_CHAR_LOAD_END] = true;  // the character's data arrived just before the connection broke
    stage.tap("确 定");
    // The reply reports no characters, so the way must lead to the creation scene. The old mark
    // set above would point to the city if it survived the reconnection.
    answerLogin(0);
    EXPECT_TRUE(stage.until([&] { return dynamic_cast<CCreateCharacterScene*>(stage.scene()); }));
}

TEST_F(DebugStart, TheGameEndsIfTheServerCannotBeReached) {
    // The test's own server listens on another port, so this attempt fails. The game must wait for
    // the player's tap before it ends.
    start(1);
    ASSERT_TRUE(stage.until([&] { return stage.shows("无法连接到服务器"); }));
    EXPECT_FALSE(CCDirector::shared().hasEnded());
    stage.tap("OK");
    EXPECT_TRUE(CCDirector::shared().hasEnded());
}

}  // namespace
