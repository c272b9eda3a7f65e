// Writes a line to standard error. Any thread may call it.
#pragma once
#include <string>

void logLine(const char* format, ...) __attribute__((format(printf, 1, 2)));
// For tests, which check what is logged.
void watchLogLines(void (*watcher)(const std::string& line));
