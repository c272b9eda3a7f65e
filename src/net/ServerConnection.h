// The life of one connection to the game server, on a thread of its own: connect, greet, then read until it ends, while
// a second thread sends what the game has queued.
#pragma once
#include <atomic>
#include <stop_token>
#include <string>

#include "net/Socket.h"

struct ServerAddress {
    std::string host;
    int port;
    bool isWalled;        // reached through the gateway
    std::string account;  // whose login it is
};

class ServerConnection {
public:
    // Seconds.
    static inline std::atomic<double> betweenAttempts = 3, beforeRelogin = 1, untilKeepAlive = 10;

    ServerConnection(ServerAddress server, std::stop_token stop)
        : m_server(std::move(server)), m_stop(std::move(stop)) {}
    void run();

private:
    bool connect();
    bool passGateway();
    bool greet();
    void receive();
    void send();
    void lose();

    const ServerAddress m_server;
    const std::stop_token m_stop;
    Socket m_socket;
    long m_greeted = 0;  // bytes
};
