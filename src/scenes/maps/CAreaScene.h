// The area map. It shows one page of the cities in an area.
#pragma once
#include "scenes/maps/MapScene.h"

class CAreaScene : public MapScene {
public:
    CAreaScene();
    // Replaces the running scene by a page of this world's area.
    static void enter(int worldId, int page);
};
