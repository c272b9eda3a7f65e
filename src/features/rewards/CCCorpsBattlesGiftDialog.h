// Gifts for the legion's battles against the armies of the campaigns. The server counts the battles and the claimed
// gifts.
#pragma once
#include "ui/Dialog.h"

class CCCorpsBattlesGiftDialog : public Dialog {
public:
    CCCorpsBattlesGiftDialog();

private:
    void drawGift();
    void waitRewardInfo(uint32_t drawnBefore);
};
