// The boxes in which the player chooses how much to donate to a technology of his legion.
#pragma once
#include "ui/Dialog.h"

class CCCropsDonationDialog : public Dialog {
public:
    explicit CCCropsDonationDialog(Callback<int> onDonateOk);
};

class CCGoldCropsDonationDialog : public Dialog {
public:
    static constexpr int GoldIsWorth = 3000;
    CCGoldCropsDonationDialog(int techId, Callback<int> onDonateOk);
};

// Returns how much gold the player may still donate to a technology today.
int getNeedMaxGold(int techId);
