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

    // Set when an automatic draw or battle is requested, and cleared at the latest when its answer arrives.
    bool m_autoOpenBoxBusy = false, m_autoRiderBusy = false;
};
