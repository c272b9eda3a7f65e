// What a connection says, apart from the socket that carries it.
#pragma once
#include "peer/Peer.h"
#include "peer/Sockets.h"

// A player's: perhaps a gateway's handshake, the opener and its greeting, then enciphered frames.
class GameConnection : public Connection {
public:
    explicit GameConnection(Peer& peer);
    ~GameConnection() override { m_peer.disconnect(m_link); }
    bool arrived() override;

private:
    bool open();
    bool refuse(const char* why) const;

    static inline int s_links = 0;
    Peer& m_peer;
    const int m_link;
    bool m_isOpen = false;
};

// One request to the web services. What no script answers is a file of the folder.
class WebConnection : public Connection {
public:
    WebConnection(Peer& peer, const std::string& folder) : m_peer(peer), m_folder(folder) {}
    bool arrived() override;

private:
    Peer::Page file(const std::string& target) const;

    Peer& m_peer;
    const std::string& m_folder;
};
