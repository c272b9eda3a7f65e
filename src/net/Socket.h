// One TCP connection. Every wait ends, and fails, soon after another thread has called `shut`.
#pragma once
#include <atomic>
#include <mutex>
#include <string>
#include <string_view>

class Socket {
public:
    // Seconds for a connect, and for the other side to acknowledge what is sent. After that the line counts as dead.
    static inline std::atomic<double> mostToConnect = 3.5, mostSilence = 18;

    Socket() = default;
    Socket(const Socket&) = delete;
    ~Socket() { close(); }

    bool connect(const std::string& host, int port);
    // All of the bytes, or false when the connection has ended. `errno` tells why.
    bool read(void* to, size_t length);
    bool write(std::string_view bytes);
    long readSome(void* to, size_t most);  // what has come so far, at least one byte
    void shut();

private:
    void close();
    std::mutex m_door;  // around closing and shutting
    int m_handle = -1;
    std::atomic<bool> m_isShut = false;
};
