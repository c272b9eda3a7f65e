#include "net/Buffer.h"

#include <algorithm>
#include <cstring>

#include "engine/Log.h"

namespace Rorize {

void Buffer::copyOut(void* to, size_t length) {
    const size_t there = std::min(length, left());
    if (there) std::memcpy(to, data.data() + idx, there);
    if (there < length) {
        std::memset(static_cast<char*>(to) + there, 0, length - there);
        uint32_t id = 0;
        std::memcpy(&id, data.data(), std::min<size_t>(4, data.size()));
        logLine("message %u ends at %zu, %zu bytes short", id, data.size(), length - there);
    }
    idx += length;
}

size_t Buffer::get(void* to, size_t offset, size_t length) const {
    if (offset >= left()) return 0;
    length = std::min(length, left() - offset);
    std::memcpy(to, data.data() + idx + offset, length);
    return length;
}

}  // namespace Rorize
