// After a lost battle: one of four ways to grow stronger, in place of the battle's result.
#pragma once
#include "ui/Dialog.h"

class CCBattleFailedGuide : public Dialog {
public:
    explicit CCBattleFailedGuide(int page);  // 1 to 4
    // Before a battle: should the player lose it, the guide is for him while his city is small.
    static void mayFollow();

private:
    CCSprite* getStepSprite(const char* textKey, int step, int arrow);
    void leave(bool opensFeature);
};
