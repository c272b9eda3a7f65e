#include "net/Buffer.h"

#include <algorithm>

#include "engine/Clock.h"
#include "engine/Log.h"

namespace Rorize {

void Buffer::copyRest(void* to, size_t length) {
    const size_t there = left();
    if (there) std::memcpy(to, data.data() + idx, there);
    std::memset(static_cast<char*>(to) + there, 0, length - there);
    uint32_t id = 0;
    std::memcpy(&id, data.data(), std::min<size_t>(4, data.size()));
    logLine("error,this->idx+size=%zu,size=%zu,this->bufLen=%zu", idx + length, length, data.size());
    logLine("error,this->cmdId=%u", id);
    idx += length;
}

int64_t Buffer::localTime() { return Clock::now(); }

size_t Buffer::get(void* to, size_t offset, size_t length) const {
    if (offset >= left()) return 0;
    length = std::min(length, left() - offset);
    std::memcpy(to, data.data() + idx + offset, length);
    return length;
}

}  // namespace Rorize
