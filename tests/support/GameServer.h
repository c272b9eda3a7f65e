// A server for tests of real network connections. It listens on a free port of this machine, and serves one connection
// at a time. `accept` and `read` wait up to 5 seconds for the game.
#pragma once
#include <arpa/inet.h>
#include <gtest/gtest.h>
#include <poll.h>
#include <sys/socket.h>
#include <unistd.h>

#include <cstring>
#include <string>

#include "app/CCGameSysTools.h"

class GameServer {
public:
    GameServer() : m_listener(socket(AF_INET, SOCK_STREAM, 0)) {
        sockaddr_in address{};
        address.sin_family = AF_INET;
        address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
        socklen_t size = sizeof address;
        bind(m_listener, reinterpret_cast<sockaddr*>(&address), size);
        listen(m_listener, 4);
        getsockname(m_listener, reinterpret_cast<sockaddr*>(&address), &size);
        port = ntohs(address.sin_port);
        impatient(m_listener);
    }
    ~GameServer() {
        hangUp();
        close(m_listener);
    }
    void accept() {
        hangUp();
        m_game = ::accept(m_listener, nullptr, nullptr);
        impatient(m_game);
    }
    // True if a new connection from the game waits for `accept`.
    bool isCalled() const {
        pollfd calls{m_listener, POLLIN, 0};
        return poll(&calls, 1, 0) > 0;
    }
    void hangUp() {
        if (m_game >= 0) close(m_game);
        m_game = -1;
    }

    bool isSilent() const {
        char byte;
        return recv(m_game, &byte, 1, MSG_PEEK | MSG_DONTWAIT) <= 0;
    }
    std::string read(size_t length) {
        std::string bytes(length, '\0');
        const long there = recv(m_game, bytes.data(), length, MSG_WAITALL);
        bytes.resize(there > 0 ? size_t(there) : 0);
        return bytes;
    }
    void write(const std::string& bytes) {
        EXPECT_EQ(send(m_game, bytes.data(), bytes.size(), MSG_NOSIGNAL), long(bytes.size()));
    }

    // Returns the next message from the game, decrypted. The first 20 bytes are a running number and a digest.
    std::string readFrame() {
        uint32_t length = 0;
        const std::string head = read(4);
        std::memcpy(&length, head.data(), head.size());
        return length > 4 ? CCGameSysTools::AES_CBC_DECRYPY(read(length - 4)) : "";
    }
    void writeFrame(const std::string& message) {
        const std::string body = CCGameSysTools::AES_CBC_ENCRYPY(message);
        write(number(uint32_t(body.size() + 4)) + body);
    }
    // Accepts a connection, greets the game, and reads its login and its first keep-alive message.
    void welcome() {
        accept();
        EXPECT_EQ(read(4), std::string("\x02\0\0\0", 4));
        write("hello");
        EXPECT_EQ(readFrame().size(), 20u + 179);
        EXPECT_EQ(readFrame().substr(20), number(0));
    }

    static std::string number(uint32_t value) { return {reinterpret_cast<const char*>(&value), 4}; }
    int port;

private:
    static void impatient(int handle) {
        const timeval most{5, 0};
        setsockopt(handle, SOL_SOCKET, SO_RCVTIMEO, &most, sizeof most);
    }
    int m_listener, m_game = -1;
};
