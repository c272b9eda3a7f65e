// Encryption and digests. If you encrypt often, reuse one `Cipher`, because each new one prepares the key again. Only
// one thread at a time may use it.
#pragma once
#include <cstddef>
#include <memory>
#include <string>
#include <string_view>

std::string hexadecimal(std::string_view bytes);  // in lower case
std::string md5OfFile(const std::string& path);   // in upper case; empty if the file can't be opened

class Cipher {
public:
    // AES-256-CBC with the key from the settings and an initialization vector of zeros. encipher() and decipher()
    // overwrite `bytes`. encipher() returns the new length, and needs room for 16 more bytes.
    Cipher();
    ~Cipher();
    size_t encipher(char* bytes, size_t length);
    // Sets `length` to the number of deciphered bytes. Returns false if the end couldn't be deciphered. Damage
    // elsewhere can stay unnoticed.
    bool decipher(char* bytes, size_t& length);
    void md5(std::string_view bytes, char* digest);  // writes 16 bytes to `digest`

private:
    struct Contexts;
    std::unique_ptr<Contexts> m_contexts;
};
