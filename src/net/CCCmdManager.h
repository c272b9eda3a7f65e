// The meeting point of the game and its connection: what waits to be sent, and what has arrived.
//
// The socket threads only move bytes. The game thread opens the messages at the start of each of its frames, so
// handlers, notifications and dialogs run one after the other and share the game state without a lock.
#pragma once
#include <condition_variable>
#include <deque>
#include <mutex>
#include <optional>

#include "engine/CCObject.h"
#include "net/Message.h"

// What the notification "__CMD_ID__" carries after each handled message.
class ObserverParamStu : public CCObject {
public:
    ObserverParamStu(std::string notice, int number) : name(std::move(notice)), value(number) {}
    std::string name;
    int value;
};

class CCCmdManager {
public:
    // Queues a written message, from any thread. Without a connection it is dropped.
    static void addSendCmd(Rorize::Buffer message);
    // The next message to send, or nothing when `stop` was called meanwhile or the time is over.
    static std::optional<Rorize::Buffer> nextToSend(double seconds);
    static void setConnected(bool connected);
    static bool isConnected();

    // Hands a deciphered message over to the game thread. It waits while the game has megabytes to open.
    static void arrived(std::string payload);
    // The game thread's part, once a frame.
    static void deliver();
    static void processCmd(Rorize::Buffer& message);

private:
    static inline std::mutex s_door;
    static inline std::condition_variable s_toSend, s_taken;
    static inline std::deque<Rorize::Buffer> sendCmdArray;
    static inline std::deque<std::string> s_arrived;
    static inline size_t s_arrivedBytes = 0;
    static inline bool s_connected = false;
};

namespace Protocol {
template <class Message>
void send(const Message& message) {
    Rorize::Buffer buffer;
    message >> buffer;
    CCCmdManager::addSendCmd(std::move(buffer));
}
}  // namespace Protocol
