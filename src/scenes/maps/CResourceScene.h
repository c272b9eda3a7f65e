// The map of the fields outside a city of the world map.
#pragma once
#include "scenes/maps/MapScene.h"

class CResourceScene : public MapScene {
public:
    CResourceScene();
    // Replaces the running scene. `worldId` is the city on the world map.
    static void enter(int worldId);
};
