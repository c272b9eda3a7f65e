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

// Returns the gold that a technology still needs. The leading technology can rise to level 100, and the others only to
// the level of the leading one. The player's daily limit applies, too.
int getNeedMaxGold(int techId);
