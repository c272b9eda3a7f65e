// The player's city, where the game begins after the login and where every other place leads back to.
#pragma once
#include "engine/CCLayer.h"

class CCMainCtiyScene : public CCScene {
public:
    CCMainCtiyScene();
};
