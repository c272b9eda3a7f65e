// How the web services want to be asked: paths, header lines and signatures.
#pragma once
#include <string>

#include "web/CCGameHttp.h"

// Where the services are.
const std::string& webAddress();

// Puts the values in the place of each %s of a path or a form. None of them can end its place there: what would is
// written as %XX.
template <class... Values>
std::string compose(const std::string& format, const Values&... values);

// A `signParam` has the request signed together with the time under the edition's key; "null" stands for an empty one.
// The account is named where it has a password. A GET has no spaces: they become "-".
WebRequest httpGet(const std::string& path, const std::string& user = "", const std::string& password = "",
                   const std::string& signParam = "", const std::string& address = webAddress());
WebRequest httpPost(const std::string& path, std::string body, const std::string& signParam = "",
                    const std::string& user = "", const std::string& password = "",
                    const std::string& address = webAddress());
WebRequest httpPut(const std::string& path, std::string body, const std::string& user = "",
                   const std::string& password = "");
// Signed over its names and values.
using Form = std::vector<std::pair<std::string, std::string>>;
WebRequest postForm(const std::string& path, const Form& form);

// For requests whose answers tell nothing.
inline void ignore(const WebReply&) {}
// Sends such a request at once, beside the client's others. Otherwise a silent service would hold those up.
inline bool report(const WebRequest& request) {
    Transfer::start(request, ignore);
    return true;
}

// Every game server answers this question about a login name.
WebRequest accountQuery(const std::string& address, const std::string& loginName);

// What those are made of: header lines in their order. Lines between commas are extra.
extern const std::string typeLine;
std::string getAuthBasic(const std::string& user, const std::string& password);
void addBasic(WebRequest& request, const std::string& user, const std::string& password);  // where it has both
void addDevice(WebRequest& request);
void addExtra(WebRequest& request, const std::string& lines = CCGameHttp::s_http_gameCode);
void sign(WebRequest& request, const std::string& path, const std::string& signParam);
void identify(WebRequest& request, const std::string& path, const std::string& signParam, const std::string& user,
              const std::string& password);  // all of those
// By the key that all clients have.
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
