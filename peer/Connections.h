// What a connection says, apart from the socket that carries it.
#pragma once
#include "peer/Peer.h"
#include "peer/Sockets.h"

// A player's: perhaps a gateway's handshake, the opener and its greeting, then enciphered frames.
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

// One request to the web services.
class WebConnection : public Connection {
public:
    explicit WebConnection(Peer& peer) : m_peer(peer) {}
    bool arrived() override;

private:
    Peer& m_peer;
};
