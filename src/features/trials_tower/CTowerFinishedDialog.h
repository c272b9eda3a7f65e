// Shows the rewards when the player has cleared a floor. After a defeat, it offers to continue.
#pragma once
#include "ui/Dialog.h"

class CTowerFinishedDialog : public Dialog {
public:
    // `failures` is the number of earlier defeats in this visit. `gone` is called when the player continues or leaves.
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
