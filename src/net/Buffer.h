// Bytes to read or write, mostly of a message. `copyIn` appends bytes. `copyOut` reads from `idx` on and advances it.
// If bytes are missing at the end, `copyOut` returns zeros instead.
#pragma once
#include <cstdint>
#include <cstring>
#include <string>

namespace Rorize {

class Buffer {
public:
    Buffer() = default;
    explicit Buffer(std::string bytes) : Buffer(std::move(bytes), localTime()) {}
    Buffer(std::string bytes, int64_t arrival) : data(std::move(bytes)), arrived(arrival) {}

    void copyIn(const void* from, size_t length) { data.append(static_cast<const char*>(from), length); }
    void copyOut(void* to, size_t length) {
        if (length > left()) return copyRest(to, length);
        std::memcpy(to, data.data() + idx, length);
        idx += length;
    }
    // Copies up to `length` bytes, beginning `offset` bytes after `idx`. Doesn't advance `idx`. Returns how many bytes
    // were copied.
    size_t get(void* to, size_t offset, size_t length) const;
    void consume(size_t length) { idx += length; }
    // Call this if the message is shorter than it claims, for example if rows of a list are missing. It skips the
    // remaining bytes, so all further fields read as zero.
    void fallShort() { idx += left() + 1; }
    bool wasShort() const { return idx > data.size(); }
    bool isReadAble() const { return idx < data.size(); }
    size_t left() const { return idx < data.size() ? data.size() - idx : 0; }

    std::string data;
    size_t idx = 0;
    int64_t arrived = 0;  // the local time in seconds; the game may handle the message much later

private:
    static int64_t localTime();
    void copyRest(void* to, size_t length);
};

}  // namespace Rorize
