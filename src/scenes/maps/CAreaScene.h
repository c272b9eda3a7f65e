// The area map. It shows one page of the cities in an area.
#pragma once
#include "scenes/maps/MapScene.h"

class CAreaScene : public MapScene {
public:
    CAreaScene();
    // Replaces the running scene. `worldId` is the city on the world map to which the area belongs.
    static void enter(int worldId, int page);
};
