// How long something that the game knows of the player lasts: a row beside the handler or the screen that fills it.
//
//     static const Until NAMELESS(EachLogin, G::itemMap, G::itemList);  // then they are what they are declared with
//     static const Until NAMELESS(NewDay, [] { G::charInfo.harvestCount = harvestsOfADay(); });
#pragma once
#include <algorithm>
#include <array>
#include <cstddef>
#include <cstdint>
#include <functional>
#include <string>

#include "engine/Nameless.h"

enum Occasion {
    EachLogin,    // what is then loaded anew, also after a lost connection
    AnotherRole,  // all else, as the server does not tell everything twice
    NewDay        // what a day limits, while the player is in
};

class Until {
public:
    // A member that is defined in another source file must begin empty: it may not exist yet when the row is made.
    explicit Until(Occasion occasion, auto&... members) { (add(occasion, restoring(members)), ...); }
    explicit Until(Occasion occasion, void (*then)()) { add(occasion, then); }
    static void reached(Occasion occasion);

private:
    static void add(Occasion occasion, std::function<void()> then);
    static std::function<void()> restoring(auto& member) {
        return [&member, declared = member] { member = declared; };
    }
    template <class T, size_t N>
    static std::function<void()> restoring(T (&members)[N]) {
        return [&members, declared = std::to_array(members)] { std::ranges::copy(declared, members); };
    }
};

// Before the server tells of the role. Nothing happens for the one who was here last. An account's only role needs
// no id.
void roleEnters(const std::string& account, const std::string& serverId, uint64_t roleId = 0);

// Back to empty, or 0.
void forget(auto& member) { member = {}; }
template <class T, size_t N>
void forget(T (&members)[N]) {
    for (T& member : members) forget(member);
}
void forget(auto& first, auto& second, auto&... more) {
    forget(first);
    forget(second, more...);
}
