#include "engine/Clock.h"

#include <atomic>
#include <chrono>
#include <mutex>
#include <random>

static std::atomic<double> fixedTime = 0;

static double realTime() {
    return std::chrono::duration<double>(std::chrono::system_clock::now().time_since_epoch()).count();
}
static double time() {
    const double fixed = fixedTime;
    return fixed > 0 ? fixed : realTime();
}

int64_t Clock::now() { return int64_t(time()); }
int64_t Clock::nowMillis() { return int64_t(time() * 1000); }
double Clock::steady() {
    const double fixed = fixedTime;
    return fixed > 0 ? fixed
                     : std::chrono::duration<double>(std::chrono::steady_clock::now().time_since_epoch()).count();
}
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
