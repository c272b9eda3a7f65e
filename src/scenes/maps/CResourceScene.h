// The map of a world's fields: a page of what can be held outside the cities.
#pragma once
#include "scenes/maps/MapScene.h"

class CResourceScene : public MapScene {
public:
    CResourceScene();
    // Leaves the running scene for the first page of a world's fields.
    static void enter(int worldId);
};
