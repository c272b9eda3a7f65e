#include "engine/GameThread.h"

#include <atomic>
#include <condition_variable>
#include <mutex>
#include <thread>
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

static std::atomic<bool> s_isEnding = false;
bool GameThread::isEnding() { return s_isEnding; }

class Workers {
public:
    ~Workers() {
        s_isEnding = true;
        std::unique_lock lock(m_door);
        m_ended.wait(lock, [this] { return !m_running; });
    }
    void start(std::function<std::function<void()>()> work) {
        std::lock_guard lock(m_door);
        std::thread([this, work = std::move(work)] {
            GameThread::run(work());
            std::unique_lock ending(m_door);
            --m_running;
            std::notify_all_at_thread_exit(m_ended, std::move(ending));
        }).detach();
        ++m_running;
    }

private:
    std::mutex m_door;
    std::condition_variable m_ended;
    int m_running = 0;
};
void GameThread::beside(std::function<std::function<void()>()> work) {
    static Workers workers;
    workers.start(std::move(work));
}
