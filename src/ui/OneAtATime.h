// For a request that shows no wait indicator: further presses do nothing until it is answered. A server may refuse by
// silence, so after some seconds the player can try again.
#pragma once
#include "engine/Clock.h"

class OneAtATime {
public:
    explicit OneAtATime(double patience = 5) : m_patience(patience) {}

    bool isBusy() const { return Clock::steady() < m_until; }
    bool begin() {
        if (isBusy()) return false;
        m_until = Clock::steady() + m_patience;
        return true;
    }
    void end() { m_until = 0; }

private:
    double m_patience, m_until = 0;
};
