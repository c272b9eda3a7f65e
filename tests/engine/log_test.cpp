/*
 * Ends a child process while a second thread still reports a state, and expects a normal exit
 * code.
 */
#include "engine/Log.h"

#include <gtest/gtest.h>

#include <chrono>
#include <cstdlib>
#include <thread>

#include "engine/GameThread.h"

namespace {

// A request can fail while the game is closing.
TEST(Log, AFaultCanBeReportedUntilTheLastThreadHasEnded) {
    const auto end = [] {
        GameThread::beside([]() -> std::function<void()> {
            while (!GameThread::isEnding()) std::this_thread::sleep_for(std::chrono::milliseconds(1));
            // Runs only after the closing has begun, so it meets the clean-up that `std::exit`
            // performs.
            noteState("host", "silent");
            return [] {};
        });
        noteState("host", "refused");
        std::exit(0);
    };
    GTEST_FLAG_SET(death_test_style, "threadsafe");
    EXPECT_EXIT(end(), testing::ExitedWithCode(0), "");
}

}  // namespace
