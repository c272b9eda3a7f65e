// Shows the player's results at the end of the war for the world. Closing it leaves the war.
#pragma once
#include "ui/Dialog.h"

class WarFightReward : public Dialog {
public:
    // True if the player has closed this dialog on a scene that lies on top of the war map. The map must then close,
    // too.
    static inline bool s_isClosed = false;

    WarFightReward();
    void menuCloseCallback(CCObject* sender = nullptr) override;
};
