// Runs a part of a test in a copy of the process. The rest of the test doesn't see what the part has changed in the
// game, and a crash ends only the copy:
//
//     apart([&] { stage.tap("Sell"); });  // afterwards, the player still has everything
#pragma once
#include <functional>

// Runs `part` in a copy of the process, and waits until it has ended. The running test fails if `part` fails, crashes,
// triggers a sanitizer, or needs more than `mostSeconds` of computing time. Call it only if the process has started no
// other thread: the copy would lack that thread, but still believe that it runs.
void apart(const std::function<void()>& part, int mostSeconds = 60);

// Returns memory that the process shares with all its copies. It is filled with zeros.
void* sharedMemory(size_t size);
