/*
 * Enciphers and deciphers bytes with AES-256 in CBC mode and computes MD5 digests, through the EVP
 * functions of OpenSSL. Both directions share cipher(), whose flag selects the direction and which
 * fetches the key from the settings at each call. A key of the wrong length gives a log entry and
 * an empty result.
 */
#include <openssl/evp.h>

#include <array>
#include <memory>

#include "app/CCGameSysTools.h"
#include "app/Settings.h"
#include "engine/Log.h"

static std::string cipher(std::string_view bytes, bool encipher) {
    const std::string& key = Settings::get("cipher_key");
    static constexpr std::array<uint8_t, 16> vector{};
    if (key.size() != 32) {
        logLine("the setting cipher_key must have 32 characters");
        return {};
    }
    const std::unique_ptr<EVP_CIPHER_CTX, decltype(&EVP_CIPHER_CTX_free)> context(EVP_CIPHER_CTX_new(),
                                                                                  EVP_CIPHER_CTX_free);
    const auto* from = reinterpret_cast<const uint8_t*>(bytes.data());
    // Padding adds 1 to 16 bytes when enciphering: 20 bytes grow to 32, and 16 bytes also grow to
    // 32. The resize below cuts the text to the length really written.
    std::string result(bytes.size() + 16, '\0');
    auto* to = reinterpret_cast<uint8_t*>(result.data());
    int most = 0, last = 0;
    EVP_CipherInit_ex(context.get(), EVP_aes_256_cbc(), nullptr, reinterpret_cast<const uint8_t*>(key.data()),
                      vector.data(), encipher);
    EVP_CipherUpdate(context.get(), to, &most, from, int(bytes.size()));
    // If the last step fails, as with wrong padding, only the bytes from the update remain.
    if (EVP_CipherFinal_ex(context.get(), to + most, &last) != 1) last = 0;
    result.resize(size_t(most + last));
    return result;
}
std::string CCGameSysTools::AES_CBC_ENCRYPY(std::string_view bytes) { return cipher(bytes, true); }
std::string CCGameSysTools::AES_CBC_DECRYPY(std::string_view bytes) { return cipher(bytes, false); }

static std::string hexadecimal(std::string_view bytes) {
    std::string text;
    // The cast keeps a byte above 127 from giving a negative index: 0xAF becomes "af".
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
