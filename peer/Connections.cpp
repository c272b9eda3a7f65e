#include "peer/Connections.h"

#include <cstdio>
#include <cstring>

#include "app/CCGameSysTools.h"

static constexpr size_t mostBytes = 1 << 20;

static uint32_t numberAt(const std::string& bytes, size_t at) {
    uint32_t number = 0;
    std::memcpy(&number, bytes.data() + at, 4);
    return number;
}
static std::string bytesOf(uint32_t number) { return {reinterpret_cast<const char*>(&number), 4}; }

GameConnection::GameConnection(Peer& peer, int server) : m_peer(peer), m_link(++s_links), m_server(server) {
    peer.connect(m_link, [this](std::string payload) {
        const std::string sealed = CCGameSysTools::AES_CBC_ENCRYPY(payload);
        out += bytesOf(uint32_t(sealed.size() + 4)) + sealed;
    });
}

bool GameConnection::open() {
    if (in.size() < 4) return false;
    if (in.starts_with(std::string("\2\0\0\0", 4))) {
        in.erase(0, 4);
        out += "welcome here";
        m_peer.run("chosenServer = '" + std::to_string(m_server) + "'");
        return m_isOpen = true;
    }
    // The game uses a gateway, and first asks it to forward the connection. Accept in the gateway's place, then read
    // the four bytes that follow.
    if (in.size() < 12 || in.size() < size_t(numberAt(in, 2)) + 2) return false;
    in.erase(0, size_t(numberAt(in, 2)) + 2);
    out += bytesOf(5) + '\6';
    return open();
}

bool GameConnection::refuse(const char* why) const {
    std::fprintf(stderr, "closed connection %d, because the game sent %s\n", m_link, why);
    return false;
}

bool GameConnection::arrived() {
    if (!m_isOpen && !open()) return in.size() < mostBytes;
    while (in.size() >= 4) {
        const uint32_t length = numberAt(in, 0);
        if (length < 20 || length % 16 != 4 || length > mostBytes) return refuse("a frame of a wrong length");
        if (in.size() < length) return true;
        const std::string plain = CCGameSysTools::AES_CBC_DECRYPY(std::string_view(in).substr(4, length - 4));
        in.erase(0, length);
        if (plain.size() < 24) return refuse("a frame that cannot be deciphered");
        const std::string_view payload = std::string_view(plain).substr(20);
        std::string digest;
        CCGameSysTools::getMD5String(payload, &digest);
        if (plain.compare(4, 16, digest) != 0) return refuse("a frame with a wrong digest");
        m_peer.receive(m_link, payload);
    }
    return true;
}

bool WebConnection::arrived() {
    const size_t end = in.find("\r\n\r\n");
    if (end == std::string::npos) return in.size() < mostBytes;
    size_t length = 0;
    for (size_t line = in.find("\r\n"); line < end; line = in.find("\r\n", line + 2))
        if (strncasecmp(&in[line + 2], "content-length:", 15) == 0) length = std::strtoul(&in[line + 17], nullptr, 10);
    if (length > mostBytes) return false;
    if (in.size() < end + 4 + length) return true;
    const size_t blank = in.find(' '), second = in.find(' ', blank + 1);
    const std::string target = in.substr(blank + 1, second - blank - 1);
    const size_t lines = std::min(end, in.find('\n') + 1);
    Peer::Page page =
        m_peer.browse(in.substr(0, blank), target, in.substr(lines, end - lines), in.substr(end + 4, length));
    if (!page.status) {
        // Don't log the query: it may contain a password.
        std::fprintf(stderr, "no page for %s: add page(...) in peer/answers/\n",
                     target.substr(0, target.find('?')).c_str());
        page.status = 404;
    }
    if (page.status < 0) return false;
    out += "HTTP/1.1 " + std::to_string(page.status) + (page.status == 200 ? " OK\r\n" : " Failed\r\n") + page.headers +
           "Content-Length: " + std::to_string(page.body.size()) + "\r\nConnection: close\r\n\r\n" + page.body;
    return false;
}
