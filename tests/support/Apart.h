// Parts of a test that run in a copy of the process: what they do to the game is gone afterwards, and a crash ends only
// them.
#pragma once
#include <functional>

// Waits for `part`. Its failures, a sanitizer's report, a crash or an endless loop fail the running test. No thread may
// have been started before: a copy has none of them, and gives what it remembers them by to its own.
void apart(const std::function<void()>& part, int mostSeconds = 60);

// Memory that all copies share, filled with zeros.
void* sharedMemory(size_t size);
