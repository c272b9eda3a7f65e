// Several floors of the trials tower are cleared at once.
#pragma once
#include "ui/Dialog.h"

class CCTowerFightDialog;

class CAutoEnterTowerDialog : public Dialog {
public:
    explicit CAutoEnterTowerDialog(CCTowerFightDialog* towerDialog);
};
