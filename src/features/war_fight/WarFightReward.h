// What the player has reached when the war for the world ends. Closing it leaves the war.
#pragma once
#include "ui/Dialog.h"

class WarFightReward : public Dialog {
public:
    static inline bool s_isClosed = false;  // over a scene that lay on the map, which has to leave in its turn

    WarFightReward();
    void menuCloseCallback(CCObject* sender = nullptr) override;
};
