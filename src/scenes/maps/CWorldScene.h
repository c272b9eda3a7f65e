// The map of the world with its cities.
#pragma once
#include "scenes/maps/MapScene.h"

class CWorldScene : public MapScene {
public:
    static constexpr int MapTag = 8875;  // the newbie guide finds the map by this tag

    CWorldScene();
    static void enter();  // replaces the running scene
};
