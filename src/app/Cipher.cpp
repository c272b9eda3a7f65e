/*
 * Enciphers, deciphers and digests bytes with OpenSSL. The constructor of Cipher prepares one MD5
 * context and two AES contexts, and later calls only reset them, which spares the key setup. The
 * AES functions of CCGameSysTools make a temporary Cipher for each call. getMD5String() and
 * md5OfFile() use OpenSSL directly, so they work without the key setting.
 */
#include "app/Cipher.h"

#include <openssl/evp.h>

#include <cstdio>

#include "app/CCGameSysTools.h"
#include "app/Settings.h"
#include "engine/Log.h"

struct Cipher::Contexts {
    EVP_MD_CTX* digest = EVP_MD_CTX_new();
    EVP_CIPHER_CTX* ciphers[2] = {EVP_CIPHER_CTX_new(), EVP_CIPHER_CTX_new()};  // [0] deciphers, [1] enciphers
    bool hasKey = false;

    ~Contexts() {
        EVP_MD_CTX_free(digest);
        for (EVP_CIPHER_CTX* cipher : ciphers) EVP_CIPHER_CTX_free(cipher);
    }
    bool run(bool enciphers, char* bytes, size_t& length) {
        static constexpr unsigned char vector[16] = {};
        auto* data = reinterpret_cast<unsigned char*>(bytes);
        int most = 0, last = 0;
        EVP_CIPHER_CTX* cipher = ciphers[enciphers];
        // The null cipher and key and the -1 keep what the constructor has set. Only the vector is
        // put back, so each call starts a new chain instead of continuing the previous one.
        // Without a key nothing runs, and `length` becomes 0.
        const bool whole = hasKey && EVP_CipherInit_ex(cipher, nullptr, nullptr, nullptr, vector, -1) == 1 &&
                           EVP_CipherUpdate(cipher, data, &most, data, int(length)) == 1 &&
                           EVP_CipherFinal_ex(cipher, data + most, &last) == 1;
        // Enciphering 20 bytes gives 16 from the update and 16 from the final step, together 32.
        // Deciphering these gives 16 and then 4. If the final step fails because the padding is
        // damaged, the 16 bytes from the update still count.
        length = size_t(whole ? most + last : most);
        return whole;
    }
};

Cipher::Cipher() : m_contexts(std::make_unique<Contexts>()) {
    EVP_DigestInit_ex(m_contexts->digest, EVP_md5(), nullptr);
    const std::string& key = Settings::get("cipher_key");
    m_contexts->hasKey = key.size() == 32;
    if (!m_contexts->hasKey) {
        logLine("the setting cipher_key must have 32 characters");
        return;
    }
    // The number is both the index in `ciphers` and the direction for OpenSSL, so run() can pick
    // the context by its `enciphers` argument.
    for (const int enciphers : {0, 1})
        EVP_CipherInit_ex(m_contexts->ciphers[enciphers], EVP_aes_256_cbc(), nullptr,
                          reinterpret_cast<const unsigned char*>(key.data()), nullptr, enciphers);
}
Cipher::~Cipher() = default;

size_t Cipher::encipher(char* bytes, size_t length) {
    m_contexts->run(true, bytes, length);
    return length;
}
bool Cipher::decipher(char* bytes, size_t& length) { return m_contexts->run(false, bytes, length); }

void Cipher::md5(std::string_view bytes, char* digest) {
    // The null type keeps the MD5 that the constructor chose and starts a new digest.
    EVP_DigestInit_ex(m_contexts->digest, nullptr, nullptr);
    EVP_DigestUpdate(m_contexts->digest, bytes.data(), bytes.size());
    EVP_DigestFinal_ex(m_contexts->digest, reinterpret_cast<unsigned char*>(digest), nullptr);
}

std::string CCGameSysTools::AES_CBC_ENCRYPY(std::string_view bytes) {
    std::string result(bytes);
    // Padding adds 1 to 16 bytes: 15 bytes become 16, but 16 become 32. The second resize cuts off
    // what wasn't used.
    result.resize(bytes.size() + 16);
    result.resize(Cipher().encipher(result.data(), bytes.size()));
    return result;
}
std::string CCGameSysTools::AES_CBC_DECRYPY(std::string_view bytes) {
    std::string result(bytes);
    size_t length = result.size();
    Cipher().decipher(result.data(), length);
    result.resize(length);
    return result;
}

std::string hexadecimal(std::string_view bytes) {
    std::string text;
    // The high digit comes first, so the byte 0xAB gives "ab". Without the cast, a negative `char`
    // would give a negative index after the shift.
    for (const char byte : bytes)
        for (const int digit : {uint8_t(byte) >> 4, byte & 15}) text += "0123456789abcdef"[digit];
    return text;
}

std::string CCGameSysTools::getMD5String(std::string_view bytes, std::string* digest) {
    std::string raw(16, '\0');
    EVP_Digest(bytes.data(), bytes.size(), reinterpret_cast<uint8_t*>(raw.data()), nullptr, EVP_md5(), nullptr);
    if (digest) *digest = raw;
    return hexadecimal(raw);
}

std::string md5OfFile(const std::string& path) {
    std::FILE* file = std::fopen(path.c_str(), "rb");
    if (!file) return {};
    EVP_MD_CTX* context = EVP_MD_CTX_new();
    EVP_DigestInit_ex(context, EVP_md5(), nullptr);
    char bytes[65536];
    while (const size_t length = std::fread(bytes, 1, sizeof bytes, file)) EVP_DigestUpdate(context, bytes, length);
    std::string digest(16, '\0');
    EVP_DigestFinal_ex(context, reinterpret_cast<uint8_t*>(digest.data()), nullptr);
    EVP_MD_CTX_free(context);
    std::fclose(file);
    std::string text = hexadecimal(digest);
    // In ASCII the digits lie below 'a', so they stay as they are.
    for (char& letter : text)
        if (letter >= 'a') letter += 'A' - 'a';
    return text;
}
