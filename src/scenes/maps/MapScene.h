// The base of the map scenes. It adds the overlay, the handling of lost connections, and the chat's newest line.
#pragma once
#include "engine/CCLayer.h"

class MapScene : public CCScene {
protected:
    void addOverlay();
};
