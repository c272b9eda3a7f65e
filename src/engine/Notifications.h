// Named notices between parts of the game. Posting calls every observer before it returns.
#pragma once
#include <string>
#include <vector>

#include "engine/Callback.h"
#include "engine/CCObject.h"

class Notifications {
public:
    static Notifications& shared();

    // One registration for each target and name; a second one is ignored. The target is not kept alive, and its
    // registrations end with it.
    void add(CCObject* target, const std::string& name, Callback<CCObject*> notice);
    // No call reaches the target for this name any more, not even from a post that is under way.
    void remove(const CCObject* target, const std::string& name);
    void removeAll(const CCObject* target);
    void post(const std::string& name, CCObject* object = nullptr);

private:
    struct Observer {
        const CCObject* target;  // null once removed
        std::weak_ptr<void> life;
        std::string name;
        Callback<CCObject*> notice;
    };
    void sweep();
    static bool isOver(const Observer& known) { return !known.target || known.life.expired(); }

    std::vector<Observer> m_observers;
    int m_posting = 0;
};
