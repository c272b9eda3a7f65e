// The base of the scenes that show the area, the fields and the world.
#pragma once
#include "engine/CCLayer.h"

class MapScene : public CCScene {
protected:
    void addOverlay();
};
