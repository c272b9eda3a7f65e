// The harbour of the player's city.
#pragma once
#include "engine/CCLayer.h"

class CCSeaCityScene : public CCScene {
public:
    // In place of the running scene.
    static void enter();
};
