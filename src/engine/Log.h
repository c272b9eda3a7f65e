// Lines for the log: the system's own on Android, standard error elsewhere. Any thread may write.
#pragma once
#include <string>

void logLine(const char* format, ...) __attribute__((format(printf, 1, 2)));
// Tests read along.
void watchLogLines(void (*watcher)(const std::string& line));
