/*
 * Keeps the resets of each occasion and runs them in the order in which they were added.
 */
#include "net/Until.h"

#include <optional>
#include <tuple>
#include <utility>
#include <vector>

static std::vector<std::function<void()>>& rowsOf(Occasion occasion) {
    // Constructed at first use, because static `Until` objects in other source files may add rows
    // before this file's own statics exist.
    static std::array<std::vector<std::function<void()>>, 3> rows;
    return rows[occasion];
}
void Until::add(Occasion occasion, std::function<void()> then) { rowsOf(occasion).push_back(std::move(then)); }
void Until::reached(Occasion occasion) {
    for (const auto& then : rowsOf(occasion)) then();
}

void roleEnters(const std::string& account, const std::string& serverId, uint64_t roleId) {
    static std::optional<std::tuple<std::string, std::string, uint64_t>> last;
    const auto before = std::exchange(last, std::tuple(account, serverId, roleId));
    // The first call has no `before`, so it resets nothing.
    if (before && before != last) Until::reached(AnotherRole);
}
