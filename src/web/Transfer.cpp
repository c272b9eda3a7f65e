#include "web/Transfer.h"

#include <curl/curl.h>

#include <atomic>
#include <condition_variable>
#include <memory>
#include <mutex>
#include <thread>

#include "app/DebugLog.h"
#include "engine/GameThread.h"

std::string WebReply::header(const std::string& name) const {
    const auto found = headers.find(name);
    return found == headers.end() ? "" : found->second;
}
// The first line and those with a second colon are no use to anyone.
void WebReply::addHeader(std::string line) {
    line.erase(line.find_last_not_of("\r\n") + 1);
    const size_t colon = line.find(": ");
    if (colon != line.npos && line.find(": ", colon + 2) == line.npos)
        headers[line.substr(0, colon)] = line.substr(colon + 2);
}

// The process ends only after the threads that still wait for a server: they are told to give up.
class Threads {
public:
    Threads() { curl_global_init(CURL_GLOBAL_ALL); }
    ~Threads() {
        isEnding = true;
        std::unique_lock lock(m_door);
        m_ended.wait(lock, [this] { return !m_running; });
    }
    void start(std::function<void()> work) {
        std::unique_lock lock(m_door);
        std::thread([this, work = std::move(work)] {
            work();
            std::unique_lock ending(m_door);
            --m_running;
            std::notify_all_at_thread_exit(m_ended, std::move(ending));
        }).detach();
        ++m_running;
    }
    std::atomic<bool> isEnding = false;

private:
    std::mutex m_door;
    std::condition_variable m_ended;
    int m_running = 0;
};
static Threads& threads() {
    static Threads all;
    return all;
}

static size_t keepBody(const char* bytes, size_t, size_t length, void* reply) {
    static_cast<WebReply*>(reply)->body.append(bytes, length);
    return length;
}
static size_t keepHeader(const char* bytes, size_t, size_t length, void* reply) {
    static_cast<WebReply*>(reply)->addHeader({bytes, length});
    return length;
}
static int hasToGiveUp(void*, curl_off_t, curl_off_t, curl_off_t, curl_off_t) { return threads().isEnding; }

static WebReply perform(const WebRequest& request, double mostSeconds) {
    const std::unique_ptr<CURL, void (*)(CURL*)> curl(curl_easy_init(), curl_easy_cleanup);
    const auto set = [&](CURLoption option, auto value) { curl_easy_setopt(curl.get(), option, value); };
    curl_slist* lines = nullptr;
    for (std::string line : request.headers) {
        std::erase_if(line, [](char letter) { return letter == '\r' || letter == '\n'; });
        lines = curl_slist_append(lines, line.c_str());
    }
    const std::unique_ptr<curl_slist, void (*)(curl_slist*)> headers(lines, curl_slist_free_all);
    WebReply reply;
    set(CURLOPT_URL, request.url.c_str());
    set(CURLOPT_PATH_AS_IS, 1L);  // as it is signed
    set(CURLOPT_PROTOCOLS_STR, "http,https");
    set(CURLOPT_HTTPHEADER, headers.get());
    if (request.method != "GET") {
        set(CURLOPT_POSTFIELDSIZE_LARGE, curl_off_t(request.body.size()));
        set(CURLOPT_POSTFIELDS, request.body.c_str());
        if (request.method == "POST")
            set(CURLOPT_FOLLOWLOCATION, 1L);
        else
            set(CURLOPT_CUSTOMREQUEST, request.method.c_str());
    }
    set(CURLOPT_NOSIGNAL, 1L);
    set(CURLOPT_TIMEOUT_MS, long(mostSeconds * 1000));
    set(CURLOPT_QUICK_EXIT, 1L);
    set(CURLOPT_NOPROGRESS, 0L);
    set(CURLOPT_XFERINFOFUNCTION, hasToGiveUp);
    set(CURLOPT_WRITEFUNCTION, keepBody);
    set(CURLOPT_WRITEDATA, &reply);
    set(CURLOPT_HEADERFUNCTION, keepHeader);
    set(CURLOPT_HEADERDATA, &reply);
    if (const CURLcode error = curl_easy_perform(curl.get())) {
        debugLog("no answer from the web: %s", curl_easy_strerror(error));
        return {};
    }
    long status = 0;
    curl_easy_getinfo(curl.get(), CURLINFO_RESPONSE_CODE, &status);
    reply.status = int32_t(status);
    return reply;
}

void Transfer::start(WebRequest request, Then then) {
    if (standIn) {
        GameThread::run([request = std::move(request), then = std::move(then)] { then(standIn(request)); });
        return;
    }
    threads().start([request = std::move(request), then = std::move(then), most = mostSeconds] {
        GameThread::run([reply = perform(request, most), then] { then(reply); });
    });
}
