// The dialog in which the player rewards his generals.
#pragma once
#include "ui/CCDialogBase1.h"

class CCAwardDialog : public CCDialogBase1 {
public:
    CCAwardDialog();
};
