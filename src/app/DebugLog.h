// Diagnostic lines, written only while the debug flag of the Java side is "true". They hold no password, key or token.
#pragma once

bool isDebugOn();
void debugLog(const char* format, ...) __attribute__((format(printf, 1, 2)));
