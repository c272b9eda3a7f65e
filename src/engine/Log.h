// `logLine` writes a line to standard error. Any thread may call it.
#pragma once
#include <string>

void logLine(const char* format, ...) __attribute__((format(printf, 1, 2)));
// Remembers the state of a subject. True if it differs from the last one. Use it to log a fault that lasts only once.
// For example, a phone without a network must not fill the log. Pass an empty state when the fault is over.
bool noteState(const std::string& subject, const std::string& state);
// Calls `watcher` with each line. Several threads may call it at the same time. Tests use it to check what is logged.
void watchLogLines(void (*watcher)(const std::string& line));
