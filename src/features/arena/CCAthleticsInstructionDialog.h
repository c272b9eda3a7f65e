// Shows the rules of the arena and the rewards of each rank.
#pragma once
#include "ui/PanelDialog.h"

class CCAthleticsInstructionDialog : public PanelDialog {
public:
    CCAthleticsInstructionDialog();
};
