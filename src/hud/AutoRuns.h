// Continues automatic runs after the player has closed their dialog: lucky draws, special battles, and the slot machine
// that is called the rider.
#pragma once
#include "ui/Widgets.h"

class AutoRuns : public CCNode, public Widgets {
    void onEnterTransitionDidFinish() override;
    void showOpenBoxReward(float);
    void joystickSendCmd(float);
    void boxOpened(bool isDial);
    void shaken();

    // True after a request, until its answer arrives, the run ends or the player opens the dialog of that draw.
    bool m_autoOpenBoxBusy = false, m_autoRiderBusy = false;
    // True if the player had too little gold for an automatic draw of the slot machine. Gold that he buys later isn't
    // meant for these draws, so they stop until he opens the machine's dialog again.
    static inline bool s_isRiderRefused = false;
};
