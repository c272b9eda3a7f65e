// Lets the player choose where two or more ways lead on from a campaign.
#pragma once
#include <vector>

#include "ui/Dialog.h"

class CCNextCampaginDialog : public Dialog {
public:
    CCNextCampaginDialog(const std::vector<int>& campaigns, int mode);

private:
    void menuCamEnterCallback(CCObject* button);

    const int m_mode;  // as the scene's kind
};
