// The map of a world's fields, which players can hold in addition to their cities.
#pragma once
#include "scenes/maps/MapScene.h"

class CResourceScene : public MapScene {
public:
    CResourceScene();
    // Replaces the running scene by the first page of this world's fields.
    static void enter(int worldId);
};
