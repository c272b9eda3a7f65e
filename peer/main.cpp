// The sample game servers and web services, which only accept connections from this machine.
//
//     peer [FOLDER [LEAST MOST]]
//
// FOLDER has the files that the game can download. LEAST and MOST are the delay of messages to the game, in
// milliseconds. Commands on standard input break the connection to the game: see peer/Line.h. The program ends when the
// program that started it ends.
#include <poll.h>
#include <unistd.h>

#include <cstdio>
#include <cstdlib>
#include <filesystem>

#include "app/Settings.h"
#include "engine/Clock.h"
#include "peer/Connections.h"

static void hear(Line& line) {
    static std::string orders;
    char bytes[256];
    pollfd ready{STDIN_FILENO, POLLIN, 0};
    for (ssize_t length; poll(&ready, 1, 0) > 0 && (length = read(STDIN_FILENO, bytes, sizeof bytes)) > 0;)
        orders.append(bytes, size_t(length));
    for (size_t end; (end = orders.find('\n')) != orders.npos; orders.erase(0, end + 1))
        if (!line.order(orders.substr(0, end)))
            std::fprintf(stderr, "unknown command: %s; peer/Line.h lists the commands\n", orders.c_str());
}

int main(int count, char** arguments) {
    const std::string& webAddress = Settings::get("web_address");
    const std::string& address = Settings::get("debug_server");
    const int game = std::atoi(Settings::get("debug_port").c_str());
    const int web = std::atoi(webAddress.c_str() + webAddress.rfind(':') + 1);

    Peer peer([] { return double(Clock::nowMillis()) / 1000; },
              [](const std::string& line) { std::fprintf(stderr, "%s\n", line.c_str()); });
    if (!peer.isSound) return 1;
    peer.run(
        "keepIn((os.getenv('GAME_FOLDER') or os.getenv('HOME') .. '/.local/share/warring-kingdoms') .. "
        "'/servers.lua')");
    if (count > 1) peer.folder = std::filesystem::absolute(arguments[1]).string() + "/";
    if (count > 3) peer.distance = {std::atof(arguments[2]) / 1000, std::atof(arguments[3]) / 1000};
    if (peer.distance.most > 0) peer.run("changesLast = 'sometimes'");
    Line line;
    Sockets sockets;
    const auto browser = [&] { return std::make_unique<WebConnection>(peer); };
    constexpr int accountQueries = 5280;  // every game server answers web requests at this port, too
    const auto listenAs = [&](int server) {
        const std::string own = peer.value("addressOf(" + std::to_string(server) + ")");
        const auto greeter = [&peer, server] { return std::make_unique<GameConnection>(peer, server); };
        return sockets.listen(own, game, greeter, &line) && sockets.listen(own, accountQueries, browser);
    };
    if (!listenAs(1) || !listenAs(2) || !sockets.listen(address, web, browser)) {
        std::fprintf(
            stderr,
            "cannot listen on %s: the ports %d, %d and %d must be free, and the address must be this machine's\n",
            address.c_str(), game, web, accountQueries);
        return 1;
    }
    std::printf("the sample servers are ready: game on port %d, web on port %d\n", game, web);
    std::fflush(stdout);
    for (const pid_t parent = getppid(); getppid() == parent;) {
        hear(line);
        sockets.wait(peer.isAnyOnItsWay() ? 16 : 50);
        peer.tick();
    }
}
