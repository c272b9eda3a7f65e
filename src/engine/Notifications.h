// Sends named notifications between parts of the game. `post` calls the observers immediately.
#pragma once
#include <string>
#include <vector>

#include "engine/Callback.h"
#include "engine/CCObject.h"

class Notifications {
public:
    static Notifications& shared();
    // Buttons and other controls post this when they take a tap, before they react to it. A disabled button posts it,
    // too. For example, a choice is disabled because it is already selected.
    static constexpr const char* TapTaken = "tapTaken";

    // If the target is already registered for this name, the call is ignored. Registrations end when the target is
    // deleted.
    void add(CCObject* target, const std::string& name, Callback<CCObject*> notice);
    // Takes effect at once, even during a `post` of this name.
    void remove(const CCObject* target, const std::string& name);
    void removeAll(const CCObject* target);
    void post(const std::string& name, CCObject* object = nullptr);

private:
    struct Observer {
        const CCObject* target;  // null after the observer was removed
        std::weak_ptr<void> life;
        std::string name;
        Callback<CCObject*> notice;
    };
    void sweep();
    static bool isOver(const Observer& known) { return !known.target || known.life.expired(); }

    std::vector<Observer> m_observers;
    int m_posting = 0;
};
