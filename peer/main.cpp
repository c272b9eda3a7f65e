// The stand-in for the game server and the web services, on this machine alone: peer [FOLDER]. Requests that no script
// answers get the file of that name from the folder. It ends with the program that started it.
#include <unistd.h>

#include <chrono>
#include <cstdio>
#include <cstring>

#include "app/CCGameSysTools.h"
#include "app/Settings.h"
#include "engine/Files.h"
#include "peer/Peer.h"
#include "peer/Sockets.h"

namespace {

uint32_t numberAt(const std::string& bytes, size_t at) {
    uint32_t number = 0;
    std::memcpy(&number, bytes.data() + at, 4);
    return number;
}
std::string bytesOf(uint32_t number) { return {reinterpret_cast<const char*>(&number), 4}; }

// A player's connection: perhaps a gateway's handshake, the opener and its greeting, then enciphered frames.
class GameConnection : public Connection {
public:
    explicit GameConnection(Peer& peer) : m_peer(peer), m_link(++s_links) {
        peer.connect(m_link, [this](std::string payload) {
            const std::string sealed = CCGameSysTools::AES_CBC_ENCRYPY(payload);
            out += bytesOf(uint32_t(sealed.size() + 4)) + sealed;
        });
    }
    ~GameConnection() override { m_peer.disconnect(m_link); }

    bool arrived() override {
        if (!m_isOpen && !open()) return true;
        while (m_isOpen && in.size() >= 4) {
            const uint32_t length = numberAt(in, 0);
            if (length < 20 || length % 16 != 4 || length > mostBytes) return refuse("a frame of a wrong length");
            if (in.size() < length) return true;
            const std::string plain = CCGameSysTools::AES_CBC_DECRYPY(std::string_view(in).substr(4, length - 4));
            in.erase(0, length);
            std::string digest;
            if (plain.size() < 24) return refuse("a frame that cannot be deciphered");
            CCGameSysTools::getMD5String(std::string_view(plain).substr(20), &digest);
            if (plain.compare(4, 16, digest) != 0) return refuse("a frame with a wrong digest");
            m_peer.receive(m_link, std::string_view(plain).substr(20));
        }
        return true;
    }

private:
    static constexpr uint32_t mostBytes = 1 << 20;

    bool open() {
        if (in.size() < 4) return false;
        if (in.compare(0, 4, std::string("\2\0\0\0", 4)) == 0) {
            in.erase(0, 4);
            out += "welcome here";
            return m_isOpen = true;
        }
        // A gateway answers that it has connected the player.
        if (in.size() < 12 || in.size() < numberAt(in, 2) + 2) return false;
        in.erase(0, numberAt(in, 2) + 2);
        out += bytesOf(5) + '\6';
        return open();
    }
    bool refuse(const char* why) {
        std::fprintf(stderr, "connection %d ends: %s\n", m_link, why);
        return false;
    }

    static inline int s_links = 0;
    Peer& m_peer;
    const int m_link;
    bool m_isOpen = false;
};

class WebConnection : public Connection {
public:
    WebConnection(Peer& peer, const std::string& folder) : m_peer(peer), m_folder(folder) {}

    bool arrived() override {
        const size_t end = in.find("\r\n\r\n");
        if (end == std::string::npos) return in.size() < 65536;
        size_t length = 0;
        for (size_t line = in.find("\r\n"); line < end; line = in.find("\r\n", line + 2))
            if (strncasecmp(&in[line + 2], "content-length:", 15) == 0)
                length = std::strtoul(&in[line + 17], nullptr, 10);
        if (length > 1 << 20) return false;
        if (in.size() < end + 4 + length) {
            if (strcasestr(in.c_str(), "expect: 100-continue") && out.empty()) out = "HTTP/1.1 100 Continue\r\n\r\n";
            return true;
        }
        const size_t blank = in.find(' '), second = in.find(' ', blank + 1);
        const std::string method = in.substr(0, blank), target = in.substr(blank + 1, second - blank - 1);
        Peer::Page page = m_peer.browse(method, target, in.substr(end + 4, length));
        if (!page.status) page = file(target);
        out += "HTTP/1.1 " + std::to_string(page.status) + (page.status == 200 ? " OK" : " Failed") + "\r\n" +
               page.headers + "Content-Length: " + std::to_string(page.body.size()) + "\r\nConnection: close\r\n\r\n" +
               (method == "HEAD" ? "" : page.body);
        return false;
    }

private:
    Peer::Page file(const std::string& target) const {
        const std::string path = target.substr(0, target.find('?'));
        if (!m_folder.empty() && path.find("..") == std::string::npos)
            if (auto bytes = Files::read(m_folder + path)) return {200, "", std::move(*bytes)};
        std::fprintf(stderr, "no answer to %s\n", path.c_str());
        return {404, "", ""};
    }

    Peer& m_peer;
    const std::string& m_folder;
};

int portOf(const std::string& address) { return std::atoi(address.c_str() + address.rfind(':') + 1); }

}  // namespace

int main(int count, char** arguments) {
    const std::string folder =
        count > 1 ? std::string(arguments[1][0] == '/' ? "" : std::string(getcwd(nullptr, 0)) + '/') + arguments[1]
                  : "";
    Peer peer([] { return std::chrono::duration<double>(std::chrono::system_clock::now().time_since_epoch()).count(); },
              [](const std::string& line) { std::fprintf(stderr, "%s\n", line.c_str()); });
    Sockets sockets;
    const int game = std::atoi(Settings::get("debug_port").c_str()), web = portOf(Settings::get("web_address"));
    const auto browser = [&] { return std::make_unique<WebConnection>(peer, folder); };
    constexpr int accountQueries = 5280;  // every game server answers them there
    if (!sockets.listen(game, [&] { return std::make_unique<GameConnection>(peer); }) ||
        !sockets.listen(web, browser) || !sockets.listen(accountQueries, browser)) {
        std::fprintf(stderr, "the ports %d, %d and %d must be free\n", game, web, accountQueries);
        return 1;
    }
    std::printf("the peer listens: game %d, web %d\n", game, web);
    std::fflush(stdout);
    for (const pid_t parent = getppid(); getppid() == parent;) {
        sockets.wait(100);
        peer.tick();
    }
}
