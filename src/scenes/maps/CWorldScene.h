// The map of the world with its cities.
#pragma once
#include "scenes/maps/MapScene.h"

class CWorldScene : public MapScene {
public:
    static constexpr int MapTag = 8875;  // under which the guide knows the map

    CWorldScene();
    static void enter();  // in place of the running scene
};
