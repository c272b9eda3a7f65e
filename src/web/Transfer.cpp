#include "web/Transfer.h"

#include <curl/curl.h>

#include <cstdio>
#include <cstring>
#include <filesystem>
#include <memory>
#include <utility>

#include "engine/GameThread.h"
#include "web/logFaults.h"

std::string WebReply::header(const std::string& name) const {
    const auto found = headers.find(name);
    return found == headers.end() ? "" : found->second;
}
// Stores a line like "ErrorCode: 1000". Ignores lines that don't contain ": " exactly once, like the status line.
void WebReply::addHeader(std::string line) {
    line.erase(line.find_last_not_of("\r\n") + 1);
    const size_t colon = line.find(": ");
    if (colon != line.npos && line.find(": ", colon + 2) == line.npos)
        headers[line.substr(0, colon)] = line.substr(colon + 2);
}

template <class T>
using Owned = std::unique_ptr<T, void (*)(T*)>;

struct Exchange {
    const WebRequest& request;
    CURL* curl;
    Owned<std::FILE> file{nullptr, [](std::FILE* open) { std::fclose(open); }};
    int64_t earlier = 0;  // size of the file before this request
    int64_t before = 0;   // the same, or 0 if the answer doesn't continue the file but is a whole one
    int64_t received = 0;
    bool hasBegun = false;  // true if the answer has brought a part of the file
    // A whole file has a provisional name until it is longer than the earlier beginning. Otherwise a wrong answer, or
    // one that breaks off, would destroy this beginning.
    bool isProvisional = false;
    WebReply reply{};

    bool takes(size_t more) { return (received += int64_t(more)) <= request.mostBytes; }
    std::string provisionalName() const { return request.file + ".new"; }
    bool openFile() {
        isProvisional = before == 0;
        std::remove(provisionalName().c_str());  // a killed run may have left it
        file.reset(isProvisional ? std::fopen(provisionalName().c_str(), "wb")
                                 : std::fopen(request.file.c_str(), "ab"));
        return file != nullptr;
    }
    bool replaceEarlier() {
        isProvisional = false;
        return std::fflush(file.get()) == 0 && std::rename(provisionalName().c_str(), request.file.c_str()) == 0;
    }
    // Returns false if the file hasn't taken the answer.
    bool closeFile(bool isComplete) {
        // A complete new file may be shorter than the beginning of an older one, but not as short as an error message.
        constexpr int64_t longestMessage = 1 << 20;
        if (isProvisional && isComplete && std::ftell(file.get()) > longestMessage) return replaceEarlier();
        if (isProvisional) std::remove(provisionalName().c_str());
        return !isProvisional && std::fflush(file.get()) == 0;
    }
};
// Stores a header line. If the answer is too long, returns 0, which aborts the transfer.
static size_t keepHeader(const char* bytes, size_t, size_t length, void* to) {
    auto& exchange = *static_cast<Exchange*>(to);
    if (!exchange.takes(length)) return 0;
    exchange.reply.addHeader({bytes, length});
    return length;
}
// Appends a part of the answer to the file. Refuses the text of a redirect. Also refuses a web page: it is probably the
// login page of a hotel's Wi-Fi. Only check a whole file, because the rest of a file can begin with any byte.
static size_t keepInFile(Exchange& exchange, std::string_view bytes) {
    long status = 0;
    curl_easy_getinfo(exchange.curl, CURLINFO_RESPONSE_CODE, &status);
    if (status != 200 && status != 206) return 0;
    if (!std::exchange(exchange.hasBegun, true) && exchange.before == 0) {
        const size_t first = bytes.find_first_not_of("\xef\xbb\xbf \t\r\n");
        if (first != bytes.npos && bytes[first] == '<') return 0;
    }
    const size_t written = std::fwrite(bytes.data(), 1, bytes.size(), exchange.file.get());
    const bool isLonger = exchange.isProvisional && std::ftell(exchange.file.get()) > exchange.earlier;
    return isLonger && !exchange.replaceEarlier() ? 0 : written;
}
static size_t keepBody(const char* bytes, size_t, size_t length, void* to) {
    auto& exchange = *static_cast<Exchange*>(to);
    if (!exchange.takes(length)) return 0;
    if (exchange.file) return keepInFile(exchange, {bytes, length});
    exchange.reply.body.append(bytes, length);
    return length;
}
static int tellProgress(void* to, curl_off_t all, curl_off_t here, curl_off_t, curl_off_t) {
    const auto& exchange = *static_cast<const Exchange*>(to);
    const int64_t before = exchange.before;
    if (exchange.request.progress && here) exchange.request.progress(before + here, all ? before + all : 0);
    return GameThread::isEnding();
}

bool Transfer::mayFollow(const std::string& from, const std::string& to) {
    const auto partOf = [](const std::string& url, CURLUPart part) {
        const Owned<CURLU> parts(curl_url(), curl_url_cleanup);
        char* text = nullptr;
        if (!curl_url_set(parts.get(), CURLUPART_URL, url.c_str(), CURLU_ALLOW_SPACE))
            curl_url_get(parts.get(), part, &text, 0);
        const std::string value = text ? text : "";
        curl_free(text);
        return value;
    };
    const std::string host = partOf(from, CURLUPART_HOST);
    return !host.empty() && strcasecmp(host.c_str(), partOf(to, CURLUPART_HOST).c_str()) == 0 &&
           (partOf(from, CURLUPART_SCHEME) != "https" || partOf(to, CURLUPART_SCHEME) == "https");
}
// Checks the address before the first request, and before each redirect.
static int checkAddress(void* to, char*, char*, int, int) {
    const auto& exchange = *static_cast<const Exchange*>(to);
    const char* next = "";
    curl_easy_getinfo(exchange.curl, CURLINFO_EFFECTIVE_URL, &next);
    const bool isFine = exchange.request.url == next || Transfer::mayFollow(exchange.request.url, next);
    return isFine ? CURL_PREREQFUNC_OK : CURL_PREREQFUNC_ABORT;
}

// True if a web page has arrived instead of data, like the login page of a hotel's Wi-Fi. An answer with an `ErrorCode`
// comes from a web service.
static bool isFromElsewhere(const WebRequest& request, const WebReply& reply) {
    constexpr size_t mostHead = 1000;
    return request.needsData && reply.isAnswered() && reply.header("ErrorCode").empty() &&
           strcasestr(reply.body.substr(0, mostHead).c_str(), "<html");
}

static WebReply perform(const WebRequest& request) {
    const Owned<CURL> curl(curl_easy_init(), curl_easy_cleanup);
    const auto set = [&](CURLoption option, auto value) { curl_easy_setopt(curl.get(), option, value); };
    Exchange exchange{request, curl.get()};
    set(CURLOPT_URL, request.url.c_str());
    set(CURLOPT_PATH_AS_IS, 1L);  // the signature covers the path as it is written
    set(CURLOPT_PROTOCOLS_STR, "http,https");
    curl_slist* lines = nullptr;
    for (std::string line : request.headers) {
        std::erase_if(line, [](char letter) { return letter == '\r' || letter == '\n'; });
        lines = curl_slist_append(lines, line.c_str());
    }
    const Owned<curl_slist> headers(lines, curl_slist_free_all);
    set(CURLOPT_HTTPHEADER, headers.get());
    if (request.method != "GET") {
        set(CURLOPT_POSTFIELDSIZE_LARGE, curl_off_t(request.body.size()));
        set(CURLOPT_POSTFIELDS, request.body.c_str());
        if (request.method == "POST") {
            set(CURLOPT_FOLLOWLOCATION, 1L);
            set(CURLOPT_PREREQFUNCTION, checkAddress);
            set(CURLOPT_PREREQDATA, &exchange);
        } else {
            set(CURLOPT_CUSTOMREQUEST, request.method.c_str());
        }
    }

    if (!request.file.empty()) {
        std::error_code missing;
        const auto size = std::filesystem::file_size(request.file, missing);
        exchange.earlier = exchange.before = exchange.received = missing ? 0 : int64_t(size);
        if (!exchange.openFile()) return {};
        set(CURLOPT_RESUME_FROM_LARGE, curl_off_t(exchange.before));
        set(CURLOPT_FAILONERROR, 1L);  // keeps error pages out of the file
    }
    set(CURLOPT_WRITEFUNCTION, keepBody);
    set(CURLOPT_WRITEDATA, &exchange);
    set(CURLOPT_HEADERFUNCTION, keepHeader);
    set(CURLOPT_HEADERDATA, &exchange);

    set(CURLOPT_NOSIGNAL, 1L);
    set(CURLOPT_QUICK_EXIT, 1L);
    set(CURLOPT_TIMEOUT_MS, long(request.mostSeconds * 1000));
    if (request.mostSeconds == 0) {
        set(CURLOPT_CONNECTTIMEOUT, 10L);
        set(CURLOPT_LOW_SPEED_LIMIT, 1L);
        set(CURLOPT_LOW_SPEED_TIME, 30L);
    }
    set(CURLOPT_NOPROGRESS, 0L);
    set(CURLOPT_XFERINFOFUNCTION, tellProgress);
    set(CURLOPT_XFERINFODATA, &exchange);

    CURLcode error = curl_easy_perform(curl.get());
    // The server can't send only the rest of the file, so download all of it.
    if (error == CURLE_RANGE_ERROR) {
        exchange.before = exchange.received = 0;
        set(CURLOPT_RESUME_FROM_LARGE, curl_off_t(0));
        error = exchange.openFile() ? curl_easy_perform(curl.get()) : CURLE_WRITE_ERROR;
    }
    if (exchange.file && !exchange.closeFile(!error) && !error) error = CURLE_WRITE_ERROR;
    if (error) {
        if (!GameThread::isEnding()) logSilence(request.url, curl_easy_strerror(error));
        // A host that stalls counts as silent. Otherwise each further file would wait for it, too.
        return {0, {}, "", error != CURLE_OPERATION_TIMEDOUT && exchange.received > exchange.before};
    }
    long status = 0;
    curl_easy_getinfo(curl.get(), CURLINFO_RESPONSE_CODE, &status);
    curl_off_t length = 0;
    curl_easy_getinfo(curl.get(), CURLINFO_CONTENT_LENGTH_DOWNLOAD_T, &length);
    // `isAnswered` expects the status 200. A download into a file can also succeed without any bytes, if the file was
    // complete. The server then answers with 416, or offers a whole file of the same length.
    const bool isWhole = exchange.hasBegun || status == 416 || (exchange.before > 0 && length == exchange.before);
    exchange.reply.status = !exchange.file ? int32_t(status) : isWhole ? 200 : 0;
    if (isFromElsewhere(request, exchange.reply)) {
        logSilence(request.url, "a web page has come instead of data");
        return {0, {}, "", true};
    }
    logRefusal(request, exchange.reply);
    return std::move(exchange.reply);
}

static WebReply standInFor(const WebRequest& request) {
    WebReply reply = Transfer::standIn(request);
    if (isFromElsewhere(request, reply)) return {0, {}, "", true};
    if (request.prepare) request.prepare(reply);
    if (request.file.empty() || !reply.isAnswered()) return reply;
    const Owned<std::FILE> file(std::fopen(request.file.c_str(), "ab"), [](std::FILE* open) { std::fclose(open); });
    if (!file || std::fwrite(reply.body.data(), 1, reply.body.size(), file.get()) != reply.body.size()) return {};
    reply.body.clear();
    return reply;
}

void Transfer::start(WebRequest request, Then then) {
    if (standIn) {
        GameThread::run([request = std::move(request), then = std::move(then)] { then(standInFor(request)); });
        return;
    }
    [[maybe_unused]] static const CURLcode isReady = curl_global_init(CURL_GLOBAL_ALL);
    // Move `then` into the returned function. Otherwise the worker thread could delete objects that only the game
    // thread may use.
    GameThread::beside([request = std::move(request), then = std::move(then)]() mutable -> std::function<void()> {
        WebReply reply = perform(request);
        if (request.prepare) request.prepare(reply);
        return [reply = std::move(reply), then = std::move(then)] { then(reply); };
    });
}
