// Where generals are rewarded.
#pragma once
#include "ui/CCDialogBase1.h"

class CCAwardDialog : public CCDialogBase1 {
public:
    CCAwardDialog();
};
