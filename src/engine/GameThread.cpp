#include "engine/GameThread.h"

#include <mutex>
#include <vector>

#include "engine/CCDirector.h"

static std::mutex s_door;
static std::vector<std::function<void()>> s_calls;

void GameThread::run(std::function<void()> call) {
    std::lock_guard lock(s_door);
    s_calls.push_back(std::move(call));
}

static void runCalls() {
    std::vector<std::function<void()>> calls;
    {
        std::lock_guard lock(s_door);
        calls.swap(s_calls);
    }
    for (const auto& call : calls) call();
}
static const bool isRunning = (CCDirector::shared().onFrameStart(runCalls), true);
