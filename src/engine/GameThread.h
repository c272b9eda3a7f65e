// Runs work on other threads, and takes results back to the game's thread.
#pragma once
#include <functional>

namespace GameThread {
// Any thread may call this. `call` runs on the game's thread, at the start of a frame.
void run(std::function<void()> call);
// Runs `work` on another thread. The function that `work` returns then runs on the game's thread. `std::exit` waits for
// `work`. If `work` takes long, it must check `isEnding` from time to time, and stop when that is true.
void beside(std::function<std::function<void()>()> work);
bool isEnding();
}  // namespace GameThread
