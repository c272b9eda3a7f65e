// Breaks the connection to a sample server at many moments. The player must always get back to the city.
#include <unistd.h>

#include <thread>

#include "engine/Clock.h"
#include "login/road/CCGameLoginManager.h"
#include "login/road/LoginRoad.h"
#include "net/messages/character.h"
#include "net/MyThread.h"
#include "net/ServerConnection.h"
#include "peer/Connections.h"
#include "scenes/CCMainCtiyScene.h"
#include "state/GameUserData.h"
#include "state/GlobelValue.h"
#include "support/PlayerTest.h"
#include "ui/Openable.h"

namespace {

struct LostConnection : ServerTest {
    Peer peer{[] { return double(Clock::now()); }, [](const std::string& complaint) { ADD_FAILURE() << complaint; }};
    int connections = 0;
    Line line;
    Sockets sockets;

    LostConnection() {
        // The address depends on the process, so that this test can run several times at once.
        const std::string address = "127.4." + to_str(getpid() / 250 % 250) + "." + to_str(getpid() % 250 + 1);
        EXPECT_TRUE(sockets.listen(
            address, 9118,
            [this] {
                ++connections;
                return std::make_unique<GameConnection>(peer);
            },
            &line));
        GameUserData::s_serverInfo = {{"1", "Red Cliffs", address, "9118"}};
        GameUserData::s_loginname = "newcomer";
        ServerConnection::betweenAttempts = 0.01;
        Socket::mostSilence = 0.3;
        LoginRoad::forgetLogin();
    }
    ~LostConnection() override {
        MyThread::disConnectSocket();
        Socket::mostSilence = 18;
    }

    // Runs the game until the condition is true. Each time the game asks whether to connect again, presses OK.
    void play(const std::function<bool()>& until) {
        bool isDone = false;  // remembers the success, because `Stage::until` checks the condition once more
        ASSERT_TRUE(stage.until([&] {
            if (isDone) return true;
            sockets.wait(0);
            isDone = until();
            if (!isDone && isAsked()) stage.tap("OK");
            return isDone;
        }));
    }
    bool isAsked() const { return stage.shows(game_str("notice.socket.error")); }
    void logIn() {
        CCGameLoginManager::sharedLoginManager()->connectServer(nullptr);
        LoginRoad::showLoadingScene();
        play([this] { return connections == 1; });
    }
    // Gives `line` this command, and waits until the game has connected again.
    void breakLine(const char* how) {
        line.order(how);
        play([this, before = connections] { return connections > before; });
    }
    void comeToTheCity() {
        play([this] { return stage.shows("CCMainCtiyScene") && MyThread::isSocketOk; });
        stage.run(1.3f);  // waits until the scene has faded in
    }
    void openMarket() {
        ASSERT_TRUE(Openable::open("CCMarketDialog"));
        play([this] { return stage.shows("1.50(up)"); });
    }
    // Checks that the game and the server agree about the player's food.
    void expectTheBooks() {
        peer.run("assert(players.newcomer.food == " + to_str(GlobelValue::charInfo.food) + ", 'other food')");
    }
};
constexpr CCPoint More{602, 356}, Buy{716, 298};  // buttons of the market; More adds 1000 to the amount

TEST_F(LostConnection, LeadsBackToTheCity) {
    logIn();
    breakLine("reset 5");     // while the server greets the game
    breakLine("close 3000");  // while the server sends the player's data
    comeToTheCity();

    // The connection goes silent while a dialog is open. Then the server refuses all connections for a while.
    openMarket();
    line.order("silence 0");
    sockets.wait(0);  // makes the connection silent now, so that the purchase gets lost
    stage.tap(More);
    stage.tap(Buy);
    play([this] { return isAsked(); });
    line.order("refuse 0");
    play([this] { return stage.shows(game_str("pretext.entergame.text3")); });
    breakLine("mend");
    comeToTheCity();

    ASSERT_TRUE(Openable::open("WarFightScene"));
    play([this] { return stage.shows("WarFightScene"); });
    breakLine("close 0");
    comeToTheCity();
}

TEST_F(LostConnection, APurchaseHappensOnceOrNotAtAll) {
    logIn();
    comeToTheCity();
    const uint32_t before = GlobelValue::charInfo.food;

    openMarket();
    stage.tap(More);
    line.order("hang 0");  // the server doesn't read the player's next request
    stage.tap(Buy);
    breakLine("reset 0");
    comeToTheCity();
    EXPECT_EQ(GlobelValue::charInfo.food, before);
    expectTheBooks();

    openMarket();
    stage.tap(More);
    stage.tap(Buy);
    breakLine("close 1");  // the server's answer gets lost
    comeToTheCity();
    EXPECT_LE(GlobelValue::charInfo.food, before + 1000);
    expectTheBooks();
}

TEST_F(LostConnection, TheCityOpensEvenIfTheServersGreetingArrivesInParts) {
    line.order("hang 5");
    logIn();
    play([this] { return line.room() == 0; });
    std::this_thread::sleep_for(std::chrono::milliseconds(50));
    line.order("mend");
    comeToTheCity();
}

}  // namespace
