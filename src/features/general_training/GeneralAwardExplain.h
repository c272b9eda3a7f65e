// Explains what rewards do for a general.
#pragma once
#include "ui/Dialog.h"

class GeneralAwardExplain : public Dialog {
public:
    GeneralAwardExplain();

private:
    void OnClick(int) override { menuCloseCallback(); }
};
