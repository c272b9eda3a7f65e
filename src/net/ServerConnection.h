// One connection to the game server. run() connects, exchanges greetings and receives messages until the connection
// ends. It needs a thread of its own. A second thread sends the messages that the game has queued.
#pragma once
#include <atomic>
#include <stop_token>
#include <string>

#include "net/Socket.h"

struct ServerAddress {
    std::string host;
    int port;
    bool isWalled;        // true if a gateway forwards the connection to the server
    std::string account;  // the login name
};

class ServerConnection {
public:
    // These times are in seconds. Tests shorten them.
    static inline std::atomic<double> betweenAttempts = 3, beforeRelogin = 1, untilKeepAlive = 10, mostToGreet = 5;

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
    std::string name() const { return "the game server " + m_server.host + ":" + std::to_string(m_server.port); }

    const ServerAddress m_server;
    const std::stop_token m_stop;
    Socket m_socket;
    // How many bytes of the server's greeting have arrived. When the first frame arrives, the greeting is over, and
    // this becomes `longestGreeting`.
    long m_greeted = 0;
};
