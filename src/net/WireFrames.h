// Encrypts and decrypts the frames that the game and the server exchange. A frame begins with its length in 4 bytes,
// which includes these 4. The encrypted message follows.
#pragma once
#include <cstdint>
#include <string>
#include <string_view>

#include "app/Cipher.h"

// Use each object in one thread only.
class WireFrames {
public:
    static constexpr uint32_t shortest = 4 + 16, longest = 4 << 20;
    static bool isLength(uint32_t length) { return length >= shortest && length <= longest && length % 16 == 4; }

    // Returns the frame of a message to the server. It also contains `count`, the frame's number, and an MD5 digest.
    // The result is valid until the next call.
    std::string_view getEncodeMsg(uint32_t count, std::string_view payload);
    // True if a frame from the server can begin with `bytes`. It checks the length and whether the decrypted message id
    // is small. Pass as many bytes as the shortest frame has.
    bool isStart(std::string_view bytes);
    // Decrypts the message in `body`, which is a frame from the server without the length at its beginning. Returns
    // false if that fails.
    bool open(std::string& body);

private:
    Cipher m_cipher;
    std::string m_frame;
};
