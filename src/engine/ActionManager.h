// Steps the running actions of all nodes, in the order in which they were added.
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
    // True if the action that is running now was stopped by one of its own steps. Combined actions check this before
    // they go on to their next step.
    bool isCurrentStopped() const { return m_current < m_entries.size() && !m_entries[m_current].node; }
    int count(const CCNode* node) const;
    void tick(float elapsed);

private:
    struct Entry {
        CCNode* node;  // null once the action has ended or was removed
        Ref<CCAction> action;
        bool started;
    };
    std::vector<Entry> m_entries;
    size_t m_current = SIZE_MAX;  // index of the entry that `tick` is working on
};
