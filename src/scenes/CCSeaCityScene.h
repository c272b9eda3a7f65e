// The harbour of the player's city.
#pragma once
#include "engine/CCLayer.h"

class CCSeaCityScene : public CCScene {
public:
    // Replaces the running scene.
    static void enter();
};
