#include <gtest/gtest.h>

#include <mutex>
#include <thread>
#include <utility>

#include "app/Settings.h"
#include "config/CCGameXmlConfig.h"
#include "engine/Clock.h"
#include "engine/Log.h"
#include "net/CCCmdManager.h"
#include "net/Handlers.h"
#include "net/MyThread.h"
#include "net/ServerConnection.h"
#include "net/Until.h"
#include "state/recruiting.h"
#include "support/GameServer.h"
#include "support/Stage.h"

namespace {

std::vector<std::string> received;
const Handlers rows{{999100, 999100, [](uint32_t, Rorize::Buffer& in) { received.push_back(in.data.substr(4)); }}};
std::string message(const std::string& text) { return GameServer::number(999100) + text; }
struct Hello {
    static constexpr uint32_t cmdId = 999101;
};

struct ConnectionTest : testing::Test {
    Stage stage;
    GameServer server;

    ConnectionTest() {
        MyThread::disConnectSocket();
        ServerConnection::betweenAttempts = ServerConnection::beforeRelogin = 0.01;
        received.clear();
        MyThread::SERVER_IP = "localhost";
        MyThread::SERVER_PORT = server.port;
        MyThread::isWalled = false;
        MyThread::username = "abc";
    }
    ~ConnectionTest() override {
        MyThread::disConnectSocket();
        ServerConnection::untilKeepAlive = 10;
        ServerConnection::mostToGreet = 5;
    }
};

TEST_F(ConnectionTest, AfterTheLoginBothSidesExchangeMessages) {
    MyThread::initSocket();
    server.accept();
    EXPECT_EQ(server.read(4), std::string("\x02\0\0\0", 4));
    // The login waits for the tables and for the greeting.
    EXPECT_TRUE(stage.until([] { return CCGameXmlConfig::loadSteps >= 100; }));
    std::this_thread::sleep_for(std::chrono::milliseconds(50));
    EXPECT_TRUE(server.isSilent());
    server.write("hello");
    const std::string login = server.readFrame();
    ASSERT_EQ(login.size(), 20u + 179);
    EXPECT_EQ(login.substr(20 + 12, 6), std::string("\x03\0abc\0", 6));
    EXPECT_EQ(login.substr(20 + 143, 32),
              CCGameSysTools::getMD5String("0abc1" + Settings::get("login_digits") + Settings::get("signing_text")));
    const std::string signOfLife = server.readFrame();
    EXPECT_EQ(signOfLife.substr(20), GameServer::number(0));

    Protocol::send(Hello());
    const std::string hello = server.readFrame();
    EXPECT_EQ(hello[0], char(signOfLife[0] + 1));  // the frames are numbered
    std::string digest;
    CCGameSysTools::getMD5String(GameServer::number(999101), &digest);
    EXPECT_EQ(hello.substr(4), digest + GameServer::number(999101));

    server.writeFrame(message("one"));
    server.writeFrame(message("two"));
    EXPECT_TRUE(stage.until([] { return received.size() == 2; }));
    EXPECT_EQ(received, (std::vector<std::string>{"one", "two"}));
}

TEST_F(ConnectionTest, TheConnectionOpensOnlyIfTheGatewayAcceptsIt) {
    for (const char status : {6, 5}) {
        MyThread::isWalled = true;
        MyThread::initSocket();
        server.accept();
        const std::string address = "localhost:" + std::to_string(server.port);
        std::string request("\x02\0", 2);
        request +=
            GameServer::number(uint32_t(address.size() + 10)) + GameServer::number(17) + char(address.size()) + '\0';
        EXPECT_EQ(server.read(12 + address.size()), request + address);
        server.write(GameServer::number(6) + status + "x");
        EXPECT_EQ(server.read(4), status == 6 ? std::string("\x02\0\0\0", 4) : "");
        EXPECT_TRUE(stage.until([&] { return MyThread::isSocketOk == (status == 6); }));
    }
}

TEST_F(ConnectionTest, WithoutAValidReplyOfTheGatewayTheConnectionEnds) {
    const struct {
        const char* name;
        std::string answer;
        bool hangsUp;
    } cases[] = {{"nothing", "", true},
                 {"cut short", GameServer::number(6) + "\6", true},
                 {"no status", GameServer::number(4), false},
                 {"beyond all bounds", GameServer::number(0xfffffff4) + "\6", false},
                 {"another status", GameServer::number(5) + "\7", false}};
    for (const auto& [name, answer, hangsUp] : cases) {
        SCOPED_TRACE(name);
        MyThread::isWalled = true;
        MyThread::initSocket();
        server.accept();
        server.read(12 + ("localhost:" + std::to_string(server.port)).size());
        server.write(answer);
        if (hangsUp)
            server.hangUp();
        else
            EXPECT_EQ(server.read(4), "");
        EXPECT_TRUE(stage.until([] { return MyThread::isConnectedEnd && !MyThread::isSocketOk; }));
    }
}

TEST_F(ConnectionTest, TheConnectionEndsIfTheServerHangsUpWithoutAGreeting) {
    MyThread::initSocket();
    server.accept();
    EXPECT_EQ(server.read(4), std::string("\x02\0\0\0", 4));
    server.hangUp();
    EXPECT_TRUE(stage.until([] { return MyThread::isConnectedEnd && !MyThread::isSocketOk; }));
}

TEST_F(ConnectionTest, TheGameGivesUpAfterFiveFailedAttemptsToConnect) {
    MyThread::SERVER_PORT = 1;
    MyThread::initSocket();
    EXPECT_TRUE(stage.until([] { return MyThread::isConnectedEnd.load(); }));
    EXPECT_FALSE(MyThread::isConnected);
    EXPECT_FALSE(MyThread::isSocketOk);
    EXPECT_EQ(MyThread::connectTimes, 5);
}

std::mutex logDoor;
std::string logged;  // by several threads
std::string takeLog() {
    const std::lock_guard lock(logDoor);
    return std::exchange(logged, "");
}

// The log must lead to a wrong address in the list of servers.
TEST_F(ConnectionTest, TheLogTellsAWrongPortFromAServerWithAnotherProtocol) {
    watchLogLines([](const std::string& line) {
        const std::lock_guard lock(logDoor);
        logged += line + '\n';
    });
    const std::string name = "the game server localhost:" + std::to_string(server.port);
    ServerConnection::mostToGreet = 0.1;
    MyThread::initSocket();
    server.accept();
    std::this_thread::sleep_for(std::chrono::milliseconds(300));
    server.write("HTTP/1.1 400 Bad Request\r\nConnection: close\r\n\r\n");
    EXPECT_TRUE(stage.until([] { return MyThread::isConnectedEnd && !MyThread::isSocketOk; }));
    std::string log = takeLog();
    EXPECT_NE(log.find(name + " is silent"), log.npos) << log;
    EXPECT_NE(log.find(name + " speaks another protocol"), log.npos) << log;

    MyThread::SERVER_PORT = 1;
    MyThread::initSocket();
    EXPECT_TRUE(stage.until([] { return MyThread::isConnectedEnd.load(); }));
    const std::string failure = "no connection to the game server localhost:1: Connection refused\n";
    log = takeLog();
    const size_t at = log.find(failure);
    EXPECT_NE(at, log.npos) << log;
    EXPECT_EQ(log.find(failure, at + 1), log.npos) << log;
}

TEST_F(ConnectionTest, AnUnreadableMessageIsSkippedButAWrongLengthEndsTheConnection) {
    const std::string whole = CCGameSysTools::AES_CBC_ENCRYPY(message("whole"));
    const struct {
        const char* name;
        std::string bytes;
        bool survives, hangsUp = false;
    } cases[] = {
        {"does not decipher", GameServer::number(36) + std::string(32, 'x'), true},
        {"no room for a block", GameServer::number(4) + std::string(16, 'x'), false},
        {"not whole blocks", GameServer::number(21) + std::string(17, 'x'), false},
        {"beyond all bounds", GameServer::number(0xfffffff4) + std::string(16, 'x'), false},
        {"cut short", GameServer::number(36) + whole.substr(0, 5), false, true},
    };
    for (const auto& [name, bytes, survives, hangsUp] : cases) {
        SCOPED_TRACE(name);
        MyThread::initSocket();
        server.welcome();
        server.writeFrame(message("whole"));
        EXPECT_TRUE(stage.until([] { return !received.empty(); }));
        received.clear();
        server.write(bytes);
        if (survives) server.writeFrame(message("next"));
        if (hangsUp) server.hangUp();
        EXPECT_TRUE(stage.until([&] { return survives ? !received.empty() : !MyThread::isSocketOk; }));
    }
}

TEST_F(ConnectionTest, TheGameSendsAKeepAliveMessageIfTheConnectionIsSilent) {
    ServerConnection::untilKeepAlive = 0.05;
    MyThread::initSocket();
    server.welcome();
    EXPECT_EQ(server.readFrame().substr(20), GameServer::number(0));
    Clock::set(1000);
    server.writeFrame(GameServer::number(4) + GameServer::number(C_2_S_SHOP_ITEM_REFRESH) + GameServer::number(7));
    EXPECT_TRUE(stage.until([] { return GlobelValue::s_serverTimeDeltaT == 300; }));
}

TEST_F(ConnectionTest, TheSendingThreadStopsWithoutWaitingForTheNextKeepAliveMessage) {
    using RealTime = std::chrono::steady_clock;
    CCCmdManager::setConnected(true);  // without a connection, `nextToSend` returns at once
    const auto begin = RealTime::now();
    {
        std::jthread sender([](const std::stop_token& stop) { CCCmdManager::nextToSend(10, stop); });
    }
    EXPECT_LT(RealTime::now() - begin, std::chrono::seconds(5));
}

int forgotten = 0;
const Until area(AnotherRole, [] { ++forgotten; });

TEST_F(ConnectionTest, MessagesThatArrivedBeforeANewLoginAreDropped) {
    MyThread::initSocket();
    server.welcome();
    server.writeFrame(message("of the player before"));
    std::this_thread::sleep_for(std::chrono::milliseconds(50));
    GlobelValue::curRecruitPage = 7;
    forgotten = 0;
    MyThread::reInit();
    EXPECT_FALSE(MyThread::isConnectedEnd);
    EXPECT_EQ(GlobelValue::curRecruitPage, 1);
    EXPECT_EQ(forgotten, 0);  // the data of the role is kept, because the same role may log in again
    server.welcome();
    server.writeFrame(message("new"));
    EXPECT_TRUE(stage.until([] { return !received.empty(); }));
    EXPECT_EQ(received, std::vector<std::string>{"new"});
}

}  // namespace
