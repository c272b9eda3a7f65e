// Something that the game does again and again for the player, under `CNoTouchProgress`: searching, training,
// awakening. It spends his gold, so it ends at the first refusal, and at the overlay's stop button. The screen takes
// the steps:
//
//     run.start(20), step();
//     void step() { if (run.canPay(price)) request(…, [this] { show(); if (run.countStep()) step(); }); }
#pragma once
#include <cstdint>
#include <string>

class AutoRun {
public:
    static const AutoRun finding, training;  // the second is the school's, for lessons and awakening alike

    void start(int32_t times) const;
    bool isOn() const { return m_status == 1; }
    int32_t timesLeft() const { return m_times; }
    // One is done. Answers whether another follows; after the last the run is over.
    bool countStep() const;
    void stop() const;
    // These two also serve the same step when it is taken by hand. The key is that of a red toast.
    void refuse(const std::string& key) const;
    bool canPay(int64_t gold, const std::string& refusal = "error.train.error3") const;

private:
    constexpr AutoRun(int32_t& status, int32_t& times) : m_status(status), m_times(times) {}

    int32_t &m_status, &m_times;
};
