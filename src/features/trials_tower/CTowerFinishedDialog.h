// The end of a rush through a floor: what it has brought, or after a defeat the offer to go on.
#pragma once
#include "ui/Dialog.h"

class CTowerFinishedDialog : public Dialog {
public:
    // `failures` are the earlier ones of this visit. `gone` tells the tower that the player goes on or leaves.
    CTowerFinishedDialog(bool passed, int failures, Callback<> gone);

private:
    void addReward(int row, const std::string& name, uint32_t amount);
    void showRewards();
    void itemCon();
    void sendContinue();
    void continued();
    void exitScene();

    const int m_failures;
    const Callback<> m_gone;
};
