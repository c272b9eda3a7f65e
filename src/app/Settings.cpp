/*
 * Reads lines of the form name=value into a map that lives until the process ends. The first
 * access through values() loads the default file, and load() replaces the content. A file that
 * can't be read gives a log entry and an empty map, so lookups then return the empty text.
 */
#include "app/Settings.h"

#include <cstdlib>
#include <unordered_map>

#include "engine/Files.h"
#include "engine/Log.h"

static std::string trimmed(std::string_view text) {
    const size_t first = text.find_first_not_of(" \t\r");
    return first == text.npos ? "" : std::string(text.substr(first, text.find_last_not_of(" \t\r") - first + 1));
}

static std::string defaultFile() {
    // A variable that is set but empty counts as not set.
    if (const char* named = std::getenv("GAME_SETTINGS"); named && *named) return named;
    const std::string packed = Files::fullPath("settings.ini", Files::Order::PackageOnly);
    return packed.empty() ? SETTINGS_FILE : packed;
}

static std::unordered_map<std::string, std::string> read(std::string file) {
    if (file.empty()) file = defaultFile();
    std::unordered_map<std::string, std::string> values;
    const std::optional<std::string> text = Files::read(file);
    if (!text) logLine("no settings: %s cannot be read", file.c_str());
    for (std::string_view rest = text ? *text : std::string_view(); !rest.empty();) {
        const std::string_view line = rest.substr(0, rest.find('\n'));
        // The last line may lack a line end; the minimum keeps the step within the text.
        rest.remove_prefix(std::min(rest.size(), line.size() + 1));
        const size_t sign = line.find('=');
        // Splits at the first sign only: "a = b=c" stores "b=c" under "a". If a name occurs twice,
        // the later line wins.
        if (sign != line.npos && line[0] != '#') values[trimmed(line.substr(0, sign))] = trimmed(line.substr(sign + 1));
    }
    return values;
}

static std::unordered_map<std::string, std::string>& values() {
    static std::unordered_map<std::string, std::string> all = read("");
    return all;
}
void Settings::load(const std::string& file) { values() = read(file); }

// The result refers into the map, so it holds only until load() replaces the content.
const std::string& Settings::get(const std::string& name) {
    static const std::string none;
    const auto found = values().find(name);
    if (found != values().end()) return found->second;
    // Some settings are read in each frame.
    if (noteState(name, "missing")) logLine("the setting %s is missing", name.c_str());
    return none;
}
