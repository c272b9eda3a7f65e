// Recognises two taps on the same thing: if (m_taps.noteSecondTap(itemId)) wear(itemId);
#pragma once
#include <cstdint>
#include <utility>

#include "engine/Clock.h"
#include "engine/lastTouch.h"

class DoubleTap {
public:
    explicit DoubleTap(double within = 0.5) : m_within(within) {}

    // True if this is the second tap on the same thing. Call it at each tap, because it remembers the tap.
    bool noteSecondTap(int64_t what) {
        m_ignoresAll = m_ignoresAll && isSecondTap();
        const bool isSecond = std::exchange(m_last, what) == what && isSoon();
        m_at = isSecond ? -m_within : Clock::steady();  // a third tap counts as the first of a new pair
        return isSecond || m_ignoresAll;
    }
    // From now on, `noteSecondTap` is true for all further quick taps in the same place, not only for the second one.
    void ignoreQuickTaps() { m_ignoresAll = true; }
    // Call it before an action that a double tap must not repeat. True if `noteHastyTap` or `mark` was called for the
    // same thing just before.
    bool noteHastyTap(int64_t what) {
        const bool isSame = m_last == what && isSoon();
        mark(what);
        return isSame;
    }
    void mark(int64_t what) { m_last = what, m_at = Clock::steady(); }

private:
    // For the second tap, uses the time at which the finger touches the screen, not the time at which it lifts. So it
    // doesn't matter how long this tap lasts.
    bool isSoon() const { return touchedAt() - m_at < m_within; }

    double m_within, m_at = -m_within;
    int64_t m_last = -1;
    bool m_ignoresAll = false;
};
