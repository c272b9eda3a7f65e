// Seconds until something ends. It remembers when the message arrived, so `left()` is right at any later time.
#pragma once
#include "net/Message.h"

// `value` has the seconds that were left when the message arrived, or a negative number if the time was already over.
// Its top bit is a flag: the player may act although the time isn't over yet.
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
