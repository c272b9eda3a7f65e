#include "net/MyThread.h"

#include <condition_variable>
#include <mutex>
#include <optional>
#include <thread>

#include "app/DebugLog.h"
#include "config/CCGameXmlConfig.h"
#include "engine/Log.h"
#include "net/CCCmdManager.h"
#include "net/CCCmdS_2_CProcess.h"
#include "net/ServerConnection.h"
#include "net/Until.h"

std::string MyThread::SERVER_IP, MyThread::SERVER_IP_STR, MyThread::SERVER_ID = "1", MyThread::SERVER_NAME;
std::string MyThread::username, MyThread::REPORT_IP, MyThread::REPORT_SEA_IP;

// Lock this before you use the two variables below. A connection also locks it to change flags like `isConnected`, and
// changes them only if the game hasn't stopped the connection. Otherwise an old connection could overwrite the flags of
// its successor.
static std::mutex s_connectionDoor;
static std::optional<std::string> s_account;  // the login name, if the login has to wait for tablesReady()
static bool s_areTablesReady = false;

// The thread is a static variable of a function, so that it is destroyed before the global variables that it uses. Its
// destructor waits for the thread to end.
static std::jthread& connection() {
    static std::jthread thread;
    return thread;
}

void MyThread::connect(double pauseBefore) {
    disConnectSocket();
    isConnectedEnd = false;
    connectTimes = 0;
    if (SERVER_IP.empty()) {
        debugLog("ip is empty");
        isConnectedEnd = true;
        return;
    }
    isConnecting = true;
    ServerAddress server{SERVER_IP, SERVER_PORT, isWalled, username};
    std::jthread previous = std::move(connection());
    connection() = std::jthread([=, previous = std::move(previous)](std::stop_token stop) mutable {
        if (previous.joinable()) previous.join();
        if (pause(pauseBefore, stop)) ServerConnection(std::move(server), std::move(stop)).run();
    });
}

void MyThread::disConnectSocket() {
    {
        std::lock_guard lock(s_connectionDoor);
        connection().request_stop();
        s_account.reset();
        isConnected = isConnecting = false;
    }
    CCCmdManager::setConnected(false);
    CCCmdManager::forgetWaiting();
}

void MyThread::reInit() {
    disConnectSocket();
    reSetData();
    connect(ServerConnection::beforeRelogin);
}

bool MyThread::pause(double seconds, const std::stop_token& stop) {
    std::mutex door;
    std::unique_lock lock(door);
    std::condition_variable_any().wait_for(lock, stop, std::chrono::duration<double>(seconds), [] { return false; });
    return !stop.stop_requested();
}

void MyThread::connectEnded(bool succeeded, const std::stop_token& stop) {
    std::lock_guard lock(s_connectionDoor);
    if (stop.stop_requested()) return;
    isConnected = succeeded;
    if (succeeded) {
        debugLog("Connect socket success");
        if (isDebugOn())
            for (const uint32_t id : CCCmdS_2_CProcess::unhandled())
                debugLog("Command %s has none process", CCCmdS_2_CProcess::cmdName(id));
        connectTimes = 0;
        CCCmdManager::setConnected(true);
        startRequestThread();
    }
    isConnecting = false;
    isConnectedEnd = true;
}

void MyThread::lost(const std::stop_token& stop) {
    std::lock_guard lock(s_connectionDoor);
    if (!stop.stop_requested()) CCCmdManager::setConnected(false);
}

// Sends the login if tablesReady() has run. Otherwise tablesReady() sends it later.
void MyThread::greeted(const std::string& account, const std::stop_token& stop) {
    std::lock_guard lock(s_connectionDoor);
    if (stop.stop_requested()) return;
    if (s_areTablesReady)
        CCCmdManager::login(account);
    else
        s_account = account;
}
static void tablesReady() {
    std::lock_guard lock(s_connectionDoor);
    s_areTablesReady = true;
    if (s_account) CCCmdManager::login(*s_account);
    s_account.reset();
}

static void LoadXmlThread(std::stop_token stop) {
    debugLog("load game xml config");
    CCGameXmlConfig::LoadGameXmlConfig();
    logLine("load game xml config end");
    xml_load_status = 1;
    // Fill the rest of the loading bar smoothly.
    while (CCGameXmlConfig::loadSteps < 100 && MyThread::pause(0.1, stop)) ++CCGameXmlConfig::loadSteps;
    tablesReady();
}
void MyThread::startRequestThread() {
    static std::jthread loader(LoadXmlThread);  // static, so that the tables are loaded only once
}

void MyThread::reSetData() {
    Until::reached(EachLogin);
    REPORT_SEA_IP.clear();  // this host may belong to the previous server
}
