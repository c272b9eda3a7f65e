// `logLine` writes a line to standard error. Any thread may call it.
#pragma once
#include <string>

void logLine(const char* format, ...) __attribute__((format(printf, 1, 2)));
// Calls `watcher` with each line. Tests use it to check what is logged.
void watchLogLines(void (*watcher)(const std::string& line));
