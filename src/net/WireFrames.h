// What travels between the game and its server: a length that counts itself, then the enciphered message.
#pragma once
#include <cstdint>
#include <string>
#include <string_view>

#include "app/Cipher.h"

// For one thread.
class WireFrames {
public:
    static constexpr uint32_t shortest = 4 + 16, longest = 4 << 20;
    static bool isLength(uint32_t length) { return length >= shortest && length <= longest && length % 16 == 4; }

    // The whole frame of a client message, which also carries its number and its digest. It holds until the next call.
    std::string_view getEncodeMsg(uint32_t count, std::string_view payload);
    // Whether a server's frame can begin with these bytes, as many as the shortest has: it tells a small id.
    bool isStart(std::string_view bytes);
    // Turns what follows the length into the server's message. False where it does not decipher.
    bool open(std::string& body);

private:
    Cipher m_cipher;
    std::string m_frame;
};
