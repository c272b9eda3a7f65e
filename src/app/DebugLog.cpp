/*
 * Formats diagnostic lines and passes them to logLine() while the debug flag is on.
 */
#include "app/DebugLog.h"

#include <cstdarg>
#include <cstdio>
#include <string>

#include "app/device.h"
#include "engine/Log.h"

bool isDebugOn() { return G::s_isOpenDebug == "true"; }

void debugLog(const char* format, ...) {
    if (!isDebugOn()) return;
    va_list arguments, again;
    va_start(arguments, format);
    // Measuring the text uses up one argument list, so writing it needs a second.
    va_copy(again, arguments);
    std::string line(std::vsnprintf(nullptr, 0, format, again), ' ');
    va_end(again);
    std::vsnprintf(line.data(), line.size() + 1, format, arguments);
    va_end(arguments);
    logLine("System.out: %s", line.c_str());
}
