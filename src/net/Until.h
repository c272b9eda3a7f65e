// Resets data about the player when it expires. Add a row beside the code that fills the data:
//
//     static const Until NAMELESS(EachLogin, G::itemMap, G::itemList);  // resets them
//     static const Until NAMELESS(NewDay, [] { G::charInfo.harvestCount = harvestsOfADay(); });
#pragma once
#include <algorithm>
#include <array>
#include <cstddef>
#include <cstdint>
#include <functional>
#include <string>
#include <type_traits>

#include "engine/Nameless.h"

enum Occasion {
    EachLogin,    // data that the server sends again at each login, also after a lost connection
    AnotherRole,  // all other data of a role, which is kept until another role logs in
    NewDay        // daily limits; `state/newDay.h` says when a day begins
};

class Until {
public:
    // Later resets numbers and other plain data to their initial values, and all other variables to `{}`.
    explicit Until(Occasion occasion, auto&... members) { (add(occasion, restoring(members)), ...); }
    explicit Until(Occasion occasion, void (*then)()) { add(occasion, then); }
    static void reached(Occasion occasion);

private:
    static void add(Occasion occasion, std::function<void()> then);
    // Copies only plain data. Other variables, like maps, may not be constructed yet if another source file defines
    // them. On phones, copying such a map crashes.
    template <class T>
    static std::function<void()> restoring(T& member) {
        if constexpr (std::is_trivially_copyable_v<T>)
            return [&member, declared = member] { member = declared; };
        else
            return [&member] { member = T{}; };
    }
    template <class T, size_t N>
    static std::function<void()> restoring(T (&members)[N]) {
        if constexpr (std::is_trivially_copyable_v<T>)
            return [&members, declared = std::to_array(members)] { std::ranges::copy(declared, members); };
        else
            return [&members] { std::ranges::fill(members, T{}); };
    }
};

// Call this function before the server sends data about the role. If the last role was another one, all `AnotherRole`
// data is reset. `roleId` is only needed if the account has several roles on the server.
void roleEnters(const std::string& account, const std::string& serverId, uint64_t roleId = 0);

// Assigns `{}` to each of the variables.
void forget(auto& member) { member = {}; }
template <class T, size_t N>
void forget(T (&members)[N]) {
    for (T& member : members) forget(member);
}
void forget(auto& first, auto& second, auto&... more) {
    forget(first);
    forget(second, more...);
}
