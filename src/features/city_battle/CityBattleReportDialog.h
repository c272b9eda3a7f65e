// The player's last fights in the city battle, each of which can be watched.
#pragma once
#include "ui/Dialog.h"

class CityBattleReportDialog : public Dialog {
public:
    CityBattleReportDialog();
};
