#include "net/CCCmdManager.h"

#include <chrono>

#include "engine/Notifications.h"
#include "net/Handlers.h"

static constexpr size_t mostArrivedBytes = 4 << 20;

void CCCmdManager::addSendCmd(Rorize::Buffer message) {
    std::lock_guard lock(s_door);
    if (!s_connected) return;
    sendCmdArray.push_back(std::move(message));
    s_toSend.notify_one();
}

std::optional<Rorize::Buffer> CCCmdManager::nextToSend(double seconds) {
    std::unique_lock lock(s_door);
    s_toSend.wait_for(lock, std::chrono::duration<double>(seconds),
                      [] { return !sendCmdArray.empty() || !s_connected; });
    if (sendCmdArray.empty() || !s_connected) return std::nullopt;
    Rorize::Buffer message = std::move(sendCmdArray.front());
    sendCmdArray.pop_front();
    return message;
}

void CCCmdManager::setConnected(bool connected) {
    std::lock_guard lock(s_door);
    s_connected = connected;
    s_toSend.notify_all();
    s_taken.notify_all();
}
bool CCCmdManager::isConnected() {
    std::lock_guard lock(s_door);
    return s_connected;
}

void CCCmdManager::arrived(std::string payload) {
    std::unique_lock lock(s_door);
    s_taken.wait(lock, [] { return s_arrivedBytes < mostArrivedBytes || !s_connected; });
    s_arrivedBytes += payload.size();
    s_arrived.push_back(std::move(payload));
}

void CCCmdManager::deliver() {
    static std::deque<std::string> open;  // taken over, not yet handled
    {
        std::lock_guard lock(s_door);
        for (std::string& payload : s_arrived) open.push_back(std::move(payload));
        s_arrived.clear();
        s_arrivedBytes = 0;
        s_taken.notify_all();
    }
    while (!open.empty()) {
        uint32_t id = 0;
        Rorize::Buffer message(std::move(open.front()));
        message.get(&id, 0, 4);
        const Handler* row = Handlers::find(id);
        if (row && row->busy && row->busy()) {
            open.front() = std::move(message.data);
            return;
        }
        open.pop_front();
        processCmd(message);
    }
}

void CCCmdManager::processCmd(Rorize::Buffer& message) {
    uint32_t id = 0;
    message.copyOut(&id, 4);
    const Handler* row = Handlers::find(id);
    if (!row) return;
    row->run(id, message);
    Notifications::shared().post("__CMD_ID__", make<ObserverParamStu>("__CMD_ID__", int(id)));
}
