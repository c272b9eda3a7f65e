// Shows the gifts and privileges of the player's new VIP level. An icon that opens this dialog appears when the level
// has risen.
#pragma once
#include "ui/Dialog.h"

class CCVipUpLvlInfoDlg : public Dialog {
public:
    CCVipUpLvlInfoDlg();

private:
    void init();
};
