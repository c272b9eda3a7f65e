// May appear when the player leaves the result of a battle that he hasn't won. Recommends one of four ways to become
// stronger.
#pragma once
#include "ui/Dialog.h"

class CCBattleFailedGuide : public Dialog {
public:
    explicit CCBattleFailedGuide(int page);  // 1 to 4
    // Call this function before the replay of a battle. If the player hasn't won and his city's level is still low, the
    // guide appears after the replay.
    static void prepare();

private:
    CCSprite* getStepSprite(const char* textKey, int step, int arrow);
    void leave(bool opensFeature);
};
