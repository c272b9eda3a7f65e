// Shows the player's results at the end of the war for the world. If he is still in a scene of the war, closing the
// dialog leads back to his city.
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
