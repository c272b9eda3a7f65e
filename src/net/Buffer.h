// The bytes of one message, in either direction. Writing appends, reading moves on; what a message lacks reads as zero.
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
    // Copies from `offset` bytes after the read position, which stays; less where less is left.
    size_t get(void* to, size_t offset, size_t length) const;
    void consume(size_t length) { idx += length; }
    // The message has told of more than it holds: nothing of it is left to read.
    void fallShort() { idx += left() + 1; }
    bool wasShort() const { return idx > data.size(); }
    bool isReadAble() const { return idx < data.size(); }
    size_t left() const { return idx < data.size() ? data.size() - idx : 0; }

    std::string data;
    size_t idx = 0;
    int64_t arrived = 0;  // local time; the game may open the message much later

private:
    static int64_t localTime();
    void copyRest(void* to, size_t length);
};

}  // namespace Rorize
