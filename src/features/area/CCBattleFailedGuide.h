// Appears after a lost battle instead of its result, and recommends one of four ways to become stronger.
#pragma once
#include "ui/Dialog.h"

class CCBattleFailedGuide : public Dialog {
public:
    explicit CCBattleFailedGuide(int page);  // 1 to 4
    // Call it before a battle. The guide then appears if the player loses and the level of his city is still low.
    static void mayFollow();

private:
    CCSprite* getStepSprite(const char* textKey, int step, int arrow);
    void leave(bool opensFeature);
};
