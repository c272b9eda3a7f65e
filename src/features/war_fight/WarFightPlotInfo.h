// The tab of the plots in the war for the world.
#pragma once
#include "ui/CCDialogBase1.h"

class WarFightPlotInfo : public CCDialogBase1 {
public:
    static WarFightPlotInfo* sharedWarFightPlotInfo();  // the one that is open, or null
};
