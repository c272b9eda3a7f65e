#include "engine/CCObject.h"

#include <vector>

namespace {
struct Pool {
    std::vector<CCObject*> marked;
    // Destructors may pass further objects to `autorelease`. `drain` releases those objects, too.
    void drain() {
        while (!marked.empty()) {
            std::vector<CCObject*> now;
            now.swap(marked);
            for (CCObject* object : now) object->release();
        }
    }
    ~Pool() { drain(); }
};
thread_local Pool pool;
}  // namespace

CCObject* CCObject::autorelease() {
    pool.marked.push_back(this);
    return this;
}

void CCObject::drainPool() { pool.drain(); }
