// Lets the player choose the next campaign if he has unlocked several.
#pragma once
#include <vector>

#include "ui/Dialog.h"

class CCNextCampaginDialog : public Dialog {
public:
    CCNextCampaginDialog(const std::vector<int>& campaigns, int mode);

private:
    void menuCamEnterCallback(CCObject* button);

    const int m_mode;  // a CCGameCampainSence::Kind
};
