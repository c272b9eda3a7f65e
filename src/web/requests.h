// Builds requests to the web services:
//
//     ask(httpGet(compose("/restnew/getCreateTime?loginname=%s", loginName)), then);
#pragma once
#include <string>

#include "web/CCGameHttp.h"

// The address of the web services, from the settings.
const std::string& webAddress();

// Replaces each %s of a path or a form with a value. Characters like & or / in a value become %XX. Otherwise a value
// could add parameters of its own.
template <class... Values>
std::string compose(const std::string& format, const Values&... values);

// Options for requests: httpGet(path, {.user = account, .password = password}).
struct RequestOptions {
    std::string user{}, password{};  // sent as Basic authorization if neither is empty
    std::string signParam{};  // if set, the signature also covers this text and the time; "null" adds only the time
    std::string address = webAddress();  // "" if the path is a whole URL
};
// Requests with the header lines that the web services expect. `httpGet` replaces blanks in the path with "-".
WebRequest httpGet(const std::string& path, const RequestOptions& options = {});
WebRequest httpPost(const std::string& path, std::string body, const RequestOptions& options = {});
WebRequest httpPut(const std::string& path, std::string body, const std::string& user = "",
                   const std::string& password = "");
// The signature covers the names and values of the form.
using Form = std::vector<std::pair<std::string, std::string>>;
WebRequest postForm(const std::string& path, const Form& form);

// The callback for requests whose answers don't matter.
inline void ignore(const WebReply&) {}
// Sends a request whose answer doesn't matter. It doesn't use `CCGameHttp`, which sends one request at a time.
// Otherwise a service that doesn't answer would delay the other requests.
inline bool report(const WebRequest& request) {
    Transfer::start(request, ignore);
    return true;
}

// Builds the request that asks a game server for the roles with this login name.
WebRequest accountQuery(const std::string& address, const std::string& loginName);

// Header lines. `addBasic`, `addDevice`, `addExtra` and `sign` append theirs to the request. Commas separate the
// `lines` of `addExtra`.
extern const std::string typeLine;
std::string getAuthBasic(const std::string& user, const std::string& password);
void addBasic(WebRequest& request, const std::string& user, const std::string& password);  // only if neither is empty
void addDevice(WebRequest& request);
void addExtra(WebRequest& request, const std::string& lines = CCGameHttp::s_http_gameCode);
void sign(WebRequest& request, const std::string& path, const std::string& signParam);
void identify(WebRequest& request, const std::string& path, const std::string& signParam, const std::string& user,
              const std::string& password);  // replaces all header lines; calls the four functions above
// Signs with the key that all clients share.
std::string signatureLine(const std::string& method, const std::string& path);

std::string game_http_encodeBase64(const std::string& bytes);
std::string game_http_getHmacSha1(const std::string& key, const std::string& message);
std::string md5(const std::string& text);  // 32 lower-case hexadecimal characters
std::string now();                         // seconds since 1970

std::string valueText(const std::string& value);
std::string valueText(int64_t value);
std::string composeFrom(const std::string& format, const std::vector<std::string>& values);
template <class... Values>
std::string compose(const std::string& format, const Values&... values) {
    return composeFrom(format, {valueText(values)...});
}
