// After a lost battle: one of four ways to grow stronger, in place of the battle's result.
#pragma once
#include "ui/Dialog.h"

class CCBattleFailedGuide : public Dialog {
public:
    explicit CCBattleFailedGuide(int page);  // 1 to 4
};
