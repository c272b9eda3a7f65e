/*
 * Seals outgoing messages in a reused buffer and opens incoming ones in place.
 */
#include "net/WireFrames.h"

#include <cstring>

std::string_view WireFrames::getEncodeMsg(uint32_t count, std::string_view payload) {
    const size_t plain = 4 + 16 + payload.size();
    // The 16 spare bytes leave room for encipher() to lengthen the text. A payload of 4 bytes
    // gives plain = 24 and a buffer of 44.
    if (m_frame.size() < 4 + plain + 16) m_frame.resize(4 + plain + 16);
    char* sealed = m_frame.data() + 4;
    std::memcpy(sealed, &count, 4);
    m_cipher.md5(payload, sealed + 4);
    std::memcpy(sealed + 20, payload.data(), payload.size());
    const uint32_t length = uint32_t(4 + m_cipher.encipher(sealed, plain));
    std::memcpy(m_frame.data(), &length, 4);
    return {m_frame.data(), length};
}

bool WireFrames::isStart(std::string_view bytes) {
    uint32_t length = 0, id = 0;
    std::memcpy(&length, bytes.data(), 4);
    std::string block(bytes.substr(4, 16));
    block.resize(32);  // decipher() keeps back the last block, so add one
    size_t opened = block.size();
    m_cipher.decipher(block.data(), opened);
    // The id lies in the first block, so the zeros added above don't affect it.
    std::memcpy(&id, block.data(), 4);
    return isLength(length) && id < 1 << 20;
}

bool WireFrames::open(std::string& body) {
    size_t length = body.size();
    const bool whole = m_cipher.decipher(body.data(), length);
    // The body is cut to the deciphered length even if the result is false.
    body.resize(length);
    return whole;
}
