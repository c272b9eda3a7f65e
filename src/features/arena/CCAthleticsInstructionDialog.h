// The rules of the arena, and what each rank is worth.
#pragma once
#include "ui/PanelDialog.h"

class CCAthleticsInstructionDialog : public PanelDialog {
public:
    CCAthleticsInstructionDialog();
};
