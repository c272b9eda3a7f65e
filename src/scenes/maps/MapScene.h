// The base of the scenes that show the area, the fields and the world. It adds the overlay, the handling of lost
// connections, and the bar with the newest chat message.
#pragma once
#include "engine/CCLayer.h"

class MapScene : public CCScene {
protected:
    void addOverlay();
};
