/*
 * Reads the system's clocks through one helper, `ask`, which returns the fixed time instead while
 * that is above 0, so a stopped time is the same for every function here. Random numbers come from
 * one generator behind a mutex, so threads share one sequence.
 */
#include "engine/Clock.h"

#include <time.h>

#include <atomic>
#include <mutex>
#include <random>

static std::atomic<double> fixedTime = 0;

static double systemTime(clockid_t clock) {
    timespec time;
    clock_gettime(clock, &time);
    return double(time.tv_sec) + double(time.tv_nsec) * 1e-9;
}
static double ask(clockid_t clock, double since) {
    const double fixed = fixedTime;
    return fixed > 0 ? fixed : since + systemTime(clock);
}
// The moment of boot in seconds since 1970, worked out once at startup. Adding CLOCK_BOOTTIME,
// which also runs while the device sleeps, gives a date that later changes of the device's clock
// don't move.
static const double startOfPhone = systemTime(CLOCK_REALTIME) - systemTime(CLOCK_BOOTTIME);

int64_t Clock::now() { return int64_t(ask(CLOCK_BOOTTIME, startOfPhone)); }
int64_t Clock::nowMillis() { return int64_t(ask(CLOCK_BOOTTIME, startOfPhone) * 1000); }
int64_t Clock::ofDevice() { return int64_t(ask(CLOCK_REALTIME, 0)); }
double Clock::steady() { return ask(CLOCK_MONOTONIC, 0); }
void Clock::set(double secondsSince1970) { fixedTime = secondsSince1970; }
void Clock::advance(double seconds) {
    if (fixedTime > 0) fixedTime = fixedTime + seconds;
}

static std::mutex door;
static std::mt19937& generator() {
    static std::mt19937 numbers{std::random_device{}()};
    return numbers;
}
uint32_t Chance::next() {
    std::lock_guard lock(door);
    return uint32_t(generator()());
}
int Chance::below(int end) { return end > 0 ? int(next() % uint32_t(end)) : 0; }
void Chance::seed(uint32_t value) {
    std::lock_guard lock(door);
    generator().seed(value);
}
