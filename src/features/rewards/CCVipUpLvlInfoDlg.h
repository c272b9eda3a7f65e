// Shows the gifts and privileges of the player's new VIP level.
#pragma once
#include "ui/Dialog.h"

class CCVipUpLvlInfoDlg : public Dialog {
public:
    CCVipUpLvlInfoDlg();

private:
    void init();
};
