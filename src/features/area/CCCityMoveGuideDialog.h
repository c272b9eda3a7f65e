// Opens when the main building can't rise further in its area, and the player can't move to the next area yet. Shows
// the areas with the next higher limit, and has buttons to the campaigns and to the world map.
#pragma once
#include "ui/Dialog.h"

class CCCityMoveGuideDialog : public Dialog {
public:
    explicit CCCityMoveGuideDialog(int mainLevel);

private:
    void menuEnterFuBenCallBack();  // opens the player's current campaign
    void menuMoveCityCallBack();
};
