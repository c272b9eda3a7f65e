// Where the battle for a city is entered.
#pragma once
#include "engine/CCLayer.h"

class CityEnterScene : public CCScene {
public:
    static CCNode* getBattleMenu();  // its buttons, null where it is not open
};
