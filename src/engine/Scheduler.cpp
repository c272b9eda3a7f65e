#include "engine/Scheduler.h"

#include <algorithm>
#include <cmath>

Scheduler& Scheduler::shared() {
    static Scheduler* scheduler = new Scheduler;  // never deleted, because nodes may outlive static objects
    return *scheduler;
}

Scheduler::Entry* Scheduler::find(const CCNode* node, CCNode::Timer method) {
    for (Entry& entry : m_entries)
        if (entry.node == node && entry.method == method) return &entry;
    return nullptr;
}

bool Scheduler::has(const CCNode* node, CCNode::Timer method) const {
    return const_cast<Scheduler*>(this)->find(node, method);
}

void Scheduler::add(CCNode* node, CCNode::Timer method, float interval, bool once) {
    if (Entry* armed = find(node, method))
        armed->interval = interval, armed->once = once;
    else
        m_entries.push_back({node, method, interval, 0, m_frame, once});
}

// Only marks the entry. `tick` may be going through the list, and deletes marked entries at its end.
void Scheduler::remove(const CCNode* node, CCNode::Timer method) {
    if (Entry* entry = find(node, method)) entry->node = nullptr;
}

void Scheduler::removeAll(const CCNode* node) {
    for (Entry& entry : m_entries)
        if (entry.node == node) entry.node = nullptr;
}

void Scheduler::tick(float elapsed) {
    const size_t armedBefore = m_entries.size();
    for (size_t i = 0; i < armedBefore; ++i) {
        Entry& entry = m_entries[i];
        if (!entry.node || entry.armedIn == m_frame || !entry.node->isTicking()) continue;
        // Counts at most 1/60 second of the frame in which a timer was added. If that frame was long, the timer may
        // have been added near its end.
        const float frame = std::min(elapsed, 1 / 60.f), counted = entry.armedIn + 1 == m_frame ? frame : elapsed;
        entry.elapsed += counted;
        // A timer may run up to half a frame early. Its next run makes up for the time by which this one is early or
        // late. Otherwise a clock that counts seconds would fall behind a little with each call.
        if (entry.elapsed + frame / 2 < entry.interval) continue;
        const float passed =
            entry.interval > 0 ? entry.interval * std::max(1.f, std::floor(entry.elapsed / entry.interval)) : counted;
        entry.elapsed -= passed;
        const Ref<CCNode> node = entry.node;
        if (entry.once) entry.node = nullptr;  // before the call, because the method may schedule itself again
        (node->*entry.method)(passed);         // `entry` may be invalid afterwards, because the method may add timers
    }
    std::erase_if(m_entries, [](const Entry& entry) { return !entry.node; });
}
