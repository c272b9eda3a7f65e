// Shows a general's training on land, and the experience that he needs for his next level.
#pragma once
#include "features/general_training/TrainingPanel.h"

class TrainInfoPanel : public TrainingPanel {
public:
    explicit TrainInfoPanel(Callback<> addSlot);
    void updateInfo(uint32_t generalId) override;
    void updateExp(uint32_t generalId);

private:
    void OnClick(int tag) override;
    void noFreeSlot() override;
    void showError(const char* key) override;
    void menuSelectCallback();

    const Callback<> m_addSlot;
    CCLabelBMFont *m_expLabel, *m_neededExpLabel;
    // Switches the automatic reincarnation of the general on or off. Null if the player's VIP level is too low.
    CCMenuItem* m_reincarnationBox = nullptr;
};
