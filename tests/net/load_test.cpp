// Sends thousands of messages over a real connection while scenes open and close. Run it with the thread sanitizer,
// too:
//
//     cmake -G Ninja -B build/thread -S . -DSANITIZE=thread && ninja -C build/thread test_net && build/thread/test_net
#include <gtest/gtest.h>

#include <atomic>
#include <thread>

#include "engine/Notifications.h"
#include "net/CCCmdManager.h"
#include "net/Handlers.h"
#include "net/MyThread.h"
#include "net/ServerConnection.h"
#include "support/GameServer.h"
#include "support/Stage.h"

namespace {

struct Rank {
    uint32_t id{};
    Text<36> name;
};
struct Packet_S2C_Ranks {
    static constexpr uint32_t cmdId = 999200;
    List<Rank> ranks;
};
struct Ask {
    static constexpr uint32_t cmdId = 999201;
};

// The handler moves each message in here, and the scenes read it when they are notified.
Packet_S2C_Ranks kept;
// Plain integers are enough, because the server's thread in the test below doesn't touch them.
// Only `welcomed` is shared with it.
int handledOfLoad = 0, shown = 0;
void ranks(Packet_S2C_Ranks& message) {
    kept = std::move(message);
    ++handledOfLoad;
}
const Handlers loadRows{take<ranks>(Packet_S2C_Ranks::cmdId)};

struct RankScene : CCScene {
    RankScene() {
        Notifications::shared().add(this, "__CMD_ID__", {this, &RankScene::refresh});
        schedule(&RankScene::ask, 0.05f);
    }
    void ask(float) { Protocol::send(Ask()); }
    // Counts a notification only if the last row arrived intact. `back()` needs at least one row,
    // and the test sends 20.
    void refresh(CCObject*) { shown += kept.ranks.back().name == "last"; }
    void onExit() override {
        // Without this, messages that arrive later would still call `refresh` on a scene that has
        // been left.
        Notifications::shared().removeAll(this);
        CCScene::onExit();
    }
};

TEST(Load, AllMessagesAreHandledEvenIfScenesKeepChanging) {
    constexpr int logins = 2, messages = 1000;
    Stage stage;
    GameServer server;
    ServerConnection::beforeRelogin = 0.01;
    MyThread::SERVER_IP = "127.0.0.1";
    MyThread::SERVER_PORT = server.port;
    MyThread::isWalled = false;
    handledOfLoad = shown = 0;

    Packet_S2C_Ranks sent;
    sent.ranks.resize(20);
    sent.ranks.back().name = "last";
    Rorize::Buffer bytes;
    sent >> bytes;
    std::atomic<int> welcomed = 0;
    // The thread uses `server`, `bytes` and `welcomed`. It is declared after them, so its
    // destructor joins it before they are destroyed.
    std::jthread world([&] {
        for (int login = 0; login < logins; ++login) {
            // On a busy machine, the game still handles the messages of the first login.
            while (!server.isCalled()) std::this_thread::sleep_for(std::chrono::milliseconds(1));
            server.welcome();
            ++welcomed;
            for (int i = 0; i < messages; ++i) {
                server.writeFrame(bytes.data);
                // Reads at most one request for each message written, so the traffic goes in both
                // directions.
                if (!server.isSilent()) server.readFrame();
                std::this_thread::sleep_for(std::chrono::milliseconds(1));
            }
        }
    });
    for (int login = 1, frames = 0; login <= logins; ++login) {
        login == 1 ? MyThread::initSocket() : MyThread::reInit();
        EXPECT_TRUE(stage.until([&] { return welcomed == login; }));
        const auto isOver = [&] {
            // The frame count runs on across both logins. Frames 10, 30 and 50 change the scene
            // with 0.1 as the second argument, frames 20, 40 and 60 with 0, so messages arrive
            // during both kinds of change.
            if (++frames % 10 == 0) CCDirector::shared().replaceScene(make<RankScene>(), frames % 20 ? 0.1f : 0);
            // The count isn't reset between the logins: 1000 messages are due after the first and
            // 2000 after the second. The second login therefore starts only when the first one's
            // messages are handled or the waiting has run out.
            return handledOfLoad == login * messages;
        };
        // Waits longer if the machine is busy.
        for (int patience = 10; patience && !stage.until(isOver); --patience) continue;
        EXPECT_EQ(handledOfLoad, login * messages);
    }
    // Each subscribed scene counts for itself, so `shown` has no exact value to expect. More than
    // 1000 proves that scenes kept being notified while they were replaced.
    EXPECT_GT(shown, messages);
    MyThread::disConnectSocket();
}

}  // namespace
