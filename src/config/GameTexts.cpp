#include <mutex>
#include <shared_mutex>
#include <unordered_map>

#include "config/CCDataTools.h"

namespace {
struct Table {
    std::shared_mutex door;
    std::unordered_map<std::string, std::string> entries;
    std::string find(const std::string& key) {
        std::shared_lock lock(door);
        const auto found = entries.find(key);
        return found == entries.end() ? "" : found->second;
    }
    void set(const std::string& key, const std::string& text) {
        std::unique_lock lock(door);
        entries[key] = text;
    }
};
Table texts, colors;
}  // namespace

std::string CCDataTools::getGameString(const std::string& key) { return texts.find(key); }
std::string CCDataTools::getGameStringColor(const std::string& key) {
    const std::string color = colors.find(key);
    return color.empty() ? "0xffffff" : color;
}
void CCDataTools::setGameString(const std::string& key, const std::string& text) { texts.set(key, text); }
void CCDataTools::setGameStringColor(const std::string& key, const std::string& color) { colors.set(key, color); }
