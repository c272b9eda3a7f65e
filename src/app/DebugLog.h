// Writes diagnostic lines if the Java application has switched on the debug flag. Never log a password, key or token.
#pragma once

bool isDebugOn();
void debugLog(const char* format, ...) __attribute__((format(printf, 1, 2)));
