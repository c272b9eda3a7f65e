// Opens when the main building has reached the highest level that its area allows. Shows to which areas the city can
// move.
#pragma once
#include "ui/Dialog.h"

class CCCityMoveGuideDialog : public Dialog {
public:
    explicit CCCityMoveGuideDialog(int mainLevel);

private:
    void menuEnterFuBenCallBack();  // opens the campaign that the player must win before the move
    void menuMoveCityCallBack();
};
