// How other threads hand over what they have.
#pragma once
#include <functional>

namespace GameThread {
// Any thread may call this. `call` runs on the game's thread, at the start of its next frame.
void run(std::function<void()> call);
}  // namespace GameThread
