// Work beside the frames, and how other threads hand over what they have.
#pragma once
#include <functional>

namespace GameThread {
// Any thread may call this. `call` runs on the game's thread, at the start of its next frame.
void run(std::function<void()> call);
// `work` runs on a thread of its own, and then what it answers on the game's thread. The process ends only after it, so
// that it looks from time to time whether it has to give up.
void beside(std::function<std::function<void()>()> work);
bool isEnding();
}  // namespace GameThread
