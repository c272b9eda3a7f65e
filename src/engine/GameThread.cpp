/*
 * Passes functions to the game's thread through one locked list, which `runCalls` empties at the
 * start of a frame. `beside` gives each piece of work its own thread, and the function that the
 * work returns goes into the same list.
 */
#include "engine/GameThread.h"

#include <atomic>
#include <future>
#include <list>
#include <mutex>
#include <utility>
#include <vector>

#include "engine/CCDirector.h"

using namespace std::chrono_literals;

static std::mutex s_door;
static std::vector<std::function<void()>> s_calls;

void GameThread::run(std::function<void()> call) {
    std::lock_guard lock(s_door);
    s_calls.push_back(std::move(call));
}

static void runCalls() {
    // Swapping the list out lets the calls run without the lock. A call can therefore use `run`
    // itself, and what it adds waits for the next round.
    std::vector<std::function<void()>> calls;
    {
        std::lock_guard lock(s_door);
        calls.swap(s_calls);
    }
    for (const auto& call : calls) call();
}
static const bool isRunning = (CCDirector::shared().onFrameStart(runCalls), true);

static std::atomic<bool> s_isEnding = false;
bool GameThread::isEnding() { return s_isEnding; }

// The destructor of each future waits for its worker. So `std::exit` waits for all workers.
class Workers {
public:
    // This runs before the members are destroyed, so the flag is already set while the futures
    // wait for their workers.
    ~Workers() { s_isEnding = true; }
    void start(std::function<std::function<void()>()> work) {
        std::lock_guard lock(m_door);
        m_running.remove_if([](const auto& one) { return one.wait_for(0s) == std::future_status::ready; });
        m_running.push_back(std::async(std::launch::async, [work = std::move(work)]() mutable noexcept {
            // `std::exchange` empties `work`, so its captures are released on this thread and
            // don't last as long as the future in the list.
            GameThread::run(std::exchange(work, nullptr)());
        }));
    }

private:
    std::mutex m_door;
    std::list<std::future<void>> m_running;
};
void GameThread::beside(std::function<std::function<void()>()> work) {
    static Workers workers;
    workers.start(std::move(work));
}
