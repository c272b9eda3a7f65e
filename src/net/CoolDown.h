// What the server counts down, kept with the time of its arrival.
#pragma once
#include "net/Message.h"

// In `value` the seconds that were left on arrival, of what is over already fewer than none, and as its top bit whether
// the action is allowed all the same.
struct CoolDown {
    uint32_t value{};
    Arrived arrived;

    static constexpr uint32_t AllowedMark = 1u << 31;
    bool allowed() const { return value & AllowedMark; }
    int64_t left() const {
        const int32_t told = allowed() ? int32_t(value << 1) >> 1 : int32_t(value);
        return std::max<int64_t>(0, told + arrived.at - Arrived::now());
    }
    void start(uint32_t seconds) { *this = {seconds, {Arrived::now()}}; }
};
