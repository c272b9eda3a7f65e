// What an area forgets when another login follows in the same process: a static object beside the members it owns.
//
//     static const Relogin mail{[] { forget(GlobelValue::mailIdTypesMap, GlobelValue::mailIdTypes); }};
#pragma once
#include <cstddef>
#include <cstdint>
#include <string>

#include "engine/Nameless.h"

class Relogin {
public:
    explicit Relogin(void (*forgetArea)());
    static void forgetAll();
};

// The same for what the player has ticked, chosen or declined: it outlasts a lost connection, but no other role finds
// it.
class AnotherRole {
public:
    explicit AnotherRole(void (*forgetChoices)());
    // Nothing happens for the one who was here last.
    static void enters(const std::string& account, const std::string& serverId, uint64_t roleId);
};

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
