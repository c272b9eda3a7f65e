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

// The gold that raises a technology to the level of the leading one, or the leading one to level 100. It is limited by
// what the player may still donate today.
int getNeedMaxGold(int techId);
