/*
 * Checks which changes of the device's time reach Clock, by shifting what clock_gettime reports
 * and comparing new readings with those taken before.
 */
#include "engine/Clock.h"

#include <gtest/gtest.h>
#include <sys/syscall.h>
#include <time.h>
#include <unistd.h>

static time_t setBy = 0, asleep = 0;

// Replaces the system's function. A test can't change the clock of the machine or let the machine sleep.
extern "C" int clock_gettime(clockid_t clock, timespec* time) noexcept {
    // Asks the kernel directly, since calling clock_gettime here would call this function again.
    const long result = syscall(SYS_clock_gettime, clock, time);
    // Sleep moves both clocks, but a changed setting moves only this one. Other clocks stay as
    // they are.
    if (clock == CLOCK_REALTIME) time->tv_sec += setBy + asleep;
    if (clock == CLOCK_BOOTTIME) time->tv_sec += asleep;
    return int(result);
}

namespace {

class ClockTest : public testing::Test {
protected:
    // The offsets are static and would otherwise leak into the next test.
    ~ClockTest() override { setBy = asleep = 0; }

    const int64_t now = Clock::now(), millis = Clock::nowMillis(), ofDevice = Clock::ofDevice();
};

TEST_F(ClockTest, ChangingTheDevicesClockDoesNotChangeTheGamesTime) {
    setBy = -3600;
    EXPECT_NEAR(double(Clock::now() - now), 0, 5);
    EXPECT_NEAR(double(Clock::nowMillis() - millis), 0, 5000);
    EXPECT_NEAR(double(Clock::ofDevice() - ofDevice), -3600, 5);
}

TEST_F(ClockTest, TheGamesTimeContinuesWhileThePhoneSleeps) {
    asleep = 3600;
    EXPECT_NEAR(double(Clock::now() - now), 3600, 5);
}

}  // namespace
