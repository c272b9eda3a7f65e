// Shows where a city can move whose main building has reached the highest level that its world allows.
#pragma once
#include "ui/Dialog.h"

class CCCityMoveGuideDialog : public Dialog {
public:
    explicit CCCityMoveGuideDialog(int mainLevel);

private:
    void menuEnterFuBenCallBack();  // where the way there is won
    void menuMoveCityCallBack();
};
