// A gift for each battle that the player's legion has fought against the armies of the campaigns.
#pragma once
#include "ui/Dialog.h"

class CCCorpsBattlesGiftDialog : public Dialog {
public:
    CCCorpsBattlesGiftDialog();

private:
    void drawGift();
    void waitRewardInfo(uint32_t drawnBefore);
};
