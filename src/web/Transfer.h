// Sends an HTTP request and passes the answer to a callback:
//
//     Transfer::start({"GET", address, {}, ""}, [](const WebReply& reply) {
//         if (reply.isAnswered()) show(reply.body);
//     });
//
// Most web services expect signed requests. The functions in `web/requests.h` create these.
#pragma once
#include <strings.h>

#include <cstdint>
#include <functional>
#include <map>
#include <string>
#include <vector>

struct WebReply;
struct WebRequest {
    std::string method, url;
    std::vector<std::string> headers;  // whole lines, like "sysversion:13"
    std::string body;

    // For large downloads: the answer goes into this file instead of the reply's body. If the file has the beginning
    // already, the download can continue there.
    std::string file{};
    // Called on another thread with the number of bytes that have arrived, and with the expected size of the whole
    // answer, which is 0 if it isn't known.
    std::function<void(int64_t here, int64_t all)> progress{};
    // Slow work on the answer, like unpacking a picture. It runs on another thread. Otherwise the game would stutter.
    std::function<void(WebReply& reply)> prepare{};
    // Time limit. 0 means that there is none as long as data arrives.
    double mostSeconds = 15;
    // If the answer is longer than this, the request fails.
    int64_t mostBytes = 4 << 20;
    // If false, the game only wants to know whether the service has got the request. Then a web page is an answer, too.
    bool needsData = true;
    // True for the channel's account. The game registers it only after the service has refused it, so the log doesn't
    // mention this refusal.
    bool mayBeNew = false;
};

struct WebReply {
    struct AnyCase {
        bool operator()(const std::string& a, const std::string& b) const {
            return strcasecmp(a.c_str(), b.c_str()) < 0;
        }
    };
    int32_t status = 0;  // the HTTP status, or 0 without a usable answer; 200 after any download into a file
    std::map<std::string, std::string, AnyCase> headers;
    std::string body;
    bool isSpoilt = false;  // true if the answer has broken off, or is a web page instead of data

    bool isAnswered() const { return status == 200; }
    bool isSilent() const { return status == 0 && !isSpoilt; }
    std::string header(const std::string& name) const;
    void addHeader(std::string line);
};

namespace Transfer {
using Then = std::function<void(const WebReply&)>;

// Sends the request on another thread. `then` runs on the game thread, at the start of a frame.
void start(WebRequest request, Then then);

// True if a redirect may send a form from one address to the other. A form can contain a password, so it must stay on
// its host, and must not lose its encryption.
bool mayFollow(const std::string& from, const std::string& to);

// If this function is set, it answers all requests. Tests use it instead of the network.
inline std::function<WebReply(const WebRequest&)> standIn;
}  // namespace Transfer
