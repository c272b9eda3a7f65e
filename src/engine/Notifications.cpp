/*
 * Keeps one list of observers and calls those with the posted name in the order of their
 * registration. `remove` and `removeAll` first mark entries as over, and `sweep` erases them once
 * no `post` is running. So the indices in `post` stay valid while callbacks change the list.
 */
#include "engine/Notifications.h"

Notifications& Notifications::shared() {
    static Notifications* centre = new Notifications;  // never deleted, because observers may outlive static objects
    return *centre;
}

void Notifications::add(CCObject* target, const std::string& name, Callback<CCObject*> notice) {
    // An entry that is over doesn't count, so a target removed during a post can register again at
    // once.
    for (const Observer& known : m_observers)
        if (known.target == target && known.name == name && !isOver(known)) return;
    m_observers.push_back({target, target->life(), name, std::move(notice)});
}

void Notifications::remove(const CCObject* target, const std::string& name) {
    for (Observer& known : m_observers)
        if (known.target == target && known.name == name) known.target = nullptr;
    sweep();
}
void Notifications::removeAll(const CCObject* target) {
    for (Observer& known : m_observers)
        if (known.target == target) known.target = nullptr;
    sweep();
}

void Notifications::sweep() {
    if (!m_posting) std::erase_if(m_observers, isOver);
}

void Notifications::post(const std::string& name, CCObject* object) {
    ++m_posting;
    const size_t before = m_observers.size();  // observers that register during this call only get later posts
    for (size_t i = 0; i < before; ++i) {
        if (isOver(m_observers[i]) || m_observers[i].name != name) continue;
        // A copy, because the callback may add observers, which can move the list's entries in
        // memory.
        const Callback<CCObject*> notice = m_observers[i].notice;
        notice(object);
    }
    --m_posting;
    sweep();
}
