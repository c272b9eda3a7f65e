// The protocols of the game server and of the web services. peer/Sockets.h transports their bytes.
#pragma once
#include "peer/Peer.h"
#include "peer/Sockets.h"

// The game's connection to the game server. If the game uses a gateway, the handshake with the gateway comes first.
// Then the game sends four fixed bytes, and the server answers with a greeting. After that come encrypted frames.
class GameConnection : public Connection {
public:
    explicit GameConnection(Peer& peer, int server = 1);
    ~GameConnection() override { m_peer.disconnect(m_link); }
    bool arrived() override;

private:
    bool open();
    bool refuse(const char* why) const;

    static inline int s_links = 0;
    Peer& m_peer;
    const int m_link, m_server;
    bool m_isOpen = false;
};

// One HTTP request to the web services.
class WebConnection : public Connection {
public:
    explicit WebConnection(Peer& peer) : m_peer(peer) {}
    bool arrived() override;

private:
    Peer& m_peer;
};
