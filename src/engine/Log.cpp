#include "engine/Log.h"

#include <atomic>
#include <cstdarg>
#include <cstdio>
#include <map>
#include <mutex>
#include <utility>

static std::atomic<void (*)(const std::string&)> watcher;
void watchLogLines(void (*reader)(const std::string&)) { watcher = reader; }

bool isNews(const std::string& subject, const std::string& state) {
    static std::mutex door;
    static std::map<std::string, std::string> faults;
    std::lock_guard lock(door);
    if (state.empty()) return faults.erase(subject);
    return std::exchange(faults[subject], state) != state;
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
