/*
 * Sends the client's requests one at a time, with `s_isHttpBusyNow` as the lock and `m_waiting` as
 * the queue.
 */
#include "web/CCGameHttp.h"

#include "app/DebugLog.h"

CCGameHttp* CCGameHttp::sharedGameHttp() {
    static CCGameHttp client;
    return &client;
}

bool CCGameHttp::ask(const WebRequest& request, Transfer::Then then) {
    if (s_isHttpBusyNow) {
        debugLog("s_isHttpBusyNow");
        return false;
    }
    s_isHttpBusyNow = true;
    Transfer::start(request, [this, then = std::move(then)](const WebReply& reply) {
        // Must come before `then`, or a follow-up request from there would be turned away. If
        // `then` sends one, the loop below leaves the queue alone until the next answer.
        s_isHttpBusyNow = false;
        then(reply);
        while (!s_isHttpBusyNow && !m_waiting.empty()) {
            const auto next = std::move(m_waiting.front());
            m_waiting.pop_front();
            next();
        }
    });
    return true;
}
bool CCGameHttp::askInTurn(const WebRequest& request, Transfer::Then then) {
    if (s_isHttpBusyNow)
        m_waiting.push_back([=, this] { ask(request, then); });
    else
        ask(request, then);
    return true;
}
