// Opens when the player wants to raise the main building beyond the limit of its area, but can't move to the next area
// yet. Shows the areas with the next higher limit, and has buttons to the campaigns and to the world map.
#pragma once
#include "ui/Dialog.h"

class CCCityMoveGuideDialog : public Dialog {
public:
    explicit CCCityMoveGuideDialog(int mainLevel);

private:
    void menuEnterFuBenCallBack();  // opens the player's current campaign, unless a campaign is already open
    void menuMoveCityCallBack();
};
