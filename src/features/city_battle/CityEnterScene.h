// The lobby of the city battle, where the player books a place on one of three battlefields.
#pragma once
#include "engine/CCLayer.h"

class CityEnterScene : public CCScene {
public:
    CityEnterScene();
    static void enter();
    static CCNode* getBattleMenu();  // the buttons of the lobby, null if it isn't open
    static void showBattleMenu(bool isShown);
};
