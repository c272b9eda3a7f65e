// The map of an area: one page of the cities that lie in it.
#pragma once
#include "scenes/maps/MapScene.h"

class CAreaScene : public MapScene {
public:
    CAreaScene();
    // Leaves the running scene for a page of a world's area.
    static void enter(int worldId, int page);
};
