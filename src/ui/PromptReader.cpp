/*
 * Calls listeners for marked messages, at once on a notification and also by timer, which catches
 * marks set earlier.
 */
#include "ui/PromptReader.h"

#include <utility>

#include "engine/Notifications.h"
#include "net/Mark.h"

PromptReader::PromptReader() {
    Notifications::shared().add(this, "__CMD_ID__", [this] { read(); });
    schedule(&PromptReader::read);
}
void PromptReader::hear(uint32_t id, Callback<> then) { m_listeners.emplace_back(id, std::move(then)); }

void PromptReader::read(float) {
    const Ref<PromptReader> alive(this);  // a callback may close the screen
    // Checked before each listener, because a callback may stop the reader or add listeners. A
    // deque keeps the running one in place.
    for (size_t i = 0; i < m_listeners.size() && isTicking() && !m_isStopped; ++i)
        if (takeMark(m_listeners[i].first)) m_listeners[i].second();
}
