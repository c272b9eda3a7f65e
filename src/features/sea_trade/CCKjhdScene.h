// An event in which pirates attack in waves. All players sink the pirates' ships together.
#pragma once

#include "engine/CCLayer.h"

class CCKjhdScene : public CCScene {
public:
    CCKjhdScene();
};
