// Runs a part of a test in a copy of the process, so that a crash ends only the copy. What the part changes in memory
// is lost afterwards, except in `sharedMemory`:
//
//     apart([&] { stage.tap("Sell"); });  // afterwards, the player still has everything
#pragma once
#include <functional>

// Runs `part` in a copy of the process, and waits until it has ended. The running test fails if `part` fails, crashes,
// triggers a sanitizer, or needs more than `mostSeconds` of computing time. Don't call it while other threads run,
// because the copy doesn't have them.
void apart(const std::function<void()>& part, int mostSeconds = 60);

// Returns memory that the process shares with all copies that it makes later. It is filled with zeros.
void* sharedMemory(size_t size);
