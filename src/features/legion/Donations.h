// The boxes in which the player says how much he gives to a technology of his legion.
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

// What brings a technology to the level of the one that leads all others, within what the player may still give today.
int getNeedMaxGold(int techId);
