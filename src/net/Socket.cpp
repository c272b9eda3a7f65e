#include "net/Socket.h"

#include <arpa/inet.h>
#include <fcntl.h>
#include <netdb.h>
#include <netinet/tcp.h>
#include <poll.h>
#include <sys/socket.h>
#include <unistd.h>

#include <cerrno>
#include <cstring>
#include <future>
#include <optional>
#include <thread>

#include "app/DebugLog.h"
#include "engine/Log.h"

using namespace std::chrono_literals;

// Finds the address of a host. The system's look-up can't be cancelled, so it has a thread of its own. If the socket is
// shut meanwhile, that thread goes on alone and its result is ignored.
static std::optional<in_addr> lookUp(const std::string& host, const std::atomic<bool>& isShut) {
    std::packaged_task<std::optional<in_addr>()> task([host]() -> std::optional<in_addr> {
        addrinfo wanted{}, *found = nullptr;
        wanted.ai_family = AF_INET;
        wanted.ai_socktype = SOCK_STREAM;
        if (getaddrinfo(host.c_str(), nullptr, &wanted, &found) != 0 || !found) return std::nullopt;
        const in_addr address = reinterpret_cast<const sockaddr_in*>(found->ai_addr)->sin_addr;
        freeaddrinfo(found);
        return address;
    });
    auto answer = task.get_future();
    std::thread(std::move(task)).detach();
    while (answer.wait_for(50ms) != std::future_status::ready)
        if (isShut) return std::nullopt;
    return answer.get();
}

// Makes reads and writes fail if the connection is broken. Otherwise a broken connection would look like a server that
// has nothing to send. After ten idle seconds, the system asks the server for a sign of life.
static void noticeDeadLine(int handle) {
    const auto set = [handle](int level, int option, int value) {
        setsockopt(handle, level, option, &value, sizeof value);
    };
    set(SOL_SOCKET, SO_KEEPALIVE, 1);
    set(IPPROTO_TCP, TCP_KEEPIDLE, 10);
    set(IPPROTO_TCP, TCP_KEEPINTVL, 5);
    set(IPPROTO_TCP, TCP_USER_TIMEOUT, int(Socket::mostSilence * 1000));
}

// Logs the cause only once, because the game tries to connect several times.
static void reportFailure(const std::string& host, int port, const char* why) {
    const std::string server = host + ":" + std::to_string(port);
    if (noteState("game server", server + why)) logLine("no connection to the game server %s: %s", server.c_str(), why);
}

bool Socket::connect(const std::string& host, int port) {
    const auto address = lookUp(host, m_isShut);
    if (!address) {
        debugLog("服务器IP地址转换失败:%s", host.c_str());
        if (!m_isShut) reportFailure(host, port, "its address is unknown");
        return false;
    }
    logLine("Server Ip Addr:%s:%d", inet_ntoa(*address), port);
    close();
    {
        std::lock_guard lock(m_door);
        m_handle = socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC | SOCK_NONBLOCK, 0);
    }
    noticeDeadLine(m_handle);
    sockaddr_in to{};
    to.sin_family = AF_INET;
    to.sin_port = htons(uint16_t(port));
    to.sin_addr = *address;
    int error = ::connect(m_handle, reinterpret_cast<const sockaddr*>(&to), sizeof to) == 0 ? 0 : errno;
    pollfd waits{m_handle, POLLOUT, 0};
    const auto end = std::chrono::steady_clock::now() + std::chrono::duration<double>(mostToConnect);
    while (error == EINPROGRESS && !m_isShut && std::chrono::steady_clock::now() < end)
        if (poll(&waits, 1, 50) > 0) {
            socklen_t size = sizeof error;
            getsockopt(m_handle, SOL_SOCKET, SO_ERROR, &error, &size);
        }
    if (error) {
        debugLog("create socket connect failed! error is %s ,error_no=%d", strerror(error), error);
        if (!m_isShut) reportFailure(host, port, strerror(error == EINPROGRESS ? ETIMEDOUT : error));
        return false;
    }
    noteState("game server", "");
    fcntl(m_handle, F_SETFL, 0);  // from now on, reads and writes block
    return !m_isShut;
}

bool Socket::hasData(double mostSeconds) const {
    pollfd waits{m_handle, POLLIN, 0};
    return poll(&waits, 1, int(mostSeconds * 1000)) > 0;
}
long Socket::readSome(void* to, size_t most) {
    long length;
    do length = recv(m_handle, to, most, 0);
    while (length < 0 && errno == EINTR);
    if (length == 0) errno = 0;
    return length;
}
bool Socket::read(void* to, size_t length) {
    for (size_t there = 0; there < length;) {
        const long more = readSome(static_cast<char*>(to) + there, length - there);
        if (more <= 0) return false;
        there += size_t(more);
    }
    return true;
}
bool Socket::write(std::string_view bytes) {
    while (!bytes.empty()) {
        const long sent = send(m_handle, bytes.data(), bytes.size(), MSG_NOSIGNAL);
        if (sent < 0 && errno == EINTR) continue;
        if (sent <= 0) return false;
        bytes.remove_prefix(size_t(sent));
    }
    return true;
}

void Socket::shut() {
    std::lock_guard lock(m_door);
    m_isShut = true;
    if (m_handle >= 0) shutdown(m_handle, SHUT_RDWR);
}
void Socket::close() {
    std::lock_guard lock(m_door);
    if (m_handle >= 0) ::close(m_handle);
    m_handle = -1;
}
