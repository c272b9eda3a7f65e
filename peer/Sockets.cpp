#include "peer/Sockets.h"

#include <arpa/inet.h>
#include <poll.h>
#include <sys/socket.h>
#include <unistd.h>

#include <vector>

bool Sockets::listen(const std::string& host, int port, Greeter greeter) {
    if (!host.starts_with("127.")) return false;
    const int door = socket(AF_INET, SOCK_STREAM | SOCK_NONBLOCK | SOCK_CLOEXEC, 0), yes = 1;
    setsockopt(door, SOL_SOCKET, SO_REUSEADDR, &yes, sizeof yes);
    sockaddr_in address{};
    address.sin_family = AF_INET;
    address.sin_port = htons(uint16_t(port));
    address.sin_addr.s_addr = inet_addr(host.c_str());
    if (bind(door, reinterpret_cast<sockaddr*>(&address), sizeof address) || ::listen(door, 16)) {
        close(door);
        return false;
    }
    m_doors.push_back({door, std::move(greeter)});
    return true;
}

// False when the connection is over.
bool Sockets::serve(Open& open, short events) {
    Connection& connection = *open.connection;
    if (events & (POLLIN | POLLHUP | POLLERR)) {
        char bytes[65536];
        const ssize_t length = recv(open.socket, bytes, sizeof bytes, 0);
        if (length == 0 || (length < 0 && errno != EAGAIN)) return false;
        if (length > 0 && !open.ending) {
            connection.in.append(bytes, size_t(length));
            open.ending = !connection.arrived();
        }
    }
    if (!connection.out.empty()) {
        const ssize_t length = ::send(open.socket, connection.out.data(), connection.out.size(), MSG_NOSIGNAL);
        if (length < 0 && errno != EAGAIN) return false;
        if (length > 0) connection.out.erase(0, size_t(length));
    }
    return !open.ending || !connection.out.empty();
}

void Sockets::wait(int milliseconds) {
    std::vector<pollfd> waiting;
    for (const Door& door : m_doors) waiting.push_back({door.socket, POLLIN, 0});
    for (const Open& open : m_open)
        waiting.push_back({open.socket, short(open.connection->out.empty() ? POLLIN : POLLIN | POLLOUT), 0});
    poll(waiting.data(), waiting.size(), milliseconds);
    auto state = waiting.begin() + ptrdiff_t(m_doors.size());
    for (auto open = m_open.begin(); open != m_open.end(); ++state) {
        if (serve(*open, state->revents)) {
            ++open;
        } else {
            close(open->socket);
            open = m_open.erase(open);
        }
    }
    state = waiting.begin();
    for (const Door& door : m_doors)
        if (state++->revents & POLLIN)
            if (const int socket = accept4(door.socket, nullptr, nullptr, SOCK_NONBLOCK | SOCK_CLOEXEC); socket >= 0)
                m_open.push_back({socket, door.greeter()});
}
