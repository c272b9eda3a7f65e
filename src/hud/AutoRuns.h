// Wheels of fortune and the rider go on by themselves when the player has left their dialogs, one turn after the other.
#pragma once
#include "ui/Widgets.h"

class AutoRuns : public CCNode, public Widgets {
    void onEnterTransitionDidFinish() override;
    void showOpenBoxReward(float);
    void joystickSendCmd(float);
    void boxOpened(bool isDial);
    void shaken();

    bool m_autoOpenBoxBusy = false, m_autoRiderBusy = false;  // an answer is awaited
    // He lacks the gold. What he buys later is not for the rider, until he has been there again.
    static inline bool s_isRiderRefused = false;
};
