#include "engine/ActionManager.h"

ActionManager& ActionManager::shared() {
    static ActionManager* manager = new ActionManager;  // never deleted, because nodes may outlive static objects
    return *manager;
}

void ActionManager::add(CCNode* node, CCAction* action) { m_entries.push_back({node, action, false}); }

void ActionManager::remove(const CCNode* node, const CCAction* action) {
    for (Entry& entry : m_entries)
        if (entry.node == node && entry.action == action) entry.node = nullptr;
}

void ActionManager::removeAll(const CCNode* node) {
    for (Entry& entry : m_entries)
        if (entry.node == node) entry.node = nullptr;
}

CCAction* ActionManager::find(const CCNode* node, int tag) const {
    for (const Entry& entry : m_entries)
        if (entry.node == node && entry.action->getTag() == tag) return entry.action;
    return nullptr;
}

int ActionManager::count(const CCNode* node) const {
    int running = 0;
    for (const Entry& entry : m_entries) running += entry.node == node;
    return running;
}

// The first step of an action passes 0 seconds to it, however long the frame took. Actions that are added while this
// function runs begin in the next frame.
void ActionManager::tick(float elapsed) {
    const size_t before = m_entries.size();
    for (size_t i = 0; i < before; ++i) {
        if (!m_entries[i].node || !m_entries[i].node->isTicking()) continue;
        const Ref<CCNode> node = m_entries[i].node;
        const Ref<CCAction> action = m_entries[i].action;
        m_current = i;
        const bool first = !std::exchange(m_entries[i].started, true);
        if (first) action->start(node);
        if (action->step(first ? 0 : elapsed)) m_entries[i].node = nullptr;
    }
    m_current = SIZE_MAX;
    std::erase_if(m_entries, [](const Entry& entry) { return !entry.node; });
}
