// Counts the steps of an automatic run, like the talks in the harem or the lessons in the school. The player can stop
// the run with the button of `CNoTouchProgress`. The screen itself takes each step:
//
//     run.start(20), step();
//     void step() { if (!run.refusesPrice(price)) request(…, [this] { show(); if (run.countStep()) step(); }); }
#pragma once
#include <cstdint>
#include <string>

class AutoRun {
public:
    static const AutoRun finding, training;  // the school uses `training` for its lessons and for awakening

    void start(int32_t times) const;
    bool isOn() const { return m_status == 1; }
    int32_t timesLeft() const { return m_times; }
    // Call it after each step. True if another step follows.
    bool countStep() const;
    void stop() const;
    // `refuse` ends the run, if there is one, and shows the text `key` in red. `refusesPrice` does the same with
    // `refusal` and returns true if the player has too little gold.
    void refuse(const std::string& key) const;
    bool refusesPrice(int64_t gold, const std::string& refusal = "error.train.error3") const;

private:
    constexpr AutoRun(int32_t& status, int32_t& times) : m_status(status), m_times(times) {}

    int32_t &m_status, &m_times;
};
