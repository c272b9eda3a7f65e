// Gifts for beating armies of the campaigns in a team. The server counts the victories and the claimed gifts.
#pragma once
#include "ui/Dialog.h"

class CCCorpsBattlesGiftDialog : public Dialog {
public:
    CCCorpsBattlesGiftDialog();

private:
    void drawGift();
    void waitRewardInfo(uint32_t drawnBefore);
};
