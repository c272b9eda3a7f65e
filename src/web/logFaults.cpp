#include "web/logFaults.h"

#include <algorithm>

#include "engine/Log.h"
#include "web/replies.h"

namespace {
// The parts of an address that the log may contain. A user before the host, the query and the rest of a long path are
// left out, because they can contain passwords, signatures and codes from text messages.
struct Shown {
    std::string host, address;

    explicit Shown(const std::string& url) {
        const std::string whole = url.substr(0, url.find_first_of("?#"));
        const size_t scheme = whole.find("://"), start = scheme == whole.npos ? 0 : scheme + 3;
        const size_t path = std::min(whole.find('/', start), whole.size());
        const std::string server = whole.substr(start, path - start);
        host = whole.substr(0, start) + server.substr(server.rfind('@') + 1);  // a missing @ removes nothing
        size_t end = path;
        for (int names = 0; names < 2 && end != whole.npos; ++names) end = whole.find('/', end + 1);
        address = host + whole.substr(path, end - path) + (end == whole.npos ? "" : "/...");
    }
};
}  // namespace

void logSilence(const std::string& url, const std::string& why) {
    const Shown shown(url);
    if (noteState(shown.host, why)) logLine("no answer from %s: %s", shown.address.c_str(), why.c_str());
}

void logRefusal(const WebRequest& request, const WebReply& reply) {
    const Shown shown(request.url);
    noteState(shown.host, "");
    const std::string code = request.mayBeNew && isWrongLogin(reply) ? "" : reply.header("ErrorCode");
    std::string fault = reply.isAnswered() ? "" : "status " + std::to_string(reply.status);
    if (!code.empty() && code != "1000") fault += (fault.empty() ? "ErrorCode " : ", ErrorCode ") + code;
    if (noteState(shown.address, fault) && !fault.empty())
        logLine("%s has refused a request: %s", shown.address.c_str(), fault.c_str());
}
