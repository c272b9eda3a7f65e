// Shows the player's results at the end of the war for the world. Closing it leaves the war.
#pragma once
#include "ui/Dialog.h"

class WarFightReward : public Dialog {
public:
    // True if the player has closed the reward above another scene. The war map below must then close, too.
    static inline bool s_isClosed = false;

    WarFightReward();
    void menuCloseCallback(CCObject* sender = nullptr) override;
};
