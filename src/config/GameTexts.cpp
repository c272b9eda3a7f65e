/*
 * Stores the game's texts and their colours by key, and converts colours between text and numbers.
 * Both tables have a lock that admits many readers or one writer. Lookups return copies, so a
 * caller's text doesn't change when a later call replaces the entry.
 */
#include <cstdio>
#include <mutex>
#include <shared_mutex>
#include <unordered_map>

#include "app/DebugLog.h"
#include "config/CCDataTools.h"
#include "config/gameStrings.h"

namespace {
struct TextTable {
    std::shared_mutex door;
    std::unordered_map<std::string, std::string> entries;
    // Points to the entries in the order in which their keys were first set. An unordered_map
    // doesn't move its entries when it grows, so the pointers stay valid as long as nothing is
    // erased.
    std::vector<const std::pair<const std::string, std::string>*> inOrder;
    std::string find(const std::string& key) {
        std::shared_lock lock(door);
        const auto found = entries.find(key);
        return found == entries.end() ? "" : found->second;
    }
    std::vector<std::string> findAll(std::string_view prefix) {
        std::shared_lock lock(door);
        std::vector<std::string> found;
        for (const auto* entry : inOrder)
            if (entry->first.starts_with(prefix)) found.push_back(entry->second);
        return found;
    }
    bool has(const std::string& key) {
        std::shared_lock lock(door);
        return entries.contains(key);
    }
    void set(const std::string& key, const std::string& text) {
        std::unique_lock lock(door);
        const auto [entry, isNew] = entries.insert_or_assign(key, text);
        // A replaced text keeps its place, since the pointer already in the list leads to the new
        // text.
        if (isNew) inOrder.push_back(&*entry);
    }
};
TextTable texts, colors;
}  // namespace

std::string CCDataTools::getGameString(const std::string& key) {
    std::string text = texts.find(key);
    if (!text.empty()) return text;
    debugLog("GameString Id:%s is NULL", key.c_str());
    // Log this only if the key doesn't exist. Some captions are empty on purpose, and buttons without a caption have an
    // empty key.
    if (!key.empty() && !texts.has(key)) debugLog("caption %s is missing", key.c_str());
    return text;
}
std::vector<std::string> CCDataTools::getGameStrings(std::string_view prefix) { return texts.findAll(prefix); }
std::string CCDataTools::getGameStringColor(const std::string& key) {
    const std::string color = colors.find(key);
    return color.empty() ? "0xffffff" : color;
}
void CCDataTools::setGameString(const std::string& key, const std::string& text) { texts.set(key, text); }
void CCDataTools::setGameStringColor(const std::string& key, const std::string& color) { colors.set(key, color); }

static int digitOf(char c) {
    // Characters that aren't hexadecimal digits count as 0. Setting the bit 0x20 turns capitals
    // into small letters, so "F" and "f" both give 15.
    if (c >= '0' && c <= '9') return c - '0';
    const char lower = char(c | 0x20);
    return lower >= 'a' && lower <= 'f' ? lower - 'a' + 10 : 0;
}
// Expects two characters of prefix and six digits: "0x20ef4c" gives 32, 239 and 76. The prefix
// isn't checked. Empty text means white, and any other length gives `otherwise`.
ccColor3B CCDataTools::getColorCCC3(const std::string& text, ccColor3B otherwise) {
    if (text.empty()) return {255, 255, 255};
    if (text.size() != 8) return otherwise;
    auto channel = [&](size_t at) { return uint8_t(digitOf(text[at]) * 16 + digitOf(text[at + 1])); };
    return {channel(2), channel(4), channel(6)};
}
std::string CCDataTools::getColorStr(ccColor3B color) {
    // Exactly enough for "#", six digits and the terminating zero.
    char text[8];
    std::snprintf(text, sizeof text, "#%02x%02x%02x", color.r, color.g, color.b);
    return text;
}
