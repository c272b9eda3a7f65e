// The player's VIP level has risen: the gifts and privileges of the new one.
#pragma once
#include "ui/Dialog.h"

class CCVipUpLvlInfoDlg : public Dialog {
public:
    CCVipUpLvlInfoDlg();

private:
    void init();
};
