// What lies over every map: the bar with the player's goods, the main menu, and the icons of what goes on.
#pragma once
#include "engine/CCLayer.h"

class CCGamePublicWidget : public CCLayer {
public:
    explicit CCGamePublicWidget(bool isMainCity);
    // The buttons depend on the level of the main building.
    void updateMenuBar1();
};
