// Runs the timers of nodes, in the order in which the timers were added.
#pragma once
#include <vector>

#include "engine/CCNode.h"

class Scheduler {
public:
    static Scheduler& shared();

    void add(CCNode* node, CCNode::Timer method, float interval, bool once = false);
    void remove(const CCNode* node, CCNode::Timer method);
    void removeAll(const CCNode* node);
    bool has(const CCNode* node, CCNode::Timer method) const;
    // Timers that are added after this call run in the next frame at the earliest.
    void beginFrame() { ++m_frame; }
    void tick(float elapsed);

private:
    struct Entry {
        CCNode* node;  // null after the timer was removed
        CCNode::Timer method;
        float interval, elapsed;
        unsigned armedIn;  // the frame in which the timer was added
        bool once;
    };
    Entry* find(const CCNode* node, CCNode::Timer method);

    std::vector<Entry> m_entries;
    unsigned m_frame = 0;
};
