/*
 * Serves the connections without threads: the sockets don't block, and the waiting happens in
 * poll(). Each wait() opens or shuts the doors, which are the listening sockets, polls them
 * together with the open connections, serves these, and accepts new ones last. serve() moves bytes
 * between a socket and the `in` and `out` of its Connection, within the room that its Line leaves.
 * The caller must repeat wait(), because nothing is read, sent or accepted outside it.
 */
#include "peer/Sockets.h"

#include <arpa/inet.h>
#include <poll.h>
#include <sys/socket.h>
#include <unistd.h>

#include <algorithm>
#include <utility>
#include <vector>

Sockets::~Sockets() {
    for (Door& door : m_doors) shut(door);
    for (const Open& open : m_open) close(open.socket);
}

bool Sockets::listen(const std::string& address, int port, Greeter greeter, Line* line) {
    if (!address.starts_with("127.")) return false;
    // The door stays in the list even if it can't open now, and each wait() tries again.
    return open(m_doors.emplace_back(Door{address, port, std::move(greeter), line}));
}
bool Sockets::open(Door& door) {
    door.socket = socket(AF_INET, SOCK_STREAM | SOCK_NONBLOCK | SOCK_CLOEXEC, 0);
    const int yes = 1;
    // Lets a door open again soon after it was shut, while old connections still occupy its port.
    setsockopt(door.socket, SOL_SOCKET, SO_REUSEADDR, &yes, sizeof yes);
    sockaddr_in address{};
    address.sin_family = AF_INET;
    address.sin_port = htons(uint16_t(door.port));
    address.sin_addr.s_addr = inet_addr(door.address.c_str());
    if (!bind(door.socket, reinterpret_cast<sockaddr*>(&address), sizeof address) && !::listen(door.socket, 16))
        return true;
    shut(door);
    return false;
}
void Sockets::shut(Door& door) {
    if (door.socket >= 0) close(std::exchange(door.socket, -1));
}

// False if the connection is over.
bool Sockets::serve(Open& open, short events) {
    Connection& connection = *open.connection;
    if (open.line) open.line->adjust(open.socket);
    if (open.line && open.line->endsAll()) return false;
    const size_t room = open.line ? open.line->room() : SIZE_MAX;
    if (!room) return true;
    if (events & (POLLIN | POLLHUP | POLLERR)) {
        char bytes[65536];
        const ssize_t length = recv(open.socket, bytes, sizeof bytes, 0);
        if (length == 0 || (length < 0 && errno != EAGAIN)) return false;
        // Once the connection is ending, bytes are still read but dropped, so that a close by the
        // other side is noticed while `out` is being sent.
        if (length > 0 && !open.ending) {
            connection.in.append(bytes, size_t(length));
            open.ending = !connection.arrived();
        }
    }
    if (!connection.out.empty()) {
        const size_t most = std::min(room, connection.out.size());
        const ssize_t length = ::send(open.socket, connection.out.data(), most, MSG_NOSIGNAL);
        if (length < 0 && errno != EAGAIN) return false;
        if (length > 0) connection.out.erase(0, size_t(length));
        if (length > 0 && open.line) open.line->passed(size_t(length));
    }
    return !open.ending || !connection.out.empty();
}

void Sockets::wait(int milliseconds) {
    std::vector<pollfd> waiting;
    for (Door& door : m_doors) {
        if (door.line && door.line->refuses())
            shut(door);
        else if (door.socket < 0)
            open(door);
        if (door.line) door.line->adjust(door.socket);
        // A shut door gets an entry, too. poll() skips the socket -1, and the entries stay in step
        // with m_doors.
        waiting.push_back({door.socket, POLLIN, 0});
    }
    for (const Open& open : m_open) {
        // Asks for POLLOUT only if there is something to send. Otherwise poll() would return at
        // once, as an idle socket can nearly always send.
        const int events = open.connection->out.empty() ? POLLIN : POLLIN | POLLOUT;
        waiting.push_back({open.socket, short(open.line && !open.line->room() ? 0 : events), 0});
    }
    poll(waiting.data(), waiting.size(), milliseconds);
    Line* broken = nullptr;
    auto state = waiting.begin() + ptrdiff_t(m_doors.size());
    for (auto open = m_open.begin(); open != m_open.end(); ++state) {
        if (serve(*open, state->revents)) {
            ++open;
        } else {
            if (open->line) broken = open->line;
            close(open->socket);
            open = m_open.erase(open);
        }
    }
    // Comes after the loop, so that the first connection that ends doesn't change the line while
    // others are still to be served.
    if (broken) broken->endBriefFault();
    state = waiting.begin();
    for (const Door& door : m_doors)
        if (state++->revents & POLLIN)
            if (const int socket = accept4(door.socket, nullptr, nullptr, SOCK_NONBLOCK | SOCK_CLOEXEC); socket >= 0)
                m_open.push_back({socket, door.greeter(), door.line});
}
