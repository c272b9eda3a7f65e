// Parts of a test that run in a copy of the process: what they do to the game is gone afterwards, and a crash ends only
// them.
#pragma once
#include <functional>

// Waits for `part`. Its failures, a sanitizer's report, a crash or an endless loop fail the running test.
void apart(const std::function<void()>& part);

// Memory that all copies share, filled with zeros.
void* sharedMemory(size_t size);
