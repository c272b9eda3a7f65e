// The tab of the player's armies in the war for the world.
#pragma once
#include "ui/CCDialogBase1.h"

class WarFightArmyInfo : public CCDialogBase1 {
public:
    static void updateArmyStatus();  // of the one that is open
};
