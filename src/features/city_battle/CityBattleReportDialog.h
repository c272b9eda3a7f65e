// Lists the player's last fights in the city battle. A tap on a fight replays it.
#pragma once
#include "ui/Dialog.h"

class CityBattleReportDialog : public Dialog {
public:
    CityBattleReportDialog();
};
