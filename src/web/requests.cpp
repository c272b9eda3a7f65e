/*
 * Builds requests as plain data and sends nothing itself. A path can come from `compose`, which
 * escapes the values, and goes through `httpGet` or `httpPost` to `identify`, which fills the
 * header lines and signs last. `postForm` is a layer on top of `httpPost`, while `httpPut` and
 * `accountQuery` do without `identify`. Building has a side effect: `addExtra` uses up a header
 * line kept in shared state.
 */
#include "web/requests.h"

#include <openssl/evp.h>
#include <openssl/hmac.h>

#include <algorithm>
#include <cstring>
#include <sstream>

#include "app/CCGameSysTools.h"
#include "app/Cipher.h"
#include "app/Settings.h"
#include "engine/Clock.h"
#include "net/ReportHost.h"
#include "state/GlobelValue.h"
#include "state/Identity.h"

static const std::string formType = "application/x-www-form-urlencoded";
const std::string typeLine = "content-type:" + formType;

const std::string& webAddress() { return Settings::get("web_address"); }
std::string md5(const std::string& text) { return CCGameSysTools::getMD5String(text); }
std::string now() { return std::to_string(Clock::ofDevice()); }

std::string valueText(const std::string& value) {
    std::string text;
    // "a&b" becomes "a%26b". Blanks and bytes above 127 stay as they are, and `httpGet` later
    // turns the blanks into "-".
    for (const unsigned char letter : value)
        if (letter < ' ' || letter == 127 || std::strchr("#%&+/?\\", letter)) {
            char code[4];
            std::snprintf(code, sizeof code, "%%%02X", letter);
            text += code;
        } else {
            text += char(letter);
        }
    return text;
}
std::string valueText(int64_t value) { return std::to_string(value); }

std::string composeFrom(const std::string& format, const std::vector<std::string>& values) {
    std::string text;
    size_t from = 0;
    for (const std::string& value : values) {
        // The search goes on behind the last %s and never looks into inserted values. The format
        // needs a %s for each value. With "?a=%s&b=%s", `place` is first 3, and `from` becomes 5.
        const size_t place = format.find("%s", from);
        text.append(format, from, place - from).append(value);
        from = place + 2;
    }
    return text.append(format, from);
}

std::string game_http_encodeBase64(const std::string& bytes) {
    // Each started group of three bytes takes four characters, so 5 bytes need 7 / 3 * 4 = 8.
    // `EVP_EncodeBlock` also writes a zero, which falls on the string's own terminator.
    std::string text((bytes.size() + 2) / 3 * 4, '\0');
    EVP_EncodeBlock(reinterpret_cast<unsigned char*>(text.data()), reinterpret_cast<const unsigned char*>(bytes.data()),
                    int(bytes.size()));
    return text;
}
std::string game_http_getHmacSha1(const std::string& key, const std::string& message) {
    std::string digest(20, '\0');
    HMAC(EVP_sha1(), key.data(), int(key.size()), reinterpret_cast<const unsigned char*>(message.data()),
         message.size(), reinterpret_cast<unsigned char*>(digest.data()), nullptr);
    // The Base64 text encodes hexadecimal digits, not the 20 raw bytes.
    return game_http_encodeBase64(hexadecimal(digest));
}
std::string getAuthBasic(const std::string& user, const std::string& password) {
    return "Authorization:Basic " + game_http_encodeBase64(user + ":" + password);
}
std::string signatureLine(const std::string& method, const std::string& path) {
    return "signature:" + game_http_getHmacSha1(Settings::get("http_signing_key"), method + path + formType);
}

void addBasic(WebRequest& request, const std::string& user, const std::string& password) {
    if (user.empty() || password.empty()) return;
    request.headers.push_back(getAuthBasic(user, password));
    request.mayBeNew = Identity::isChannels();
}
void addDevice(WebRequest& request) {
    request.headers.push_back("devicename:" + G::current_android_deviceName);
    request.headers.push_back("sysversion:" + G::current_android_version);
}
void addExtra(WebRequest& request, const std::string& lines) {
    std::string& once = CCGameHttp::s_http_tempinfo;
    // The line is cleared when it is used, so it goes into one request, even if that is never
    // sent. Unlike `lines`, it isn't split at commas.
    if (!once.empty()) request.headers.push_back(std::exchange(once, ""));
    std::istringstream extra(lines);
    for (std::string line; std::getline(extra, line, ',');)
        if (!line.empty()) request.headers.push_back(line);
}
void sign(WebRequest& request, const std::string& path, const std::string& signParam) {
    if (signParam.empty()) {
        request.headers.push_back(signatureLine(request.method, path));
        return;
    }
    // The time is read once, because the header line and the signed message must agree. With GET,
    // "/a", "x=1" and the time 1700000000, the message is "GET/ax=11700000000".
    const std::string time = now(), message = request.method + path + (signParam == "null" ? "" : signParam) + time;
    request.headers.push_back("timestamp:" + time);
    request.headers.push_back("signature:" + game_http_getHmacSha1(Settings::get("http_app_key"), message));
}
void identify(WebRequest& request, const std::string& path, const std::string& signParam, const std::string& user,
              const std::string& password) {
    request.headers = {typeLine};
    addBasic(request, user, password);
    addDevice(request);
    addExtra(request);
    sign(request, path, signParam);
}

WebRequest httpGet(const std::string& path, const RequestOptions& options) {
    std::string sent = path;
    // This happens before signing, so that the signature covers the path as it is sent.
    std::ranges::replace(sent, ' ', '-');
    WebRequest request{"GET", options.address + sent, {}, ""};
    identify(request, sent, options.signParam, options.user, options.password);
    return request;
}
WebRequest httpPost(const std::string& path, std::string body, const RequestOptions& options) {
    WebRequest request{"POST", options.address + path, {}, std::move(body)};
    identify(request, path, options.signParam, options.user, options.password);
    return request;
}
WebRequest httpPut(const std::string& path, std::string body, const std::string& user, const std::string& password) {
    // A PUT carries either the login or the signature, never both.
    const bool isNamed = !user.empty() && !password.empty();
    return {"PUT",
            webAddress() + path,
            {typeLine, isNamed ? getAuthBasic(user, password) : signatureLine("PUT", path)},
            std::move(body)};
}

WebRequest postForm(const std::string& path, const Form& form) {
    std::string body, signParam;
    // The body contains the escaped values, the signature the raw ones without separators. a =
    // "1&2" and b = "3" give the body "a=1%262&b=3" but sign "a=1&2b=3".
    for (const auto& [name, value] : form) {
        body += (body.empty() ? "" : "&") + name + "=" + valueText(value);
        signParam += name + "=" + value;
    }
    // An empty `signParam` would choose the signature without a time, so an empty form passes
    // "null".
    return httpPost(path, body, {.signParam = signParam.empty() ? "null" : signParam});
}

WebRequest accountQuery(const std::string& address, const std::string& loginName) {
    return {
        "GET", "http://" + address + WebPort + compose("/public/account_query/loginname?name=%s", loginName), {}, ""};
}
