// Seconds until something ends. Each value remembers when its message arrived, so `left()` is right at any later time.
#pragma once
#include <climits>

#include "net/Message.h"

// `value` has the seconds that were left when the message arrived. If it is negative, the time was already over.
template <class Seconds>
struct SecondsLeft {
    Seconds value{};
    Arrived arrived;

    int64_t left() const { return std::clamp<int64_t>(value + arrived.at - Arrived::now(), 0, INT_MAX); }
    // Like `left()`, but ends two seconds later. `left()` can end a moment before the server's own countdown. So use
    // this function if the player would lose or pay something by acting too early.
    int64_t surelyLeft() const {
        return std::clamp<int64_t>(arrived.at + value + 2 - Arrived::now(), 0, std::max<int64_t>(value, 0));
    }
    void start(Seconds seconds) { *this = {seconds, {Arrived::now()}}; }
};
using CoolDown = SecondsLeft<int32_t>;

// A timer of the player or of a builder. If the top bit of `value` is set, the player may act although the time isn't
// over yet.
struct MarkedCoolDown {
    uint32_t value{};
    Arrived arrived;

    static constexpr uint32_t AllowedMark = 1u << 31;
    bool allowed() const { return value & AllowedMark; }
    CoolDown unmarked() const { return {allowed() ? int32_t(value << 1) >> 1 : int32_t(value), arrived}; }
    int64_t left() const { return unmarked().left(); }
    int64_t surelyLeft() const { return unmarked().surelyLeft(); }
    void start(uint32_t seconds) { *this = {seconds, {Arrived::now()}}; }
};
