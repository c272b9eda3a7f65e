// Appears when the player's VIP level has risen. Shows the gifts and privileges of the new level.
#pragma once
#include "ui/Dialog.h"

class CCVipUpLvlInfoDlg : public Dialog {
public:
    CCVipUpLvlInfoDlg();

private:
    void init();
};
