// The meeting point of the game and its connection: what waits to be sent, and what has arrived.
//
// The socket threads only move bytes. The game thread opens the messages at the start of each of its frames, so
// handlers, notifications and dialogs run one after the other and share the game state without a lock.
#pragma once
#include <optional>
#include <stop_token>
#include <string>

#include "engine/CCObject.h"
#include "net/send.h"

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
    // The oldest message that waits, or nothing when the time is over or the connection has ended.
    static std::optional<Rorize::Buffer> nextToSend(double seconds, const std::stop_token& stop = {});
    static void login(const std::string& account);

    // Opens or closes both ways: MyThread::isSocketOk.
    static void setConnected(bool connected);
    // Hands a deciphered message over to the game thread. It waits while the game has megabytes to open. A connection
    // that was told to stop hands over nothing more.
    static void arrived(std::string payload, const std::stop_token& stop = {});
    // Drops what is neither sent nor opened yet. It must not reach the next connection: the player may have asked anew.
    static void forgetWaiting();
    static void processCmd(Rorize::Buffer& message);
    // Whether somebody still has to read the last message of this kind: the next one waits for the next frame then.
    static inline bool (*isUnread)(uint32_t id) = [](uint32_t) { return false; };
};
