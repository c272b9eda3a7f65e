// Jades are bought and exchanged for equipment.
#pragma once
#include "ui/Dialog.h"

class CCSuperBusinessDialog : public Dialog {
public:
    CCSuperBusinessDialog();
};
