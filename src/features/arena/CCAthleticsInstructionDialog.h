// Shows the rules of the arena, and the rewards for the first seven ranks and for the player's own rank.
#pragma once
#include "ui/PanelDialog.h"

class CCAthleticsInstructionDialog : public PanelDialog {
public:
    CCAthleticsInstructionDialog();
};
