// A general's training on land, and how far he is from his next level.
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
    // Reincarnates the general as soon as he can; only for those who may have that.
    CCMenuItem* m_reincarnationBox = nullptr;
};
