// Passes messages between the game and its network threads. One queue holds the messages to send, the other one those
// that have arrived.
//
// The game thread handles the arrived messages at the start of each frame. So handlers and screens need no locks.
#pragma once
#include <optional>
#include <stop_token>
#include <string>

#include "engine/CCObject.h"
#include "net/send.h"

// When a handler has run, the game posts the notification "__CMD_ID__" with an object of this class. `value` is the id
// of the message.
class ObserverParamStu : public CCObject {
public:
    ObserverParamStu(std::string notice, int number) : name(std::move(notice)), value(number) {}
    std::string name;
    int value;
};

class CCCmdManager {
public:
    // Queues a message, from any thread. Without a connection, the message is dropped.
    static void addSendCmd(Rorize::Buffer message);
    // Waits for the next message to send. Returns nothing if none came within `seconds`, or if the connection has
    // ended.
    static std::optional<Rorize::Buffer> nextToSend(double seconds, const std::stop_token& stop = {});
    static void login(const std::string& account);

    // Sets MyThread::isSocketOk, and wakes the network threads that wait in `nextToSend` or `arrived`.
    static void setConnected(bool connected);
    // Passes a decrypted message to the game thread. Blocks while 4 MB of messages wait to be handled, but not after
    // the connection has ended.
    static void arrived(std::string payload, const std::stop_token& stop = {});
    // Drops all messages that are not sent or not handled yet. Otherwise the next connection would send old requests.
    static void forgetWaiting();
    static void processCmd(Rorize::Buffer& message);
    // True if a message with this id has to wait for a later frame (see `Waits` in ui/Replies.cpp).
    static inline bool (*mustWait)(uint32_t id) = [](uint32_t) { return false; };
};
