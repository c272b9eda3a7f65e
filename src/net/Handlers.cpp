#include "net/Handlers.h"

#include <cstdlib>
#include <unordered_map>

#include "engine/Log.h"

static std::unordered_map<uint32_t, Handler>& table() {
    static std::unordered_map<uint32_t, Handler> rows;
    return rows;
}

Handlers::Handlers(std::initializer_list<Handler> rows) {
    for (const Handler& row : rows) {
        if (row.forget) Until{AnotherRole, row.forget};
        for (uint32_t id = row.first; id <= row.last; ++id)
            if (const auto [other, isNew] = table().emplace(id, row); !isNew) {
                logLine("message %u has two handlers: the other row is for %u to %u", id, other->second.first,
                        other->second.last);
                std::abort();
            }
    }
}

const Handler* Handlers::find(uint32_t id) {
    const auto found = table().find(id);
    return found == table().end() ? nullptr : &found->second;
}

// Forget which messages have arrived. Otherwise the player could see news that was meant for his previous role.
static const Until NAMELESS(AnotherRole, [] {
    for (auto& [id, hasArrived] : G::s2c_msg) hasArrived = false;
});
