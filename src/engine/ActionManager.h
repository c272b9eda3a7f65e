// Steps the running actions of all nodes, in the order in which they were started.
#pragma once
#include <vector>

#include "engine/CCAction.h"

class ActionManager {
public:
    static ActionManager& shared();

    void add(CCNode* node, CCAction* action);
    void remove(const CCNode* node, const CCAction* action);
    void removeAll(const CCNode* node);
    CCAction* find(const CCNode* node, int tag) const;
    // An action that consists of several asks this after each: its last step may have stopped it.
    bool isCurrentStopped() const { return m_current < m_entries.size() && !m_entries[m_current].node; }
    int count(const CCNode* node) const;
    void tick(float elapsed);

private:
    struct Entry {
        CCNode* node;  // null once removed
        Ref<CCAction> action;
        bool started;
    };
    std::vector<Entry> m_entries;
    size_t m_current = SIZE_MAX;  // the one that is being stepped
};
