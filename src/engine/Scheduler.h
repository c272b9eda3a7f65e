// Runs the timers of all nodes, once a frame, in the order in which they were armed.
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
    // What is armed from here on first counts in the next frame.
    void beginFrame() { ++m_frame; }
    void tick(float elapsed);

private:
    struct Entry {
        CCNode* node;  // null once removed
        CCNode::Timer method;
        float interval, elapsed;
        unsigned armedIn;  // the frame
        bool once;
    };
    Entry* find(const CCNode* node, CCNode::Timer method);

    std::vector<Entry> m_entries;
    unsigned m_frame = 0;
};
