// The elite campaigns, from one map on.
#pragma once
#include "ui/Dialog.h"

class CCSuperCampaignDialog : public Dialog {
public:
    explicit CCSuperCampaignDialog(int eliteMapId);  // 0 for where the player is
};
