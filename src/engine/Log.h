// Lines for the log: the system's own on Android, standard error elsewhere. Any thread may write.
#pragma once

void logLine(const char* format, ...) __attribute__((format(printf, 1, 2)));
