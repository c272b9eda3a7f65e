// The map of the fields outside a city of the world map. Players can hold fields in addition to their cities.
#pragma once
#include "scenes/maps/MapScene.h"

class CResourceScene : public MapScene {
public:
    CResourceScene();
    // Replaces the running scene. `worldId` is the city on the world map.
    static void enter(int worldId);
};
