// An event in which pirates attack in waves, and the players sink the pirates' ships.
#pragma once

#include "engine/CCLayer.h"

class CCKjhdScene : public CCScene {
public:
    CCKjhdScene();
};
