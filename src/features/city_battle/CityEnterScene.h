// The lobby of the city's defence, where one of three fields is booked.
#pragma once
#include "engine/CCLayer.h"

class CityEnterScene : public CCScene {
public:
    CityEnterScene();
    static void enter();
    static CCNode* getBattleMenu();  // its buttons, null where it is not open
    static void showBattleMenu(bool isShown);
};
