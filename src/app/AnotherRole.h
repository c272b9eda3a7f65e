// What an area forgets when another role enters in the same process: a static object beside the members it owns. It all
// outlasts a lost connection, as the server does not tell everything again.
//
//     static const AnotherRole forgetHunter{[] { forget(G::huntinghunterid); }};
#pragma once
#include <cstddef>
#include <cstdint>
#include <string>

#include "engine/Nameless.h"

class AnotherRole {
public:
    explicit AnotherRole(void (*forgetArea)());
    // Before the server tells of the role. Nothing happens for the one who was here last. An account's only role needs
    // no id.
    static void enters(const std::string& account, const std::string& serverId, uint64_t roleId = 0);
    static void forgetAll();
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
