// A TCP connection. `connect`, `read` and `write` block until they are done. If another thread calls `shut`, they soon
// return false.
#pragma once
#include <atomic>
#include <mutex>
#include <string>
#include <string_view>

class Socket {
public:
    // Time limits in seconds: to connect, and for the server to confirm sent data. The connection fails after that.
    static inline std::atomic<double> mostToConnect = 3.5, mostSilence = 18;

    Socket() = default;
    Socket(const Socket&) = delete;
    ~Socket() { close(); }

    bool connect(const std::string& host, int port);
    // read() and write() transfer all bytes, or return false.
    bool read(void* to, size_t length);
    bool write(std::string_view bytes);
    // True if data arrives or the connection ends within this time.
    bool hasData(double mostSeconds) const;
    // Waits for data, and returns the number of bytes read. Returns 0 or less if the connection has ended.
    long readSome(void* to, size_t most);
    void shut();

private:
    void close();
    std::mutex m_door;  // protects m_handle, because `shut` and `close` run in different threads
    int m_handle = -1;
    std::atomic<bool> m_isShut = false;
};
