// Two taps on the same thing, one soon after the other: if (m_taps.isSecond(itemId)) wear(itemId);
#pragma once
#include <cstdint>
#include <utility>

#include "engine/Clock.h"
#include "engine/lastTouch.h"

class DoubleTap {
public:
    explicit DoubleTap(double within = 0.5) : m_within(within) {}

    bool isSecond(int64_t what) {
        const bool isSecond = std::exchange(m_last, what) == what && isSoon();
        m_at = isSecond ? -m_within : Clock::steady();  // a third one begins anew
        return isSecond;
    }
    // For what costs something, however many taps there are: whether this one comes too soon after the last, or after
    // what `mark` has noted.
    bool isHasty(int64_t what) {
        const bool isSame = m_last == what && isSoon();
        mark(what);
        return isSame;
    }
    void mark(int64_t what) { m_last = what, m_at = Clock::steady(); }

private:
    // However long the finger then stays.
    bool isSoon() const { return touchedAt() - m_at < m_within; }

    double m_within, m_at = -m_within;
    int64_t m_last = -1;
};
