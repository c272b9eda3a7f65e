// Gifts for battles that the player has won in a team. The server counts these battles and the claimed gifts.
#pragma once
#include "ui/Dialog.h"

class CCCorpsBattlesGiftDialog : public Dialog {
public:
    CCCorpsBattlesGiftDialog();

private:
    void drawGift();
    void waitRewardInfo(uint32_t drawnBefore);
};
