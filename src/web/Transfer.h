// One request to a web server and its answer.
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
    std::vector<std::string> headers;  // whole lines, in order
    std::string body;

    // For what is large. The answer is added to the file, which may hold its beginning already; it has no body.
    std::string file{};
    // How many bytes are there and how many there will be, 0 while that is not known. Another thread calls it.
    std::function<void(int64_t here, int64_t all)> progress{};
    // What takes longer than a frame may: another thread does it to the answer.
    std::function<void(WebReply& reply)> prepare{};
    // 0 is as long as anything comes.
    double mostSeconds = 15;
    // A longer answer is none.
    int64_t mostBytes = 4 << 20;
};

struct WebReply {
    struct AnyCase {
        bool operator()(const std::string& a, const std::string& b) const {
            return strcasecmp(a.c_str(), b.c_str()) < 0;
        }
    };
    int32_t status = 0;  // 0 where no whole answer came
    std::map<std::string, std::string, AnyCase> headers;
    std::string body;

    bool isAnswered() const { return status == 200; }
    std::string header(const std::string& name) const;
    void addHeader(std::string line);
};

namespace Transfer {
using Then = std::function<void(const WebReply&)>;

// Sends the request beside the frames. `then` is called on the game's thread, at the start of a frame.
void start(WebRequest request, Then then);

// Whether a form may follow where its service sends it: it can hold a password, so it stays with its host, and what was
// enciphered stays so.
bool mayFollow(const std::string& from, const std::string& to);

// Answers in place of the network, where tests play.
inline std::function<WebReply(const WebRequest&)> standIn;
}  // namespace Transfer
