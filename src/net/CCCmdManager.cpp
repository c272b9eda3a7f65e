#include "net/CCCmdManager.h"

#include <chrono>
#include <condition_variable>
#include <deque>
#include <mutex>

#include "app/CCGameSysTools.h"
#include "app/DebugLog.h"
#include "app/Settings.h"
#include "engine/CCDirector.h"
#include "engine/Clock.h"
#include "engine/Notifications.h"
#include "net/CCCmdS_2_CProcess.h"
#include "net/Handlers.h"
#include "net/messages/login.h"
#include "net/MyThread.h"

Protocol::Packet_S2C_KeepActive G::s_keepActive;

static constexpr size_t mostArrivedBytes = 4 << 20;

static std::mutex s_door;
static std::condition_variable_any s_toSend, s_taken;
static std::deque<Rorize::Buffer> sendCmdArray, s_arrived;
static size_t s_arrivedBytes = 0;

// While a message is handled, `Arrived::now()` returns the time at which it arrived. The game may have been in the
// background since.
static int64_t s_handledArrival = 0;  // 0 while no message is handled
int64_t Arrived::now() { return s_handledArrival ? s_handledArrival : Clock::now(); }

void CCCmdManager::addSendCmd(Rorize::Buffer message) {
    std::lock_guard lock(s_door);
    if (!MyThread::isSocketOk) return;
    sendCmdArray.push_back(std::move(message));
    s_toSend.notify_one();
}
void Protocol::sendWritten(Rorize::Buffer message) { CCCmdManager::addSendCmd(std::move(message)); }

std::optional<Rorize::Buffer> CCCmdManager::nextToSend(double seconds, const std::stop_token& stop) {
    std::unique_lock lock(s_door);
    s_toSend.wait_for(lock, stop, std::chrono::duration<double>(seconds),
                      [] { return !sendCmdArray.empty() || !MyThread::isSocketOk; });
    if (sendCmdArray.empty() || !MyThread::isSocketOk || stop.stop_requested()) return std::nullopt;
    Rorize::Buffer message = std::move(sendCmdArray.front());
    sendCmdArray.pop_front();
    return message;
}

void CCCmdManager::login(const std::string& account) {
    Protocol::Packet_C2S_Login message;
    message.account = account;
    const std::string signature = CCGameSysTools::getMD5String(
        "0" + message.account.str() + "1" + Settings::get("login_digits") + Settings::get("signing_text"));
    std::copy_n(signature.data(), message.signature.size(), message.signature.data());
    Rorize::Buffer buffer;
    message >> buffer;
    // Put the login before all messages that screens have already queued. Otherwise the server would ignore them.
    // The four zero bytes after the login are a keep-alive message. The server answers it with its time.
    std::lock_guard lock(s_door);
    if (!MyThread::isSocketOk) return;
    sendCmdArray.insert(sendCmdArray.begin(), {std::move(buffer), Rorize::Buffer(std::string(4, '\0'))});
    s_toSend.notify_one();
}

void CCCmdManager::setConnected(bool connected) {
    std::lock_guard lock(s_door);
    MyThread::isSocketOk = connected;
    s_toSend.notify_all();
    s_taken.notify_all();
}

void CCCmdManager::arrived(std::string payload, const std::stop_token& stop) {
    std::unique_lock lock(s_door);
    s_taken.wait(lock, stop, [] { return s_arrivedBytes < mostArrivedBytes || !MyThread::isSocketOk; });
    if (stop.stop_requested()) return;
    s_arrivedBytes += payload.size();
    s_arrived.emplace_back(std::move(payload));
}
void CCCmdManager::forgetWaiting() {
    std::lock_guard lock(s_door);
    sendCmdArray.clear();
    s_arrived.clear();
    s_arrivedBytes = 0;
}

// Takes the oldest message out of the queue. Returns nothing if there is none, or if it has to wait.
static std::optional<Rorize::Buffer> takeNextArrived() {
    std::lock_guard lock(s_door);
    if (s_arrived.empty()) return std::nullopt;
    uint32_t id = 0;
    s_arrived.front().get(&id, 0, 4);
    const Handler* row = Handlers::find(id);
    if ((row && row->busy && row->busy(id)) || CCCmdManager::mustWait(id)) return std::nullopt;
    Rorize::Buffer message = std::move(s_arrived.front());
    s_arrived.pop_front();
    s_arrivedBytes -= message.data.size();
    s_taken.notify_all();
    return message;
}
// Messages that arrive during this call wait for the next frame.
static void deliver() {
    size_t count = 0;
    {
        std::lock_guard lock(s_door);
        count = s_arrived.size();
    }
    for (; count; --count) {
        auto message = takeNextArrived();
        if (!message) return;
        CCCmdManager::processCmd(*message);
    }
}
static const bool isDelivering = (CCDirector::shared().onFrameStart(deliver), true);

void CCCmdManager::processCmd(Rorize::Buffer& message) {
    uint32_t id = 0;
    message.copyOut(&id, 4);
    if (id == S_2_C_KEEP_ACTIVE) {
        G::s_keepActive << message;
        G::s_serverTimeDeltaT = int32_t(G::s_keepActive.serverTime - message.arrived);
        return;
    }
    const char* name = CCCmdS_2_CProcess::cmdName(id);
    debugLog("GET %s id=%u", name, id);
    if (const Handler* row = Handlers::find(id)) {
        s_handledArrival = message.arrived;
        row->run(id, message);
        if (message.wasShort()) debugLog("TOO SHORT %s id=%u size=%zu", name, id, message.data.size());
        if (row->marks) G::s2c_msg[id] = true;
        Notifications::shared().post("__CMD_ID__", make<ObserverParamStu>("__CMD_ID__", int(id)));
        s_handledArrival = 0;
    } else {
        debugLog("HAS NO PROCESS %s id=%u", name, id);
    }
    debugLog("END %s id=%u", name, id);
}
