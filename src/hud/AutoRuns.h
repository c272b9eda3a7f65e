// Continues the automatic draws of the wheels of fortune and of the rider after the player has closed their dialogs.
#pragma once
#include "ui/Widgets.h"

class AutoRuns : public CCNode, public Widgets {
    void onEnterTransitionDidFinish() override;
    void showOpenBoxReward(float);
    void joystickSendCmd(float);
    void boxOpened(bool isDial);
    void shaken();

    bool m_autoOpenBoxBusy = false, m_autoRiderBusy = false;  // true while a request is unanswered
    // True if the player had too little gold for the rider. Gold that he buys later isn't meant for the rider, so the
    // automatic play stops until he opens the rider's dialog again.
    static inline bool s_isRiderRefused = false;
};
