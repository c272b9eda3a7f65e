// Pirates come in waves, and all players sink them.
#pragma once

#include "engine/CCLayer.h"

class CCKjhdScene : public CCScene {
public:
    CCKjhdScene();
};
