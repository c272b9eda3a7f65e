#include "support/Stage.h"

#include <gtest/gtest.h>
#include <unistd.h>

#include <algorithm>
#include <cstdlib>
#include <filesystem>
#include <sstream>

#include "config/CCGameXmlConfig.h"
#include "engine/CCSprite.h"
#include "engine/CCTextField.h"
#include "engine/Clock.h"
#include "engine/Files.h"
#include "engine/Font.h"
#include "engine/Log.h"
#include "engine/Screen.h"
#include "engine/Touches.h"
#include "engine/Window.h"
#include "net/CCCmdManager.h"
#include "net/MyThread.h"
#include "peer/Peer.h"
#include "state/CCDataUitls.h"
#include "state/GlobelValue.h"

static constexpr int player = 1;

// Test programs run at the same time, so each one writes to its own folder.
static const struct OwnFolder {
    const pid_t owner = getpid();  // a copy of the process, made by `fork`, must not delete the folder
    const std::filesystem::path path = testing::TempDir() + "tests" + std::to_string(owner);

    OwnFolder() {
        std::filesystem::create_directories(path);
        setenv("TEST_TMPDIR", path.c_str(), 1);
    }
    ~OwnFolder() {
        std::error_code ignored;
        if (getpid() == owner) std::filesystem::remove_all(path, ignored);
    }
} ownFolder;

static void watchLog(const std::string& line) {
    if (!Stage::mayMissPictures && (line.starts_with("picture ") || line.starts_with("frame ")) &&
        line.ends_with("missing"))
        ADD_FAILURE() << line;
}

// `restartServer` saves the players in this file.
static std::string savedPlayers() { return testing::TempDir() + "servers" + std::to_string(getpid()); }

Stage::Stage(CCSize size) {
    if (size == CCSize{}) size = std::getenv("PHONE") ? CCSize{2400, 1080} : CCSize{800, 480};
    Clock::set(CCDataUitls::getTimeStampByDay(123, 10, 14, 9, 0, 0));  // nine o'clock in the present time zone
    GlobelValue::s_serverTimeDeltaT = 0;
    Chance::seed(1);
    Files::setPackage(PACKAGE_FOLDER);
    watchLogLines(watchLog);
    [[maybe_unused]] static const bool areTablesThere = (CCGameXmlConfig::LoadGameXmlConfig(), true);
    for (const char* sheet : {"UI/c_1.plist", "UI/d_1.plist", "UI/b.plist", "UI/MainUI.plist"})
        SpriteFrameCache::shared().addSheet(sheet);
    CCCmdManager::setConnected(true);
    Transfer::standIn = [this](const WebRequest& request) { return browse(request); };
    CCDirector& director = CCDirector::shared();
    director.setWinSize(size);
    GlobelValue::scaleX = size.width / 800;
    GlobelValue::scaleY = size.height / 480;
    Font::setPixelsPerPoint({GlobelValue::scaleX, GlobelValue::scaleY});
    director.runScene(make<CCScene>());
    frame();
}
Stage::~Stage() {
    // Forgets the last tap. Otherwise the next test's first tap in the same place could count as its second half.
    TouchDispatcher::shared().cancelAll();
    CCDirector::shared().purge();
    std::filesystem::remove(savedPlayers());  // otherwise a restarted server would load them in the next test
    CCCmdManager::forgetWaiting();
    CCCmdManager::setConnected(false);
    Transfer::standIn = nullptr;
    watchLogLines(nullptr);
    Clock::set(0);
}

void Stage::frame() {
    Clock::advance(1. / framesPerSecond);
    CCDirector::shared().frame(1 / framesPerSecond);
    answer();
}
void Stage::run(float seconds) {
    for (int frames = int(seconds * framesPerSecond + 0.5f); frames > 0; --frames) frame();
}
void Stage::settle() {
    constexpr int moment = 18, most = 600;
    for (int frames = 0, quiet = 0; quiet < moment && frames < most; ++frames) {
        const size_t before = sent.size();
        frame();
        quiet = sent.size() == before && !isAnyOnItsWay() ? quiet + 1 : 0;
    }
}
bool Stage::until(const std::function<bool()>& happened) {
    for (int tries = 0; tries < 5000 && !happened(); ++tries) {
        frame();
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    return happened();
}

// Passes the game's messages to the server, and lets the server's timers run.
void Stage::answer() {
    if (MyThread::isConnected) return;  // the test uses a real connection instead of this server
    while (auto message = CCCmdManager::nextToSend(0)) {
        sent.push_back(std::move(*message));
        server("");
        m_peer->receive(player, sent.back().data);
    }
    if (m_peer) m_peer->tick();
}
void Stage::moveServer(double distance) {
    server("");
    m_peer->distance = {distance, distance};
}
bool Stage::isAnyOnItsWay() const { return m_peer && m_peer->isAnyOnItsWay(); }
void Stage::server(const std::string& script) {
    if (!m_peer) {
        m_peer =
            std::make_unique<Peer>([] { return double(Clock::nowMillis()) / 1000; },
                                   [](const std::string& line) { ADD_FAILURE() << "the sample server: " << line; });
        m_peer->connect(player, [](std::string payload) { CCCmdManager::arrived(std::move(payload)); });
        m_peer->run("player = { link = " + std::to_string(player) + " } enter('newcomer')");
        if (const char* const manner = std::getenv("SERVER")) m_peer->run(manner);
    }
    if (!script.empty()) m_peer->run(script);
}
void Stage::restartServer() {
    const std::string file = savedPlayers();
    server("keepIn('" + file + "')");
    m_peer->tick();
    m_peer.reset();
    server("keepIn('" + file + "')");
}
size_t Stage::serverBytes() { return m_peer ? m_peer->bytesInUse() : 0; }
std::string Stage::atServer(const std::string& expression) {
    server("");
    return m_peer->value(expression);
}
WebReply Stage::browse(const WebRequest& request) {
    asked.push_back(request);
    server("");
    const size_t host = request.url.find("://") + 3, path = std::min(request.url.find('/', host), request.url.size());
    std::string headers = "Host: " + request.url.substr(host, path - host);
    for (const std::string& line : request.headers) headers += "\r\n" + line;
    const Peer::Page page = m_peer->browse(request.method, request.url.substr(path), headers, request.body);
    if (!page.status)
        ADD_FAILURE() << "no web page answers this address; add page(...) in peer/answers/: " << request.url;
    if (page.status <= 0) return {};
    WebReply reply{page.status, {}, page.body};
    std::istringstream lines(page.headers);
    for (std::string line; std::getline(lines, line);) reply.addHeader(line);
    return reply;
}
static uint32_t idOf(const Rorize::Buffer& message) {
    uint32_t id = 0;
    message.get(&id, 0, 4);
    return id;
}
int Stage::timesSent(uint32_t id) const { return int(std::ranges::count(sent, id, idOf)); }
Rorize::Buffer Stage::lastSent(uint32_t id) {
    const auto message = std::ranges::find(sent.rbegin(), sent.rend(), id, idOf);
    if (message != sent.rend()) return Rorize::Buffer(message->data.substr(4));
    ADD_FAILURE() << "the game has not sent message " << id;
    return {};
}

bool Stage::shows(const std::string& name) const { return Screen::find(name).node; }
std::vector<std::string> Stage::texts() const {
    std::vector<std::string> all;
    for (const Screen::Item& item : Screen::items())
        if (std::string text = item.node->shownText(); item.visible && !text.empty()) all.push_back(std::move(text));
    return all;
}
bool Stage::mentions(const std::string& part) const {
    return std::ranges::any_of(texts(), [&](const std::string& text) { return text.find(part) != text.npos; });
}
Picture Stage::picture() {
    static CCSize open;
    const CCSize size = CCDirector::shared().getWinSize();
    if (open != size) {
        Window::close();
        setenv("SDL_VIDEODRIVER", "offscreen", 1);
        EXPECT_TRUE(Window::open("stage", size));
        open = size;
    }
    frame();
    return Window::picture();
}
void Stage::shoot(const std::string& file) { Files::write(file, picture().toPng()); }

CCPoint Stage::toPoints(CCPoint pixels) { return {pixels.x / GlobelValue::scaleX, pixels.y / GlobelValue::scaleY}; }
static Screen::Item inPoints(const Screen::Item& item) {
    const auto [width, height] = Stage::toPoints({item.size.width, item.size.height});
    return {item.node,       item.depth,
            item.visible,    Stage::toPoints(item.anchor),
            {width, height}, Stage::toPoints(item.middle)};
}
Screen::Item Stage::find(const std::string& name) { return inPoints(Screen::find(name)); }
std::vector<Screen::Item> Stage::items() {
    std::vector<Screen::Item> all = Screen::items();
    std::ranges::transform(all, all.begin(), inPoints);
    return all;
}
static CCPoint inView(CCPoint at) {
    return CCDirector::shared().convertToGL({at.x * GlobelValue::scaleX, at.y * GlobelValue::scaleY});
}
void Stage::touchDown(CCPoint at, int id) { TouchDispatcher::shared().began(id, inView(at)); }
void Stage::touchMove(CCPoint at, int id) { TouchDispatcher::shared().moved(id, inView(at)); }
void Stage::touchUp(CCPoint at, int id) { TouchDispatcher::shared().ended(id, inView(at)); }
void Stage::tap(CCPoint at) {
    touchDown(at);
    if (hasFinger) {
        run(0.1f);
        at = at + CCPoint{3, -2};
        touchMove(at);
    }
    touchUp(at);
    frame();
}
void Stage::tapTwice(CCPoint at) {
    tap(at);
    run(0.1f);
    tap(at + CCPoint{10, 10});
}
void Stage::type(const std::string& text) {
    Keyboard& keyboard = Keyboard::shared();
    ASSERT_TRUE(keyboard.field()) << "no text field is active; tap one before you type";
    while (!keyboard.field()->getString().empty()) keyboard.deleteBackward();
    keyboard.insert(text);
    frame();
}
CCPoint Stage::placeOf(const char* name, std::source_location line) const {
    const Screen::Item item = find(name);
    if (!item.node)
        ADD_FAILURE_AT(line.file_name(), int(line.line())) << "nothing shows \"" << name << '"' << Screen::summary();
    return item.middle;
}
