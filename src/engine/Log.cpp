#include "engine/Log.h"

#include <atomic>
#include <cstdarg>
#include <cstdio>
#include <map>
#include <mutex>
#include <utility>

static std::atomic<void (*)(const std::string&)> watcher;
void watchLogLines(void (*reader)(const std::string&)) { watcher = reader; }

// These are no static variables of `noteState`, because threads may still call it while the game is closing.
static std::mutex s_faultsDoor;
static std::map<std::string, std::string> s_faults;
bool noteState(const std::string& subject, const std::string& state) {
    std::lock_guard lock(s_faultsDoor);
    if (state.empty()) return s_faults.erase(subject);
    return std::exchange(s_faults[subject], state) != state;
}

void logLine(const char* format, ...) {
    va_list arguments, again;
    va_start(arguments, format);
    va_copy(again, arguments);
    std::string line(std::vsnprintf(nullptr, 0, format, again) + 1, '\n');
    va_end(again);
    std::vsnprintf(line.data(), line.size(), format, arguments);
    va_end(arguments);
    line.pop_back();
    if (const auto reader = watcher.load()) reader(line);
    line += '\n';
    std::fwrite(line.data(), 1, line.size(), stderr);  // in one call, so that lines of several threads don't mix
}
