// The cipher and digest of the connection, the tables and the web services. Its contexts are made once and used again,
// so whoever ciphers much keeps one; one thread at a time.
#pragma once
#include <cstddef>
#include <memory>
#include <string>
#include <string_view>

std::string hexadecimal(std::string_view bytes);  // in lower case
std::string md5OfFile(const std::string& path);   // in upper case, empty where the file cannot be read

class Cipher {
public:
    // AES-256-CBC with the key of the settings and a zero vector. Both work in place and give the new length;
    // enciphering needs room for 16 bytes more.
    Cipher();
    ~Cipher();
    size_t encipher(char* bytes, size_t length);
    // False where the bytes are damaged; `length` is then what came out before the damage was noticed.
    bool decipher(char* bytes, size_t& length);
    void md5(std::string_view bytes, char* digest);  // 16 bytes

private:
    struct Contexts;
    std::unique_ptr<Contexts> m_contexts;
};
