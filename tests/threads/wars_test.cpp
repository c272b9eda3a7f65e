// Plays three wars over real connections, with a thousand messages a second. Meanwhile, other threads download and
// unpack pictures. Run it with the thread sanitizer to find data races (docs/testing.md).
#include <unistd.h>

#include <atomic>
#include <filesystem>
#include <future>
#include <regex>
#include <thread>

#include "app/CCGameSysTools.h"
#include "app/Settings.h"
#include "app/Sheets.h"
#include "engine/CCTexture.h"
#include "engine/Clock.h"
#include "engine/Files.h"
#include "engine/Notifications.h"
#include "features/war_fight/WarFightBattleFieldLayer.h"
#include "hud/CCGamePublicWidget.h"
#include "net/MyThread.h"
#include "peer/Connections.h"
#include "state/GlobelValue.h"
#include "state/war_fight.h"
#include "support/PlayerTest.h"
#include "ui/Openable.h"
#include "web/CCReourceManager.h"
#include "web/GetFile.h"

// Ignores memory leaks of the graphics driver.
extern "C" const char* __lsan_default_suppressions() { return "leak:_dri.so\nleak:libgallium\n"; }

namespace {

namespace fs = std::filesystem;
using namespace std::chrono_literals;
using RealTime = std::chrono::steady_clock;

// Records the messages that the server sends by itself, like the news of the war. `listen()` starts a new record.
// `flood(upTo)` repeats the recorded messages until it has sent `upTo` messages.
constexpr const char* Floods = R"(
    local news, told, isNews = {}, 0, false
    local plain, plainTick = transmit, tick
    function transmit(link, bytes)
        if isNews then news[#news + 1] = { link, bytes } end
        plain(link, bytes)
    end
    function tick() isNews = true plainTick() isNews = false end
    function listen() news, told = {}, 0 end
    function flood(upTo)
        for number = told + 1, upTo do plain(unpack(news[number % #news + 1])) end
        told = upTo
    end
    math.randomseed(1)
)";

// The sample servers, in a thread of their own and with real sockets.
class Servers {
public:
    Servers() { run(Floods); }
    void run(const std::string& script) {
        std::packaged_task<void(Peer&)> task([&](Peer& peer) { peer.run(script); });
        const std::future<void> end = task.get_future();
        m_task = &task;
        end.wait();
    }
    void flood(int messages) { m_flood = messages; }

private:
    void serve(const std::stop_token& stop) {
        Peer peer([] { return double(Clock::now()); }, [](const std::string& line) { ADD_FAILURE() << line; });
        peer.folder = m_folder;
        Sockets sockets;
        const std::string &address = Settings::get("debug_server"), &web = Settings::get("web_address");
        EXPECT_TRUE(sockets.listen(address, std::stoi(Settings::get("debug_port")),
                                   [&] { return std::make_unique<GameConnection>(peer); }));
        EXPECT_TRUE(sockets.listen(address, std::stoi(web.substr(web.rfind(':') + 1)),
                                   [&] { return std::make_unique<WebConnection>(peer); }));
        for (auto began = RealTime::now(); !stop.stop_requested(); sockets.wait(1)) {
            if (auto* task = m_task.exchange(nullptr)) std::exchange(*task, {})(peer);
            peer.tick();
            if (m_flood)
                peer.run("flood(" + to_str(std::min<int64_t>(m_flood, (RealTime::now() - began) / 1ms)) + ")");
            else
                began = RealTime::now();
        }
    }

    const std::string m_folder = Files::package() + "assets/";
    std::atomic<std::packaged_task<void(Peer&)>*> m_task = nullptr;
    std::atomic<int> m_flood = 0;
    std::jthread m_thread{[this](const std::stop_token& stop) { serve(stop); }};
};

struct Arrivals : CCObject {
    Arrivals() {
        Notifications::shared().add(this, "__CMD_ID__", [this](CCObject*) { ++handled; });
    }
    int handled = 0;
};

class Wars : public ServerTest {
protected:
    Wars() {
        fs::create_directories(m_folder / "assets");
        // Each process uses its own local address, so that this test can run in several working trees at once.
        const std::string address = "127.3." + to_str(getpid() / 250 % 250) + "." + to_str(getpid() % 250 + 1);
        Files::write(m_folder / "settings.ini",
                     std::regex_replace(*Files::read(SETTINGS_FILE), std::regex("127.0.0.1"), address));
        Settings::load(m_folder / "settings.ini");
        servers.emplace();
        Transfer::standIn = nullptr;
        deliverWithoutPortraits();
        setenv("GALLIUM_NOOP", "1", 1);
        stage.picture();  // opens the drawing surface; without it, the game doesn't unpack pictures in the background
    }
    ~Wars() override {
        MyThread::disConnectSocket();
        fs::remove_all(m_folder);
    }

    void logIn() {
        MyThread::SERVER_IP = Settings::get("debug_server");
        MyThread::SERVER_PORT = std::stoi(Settings::get("debug_port"));
        MyThread::username = "veteran";
        MyThread::initSocket();
        // Run no frames before the game is connected. Otherwise the login could go to the server inside `stage`.
        while (!MyThread::isConnectedEnd) std::this_thread::sleep_for(1ms);
        ASSERT_TRUE(comes([] { return GlobelValue::s2c_msg[S_2_C_CHAR_LOAD_END]; }));
        addLastingSheets();
        CCGamePublicWidget::load();
    }
    void enter(const char* screen, const char* field) {
        Openable::open(screen);
        ASSERT_TRUE(comes([&] { return stage.shows(field); })) << field;
    }
    // Sends a thousand messages a second, while pictures are downloaded and unpacked. The game must handle all
    // messages, and the layer `field` must stay open.
    void flood(const char* field) {
        SCOPED_TRACE(field);
        servers->run("listen()");
        const int64_t heardEnough = Clock::now() + 20;
        while (Clock::now() < heardEnough) longFrame();
        ASSERT_TRUE(stage.shows(field));

        const char* const seconds = std::getenv("WAR_SECONDS");
        const int messages = 1000 * (seconds ? std::atoi(seconds) : 1);
        const Ref<Arrivals> arrivals = make<Arrivals>();
        const int64_t fetchedBefore = GetFile::receivedBytes();
        const auto began = RealTime::now();
        servers->flood(messages);
        int frames = 0;
        EXPECT_TRUE(comes([&] {
            if (frames++ % 10 == 0) showNewPictures();
            return arrivals->handled >= messages && GetFile::receivedBytes() > fetchedBefore;
        })) << arrivals->handled;
        std::printf("%s: %d messages and %d frames in %ld ms\n", field, arrivals->handled, frames,
                    long((RealTime::now() - began) / 1ms));
        servers->flood(0);
        EXPECT_TRUE(stage.shows(field));
    }

    std::optional<Servers> servers;

private:
    bool comes(const std::function<bool()>& happened) {
        for (const auto end = RealTime::now() + 5min; RealTime::now() < end; std::this_thread::sleep_for(10ms)) {
            if (happened()) return true;
            stage.frame();
        }
        return false;
    }
    void longFrame() {
        Clock::advance(0.25);
        servers->run("");  // waits for the servers, so that they keep up with the clock
        CCDirector::shared().frame(0.25f);
    }
    void deliverWithoutPortraits() {
        const fs::path whole = Files::package() + "assets";
        for (const fs::directory_entry& entry : fs::recursive_directory_iterator(whole)) {
            const fs::path name = entry.path().lexically_relative(whole);
            if (entry.is_directory()) {
                fs::create_directories(m_folder / "assets" / name);
                fs::create_directories(m_folder / name);
            } else if (name.string().starts_with("Image/General/")) {
                m_portraits.push_back(name);
            } else {
                fs::create_symlink(entry, m_folder / "assets" / name);
            }
        }
        Files::setPackage(m_folder / "");
        Files::setStorage(m_folder / "");
    }
    void showNewPictures() {
        if (m_pictures) m_pictures->removeFromParent();
        TextureCache::shared().removeUnused();
        m_pictures = add(stage.scene(), make<CCNode>());
        const std::string portrait = m_portraits[++m_shown % m_portraits.size()];
        if (GetFile::FileExist(portrait)) GetFile::forget(portrait);
        m_pictures->addChild(CCReourceManager::spriteWithFile(portrait));
        m_pictures->addChild(CCSprite::fromFile("Image/GZM" + to_str(m_shown % 7 + 1) + ".jpg"));
    }

    const fs::path m_folder = testing::TempDir() + "wars_test_" + to_str(getpid());
    std::vector<fs::path> m_portraits;
    Weak<CCNode> m_pictures;
    size_t m_shown = 0;
};

TEST_F(Wars, TheBattlefieldsStayOpenWhileAThousandMessagesASecondArrive) {
    ASSERT_NO_FATAL_FAILURE(logIn());

    ASSERT_NO_FATAL_FAILURE(enter("CityBattleFightScene", "CityBattleFightLayer"));
    flood("CityBattleFightLayer");

    ASSERT_NO_FATAL_FAILURE(enter("CSBattleEnterScene", "CSBattleFightLayer"));
    flood("CSBattleFightLayer");

    CCGameSysTools::jniSetValue("WorldCityFirstPlay", 1);
    servers->run(R"(
        player.defence.battle, player.crossBattle.standStill = nil, true
        war = player.worldWar
        war.lord, war.ends, war.armies = 1, now() + 9999, { worldWar.newArmy(1, 3) }
        asks(C_2_S_WORLD_CITY_BATTLE_APPLY, u32(3), u32(0))
    )");
    ASSERT_NO_FATAL_FAILURE(enter("WarFightScene", "WarFightUILayer"));
    CCDirector::shared().pushScene(make<WarFightBattleFieldScene>(3));
    servers->run("war.battles[1].starts, war.battles[1].step = now(), 4");
    flood("WarFightBattleFieldLayer");
    EXPECT_FALSE(GlobelValue::s_worldCityBattleReports.empty());
}

}  // namespace
